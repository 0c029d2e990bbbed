#include <algorithm>
#include <cstdio>

#include "game/Objects/Settings/Options.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/Objects/Zone/ZoneRender.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwV3d.h"

namespace ZoneRender {

namespace {

class GammaItem : public RWS::DebugMenu::CCustomItem {
    static constexpr int kHighest = 28;

    void TextFunc(char* text, int size) override {
        std::snprintf(text, static_cast<size_t>(size), "%d", Settings::Options::GetBrightnessLevel());
    }
    void EditFunc(int step) override {
        const int level = Settings::Options::GetBrightnessLevel(), wanted = level + step;
        if (wanted >= 0 && wanted <= kHighest) Settings::Options::SetBrightnessLevel(wanted, true);
    }
};

RwIm3DVertex Corner(const RwV3d& place, RwRGBA colour) {
    RwIm3DVertex vertex;
    vertex.x = place.x;
    vertex.y = place.y;
    vertex.z = place.z;
    vertex.r = colour.red;
    vertex.g = colour.green;
    vertex.b = colour.blue;
    return vertex;
}

void DrawMarker(const RwV3d& place, RwRGBA colour) {
    static constexpr RwV3d kCorners[] = {{0, -0.2f, 0.3f}, {0.2f, -0.2f, 0}, {-0.2f, -0.2f, 0}, {0, 0.2f, 0}};
    static constexpr RwImVertexIndex kTriangles[] = {2, 1, 0, 0, 1, 3, 1, 2, 3, 0, 3, 2};
    RwIm3DVertex vertices[4];
    std::ranges::transform(kCorners, vertices, [&](const RwV3d& corner) { return Corner(place + corner, colour); });
    if (!RwIm3DTransform(vertices, 4, nullptr, rwIM3D_VERTEXXYZ | rwIM3D_VERTEXRGBA)) return;
    RwIm3DRenderIndexedPrimitive(rwPRIMTYPETRILIST, kTriangles, 12);
    RwIm3DEnd();
}

}  // namespace

void AddDebugEntries() {
    using namespace RWS::DebugMenu;
    static GammaItem s_gamma;
    CEntry* graphics = Add("Graphics");
    Add("Alpha Ref", g_alphaRef, graphics, 0, 255);
    Add("Gamma", &s_gamma, graphics);
    Add("Sort Skybox Atomics", g_sortSkyDome, graphics);
    CEntry* water = Add("Water", graphics);
    Add("Use Fog On Water", g_useFogOnWater, water);
    Add("Override Water Color", g_overrideWaterColor, water);
    Add("Transparency", g_waterTransparency, water, 0, 1);
    Add("ColorR", g_waterColorR, water, 0, 1);
    Add("ColorG", g_waterColorG, water, 0, 1);
    Add("ColorB", g_waterColorB, water, 0, 1);
}

}  // namespace ZoneRender

void CZone::CollisionRayCastTest(const RWS::MainLoop::sUpdateData& frame) {
    constexpr float kReach = 250;
    const RwMatrix& eye = *RwFrameGetLTM(RwCameraGetFrame(frame.Camera));
    const RwV3d end = eye.pos + eye.at * kReach;
    cxIntersection hit;
    const bool found = CZoneCollision::CastRay(eye.pos, end, hit);

    const int depthWriting = RwRenderStateGetInt(rwRENDERSTATEZWRITEENABLE);
    RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, 1);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    RwRenderStateSet(rwRENDERSTATECULLMODE, rwCULLMODECULLNONE);
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDONE);
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, 0);
    ZoneRender::DrawMarker(found ? hit.Position : end, found ? RwRGBA{0, 0, 255, 255} : RwRGBA{255, 0, 0, 255});
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, depthWriting);
}
