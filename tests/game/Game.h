// The whole program over a disc that the test writes, frame by frame.
#pragma once

#include <string>

#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/ResetShutdown.h"
#include "game/System/startup/StartUp.h"
#include "platform/console/pad.h"
#include "tests/Machine.h"
#include "tools/assets/StreamWriter.h"

class Game : public Machine {
protected:
    Game() {
        const std::vector<uint8_t> stream = Remotes().Write();
        putOnDisc("GlobalStream", {stream.begin(), stream.end()});
    }
    ~Game() override { Close(); }

    // The disc that is built with the tests, in the place of the test's own.
    void PutRealDisc() {
        const std::filesystem::path folder = discPath("").parent_path();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directory_symlink(
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "disc", folder);
        DVDInit();
    }

    // The least that a global stream holds. The stick, A and Z answer their inquiries.
    static assets::StreamWriter Remotes() {
        assets::StreamWriter stream;
        for (const uint32_t port : {0u, 1u}) {
            assets::PacketWriter remote("CWiiControlBehaviour", assets::NameGUID(port ? "remote1" : "remote0"));
            remote.Section("CWiiControlBehaviour").U32(0, port).Text(2, "MSG_STICK_X").Text(3, "MSG_STICK_Y");
            stream.Create(remote.Text(8, "INQ_ACTN_JUMP").Text(10, "INQ_ACTN_RANGED").Text(17, "INQ_ACTN_ANY"));
        }
        stream.Create(assets::PacketWriter("CWiiControlManager", assets::NameGUID("remotes")));
        return stream;
    }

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
