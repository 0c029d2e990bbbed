/*
 * Creates, shares, clones and streams materials, whose memory and plug-in records come from one
 * registry. A material starts with one reference and goes away with the last, giving back its
 * texture. The stream functions run the same calls for reading and writing: a list goes through
 * RpMaterialIo for each entry, and that names its texture through RwTextureNameIo.
 */
#include "platform/rw/materials/RpMaterial.h"

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/world/ObjectIo.h"

RW_DEFINE_PLUGIN_FUNCTIONS(RpMaterial)

static PluginRegistry<RpMaterial>& Registry() { return PluginRegistry<RpMaterial>::Instance(); }

RpMaterial* RpMaterialCreate() { return Registry().Create(); }

void RpMaterialDestroy(RpMaterial* material) {
    if (!material || --material->refCount > 0) {
        return;
    }
    // Remembered first, because the material can't be read any more once the registry has
    // destroyed it.
    RwTexture* texture = material->texture;
    Registry().Destroy(material);
    RwTextureDestroy(texture);
}

RpMaterial* RpMaterialAddRef(RpMaterial* material) {
    ++material->refCount;
    return material;
}

RpMaterial* RpMaterialClone(const RpMaterial* material) {
    RpMaterial* clone = RpMaterialCreate();
    if (!clone) {
        return nullptr;
    }
    *clone = *material;
    // The assignment copied the source's count and its bare texture pointer. The clone has one
    // owner, and its texture needs a reference of its own, which RpMaterialDestroy gives back if
    // the plug-ins' copy fails.
    clone->refCount = 1;
    if (clone->texture) {
        RwTextureAddRef(clone->texture);
    }
    if (!Registry().Copy(clone, material)) {
        RpMaterialDestroy(clone);
        return nullptr;
    }
    return clone;
}

const RwRGBA* RpMaterialGetColor(const RpMaterial* material) { return &material->color; }
void RpMaterialSetColor(RpMaterial* material, const RwRGBA* color) { material->color = *color; }
RwTexture* RpMaterialGetTexture(const RpMaterial* material) { return material->texture; }

void RpMaterialSetTexture(RpMaterial* material, RwTexture* texture) {
    RwTexture* before = material->texture;
    // Referenced before the old one is dropped, in case both are the same.
    material->texture = texture ? RwTextureAddRef(texture) : nullptr;
    RwTextureDestroy(before);
}

void RpMaterialSetPipeline(RpMaterial* material, RxPipeline* pipeline) { material->pipeline = pipeline; }

void RwTextureNameIo(ChunkIo& io, RwTexture*& texture) {
    std::string name = texture ? texture->name : "";
    io.Text(name);
    // Writing is done at this point. When reading, an empty name means no texture and leaves the
    // pointer alone.
    if (!io.IsReading() || !io.IsGood() || name.empty()) {
        return;
    }
    if (RwTexture* found = RwFindTexture(name.c_str())) {
        texture = RwTextureAddRef(found);
    } else {
        // A missing texture is reported but doesn't spoil the stream; the material loads without
        // it.
        RwMessage(("Missing texture: " + name).c_str());
    }
}

void RpMaterialIo(ChunkIo& io, RpMaterial*& material) {
    if (io.IsReading()) {
        material = io.IsGood() ? RpMaterialCreate() : nullptr;
        io.Require(material != nullptr);
    }
    io.Chunk(kRpMaterialChunk, [&](RwUInt32) {
        io.Value(material->color);
        RwTextureNameIo(io, material->texture);
        io.Value(material->ambient);
        io.Value(material->diffuse);
        Registry().Extension(io, *material);
    });
}

void RpMaterialListIo(ChunkIo& io, std::vector<RpMaterial*>& materials) {
    io.Count(materials, 12);
    for (RpMaterial*& material : materials) {
        RpMaterialIo(io, material);
    }
    // A damaged list has gaps at its end.
    std::erase(materials, nullptr);
}
