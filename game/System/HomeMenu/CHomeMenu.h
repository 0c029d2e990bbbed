// What the HOME menu shows and hears: four buttons, for both remotes, with or without their pointers.
#pragma once

#include "game/System/DebugMenu/HeldButton.h"
#include "game/System/Types/MenuPointer.h"

class CHomeMenu {
public:
    enum eChoice { eNothing = -1, eContinue, eRumble, eRestart, eQuit };

    CHomeMenu();
    eChoice Update();  // once a frame
    int GetSelected() const { return m_selected; }
    void Draw() const;

private:
    static constexpr int kButtons = 4;
    int FindPointed() const;  // the button below the pointer, or eNothing
    void Move(int step);

    int m_selected = eContinue;
    int m_age = 0;  // in frames
    MenuPointer m_pointer;
    HeldButton m_accept, m_back, m_up, m_down;
};
