// Walks through the zones of the real disc, and watches the view of every frame.
#include <optional>
#include <sstream>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Fma/CFmaCamera.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "tests/game/RealDiscGame.h"
#include "tests/game/cameras/StickWalker.h"

namespace {

struct Stop {
    float x, z;
    float rest = 0;  // seconds
};

struct Tour {
    const char* zone;
    NVec3 start;
    float openGround;  // for so many seconds no wall comes near
    std::vector<Stop> stops;
    bool two = false;  // a second player runs a second behind the first
    bool fights = false;
};

// clang-format off
const Tour kTours[] = {
    // Along the path, up the stairs and down, through the gate, round the stage, over the bridge, and all the way back.
    {"EnForest11", {0, 0, -6}, 4,
     {{1.5f, 0}, {-2.5f, 7}, {0, 12.5f}, {0, 22}, {-3, 27.5f}, {-3.4f, 31}, {-8.4f, 31, 1}, {-3.4f, 31}, {2.4f, 35, 1},
      {0, 39}, {0, 53}, {7, 59}, {7, 67}, {-6, 68}, {-6, 59}, {3, 60, 1}, {0, 74}, {0, 88, 1}, {0, 74}, {4, 63},
      {0, 53}, {0, 39}, {2.4f, 35}, {-3.4f, 28}, {0, 22}, {0, 12.5f}, {-2.5f, 7}, {1.5f, 0}, {0, -6, 1}}},
    // Close round crates and trees, and along the foot of the plateau.
    {"EnForest11", {0, 0, -6}, 1,
     {{-2.6f, 2}, {-3, 5.2f}, {-6.8f, 4.9f}, {-7, 1}, {-3, 1, 1}, {-2.5f, 7}, {-8, 11.5f}, {-11, 9}, {-9.5f, 6},
      {-9, 3}, {-3, 0}, {-2, 11}, {-4.5f, 12.5f, 1}, {4, 12}, {8.2f, 9.8f, 1}, {11, 7.5f}, {10, 4}, {4, 6}}},
    // Along the castle's wall, round the block and into the corner behind the knoll.
    {"EnForest11", {0, 2.2f, 33}, 0,
     {{1, 39.5f}, {5, 39.6f}, {4.5f, 30}, {9, 30, 1}, {9, 34}, {4, 36}, {-4.5f, 39.6f}, {-5, 36.5f}, {-9.4f, 38.4f, 1}, {0, 37}}},
    // Between the shut curtains.
    {"EnForest11", {0, 1, 54}, 0,
     {{0, 62}, {6, 68}, {0, 75, 1}, {-8, 66}, {-9.6f, 59, 1}, {0, 54}, {0, 47, 1}, {0, 60}}, false, true},
    // Two on the rail: to the bridge and back through the gate.
    {"EnForest11", {0, 0, -6}, 4,
     {{1.5f, 0}, {-2.5f, 7}, {0, 12.5f}, {0, 22}, {-3, 27.5f}, {2.4f, 35, 1}, {0, 39}, {0, 53}, {7, 59}, {-6, 68}, {0, 74},
      {0, 88, 2}, {0, 39}, {0, 22, 2}}, true},
    // Two on the rails along the water and through the wood, and back.
    {"EnForest12", {0, 0, 1.5f}, 4,
     {{0, 8.6f}, {0, 18.6f}, {5, 19.2f}, {5, 28.6f}, {5.4f, 33}, {-1, 37}, {-5, 41}, {-3, 45}, {0, 47.5f}, {0, 64}, {7, 72},
      {-7, 76, 2}, {0, 64}, {0, 47.5f}, {-5, 41}, {5.4f, 33}, {5, 19.2f}, {0, 18.6f}, {0, -5.5f, 2}}, true},
    // Round the paper mountain with its wall beside one, up the ramp, past the letter box, and back; then two on their rail.
    {"EnForest21", {0, 2, 22}, 0,
     {{-6.4f, 23.1f}, {-11, 25.6f}, {-6.4f, 23.1f, 1}, {8.6f, 23.6f, 1}, {0, 22}, {-8, 23.8f}}},
    {"EnForest21", {-9, 6, 52.4f}, 0,
     {{-4, 53.4f}, {1, 53.4f}, {7.4f, 51.4f}, {11.4f, 47.4f}, {13.6f, 43.6f, 1}, {11.4f, 47.4f}, {7.4f, 51.8f}, {1, 53.4f}, {-8, 51.6f, 1}}},
    {"EnForest21", {8.6f, 10, 38}, 0, {{8.6f, 43}, {7, 48}, {8.6f, 43, 1}, {7.8f, 34.4f}}, true},
    // Over the carpets, round the sign, the hedges and the benches, and back.
    {"EnForest41", {0, 0, -4}, 2,
     {{0, 4}, {-5.6f, 7}, {-6, 9.4f}, {-3, 9.8f, 1}, {-7, 12}, {-8, 14}, {-5, 16}, {-6.6f, 21}, {-3, 24}, {3, 28}, {7, 30},
      {7.6f, 34}, {4, 38}, {-4, 38}, {-5, 31, 1}, {0, 26}, {7, 22}, {7.4f, 14}, {8.8f, 6}, {5, 0}, {0, 5}, {-8, 3}, {0, -6, 1}}},
    // Over the hill, under the roof, round the pillars, over the stairs, through the lane, and down the street.
    {"TestCameras", {0, 0, -8}, 1,
     {{-13, -4}, {-13, 16}, {-12, 25, 1}, {-12, 31}, {-6, 31}, {-5, 10}, {-4, 2}, {4, 2}, {4, 6}, {0, 6}, {0, 10}, {5, 11}, {12, 14},
      {12, 23, 1}, {12, 35}, {5, 30}, {4, 12}, {0, 11}, {0, 19, 1}, {0, 44}, {0, 62}, {3, 70}, {-3, 84, 1}, {2, 98},
      {-3, 110, 1}, {1, 126}, {-2, 140}, {2, 156, 1}}},
};
// clang-format on

struct Sight {
    NVec3 eye, look, hero;
    bool hidden;
    bool flying;  // a path camera has the view, and may cut back
    float Distance() const { return (eye - hero).Length(); }
};

class SteadyView : public RealDiscGame {
protected:
    SteadyView() : RealDiscGame(false) {}

    static bool IsFlying() {
        return dynamic_cast<Camera::CFmaCamera*>(Camera::CCameraDirector::Instance()->GetSelectedCamera());
    }

    void Begin(const char* zone) {
        Close();
        start(true);
        Open();
        RWS::StartUp::BootZone(zone);
        Frames(10);
    }

    // What is seen every 1/30 s, with so many frames in that time.
    std::vector<Sight> Walk(const Tour& tour, int framesPerSight) {
        Begin(tour.zone);
        Spawning::RemovePlayerCharacters();  // the camera would follow them
        for (const char* done : {"gate.open", "steps.both", "overture.played"}) RWS::SendMsg(done);
        if (!tour.fights) RWS::SendMsg("stage.won");
        StickWalker hero(tour.start);
        std::optional<StickWalker> second;
        if (tour.two) {
            host::remote(1) = {.connected = true, .nunchuk = true};
            second.emplace(tour.start, 1);
            RWS::SendMsg("players.two");
            Frames(35);
        }
        RWS::MainLoop::LockFPS(false);
        std::vector<Sight> sights;
        int frames = 0;
        const auto frame = [&] {
            if (second && sights.size() > 30) second->SteerTowards(sights.end()[-30].hero.x, sights.end()[-30].hero.z);
            if (IsFlying()) host::remote(0).stickX = host::remote(0).stickY = 0;
            host::sleep(1'000'000'000 / 30 / framesPerSight);
            RWS::MainLoop::Poll();
            if (++frames % framesPerSight) return;
            sights.push_back({View().pos, View().at, hero.GetChest(),
                              !CollisionLineOfSight(View().pos, hero.GetChest()), IsFlying()});
        };
        while (sights.empty()) frame();
        for (const Stop& stop : tour.stops) {
            while (hero.SteerTowards(stop.x, stop.z) && sights.size() < 9000) frame();
            for (int rest = TruncToInt(stop.rest * 30) * framesPerSight; rest > 0; --rest) frame();
        }
        EXPECT_LT(sights.size(), 9000u) << "he never arrived";
        return sights;
    }

    // One line for each moment that a player would feel.
    static std::string FindUnrest(const std::vector<Sight>& sights) {
        constexpr float kMostWay = 0.8f, kMostTurn = RWS::Utils::DegToRad(12), kFlicker = 0.3f;
        constexpr size_t kFlickerSights = 3, kLongestHidden = 15;
        std::ostringstream unrest;
        size_t hidden = 0;
        for (size_t at = 1; at < sights.size(); ++at) {
            const Sight &now = sights[at], &before = sights[at - 1];
            const auto report = [&](const char* what) {
                unrest << what << " at " << at << ", hero at " << now.hero.x << ' ' << now.hero.z << '\n';
            };
            if (before.flying && !now.flying) continue;
            const float outwards = now.Distance() - before.Distance();
            if (!((now.eye - before.eye).Length() <= kMostWay - std::fmin(outwards, 0))) report("a jump");
            if (!(now.look.DotProduct(before.look) >= std::cos(kMostTurn))) report("a jerk");
            for (size_t later = at + 1;
                 outwards > kFlicker && !now.flying && later <= at + kFlickerSights && later < sights.size(); ++later) {
                if (sights[later].Distance() < now.Distance() - kFlicker) report("a flicker");
            }
            hidden = now.hidden && !now.flying ? hidden + 1 : 0;
            if (hidden == kLongestHidden) report("a wall");
        }
        return unrest.str();
    }
};

TEST_F(SteadyView, AtThirtyAndSixtyFramesASecond) {
    for (const Tour& tour : kTours) {
        SCOPED_TRACE(tour.zone);
        const std::vector<Sight> slow = Walk(tour, 1), fast = Walk(tour, 2);
        EXPECT_EQ(FindUnrest(slow), "");
        EXPECT_EQ(FindUnrest(fast), "");
        float apart = 0;
        for (size_t at = 0; at < static_cast<size_t>(tour.openGround * 30); ++at) {
            apart = std::fmax(apart, (slow.at(at).eye - fast.at(at).eye).Length());
        }
        EXPECT_LT(apart, 0.3f);
    }
}

TEST_F(SteadyView, OnePlayerIsFollowedAndTwoAreOnTheRailAlsoAfterTheGate) {
    constexpr int kLongerThanTheFlight = 200;
    const struct {
        const char *msg, *camera;
    } kSteps[] = {{"", "follow"},          {"gate.unlock", "follow"},   {"PlayerDropIn", "rail"},
                  {"gate.unlock", "rail"}, {"PlayerDropOut", "follow"}, {"gate.unlock", "follow"},
                  {"PlayerDropIn", "rail"}};
    Begin("EnForest11");
    host::remote(1) = {.connected = true, .nunchuk = true};
    for (const auto& [msg, camera] : kSteps) {
        RWS::SendMsg(msg, msg[0] == 'P' ? RWS::MsgWordFromInt(1) : nullptr);
        EXPECT_EQ(IsFlying(), msg[0] == 'g');
        Frames(kLongerThanTheFlight);
        EXPECT_STREQ(Camera::CCameraDirector::Instance()->GetSelectedCamera()->GetDebugName(), camera) << msg;
    }
}

}  // namespace
