/*
 * Checks that the modes set through the RenderState functions arrive where they should, reading
 * them back from the chip's state in gx::state(), from RenderWare's own render states and from the
 * getters. The hook tests watch two global function pointers that cTevCBHandle objects share, so
 * what one handle sets shows only together with the others alive beside it. Modes are global too
 * and outlive a test, and a setter may skip a value it already remembers, so the order of calls
 * within a test matters.
 */
#include "game/System/Graphics/RenderState.h"

#include <gtest/gtest.h>

#include <optional>
#include <string>

#include "game/System/Graphics/cTevCBHandle.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/gx/gx.h"
#include "platform/rw/draw/RwRenderState.h"

using namespace RenderState;

namespace {

std::string s_called;

// One function per letter, so the pointers differ and can be compared, while s_called records the
// order in which they ran.
template <char name>
RwUInt32 Hook(StTevSetupData*) {
    s_called += name;
    return name;
}

struct RenderStateTest : testing::Test {
    // The blend mode outlives the test, so each one ends on the ordinary mode.
    ~RenderStateTest() override { SetBlend(Blend); }

    static void Call(RwBravelRvlTevCB hook) {
        StTevSetupData data;
        if (hook) hook(&data);
    }
};

TEST_F(RenderStateTest, HooksNestByPriority) {
    s_called.clear();
    cTevCBHandle a(1.0f), b(0.5f), c(1.0f);
    a.SetCallBacks(nullptr, Hook<'a'>, nullptr);
    EXPECT_EQ(_Current_RwBravelRvlPreTevCB, Hook<'a'>);
    EXPECT_EQ(_Current_RwBravelRvlPostTevCB, nullptr);
    {
        // Lives only in this block: its destructor has to take the hook out again.
        cTevCBHandle d(2.0f);
        d.SetCallBacks(nullptr, nullptr, Hook<'D'>);
        EXPECT_EQ(_Current_RwBravelRvlPostTevCB, Hook<'D'>);
    }
    EXPECT_EQ(_Current_RwBravelRvlPostTevCB, nullptr);
    a.SetCallBacks(nullptr, Hook<'a'>, Hook<'A'>);
    b.SetCallBacks(nullptr, Hook<'b'>, Hook<'B'>);
    c.SetCallBacks(nullptr, Hook<'c'>, Hook<'C'>);
    Call(_Current_RwBravelRvlPreTevCB);
    Call(_Current_RwBravelRvlPostTevCB);
    // A higher priority lies further out, and at equal priority the later handle does. So c, a, b
    // go in and B, A, C come out, nested like brackets.
    EXPECT_EQ(s_called, "cabBAC");
}

TEST_F(RenderStateTest, TheEleventhHandleStaysOut) {
    std::optional<cTevCBHandle> handles[11];
    for (auto& handle : handles) handle.emplace(1.0f);
    // Ten handles fit. The eleventh can be made, given a hook and destroyed without touching the
    // others.
    handles[10]->SetCallBacks(nullptr, Hook<'x'>, nullptr);
    EXPECT_EQ(_Current_RwBravelRvlPreTevCB, nullptr);
    handles[3]->SetCallBacks(nullptr, Hook<'a'>, nullptr);
    handles[10].reset();
    EXPECT_EQ(_Current_RwBravelRvlPreTevCB, Hook<'a'>);
}

TEST_F(RenderStateTest, BlendModesReachTheChip) {
    const struct {
        E_Blend mode;
        GXBlendMode blend;
        GXBlendFactor source, destination;
        GXCompare test;
        int reference;  // -1: what it was
    } cases[] = {
        {Blend, GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_INVSRCALPHA, GX_GREATER, 0},
        {OneBit, GX_BM_BLEND, GX_BL_ONE, GX_BL_ZERO, GX_GREATER, 128},
        {HalfBlend, GX_BM_BLEND, GX_BL_ONE, GX_BL_INVSRCALPHA, GX_GREATER, 0},
        {Add, GX_BM_BLEND, GX_BL_ONE, GX_BL_ONE, GX_ALWAYS, -1},
        {SubModSrcAlpha, GX_BM_SUBTRACT, GX_BL_SRCALPHA, GX_BL_ONE, GX_GREATER, 0},
        {AddModSrcAlpha, GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_ONE, GX_GREATER, 0},
        {Sub, GX_BM_SUBTRACT, GX_BL_ONE, GX_BL_ONE, GX_ALWAYS, -1},
        {Multiply, GX_BM_BLEND, GX_BL_DSTCLR, GX_BL_ZERO, GX_ALWAYS, -1},
        {MultiplyX2, GX_BM_BLEND, GX_BL_DSTCLR, GX_BL_SRCCLR, GX_ALWAYS, -1},
        {AddModDestAlpha, GX_BM_BLEND, GX_BL_DSTALPHA, GX_BL_ONE, GX_ALWAYS, -1},
        {NoBlend, GX_BM_BLEND, GX_BL_ONE, GX_BL_ZERO, GX_ALWAYS, -1},
    };
    // A reference, so it shows the live state after each call.
    const gx::State& chip = gx::state();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.mode);
        // Read before the call, because the GX_ALWAYS modes leave the old reference: Add comes
        // after HalfBlend and keeps its 0.
        const int before = chip.alphaTest.reference;
        SetBlend(c.mode);
        EXPECT_EQ(GetBlend(), c.mode);
        EXPECT_EQ(chip.blend, (GXBlend{c.blend, c.source, c.destination}));
        EXPECT_EQ(chip.alphaTest.function, c.test);
        EXPECT_EQ(chip.alphaTest.reference, c.reference < 0 ? before : c.reference);
    }
    // After Unknown nobody knows what the chip does, so the ordinary equation comes back.
    SetBlend(Unknown);
    // Set behind SetBlend's back. The second Unknown has to write again although the mode is the
    // same.
    GXSetBlendMode(GX_BM_SUBTRACT, GX_BL_ONE, GX_BL_ONE);
    SetBlend(Unknown);
    EXPECT_EQ(chip.blend.mode, GX_BM_BLEND);
}

TEST_F(RenderStateTest, FogFollowsTheBlendMode) {
    g_CurrentFogMode = true;
    g_CurrentFogColour = 0xFF102030;
    // In the combining modes the fog colour is the one that leaves the target unchanged: 0 when
    // added or subtracted, white when multiplied, and about one half when the product is doubled.
    const std::pair<E_Blend, uint32_t> cases[] = {
        {Blend, 0xFF102030},  {Add, 0}, {Sub, 0}, {Multiply, 0xFFFFFFFF}, {MultiplyX2, 0x80808080},
        {NoBlend, 0xFF102030}};
    for (const auto& [mode, colour] : cases) {
        SetBlend(mode);
        EXPECT_EQ(uint32_t(RwRenderStateGetInt(rwRENDERSTATEFOGCOLOR)), colour) << mode;
    }
    SetFogOff();
    EXPECT_FALSE(g_CurrentFogMode);
}

TEST_F(RenderStateTest, DepthAndCulling) {
    for (const auto& [mode, test, write] : {std::tuple{NoZBuffer, false, false},
                                            {NormalZBuffer, true, true},
                                            {CompareZOnly, true, false},
                                            {WriteZOnly, false, true},
                                            {UnknownZState, false, true}}) {
        SetZMode(mode);
        EXPECT_EQ(GetZMode(), mode);
        EXPECT_EQ(gx::state().depth.test, test) << mode;
        EXPECT_EQ(gx::state().depth.write, write) << mode;
    }
    SetZMode(NormalZBuffer);

    // CullNone first, so that the next CullBack is a change and reaches the chip.
    SetCullMode(CullNone);
    SetCullMode(CullBack);
    EXPECT_EQ(gx::state().cull, GX_CULL_BACK);
    g_CurrentCullInvert = 1;
    SetCullMode(CullBack);  // nothing new, so nothing is set
    EXPECT_EQ(gx::state().cull, GX_CULL_BACK);
    // The inversion acts once a different mode is set: front arrives as back here, and back as
    // front below.
    SetCullMode(CullFront);
    EXPECT_EQ(gx::state().cull, GX_CULL_BACK);
    SetCullMode(CullBack);
    EXPECT_EQ(gx::state().cull, GX_CULL_FRONT);
    g_CurrentCullInvert = 0;
}

TEST_F(RenderStateTest, TheDefaultDoesNotTrustWhatWasRemembered) {
    SetCullMode(CullBack);
    // Goes past SetCullMode, which still remembers CullBack. A default that relied on that memory
    // would leave culling off.
    RwRenderStateSet(rwRENDERSTATECULLMODE, rwCULLMODECULLNONE);
    SetBlend(Sub);
    RWS::MainLoop::Render::DefaultState();
    EXPECT_EQ(RwRenderStateGetInt(rwRENDERSTATECULLMODE), rwCULLMODECULLBACK);
    EXPECT_EQ(GetBlend(), Blend);
}

}  // namespace
