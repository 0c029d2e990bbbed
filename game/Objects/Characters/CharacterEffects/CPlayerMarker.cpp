#include "game/Objects/Characters/CharacterEffects/CPlayerMarker.h"

#include "game/Controllers/CursorMsgs.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"

const RWS::ClassId CPlayerMarker::kClassId = RWS::CClassFactory::Registrar<CPlayerMarker>("CPlayerMarker");

// Commands 0 and 1 are the times of a marker that is shown.
const RWS::AttributeTable<CPlayerMarker> CPlayerMarker::kAttributes = {
    {Cursor::SelectNotifyEvent, "SelectNotifyEvent", &CPlayerMarker::OnSelect, "SelectNofity"},
    {Cursor::IsMarkerVisibleEvent, "IsMarkerVisibleEvent", &CPlayerMarker::OnIsVisible, "IsMarkerVisibleEvent"},
    {ZoneMsg::ZoneActivate, &CPlayerMarker::OnZoneActivate},
    {ZoneMsg::ZoneDeactivate, &CPlayerMarker::OnZoneDeactivate},
    {RWS::iMsgRunningTick},  // for the animation
};

void CPlayerMarker::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpWithCollision::PostCreate(packet);
    SetIsVisible(false);
}

void CPlayerMarker::OnSelect(RWS::CMsg& msg) {
    const auto* selection = static_cast<const Cursor::SelectNotify*>(msg.pData);
    if (!selection || !selection->p_floorHit) return;
    Cursor::SelectGetTargetInfo target;
    // There may be no cursor that holds it.
    const RWS::CEventId question("SelectGetTargetInfoEvent", "SelectGetTargetInfo");
    RWS::SendMsgToEventHandler(question, &target, selection->p_baseBehaviour);
    ShowMarker(true);
    SetPosition(target.valid ? target.targetPoint : *selection->p_floorHit);
    FrameSyncObjects();
}

void CPlayerMarker::OnIsVisible(RWS::CMsg& msg) {
    if (auto* answer = static_cast<uint32_t*>(msg.pData)) *answer = 0;
}

void CPlayerMarker::OnZoneActivate() {
    RWS_ASSERT(!GetZone(), "Not expected to be in a zone at this point.");
    ChangeZones();
}
