#include "game/UI/UICore/Utils.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>
#include <string>
#include <string_view>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Core/Debug.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/misc/JPEG_StreamRead.h"
#include "game/misc/StringHash.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/materials/RwImage.h"
#include "platform/rw/materials/RwRaster.h"

namespace UI {

namespace {

constexpr float kDisplayDown = 448.0f / 512;
constexpr size_t kBoxCorners = 4, kLongestBaseName = 31;

float GetDisplayAcross() { return 512.0f / (InWideScreen() ? 910 : 682); }
float GetSourceLeft() { return InWideScreen() ? 0 : 114; }

RwIm2DVertex MakeCorner(RwV2d place, float z, RwRGBA colour, float u = 0, float v = 0) {
    return {place.x, place.y, z, colour.red, colour.green, colour.blue, colour.alpha, u, v};
}

// Without a depth the raster has the picture's.
RwRaster* ReadJpegRaster(RwStream* stream, void (*close)(RwStream*), RwInt32 depth = 0) {
    RwImage* image = JPEG_StreamRead(stream);
    close(stream);
    RWS_ASSERT(image, "Unable to obtain image data from jpeg stream");
    if (!image) return nullptr;
    RwRaster* raster = RwRasterCreate(image->width, image->height, depth ? depth : image->depth,
                                      rwRASTERTYPETEXTURE | rwRASTERFORMAT8888);
    RWS_ASSERT(raster, "Unable to create a raster to store jpeg RwImage data");
    if (raster) RwRasterSetFromImage(raster, image);
    RwImageDestroy(image);
    return raster;
}

}  // namespace

bool InWideScreen() { return gWideScreen; }

void MapToDisplay(float& x, float& y, float& width, float& height) {
    x -= GetSourceLeft();
    MapToDisplay(x, y);
    MapToDisplay(width, height);
}

void MapToDisplay(float& width, float& height) {
    width *= GetDisplayAcross();
    height *= kDisplayDown;
}

RwV2d MapToDisplay(RwV2d point) { return {(point.x - GetSourceLeft()) * GetDisplayAcross(), point.y * kDisplayDown}; }

void ScreenToSource(float* x, float* y, float* width, float* height) {
    if (x) *x = GetSourceLeft() + *x / GetDisplayAcross();
    if (y) *y /= kDisplayDown;
    if (width) *width /= GetDisplayAcross();
    if (height) *height /= kDisplayDown;
}

uint32_t GetFileNameHash(const char* path) {
    std::string_view name = path ? path : "";
    if (const size_t dot = name.find('.'); dot != name.npos) {
        name = name.substr(0, dot);
        name.remove_prefix(name.find_last_of("/\\") + 1);
    }
    return Locale::GenerateHash(std::string(name.substr(0, kLongestBaseName)).c_str());
}

void EnableSubsEditFunc(void* data, int) {
    if (data == &s_EnableSubtitles) s_EnableSubtitles = !s_EnableSubtitles;
}

namespace Utils {

void InitailiseIM2DBox(RwIm2DVertex* vertices, float x, float y, float width, float height, float z, float recipZ,
                       RwRGBA colour, float u, float v, float uSpan, float vSpan, bool mapToDisplay) {
    RWS_ASSERT(vertices, "Invalid vertices passed to InitailiseIM2DBox");
    if (!vertices) return;
    if (mapToDisplay) MapToDisplay(x, y, width, height);
    const RwV2d corners[] = {{x, y}, {x, y + height}, {x + width, y + height}, {x + width, y}};
    InitailiseIM2DBoxExplicitV2d(vertices, &corners[0], &corners[1], &corners[2], &corners[3], z, recipZ, colour, u, v,
                                 uSpan, vSpan);
}

void InitailiseIM2DBoxExplicitV2d(RwIm2DVertex* vertices, const RwV2d* v1, const RwV2d* v2, const RwV2d* v3,
                                  const RwV2d* v4, float z, float, RwRGBA colour, float u, float v, float uSpan,
                                  float vSpan) {
    const int missing = !v1 ? 1 : !v2 ? 2 : !v3 ? 3 : !v4 ? 4 : 0;
    RWS_ASSERT(vertices, "Invalid vertices passed to InitailiseIM2DBoxExplicitV2d");
    RWS_ASSERT(!missing, "Invalid vertex V" << missing << " passed to InitailiseIM2DBoxExplicitV2d");
    if (!vertices || missing) return;
    vertices[0] = MakeCorner(*v1, z, colour, u, v);
    vertices[1] = MakeCorner(*v2, z, colour, u, v + vSpan);
    vertices[2] = MakeCorner(*v4, z, colour, u + uSpan, v);
    vertices[3] = MakeCorner(*v3, z, colour, u + uSpan, v + vSpan);
}

void InitailiseIM2DLine(RwIm2DVertex* vertices, float x0, float y0, float x1, float y1, float z, float, RwRGBA colour) {
    RWS_ASSERT(vertices, "Invalid vertices passed to InitailiseIM2DLine");
    if (!vertices) return;
    vertices[0] = MakeCorner({x0, y0}, z, colour);
    vertices[1] = MakeCorner({x1, y1}, z, colour);
}

void RotateIm2DBox(RwIm2DVertex* vertices, float radians, float centreX, float centreY, bool mapToDisplay) {
    RWS_ASSERT(vertices, "Invalid vertices passed to RotateIm2DBox");
    if (!vertices) return;
    if (centreX <= 0) centreX = (vertices[0].x + vertices[2].x) / 2;
    if (centreY <= 0) centreY = (vertices[0].y + vertices[1].y) / 2;
    const float sine = std::sin(radians), cosine = std::cos(radians);
    for (RwIm2DVertex& vertex : std::span(vertices, kBoxCorners)) {
        const RwV2d arm{vertex.x - centreX, vertex.y - centreY};
        RwV2d turned{cosine * arm.x - sine * arm.y, sine * arm.x + cosine * arm.y};
        if (mapToDisplay) turned = MapToDisplay(turned);
        vertex.x = centreX + turned.x;
        vertex.y = centreY + turned.y;
    }
}

void AspectCorrect2DBox(RwIm2DVertex* vertices) {
    for (RwIm2DVertex& vertex : std::span(vertices, vertices ? kBoxCorners : 0)) {
        const RwV2d mapped = MapToDisplay(RwV2d{vertex.x, vertex.y});
        vertex.x = mapped.x;
        vertex.y = mapped.y;
    }
}

void RenderIM2DBox(const RwIm2DVertex* vertices, int count) {
    if (vertices) RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, vertices, count);
}

void RenderIM2DLine(const RwIm2DVertex* vertices) {
    if (vertices) RwIm2DRenderLine(vertices, 2, 0, 1);
}

void SetTextureRaster(RwTexture* texture) {
    if (texture) RwTextureSetAddressing(texture, rwTEXTUREADDRESSCLAMP);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, texture ? texture->raster : nullptr);
}

void GetTextureUV(float x, float y, float width, float height, RwV2d& bottomLeft, RwV2d& bottomRight, RwV2d& topRight,
                  RwV2d& topLeft) {
    constexpr float kHundredth = 0.01f;
    topLeft = {kHundredth * x, kHundredth * y};
    bottomRight = {kHundredth * (x + width), kHundredth * (y + height)};
    bottomLeft = {topLeft.x, bottomRight.y};
    topRight = {bottomRight.x, topLeft.y};
}

bool Animate(float step, float& time, float duration, float rate, float from, float to, float& value) {
    time = std::min(time + step, duration);
    value = from + rate * ((to - from) * time);
    return time < duration;
}

bool AnimateEase(float step, float& time, float duration, float from, float to, float& value) {
    const bool running = time + step <= duration;
    time = std::min(time + step, duration);
    const float share = duration > 0 ? time / duration : 1, eased = share * share * (3 - 2 * share);
    value = (1 - eased) * from + eased * to;
    return running;
}

bool AnimateColour(float step, float& time, float duration, float rate, RwRGBA from, RwRGBA to, RwRGBA& colour) {
    time = std::min(time + step, duration);
    for (const auto channel : {&RwRGBA::red, &RwRGBA::green, &RwRGBA::blue, &RwRGBA::alpha}) {
        const auto way = static_cast<float>(to.*channel - from.*channel);
        colour.*channel = static_cast<RwUInt8>(from.*channel + TruncToInt(rate * (way * time)));
    }
    return time < duration;
}

bool InterpolateMovement(float from, float to, float& value, float& time, float rate, float duration, bool flag) {
    const bool over = duration <= time;
    value = over ? to : from + (to - from) * (time * rate);
    if (over) time = 0;
    return flag != over;
}

RwTexture* TextureHelper::FindTextureByName(const char* name) {
    if (!name || !*name) return nullptr;
    const std::string_view file = std::string_view(name).substr(0, kLongestBaseName + 1);
    return RWS::Utils::FindTexture(std::string(file.substr(0, std::min(file.rfind('.'), kLongestBaseName))).c_str());
}

RwTexture* FindTextureByName(const char* name) {
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    RWS_ASSERT(!frame || !frame->isRendering, "Naughty Coder getting texture during render");
    return TextureHelper::FindTextureByName(name);
}

RwRaster* LoadRasterFromJpeg(const char* file, bool openFlag) {
    constexpr RwInt32 kDepth = 32;
    RWS_ASSERT(file, "Bad jpeg filename passed to UI::Utils load raster from jpeg funtion");
    RwStream* stream = file ? RWS::FileSystem::Open(file, nullptr, openFlag) : nullptr;
    return stream ? ReadJpegRaster(stream, RWS::FileSystem::Close, kDepth) : nullptr;
}

RwRaster* LoadRasterFromJpegMemoryStream(const char* assetList, const char* resource) {
    RWS_ASSERT(assetList, "Bad stream name passed to retrieve asset from");
    RWS_ASSERT(resource, "Bad jpeg filename to find jpeg resource in asset list");
    if (!assetList || !resource) return nullptr;
    const RWS::AssetTracker::CAssetList* list = RWS::AssetTracker::FindList(assetList);
    const auto* found = list ? list->FindResourceByName(resource) : nullptr;
    if (!list) {
        RWS_WARNING("Unable to find asset list called " << assetList);
    } else if (!found) {
        RWS_WARNING("Unable to locate jpeg resource called " << resource << " in asset list called " << assetList);
    }
    if (!found) return nullptr;
    const RwMemory memory{static_cast<RwUInt8*>(found->GetData()), found->GetSize()};
    return ReadJpegRaster(RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory), RwStreamClose);
}

void AddCommas(const char* digits, char* out, size_t size) {
    constexpr size_t kGroup = 3;
    std::string text = digits;
    for (size_t end = text.size(); end > kGroup;) text.insert(end -= kGroup, 1, ',');
    RWS_ASSERT(text.size() < size, "Out string not big enough, prepare for bad things");
    if (text.size() < size) std::memcpy(out, text.c_str(), text.size() + 1);
}

}  // namespace Utils
}  // namespace UI
