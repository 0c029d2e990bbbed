/*
 * Draws bounding spheres and bones as coloured lines over the atomics, as the switches ask. The
 * helpers gather points in one shared list, and DrawLines draws and empties it, with a matrix for
 * local points or none for world points. The result of BravelT1DrawDebug tells the caller whether
 * the mesh itself is still to be drawn.
 */
#include "game/System/Graphics/BravelT1Debug.h"

#include <cmath>
#include <iterator>
#include <numbers>
#include <vector>

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpAtomic.h"

// The other two hierarchy switches have an effect only while the first is set.
bool RenderHierarchyDebuging = false, RenderHierarchyDebugingNoMesh = false, RenderHierarchyDebugingBones = true;
bool RenderAtomicLocalBoundSpheres = false, RenderAtomicWorldBoundSpheres = false;

namespace {

constexpr RwRGBA kBoneColor{255, 255, 255, 255};
constexpr int kSegments = 24;  // of a circle

// Every two points make one line, so points must be added in pairs.
std::vector<RwIm3DVertex> s_lines;

void AddPoint(const RwV3d& point, const RwRGBA& color) {
    RwIm3DVertex& vertex = s_lines.emplace_back();
    vertex.x = point.x, vertex.y = point.y, vertex.z = point.z;
    vertex.r = color.red, vertex.g = color.green, vertex.b = color.blue;
}

// Null: the lines are in the world.
void DrawLines(const RwMatrix* matrix) {
    const RwRenderStateScope untextured(rwRENDERSTATETEXTURERASTER, 0);
    if (RwIm3DTransform(s_lines.data(), static_cast<RwUInt32>(s_lines.size()), matrix,
                        rwIM3D_VERTEXXYZ | rwIM3D_VERTEXRGBA)) {
        RwIm3DRenderPrimitive(rwPRIMTYPELINELIST);
        RwIm3DEnd();
    }
    // Also after a failed transform, or the old points would be drawn with the next caller's
    // matrix.
    s_lines.clear();
}

void DrawBones(const RpHAnimHierarchy& hierarchy) {
    std::vector<RwInt32> parents;
    // Finds each node's parent from the push and pop flags. If node 1 has both and node 2 only
    // pop, node 1 saves parent 0, becomes the parent itself and gives way to 0 again, so node 2
    // hangs on 0 too. Then the stack is empty and the parent is -1, which draws no bone.
    for (RwInt32 node = 0, parent = -1; node < hierarchy.numNodes; ++node) {
        if (parent >= 0) {
            AddPoint(hierarchy.matrixArray[parent].pos, kBoneColor);
            AddPoint(hierarchy.matrixArray[node].pos, kBoneColor);
        }
        const RwInt32 flags = hierarchy.nodeInfo[node].flags;
        // Before the node becomes the parent, since its siblings need the old one.
        if (flags & rpHANIMPUSHPARENTMATRIX) parents.push_back(parent);
        parent = node;
        if (flags & rpHANIMPOPPARENTMATRIX) {
            parent = parents.empty() ? -1 : parents.back();
            if (!parents.empty()) parents.pop_back();
        }
    }
    // Matrices in local space need the frame's matrix on top; the others are in the world already.
    const bool isLocal = hierarchy.flags & rpHANIMHIERARCHYLOCALSPACEMATRICES;
    DrawLines(isLocal ? RwFrameGetLTM(hierarchy.parentFrame) : nullptr);
}

// A circle about each axis, in another colour than the sphere before.
void DrawSphere(const RwSphere& sphere, const RwMatrix* matrix) {
    static constexpr RwRGBA kColors[] = {{255, 0, 0, 255},   {0, 255, 0, 255},   {0, 0, 255, 255},
                                         {255, 255, 0, 255}, {0, 255, 255, 255}, {255, 0, 255, 255}};
    static size_t s_color = 0;
    // The count runs on through all atomics and frames; the seventh sphere is red again.
    const RwRGBA& color = kColors[s_color++ % std::size(kColors)];
    const auto point = [&](int axis, int segment) {
        // A step is 15 degrees. Segment 6 stands at 90, and the end of the last one, 24, at 360,
        // which closes the circle.
        const float angle = static_cast<float>(segment) * 2 * std::numbers::pi_v<float> / kSegments;
        const float x = std::cos(angle) * sphere.radius, y = std::sin(angle) * sphere.radius;
        const RwV3d offsets[] = {{0, x, y}, {x, 0, y}, {x, y, 0}};
        AddPoint(sphere.center + offsets[axis], color);
    };
    for (int axis = 0; axis < 3; ++axis) {
        for (int segment = 0; segment < kSegments; ++segment) {
            point(axis, segment);
            point(axis, segment + 1);
        }
    }
    DrawLines(matrix);
}

}  // namespace

bool BravelT1DrawDebug(RpAtomic* atomic) {
    // Without a frame there is no matrix to place anything, so only the mesh goes on.
    if (!atomic->frame) return true;
    if (RenderAtomicLocalBoundSpheres) DrawSphere(atomic->boundingSphere, RwFrameGetLTM(atomic->frame));
    // This sphere is in the world already and gets no matrix, unlike the local one.
    if (RenderAtomicWorldBoundSpheres) DrawSphere(*RpAtomicGetWorldBoundingSphere(atomic), nullptr);
    const bool isSkinned = RenderHierarchyDebuging && atomic->geometry && RpSkinGeometryGetSkin(atomic->geometry);
    const RpHAnimHierarchy* hierarchy = isSkinned ? RpSkinAtomicGetHAnimHierarchy(atomic) : nullptr;
    if (!hierarchy) return true;
    if (RenderHierarchyDebugingBones) DrawBones(*hierarchy);
    // The mesh is left out only when a hierarchy was found; atomics without a skin stay visible.
    return !RenderHierarchyDebugingNoMesh;
}
