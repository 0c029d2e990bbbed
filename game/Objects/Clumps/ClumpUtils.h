// Small things that are done to whole clumps.
#pragma once

#include <cstdint>
#include <vector>

#include "game/System/Types/AtomicTags.h"
#include "game/System/toolkits/math/NVec3.h"

struct RpAtomic;
struct RpClump;
namespace RWS {
class CAttributePacket;
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS

namespace ClumpBehaviour {

inline constexpr int kNumLODs = 6;

// Which of the pass renderer's passes an atomic is drawn in.
enum EPassMask {
    ePass_Default = 1,
    ePass_AfterShadows = 2,
    ePass_ShadowScene = 4,
    ePass_ShadowCaster = 8,  // into the shadow map
};

RpAtomic* GetAtomic(const RpClump* clump, int index);                     // null outside
void SetAtomicRenderFlags(RpAtomic* atomic, int passMask, bool combine);  // combine: beside the passes that it has
void SetClumpRenderFlags(RpClump* clump, int passMask, bool combine);
int GetClumpRenderPass(const RpClump* clump);  // of its last atomic
// As the level editor offers it: 3 is behind the shadows, anything else changes nothing.
void SetClumpRenderPass(RpClump* clump, uint32_t choice);
void SetAtomicRenderable(RpClump* clump, AtomicTags::E_AtomicType type, bool renderable);

// Around the vertices of all atomics, each in its own space. False, and an empty box at the origin, without any.
bool GetClumpBounds(const RpClump* clump, RwBBox& box);
// The size of the first atomic that has a geometry; false without one.
bool GetDimensionsFromClump(const RpClump* clump, NVec3& size);

// From a place to the frame's camera. False, and no result, without one.
bool GetSquaredCameraDistance(const RWS::MainLoop::sUpdateData& frame, const NVec3& position, float& squaredDistance);

struct SNamedClump {
    RpClump* clump;    // the resource's
    const char* name;  // its own, or its bundle's
};
// All that the packet attaches: single ones first, then those in bundles.
std::vector<SNamedClump> GetClumpResources(const RWS::CAttributePacket& packet);
// The level of detail that a resource's name tells, from 0: "rock_lvl2.dff" is 1. Without "lvl" it is 0.
int GetLODNumber(const char* resourceName);
// Where the mark of the level begins in a name ("_lvl2"), or its end.
const char* FindLODMark(const char* resourceName);

}  // namespace ClumpBehaviour
