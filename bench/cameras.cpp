// What remotes and cameras cost in a frame, next to the work that they can't do without: the third-person camera
// beside a wall at most 1.3 times its rays; a point on the screen at most 1.5 times a projection and a transformation;
// the tick of all remotes under 20 microseconds, without any allocation.
#include <cstdio>
#include <filesystem>
#include <vector>

#include "bench/Timing.h"
#include "game/Controllers/CWiiControlManager.h"
#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Physics/BulletWorld.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwCamera.h"

namespace {

// Stands before the world's own broad phase, through which every ray goes, and writes them down.
struct RayRecorder : btDbvtBroadphase {
    // Notes both ends of the ray and passes it on unchanged, so the caller gets the same hits as
    // from the real broad phase. Only rays are passed on: other queries would meet this object's
    // own, empty tree, so it should stand in for no more than the one update.
    void rayTest(const btVector3& from, const btVector3& to, btBroadphaseRayCallback& callback, const btVector3& low,
                 const btVector3& high) override {
        rays.push_back({from, to});
        real->rayTest(from, to, callback, low, high);
    }
    // Borrowed from the world, not owned, and to be set before the first ray arrives.
    btBroadphaseInterface* real;
    std::vector<std::pair<btVector3, btVector3>> rays;
};

// Records the rays of a single update, then times whole updates against casting just those rays.
// What lies above a ratio of 1 is the camera's own work.
void MeasureFollowing(Camera::CBaseCamera& camera) {
    // He has run through the gate, and one of its towers is in the way.
    StTrackingDetails hero;
    hero.pos = {0, 2.05f, 44};
    hero.dir = {0, 0, 1};
    hero.vel = {0, 0, 5};
    hero.flags = eTracking_Character;
    const Camera::TrackingList tracked{hero};
    camera.UpdatePosAndOri(0, tracked);
    // Puts the camera back at the same spot before each update and lets almost no time pass, so
    // that the runs start from the same place and the recorded rays stand for them all.
    const auto update = [&] {
        camera.SetPosition(4.5f, 5, 40);
        camera.UpdatePosAndOri(1e-6f, tracked);
    };
    btDiscreteDynamicsWorld& world = *Physics::CBulletPhysics::GetInstance()->GetDynamicsWorld();
    RayRecorder recorder;
    recorder.real = world.getBroadphase();
    // In place for one update only. The real broad phase must be back before the timing starts, or
    // recording would be timed and the list would grow with each run, and before the recorder goes
    // out of scope, or the world would keep a dangling pointer.
    world.setBroadphase(&recorder);
    update();
    world.setBroadphase(recorder.real);

    const double following = BestNanoseconds(2000, update);
    const double casting = BestNanoseconds(2000, [&] {
        for (const auto& [from, to] : recorder.rays) {
            // Made anew for each ray, because the callback keeps the fraction of the nearest hit
            // so far, and that would cut the next ray short.
            btCollisionWorld::ClosestRayResultCallback closest(from, to);
            world.rayTest(from, to, closest);
        }
    });
    std::printf("an update beside a wall %.1f us, its %zu rays %.1f us: ratio %.2f (at most 1.3)\n", following / 1000,
                recorder.rays.size(), casting / 1000, following / casting);
}

void MeasureProjecting(const Camera::CBaseCamera& camera) {
    std::vector<RwV3d> points(1000, {1, 2, 50}), seen(points.size());
    RwCamera* main = RWS::MainLoop::GetUpdateData()->Camera;
    const double asking = BestNanoseconds(200, [&] {
        for (size_t i = 0; i < points.size(); ++i) seen[i] = camera.WorldToScreenSpace(&points[i]);
    });
    // Times the bare work in two ways: with a sync before each of the 1000 points, or with one
    // before the first point only. Both transform the same points by the camera's view matrix.
    const auto transforming = [&](bool projectEach) {
        return BestNanoseconds(200, [&] {
            for (size_t i = 0; i < points.size(); ++i) {
                if (projectEach || i == 0) RwCameraSync(main);
                RwV3dTransformPoint(&seen[i], &points[i], RwCameraGetViewMatrix(main));
            }
        });
    };
    // The goal is set against the dearer way, with 1000 syncs a run. The cheaper one is printed
    // without a goal, to show how much of the time the repeated projection takes.
    const double each = transforming(true), once = transforming(false);
    std::printf("1000 points on the screen %.1f us, with a projection each %.1f us: ratio %.2f (at most 1.5)\n",
                asking / 1000, each / 1000, asking / each);
    std::printf("  with one projection for all %.1f us: ratio %.2f\n", once / 1000, asking / once);
}

void MeasureRemotes() {
    using InputDevices::CWiiControlManager;
    RWS::CMsg tick(RWS::iMsgRunningTick, RWS::MainLoop::GetUpdateData());
    const auto allocations = MemAllocationCount();
    constexpr int kTicks = 300;
    // A single run over 300 ticks, so this gives an average and not the best tick. 1,500,000 ns in
    // all, for example, would be printed as 5 us a tick.
    const double ticking = BestNanoseconds(1, [&] {
        for (int count = 0; count < kTicks; ++count) {
            // The four pads get the tick before their manager does, and all of them share one
            // message.
            for (int port = 0; port < 4; ++port) CWiiControlManager::FindPad(port)->HandleEvents(tick);
            CWiiControlManager::GetInst()->HandleEvents(tick);
        }
    });
    std::printf("a tick of four remotes and their manager %.2f us (under 20); %llu allocations in %d ticks (none)\n",
                ticking / kTicks / 1000, MemAllocationCount() - allocations, kTicks);
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_cameras";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("EnForest11");
    // Lets the zone run for 100 frames before the selected camera is asked for.
    for (int frame = 0; frame < 100; ++frame) RWS::StartUp::Frame();
    Camera::CBaseCamera& camera = *Camera::CCameraDirector::Instance()->GetSelectedCamera();
    MeasureFollowing(camera);
    MeasureProjecting(camera);
    MeasureRemotes();
    RWS::StartUp::Close();
    host::stop();
    // Comes after the host has stopped, since the folder served as its storage until then.
    std::filesystem::remove_all(options.nand);
}
