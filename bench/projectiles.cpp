// What a full pool of shots in flight costs in a tick: at most twenty times what moving so many points takes, and a
// heap that stays as it is. Beside it, what their spheres add to the physics.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <cstdio>
#include <filesystem>

#include "bench/Timing.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Weapons/CProjectileWeaponManager.h"
#include "game/Objects/Weapons/CProjectileWeaponType.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"

namespace {

using Weapons::CProjectileWeaponManager;

constexpr int kShots = CProjectileWeaponManager::kMaxProjectiles, kTicks = 30, kRuns = 200;
constexpr float kStep = 1 / 30.0f;

// Side by side, high above the ground. There are fewer effects than shots, so only the last 64 keep theirs.
void FillPool() {
    Weapons::FireEventArgs request{.trajectory = {0, 0, 1}, .speed = 14};
    RWS::SendMsg("Marble", &request.pProjectile);
    request.pProjectile->mLifeTime = 1e6f;
    request.zone = CZoneManager::GetInstance()->GetActiveZone();
    for (int shot = 0; shot < kShots; ++shot) {
        if (shot % 64 == 0) Effects::SFXManager::Instance()->DestroyEffectsByResourceName("Marble_SFX.rws");
        request.position = {static_cast<float>(shot % 16), 20, static_cast<float>(shot / 16)};
        RWS::SendMsg(Weapons::PWMsgReceiveFireEvent, &request);
    }
}

template <class Tick>
double NanosecondsEach(Tick tick) {
    return BestNanoseconds(kRuns,
                           [&] {
                               for (int i = 0; i < kTicks; ++i) tick();
                           }) /
           kTicks;
}

double MovePoints() {
    std::vector<NVec3> positions(kShots), velocities(kShots, {0, 0, 1});
    return NanosecondsEach([&] {
        for (int i = 0; i < kShots; ++i) {
            positions[i] += velocities[i] * kStep;
            benchmark::DoNotOptimize(positions[i]);
        }
    });
}

void Measure() {
    RWS::StartUp::BootZone("TestPhysics");
    for (int frame = 0; frame < 300; ++frame) RWS::StartUp::Frame();  // its things lie still by then
    CProjectileWeaponManager& pool = *CProjectileWeaponManager::Instance();
    const auto stepPhysics = [] { Physics::CBulletPhysics::GetInstance()->Update(kStep); };
    const double physicsAlone = NanosecondsEach(stepPhysics);
    FillPool();
    const size_t held = mallinfo2().uordblks;
    const double flying = NanosecondsEach([&] { pool.Update(kStep); });
    const size_t grown = mallinfo2().uordblks - held;
    std::printf("%d shots: %.4f ms a tick, %.1f times moving points (at most 20); the heap grew by %zu bytes\n",
                pool.GetCountInUse(), flying / 1e6, flying / MovePoints(), grown);
    std::printf("their spheres: %.3f ms a tick\n", (NanosecondsEach(stepPhysics) - physicsAlone) / 1e6);
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_projectiles";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    Measure();
    RWS::StartUp::Close();
    host::stop();
}
