/*
 * Plays colour and UV animations for the materials of an atomic. Each animated material has a
 * track, found by its index in the geometry, and binding fills one slot of every track with an
 * interpolator made from a dictionary's animation. The time calls move the current slots, a blend
 * mixes current and other slot into the track's result, and applying writes either of these into
 * the materials. So the order is bind, choose slots, move time, blend if wanted, apply. The clump
 * calls repeat the atomic ones for each atomic, and only the one that adds time to both kinds
 * limits its step.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <utility>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "platform/rw/anim/RpUVAnim.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

using Track = BravelT1Animation::Track;
using Kind = BravelT1Animation::Kind;
using KindMember = Kind BravelT1Animation::*;
// Pointers to members, so that one helper serves both kinds.
constexpr KindMember kCM = &BravelT1Animation::cm, kUV = &BravelT1Animation::uv;

// Looked up anew at each use, since a track keeps only the index. After a change to the geometry's
// list of materials the index may mean another one, and the tracks must be primed again.
RpMaterial* MaterialOf(const RpAtomic* atomic, const Track& track) {
    return atomic->geometry ? RpGeometryGetMaterial(atomic->geometry, track.material) : nullptr;
}

bool IsSlot(RwInt32 slot) { return slot >= 0 && slot < BRAVELT1ANIMATION_SLOTS; }
bool HasUVAnimation(const RpMaterial* material) { return RpMaterialUVAnimGetInterpolator(material, 0) != nullptr; }

// A null atomic, or one without geometry, gives an empty list. The tracks come in the order of the
// materials, with empty slots.
std::vector<Track> FindTracks(const RpAtomic* atomic, bool (*isAnimated)(const RpMaterial*)) {
    std::vector<Track> tracks;
    const RpGeometry* geometry = atomic ? atomic->geometry : nullptr;
    for (RwInt32 i = 0; geometry && i < RpGeometryGetNumMaterials(geometry); ++i) {
        if (isAnimated(geometry->materials[i])) tracks.push_back({i});
    }
    return tracks;
}

// Clears the caller's pointer before the interpolator goes, so a second drop can't destroy it
// twice. Empty slots come through here too and pass null on.
void Drop(RtAnimInterpolator*& interpolator) { RtAnimInterpolatorDestroy(std::exchange(interpolator, nullptr)); }

// The tracks stay, with empty slots and results. They hold plain pointers and have no destructor,
// so this must run before they are replaced or deleted.
void DropTracks(BravelT1Animation& animation) {
    for (Kind* kind : {&animation.cm, &animation.uv}) {
        for (Track& track : kind->tracks) {
            for (RtAnimInterpolator*& slot : track.slots) Drop(slot);
            Drop(track.result);
        }
    }
}

void FillSlot(RtAnimInterpolator*& slot, RtAnimAnimation* animation, RwInt32 numNodes, RwInt32 frameSize) {
    Drop(slot);
    if (!animation) return;
    slot = RtAnimInterpolatorCreate(numNodes, frameSize);
    // An interpolator that refuses the animation is dropped again, so a slot that isn't null
    // always had its animation accepted.
    if (!RtAnimInterpolatorSetCurrentAnim(slot, animation)) Drop(slot);
}

void ChooseSlot(RpAtomic* atomic, KindMember kind, RwInt32 Kind::*role, RwInt32 slot) {
    BravelT1Animation* animation = BravelT1AtomicGetAnimation(atomic);
    // A slot out of range leaves the earlier choice in place. The other functions index the slots
    // with it unchecked and rely on this.
    if (animation && IsSlot(slot)) (animation->*kind).*role = slot;
}

void MoveTime(RpAtomic* atomic, KindMember member, bool (*move)(RtAnimInterpolator*, RwReal), RwReal seconds) {
    BravelT1Animation* animation = BravelT1AtomicGetAnimation(atomic);
    if (!animation) return;
    const Kind& kind = animation->*member;
    for (const Track& track : kind.tracks) {
        // The slot to blend towards keeps its time unless it is also the current one. To move it,
        // make it current for the while.
        if (RtAnimInterpolator* playing = track.slots[kind.current]) move(playing, seconds);
    }
}

// Both slots must be filled and have equally many nodes, because the blend pairs them node by
// node. Current and blend both start at 0, and a slot passes when it is paired with itself.
bool CanBlend(const Kind& kind, const Track& track) {
    const RtAnimInterpolator *from = track.slots[kind.current], *to = track.slots[kind.blend];
    return from && to && from->numNodes == to->numNodes;
}

// While the flag is on, a track without a result gives null, not its current slot, and its
// material is then left as it is.
const RtAnimInterpolator* Shown(const BravelT1Animation& animation, const Kind& kind, const Track& track) {
    return animation.isBlending ? track.result : track.slots[kind.current];
}

// As many as both the material's effect and its own animation have.
RwInt32 CountUVMatrices(const RpMaterial* material) {
    const RpMatFXMaterialFlags effect = RpMatFXMaterialGetEffects(material);
    // Two transforms give 2, a single one 1, any other effect 0. A material with two transforms
    // whose own animation has one node ends up with 1.
    const RwInt32 count = effect == rpMATFXEFFECTDUALUVTRANSFORM ? 2 : effect == rpMATFXEFFECTUVTRANSFORM ? 1 : 0;
    const RtAnimInterpolator* own = RpMaterialUVAnimGetInterpolator(material, 0);
    return own ? std::min(count, own->numNodes) : 0;
}

// The operation is a template argument, so each clump call becomes a plain loop over one atomic
// function. What the operation returns is dropped.
template <auto operation, class... Arguments>
void ForAtomics(RpClump* clump, Arguments... arguments) {
    if (!clump) return;
    for (RpAtomic* atomic : clump->atomics) operation(atomic, arguments...);
}

}  // namespace

// Counts what the materials have now, not the tracks, so it also works before anything is bound.
RwInt32 BravelT1AnimationNumCMAnimations(const RpAtomic* atomic) {
    return static_cast<RwInt32>(FindTracks(atomic, RpMaterialCMAnimExists).size());
}
RwInt32 BravelT1AnimationNumUVAnimations(const RpAtomic* atomic) {
    return static_cast<RwInt32>(FindTracks(atomic, HasUVAnimation).size());
}

BravelT1Animation* BravelT1AnimationCreate(const RpAtomic* atomic) {
    BravelT1Animation animation;
    BravelT1AnimationPrimeMaterials(atomic, &animation);
    // Nothing needs freeing here: primed tracks have empty slots, and without tracks there is
    // nothing at all.
    if (animation.cm.tracks.empty() && animation.uv.tracks.empty()) return nullptr;
    return new BravelT1Animation(std::move(animation));
}

void BravelT1AnimationPrimeMaterials(const RpAtomic* atomic, BravelT1Animation* animation) {
    // Must come first: the assignments below overwrite the tracks, and their interpolators would
    // be lost. The chosen slots and the blend flag are kept.
    DropTracks(*animation);
    animation->cm.tracks = FindTracks(atomic, RpMaterialCMAnimExists);
    animation->uv.tracks = FindTracks(atomic, HasUVAnimation);
    // Called for its effect on the material alone; the matrices it returns are fetched again when
    // they are written.
    for (const Track& track : animation->uv.tracks) BravelT1MaterialGetUVMatrices(MaterialOf(atomic, track));
}

void BravelT1AnimationDestroy(BravelT1Animation* animation) {
    // Deleting frees only the vectors, so the interpolators go first.
    if (animation) DropTracks(*animation);
    delete animation;
}

const char* BravelT1AnimationGetName(const RpMaterial* material) {
    const RtAnimInterpolator* own = material ? RpMaterialUVAnimGetInterpolator(material, 0) : nullptr;
    return own ? RpUVAnimGetName(own->currentAnim) : nullptr;
}

void BravelT1AtomicBindAnimations(RpAtomic* atomic, RwInt32 slot, const RtDict* cmaDict, const RtDict* uvaDict) {
    // The result of the assertion is used as well, so a bad slot is turned away before it can
    // index the arrays.
    if (!RwAssert(IsSlot(slot), "slot>=0 && slot<BRAVELT1ANIMATION_SLOTS")) return;
    if (!atomic || (!cmaDict && !uvaDict)) return;
    // The first binding makes the tracks. Without animated materials this yields null again, and
    // the function ends below.
    if (!BravelT1AtomicGetAnimation(atomic)) BravelT1AtomicSetAnimation(atomic, BravelT1AnimationCreate(atomic));
    BravelT1Animation* animation = BravelT1AtomicGetAnimation(atomic);
    if (!animation) return;
    for (Track& track : animation->cm.tracks) {
        const RpMaterial* material = MaterialOf(atomic, track);
        const RwInt32 index = material ? BravelT1MaterialGetAnimation(material) : -1;
        // A colour animation has one node, as the whole material has one colour. The number that
        // picks it comes from the material, and -1 stands for a missing material.
        FillSlot(track.slots[slot], BravelT1DictionaryGetAnimation(cmaDict, index), 1, sizeof(BravelT1InterpFrame));
    }
    for (Track& track : animation->uv.tracks) {
        const char* name = BravelT1AnimationGetName(MaterialOf(atomic, track));
        // The name of the material's own animation is the key, so a dictionary can replace it with
        // another of the same name. Without a match the slot ends up empty.
        auto* found = static_cast<RtAnimAnimation*>(uvaDict && name ? RtDictFindNamedEntry(uvaDict, name) : nullptr);
        // The node count comes from the animation found, which may differ from the material's own;
        // applying allows for that.
        FillSlot(track.slots[slot], found, found ? found->numNodes : 0, sizeof(RpUVAnimInterpFrame));
    }
}

void BravelT1AtomicSetCurrentCMAnimation(RpAtomic* atomic, RwInt32 slot) {
    ChooseSlot(atomic, kCM, &Kind::current, slot);
}
void BravelT1AtomicSetCurrentUVAnimation(RpAtomic* atomic, RwInt32 slot) {
    ChooseSlot(atomic, kUV, &Kind::current, slot);
}
void BravelT1AtomicSetBlendCMAnimation(RpAtomic* atomic, RwInt32 slot) { ChooseSlot(atomic, kCM, &Kind::blend, slot); }
void BravelT1AtomicSetBlendUVAnimation(RpAtomic* atomic, RwInt32 slot) { ChooseSlot(atomic, kUV, &Kind::blend, slot); }

void BravelT1AtomicSetBlendMode(RpAtomic* atomic, bool on) {
    BravelT1Animation* animation = BravelT1AtomicGetAnimation(atomic);
    if (!animation) return;
    for (Kind* kind : {&animation->cm, &animation->uv}) {
        for (Track& track : kind->tracks) {
            // Old results go in either case: switching off frees them, and switching on again
            // makes them anew for the slots chosen now. So choose the slots first.
            Drop(track.result);
            if (!on || !CanBlend(*kind, track)) continue;
            // Until the first blend it shows what the current slot does.
            const RtAnimInterpolator* current = track.slots[kind->current];
            // Made with the node count and frame size of the current slot, so that the copy below
            // fits.
            track.result = RtAnimInterpolatorCreate(current->numNodes, current->maxInterpKeyFrameSize);
            RtAnimInterpolatorCopy(track.result, current);
        }
    }
}

void BravelT1AtomicSetBlendFlag(RpAtomic* atomic, bool isBlending) {
    // The flag only picks what is applied. It makes no results, so on its own, without the mode,
    // it stops the atomic's animations from reaching the materials.
    if (BravelT1Animation* animation = BravelT1AtomicGetAnimation(atomic)) animation->isBlending = isBlending;
}

void BravelT1AtomicBlendAnimations(RpAtomic* atomic, RwReal alpha) {
    BravelT1Animation* animation = BravelT1AtomicGetAnimation(atomic);
    if (!animation) return;
    for (const Kind* kind : {&animation->cm, &animation->uv}) {
        for (const Track& track : kind->tracks) {
            // The slots may have been bound anew since the result was made.
            if (!track.result || !CanBlend(*kind, track)) continue;
            // With alpha 0.25 the result lies a quarter of the way from the current slot to the
            // other. The slots themselves don't change.
            RtAnimInterpolatorBlend(track.result, track.slots[kind->current], track.slots[kind->blend], alpha);
        }
    }
}

void BravelT1AtomicAnimationsSetCMTime(RpAtomic* atomic, RwReal time) {
    MoveTime(atomic, kCM, RtAnimInterpolatorSetCurrentTime, time);
}
void BravelT1AtomicAnimationsSetUVTime(RpAtomic* atomic, RwReal time) {
    MoveTime(atomic, kUV, RtAnimInterpolatorSetCurrentTime, time);
}
void BravelT1AtomicAnimationsSetTime(RpAtomic* atomic, RwReal time) {
    BravelT1AtomicAnimationsSetCMTime(atomic, time);
    BravelT1AtomicAnimationsSetUVTime(atomic, time);
}

// The step goes on unchecked here and in the clump calls for a single kind.
void BravelT1AtomicAnimationsAddCMTime(RpAtomic* atomic, RwReal step) {
    MoveTime(atomic, kCM, RtAnimInterpolatorAddAnimTime, step);
}
void BravelT1AtomicAnimationsAddUVTime(RpAtomic* atomic, RwReal step) {
    MoveTime(atomic, kUV, RtAnimInterpolatorAddAnimTime, step);
}
void BravelT1AtomicAnimationsAddTime(RpAtomic* atomic, RwReal step) {
    BravelT1AtomicAnimationsAddCMTime(atomic, step);
    BravelT1AtomicAnimationsAddUVTime(atomic, step);
}

bool BravelT1AtomicApplyAnimations(RpAtomic* atomic) {
    const BravelT1Animation* animation = BravelT1AtomicGetAnimation(atomic);
    if (!animation) return false;
    bool changed = false;
    for (const Track& track : animation->cm.tracks) {
        const RtAnimInterpolator* colour = Shown(*animation, animation->cm, track);
        RpMaterial* material = MaterialOf(atomic, track);
        if (!colour || !material) continue;
        // Taken before the write, to be compared after it. Materials are shared, so this may be
        // the colour that another clone left, and even an animation that stands still can then
        // report a change.
        const RwRGBA before = material->color;
        RtAnimKeyFrameApply(colour, material, 0);
        // Any difference in any channel counts, alpha included, and one changed material is
        // enough. The coordinates below never count.
        changed |= std::memcmp(&before, &material->color, sizeof before) != 0;
    }
    for (const Track& track : animation->uv.tracks) {
        const RtAnimInterpolator* coordinates = Shown(*animation, animation->uv, track);
        RpMaterial* material = MaterialOf(atomic, track);
        if (!coordinates || !material) continue;
        // Limited by both sides: an animation with two nodes on a material with a single transform
        // writes only node 0, and nothing past the matrices in use.
        for (RwInt32 node = 0; node < std::min(coordinates->numNodes, CountUVMatrices(material)); ++node) {
            RtAnimKeyFrameApply(coordinates, &BravelT1MaterialGetUVMatrices(material)[node], node);
        }
    }
    return changed;
}

void BravelT1ClumpBindAnimations(RpClump* clump, RwInt32 slot, const RtDict* cmaDict, const RtDict* uvaDict) {
    ForAtomics<BravelT1AtomicBindAnimations>(clump, slot, cmaDict, uvaDict);
}
void BravelT1ClumpSetCurrentCMAnimation(RpClump* clump, RwInt32 slot) {
    ForAtomics<BravelT1AtomicSetCurrentCMAnimation>(clump, slot);
}
void BravelT1ClumpSetCurrentUVAnimation(RpClump* clump, RwInt32 slot) {
    ForAtomics<BravelT1AtomicSetCurrentUVAnimation>(clump, slot);
}
void BravelT1ClumpSetBlendCMAnimation(RpClump* clump, RwInt32 slot) {
    ForAtomics<BravelT1AtomicSetBlendCMAnimation>(clump, slot);
}
void BravelT1ClumpSetBlendUVAnimation(RpClump* clump, RwInt32 slot) {
    ForAtomics<BravelT1AtomicSetBlendUVAnimation>(clump, slot);
}
void BravelT1ClumpSetBlendMode(RpClump* clump, bool on) { ForAtomics<BravelT1AtomicSetBlendMode>(clump, on); }
void BravelT1ClumpSetBlendFlag(RpClump* clump, bool isBlending) {
    ForAtomics<BravelT1AtomicSetBlendFlag>(clump, isBlending);
}
void BravelT1ClumpBlendAnimations(RpClump* clump, RwReal alpha) {
    ForAtomics<BravelT1AtomicBlendAnimations>(clump, alpha);
}
void BravelT1ClumpAnimationsSetCMTime(RpClump* clump, RwReal time) {
    ForAtomics<BravelT1AtomicAnimationsSetCMTime>(clump, time);
}
void BravelT1ClumpAnimationsSetUVTime(RpClump* clump, RwReal time) {
    ForAtomics<BravelT1AtomicAnimationsSetUVTime>(clump, time);
}
void BravelT1ClumpAnimationsSetTime(RpClump* clump, RwReal time) {
    ForAtomics<BravelT1AtomicAnimationsSetTime>(clump, time);
}
void BravelT1ClumpAnimationsAddCMTime(RpClump* clump, RwReal step) {
    ForAtomics<BravelT1AtomicAnimationsAddCMTime>(clump, step);
}
void BravelT1ClumpAnimationsAddUVTime(RpClump* clump, RwReal step) {
    ForAtomics<BravelT1AtomicAnimationsAddUVTime>(clump, step);
}
// Unlike the atomic call, this doesn't tell whether a colour has changed.
void BravelT1ClumpApplyAnimations(RpClump* clump) { ForAtomics<BravelT1AtomicApplyAnimations>(clump); }

void BravelT1ClumpAnimationsAddTime(RpClump* clump, RwReal step) {
    constexpr RwReal kLongestStep = 2, kStepInPlaceOfBack = 0.02f;
    // Written as a negation so that NaN, which fails every comparison, is caught too. 0 passes,
    // while exactly 2 is reported and stays 2.
    if (!(step >= 0 && step < kLongestStep)) {
        char line[128];
        std::snprintf(line, sizeof line, "WARNING: %s(%d): time modifier to high %g", __FILE_NAME__, __LINE__, step);
        RwMessage(line);
        // 5 becomes 2; -0.5 and NaN become 0.02, so time never runs backwards through this call.
        step = step >= kLongestStep ? kLongestStep : kStepInPlaceOfBack;
    }
    ForAtomics<BravelT1AtomicAnimationsAddTime>(clump, step);
}
