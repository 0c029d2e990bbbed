/*
 * Checks what a blow does, from one call that takes hit points to fights that run over many
 * frames. The character tests set up a stage, name the messages they want with Hear, provoke
 * something, let frames pass and compare hit points, log and state machine data. Others feed the
 * capsule loader and the attack table with sound and damaged bytes. TakeLog also empties the log,
 * so its place among the calls decides which messages a check sees.
 */
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Combat/CAttacksTable.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Combat/CCombatSkeleton.h"
#include "game/Objects/Combat/cAttacksReader.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/misc/ByteOrder.h"
#include "platform/rw/world/RpAtomic.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/combat/CombatGame.h"

using namespace Characters;

namespace {

class Blows : public CombatGame {
protected:
    // Bit i: the character's i-th capsule is in the world.
    static unsigned ActiveCapsules(const Character& character) {
        unsigned mask = 0, bit = 1;
        for (uint32_t i = 0; const Physics::CPhysicsObject* body = character.GetPhysicsObject(i); ++i) {
            // Skipped before the shift, so other bodies take up no bit and the bits number the
            // combat capsules alone.
            if (body->GetCollisionFilter() != Physics::eCollisionFilterCombat) continue;
            if (body->IsActive()) mask |= bit;
            bit <<= 1;
        }
        return mask;
    }
    // A refused file comes back as a null pointer, which the test of damaged capsules takes as its
    // answer.
    static OwnedPtr<RWS::CResource> LoadCapsules(const Data& file) {
        const auto stream = RWS::OpenBytes(file);
        return OwnedPtr(RWS::CResourceManager::LoadUnmanaged("", "rwID_COMBATCOLLISION", stream.get(),
                                                             static_cast<uint32_t>(file.size()), {}));
    }
    static void Parse(CAttacksTable& table, std::string_view text) {
        // The vector ends with the last character and has no closing zero, so a reader that looks
        // for one leaves the buffer, where a memory checker can notice it.
        const std::vector<char> bare(text.begin(), text.end());  // nothing stands behind it
        cAttacksReader reader(&table);
        ParseCsv(reader, bare.data(), static_cast<uint32_t>(bare.size()));
    }
};

TEST_F(Blows, WhoTakesHowMuchFromWhom) {
    enum Held { kNobody, kAttacker, kVictim };
    // The blow is worth 4 in each row; taken is what ReceiveDamage returns and counter is what the
    // attacker has gathered. With kEarth against kEnemy, a held attacker takes off the full 4 and
    // gains 4, while with nobody held 0.6 arrives, which is 15 percent, and the counter gains the
    // same 0.6.
    const struct {
        Type attacker, victim;
        Held held;
        float taken, counter;
    } kCases[] = {
        {kEarth, kEnemy, kAttacker, 4, 4}, {kEarth, kEnemy, kNobody, 0.6f, 0.6f},
        {kEnemy, kEarth, kVictim, 4, 1},   {kEnemy, kEarth, kNobody, 0, 0},
        {kEnemy, kEnemy, kNobody, 0, 0},   {kFeatureEnemy, kEnemy, kNobody, 4, 5},
        {kEarth, kAir, kAttacker, 4, 0},   {kEarth, kAir, kVictim, 4, 0},
        {kEarth, kEarth, kAttacker, 0, 0}, {kSea, kBoss, kAttacker, 4, 4},
        {kBoss, kFriend, kNobody, 4, 1},
    };
    Hear("Hurt");
    for (const auto& [attackerType, victimType, held, taken, counter] : kCases) {
        // The attacker stands at x 3 and the victim at the origin, so a victim that turns to the
        // attacker ends up facing (1, 0, 0).
        auto &attacker = Add(Figure("attacker", attackerType, {3, 0, 0})),
             &victim = Add(Figure("victim", victimType).Text(9, "Hurt"));
        if (held != kNobody) Hold(held == kAttacker ? attacker : victim);
        // Drops what the setup has sent, so the log shows the blow alone.
        TakeLog();
        const float result = victim.ReceiveDamage({.damage = 4, .flinchType = eFlinch_Normal, .p_attacker = &attacker});
        // Just the kEnemy victims turn to their attacker, and only if the blow hurt; the others
        // keep facing along z.
        const bool hurt = taken > 0, turns = hurt && victimType == kEnemy;
        EXPECT_TRUE(std::fabs(result - taken) < 1e-5f && std::fabs(attacker.GetHitCounter() - counter) < 1e-5f &&
                    victim.GetStateMachine()->GetData("DoFlinch") == hurt && (TakeLog() == "Hurt ") == hurt)
            << attackerType << " strikes " << victimType << ", held " << held << ": " << result << ", counter "
            << attacker.GetHitCounter();
        // The turn takes place in the updates and not in ReceiveDamage, so frames must pass before
        // the direction is read.
        Frames(3);
        EXPECT_TRUE(Near(victim.GetForward(), turns ? NVec3(1, 0, 0) : NVec3(0, 0, 1)));
        ClearStage();
    }
}

TEST_F(Blows, TheHitCounterFillsUpAndASuperAttackSpendsIt) {
    auto &hero = Hold(Add(Figure("hero", kEarth, {3, 0, 0}))), &foe = Add(Figure("foe"));
    // Half a point short of the maximum of 10. The blow of 2 would make 11.5, but the meter stops
    // at 10 and the super attack becomes ready.
    hero.SetHitCounter(9.5f);
    EXPECT_FALSE(hero.GetSpecialAttackReady());
    foe.ReceiveDamage({.damage = 2, .p_attacker = &hero});
    EXPECT_TRUE(hero.GetSpecialAttackReady() && PlayerData().hitCountMeter == 10 && PlayerData().hitCountTimeout == 12);
    // Spending empties the character's counter and the copy in the session data together.
    hero.DoSuperAttack();
    EXPECT_TRUE(hero.GetHitCounter() == 0 && PlayerData().hitCountMeter == 0);
}

TEST_F(Blows, EachFlinchHasItsMessageAndItsRequest) {
    Packet figure = Figure("foe");
    figure.Section("CDamageReceiver").Text(4, "None").Text(5, "Flinch").Text(6, "Down").Text(7, "Fire");
    for (const char* message : {"None", "Flinch", "Down", "Fire"}) Hear(message);
    auto& foe = Settled(figure);
    std::string seen;
    // 1 flinches, 2 knocks down and 3 sets on fire; 0 and the unknown 77 send the plain message
    // and request nothing. No frame passes between the blows, so a request left over from the one
    // before would show as a second x.
    for (const uint32_t flinch : {1u, 2u, 0u, 77u, 1u, 3u}) {
        foe.ReceiveDamage({.damage = 1, .flinchType = eFlinchType(flinch)});
        seen += TakeLog();
        for (const char* request : {"DoFlinch", "DoKnockdown", "OnFire"}) seen += Graph().GetData(request) ? 'x' : '-';
    }
    EXPECT_EQ(seen, "Flinch x--Down -x-None ---None ---Flinch x--Fire --x");

    // A deflected blow returns 0 and raises its own request, and the hit points stay as they were.
    Graph().SetData("CanDeflect", true);
    EXPECT_TRUE(foe.ReceiveDamage({.damage = 1}) == 0 && Graph().GetData("DoDeflect"));
    Graph().SetData("CanDeflect", false);
    // Six blows of 1 have left 4 points. Half of 7.2 is 3.6, so 0.4 remains, and the getter shows
    // it as 1: a living character never reads as 0 here.
    foe.SetDamageModifier(0.5f);
    foe.ReceiveDamage({.damage = 7.2f});
    EXPECT_TRUE(foe.IsAlive() && foe.GetCurrentHitPoints() == 1);
    // The result is what was really taken: 30 halved would be 15, but 0.4 was left. The next blow
    // finds nothing more to take and returns 0.
    EXPECT_NEAR(foe.ReceiveDamage({.damage = 30}), 0.4f, 1e-5f);
    EXPECT_EQ(foe.ReceiveDamage({.damage = 30}), 0);
}

TEST_F(Blows, AreasHurtOnlyThoseInPlayAndMayComeLate) {
    // The wait before an area's damage lands is asked of the attacker, so the test sets it through
    // this one.
    struct Slow : BareCharacter {
        using BareCharacter::BareCharacter;
        float GetDamageDelay() const override { return delay; }
        float delay = 1 / 60.0f;
    } attacker(kBoss);
    auto& foe = Add(Figure("foe"));
    const auto attack = [&](float damage) {
        foe.HandleAttack({}, damage, nullptr, &attacker);
        return foe.GetCurrentHitPoints();
    };
    EXPECT_EQ(attack(1), 10);  // it has only just been made
    Frames(3);
    EXPECT_EQ(attack(1), 9);
    // Between the two teleport events the foe is out of play and the attack leaves it at 9.
    foe.HandleAnimEvent("teleportOUT", 0, 0, 0);
    EXPECT_EQ(attack(1), 9);
    foe.HandleAnimEvent("teleportIN", 0, 0, 0);
    attacker.delay = 0.19f;
    // The second attack replaces the one still waiting and starts the wait again. Nothing lands in
    // the five frames after it; the sixth takes 2, so 9 becomes 7 and the 5 is lost.
    attack(5), Frames(3), attack(2), Frames(5);
    EXPECT_EQ(foe.GetCurrentHitPoints(), 9);
    Frames();
    EXPECT_EQ(foe.GetCurrentHitPoints(), 7);
}

TEST_F(Blows, AnAttackHitsOnceAndTheLastOneKills) {
    Hear("OnEnemyKilled");
    auto& hero = Hold(Add(Figure("hero", kEarth)));
    // One stands as far behind the hero as the foe stands in front, to show that the strike has a
    // direction.
    auto &behind = Add(Figure("behind", kEnemy, {0, 0, -1.1f})), &foe = Settled(Figure("foe", kEnemy, kInReach));
    EXPECT_EQ(foe.GetCurrentHitPoints(), 10);
    hero.DoAttack();
    Frames(4);
    EXPECT_EQ(StateName(), "BeenHit1");
    EXPECT_TRUE(Near(foe.GetAt(), {0, 0, -1}));
    // Twenty frames in all see the blow through. The capsule meets the foe during several of them,
    // but the hit list lets it count once: 10 becomes 9.
    Frames(16);
    EXPECT_EQ(foe.GetCurrentHitPoints(), 9);
    EXPECT_EQ(ActiveCapsules(hero), 0u);

    foe.SetHitPoints(1);
    hero.DoAttack();
    Frames(4);
    // Forgetting who was hit lets the same blow meet the foe again after its last point is gone.
    // The kill must still be announced once.
    hero.GetCombatContext()->ClearHitList();
    Frames(2);
    EXPECT_EQ(TakeLog() + StateName(), "OnEnemyKilled Death");
    // Ten and ten: neither the one behind nor the hero was touched.
    EXPECT_EQ(behind.GetCurrentHitPoints() + hero.GetCurrentHitPoints(), 20);
}

TEST_F(Blows, TheFilterUsesUpAHitAndInvincibilityDoesNot) {
    auto &hero = Hold(Add(Figure("hero", kEarth))), &foe = Add(Figure("foe", kEnemy, {3, 0, 0}));
    auto& picky = Settled(Figure("picky", kEnemy, {-3, 0, 0}).Section("CCharacterFilter").U32(1, 1));
    Combat::CCharacterCombatContext attack;
    attack.SetParent(&hero);
    attack.SetDamage(1);
    attack.SetShoveSpeed(4);
    const auto hits = [&](Character& victim) { return attack.PerformAttack(&victim, {}, {}); };
    // An attack that has not been made active hits nobody.
    EXPECT_FALSE(hits(foe));
    attack.SetActive(true);
    // The filter spares the hit points but the victim still goes on the hit list: the first call
    // returns true, the second false, and 10 points remain.
    EXPECT_TRUE(hits(picky) && !hits(picky) && picky.GetCurrentHitPoints() == 10);
    // An invincible victim is not put on the list, so the same attack can hit it once the
    // protection ends.
    foe.SetInvincible(true);
    EXPECT_FALSE(hits(foe));
    foe.SetInvincible(false);
    EXPECT_TRUE(hits(foe) && foe.GetCurrentHitPoints() == 9);
    // Long enough for the shove to move the foe and to end, after which the physics must give back
    // control of it.
    Frames(40);
    EXPECT_GT(foe.GetNVecPos().z, 0.3f);  // shoved
    EXPECT_FALSE(foe.GetPhysicsController()->IsUnderFullPhysicsControl());

    // The attack of a shot outlives who threw it.
    ClearStage();
    // The hero went with the stage, but the attack still names him as its parent. Even when active
    // it finds no victim then.
    attack.SetActive(true);
    EXPECT_FALSE(hits(Add(Figure("later"))));
}

TEST_F(Blows, NoFistIsOutAfterWakingOrReturning) {
    // Fields 4 and 5 are the times for lying and fading; with both at 0 the dead do not linger,
    // and the hero's return falls well within the frames watched below.
    auto& foe = Add(Figure("foe").Real(4, 0).Real(5, 0));
    auto& hero = Hold(Settled(Figure("hero", kEarth, kInReach).Real(4, 0).Real(5, 0)));
    Strike(foe);
    EXPECT_EQ(hero.GetCurrentHitPoints(), 9);
    // A foe that is put to sleep and woken must come back with its capsule out of the world.
    foe.SkipUpdates(true);
    foe.SkipUpdates(false);
    EXPECT_EQ(ActiveCapsules(foe), 0u);

    hero.DoAttack();
    // Three frames into the blow the capsule is out, which is the moment at which the hero is made
    // to die.
    Frames(3);
    EXPECT_EQ(ActiveCapsules(hero), 1u);
    Send(hero, "Characters::DestroySelf");
    Frames(2);
    unsigned active = 0;
    // The masks of 50 frames are joined, so a capsule that is active in a single frame still fails
    // the check.
    for (int frame = 0; frame < 50; ++frame, Frames()) active |= ActiveCapsules(hero);
    EXPECT_TRUE(active == 0 && hero.GetCurrentHitPoints() == 10);
}

TEST_F(Blows, LandingOnAnEnemyPartsThemButStrikingFromTheAirDoesNot) {
    // At 0.1 the hero comes down on the foe, at 1.1 he lands just within arm's length of it.
    for (const float distance : {0.1f, kInReach.z}) {
        auto& foe = Settled(Figure("foe", kEnemy, {0, 0, distance}).Real(2, 3).Flag(34, true));
        auto& hero = Hold(Add(Figure("hero", kEarth, {0, 2, 0}).Real(2, 3)));
        // The blow starts two metres up, so it is under way during the fall.
        hero.DoAttack();
        bool flinched = false;
        for (int frame = 0; frame < 60; ++frame, Frames()) flinched |= foe.IsBeingHit();
        const bool onTop = distance < kInReach.z;
        // The foe is hit when he lands on top of it, and he is moved off the spot. From 1.1 away
        // the foe does not flinch and he lands exactly below his start.
        EXPECT_EQ(flinched, onTop);
        EXPECT_EQ(Near(hero.GetNVecPos(), {}), !onTop) << hero.GetNVecPos().z;
        EXPECT_LT(hero.GetNVecPos().y, 0.1f);
        ClearStage();
    }
}

TEST_F(Blows, CapsulesComeInSetsAndFollowTheirBones) {
    // Neighbours in the file with the same weapon number form a set. The numbers 1, 1, 2, 1
    // therefore give three sets, and the last capsule does not join the first two.
    const int arm = kTags[kArm], hand = kTags[kHand], hip = kTags[kHip];
    AddResource("more", "rwID_COMBATCOLLISION",
                Capsules({{hand, hand, 1, 0.1f, 0.2f},
                          {kTags[kMotion], hip, 1, 0.1f, 0, {1, 2, 3}},
                          {arm, hand, 2, 0.3f, 0.1f},
                          {555, 666, 1, 0.1f}}));
    auto& foe = Settled(Figure("foe", kEnemy, {2, 0, 0}));
    Combat::CCombatSkeleton& skeleton = *foe.GetCombatSkeleton();
    Combat::S_SimpleCapsule ends;
    // Fails when the set or the capsule does not exist, before the ends are looked at.
    const auto spans = [&](uint32_t set, uint32_t capsule, const NVec3& from, const NVec3& to) {
        return skeleton.GetSimpleCapsule(set, capsule, ends) && Near(ends.p1, from) && Near(ends.p2, to);
    };
    // The length beyond the bones is added at both ends. The hand is at z 0.8, so 0.2 beyond gives
    // 0.6 to 1.
    EXPECT_TRUE(spans(0, 0, {2, 1.2f, 0.6f}, {2, 1.2f, 1}));
    // From the arm at 0.4 to the hand at 0.8, with 0.1 beyond at either end: 0.3 to 0.9.
    EXPECT_TRUE(spans(1, 0, {2, 1.2f, 0.3f}, {2, 1.2f, 0.9f}) && ends.radius == 0.3f);
    // The bone numbers 555 and 666 are not in the skeleton, and the capsule falls back instead of
    // being dropped.
    EXPECT_TRUE(spans(2, 0, {2, 0, 0}, {2, 0.8f, 0}));  // the first two bones
    // There is no fourth set, and the second set has a single capsule.
    EXPECT_FALSE(skeleton.GetSimpleCapsule(3, 0, ends) || skeleton.GetSimpleCapsule(1, 1, ends));

    // Upright: its right is x, its up is -z.
    EXPECT_TRUE(Near(foe.GetPhysicsObject(1)->GetTransform().pos, {1, 3.4f, -2}));
    EXPECT_EQ(skeleton.GetBoneIdFromCapsule(foe.GetPhysicsObject(2)), kArm);
    // Bits follow the order in the file. Weapon 2 is the third capsule, 0b0100; weapon 1 has the
    // first, second and fourth, 0b1011. Disabling wins over whatever weapon is chosen.
    for (const auto& [weapons, enabled, active] : {std::tuple{2, true, 0b0100u}, {1, true, 0b1011u}, {3, false, 0u}}) {
        skeleton.SetActiveWeapon(weapons);
        skeleton.EnableCombatSkeleton(enabled);
        EXPECT_EQ(ActiveCapsules(foe), active);
    }
}

TEST_F(Blows, DamagedCapsulesAreRefusedOrHarmless) {
    const RwCombatCapsule fist{kTags[kArm], kTags[kHand], kRightFist, 0.25f};
    // One capsule that claims to be two would be read past its end, and a count of minus one makes
    // no sense; both are refused, as are a radius that is no number and one below zero.
    EXPECT_FALSE(LoadCapsules(Capsules({fist}, 1)) || LoadCapsules(Capsules({fist}, -2)));
    EXPECT_FALSE(LoadCapsules(Capsules({{0, 0, 1, NAN}})) || LoadCapsules(Capsules({{0, 0, 1, -1}})));
    Add(Figure("foe", kEnemy, kInReach));
    auto &hero = Settled(Figure("hero", kEarth)),
         &boneless = Add(Packet("CCharacterBehaviour", {}).Place({.pos = {5}}));
    // Counted while both characters stand ready, as the measure for what the rounds may leave
    // behind.
    const uint32_t bodies = World().GetNumRigidBodies();
    // Seeded by default, so the rounds damage the same bytes in each run and a failure can be
    // repeated.
    std::mt19937 random;
    for (uint32_t round = GetFuzzRounds(100); round > 0; --round) {
        Data file = Capsules({fist, fist, fist});
        Damage(file, 12, random, PutLE32);
        const OwnedPtr<RWS::CResource> capsules = LoadCapsules(file);
        // A refusal is a good outcome. Files that still load go to a character with bones and to
        // one without, and the strike then brings the odd capsules into use.
        if (!capsules) continue;
        for (Character* character : {&hero, &boneless}) character->AddCombatCollision(capsules.get(), "", "");
        hero.DoAttack();
        Frames(2);
    }
    // Giving a character new capsules must take its old bodies away; if it did not, the rounds
    // would have piled them up beyond the first count.
    hero.AddCombatCollision(LoadCapsules(Capsules({fist})).get(), "", "");
    EXPECT_LE(World().GetNumRigidBodies(), bodies);
}

TEST_F(Blows, TheTableReadsItsRows) {
    CAttacksTable table;
    // Rows count after a line that starts with DATA_BEGIN in capitals, so the lower-case marker
    // does not open the table and the marker's own line is no row. The last row has no line end
    // and must be read all the same.
    Parse(table,
          "Early,Red,9\r\ndata_begin\r\nStillEarly,Red,9\r\nDATA_BEGINS here,Red,9\r\n"
          "Twin,Red,1\r\n"
          "Wild,Green,2,5,Enemies,yes,0.5,Torus,tgtEnemy,3,4,no,surplus\r\n"
          ",Red,9,9\r\n"
          "Next,,3,,,,,Cube\r\n"
          "Lasting,Blue,,0,,,,,,2\r\n"
          "Twin,Blue,7");
    // Names are compared with their case, a row without a name is not kept, and an unknown, empty
    // or null name gives the Default class instead of null.
    for (const char* name :
         {"Early", "StillEarly", "DATA_BEGINS here", "twin", "", static_cast<const char*>(nullptr)}) {
        EXPECT_STREQ(table.GetAttackClass(name)->GetClassName(), "Default");
    }
    // Of two rows with one name the later wins, 7 over 1.
    EXPECT_EQ(table.GetAttackClass("Twin")->GetDamage(true), 7);

    CAttackClass &wild = *table.GetAttackClass("Wild"), &next = *table.GetAttackClass("Next");
    const Weapons::sRangeDamageArea_Info& ring = *wild.GetRangeDamage();
    EXPECT_TRUE(wild.GetDamageType() == dtGreen && wild.CanIgnite() && ring.m_attackClass == &wild);
    EXPECT_TRUE(ring.m_ZoneType == Weapons::RangeDamage_Torus && ring.m_Target == Weapons::RangeTarget_Enemy &&
                ring.m_LifeTime == 3 && ring.m_fRadius == 4 && !ring.m_Persistent && ring.m_knockdownChance == 0.5f &&
                ring.m_AttackFlags == Weapons::RangeAttack_KnockDown);
    // The last argument scales the fixed damage, 2 times 3 is 6, while the random part stays 5.
    EXPECT_NE(wild.StartAttack({1, 2, 3}, nullptr, 3), CAttackClass::kNoArea);
    EXPECT_TRUE(ring.m_DamageAmount == 6 && ring.m_RandomDamageAmount == 5 && ring.m_Pos.z == 3);

    // Next leaves its type and filter cells empty: the type is invalid, but the filter is still
    // dfEnemies.
    EXPECT_TRUE(next.GetDamageType() == dtInvalid && !next.CanIgnite() && next.GetRandomDamageFilter() == dfEnemies);
    // Two draws are added up, so one that happens to add nothing does not fail the check.
    EXPECT_GT(next.GetDamage(true) + next.GetDamage(true), 2 * next.GetDamage(false));
    // Cube is no known shape, so the class has no area to start.
    EXPECT_EQ(next.StartAttack({}, nullptr, 1), CAttackClass::kNoArea);

    // A row may stop early. Without a shape it still gets an area, without the last cell the area
    // is persistent, and without a chance it knocks nobody down.
    CAttackClass& lasting = *table.GetAttackClass("Lasting");
    EXPECT_NE(lasting.StartAttack({}, nullptr, 1), CAttackClass::kNoArea);
    EXPECT_TRUE(lasting.GetRangeDamage()->m_Persistent && lasting.GetRangeDamage()->m_AttackFlags == 0);
}

TEST_F(Blows, TheTableBearsAnyText) {
    CAttacksTable table;
    // Bare line feeds do not part lines, so no row is found and the name leads to the Default
    // class with damage 0.
    Parse(table, "DATA_BEGIN\nUnix,Red,1\n");
    // A name is cut at 255 characters; the row with 300 is found under its first 255.
    Parse(table, "DATA_BEGIN\r\n" + std::string(300, 'x') + ",Red,2\r");
    EXPECT_EQ(table.GetAttackClass("Unix")->GetDamage(false), 0);
    EXPECT_EQ(table.GetAttackClass(std::string(255, 'x').c_str())->GetDamage(false), 2);
    // Full, short, empty and bare rows stand side by side, so the damage strikes near each of
    // these cases.
    const std::string sound = "DATA_BEGIN\r\nA,Red,1,2,Enemies,1,1,Torus,All,1,1,1\r\nB,Red,1,2,,,,,,1\r\n,,\r\nC";
    std::mt19937 random;
    for (uint32_t round = GetFuzzRounds(500); round > 0; --round) {
        Data file(sound.begin(), sound.end());
        Damage(file, 8, random, PutLE32);
        // Nothing is compared here: the reader has to come back from any bytes without leaving
        // them.
        Parse(table, {reinterpret_cast<const char*>(file.data()), file.size()});
    }
}

TEST_F(Blows, TheTableDropsItsTextAndMayGoBeforeTheCharacters) {
    auto& foe = Add(Figure("foe"));
    const std::string text = "DATA_BEGIN\r\nClaw,Red,3\r\n";
    assets::StreamWriter stream;
    stream.Embed(assets::NameGUID("attacks"), "attacks.csv", "CSV", Data(text.begin(), text.end()));
    Packet table("CAttacksTable", assets::NameGUID("table"));
    // Of the attached names one does not exist and one is a model. The table must pass over both
    // and drop only the text that it has read.
    for (const char* name : {"missing", "fighter.dff", "attacks"}) table.Attach(assets::NameGUID(name));
    RWS::AssetTracker::CAssetList* list = LoadStream("Attacks", stream.Create(table).Write());
    EXPECT_TRUE(!RWS::CResourceManager::FindByName("attacks.csv") && RWS::CResourceManager::FindByName("fighter.dff"));
    CAttacksTable::FindAttackClass("Claw")->StartAttack({}, &foe, 1);
    EXPECT_EQ(foe.GetCurrentAttackClass()->GetDamage(false), 3);
    // Takes the table away while the foe still has an attack from it; the foe must then answer
    // with the Default class.
    list->DecRefCount();
    RWS::AssetTracker::Purge();
    EXPECT_EQ(CAttacksTable::GetInstance(), nullptr);
    EXPECT_STREQ(foe.GetCurrentAttackClass()->GetClassName(), "Default");
}

TEST_F(Blows, WhoBlocksTurnsToTheBlowAndWhoIsAwayIsOutOfReach) {
    auto& foe = Settled(Figure("foe"));
    // The blow comes from three metres up, but the foe turns level: its direction is (1, 0, 0)
    // with no part of the height.
    const NVec3 from(4, 3, 0);
    foe.SetBlockingHit(&from);
    Frames();
    EXPECT_TRUE(Graph().GetData("BeenHitGround") && Near(foe.GetForward(), {1, 0, 0}));
    // Out of play it keeps its 10 points, which also shows that the block cost none; back in play
    // the same attack takes one.
    for (const auto& [event, left] : {std::pair{"teleportOUT", 10}, {"teleportIN", 9}}) {
        foe.HandleAnimEvent(event, 0, 0, 0);
        foe.HandleAttack(from, 1, nullptr, nullptr);
        EXPECT_EQ(foe.GetCurrentHitPoints(), left) << event;
    }
}

TEST_F(Blows, AnimationsShakeTheCameraAndSwitchParts) {
    auto& foe = Settled(Figure("foe"));
    for (const char* message : {"CamMsgShakeCamera", "CamMsgStartTargetZoom", "CamMsgEndTargetZoom"}) Hear(message);
    Camera::CameraShakeParameters shake;
    m_onMessage = [&](RWS::CMsg& msg) { shake = *static_cast<Camera::CameraShakeParameters*>(msg.pData); };
    // A duration of -1 means practically without end: 3.1536e7 is 365 times 86400, the seconds in
    // a year.
    foe.HandleAnimEvent("CameraShake", -1, 2, 0);
    EXPECT_TRUE(shake.amplitude == 2 && shake.duration == 3.1536e7f && shake.frequency == 0.075f && !shake.useatten);
    // The handler reads the data of whatever it hears as shake parameters, so it must be gone
    // before the zoom messages come.
    m_onMessage = nullptr;
    // A share above zero starts the zoom and zero ends it.
    for (const float share : {0.5f, 0.0f}) foe.HandleAnimEvent("SetZoom", 1, share, 0);
    // In lower case this event is not recognized, and the log below shows a single shake.
    foe.HandleAnimEvent("camerashake", 1, 1, 1);
    EXPECT_EQ(TakeLog(), "CamMsgShakeCamera CamMsgStartTargetZoom CamMsgEndTargetZoom ");
    // The atomic events do work in lower case. A name that is missing after the dot changes
    // nothing, so the face stays hidden until the third event.
    for (const auto& [event, shown] :
         {std::pair{"atomicoff.face", false}, {"AtomicOn.", false}, {"AtomicOn.Face", true}}) {
        foe.HandleAnimEvent(event, 0, 0, 0);
        EXPECT_EQ((RpAtomicGetFlags(foe.GetClump()->atomics[0]) & rpATOMICRENDER) != 0, shown) << event;
    }
}

}  // namespace
