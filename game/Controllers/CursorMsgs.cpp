/*
 * Defines the event ids through which the cursor and the things it points at talk, and registers
 * most of them in one go from a table that ties an id to its name and a payload label. The ids are
 * shared globals: senders and listeners use the same objects, so they mean something only between
 * RegisterCursorEvents and UnregisterCursorEvents. FindTargetInfo shows the usual round trip: it
 * sends a query and reads the answer out of the same message.
 */
#include "game/Controllers/CursorMsgs.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

#include "game/QuorveFrameWork/Messages/CMsg.h"

namespace Cursor {

// The last three, GetPointerRayDirEvent, GetBuddyPointerRayDirEvent and
// ControlSweepSelectObjectEvent, have no row in kCursorMsgs, so RegisterCursorEvents doesn't make
// them valid. An id that is added here needs a row there too, or a registration of its own.
RWS::CEventId SweepStateUpdateEvent, SelectNotifyEvent, QueryCursorSend, SelectGetTargetInfoEvent,
    UseObject_Press_Repeating, UseObject_Tapped, UseObject_Release, SetGuardPostEvent, MapButtonReceiveClickMsg,
    IsMarkerVisibleEvent, UseObjectCancel, UseObjectAlt_Press, UseObjectAlt_Release, SelectAtCursor,
    StartCursorModeWorldOnlyEvent, EndCursorModeWorldOnlyEvent, ControlRecallCanSelectEvent,
    ControlRecallSelectUpdateEvent, ControlRecallDoRecallEvent, ControlSweepCanSelectEvent, ControlSweepUpdateEvent,
    SetPointerRayLengthEvent, OnBuddyHoverEvent, GetCursorTargetInfoEvent, ControlSweepStartEvent, ControlSweepEndEvent,
    CursorGetPanelPosEvent, QueryIsPanel, PointerUpdate, UIMapButtonPressed, GetPointerRayDirEvent,
    GetBuddyPointerRayDirEvent, ControlSweepSelectObjectEvent;

// The table is constexpr although the ids change at run time, so a row can only refer to its id
// and not hold a copy of its value. The payload label is plain text that the compiler doesn't
// compare with the struct a sender really passes.
static constexpr RWS::NamedMsg kCursorMsgs[] = {
    {SweepStateUpdateEvent, "SweepStateUpdateEvent", "SweepStateUpdate*"},
    {SelectNotifyEvent, "SelectNotifyEvent", "SelectNofity"},
    {QueryCursorSend, "QueryCursorSend", "SelectRequest"},
    {SelectGetTargetInfoEvent, "SelectGetTargetInfoEvent", "SelectGetTargetInfo"},
    {UseObject_Press_Repeating, "UseObject_Press_Repeating", "UseObject_Press_Repeating"},
    {UseObject_Tapped, "UseObject_Tapped", "UseObject_Tapped"},
    {UseObject_Release, "UseObject_Release", "UseObject_Release"},
    {SetGuardPostEvent, "SetGuardPostEvent", "SetGuardPost"},
    {MapButtonReceiveClickMsg, "MapButtonReceiveClickMsg", ""},
    {IsMarkerVisibleEvent, "IsMarkerVisibleEvent", "IsMarkerVisibleEvent"},
    {UseObjectCancel, "UseObjectCancel", "UseObjectCancel"},
    {UseObjectAlt_Press, "UseObjectAlt_Press", "UseObjectAlt_Press"},
    {UseObjectAlt_Release, "UseObjectAlt_Release", "UseObjectAlt_Release"},
    {SelectAtCursor, "SelectAtCursor", "SelectAtCursor"},
    {StartCursorModeWorldOnlyEvent, "StartCursorModeWorldOnlyEvent", "StartCursorModeWorldOnlyEvent"},
    {EndCursorModeWorldOnlyEvent, "EndCursorModeWorldOnlyEvent", "EndCursorModeWorldOnlyEvent"},
    {ControlRecallCanSelectEvent, "ControlRecallCanSelectEvent", "ControlRecallCanSelect*"},
    {ControlRecallSelectUpdateEvent, "ControlRecallSelectUpdateEvent", "ControlRecallSelectUpdate*"},
    {ControlRecallDoRecallEvent, "ControlRecallDoRecallEvent", "AI::Context*"},
    {ControlSweepCanSelectEvent, "ControlSweepCanSelectEvent", "ControlSweepCanSelect*"},
    {ControlSweepUpdateEvent, "ControlSweepUpdateEvent", "ControlSweepUpdateEvent*"},
    {SetPointerRayLengthEvent, "SetPointerRayLengthEvent", "RwReal"},
    {OnBuddyHoverEvent, "OnBuddyHoverEvent", "OnBuddyHoverData"},
    {GetCursorTargetInfoEvent, "GetCursorTargetInfoEvent", "TargetInfo*"},
    {ControlSweepStartEvent, "ControlSweepStartEvent", ""},
    {ControlSweepEndEvent, "ControlSweepEndEvent", ""},
    {CursorGetPanelPosEvent, "CursorGetPanelPosEvent", "NVec3*"},
    {QueryIsPanel, "QueryIsPanel", "bool*"},
    {PointerUpdate, "PointerUpdate", "PointerUpdateData*"},
    {UIMapButtonPressed, "UIMapButtonPressed", "UIMapButtonPressed*"},
};

void RegisterCursorEvents(RWS::CEventHandler*) { RWS::RegisterMsgs(kCursorMsgs); }

void UnregisterCursorEvents(RWS::CEventHandler*) {
    RWS::UnRegisterMsgs(kCursorMsgs);
    // This id is not in the table, so the pass above leaves it registered and it has to be
    // released by itself.
    RWS::CEventHandler::UnRegisterMsg(ControlSweepSelectObjectEvent);
}

// The query goes out without a payload, and whoever answers puts a pointer to its own TargetInfo
// in that place. The caller must check for null and must not free or keep what it gets, since it
// belongs to the cursor.
const TargetInfo* FindTargetInfo() {
    RWS::CMsg query(GetCursorTargetInfoEvent);
    RWS::SendMsg(query);
    return static_cast<const TargetInfo*>(query.pData);
}

}  // namespace Cursor
