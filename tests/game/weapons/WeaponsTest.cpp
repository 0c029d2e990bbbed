// Shots, areas and rains in the whole program, with the physics: from a graph's event to the victim's hit points.
#include <algorithm>
#include <cmath>

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/NearestTargets.h"
#include "game/Objects/Combat/CAttackClass.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Weapons/CProjectileWeaponManager.h"
#include "game/Objects/Weapons/CProjectileWeaponType.h"
#include "game/Objects/Weapons/CRangeDamageManager.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/VuxAI/NavMesh/AINavCell.h"
#include "tests/game/CharacterGame.h"

namespace {

using namespace Weapons;

class Shots : public CharacterGame {
protected:
    static constexpr float kDegree = 3.14159265f / 180;

    Shots() {
        AddResource("ball.rws", "rwID_RWS", Effect());
        Hear("PWMsgProjectileFire");
        Hear("PWMsgProjectileKill");
        Hear("OnEnemyKilled");
        m_onMessage = [this](RWS::CMsg& msg) {
            auto* shot = static_cast<CProjectileWeapon*>(msg.pData);
            if (msg == PWMsgProjectileFire) m_fired.push_back(shot);
            if (msg == PWMsgProjectileKill) m_ends.push_back(shot->GetPosition());
            if (msg == Characters::OnEnemyKilled) {
                m_killers.push_back(static_cast<Characters::EnemyKilledParams*>(msg.pData)->p_attacker);
            }
        };
    }
    ~Shots() override {
        if (m_held) m_held->SetPlayerController(nullptr);
        m_onMessage = nullptr;
    }

    // It looks along z, and throws one "ball.rws" at 14 m/s from 1.2 m up and 0.8 m ahead.
    Packet Thrower(const char* name, Type type, const RwV3d& position = {}) {
        Packet figure = Figure(name, type, position);
        figure.Text(14, "BALL.rws").Text(15, "ball.rws").U32(16, 1).Real(23, 14).Real(26, 0.2f).U32(50, kTags[kHand]);
        return figure;
    }
    Character& Played(const Packet& figure) {
        m_held = &Settled(figure);
        m_held->SetPlayerController(&m_player);
        Frames();
        return *m_held;
    }
    static Packet Kind(const char* name) {
        Packet kind("CProjectileWeaponType", assets::NameGUID(name));
        kind.Attach(assets::NameGUID("ball.rws")).Section("CProjectileWeaponType");
        return kind.Text(0, name).Text(1, "ball.rws").Text(2, "ball.rws").Real(10, 0.2f);
    }
    RWS::AssetTracker::CAssetList* Load(const Packet& entity) {
        assets::StreamWriter stream;
        stream.Embed(assets::NameGUID("ball.rws"), "ball.rws", "rwID_RWS", Effect()).Create(entity);
        return LoadStream(("Entity" + std::to_string(++m_loaded)).c_str(), stream.Write());
    }
    static void Unload(RWS::AssetTracker::CAssetList* list) {
        list->DecRefCount();
        RWS::AssetTracker::Purge();
    }
    // A state with this name, entered by JumpToState, whose clip begins with the event.
    Group& Action(const char* state, const char* event) {
        return Event(Play(State(state), "stand.anm"), event, kStart);
    }

    static FireEventArgs Request(Character& owner, const NVec3& from, const NVec3& direction, float speed = 14) {
        return {.pProjectile = &owner.GetDefaultProjectileType(),
                .position = from,
                .trajectory = direction,
                .speed = speed,
                .owner = &owner,
                .zone = Zones().GetActiveZone()};
    }
    CProjectileWeapon* Fire(FireEventArgs request) {
        const size_t before = m_fired.size();
        RWS::SendMsg(PWMsgReceiveFireEvent, &request);
        return m_fired.size() > before ? m_fired.back() : nullptr;
    }
    void FlyOut() {
        for (int frame = 0; frame < 400 && Pool().GetCountInUse() > 0; ++frame) Frames();
    }
    static NVec3 Heading(const CProjectileWeapon* shot) {
        RwMatrix matrix;
        shot->GetMatrix(matrix);
        return matrix.at;
    }
    static sRangeDamageArea_Info Area(const RwV3d& place, float radius, float seconds) {
        sRangeDamageArea_Info area;
        area.m_Pos = place;
        area.m_fRadius = radius;
        area.m_LifeTime = seconds;
        area.m_DamageAmount = 2;
        area.m_Target = RangeTarget_All;
        return area;
    }

    static CProjectileWeaponManager& Pool() { return *CProjectileWeaponManager::Instance(); }
    static CRangeDamageManager& Areas() { return *CRangeDamageManager::GetInstance(); }
    static Effects::SFXManager& Sfx() { return *Effects::SFXManager::Instance(); }

    std::vector<CProjectileWeapon*> m_fired;
    std::vector<NVec3> m_ends;
    std::vector<Character*> m_killers;
    Characters::CPlayerController m_player;
    Character* m_held = nullptr;
    int m_loaded = 0;
};

TEST_F(Shots, AGraphThrowsItsTypePastFriendsAndHurtsTheFirstEnemyOnce) {
    Action("THROW", "Throw Projectile Event").Text("Projectile Type", "Ball").Enum("Flinch Type", 1);
    Load(Kind("Ball"));
    Character& hero = Played(Thrower("hero", kEarth));
    Character &companion = Settled(Figure("companion", kAir, {0, 0, 3})),
              &near = Settled(Figure("near", kEnemy, {0, 0, 6}));
    Character& far = Settled(Figure("far", kEnemy, {0, 0, 8}));
    hero.JumpToState("THROW");
    Frames(2);
    ASSERT_EQ(m_fired.size(), 1u);
    CProjectileWeapon* answer = nullptr;
    Send(*m_fired[0]->PhysicsObjectGetEventHandler(), "GetProjectileWeapon", &answer);
    EXPECT_EQ(answer, m_fired[0]);
    EXPECT_EQ(Sfx().GetNumInstances(), 1u) << "the effect that was tried out is gone";
    FlyOut();
    EXPECT_EQ(companion.GetCurrentHitPoints(), 10);
    EXPECT_EQ(near.GetCurrentHitPoints(), 9);
    EXPECT_STREQ(near.GetCurrentState(), "BeenHit1");
    EXPECT_EQ(far.GetCurrentHitPoints(), 10);
    EXPECT_EQ(Sfx().GetNumInstances(), 1u) << "the burst";
    Frames(40);
    EXPECT_EQ(Sfx().GetNumInstances(), 0u);
}

TEST_F(Shots, AFanOpensFromItsMiddle) {
    for (const std::vector<float>& degrees : {std::vector<float>{0, -15, 15}, {15, -15}, {5, -5, 15, -15}}) {
        const auto count = static_cast<uint32_t>(degrees.size());
        Character& hero = Played(Thrower("hero", kEarth).Real(17, 30).U32(16, count));
        m_fired.clear();
        Send(hero, "ThrowProjectile");
        ASSERT_EQ(m_fired.size(), degrees.size());
        for (size_t i = 0; i < degrees.size(); ++i) {
            EXPECT_NEAR(std::asin(Heading(m_fired[i]).x) / kDegree, degrees[i], 0.7f);
        }
        hero.SetPlayerController(nullptr);
    }
}

TEST_F(Shots, OneLeavesFromTheEffectInTheHandOrFromAnyPlace) {
    Character& foe = Settled(Thrower("foe", kEnemy));
    Effects::SFX_instance* inHand =
        Sfx().CreateSFX(foe.GetDefaultProjectileType().mSfxHandle, NVec3(1, 2, 3))->m_handles[0];
    Frames();
    FireEventArgs request{.speed = 5};
    Characters::ProjectileEvent event{.fireEvtArg = &request};
    foe.ThrowProjectile(inHand, event, nullptr);
    foe.ThrowProjectile2(nullptr, nullptr, {.pos = {0, 0.8f, 2}}, {-1, 5, 0}, nullptr);
    ASSERT_EQ(m_fired.size(), 2u);
    EXPECT_FALSE(inHand->IsUsed());
    EXPECT_EQ(m_fired[0]->GetPosition(), NVec3(1, 2, 3));
    EXPECT_GT(Heading(m_fired[0]).z, 0.99f);
    EXPECT_NEAR(Heading(m_fired[1]).x, -1, 0.001f);
}

TEST_F(Shots, AnArcPassesThroughThePointAimedAt) {
    EXPECT_NEAR(Pool().CalculateAngleNew(10, 10, 0) / kDegree, 39.4f, 0.05f);
    EXPECT_NEAR(Pool().CalculateAngleNew(5, 10, 0) / kDegree, 45, 0.001f);
    EXPECT_EQ(Pool().CalculateAngleNew(5, 0, 0), 0) << "a number";
    Character& foe = Settled(Thrower("foe", kEnemy, {8, 0, 0}));
    for (const float speed : {10.0f, 14.0f, 25.0f}) {
        for (const float range : {2.0f, 5.0f, 8.0f}) {
            for (const float height : {-3.0f, 0.0f, 1.5f}) {
                FireEventArgs request = Request(foe, {0, 10, 0}, {0, height, range}, speed);
                request.range = range, request.height = height, request.maxAngle = 60;
                const CProjectileWeapon* shot = Fire(request);
                NVec3 before;
                while (shot->GetPosition().z < range) before = shot->GetPosition(), Frames();
                const NVec3 after = shot->GetPosition();
                EXPECT_NEAR(RWS::Utils::Lerp(before.y, after.y, before.z, range, after.z), 10 + height, 0.3f)
                    << speed << " m/s, " << range << " m away, " << height << " m up";
            }
        }
    }
}

TEST_F(Shots, NoneIsTooFastForTheGround) {
    Character& foe = Settled(Thrower("foe", kEnemy, {8, 0, 8}));
    for (const float speed : {5.0f, 14.0f, 25.0f, 40.0f}) {
        for (const float slant : {0.0f, 0.3f, 1.0f}) {
            m_ends.clear();
            for (float height = 3; height < 4.5f; height += 0.1f)
                Fire(Request(foe, {0, height, 0}, {0, -1, slant}, speed));
            FlyOut();
            const auto missed = [](const NVec3& end) { return end.y < -1 || end.y > 0.5f; };
            EXPECT_EQ(std::ranges::count_if(m_ends, missed), 0) << speed << " m/s, slanting by " << slant;
            Frames(35);  // for the bursts' effects
        }
    }
}

TEST_F(Shots, ItsSphereKeepsWithItWhateverItsLastFlightWas) {
    Character& foe = Settled(Thrower("foe", kEnemy, {8, 0, 8}).Real(20, 0.3f));
    for (const NVec3& direction : {NVec3(1, 0, 0), {0, 0, 1}, {0, 1, 0}}) {
        const CProjectileWeapon* shot = Fire(Request(foe, {0, 5, 0}, direction));
        ASSERT_EQ(shot, m_fired.front());
        Frames(5);
        EXPECT_LT(shot->GetPosition().SquareDistance(shot->GetPhysicsObject(0)->GetTransform().pos), 1e-4f);
        FlyOut();
    }
}

TEST_F(Shots, OneThatTheGroundHasStoppedTouchesNothingBehindIt) {
    Character& foe = Settled(Thrower("foe", kEnemy, {8, 0, 8}));
    const CProjectileWeapon* shot = Fire(Request(foe, {0, 0.5f, 0}, {0, -1, 0}, 60));
    Frames(2);
    ASSERT_TRUE(shot->IsActive());
    EXPECT_NEAR(shot->GetPhysicsObject(0)->GetTransform().pos.y, 0, 0.05f);
}

TEST_F(Shots, TheGroundHasItsOwnBurstAndATypeMayGoBeforeItsShot) {
    AddResource("dust.rws", "rwID_RWS", Effect());
    Character& hero = Played(Figure("hero", kEarth));
    Settled(Figure("foe", kEnemy, {0, 0, 5}));
    for (const auto& [direction, others] : {std::pair{NVec3(0, 0, 1), 1u}, {{0, -1, 0}, 0u}}) {
        Packet kind = Kind("Ball");
        kind.Text(3, "dust.rws").Attach(assets::NameGUID("dust.rws"));
        RWS::AssetTracker::CAssetList* list = Load(kind);
        FireEventArgs request = Request(hero, {0, 1, 2}, direction);
        RWS::SendMsg("Ball", &request.pProjectile);
        ASSERT_TRUE(Fire(request));
        Unload(list);
        FlyOut();
        EXPECT_EQ(Sfx().GetNumInstances(), 1u);
        Sfx().DestroyEffectsByResourceName("dust.rws");
        EXPECT_EQ(Sfx().GetNumInstances(), others);
        Frames(40);
    }
}

TEST_F(Shots, OneFliesOnUnseenWhenItsEffectsHaveGone) {
    Character& hero = Played(Figure("hero", kEarth));
    Character& foe = Settled(Figure("foe", kEnemy, {0, 0, 5}));
    Packet kind("CProjectileWeaponType", assets::NameGUID("Rare"));
    kind.Attach(assets::NameGUID("rare.rws")).Section("CProjectileWeaponType");
    assets::StreamWriter stream;
    stream.Embed(assets::NameGUID("rare.rws"), "rare.rws", "rwID_RWS", Effect());
    stream.Create(kind.Text(0, "Rare").Text(1, "rare.rws").Text(2, "rare.rws"));
    RWS::AssetTracker::CAssetList* list = LoadStream("Rare", stream.Write());
    FireEventArgs request = Request(hero, {0, 1, 1}, {0, 0, 1});
    RWS::SendMsg("Rare", &request.pProjectile);
    RWS::CEventId sentByAMind;
    RWS::CEventHandler::RegisterMsg(sentByAMind, "Rare");
    Characters::SendMsgAbout(sentByAMind, &hero);  // must not be taken for the place of an answer
    ASSERT_TRUE(Fire(request));
    Unload(list);
    RWS::CResourceManager::Purge(true);
    FlyOut();
    EXPECT_EQ(foe.GetCurrentHitPoints(), 9);
    EXPECT_EQ(Sfx().GetNumInstances(), 0u);
}

TEST_F(Shots, AConstrainedOneStaysNearlyLevel) {
    Character& foe = Settled(Thrower("foe", kEnemy));
    for (const auto& [rise, degrees] : {std::pair{1.0f, 5.0f}, {-3.0f, -5.0f}, {std::tan(3 * kDegree), 3.0f}}) {
        FireEventArgs request = Request(foe, {0, 5, 0}, {0.6f, rise, 0.8f});
        request.forceConstraints = true;
        EXPECT_NEAR(std::asin(Heading(Fire(request)).y) / kDegree, degrees, 0.01f);
    }
}

TEST_F(Shots, TimeEndsOneQuietlyAndAFuseWithABurst) {
    Character& foe = Settled(Thrower("foe", kEnemy).Real(27, 1).Real(21, 0.5f));
    const struct {
        float life, fuse, flies;
        bool bursts;
    } kCases[] = {{0, 0, 10, false}, {1, 0.005f, 1, false}, {2, 0.5f, 0.5f, true}};
    for (const auto& [life, fuse, flies, bursts] : kCases) {
        foe.GetDefaultProjectileType().mLifeTime = life;
        foe.GetDefaultProjectileType().mExplodeDelay = fuse;
        Fire(Request(foe, {0, 5, 0}, {1, 0, 0}, 1));
        FlyOut();
        EXPECT_NEAR(m_ends.back().x, flies, 0.1f);
        EXPECT_EQ(Areas().GetDamageArea(0) != nullptr, bursts);
    }
}

TEST_F(Shots, AHomingOneBendsToWhatIsAheadAndNear) {
    Character& foe = Settled(Thrower("foe", kEnemy, {8, 0, 8}));
    Character& target = Settled(Figure("target", kEarth));
    foe.GetDefaultProjectileType().m_bHoming = true;
    const struct {
        NVec3 from;
        float gain;
    } kCases[] = {{{-6, 1.2f, -8}, 8}, {{-12, 1.2f, -16}, 8 * 10 / 12.0f}, {{-21, 1.2f, -28}, 0}, {{-8, 1.2f, -6}, 0}};
    for (const auto& [from, gain] : kCases) {
        FireEventArgs request = Request(foe, from, {0, 0, 1}, 0.01f);
        request.mwpTargetCharacter = &target;
        const CProjectileWeapon* shot = Fire(request);
        Frames(3);  // it waits, steers, and flies the new way
        const float share = gain * kTick;
        EXPECT_NEAR(Heading(shot).x / Heading(shot).z, 0.6f * share / (1 - 0.2f * share), 0.002f) << from.x;
    }
}

TEST_F(Shots, AFoeLobsAtItsTargetAndABurstsKillIsItsThrowers) {
    Character& hero = Played(Figure("hero", kEarth, {0, 0, 6}));
    Character& foe = Settled(Thrower("foe", kEnemy).Real(23, 9).Real(24, 20).Real(27, 1).Real(30, 9.9f));
    Character& bystander = Settled(Figure("bystander", kBoss, {0.9f, 0, 6}));
    foe.GetAIController()->SetTarget(&hero);
    Frames();
    Send(foe, "ThrowProjectile");
    FlyOut();
    EXPECT_EQ(hero.GetCurrentHitPoints(), 0) << "one for the hit, and the whole points of the burst";
    EXPECT_EQ(m_killers, std::vector{&foe});
    EXPECT_EQ(bystander.GetCurrentHitPoints(), 10);
}

TEST_F(Shots, AnAttackClassCountsAlsoWhenItHasGoneMeanwhile) {
    Character& hero = Played(Thrower("hero", kEarth).Real(27, 2).Real(30, 1));
    Character& foe = Settled(Figure("foe", kEnemy, {1.5f, 0, 5}));
    FireEventArgs request = Request(hero, {0, 3, 5}, {0, -1, 0});
    request.attackClass = new Characters::CAttackClass("Rock", Characters::dtRed, Characters::dfNone, 4, 0, false);
    Fire(request);
    delete request.attackClass;
    FlyOut();
    EXPECT_EQ(foe.GetCurrentHitPoints(), 6);
}

TEST_F(Shots, AThingInTheCharactersGroupStopsOneLikeAWall) {
    using namespace Physics;
    Character& hero = Played(Thrower("hero", kEarth));
    CPhysicsObjectsHolder thing;
    thing.AddPhysicsObject(CBulletPhysics::GetInstance()->CreateRigidBodyBox({.pos = {0, 1, 5}}, {1, 1, 1}, 0, 0,
                                                                             eCollisionFilterCharacter, -1),
                           nullptr);
    Send(hero, "ThrowProjectile");
    FlyOut();
    EXPECT_NEAR(m_ends.at(0).z, 4.2f, 0.6f);
}

TEST_F(Shots, TheOldestMakesRoomAndAllEndWithTheirZone) {
    Character& foe = Settled(Thrower("foe", kEnemy).Real(27, 1));
    const auto fire = [&] {
        CProjectileWeapon* shot = Fire(Request(foe, {0, 5, 0}, {0, 1, 0}));
        Sfx().DestroyEffectsByResourceName("ball.rws");  // there are fewer effects than shots
        return shot;
    };
    while (m_fired.size() < 256) fire();
    EXPECT_EQ(fire(), nullptr) << "none has flown yet";
    RWS::SendMsg("ZoneReset");
    EXPECT_EQ(m_ends.size(), 256u);

    const CProjectileWeapon* oldest = fire();
    Frames(2);
    while (Pool().GetCountInUse() < 256) fire();
    Frames(2);
    EXPECT_EQ(fire(), oldest);
    EXPECT_EQ(m_ends.size(), 257u);
    RwV3d offset = {3, 0, 0};
    RWS::SendMsg("ZoneRespotVector", &offset);
    EXPECT_EQ(oldest->GetPosition(), NVec3(3, 5, 0));
    EXPECT_EQ(oldest->GetPhysicsObject(0)->GetTransform().pos.x, 3);
    EXPECT_EQ(Areas().GetFreeSlot(), 0) << "none has burst";

    Areas().CreateDamageArea(Area({}, 1, 100), &foe);
    Zones().Dump(true, false);
    Frames();
    EXPECT_EQ(Pool().GetCountInUse(), 0);
    EXPECT_EQ(Physics::CBulletPhysics::GetInstance()->GetNumRigidBodies(), 256u);
}

TEST_F(Shots, NothingIsThrownWithoutATypeOrAnEffect) {
    Action("RAIN", "Raining Attack Event").Text("Projectile Type", "Nobody").Float("Num Projectiles", 1e9f);
    Character& foe = Settled(Thrower("foe", kEnemy).Text(14, "missing.rws"));
    Send(foe, "ThrowProjectile");
    foe.JumpToState("RAIN");
    Fire({});
    Fire(Request(foe, {}, {0, 0, 1}));
    Frames(2);
    EXPECT_EQ(TakeLog(), "");
    EXPECT_EQ(Pool().GetCountInUse(), 0);
}

TEST_F(Shots, AShotAnAreaAndARainOutliveTheirMaker) {
    Load(Kind("Ball"));
    Packet rain("CRainingProjectiles", assets::NameGUID("rain"));
    Load(rain.Place({.pos = {0, 3, 0}}).Section("CRainingProjectiles").Text(0, "Pour").Text(6, "Ball"));
    Character& hero = Played(Figure("hero", kEarth, {0, 0, 5}));
    Character& foe = Settled(Thrower("foe", kEnemy).Real(20, 1));
    Send(foe, "ThrowProjectile");
    RWS::SendMsg("Pour", &foe);
    sRangeDamageArea_Info blast = Area({}, 0.1f, 2);
    blast.m_ZoneType = RangeDamage_DynamicSphere, blast.m_fExpPerSec = 4, blast.m_attacker = &foe;
    Areas().CreateDamageArea(blast, &foe);
    const RWS::WeakPtr<Character> maker = &foe;
    foe.Suicide();
    Frames(100);
    ASSERT_FALSE(maker);
    EXPECT_EQ(hero.GetCurrentHitPoints(), 8) << "by the area alone";
    EXPECT_EQ(m_fired.size(), 1u);
    EXPECT_GT(m_ends.at(0).z, 13);
}

TEST_F(Shots, AGraphsAreaGrowsAndHurtsEachEnemyOnce) {
    Action("STOMP", "Create Damage Area")
        .Float("Radius", 1)
        .Float("MaxRadius", 3)
        .Float("ExpandRate", 2)
        .Float("LifeTime", 2)
        .Float("Damage", 3)
        .Bool("HitEnemies", true)
        .Bool("SlowDown", true)
        .Enum("Flinch Type", 2);
    Character& hero = Played(Figure("hero", kEarth));
    Character &near = Settled(Figure("near", kEnemy, {0, 0, 2.8f})),
              &far = Settled(Figure("far", kEnemy, {0, 0, 3.8f}));
    Character& friendly = Settled(Figure("friendly", kFriend, {2, 0, 0}));
    hero.JumpToState("STOMP");
    Frames(10);
    EXPECT_EQ(near.GetCurrentHitPoints(), 10) << "it hasn't come so far yet";
    Frames(40);
    EXPECT_EQ(near.GetCurrentHitPoints(), 7);
    EXPECT_TRUE(near.GetStateMachine()->GetData("DoKnockdown"));
    EXPECT_TRUE(near.GetSlowed() && friendly.GetSlowed());
    EXPECT_EQ(far.GetCurrentHitPoints() + friendly.GetCurrentHitPoints() + hero.GetCurrentHitPoints(), 30);
    Frames(15);
    EXPECT_EQ(Areas().GetDamageArea(0), nullptr);
}

TEST_F(Shots, AnAreaOpensWhereItsOwnerLooksAndSmashesEachThingOnceUntilItsListIsFull) {
    struct Pot : Combat::CDamageReceiver {
        Pot() : CDamageReceiver(nullptr) {}
        float ReceiveDamage(const DamageStruct& blow) override { return taken += blow.damage; }
        void OnDamage(const DamageStruct&) override {}
        float taken = 0;
    } pot;
    Character& foe = Settled(Figure("foe"));
    foe.Teleport({3, 0, 1}, {1, 0, 0});
    sRangeDamageArea_Info ahead = Area({1, 0, 2}, 0.5f, 1);
    foe.HandleRangeDamageEvent(ahead);
    CDamageArea& area = *Areas().GetDamageArea(0);
    EXPECT_LT(NVec3(5, 0, 0).SquareDistance(area.GetInfo().m_Pos), 1e-4f);
    EXPECT_EQ(area.GetOwner(), &foe);
    uint64_t bodies[CDamageArea::kMaxHits + 1];  // only their addresses count
    for (uint32_t touch = 0; touch < 2 * std::size(bodies); ++touch) {
        area.DoHit(reinterpret_cast<Physics::CPhysicsObject*>(&bodies[touch / 2]), &pot, {}, {});
    }
    EXPECT_EQ(pot.taken, 2 * CDamageArea::kMaxHits);
}

TEST_F(Shots, AreasMoveGrowAndShareTheirSlots) {
    Character& foe = Settled(Figure("foe", kEnemy, {5, 0, 0}));
    sRangeDamageArea_Info column = Area({}, 1, 1.5f), ring = Area({0, 20, 0}, 2, 9);
    column.m_ZoneType = RangeDamage_MovingCyl, column.m_Velocity = {5, 0, 0};
    column.SetFlag(RangeAttack_FireDamage);
    ring.m_ZoneType = RangeDamage_Torus, ring.m_fInnerRadius = 1, ring.m_fExpPerSec = 6, ring.m_fMaxRadius = 4.9f;
    Areas().CreateDamageArea(ring, nullptr);
    Areas().CreateDamageArea(column, nullptr);
    for (int slot = 2; slot < 48; ++slot) EXPECT_EQ(Areas().CreateDamageArea(Area({0, 20, 0}, 1, 0), nullptr), slot);
    EXPECT_EQ(Areas().CreateDamageArea(ring, nullptr), -1);
    Areas().DestroyDamageArea(48);
    Frames();
    EXPECT_EQ(Areas().GetFreeSlot(), 2);
    Frames(50);
    EXPECT_EQ(foe.GetCurrentHitPoints(), 8);
    EXPECT_TRUE(foe.GetStateMachine()->GetData("OnFire"));
    EXPECT_EQ(Areas().GetFreeSlot(), 1);
    EXPECT_EQ(Areas().GetDamageArea(0)->GetInfo().m_fRadius, 4.9f);
    EXPECT_NEAR(Areas().GetDamageArea(0)->GetInfo().m_fInnerRadius, 4, 0.01f);
}

TEST_F(Shots, AGraphsRainFallsOnOpponentsFirstAndThenAround) {
    Action("RAIN", "Raining Attack Event")
        .Text("Projectile Type", "Ball")
        .Float("Num Projectiles", 5)
        .Float("Spawn Height", 10)
        .Float("Max Spawn Height Offset", 0)
        .Float("Random Proj Min Radius", 2)
        .Float("Random Proj Max Radius", 3);
    Load(Kind("Ball").Real(11, 1).Real(14, 1));
    Character& hero = Played(Figure("hero", kEarth, {0, 0, 7}));
    Settled(Figure("companion", kAir, {7, 0, 0}));
    Settled(Thrower("boss", kBoss)).JumpToState("RAIN");
    Frames(2);
    ASSERT_EQ(m_fired.size(), 5u);
    for (size_t i = 0; i < 5; ++i) {
        const NVec3 place = m_fired[i]->GetPosition();
        EXPECT_NEAR(std::hypot(place.x, place.z), i < 2 ? 7 : 2.5f, 0.55f);
    }
    FlyOut();
    EXPECT_EQ(hero.GetCurrentHitPoints(), 8);
}

TEST_F(Shots, APlacedRainMarksAndFiresItsCountOrUntilStopped) {
    Character& boss = Settled(Thrower("boss", kBoss, {8, 0, 8}));
    Fire(Request(boss, {0, 1, 0}, {0, -1, 0}));  // whatever is made once is there
    FlyOut();
    const RWS::MsgCounters before = RWS::GetMsgCounters();
    RWS::AssetTracker::CAssetList* kind = Load(Kind("Ball"));
    for (const uint32_t shots : {3u, 0u}) {
        Packet rain("CRainingProjectiles", assets::NameGUID("rain"));
        rain.Attach(assets::NameGUID("ball.rws")).Place({.pos = {2, 5, 3}}).Section("CRainingProjectiles");
        rain.Text(0, "Pour").Real(1, 0.5f).Real(2, 0.5f).Real(3, 0.4f).U32(5, shots).Text(6, "Ball").Text(11, "Dry");
        RWS::AssetTracker::CAssetList* list = Load(rain.Real(10, 4));
        Frames(40);
        m_fired.clear();
        RWS::SendMsg("Pour", &boss);
        Frames(10);
        EXPECT_EQ(Sfx().GetNumInstances(), 1u) << "the marker comes first";
        Frames(140);
        RWS::SendMsg("Dry");
        Frames(60);
        EXPECT_EQ(m_fired.size(), shots ? shots : 5);
        EXPECT_LT(m_ends.back().SquareDistance({2.5f, 0, 3}), 0.5f);
        Unload(list);
    }
    RWS::SendMsg("Ball");
    Unload(kind);
    EXPECT_EQ(RWS::GetMsgCounters().links, before.links);
    EXPECT_EQ(RWS::GetMsgCounters().registeredMsgs, before.registeredMsgs);
}

struct Crate : RWS::CEventHandler {
    Crate(RWS::CEventId& question, const char* name, const NVec3& place) : question(question), place(place) {
        ReplaceLinkedMsg(question, name);
    }
    ~Crate() override { UnRegisterMsg(question); }
    void HandleEvents(RWS::CMsg& msg) override {
        static_cast<Characters::NearestPositionData*>(msg.pData)->Offer(place);
    }
    RWS::CEventId& question;
    NVec3 place;
};

TEST_F(Shots, AHeroAimsAtTheNearestEnemyInHisConeOrElseAtAThing) {
    Character& hero = Played(Thrower("hero", kEarth).Real(47, 2).Real(48, 2).Real(49, 2));
    EXPECT_NEAR(hero.GetProjectileTarget().z, 20, 0.1f) << "however large he is";
    const Crate gong(Characters::GetNearestProjectileTargetEvent, "GetNearestProjectileTargetEvent", {-3, 2, 4});
    static AINavCell cell;
    const auto onMesh = [&](const char* name, const RwV3d& place) -> Character& {
        Character& foe = Settled(Figure(name, kEnemy, place));
        foe.GetAIController()->GetCurrentAILocation().p_navCell = &cell;
        Frames();
        return foe;
    };
    onMesh("aside", {3, 0, 4});
    EXPECT_EQ(hero.GetProjectileTarget(), gong.place);
    onMesh("far", {-2, 0, 9});
    Character& near = onMesh("near", {2, 0, 6});
    EXPECT_LT(hero.GetProjectileTarget().SquareDistance({2, 0.8f, 6}), 0.01f);
    near.TakeAttack(100, nullptr, false);
    Frames();
    EXPECT_NEAR(hero.GetProjectileTarget().z, 9, 0.1f);
}

TEST_F(Shots, AHeroTurnsToTheNearerOfEnemyAndThingAndAFoeToItsTarget) {
    Character& hero = Played(Figure("hero", kEarth));
    Character& behind = Settled(Figure("behind", kEnemy, {0, 0, -2}));
    NVec3 way;
    EXPECT_FALSE(hero.GetAttackTargetTurn(way) || behind.GetAttackTargetTurn(way));
    Character& ahead = Settled(Figure("ahead", kEnemy, {3, 0, 4}));
    Crate crate(Characters::GetNearestSmashablePositionEvent, "GetNearestSmashablePositionEvent", {});
    for (const auto& [z, x] : {std::pair{5.5f, 0.6f}, {4.0f, 0.0f}}) {
        crate.place = {0, 0, z};
        EXPECT_TRUE(hero.GetAttackTargetTurn(way));
        EXPECT_NEAR(way.x, x, 0.01f);
    }
    crate.place = {0, 0, 5.5f};
    ahead.TakeAttack(100, nullptr, false);
    EXPECT_TRUE(hero.GetAttackTargetTurn(way));
    EXPECT_NEAR(way.x, 0, 0.01f) << "the beaten are left alone";
    behind.GetAIController()->SetTarget(&hero);
    EXPECT_TRUE(behind.GetAttackTargetTurn(way));
    EXPECT_NEAR(way.z, 1, 0.01f);
}

}  // namespace
