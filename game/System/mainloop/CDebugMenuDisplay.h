// Draws the debug menu over each finished picture, and holds the game while it is open.
#pragma once

#include "game/QuorveFrameWork/CEventHandler.h"
#include "game/System/Locale/cStringTableDebugItem.h"

class CDebugMenuDisplay : public RWS::CEventHandler {
public:
    static void Create();
    static void Release();

    void HandleEvents(RWS::CMsg& msg) override;

private:
    CDebugMenuDisplay();
    ~CDebugMenuDisplay() override;

    // Calls a function when it is chosen.
    struct Action : RWS::DebugMenu::CCustomItem {
        explicit Action(void (*function)()) : m_function(function) {}
        void EditFunc(int) override { m_function(); }
        void (*m_function)();
    };
    Action m_printItem, m_writeItem;
    cStringTableDebugItem m_textsItem;
};
