// What particles and effects cost next to the least that could be done, and that neither allocates while it runs.
#include <cstdio>
#include <filesystem>
#include <list>

#include "bench/Timing.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/ResourceLoader/RWSHandler.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"
#include "tests/game/effects/TestParticles.h"
#include "tools/assets/EngineObject.h"

using namespace TestParticles;
using Effects::SFXManager;

namespace {

// Of a frame, after 60 of them.
template <class Frame>
unsigned CountAllocations(Frame frame) {
    // 60 frames go by uncounted, so that buffers can grow to their lasting size. The result is the
    // sum over the next 300 frames, not an average.
    for (int i = 0; i < 60; ++i) frame();
    const auto before = MemAllocationCount();
    for (int i = 0; i < 300; ++i) frame();
    return static_cast<unsigned>(MemAllocationCount() - before);
}

// Compares full updates of many effects with a loop that only adds velocity to position, over as
// many particles in one block of memory.
void MeasureParticles(bool withField, int goal) {
    // The field is made in either case, but the container names it only if withField is set. The
    // very long life keeps particles from dying during the measurement, which would leave less
    // work than the plain loop has.
    const ParticleObjects objects{
        Emitter({1},
                {{Array::Rate, {32, 0}}, {Array::Life, {1e6f}}, {Array::InitVel, {0.01f}}, {Array::ConeAngle, {90}}}),
        Container(withField ? std::vector{2} : std::vector<int>{},
                  {{Array::Gravity, {0.01f}}, {Array::Conserve, {0.9f}}}),
        Field(NEWTON_FIELD)};
    std::list<Instance> effects;
    std::vector<ParticleX_Particle> plain;
    // Adds effects until their copied particles reach 4000, and may go past it, since an effect is
    // always copied whole. Each one must have particles after its first step, or this would never
    // end.
    while (plain.size() < 4000) {
        // A list never moves its elements, so the effects made earlier stay where they are while
        // more are added.
        effects.emplace_back(objects).Run(1);
        for (const ParticleX_Particle& particle : effects.back().Particles()) plain.push_back(particle);
    }
    const auto update = [&] {
        for (const Instance& effect : effects) effect.Run(1);
    };
    const double ours = BestNanoseconds(500, update),
                 least = BestNanoseconds(500, [&] {
                     for (ParticleX_Particle& particle : plain)
                         particle.Position = particle.Position + particle.Velocity * kFrame;
                     // Tells the compiler that the particles may be read here, so it can't drop
                     // the loop or join several runs into one.
                     asm volatile("" : : "r"(plain.data()) : "memory");
                 });
    std::printf("%zu particles%s: %.1f us, a plain loop %.1f us: ratio %.2f (at most %d); %u allocations (0)\n",
                plain.size(), withField ? " in a field" : "", ours / 1000, least / 1000, ours / least, goal,
                CountAllocations(update));
}

// It has the skeleton and a clip of the disc, and no particles.
Effects::SFX_type* AddFigure(RWSDef*& bundle) {
    // Works on a clone, because the attach text set below must not end up in the model that the
    // zone shares. The model and the clip are found by name, so the zone that loads them must be
    // entered first.
    RpClump* clump =
        RpClumpClone(static_cast<RpClump*>(RWS::CResourceManager::FindByName("bellfoe_lvl1.dff")->GetData()));
    const auto* clip = static_cast<RtAnimAnimation*>(RWS::CResourceManager::FindByName("bell_idle.anm")->GetData());
    assets::SetAttachText(clump, "A@9999");
    const std::vector<uint8_t> bytes = assets::WriteEffect(
        clump, assets::WriteObject([&](RwStream* stream) { return RtAnimAnimationStreamWrite(clip, stream); }), {});
    // The effect is written to bytes and loaded from them like a file from the disc, so it takes
    // the usual way into the manager.
    const RWS::CResource* resource = RWS::CResourceManager::Load("Bell.rws", "rwID_RWS", RWS::OpenBytes(bytes).get(),
                                                                 static_cast<uint32_t>(bytes.size()), {{1}});
    bundle = static_cast<RWSDef*>(resource->GetData());
    return SFXManager::Instance()->AddSFX(resource)->m_resource_animation[0].m_type;
}

// Fills the manager with copies of one effect and builds as many bare skeletons beside them,
// playing the same clip from the same bundle.
void MeasureRunningEffects() {
    SFXManager& manager = *SFXManager::Instance();
    RWSDef* bundle;
    Effects::SFX_type* type = AddFigure(bundle);
    manager.Initialize(nullptr);
    manager.mNextSFXForPlayer = SFXManager::kMaxInstances;
    std::vector<RpClump*> clumps;
    std::vector<RpHAnimHierarchy*> skeletons;
    // Goes on until the manager has no handle left to give, and adds one bare clump for each
    // effect that it did make, so both sides have the same number. The effects loop, so that none
    // ends during the 500 updates.
    while (manager.CreateSFX(type, NVec3(), Effects::SFXFLAG_LOOP)->m_num_handles > 0) {
        RpHAnimHierarchy* skeleton =
            RWS::Utils::GetClumpHierarchy(clumps.emplace_back(RWSHandler::CreateClump(bundle, nullptr, 0)));
        // Has the matrices written to the frames of the clump as well, which works only once the
        // hierarchy is attached to them.
        skeleton->flags |= rpHANIMHIERARCHYUPDATEMODELLINGMATRICES;
        RpHAnimHierarchyAttach(skeleton);
        RpHAnimHierarchySetCurrentAnim(skeleton, RWSHandler::CreateAnimation(bundle, 0));
        skeletons.push_back(skeleton);
    }
    const double ours = BestNanoseconds(500, [&] { manager.Update(kFrame); }),
                 least = BestNanoseconds(500, [&] {
                     for (RpHAnimHierarchy* skeleton : skeletons) {
                         RpHAnimHierarchyAddAnimTime(skeleton, kFrame);
                         RpHAnimHierarchyUpdateMatrices(skeleton);
                     }
                 });
    std::printf("%zu effects: %.1f us, their skeletons %.1f us: ratio %.2f (at most 1.5)\n", clumps.size(), ours / 1000,
                least / 1000, ours / least);
    for (RpClump* clump : clumps) RpClumpDestroy(clump);
    // The manager was filled to its limit above, and MeasureHits needs free places again.
    manager.Initialize(nullptr);
}

void MeasureHits() {
    SFXManager& manager = *SFXManager::Instance();
    const RWS::CResource* resource = RWS::CResourceManager::FindByName("Hit_FX.rws");
    Effects::SFX_type* type = manager.AddSFX(resource)->m_resource_animation[0].m_type;
    const RwV3d way{0, 0, 1};
    // Each run ends the effect that it made, so the 2000 runs never use up the places. The first
    // handle is taken unchecked, so the creation has to succeed.
    const double ours = BestNanoseconds(
        2000, [&] { manager.DestroySFX(manager.CreateHitEffect(type, nullptr, {}, &way, &way)->m_handles[0]); });
    // The least for a hit: its clump made from the same resource and destroyed again.
    const double least = BestNanoseconds(
        2000, [&] { RpClumpDestroy(RWSHandler::CreateClump(static_cast<RWSDef*>(resource->GetData()), nullptr, 0)); });
    std::printf("a hit made and ended: %.1f us, its clump %.1f us: ratio %.2f (at most 2)\n", ours / 1000, least / 1000,
                ours / least);
}

void CountAllocationsOfEffects() {
    SFXManager& manager = *SFXManager::Instance();
    for (const char* name : {"Chimney.rws", "Fireflies.rws", "FireRing.rws", "Whirlwind.rws", "Marble_SFX.rws"}) {
        Effects::SFX_type* type =
            manager.AddSFX(RWS::CResourceManager::FindByName(name))->m_resource_animation[0].m_type;
        // Looping keeps the effects alive through all 360 frames of the count.
        manager.CreateSFX(type, NVec3(), Effects::SFXFLAG_LOOP);
    }
    // One frame is an update followed by the drawing, so allocations of either are found.
    const unsigned allocations = CountAllocations([&] {
        manager.Update(kFrame);
        RWS::MainLoop::Render::Poll();
    });
    std::printf("effects of every kind, updated and drawn: %u allocations (0)\n", allocations);
}

// Runs three frames after the zone is booted, before anything in it is measured.
void Enter(const char* zone) {
    RWS::StartUp::BootZone(zone);
    for (int i = 0; i < 3; ++i) RWS::StartUp::Frame();
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_effects";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    // Particles build their own objects and need no zone. The measurements after them find their
    // resources by name and so must follow the zone that has them.
    MeasureParticles(false, 8);
    MeasureParticles(true, 20);
    Enter("TestFigures");
    MeasureRunningEffects();
    MeasureHits();
    Enter("TestEffects");
    CountAllocationsOfEffects();
    RWS::StartUp::Close();
    host::stop();
}
