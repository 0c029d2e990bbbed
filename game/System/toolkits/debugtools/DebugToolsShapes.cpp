#include <cmath>
#include <numbers>

#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/toolkits/debugtools/DebugSwitches.h"
#include "game/System/toolkits/debugtools/DebugTools.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwRGBA.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

namespace RWS::DebugTools {

namespace {

using Immediate3D::Vertex;

struct Poly {
    RwV3d corners[3];
    RwRGBA colour;
};
struct Ellipse {
    RwV3d centre, radii;
    RwRGBA colour;
};

RpWorld* (*s_worldHook)() = nullptr;
DebugLib::DrawList::Queue<Poly, 8192> s_polys;
DebugLib::DrawList::Queue<Ellipse, 128> s_ellipses;

void DrawEllipse(const Ellipse& ellipse) {
    constexpr int kSteps = 16;  // of both angles, which each go all the way round
    const auto point = [&](int around, int along) {
        constexpr float kStep = 2 * std::numbers::pi_v<float> / kSteps;
        const float u = kStep * static_cast<float>(around), v = kStep * static_cast<float>(along);
        const RwV3d& radii = ellipse.radii;
        return ellipse.centre +
               RwV3d{std::sin(u) * std::sin(v) * radii.x, std::cos(u) * std::sin(v) * radii.y, std::cos(v) * radii.z};
    };
    Immediate3D::Quads<kSteps * kSteps> patches;
    for (int u = 0; u < kSteps; ++u) {
        for (int v = 0; v < kSteps; ++v) {
            patches.Add({point(u, v), point(u + 1, v), point(u + 1, v + 1), point(u, v + 1)}, ellipse.colour);
        }
    }
}

RpWorldSector* ShowSectorCB(RpWorldSector* sector, void* colour) {
    static constexpr RwImVertexIndex kEdges[] = {0, 1, 2, 3, 4, 5, 6, 7, 0, 2, 1, 3,
                                                 4, 6, 5, 7, 0, 4, 1, 5, 2, 6, 3, 7};
    const auto& [sup, inf] = sector->boundingBox;
    RwIm3DVertex corners[8];
    for (int i = 0; i < 8; ++i) {
        const RwV3d corner{(i & 1 ? sup : inf).x, (i & 2 ? sup : inf).y, (i & 4 ? sup : inf).z};
        corners[i] = Vertex(corner, *static_cast<const RwRGBA*>(colour));
    }
    Immediate3D::Draw(rwPRIMTYPELINELIST, corners, nullptr, kEdges);
    return sector;
}

RpWorldSector* ShowLightsInSectorCB(RpWorldSector* sector, void*) {
    const RwV3d centre = (sector->boundingBox.sup + sector->boundingBox.inf) * 0.5f;
    for (const RpLight* light : sector->lights) {
        if (!light->frame) continue;
        const RwRGBA colour = RwRGBAFromRwRGBAReal(light->color);
        const RwIm3DVertex line[] = {Vertex(centre, colour), Vertex(RwFrameGetLTM(light->frame)->pos, colour)};
        Immediate3D::Draw(rwPRIMTYPELINELIST, line);
    }
    return sector;
}

void ForAllSectorsInView(RwCamera* camera, RpWorldSectorCallBack show, void* data) {
    if (!DebugSwitches::GetSwitch(DebugSwitches::m_enable_displaysectors)) return;
    RpWorld* world = s_worldHook ? s_worldHook() : nullptr;
    if (world) RpWorldForAllWorldSectorsInFrustum(world, camera, show, data);
}

}  // namespace

void Reset() {
    s_polys.Clear();
    s_ellipses.Clear();
}

void QueueTriangle(const RwV3d& a, const RwV3d& b, const RwV3d& c, RwRGBA colour) {
    if (DebugSwitches::GetSwitch(DebugSwitches::m_enabled)) s_polys.Add({{a, b, c}, colour});
}

void QueueEllipsoid(const RwV3d& centre, const RwV3d& radii, RwRGBA colour) {
    if (DebugSwitches::GetSwitch(DebugSwitches::m_enabled)) s_ellipses.Add({centre, radii, colour});
}

void DrawPolys() {
    for (const auto& [corners, colour] : s_polys.GetAll()) {
        const RwIm3DVertex vertices[] = {Vertex(corners[0], colour), Vertex(corners[1], colour),
                                         Vertex(corners[2], colour)};
        Immediate3D::Draw(rwPRIMTYPETRILIST, vertices);
    }
}

void DrawEllipses() {
    for (const Ellipse& ellipse : s_ellipses.GetAll()) DrawEllipse(ellipse);
}

void SetWorldHook(RpWorld* (*hook)()) { s_worldHook = hook; }

void ShowAllSectors(RwCamera* camera) {
    RwRGBA white{255, 255, 255, 255};
    ForAllSectorsInView(camera, ShowSectorCB, &white);
}

void ShowAllLights(RwCamera* camera) { ForAllSectorsInView(camera, ShowLightsInSectorCB, nullptr); }

}  // namespace RWS::DebugTools
