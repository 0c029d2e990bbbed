// Particle effects that tests put together, and their instances.
#pragma once

#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/System/Graphics/Particles/BravelP1.h"
#include "game/System/Graphics/Particles/ParticleX.h"
#include "game/System/Graphics/Particles/ParticleX_Handle.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "platform/rw/core/RtDict.h"
#include "platform/rw/world/RpClump.h"
#include "tools/assets/motion/EffectWriter.h"

namespace TestParticles {

namespace Array = BravelP1Array;
using assets::ParticleObject, assets::ParticleObjects;
using Reals = std::map<RwInt32, std::vector<float>>;

inline constexpr float kFrame = 1 / 30.0f;

// Unless it is told otherwise: two particles a frame, which live for a second and go a metre in it.
inline ParticleObject Emitter(std::vector<RwInt32> children, Reals reals = {}, RwInt32 type = EMITTER_BASIC) {
    // Inserting into a map skips keys that are already there, so values passed in by the caller
    // win over these defaults. With Rate {5} passed in, the rate stays 5 and the other three are
    // filled in.
    reals.insert({{Array::Rate, {1}}, {Array::Life, {24}}, {Array::InitVel, {1}}, {Array::Size, {1}}});
    return {type, reals, {}, children};
}

// White, and nothing slows them.
inline ParticleObject Container(std::vector<RwInt32> children = {}, Reals reals = {}, bool inherits = false) {
    // As in Emitter, an array the caller has supplied keeps its value; the rest become 1.
    for (const RwInt32 array : {Array::SizeFactor, Array::PercentSizeX, Array::PercentSizeY, Array::Speed,
                                Array::Conserve, Array::Red, Array::Green, Array::Blue}) {
        reals.insert({array, {1}});
    }
    return {CONTAINER, reals, {{Array::InheritTransform, inherits}}, children};
}

// Of range 2, at a place.
inline ParticleObject Field(RwInt32 type, const RwV3d& place = {}) {
    // The three range values belong together and must change together: for a range of 2 they are
    // 2, its square 4 and the inverse of its cube, 1 / 8 = 0.125.
    return {.type = type,
            .reals = {{Array::Range, {2}}, {Array::Range2, {4}}, {Array::Range3I, {0.125f}}, {Array::Power, {1}}},
            .place = {.pos = place}};
}

// Two containers for the first emitter, fields, and particles as sources. Containers stand before and behind emitters.
inline ParticleObjects Everything() {
    // Six floats make two vertices of three coordinates each, for positions and normals alike.
    // NumVertex below has to agree with that.
    ParticleObject mesh =
        Emitter({7}, {{Array::Positions, {0, 1, 0, 1, 0, 0}}, {Array::Normals, {0, 1, 0, 1, 0, 0}}}, EMITTER_VERTEX);
    mesh.integers[Array::NumVertex] = 2;
    // Children are given as positions in this list, so inserting or moving an entry means
    // renumbering. The emitter at 1, for example, feeds the containers at 0 and 5, and the
    // container at 0 names the fields at 2 and 3 and the emitter at 4.
    return {Container({2, 3, 4}, {}, true),
            Emitter({0, 5}),
            Field(NEWTON_FIELD),
            Field(TYPE_VORTEX_FIELD),
            Emitter({5}, {}, EMITTER_CONTAINER),
            Container({2}),
            mesh,
            Container(),
            Emitter({7}, {{Array::Max_Radius, {1, 2}}}, EMITTER_SPHERE),
            Emitter({7}, {{Array::Radius, {1}}}, EMITTER_TORUS)};
}

inline RtDict* ReadDictionary(const std::vector<uint8_t>& bytes) {
    const RWS::StreamPtr stream = RWS::OpenBytes(bytes);
    RwChunkHeaderInfo header;
    return RwStreamReadChunkHeaderInfo(stream.get(), &header) ? BravelP1DictionaryStreamRead(stream.get()) : nullptr;
}

// It emits from the start.
struct Instance {
    // A dictionary passed as damaged replaces the one written from the objects, and this instance
    // destroys it too. The objects still decide which atomics the clump gets.
    explicit Instance(const ParticleObjects& objects, RtDict* damaged = nullptr)
        : dictionary(damaged ? damaged : ReadDictionary(assets::WriteParticles(objects))) {
        ParticleX_Initialise();
        assets::AddParticleAtomics(clump, objects, 1);
        // The atomics have to be on the clump before binding. The result may be null, and Run and
        // Item don't check for that, so a test that expects a failed binding must look at handle
        // first.
        handle = ParticleX_Handle::BindParticles(clump, dictionary);
        if (handle) handle->StartEmissions();
    }
    // A copy would destroy the same handle, clump and dictionary a second time.
    Instance(const Instance&) = delete;
    ~Instance() {
        // Taken down in reverse: the handle goes before the clump and dictionary it was bound to.
        delete handle;
        RpClumpDestroy(clump);
        ParticleX_Purge();
        RtDictDestroy(dictionary);
    }

    void Run(int frames) const {
        for (int i = 0; i < frames; ++i) handle->UpdateAtomics(kFrame);
    }
    BravelP1ChainItem& Item() const { return *BravelP1AtomicGetRecord(handle->GetNthEmitterAtomic(0)).item; }
    static std::vector<ParticleX_Particle> ParticlesOf(const BravelP1ChainItem& item) {
        std::vector<ParticleX_Particle> particles;
        // Particles are copied out, so a test can compare them with those after a later Run.
        for (int i = 0; i < item.GetParticleCount(); ++i)
            particles.push_back(*item.PxSet->ParticlePointerGetByIndex(i));
        return particles;
    }
    std::vector<ParticleX_Particle> Particles() const { return ParticlesOf(Item()); }

    RtDict* dictionary;
    RpClump* clump = assets::MakeStillClump();
    ParticleX_Handle* handle = nullptr;
};

}  // namespace TestParticles
