// Writes effects: particle dictionaries ("PXA"), and what an effect's clump needs for them and for its owner.
//
//     RpClump* clump = MakeStillClump();
//     AddParticleAtomics(clump, objects, 3);
//     SetAttachText(clump, "land@9997");
//     stream.Embed(id, "Dust.rws", "rwID_RWS", WriteEffect(clump, WriteStillClip(0.5f), objects));
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "libs/Quorve/Graphics/Particles/BravelP1Format.h"
#include "platform/rw/math/RwMatrix.h"

struct RpClump;
struct RtAnimAnimation;
struct RwTexture;

namespace assets {

struct ParticleObject {
    RwInt32 type = EMITTER_BASIC;
    std::map<RwInt32, std::vector<float>> reals{};  // both by the number of their array
    std::map<RwInt32, RwInt32> integers{};
    std::vector<RwInt32> children{};

    // Of its atomic; the last two count for containers.
    RwMatrix place{};
    std::string texture{};
    BravelP1BlendMode blend = BravelP1Covers;
};
using ParticleObjects = std::vector<ParticleObject>;

std::vector<uint8_t> WriteParticles(const ParticleObjects& objects);
// One for each object. Particles are drawn while a ball of `reach` metres around their emitter is in the picture.
void AddParticleAtomics(RpClump* clump, const ParticleObjects& objects, float reach);
void SetAttachText(RpClump* clump, const std::string& text);

// An effect ends with its clip, so it needs one also when nothing of it moves: a skeleton of one bone, tag 0, at rest.
RpClump* MakeStillClump();
std::vector<uint8_t> WriteStillClip(float seconds);

// Of one node, with keys spread evenly over its length. The caller fills them in and destroys it.
RtAnimAnimation* MakeEvenKeys(RwInt32 scheme, size_t numKeys, float seconds);

// A trail takes its texture from the clump, and the rest from a clip behind the skeleton's.
void AddTrailPlaceholder(RpClump* clump, const std::string& texture);
std::vector<uint8_t> WriteTrailClip(float length, const std::vector<float>& intensities, float seconds);

struct BundlePart {
    const char* type;
    std::vector<uint8_t> data;
};
// A bundle ("rwID_RWS"), without what is empty. The clump is destroyed.
std::vector<uint8_t> WriteEffect(RpClump* clump, const std::vector<uint8_t>& clip, const ParticleObjects& objects,
                                 const std::vector<BundlePart>& more = {});

// A texture that has only its name, which is all that the files of models keep.
RwTexture* NameTexture(const std::string& name);

}  // namespace assets
