// What must hold for every class of objects. A new class adds its row to each table that it belongs to.
#include <ostream>
#include <string>
#include <tuple>
#include <vector>

#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/Objects/InteractiveObjects/Held/CJumpToMe.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "tests/game/objects/WorkshopGame.h"

namespace {

class AllObjects : public WorkshopGame {};
using Shop = WorkshopGame;

struct Look {
    bool operator==(const Look& other) const { return text == other.text && (place - other.place).Length() < 0.06f; }
    std::string text;
    NVec3 place{};
};
std::ostream& operator<<(std::ostream& out, const Look& look) {
    return out << look.text << " at " << look.place.x << " " << look.place.y << " " << look.place.z;
}

// What it shows, where, and whether it can be touched.
Look Appearance(const char* name) {
    const Shop::Thing& thing = Shop::Find(name);
    const std::string state = thing.GetIsVisible() ? thing.GetClumpCurrentStateName() : "hidden";
    return {state + (thing.GetPhysicsActive() && thing.GetPhysicsObjectsCount() > 0 ? ", solid" : ""),
            thing.GetNVecPos()};
}

// The same after he has run at it.
Look RunInto(const char* name) {
    const NVec3 place = Shop::Find(name).GetNVecPos();
    Shop::Place({place.x, 0, place.z - 1.5f});
    Shop::Walk(10);
    Shop::Frames(15);
    const Look look = Appearance(name);
    Shop::Place({0, 0, 0});
    Shop::Frames(15);
    return look;
}

Look Yields(const char* name) { return {RunInto(name).text.starts_with("Down") ? "yields" : "stays up"}; }

Look Offers(const char* name) {
    auto* user = Interaction::GetInteractionContext(&Shop::Hero());
    auto& object = Shop::Find<Interaction::CInteractiveObject>(name);
    std::string text = object.IsInteractive(user) ? "offers itself" : "used";
    if (object.GetIconState() == Interaction::CInteractIcon::sDisabled) text += ", no icon";
    if (object.GetMatrix()->up.y == 0) text += ", shrunk";
    if (!object.GetPhysicsActive()) text += ", no body";
    return {text, object.GetNVecPos()};
}

void PushBlock(const char* name, int frames) {
    Shop::Place(Shop::Find(name).GetNVecPos() - NVec3(0, 0, 1.5f));
    Shop::Walk(frames);
}

struct Remembered {
    const char* name;
    void (*change)();
    Look (*describe)(const char* name) = Appearance;
    bool forgets = false;  // its data doesn't ask for it
};
const Remembered kRemembered[] = {
    {"lever",
     [] {
         Shop::Place({3.5f, 0, 5}), Shop::Use(), Shop::Await("lever.pulled");
     },
     Offers},
    {"gate", [] { RWS::SendMsg("lever.pulled"); }},
    {"plate", [] { RWS::SendMsg("crank.turned"); }, Yields},
    {"egg",
     [] {
         Shop::Place({8, 0, 2});
     }},
    {"red",
     [] {
         Shop::Place({10, 0, 2});
     }},
    {"crate", [] { Shop::Hurt(Shop::Find("crate"), 2); }},
    {"fresh_crate", [] { Shop::Hurt(Shop::Find("fresh_crate"), 2); }, Appearance, true},
    {"plank", [] { RWS::SendMsg("plank.lower"); }},
    {"raft", [] { RWS::SendMsg("deck.down"); }},
    {"deck", [] {}},
    {"tap",
     [] {
         Shop::Place({-11.5f, 0, -14}), Shop::Walk(15), Shop::Await("tap.turned");
     },
     Offers},
    {"hoist", [] { RWS::SendMsg("devices.off"); }, Offers},
    {"horn", [] {}, Offers},
    {"spring", [] {}, Offers},
    {"high_block", [] { PushBlock("high_block", 30); }},
    {"block", [] { PushBlock("block", 140); }},
};

struct Holder {
    const char* name;
    void (*engage)();  // it holds him when this returns
    const char* end;   // the message by which it says that it is done
    int frames = 20;   // after which he is in the middle of it
};
const Holder kHolders[] = {
    {"lever",
     [] {
         Shop::Place({3.5f, 0, 5}), Shop::Use();
     },
     "lever.pulled"},
    {"crank",
     [] {
         Shop::Place({-4, 0, 14}), Shop::Use();
     },
     "crank.turned"},
    {"tap",
     [] {
         Shop::Place({-11.5f, 0, -14}), Shop::Walk(15);
     },
     "tap.turned"},
    {"hoist",
     [] {
         Shop::Place({20, 0, -13}), Shop::Use();
     },
     "swing.ended"},
    {"vine",
     [] {
         Shop::Place({20, 5, -18}), Shop::Use();
     },
     "swing.ended"},
    {"spring",
     [] {
         Shop::Place({-27, 0, -20}), Shop::Use();
     },
     "spring.landed"},
    {"leap",
     [] {
         Shop::Place({-18, 0, -10});
     },
     "frog.landed"},
    {"blink",
     [] {
         Shop::Place({-23, 0, -10});
     },
     "frog.landed", 0},
    {"horn",
     [] {
         Shop::Place({26, 0, -9}), Shop::Use();
     },
     "horn.blown"},
};

bool IsHeld() { return Shop::Hero().GetAIController()->IsInteracting() || Shop::Hero().IsSmartInteracting(); }

void DropOut() {
    RWS::SendMsg(Characters::PlayerDropOut, RWS::MsgWordFromInt(0));
    EXPECT_FALSE(Shop::Hero().IsUnderControl());
}
void DropIn() { RWS::SendMsg(Characters::PlayerDropIn, RWS::MsgWordFromInt(0)); }

struct Mishap {
    const char* what;
    void (*happen)();
    bool finishes;          // the work is done all the same
    bool atItsEnd = false;  // from within the last message
};
const Mishap kMishaps[] = {
    {"nothing", [] {}, true},
    {"dies", [] { Shop::Hurt(Shop::Hero(), 1000); }, false},
    {"drops out", DropOut, true},
    {"is saved", [] { RWS::SendMsg("FullSaveGame"); }, true},
    {"is saved at the end", [] { RWS::SendMsg("FullSaveGame"); }, true, true},
};

struct AtMessage : RWS::CEventHandler {
    AtMessage(const char* message, void (*action)()) : action(action) { ReplaceLinkedMsg(heard, message); }
    void HandleEvents(RWS::CMsg&) override { action(); }
    RWS::CEventId heard;
    void (*action)();
};

}  // namespace

TEST_F(AllObjects, WhatWasChangedIsTheSameOnComingBack) {
    std::vector<Look> fresh, changed;
    for (const Remembered& row : kRemembered) fresh.push_back(row.describe(row.name));
    for (const Remembered& row : kRemembered) row.change();
    Place({0, 0, 0});
    Frames(60);
    for (const Remembered& row : kRemembered) changed.push_back(row.describe(row.name));
    const int told = Heard("OnPickupItem") + Heard("lever.pulled");
    ComeBack();
    for (size_t i = 0; const Remembered& row : kRemembered) {
        const Look now = row.describe(row.name), &expected = row.forgets ? fresh[i] : changed[i];
        EXPECT_TRUE(changed[i] != fresh[i] && now == expected)
            << row.name << ": " << fresh[i] << ", then " << changed[i] << ", now " << now;
        ++i;
    }
    EXPECT_EQ(Heard("OnPickupItem") + Heard("lever.pulled"), told);

    // The block is locked; the one that it has woken is awake.
    EXPECT_EQ(RunInto("block"), changed.back());
    const Look sleeper = Appearance("sleeper");
    EXPECT_NE(RunInto("sleeper"), sleeper);
}

TEST_F(AllObjects, WhoeverIsHeldCanWalkAfterwards) {
    for (const Mishap& mishap : kMishaps) {
        for (const Holder& holder : kHolders) {
            SCOPED_TRACE(std::string(holder.name) + ": he " + mishap.what);
            const AtMessage end(mishap.atItsEnd ? holder.end : "", mishap.happen);
            const int before = Heard(holder.end);
            holder.engage();
            Frames(holder.frames);
            ASSERT_TRUE(IsHeld());
            if (!mishap.atItsEnd) mishap.happen();
            EXPECT_TRUE(Until([] { return !IsHeld(); }));
            const bool finished = Heard(holder.end) > before;
            DropIn();
            Until([] { return Hero().IsAlive() && Hero().IsUnderControl() && !Hero().IsDead(); });
            Until([] { return Hero().IsOnGround(); });
            Frames(20);
            Hero().SetUseCameraRelativeMovement(false);
            const NVec3 place = Hero().GetNVecPos();
            Stick(-kFullStick, -kFullStick / 2);
            Frames(20);
            Stick(0, 0);
            Until([] { return Hero().IsOnGround(); });
            const float walked = (Hero().GetNVecPos() - place).Length();
            EXPECT_TRUE(finished == mishap.finishes && walked > 1 && Hero().IsOnGround())
                << "finished: " << finished << ", walked " << walked << " in " << Hero().GetCurrentState();
        }
        Settings::DeleteSaveDataContainer(Settings::sc_containerDataTriggers, PersistantData::ESDG_Temp);
        ComeBack();
    }
}

// These two need no button, and he dies where they can reach him.
TEST_F(AllObjects, TheDyingAreNotTakenAgain) {
    Place({-11.5f, 0, -14});
    Stick(0, kFullStick);
    ASSERT_TRUE(Until(IsHeld));
    Stick(0, 0);
    Hurt(Hero(), 1000);
    Frames(5);
    EXPECT_FALSE(IsHeld());
    EXPECT_FALSE(Find<Interaction::CJumpToMe>("blink").OnInteract(Interaction::GetInteractionContext(&Hero())));
    EXPECT_TRUE(Offers("tap").text.starts_with("offers itself"));
}

// A few frames do: the wind's body comes back into the world when it begins to blow.
TEST_F(AllObjects, NothingAllocatesInEveryFrame) {
    constexpr unsigned kFrames = 30;
    RWS::SetMsgObserver(nullptr);
    Frames(450);  // the raft has gone round, and has met every shore
    const auto before = MemAllocationCount();
    Frames(kFrames);
    EXPECT_LT(MemAllocationCount() - before, kFrames / 2);
}

TEST_F(AllObjects, TheZoneMayEndWhileHeIsHeld) {
    for (const Holder& holder : kHolders) {
        holder.engage();
        ComeBack();
        Place({0, 0, 0});
        Walk(15);
        EXPECT_GT(Hero().GetNVecPos().z, 1) << holder.name;
    }
}

TEST_F(AllObjects, EachLivesWithoutAnyDataAndLeavesNothingBehind) {
    const auto census = [] {
        return std::tuple(RWS::GetMsgCounters().links, Physics::CBulletPhysics::GetInstance()->GetNumRigidBodies());
    };
    const auto before = census();
    for (const char* name : {"CDoor",
                             "CSwitch",
                             "CPressurePad",
                             "CTravellingPressurePad",
                             "CPickUp",
                             "CSmashableObject",
                             "CMovePathNode",
                             "CMovingPlatform",
                             "CMovingPressurePlatform",
                             "CPushObject",
                             "CCharacterTeleporter",
                             "CToTeleport",
                             "CCapstan",
                             "CSwingPoint",
                             "CSummonPoint",
                             "CJumpToMe",
                             "CUpThrustTeleport",
                             "CGust",
                             "CGlideFilter",
                             "CProjectileTarget",
                             "CProximityObject",
                             "CWaterFilter",
                             "CGrabber"}) {
        RWS::AssetTracker::CAssetList* list = CZoneManager::GetInstance()->GetActiveZone()->Spawn(name);
        ASSERT_TRUE(list) << name;
        Place({0, 0, 0});
        Use();
        Frames(15);
        delete list;
        // They all have the same identifier.
        Settings::DeleteSaveDataContainer(Settings::sc_containerDataTriggers, PersistantData::ESDG_Temp);
        EXPECT_EQ(census(), before) << name;
    }
}
