// The developers' overlay of the AI over "TestMinds", worked with a remote.
#include <string>

#include "game/AI/Debug/CAiDebug.h"
#include "game/AI/Manager.h"
#include "game/Controllers/CursorMsgs.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Core/DebugUtils/DrawList.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "tests/game/RealDiscGame.h"

namespace AI::Debug {
namespace {

using Characters::CAIController;

// Selects a unit in the running zone "TestMinds" with a simulated remote and checks what the
// overlay then prints, draws and lets him do. Each test first calls SelectTheHero, wrapped in
// ASSERT_NO_FATAL_FAILURE because an ASSERT inside a helper leaves only the helper. After that the
// tests press buttons or write the switches of s_pAiDebug directly, let frames pass, and look at
// the texts and triangles in the shared DrawList.
class AIOverlay : public RealDiscGame {
protected:
    AIOverlay() {
        RWS::StartUp::BootZone("TestMinds");
        Frames(15);
    }
    static CAIController& Hero() { return *Characters::GetPlayerPointer()->GetAIController(); }
    static bool& Switch(DebugSwitch which) { return s_pAiDebug->AccessDebugSwitch(which); }

    static void SelectTheHero() {
        RWS::DebugMenu::SetActive(true);
        // Editing this entry has to close the menu by itself, which is asserted before the pointer
        // comes into play.
        RWS::DebugMenu::Add("AI")->Find("Select Diagnostic Unit")->Edit(1);
        ASSERT_FALSE(RWS::DebugMenu::IsActive());
        host::remote(0).pointing = true;
        // Goes up from -0.3 in steps of 0.1 and stops at the first height where somebody is
        // highlighted. If nobody ever is, the null pointer fails the assertion after the loop.
        for (float y = -0.3f; y < 0.7f && !GetHighlightedController(); y += 0.1f) {
            host::remote(0).y = y;
            Frames(2);
        }
        ASSERT_EQ(GetHighlightedController(), &Hero());
        Press(WPAD_BUTTON_A);
        ASSERT_EQ(GetSelectedController(), &Hero());
    }
    // The texts of one more picture.
    static std::string Draw() {
        DebugLib::DrawList& list = DebugLib::DrawList::Get();
        // What earlier frames left behind goes first, so the result holds the lines of this one
        // Render.
        list.m_textLines.clear();
        list.ClearShapes();
        Render();
        std::string texts;
        for (const auto& line : list.m_textLines) texts += line.text + "\n";
        return texts;
    }
};

TEST_F(AIOverlay, SelectsWhomThePointerShowsAndSwitchesHisDisplays) {
    ASSERT_NO_FATAL_FAILURE(SelectTheHero());
    // The press of A that selected him must not make him jump as well: the overlay keeps the
    // buttons while a unit is selected.
    EXPECT_TRUE(OverridingPadButtons() && !Hero().GetOwner()->IsJumping() && !GetHighlightedController());
    EXPECT_EQ(Draw(), "");

    // The first press only shows the menu. Then round both its ends.
    for (const uint16_t button : {WPAD_BUTTON_LEFT, WPAD_BUTTON_UP, WPAD_BUTTON_RIGHT, WPAD_BUTTON_DOWN}) Press(button);
    // LEFT only showed the menu, UP went from the first entry round to the last, Pointer Control,
    // RIGHT switched that on, and DOWN went round to the first again.
    EXPECT_TRUE(Switch(dbgDiagPointerControl) && !Switch(dbgDiagShowInfo));
    Press(WPAD_BUTTON_LEFT);
    EXPECT_TRUE(IsDebugSwitchActive(&Hero(), dbgDiagShowInfo));
    // The switch counts for the selected unit alone, so his follower gets false.
    EXPECT_FALSE(IsDebugSwitchActive(Characters::FindFollower(&Hero()), dbgDiagShowInfo));
    EXPECT_TRUE(Draw().starts_with("Stuck = FALSE\n") && Draw().ends_with("Pointer Control\n"));

    RWS::DebugMenu::SetActive(true);
    Frames(2);
    Hero().GetOwner()->SetAnimationSpeed(1.5f);  // as a companion who catches up
    EXPECT_NE(Draw().find("Anim Speed Modifier = 1.50\n"), std::string::npos);
    // The text no longer ends with Pointer Control: while the debug menu is open, the overlay's
    // own menu isn't drawn.
    EXPECT_TRUE(Draw().ends_with("Num Target Ref = 0\n"));
    RWS::SendMsg("MsgCharacterIsDead", Hero().GetOwner());
    EXPECT_EQ(GetSelectedController(), nullptr);
}

TEST_F(AIOverlay, SendsTheSelectedWhereThePointerShows) {
    ASSERT_NO_FATAL_FAILURE(SelectTheHero());
    // Kept because Hero() asks for the player's character anew at each call, and the press of C
    // changes who that is.
    const CAIController& unit = Hero();
    Frames(10);
    Press(WPAD_BUTTON_C);  // the player takes the other hero
    ASSERT_NE(&Hero(), &unit);
    Switch(dbgDiagPointerControl) = true;
    host::remote(0).y = -0.2f;
    Frames(30);
    // A copy, so that frames drawn while he walks can't change the place he is measured against.
    const Cursor::TargetInfo shown = *Cursor::FindTargetInfo();
    ASSERT_EQ(shown.state, markerGo);
    Press(WPAD_BUTTON_B);
    Frames(90);
    EXPECT_TRUE(InRange2d(unit.GetPos(), shown.targetPos, 0.5f)) << unit.GetPos().z << " " << shown.targetPos.z;
}

TEST_F(AIOverlay, KeepsOnlyTheSelectedSearchAndLetsItFade) {
    ASSERT_NO_FATAL_FAILURE(SelectTheHero());
    AINavMesh* mesh = g_currentWorld->p_navMeshHead;
    AINavCell* cell = mesh->p_navCells;
    AStarDebugAddCell(Hero().GetNavFilter(), mesh, cell, true);
    Switch(dbgDiagShowAStar) = true;
    AStarDebugAddCell(Characters::FindFollower(&Hero())->GetNavFilter(), mesh, cell, true);
    AStarDebugAddCell(nullptr, mesh, cell, true);
    // Nothing was kept: the first call came before the switch was on, the second was for the
    // follower's search, the third had no filter.
    ASSERT_FALSE(s_pAiDebug->FindAStarEntry(cell));

    // Once a cell was reported as no successor, a later true doesn't turn it back.
    for (const bool successor : {true, false, true}) AStarDebugAddCell(Hero().GetNavFilter(), mesh, cell, successor);
    EXPECT_FALSE(s_pAiDebug->FindAStarEntry(cell)->successor);
    const auto alphaAfter = [&](int pictures) {
        for (int i = 0; i < pictures; ++i) Draw();
        const auto triangles = DebugLib::DrawList::Get().m_triangles.GetAll();
        return triangles.empty() ? 0 : triangles.front().col.alpha;
    };
    // The pictures add up over the three calls: full after 22, about half after 26, gone after 31.
    EXPECT_EQ(alphaAfter(22), 255);
    EXPECT_NEAR(alphaAfter(4), 136, 2);
    EXPECT_EQ(alphaAfter(5), 0);
}

// Heroes outlive their zone; the cells of their searches don't.
TEST_F(AIOverlay, WithAllSwitchesOnOutlivesItsZone) {
    ASSERT_NO_FATAL_FAILURE(SelectTheHero());
    for (int which = dbgShowTargets; which < dbgDiagAnimStateLogging; ++which) {
        Switch(static_cast<DebugSwitch>(which)) = which != dbgSelectDiagnosticUnit;
    }
    // After the change of zone only the address is used, as a key to look up; the cell itself is
    // gone by then.
    AINavCell* cell = Hero().GetCurrentAILocation().p_navCell;
    Hero().SetDestination({0, 0, 25});
    Frames(2);
    EXPECT_NE(Draw().find("Num Portal Links"), std::string::npos);
    ASSERT_TRUE(s_pAiDebug->FindAStarEntry(cell));
    CZoneManager::GetInstance()->Activate("TestObjects", nullptr, &CZoneManager::sDefaultTransitionIn,
                                          &CZoneManager::sDefaultTransitionOut);
    Frames(5);
    Draw();
    EXPECT_FALSE(s_pAiDebug->FindAStarEntry(cell));
}

}  // namespace
}  // namespace AI::Debug
