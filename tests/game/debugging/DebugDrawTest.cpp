/*
 * Queues lines, triangles and texts through the debug drawing calls and looks into the draw list
 * to see what was kept. Shapes gather in queues of fixed size until a picture is drawn, while
 * texts carry a time to live and are placed on the screen when they are printed. The last test
 * also sends stick and button messages, which the manager turns into button edges and a scrolled
 * list. The fixture opens a whole game, so the Frames calls decide when anything is drawn or
 * dropped.
 */
#include <gtest/gtest.h>

#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/DebugDraw/Manager.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/math/RpSpline.h"
#include "tests/game/Game.h"

namespace DebugLib {

class DebugDraw : public Game {
protected:
    // Opening the game may leave texts of its own, so the list is emptied after two frames and the
    // tests can count lines from index 0.
    DebugDraw() {
        Open();
        Frames(2);
        list.m_textLines.clear();
    }
    DrawList& list = DrawList::Get();
};

TEST_F(DebugDraw, ShapesWaitForAPictureAndFullQueuesDrop) {
    // One line more than the 16384 that fit. GetRequested also counts what was dropped: 16385
    // lines and one shaft for each of the two arrows make 16387.
    for (int i = 0; i < 16385; ++i) Line({}, {}, g_colRed);
    Arrow({}, {0, 0, 10}, g_colRed);
    Arrow({}, {}, g_colRed);
    // With rendering off no picture takes the shapes, so they must still be there after the frame;
    // the first picture after switching it on again empties both queues.
    RWS::MainLoop::Render::SetRenderControl(false);
    Frames();
    EXPECT_EQ(list.m_lines.GetAll().size(), 16384u);
    EXPECT_EQ(list.m_lines.GetRequested(), 16387u);
    const auto heads = list.m_triangles.GetAll();
    ASSERT_EQ(heads.size(), 4u);
    EXPECT_FLOAT_EQ((heads[0].p1 - heads[0].p3).Length(), 2);
    // An arrow without length has no direction to normalise, yet its head must have finite
    // corners.
    EXPECT_EQ(heads[3].p1, NVec3());
    RWS::MainLoop::Render::SetRenderControl(true);
    Frames();
    EXPECT_EQ(list.m_lines.GetRequested() + list.m_triangles.GetRequested(), 0u);
}

TEST_F(DebugDraw, ASplineEndsInAnArrow) {
    const RpSpline spline{.controlPoints = {{0, 0, 0}, {5, 1, 0}, {10, 0, 0}}};
    Spline(&spline, g_colRed);
    ASSERT_EQ(list.m_lines.GetAll().size(), 100u);
    // The tip of the last triangle must lie within a thousandth of the last control point.
    EXPECT_LT(list.m_triangles.GetAll().back().p2.SquareDistance({10, 0, 0}), 1e-6f);
}

TEST_F(DebugDraw, TextsInTheWorldShowOnlyWhereTheCameraLooks) {
    const RwMatrix& view = *RwFrameGetLTM(RwCameraGetFrame(Record().Camera));
    const NVec3 eye = view.pos, ahead = NVec3(view.at) * 5, above = NVec3(view.up) * 50;
    // Ahead, behind, far above and far below the view: 50 units up at a distance of 5 is well
    // outside the picture, so just the first text may stay.
    for (const NVec3& place : {eye + ahead, eye - ahead, eye + ahead + above, eye + ahead - above}) {
        PrintXYZ(place.x, place.y, place.z, "here");
    }
    ASSERT_EQ(list.m_textLines.size(), 1u);
    EXPECT_NEAR(list.m_textLines[0].y, RwRasterGetHeight(RwCameraGetRaster(Record().Camera)) / 2, 1);
}

TEST_F(DebugDraw, TextsLastForTheirTimeAndOnePictureEvenWhenItStands) {
    // The padded number alone would take 2000 characters, so the line is cut to 1023.
    Print("%s and %2000d", BufferText("%s", "once"), 1);
    Print(0.5f, g_colGreen, "a while");
    EXPECT_EQ(list.m_textLines[0].text.size(), 1023u);
    EXPECT_TRUE(list.m_textLines[0].text.starts_with("once and"));
    // The first text had no time and goes with its picture. The other has half a second, which
    // outlasts ten frames but not twenty.
    Frames(10);
    EXPECT_EQ(list.m_textLines.size(), 1u);
    Frames(10);
    EXPECT_TRUE(list.m_textLines.empty());

    // While game time stands still, texts without a time must still go with each picture, or ten
    // calls would leave ten lines.
    RWS::MainLoop::Logic::SetTargetTimeModifier(0, 0);
    for (int i = 0; i < 10; ++i) {
        Print("once");
        Frames();
    }
    EXPECT_EQ(list.m_textLines.size(), 1u);
    RWS::MainLoop::Logic::ResetTimeModifier();
    // A failed assertion doesn't end the program here; its message joins the texts on the screen.
    RWS_ASSERT(false, "on the screen");
    EXPECT_TRUE(list.m_textLines.back().text.ends_with("on the screen"));
}

TEST_F(DebugDraw, ButtonsHaveEdgesAndTheListScrolls) {
    // Plays the controller: whichever of the two linked messages is asked for, the answer is the
    // present value, so changing that field moves stick and button together.
    struct Remote : RWS::CEventHandler {
        void HandleEvents(RWS::CMsg& msg) override { RWS::MsgSetReal(msg, value); }
        float value = 1;
    } remote;
    RWS::CEventId c, stick;
    remote.RegisterMsg(c, "INQ_ACTN_SWAP");
    remote.RegisterMsg(stick, "MSG_STICK_Y");
    remote.LinkMsg(c, nullptr, 0);
    remote.LinkMsg(stick, nullptr, 0);
    Print(100, g_colWhite, "long");
    Frames();
    // Pressed holds just for the frame in which the value rises; on the next one the button is on
    // without being pressed.
    EXPECT_TRUE(ButtonPressed(btC) && !ButtonOn(btA));
    Frames();
    EXPECT_TRUE(ButtonOn(btC) && !ButtonPressed(btC));
    for (const float value : {0.0f, 1.0f, 0.0f}) {  // the second release brings it home
        EXPECT_LE(Manager::Instance()->GetListOrigin().y, 0);
        remote.value = value;
        Frames();
    }
    EXPECT_TRUE(ButtonReleased(btC));
    EXPECT_EQ(Manager::Instance()->GetListOrigin().y, 50);
    // The handler is a local object, so its messages are taken off before it goes out of scope.
    remote.UnRegisterMsg(c);
    remote.UnRegisterMsg(stick);
}

}  // namespace DebugLib
