// What the objects of a large zone cost, each thing next to the least that it could: turning contacts into hooks,
// resting, and carrying.
#include <cstdio>
#include <deque>
#include <filesystem>
#include <string>
#include <vector>

#include "bench/Timing.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "platform/host/host.h"
#include "tools/assets/StreamWriter.h"

namespace {

using Characters::CCharacterBehaviour;
using Packet = assets::PacketWriter;

constexpr int kRuns = 100, kRounds = 20;
constexpr float kStep = 1 / 30.0f;

template <class Function>
double Nanoseconds(Function function) {
    // 20 rounds to a run, so that the clock's own cost weighs less; the result is for one round.
    const auto rounds = [&] {
        for (int round = 0; round < kRounds; ++round) function();
    };
    return BestNanoseconds(kRuns, rounds) / kRounds;
}

template <class Measured, class Least>
void Compare(const char* what, Measured measured, const char* against, Least least, double goal) {
    // The count is read again before least runs, so the printed allocations are those of measured
    // alone, summed over its runs.
    const auto before = MemAllocationCount();
    const double time = Nanoseconds(measured);
    const auto allocations = MemAllocationCount() - before;
    std::printf("%-28s %7.1f us, %5.2f times %s (at most %g); %llu allocations\n", what, time / 1000,
                time / Nanoseconds(least), against, goal, allocations);
}

CZone& Zone() { return *CZoneManager::GetInstance()->GetActiveZone(); }

void Frames(int count) {
    for (int frame = 0; frame < count; ++frame) RWS::StartUp::Frame();
}

// On the free part of the floor.
RwMatrix Place(int number) { return {.pos = {number % 14 * 4.0f - 26, 0, -8 - number / 14 * 2.1f}}; }

CCharacterBehaviour* AddHero(const RwMatrix& place) {
    CCharacterBehaviour* hero = nullptr;
    // The callback gets hero's address through out, since it captures nothing. It has to run
    // before Spawn returns, as the next line uses hero.
    const auto keep = [](RWS::CAttributeHandler* made, void* out) {
        *static_cast<CCharacterBehaviour**>(out) = dynamic_cast<CCharacterBehaviour*>(made);
    };
    Zone().Spawn("CCharacterBehaviour.TOE", nullptr, keep, &hero);
    hero->Respot(&place, true);
    return hero;
}

// With resources that the zone has loaded.
Packet Object(const char* className, int number, std::initializer_list<const char*> resources) {
    // The name made of the number is what Load later looks the object up by.
    Packet packet(className, assets::NameGUID(std::to_string(number)));
    for (const char* resource : resources) packet.Attach(assets::NameGUID(resource));
    // The packet is returned with the class's own section open, so that callers can go on with its
    // fields, as MeasureCarrying does.
    return packet.Place(Place(number)).Section("CCollisionObject").Flag(6, true).Section(className);
}

template <class Class>
std::vector<Class*> Load(assets::StreamWriter& stream, int count) {
    auto* list = RWS::AssetTracker::LoadStream("Objects", RWS::OpenBytes(stream.Write()).get(), false);
    Zone().AddSpawn(list);
    std::vector<Class*> objects;
    // Objects must be numbered 0 to count - 1 in the stream. The result keeps that order; one of
    // another class would come out null.
    for (int number = 0; number < count; ++number) {
        objects.push_back(dynamic_cast<Class*>(list->FindEntity(assets::NameGUID(std::to_string(number)))));
    }
    return objects;
}

// A sensor that can be switched off. With listens false the hooks return at once, while the
// physics world still has the same contacts to find, so the difference is what the hooks do. One
// flag serves all the sensors.
struct Sensor : Interaction::CInteractiveObject {
    static inline bool listens = true;

    explicit Sensor(const RwMatrix& place) : CInteractiveObject(RWS::CAttributePacket()) {
        m_sensorOnly = true;
        m_collisionMask = Physics::eCollisionFilterCharacter;
        SetMatrix(&place);
        PostCreate(nullptr);
    }
    bool OnInteract(Context*, const Physics::SHitInfo&) override { return true; }
    void OnHit(const Physics::SHitInfo& hit) override { listens ? CInteractiveObject::OnHit(hit) : void(); }
    void OnPrePhysicsStep() override { listens ? CInteractiveObject::OnPrePhysicsStep() : void(); }
    void OnAfterPhysicsStep() override { listens ? CInteractiveObject::OnAfterPhysicsStep() : void(); }
};

void MeasureContacts() {
    constexpr int kSensors = 200, kHeroes = 8, kSensorsAHero = 3;
    // A deque doesn't move its elements as it grows at the end, so the sensors keep their
    // addresses.
    std::deque<Sensor> sensors;
    // The first 24 sensors stand in threes on places 0 to 7, where the heroes go: sensor 5 on
    // place 5 / 3 = 1. The others use their own number: sensor 24 stands at x = 24 % 14 * 4 - 26 =
    // 14, z = -8 - 1 * 2.1 = -10.1.
    for (int i = 0; i < kSensors; ++i) sensors.emplace_back(Place(i < kHeroes * kSensorsAHero ? i / kSensorsAHero : i));
    for (int i = 0; i < kHeroes; ++i) AddHero(Place(i));
    Frames(10);
    const auto update = [](bool listens) {
        Sensor::listens = listens;
        Physics::CBulletPhysics::GetInstance()->Update(kStep);
    };
    Compare(
        "200 sensors, 8 heroes", [&] { update(true); }, "empty hooks", [&] { update(false); }, 1.2);
    Zone().DumpSpawns();
}

struct Deaf : RWS::CEventHandler {
    void HandleEvents(RWS::CMsg&) override {}
};

void MeasureResting() {
    constexpr int kObjects = 300;
    assets::StreamWriter stream;
    // Four classes in turn, 75 of each, with numbers that run from 0 to 299 without a gap, as Load
    // needs them.
    for (int i = 0; i < kObjects; i += 4) {
        stream.Create(Object("CDoor", i, {"gate.dff"}));
        stream.Create(Object("CPressurePad", i + 1, {"pad.dff"}));
        stream.Create(Object("CSmashableObject", i + 2, {"case.dff"}));
        stream.Create(Object("CPickUp", i + 3, {"shard_red.dff", "find_turns.anm"}));
    }
    const auto objects = Load<RWS::CEventHandler>(stream, kObjects);
    Frames(10);
    std::vector<Deaf> deaf(kObjects);
    std::vector<RWS::CEventHandler*> nobodies;
    for (Deaf& handler : deaf) nobodies.push_back(&handler);
    RWS::CMsg msg(RWS::iMsgRunningTick, RWS::MainLoop::GetUpdateData());
    const auto tick = [&](const std::vector<RWS::CEventHandler*>& handlers) {
        // The pointer is volatile and read anew for each call, so the compiler can't work out the
        // handler's class and replace the virtual call.
        for (RWS::CEventHandler* volatile handler : handlers) handler->HandleEvents(msg);
    };
    Compare(
        "300 objects at rest", [&] { tick(objects); }, "300 virtual calls", [&] { tick(nobodies); }, 10);
    Zone().DumpSpawns();
}

void MeasureCarrying() {
    constexpr int kPlatforms = 10;
    assets::StreamWriter stream;
    for (int i = 0; i < kPlatforms; ++i) {
        const std::string low = "low" + std::to_string(i), high = "high" + std::to_string(i);
        // The upper node lies straight above the lower one, so a platform rises without moving
        // sideways from under its rider.
        RwMatrix top = Place(i);
        top.pos.y = 1000;
        stream.Create(Packet("CMovePathNode", assets::NameGUID(low)).Place(Place(i)).Text(0, low).Text(1, high));
        stream.Create(Packet("CMovePathNode", assets::NameGUID(high)).Place(top).Text(0, high));
        stream.Create(Object("CMovingPlatform", i, {"raft.dff", "raft.bdyn"}).Text(1, low).Real(2, 1).Flag(3, true));
    }
    // The nodes are in the same stream but have other names, so the list holds just the platforms.
    const auto platforms = Load<Interaction::CMovingPlatform>(stream, kPlatforms);
    std::vector<CCharacterBehaviour*> riders;
    for (int i = 0; i < kPlatforms; ++i) riders.push_back(AddHero(Place(i)));
    Frames(30);
    // A step so short hardly moves anything: 100 runs of 20 rounds make 0.2 s together, so the
    // last round finds much the same situation as the first.
    Physics::SPhysicsUpdateData step{1e-4f};
    RWS::CMsg msg(Physics::iMsgPhysicsTick, &step);
    const auto travel = [&] {
        for (RWS::CEventHandler* platform : platforms) platform->HandleEvents(msg);
    };
    // The least that carrying takes: writing both places once, here with the places they already
    // have.
    const auto respot = [&] {
        for (int i = 0; i < kPlatforms; ++i) {
            platforms[i]->Respot(platforms[i]->GetMatrix());
            riders[i]->SetMatrix(riders[i]->GetMatrix());
        }
    };
    // Place puts the riders at height 0, so after 30 frames one who rides must have risen.
    // Otherwise the ratio would be that of empty platforms.
    if (riders.back()->GetNVecPos().y < 0.5f) std::printf("nobody rides\n");
    Compare("10 platforms with riders", travel, "placing both", respot, 3);
    Zone().DumpSpawns();
}

// A whole frame in which a hero swims, the fluff follows another and the owlet looks.
void MeasureContraptions() {
    const auto start = MemAllocationCount();
    // The calm frames come first, because nothing here switches the contraptions off again after
    // the messages.
    const double calm = Nanoseconds([] { Frames(1); });
    const auto calmAllocations = MemAllocationCount() - start;
    Characters::GetPlayerPointer()->Respot(NVec3(-8, -0.8f, -45), true);
    for (const char* message : {"horn.blown", "OwlTurns"}) RWS::SendMsg(message);
    Frames(90);
    const auto before = MemAllocationCount();
    const double busy = Nanoseconds([] { Frames(1); });
    std::printf("%-28s %7.1f us, %5.2f times a calm frame; %llu allocations (calm: %llu)\n", "water, grabber and laser",
                busy / 1000, busy / calm, MemAllocationCount() - before, calmAllocations);
}

}  // namespace

int main() {
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_objects";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::BootZone("TestObjects");
    Frames(15);
    MeasureContacts();
    MeasureResting();
    MeasureCarrying();
    // Last, since it moves the player and sets things going that stay; the others end by dumping
    // their spawns.
    MeasureContraptions();
    RWS::StartUp::Close();
    host::stop();
}
