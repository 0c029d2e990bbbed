// How the game talks to the remotes.
//
// A query names its port in a record that the sender owns; only the remote of that port writes the answer into it.
// The ids are valid while a remote exists: without one, sending reaches nobody and the record stays as it was made.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "game/System/Types/LeadingPointer.h"
#include "game/System/toolkits/math/NVec3.h"

enum _tagEGenericButtons : uint32_t {
    EButton_DPad_Up = 0x1,
    EButton_DPad_Down = 0x2,
    EButton_DPad_Left = 0x4,
    EButton_DPad_Right = 0x8,
    EButton_Face_Top = 0x10,
    EButton_Accept = 0x20,
    EButton_Face_Left = 0x40,
    EButton_Cancel = 0x80,
    EButton_Start = 0x100,
    EButton_Select = 0x200,
    EButton_LTrigger = 0x400,
    EButton_RTrigger = 0x800,
    EButton_Escape = 0x1000,  // a keyboard's
};

namespace InputDevices {

class CWiiControlBehaviour;

inline constexpr uint32_t kNumPorts = 4, kNumPlayedPorts = 2;

extern RWS::CEventId GetPadButtonsEvent;   // generic buttons
extern RWS::CEventId GetRawPadButtonMask;  // the remote's own bits
struct GetPadButtons {
    uint32_t port;
    uint32_t buttons = 0;
    bool forText = false;  // who asks is a text that stops the game: while it is open nobody else hears a button
};

extern RWS::CEventId GetPadStickEvent;
struct GetPadStick {
    uint32_t port;
    RwV2d StickMag{};  // -1 to 1 each; left and back are positive
};

extern RWS::CEventId GetPointerPositionEvent;
struct GetPointerPosition {
    uint32_t port;
    RwV3d pos{0, 0, -1};   // pixels from the top left, and the distance: -1 when it doesn't point
    bool off = false;      // and that because it is switched off
    bool clicked = false;  // the newest of the held buttons is the pointing device's own

    LeadingPointer::Sight GetSight() const {
        return off ? LeadingPointer::kOff : pos.z == -1 ? LeadingPointer::kAway : LeadingPointer::kSeen;
    }
};

extern RWS::CEventId GetControllerPowerEvent;
struct GetControllerPower {
    uint32_t port;
    uint32_t power = ~0u;  // the battery's level; all ones without a remote
};

extern RWS::CEventId GetAccelerometerValuesEvent, GetNunchuckAccelerometerValuesEvent;
struct GetAccelerometerValues {
    uint32_t port;
    NVec3 force{};  // in g
};

extern RWS::CEventId MsgPlayRumble;
struct RumbleStartData {
    uint32_t m_pad = 0;
    float m_value = 0;     // strength, 0 to 1
    float m_duration = 0;  // seconds; 0 or -1: until it is stopped
    float m_rampTime = 0;  // these two mean nothing to a remote's one motor
    bool m_bigMotor = false;
};

extern RWS::CEventId MsgStopSmallRumble, MsgStopBigRumble;
struct RumbleStopData {
    uint32_t m_pad = 0;
    float m_rampTime = 0;
};

extern RWS::CEventId MsgStopAllRumble;  // no payload; a pulsing rumble goes on with its next pulse

extern RWS::CEventId PadConnectStatusEvent;  // from every remote in every tick
struct sPadConnectStatus {
    bool bConnected;
    uint32_t port;
};

extern RWS::CEventId MsgLastPadPressed;  // a port, in the data word

extern RWS::CEventId MsgEnablePointer;
struct EnablePointerParams {
    uint32_t port;
    bool enable;
};

// Allows or forbids a remote to drive the cursor and the menus. They register it; the remotes don't listen.
inline constexpr char MsgPadEnableStr[] = "MsgPadEnable";
struct sPadEnable {
    bool bEnabled;
    uint32_t PadID;
};

extern RWS::CEventId RegisterWiiControllerEvent;  // every remote writes itself into its slot
struct WiiControllerArray {
    CWiiControlBehaviour* p_controllers[kNumPorts] = {};
};

extern RWS::CEventId GetWiiControllerEvent;  // the manager answers, and keeps the id valid
struct GetWiiController {
    uint32_t port;
    CWiiControlBehaviour* p_controller = nullptr;
};

// For the remotes.
void RegisterPadMsgs();
void UnRegisterPadMsgs();

}  // namespace InputDevices
