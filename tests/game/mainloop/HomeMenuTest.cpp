/*
 * Opens the home menu over a running game by button, by call and by a key event, and checks when
 * the game stands still. An open menu and a lost focus each hold the game, and both must be over
 * before it runs again; bans keep either from taking hold. Menu and rumble are shared state, which
 * the fixture puts back after each test.
 */
#include "game/System/HomeMenu/HomeMenu.h"

#include <SDL.h>

#include "tests/game/Game.h"

class HomeMenu : public Game {
protected:
    HomeMenu() { Open(); }
    ~HomeMenu() override {
        EndHomeMenu();
        host::rumbleEnabled() = true;
    }
    static bool IsRunning() { return RWS::MainLoop::Logic::IsRunning(); }
};

TEST_F(HomeMenu, HoldsTheGameWhileItIsOpen) {
    Press(WPAD_BUTTON_HOME | WPAD_BUTTON_B);
    EXPECT_FALSE(IsHomeMenuOpen()) << "with B it is a developer's command";
    Press(WPAD_BUTTON_HOME);
    EXPECT_TRUE(IsHomeMenuOpen());
    EXPECT_FALSE(IsRunning());
    Press(WPAD_BUTTON_HOME);
    EXPECT_FALSE(IsHomeMenuOpen());
    EXPECT_TRUE(IsRunning());
    Press(WPAD_BUTTON_HOME);
    EXPECT_FALSE(IsHomeMenuOpen()) << "too soon";
    // For a while after closing the button is ignored; fifteen frames are enough to get past that.
    Frames(15);
    Press(WPAD_BUTTON_HOME);
    EXPECT_TRUE(IsHomeMenuOpen());
}

TEST_F(HomeMenu, StaysShutWhileAnybodyBansIt) {
    for (const eHomeMenuBanTypes ban :
         {eHBB_LoadSave, eHBB_BootSequence, eHBB_HUD, eHBB_FMV, eHBB_Fade, eHBB_UIScreen}) {
        DisableHomeMenu(ban);
        // Bans are kept by kind and not counted. When the kind is Fade it is banned twice here and
        // lifted once below, yet the menu opens at the end. Lifting another kind, even one not
        // banned, must not lift this one.
        DisableHomeMenu(eHBB_Fade);
        EnableHomeMenu(ban == eHBB_Fade ? eHBB_HUD : eHBB_Fade);
        ShowHomeMenu();
        EXPECT_FALSE(IsHomeMenuOpen()) << ban;
        EnableHomeMenu(ban);
    }
    ShowHomeMenu();
    EXPECT_TRUE(IsHomeMenuOpen());
}

TEST_F(HomeMenu, DoesWhatIsChosen) {
    ShowHomeMenu();
    Frames(2);
    Press(WPAD_BUTTON_DOWN);
    Press(WPAD_BUTTON_A);
    EXPECT_FALSE(host::rumbleEnabled());
    // The second press takes back the first, since the selection stays on the same button.
    Press(WPAD_BUTTON_A);
    EXPECT_TRUE(host::rumbleEnabled());

    host::Remote& mouse = host::remote(0);
    mouse.pointing = true;
    mouse.y = 0.3f;  // "Quit" lies below the middle
    Frames();
    mouse.x = 0.6f;
    mouse.clicked = true;
    Frames();
    Press(WPAD_BUTTON_A);
    EXPECT_TRUE(IsHomeMenuOpen() && !IsShuttingDown()) << "a click beside the buttons";
    EndHomeMenu();
    mouse.x = 0;
    mouse.clicked = false;
    ShowHomeMenu();
    Frames(2);
    // The pointer lies on "Quit" but is not clicked, so A goes to the entry selected by buttons,
    // which just closes the menu.
    Press(WPAD_BUTTON_A);
    EXPECT_FALSE(IsHomeMenuOpen() || IsShuttingDown()) << "a pointer at rest chooses nothing";
    ShowHomeMenu();
    Frames(2);
    mouse.clicked = true;
    Press(WPAD_BUTTON_A);
    EXPECT_TRUE(IsShuttingDown());
    EXPECT_FALSE(IsRestartWanted());
}

TEST_F(HomeMenu, StandsBehindAWindowThatHasLostTheFocus) {
    // The event goes through SDL's own queue, and the frames give the host time to read it and the
    // game time to act.
    const auto tell = [](uint8_t what) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
        Frames(2);
        return IsRunning();
    };
    EXPECT_TRUE(tell(SDL_WINDOWEVENT_FOCUS_LOST)) << "it never had the focus";
    EXPECT_TRUE(tell(SDL_WINDOWEVENT_FOCUS_GAINED));
    DisableHomeMenu(eHBB_LoadSave);
    EXPECT_TRUE(tell(SDL_WINDOWEVENT_FOCUS_LOST)) << "loading goes on";
    // The focus is still lost, so the game has to stop now, without a new event: the loss is
    // remembered through the ban.
    EnableHomeMenu(eHBB_LoadSave);
    Frames(2);
    EXPECT_FALSE(IsRunning());
    ShowHomeMenu();
    EXPECT_FALSE(tell(SDL_WINDOWEVENT_FOCUS_GAINED)) << "the menu is still open";
    EndHomeMenu();
    Frames(2);
    EXPECT_TRUE(IsRunning());
}

TEST_F(HomeMenu, IsHeardWhileNoFramePasses) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.scancode = SDL_SCANCODE_HOME;
    SDL_PushEvent(&event);
    // Has to read the devices by itself, as no frame does it here.
    CheckHomeButtonInput();
    EXPECT_TRUE(IsHomeMenuOpen());
    // Lets go of the key and has that read, so that it is not still down in the next test.
    event.type = SDL_KEYUP;
    SDL_PushEvent(&event);
    host::pollDevices();
}
