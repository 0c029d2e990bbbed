// What B and the keyboard's Escape mean where they don't simply lead back.
#include "game/System/DebugMenu/DebugMenu.h"
#include "tests/game/front/TourGame.h"

namespace {

// Opens a question with the button that asks it, expects the focus on its No, then answers with
// Back or Plus and expects the focus on that button again. Each Stop both acts and checks where
// the game ended up. OpenMenu jumps straight to the primal pad through the screen manager. The
// other tests follow Escape through the menus.
class FrontAnswers : public TourGame {
protected:
    bool OpenMenu() {
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_PrimalPad);
        return Go({Stop::Wait, "", "primalpad"});
    }
};

}  // namespace

TEST_F(FrontAnswers, BAndEscapeSayNoToEachQuestion) {
    constexpr Stop::Deed kNo[] = {Stop::Back, Stop::Plus};
    ASSERT_TRUE(BeginGame() && Go({Stop::Plus, "", "PauseWindow", "Resume1"}));
    // The second round presses the same button again, so it also shows that the first answer
    // closed the question.
    for (const Stop::Deed no : kNo) {
        EXPECT_TRUE(Go({Stop::Press, "Quit1", "PauseWindow", "LeaveNo"}) && Go({no, "", "PauseWindow", "Quit1"}));
    }
    Restart();
    ASSERT_TRUE(ToProfiles());
    for (const Stop::Deed no : kNo) {
        EXPECT_TRUE(Go({Stop::Press, "Delete0", "profilescreen", "PopUpNo"}) &&
                    Go({no, "", "profilescreen", "Delete0"}));
    }
    ASSERT_TRUE(OpenMenu());
    for (const Stop::Deed no : kNo) {
        EXPECT_TRUE(Go({Stop::Press, "QuitGame", "primalpad", "QuitNo"}) && Go({no, "", "primalpad", "QuitGame"}));
    }
    EXPECT_TRUE(Go({Stop::Back, "", nullptr})) << "without a question it leads back";
}

TEST_F(FrontAnswers, EscapeOpensAndClosesTheMenus) {
    ASSERT_TRUE(OpenMenu());
    EXPECT_TRUE(Go({Stop::Plus, "", nullptr}) && Go({Stop::Plus, "", "primalpad"}) && Go({Stop::Plus, "", nullptr}));
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Start);
    ASSERT_TRUE(Go({Stop::Wait, "", "titlestart"}));
    // The last of the three presses leaves the menu open, which the F1 below needs.
    for (const bool open : {true, false, true}) {
        Tap(SDL_SCANCODE_ESCAPE);
        EXPECT_EQ(IsHomeMenuOpen(), open);
    }
    Tap(SDL_SCANCODE_F1);
    Frames(2);
    EXPECT_FALSE(IsHomeMenuOpen()) << "what closed it opened it again";
}

TEST_F(FrontAnswers, TheOpenToolsKeepTheirButtons) {
    ASSERT_TRUE(OpenMenu());
    // The same key opens and closes the tools. While they are open Plus stays on the primal pad,
    // and once they are closed it leads away again.
    Tap(SDL_SCANCODE_2);
    ASSERT_TRUE(RWS::DebugMenu::IsActive());
    EXPECT_TRUE(Go({Stop::Plus, "", "primalpad"}));
    Tap(SDL_SCANCODE_2);
    EXPECT_TRUE(Go({Stop::Plus, "", nullptr}));
}
