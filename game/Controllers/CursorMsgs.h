// How the cursor, the player's marker, characters, map buttons and zones talk about what the pointer selects.
//
// The ids are valid while a player's cursor exists. Most are there for level data to name: no code sends them.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "game/System/toolkits/math/NVec3.h"

namespace RWS {
class CEventHandler;
}

enum eMarker {
    markerInvalid,
    markerUse,
    markerAttack,
    markerGo,
    markerInteract,
    markerSweep,
    markerBuddyIdle,
    markerBuddyActive,
    markerUIPointer,
    markerPadlock,
    markerNum,
};

namespace Cursor {

enum CursorMode { cmNormal, cmWorldOnly };

extern RWS::CEventId GetCursorTargetInfoEvent;  // the answer takes the place of the payload
struct TargetInfo {
    bool targetValid = false, targetInScreen = false;
    eMarker state = markerInvalid;
    NVec3 cursorPos, targetPos;
    RWS::CEventHandler* p_targetBehaviour = nullptr;
};
const TargetInfo* FindTargetInfo();  // the cursor's own; null when there is none

extern RWS::CEventId QueryCursorSend;
struct SelectRequest {
    bool accept = false;
    eMarker markerType = markerInvalid;
    RWS::CEventHandler* p_baseBehaviour = nullptr;
};

extern RWS::CEventId SelectGetTargetInfoEvent;
struct SelectGetTargetInfo {
    bool valid = false;
    NVec3 targetPoint;
};

extern RWS::CEventId SelectNotifyEvent;
struct SelectNotify {
    NVec3 *p_floorHit, *p_worldHit;
    RWS::CEventHandler* p_baseBehaviour;
};

extern RWS::CEventId CursorGetPanelPosEvent;
struct PanelPosInfo {
    NVec3* Out;
    NVec3 &Start, &End;
    bool bFoundPanel;
};

extern RWS::CEventId SetPointerRayLengthEvent;  // a number, in the data word
extern RWS::CEventId StartCursorModeWorldOnlyEvent, EndCursorModeWorldOnlyEvent, IsMarkerVisibleEvent;
extern RWS::CEventId MapButtonReceiveClickMsg;  // to the cursor's target alone
extern RWS::CEventId UIMapButtonPressed;        // the button

extern RWS::CEventId SweepStateUpdateEvent, UseObject_Press_Repeating, UseObject_Tapped, UseObject_Release,
    SetGuardPostEvent, UseObjectCancel, UseObjectAlt_Press, UseObjectAlt_Release, SelectAtCursor,
    ControlRecallCanSelectEvent, ControlRecallSelectUpdateEvent, ControlRecallDoRecallEvent, ControlSweepCanSelectEvent,
    ControlSweepUpdateEvent, OnBuddyHoverEvent, ControlSweepStartEvent, ControlSweepEndEvent, QueryIsPanel,
    PointerUpdate;

// Not registered with the others.
inline constexpr char GetPointerRayDirEventStr[] = "GetPointerRayDirEvent";  // NVec3*; the cursor answers
extern RWS::CEventId GetPointerRayDirEvent, GetBuddyPointerRayDirEvent, ControlSweepSelectObjectEvent;

// For the cursor.
void RegisterCursorEvents(RWS::CEventHandler* handler);
void UnregisterCursorEvents(RWS::CEventHandler* handler);

}  // namespace Cursor
