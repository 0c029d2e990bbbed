// The remotes and their nunchuks, read from host::Remote: nothing above knows where buttons and pointer come from.
//
// Connect, extension and information callbacks come on the main thread from host::RunCallbacks, with a report every
// 10 ms: while the clock stands, a loss goes unnoticed. The first extension report follows the connect callback, which
// may install the extension callback. A remote without a nunchuk is in format 0. Main thread only. Channels are 0 to 3.
#pragma once

#include <cstdint>

enum WPADButton : uint16_t {
    WPAD_BUTTON_LEFT = 0x0001,
    WPAD_BUTTON_RIGHT = 0x0002,
    WPAD_BUTTON_DOWN = 0x0004,
    WPAD_BUTTON_UP = 0x0008,
    WPAD_BUTTON_PLUS = 0x0010,
    WPAD_BUTTON_ESCAPE = 0x0020,  // of a keyboard, which presses PLUS with it
    WPAD_BUTTON_2 = 0x0100,
    WPAD_BUTTON_1 = 0x0200,
    WPAD_BUTTON_B = 0x0400,
    WPAD_BUTTON_A = 0x0800,
    WPAD_BUTTON_MINUS = 0x1000,
    WPAD_BUTTON_Z = 0x2000,
    WPAD_BUTTON_C = 0x4000,
    WPAD_BUTTON_HOME = 0x8000,
};
enum WPADResult : int32_t { WPAD_RESULT_OK = 0, WPAD_RESULT_NO_CONTROLLER = -1 };
enum WPADDevice : int32_t { WPAD_DEVICE_CORE = 0, WPAD_DEVICE_NUNCHUK = 1 };
enum WPADMotor : uint32_t { WPAD_MOTOR_STOP = 0, WPAD_MOTOR_START = 1 };

struct WPADInfo {
    uint8_t battery;  // 0 to 4
};

// A dot of the sensor bar; the machine here reports the pointer itself and leaves them zero.
struct WPADDot {
    int16_t x, y;
    uint16_t size;
    uint8_t traceId;
};

// One sample of a remote with a nunchuk. Stick right and up are positive, full deflection is 96; forces are in 512ths.
struct WPADFSStatus {
    uint16_t button;
    int16_t accX, accY, accZ;
    WPADDot obj[4];
    int8_t err;  // 0: valid
    int16_t fsAccX, fsAccY, fsAccZ;
    int8_t fsStickX, fsStickY;
};

// One sample of the remote alone. The pointer runs from -1 to 1 each way, y down.
struct KPADStatus {
    uint32_t hold;
    struct {
        float x, y;
    } pos;
    float dist;           // to the picture, in metres
    int8_t dpd_valid_fg;  // 2: the pointer is seen, 0: it isn't, -1: it is switched off
    bool clicked;         // the newest of the held buttons is the pointing device's own
};

struct KPADUnifiedWpadStatus {
    uint16_t button;
    int8_t err;  // 0: valid
};

using WPADCallback = void (*)(int32_t channel, int32_t result);
using WPADExtensionCallback = void (*)(int32_t channel, int32_t device);

void WPADInit();
void KPADInit();
void KPADEnableAimingMode(bool enable);

void KPADSetConnectCallback(int32_t channel, WPADCallback callback);
void WPADSetExtensionCallback(int32_t channel, WPADExtensionCallback callback);
void WPADDisconnect(int32_t channel);
void WPADSetAutoSleepTime(uint8_t minutes);

int32_t WPADProbe(int32_t channel, uint32_t* device);  // 0 when a remote is there; the device may be null
int32_t WPADGetInfoAsync(int32_t channel, WPADInfo* info, WPADCallback callback);  // one question at a time

uint32_t WPADGetDataFormat(int32_t channel);
int32_t WPADSetDataFormat(int32_t channel, uint32_t format);

// The caller's ring of samples: each KPADRead adds one. Null takes the ring back.
void WPADSetAutoSamplingBuf(int32_t channel, WPADFSStatus* ring, uint32_t length);
uint32_t WPADGetLatestIndexInBuf(int32_t channel);

int32_t KPADRead(int32_t channel, KPADStatus* samples, uint32_t count);  // how many came, the newest first
void KPADGetUnifiedWpadStatus(int32_t channel, KPADUnifiedWpadStatus* samples, uint32_t count);

void KPADEnableDPD(int32_t channel);  // pointer sensing
void KPADDisableDPD(int32_t channel);
void KPADSetPosParam(int32_t channel, float playRadius, float sensitivity);

void WPADControlMotor(int32_t channel, uint32_t command);
bool WPADIsMotorEnabled();  // the system's rumble switch
