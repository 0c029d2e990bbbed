#include "game/UI/UICore/UIUtils.h"

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace UI {

bool InWideScreen() {
    const auto* director = Camera::CCameraDirector::Instance();
    return director && director->GetWideScreenMode();
}

void MapToDisplay(float& x, float& y, float& width, float& height) {
    constexpr float kWideAcross = 512.0f / 910, kNarrowAcross = 512.0f / 682, kNarrowLeft = 114, kDown = 0.875f;
    const float across = InWideScreen() ? kWideAcross : kNarrowAcross;
    x = (InWideScreen() ? x : x - kNarrowLeft) * across;
    width *= across;
    y *= kDown;
    height *= kDown;
}

void Utils::InitailiseIM2DBox(RwIm2DVertex* vertices, float x, float y, float width, float height, float z, float,
                              RwRGBA colour, float u, float v, float uSpan, float vSpan, bool mapToDisplay) {
    RWS_ASSERT(vertices, "Invalid vertices passed to InitailiseIM2DBox");
    if (!vertices) return;
    if (mapToDisplay) MapToDisplay(x, y, width, height);
    for (const float right : {0.0f, 1.0f}) {
        for (const float down : {0.0f, 1.0f}) {
            *vertices++ = {x + right * width, y + down * height, z, colour.red, colour.green, colour.blue, colour.alpha,
                           u + right * uSpan, v + down * vSpan};
        }
    }
}

void Utils::RenderIM2DBox(const RwIm2DVertex* vertices, int count) {
    if (vertices) RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, vertices, count);
}

void Utils::SetTextureRaster(RwTexture* texture) {
    if (texture) RwTextureSetAddressing(texture, rwTEXTUREADDRESSCLAMP);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, texture ? texture->raster : nullptr);
}

}  // namespace UI
