// What the HOME menu shows and hears: four buttons, for both remotes, with or without their pointers.
#pragma once

#include "game/System/DebugMenu/HeldButton.h"
#include "platform/rw/RwTypes.h"

class MenuPainter;

class CHomeMenu {
public:
    enum eChoice { eNothing = -1, eContinue, eRumble, eRestart, eQuit };

    CHomeMenu();
    eChoice Update();  // once a frame
    void Draw() const;

private:
    static constexpr int kButtons = 4;
    void Point(const RwV2d& place);

    int m_selected = eContinue;
    int m_age = 0;  // in frames
    bool m_pointing = false;
    RwV2d m_pointer;  // fractions of the picture
    HeldButton m_accept, m_back, m_up, m_down;
};
