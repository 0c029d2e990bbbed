// How one effect gets other textures than the rest of its kind.
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

namespace Effects {

namespace {

// Null when it stays as it is.
RpMaterial* CloneWithOtherTextures(const RpMaterial* material, ReplacementTextureCB replace, void* data) {
    const auto ask = [&](RwTexture* texture) { return texture ? replace(texture, data) : nullptr; };
    const RpMatFXMaterialFlags effect = RpMatFXMaterialGetEffects(material);
    const bool isDual = effect == rpMATFXEFFECTDUAL || effect == rpMATFXEFFECTDUALUVTRANSFORM;
    RwTexture* first = ask(material->texture);
    RwTexture* second = isDual ? ask(RpMatFXMaterialGetDualTexture(material)) : nullptr;
    RpMaterial* clone = first || second ? RpMaterialClone(material) : nullptr;
    if (clone && first) RpMaterialSetTexture(clone, first);
    if (clone && second) RpMatFXMaterialSetDualTexture(clone, second);
    return clone;
}

bool TakeOwnGeometry(RpAtomic* atomic) {
    if (atomic->geometry->refCount == 1) return true;
    RpGeometry* own = RpGeometryClone(atomic->geometry);
    if (!own) return false;
    RpAtomicSetGeometry(atomic, own);
    RpGeometryDestroy(own);
    return true;
}

}  // namespace

void SFXManager::ReplaceClumpTextures(RpClump* clump, ReplacementTextureCB replace, void* data) {
    for (RpAtomic* atomic : clump->atomics) {
        for (RwInt32 i = 0; atomic->geometry && i < RpGeometryGetNumMaterials(atomic->geometry); ++i) {
            RpMaterial* material = CloneWithOtherTextures(RpGeometryGetMaterial(atomic->geometry, i), replace, data);
            if (!material) continue;
            if (TakeOwnGeometry(atomic)) RpGeometrySetMaterial(atomic->geometry, i, material);
            RpMaterialDestroy(material);
        }
    }
}

}  // namespace Effects
