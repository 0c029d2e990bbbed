/*
 * Defines the ids for talking to the remotes and registers them from one table, so that
 * registering and unregistering cover the same set. The ids are globals shared by all remotes and
 * by whoever asks them.
 */
#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

namespace InputDevices {

// GetWiiControllerEvent has no row below, because the manager and not a remote keeps it valid.
RWS::CEventId GetPadButtonsEvent, GetRawPadButtonMask, GetPadStickEvent, GetPointerPositionEvent,
    GetControllerPowerEvent, GetAccelerometerValuesEvent, GetNunchuckAccelerometerValuesEvent, MsgPlayRumble,
    MsgStopSmallRumble, MsgStopBigRumble, MsgStopAllRumble, PadConnectStatusEvent, MsgLastPadPressed, MsgEnablePointer,
    RegisterWiiControllerEvent, GetWiiControllerEvent;

// A row refers to its id, since a constexpr table can't copy a value that is set at run time. A
// new message needs a row here, or it stays unregistered when the remotes register theirs.
static constexpr RWS::NamedMsg kPadMsgs[] = {
    {RegisterWiiControllerEvent, "RegisterWiiControllerEvent", ""},
    {GetPadButtonsEvent, "GetPadButtonsEvent", "RwUInt32"},
    {GetRawPadButtonMask, "GetRawPadButtonMask", "RwUInt32"},
    {GetPadStickEvent, "GetPadStickEvent", "GetPadStick*"},
    {GetPointerPositionEvent, "GetPointerPositionEvent", "GetPointerPosition*"},
    {GetControllerPowerEvent, "GetControllerPowerEvent", "GetControllerPower*"},
    {GetAccelerometerValuesEvent, "GetAccelerometerValuesEvent", "GetAccelerometerValues*"},
    {GetNunchuckAccelerometerValuesEvent, "GetNunchuckAccelerometerValuesEvent", "GetAccelerometerValues*"},
    {MsgPlayRumble, "MsgPlayRumble", "RumbleStartData*"},
    {MsgStopSmallRumble, "MsgStopSmallRumble", "RumbleStopData*"},
    {MsgStopBigRumble, "MsgStopBigRumble", "RumbleStopData*"},
    {MsgStopAllRumble, "MsgStopAllRumble", ""},
    {PadConnectStatusEvent, "PadConnectStatusEvent", "sPadConnectStatus*"},
    {MsgLastPadPressed, "MsgLastPadPressed", "RwUInt32"},
    {MsgEnablePointer, "MsgEnablePointer", "RwUInt32"},
};

void RegisterPadMsgs() { RWS::RegisterMsgs(kPadMsgs); }

void UnRegisterPadMsgs() { RWS::UnRegisterMsgs(kPadMsgs); }

}  // namespace InputDevices
