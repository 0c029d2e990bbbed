/*
 * Follows characters from the blow, fall or message that ends them to their removal or return.
 * Foes lie, fade and are deleted; heroes are hidden and come back on ground they had stood on. The
 * tests cause a death, run frames past the lying and fading times and compare the order of
 * messages, the place, the alpha and the session data. Others look at what hangs on a character
 * meanwhile: effects, item spawners, the camera and a zone that ends too soon.
 */
#include "game/AI/Manager.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Spawning/CItemSpawner.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "tests/game/combat/CombatGame.h"
#include "tests/game/navigation/Tiles.h"

using namespace Characters;

namespace {

class Deaths : public CombatGame {
protected:
    static constexpr RwV3d kSafe{9, 0, 0};  // near the floor's edge

    Deaths() {
        for (const char* message : {"Dies", "Gone", "MsgCharacterIsDead"}) Hear(message);
    }
    // It lies for 0.2 s and fades in 0.4 s.
    Packet Mortal(Type type) {
        return Figure("mortal", type, kSafe).Real(4, 0.2f).Real(5, 0.4f).Text(7, "Dies").Text(8, "Gone");
    }
    static void PushOff(Character& character) {
        // Past the floor's edge and a little below its top, so nothing holds him up.
        character.Respot(NVec3(13, -0.1f, 0), true);
        // Steps the physics alone until the ground contact is gone, without a full frame of the
        // game. Ten ticks at most, so the loop ends even if he stays up.
        for (int tick = 0; tick < 10 && character.IsOnGround(); ++tick) World().Update(kTick);
    }
    static int Alpha(const Character& character) {
        // Passing in full alpha gives the character's own share back on a scale to 255, for
        // example 127 for a half.
        return RpAtomicOverrideAlpha(character.GetClump()->atomics[0], 255);
    }

    // What the cameras hear in the next frame.
    StTrackingDetails Tracked() {
        // If no camera message comes, the defaults go back, with a null trackee.
        StTrackingDetails details;
        Hear("CamMsgAddToTrackingDetails");
        m_onMessage = [&](RWS::CMsg& msg) {
            if (msg == Camera::CamMsgAddToTrackingDetails) details = *static_cast<StTrackingDetails*>(msg.pData);
        };
        Frames();
        // The handler refers to the local details and must not outlive this call.
        m_onMessage = nullptr;
        return details;
    }
};

TEST_F(Deaths, EverybodyDiesOnceAndHeroesComeBackOnce) {
    enum Cause { kSword, kFall, kKillBox, kDestroySelf };
    enum Place { kGround, kAir, kWater };
    enum Role { kHero, kCompanion, kFoe };
    for (const Role role : {kHero, kCompanion, kFoe}) {
        for (const auto& [cause, place] : {std::pair{kSword, kGround},
                                           {kSword, kAir},
                                           {kSword, kWater},
                                           {kFall, kAir},
                                           {kKillBox, kAir},
                                           {kKillBox, kWater},
                                           {kDestroySelf, kGround}}) {
            if (role == kCompanion && cause == kSword) continue;  // enemies can't hurt him
            SCOPED_TRACE(testing::Message() << "role " << role << ", cause " << cause << ", place " << place);
            Character& killer = Add(Figure("killer", kBoss));
            // Weak, because a foe is deleted during the frames below and the loop has to notice
            // it.
            const RWS::WeakPtr<Character> mortal = &Settled(Mortal(role == kFoe ? kEnemy : kEarth));
            if (role == kHero) Hold(*mortal);
            if (place == kAir) PushOff(*mortal), Frames(3);
            if (place == kWater) mortal->DoSwimming(true, false);
            // Handed over by address and far more than the 10 hit points, so the box kills at
            // once.
            InflictDamage box{.damage = 1000};
            if (cause == kSword) mortal->ReceiveDamage({.damage = 10, .p_attacker = &killer});
            if (cause == kKillBox) Send(*mortal, "InflictDamageEvent", &box);
            if (cause == kDestroySelf) Send(*mortal, "Characters::DestroySelf");

            const auto isShown = [&] { return mortal && mortal->CClumpBehaviour::GetIsVisible(); };
            // Counts changes from hidden to shown. A hero who came back twice, or flickered, would
            // give more than 1.
            int returns = 0;
            // Starting at -45 gives the fall 175 frames instead of 130, as nothing has killed him
            // yet when the loop begins.
            for (int frame = cause == kFall ? -45 : 0; frame < 130 && mortal; ++frame) {  // he falls for long
                const bool away = !isShown();
                Frames();
                returns += away && isShown();
            }
            if (role == kFoe) {
                // The death is told twice, when the foe dies and when it has faded, with Gone
                // before the second.
                EXPECT_EQ(TakeLog(), "Dies MsgCharacterIsDead Gone MsgCharacterIsDead ");
                EXPECT_FALSE(mortal);
            } else {
                // A hero sends no Gone. The tail of the string is his state, IDLE, and one return.
                EXPECT_EQ(TakeLog() + StateName() + std::to_string(returns), "Dies MsgCharacterIsDead IDLE1");
                EXPECT_TRUE(Near(mortal->GetNVecPos(), kSafe) && mortal->IsOnGround() && Alpha(*mortal) == 255 &&
                            mortal->CClumpBehaviour::GetIsVisible() && mortal->GetCurrentHitPoints() == 10 &&
                            !mortal->IsDying() && !mortal->IsDead() && !mortal->IsSmartInteracting());
                // A jump proves that his controls and his body work again, which the flags above
                // cannot show.
                mortal->StartJump();
                Frames(8);
                EXPECT_GT(mortal->GetNVecPos().y, 1);
                Frames(20);
                EXPECT_TRUE(mortal->IsOnGround());
            }
            ClearStage();
        }
    }
}

TEST_F(Deaths, TheZoneMayEndAtAnyMomentOfADeath) {
    // One death comes before the counting, so whatever a first death leaves registered for good is
    // already in the numbers.
    Settled(Mortal(kEnemy));
    ClearStage();
    const RWS::MsgCounters before = RWS::GetMsgCounters();
    const uint32_t bodies = World().GetNumRigidBodies();
    PutFile("EnForest12", ZoneFile({Zone(), Ground()}));
    // The zone ends 0, 10, 20 and up to 50 frames after the deaths, so it meets them dying, lying,
    // fading and returning.
    for (int frames = 0; frames < 60; frames += 10) {
        for (Character* mortal : {&Hold(Add(Mortal(kEarth))), &Settled(Figure("foe").Real(4, 0.2f).Real(5, 0.4f))}) {
            Send(*mortal, "Characters::DestroySelf");
        }
        Frames(frames);
        // The remainder alternates, 0 leads to EnForest12 and 10 to EnForest11, so successive
        // rounds enter different zones.
        Enter(frames % 20 ? "EnForest11" : "EnForest12");
        Frames(2);
    }
    // The controller has links of its own and must go before the counts are compared.
    LetGo();
    EXPECT_EQ(RWS::GetMsgCounters().links, before.links);
    EXPECT_EQ(RWS::GetMsgCounters().registeredMsgs, before.registeredMsgs);
    EXPECT_TRUE(World().GetNumRigidBodies() == bodies && World().GetNumCharacters() == 0);
}

TEST_F(Deaths, WhoStruckAndWhoDiedAreNamedAlsoWhereABoxSharesTheMessage) {
    const RWS::CEventId hurt("Hurt", kHandlerFormat), dies("Dies", kHandlerFormat), gone("Gone", "RwReal*");
    Hear("Hurt");
    std::vector<const void*> named;
    m_onMessage = [&](RWS::CMsg& msg) {
        // Hurt carries the one who struck and Dies the one who died, so both go through the same
        // reader; Gone has a different format and its pointer is taken as it is.
        if (msg == hurt || msg == dies) named.push_back(GetCharacterInMsg(msg));
        if (msg == gone) named.push_back(msg.pData);
    };
    auto &hero = Hold(Settled(Figure("hero", kEarth, {3, 0, 0}))),
         &foe = Settled(Mortal(kEnemy).Section("CDamageReceiver").Text(4, "Hurt"));
    foe.ReceiveDamage({.damage = 1});  // by nobody
    foe.ReceiveDamage({.damage = 9, .p_attacker = &hero});
    // Kept now, because the foe is deleted in the frames below; the address is compared later and
    // not followed.
    const void* const dead = &foe;
    Frames(60);
    // In order: a blow by nobody, the hero's blow, the dead foe, and a Gone without data.
    EXPECT_EQ(named, (std::vector<const void*>{nullptr, &hero, dead, nullptr}));
}

TEST_F(Deaths, TheDeadLieThenFade) {
    auto &foe = Settled(Figure("foe")), &statue = Settled(Figure("statue", kEnemy, {3, 0, 0}).U32(3, 0));
    // Both start to die through the state machine, without damage and so without a killer.
    for (Character* mortal : {&foe, &statue}) mortal->GetStateMachine()->SetData("Destroy", true);
    Frames(30);
    EXPECT_EQ(Alpha(foe), 255);
    // Frame 77 is the middle of the fade and the end falls between 118 and 124. With a steady fade
    // the start is then between about 30 and 36, which fits the full alpha at 30.
    Frames(47);
    EXPECT_NEAR(Alpha(foe), 127, 4);
    Frames(41);
    EXPECT_EQ(TakeLog(), "");
    Frames(6);
    EXPECT_EQ(TakeLog(), "MsgCharacterIsDead ");
    // With field 3 at 0 the statue stays dead and fully visible, and its missing message is why
    // the log holds just one.
    EXPECT_TRUE(statue.IsState(PlayState_Dead) && Alpha(statue) == 255);
}

TEST_F(Deaths, AGlowFadesWithItsBearer) {
    RpClump* model = SkeletonClump("Constant@12");
    RpAtomic* atomic = RpAtomicCreate();
    RpAtomicSetFrame(atomic, RpClumpGetFrame(model));
    // The skeleton model brings nothing to draw, so its new atomic borrows the geometry of another
    // character.
    RpAtomicSetGeometry(atomic, Settled(Figure("lender")).GetClump()->atomics[0]->geometry);
    RpClumpAddAtomic(model, atomic);
    assets::StreamWriter bundle;
    AddResource("glow.rws", "rwID_RWS", bundle.Embed({}, "glow.dff", "rwID_CLUMP", Written(model)).WriteBundle());
    auto& foe = Settled(Mortal(kEnemy));
    foe.SetAlpha(0.5f);
    std::vector<int> alphas;
    Effects::SFXManager& effects = *Effects::SFXManager::Instance();
    // The effects are looked up by the address of the animation base, which need not equal that of
    // the whole character, hence the cast.
    effects.ForAllOf(static_cast<Animation::CAnimBehaviour*>(&foe), [&](Effects::SFX_instance* glow) {
        alphas.push_back(RpAtomicOverrideAlpha(effects.GetClump(glow)->atomics[0], 255));
    });
    // Half of 255 without the fraction. The list also shows that there is exactly one glow.
    EXPECT_EQ(alphas, std::vector{127});
}

TEST_F(Deaths, AHeroWhoDiesInAPitComesBackAboveIt) {
    RpMesh ground = Floor();
    // Ground four metres below the floor and past its edge, so the pit has a bottom on which he
    // could wrongly come back.
    Scene::AddSquare(ground, {15, -4, 0}, {0, 0, 5}, {5, 0, 0});
    PutFile("EnForest12", ZoneFile({Zone(), Ground()}, ground));
    Enter("EnForest12");
    auto& hero = Hold(Settled(Mortal(kEarth)));
    hero.SetMovementSpeed(1);
    hero.SetTurnDirection({1, 0, 0});
    while (hero.GetNVecPos().y > -1) Frames();
    hero.SetMovementSpeed(0);
    // Sent when he is already more than a metre down, so the spot of his death is no good for a
    // return.
    Send(hero, "Characters::DestroySelf");
    Frames(120);
    EXPECT_TRUE(hero.IsAlive() && hero.IsOnGround() && Near(hero.GetNVecPos(), {9.3f, 0, 0}, 0.8f))
        << hero.GetNVecPos().x << " " << hero.GetNVecPos().y;
}

// Beside the deck's cells only those of the cellar lie below him.
TEST_F(Deaths, AHeroComesBackInTheRoomThatHeFellFromAndFacesAsHeCame) {
    assets::NavigationWriter rooms;
    // The deck is a single small cell at floor height, and the cellar is a wide mesh four metres
    // below it.
    rooms.meshes = {Tiles("deck", 1, 1, {4, 0, -1}), Tiles("cellar", 10, 10, {-10, -4, -10})};
    const Data file = rooms.Write();
    AIHeader* world = AI::ReadAIWorld(std::span(file).subspan(12));
    AI::Manager::Instance()->SetAIData(world);
    auto& hero = Hold(Settled(Figure("mortal", kEarth, {2, 0, 0}).Real(4, 0.2f).Real(5, 0.4f)));
    hero.SetMovementSpeed(1);
    // First along x to 5, then along z to 5; the dot product measures the way made in the current
    // direction. The limit of 60 frames ends the walk if something stops him.
    for (const NVec3& way : {NVec3(1, 0, 0), NVec3(0, 0, 1)}) {
        hero.SetTurnDirection(way);
        for (int frame = 0; frame < 60 && hero.GetNVecPos().DotProduct(way) < 5; ++frame) Frames();
    }
    hero.SetMovementSpeed(0);
    Send(hero, "Characters::DestroySelf");
    Frames(60);
    // He returns to about (5, 0, 0), where he left the deck's cell, and faces along x as he did
    // there, not along z as he last walked.
    EXPECT_TRUE(hero.IsAlive() && Near(hero.GetNVecPos(), {5, 0, 0}, 0.5f) && Near(hero.GetAt(), {1, 0, 0}, 0.1f))
        << hero.GetNVecPos().x << " " << hero.GetNVecPos().y << " " << hero.GetNVecPos().z;
    // The manager must let go of the world before it is destroyed.
    AI::Manager::Instance()->ClearAIData();
    AI::DestroyAIWorld(world);
}

TEST_F(Deaths, TheCameraFollowsWhoIsHeldButNotIntoTheDeep) {
    auto& hero = Settled(Mortal(kEarth));
    EXPECT_EQ(Tracked().pTrackee, nullptr);
    Hold(hero);
    PushOff(hero);
    Frames(10);
    // Ten frames into the fall the camera still gets his real place and speed; after ten more it
    // gets the safe spot and stays above.
    const StTrackingDetails falling = Tracked();
    EXPECT_TRUE(falling.pTrackee == &hero && falling.flags == 7 && falling.pos.y < -0.5f && falling.vel.y < -3);
    Frames(10);
    EXPECT_TRUE(Near(Tracked().pos, kSafe));

    // Facing x, his right is (0, 0, -1). The teleport lasts until the next frame sets him down, so
    // its flags are read before that.
    hero.Teleport({0, 0, 5}, {1, 0, 0});
    EXPECT_TRUE(Near(hero.GetRight(), {0, 0, -1}) && hero.IsTeleporting() && hero.IsRespotCoolOffActive());
    Frames();  // it lands
    EXPECT_TRUE(Near(Tracked().pos, {0, 0, 5}) && !hero.IsTeleporting() && Near(hero.GetAt(), {1, 0, 0}));
    hero.SetTargettingTurn({0, 0, 1});
    Frames();
    EXPECT_TRUE(Near(hero.GetAt(), {0, 0, 1}));

    float faint = 0.5f;
    auto& other = Add(Figure("other", kSea));
    RWS::SendMsg(Camera::CameraAlphaUpdateStr, &faint);
    // The camera's alpha reaches the held hero alone, and letting go of him brings his full alpha
    // back.
    Frames();
    EXPECT_TRUE(Alpha(hero) == 127 && Alpha(other) == 255);
    LetGo();
    Frames();
    EXPECT_EQ(Alpha(hero), 255);
}

TEST_F(Deaths, GroundIsLookedForBesideAPlaceToo) {
    const auto& hero = Settled(Mortal(kEarth));
    NVec3 spot;
    const auto finds = [&](const NVec3& from) { return hero.FindSpotOnCollision(from, spot, int16_t{7}, 1); };
    // With a reach of 1 the floor is found from 0.8 above it but not from 1.2, as the last check
    // shows.
    EXPECT_TRUE(finds({9, 0.8f, 0}) && Near(spot, kSafe));
    // Nothing lies below x 11, yet the search finds the floor's edge 1.5 to the side; from 13 it
    // is too far.
    EXPECT_TRUE(finds({11, 0, 0}) && Near(spot, {9.5f, 0, 0}, 0.15f));
    EXPECT_FALSE(finds({13, 0, 0}) || finds({0, 1.2f, 0}));
}

TEST_F(Deaths, APlayerPaysForADeathAndTakesHisHealthFromHeroToHero) {
    const Packet most = Packet("CSettingsManager", {}).Section("CSettingsManager").I32(11, 20);
    m_settings.HandleAttributes(*RWS::CAttributePacket::Create(most.Write().Data(), ""));
    auto& hero = Hold(Settled(Mortal(kAir)));
    Session::PlayerData& player = PlayerData();
    player.score = 1005, player.superAttacks = 2, player.crystalShardsRed = 10, player.crystalShardsBlue = 30;
    Send(hero, "Characters::DestroySelf");
    // Set after the death began, so it has to be cleared again by the return and not just at the
    // death.
    player.hitCountMeter = 3;  // a last shot has hit
    Frames(60);
    EXPECT_EQ(player.hitCountMeter, 0);
    // Nine tenths of 1005 are 904.5, and 904 is kept.
    EXPECT_TRUE(player.score == 904 && player.superAttacks == 0 && player.characterType == Session::ctThrennOfAir);
    // Half of the shards are lost, 5 and 15. These 20 are spread over the full circle, and 360 by
    // 20 is 18 degrees apiece.
    EXPECT_TRUE(player.crystalShardsRed == 5 && player.crystalShardsBlue == 15 && hero.GetItemsThrowAngle() == 18);
    player.crystalShardsBlue = 0, player.crystalShardsRed = 3;
    // Called directly it throws whatever is left: three shards, 120 degrees apart.
    hero.ThrowCollectedObjects({});
    EXPECT_TRUE(player.GetTotalShards() == 0 && hero.GetItemsThrowAngle() == 120);

    // Taking over a hero brings the player's health and counter along. A health of 0 counts as a
    // fresh start, with 10 points and an empty counter.
    for (const auto& [health, points, counter] : {std::tuple{4, 4, 6.0f}, {0, 10, 0.0f}}) {
        player.health = health, player.hitCountMeter = 6;
        hero.SetPlayerController(&*m_player);
        EXPECT_TRUE(hero.GetCurrentHitPoints() == points && hero.GetHitCounter() == counter && player.maxHealth == 10);
    }
}

TEST_F(Deaths, ItemSpawnersGetAPlaceOrOneForEachBoneAndMayGoFirst) {
    static const RWS::CAttributePacket kNone;
    struct Spawner : Spawning::CItemSpawner {
        explicit Spawner(bool special) : CItemSpawner(kNone) { mUseSpecialSpawn = special, mCriticalItem = true; }
        void HandleEvents(RWS::CMsg& msg) override {
            const auto& items = *static_cast<Spawning::SSpawnedItems*>(msg.pData);
            // Copied during the message, so the checks do not depend on how long the sender keeps
            // its arrays.
            places.assign(items.m_positions, items.m_positions + items.m_numItems);
            direction = items.m_velocities[0], ofHand = items.m_velocities[items.m_numItems - 1];
        }
        std::vector<NVec3> places;
        NVec3 direction, ofHand;
    } plain(false), special(true);
    auto& foe = Settled(Mortal(kEnemy));
    for (Spawner* spawner : {&plain, &special}) foe.SpawnSpawnerItems(spawner, {1, 0, 0});
    // A plain spawner gets one place and a direction of length 1 that points clearly upward.
    EXPECT_TRUE(plain.places.size() == 1 && plain.direction.y > 0.57f &&
                std::fabs(plain.direction.Length() - 1) < 1e-5f);
    // The bones are laid out around the given point, not around the foe at x 9: the hand is 1.2 up
    // and 0.8 ahead of (1, 0, 0).
    EXPECT_TRUE(special.places.size() == kNumBones && Near(special.places[kHand], {1, 1.2f, 0.8f}));
    foe.JumpToState("STEP");
    // Spawning with no frame in between and after ten must give the same speed, so it cannot
    // depend on when the last call was.
    for (const int frames : {0, 10}) {  // two metres a second, for a hundredth of one
        Frames(frames);
        foe.SpawnSpawnerItems(&special, {1, 0, 0});
        EXPECT_NEAR(special.ofHand.z, -0.02f, 1e-4f);
        EXPECT_TRUE(Near(special.places[kHand], {1, 1.2f, 0.8f}));
    }
    {
        Spawner brief(false);
        // Cast to the base before it becomes an untyped pointer, since the receiver can only turn
        // it back into the type it was stored as.
        RWS::SendMsgToEventHandler(Spawning::ItemSpawnerRef, static_cast<Spawning::CItemSpawner*>(&brief), &foe);
    }
    // The registered spawner is already destroyed, so the foe must have dropped it by now.
    foe.SpawnItemsWithRegisteredSpawners();
}

TEST_F(Deaths, ALimbTurnsToItsTargetWhateverTheSize) {
    for (const float size : {1.0f, 2.0f}) {
        // The size goes to the three axes alike; the forearm is then 0.4 times the size long, and
        // dividing by that gives a direction of length 1.
        auto& foe = Settled(Figure("foe", kEnemy, {1, 0, 0}).Real(47, size).Real(48, size).Real(49, size));
        RwMatrix arm, hand;
        // Read once, because the limb turns about this joint and its place stays the same.
        foe.GetBoneMatrixWorld(kTags[kArm], arm);
        const auto forearm = [&](const NVec3& aside, float weight) {
            foe.OrientLimbTowardPos(kTags[kArm], kTags[kHand], aside + NVec3(arm.pos), weight);
            foe.GetBoneMatrixWorld(kTags[kHand], hand);
            return (NVec3(hand.pos) - NVec3(arm.pos)) / (0.4f * size);
        };
        // A target in the joint itself has no direction, and the forearm keeps pointing along z.
        EXPECT_TRUE(Near(forearm({}, 1), {0, 0, 1}) && Near(forearm({0, 0, 3}, 1), {0, 0, 1})) << size;
        // Half the weight turns half the way: 45 degrees between z and x, which is 0.707 on both.
        EXPECT_TRUE(Near(forearm({5, 0, 0}, 0.5f), {0.707f, 0, 0.707f}) && Near(forearm({0, 5, 0}, 1), {0, 1, 0}))
            << size;
        ClearStage();
    }
}

}  // namespace
