// What each class of objects does when the real hero comes by.
#include <cmath>
#include <tuple>

#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Generic/CSmashableObject.h"
#include "game/Objects/Generic/FallBox.h"
#include "game/Objects/InteractiveObjects/CPickUp.h"
#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "game/Objects/InteractiveObjects/Moving/CPushObject.h"
#include "game/Objects/InteractiveObjects/ObjectEvents.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/TestEntity.h"
#include "tests/game/objects/WorkshopGame.h"

namespace {

class Objects : public WorkshopGame {
protected:
    static bool Shows(const char* name, std::string_view state) {
        return Find(name).GetClumpCurrentStateName() == state;
    }
    static NVec3 HeroOn(const char* name) { return Hero().GetNVecPos() - Find(name).GetNVecPos(); }
};

class MovingObjects : public Objects {};

// Writes down its hooks: Asked, During, Rejected, Stopped.
struct HookLog : Interaction::CInteractiveObject {
    using CInteractiveObject::CInteractiveObject;
    bool PassesFilter(uint32_t, Characters::E_CharacterFilterContext) const override { return passes; }
    bool OnInteract(Context*, const Physics::SHitInfo&) override { return log += 'A', admits; }
    void DuringInteraction(Context*, const Physics::SHitInfo&) override { log += 'D'; }
    void OnReject(Context*, const Physics::SHitInfo&) override { log += 'R'; }
    void OnInteractionStopped(Context*) override { log += 'S'; }

    std::string log;
    bool passes = true, admits = true;
};

}  // namespace

// "[" and "]" enclose a step, "*" is a contact point, "x" his death and "z" the zone's end.
TEST_F(Objects, ContactsBecomeHooks) {
    const struct {
        const char *script, *hooks;
        bool admits = true, passes = true;
    } cases[] = {
        {"[***][*][][]", "[ADDD][D][S][]"}, {"[*][][*]", "[AD][S][AD]"}, {"[**][*][]", "[AA][A][]", false},
        {"[**][]", "[RR][]", true, false},  {"[*]x[]", "[AD]S[]"},       {"[*][*]x[]", "[AD][D]S[]"},
        {"[*][x][]", "[AD][S][]"},          {"[*][]x", "[AD][S]"},       {"[*][*]zx", "[AD][D]S"},
    };
    const RWS::CAttributePacket packet;
    Physics::SHitInfo contact;
    contact.m_otherCollObject = Hero().GetPhysicsController();
    for (const auto& [script, hooks, admits, passes] : cases) {
        HookLog object(packet);
        object.admits = admits;
        object.passes = passes;
        for (const char step : std::string_view(script)) {
            if (step == '[') object.log += step, object.OnPrePhysicsStep();
            if (step == ']') object.OnAfterPhysicsStep(), object.log += step;
            if (step == '*') object.OnHit(contact);
            if (step == 'x') RWS::SendMsgToEventHandler(Characters::MsgCharacterIsDead, &Hero(), &object);
            if (step == 'z') RWS::SendMsgToEventHandler(ZoneMsg::ZoneDeactivate, &object);
        }
        EXPECT_EQ(object.log, hooks) << script;
    }
}

TEST_F(Objects, APlateTellsOnceForEachFullTravelAndWorksADoor) {
    const auto told = [] { return std::pair(Heard("plate.down"), Heard("plate.up")); };
    const auto isDrawn = [] { return RpAtomicGetFlags(Find("curtain").GetClump()->atomics.front()) & rpATOMICRENDER; };
    Hero().Teleport({-8, 0, 4}, {0, 0, 1});
    Frames();
    Hero().Teleport({-8, 0, 0}, {0, 0, 1});
    Frames(20);
    EXPECT_EQ(told(), std::pair(0, 0)) << "it turned back half-way";

    for (int round = 1; round <= 2; ++round) {
        Place({-8, 0, 4}, 2);  // whom no player leads
        Frames(8);
        EXPECT_TRUE(Shows("curtain", "Open") && isDrawn());
        Frames(30);
        EXPECT_TRUE(told() == std::pair(round, round - 1) && !isDrawn());
        EXPECT_FALSE(Find("curtain").GetPhysicsActive());
        round == 1 ? Place({-8, 0, 0}, 2) : void(RWS::SendMsg("crank.turned"));
        Frames(15);
        EXPECT_EQ(told(), std::pair(round, round));
        EXPECT_TRUE(Find("curtain").GetPhysicsActive() && Shows("curtain", "DefaultState"));
    }
}

TEST_F(Objects, OnlyPlayersCollectAndASavedGameKnowsItsEggs) {
    Place({8, 0, 2}, 2);
    EXPECT_EQ(Heard("OnPickupItem"), 0);
    Place({4, 0, 0}, 2);
    Place({8, 0, 2});
    EXPECT_TRUE(Heard("OnPickupItem") == 1 && Shows("egg", "used"));

    for (const bool finished : {false, true}) {
        Settings::DeleteSaveDataContainer(Settings::sc_containerDataTriggers, PersistantData::ESDG_Temp);
        Session::CSessionData::GetInstance()->GetSharedData()->finished = finished;
        ComeBack();
        EXPECT_EQ(Find("egg").GetIsVisible() && Shows("egg", "Collected"), finished);
        Place({8, 0, 2});
        EXPECT_EQ(Heard("OnPickupItem"), 1);
    }
}

TEST_F(Objects, AThrownPickUpPassesItsThrowerLiesStillAndDoesNotLast) {
    const auto drop = [](const RwV3d& velocity) {
        RWS::WeakPtr<Interaction::CPickUp> item;
        CZoneManager::GetInstance()->GetActiveZone()->Spawn(
            "CPickUp.GenericR", nullptr, nullptr, nullptr,
            [](RWS::CAttributeHandler* made, void* out) {
                *static_cast<decltype(item)*>(out) = dynamic_cast<Interaction::CPickUp*>(made);
            },
            &item);
        item->SetPosition(Hero().GetNVecPos() + NVec3(0, 0.5f, 0));
        item->Throw(velocity, &Hero());
        return item;
    };
    Place({29, 0, 0});
    const auto overboard = drop({3, 4, 0});
    Place({0, 0, 0});
    const auto taken = drop({0, 4, 3}), left = drop({3, 4, 0});
    Frames(60);
    EXPECT_LT((taken->GetNVecPos() - NVec3(0, 0, 2.7f)).Length(), 0.7f);
    EXPECT_GT(overboard->GetNVecPos().y, -0.1f) << "heroes would drown for it";
    EXPECT_LT(Hero().GetNVecPos().Length(), 0.01f);
    EXPECT_EQ(Heard("OnPickupItem"), 0);
    Walk(40);
    EXPECT_TRUE(Heard("OnPickupItem") == 1 && !taken && left);
    EXPECT_TRUE(Until([&] { return !left; }));
}

TEST_F(Objects, AHeroWhoDiesCanGatherHisShardsAgain) {
    Place({10, 0, 0});
    Walk(55);
    const auto shards = [] { return Hero().GetPlayerData()->GetTotalShards(); };
    ASSERT_EQ(shards(), 5u);
    Place({0, 0, -20});
    Hurt(Hero(), 1000);
    ASSERT_TRUE(Until([&] { return shards() == 0; }));
    Until([] { return Hero().IsAlive() && !Hero().IsDead(); });
    Frames(40);
    for (int step = 0; step < 72; ++step, Frames()) {  // in a spiral
        NVec3 way(0, 0, 1.5f + step / 20.0f);
        way.RotateAboutOriginInXZPlane(RWS::Utils::DegToRad(15.0f * step));
        Hero().Respot(NVec3(0, 0, -20) + way, true);
    }
    EXPECT_EQ(shards(), 5u);
}

TEST_F(Objects, PlayersBreakCratesInStagesByBlowsAndShots) {
    auto& crate = Find<CSmashableObject>("crate");
    crate.ReceiveDamage({.damage = 5, .p_attacker = &Hero(2)});
    EXPECT_EQ(crate.GetCurrentHitPoints(), 2) << "no player leads him";
    Place({14, 0, 2.9f});
    Use();
    EXPECT_TRUE(Until([] { return Shows("crate", "midbreaktrans1"); }));
    EXPECT_TRUE(Until([] { return Shows("crate", "midbroken1"); }));
    Place({14, 0, 0});
    Press(WPAD_BUTTON_Z);
    EXPECT_TRUE(Await("MsgObjectSmashed"));
    Walk(40);
    EXPECT_TRUE(Hero().GetNVecPos().z > 5 && Heard("MsgObjectSmashed") == 1);
}

TEST_F(Objects, WhatHasNoPiecesIsToldOfAgainOnComingBack) {
    const auto place = [] {
        assets::PacketWriter vase("CSmashableObject", assets::NameGUID("vase"));
        vase.Attach(assets::NameGUID("case.dff")).Section("CDamageReceiver").I32(0, 1);
        vase.Section("CSmashableObject").Text(9, "vase.broken").Flag(10, true);
        RWS::AssetTracker::CAssetList* list = LoadStream("Vase", assets::StreamWriter().Create(vase).Write());
        CZoneManager::GetInstance()->GetActiveZone()->AddSpawn(list);
        return dynamic_cast<Thing*>(list->FindEntity(assets::NameGUID("vase")));
    };
    Hurt(*place(), 1);
    EXPECT_EQ(Heard("vase.broken"), 1);
    ComeBack();
    place();
    EXPECT_EQ(Heard("vase.broken"), 2);
}

TEST_F(MovingObjects, APathIsWalkedToItsEndOrRoundAndRound) {
    auto &ferry = Find<CMovePathNode>("ferry1"), &raft = Find<CMovePathNode>("raft1");
    RwMatrix place, later;
    const float length = (Find<CMovePathNode>("ferry2").GetNVecPos() - ferry.GetNVecPos()).Length();
    for (const auto& [distance, z, beyond] : {std::tuple{-1.0f, 21.6f, false},
                                              {2.0f, 23.6f, false},
                                              {length, 26.4f, false},
                                              {length + 0.01f, 26.4f, true}}) {
        EXPECT_TRUE(ferry.GetPositionOnPath(distance, place) == beyond && std::abs(place.pos.z - z) < 1e-4f)
            << distance;
    }
    raft.GetPositionOnPath(20, place);
    const float round = raft.GetDistanceToNext() + 2 * raft.GetNextNode()->GetDistanceToNext();
    raft.GetPositionOnPath(20 + 1000 * round, later);
    EXPECT_LT(NVec3(place.pos).SquareDistance(later.pos), 1e-4f);

    // A ring without length.
    assets::StreamWriter stream;
    assets::PacketWriter knot("CMovePathNode", assets::NameGUID("knot"));
    stream.Create(knot.Place({.pos = {1, 2, 3}}).Section("CMovePathNode").Text(0, "knot").Text(1, "knot"));
    CZoneManager::GetInstance()->GetActiveZone()->AddSpawn(LoadStream("Knot", stream.Write()));
    EXPECT_FALSE(CMovePathNode::FindNode(UTILS::GetStringHash("knot"), "knot")->GetPositionOnPath(5, place));
    EXPECT_EQ(NVec3(place.pos), NVec3(1, 2, 3));
}

TEST_F(MovingObjects, PlatformsCarryWhoStandsOnThem) {
    Place(Find("raft").GetNVecPos() + NVec3(-0.3f, 0.3f, -0.3f));
    Frames(10);
    const NVec3 seat = HeroOn("raft");
    const float toDeckPlate = (Find("deck").GetNVecPos() - Find("raft").GetNVecPos()).Length();
    float drift = 0;
    for (int frame = 0; frame < 240; ++frame, Frames()) drift = std::max(drift, (HeroOn("raft") - seat).Length());
    EXPECT_LT(drift, 0.1f) << "round all corners, up and down";
    Stick(-kFullStick / 2, 0);
    Frames(8);
    EXPECT_GT(Hero().GetAt().x, 0.98f) << "he turns as on firm ground";
    EXPECT_NEAR(toDeckPlate, std::hypot(0.9f, 0.9f), 1e-3f);

    Place({22, 0.3f, 14});
    Frames(70);
    EXPECT_NEAR(Hero().GetNVecPos().y, 4, 0.03f);

    Interaction::GetMovingPlatformsInBBoxParams search{{{30, 5, 15}, {23, 0, 15}}, {}};
    RWS::SendMsg(Object::GetMovingPlatformsInBBox, &search);
    EXPECT_EQ(search.platforms, std::vector{&Find<Interaction::CMovingPlatform>("lift")});
}

TEST_F(MovingObjects, AFerryGoesWhileItIsRiddenAndDoesNotPullAJumperDown) {
    Place({10, 0, 21.6f});
    Frames(10);
    Jump();
    float height = 0, longestFall = 0;
    for (int frame = 0; frame < 30; ++frame, Frames()) {
        longestFall = std::max(longestFall, std::exchange(height, Hero().GetNVecPos().y) - Hero().GetNVecPos().y);
    }
    EXPECT_LT(longestFall, 0.35f);
    Frames(90);
    EXPECT_NEAR(Find("ferry").GetNVecPos().z, 26.4f, 0.01f);
    EXPECT_LT(HeroOn("ferry").Length(), 1.5f);
    Place({10, 0, 32});
    Frames(100);
    EXPECT_NEAR(Find("ferry").GetNVecPos().z, 21.6f, 0.01f);
}

TEST_F(MovingObjects, ABlockIsPushedWithItsRiderOntoItsMarkAndSinksThere) {
    Place({-16, 0, 13.5f});
    Walk(200);
    EXPECT_TRUE(Hero().IsPushingBlock());
    EXPECT_LT((Find("sleeper").GetNVecPos() - NVec3(-16, 0, 15)).Length(), 0.01f) << "it isn't active";

    Place({-15.3f, 0, 2.5f});
    Walk(8);
    EXPECT_FALSE(Hero().IsPushingBlock()) << "at its corner";

    Place({-16, 1.6f, 4}, 2);
    Place({-16, 0, 2.5f});
    Walk(60);
    EXPECT_GT(Find("block").GetNVecPos().z, 5.5f);
    EXPECT_LT((Hero(2).GetNVecPos() - Find("block").GetNVecPos() - NVec3(0, 1.5f, 0)).Length(), 0.15f);
    Walk(100);
    Frames(10);
    EXPECT_LT((Find("block").GetNVecPos() - NVec3(-16, -0.2f, 8.5f)).Length(), 0.01f);
    EXPECT_TRUE(Heard("block.home") == 1 && !Hero().IsPushingBlock());
    EXPECT_EQ(Interaction::FindPushObject("block"), &Find("block"));
    EXPECT_FALSE(Interaction::FindPushObject("Block") || Interaction::FindPushObject(nullptr));
}

TEST_F(MovingObjects, ABlockClosesTheCellsUnderItWarnsOfThoseAheadAndTakesAllBack) {
    auto& block = Find<Interaction::CPushObject>("block");
    const auto cellAt = [](const NVec3& place) {
        AILocation location;
        AI::GetPositionOnNavMesh(&location, place, 1);
        return location.p_navCell;
    };
    const auto closes = [blocker = static_cast<AI::cAIBlocker*>(&block)](const AINavCell* cell) {
        for (const AINavCellBlockerLink* link = cell->p_blockers; link; link = link->p_next) {
            if (link->p_blocker == blocker) return true;
        }
        return false;
    };
    const AINavCell *under = cellAt({-16, 0, 4.5f}), *ahead = cellAt({-16, 0, 6.5f});
    ASSERT_TRUE(under && ahead && block.GetNavMesh());
    EXPECT_TRUE(closes(under) && !(ahead->flags & AINavCell::kHazard));
    Place({-16, 0, 2.5f});
    Walk(25);
    EXPECT_TRUE(ahead->flags & AINavCell::kHazard);
    EXPECT_LT((NVec3(block.GetNavMesh()->mat.pos) - block.GetNVecPos()).Length(), 0.1f);
    block.RegisterForDelete();
    Frames(2);
    EXPECT_FALSE(closes(under) || (ahead->flags & AINavCell::kHazard) || Hero().IsPushingBlock());
}

TEST_F(MovingObjects, ABlockWhoseMiddleIsOverALedgeSlidesOffIt) {
    Place({-24, 1, 4});
    Stick(0, kFullStick);
    Until([] { return Find("high_block").GetNVecPos().z > 8.05f; });
    Stick(0, 0);
    Frames(60);
    const NVec3 place = Find("high_block").GetNVecPos();
    EXPECT_TRUE(std::abs(place.y) < 0.02f && place.z > 8.85f && place.z < 10.5f) << place.y << " " << place.z;
}

TEST_F(Objects, TeleportersTakeWhomABoxNamesOrThePlayersHero) {
    Place({16, 0, 16});
    EXPECT_LT((Hero().GetNVecPos() - NVec3(16, 0, 32)).Length(), 0.2f);
    RWS::SendMsg("wish.made");  // nobody
    RWS::SendMsg("home.wanted");
    EXPECT_LT((Hero().GetNVecPos() - NVec3(0, 0, -2)).Length(), 0.2f);

    Characters::SendMsgAbout(RWS::CEventId("wish.made"), &Hero());
    Frames(3);
    EXPECT_LT((Hero().GetNVecPos() - NVec3(16, 0, 32)).Length(), 0.2f);
    EXPECT_FALSE(Hero().IsTeleporting()) << "the view doesn't wait for him where he didn't arrive";
}

TEST_F(Objects, AFallBoxNoticesGroundBelowItsOwner) {
    for (const auto& [x, hits] : {std::pair{0.0f, true}, {60.0f, false}}) {
        Place({x, 10, 0});
        FallBox box(&Hero(), 0);
        box.Update(0);
        Frames();
        EXPECT_EQ(box.HasHit(), hits) << x;
    }
}
