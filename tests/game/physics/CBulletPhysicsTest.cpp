#include "game/System/Physics/CBulletPhysics.h"

#include <random>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Physics/Drawing/DebugSwitches.h"
#include "game/System/toolkits/math/NVec3.h"
#include "tests/game/PhysicsWorld.h"

using namespace Physics;

namespace {

class PhysicsWorldTest : public PhysicsTest {
protected:
    // Two spheres that overlap, each the given one's own.
    CPhysicsRigidBody* Ball(float x, float mass = 1, int16_t group = eCollisionFilterDefault,
                            int16_t mask = eCollisionFilterAll) {
        return World().CreateRigidBodySphere(At(x, 0, 0), 1, mass, 0.5f, group, mask);
    }
};

// Calls what the test wants with every message of the fixed steps.
struct StepListener : RWS::CEventHandler {
    explicit StepListener(std::function<void(RWS::CMsg&)> action) : m_action(std::move(action)) {
        LinkMsg(iMsgPhysicsTick);
        LinkMsg(iMsgPhysicsPostTick);
    }
    void HandleEvents(RWS::CMsg& msg) override { m_action(msg); }
    std::function<void(RWS::CMsg&)> m_action;
};

TEST_F(PhysicsWorldTest, ATickMakesTwoFixedStepsBetweenTheHooks) {
    std::string log;
    StepListener listener([&](RWS::CMsg& msg) {
        if (msg == iMsgPhysicsPostTick) {
            log += "post ";
            return;
        }
        log += "tick ";
        EXPECT_FLOAT_EQ(static_cast<SPhysicsUpdateData*>(msg.pData)->m_timeStep, 1 / 60.0f);
    });
    Thing& ball = Keep(Ball(0));
    Keep(Ball(1.5f));
    ball.m_onPreStep = [&] { log += "before "; };
    ball.m_onHit = [&](const SHitInfo&) { log += "hit "; };
    ball.m_onAfterStep = [&] { log += "after "; };
    World().Update(kTick);
    EXPECT_EQ(log, "before tick post tick post hit after ");

    log.clear();
    g_UpdatePhysics = false;
    World().Update(kTick);
    g_UpdatePhysics = true;
    EXPECT_EQ(log, "");

    // Short ticks add up, and what a long one has too much is dropped.
    int steps = 0;
    listener.m_action = [&](RWS::CMsg& msg) { steps += msg == iMsgPhysicsTick; };
    for (int i = 0; i < 120; ++i) World().Update(1 / 120.0f);
    EXPECT_NEAR(steps, 60, 1);
    steps = 0;
    World().Update(1);
    World().Update(kTick);
    EXPECT_EQ(steps, 4);
}

TEST_F(PhysicsWorldTest, BodiesMeetWhenGroupsMasksAndHoldersAgree) {
    constexpr int16_t kDefault = eCollisionFilterDefault, kCombat = eCollisionFilterCombat;
    constexpr int16_t kCustom = eCollisionFilterCustom01, kAll = eCollisionFilterAll;
    enum Holders { kTwo, kOne, kNoneForB, kRefusesA, kRefusesB };
    const struct {
        int16_t groupA, maskA, groupB, maskB;
        Holders holders;
        bool meet;
    } kCases[] = {
        {kDefault, kAll, kDefault, kAll, kTwo, true},       {kDefault, kCombat, kCombat, kDefault, kTwo, true},
        {kDefault, kCombat, kCombat, kCombat, kTwo, false}, {kDefault, kDefault, kCombat, kDefault, kTwo, false},
        {kCustom, kAll, kDefault, kAll, kTwo, false},       {kDefault, kAll, kDefault, kAll, kOne, false},
        {kDefault, kAll, kDefault, kAll, kNoneForB, false}, {kDefault, kAll, kDefault, kAll, kRefusesA, false},
        {kDefault, kAll, kDefault, kAll, kRefusesB, false}, {kDefault, -1, kCustom, kCustom | kDefault, kTwo, true},
    };
    for (const auto& test : kCases) {
        SCOPED_TRACE(&test - kCases);
        CPhysicsObject* a = Ball(0, 1, test.groupA, test.maskA);
        CPhysicsObject* b = Ball(1.5f, 1, test.groupB, test.maskB);
        Thing holderA(a), holderB;
        if (test.holders != kNoneForB) (test.holders == kOne ? holderA : holderB).AddPhysicsObject(b, nullptr);
        if (test.holders == kRefusesA)
            holderB.m_wants = [&](CPhysicsObjectsHolder* other) { return other != &holderA; };
        if (test.holders == kRefusesB)
            holderA.m_wants = [&](CPhysicsObjectsHolder* other) { return other != &holderB; };
        int hits = 0;
        holderA.m_onHit = holderB.m_onHit = [&](const SHitInfo&) { ++hits; };
        Run(0.1f);
        EXPECT_EQ(hits > 0, test.meet);
        EXPECT_EQ(a->GetTransform().pos.x < -0.01f, test.meet);
        if (!b->GetHolder()) World().ReleaseObject(b);
    }
}

TEST_F(PhysicsWorldTest, BothBodiesHearOfAContactFromTheirSide) {
    for (const bool leftFirst : {true, false}) {
        CPhysicsRigidBody* first = Ball(leftFirst ? -0.9f : 0.9f, 0);
        CPhysicsRigidBody* second = Ball(leftFirst ? 0.9f : -0.9f);
        Thing left(leftFirst ? first : second), right(leftFirst ? second : first);
        left.SetSensorOnly(true);  // nothing moves
        second->SetGravity(&(const RwV3d&)RwV3d{});
        std::vector<SHitInfo> hits;
        left.m_onHit = right.m_onHit = [&](const SHitInfo& hit) { hits.push_back(hit); };
        World().Update(kTick);
        ASSERT_EQ(hits.size(), 2u);
        for (const SHitInfo& hit : hits) {
            const float side = hit.m_mineCollObject == left.Body() ? -1.0f : 1.0f;
            EXPECT_EQ(hit.m_otherCollObject, side < 0 ? right.Body() : left.Body());
            EXPECT_NEAR(hit.m_norm.x, side, 1e-4f);
            EXPECT_NEAR(hit.m_localMePt.x, -side, 1e-4f);
            EXPECT_NEAR(hit.m_localOtherPt.x, side, 1e-4f);
            EXPECT_NEAR(hit.m_globalMePt.x, -side * 0.1f, 1e-4f);
            EXPECT_NEAR(hit.m_globalOtherPt.x, side * 0.1f, 1e-4f);
            EXPECT_NEAR(hit.m_distance, -0.2f, 1e-4f);
        }
    }
}

TEST_F(PhysicsWorldTest, WhoHasPassedASensorTouchesItNoLonger) {
    RwMatrix askew;
    RwMatrixRotate(&askew, &(const RwV3d&)RwV3d{0, 1, 0}, 45, rwCOMBINEREPLACE);
    const NVec3 across = askew.right;
    Thing &sensor = AddBox(askew, {0.2f, 1, 4}), &ball = AddSphere({.pos = across * -3}, 0.5f, 1);
    sensor.SetSensorOnly(true);
    ball.Body()->SetGravity(&(const RwV3d&)RwV3d{});
    ball.SetVelocity(&(const RwV3d&)RwV3d(across * 6));
    float last = 0;
    sensor.m_onHit = [&](const SHitInfo&) { last = across.DotProduct(ball.Position()); };
    Run(2);
    EXPECT_NEAR(last, 0.7f, 0.2f);
}

TEST_F(PhysicsWorldTest, ATouchOfADeadThingIsNotReported) {
    Thing& ball = Keep(Ball(0));
    auto other = std::make_unique<Thing>(Ball(1.5f));
    Thing third(Ball(-1.5f));
    std::string log;
    ball.m_onHit = [&](const SHitInfo& hit) {
        EXPECT_TRUE(hit.m_otherCollObject->GetHolder());
        log += hit.m_otherCollObject == third.Body() ? "third " : "other ";
        other.reset();
        third.SetPhysicsActive(false);  // out of the world, but not while contacts are reported
    };
    third.m_onHit = [&](const SHitInfo&) { log += "its "; };
    World().Update(kTick);
    EXPECT_TRUE(log == "other " || log == "third its ") << log;
    EXPECT_EQ(World().GetNumRigidBodies(), 2u);
    log.clear();
    World().Update(kTick);
    EXPECT_EQ(log, "");
}

// Whatever hears of physics makes and ends things, switches them and changes them, in every kind of callback.
class PhysicsChaosTest : public PhysicsTest {
protected:
    static constexpr size_t kThings = 120;

    void AddThing() {
        const RwMatrix place = At(Random(-6, 6), Random(1, 8), Random(-6, 6));
        CPhysicsObject* object = nullptr;
        switch (m_random() % 4) {
            case 0:
                object = World().CreateCharacterController(place, 0.4f, 0.9f, 1);
                break;
            case 1:
                object = World().CreateRigidBodyBox(place, {0.5f, 0.5f, 0.5f}, 0, 0, eCollisionFilterStatic, kAll);
                break;
            default:
                object = World().CreateRigidBodySphere(place, 0.7f, 1, 0, eCollisionFilterDefault, kAll);
        }
        if (!object) return;
        auto thing = std::make_unique<Thing>(object);
        thing->m_onHit = [this](const SHitInfo& hit) {
            ASSERT_TRUE(hit.m_mineCollObject->GetHolder());
            ASSERT_TRUE(!hit.m_otherCollObject || hit.m_otherCollObject->GetHolder());
            Act();
        };
        thing->m_onPreStep = thing->m_onAfterStep = [this] { Act(); };
        m_things.push_back(std::move(thing));
    }
    void Act() {
        if (m_random() % 16) return;
        const size_t index = m_random() % m_things.size();
        Thing& thing = *m_things[index];
        switch (m_random() % 6) {
            case 0: {
                const auto dead = std::move(m_things[index]);
                m_things.erase(m_things.begin() + static_cast<ptrdiff_t>(index));
                break;
            }
            case 1:
                AddThing();
                break;
            case 2:
                thing.SetPhysicsActive(!thing.GetPhysicsActive());
                break;
            case 3:
                thing.ChangePhysicsProperties(static_cast<float>(m_random() % 2), eCollisionFilterDefault, kAll);
                break;
            case 4: {
                const RwMatrix place = At(Random(-6, 6), Random(1, 8), Random(-6, 6));
                thing.RespotCollisionObjects(&place);
                break;
            }
            case 5:
                thing.DestroyAllPhysicsObjects();
                break;
        }
        while (m_things.size() < kThings) AddThing();
    }
    float Random(float min, float max) { return min + (max - min) * static_cast<float>(m_random() % 4096) / 4096; }

    static constexpr int16_t kAll = eCollisionFilterAll;
    std::mt19937 m_random{7};
};

TEST_F(PhysicsChaosTest, CallbacksMayDoAnything) {
    AddGround(16, 1, [](float x, float z) { return 0.05f * (x * x + z * z); });
    while (m_things.size() < kThings) AddThing();
    StepListener listener([&](RWS::CMsg&) { Act(); });
    Run(20);
    size_t held = 0;
    for (const auto& thing : m_things) held += thing->GetPhysicsObjectsCount();
    EXPECT_EQ(held, World().GetNumRigidBodies() + World().GetNumCharacters());
}

// To the bit, also in a world that was emptied and filled again, as it is from level to level.
TEST_F(PhysicsWorldTest, AMinuteOfCrowdingIsFiniteAndRepeatable) {
    const auto run = [&] {
        m_things.clear();
        AddGround(32, 1, [](float x, float z) { return 0.1f * (x * x + z * z) + std::sin(x) * std::cos(z); });
        std::vector<CPhysicsCharacterController*> characters;
        for (int i = 0; i < 24; ++i) {
            const float angle = static_cast<float>(i);
            characters.push_back(
                World().CreateCharacterController(At(6 * std::cos(angle), 8, 6 * std::sin(angle)), 0.4f, 0.9f, 1));
            Keep(characters.back());
        }
        for (int i = 0; i < 100; ++i) {
            const RwMatrix place =
                At(static_cast<float>(i % 5) - 2, 10 + static_cast<float>(i / 5), static_cast<float>(i % 3) - 1);
            i % 2 ? AddBox(place, {0.4f, 0.3f, 0.5f}, 1) : AddSphere(place, 0.4f, 1);
        }
        int tick = 0;
        Run(60, [&] {
            ++tick;
            for (size_t i = 0; i < characters.size(); ++i) {
                const float angle = static_cast<float>(tick) * 0.02f + static_cast<float>(i);
                characters[i]->SetMoveVelocity({3 * std::cos(angle), 0, 3 * std::sin(angle)});
                if ((tick + 7 * static_cast<int>(i)) % 200 == 0) characters[i]->Jump(2);
            }
        });
        std::vector<float> positions;
        for (const auto& thing : m_things) {
            const RwV3d p = thing->Position();
            positions.insert(positions.end(), {p.x, p.y, p.z});
        }
        World().Update(0.01f);  // not a whole step
        return positions;
    };
    const std::vector<float> first = run();
    for (const float number : first) ASSERT_LT(std::abs(number), 40);  // in the bowl, and no NaN
    EXPECT_EQ(first, run());
}

TEST_F(PhysicsWorldTest, TablesHaveRoomForSoMany) {
    std::vector<CPhysicsRigidBody*> bodies;
    for (uint32_t i = 0; i < CBulletPhysics::kMaxRigidBodies; ++i) bodies.push_back(Ball(static_cast<float>(i) * 3));
    EXPECT_EQ(bodies.back()->GetID(), 1023u);
    EXPECT_FALSE(Ball(0));
    World().ReleaseObject(bodies[700]);
    World().ReleaseObject(bodies[5]);
    EXPECT_EQ(Ball(0)->GetID(), 5u);

    CPhysicsCharacterController* character = nullptr;
    for (uint32_t i = 0; i < CBulletPhysics::kMaxCharacters; ++i) {
        character = World().CreateCharacterController(At(0, static_cast<float>(i) * 3, 0), 0.4f, 1, 1);
    }
    EXPECT_EQ(character->GetID(), 63u);
    EXPECT_FALSE(World().CreateCharacterController({}, 0.4f, 1, 1));
    EXPECT_EQ(World().GetNumCharacters(), 64u);
}

TEST_F(PhysicsWorldTest, HoldersOutliveTheWorld) {
    Thing thing(Ball(0));
    CBulletPhysics::Release();
    EXPECT_EQ(thing.GetPhysicsObjectsCount(), 0u);
}

}  // namespace
