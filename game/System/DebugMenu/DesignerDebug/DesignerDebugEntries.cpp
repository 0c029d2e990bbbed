// The log lies in the core, which doesn't know the debug menu.
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/System/DebugMenu/DebugMenu.h"

void DesignerDebug::Init() {
    static constexpr bool kAlways = true;  // it is cleared also while it isn't shown
    RWS::DebugMenu::CEntry* group = RWS::DebugMenu::Add("Designer Debug");
    RWS::DebugMenu::Add("OnScreenDebug", bEnable, group);
    RWS::DebugMenu::Add("Clear", bReset, group);
    RWS::DebugMenu::Add("Debugger Output", g_logToOutputWindow, group);
    RWS::DebugMenu::AddOverlay(Render, kAlways, Reset);
    Reset();
}
