/*
 * Gives each material a plug-in record that holds its effect, the effect's texture and its
 * settings. The public functions reach the record through EffectOf; Mirror and Dual narrow that to
 * one kind of effect, so the kind must be set before its texture or coefficient, or the setter
 * does nothing. Until RpMatFXPluginAttach has registered the record, getters report no effect and
 * setters are ignored.
 */
#include "platform/rw/materials/RpMatFX.h"

#include <utility>

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RpMultiTexture.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/ObjectIo.h"

namespace {

constexpr RwUInt32 kEffectChunk = 0xF15;

// Adds ownership to the plain data: the record holds one reference to its texture, which the
// destructor and the assignment give back.
struct Effect : RpMatFX {
    Effect() = default;
    Effect(const Effect&) = delete;
    ~Effect() { RwTextureDestroy(texture); }
    Effect& operator=(const Effect& other) {
        // The old texture is let go only after the new one has its reference. If both are the
        // same, its count would otherwise reach 0 in between.
        RwTexture* before = texture;
        RpMatFX::operator=(other);
        baseTransform = dualTransform = nullptr;  // they may die with the material that they were made for
        if (texture) {
            RwTextureAddRef(texture);
        }
        RwTextureDestroy(before);
        return *this;
    }
};

RwInt32 s_offset = -1;

Effect* EffectOf(const RpMaterial* material) {
    return s_offset >= 0 ? RwPluginRecord<Effect>(const_cast<RpMaterial*>(material), s_offset) : nullptr;
}

// Null when it has other effects.
Effect* Mirror(const RpMaterial* material) {
    Effect* effect = EffectOf(material);
    return effect && effect->effect == rpMATFXEFFECTENVMAP ? effect : nullptr;
}
Effect* Dual(const RpMaterial* material) {
    Effect* effect = EffectOf(material);
    return effect && (effect->effect == rpMATFXEFFECTDUAL || effect->effect == rpMATFXEFFECTDUALUVTRANSFORM) ? effect
                                                                                                             : nullptr;
}

RwTexture* TextureOf(const Effect* effect) { return effect ? effect->texture : nullptr; }

void SetTexture(Effect* effect, RwTexture* texture) {
    if (effect) {
        // The new reference is taken before the old one is dropped here too, so setting the same
        // texture again is harmless to its count.
        RwTexture* before = std::exchange(effect->texture, texture ? RwTextureAddRef(texture) : nullptr);
        RwTextureDestroy(before);
    }
}

// Serves reading and writing, so the order of these calls is the layout in the stream. The
// matrices are left out: they belong to the caller and have to be set again after loading.
void EffectIo(ChunkIo& io, Effect& effect) {
    io.Value(effect.effect);
    io.Value(effect.coefficient);
    io.Value(effect.frameBufferAlpha);
    RwTextureNameIo(io, effect.texture);
    io.Require(effect.effect <= rpMATFXEFFECTDUALUVTRANSFORM);
}

bool Read(RwStream* stream, RwInt32, RpMaterial* material, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kRead);
    EffectIo(io, *EffectOf(material));
    return io.IsGood();
}

bool Write(RwStream* stream, RwInt32, const RpMaterial* material, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kWrite);
    EffectIo(io, *EffectOf(material));
    return io.IsGood();
}

}  // namespace

bool RpMatFXPluginAttach() {
    // Registers once; a later call finds the offset and goes straight on to the multi-texture
    // effects.
    if (s_offset < 0) {
        s_offset = RwRegisterRecord<Effect, RpMaterial>(RpMaterialRegisterPlugin, kEffectChunk);
        RpMaterialRegisterPluginStream(
            kEffectChunk, Read, Write,
            [](const RpMaterial* material, RwInt32, RwInt32 size) { return RpMatFXMaterialGet(material) ? size : 0; });
    }
    return RpMultiTexturePluginAttach() && s_offset >= 0;
}

RpMatFXMaterialFlags RpMatFXMaterialGetEffects(const RpMaterial* material) {
    const Effect* effect = EffectOf(material);
    return effect ? effect->effect : rpMATFXEFFECTNULL;
}

void RpMatFXMaterialSetEffects(RpMaterial* material, RpMatFXMaterialFlags kind) {
    Effect* effect = EffectOf(material);
    // The same kind again keeps texture and settings. Another kind clears the record first,
    // because the environment and the second texture share one field: going from
    // rpMATFXEFFECTENVMAP to rpMATFXEFFECTDUAL would otherwise show the environment as the second
    // texture.
    if (effect && effect->effect != kind) {
        *effect = Effect();
        effect->effect = kind;
    }
}

const RpMatFX* RpMatFXMaterialGet(const RpMaterial* material) {
    return RpMatFXMaterialGetEffects(material) ? EffectOf(material) : nullptr;
}

RwTexture* RpMatFXMaterialGetEnvMapTexture(const RpMaterial* material) { return TextureOf(Mirror(material)); }
void RpMatFXMaterialSetEnvMapTexture(RpMaterial* material, RwTexture* texture) {
    SetTexture(Mirror(material), texture);
}
RwTexture* RpMatFXMaterialGetDualTexture(const RpMaterial* material) { return TextureOf(Dual(material)); }
void RpMatFXMaterialSetDualTexture(RpMaterial* material, RwTexture* texture) { SetTexture(Dual(material), texture); }

void RpMatFXMaterialSetEnvMapCoefficient(RpMaterial* material, RwReal coefficient) {
    if (Effect* effect = Mirror(material)) {
        effect->coefficient = coefficient;
    }
}

void RpMatFXMaterialSetEnvMapFrameBufferAlpha(RpMaterial* material, bool weighs) {
    if (Effect* effect = Mirror(material)) {
        effect->frameBufferAlpha = weighs;
    }
}

void RpMatFXMaterialSetUVTransformMatrices(RpMaterial* material, RwMatrix* base, RwMatrix* dual) {
    // Accepted with any effect, unlike the setters above. Only the pointers are kept, so the
    // matrices must live as long as the material is drawn with them. A later change of the
    // effect's kind clears them.
    if (Effect* effect = EffectOf(material)) {
        effect->baseTransform = base;
        effect->dualTransform = dual;
    }
}
