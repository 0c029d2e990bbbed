/*
 * Checks what the WPAD and KPAD calls report when the state of a host::Remote is changed directly.
 * The callbacks write what they are told into one static string, and heard sleeps to let them run,
 * then returns the string and leaves it empty. Each expectation therefore covers only what came
 * since the one before, in its exact order.
 */
#include "platform/console/pad.h"
#include "tests/Machine.h"

namespace {

class HostRemotes : public Machine {
protected:
    HostRemotes() {
        s_heard.clear();
        WPADInit();
        KPADInit();
        // As the game does it: the extension callback is installed by the connect callback.
        const auto connected = [](int32_t channel, int32_t result) {
            note("connect", channel, result);
            // Installed only on success; a disconnection comes with -1 and leaves the callback as
            // it is.
            if (result == 0) WPADSetExtensionCallback(channel, extension);
            s_heard += "; ";
        };
        for (int32_t channel = 0; channel < 4; ++channel) KPADSetConnectCallback(channel, connected);
    }

    static void extension(int32_t channel, int32_t device) {
        note("extension", channel, device);
        // The format is noted before it is changed. It is set to 5 when a nunchuk comes, so the 0
        // that is heard at the next change shows that it was reset in between.
        s_heard += " format " + std::to_string(WPADGetDataFormat(channel)) + "; ";
        if (device == WPAD_DEVICE_NUNCHUK) WPADSetDataFormat(channel, 5);
    }

    static std::string heard() {
        host::sleep(20'000'000);
        return std::exchange(s_heard, {});
    }

private:
    static void note(const char* what, int32_t channel, int32_t value) {
        s_heard += std::string(what) + " " + std::to_string(channel) + " " + std::to_string(value);
    }

    static inline std::string s_heard;
};

TEST_F(HostRemotes, ReportConnectionsBeforeExtensions) {
    EXPECT_EQ(heard(), "connect 0 0; extension 0 1 format 0; ");
    host::remote(0).nunchuk = false;
    EXPECT_EQ(heard(), "extension 0 0 format 0; ");
    host::remote(0).nunchuk = true;
    host::remote(1).connected = true;
    // Remote 1 has no nunchuk, but its extension callback is still called once after the
    // connection, with device 0.
    EXPECT_EQ(heard(), "extension 0 1 format 0; connect 1 0; extension 1 0 format 0; ");
    WPADDisconnect(1);
    EXPECT_EQ(heard(), "connect 1 -1; ");
    EXPECT_EQ(heard(), "");
    EXPECT_NE(WPADProbe(1, nullptr), 0);
}

TEST_F(HostRemotes, GiveWhatTheDevicesHave) {
    host::Remote& remote = host::remote(0);
    // Z sits on the nunchuk, so it has to vanish from the result once the nunchuk is unplugged
    // below, although it stays set here.
    remote.buttons = WPAD_BUTTON_A | WPAD_BUTTON_Z;
    remote.pointing = true;
    remote.x = 0.25f;
    remote.y = -0.5f;
    remote.stickX = -96;
    remote.stickY = 40;
    remote.acc[0] = 512;
    remote.nunAcc[2] = -512;

    KPADStatus status[8];
    WPADFSStatus ring[16] = {};
    WPADSetAutoSamplingBuf(0, ring, 16);
    // 20 reads into a ring of 16 samples make the index wrap around.
    for (int i = 0; i < 20; ++i) ASSERT_EQ(KPADRead(0, status, 8), 1);  // once round
    EXPECT_EQ(status[0].hold, remote.buttons);
    EXPECT_EQ(status[0].dpd_valid_fg, 2);
    EXPECT_EQ(status[0].pos.x, 0.25f);
    EXPECT_EQ(status[0].pos.y, -0.5f);
    const WPADFSStatus& sample = ring[WPADGetLatestIndexInBuf(0)];
    EXPECT_EQ(sample.button, remote.buttons);
    EXPECT_EQ(sample.fsStickX, -96);
    EXPECT_EQ(sample.fsStickY, 40);
    EXPECT_EQ(sample.accX, 512);
    EXPECT_EQ(sample.fsAccZ, -512);
    EXPECT_EQ(sample.err, 0);

    remote.nunchuk = false;
    KPADDisableDPD(0);
    // Takes the ring away again, so that later reads have no buffer to fill.
    WPADSetAutoSamplingBuf(0, nullptr, 16);
    ASSERT_EQ(KPADRead(0, status, 8), 1);
    EXPECT_EQ(status[0].hold, WPAD_BUTTON_A);
    EXPECT_EQ(status[0].dpd_valid_fg, -1);

    remote.connected = false;
    KPADUnifiedWpadStatus unified;
    KPADGetUnifiedWpadStatus(0, &unified, 1);
    EXPECT_NE(unified.err, 0);
    // A remote that is gone gives no samples at all, not a last one repeated.
    EXPECT_EQ(KPADRead(0, status, 8), 0);
}

TEST_F(HostRemotes, TheSystemsSwitchKeepsTheMotorStill) {
    WPADControlMotor(0, WPAD_MOTOR_START);
    EXPECT_TRUE(host::remote(0).motor);
    WPADControlMotor(0, WPAD_MOTOR_STOP);
    EXPECT_FALSE(host::remote(0).motor);
    // The switch is set through a reference, and a start command given while it is off leaves the
    // motor still.
    host::rumbleEnabled() = false;
    WPADControlMotor(0, WPAD_MOTOR_START);
    EXPECT_FALSE(host::remote(0).motor);
    EXPECT_FALSE(WPADIsMotorEnabled());
    for (const bool on : {false, true}) {
        host::rumbleEnabled() = on;
        // Stopping and starting again shows that the switch is kept beyond one run, for off as
        // well as for on.
        host::stop();
        start(true);
        EXPECT_EQ(WPADIsMotorEnabled(), on) << "after the next start";
    }
}

}  // namespace
