/*
 * Animates the 2D matrices through which a material's effect sends its texture coordinates. A slot
 * takes an animation from a stream or a caller and plays it with an interpolator of its own; the
 * time functions advance all filled slots, and RpMaterialUVAnimApplyUpdate then writes their poses
 * into the effect's matrices. Changing the time alone therefore doesn't alter those matrices.
 * RpUVAnimPluginAttach must come before all this, since it registers the material's record, the
 * scheme that animations are created with, and the clean-up of the dictionaries.
 */
#include "platform/rw/anim/RpUVAnim.h"

#include <algorithm>
#include <cstring>
#include <memory>
#include <utility>

#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"

namespace {

constexpr RwUInt32 kSlotsChunk = 0xF17, kEntryChunk = 0xF19;

RwV2d Mix(const RwV2d& a, const RwV2d& b, RwReal alpha) {
    return {a.x + (b.x - a.x) * alpha, a.y + (b.y - a.y) * alpha};
}

// Mixes element by element, not by angle: halfway between no turn and a quarter turn, right goes
// from (1, 0) and (0, 1) to (0.5, 0.5), which is shorter than 1. The result is a new value, so
// Blend may write it over an input.
RpUVAnimMatrix Mix(const RpUVAnimMatrix& a, const RpUVAnimMatrix& b, RwReal alpha) {
    return {Mix(a.right, b.right, alpha), Mix(a.up, b.up, alpha), Mix(a.pos, b.pos, alpha)};
}

RpUVAnimMatrix& MatrixOf(void* interpFrame) { return static_cast<RpUVAnimInterpFrame*>(interpFrame)->matrix; }

void Apply(void* result, const void* interpFrame) {
    const RpUVAnimMatrix& from = static_cast<const RpUVAnimInterpFrame*>(interpFrame)->matrix;
    RwMatrix& matrix = *static_cast<RwMatrix*>(result);
    matrix.right = {from.right.x, from.right.y, 0};
    matrix.up = {from.up.x, from.up.y, 0};
    matrix.at = {0, 0, 1};
    matrix.pos = {from.pos.x, from.pos.y, 0};
    // The vectors were set directly, so the matrix has to bring its own state in line with them.
    RwMatrixUpdate(&matrix);
}

void Blend(void* out, void* in1, void* in2, RwReal alpha) { MatrixOf(out) = Mix(MatrixOf(in1), MatrixOf(in2), alpha); }

void Interpolate(void* out, void* key1, void* key2, RwReal time, void*) {
    const RpUVAnimKeyFrame &a = *static_cast<RpUVAnimKeyFrame*>(key1), &b = *static_cast<RpUVAnimKeyFrame*>(key2);
    MatrixOf(out) = Mix(a.matrix, b.matrix, RtAnimKeyFrameFraction(a.time, b.time, time));
}

// The name, then the keys, with the number of the previous one in the place of the link.
void DescribeAnimation(ChunkIo& io, RtAnimAnimation& animation) {
    io.Bytes(animation.customData.data(), kRpUVAnimNameLength);
    // RpUVAnimGetName hands these bytes out as a C string, which would run past the array without
    // a zero at its end.
    io.Require(animation.customData.back() == 0);
    for (RwInt32 i = 0; i < animation.numFrames && io.IsGood(); ++i) {
        auto& key = RtAnimKeyFrameAt<RpUVAnimKeyFrame>(animation, i);
        RtAnimDescribeLink(io, animation, i);
        io.Value(key.time);
        for (RwV2d* part : {&key.matrix.right, &key.matrix.up, &key.matrix.pos}) {
            io.Value(*part);
        }
    }
}

constexpr RtAnimInterpolatorInfo kScheme = RtAnimSchemeWithFormat<DescribeAnimation>({
    .typeID = kRpUVAnimScheme,
    .interpKeyFrameSize = sizeof(RpUVAnimInterpFrame),
    .animKeyFrameSize = sizeof(RpUVAnimKeyFrame),
    .keyFrameApplyCB = Apply,
    .keyFrameBlendCB = Blend,
    .keyFrameInterpolateCB = Interpolate,
    .customDataSize = kRpUVAnimNameLength,
});

// Copies of a material share the animations, and play them for themselves.
class Slot {
public:
    Slot() = default;
    Slot(const Slot&) = delete;
    // Runs before m_animation is released, so the interpolator never outlives the animation it
    // points to.
    ~Slot() { RtAnimInterpolatorDestroy(interpolator); }
    // Set starts a new interpolator at time 0, so the time is carried over afterwards. A slot has
    // both an animation and an interpolator or neither, hence one test covers both sides.
    Slot& operator=(const Slot& other) {
        Set(other.m_animation);
        if (interpolator) {
            RtAnimInterpolatorSetCurrentTime(interpolator, other.interpolator->currentTime);
        }
        return *this;
    }

    void Set(std::shared_ptr<RtAnimAnimation> animation) {
        // The interpolator goes first, while its animation is still alive. Leaving null behind
        // makes the slot properly empty if the function returns early.
        RtAnimInterpolatorDestroy(std::exchange(interpolator, nullptr));
        m_animation = std::move(animation);
        if (!m_animation) {
            return;
        }
        interpolator = RtAnimInterpolatorCreate(m_animation->numNodes, sizeof(RpUVAnimInterpFrame));
        if (!RtAnimInterpolatorSetCurrentAnim(interpolator, m_animation.get())) {
            // Goes one level deep: the inner call destroys the interpolator, drops the animation
            // and returns at the null test.
            Set(nullptr);  // its frames make no sense
        }
    }

    RtAnimInterpolator* interpolator = nullptr;

private:
    std::shared_ptr<RtAnimAnimation> m_animation;
};

struct Slots {
    Slot slots[kRpUVAnimSlots];
    RwMatrix base, dual;  // for an effect that nobody has given matrices
    // Leaves base and dual alone: they receive what RpMaterialUVAnimApplyUpdate writes and aren't
    // state to carry over.
    Slots& operator=(const Slots& other) {
        std::copy(std::begin(other.slots), std::end(other.slots), slots);
        return *this;
    }
};

RwInt32 s_offset = -1;

Slots* SlotsOf(const RpMaterial* material) {
    return s_offset >= 0 ? RwPluginRecord<Slots>(const_cast<RpMaterial*>(material), s_offset) : nullptr;
}

// Visits filled slots in rising order, and does nothing before the plugin is attached.
template <class Function>
void ForAllInterpolators(const RpMaterial* material, const Function& function) {
    if (Slots* slots = SlotsOf(material)) {
        for (const Slot& slot : slots->slots) {
            if (slot.interpolator) {
                function(slot.interpolator);
            }
        }
    }
}

RwInt32 CountSlots(const RpMaterial* material) {
    RwInt32 count = 0;
    ForAllInterpolators(material, [&](RtAnimInterpolator*) { ++count; });
    return count;
}

RtAnimAnimation* ReadAnimation(RwStream* stream) {
    RwChunkHeaderInfo chunk;
    const bool found = RwStreamReadChunkHeaderInfo(stream, &chunk) && chunk.type == kRtAnimChunk;
    RtAnimAnimation* animation = found ? RtAnimAnimationStreamRead(stream) : nullptr;
    // Frames and custom data of another scheme have another layout, which the name and matrix
    // functions here would misread.
    if (animation && animation->interpInfo->typeID != kRpUVAnimScheme) {
        RtAnimAnimationDestroy(animation);
        return nullptr;
    }
    return animation;
}

bool ReadSlots(RwStream* stream, RwInt32, RpMaterial* material, RwInt32, RwInt32) {
    RwInt32 count = 0;
    bool good = RwStreamReadInt32(stream, &count, sizeof count) && count <= kRpUVAnimSlots;
    for (RwInt32 i = 0; good && i < count; ++i) {
        RwInt32 slot = -1;
        // Checked here because RpMaterialUVAnimSetAnimation indexes with it untested. After a
        // failure the slots already filled keep their animations, and a number that occurs twice
        // keeps the later one.
        good = RwStreamReadInt32(stream, &slot, sizeof slot) && slot >= 0 && slot < kRpUVAnimSlots;
        RtAnimAnimation* animation = good ? ReadAnimation(stream) : nullptr;
        good = animation != nullptr;
        if (good) {
            RpMaterialUVAnimSetAnimation(material, slot, animation);
        }
    }
    return good;
}

bool WriteSlots(RwStream* stream, RwInt32, const RpMaterial* material, RwInt32, RwInt32) {
    const RwInt32 count = CountSlots(material);
    bool good = RwStreamWriteInt32(stream, &count, sizeof count);
    // Each animation follows its slot's number, so gaps survive: with slots 0 and 3 filled, the
    // stream holds 2, 0, an animation, 3, an animation.
    for (RwInt32 slot = 0; slot < kRpUVAnimSlots; ++slot) {
        if (const RtAnimInterpolator* interpolator = RpMaterialUVAnimGetInterpolator(material, slot)) {
            good = good && RwStreamWriteInt32(stream, &slot, sizeof slot) &&
                   RtAnimAnimationStreamWrite(interpolator->currentAnim, stream);
        }
    }
    return good;
}

RtAnimAnimation* Entry(void* entry) { return static_cast<RtAnimAnimation*>(entry); }
const RtAnimAnimation* Entry(const void* entry) { return static_cast<const RtAnimAnimation*>(entry); }

// Entries have no reference count: addRefEntry does nothing and destroyEntry frees at once. An
// entry must therefore not be given to RpMaterialUVAnimSetAnimation as well, or it would be
// destroyed twice. The 12 bytes are the chunk header, which RtAnimAnimationStreamGetSize leaves
// out but writing includes.
RtDictSchema s_schema{
    .name = "UVA",
    .dictionaryType = kRpUVAnimDictChunk,
    .entryType = kEntryChunk,
    .compatibilityVersion = 0,
    .addRefEntry = [](void*) {},
    .destroyEntry = [](void* entry) { RtAnimAnimationDestroy(Entry(entry)); },
    .getEntryName = [](const void* entry) { return RpUVAnimGetName(Entry(entry)); },
    .streamGetSizeEntry = [](const void* entry) { return 12 + RtAnimAnimationStreamGetSize(Entry(entry)); },
    .streamReadEntry = [](RwStream* stream) -> void* { return ReadAnimation(stream); },
    .streamWriteEntry = [](const void* entry,
                           RwStream* stream) { return RtAnimAnimationStreamWrite(Entry(entry), stream); },
    .dictionaries = {},
};

bool AttachDictionaries() {
    const auto stop = [](RwEngine*, RwInt32, RwInt32) { RtDictSchemaDestruct(&s_schema); };
    // Asks for no room in the engine; it is registered for the sake of its stop function, which
    // takes the schema down.
    return RwEngineRegisterPlugin(0, kRpUVAnimDictChunk, nullptr, stop, nullptr) >= 0;
}

}  // namespace

bool RpUVAnimPluginAttach() {
    if (s_offset >= 0) {
        return true;
    }
    s_offset = RwRegisterRecord<Slots, RpMaterial>(RpMaterialRegisterPlugin, kSlotsChunk);
    RpMaterialRegisterPluginStream(kSlotsChunk, ReadSlots, WriteSlots,
                                   [](const RpMaterial* material, RwInt32, RwInt32) { return CountSlots(material); });
    return s_offset >= 0 && RtAnimRegisterInterpolationScheme(&kScheme) && AttachDictionaries();
}

RtAnimAnimation* RpUVAnimCreate(const char* name, RwInt32 numFrames, RwInt32 numNodes, RwReal duration) {
    RtAnimAnimation* animation = RtAnimAnimationCreate(kRpUVAnimScheme, numFrames, numNodes, 0, duration);
    if (animation) {
        // The custom data starts zeroed and its last byte isn't written, so a name of 40
        // characters keeps 31 and still ends in a zero, as DescribeAnimation requires.
        std::strncpy(reinterpret_cast<char*>(animation->customData.data()), name, kRpUVAnimNameLength - 1);
    }
    return animation;
}

const char* RpUVAnimGetName(const RtAnimAnimation* animation) {
    return reinterpret_cast<const char*>(animation->customData.data());
}

// Needs the plugin attached and a slot from 0 to 7. If the interpolator refuses the animation, Set
// destroys it and leaves the slot empty, so don't use the pointer afterwards without asking
// RpMaterialUVAnimGetInterpolator.
void RpMaterialUVAnimSetAnimation(RpMaterial* material, RwInt32 slot, RtAnimAnimation* animation) {
    SlotsOf(material)->slots[slot].Set({animation, RtAnimAnimationDestroy});
}

RtAnimInterpolator* RpMaterialUVAnimGetInterpolator(const RpMaterial* material, RwInt32 slot) {
    const Slots* slots = SlotsOf(material);
    return slots ? slots->slots[slot].interpolator : nullptr;
}

void RpMaterialUVAnimSetCurrentTime(RpMaterial* material, RwReal time) {
    ForAllInterpolators(material, [&](RtAnimInterpolator* i) { RtAnimInterpolatorSetCurrentTime(i, time); });
}

void RpMaterialUVAnimAddAnimTime(RpMaterial* material, RwReal seconds) {
    ForAllInterpolators(material, [&](RtAnimInterpolator* i) { RtAnimInterpolatorAddAnimTime(i, seconds); });
}

void RpMaterialUVAnimApplyUpdate(RpMaterial* material) {
    Slots* slots = SlotsOf(material);
    const RpMatFX* effect = slots ? RpMatFXMaterialGet(material) : nullptr;
    const bool dual = effect && effect->effect == rpMATFXEFFECTDUALUVTRANSFORM;
    if (!dual && !(effect && effect->effect == rpMATFXEFFECTUVTRANSFORM)) {
        return;
    }
    if (!effect->baseTransform) {
        // Lends the effect matrices out of the material's own record; the code below relies on
        // baseTransform being set from here on.
        RpMatFXMaterialSetUVTransformMatrices(material, &slots->base, dual ? &slots->dual : nullptr);
    }
    // Apply overwrites the whole matrix, so the highest filled slot wins. If slot 0 has two nodes
    // and slot 3 has one, the base matrix comes from slot 3 and the dual one from slot 0.
    ForAllInterpolators(material, [&](RtAnimInterpolator* interpolator) {
        RtAnimKeyFrameApply(interpolator, effect->baseTransform, 0);
        if (effect->dualTransform && interpolator->numNodes > 1) {
            RtAnimKeyFrameApply(interpolator, effect->dualTransform, 1);
        }
    });
}

RtDict* RpUVAnimDictCreate() { return RtDictSchemaCreateDict(&s_schema); }
RtDict* RpUVAnimDictStreamRead(RwStream* stream) { return RtDictSchemaStreamReadDict(&s_schema, stream); }
