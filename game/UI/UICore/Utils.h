// Small things that menus, displays and messages share. All of it counts pixels, and knows nothing of windows.
#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

struct RwRaster;

namespace UI {

bool InWideScreen();
// From the artists' 910 by 512, of which a 4:3 screen shows the middle, to 512 by 448.
void MapToDisplay(float& x, float& y, float& width, float& height);
void MapToDisplay(float& width, float& height);
RwV2d MapToDisplay(RwV2d point);
void ScreenToSource(float* x, float* y, float* width, float* height);  // each may be null

uint32_t GetFileNameHash(const char* path);  // of its name without folders and ending, as a text's key

inline bool s_EnableSubtitles = true;
void EnableSubsEditFunc(void* data, int step);  // the debug menu's

namespace Utils {

// Four vertices for a triangle strip: top left, bottom left, top right, bottom right.
void InitailiseIM2DBox(RwIm2DVertex* vertices, float x, float y, float width, float height, float z, float recipZ,
                       RwRGBA colour, float u, float v, float uSpan, float vSpan, bool mapToDisplay = false);
// The corners go round: top left, bottom left, bottom right, top right.
void InitailiseIM2DBoxExplicitV2d(RwIm2DVertex* vertices, const RwV2d* v1, const RwV2d* v2, const RwV2d* v3,
                                  const RwV2d* v4, float z, float recipZ, RwRGBA colour, float u, float v, float uSpan,
                                  float vSpan);
void InitailiseIM2DLine(RwIm2DVertex* vertices, float x0, float y0, float x1, float y1, float z, float recipZ,
                        RwRGBA colour);
// A centre that isn't above 0 is the box's own.
void RotateIm2DBox(RwIm2DVertex* vertices, float radians, float centreX, float centreY, bool mapToDisplay);
void AspectCorrect2DBox(RwIm2DVertex* vertices);
void RenderIM2DBox(const RwIm2DVertex* vertices, int count);
void RenderIM2DLine(const RwIm2DVertex* vertices);
void SetTextureRaster(RwTexture* texture);  // clamped; null for none
// From hundredths of the texture.
void GetTextureUV(float x, float y, float width, float height, RwV2d& bottomLeft, RwV2d& bottomRight, RwV2d& topRight,
                  RwV2d& topLeft);

// Smooth, without depth and fog, for as long as this lives.
class OverlayStates {
    RwRenderStateScope m_filter{rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR};
    RwRenderStateScope m_address{rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP};
    RwRenderStateScope m_fog{rwRENDERSTATEFOGENABLE, false};
    RwRenderStateScope m_depthTest{rwRENDERSTATEZTESTENABLE, false};
    RwRenderStateScope m_depthWrite{rwRENDERSTATEZWRITEENABLE, false};
    RwRenderStateScope m_alpha{rwRENDERSTATEVERTEXALPHAENABLE, true};
};

// These move the time on, and answer whether there is more to come. The rate is the share of the way in a second.
bool Animate(float step, float& time, float duration, float rate, float from, float to, float& value);
bool AnimateEase(float step, float& time, float duration, float from, float to, float& value);
bool AnimateColour(float step, float& time, float duration, float rate, RwRGBA from, RwRGBA to, RwRGBA& colour);
// The caller moves the time on. At the end it begins anew, and the flag is turned round.
bool InterpolateMovement(float from, float to, float& value, float& time, float rate, float duration, bool flag);

// In the dictionaries that are loaded; capitals and the name's ending don't count. Null when it is missing.
struct TextureHelper {
    static RwTexture* FindTextureByName(const char* name);
};
RwTexture* FindTextureByName(const char* name);  // not while the picture is drawn

// The raster is the caller's; null when there is none.
RwRaster* LoadRasterFromJpeg(const char* file, bool openFlag = false);
RwRaster* LoadRasterFromJpegMemoryStream(const char* assetList, const char* resource);

void AddCommas(const char* digits, char* out, size_t size);  // "1,250"; writes nothing when it doesn't fit

// For messages whose handlers answer in the place of the payload.
template <class Result>
Result SENDMSG(const RWS::CEventId& id, void* payload = nullptr) {
    RWS::CMsg msg(id, payload);
    RWS::SendMsg(msg);
    if constexpr (std::is_pointer_v<Result>) {
        return static_cast<Result>(msg.pData);
    } else if constexpr (std::is_floating_point_v<Result>) {
        return RWS::MsgGetReal(msg);
    } else {
        return static_cast<Result>(RWS::MsgGetInt(msg));
    }
}

}  // namespace Utils
}  // namespace UI
