// What effect clumps keep in files.
#include <algorithm>

#include <gtest/gtest.h>

#include "game/System/Graphics/BravelT1Render.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Geometry.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "platform/rw/core/RwEngine.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/core/RwStream.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "tests/game/AttachedPlugins.h"
#include "tools/assets/Bytes.h"
#include "tools/assets/EngineObject.h"

namespace {

using Bytes = std::vector<uint8_t>;

template <class... Values>
Bytes Pack(Values... values) {
    assets::Bytes bytes;
    const auto put = [&](auto value) {
        if constexpr (std::is_floating_point_v<decltype(value)>) {
            bytes.Real(value);
        } else {
            bytes.U32(static_cast<uint32_t>(value));
        }
    };
    (put(values), ...);
    return bytes.Take();
}

// What follows the first chunk header of this type and length.
uint8_t* FindPayload(Bytes& bytes, uint32_t type, size_t length) {
    const Bytes header = Pack(type, length);
    const auto found = std::search(bytes.begin(), bytes.end(), header.begin(), header.end());
    return found == bytes.end() ? nullptr : &*found + 12;
}

template <class Read>
auto ReadFrom(const Bytes& bytes, Read read) {
    const RwMemory memory{const_cast<uint8_t*>(bytes.data()), static_cast<RwUInt32>(bytes.size())};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    RwStreamSkip(stream, 12);
    const auto result = read(stream);
    RwStreamClose(stream);
    return result;
}

// Reads it once with each byte spoilt, and once cut off at each length: nothing may go wrong but the reading.
template <class Read, class Destroy>
void Damage(const Bytes& good, Read read, Destroy destroy) {
    RwSetMessageFunction([](const char*) {});
    for (size_t i = 12; i < good.size(); ++i) {
        Bytes bytes = good;
        for (const uint8_t bits : {0xFF, 0x80, 0x01}) {
            bytes[i] = good[i] ^ bits;
            destroy(ReadFrom(bytes, read));
        }
        bytes.resize(i);
        EXPECT_EQ(ReadFrom(bytes, read), nullptr) << i;
    }
    RwSetMessageFunction(nullptr);
}

struct EffectClumpFormat : testing::Test, AttachedPlugins {
    static Bytes Write(RpClump* clump) {
        return assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); });
    }

    // One atomic on one frame, with a material of everything.
    static Bytes Model() {
        RpMaterial* material = RpMaterialCreate();
        BravelT1MaterialSetIsDoubleSided(material, true);
        BravelT1MaterialSetZWriteMode(material, 1);
        BravelT1MaterialSetFrameBlendMode(material, 2);
        BravelT1MaterialSetAnimation(material, 1);
        RpGeometry* geometry = RpGeometryCreate(3, 1, rpGEOMETRYPRELIT);
        RpGeometryAddMaterial(geometry, material);
        RpMaterialDestroy(material);
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetGeometry(atomic, geometry);
        RpGeometryDestroy(geometry);
        RwFrame* frame = RwFrameCreate();
        const RwV3d pivot{1, 2, 3};
        BravelT1FrameSetMode(frame, BravelT1FrameFacingUpright);
        BravelT1FrameSetPos(frame, &pivot);
        BravelT1FrameSetScale(frame, 4);
        RpClump* clump = RpClumpCreate();
        RpClumpSetFrame(clump, frame);
        RpAtomicSetFrame(atomic, frame);
        RpClumpAddAtomic(clump, atomic);
        const Bytes bytes = Write(clump);
        RpClumpDestroy(clump);
        return bytes;
    }
};

// An animation from black to a bright, half transparent red within two seconds.
Bytes Dictionary() {
    // clang-format off
    return Pack(0xA04, 4 + 12 + 4 + 12 + 20 + 48, 0x37002,
                1,
                0xA05, 4 + 12 + 20 + 48, 0x05537002,
                7,  // the number that the artist's tool gave it
                0x1B, 20 + 48, 0x37002,
                0xA02, 2, 1, 0, 2.0f,  // two keys of one node
                -1, 0.0f, 1.0f, 0.0f, 0.0f, 0.0f,
                0, 2.0f, 0.5f, 1.0f, 0.0f, 0.0f);
    // clang-format on
}

TEST_F(EffectClumpFormat, EachObjectHasItsChunk) {
    Bytes bytes = Model();
    const struct {
        uint32_t type;
        Bytes payload;
    } chunks[] = {
        {0xA01, Pack(1, 0x00010002, 1)},
        {0xA03, Pack(1)},
        {0xA06, Pack(1, 0x00010003)},  // taken over from the material
        {0xA0B, Pack(2, 1.0f, 2.0f, 3.0f)},
    };
    for (const auto& [type, payload] : chunks) {
        const uint8_t* found = FindPayload(bytes, type, payload.size());
        ASSERT_TRUE(found) << std::hex << type;
        EXPECT_EQ(Bytes(found, found + payload.size()), payload) << std::hex << type;
    }

    const Bytes unknownMode = Pack(7);
    std::copy(unknownMode.begin(), unknownMode.end(), FindPayload(bytes, 0xA0B, 16));
    RpClump* clump = ReadFrom(bytes, RpClumpStreamRead);
    ASSERT_TRUE(clump);
    RpAtomic* atomic = clump->atomics[0];
    EXPECT_EQ(RpAtomicGetRenderCallBack(atomic), BravelT1ZWriteRenderCB);
    EXPECT_TRUE(BravelT1GeometryHasAnimatedMaterials(atomic->geometry));
    const RpMaterial* material = atomic->geometry->materials[0];
    EXPECT_TRUE(BravelT1MaterialGetIsDoubleSided(material));
    EXPECT_EQ(BravelT1MaterialGetFrameBlendMode(material), 0x00010002u);
    EXPECT_TRUE(RpMaterialCMAnimExists(material));
    EXPECT_EQ(RpMaterialCMAnimGetInterpolator(material), nullptr);  // nobody has made a dictionary current
    EXPECT_EQ(BravelT1FrameGetMode(clump->frame), BravelT1FrameNormal);
    EXPECT_EQ(BravelT1FrameGetPos(clump->frame)->z, 3);
    EXPECT_EQ(BravelT1FrameGetScale(clump->frame), 1);

    // A copy draws like its original.
    RpClump* copy = RpClumpClone(clump);
    EXPECT_EQ(RpAtomicGetRenderCallBack(copy->atomics[0]), BravelT1ZWriteRenderCB);
    EXPECT_EQ(BravelT1FrameGetPos(copy->frame)->y, 2);
    RpClumpDestroy(copy);
    RpClumpDestroy(clump);
}

TEST_F(EffectClumpFormat, DictionariesComeBackAsTheyWere) {
    const Bytes bytes = Dictionary();
    RtDict* dictionary = ReadFrom(bytes, BravelT1DictionaryStreamRead);
    ASSERT_TRUE(dictionary);
    EXPECT_EQ(assets::WriteObject([&](RwStream* stream) { return RtDictStreamWrite(dictionary, stream); }), bytes);
    EXPECT_EQ(BravelT1DictionaryGetAnimation(dictionary, 1), nullptr);
    EXPECT_EQ(BravelT1DictionaryGetAnimation(nullptr, 0), nullptr);
    EXPECT_EQ(BravelT1DictionarySchemaGetAnimation(0), nullptr);

    // Materials that are read now play it.
    Bytes model = Model();
    const Bytes first = Pack(0);
    std::copy(first.begin(), first.end(), FindPayload(model, 0xA01, 12) + 8);
    RtDictSchemaSetCurrentDict(BravelT1DictionaryGetSchema(), dictionary);
    RpClump* clump = ReadFrom(model, RpClumpStreamRead);
    RtDictSchemaSetCurrentDict(BravelT1DictionaryGetSchema(), nullptr);
    ASSERT_TRUE(clump);
    RpMaterial* material = RpMaterialClone(clump->atomics[0]->geometry->materials[0]);
    EXPECT_TRUE(RpMaterialCMAnimSetCurrentTime(material, 0.5f));
    EXPECT_TRUE(RpMaterialCMAnimAddAnimTime(material, 0.5f));
    RpMaterialCMAnimApplyUpdate(material);
    EXPECT_EQ(*RpMaterialGetColor(material), (RwRGBA{128, 0, 0, 191}));
    RpMaterialDestroy(material);
    RpClumpDestroy(clump);
    RtDictDestroy(dictionary);
}

TEST_F(EffectClumpFormat, ColoursBlendBetweenTheirKeys) {
    const RtAnimInterpolatorInfo& scheme = *RtAnimGetInterpolatorInfo(kBravelT1KeyFrameScheme);
    BravelT1KeyFrame from{{0, 1}, {0, 0, 0, 1}}, to{{24, 3}, {1, 0.5f, 0, 0}};
    BravelT1InterpFrame frame{};
    scheme.keyFrameInterpolateCB(&frame, &from, &to, 1.5f, nullptr);
    EXPECT_EQ(frame.color.red, 0.25f);
    EXPECT_EQ(frame.color.alpha, 0.75f);
    to.time = 1.01f;  // too near to blend
    scheme.keyFrameInterpolateCB(&frame, &from, &to, 1.009f, nullptr);
    EXPECT_EQ(frame.color.red, 0);

    // A start without red leaves the red alone; a sum that is too bright becomes white.
    const BravelT1InterpFrame start{0, 0, {0, 0.5f, 1, 1}}, bright{0, 0, {0.75f, 0.75f, 0.75f, 0.75f}};
    frame = bright;
    scheme.keyFrameMulRecipCB(&frame, &start);
    EXPECT_EQ(frame.color.red, 0.75f);
    EXPECT_EQ(frame.color.green, 1.5f);
    scheme.keyFrameAddCB(&frame, &frame, &bright);
    RpMaterial* material = RpMaterialCreate();
    scheme.keyFrameApplyCB(material, &frame);
    EXPECT_EQ(*RpMaterialGetColor(material), (RwRGBA{255, 255, 255, 255}));
    RpMaterialDestroy(material);
}

// An animation of anything else would be applied to a material all the same.
TEST_F(EffectClumpFormat, DictionariesTakeColoursOnly) {
    RtAnimInterpolatorInfo other = *RtAnimGetInterpolatorInfo(kBravelT1KeyFrameScheme);
    other.typeID = 0x7E57;
    RtAnimRegisterInterpolationScheme(&other);
    Bytes bytes = Dictionary();
    const Bytes colours = Pack(kBravelT1KeyFrameScheme), others = Pack(other.typeID);
    std::copy(others.begin(), others.end(), std::search(bytes.begin(), bytes.end(), colours.begin(), colours.end()));
    EXPECT_EQ(ReadFrom(bytes, BravelT1DictionaryStreamRead), nullptr);
}

TEST_F(EffectClumpFormat, DamageIsNoticedOrHarmless) {
    Bytes model = Model();
    Damage(model, RpClumpStreamRead, RpClumpDestroy);
    const Bytes shorter = Pack(8);
    std::copy(shorter.begin(), shorter.end(), FindPayload(model, 0xA01, 12) - 8);
    EXPECT_EQ(ReadFrom(model, RpClumpStreamRead), nullptr);

    // What has been read can be played.
    Damage(Dictionary(), BravelT1DictionaryStreamRead, [](RtDict* dictionary) {
        RtAnimAnimation* animation = BravelT1DictionaryGetAnimation(dictionary, 0);
        RtAnimInterpolator* interpolator = RtAnimInterpolatorCreate(1, sizeof(BravelT1InterpFrame));
        if (RtAnimInterpolatorSetCurrentAnim(interpolator, animation)) {
            RtAnimInterpolatorSetCurrentTime(interpolator, 1.5f);
        }
        RtAnimInterpolatorDestroy(interpolator);
        RtDictDestroy(dictionary);
    });
}

}  // namespace
