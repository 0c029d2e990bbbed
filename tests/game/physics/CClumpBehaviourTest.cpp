/*
 * Checks how CClumpBehaviour and the plainer CSimpleClumpBehaviour choose, swap, hide, fade, scale
 * and measure the model of an entity. Resource names carry the state and the level of detail,
 * while numbered commands in the entity's packet set distances, passes and messages. A test embeds
 * its models first, since opening the entity looks them up by name, and then reads the outcome
 * from the clump, its atomics and the zone's world. Models get different widths where a test has
 * to tell which of them is drawn.
 */
#include "game/Objects/Clumps/CClumpBehaviour.h"

#include "game/Objects/Clumps/CSimpleClumpBehaviour.h"
#include "libs/Quorve/Graphics/bravelcommon.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpLODAtomic.h"
#include "tests/game/ClumpWorld.h"

using namespace ClumpBehaviour;

namespace {

// Reads results from the RenderWare objects themselves, so that the expectations don't depend on
// what the behaviour reports about itself.
class ClumpTest : public ClumpWorld {
protected:
    // How wide the first atomic is drawn.
    static float DrawnWidth(const RpClump* clump) {
        // The models are centred on their origin, so the x of this vertex is half the width: 1.5
        // for a model 3 wide.
        return RpLODAtomicGetCurrentGeometry(clump->atomics[0])->mesh.vertices[1].x * 2;
    }
    // One digit for each atomic, in the clump's order: "01" means that the first is hidden and the
    // second drawn.
    static std::string Visible(const RpClump* clump) {
        std::string visible;
        for (const RpAtomic* atomic : clump->atomics) visible += RpAtomicGetFlags(atomic) & rpATOMICRENDER ? '1' : '0';
        return visible;
    }
    // Follows the order in which atomics stand in the world, so a shadow added after its model
    // comes after it here too.
    static std::vector<int> Passes(const RpWorld* world) {
        std::vector<int> passes;
        for (const RpAtomic* atomic : world->atomics) passes.push_back(static_cast<int>(RwBravelAtomicGetPass(atomic)));
        return passes;
    }
};

// What follows @ or + names the state, without the level suffix; a plain name gives DefaultState.
// Level 2 of "broken" is listed before level 1, yet width 3 is expected, so the level comes from
// the name and not from the order of the list.
TEST_F(ClumpTest, ResourceNamesTellStates) {
    EmbedModel("rock.dff", {1, 1, 1});
    EmbedModel("rock@broken_lvl2.dff", {2, 1, 1});
    EmbedModel("rock@broken_lvl1.dff", {3, 1, 1});
    EmbedModel("rock+dust.dff", {4, 1, 1});
    RwMatrix place = At(5, 6, 7);
    auto* rock = Open<CClumpBehaviour>(
        Entity("CClumpBehaviour", {"rock@broken_lvl2.dff", "rock@broken_lvl1.dff", "rock+dust.dff", "rock.dff"})
            .Place(place));
    EXPECT_STREQ(rock->GetClumpCurrentStateName(), "DefaultState");
    EXPECT_FLOAT_EQ(DrawnWidth(rock->GetClump()), 1);
    const RpClump* whole = rock->GetClump();
    EXPECT_EQ(RpClumpGetWorld(whole), ZoneWorld());

    // An unknown state has to leave the present clump in place.
    rock->SetClumpState("shiny");
    EXPECT_EQ(rock->GetClump(), whole);
    rock->SetClumpState("broken");
    EXPECT_STREQ(rock->GetClumpCurrentStateName(), "broken");
    EXPECT_FLOAT_EQ(DrawnWidth(rock->GetClump()), 3);
    // A change of state swaps clumps: the old one leaves the world, the new one enters it and
    // takes over the entity's frame and position.
    EXPECT_EQ(RpClumpGetWorld(whole), nullptr);
    EXPECT_EQ(RpClumpGetWorld(rock->GetClump()), ZoneWorld());
    EXPECT_EQ(rock->GetFrame(), RpClumpGetFrame(rock->GetClump()));
    EXPECT_EQ(rock->GetNVecPos(), NVec3(5, 6, 7));
    rock->SetClumpState("dust");
    EXPECT_FLOAT_EQ(DrawnWidth(rock->GetClump()), 4);

    rock->SetIsVisible(false);
    rock->SetClumpState("broken");
    EXPECT_EQ(Visible(rock->GetClump()), "0") << "hidden in every state";
    // "dust" was the state shown when the entity was hidden. It is made visible while "broken" is
    // shown, so returning to "dust" has to apply the newer choice, not the flags it was left with.
    rock->SetIsVisible(true);
    rock->SetClumpState("dust");
    EXPECT_EQ(Visible(rock->GetClump()), "1");

    // Level data can send any message, and never with a payload.
    for (const char* name : {"GetPos", "GetClumpBehaviour"}) Send(name);
    RWS::SendMsgToEventHandler(RWS::iMsgRunningTick, nullptr, rock);
}

// Both classes must switch at 10 and 20, though the distances arrive as commands 1 and 2 in one
// and as 3 and 4 in the other.
TEST_F(ClumpTest, DistanceChoosesTheLevel) {
    EmbedModel("tree_lvl1.dff", {1, 1, 1});
    EmbedModel("tree_LVL2.dff", {2, 1, 1});
    EmbedModel("tree_lvl3.dff", {3, 1, 1});
    const std::initializer_list<const char*> levels{"tree_lvl1.dff", "tree_LVL2.dff", "tree_lvl3.dff"};
    // With limits 10 and 20, distance 11 gives the second level and 21 the third. The last level
    // has no far limit, hence 1000, and the final 0 checks that the way back to the first works
    // too.
    const struct { float distance, width; } cases[] = {{9, 1}, {11, 2}, {19, 2}, {21, 3}, {1000, 3}, {0, 1}};

    auto* tree = Open<CClumpBehaviour>(Entity("CClumpBehaviour", levels).Real(1, 10).Real(2, 20));
    for (const auto& [distance, width] : cases) {
        Tick(tree, distance);
        EXPECT_FLOAT_EQ(DrawnWidth(tree->GetClump()), width) << distance;
    }
    Close();

    for (int i = 1; i <= 3; ++i) {
        EmbedModel(std::data(levels)[i - 1], {static_cast<float>(i), 1, 1});
    }
    auto* simple = Open<CSimpleClumpBehaviour>(Entity("CSimpleClumpBehaviour", levels).Real(3, 10).Real(4, 20));
    // The level is chosen during the tick, so without this link the model would stay at one level
    // whatever the distance.
    EXPECT_TRUE(simple->IsLinked(RWS::iMsgRunningTick));
    for (const auto& [distance, width] : cases) {
        Tick(simple, distance);
        EXPECT_FLOAT_EQ(DrawnWidth(simple->GetClump()), width) << distance;
    }
}

TEST_F(ClumpTest, ShowsTheTestObjectWithoutAModelOfItsOwn) {
    assets::StreamWriter global;
    global.Embed(assets::NameGUID("t"), "TestObject.dff", "rwID_CLUMP", Model({9, 9, 9}));
    LoadStream("GameStream", global.Write(), true);
    EmbedModel("door@open.dff");
    auto* door = Open<CClumpBehaviour>(Entity("CClumpBehaviour", {"door@open.dff"}));
    ASSERT_TRUE(door->GetClump());
    EXPECT_FLOAT_EQ(DrawnWidth(door->GetClump()), 9);
    EXPECT_TRUE(door->HasClumpState("open"));
}

// No TestObject is loaded here, so the default state has no clump at all. Ticks, messages, scaling
// and a change of zone must all cope with that; most of these calls have no expectation beyond
// returning.
TEST_F(ClumpTest, BearsToHaveNoModelAtAll) {
    EmbedModel("door@open.dff");
    auto* door = Open<CClumpBehaviour>(
        Entity("CClumpBehaviour", {"door@open.dff"}).Place(At(1, 2, 3)).U32(0, 3).U32(8, 0).Text(10, "Hide"));
    EXPECT_EQ(door->GetClump(), nullptr);
    Tick(door);
    Send("Hide");
    RwV3d min, max;
    EXPECT_FALSE(door->GetClumpBounds(&min, &max));
    door->SetScale({2, 2, 2});
    door->ChangeZones();
    // The position has to survive without a clump, and the clump that "open" brings later must
    // appear at the same place.
    EXPECT_EQ(door->GetNVecPos(), NVec3(1, 2, 3));
    door->SetClumpState("open");
    ASSERT_TRUE(door->GetClump());
    EXPECT_EQ(RpClumpGetWorld(door->GetClump()), ZoneWorld());
    EXPECT_EQ(door->GetNVecPos(), NVec3(1, 2, 3));
    Close();
    auto* simple = Open<CSimpleClumpBehaviour>(Entity("CSimpleClumpBehaviour", {}).U32(0, 3).U32(10, 0));
    simple->SetIsVisible(false);
    Tick(simple);
}

// An animation may hide single atomics of a visible model. Hiding and showing the whole entity
// must bring back exactly the former pattern, not simply switch everything on.
TEST_F(ClumpTest, HidingKeepsWhatAnAnimationHid) {
    EmbedModel("fence.dff", {1, 1, 1}, 40);
    EmbedModel("fence@burnt.dff");
    auto* fence = Open<CClumpBehaviour>(
        Entity("CClumpBehaviour", {"fence.dff", "fence@burnt.dff"}).Text(9, "ShowFence").Text(10, "HideFence"));
    RpClump* clump = fence->GetClump();
    // Index 35 is beyond what one 32-bit mask could hold, so the memory of hidden atomics has to
    // reach further than that.
    for (int hidden : {2, 35}) Atomic::SetIsVisible(clump->atomics[hidden], false);
    const std::string before = Visible(clump);
    Send("HideFence");
    EXPECT_EQ(Visible(clump), std::string(40, '0'));
    EXPECT_FALSE(fence->GetIsVisible());
    Send("ShowFence");
    EXPECT_EQ(Visible(clump), before);

    // Shown while it was in another state.
    Send("HideFence");
    fence->SetClumpState("burnt");
    Send("ShowFence");
    fence->SetDefaultClumpState();
    EXPECT_EQ(Visible(clump), before);
}

// Command 7 only stores a choice of shadow and command 8 applies it, whatever its value; "not
// applied" therefore looks like "nothing". In "twice" the first 8 adds a shadow clump, which the
// second must take away again, leaving one atomic in pass 4.
TEST_F(ClumpTest, DataChoosesPassesAndShadows) {
    const struct {
        const char* what;
        std::initializer_list<std::pair<uint32_t, uint32_t>> commands;
        // Each number is a set of bits: 4 | 8 is a single atomic drawn in two passes, while {1, 8}
        // is two atomics with one pass each.
        std::vector<int> passes;  // of all that is in the world: the model, then its shadow
    } cases[] = {
        {"nothing", {}, {4 | 8}},
        {"no shadow", {{7, 3}, {8, 1}}, {1}},
        {"not applied", {{7, 3}}, {4 | 8}},
        {"a choice that doesn't exist", {{7, 9}, {8, 1}}, {4 | 8}},
        {"the coarsest level casts", {{7, 1}, {8, 0}}, {1, 8}},
        {"twice", {{8, 0}, {7, 2}, {8, 0}}, {4}},
        {"behind the shadows", {{0, 3}, {8, 0}}, {2}},
        {"no such pass", {{0, 2}}, {4 | 8}},
    };
    for (const auto& [what, commands, passes] : cases) {
        for (const char* className : {"CClumpBehaviour", "CSimpleClumpBehaviour"}) {
            const bool simple = std::string(className) == "CSimpleClumpBehaviour";
            if (simple && passes.front() == 2) continue;  // it has no such exception
            EmbedModel("ship_lvl1.dff");
            EmbedModel("ship_lvl2.dff");
            Packet ship = Entity(className, {"ship_lvl1.dff", "ship_lvl2.dff"});
            for (const auto& [command, value] : commands) {
                // From 7 on, the simple class numbers its commands two higher: 7 becomes 9 and 8
                // becomes 10. Command 0 is the same in both.
                ship.U32(simple && command >= 7 ? command + 2 : command, value);
            }
            Open<CBaseBehaviour>(ship);
            EXPECT_EQ(Passes(ZoneWorld()), passes) << what << ", " << className;
            Close();
        }
    }
}

// The shadow is a clump of its own in the world, so moving, hiding, removing and zone changes all
// have to be passed on to it.
TEST_F(ClumpTest, TheShadowFollowsItsModel) {
    EmbedModel("ship_lvl1.dff", {1, 1, 1}, 2);
    EmbedModel("ship_lvl2.dff", {1, 1, 1}, 2);
    auto* ship =
        Open<CClumpBehaviour>(Entity("CClumpBehaviour", {"ship_lvl1.dff", "ship_lvl2.dff"}).Place(At(1, 0, 0)));
    EXPECT_EQ(ZoneWorld()->clumps.size(), 1u);
    // Changed while it lives.
    const auto change = RWS::CAttributePacket::Create(Entity("CClumpBehaviour", {}).U32(8, 0).Write().Take(), "Test");
    ship->HandleAttributes(*change);
    ASSERT_EQ(ZoneWorld()->clumps.size(), 2u);
    // Clumps stand in the order in which they were added, so the second is the shadow. It has two
    // atomics, as its model has, and the last one is checked to see that the whole clump moves.
    const RpClump* shadow = ZoneWorld()->clumps[1];
    ship->SetPosition(NVec3(7, 0, 0));
    EXPECT_EQ(RwFrameGetLTM(RpAtomicGetFrame(shadow->atomics[1]))->pos.x, 7);
    ship->SetIsVisible(false);
    EXPECT_EQ(Visible(shadow), "00");
    ship->SetIsVisible(true);
    EXPECT_EQ(Visible(shadow), "11");
    ship->RemoveFromZone(ship->GetZone());
    EXPECT_TRUE(ZoneWorld()->clumps.empty());
    ship->ChangeZones();
    EXPECT_EQ(ZoneWorld()->clumps.size(), 2u);
}

TEST_F(ClumpTest, ScalesAndFades) {
    EmbedModel("ghost.dff", {2, 2, 2});
    auto* ghost = Open<CClumpBehaviour>(Entity("CClumpBehaviour", {"ghost.dff"}).Place(At(1, 0, 0)));
    ghost->SetScale({2, 2, 2});
    // The scale is absolute: setting 2 twice must give 2, not 4. Changing it later must not
    // disturb the position either.
    ghost->SetScale({2, 2, 2});
    EXPECT_EQ(ghost->GetMatrix()->up.y, 2);
    ghost->SetPosition(NVec3(10, 0, 0));
    ghost->SetScale({1, 1, 1});
    EXPECT_EQ(*ghost->GetPosition(), NVec3(10, 0, 0));

    const RpAtomic* atomic = ghost->GetClump()->atomics[0];
    ghost->SetAlpha(0.5f);
    Tick(ghost, 0, 0);
    // 0.5 * 255 is 127.5, which is cut to 127. The tick of no length applies the alpha without any
    // time passing.
    EXPECT_EQ(RpAtomicOverrideAlpha(atomic, 1), 127);
    // From 200 to 0 in 2 seconds is 100 a second, or 50 for each tick of half a second. The fifth
    // tick checks that the alpha stays at 0 once the time is up.
    ghost->SetAlphaBlending(200, 0, 2);
    const int alphas[] = {150, 100, 50, 0, 0};
    for (const int alpha : alphas) {
        Tick(ghost, 0, 0.5f);
        EXPECT_EQ(RpAtomicOverrideAlpha(atomic, 1), alpha);
    }
}

TEST_F(ClumpTest, AnswersWhereItIs) {
    EmbedModel("tower.dff", {2, 10, 4});
    RwMatrix place = At(100, 0, 0);
    // Doubles the height: the model's y reaches from -5 to 5, and in the world from -10 to 10.
    place.up.y = 2;
    auto* tower = Open<CClumpBehaviour>(Entity("CClumpBehaviour", {"tower.dff"}).Place(place));
    NVec3 position;
    Send("GetPos", &position);
    EXPECT_EQ(position, NVec3(100, 0, 0));
    CClumpBehaviour* found = nullptr;
    Send("GetClumpBehaviour", &found);
    EXPECT_EQ(found, tower);

    RwV3d min, max;
    EXPECT_TRUE(tower->GetClumpBoundsWorld(&min, &max));
    EXPECT_EQ(NVec3(min), NVec3(99, -10, -2));
    EXPECT_EQ(NVec3(max), NVec3(101, 10, 2));
    float result = 0;
    // The line is 20 long and meets the near side at x = 99 after 10, hence 0.5: the result is a
    // fraction of the line, not a length. The next two lines miss, one passing above the top at
    // 10, the other ending at 98.
    EXPECT_TRUE(tower->FindCollisionDistance(result, {89, 9, 0}, {109, 9, 0}));
    EXPECT_FLOAT_EQ(result, 0.5f);
    EXPECT_FALSE(tower->FindCollisionDistance(result, {89, 11, 0}, {109, 11, 0}));
    EXPECT_FALSE(tower->FindCollisionDistance(result, {89, 0, 0}, {98, 0, 0}));
    EXPECT_TRUE(tower->FindClumpRayTestY(result, {100.5f, 50, 1}));
    // 5 is the top in the model's own units; the doubled up axis puts it at 10 in the world.
    EXPECT_FLOAT_EQ(result, 5);
    EXPECT_FALSE(tower->FindClumpRayTestY(result, {101, 0, 0}));
}

// Constructing a behaviour prepares the materials of its model. The first entity keeps the
// resource loaded, and the short-lived ones name the same model, so their constructors work on
// this very material.
TEST_F(ClumpTest, MaterialsAreMadeReadyForTheirEffects) {
    EmbedModel("mirror.dff");
    auto* mirror = Open<CClumpBehaviour>(Entity("CClumpBehaviour", {"mirror.dff"}));
    RpMaterial* material = mirror->GetClump()->atomics[0]->geometry->materials[0];
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTENVMAP);
    RpMatFXMaterialSetEnvMapCoefficient(material, 0.25f);
    const auto packet = RWS::CAttributePacket::Create(Entity("CClumpBehaviour", {"mirror.dff"}).Write().Take(), "Test");
    { const CClumpBehaviour another(*packet); }
    // An environment map without a texture can't be drawn, so the effect is dropped. With a
    // texture it stays, and its coefficient goes from 0.25 to 1.
    EXPECT_EQ(RpMatFXMaterialGetEffects(material), rpMATFXEFFECTNULL);
    RwTexture* sky = RwTextureCreate(nullptr);
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTENVMAP);
    RpMatFXMaterialSetEnvMapTexture(material, sky);
    // Gives up only the test's own reference; the material holds another, which keeps the texture
    // alive.
    RwTextureDestroy(sky);
    RpMatFXMaterialSetEnvMapCoefficient(material, 0.25f);
    { const CSimpleClumpBehaviour another(*packet); }
    ASSERT_TRUE(RpMatFXMaterialGet(material));
    EXPECT_EQ(RpMatFXMaterialGet(material)->coefficient, 1);
    EXPECT_TRUE(RpMatFXMaterialGet(material)->frameBufferAlpha);

    RpMaterialSetMultiTexture(material, "refraction.mte");
    g_refractionPreCallBack = [](RpMaterial* self, auto...) { return self; };
    { const CClumpBehaviour another(*packet); }
    EXPECT_EQ(RpMaterialGetMultiTexture(material)->preCallBack, g_refractionPreCallBack);
    // The callback is global and would otherwise carry over into later tests.
    g_refractionPreCallBack = nullptr;
}

TEST(ClumpNames, TellTheLevelOfDetail) {
    // The number after "lvl" less one, in upper or lower case, kept within 0 to 5: LVL3 gives 2,
    // lvl0 gives 0, and lvl9 gives 5 instead of 8. A number too long for an integer ends at 5 as
    // well.
    const struct {
        const char* name;
        int level;
    } cases[] = {{"rock.dff", 0},      {"rock_lvl1.dff", 0}, {"rock_LVL3.dff", 2},           {"lvl6", 5}, {"lvl", 0},
                 {"rock_lvl0.dff", 0}, {"rock_lvl9.dff", 5}, {"lvl99999999999999999999", 5}, {nullptr, 0}};
    for (const auto& [name, level] : cases) EXPECT_EQ(GetLODNumber(name), level) << name;

    // The result fills at most 31 characters and the terminator. The same long name must come out
    // different each time, so the part that makes it unique has to survive the shortening.
    char first[32], second[32];
    CClumpBehaviour::ProcessClumpName("A_very_long_name_of_a_model_that_goes_on.dff", first);
    CClumpBehaviour::ProcessClumpName("A_very_long_name_of_a_model_that_goes_on.dff", second);
    EXPECT_STRNE(first, second);
    EXPECT_EQ(std::string(first).size(), 31u);
    CClumpBehaviour::ProcessClumpName(nullptr, first);
    EXPECT_EQ(std::string(first).substr(0, 9), "Unnamed #");
}

}  // namespace
