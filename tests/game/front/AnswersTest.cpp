// What B and the keyboard's Escape mean where they don't simply lead back.
#include "game/LoadSave/CLoadSaveManager.h"
#include "tests/game/front/TourGame.h"

namespace {

class FrontAnswers : public TourGame {
protected:
    bool OpenMenu() {
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_PrimalPad);
        return Go({Stop::Wait, "", "primalpad"});
    }
};

}  // namespace

TEST_F(FrontAnswers, BAndEscapeSayNoToEachQuestion) {
    for (const Stop::Deed no : {Stop::Back, Stop::Plus}) {
        const Stop inTheLevel[] = {{Stop::Plus, "", "PauseWindow", "Resume1"},
                                   {Stop::Press, "Quit1", "PauseWindow", "LeaveNo"},
                                   {no, "", "PauseWindow", "Quit1"},
                                   {Stop::Plus, "", "EnForest11"}};
        ASSERT_TRUE(BeginGame() && Walk(inTheLevel));
        Restart();
        const Stop amongTickets[] = {{Stop::Press, "Delete0", "profilescreen", "PopUpNo"},
                                     {no, "", "profilescreen", "Delete0"}};
        ASSERT_TRUE(ToProfiles() && Walk(amongTickets));
        const Stop inTheMenu[] = {
            {Stop::Press, "QuitGame", "primalpad", "QuitNo"}, {no, "", "primalpad", "QuitGame"}, {no, "", nullptr}};
        ASSERT_TRUE(OpenMenu() && Walk(inTheMenu));
        LoadSave::CLoadSaveManager::GetInstance()->DeleteGameAsync(0, nullptr);
        Restart();
    }
}

TEST_F(FrontAnswers, EscapeOpensAndClosesTheMenus) {
    ASSERT_TRUE(OpenMenu());
    EXPECT_TRUE(Go({Stop::Plus, "", nullptr}) && Go({Stop::Plus, "", "primalpad"}) && Go({Stop::Plus, "", nullptr}));
    UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Start);
    ASSERT_TRUE(Go({Stop::Wait, "", "titlestart"}));
    for (const bool open : {true, false, true}) {
        Tap(SDL_SCANCODE_ESCAPE);
        EXPECT_EQ(IsHomeMenuOpen(), open);
    }
    EndHomeMenu();
}
