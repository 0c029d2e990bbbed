/*
 * Reads a counted list of combat capsules into a resource that owns it. Load checks the count
 * against the bytes left before it makes room, then reads record by record. One bad capsule
 * rejects the whole resource.
 */
#include "game/ResourceLoader/CCombatCollisionStreamLoader.h"

#include <algorithm>
#include <cmath>

#include "game/System/Types/CombatCollision.h"
#include "platform/rw/core/RwStream.h"

namespace ResourceLoader {

namespace {

constexpr RwUInt32 kCapsuleRecordSize = 32;
constexpr float kLargestCapsuleMeasure = 1e4f;  // metres; the physics world can't bear every number

struct CCombatCollisionResource : RWS::CResource {
    // The base only stores the address of m_capsules, which isn't built yet at that point. It
    // stays valid because resources can't be copied.
    CCombatCollisionResource(RwCombatCollisionDef capsules, uint32_t size)
        : CResource(&m_capsules, size), m_capsules(std::move(capsules)) {}

    RwCombatCollisionDef m_capsules;
};

bool ReadCombatCapsule(RwStream* stream, RwCombatCapsule& capsule) {
    RwInt32 words[3] = {};
    RwReal reals[5] = {};
    // Three integers and five reals of 4 bytes make up the 32 of a record; Load has made sure that
    // they are there.
    RwStreamReadInt32(stream, words, sizeof words);
    RwStreamReadReal(stream, reals, sizeof reals);
    capsule = {words[0], words[1], static_cast<uint32_t>(words[2]), reals[0], reals[1], {reals[2], reals[3], reals[4]}};
    // A NaN fails the comparison with the limit, so it is refused like a number that is too large.
    return capsule.radius >= 0 &&
           std::ranges::all_of(reals, [](float measure) { return std::fabs(measure) <= kLargestCapsuleMeasure; });
}

}  // namespace

RWS::CResource* CCombatCollisionStreamLoader::Load(const RWS::ResourceSource& source) {
    RwInt32 count = 0;
    if (!RwStreamSkip(source.stream, 8) || !RwStreamReadInt32(source.stream, &count, sizeof count)) return nullptr;
    const RwUInt32 left = RwStreamGetLength(source.stream) - RwStreamGetPosition(source.stream);
    // Dividing can't overflow as count times 32 could. With 100 bytes left there is room for 3
    // records, so a count of 4 is refused; a count of 0 gives an empty list.
    if (count < 0 || static_cast<RwUInt32>(count) > left / kCapsuleRecordSize) return nullptr;
    RwCombatCollisionDef capsules;
    capsules.capsule_list.resize(static_cast<size_t>(count));
    for (RwCombatCapsule& capsule : capsules.capsule_list) {
        if (!ReadCombatCapsule(source.stream, capsule)) return nullptr;
    }
    return new CCombatCollisionResource(std::move(capsules), source.size);
}

}  // namespace ResourceLoader
