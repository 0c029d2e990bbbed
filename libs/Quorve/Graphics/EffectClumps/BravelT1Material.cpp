/*
 * Stores the extra properties of effect materials and plays their colour animations. Reading a
 * material fetches its numbers from the chunk and, if the current dictionary has the animation,
 * gives it an interpolator of its own. From then on a caller sets or advances the time and calls
 * RpMaterialCMAnimApplyUpdate, which alone changes the visible colour. Naming an animation and
 * playing it are separate states: the number may be set while there is no interpolator.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"

#include <utility>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "libs/Quorve/Graphics/EffectClumps/EffectRecord.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"

namespace {

constexpr RwUInt32 kMaterialChunk = 0xA01;

struct BravelT1Material {
    BravelT1Material() = default;
    BravelT1Material(const BravelT1Material&) = delete;
    // Frees the interpolator only; the animation it plays belongs to an entry of the dictionary.
    ~BravelT1Material() { RtAnimInterpolatorDestroy(interpolator); }
    BravelT1Material& operator=(const BravelT1Material& other);

    RwInt32 isDoubleSided = 0;
    RwUInt32 frameBlendMode = 0;
    RwInt32 animation = -1;
    RtAnimInterpolator* interpolator = nullptr;
    // The material's effect is given the addresses of these two, so the vector must keep its size
    // once it is filled.
    std::vector<RwMatrix> UvMatrix;  // none or two; a copy has none
};

BravelT1Material& BravelT1Material::operator=(const BravelT1Material& other) {
    isDoubleSided = other.isDoubleSided;
    frameBlendMode = other.frameBlendMode;
    animation = other.animation;
    RtAnimInterpolator* copy = nullptr;
    if (other.interpolator) {
        // Each material needs its own interpolator, or two of them would share one clock and the
        // first to die would free it for both.
        copy = RtAnimInterpolatorCreate(other.interpolator->numNodes, sizeof(BravelT1InterpFrame));
        RtAnimInterpolatorCopy(copy, other.interpolator);
    }
    // The old one goes only after the copy is made, so assigning a record to itself works.
    // UvMatrix is left out: the target keeps what it had.
    RtAnimInterpolatorDestroy(std::exchange(interpolator, copy));
    return *this;
}

RwInt32 s_materialOffset = -1;

BravelT1Material& RecordOf(RpMaterial* material) {
    return *RwPluginRecord<BravelT1Material>(material, s_materialOffset);
}
const BravelT1Material& RecordOf(const RpMaterial* material) {
    return *RwPluginRecord<BravelT1Material>(material, s_materialOffset);
}

// An animation that isn't there is no error: others play it from dictionaries of their own.
bool Play(BravelT1Material& record) {
    RtAnimAnimation* animation = BravelT1DictionarySchemaGetAnimation(record.animation);
    if (!animation) return true;
    RtAnimInterpolatorDestroy(record.interpolator);
    record.interpolator = RtAnimInterpolatorCreate(RtAnimAnimationGetNumNodes(animation), sizeof(BravelT1InterpFrame));
    // False makes the reading of the material fail, unlike an animation that isn't found.
    return record.interpolator && RtAnimInterpolatorSetCurrentAnim(record.interpolator, animation);
}

void Describe(ChunkIo& io, RpMaterial& material) {
    BravelT1Material& record = RecordOf(&material);
    io.Value(record.isDoubleSided);
    io.Value(record.frameBlendMode);
    io.Value(record.animation);
    // Has to wait for the number above, and for a good stream, since a failed read leaves no
    // number to rely on. Writing mustn't restart the animation.
    if (io.IsReading() && io.IsGood()) io.Require(Play(record));
}

}  // namespace

bool BravelT1MaterialPluginAttach() {
    return AttachEffectRecord<BravelT1Material, RpMaterial>(s_materialOffset, kMaterialChunk, RpMaterialGetPluginOffset,
                                                            RpMaterialRegisterPlugin) &&
           AttachEffectStream<RpMaterial, 12, Describe>(s_materialOffset, kMaterialChunk,
                                                        RpMaterialRegisterPluginStream);
}

bool BravelT1MaterialGetIsDoubleSided(const RpMaterial* material) { return RecordOf(material).isDoubleSided != 0; }
void BravelT1MaterialSetIsDoubleSided(RpMaterial* material, bool doubleSided) {
    RecordOf(material).isDoubleSided = doubleSided;
}

RwUInt32 BravelT1MaterialGetFrameBlendMode(const RpMaterial* material) { return RecordOf(material).frameBlendMode; }
void BravelT1MaterialSetFrameBlendMode(RpMaterial* material, RwUInt32 mode) {
    RwUInt32& word = RecordOf(material).frameBlendMode;
    // With the word at 0x00010003, mode 5 gives 0x00010005: the depth half stays.
    word = (word & 0xFFFF0000) | (mode & 0xFFFF);
}
RwInt32 BravelT1MaterialGetZWriteMode(const RpMaterial* material) {
    return RecordOf(material).frameBlendMode >> 16 != 0;
}
void BravelT1MaterialSetZWriteMode(RpMaterial* material, RwUInt32 mode) {
    RwUInt32& word = RecordOf(material).frameBlendMode;
    // Only the low 16 bits of `mode` survive the shift: 1 on a word of 3 gives 0x00010003, but
    // 0x10000 would give 3, which reads as off.
    word = mode << 16 | (word & 0xFFFF);
}

RwInt32 BravelT1MaterialGetAnimation(const RpMaterial* material) { return RecordOf(material).animation; }
// Changes the number alone: an interpolator that is already there plays on with its old animation.
void BravelT1MaterialSetAnimation(RpMaterial* material, RwInt32 index) { RecordOf(material).animation = index; }

RwMatrix* BravelT1MaterialGetUVMatrices(RpMaterial* material) {
    std::vector<RwMatrix>& pair = RecordOf(material).UvMatrix;
    // Once made, the pair is returned without another look at the effect.
    if (!pair.empty()) return pair.data();
    const RpMatFXMaterialFlags effect = RpMatFXMaterialGetEffects(material);
    const bool dual = effect == rpMATFXEFFECTDUALUVTRANSFORM;
    if (!dual && effect != rpMATFXEFFECTUVTRANSFORM) return nullptr;
    pair.resize(2);
    for (RwMatrix& matrix : pair) RwMatrixSetIdentity(&matrix);
    // A single transform uses the first matrix only; the second exists all the same, so callers
    // can count on two.
    RpMatFXMaterialSetUVTransformMatrices(material, &pair[0], dual ? &pair[1] : nullptr);
    return pair.data();
}

bool RpMaterialCMAnimExists(const RpMaterial* material) { return RecordOf(material).animation >= 0; }
RtAnimInterpolator* RpMaterialCMAnimGetInterpolator(const RpMaterial* material) {
    return RecordOf(material).interpolator;
}
bool RpMaterialCMAnimSetCurrentTime(RpMaterial* material, RwReal time) {
    RtAnimInterpolator* interpolator = RecordOf(material).interpolator;
    return interpolator && RtAnimInterpolatorSetCurrentTime(interpolator, time);
}
bool RpMaterialCMAnimAddAnimTime(RpMaterial* material, RwReal seconds) {
    RtAnimInterpolator* interpolator = RecordOf(material).interpolator;
    return interpolator && RtAnimInterpolatorAddAnimTime(interpolator, seconds);
}
void RpMaterialCMAnimApplyUpdate(RpMaterial* material) {
    if (RtAnimInterpolator* interpolator = RecordOf(material).interpolator) {
        // Colour animations have a single node, number 0. This ends in the scheme's Apply, which
        // casts its target to RpMaterial, so nothing else may be passed.
        RtAnimKeyFrameApply(interpolator, material, 0);
    }
}
