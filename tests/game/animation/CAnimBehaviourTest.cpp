#include "game/Objects/Animation/Entities/CAnimationLODSettings.h"
#include "game/Objects/Animation/Morphs/CDMorphAnimSupport.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Effects/Instances/CHitEffectManager.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/IGC/IGCInfo.h"
#include "platform/rw/pipe/RxAtomicPose.h"
#include "tests/game/CharacterGame.h"
#include "tests/game/DamagedFiles.h"

using namespace Animation;

namespace {

class Clips : public CharacterGame {
protected:
    RWS::CResource* Load(const std::string& name, const char* type, const Data& data) {
        const RWS::StreamPtr stream = RWS::OpenBytes(data);
        return RWS::CResourceManager::Load(name.c_str(), type, stream.get(), static_cast<uint32_t>(data.size()),
                                           assets::NameGUID(name));
    }
    E_AddAnimReturnID List(const std::string& name) {
        return gAnimManager.AddAnimation(&Load(name, "rwID_HANIMANIMATION", m_clip)->GetId(), nullptr, nullptr);
    }
    static void Unload(const char* name) {
        RWS::CResourceManager::DumpResource(RWS::CResourceManager::FindByName(name), true);
    }

    // An entity of that class in a stream of its own, which brings these clips.
    RWS::AssetTracker::CAssetList* Bring(const char* className, std::initializer_list<const char*> clips) {
        assets::StreamWriter stream;
        Packet entity(className, assets::NameGUID(*clips.begin()));
        for (const char* clip : clips) {
            stream.Embed(assets::NameGUID(clip), clip, "rwID_HANIMANIMATION", Moving(1, {4, 0, 0}));
            entity.Attach(assets::NameGUID(clip));
        }
        stream.Create(entity.Attach(assets::NameGUID("fighter.dff")));
        return LoadStream(*clips.begin(), stream.Write());
    }
    void Drop(RWS::AssetTracker::CAssetList* list) {
        list->DecRefCount();
        Destroy();
    }

    // The weight of the only target rises to 1 in a second.
    static Data Lifting() {
        const RpDMorphAnimation lifting{1, {{{0, 0}, {1, 1}}}};
        return assets::WriteObject([&](RwStream* stream) { return RpDMorphAnimationStreamWrite(&lifting, stream); });
    }
    static RpAtomic* Atomic(const Character& character) { return character.GetClump()->atomics[0]; }
    static RwV3d DrawnTip(const Character& character) {
        return RxAtomicGetPose(Atomic(character), Atomic(character)->geometry, 1)->vertices[2];
    }

    const Data m_clip = Moving(1, {});
};

TEST_F(Clips, KeepTheirPlacesAndFillTheHoles) {
    const std::string tooLong = std::string(40, 'x') + ".anm";
    EXPECT_TRUE(List("a.anm") == E_ANIM_ADD_OK && List("b_sUb.anm") == E_ANIM_ADD_OK);
    EXPECT_TRUE(List("c_sub.anm") == E_ANIM_IS_SUB_ANIM && List("a.anm") == E_ANIM_ALREADY_EXISTS);
    Unload("b_sUb.anm");
    EXPECT_EQ(gAnimManager.GetAnimationData(1), nullptr);
    List(tooLong);
    EXPECT_EQ(gAnimManager.FindAnimationID(tooLong.c_str()), 1u);
    EXPECT_EQ(gAnimManager.FindAnimationID("C_SUB.ANM"), 2u);
    EXPECT_EQ(gAnimManager.FindAnimationID("b_sUb.anm"), kNoAnim);

    for (uint32_t i = 3; i < CAnimationManager::mMaxAnimations; ++i) List(std::to_string(i));
    EXPECT_EQ(List("one too many"), E_ANIM_ADD_FAILED);
    EXPECT_STREQ(gAnimManager.GetAnimationName(512), "Anim not found!");
    gAnimManager.SetGlobalAnimCount(0);
    gAnimManager.FreeAnims();
}

TEST_F(Clips, AHoldersAreEverybodysAndStay) {
    gAnimManager.FreeAnims();
    auto* holder = Bring("CAnimationHolder", {"bow.anm", "wave_sub.anm"});
    auto& hero = Add(Figure("hero").Attach(assets::NameGUID("bow.anm")));
    EXPECT_TRUE(hero.GetAnimationID("wave_sub.anm") == 1 && hero.GetIGCAnimationID("bow") == kNoAnim);
    gAnimManager.FreeAnims();
    EXPECT_TRUE(hero.GetNumAnimations() == 2 && hero.GetAnimationID("step.anm") == kNoAnim);
    Drop(holder);
    gAnimManager.SetGlobalAnimCount(0);
}

TEST_F(Clips, AnEnemyBringsTheHeroOneThatHisGraphWaitsFor) {
    Play(State("CAUGHT", "Root Motion Extraction"), "caught.anm", true);
    auto* tooEarly = Bring("CEnemySpecificPlayerAnim", {"early.anm"});
    auto& hero = Settled(Figure("hero", kEarth));
    Hear("GetPlayer");
    m_onMessage = [&](RWS::CMsg& msg) { static_cast<Characters::sPlayerInfo*>(msg.pData)->pPlayer = &hero; };
    auto* enemy = Bring("CEnemySpecificPlayerAnim", {"caught.anm"});
    m_onMessage = nullptr;
    EXPECT_TRUE(hero.GetAnimationID("early.anm") == kNoAnim && hero.GetIGCAnimationID("caught") != kNoAnim);
    hero.JumpToState("CAUGHT");
    Frames(16);
    EXPECT_NEAR(hero.GetNVecPos().x, 2, 0.2f);

    Drop(enemy);
    Drop(tooEarly);
    EXPECT_EQ(hero.GetAnimationID("caught.anm"), kNoAnim);
    Frames(2);
    const float stopped = hero.GetNVecPos().x;
    Frames(15);
    EXPECT_NEAR(hero.GetNVecPos().x, stopped, 0.2f);
}

TEST_F(Clips, ForgetTheEffectsOfAResourceThatGoes) {
    List("a.anm");
    const RWSGUID leaving, staying;
    Effects::SFX_type dust{&leaving, {}}, spark{&staying, {}};
    auto& effects = gAnimManager.GetAnimationInfo(gAnimManager.FindAnimationID("a.anm"))->m_animSfxInfo;
    effects = OwnedPtr(new S_AnimSFXInfo{{&dust, &spark, &dust}, {1, 2, 3}});
    gAnimManager.SfxResourceHandleRemoved(&leaving);
    EXPECT_TRUE(effects->anim_sfx == std::vector{&spark} && effects->anim_flags == Data{2});
    gAnimManager.SfxResourceHandleRemoved(&staying);
    Unload("a.anm");
}

TEST_F(Clips, TheOwnPlayerBlendsFromAFrozenPose) {
    AddResource("side.anm", "rwID_HANIMANIMATION", Moving(1, {10, 0, 0}));
    auto& hero = Add(Figure("hero"));
    const uint32_t step = hero.GetAnimationID("step.anm"), side = hero.GetAnimationID("side.anm");
    EXPECT_FALSE(hero.SetAnim(kNoAnim, E_PlayOnce, false, false, false, false));
    hero.BlendToAnim(step, 0.016f, E_PlayForever, false, false, false, false);
    EXPECT_FALSE(hero.GetBlending());
    hero.SkippingUpdate(0.5f);

    hero.BlendToAnim(side, 0.5f, E_PlayOnce, false, false, false, false);
    for (const RwV3d& expected : {RwV3d{0, 0, 1}, {5, 0, 0}, {7.5f, 0, 0}, {10, 0, 0}, {10, 0, 0}, {10, 0, 0}}) {
        hero.SkippingUpdate(0.25f);
        EXPECT_TRUE(NVec3(Shown(kMotion)) == expected) << Shown(kMotion).x << " for " << expected.x;
    }
    EXPECT_TRUE(hero.GetCurrentAnim() == side && hero.IsFinished() && hero.AnimReachedEnd());
}

TEST_F(Clips, TheOwnPlayerTakesTheRootsWayOutOfThePose) {
    AddResource("turn.anm", "rwID_HANIMANIMATION", Moving(1, {}, -90));
    auto& hero = Add(Figure("hero"));
    const uint32_t step = hero.GetAnimationID("step.anm");
    hero.SetAnim(step, E_PlayForever, true, false, false, false);
    hero.RemoveVENextFrame();
    for (const float way : {0.0f, 0.75f, 0.25f, 0.75f}) {  // the third from the beginning
        hero.SkippingUpdate(0.375f);
        EXPECT_TRUE(hero.CAnimBehaviour::GetCurrentVEDisplacement().z == way && Shown(kMotion).z == 0) << way;
    }
    EXPECT_EQ(hero.GetLoopCount(), 1u);

    hero.SetAnim(hero.GetAnimationID("turn.anm"), E_PlayOnce, false, false, false, true);
    hero.SkippingUpdate(0.5f);
    EXPECT_NEAR(hero.GetCurrentRERotation(), 315, 0.1f);

    hero.SetAnim(step, E_PlayOnce, false, false, false, false);
    hero.SetRemoveEndDisplacement(true);
    hero.SkippingUpdate(1.5f);
    EXPECT_TRUE(hero.GetNVecPos().z == 2 && Shown(kMotion).z == 0);
}

TEST_F(Clips, AClipMayGoWhileItPlays) {
    auto& hero = Settled(Figure("hero", kEarth));
    hero.AddZonalAnimation(&Load("visit.anm", "rwID_HANIMANIMATION", Moving(1, {1, 0, 0}))->GetId());
    hero.AddZonalAnimation(&Load("visit.Face.dma", "rwID_DMORPHANIMATION", Lifting())->GetId());
    IGCInfo visit{"visit"};
    RWS::SendMsg("IGCStart", &visit);
    Frames(10);
    Unload("visit.anm");
    Unload("visit.Face.dma");
    Frames(10);
    RWS::SendMsg("IGCSkip", &visit);
    EXPECT_NEAR(hero.GetNVecPos().x, 1 / 3.0f, 0.05f);
    EXPECT_FLOAT_EQ(DrawnTip(hero).y, 1.6f);
    hero.BlendToAnim(hero.GetAnimationID("step.anm"), 0.1f, E_PlayForever, false, true, false, false);
    Frames(15);
    EXPECT_NEAR(hero.GetNVecPos().z, 1, 0.05f);
}

TEST_F(Clips, MountsAndBoundsFollowTheBones) {
    for (const char* mount : {"Hand", "Missing", "Self"}) Hear(mount);
    std::vector<NVec3> places;
    m_onMessage = [&](RWS::CMsg& msg) { places.push_back(static_cast<s_Mount*>(msg.pData)->Matrix.pos); };
    Packet figure = Figure("hero", kEarth, {3, 0, 0});
    figure.Section("CAnimBehaviour").Text(1, "Hand").I32(2, kTags[kHand]).Text(3, "Missing").I32(4, 77);
    auto& hero = Settled(figure.Text(15, "Self").I32(16, -1));
    TakeLog();
    places.clear();
    Frames();
    ASSERT_EQ(TakeLog(), "Hand Self ");
    EXPECT_LT((places[0] - places[1]).SquareDistance({0, 1.2f, 0.8f}), 1e-6f);
    EXPECT_LT(places[1].SquareDistance({3, 0, 0}), 0.01f);

    hero.GetBoneMatrix(kHand)->pos.x = 20;
    hero.Update(kTick);
    const RwSphere& sphere = Atomic(hero)->boundingSphere;
    EXPECT_EQ(DrawnTip(hero).x, 20);
    EXPECT_LE((NVec3(DrawnTip(hero)) - NVec3(sphere.center)).Length(), sphere.radius);
    EXPECT_LT(sphere.radius, 12);
}

TEST_F(Clips, AFaceMorphsAloneAndComesBack) {
    AddResource("wink.FACE.dma", "rwID_DMORPHANIMATION", Lifting());
    auto &twin = Add(Figure("twin", kEarth, {3, 0, 0})), &hero = Settled(Figure("hero", kEarth));
    IGCInfo wink{"Wink"};
    Send(hero, "IGCStart", &wink);
    Frames(16);  // the first one only starts it
    EXPECT_NEAR(DrawnTip(hero).y, 2.1f, 1e-3f);
    EXPECT_FLOAT_EQ(DrawnTip(twin).y, 1.6f);
    Frames(17);
    EXPECT_FLOAT_EQ(DrawnTip(hero).y, 1.6f);
    EXPECT_EQ(Atomic(hero)->geometry->mesh.vertices[2].y, 1.6f);
}

TEST_F(Clips, MorphsAreChosenByName) {
    auto& hero = Settled(Figure("hero", kEarth));
    CDMorphAnimSupport morphs(hero.GetClump());
    const auto add = [&](const std::string& name) {
        return morphs.AddAnimation(&Load(name, "rwID_DMORPHANIMATION", Lifting())->GetId());
    };
    EXPECT_TRUE(add("a.Face.dma") && !add("A.face.dma") && add("b.dma") && add("c.Ropes.dma"));
    for (const char* name : {"b.dma", "c.Ropes.dma"}) {
        EXPECT_TRUE(morphs.StartAnimation(name) && morphs.GetState() == E_DMState_Stopped) << name;
    }
    for (int i = 3; i <= 10; ++i) EXPECT_EQ(add(std::to_string(i) + ".Face.dma"), i < 10);

    morphs.SetClump(nullptr);
    EXPECT_TRUE(morphs.StartAnimation("a.Face.dma") && morphs.GetState() == E_DMState_Stopped);
    morphs.SetClump(hero.GetClump());
    morphs.LinkDMorphToAnim(0, 7);
    morphs.SetPlayMode(E_DMPMode_Loop);
    EXPECT_TRUE(morphs.SetAnimationByAnimIndex(7) && !morphs.SetAnimationByAnimIndex(8));
    morphs.Start();
    for (int tick = 0; tick < 3; ++tick) morphs.Update(0.75f);
    EXPECT_FLOAT_EQ(DrawnTip(hero).y, 2.1f);
    morphs.SetAnimation("3.Face.dma");
    EXPECT_FLOAT_EQ(DrawnTip(hero).y, 1.6f);
}

TEST_F(Clips, MorphTargetsMustFitTheirMesh) {
    RpGeometry* geometry = RpGeometryCreate(3, 0, rpGEOMETRYPRELIT);
    geometry->mesh.prelights[1].red = 250;
    RpDMorphTarget target;
    target.rle = {1, 0x81};
    target.preLightColors = {{10, 0, 0, 0}};
    RpDMorphTargetApply(target, geometry->mesh, 0, 1);
    EXPECT_EQ(geometry->mesh.prelights[1].red, 4);
    RpDMorphTargetApply(target, geometry->mesh, 1, 0);
    EXPECT_EQ(geometry->mesh.prelights[1].red, 250);
    for (const auto& [code, fits] : {std::pair{Data{2, 0x81}, true}, {{3, 0x81}, false}, {{0x82}, false}}) {
        target.rle = code;
        EXPECT_EQ(RpDMorphGeometryAddDMorphTarget(geometry, target), fits);
    }
    RpGeometryDestroy(geometry);

    RpAtomic* atomic = Atomic(Add(Figure("hero")));
    std::mt19937 random(1);
    for (uint32_t round = GetFuzzRounds(300); round > 0; --round) {
        Data file = Lifting();
        Damage(file, 12, random, [](uint8_t* word, uint32_t value) { std::memcpy(word, &value, 4); });
        RWS::CResource* resource = Load("damaged", "rwID_DMORPHANIMATION", file);
        if (!resource) continue;
        RpDMorphAtomicSetAnimation(atomic, static_cast<RpDMorphAnimation*>(resource->GetData()));
        RpDMorphAtomicAddTime(atomic, 0.7f);
        Unload("damaged");
    }
}

TEST_F(Clips, FarOnesAreSkippedAsTheLevelSays) {
    Packet packet("CAnimationLODSettings", {});
    packet.Section("CAnimationLODSettings").Real(1, 60).Real(2, 30).Real(3, 120);
    const auto attributes = RWS::CAttributePacket::Create(packet.Write().Data(), "");
    CAnimationLODSettings settings(*attributes);
    EXPECT_TRUE(settings.GetLODSkips(8099) == 0 && settings.GetLODSkips(8100) == 2);
    settings.HandleAttributes(*attributes);
    EXPECT_TRUE(settings.GetLODSkips(899) == 0 && settings.GetLODSkips(900) == 1 && settings.GetLODSkips(3600) == 2);
    EXPECT_TRUE(!settings.InForceSkipUpdateDistance(14400) && settings.InForceSkipUpdateDistance(14401));
}

class ClipEffects : public CharacterGame {
protected:
    // With an animation it lasts a second, without one for ever.
    void AddEffect(const char* name, const char* attachText, bool ends = true) {
        assets::StreamWriter bundle;
        bundle.Embed({}, "effect.dff", "rwID_CLUMP", Written(SkeletonClump(attachText)));
        if (ends) bundle.Embed({}, "effect.anm", "rwID_HANIMANIMATION", Moving(1, {}));
        AddResource(name, "rwID_RWS", bundle.WriteBundle());
    }
    static Effects::SFXManager& Manager() { return *Effects::SFXManager::Instance(); }
    static std::vector<Effects::SFX_instance*> EffectsOf(const CAnimBehaviour& owner) {
        std::vector<Effects::SFX_instance*> found;
        Manager().ForAllOf(&owner, [&](Effects::SFX_instance* instance) { found.push_back(instance); });
        return found;
    }
    static NVec3 PlaceOf(const Effects::SFX_instance* effect) {
        return RwFrameGetLTM(RpClumpGetFrame(Manager().GetClump(effect)))->pos;
    }
};

TEST_F(ClipEffects, BeginOnceWithEachLoopAndSitOnTheirBone) {
    AddEffect("dust.rws", "stand@13;unknown@13");
    auto& hero = Add(Figure("hero", kEarth, {3, 0, 0}));
    Frames(10);
    ASSERT_EQ(Manager().GetNumInstances(), 1u);
    EXPECT_LT(PlaceOf(EffectsOf(hero)[0]).SquareDistance({3, 1.2f, 0.8f}), 0.01f);
    Frames(10);
    EXPECT_EQ(Manager().GetNumInstances(), 2u);
    Frames(15 * 20);  // more loops than its list has room
    EXPECT_EQ(Manager().GetNumInstances(), 2u);

    hero.DisconnectSFXSystem();
    EXPECT_TRUE(Manager().GetNumInstances() == 2 && EffectsOf(hero).empty());
    Frames(40);
    EXPECT_EQ(Manager().GetNumInstances(), 0u);

    const uint32_t stand = hero.GetAnimationID("stand.anm");
    EXPECT_EQ(hero.GetNumSFX(stand), 1u);
    const RWSGUID dust = assets::NameGUID("dust.rws");
    Manager().DumpResourceId(&dust);
    EXPECT_EQ(hero.GetNumSFX(stand), 0u);
}

TEST_F(ClipEffects, ThoseWithoutAnEndGoWithTheirClipOrTheirOwner) {
    AddEffect("glow.rws", "Constant@12;step@13@1", false);
    auto& hero = Settled(Figure("hero", kEarth));
    ASSERT_EQ(Manager().GetNumInstances(), 1u);
    EXPECT_NE(RpClumpGetWorld(Manager().GetClump(EffectsOf(hero)[0])), nullptr);
    for (const auto& [state, effects] : {std::pair{"STEP", 2u}, {"IDLE", 1u}, {"STEP", 2u}}) {
        hero.JumpToState(state);
        Frames(35);
        EXPECT_EQ(Manager().GetNumInstances(), effects) << state;
    }
    hero.RegisterForDelete();
    Frames();
    EXPECT_EQ(Manager().GetNumInstances(), 0u);
}

TEST_F(ClipEffects, OneAtTheRootFollowsASuddenTurnOnly) {
    AddEffect("ring.rws", "step@9997");
    auto& hero = Settled(Figure("hero", kEarth));
    hero.JumpToState("STEP");
    Frames(2);
    ASSERT_EQ(Manager().GetInstanceAttachType(EffectsOf(hero).at(0)), Effects::ATTACHTYPE_ROOT);
    const auto facing = [&] { return RwFrameGetLTM(RpClumpGetFrame(Manager().GetClump(EffectsOf(hero).at(0))))->at; };
    hero.SetTurnDirection({1, 0, 0});
    Frames(2);
    EXPECT_NEAR(facing().z, 1, 0.01f);
    hero.SetTargettingTurn({-1, 0, 0});
    Frames(2);
    EXPECT_NEAR(facing().x, -1, 0.01f);
}

TEST_F(ClipEffects, ATrailGoesWithItsResourcesEffectsAlsoInACutscene) {
    AddResource("intro.anm", "rwID_HANIMANIMATION", Moving(2, {}));
    AddEffect("Fire.rws", "Fire_trail@12~13;intro@12");
    auto& hero = Settled(Figure("hero", kEarth));
    const uint32_t intro = hero.GetAnimationID("intro.anm");
    ASSERT_EQ(hero.GetNumSFX(intro), 1u);
    EXPECT_EQ(Manager().GetTypeAttachType(hero.GetSFXType(0, intro)->m_child, 0), Effects::ATTACHTYPE_TRAIL);
    IGCInfo cutscene{"intro"};
    RWS::SendMsg("IGCStart", &cutscene);
    Frames(10);
    EXPECT_EQ(EffectsOf(hero).size(), 1u);
    hero.RegisterForDelete();
    Frames(90);
    EXPECT_EQ(Manager().GetNumInstances(), 0u);
}

TEST_F(ClipEffects, AHitStaysWhereItLandedAndKeepsItsName) {
    AddEffect("Clang.rws", "unused@9999");
    auto& hero = Settled(Figure("hero", kEarth));
    Packet hits("CHitEffectManager", {});
    CHitEffectManager manager;
    manager.HandleAttributes(
        *RWS::CAttributePacket::Create(hits.Attach(assets::NameGUID("Clang.rws")).Write().Data(), ""));
    const RwV3d place{1, 2, 3}, direction{0, 0, 1};
    hero.CreateHitEffect(&place, &direction, false, nullptr);
    EXPECT_EQ(Manager().GetNumInstances(), 0u);
    for (int hit = 0; hit < 20; ++hit) hero.CreateHitEffect(&place, &direction, false, hit ? nullptr : "Clang.rws");
    hero.SetMovementSpeed(1);
    Frames(10);
    ASSERT_EQ(Manager().GetNumInstances(), 16u);
    EXPECT_TRUE(PlaceOf(EffectsOf(hero)[0]) == NVec3(place));
}

}  // namespace
