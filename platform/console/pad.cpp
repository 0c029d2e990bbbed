/*
 * Turns the state of host::Remote into callbacks and samples. WPADInit starts an alarm that
 * compares each remote with what its channel last reported and calls back on a difference, while
 * KPADRead and the probes look at the remote directly when asked. Both sides share s_channels.
 * WPADInit clears it, so callbacks, rings and formats have to be set afterwards.
 */
#include "platform/console/pad.h"

#include <utility>

#include "platform/host/host.h"

namespace {

constexpr int32_t kChannels = 4;
constexpr int64_t kReportPeriod = 10'000'000;  // nanoseconds
constexpr uint16_t kNunchukButtons = WPAD_BUTTON_Z | WPAD_BUTTON_C;
// Equals neither device value, so the first comparison after a connection always finds a change.
constexpr int32_t kUnreported = -1;

struct Channel {
    WPADCallback connect = nullptr;
    WPADExtensionCallback extension = nullptr;
    WPADCallback info = nullptr;  // of a question that the next report answers
    int32_t infoResult = WPAD_RESULT_OK;
    bool connected = false;        // as last reported
    int32_t device = kUnreported;  // as last reported
    uint32_t format = 0;
    WPADFSStatus* ring = nullptr;
    // latest is the place of the newest sample in the ring, not the next free one.
    uint32_t ringLength = 0, latest = 0;
    bool sensing = true;
};
Channel s_channels[kChannels];

// One channel's turn of the alarm. The remote is read afresh, and the order counts: format,
// connection, extension, then the answer to a question.
void reportChanges(int32_t number) {
    Channel& channel = s_channels[number];
    host::Remote& remote = host::remote(number);
    // Without a nunchuk the ring gets no new samples, so its format must be gone before anybody hears of it.
    if (!remote.connected || !remote.nunchuk) channel.format = 0;
    // The new state is noted only when there is somebody to tell. A remote that was there before
    // the callback was set is therefore still reported on the next turn.
    if (channel.connect && channel.connected != remote.connected) {
        channel.connected = remote.connected;
        channel.device = kUnreported;
        channel.connect(number, remote.connected ? WPAD_RESULT_OK : WPAD_RESULT_NO_CONTROLLER);
    }
    const int32_t device = remote.nunchuk ? WPAD_DEVICE_NUNCHUK : WPAD_DEVICE_CORE;
    // Read after the connect callback has run, so an extension callback installed there gets its
    // first report in this same turn. Until a connection has been reported, nothing is said of
    // extensions.
    if (channel.extension && channel.connected && channel.device != device) {
        channel.device = device;
        channel.extension(number, device);
    }
    // Emptied before the call, so that the callback can ask the next question without having it
    // wiped out on return.
    if (channel.info) std::exchange(channel.info, nullptr)(number, channel.infoResult);
}

// Z and C sit on the nunchuk; without one their bits are masked out, whatever the host holds for
// them.
uint16_t buttonsOf(const host::Remote& remote) {
    return remote.nunchuk ? remote.buttons : remote.buttons & ~kNunchukButtons;
}

void addSample(Channel& channel, const host::Remote& remote) {
    if (!channel.ring) return;
    // Moves on first and writes then: in a ring of 16 the first sample lands at 1, and 15 is
    // followed by 0. The length must not be 0 while a ring is set.
    channel.latest = (channel.latest + 1) % channel.ringLength;
    WPADFSStatus& sample = channel.ring[channel.latest];
    // Clears what an older lap left behind. The dots, the error and, for a bare remote, the
    // nunchuk's fields stay zero.
    sample = {};
    sample.button = buttonsOf(remote);
    sample.accX = remote.acc[0];
    sample.accY = remote.acc[1];
    sample.accZ = remote.acc[2];
    if (!remote.nunchuk) return;
    sample.fsAccX = remote.nunAcc[0];
    sample.fsAccY = remote.nunAcc[1];
    sample.fsAccZ = remote.nunAcc[2];
    sample.fsStickX = remote.stickX;
    sample.fsStickY = remote.stickY;
}

}  // namespace

void WPADInit() {
    // Kept between calls, so that a second WPADInit replaces the alarm instead of adding another.
    static int s_alarm = 0;
    host::cancel(s_alarm);
    for (Channel& channel : s_channels) channel = {};
    s_alarm = host::every(kReportPeriod, [] {
        for (int32_t number = 0; number < kChannels; ++number) reportChanges(number);
    });
}

void KPADInit() { s_channels[0].sensing = true; }

void KPADEnableAimingMode(bool) {}  // only the sensor bar's dots would know of it

void KPADSetConnectCallback(int32_t channel, WPADCallback callback) { s_channels[channel].connect = callback; }

void WPADSetExtensionCallback(int32_t channel, WPADExtensionCallback callback) {
    s_channels[channel].extension = callback;
}

// The connect callback doesn't run in here; the next turn of the alarm notices the loss.
void WPADDisconnect(int32_t channel) { host::remote(channel).connected = false; }

void WPADSetAutoSleepTime(uint8_t) {}  // the devices here keep their own hours

int32_t WPADProbe(int32_t channel, uint32_t* device) {
    const host::Remote& remote = host::remote(channel);
    if (!remote.connected) return WPAD_RESULT_NO_CONTROLLER;
    if (device) *device = remote.nunchuk ? WPAD_DEVICE_NUNCHUK : WPAD_DEVICE_CORE;
    return WPAD_RESULT_OK;
}

// The battery is filled in before this returns, and info stays untouched without a remote. Only
// the callback waits for the next report. A second question before then replaces the first one's
// callback and result.
int32_t WPADGetInfoAsync(int32_t channel, WPADInfo* info, WPADCallback callback) {
    const int32_t result = WPADProbe(channel, nullptr);
    if (result == WPAD_RESULT_OK) info->battery = host::remote(channel).battery;
    s_channels[channel].info = callback;
    s_channels[channel].infoResult = result;
    return result;
}

uint32_t WPADGetDataFormat(int32_t channel) { return s_channels[channel].format; }

int32_t WPADSetDataFormat(int32_t channel, uint32_t format) {
    s_channels[channel].format = format;
    return WPAD_RESULT_OK;
}

// Starting again at 0 keeps the index inside a new ring that is shorter than the old one.
void WPADSetAutoSamplingBuf(int32_t channel, WPADFSStatus* ring, uint32_t length) {
    s_channels[channel].ring = ring;
    s_channels[channel].ringLength = length;
    s_channels[channel].latest = 0;
}

uint32_t WPADGetLatestIndexInBuf(int32_t channel) { return s_channels[channel].latest; }

// Gives one sample at most, however many there is room for, made from the remote's present state.
// The ring moves on here and not with the alarm, so a call with no room or no remote adds nothing
// to it.
int32_t KPADRead(int32_t channel, KPADStatus* samples, uint32_t count) {
    const host::Remote& remote = host::remote(channel);
    if (!remote.connected || count == 0) return 0;
    addSample(s_channels[channel], remote);
    const bool sensing = s_channels[channel].sensing, pointing = remote.pointing && sensing;
    samples[0] = {};
    samples[0].hold = buttonsOf(remote);
    if (pointing) samples[0].pos = {remote.x, remote.y};
    samples[0].dist = 1;
    // Switched-off sensing wins: it gives -1 even while the host has a pointer, and pos stays at
    // zero.
    samples[0].dpd_valid_fg = pointing ? 2 : sensing ? 0 : -1;
    samples[0].clicked = remote.clicked;
    return 1;
}

// Fills the first entry only. Without a remote it holds no buttons and the error -1.
void KPADGetUnifiedWpadStatus(int32_t channel, KPADUnifiedWpadStatus* samples, uint32_t count) {
    const host::Remote& remote = host::remote(channel);
    const int8_t error = remote.connected ? 0 : -1;
    if (count > 0) samples[0] = {remote.connected ? buttonsOf(remote) : uint16_t(0), error};
}

void KPADEnableDPD(int32_t channel) { s_channels[channel].sensing = true; }
void KPADDisableDPD(int32_t channel) { s_channels[channel].sensing = false; }

void KPADSetPosParam(int32_t, float, float) {}  // a mouse needs no smoothing

void WPADControlMotor(int32_t channel, uint32_t command) {
    // The rumble switch is looked at when the command comes; any command but START stops the
    // motor.
    host::remote(channel).motor = command == WPAD_MOTOR_START && host::rumbleEnabled();
}

bool WPADIsMotorEnabled() { return host::rumbleEnabled(); }
