// Forty Bells chase two players through "TestMinds": what the AI's manager takes of each tick, next to forty ways from
// one end of the meadow to the other; and what it costs to keep them all on the ground.
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <vector>

#include "bench/Timing.h"
#include "game/AI/Manager.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "platform/console/pad.h"
#include "tests/game/minds/Chase.h"

namespace {

using Characters::CCharacterBehaviour;

constexpr int kFramesASecond = 30, kRuns = 200;

void Frames(int count) {
    for (int frame = 0; frame < count; ++frame) RWS::StartUp::Frame();
}

// Asks by message: the answer is written into query.pPlayer, which starts as null, so the player
// must be in the game already. Numbers start at 1, while the remotes count from 0.
CCharacterBehaviour& Player(uint32_t number) {
    Characters::sPlayerInfo query{nullptr, number};
    RWS::SendMsg(Characters::GetPlayer, &query);
    return *query.pPlayer;
}

// The nanoseconds of each update in a minute. It is run here, and not by the tick.
std::vector<double> TimeUpdates() {
    AI::Manager& manager = *AI::Manager::Instance();
    // Frames() below runs the tick too; were the manager still linked, it would update twice a
    // frame, once untimed. It is linked again at the end, because TimeWay runs frames as well.
    manager.UnLinkMsg(RWS::iMsgRunningTick);
    std::vector<double> times;
    size_t legs[2] = {};
    for (int frame = 0; frame < 60 * kFramesASecond; ++frame, Frames(1)) {
        for (int remote = 0; remote < 2; ++remote) {
            const NVec3& goal = chase::kLap[legs[remote] % std::size(chase::kLap)];
            // Every 120 frames, that is four seconds, both players are put on their present goals,
            // so one that got stuck can't hold up the chase for longer. legs grows by what SteerTo
            // returns, and the modulo starts the lap again.
            if (frame % (4 * kFramesASecond) == 0) Player(remote + 1).Teleport(goal, {0, 0, 1});
            legs[remote] += chase::SteerTo(Player(remote + 1), goal, remote);
        }
        // One run, because an update moves the manager's state on and a second one wouldn't repeat
        // the same work.
        times.push_back(BestNanoseconds(1, [&] { manager.Update(1.0f / kFramesASecond); }));
    }
    manager.LinkMsg(RWS::iMsgRunningTick);
    return times;
}

double TimeWay(CCharacterBehaviour& walker) {
    walker.Teleport({-11, 0, -10}, {0, 0, 1});
    Frames(2);
    AI::cAIUnit& unit = *walker.GetAIController()->GetAIUnit();
    return BestNanoseconds(kRuns, [&] {
        // Without clearing, a run would begin with the path that the run before had left.
        unit.GetUltraPath()->Clear();
        unit.SetDest({11, 0, 8});
    });
}

void MeasureClamp(const std::vector<CCharacterBehaviour*>& crowd) {
    constexpr int kMostEdges = 13 * 3;
    int hits = 0;
    const double clamp = BestNanoseconds(kRuns, [&] {
        for (const CCharacterBehaviour* bell : crowd) {
            // The step is a local copy and the Bells are const, so they stay where they are and
            // the runs repeat the same work.
            NVec3 to = bell->GetNVecPos() + bell->GetForward() * 0.05f;
            hits += bell->ConstrainToNavMesh(bell->GetNVecPos(), to);
        }
    });
    const double lines = BestNanoseconds(kRuns, [&] {
        for (const CCharacterBehaviour* bell : crowd) {
            const AILine move{bell->GetNVecPos(), bell->GetNVecPos() + bell->GetForward()};
            for (int edge = 0; edge < kMostEdges; ++edge)
                hits += AI::LineIntersect(move, {chase::kLap[edge % 5], chase::kLap[7]});
        }
    });
    std::printf("keeping them on the ground: %.1f us, %.2f times %d line tests each (at most 4)\n", clamp / 1000,
                clamp / lines, kMostEdges);
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_minds";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("TestMinds");
    host::remote(1).connected = true;
    Frames(kFramesASecond);
    // The second remote presses Plus for two frames and lets go. This brings in the second player,
    // whom Player(2) needs.
    host::remote(1).buttons = WPAD_BUTTON_PLUS;
    Frames(2);
    host::remote(1).buttons = 0;
    Frames(2);
    for (const uint32_t number : {1, 2}) Player(number).SetInvincible(true);
    const std::vector<CCharacterBehaviour*> crowd = chase::MakeCrowd();

    std::vector<double> times = TimeUpdates();
    std::ranges::sort(times);
    const double median = times[times.size() / 2];
    // Of 1800 sorted times this is index 1782, which leaves 17 slower ones out.
    const double slowest = times[times.size() * 99 / 100];  // beyond that it is the machine that has paused
    MeasureClamp(crowd);
    // One way of the first Bell stands for the whole crowd: at 10 us a way, 40 ways take 400 us,
    // and a median of 800 us gives 2.00.
    std::printf("the manager's update: %.3f ms (at most 1.5), %.2f times 40 ways (at most 3)\n", median / 1e6,
                median / (TimeWay(*crowd.front()) * static_cast<double>(crowd.size())));
    std::printf("the slowest: %.2f times the median (at most 3); with the last hundredth %.2f\n", slowest / median,
                times.back() / median);
    RWS::StartUp::Close();
    host::stop();
}
