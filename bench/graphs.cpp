// What the state graphs of the characters in "TestFigures" cost in a tick: at most four times what the bare engine
// needs to take, blend and apply one pose for each, and a heap that stays as it is. With compressed clips: at most
// twice what they cost with standard ones.
#include <malloc.h>

#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Pose.h"
#include "game/Objects/Animation/CAnimationManager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Graphics/KeyFrames/AnimCompressor.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"

namespace {

using Characters::CCharacterBehaviour;
using StateTransition::BorrowedPose;

constexpr float kStep = 1 / 30.0f;
// One run is 90 ticks of a thirtieth, 3 seconds of animation.
constexpr int kTicks = 90, kRuns = 100;

// Gathers the characters as they announce themselves. It has to exist before the zone boots, or it
// misses their messages. The pointers are borrowed.
struct Cast : RWS::CEventHandler {
    Cast() { LinkMsg(Characters::MsgCharacterCreated); }
    void HandleEvents(RWS::CMsg& msg) override { members.push_back(static_cast<CCharacterBehaviour*>(msg.pData)); }
    std::vector<CCharacterBehaviour*> members;
};

// Nothing is reset between runs, so each run carries on from the state in which the last one left
// the machines.
double TickMachines(const Cast& cast) {
    return BestNanoseconds(kRuns, [&] {
        for (int tick = 0; tick < kTicks; ++tick) {
            for (CCharacterBehaviour* character : cast.members) character->GetStateMachine()->Update(kStep);
        }
    });
}

// The yardstick: one interpolator for each character, at the same index as in the cast. Making
// them stays outside the timed part.
double TickBareEngine(const Cast& cast) {
    std::vector<BorrowedPose> poses;
    for (CCharacterBehaviour* character : cast.members) {
        poses.push_back(StateTransition::CreateInterpolatorFromHierarchy(character->GetAnimHierarchy()));
        // Takes the clip that the character plays at this moment, so the machines must have run
        // before.
        RtAnimInterpolatorSetCurrentAnim(poses.back(), character->GetAnimationData(character->GetCurrentAnim()));
    }
    return BestNanoseconds(kRuns, [&] {
        for (int tick = 0; tick < kTicks; ++tick) {
            for (size_t i = 0; i < poses.size(); ++i) {
                RpHAnimHierarchy* skeleton = cast.members[i]->GetAnimHierarchy();
                RtAnimInterpolatorAddAnimTime(poses[i], kStep);
                // The skeleton's current pose is both an input and the output, so each tick blends
                // half of the new pose into the result of the tick before.
                RtAnimInterpolatorBlend(skeleton->currentAnim, skeleton->currentAnim, poses[i], 0.5f);
                RpHAnimHierarchyUpdateMatrices(skeleton);
            }
        }
    });
}

// Every clip that the form can hold is played in that form for a while.
void MeasureCompressed(const Cast& cast, const char* form, RtAnimAnimation* (*compress)(const RtAnimAnimation*)) {
    // Measured afresh for each form, so that both sides of the ratio come from nearly the same
    // stage of the run.
    const double standard = TickMachines(cast);
    std::vector<std::pair<RtAnimAnimation*, RtAnimAnimation*>> exchanged;
    for (uint32_t id = 0; id < gAnimManager.GetNumberAnimations(); ++id) {
        RtAnimAnimation* clip = gAnimManager.GetAnimationData(id);
        // An id without a clip and a clip that the form can't hold both give null and keep their
        // standard keys.
        if (RtAnimAnimation* compressed = clip ? compress(clip) : nullptr) exchanged.emplace_back(clip, compressed);
    }
    // Exchanges the contents, not the pointers, so whoever holds a clip's address plays the
    // compressed keys without being told. The standard keys wait in the other object meanwhile.
    for (const auto& [clip, other] : exchanged) std::swap(*clip, *other);
    std::printf("%s, %zu of %u clips: %.2f times the standard scheme (at most 2)\n", form, exchanged.size(),
                gAnimManager.GetNumberAnimations(), TickMachines(cast) / standard);
    // Swapping back comes before destroying: only then does the second object hold the compressed
    // keys again. The other way round, the standard ones would be lost. The next form therefore
    // starts from standard clips.
    for (const auto& [clip, other] : exchanged) {
        std::swap(*clip, *other);
        RtAnimAnimationDestroy(other);
    }
}

void Measure() {
    Cast cast;
    RWS::StartUp::BootZone("TestFigures");
    for (int frame = 0; frame < 75; ++frame) RWS::StartUp::Frame();  // the heroes run by then
    // An unmeasured round first, so that what the machines allocate once isn't taken for growth of
    // the heap.
    TickMachines(cast);
    const size_t held = mallinfo2().uordblks;
    const double machines = TickMachines(cast);
    const size_t grown = mallinfo2().uordblks - held;
    // The time of a run is divided by 90 ticks and then by a million: 9,000,000 ns print as 0.100
    // ms. The ratio compares whole runs, as both sides do 90 ticks.
    std::printf("%zu machines: %.3f ms a tick, %.2f times the bare engine (at most 4); the heap grew by %zu bytes\n",
                cast.members.size(), machines / kTicks / 1e6, machines / TickBareEngine(cast), grown);
    MeasureCompressed(cast, "packed", Compress_Std_V2);
    MeasureCompressed(cast, "fixed", Compress_Std_F);
    MeasureCompressed(cast, "plain", PackStreamAnim);
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_graphs";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    // In a function of its own, so that the cast is gone before the engine closes.
    Measure();
    RWS::StartUp::Close();
    host::stop();
}
