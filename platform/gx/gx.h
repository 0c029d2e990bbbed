// The graphics chip: a block of typed state, the functions that set it, and the few that draw with it.
//
// There is one frame buffer of 640 x 528 pixels with colour, alpha and depth, which all cameras share; what is wanted
// as a texture is copied out of it. Row 0 is the top one everywhere: in the frame buffer, in copies, textures, boxes
// and pictures read back. State stays as it was set until somebody sets it anew, and nobody else may keep a copy of it.
// The first draw with a new combination of stages, coordinates, channels and tests builds a shader, which takes a
// moment. There are no caches to flush, no vertex descriptions and no settings for copies: a call gets all that it
// needs. Without a picture (--no-draw) every call is allowed and does next to nothing. Main thread only.
//
// In a large window the picture is drawn two or three times finer, and so are the copies out of it. Nobody needs to
// know: all boxes, sizes, texels and pictures read back go on counting the pixels above.
#pragma once

#include <span>

#include "platform/gx/GXState.h"
#include "platform/gx/Texture.h"
#include "platform/gx/VertexBuffer.h"

namespace gx {

State& state();  // for saving and restoring; the functions below write here

struct Clear {
    bool color = true, depth = true;
    GXColor value{0, 0, 0, 255};
};

void clear(const Rect& rect, const Clear& clear);
// Copies a piece of the frame buffer into the top left of an rgba8 texture, at half its size if wanted, each texel then
// being the mean of four pixels; then clears the piece if told how. False when nobody will see it: it isn't copied.
bool copy(const Rect& from, Texture& to, bool half = false, const Clear* behind = nullptr);
// Puts the picture on the window and ends the frame there; hands it over as a screenshot when one is due.
void show(const Clear* behind = nullptr);
void cameraEnds();                                // what it has drawn may be the last of the picture
void readPixels(const Rect& rect, uint8_t* rgb);  // 3 bytes a pixel; black without a picture
// Ahead of time, from a list of keys as the log names them when a picture had to wait for its shader.
void buildShaders(std::span<const char* const> list);
int shadersBuilt();  // since the start; a picture like the last one needs none

// The indices of a buffer from `first` on.
void draw(GXPrimitive primitive, const VertexBuffer& vertices, int first, int count);
// Vertices that change; they may be thrown away after the call. Without indices all are drawn in order.
void draw(GXPrimitive primitive, const VertexFormat& format, const void* vertices, int count,
          const uint16_t* indices = nullptr, int indexCount = 0);

}  // namespace gx

// The combiner's stages. A stage without map or channel reads white there.
void GXSetNumTevStages(int count);
void GXSetTevOp(int stage, GXTevMode mode);  // one of the usual stages: texture and channel into the previous result
void GXSetTevOrder(int stage, uint8_t coord, uint8_t map, GXChannelID channel);
void GXSetTevColorIn(int stage, GXTevColorArg a, GXTevColorArg b, GXTevColorArg c, GXTevColorArg d);
void GXSetTevAlphaIn(int stage, GXTevAlphaArg a, GXTevAlphaArg b, GXTevAlphaArg c, GXTevAlphaArg d);
void GXSetTevColorOp(int stage, GXTevOp op, GXTevBias bias, GXTevScale scale, bool clamp, GXTevRegID out);
void GXSetTevAlphaOp(int stage, GXTevOp op, GXTevBias bias, GXTevScale scale, bool clamp, GXTevRegID out);
void GXSetTevSwapMode(int stage, int rasTable, int texTable);
void GXSetTevSwapModeTable(int table, GXTevColorChan r, GXTevColorChan g, GXTevColorChan b, GXTevColorChan a);
void GXSetTevKColorSel(int stage, GXTevKSel selection);
void GXSetTevKAlphaSel(int stage, GXTevKSel selection);
void GXSetTevKColor(int constant, GXColor color);
void GXSetTevColor(GXTevRegID reg, GXColor color);  // what the register holds before the first stage
void GXSetTevColorS10(GXTevRegID reg, GXColorS10 color);

// Warps. A stage whose indirect stage isn't among the counted ones reads its map directly.
void GXSetNumIndStages(int count);
void GXSetIndTexOrder(int indirect, uint8_t coord, uint8_t map);
void GXSetIndTexMtx(int matrix, const GXIndMtx& values, int exponent);  // the values times 2 to that power
void GXSetTevIndWarp(int stage, int indirect, int matrix);
void GXSetTevDirect(int stage);

// Texture coordinates and textures.
void GXSetNumTexGens(int count);
void GXSetTexCoordGen(int coord, GXTexGenType type, GXTexGenSrc source, GXTexMtx matrix);
void GXSetTexCoordScaleManually(int coord, bool texels);  // the coordinate counts texels of the map
void GXLoadTexMtxImm(const Mtx& matrix, GXTexMtx id);
void GXInitTexObj(GXTexObj* object, const gx::Texture* texture, GXTexWrapMode wrapS, GXTexWrapMode wrapT);
void GXInitTexObjLOD(GXTexObj* object, GXTexFilter filter, float bias, GXAnisotropy anisotropy);
void GXLoadTexObj(const GXTexObj& object, int map);

// Colour channels and lights.
void GXSetNumChans(int count);
void GXSetChanCtrl(GXChannelID channel, bool lit, GXColorSrc material, uint8_t lights = 0, bool prelit = false);
void GXSetChanAmbColor(GXChannelID channel, GXColor color);
void GXSetChanMatColor(GXChannelID channel, GXColor color);
void GXLoadLightObjImm(const GXLightObj& light, int index);

// From object to eye space and into the picture.
void GXLoadPosMtxImm(const Mtx& matrix);
void GXLoadNrmMtxImm(const Mtx& matrix);
void GXSetProjection(const GXProjection& projection);
const GXProjection& GXGetProjectionv();
void GXSetViewport(const gx::Rect& rect);
void GXSetScissor(const gx::Rect& rect);
void C_MTXIdentity(Mtx* matrix);
GXProjection C_MTXOrtho(float top, float bottom, float left, float right, float near, float far);
GXProjection C_MTXFrustum(float top, float bottom, float left, float right, float near,
                          float far);  // on the near plane

// Pixels.
void GXSetAlphaCompare(GXCompare function, uint8_t reference);
void GXSetFog(GXFogType type, float start, float end, GXColor color);
void GXSetZMode(bool test, GXCompare function, bool write);
void GXSetBlendMode(GXBlendMode mode, GXBlendFactor source, GXBlendFactor destination);
void GXSetColorUpdate(bool update);
void GXSetAlphaUpdate(bool update);
void GXSetCullMode(GXCullMode mode);

// A few vertices one by one, in floats: each begins with its position. All have the same attributes in the same order.
void GXBegin(GXPrimitive primitive);
void GXPosition3f32(float x, float y, float z);
void GXNormal3f32(float x, float y, float z);
void GXColor4u8(uint8_t r, uint8_t g, uint8_t b, uint8_t a);
void GXTexCoord2f32(float s, float t);
void GXEnd();
