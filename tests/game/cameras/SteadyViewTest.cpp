// Walks through the zones of the real disc, and watches the view of every frame.
#include <sstream>

#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "tests/game/Game.h"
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
     {{-2.6f, 2}, {-3, 5.5f}, {-7, 5.5f}, {-7, 1.5f}, {-3, 1.5f, 1}, {-2.5f, 7}, {-8, 10}, {-11, 8}, {-8.5f, 5.5f},
      {-4, 11}, {-3.5f, 16}, {-3.5f, 12, 1}, {4, 11}, {4, 15.5f}, {8.5f, 14}, {8.5f, 10.5f}, {7, 5}, {10, 3}, {11.5f, 7}}},
    // Between the pines and the castle's wall.
    {"EnForest11", {0, 2.2f, 33}, 0,
     {{1, 39.5f}, {5, 39.6f}, {5, 36}, {9, 36.5f, 1}, {4, 37}, {-5, 39.6f}, {-5, 36.5f}, {-9.5f, 37, 1}, {0, 37}}},
};
// clang-format on

struct Sight {
    NVec3 eye, look, hero;
    bool hidden;
    float Distance() const { return (eye - hero).Length(); }
};

class SteadyView : public Game {
protected:
    // What is seen every 1/30 s, with so many frames in that time.
    std::vector<Sight> Walk(const Tour& tour, int framesPerSight) {
        Close();
        host::Options options = host::options();
        options.disc.clear();
        host::start(options);
        Open();
        RWS::StartUp::BootZone(tour.zone);
        Frames(10);
        Spawning::RemovePlayerCharacters();  // the camera would follow them
        RWS::MainLoop::LockFPS(false);
        StickWalker hero(tour.start);
        std::vector<Sight> sights;
        int frames = 0;
        const auto frame = [&] {
            host::sleep(1'000'000'000 / 30 / framesPerSight);
            RWS::MainLoop::Poll();
            if (++frames % framesPerSight) return;
            sights.push_back(
                {View().pos, View().at, hero.GetChest(), !CollisionLineOfSight(View().pos, hero.GetChest())});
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
            const float outwards = now.Distance() - before.Distance();
            if (!((now.eye - before.eye).Length() <= kMostWay - std::fmin(outwards, 0))) report("a jump");
            if (!(now.look.DotProduct(before.look) >= std::cos(kMostTurn))) report("a jerk");
            for (size_t later = at + 1; outwards > kFlicker && later <= at + kFlickerSights && later < sights.size();
                 ++later) {
                if (sights[later].Distance() < now.Distance() - kFlicker) report("a flicker");
            }
            hidden = now.hidden ? hidden + 1 : 0;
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

}  // namespace
