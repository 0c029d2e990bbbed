// Draws the debug menu over each finished picture, and holds the game while it is open.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/Locale/cStringTableDebugItem.h"

class CDebugMenuDisplay : public RWS::CEventHandler {
public:
    static void Create();
    static void Release();

    void HandleEvents(RWS::CMsg& msg) override;

private:
    CDebugMenuDisplay();
    ~CDebugMenuDisplay() override;

    cStringTableDebugItem m_textsItem;
};
