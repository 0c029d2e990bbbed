// What the characters of "TestFigures" cost, each thing next to the least that it could: their ticks, the messages that
// they don't answer, being parked, being made, playing compressed clips, and being skinned for three passes.
#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/AI/Manager.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Pose.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Graphics/KeyFrames/AnimCompressor.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/pipe/RxAtomicPose.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

using Characters::CCharacterBehaviour;
using Cast = std::vector<CCharacterBehaviour*>;

constexpr float kStep = 1 / 30.0f;
// 100 runs of 30 rounds, so a function given to Nanoseconds is called 3000 times. Whatever it
// changes adds up over all of these calls.
constexpr int kRuns = 100, kRounds = 30;

// Times 30 calls together and divides, so that short functions aren't lost in the resolution of
// the clock. If the best run takes 60,000 ns, the result is 2000 ns a call.
template <class Function>
double Nanoseconds(Function function) {
    return BestNanoseconds(kRuns,
                           [&] {
                               for (int round = 0; round < kRounds; ++round) function();
                           }) /
           kRounds;
}

void Report(const char* what, double measured, double least, const char* against, double goal) {
    std::printf("%-26s %8.1f us, %5.2f times %s (at most %g)\n", what, measured / 1000, measured / least, against,
                goal);
}

// Calls the characters' handlers directly, so neither the sending of messages nor other listeners
// are part of the time.
void Tick(const Cast& cast) {
    RWS::CMsg tick(RWS::iMsgRunningTick, RWS::MainLoop::GetUpdateData());
    for (RWS::CEventHandler* character : cast) character->HandleEvents(tick);
}

// Does as little as a handler can: it looks how far away it is.
struct Bystander : RWS::CEventHandler {
    // The message's data chooses the work. Without a position this is a bare virtual call; with
    // one it compares squared distances, so 100 stands for 10 units and no root is needed.
    void HandleEvents(RWS::CMsg& msg) override {
        if (msg.pData) far = position.SquareDistance(*static_cast<NVec3*>(msg.pData)) > 100;
    }
    NVec3 position;
    bool far = false;
};

// A null camera measures the calls alone, any other the distance test as well.
double CallBystanders(size_t count, NVec3* camera) {
    std::vector<Bystander> bystanders(count);
    RWS::CMsg msg(nullptr, camera);
    return Nanoseconds([&] {
        for (Bystander& bystander : bystanders) {
            // The pointer is volatile, so the compiler can't know which object it leads to.
            // Otherwise it could inline the handler and the virtual call would vanish from the
            // measurement.
            RWS::CEventHandler* volatile unknown = &bystander;
            unknown->HandleEvents(msg);
        }
    });
}

// Compares full ticks with the least that must happen for the same cast: one clip advanced, one
// blend and one update of the matrices for each skeleton, and the same physics step.
void MeasureTick(const Cast& cast) {
    Physics::CBulletPhysics& physics = *Physics::CBulletPhysics::GetInstance();
    const auto allocations = MemAllocationCount();
    // The comma makes one round of both: all characters first, then the physics.
    const double whole = Nanoseconds([&] { Tick(cast), physics.Update(kStep); });
    std::printf("allocations in %d ticks: %llu (none)\n", kRuns * kRounds, MemAllocationCount() - allocations);

    std::vector<StateTransition::BorrowedPose> poses;
    for (CCharacterBehaviour* character : cast) {
        // The bare loop advances interpolators of its own, each set to the clip that its character
        // is playing.
        poses.push_back(StateTransition::CreateInterpolatorFromHierarchy(character->GetAnimHierarchy()));
        RtAnimInterpolatorSetCurrentAnim(poses.back(), character->GetAnimationData(character->GetCurrentAnim()));
        // Off only for the bare measurement. They are enabled again below, because the later
        // measurements use the same cast.
        character->SetEnabled(false);
    }
    const double bare = Nanoseconds([&] {
        for (size_t i = 0; i < cast.size(); ++i) {
            RpHAnimHierarchy* skeleton = cast[i]->GetAnimHierarchy();
            RtAnimInterpolatorAddAnimTime(poses[i], kStep);
            // The target is also the first source, so each round moves the skeleton's pose half of
            // the way towards the clip's.
            RtAnimInterpolatorBlend(skeleton->currentAnim, skeleton->currentAnim, poses[i], 0.5f);
            RpHAnimHierarchyUpdateMatrices(skeleton);
        }
        physics.Update(kStep);
    });
    for (CCharacterBehaviour* character : cast) character->SetEnabled(true);
    Report("a tick with physics", whole, bare, "poses and physics alone", 1.5);
}

void MeasureSkinning(const Cast& cast) {
    std::vector<RpAtomic*> atomics;
    for (CCharacterBehaviour* character : cast) {
        for (RpAtomic* atomic : character->GetClump()->atomics) {
            // The cast may have atomics without a skin. They are left out, since neither side
            // could skin them.
            if (RpSkinGeometryGetSkin(atomic->geometry)) atomics.push_back(atomic);
        }
    }
    // Room for 65,536 vertices, shared by all atomics, each of which overwrites the one before. A
    // larger mesh would not fit.
    std::vector<RwV3d> vertices(1 << 16), normals(1 << 16);
    const double once = Nanoseconds([&] {
        for (RpAtomic* atomic : atomics) {
            const RpMesh& mesh = atomic->geometry->mesh;
            RpSkinTransform(RpSkinGeometryGetSkin(atomic->geometry), &mesh, RpSkinAtomicGetHAnimHierarchy(atomic),
                            vertices.data(), mesh.normals.empty() ? nullptr : normals.data());
        }
    });
    const double passes = Nanoseconds([&] {
        // Moves one bone in each round, so that no round can reuse shapes from the one before. The
        // three passes within a round see the same bones, and the goal of 1.3 can be met only if
        // they share most of the work. The steps add up to about 3 units over the 3000 rounds.
        for (CCharacterBehaviour* character : cast) character->GetBoneMatrix(0)->pos.y += 1e-3f;
        for (int pass = 0; pass < 3; ++pass) {
            for (RpAtomic* atomic : atomics) RxAtomicGetPose(atomic, atomic->geometry, 1);
        }
    });
    Report("shapes for three passes", passes, once, "skinning each once", 1.3);
}

// The clips that the figures play are exchanged for a while.
void MeasureCompressed(const Cast& cast) {
    // Only the state machines run here, without the rest of a tick, so that a difference comes
    // from the clips.
    const auto tickGraphs = [&] {
        for (CCharacterBehaviour* character : cast) character->GetStateMachine()->Update(kStep);
    };
    const double standard = Nanoseconds(tickGraphs);
    for (const auto& [what, compress] :
         {std::pair{"graphs with shortened keys", &Compress_Std_F}, {"graphs with packed keys", &Compress_Std_V2}}) {
        std::vector<std::pair<RtAnimAnimation**, RtAnimAnimation*>> exchanged;
        for (uint32_t i = 0; i < gAnimManager.GetNumberAnimations(); ++i) {
            // A reference to the manager's own pointer, so the exchange below changes the clip for
            // whoever looks it up there.
            RtAnimAnimation*& clip = gAnimManager.GetAnimationInfo(i)->anim_data;
            RtAnimAnimation* compressed = clip ? compress(clip) : nullptr;
            // Keeps the place of the pointer together with the original clip. Empty slots, and
            // clips for which the compressor returns null, stay as they are and aren't listed.
            if (compressed) exchanged.emplace_back(&clip, std::exchange(clip, compressed));
        }
        std::printf("%zu of %u clips compressed\n", exchanged.size(), gAnimManager.GetNumberAnimations());
        Report(what, Nanoseconds(tickGraphs), standard, "with standard keys", 2);
        // Puts the original back and destroys the compressed clip that it replaces. This must be
        // done before the next turn, or the second compressor would be fed the output of the
        // first.
        for (const auto& [clip, original] : exchanged) RtAnimAnimationDestroy(std::exchange(*clip, original));
    }
}

// First a message that goes out to all, against one virtual call for each character, then the tick
// of characters that skip their updates.
void MeasureMessages(const Cast& cast) {
    const double unanswered = Nanoseconds([] { RWS::SendMsg(Characters::MovieEnd); });
    Report("a message without answer", unanswered, CallBystanders(cast.size(), nullptr), "a virtual call each", 40);

    // With a range of 0 the tick below gives the characters the occasion to park themselves. The
    // setting isn't put back, so this has to follow the measurements that need them active.
    Settings::CSettingsManager::SetValue(Settings::realEnemyDeactivationRangeSqr, 0);
    Tick(cast);
    Cast parked = cast;
    // Keeps just those that say they are skipping, and the bystanders are counted to match, so
    // both sides make the same number of calls.
    std::erase_if(parked, [](const CCharacterBehaviour* character) { return !character->IsSkippingUpdates(); });
    NVec3 camera;
    Report("a tick of those parked", Nanoseconds([&] { Tick(parked); }), CallBystanders(parked.size(), &camera),
           "a distance test each", 10);
}

void MeasureMaking(const CCharacterBehaviour& hero) {
    CZone& zone = *CZoneManager::GetInstance()->GetActiveZone();
    // The spawn is dumped in the same round, so the zone doesn't fill up over 3000 of them.
    const double made = Nanoseconds([&] { zone.Spawn("CCharacterBehaviour.TOE"), zone.DumpSpawns(); });
    const double cloned = Nanoseconds([&] { RpClumpDestroy(RpClumpClone(hero.GetClump())); });
    Report("a hero made and ended", made, cloned, "cloning its model", 4);
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_characters";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("TestFigures");
    for (int frame = 0; frame < 75; ++frame) RWS::StartUp::Frame();  // the heroes run by then
    Cast cast;
    for (const auto* controller : AI::Manager::Instance()->GetAIControllers()) cast.push_back(controller->GetOwner());
    std::printf("%zu characters\n", cast.size());
    MeasureTick(cast);
    MeasureSkinning(cast);
    MeasureCompressed(cast);
    MeasureMessages(cast);
    // Takes the first character as the model to clone, so the cast must not be empty.
    MeasureMaking(*cast.front());
    RWS::StartUp::Close();
    host::stop();
}
