// The order in which transparent atomics are drawn, and who waits for it.
#include <gtest/gtest.h>

#include <string>

#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/ICustomRenderer.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/world/RpClump.h"
#include "tests/Scene.h"
#include "tests/game/AttachedPlugins.h"

namespace {

// Writes down the names of what it draws.
struct Writer : ICustomRenderer {
    void CustomRender(RwCamera* camera, RpAtomic* atomic) override {
        EXPECT_EQ(camera, RwCameraGetCurrentCamera());
        drawn += static_cast<char>(atomic->alpha);
    }
    std::string drawn;
};

struct AlphaPassTest : testing::Test, AttachedPlugins, Scene {
    AlphaPassTest() {
        BravelT1ResetAlphaPass();
        RwCameraBeginUpdate(camera);
    }
    ~AlphaPassTest() override { RwCameraEndUpdate(camera); }

    RpAtomic* Box(const RwV3d& place, const RwRGBA& color = {255, 255, 255, 255}) {
        return Place(MakeGeometry(BoxMesh(1), MakeMaterial(color)), FrameAt(place));
    }
    RpAtomic* Transparent(char name, RwReal z) {
        RpAtomic* atomic = Box({0, 0, z});
        atomic->alpha = static_cast<RwUInt8>(name);
        BravelT1SetCRenderCB(atomic, &writer);
        return atomic;
    }
    std::string DrawPass(bool sort = true) {
        writer.drawn.clear();
        BravelT1RenderAlphaPass(sort);
        return writer.drawn;
    }

    Writer writer;
};

TEST_F(AlphaPassTest, TheFarthestComesFirst) {
    for (const auto& [name, z] : {std::pair{'a', 10.f}, {'b', 30.f}, {'c', 10.f}, {'d', 20.f}, {'e', 10.f}}) {
        Transparent(name, z);
    }
    const auto queue = [&] {
        for (RpAtomic* atomic : world->atomics) RpAtomicRender(atomic);
    };
    queue();
    EXPECT_EQ(DrawPass(), "bdace");
    EXPECT_EQ(DrawPass(), "");  // nobody waits any more
    queue();
    EXPECT_EQ(DrawPass(false), "edcba");
    BravelT1EnableAlphaSort = false;
    queue();
    EXPECT_EQ(DrawPass(), "edcba");
    BravelT1EnableAlphaSort = true;

    // Seen from the other side.
    RwCameraEndUpdate(camera);
    const RwV3d up{0, 1, 0};
    RwFrameRotate(RwCameraGetFrame(camera), &up, 180, rwCOMBINEREPLACE);
    RwCameraBeginUpdate(camera);
    queue();
    EXPECT_EQ(DrawPass(), "acedb");
}

TEST_F(AlphaPassTest, AnAtomicWaitsOnce) {
    RpAtomic* twice = RwBravelAtomicSetPass(Transparent('a', 10), 0x05);
    RpAtomic* dies = Transparent('b', 20);
    RwBravelWorldRender(world, rwBRAVELCOLLECT);
    RwBravelAtomicRenderPass(0x04, 0);
    RwBravelAtomicRenderPass(0x03, 0);
    Destroy(dies, RpAtomicDestroy);
    EXPECT_EQ(DrawPass(), "a");

    // What an earlier render has queued for nothing isn't missing from the picture.
    RpAtomicRender(twice);
    BravelT1ResetAlphaPass();
    RpAtomicRender(twice);
    EXPECT_EQ(DrawPass(), "a");
}

TEST_F(AlphaPassTest, MaterialsChooseHowTheyAreDrawn) {
    const struct {
        RwUInt8 alpha;
        bool twoSides;
        RwUInt32 blendMode, zWrite;
        RwUInt32 pass;
        RpAtomicCallBackRender callback;
        RwInt32 ops;
    } cases[] = {
        {255, false, 0, 0, 1, BravelT1StandardRenderCB, 0},    {255, true, 0, 0, 1, BravelT1TwoSidedRenderCB, 0},
        {254, false, 0, 0, 1, AlphaSortRenderCB, 1},           {128, false, 2, 0, 1, AlphaSortRenderCB, 3},
        {128, true, 2, 1, 1, BravelT1ZWriteRenderCB, 0x10003}, {255, false, 0, 0, 2, AlphaSortRenderCB, 0},
    };
    for (const auto& c : cases) {
        RpAtomic* atomic = Box({0, 0, 10}, {255, 255, 255, c.alpha});
        RpMaterial* material = atomic->geometry->materials[0];
        BravelT1MaterialSetIsDoubleSided(material, c.twoSides);
        BravelT1MaterialSetFrameBlendMode(material, c.blendMode);
        BravelT1MaterialSetZWriteMode(material, c.zWrite);
        BravelT1AtomicCheck(RwBravelAtomicSetPass(atomic, c.pass));
        SCOPED_TRACE(&c - cases);
        EXPECT_EQ(RpAtomicGetRenderCallBack(atomic), c.callback);
        EXPECT_EQ(BravelT1AtomicGetRecord(atomic).hasBlendOps, c.ops);
    }
}

// Nothing is drawn without a device, but who is asked to draw counts as rendered.
TEST_F(AlphaPassTest, WhoFadesWaitsToo) {
    RpAtomic* atomic = Box({0, 0, 10});
    BravelT1AtomicCheck(atomic);
    const auto isDrawnAtOnce = [&] {
        RpAtomicRender(atomic);
        return BravelT1AtomicWasRendered(atomic);
    };
    EXPECT_TRUE(isDrawnAtOnce());
    EXPECT_FALSE(BravelT1AtomicWasRendered(atomic));
    BravelT1AtomicSetMaterialAlpha(atomic, 254);  // nobody has said that it would change
    EXPECT_TRUE(isDrawnAtOnce());
    RpAtomicSetAlpha(atomic, 128);
    EXPECT_FALSE(isDrawnAtOnce());
    DrawPass();
    EXPECT_TRUE(BravelT1AtomicWasRendered(atomic));
    RpAtomicSetAlpha(atomic, 255);
    EXPECT_TRUE(isDrawnAtOnce());
    RwBravelAtomicSetPass(atomic, 2);
    EXPECT_FALSE(isDrawnAtOnce());
}

TEST_F(AlphaPassTest, AFadeEndsWhereItBegan) {
    RpClump* clump = RpClumpCreate();
    RpAtomic* atomic = RpAtomicCreate();
    RpClumpAddAtomic(clump, atomic);
    const BravelT1Atomic& record = BravelT1AtomicGetRecord(atomic);
    BravelT1AtomicSetBlendOP(atomic, AlphaOpADD);
    BravelT1SetNoSort(atomic);
    for (const int alpha : {128, -5, 200}) {
        BravelT1ClumpConfigureAlpha(clump, alpha);
        EXPECT_EQ(BravelT1ClumpGetAlpha(clump), std::max(alpha, 0));
        EXPECT_EQ(record.hasBlendOps, AlphaOpFIXB);
        EXPECT_EQ(RpAtomicGetRenderCallBack(atomic), AlphaSortRenderCB);
    }
    BravelT1ClumpConfigureAlpha(clump, 300);
    EXPECT_EQ(BravelT1ClumpGetAlpha(clump), 255);
    EXPECT_EQ(record.hasBlendOps, AlphaOpADD);
    EXPECT_EQ(record.isAlpha, 0);
    EXPECT_EQ(RpAtomicGetRenderCallBack(atomic), BravelT1NoSortRenderCB);
    RpClumpDestroy(clump);
    EXPECT_EQ(BravelT1ClumpGetAlpha(nullptr), 0);
}

TEST_F(AlphaPassTest, TheLargestLayerOfASkyComesFirst) {
    static std::string drawn;
    drawn.clear();
    RpClump* sky = RpClumpCreate();
    for (const auto& [name, size] : {std::pair{'a', 1.f}, {'b', 3.f}, {'c', 2.f}, {'d', 3.f}}) {
        RpAtomic* layer = Box({0, 0, 0});
        const RwV3d scale{size, size, size};
        RwFrameScale(layer->frame, &scale, rwCOMBINEREPLACE);
        layer->alpha = static_cast<RwUInt8>(name);
        RpAtomicSetRenderCallBack(layer, [](RpAtomic* atomic) {
            drawn += static_cast<char>(atomic->alpha);
            return AlphaSortRenderCB(atomic);  // a layer may queue itself while the others are drawn
        });
        RpClumpAddAtomic(sky, layer);
    }
    SortRenderClump(sky);
    EXPECT_EQ(drawn, "bdca");
    while (!sky->atomics.empty()) RpClumpRemoveAtomic(sky, sky->atomics.back());
    RpClumpDestroy(sky);
}

TEST_F(AlphaPassTest, StatesStayAsTheyWere) {
    const std::pair<RwRenderState, RwInt32> states[] = {
        {rwRENDERSTATEZWRITEENABLE, 1},           {rwRENDERSTATECULLMODE, rwCULLMODECULLFRONT},
        {rwRENDERSTATEVERTEXALPHAENABLE, 0},      {rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONGREATEREQUAL},
        {rwRENDERSTATEALPHATESTFUNCTIONREF, 169},
    };
    for (const auto& [state, value] : states) RwRenderStateSet(state, value);
    const RpAtomicCallBackRender callbacks[] = {BravelT1StandardRenderCB, BravelT1TwoSidedRenderCB,
                                                BravelT1ZWriteRenderCB, BravelT1NoSortRenderCB, AlphaSortRenderCB};
    for (const auto& callback : callbacks) {
        for (const auto& [operation, alpha] : {std::pair{AlphaOpNONE, 255}, {AlphaOpFIXB, 255}, {AlphaOpFIXB, 128}}) {
            RpAtomic* atomic = Box({0, 0, 10});
            BravelT1Atomic& record = BravelT1AtomicGetRecord(atomic);
            record.hasBlendOps = operation;
            record.alpha = alpha;
            callback(atomic);
            BravelT1RenderAlphaPass(true);
            for (const auto& [state, value] : states) {
                EXPECT_EQ(RwRenderStateGetInt(state), value) << state << " callback " << &callback - callbacks;
            }
        }
    }
    RwRenderStateSetDefaults();
}

}  // namespace
