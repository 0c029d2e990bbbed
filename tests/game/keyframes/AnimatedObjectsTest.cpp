// Models that play what is attached to them, and the objects that the level drives by messages.
#include "game/Objects/Animation/Entities/CBasicAnimatedObject.h"
#include "game/Objects/Animation/Entities/CStateChangingObject.h"
#include "game/Objects/Effects/Trails/Trail.h"
#include "game/Objects/IGC/IGCInfo.h"
#include "game/Objects/SkyDome/CSkyDome.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/anim/RpHAnim.h"
#include "tests/game/ClumpWorld.h"
#include "tests/game/effects/TestParticles.h"
#include "tools/assets/motion/ClipWriter.h"
#include "tools/assets/motion/EffectWriter.h"

namespace {

using Animation::CBasicAnimatedObject;

// Each model has one bone, which its clip moves along x by a metre a second. Ticks are a quarter of a second.
class AnimatedObjects : public ClumpWorld {
protected:
    struct Listener : RWS::CEventHandler {
        explicit Listener(const char* name) { ReplaceLinkedMsg(id, name); }
        void HandleEvents(RWS::CMsg&) override { ++count; }
        RWS::CEventId id;
        int count = 0;
    };

    void EmbedAnimated(const std::string& name) {
        RpClump* clump = RpClumpCreate();
        RpClumpSetFrame(clump, RwFrameCreate());
        RpClumpAddAtomic(clump, RpAtomicCreate());
        RpAtomicSetFrame(clump->atomics[0], RwFrameCreate());
        RwFrameAddChild(clump->frame, clump->atomics[0]->frame);
        const RwInt32 flags = 0, id = 7;
        RpHAnimFrameSetID(clump->atomics[0]->frame, id);
        RpHAnimFrameSetHierarchy(clump->frame, RpHAnimHierarchyCreate(1, &flags, &id, 0));
        Embed((name + ".dff").c_str(), "rwID_CLUMP",
              assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); }));
        RpClumpDestroy(clump);
        Embed((name + ".anm").c_str(), "rwID_HANIMANIMATION", assets::WriteClip({{{0, {}, {}}, {1, {}, {1, 0, 0}}}}));
    }
    static Packet Mill() {
        return Entity("CBasicAnimatedObject", {"mill.dff", "mill.anm"})
            .Text(0, "Start")
            .Text(1, "Stop")
            .Text(10, "Stopped");
    }
    CBasicAnimatedObject* OpenMill(const Packet& packet) {
        EmbedAnimated("mill");
        return Open<CBasicAnimatedObject>(packet);
    }
    CStateChangingObject* OpenGate() {
        for (const char* name : {"gate", "gate@Open"}) EmbedAnimated(name);
        return Open<CStateChangingObject>(
            Entity("CStateChangingObject", {"gate.dff", "gate.anm", "gate@Open.dff", "gate@Open.anm"})
                .Text(0, "DefaultState")
                .Flag(1, true)
                .Text(2, "Shut")
                .Text(4, "WasShut")
                .Text(5, "Open")
                .Text(7, "Open")
                .Text(8, "OpenNow")
                .Text(9, "Opened")
                .Text(10, "Broken")
                .Text(13, "Break"));
    }

    // A bundle whose clip lasts 4 s. It emits two particles in each thirtieth of a second, which live for one, and its
    // first atomic has a morph that goes from 0 to 1 in each.
    void EmbedTorch(const char* name) {
        RpClump* clump = assets::MakeStillClump();
        RpGeometry* flame = RpGeometryCreate(1, 0, 0);
        RpMesh tall = flame->mesh;
        tall.vertices[0].y = 1;
        RpDMorphGeometryAddDMorphTarget(flame, RpDMorphTargetCreate("tall", flame->mesh, tall));
        RpClumpAddAtomic(clump, RpAtomicCreate());
        RpAtomicSetGeometry(clump->atomics[0], flame);
        RpAtomicSetFrame(clump->atomics[0], clump->frame);
        RpGeometryDestroy(flame);
        const assets::ParticleObjects sparks{TestParticles::Emitter({1}), TestParticles::Container()};
        assets::AddParticleAtomics(clump, sparks, 1);
        const RpDMorphAnimation grows{1, {{{0, 0}, {1, 1}}}};
        const auto morph = assets::WriteObject([&](RwStream* to) { return RpDMorphAnimationStreamWrite(&grows, to); });
        Embed(name, "rwID_RWS",
              assets::WriteEffect(clump, assets::WriteStillClip(4), sparks, {{"rwID_DMORPHANIMATION", morph}}));
    }
    CStateChangingObject* OpenTorch() {
        ParticleX_Initialise();
        for (const char* name : {"torch.rws", "torch+Blue.rws"}) EmbedTorch(name);
        return Open<CStateChangingObject>(Entity("CStateChangingObject", {"torch.rws", "torch+Blue.rws"})
                                              .Text(0, "DefaultState")
                                              .Flag(1, true)
                                              .Text(3, "Red")
                                              .Text(5, "Blue")
                                              .Flag(6, true)
                                              .Text(8, "Blue"));
    }
    ~AnimatedObjects() override {
        Close();
        ParticleX_Purge();
    }

    void Ticks(ClumpBehaviour::CClumpBehaviour* object, int count, float cameraX = 0) {
        for (int i = 0; i < count; ++i) Tick(object, cameraX, 0.25f);
    }
    static float Bone(const CSimpleAnimation* object) { return object->GetNodeMatrix(object->GetBoneRef(7))->pos.x; }
    static bool IsShown(const CSimpleAnimation* object) {
        return object->GetClump()->atomics[0]->flags & rpATOMICRENDER;
    }
};

TEST_F(AnimatedObjects, ALoopRestsUntilItIsStartedAndPlaysOutWhenItIsStopped) {
    Listener stopped("Stopped");
    auto* mill = OpenMill(Mill().Flag(5, false).Flag(7, true).Flag(9, true).Text(16, "Milled"));
    Ticks(mill, 2);
    EXPECT_EQ(Bone(mill), 0);
    Send("Start");
    for (const float expected : {0.25f, 0.5f, 0.0f, 0.25f}) {
        Ticks(mill, 1);
        EXPECT_EQ(Bone(mill), expected);
    }
    Send("Stop");
    Ticks(mill, 1);
    EXPECT_TRUE(IsShown(mill) && stopped.count == 0);
    Ticks(mill, 5);
    bool milled = false;
    Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, "Milled", milled, PersistantData::ESDG_Full);
    EXPECT_TRUE(milled && !IsShown(mill));
    EXPECT_EQ(stopped.count, 1);
    EXPECT_EQ(Bone(mill), 1);
}

TEST_F(AnimatedObjects, WhatIsFarAndUnseenSkipsUnlessItsEndIsAwaited) {
    Listener stopped("Stopped");
    auto* mill = OpenMill(Mill().Flag(9, true));
    Ticks(mill, 1, 50);
    EXPECT_EQ(Bone(mill), 0);
    EXPECT_EQ(mill->GetCurrentTime(), 0.25f);
    BravelT1AtomicGetRecord(mill->GetClump()->atomics[0]).Rendered = true;
    Ticks(mill, 1, 50);
    EXPECT_GE(Bone(mill), 0.5f) << "it catches up";
    Send("Stop");
    Ticks(mill, 2, 50);
    EXPECT_EQ(stopped.count, 1);
}

TEST_F(AnimatedObjects, WhatIsSeenIsUpdatedTheLessOftenTheFartherItIs) {
    EmbedAnimated("mill");
    auto* mill = Open<CBasicAnimatedObject>(Mill().Section("CSimpleAnimation").Real(5, 12));
    LoadStream("Settings", assets::StreamWriter().Create(Packet("CAnimationLODSettings", {})).Write());
    const std::tuple<float, bool, const char*> cases[] = {{95, true, "x..x..x.."},
                                                          {50, true, "xxxxxxxxx"},
                                                          {101, true, "........."},
                                                          {12, false, "xxxxxxxxx"},
                                                          {13, false, "........."}};
    for (const auto& [distance, isSeen, wanted] : cases) {
        mill->SetTime(0);
        std::string moves;
        for (int i = 0; i < 9; ++i) {
            const float before = Bone(mill);
            BravelT1AtomicGetRecord(mill->GetClump()->atomics[0]).Rendered = isSeen;
            Tick(mill, distance, 1 / 16.0f);
            moves += Bone(mill) != before ? 'x' : '.';
        }
        EXPECT_EQ(moves, wanted) << distance;
        EXPECT_EQ(mill->GetCurrentTime(), 9 / 16.0f) << distance;
    }
}

TEST_F(AnimatedObjects, TheSkeletonAloneEndsAsItsStyleSays) {
    auto* mill = OpenMill(Mill());
    mill->SetTimeModifier(2);
    const std::tuple<SimpleAnimationStyle, float, bool> cases[] = {{SIMPLE_ANIMATION_STYLE_CYCLE, 0.25f, true},
                                                                   {SIMPLE_ANIMATION_STYLE_RESET, 0.25f, true},
                                                                   {SIMPLE_ANIMATION_STYLE_STOP, 1, true},
                                                                   {SIMPLE_ANIMATION_STYLE_FINAL, 1, false}};
    for (const auto& [style, bone, isShown] : cases) {
        mill->SetSAnimationStyle(style);
        mill->SAnimationStart();
        for (int i = 0; i < 4; ++i) mill->SAnimationUpdateANM(0.125f);
        EXPECT_EQ(std::pair(Bone(mill), IsShown(mill)), std::pair(bone, isShown)) << style;
    }
}

TEST_F(AnimatedObjects, ParticlesAreEmittedOnlyByWhatPlaysAndIsUpdated) {
    CStateChangingObject* torch = OpenTorch();
    const auto tick = [&] { Tick(torch); };
    const auto alone = [&] { torch->SAnimationUpdatePXA(TestParticles::kFrame); };
    const struct {
        const char* name;
        std::function<void()> change, step;
        bool emits;
    } script[] = {
        {"near", [] {}, tick, true},
        {"far and unseen", [] {}, [&] { Tick(torch, 50); }, false},
        {"held off", [&] { torch->SAnimationStopParticles(); }, tick, false},
        {"let go", [&] { torch->SAnimationStartParticles(); }, alone, true},
        {"not updated", [&] { torch->SetParticleUpdate(false); }, tick, false},
        {"updated again", [&] { torch->SetParticleUpdate(true); }, tick, true},
        {"at its end", [&] { torch->SimpleAnimationFinalise(false); }, tick, false},
        {"stopped, by themselves", [] {}, alone, false},
        {"idle, by themselves", [&] { torch->SetIdlePXAE(1); }, alone, true},
    };
    for (const auto& [name, change, step, emits] : script) {
        const int before = torch->GetNumParticles();
        change();
        step();
        step();
        EXPECT_NEAR(torch->GetNumParticles() - before, emits ? 4 : 0, emits) << name;
    }
    torch->ClearParticles();
    EXPECT_EQ(torch->GetNumParticles(), 0);
}

TEST_F(AnimatedObjects, ParticlesOutliveTheirStateAndTheirOwner) {
    CStateChangingObject* torch = OpenTorch();
    const auto countAfter = [&](int ticks) {
        for (int i = 0; i < ticks; ++i) Tick(torch);
        return torch->GetNumParticles();
    };
    const int red = countAfter(5);
    Send("Blue");
    EXPECT_EQ(countAfter(5), 2 * red);
    Send("Red");
    EXPECT_EQ(countAfter(0), red) << "those of the state before the last are gone";
    torch->SAnimationStopParticles();
    EXPECT_EQ(countAfter(20), red);
    EXPECT_EQ(countAfter(15), 0);

    torch->SAnimationStartParticles();
    EXPECT_GT(countAfter(5), 0);
    RWS::AssetTracker::Purge(true);  // the owner goes, its bundles stay
    ParticleX_Update(TestParticles::kFrame);
    EXPECT_GT(ParticleX_AllocatedBatches, 0);
    for (int i = 0; i < 40; ++i) ParticleX_Update(TestParticles::kFrame);
    EXPECT_EQ(ParticleX_AllocatedBatches, 0);
}

TEST_F(AnimatedObjects, AMorphGoesRoundWhileItsModelPlays) {
    CStateChangingObject* torch = OpenTorch();
    const auto weightAfter = [&](int ticks) {
        Ticks(torch, ticks);
        return RpDMorphAtomicGetDMorphValues(torch->GetClump()->atomics[0])[0];
    };
    EXPECT_EQ(weightAfter(3), 0.75f);
    EXPECT_EQ(weightAfter(2), 0.25f);
    Send("Blue");
    EXPECT_EQ(weightAfter(2), 0.5f) << "each state has its own";
    torch->SimpleAnimationFinalise(false);
    EXPECT_EQ(weightAfter(1), 0.5f);
}

TEST_F(AnimatedObjects, TheFirstSkyAnswersAndMovesWhileItIsSeen) {
    RpClump* layers = assets::MakeStillClump();
    for (const float radius : {5.0f, 12.0f, 7.0f}) {
        RpGeometry* layer = RpGeometryLock(RpGeometryCreate(2, 0, 0), rpGEOMETRYLOCKVERTICES);
        layer->mesh.vertices = {{-radius, 0, 0}, {radius, 0, 0}};
        RpClumpAddAtomic(layers, RpAtomicCreate());
        RpAtomicSetGeometry(layers->atomics.back(), RpGeometryUnlock(layer));
        RpAtomicSetFrame(layers->atomics.back(), layers->frame);
        RpGeometryDestroy(layer);
    }
    Embed("Sky.rws", "rwID_RWS",
          assets::WriteEffect(layers, assets::WriteClip({{{0, {}, {}}, {1, {}, {1, 0, 0}}}}), {}));
    CSkyDome *sky = Open<CSkyDome>(Entity("CSkyDome", {"Sky.rws"})), *answer = nullptr;
    const Packet later = Packet("CSkyDome", assets::NameGUID("later")).Attach(assets::NameGUID("Sky.rws"));
    LoadStream("Later", assets::StreamWriter().Create(later).Write());
    Send("GetSkyDome", &answer);
    ASSERT_EQ(answer, sky);
    EXPECT_EQ(sky->GetRadius(), 12);
    BravelT1AtomicGetRecord(sky->GetSkyDomeClump()->atomics[2]).Rendered = true;
    Tick(sky, 0, 0.25f);
    EXPECT_EQ(sky->GetBoneMatrix(0)->pos.x, 0.25f);
}

TEST_F(AnimatedObjects, AOneShotThatWasStartedIsFoundAtItsEnd) {
    Listener stopped("Stopped");
    const Packet once =
        Mill().Flag(4, false).Flag(5, false).Flag(6, false).Text(2, "Start").Flag(18, true).Flag(19, true);
    EXPECT_FALSE(IsShown(OpenMill(once)));
    Send("Start");  // shows it too
    Close();
    auto* mill = OpenMill(once);
    Ticks(mill, 1);
    EXPECT_TRUE(IsShown(mill));
    EXPECT_EQ(Bone(mill), 1);
    EXPECT_EQ(stopped.count, 0);
}

TEST_F(AnimatedObjects, OnlyItsOwnCutsceneStartsAndStopsIt) {
    auto* mill = OpenMill(Mill().Flag(5, false).Text(8, "Intro"));
    const std::tuple<const char*, const char*, bool> script[] = {{"IGCStart", "Intro2", false},
                                                                 {"IGCStart", nullptr, false},
                                                                 {"IGCStart", "INTRO", true},
                                                                 {"IGCEnd", "Other", true},
                                                                 {"IGCEnd", "intro", false}};
    for (const auto& [message, name, plays] : script) {
        IGCInfo cutscene{name};
        Send(message, &cutscene);
        EXPECT_EQ(mill->GetSAnimationState() == SIMPLE_ANIMATION_STATE_PLAYING, plays) << message;
    }
    Close();
}

TEST_F(AnimatedObjects, AGateChangesItsStateAtTheEndOfItsAnimationOrAtOnce) {
    Listener wasShut("WasShut"), opened("Opened");
    CStateChangingObject* gate = OpenGate();
    Ticks(gate, 7);
    Send("Break");  // it has no such model
    Send("Open");
    Ticks(gate, 1, 50);
    EXPECT_STREQ(gate->GetClumpCurrentStateName(), "DefaultState");
    EXPECT_EQ(wasShut.count, 0) << "a loop has no end of its own";
    Ticks(gate, 1, 50);
    EXPECT_STREQ(gate->GetClumpCurrentStateName(), "Open");
    EXPECT_EQ(wasShut.count, 1);
    Ticks(gate, 9, 50);
    EXPECT_EQ(opened.count, 1);
    EXPECT_EQ(Bone(gate), 1);
    Send("Shut");
    EXPECT_STREQ(gate->GetClumpCurrentStateName(), "DefaultState") << "there was nothing left to wait for";
    Send("OpenNow");
    EXPECT_EQ(Bone(gate), 0);
    Close();
    EXPECT_STREQ(OpenGate()->GetClumpCurrentStateName(), "Open");
}

TEST_F(AnimatedObjects, ATrailTakesLightAndSpacingFromItsBundleAndMayOutliveIt) {
    const auto clip = assets::WriteTrailClip(3, {1, 0.5f}, 0.5f);  // spans 35 / 512 m apart
    Embed(
        "Swish.rws", "rwID_RWS",
        assets::WriteEffect(assets::MakeStillClump(), assets::WriteStillClip(1), {}, {{"rwID_HANIMANIMATION", clip}}));
    CZone* zone = OpenMill(Mill())->GetZone();
    const auto* bundle = static_cast<const RWSDef*>(RWS::CResourceManager::FindByName("Swish.rws")->GetData());
    Effects::Trail trail({2, {}, bundle, nullptr}, zone, true);
    EXPECT_EQ(RpClumpGetWorld(trail.GetClump()), ZoneWorld());
    RwMatrix carrier;
    for (const auto& [intensity, spans] : {std::pair{1.0f, 1}, {0.75f, 3}, {0.5f, 5}, {0.5f, 7}}) {
        carrier.pos.z += 5;  // which takes the ribbon along, and so leaves no trail
        const float x = carrier.pos.z / 50;
        const RwV3d blade[] = {{x, 0, carrier.pos.z}, {x, 1, carrier.pos.z}};
        trail.Update(blade, 0.25f, &carrier);
        EXPECT_EQ(std::pair(trail.GetSpans().GetKey(0)->intensity, trail.GetSpans().GetLength()),
                  std::pair(intensity, spans));
    }
    Close();
}

TEST_F(AnimatedObjects, WithoutAModelTheyBearEveryMessage) {
    for (const char* className : {"CBasicAnimatedObject", "CStateChangingObject", "CSkyDome"}) {
        Packet packet = Entity(className, {});
        for (uint32_t command : {0, 1, 2, 3, 17, 20}) packet.Text(command, std::to_string(command));
        auto* object = Open<CBaseBehaviour>(packet);
        for (const char* message : {"0", "1", "2", "3", "17", "20", "GetSkyDome"}) {
            Send(message);
            Tick(object);
        }
        Close();
    }
}

}  // namespace
