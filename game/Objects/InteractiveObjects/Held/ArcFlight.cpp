#include "game/Objects/InteractiveObjects/Held/ArcFlight.h"

#include <algorithm>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/System/Core/Build.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

static constexpr int kArcPoints = 5;

ArcFlight::ArcFlight(RWS::CEventHandler& owner, eSmartObjectType kind)
    : m_kind(kind), m_spline{rpSPLINETYPEOPENLOOPBSPLINE, std::vector<RwV3d>(kArcPoints)} {
    RWS::DebugMenu::Add("Show Up Thrust Path", g_debugShowUpThrustPath, RWS::DebugMenu::Add("InteractiveObjects"));
    if (kDeveloper) owner.LinkMsg(RWS::iMsgRenderPrepared);
}

void ArcFlight::HandleEvents(const RWS::CMsg& msg) {
    if (!IsUnderWay()) return;
    if (msg == Characters::MsgCharacterIsDead && msg.pData == GetCharacter()) Abort();
    if (kDeveloper && g_debugShowUpThrustPath && msg == RWS::iMsgRenderPrepared) {
        DebugLib::Spline(&m_spline, DebugLib::g_colGreen);
        for (int i = 1; i < kArcPoints; ++i) {
            DebugLib::Line(m_spline.controlPoints[i - 1], m_spline.controlPoints[i], DebugLib::g_colRed);
        }
    }
}

void ArcFlight::TakeOff(Character& character, const NVec3& from, const NVec3& to, const char* request) {
    Lay(0, from, to);
    m_controlledCharacter = &character;
    m_request = request;
    character.SetBodiesActive(false);
    character.BlockTargettingTurn(true);
    character.SetSmartInteracting(m_kind, true);
    character.GetStateMachine()->SetData(request, true);
}

void ArcFlight::Lay(float fromT, NVec3 from, const NVec3& to) {
    for (int i = 0; i < kArcPoints; ++i) {
        const float t = static_cast<float>(i) / (kArcPoints - 1), height = 2 * std::min(t, 1 - t) * m_pathRadius;
        if (t < fromT) continue;
        const float share = fromT < 1 ? (t - fromT) / (1 - fromT) : 1;
        const RwV3d point = from + (to - from) * share + GLOBAL_UP_VECTOR * height;
        RpSplineSetControlPoint(&m_spline, i, &point);
    }
}

void ArcFlight::Redirect(float t, const NVec3& to) { Lay(t, GetPathPos(t), to); }

NVec3 ArcFlight::GetPathPos(float t) const {
    RwV3d position;
    RpSplineFindPosition(&m_spline, rpSPLINEPATHSMOOTH, t, &position, nullptr);
    return position;
}

void ArcFlight::MoveTo(float t) {
    RwMatrix place = *m_controlledCharacter->GetMatrix();
    place.pos = GetPathPos(t);
    m_controlledCharacter->SetMatrix(&place);
}

void ArcFlight::Land() {
    AddCoolOffTimer(*GetCharacter());
    Release();
}

void ArcFlight::Abort() {
    if (!IsUnderWay()) return;
    m_controlledCharacter->GetStateMachine()->SetData(m_request, false);
    Release();
}

void ArcFlight::Release() {
    m_controlledCharacter->SetSmartInteracting(m_kind, false);
    m_controlledCharacter->SetBodiesActive(true);
    m_controlledCharacter->BlockTargettingTurn(false);
    m_controlledCharacter = nullptr;
}

bool ArcFlight::CanInteract(const Character& character) const {
    return std::ranges::none_of(m_interactingCharacters,
                                [&](const auto& entry) { return entry.m_character.GetNativePointer() == &character; });
}

void ArcFlight::AddCoolOffTimer(Character& character) {
    m_interactingCharacters.push_back({&character, m_interactionCoolofTime});
}

void ArcFlight::UpdateCoolOffTimers(float seconds) {
    for (STeleportInteractingCharacter& entry : m_interactingCharacters) entry.m_coolOfDuration -= seconds;
    std::erase_if(m_interactingCharacters, [](const auto& entry) { return !(entry.m_coolOfDuration > 0); });
}

}  // namespace Interaction
