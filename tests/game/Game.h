// The whole program over a disc that the test writes, frame by frame.
#pragma once

#include <string>

#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/ResetShutdown.h"
#include "game/System/startup/StartUp.h"
#include "platform/console/pad.h"
#include "tests/Machine.h"

class Game : public Machine {
protected:
    ~Game() override { Close(); }

    void Open() {
        RWS::StartUp::Open();
        m_open = true;
    }
    void Close() {
        if (m_open) RWS::StartUp::Close();
        m_open = false;
    }
    static void Frames(int count = 1) {
        for (int i = 0; i < count; ++i) RWS::StartUp::Frame();
    }
    // Holds the buttons of the first remote for a frame.
    static void Press(uint16_t buttons) {
        host::remote(0).buttons = buttons;
        Frames();
        host::remote(0).buttons = 0;
        Frames();
    }
    static const RWS::MainLoop::sUpdateData& Record() { return *RWS::MainLoop::GetUpdateData(); }

private:
    bool m_open = false;
};
