// Effects from their attach text to their end, whatever goes first.
#include "game/Objects/Effects/Instances/SFXManager.h"

#include "game/Objects/Effects/Ease.h"
#include "game/Objects/Effects/Instances/AttachData.h"
#include "game/Objects/Effects/Instances/CHitEffect.h"
#include "game/Objects/Effects/Instances/CHitEffectManager.h"
#include "game/Objects/Effects/Instances/EffectWrapper.h"
#include "game/Objects/Effects/Instances/SFXMaterialMap.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/misc/ByteOrder.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RwTexDictionary.h"
#include "platform/rw/math/RwV3d.h"
#include "tests/game/CharacterGame.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/effects/TestParticles.h"
#include "tools/assets/motion/ClipWriter.h"

using namespace Effects;

namespace {

// Stands somewhere, has a tag n at (0, n, 0), and writes down what it is told.
struct EffectOwner {
    SFX_instance_callbacks Callbacks() {
        static constexpr auto self = [](void* data) -> EffectOwner& { return *static_cast<EffectOwner*>(data); };
        return {.m_get_base_matrix_CB = [](RwMatrix* matrix, void* data) { matrix->pos = self(data).place; },
                .m_get_matrix_by_tag_CB = [](uint32_t tag, RwMatrix* matrix, void*) { matrix->pos.y = float(tag); },
                .m_get_anim_time_modifier_CB = [](float& modifier, void* data) { modifier = self(data).speed; },
                .m_InstanceDestroy_CB =
                    [](SFX_instance* instance, void* data) {
                        self(data).ended.push_back(instance);
                        if (self(data).answer) std::exchange(self(data).answer, nullptr)();
                    },
                .m_IsDataValid_CB = [](void* data) { return self(data).valid; },
                .p_visibleCallback = [](void* data) { return self(data).visible; },
                .m_data = this};
    }

    RwV3d place{1, 0, 0};
    float speed = 1;
    bool valid = true, visible = true;
    std::vector<SFX_instance*> ended;
    std::function<void()> answer;
};

class EffectsTest : public ZoneGame {
public:
    using Handles = std::vector<SFX_instance*>;

    EffectsTest() {
        PutFile("EnForest11", ZoneFile({Zone()}));
        PutFile("EnForest12", ZoneFile({Zone()}));
        Open();
        zone = Enter("EnForest11");
    }

    // It lasts 9.5 frames, in which its bone 0 goes 9.5 metres along z.
    static Data Bundle(const char* attachText, bool withParticles = true) {
        const auto objects = withParticles ? TestParticles::Everything() : assets::ParticleObjects();
        RpClump* clump = assets::MakeStillClump();
        assets::AddParticleAtomics(clump, objects, 1);
        assets::SetAttachText(clump, attachText);
        return assets::WriteEffect(clump, assets::WriteClip({{{0, {}, {}}, {9.5f / 30, {}, {0, 0, 9.5f}}}}), objects);
    }
    static RWS::CResource* Load(const std::string& name, const Data& data) {
        return RWS::CResourceManager::Load(name.c_str(), "rwID_RWS", RWS::OpenBytes(data).get(),
                                           static_cast<uint32_t>(data.size()), assets::NameGUID(name));
    }
    SFX_type* Type(const char* attachText, bool withParticles = true) {
        loaded.push_back(Load("Effect" + std::to_string(++count) + ".rws", Bundle(attachText, withParticles)));
        const SFX_add_info* info = Manager().AddSFX(&loaded.back()->GetId());
        return info->m_num_animations_in_resource ? info->m_resource_animation[0].m_type : nullptr;
    }
    void Unload() {
        for (RWS::CResource* resource : std::exchange(loaded, {})) RWS::CResourceManager::DumpResource(resource, true);
    }
    ~EffectsTest() override { Unload(); }

    static SFXManager& Manager() { return *SFXManager::Instance(); }
    static Handles All(const SFX_instance_list* list) {
        return {list->m_handles, list->m_handles + list->m_num_handles};
    }
    Handles Create(SFX_type* type, uint8_t flags = 0) {
        const RwMatrix world{.pos = {0, 0, 50}};
        return All(Manager().CreateSFX(type, zone, owner.Callbacks(), flags, true, &world));
    }
    static const RwMatrix& MatrixOf(const SFX_instance* handle) {
        return *RwFrameGetLTM(Manager().GetClump(handle)->frame);
    }
    static std::string PlaceOf(const SFX_instance* handle) {
        const RwV3d& place = MatrixOf(handle).pos;
        return std::to_string(std::lround(place.x)) + " " + std::to_string(std::lround(place.y)) + " " +
               std::to_string(std::lround(place.z));
    }

    CZone* zone;
    EffectOwner owner;
    std::vector<RWS::CResource*> loaded;
    int count = 0;
};

static_assert(CalculateEase(0.125f, 0.25f, 0.5f) == 0.05f && CalculateEase(0.25f, 1, 1) == 0.125f);
static_assert(CalculateEase(0.75f, 0.5f, 0.5f) == 0.875f && CalculateEase(0.25f, 0, 0) == 0.25f);
static_assert(CalculateEase(1, 0.5f, 0) == 1 && CalculateEase(2, 0.25f, 0.25f) == 1 && CalculateEase(2, 0, 0) == 1);

TEST(AttachText, BecomesTags) {
    const std::pair<const char*, const char*> cases[] = {
        {"Walk@3", "Walk 0:3:0:0;"},
        {"Walk@3@1;Run@1001@10;", "Walk 0:3:1:0;Run 0:233:1:0;"},
        {"Constant@9997;A@9998@x;B@9999", "Constant 2:0:0:1;A 0:0:0:0;B 0:255:0:0;"},
        {"A@-1;B@-10000;C@;D@4x@", "A 1:0:0:0;B 1:255:0:0;C 0:0:0:0;D 0:4:0:0;"},
        {"Constant@2~5~7@0", "Constant 3:2:1:0 3:5:1:0 3:7:1:0;"},
        {"no separator;;A@1~2~3~4~5~6~7~8~9;a name of more than 31 characters@1;B@-99999999999999999999",
         "B 1:255:0:0;"},
    };
    for (const auto& [text, wanted] : cases) {
        std::string tags;
        for (const auto& [name, type] : ParseAttachText(text)) {
            tags += name;
            for (const SFX_attach_tag& tag : std::span(type.m_tag_array, type.m_num_tags)) {
                tags += " " + std::to_string(tag.m_attach_type) + ":" + std::to_string(tag.m_tag_index) + ":" +
                        std::to_string(tag.m_linked_to_anim) + ":" + std::to_string(tag.m_constant);
            }
            tags += ";";
        }
        EXPECT_EQ(tags, wanted);
        for (std::string cut = text; !cut.empty(); cut.pop_back()) ParseAttachText(cut.c_str());
    }
}

TEST_F(EffectsTest, TypesAreSharedLimitedAndForgottenWithTheirResource) {
    SFX_type* type = Type("6.sfx_attach_data:A@1;B@7;A@2");
    const SFX_add_info* again = Manager().AddSFX(loaded[0]);
    EXPECT_EQ(again->m_num_animations_in_resource, 2u);
    EXPECT_STREQ(again->m_resource_animation[0].m_animation_name, "A");
    EXPECT_EQ(again->m_resource_animation[0].m_type, type);
    EXPECT_EQ(type->m_tag_array[0].m_tag_index, 2);
    EXPECT_STREQ(Manager().GetResourceName(type), "Effect1.rws");
    SFX_type* other = Type("A@2");
    EXPECT_NE(other, type);
    Manager().AddChildType(type, other);
    Manager().AddChildType(other, type);
    EXPECT_FALSE(other->m_child);

    int registered = 0;
    for (int i = 0; i < 300; ++i) registered += Type("A@1", false) != nullptr;
    EXPECT_EQ(registered, 252);
    Unload();
    EXPECT_TRUE(Create(type).empty());
    Enter("EnForest12");
    EXPECT_TRUE(Type("C@3"));

    for (int stay = 0; stay < 300; ++stay) {
        RWS::CResource* bundle = Load("Hit.rws", Bundle("A@1", false));
        type = Manager().AddFirstType(&bundle->GetId());
        ASSERT_TRUE(type) << "changed types pile up: " << stay;
        type->m_tag_array[0].m_attach_type = ATTACHTYPE_HIT;
        RWS::CResourceManager::DumpResource(bundle, true);
    }
}

TEST_F(EffectsTest, EachSitsWhereItsTagSays) {
    const struct {
        const char* text;
        uint8_t flags;
        const char *atOnce, *later;
    } cases[] = {
        {"A@3", 0, "1 3 0", "2 3 0"},
        {"A@9999", 0, "1 9999 0", "2 9999 0"},
        {"A@-1", 0, "0 0 50", "0 0 50"},
        {"A@9997", 0, "1 0 0", "1 0 0"},
        {"A@9997", SFXFLAG_REFRESH_ROOT_ONCE, "1 0 0", "2 0 0"},
        {"Constant@9997", SFXFLAG_CONSTANTS_ONLY, "1 0 0", "2 0 0"},
    };
    for (const auto& [text, flags, atOnce, later] : cases) {
        owner.place.x = 1;
        SFX_instance* effect = Create(Type(text), flags).at(0);
        EXPECT_EQ(PlaceOf(effect), atOnce) << text;
        owner.place.x = 2;
        Frames();
        EXPECT_EQ(PlaceOf(effect), later) << text;
        Manager().DisconnectSFXInstance(effect);
        owner.place.x = 3;
        Frames();
        EXPECT_EQ(PlaceOf(effect), later) << text;
    }
    EXPECT_TRUE(Create(Type("A@3"), SFXFLAG_CONSTANTS_ONLY).empty());
    Frames(10);
    EXPECT_TRUE(owner.ended.empty());
}

TEST_F(EffectsTest, ChildrenSitOnTheirParentsBonesAndAllEndWithIt) {
    SFX_type *parent = Type("A@3"), *child = Type("A@0");
    const SFX_attach_tag tags[] = {{ATTACHTYPE_LOCAL, 0}, {ATTACHTYPE_LOCAL, kNoTagIndex}};
    child = Manager().AddSFX(child->m_resourceId, "", tags, 2)->m_resource_animation[0].m_type;
    Manager().AddChildType(parent, child);
    const Handles made = Create(parent);
    ASSERT_EQ(made.size(), 3u);
    Frames(4);
    EXPECT_EQ(PlaceOf(made[1]), "1 3 4");
    EXPECT_EQ(PlaceOf(made[2]), "1 3 0");
    Manager().DestroySFX(made[0]);
    EXPECT_EQ(Manager().GetNumInstances(), 0u);

    SFX_type* many = Manager().AddSFX(parent->m_resourceId, "", nullptr, 8)->m_resource_animation[0].m_type;
    Manager().AddChildType(many, child);
    EXPECT_EQ(Create(many).size(), 8u);
    EXPECT_EQ(Manager().GetNumInstances(), 8u) << "none that its creator doesn't hear of";
}

TEST_F(EffectsTest, HitsLookAlongTheBlowAndStay) {
    const RwV3d place{4, 5, 6}, up{0, 2, 0}, along{2, 0, 0};
    SFX_instance* upwards = All(Manager().CreateHitEffect(Type("A@9997"), zone, {}, &place, &up)).at(0);
    SFX_instance* level = All(Manager().CreateHitEffect(Type("A@9999"), zone, {}, &place, &along)).at(0);
    Manager().SetInstanceAttachType(level, ATTACHTYPE_HIT);
    Manager().DisconnectSFXInstance(level);
    Frames();
    EXPECT_EQ(Manager().GetTypeAttachType(level->GetType(), 0), ATTACHTYPE_HIT);
    EXPECT_EQ(PlaceOf(upwards) + ", " + PlaceOf(level), "4 5 6, 4 5 6");
    EXPECT_EQ(MatrixOf(upwards).right.x, 1);
    EXPECT_EQ(MatrixOf(level).right.z, -1);
}

TEST_F(EffectsTest, TheyEndLoopOrFreezeWithTheirAnimation) {
    SFX_type* type = Type("A@0");
    SFX_instance *once = Create(type)[0], *loop = Create(type, SFXFLAG_LOOP)[0];
    SFX_instance* frozen = Create(type, SFXFLAG_FREEZE_AT_END)[0];
    owner.speed = 0.5f;
    Frames(18);
    EXPECT_TRUE(owner.ended.empty());
    Frames(2);
    EXPECT_EQ(owner.ended, Handles{once});
    EXPECT_TRUE(g_wantsToDieFirst) << "its particles live on";
    Frames(40);
    EXPECT_NEAR(RwFrameGetMatrix(RwFrameGetFirstChild(Manager().GetClump(frozen)->frame))->pos.z, 9.25f, 0.26f);
    EXPECT_TRUE(Manager().WillLastForever(loop));

    SFX_instance* longStep = Create(type)[0];
    Manager().UpdateSingleSFX(longStep, 1, nullptr);
    owner.valid = false;
    Frames();
    EXPECT_EQ(owner.ended, (Handles{once, longStep, loop}));
}

TEST_F(EffectsTest, TheSlotThatWasFreedFirstIsTakenFirst) {
    SFX_type* type = Type("A@0");
    Handles all;
    for (int i = 0; i < 80; ++i) all.push_back(All(Manager().CreateSFX(type, NVec3(float(i), 0, 0))).at(0));
    EXPECT_TRUE(Create(type).empty());
    Frames();
    EXPECT_EQ(PlaceOf(all[7]), "7 0 0");
    Manager().DestroySFX(all[9]);
    Manager().DestroySFX(all[3]);
    EXPECT_EQ(Create(type)[0], all[9]);
    EXPECT_EQ(Create(type)[0], all[3]);

    // The end of the first is the end of the second, and the beginning of another in its slot.
    owner.answer = [&] {
        Manager().DestroySFX(all[9]);
        EXPECT_EQ(Create(type)[0], all[9]);
    };
    Manager().Update(0.1f);
    for (SFX_instance* other : all) {
        if (other != all[3] && other != all[9]) Manager().SetInstanceFlag(other, SFXFLAG_LOOP);
    }
    Manager().Update(0.3f);
    EXPECT_EQ(owner.ended, Handles{all[3]});
    EXPECT_TRUE(all[9]->IsUsed());
    Manager().DestroyEffectsByResourceName("Effect1.rws");
    EXPECT_EQ(Manager().GetNumInstances(), 0u);
}

TEST_F(EffectsTest, NoneOutlastsItsZone) {
    SFX_type* type = Type("A@0");
    Handles all;
    for (int i = 0; i < 80; ++i) all.push_back(Create(type, SFXFLAG_LOOP).at(0));
    for (SFX_instance* effect : all) {
        if (effect != all.back()) Manager().DestroySFX(effect);
    }
    owner.answer = [&] { Create(type, SFXFLAG_LOOP); };
    Enter("EnForest12");
    EXPECT_EQ(owner.ended, Handles{all.back()});
    EXPECT_EQ(Manager().GetNumInstances(), 0u);
}

// In one second its first material goes from black to red, and the weight of its morph target from 0 to 1.
TEST_F(EffectsTest, ColoursGoByTheOwnersTimeAndMorphsByTheWorlds) {
    const assets::ParticleObjects objects{TestParticles::Container(), TestParticles::Emitter({0})};
    RpClump* clump = assets::MakeStillClump();
    assets::AddParticleAtomics(clump, objects, 1);
    assets::SetAttachText(clump, "A@0");
    RpGeometry* geometry = clump->atomics[0]->geometry;
    RpGeometryLock(geometry, rpGEOMETRYLOCKALL)->mesh.vertices = {{0, 0, 0}};
    RpGeometryUnlock(geometry);
    RpMesh lifted = geometry->mesh;
    lifted.vertices[0].y = 1;
    RpDMorphGeometryAddDMorphTarget(geometry, RpDMorphTargetCreate("lift", geometry->mesh, lifted));
    BravelT1MaterialSetAnimation(geometry->materials[0], 0);

    const RpDMorphAnimation morph{1, {{{0, 0}, {1, 1}}}};
    RtAnimAnimation* blush = assets::MakeEvenKeys(kBravelT1KeyFrameScheme, 2, 1);
    RtAnimKeyFrameAt<BravelT1KeyFrame>(*blush, 0).color = {0, 0, 0, 1};
    RtAnimKeyFrameAt<BravelT1KeyFrame>(*blush, 1).color = {1, 0, 0, 1};
    RtDict* colours = RtDictSchemaCreateDict(BravelT1DictionaryGetSchema());
    RtDictAddEntry(colours, BravelT1EntryCreate(0, blush));
    const std::vector<assets::BundlePart> parts{
        {"CMA", assets::WriteObject([&](RwStream* stream) { return RtDictStreamWrite(colours, stream); })},
        {"rwID_DMORPHANIMATION",
         assets::WriteObject([&](RwStream* stream) { return RpDMorphAnimationStreamWrite(&morph, stream); })}};
    RtDictDestroy(colours);
    loaded.push_back(Load("Blush.rws", assets::WriteEffect(clump, assets::WriteStillClip(1), objects, parts)));
    ASSERT_TRUE(loaded[0]);

    owner.speed = 0.5f;
    RpAtomic* atomic =
        Manager().GetClump(Create(Manager().AddSFX(loaded[0])->m_resource_animation[0].m_type).at(0))->atomics[0];
    Frames(12);
    BravelT1AtomicApplyAnimations(atomic);
    EXPECT_NEAR(atomic->geometry->materials[0]->color.red, 0.2f * 255, 1.5f);
    EXPECT_NEAR(*RpDMorphAtomicGetDMorphValues(atomic), 0.4f, 1e-4f);
    Unload();  // its particles keep a copy of that atomic
    Frames();
}

TEST_F(EffectsTest, AnotherTextureIsOnlyForOne) {
    RwTexture *usual = assets::NameTexture("usual"), *other = assets::NameTexture("other");
    SFX_type* type = Type("A@0");
    const auto material = [](SFX_instance* effect) {
        return Manager().GetClump(effect)->atomics[0]->geometry->materials[0];
    };
    SFX_instance* plain = Create(type)[0];
    RpMaterialSetTexture(material(plain), usual);
    const SFX_instance_callbacks replace{
        .m_GetReplacementTexture_CB = [](RwTexture*, void* data) { return static_cast<RwTexture*>(data); },
        .m_data = other};
    EXPECT_EQ(material(All(Manager().CreateSFX(type, zone, replace, 0, false, nullptr)).at(0))->texture, other);
    EXPECT_EQ(material(plain)->texture, usual);
    RwTextureDestroy(usual);
    RwTextureDestroy(other);
}

TEST_F(EffectsTest, AWrapperRunsOneEffect) {
    int ends = 0;
    const auto count = [](void* data) { ++*static_cast<int*>(data); };
    Sfx::EffectWrapper wrapper;
    EXPECT_FALSE(wrapper.Start(zone, false, false));
    ASSERT_TRUE(wrapper.Setup(Type("A@5")->m_resourceId, "any", nullptr));
    wrapper.SetPosition({1, 2, 3});
    wrapper.SetDirection({0, -1, 0});
    wrapper.Show(false);
    ASSERT_TRUE(wrapper.Start(zone, true, false, count, &ends));
    Frames(12);
    EXPECT_EQ(ParticleX_AllocatedBatches, 0) << "what is hidden emits nothing";
    Manager().ForAllOf(&wrapper, [](SFX_instance* effect) {
        EXPECT_EQ(PlaceOf(effect), "1 2 3");
        EXPECT_EQ(RwV3dLength(MatrixOf(effect).right), 1);
    });
    EXPECT_TRUE(wrapper.Stop(false));
    Frames(6);
    EXPECT_TRUE(wrapper.IsActive());
    Frames(2);
    EXPECT_EQ(ends, 1);

    wrapper.Start(zone, false, false, count, &ends);
    EXPECT_TRUE(wrapper.Stop(true));
    wrapper.Start(zone, false, false, count, &ends);
    EXPECT_FALSE(wrapper.Start(zone, false, false, count, &ends));
    Frames(12);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(wrapper.IsActive());
}

using EffectsOnCharacters = CharacterGame;

TEST_F(EffectsOnCharacters, AWrapperFollowsABoneWhileItsCharacterLives) {
    RWS::CResource* resource = EffectsTest::Load("Glow.rws", EffectsTest::Bundle("A@0"));
    const SFX_attach_tag hand{ATTACHTYPE_LOCAL, static_cast<uint8_t>(kTags[kNumBones - 1])};
    SFXManager& effects = EffectsTest::Manager();
    Sfx::EffectWrapper wrapper;
    wrapper.Setup(effects.AddSFX(&resource->GetId(), "", &hand, 1)->m_resource_animation[0].m_type,
                  &Settled(Figure("bearer", kEnemy, {5, 0, 0})));
    wrapper.SetPosition({0, 0, 10});
    ASSERT_TRUE(wrapper.Start(Zones().GetActiveZone(), true, false));
    std::string places;
    const auto note = [&](SFX_instance* effect) { places += EffectsTest::PlaceOf(effect) + ", "; };
    effects.ForAllOf(&wrapper, note);
    Zones().GetActiveZone()->DumpSpawns();
    Frames();
    effects.ForAllOf(&wrapper, note);
    EXPECT_EQ(places, "0 1 11, 0 0 10, ");
    RWS::CResourceManager::DumpResource(resource, true);
    EXPECT_FALSE(wrapper.IsActive());
}

// With several tags, children, trails and particles, and a frame between any two steps.
TEST_F(EffectsTest, WrapperOwnerResourceAndZoneGoInEveryOrder) {
    enum Step { kWrappers, kDestroy, kOwner, kResources, kZone };
    Step order[] = {kWrappers, kDestroy, kOwner, kResources, kZone};
    do {
        SFX_type* trail = Type("A@0~1");
        SFX_type* parent = Manager().AddSFX(Type("A@0")->m_resourceId, "", nullptr, 2)->m_resource_animation[0].m_type;
        Manager().AddChildType(parent, trail);
        std::vector<Sfx::EffectWrapper> wrappers(2);
        auto passing = std::make_unique<EffectOwner>();
        Handles handles;
        for (SFX_type* type : {parent, trail}) {
            wrappers[type == trail].Setup(type, nullptr);
            ASSERT_TRUE(wrappers[type == trail].Start(zone, true, false));
            const Handles made =
                All(Manager().CreateSFX(type, zone, passing->Callbacks(), SFXFLAG_LOOP, true, nullptr));
            for (size_t i = 0; i < made.size(); i += 2) handles.push_back(made[i]);
        }
        Frames(2);
        for (const Step step : order) {
            if (passing)
                std::erase_if(handles,
                              [&](SFX_instance* handle) { return std::ranges::count(passing->ended, handle); });
            if (step == kWrappers) std::vector<Sfx::EffectWrapper>().swap(wrappers);
            for (SFX_instance* handle : handles) {
                if (step == kDestroy && handle->IsUsed()) Manager().DestroySFX(handle);
                if (step == kOwner && handle->IsUsed()) Manager().DisconnectSFXInstance(handle);
            }
            if (step == kOwner) passing.reset();
            if (step == kResources) Unload();
            if (step == kZone) zone = Enter("EnForest11");
            Frames();
        }
        zone = Enter("EnForest11");
        ASSERT_EQ(Manager().GetNumInstances() + ParticleX_AllocatedSets + ParticleX_AllocatedBatches, 0u);
    } while (std::ranges::next_permutation(order).found);
}

// One that grows by its clip and is drawn with its texture, and one that fades.
TEST_F(EffectsTest, TrailsBearTheEndOfHandleOwnerBundleTextureAndZoneInEveryOrder) {
    RpClump* clump = assets::MakeStillClump();
    assets::SetAttachText(clump, "A@0~1");
    assets::AddTrailPlaceholder(clump, "Swish");
    const Data bundle = assets::WriteEffect(clump, assets::WriteStillClip(9), {},
                                            {{"rwID_HANIMANIMATION", assets::WriteTrailClip(0.2f, {1, 0.5f}, 9)}});
    enum Step { kHandle, kOwner, kBundle, kTextures, kZone };
    Step order[] = {kHandle, kOwner, kBundle, kTextures, kZone};
    do {
        RwTexDictionary* textures = RwTexDictionaryCreate();
        RwTexture* swish = assets::NameTexture("Swish");
        RwTexDictionaryAddTexture(textures, swish);
        loaded.push_back(Load("Swish.rws", bundle));
        SFX_type* type = Manager().AddSFX(&loaded.back()->GetId())->m_resource_animation[0].m_type;
        auto blade = std::make_unique<EffectOwner>();
        const auto create = [&] { return All(Manager().CreateSFX(type, zone, blade->Callbacks(), 0, true, nullptr)); };
        const auto swing = [&] {
            if (blade) blade->place.x += 0.2f;
            Frames();
        };
        const int references = swish->refCount;
        const Handles handles{create().at(0), create().at(0)};
        ASSERT_EQ(swish->refCount, references + 2);
        swing();
        swing();
        Manager().DestroySFX(handles[1]);
        ASSERT_EQ(Manager().GetNumInstances(), 2u);
        for (const Step step : order) {
            if (step == kHandle && handles[0]->IsUsed()) Manager().DestroySFX(handles[0]);
            for (SFX_instance* handle : handles) {
                if (step == kOwner && handle->IsUsed()) Manager().DisconnectSFXInstance(handle);
            }
            if (step == kOwner) blade.reset();
            if (step == kBundle) Unload();
            if (step == kTextures) RwTexDictionaryDestroy(textures);
            if (step == kZone) zone = Enter("EnForest11");
            swing();
        }
        ASSERT_EQ(Manager().GetNumInstances(), 0u);
        zone = Enter("EnForest11");
    } while (std::ranges::next_permutation(order).found);
}

TEST_F(EffectsTest, DamagedBundlesAreRefusedOrPlay) {
    const Data whole = Bundle("A@0;B@0~1;Constant@9997@1");
    const RWSGUID id = assets::NameGUID("Damaged.rws");
    std::mt19937 random(7);
    int played = 0;
    for (uint32_t round = GetFuzzRounds(400); round > 0; --round) {
        Data file = whole;
        Damage(file, 12, random, PutLE32);
        RWS::CResource* resource = Load("Damaged.rws", file);
        if (!resource) continue;
        const SFX_add_info& info = *Manager().AddSFX(&id);
        for (uint32_t i = 0; i < info.m_num_animations_in_resource; ++i) {
            played += !Create(info.m_resource_animation[i].m_type).empty();
        }
        Frames(2);
        RWS::CResourceManager::DumpResource(resource, true);
        Manager().DumpResourceId(&id);
    }
    EXPECT_GT(played, 100);
}

TEST_F(EffectsTest, HitsAndFootstepsAreFoundByName) {
    using namespace SurfaceTags;
    assets::StreamWriter stream;
    Packet hits("CHitEffectManager", assets::NameGUID("hits")), map("SFXMaterialMap", assets::NameGUID("map"));
    for (const char* name : {"Generic_Hit_SFX.rws", "GENERIC_FLOOR_WATER.rws", "Generic_Foot_Splash_rings.rws"}) {
        stream.Embed(assets::NameGUID(name), name, "rwID_RWS", Bundle("A@9999"));
        hits.Attach(assets::NameGUID(name));
        map.Attach(assets::NameGUID(name));
    }
    RWS::AssetTracker::CAssetList* level = LoadStream("Level", stream.Create(hits).Create(map).Write());
    EXPECT_STREQ(
        Manager().GetResourceName(CHitEffectManager::GetEffectHandle(CHitEffectManager::EffectType_Generic_Hit)),
        "Generic_Hit_SFX.rws");
    EXPECT_TRUE(CHitEffectManager::GetEffectHandle("GENERIC_FLOOR_WATER.rws"));
    EXPECT_FALSE(CHitEffectManager::GetEffectHandle("Generic_Floor_Water.rws"));

    SFX::SFXMaterialMap& steps = *SFX::SFXMaterialMap::Instance();
    const auto play = [&](int times, E_SurfaceType surface, int variant, int most) {
        for (int i = 0; i < times; ++i) steps.PlayFootStepSFX({}, surface, variant, most);
        return Manager().GetNumInstances();
    };
    EXPECT_EQ(play(1, E_Stone, 0, 9) + play(1, E_NumTypes, 0, 9) + play(1, E_Water, 2, 9), 0u);
    EXPECT_EQ(play(3, E_Water_NoDecal, 0, 2), 2u);
    EXPECT_EQ(play(9, E_Water, 1, 9), 8u);
    Frames(10);
    EXPECT_EQ(play(1, E_Water, 0, 1), 1u);

    delete level;
    Frames();
    EXPECT_FALSE(CHitEffectManager::GetEffectHandle("Generic_Hit_SFX.rws"));
}

TEST_F(EffectsTest, AHitEntityPlaysOnceAndKeepsItsLastPose) {
    EXPECT_FALSE(CHitEffect::CreateHitEffectObject(CHitEffect::EffectType_Generic)) << "without its stream";
    assets::StreamWriter stream;
    stream.Embed(assets::NameGUID("Hit.rws"), "Hit.rws", "rwID_RWS", Bundle("A@0"));
    stream.Create(Packet("CHitEffect", assets::NameGUID("hit")).Attach(assets::NameGUID("Hit.rws")));
    PutFile("CHitEffect.Generic", stream.Write());
    RWS::CClassFactory::Purge(true);

    CHitEffect* hit = CHitEffect::CreateHitEffectObject(CHitEffect::EffectType_Fire);
    ASSERT_TRUE(hit);
    CHitEffect* other = CHitEffect::CreateHitEffectObject(CHitEffect::EffectType_Gas);
    EXPECT_NE(hit->GetClump(), other->GetClump());
    RpWorld* world = RpClumpGetWorld(hit->GetClump());
    ASSERT_TRUE(world);
    hit->AlwaysForceUpdate(true);  // nobody looks at it
    Frames(4);
    EXPECT_NEAR(hit->GetBoneMatrix(0)->pos.z, 4, 0.01f);
    EXPECT_GT(ParticleX_AllocatedBatches, 0);
    Frames(70);
    EXPECT_NEAR(hit->GetBoneMatrix(0)->pos.z, 9.5f, 0.01f);
    EXPECT_EQ(ParticleX_AllocatedBatches, 0);

    delete hit->GetAssetList();
    delete other->GetAssetList();
    Frames();
    EXPECT_TRUE(world->clumps.empty());
}

}  // namespace
