/*
 * Collects the animated materials of a world or clump into a list, then moves that list's
 * animations together. MaterialCollector does the walk, and a predicate picks the kind of
 * animation. Callers build a list once, set or add time, and then call the matching update. The
 * lists hold bare pointers that are used without a null check, so the materials must still exist
 * at each call.
 */
#include "game/System/Graphics/EffectClumps/BravelT1Materials.h"

#include <algorithm>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "platform/rw/anim/RpUVAnim.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpWorld.h"

namespace {

class MaterialCollector {
public:
    explicit MaterialCollector(bool (*isWanted)(const RpMaterial*)) : m_isWanted(isWanted) {}

    // Callable only on a temporary, because it moves the list out and leaves the collector spent.
    BravelT1MaterialList From(const RpClump* clump) && {
        if (clump) Add(*clump);
        return std::move(m_list);
    }
    BravelT1MaterialList From(const RpWorld* world) && {
        if (!world) return {};
        Add(world->materials);
        for (const RpClump* clump : world->clumps) Add(*clump);
        return std::move(m_list);
    }

private:
    void Add(const std::vector<RpMaterial*>& materials) {
        for (RpMaterial* material : materials) {
            // Geometries may share a material. Listed twice, it would get each step twice: 0.02
            // seconds would move it by 0.04. The search is linear, which costs time only while the
            // list is built.
            if (m_isWanted(material) && std::ranges::find(m_list, material) == m_list.end()) m_list.push_back(material);
        }
    }
    void Add(const RpClump& clump) {
        for (const RpAtomic* atomic : clump.atomics) {
            // An atomic may have no geometry; it adds nothing.
            if (atomic->geometry) Add(atomic->geometry->materials);
        }
    }

    bool (*m_isWanted)(const RpMaterial*);
    BravelT1MaterialList m_list;
};

bool MovesCoordinates(const RpMaterial* material) {
    for (RwInt32 slot = 0; slot < kRpUVAnimSlots; ++slot) {
        // One slot with an interpolator is enough, whichever it is.
        if (RpMaterialUVAnimGetInterpolator(material, slot)) return true;
    }
    return false;
}

float DurationOf(const RtAnimInterpolator* playing) {
    // No interpolator or no current animation counts as 0, which can't raise the maximum taken by
    // the callers.
    return playing && playing->currentAnim ? playing->currentAnim->duration : 0;
}

}  // namespace

BravelT1MaterialList BravelT1EffectBuildUVAnimMaterialsList4W(const RpWorld* world) {
    return MaterialCollector(MovesCoordinates).From(world);
}
BravelT1MaterialList BravelT1EffectBuildUVAnimMaterialsList4C(const RpClump* clump) {
    return MaterialCollector(MovesCoordinates).From(clump);
}
BravelT1MaterialList BravelT1EffectBuildCMAnimMaterialsList4W(const RpWorld* world) {
    return MaterialCollector(RpMaterialCMAnimExists).From(world);
}
BravelT1MaterialList BravelT1EffectBuildCMAnimMaterialsList4C(const RpClump* clump) {
    return MaterialCollector(RpMaterialCMAnimExists).From(clump);
}

void BravelT1EffectSetUVAnimTime(const BravelT1MaterialList& list, float time) {
    for (RpMaterial* material : list) RpMaterialUVAnimSetCurrentTime(material, time);
}
void BravelT1EffectAddUVAnimTime(const BravelT1MaterialList& list, float step) {
    for (RpMaterial* material : list) RpMaterialUVAnimAddAnimTime(material, step);
}
void BravelT1EffectUVAnimUpdate(const BravelT1MaterialList& list) {
    for (RpMaterial* material : list) RpMaterialUVAnimApplyUpdate(material);
}

float BravelT1EffectMaxUVAnimTime(const BravelT1MaterialList& list) {
    float longest = 0;
    for (const RpMaterial* material : list) {
        // Each slot may play an animation of its own length: with 1.5 and 4 seconds in two slots,
        // the material counts as 4.
        for (RwInt32 slot = 0; slot < kRpUVAnimSlots; ++slot) {
            longest = std::max(longest, DurationOf(RpMaterialUVAnimGetInterpolator(material, slot)));
        }
    }
    return longest;
}

void BravelT1EffectSetCMAnimTime(const BravelT1MaterialList& list, float time) {
    for (RpMaterial* material : list) RpMaterialCMAnimSetCurrentTime(material, time);
}
void BravelT1EffectAddCMAnimTime(const BravelT1MaterialList& list, float step) {
    for (RpMaterial* material : list) RpMaterialCMAnimAddAnimTime(material, step);
}
void BravelT1EffectCMAnimUpdate(const BravelT1MaterialList& list) {
    for (RpMaterial* material : list) RpMaterialCMAnimApplyUpdate(material);
}

float BravelT1EffectMaxCMAnimTime(const BravelT1MaterialList& list) {
    float longest = 0;
    for (const RpMaterial* material : list) {
        // Colours have a single interpolator for each material, so there are no slots to go
        // through.
        longest = std::max(longest, DurationOf(RpMaterialCMAnimGetInterpolator(material)));
    }
    return longest;
}
