/*
 * Turns boxes, texts and lines into triangle strips and font calls. The scale, offset and aspect
 * ratio are shared state that applies to whatever is drawn or measured after they are set. Boxes
 * and texts given with a matrix go through ToPixels, and their colours through Faded; the plain
 * DrawRect and DrawLine skip both. SetStates has to come before the first drawing, and again after
 * foreign code has changed the render states.
 */
#include "game/UI/Plova/Render.h"

#include <algorithm>
#include <cmath>

#include "game/System/Graphics/RenderState.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace Plova::Render {

namespace {

RwV2d s_scale{1, 1}, s_offset{0, 0};
float s_aspectRatio = 1, s_recipZ = 1;

RwRGBA Faded(RwRGBA colour, float opacity) {
    // An opacity above 1 could push the product past what a byte holds, so it is capped before the
    // cast. The fraction is cut off: 255 at opacity 0.5 gives 127.
    colour.alpha = static_cast<RwUInt8>(std::fmin(static_cast<float>(colour.alpha) * opacity, 255.0f));
    return colour;
}

RwIm2DVertex MakeVertex(RwV2d pixel, RwRGBA colour, float u = 0, float v = 0) {
    return {pixel.x, pixel.y, RwIm2DGetNearScreenZ(), colour.red, colour.green, colour.blue, colour.alpha, u, v};
}

// The corners must zigzag, not run around the box: the strip's two triangles are 0-1-2 and 1-2-3.
// A textured strip puts the raster and the address mode back afterwards, so the next drawing
// starts plain.
void DrawStrip(const RwIm2DVertex (&corners)[4], const RwTexture* texture = nullptr) {
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, texture ? RwTextureGetRaster(texture) : nullptr);
    // With linear filtering, wrapping would blend the opposite edge of the picture into its
    // border.
    if (texture) RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP);
    RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, corners, 4);
    if (!texture) return;
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSWRAP);
}

PackedMatrix GetOffsetAndAspect() { return {.Scale = {s_aspectRatio, 1}, .Translate = s_offset}; }

}  // namespace

void SetScale(RwV2d scale) { s_scale = scale; }
RwV2d GetScale() { return s_scale; }
void SetOffset(RwV2d offset) { s_offset = offset; }
RwV2d GetOffset() { return s_offset; }
void SetPixelAspectRatio(float ratio) { s_aspectRatio = ratio; }
float GetPixelAspectRatio() { return s_aspectRatio; }
void SetCamera(const RwCamera* camera) { s_recipZ = camera ? 1 / RwCameraGetNearClipPlane(camera) : 1; }

PackedMatrix ScaleMatrix(const PackedMatrix& matrix) { return matrix.Then({.Scale = s_scale}); }
// The offset comes last and is therefore in pixels, untouched by the scale. With scale.x 0.5,
// aspect ratio 1 and offset.x 10, an x of 100 lands at 60.
PackedMatrix ToPixels(const PackedMatrix& matrix) { return ScaleMatrix(matrix).Then(GetOffsetAndAspect()); }

Font::BBox CalculateFontBBox(RwV2d topLeft, RwV2d bottomRight, const PackedMatrix& scaledMatrix) {
    // The matrix must have been through ScaleMatrix already; the scale is not applied again here.
    const PackedMatrix toPixels = scaledMatrix.Then(GetOffsetAndAspect());
    const RwV2d from = toPixels.Apply(topLeft), to = toPixels.Apply(bottomRight);
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

void ProcessCursorPickCorners(RwV2d topLeft, RwV2d bottomRight, RwV2d& pixelTopLeft, RwV2d& pixelBottomRight) {
    const PackedMatrix toPixels = ToPixels();
    pixelTopLeft = toPixels.Apply(topLeft);
    pixelBottomRight = toPixels.Apply(bottomRight);
}

void SetStates() {
    RWS::MainLoop::Render::DefaultState();
    // Without a depth test the order of drawing alone decides what lies on top.
    RenderState::SetZMode(RenderState::NoZBuffer);
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONGREATER);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTIONREF, 0);
}

Paint::Paint(const Brush* brush) {
    if (!brush) brush = BrushPool::GetStdBrush(ECol_White);
    // The integer division gives the column and the remainder the row: (0,0), (0,1), (1,0), (1,1).
    // DrawTexturedRect finds its colours by the same order, as 2 * right + bottom.
    for (int i = 0; i < 4; ++i)
        corners[i] = brush->GetColourAtPoint(static_cast<float>(i / 2), static_cast<float>(i % 2));
}

void DrawRect(RwV2d topLeft, RwV2d bottomRight, const PackedMatrix& matrix, const Paint& paint, float opacity) {
    DrawTexturedRect(topLeft, bottomRight, matrix, paint, opacity, nullptr);
}

void DrawTexturedRect(RwV2d topLeft, RwV2d bottomRight, const PackedMatrix& matrix, const Paint& paint, float opacity,
                      const RwTexture* texture, RwV2d minUV, RwV2d maxUV) {
    // Most pictures that belong to the focus are clear at rest.
    if (!(opacity > 0) || std::ranges::none_of(paint.corners, &RwRGBA::alpha)) return;
    const PackedMatrix toPixels = ToPixels(matrix);
    // Mapping all four corners singly keeps the box right when the matrix turns it.
    const auto corner = [&](bool right, bool bottom) {
        const RwV2d pixel = toPixels.Apply({right ? bottomRight.x : topLeft.x, bottom ? bottomRight.y : topLeft.y});
        return MakeVertex(pixel, Faded(paint.corners[2 * right + bottom], opacity), right ? maxUV.x : minUV.x,
                          bottom ? maxUV.y : minUV.y);
    };
    DrawStrip({corner(false, false), corner(false, true), corner(true, false), corner(true, true)}, texture);
}

void DrawText(Font::Text text, const Font::CFont* font, float size, RwV2d topLeft, RwV2d bottomRight,
              const PackedMatrix& matrix, RwRGBA colour, Font::CFont::Justification justification, float opacity,
              bool* scrollFinished, const RwV2d* scrollOffset) {
    if (!font) font = Font::FindFont(nullptr);
    if (!font || !(opacity > 0)) return;
    // The box and the size stay in virtual units for the font; this scope carries the mapping to
    // pixels while it prints.
    const Font::TransformScope transform(UnpackMatrix(ToPixels(matrix)));
    font->PrintBox(text, {topLeft.x, topLeft.y, bottomRight.x - topLeft.x, bottomRight.y - topLeft.y}, size,
                   Faded(colour, opacity), justification, scrollFinished, scrollOffset);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
}

void DrawRect(float x, float y, float width, float height, RwRGBA colour) {
    DrawStrip({MakeVertex({x, y}, colour), MakeVertex({x + width, y}, colour), MakeVertex({x, y + height}, colour),
               MakeVertex({x + width, y + height}, colour)});
}

void DrawLine(float x0, float y0, float x1, float y1, RwRGBA colour, float halfWidth) {
    const float length = std::hypot(x1 - x0, y1 - y0);
    if (length == 0) return;
    // This is the line's normal, halfWidth long. From (0,0) to (10,0) with halfWidth 2 it is
    // (0,-2), so the strip covers y from -2 to 2. A zero length would divide by zero and has been
    // turned away above.
    const RwV2d side{(y1 - y0) / length * halfWidth, (x0 - x1) / length * halfWidth};
    DrawStrip({MakeVertex({x0 + side.x, y0 + side.y}, colour), MakeVertex({x0 - side.x, y0 - side.y}, colour),
               MakeVertex({x1 + side.x, y1 + side.y}, colour), MakeVertex({x1 - side.x, y1 - side.y}, colour)});
}

}  // namespace Plova::Render
