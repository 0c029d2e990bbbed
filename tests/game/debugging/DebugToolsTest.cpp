/*
 * Opens the game with a developers' entity in its global stream, or without one, and checks what
 * the tools do with it. Attributes of the entity set the time step and the switches. Texts and
 * shapes are collected by static functions until they are dumped or the next tick comes, and the
 * debug menu mirrors the lights and textures that exist. Since part of this state is static, the
 * fixture puts the time settings back afterwards.
 */
#include "game/System/toolkits/debugtools/DebugTools.h"

#include <array>
#include <string>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/DebugMenu/CDebugMenuManager.h"
#include "game/System/ResourceDebug/RasterFormat.h"
#include "game/System/toolkits/cdebugtools/CDebugTools.h"
#include "game/System/toolkits/debugtools/DebugSwitches.h"
#include "game/System/toolkits/debugtools/DisplayDebugTools.h"
#include "platform/gx/gx.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpLight.h"
#include "tests/game/Game.h"

namespace {

using RWS::DebugMenu::CEntry;

class DevelopersTools : public Game {
protected:
    // These two are static and outlive the game, so a changed time step would reach the tests that
    // follow.
    ~DevelopersTools() override {
        RWS::Generic::CDebugTools::smTimeModifier = 1;
        RWS::Generic::CDebugTools::smForcedDTime = false;
    }

    // The global stream is read when the game opens, so the game is closed first, then the stream
    // is rewritten with the tools behind the usual remotes, and the game is opened anew.
    void OpenWith(const assets::PacketWriter& tools) {
        Close();
        assets::StreamWriter stream = Remotes();
        stream.Create(tools);
        const std::vector<uint8_t> bytes = stream.Write();
        putOnDisc("GlobalStream", {bytes.begin(), bytes.end()});
        Open();
        Frames(2);
    }
    // The section is begun here because the attributes that callers append must belong to it.
    static assets::PacketWriter Tools() {
        assets::PacketWriter packet("CDebugTools", assets::NameGUID("tools"));
        packet.Section("CDebugTools");
        return packet;
    }
    // Goes down the menu from its root, one label a level. Once a label is missing the entry stays
    // null through the remaining steps, so the result is null and nothing is looked up on it.
    static CEntry* Find(std::initializer_list<const char*> path) {
        CEntry* entry = &RWS::DebugMenu::CDebugMenuManager::GetInst().GetRoot();
        for (const char* label : path) entry = entry ? entry->Find(label) : nullptr;
        return entry;
    }
};

TEST_F(DevelopersTools, TheEntitySetsTheStepAndTheSwitches) {
    using namespace RWS::DebugSwitches;
    // Attribute 0 scales the step: half of 1/30 is 1/60, while the unmolested step keeps its 1/30.
    // Attributes 4 and 15 each turn on one switch, and a third one must stay off.
    OpenWith(Tools().Real(0, 0.5f).U32(4, 1).U32(15, 1));
    EXPECT_FLOAT_EQ(Record().FrameTick, 1 / 60.0f);
    EXPECT_FLOAT_EQ(Record().UnmolestedFrameTick, 1 / 30.0f);
    EXPECT_TRUE(GetSwitch(m_enable_message_flow_debug_info) && GetSwitch(m_enable_Metric_PS2));
    EXPECT_FALSE(GetSwitch(m_enable_collision_debug_info));
    // With attribute 1 set the step is 1/60, not the 1/10 that a factor of 3 would give.
    OpenWith(Tools().Real(0, 3).U32(1, 5));
    EXPECT_FLOAT_EQ(Record().FrameTick, 1 / 60.0f);
    OpenWith(Tools().Real(0, -1).U32(1, 0).U32(3, 1).Text(16, "never sent"));
    // A negative factor must not make time stand still or run backwards.
    EXPECT_GT(Record().FrameTick, 0);
    EXPECT_TRUE(std::string(RWS::DebugTools::GetText()).starts_with("RWS::Logic::Poll msg_MsgPreTick 0\n"));
}

TEST_F(DevelopersTools, TextThatDoesNotFitIsDroppedWhole) {
    Open();
    const std::string text(1500, 'a');
    // The buffer has room for one text of 1500 characters but not for two. The second is refused
    // as a whole, without a cut piece of it, and the single letter still fits afterwards.
    for (const char* piece : {text.c_str(), text.c_str(), "b"}) RWS::DebugTools::_Printf("%s", piece);
    EXPECT_EQ(RWS::DebugTools::GetText(), text + "b");
    RWS::DebugTools::DumpPrintf();
    EXPECT_STREQ(RWS::DebugTools::GetText(), "");
}

TEST_F(DevelopersTools, ShapesAreDrawnUntilTheNextTick) {
    using namespace RWS::DebugTools;
    host::Options options = host::options();
    // The test reads pixels back, so the host must really draw; it is restarted with that option
    // before the game opens.
    options.draw = true;
    host::start(options);
    Open();
    Frames(2);
    RwCamera* camera = Record().Camera;
    const RwMatrix view = *RwFrameGetLTM(RwCameraGetFrame(camera));
    const RwV3d ahead = view.pos + view.at * 5;
    // Clears to black, lets the tools draw what they hold, and returns one pixel near the middle
    // of the picture, where the shapes placed straight ahead must appear.
    const auto drawMiddle = [&] {
        constexpr RwRGBA kBlack{0, 0, 0, 255};
        RwCameraClear(camera, &kBlack, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        DisplayDebugTools::GetInstance()->Poll(camera, true);
        std::array<uint8_t, 3> pixel;
        gx::readPixels({322, 243, 1, 1}, pixel.data());
        return pixel;
    };
    Triangle(ahead + view.up, ahead - view.up + view.right, ahead - view.up - view.right, 200, 0, 0);
    // Red 200 comes out as about 100 on black, as the triangle is drawn half transparent.
    EXPECT_NEAR(drawMiddle()[0], 100, 2);
    Ellipsoid(ahead, 1, 1, 1, 0, 200, 0);
    EXPECT_GT(drawMiddle()[1], 50);
    // The next tick throws the shapes away, so the same pixel stays black.
    Frames();
    EXPECT_EQ(drawMiddle(), (std::array<uint8_t, 3>{}));
}

TEST_F(DevelopersTools, LightsAndTexturesAreListedWhileTheyLiveAlsoWhenOneEndsBlinking) {
    Open();
    RpLight* light = RpLightCreate(rpLIGHTSPOTSOFT);
    EXPECT_TRUE(Find({"Debug", "Lights"})->GetChildren().back()->GetText().ends_with("Soft Spot"));
    const size_t lights = Find({"Debug", "Lights"})->GetChildren().size();
    RpLightDestroy(light);
    // The menu entry must go with its light, or it would point to a destroyed one.
    EXPECT_EQ(Find({"Debug", "Lights"})->GetChildren().size(), lights - 1);

    RwRaster* raster = RwRasterCreate(64, 32, 32, rwRASTERTYPETEXTURE);
    RwTexture* texture = RwTextureCreate(raster);
    EXPECT_EQ(ResourceDebug::RasterFormat(*raster).bytes, 64 * 32 * 4);
    CEntry* entry = Find({"Debug", "Textures", "Other"})->GetChildren().back().get();
    EXPECT_TRUE(entry->GetText().ends_with("UnNamed "));
    Find({"Debug", "Textures", "Configure", "Show In Scene"})->SetValue("1");
    auto* item = static_cast<RWS::DebugMenu::CCustomItem*>(entry->GetData());
    int blinks = 0;
    // Selecting the item once a picture makes the texture blink by exchanging its raster. Sixteen
    // pictures are counted, and the loop then runs on until the texture has its own raster again,
    // so that it isn't destroyed while it holds the other one.
    for (int picture = 0; picture < 16 || texture->raster == raster; ++picture) {
        item->SelectedFunc();
        blinks += picture < 16 && texture->raster != raster;
    }
    // Half of the sixteen counted pictures show the exchanged raster.
    EXPECT_EQ(blinks, 8);
    Find({"Debug", "Textures", "Configure", "Show In Scene"})->SetValue("0");
    RwTextureDestroy(texture);
}

}  // namespace
