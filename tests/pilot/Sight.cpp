/*
 * Tells whether a player can see his hero, by drawing lines from the camera to points on him and
 * looking for something solid in between. IsHidden tries three points first; when one of them
 * fails, it turns to PointsOn, which spreads points over the surface he turns to the view.
 * IsCutOff tests a line against the zone's sectors and atomics, where Stops asks Meets whether a
 * triangle is hit and IsOpaque whether it is solid at that spot. m_pixels keeps the textures'
 * pixels between calls.
 */
#include "tests/pilot/Sight.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Fma/CFmaCamera.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/IGC/IGCUtils.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/bravelcommon.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwMatrix.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/pipe/RxAtomicPose.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpLODAtomic.h"
#include "platform/rw/world/RpWorld.h"

namespace {

constexpr RwUInt8 kSolid = 128;  // from this alpha on

bool IsNear(const RwLine& line, const RwSphere& sphere) {
    const RwV3d way = line.end - line.start, toCentre = sphere.center - line.start;
    // The clamp keeps the nearest point between the line's ends. The line must have a length, or
    // this divides by 0.
    const RwReal along = std::clamp(RwV3dDotProduct(toCentre, way) / RwV3dDotProduct(way, way), 0.0f, 1.0f);
    return RwV3dLength(toCentre - way * along) <= sphere.radius;
}

// Where the line goes through the triangle, as shares of its corners. Only the side that is drawn counts.
bool Meets(const RwLine& line, const RwV3d& a, const RwV3d& b, const RwV3d& c, RwReal weights[3]) {
    const RwV3d way = line.end - line.start, ab = b - a, ac = c - a;
    const RwV3d across = RwV3dCrossProduct(way, ac);
    // Positive only when the line comes from the triangle's drawn side; 0 means that it runs along
    // the triangle.
    const RwReal determinant = RwV3dDotProduct(ab, across);
    if (determinant <= 0) return false;
    const RwV3d fromA = line.start - a;
    const RwV3d turned = RwV3dCrossProduct(fromA, ab);
    weights[1] = RwV3dDotProduct(fromA, across) / determinant;
    weights[2] = RwV3dDotProduct(way, turned) / determinant;
    weights[0] = 1 - weights[1] - weights[2];
    const RwReal distance = RwV3dDotProduct(ac, turned) / determinant;
    // Inside the triangle no share is negative. The distance is a share of the line, too, so what
    // lies behind the point on him, beyond 1, doesn't count.
    return std::min({weights[0], weights[1], weights[2]}) >= 0 && distance >= 0 && distance <= 1;
}

bool MeansToShowHim(const Characters::CCharacterBehaviour& hero) {
    return !dynamic_cast<Camera::CFmaCamera*>(Camera::CCameraDirector::Instance()->GetSelectedCamera()) &&
           !IGC::IsPlayingIGC() && !CFadeManager::GetInstance()->IsFadedOut() && !hero.IsDiving() && !hero.IsDying() &&
           !hero.IsDead();
}

// Null means that the vertices already lie in the world and need no matrix. That is so for a
// skinned atomic whose hierarchy doesn't work in local space.
const RwMatrix* MatrixOf(RpAtomic* atomic, const RpGeometry* geometry) {
    RpHAnimHierarchy* hierarchy = RpSkinGeometryGetSkin(geometry) ? RpSkinAtomicGetHAnimHierarchy(atomic) : nullptr;
    if (!hierarchy) return RwFrameGetLTM(atomic->frame);
    const bool isLocal = RpHAnimHierarchyGetFlags(hierarchy) & rpHANIMHIERARCHYLOCALSPACEMATRICES;
    return isLocal ? RwFrameGetLTM(hierarchy->parentFrame) : nullptr;
}

// Near and far he has another geometry, and mustn't get the pose of the one before.
const RpMesh* PoseOf(RpAtomic* atomic, RpGeometry* geometry) {
    return RxAtomicGetPose(atomic, geometry, static_cast<RwUInt32>(reinterpret_cast<uintptr_t>(geometry) >> 4));
}

// Points all over what he turns to the view, evenly as it sees them.
std::vector<RwV3d> PointsOn(const Characters::CCharacterBehaviour& hero, const RwV3d& view) {
    constexpr RwReal kPatch = 0.03f;  // square metres
    std::vector<RwV3d> points;
    RwReal area = 0;
    for (RpAtomic* atomic : hero.GetClump()->atomics) {
        RpGeometry* geometry = RpLODAtomicGetCurrentGeometry(atomic);
        if (!geometry || !(RpAtomicGetFlags(atomic) & rpATOMICRENDER)) continue;
        const RpMesh* pose = PoseOf(atomic, geometry);
        // A copy, as it is transformed in place and the pose and the mesh must stay as they are.
        std::vector<RwV3d> vertices = pose ? pose->vertices : geometry->mesh.vertices;
        if (const RwMatrix* matrix = MatrixOf(atomic, geometry)) {
            RwV3dTransformPoints(vertices.data(), vertices.data(), static_cast<RwInt32>(vertices.size()), matrix);
        }
        for (const RpTriangle& triangle : geometry->mesh.triangles) {
            const auto& [a, b, c] = triangle.vertIndex;
            const RwV3d centre = (vertices[a] + vertices[b] + vertices[c]) * (1 / 3.0f), toView = view - centre;
            const RwV3d across = RwV3dCrossProduct(vertices[b] - vertices[a], vertices[c] - vertices[a]);
            // Half the cross product's share towards the view is the area as seen from there. A
            // triangle turned away gives a negative one and adds nothing.
            area += std::fmax(RwV3dDotProduct(across, toView) / (2 * RwV3dLength(toView)), 0.0f);
            // What is left over goes on to the next triangle: two of 0.02 together give one point
            // and leave 0.01, so many small triangles count as much as a large one.
            for (; area >= kPatch; area -= kPatch) points.push_back(centre);
        }
    }
    return points;
}

}  // namespace

bool Sight::IsHidden(const Characters::CCharacterBehaviour& hero) {
    RwCamera* camera = RWS::MainLoop::GetUpdateData()->Camera;
    if (!camera || !MeansToShowHim(hero)) return false;
    const RwV3d view = RwFrameGetLTM(RwCameraGetFrame(camera))->pos;
    const auto shows = [&](const RwV3d& point) {
        const RwSphere spot{point, 0.01f};
        if (RwCameraFrustumTestSphere(camera, &spot) == rwSPHEREOUTSIDE) {
            m_cause = "the picture's edge";
            return false;
        }
        return !IsCutOff({view, point}, hero);
    };
    constexpr RwReal kHeights[] = {1.45f, 0.95f, 0.35f};  // nearly always they settle it
    // One failure among the three is enough to go on to the slower count.
    if (std::ranges::all_of(kHeights, [&](RwReal height) { return shows(hero.GetNVecPos() + NVec3(0, height, 0)); })) {
        return false;
    }
    constexpr ptrdiff_t kPart = 4;  // his hat alone is more than that, and found at a glance
    const std::vector<RwV3d> points = PointsOn(hero, view);
    // Hidden when fewer than a quarter of the points show: of 40, 9 make 36 and he is hidden,
    // while 10 make 40 and he isn't. Without any points 0 < 0 is false, and he isn't hidden.
    return kPart * std::ranges::count_if(points, shows) < static_cast<ptrdiff_t>(points.size());
}

bool Sight::IsCutOff(const RwLine& line, const Characters::CCharacterBehaviour& hero) {
    RpWorld* world = CZoneManager::GetInstance()->GetActiveZone()->GetWorld();
    for (const OwnedPtr<RpWorldSector>& sector : world->sectors) {
        const Shape shape{sector->mesh, sector->mesh.vertices, world->materials};
        const std::vector<RpTriangle>& triangles = sector->mesh.triangles;
        if (std::any_of(triangles.begin(), triangles.end(),
                        [&](const RpTriangle& triangle) { return Stops(line, shape, triangle); })) {
            return true;
        }
    }
    // His own clump is left out, or he would stand before himself.
    return std::any_of(world->atomics.begin(), world->atomics.end(),
                       [&](RpAtomic* atomic) { return atomic->clump != hero.GetClump() && Stops(line, atomic); });
}

bool Sight::Stops(const RwLine& line, RpAtomic* atomic) {
    RpGeometry* geometry = RpLODAtomicGetCurrentGeometry(atomic);
    if (!geometry || !atomic->frame || !(RpAtomicGetFlags(atomic) & rpATOMICRENDER) ||
        RpAtomicOverrideAlpha(atomic, kSolid) < kSolid ||  // a beaten foe fades
        RwBravelAtomicGetPass(atomic) == kBravelT1AlphaPass || !IsNear(line, *RpAtomicGetWorldBoundingSphere(atomic))) {
        return false;
    }
    // Taking the two ends into the atomic's space is less work than taking its vertices into the
    // world, and shares along the line stay the same.
    RwLine local = line;
    if (const RwMatrix* matrix = MatrixOf(atomic, geometry)) {
        RwMatrix inverse;
        RwMatrixInvert(&inverse, matrix);
        RwV3dTransformPoints(&local.start, &line.start, 1, &inverse);
        RwV3dTransformPoints(&local.end, &line.end, 1, &inverse);
    }
    const RpMesh* pose = PoseOf(atomic, geometry);
    const Shape shape{geometry->mesh, pose ? pose->vertices : geometry->mesh.vertices, geometry->materials};
    return std::any_of(geometry->mesh.triangles.begin(), geometry->mesh.triangles.end(),
                       [&](const RpTriangle& triangle) { return Stops(local, shape, triangle); });
}

bool Sight::Stops(const RwLine& line, const Shape& shape, const RpTriangle& triangle) {
    const auto& [a, b, c] = triangle.vertIndex;
    // Not filled in for a triangle seen from behind, so IsOpaque may only be asked after Meets has
    // said yes.
    RwReal weights[3];
    return Meets(line, shape.vertices[a], shape.vertices[b], shape.vertices[c], weights) &&
           IsOpaque(*shape.materials[triangle.matIndex], shape.mesh, triangle, weights);
}

bool Sight::IsOpaque(const RpMaterial& material, const RpMesh& mesh, const RpTriangle& triangle,
                     const RwReal weights[3]) {
    if (material.color.alpha < kSolid) return false;
    const RwRaster* raster = material.texture ? material.texture->raster : nullptr;
    m_cause = material.texture ? material.texture->name : "something without a texture";
    // With no pixels to ask, the material's alpha has settled it.
    if (!raster || mesh.texCoords.empty()) return true;
    std::vector<RwRGBA>& pixels = m_pixels[raster];
    // Read once for a raster and kept, since many lines may ask for the same one.
    if (pixels.empty()) pixels = RwRasterGetPixels(raster, 0);
    RwReal u = 0, v = 0;
    for (int corner = 0; corner < 3; ++corner) {
        const RwTexCoords& at = mesh.texCoords[0][triangle.vertIndex[corner]];
        u += at.u * weights[corner];
        v += at.v * weights[corner];
    }
    const auto texel = [](RwReal at, RwInt32 size) {
        // Textures repeat: 1.25 and -0.75 both become 0.25, which is texel 16 of 64. A tiny
        // negative value can round up to 1, and min keeps that at the last texel.
        return std::min(static_cast<RwInt32>((at - std::floor(at)) * static_cast<RwReal>(size)), size - 1);
    };
    return pixels[static_cast<size_t>(texel(v, raster->height) * raster->width + texel(u, raster->width))].alpha >=
           kSolid;
}
