/*
 * Collects the atomics of a world into lists, one for each bit of their pass mask, and then draws
 * passes from these lists. Each atomic gets a callback that appends a letter to a shared string,
 * so the string shows what was drawn and in which order. The camera update stays open throughout a
 * test, and a test that needs a new picture ends it and begins another before collecting again.
 */
#include <gtest/gtest.h>

#include <string>

#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/rw/core/RwEngine.h"
#include "tests/Scene.h"

namespace {

// It is global because the render callback is a plain function pointer and can't capture anything.
std::string s_drawn;  // names of what was drawn, in order

// Nothing appears on a screen: the atomics write down that they were asked to be drawn.
struct PassRendererTest : testing::Test, Scene {
    PassRendererTest() {
        s_drawn.clear();
        RwCameraBeginUpdate(camera);
    }
    ~PassRendererTest() override { RwCameraEndUpdate(camera); }

    RpAtomic* Add(RwUInt32 passMask, const RwV3d& place) {
        RpAtomic* atomic = Place(MakeGeometry(BoxMesh(1), MakeMaterial({255, 255, 255, 255})), FrameAt(place));
        RpAtomicSetRenderCallBack(atomic, [](RpAtomic* atomic) {
            s_drawn += char('a' + atomic->alpha);
            return atomic;
        });
        // The alpha serves as the atomic's index in the world, so the first is drawn as "a". It
        // wraps after 256 atomics, so the larger test below compares only the number of letters.
        atomic->alpha = static_cast<RwUInt8>(world->atomics.size() - 1);
        return RwBravelAtomicSetPass(atomic, passMask);
    }

    std::string DrawPass(RwUInt32 mask, RwBravelAtomicFilter filter = nullptr) {
        s_drawn.clear();
        RwBravelAtomicRenderPass(mask, 0, filter);
        return s_drawn;
    }

    void Collect() { RwBravelWorldRender(world, rwBRAVELCOLLECT); }
};

TEST_F(PassRendererTest, AtomicsGoIntoTheListsOfTheirMask) {
    // Each lies in both sectors of the world.
    RpMesh floor;
    AddSquare(floor, {0, 0, 10}, {20, 0, 0}, {0, 0, -20});
    AddSector(floor, MakeMaterial({}));
    RpWorldAddSector(world, floor);
    Add(0x01, {0, 0, 10});
    Add(0x05, {2, 0, 10});
    Add(0x00, {-2, 0, 10});
    Add(0x80, {0, 2, 10});
    Add(0x01, {0, 0, -10});                      // behind the camera
    RpAtomicSetFlags(Add(0x01, {0, 0, 12}), 0);  // invisible
    RwBravelAtomicSetLightMask(world->atomics[1], 0x109);
    // The low byte holds the light mask 0x09 and the next one the pass mask 5, which setting the
    // lights must not disturb.
    EXPECT_EQ(world->atomics[1]->BrFlags, 0x0509);
    EXPECT_EQ(RwBravelAtomicGetPass(world->atomics[1]), 5u);

    Collect();
    EXPECT_EQ(world->atomics[0]->sectors.size(), 2u);
    // One entry for "a", two for "b" with its two bits, one for "d". Those with no mask, behind
    // the camera or invisible take none.
    EXPECT_EQ(RwBravelAtomics_UsedCurrent, 4u);
    EXPECT_EQ(world->atomics[4]->renderFrame, RwCameraGetRenderFrame());  // stamped though unseen
    EXPECT_EQ(DrawPass(0x01), "ba");                                      // the last one first
    EXPECT_EQ(DrawPass(0x84), "bd");
    // The lists are drawn from the lowest bit upwards: "ba", then "b", then "d". An atomic in two
    // lists is drawn twice.
    EXPECT_EQ(DrawPass(0xFF), "babd");
    EXPECT_EQ(DrawPass(0x00), "");

    // Once in a picture; each update of a camera begins a new one.
    Collect();
    // The second collection started with empty lists and skipped the atomics already stamped with
    // this frame.
    EXPECT_EQ(DrawPass(0xFF), "");
    RwCameraEndUpdate(camera);
    RwCameraBeginUpdate(camera);
    Collect();
    EXPECT_EQ(DrawPass(0xFF), "babd");
}

TEST_F(PassRendererTest, PreparingCollectsNothing) {
    RpMesh floor;
    AddSquare(floor, {0, 0, 10}, {5, 0, 0}, {0, 0, -5});
    AddSector(floor, MakeMaterial({}));
    AddSquare(floor, {0, 0, -40}, {5, 0, 0}, {0, 0, -5});
    RpWorldAddSector(world, floor);
    Add(0x01, {0, 0, 10});
    Add(0x01, {0, 0, -40});
    // If preparing stamped the atomics with the current frame, the collection after it would skip
    // them and the pass would stay empty.
    RwBravelWorldPrepare(world, 0x01, rwBRAVELCOLLECT);
    Collect();
    EXPECT_EQ(DrawPass(0x01), "a");
}

TEST_F(PassRendererTest, TheFilterChoosesTheCallback) {
    for (int i = 0; i < 4; ++i) Add(0x01, {RwReal(i), 0, 10});
    static int asked;
    // Being static, the counter keeps its value when the test is repeated in one process.
    asked = 0;
    Collect();
    // The filter returns 0 to 3 for the four atomics, and only the one given 1 calls the recording
    // callback.
    EXPECT_EQ(DrawPass(0x01, [](RpAtomic* atomic) { return ++asked, RwInt32(atomic->alpha); }), "b");
    EXPECT_EQ(asked, 4);
}

TEST_F(PassRendererTest, FlagsHoldForThePassOnly) {
    Add(0x01, {0, 0, 10});
    static RwUInt32 flags;
    RpAtomicSetRenderCallBack(world->atomics[0], [](RpAtomic* atomic) {
        flags = RwBravelWorldRenderFlags;
        return atomic;
    });
    Collect();
    EXPECT_EQ(RwBravelWorldRenderFlags, 0u);
    RwBravelWorldRenderFlags = rwBRAVELSHADOWCASTER;
    RwBravelAtomicRenderPass(0x01, rwBRAVELGEOMETRYONLY);
    // The flags of the pass are added to those already set, and afterwards the earlier value is
    // back.
    EXPECT_EQ(flags, rwBRAVELSHADOWCASTER | rwBRAVELGEOMETRYONLY);
    EXPECT_EQ(RwBravelWorldRenderFlags, rwBRAVELSHADOWCASTER);
    RwBravelWorldRenderFlags = 0;
}

TEST_F(PassRendererTest, WhatOverflowsIsCounted) {
    // One of the 401 is made invisible, so 400 atomics with two bits each give 800 entries. The
    // small steps in x keep them all in view.
    for (int i = 0; i < 401; ++i) Add(0x03, {RwReal(i % 20) * 0.1f, 0, 10});
    RpAtomicSetFlags(world->atomics[0], 0);
    Collect();
    EXPECT_EQ(RwBravelAtomics_UsedCurrent, 800u);
    EXPECT_EQ(RwBravelAtomics_OverflowCurrent, 0u);

    Add(0x01, {0, 0, 10});
    // Without a new update the atomics would still carry this frame's stamp and not be collected
    // again.
    RwCameraEndUpdate(camera);
    RwCameraBeginUpdate(camera);
    Collect();
    EXPECT_EQ(RwBravelAtomics_UsedCurrent, 800u);
    EXPECT_EQ(RwBravelAtomics_UsedMax, 800u);
    EXPECT_EQ(RwBravelAtomics_OverflowCurrent, 1u);
    EXPECT_EQ(RwBravelAtomics_OverflowMax, 1u);
    // The entry that found no room is counted but not drawn.
    EXPECT_EQ(DrawPass(0x01).size(), 400u);
}

TEST_F(PassRendererTest, PassesOfAnEarlierPictureAreNotDrawn) {
    Add(0x01, {0, 0, 10});
    Collect();
    // The list still points to the destroyed atomic, so a pass drawn in the next picture without
    // collecting must not touch it and reports a message instead.
    Destroy(world->atomics[0], RpAtomicDestroy);
    RwCameraEndUpdate(camera);
    RwCameraBeginUpdate(camera);
    static std::string message;
    RwSetMessageFunction([](const char* text) { message = text; });
    EXPECT_EQ(DrawPass(0x01), "");
    EXPECT_NE(message, "");
    RwSetMessageFunction(nullptr);
}

}  // namespace
