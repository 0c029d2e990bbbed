// The first level of the real disc, walked by a double.
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/SRayCastResult.h"
#include "game/System/Physics/eCollisionFilterGroup.h"
#include "tests/game/RealDiscGame.h"
#include "tests/game/Walker.h"

namespace {

class ForestWalk : public RealDiscGame {
protected:
    ForestWalk() {
        RWS::StartUp::BootZone("EnForest11");
        Frames(3);
        s_heard.clear();
        RWS::SetMsgObserver([](const RWS::CMsg&, const char* name) {
            const std::string_view text(name);
            if (text.starts_with("gate.") || text == "fight.begins" || text == "InflictDamageEvent")
                s_heard += std::string(" ") + name;
        });
    }
    ~ForestWalk() override { RWS::SetMsgObserver(nullptr); }

    static std::string ZoneName() { return CZoneManager::GetInstance()->GetActiveZone()->GetName(); }
    // What the script has said on the way. He stops where he finds himself in another zone.
    static std::string Walk(Walker& walker, std::initializer_list<NVec3> way) {
        const std::string zone = ZoneName();
        for (const NVec3& goal : way) {
            for (bool there = false; !there && ZoneName() == zone; Frames()) there = walker.StepTowards(goal, 0.25f);
        }
        return std::exchange(s_heard, {});
    }
    static bool GateIsShut() {
        Physics::SRayCastResult hit;
        return Physics::CBulletPhysics::GetInstance()->RayCast({0.5f, 3.2f, 40}, {0.5f, 3.2f, 43}, hit,
                                                               Physics::eCollisionFilterCharacter,
                                                               Physics::eCollisionFilterAll, true);
    }

    static inline std::string s_heard;
};

}  // namespace

TEST_F(ForestWalk, ThroughTheGateIntoTheSecondZoneAndBack) {
    const NVec3 beforeGate(0, 2.2f, 40), stage(0, 1, 63), wayOut(0, 1, 94);
    Walker walker;
    walker.m_activator.AddQueryTrigger(&ActivatorMessages::TOE_trigger);  // deep water asks for the kind of hero
    walker.SetPosition(beforeGate);
    EXPECT_TRUE(GateIsShut());
    RWS::SendMsg("gate.unlock");
    Frames(70);
    EXPECT_EQ(Walk(walker, {stage}), " gate.unlock gate.thud gate.unlocked gate.open gate.swung fight.begins");
    EXPECT_FALSE(GateIsShut());

    RWS::SendMsg("stage.won");
    Walk(walker, {wayOut});
    Frames(20);  // the curtain falls
    ASSERT_EQ(ZoneName(), "EnForest12");
    walker.SetPosition(3, 0, 1.6f);
    Frames(5);
    ASSERT_EQ(ZoneName(), "EnForest12") << "he arrives in front of the way back, not in it";
    Walk(walker, {{7.2f, 0, 3.5f}});
    ASSERT_EQ(ZoneName(), "EnForest12") << "the lights go down first";
    Frames(55);
    ASSERT_EQ(ZoneName(), "EnForest11");

    EXPECT_FALSE(GateIsShut());
    walker.SetPosition(beforeGate);
    EXPECT_EQ(Walk(walker, {stage}), "") << "the fight stays won";
    EXPECT_EQ(Walk(walker, {{30, -4, 40}}), " InflictDamageEvent") << "into the lake";
}
