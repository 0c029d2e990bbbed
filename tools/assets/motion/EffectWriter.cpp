/*
 * Makes the parts of a visual effect and bundles them. A clump is created first and given particle
 * atomics, a trail or an attach text; WriteEffect then streams it with its clip and particle
 * objects, and destroys it. Atomics refer to particle objects by their position in the list, so
 * AddParticleAtomics and WriteEffect need the same list in the same order. Engine objects are
 * counted by reference: helpers give up their own hold once a parent has taken one.
 */
#include "tools/assets/motion/EffectWriter.h"

#include <algorithm>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelTrailKeyFrame.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Atomic.h"
#include "libs/Quorve/Graphics/Particles/BravelS1.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "tools/assets/EngineObject.h"
#include "tools/assets/StreamWriter.h"
#include "tools/assets/motion/ClipWriter.h"

namespace assets {

namespace {

bool WriteBlock(RwStream* stream, BravelS1Builder& block) {
    // The table of contents has to be in place before the block is written; a failure of either
    // step is handed up to the caller.
    return BravelS1BuilderPrefixTOC(&block) && BravelS1BuilderStreamWrite(stream, &block);
}

bool WriteParticleObject(RwStream* stream, const ParticleObject& object) {
    std::map<RwInt32, RwInt32> integers = object.integers;
    // Set in a copy, over any value the caller gave. It also means that the map is never empty,
    // which the next line relies on.
    integers[BravelP1Array::Type] = object.type;
    const RwInt32 last = std::max(integers.rbegin()->first, object.reals.empty() ? 0 : object.reals.rbegin()->first);
    BravelS1Builder properties, children;
    // Arrays are known only by their position, so none may be skipped. If the highest number in
    // use is 5, five arrays are written, and those without a value are empty. Where both maps have
    // a number, the integer wins.
    for (RwInt32 array = 1; array <= last; ++array) {
        if (integers.contains(array)) {
            *BravelS1BuilderAppendArrayI(&properties, 1) = integers[array];
        } else {
            const std::vector<float> reals =
                object.reals.contains(array) ? object.reals.at(array) : std::vector<float>();
            std::ranges::copy(reals, BravelS1BuilderAppendArrayF(&properties, static_cast<RwInt32>(reals.size())));
        }
    }
    // The children go into a second block, which is written even when there are none.
    std::ranges::copy(object.children,
                      BravelS1BuilderAppendArrayI(&children, static_cast<RwInt32>(object.children.size())));
    return WriteBlock(stream, properties) && WriteBlock(stream, children);
}

void AddMaterial(RpGeometry* geometry, const std::string& textureName, RwUInt32 blendMode) {
    RpMaterial* material = RpMaterialCreate();
    BravelT1MaterialSetFrameBlendMode(material, blendMode);
    if (!textureName.empty()) {
        RwTexture* texture = NameTexture(textureName);
        RpMaterialSetTexture(material, texture);
        // The material holds the texture from here on, so the reference from NameTexture is given
        // back; without this the texture would leak. The material is released in the same way
        // below.
        RwTextureDestroy(texture);
    }
    RpGeometryAddMaterial(geometry, material);
    RpMaterialDestroy(material);
}

// It has no triangles: only a size, and a container's material.
RpGeometry* MakeMarker(const ParticleObject& object, float reach) {
    RpGeometry* geometry = RpGeometryCreate(0, 0, 0);
    // Depends on the order of the type values: those from EMITTER_CONTAINER on keep the radius
    // that the geometry was created with.
    if (object.type < EMITTER_CONTAINER) geometry->boundingSphere.radius = reach;
    if (object.type == CONTAINER) AddMaterial(geometry, object.texture, object.blend);
    return geometry;
}

}  // namespace

std::vector<uint8_t> WriteParticles(const ParticleObjects& objects) {
    const auto writeEntry = [&](ChunkIo& io) {
        auto count = static_cast<RwInt32>(objects.size());
        io.Value(count);
        // A failed object fails the chunk, as the count in front of it would no longer be true.
        for (const ParticleObject& object : objects) io.Require(WriteParticleObject(io.Stream(), object));
    };
    return WriteObject([&](RwStream* stream) {
        // A dictionary with a single entry, which holds all the objects.
        return WriteChunk(stream, kBravelP1DictionaryChunk, [&](ChunkIo& io) {
            RwInt32 entries = 1;
            io.Value(entries);
            io.Require(WriteChunk(io.Stream(), kBravelP1EntryChunk, writeEntry));
        });
    });
}

// The clump must have its frame already, since each atomic gets a new frame below it.
void AddParticleAtomics(RpClump* clump, const ParticleObjects& objects, float reach) {
    RwInt32 index = 0;
    for (const ParticleObject& object : objects) {
        RwFrame* frame = RwFrameCreate();
        RwFrameTransform(frame, &object.place, rwCOMBINEREPLACE);
        RwFrameAddChild(clump->frame, frame);
        RpGeometry* geometry = MakeMarker(object, reach);
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetGeometry(atomic, geometry);
        RpAtomicSetFrame(atomic, frame);
        // The position of the object in the list, which is also its place in what WriteParticles
        // writes.
        BravelP1AtomicGetRecord(atomic).index = index++;
        RpClumpAddAtomic(clump, atomic);
        RpGeometryDestroy(geometry);
    }
}

void SetAttachText(RpClump* clump, const std::string& text) {
    RwFrameAddUserDataArray(clump->frame, "0.sfx_attach_data", rpSTRINGUSERDATA)->strings = {text};
}

// The smallest clump that a skeletal clip can drive: a top frame that carries the hierarchy, and
// one bone below it. The caller owns it until WriteEffect destroys it.
RpClump* MakeStillClump() {
    constexpr RwInt32 kTag = 0, kFlags = rpHANIMPOPPARENTMATRIX;
    RwFrame *top = RwFrameCreate(), *bone = RwFrameCreate();
    // The same number as the tag in the hierarchy, which is how the hierarchy finds its bone.
    RpHAnimFrameSetID(bone, kTag);
    RwFrameAddChild(top, bone);
    RpHAnimFrameSetHierarchy(top, RpHAnimHierarchyCreate(1, &kFlags, &kTag, rpHANIMHIERARCHYLOCALSPACEMATRICES));
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, top);
    return clump;
}

// One node, as in MakeStillClump, with the same pose at both ends. Thinning keeps first and last
// keys, so the clip retains its length.
std::vector<uint8_t> WriteStillClip(float seconds) { return WriteClip({{{0, {}, {}}, {seconds, {}, {}}}}); }

RtAnimAnimation* MakeEvenKeys(RwInt32 scheme, size_t numKeys, float seconds) {
    RtAnimAnimation* animation = RtAnimAnimationCreate(scheme, static_cast<RwInt32>(numKeys), 1, 0, seconds);
    // Five keys over 2 seconds come at 0.5, 1, 1.5 and 2 after the first, which is left as
    // created. With a single key the loop doesn't run, so the division by zero never happens.
    for (RwInt32 i = 1; i < animation->numFrames; ++i) {
        RtAnimKeyFrameAt<RtAnimKeyFrameHeader>(*animation, i).time =
            seconds * static_cast<float>(i) / static_cast<float>(numKeys - 1);
        RtAnimAnimationSetPreviousFrame(animation, i, i - 1);
    }
    return animation;
}

void AddTrailPlaceholder(RpClump* clump, const std::string& texture) {
    RpGeometry* geometry = RpGeometryCreate(0, 0, 0);
    AddMaterial(geometry, texture, 0);
    RpGeometryAddUserDataArray(geometry, "trail_placeholder", rpINTUSERDATA)->ints = {1};
    RpAtomic* atomic = RpAtomicCreate();
    RpAtomicSetGeometry(atomic, geometry);
    // Sits on the clump's own frame, unlike the particle atomics, so that frame must exist.
    RpAtomicSetFrame(atomic, clump->frame);
    RpClumpAddAtomic(clump, atomic);
    RpGeometryDestroy(geometry);
}

// One key for each intensity, spread evenly over the time, and the same length in all of them.
std::vector<uint8_t> WriteTrailClip(float length, const std::vector<float>& intensities, float seconds) {
    RtAnimAnimation* clip = MakeEvenKeys(kBravelTrailKeyFrameScheme, intensities.size(), seconds);
    for (RwInt32 i = 0; i < clip->numFrames; ++i) {
        auto& key = RtAnimKeyFrameAt<BravelTrailKeyFrame>(*clip, i);
        key.length = length;
        key.intensity = intensities[i];
    }
    const auto bytes = WriteObject([&](RwStream* stream) { return RtAnimAnimationStreamWrite(clip, stream); });
    RtAnimAnimationDestroy(clip);
    return bytes;
}

// Takes over the clump: it is destroyed here, so the caller must not use it afterwards. The clump
// comes first in the bundle, then the clip and the particles unless they are empty, then the other
// parts in the order given.
std::vector<uint8_t> WriteEffect(RpClump* clump, const std::vector<uint8_t>& clip, const ParticleObjects& objects,
                                 const std::vector<BundlePart>& more) {
    StreamWriter bundle;
    bundle.Embed({}, "", "rwID_CLUMP",
                 WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); }));
    RpClumpDestroy(clump);
    if (!clip.empty()) bundle.Embed({}, "", "rwID_HANIMANIMATION", clip);
    if (!objects.empty()) bundle.Embed({}, "", "PXA", WriteParticles(objects));
    for (const BundlePart& part : more) bundle.Embed({}, "", part.type, part.data);
    return bundle.WriteBundle();
}

RwTexture* NameTexture(const std::string& name) {
    RwTexture* texture = RwTextureCreate(RwRasterCreate(1, 1, 32, rwRASTERTYPETEXTURE | rwRASTERFORMAT8888));
    RwTextureSetName(texture, name.c_str());
    return texture;
}

}  // namespace assets
