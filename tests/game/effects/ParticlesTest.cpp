// Particles from their files to the picture, and what becomes of them when their owners go.
#include <list>

#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1ChainTemplate.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1Entry.h"
#include "game/misc/ByteOrder.h"
#include "libs/Quorve/Graphics/Particles/BravelS1.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"
#include "tests/game/AttachedPlugins.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/effects/TestParticles.h"
#include "tests/platform/SceneFixture.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/EngineObject.h"

using namespace TestParticles;

namespace {

struct Particles : testing::Test, AttachedPlugins {
    ~Particles() override {
        EXPECT_EQ(ParticleX_AllocatedBatches, 0);
        EXPECT_EQ(ParticleX_AllocatedSets, 0);
    }

    template <class Object>
    static const Object& ObjectOf(const Instance& instance, int index) {
        return static_cast<const Object&>(*BravelP1DictionaryGetEntry(instance.dictionary)->GetObject(index));
    }
    // "emitter>container(fields){children}" for each pair.
    static std::string Describe(const BravelP1ChainTemplate* pair) {
        std::string text;
        for (; pair; pair = pair->sibling.get()) {
            text += std::to_string(pair->emitterIndex) + ">" + std::to_string(pair->containerIndex);
            for (const BravelP1ChainTemplate_Field& field : pair->Fields)
                text += "(" + std::to_string(field.Index) + ")";
            text += pair->child ? "{" + Describe(pair->child.get()) + "}" : " ";
        }
        return text;
    }
    static void Move(const Instance& instance, const RwV3d& place) {
        RwFrameTranslate(instance.clump->frame, &place, rwCOMBINEREPLACE);
    }
};

TEST_F(Particles, BlocksOfArraysGoThroughAStream) {
    BravelS1Builder builder;
    *BravelS1BuilderAppendArrayF(&builder, 1) = -0.1f;
    BravelS1BuilderAppendArrayI(&builder, 0);
    *BravelS1BuilderPrefixArrayI(&builder, 1) = -7;
    BravelS1BuilderPrefixTOC(&builder);
    assets::Bytes wanted;
    wanted.I32(56).I32(4).I32(0).I32(0).I32(24).I32(36).I32(48);
    wanted.I32(1).I32(0).I32(-7).I32(1).I32(1).Real(-0.1f).I32(0).I32(0);
    EXPECT_EQ(assets::WriteObject([&](RwStream* stream) { return BravelS1BuilderStreamWrite(stream, &builder); }),
              wanted.Data());
    EXPECT_EQ(BravelS1BuilderGetSize(&builder), 56);

    assets::Bytes lying = wanted;
    lying.SetU32(20, 0x7FFFFFF0);  // in the table of contents
    const OwnedPtr<BravelS1Data> data(BravelS1DataStreamRead(RWS::OpenBytes(lying.Data()).get()));
    ASSERT_TRUE(data);
    EXPECT_EQ(BravelS1DataGetSize(data.get()), 60);
    EXPECT_EQ(BravelS1DataGetValueF(data.get(), 2), -0.1f);
    EXPECT_EQ(assets::WriteObject([&](RwStream* stream) { return BravelS1DataStreamWrite(stream, data.get()); }),
              wanted.Data());

    for (const auto& [place, word] :
         {std::pair{0, 52}, {0, 60}, {0, -4}, {4, 0}, {4, 13}, {28, 0x40000001}, {40, -1}}) {
        assets::Bytes damaged = wanted;
        damaged.SetU32(place, word);
        EXPECT_FALSE(BravelS1DataStreamRead(RWS::OpenBytes(damaged.Data()).get())) << place << ": " << word;
    }
}

TEST_F(Particles, KeyFramesHoldTheirLastValueAndEqualOnesShareARecord) {
    ParticleObject container = Container({}, {{Array::Transparency, {0.25f}}, {Array::SizeFactor, {1, 1, 3}}});
    container.integers = {{Array::Columns, 4}, {Array::Rows, 0}};
    const Instance effect({Emitter({1}, {{Array::Rate, {0, 0, 2}}, {Array::Size, {5, 5, 5, 5, 5}}}), container,
                           Emitter({}, {{Array::Rate, {2, 0, 0, 2, 0}}})});
    const auto& late = ObjectOf<ParticleX_Emitter>(effect, 0);
    EXPECT_EQ(late.FrameCount, 5);
    EXPECT_EQ(late.Frames.size(), 3u) << "0 and 1 wait, 2 emits, 3 and 4 lie behind the rates";
    EXPECT_EQ(late.GetFrame(0).NextEmitFrame, 2);
    EXPECT_EQ(late.GetFrame(-1).Rate, 2);
    EXPECT_EQ(late.BaseEmitFramesF, 2);
    EXPECT_FLOAT_EQ(effect.handle->GetMaxEmitterAnimationLength(), 5 / 24.0f);
    EXPECT_EQ(ObjectOf<ParticleX_Emitter>(effect, 2).GetFrame(4).NextEmitFrame, -1);

    const auto& look = ObjectOf<ParticleX_Container>(effect, 1);
    EXPECT_EQ(look.GetFrame(0).Color.alpha, 191);
    EXPECT_EQ(look.GetFrame(99).PercentSizeX, 1.5f);
    EXPECT_EQ(look.span, 4);
    EXPECT_FALSE(
        assets::WriteObject([&](RwStream* stream) { return RtDictStreamWrite(effect.dictionary, stream); }).size());
}

TEST_F(Particles, GraphsUnfoldIntoPairs) {
    const auto each = [](std::vector<RwInt32> children) { return Emitter(children, {}, EMITTER_CONTAINER); };
    const struct {
        ParticleObjects objects;
        const char* pairs;
    } cases[] = {
        {{Emitter({1, 2}), Container(), Container()}, "0>2 0>1 "},
        {{Emitter({1}), Container({2, 4, 99, -1}), each({3}), Container({4}), Field(NEWTON_FIELD)}, "0>1(4){2>3(4) }"},
        {{Emitter({1}), Container({2}), each({1})}, "0>1{2>1 }"},
        {{Emitter({1, 0}), Container({0, 1, 2}), Container({1})}, "0>1 "},
        {{Emitter({1}), {.type = 8, .children = {2}}, Container()}, ""},
    };
    for (const auto& [objects, pairs] : cases) {
        const Instance effect(objects);
        EXPECT_EQ(Describe(BravelP1CreateChainTemplate(0, BravelP1DictionaryGetEntry(effect.dictionary))), pairs);
    }

    ParticleObjects doubling;
    for (int i = 1; i < 60; ++i) doubling.push_back(Emitter({i, i}));
    EXPECT_FALSE(ReadDictionary(assets::WriteParticles(doubling)));
}

TEST_F(Particles, RatesSayHowManyComeAndWhen) {
    const struct {
        std::vector<float> rates;
        int frames, count;
    } cases[] = {
        {{3}, 5, 30},     {{0.5f}, 3, 0},          {{0.5f}, 4, 2},          {{0.5f}, 7, 4},
        {{5, 0}, 20, 10}, {{0, 0, 0, 4, 0}, 3, 0}, {{0, 0, 0, 4, 0}, 9, 8}, {{35}, 1, 64},
    };
    for (const auto& [rates, frames, count] : cases) {
        const Instance effect({Emitter({1}, {{Array::Rate, rates}}), Container()});
        effect.Run(frames);
        EXPECT_EQ(effect.handle->GetParticleCount(), count) << rates[0] << " after " << frames;
    }
}

TEST_F(Particles, WhatIsOwedDoesNotComeOnceItHasStopped) {
    const Instance effect({Emitter({1}, {{Array::Rate, {100}}, {Array::Life, {2}}}), Container()});
    effect.Run(10);
    effect.handle->StopEmissions();
    effect.Run(5);
    EXPECT_FALSE(effect.handle->HasActiveParticles());
    EXPECT_EQ(ParticleX_AllocatedBatches, 8);
    effect.Run(21);
    EXPECT_EQ(ParticleX_AllocatedBatches, 0) << "an idle set gives its slots back";
}

TEST_F(Particles, AnEmptyPoolRecovers) {
    const ParticleObjects objects{Emitter({1}, {{Array::Rate, {32, 0}}}), Container()};
    std::list<Instance> effects;
    for (int i = 0; i < 64; ++i) effects.emplace_back(objects).Run(1);
    EXPECT_STREQ(std::strchr(ParticleX_GetStatString(), 'B'), "Batches 500/500/500");
    EXPECT_EQ(effects.back().handle->GetParticleCount(), 0);
    effects.front().handle->DestroyParticles();
    effects.back().Run(1);
    EXPECT_EQ(effects.back().handle->GetParticleCount(), 64);
}

TEST_F(Particles, EachShapeEmitsFromWithinItselfAndIntoItsCone) {
    using Inside = bool (*)(const RwV3d& place, const RwV3d& direction);
    const Reals common{{Array::Rate, {32}}, {Array::ConeAngle, {60}}};
    const auto with = [&](RwInt32 type, Reals reals) {
        reals.insert(common.begin(), common.end());
        ParticleObject emitter = Emitter({1}, reals, type);
        if (type == EMITTER_VERTEX) emitter.integers[Array::NumVertex] = 1000;  // more than there are
        return emitter;
    };
    static constexpr float kInCone = 0.865f;
    const std::pair<ParticleObject, Inside> cases[] = {
        {with(EMITTER_BASIC, {}), [](auto& place, auto& way) { return RwV3dLength(place) == 0 && way.x > kInCone; }},
        {with(EMITTER_SPHERE, {{Array::Min_Radius, {1}}, {Array::Max_Radius, {2}}}),
         [](auto& place, auto& way) { return RwV3dLength(place) < 2.3f && place.y * way.y >= 0 && way.x > kInCone; }},
        {with(EMITTER_TORUS, {{Array::Radius, {3}}, {Array::Max_Cross_Section_Radius, {0.2f}}}),
         [](auto& place, auto&) {
             return std::fabs(std::hypot(place.x, place.z) - 3) < 0.4f && std::fabs(place.y) <= 0.2f;
         }},
        {with(EMITTER_VERTEX, {{Array::Positions, {0, 1, 0, 0, 0, -1}}, {Array::Normals, {0, 1, 0, 0, 0, -1}}}),
         [](auto& place, auto& way) { return RwV3dDotProduct(place, way) > kInCone; }},
    };
    for (const auto& [emitter, inside] : cases) {
        const Instance effect({emitter, Container()});
        Move(effect, {10, 0, 0});
        effect.Run(1);
        int good = 0, sides[2] = {};
        for (const ParticleX_Particle& particle : effect.Particles()) {
            good += inside(particle.Position - RwV3d{10, 0, 0}, particle.Velocity);
            ++sides[particle.Velocity.z < (emitter.type == EMITTER_VERTEX ? -0.6f : 0)];
        }
        EXPECT_EQ(good, 64) << emitter.type;
        EXPECT_GT(std::min(sides[0], sides[1]), 16) << "lopsided: " << emitter.type;
    }

    const Instance empty({with(EMITTER_VERTEX, {}), Container()});
    empty.Run(1);
    EXPECT_FALSE(empty.handle->HasActiveParticles());
}

TEST_F(Particles, ParticlesAreSourcesWhereverTheyLive) {
    const Instance effect({Emitter({1}, {{Array::Rate, {1, 0}}}), Container({2}, {}, true),
                           Emitter({3}, {{Array::InitVel, {0}}}, EMITTER_CONTAINER), Container()});
    Move(effect, {0, 5, 0});
    effect.Run(16);
    EXPECT_EQ(effect.handle->GetParticleCount(), 2) << "only the first container counts";
    const RwV3d newest = Instance::ParticlesOf(*effect.Item().child).back().Position;
    EXPECT_NEAR(RwV3dLength(newest - RwV3d{0.5f, 5, 0}), 0, 1e-4f);
}

TEST_F(Particles, TheyFallAreSlowedAndFeelFields) {
    const struct {
        Reals look;
        ParticleObject field;
        RwV3d velocity;
    } cases[] = {
        {{{Array::Gravity, {9}}, {Array::Speed, {2}}}, Field(NEWTON_FIELD, {0, 2, 0}), {1, -0.6f, 0}},
        {{{Array::Conserve, {0.5f}}}, Field(NEWTON_FIELD, {0, 2, 0}), {0.6f, 0, 0}},
        {{}, Field(NEWTON_FIELD, {0, 1, 0}), {1, 1.25f, 0}},
        {{}, Field(TYPE_VORTEX_FIELD, {-1, 0, 0}), {1, 0, 1.25f}},
    };
    for (const bool inherits : {false, true}) {
        for (const auto& [look, field, velocity] : cases) {
            const Instance effect({Emitter({1}), Container({2}, look, inherits), field});
            Move(effect, {7, 8, 9});
            effect.Run(2);
            EXPECT_NEAR(RwV3dLength(effect.Particles()[0].Velocity - velocity), 0, 1e-4f) << velocity.y << inherits;
        }
    }
}

TEST_F(Particles, TheDeadMakeRoomAndTheBoundsFollowTheRest) {
    const Instance effect({Emitter({1}, {{Array::Life, {1, 24}}, {Array::Size, {1, 2}}, {Array::InitVel, {30}}}),
                           Container({}, {}, true)});
    Move(effect, {100, 0, 0});
    effect.handle->SetBoundingRadius(-1);
    effect.handle->Scale(3);
    effect.Run(4);
    EXPECT_EQ(effect.Particles().size(), 6u);
    EXPECT_EQ(effect.Particles()[0].Size, 6);
    EXPECT_NEAR(effect.clump->atomics[0]->boundingSphere.radius, 2, 1e-3f);

    effect.handle->UpdateSeparately(-1, 0.5f);
    EXPECT_NEAR(effect.Item().emitterTime, 4 * kFrame + 0.02f, 1e-6f);
    EXPECT_NEAR(effect.Particles()[0].currTime, 2 * kFrame + 0.5f, 1e-6f);
    effect.handle->ResetAtomics();
    effect.Run(1);
    EXPECT_EQ(effect.Particles()[0].Size, 3) << "it begins anew";
}

struct ParticlePictures : AttachedPlugins, SceneFixture {
    void DrawParticles(const Instance& effect) {
        const RwRGBA ground{100, 100, 100, 255};
        RwCameraClear(camera, &ground, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        RwCameraBeginUpdate(camera);
        if (effect.clump) RpClumpRender(effect.clump);
        BravelT1RenderAlphaPass(true);
        RwCameraEndUpdate(camera);
    }
    // Two on one spot before the camera, each 8 metres wide.
    static ParticleObject Still() {
        ParticleObject emitter = Emitter({1}, {{Array::Rate, {1, 0}}, {Array::InitVel, {0}}, {Array::Size, {8}}});
        emitter.place.pos = {0, 0, 10};
        return emitter;
    }
};

TEST_F(ParticlePictures, EachBlendMode) {
    const struct {
        BravelP1BlendMode mode;
        float alpha;
        Pixel wanted;
    } cases[] = {
        {BravelP1Covers, 128, {85, 55, 25}},     {BravelP1Adds, 128, {180, 140, 100}},
        {BravelP1Subtracts, 128, {20, 60, 100}}, {BravelP1Covers, 8.5f, {99, 96, 94}},
        {BravelP1Covers, 7.5f, {100, 100, 100}},
    };
    for (const auto& [mode, alpha, wanted] : cases) {
        ParticleObject container = Container({}, {{Array::Red, {80.5f / 255}},
                                                  {Array::Green, {40.5f / 255}},
                                                  {Array::Blue, {0}},
                                                  {Array::Transparency, {1 - alpha / 255}}});
        container.blend = mode;
        const Instance effect({Still(), container});
        effect.Run(1);
        DrawParticles(effect);
        expect(320, 240, wanted, 2);
    }
}

TEST_F(ParticlePictures, TheyShowTheirPictureOfTheSheetAndFollowUntilTheyAreLetGo) {
    RwTexture* sheet = MakeTexture(64, [](int x, int y) {
        return RwRGBA{RwUInt8(x / 16 * 60), RwUInt8(y / 32 * 200), 0, 255};
    });
    for (const auto& [picture, wanted] : {std::pair{9.0f, Pixel{60, 0, 0}}, {-2, {120, 200, 0}}}) {
        ParticleObject container = Container({}, {{Array::TexFrame, {picture}}}, true);
        container.integers.insert({{Array::Columns, 4}, {Array::Rows, 2}});
        Instance effect({Still(), container});
        RpMaterialSetTexture(effect.Item().GetContainerMaterial(), sheet);
        effect.Run(1);
        const RwV3d aside{6, 0, 0};
        RwFrameTranslate(effect.clump->frame, &aside, rwCOMBINEREPLACE);
        DrawParticles(effect);
        expect(128, 240, wanted);
        expect(320, 240, {100, 100, 100});

        effect.handle->WantsToDie();
        RpClumpDestroy(std::exchange(effect.clump, nullptr));
        ParticleX_Update(12);  // counts as a short step
        DrawParticles(effect);
        expect(128, 240, wanted);
    }
    RwTextureDestroy(sheet);
}

// Between any two of these, all that is left is updated and drawn.
TEST_F(ParticlePictures, ClumpHandleAndDictionaryGoInEveryOrder) {
    enum Step { kLetGo, kHandle, kClump, kDictionary, kPurge };
    Step order[] = {kLetGo, kHandle, kClump, kDictionary, kPurge};
    RwSetDevice(nullptr);
    do {
        Instance effect(Everything());
        effect.Run(3);
        for (const Step step : order) {
            if (step == kLetGo && effect.handle) effect.handle->WantsToDie();
            if (step == kHandle) delete std::exchange(effect.handle, nullptr);
            if (step == kClump) RpClumpDestroy(std::exchange(effect.clump, nullptr));
            if (step == kDictionary) RtDictDestroy(std::exchange(effect.dictionary, nullptr));
            if (step == kPurge) ParticleX_Purge();
            if (effect.handle) {
                effect.handle->SetTime(0.5f);
                effect.handle->GetNthEmitterAtomic(1);
                effect.Run(1);
            }
            ParticleX_Update(kFrame);
            DrawParticles(effect);
        }
        ParticleX_Update(kFrame);
        ASSERT_EQ(ParticleX_AllocatedSets + ParticleX_AllocatedBatches, 0);
    } while (std::ranges::next_permutation(order).found);
}

TEST_F(Particles, ThoseThatAreLetGoFinishTheirLifeAndNoMore) {
    Instance effect(Everything());
    effect.Run(3);
    OwnedPtr<ParticleX_Handle> second(ParticleX_Handle::BindParticles(effect.clump, effect.dictionary));
    EXPECT_FALSE(effect.handle->HasActiveParticles()) << "the clump is another handle's now";
    RpClumpDestroy(std::exchange(effect.clump, nullptr));
    for (int frame = 0; frame < 29; ++frame) ParticleX_Update(kFrame);
    EXPECT_EQ(ParticleX_AllocatedSets, 6);
    for (int frame = 0; frame < 4; ++frame) ParticleX_Update(kFrame);
    EXPECT_EQ(ParticleX_AllocatedSets, 0);
}

TEST_F(ParticlePictures, DamagedFilesAreRefusedOrPlay) {
    const ParticleObjects objects = Everything();
    const std::vector<uint8_t> whole = assets::WriteParticles(objects);
    std::mt19937 random(5);
    RwSetDevice(nullptr);
    int played = 0;
    for (uint32_t round = GetFuzzRounds(1000); round > 0; --round) {
        std::vector<uint8_t> file = whole;
        Damage(file, 12, random, PutLE32);
        RtDict* dictionary = ReadDictionary(file);
        if (!dictionary) continue;
        const Instance effect(objects, dictionary);
        if (!effect.handle) continue;
        effect.handle->SetBoundingRadius(-1);
        effect.Run(4);
        DrawParticles(effect);
        ++played;
    }
    EXPECT_GT(played, 100);
}

}  // namespace
