/*
 * Gives each material a plug-in record with the name and configuration of a multi-texture effect.
 * An empty name means that there is none: RpMaterialGetMultiTexture then returns null, and the
 * stream size is reported as 0. Before RpMultiTexturePluginAttach has run, the getter returns null
 * and the setter does nothing.
 */
#include "platform/rw/materials/RpMultiTexture.h"

#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/materials/RpMaterial.h"

static constexpr RwUInt32 kMultiTextureChunk = 0xF16;

static RwInt32 s_multiTextureOffset = -1;

static RpMultiTexture* RecordOf(const RpMaterial* material) {
    return s_multiTextureOffset >= 0
               ? RwPluginRecord<RpMultiTexture>(const_cast<RpMaterial*>(material), s_multiTextureOffset)
               : nullptr;
}

static bool Io(RwStream* stream, ChunkIo::Mode mode, const RpMaterial* material) {
    ChunkIo io(stream, mode);
    RpMultiTexture& record = *RecordOf(material);
    // Name, then configuration, in both directions. The callback and its data aren't streamed, so
    // they have to be set again after loading.
    io.Text(record.effect);
    io.Value(record.config);
    return io.IsGood();
}

bool RpMultiTexturePluginAttach() {
    if (s_multiTextureOffset < 0) {
        s_multiTextureOffset =
            RwRegisterRecord<RpMultiTexture, RpMaterial>(RpMaterialRegisterPlugin, kMultiTextureChunk);
        RpMaterialRegisterPluginStream(
            kMultiTextureChunk,
            [](RwStream* stream, RwInt32, RpMaterial* material, RwInt32, RwInt32) {
                return Io(stream, ChunkIo::kRead, material);
            },
            [](RwStream* stream, RwInt32, const RpMaterial* material, RwInt32, RwInt32) {
                return Io(stream, ChunkIo::kWrite, material);
            },
            [](const RpMaterial* material, RwInt32, RwInt32 size) {
                return RecordOf(material)->effect.empty() ? 0 : size;
            });
    }
    return s_multiTextureOffset >= 0;
}

RpMultiTexture* RpMaterialGetMultiTexture(const RpMaterial* material) {
    RpMultiTexture* record = RecordOf(material);
    return record && !record->effect.empty() ? record : nullptr;
}

void RpMaterialSetMultiTexture(RpMaterial* material, const char* effect) {
    // The record is reset even if the name stays the same, so configuration and callback must be
    // set after this call. The name must not be null; an empty one removes the effect.
    if (RpMultiTexture* record = RecordOf(material)) {
        *record = {};
        record->effect = effect;
    }
}

RwUInt32* RpGameCubeMTEffectGetConfig(RpMultiTexture* multiTexture) { return &multiTexture->config; }
