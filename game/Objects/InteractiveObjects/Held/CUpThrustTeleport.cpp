#include "game/Objects/InteractiveObjects/Held/CUpThrustTeleport.h"

#include <algorithm>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

using Teleport = CUpThrustTeleport;

const RWS::ClassId Teleport::kClassId = RWS::CClassFactory::Registrar<Teleport>("CUpThrustTeleport");

// 4, 5 and 13 are about pushing away and turning whoever comes; it does neither.
const RWS::AttributeTable<Teleport> Teleport::kAttributes = {
    {RWS::iMsgRunningTick, &Teleport::Tick},
    {0, RWS::Into<&Teleport::mTeleportID>},
    {1, RWS::Into<&Teleport::mTargetTeleportID>},
    {2, RWS::Into<&Teleport::m_flight, &ArcFlight::m_pathRadius>},
    {3, &Teleport::m_teleportDuration},
    {6, RWS::Into<&Teleport::m_flight, &ArcFlight::m_interactionCoolofTime>},
    {7, &Teleport::m_changeStateTime},
    {8, &Teleport::mOnStartMsg},
    {9, &Teleport::mOnEndMsg},
    {10, &Teleport::mTurnOnMsg, &Teleport::TurnOn},
    {11, &Teleport::mTurnOffMsg, &Teleport::TurnOff},
    {12, &Teleport::m_activationDelay},
    {14, RWS::Into<&Teleport::m_savedActive>},
};

CUpThrustTeleport::CUpThrustTeleport(const RWS::CAttributePacket& packet) : Entity(packet) {
    m_teleports.push_back(this);
}

CUpThrustTeleport::~CUpThrustTeleport() {
    std::erase(m_teleports, this);
    if (m_teleports.empty()) m_teleports.shrink_to_fit();
}

void CUpThrustTeleport::PostCreate(const RWS::CAttributePacket* packet) {
    CInteractiveObject::PostCreate(packet);
    m_crossing.MarkOnly(GetNVecPos());
    int active = 0;
    if (!m_savedActive.Restore(active)) return;
    if (active) {
        RWS::SendMsg(mTurnOnMsg);
    } else {
        TurnOff();
        Resize(m_changeStateTime);
    }
}

void CUpThrustTeleport::HandleEvents(RWS::CMsg& msg) {
    CInteractiveObject::HandleEvents(msg);
    m_flight.HandleEvents(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

CUpThrustTeleport* CUpThrustTeleport::FindTeleport(uint32_t id) {
    const auto found = std::ranges::find(m_teleports, id, &Teleport::GetTeleportID);
    return found != m_teleports.end() ? *found : nullptr;
}

void CUpThrustTeleport::CreatePortals(float radius) {
    static constexpr PortalCrossing::Kind kKind = {"FilterSourceTOA", "FilterTargetTOA", AIPortal::kForAirHero, 1};
    const Teleport* target = InteractIconRequired() ? FindTeleport(mTargetTeleportID.id) : nullptr;
    if (!target || m_crossing.Exists()) return;
    m_crossing.Create(kKind, mOriginalMatrix, target->GetNVecPos(), radius);
    if (!m_crossing.Exists()) m_crossing.MarkOnly(GetNVecPos());
    if (!IsSwitchedOn()) m_crossing.SetEnabled(false);
}

bool CUpThrustTeleport::IsInteractive(Context* context) {
    return m_teleportState == eTeleportStateActive && InteractIconRequired() &&
           m_flight.CanInteract(*context->GetCharacter());
}

bool CUpThrustTeleport::OnInteract(Context* context, const Physics::SHitInfo&) {
    constexpr float kRightAbove = 1e-5f;  // squared metres
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    const Teleport* target = InteractTriggered(character) ? FindTeleport(mTargetTeleportID.id) : nullptr;
    if (!target || !IsInteractive(context) || m_flight.IsUnderWay()) return false;
    const NVec3 here = character.GetNVecPos(), there = target->GetNVecPos();
    m_flight.TakeOff(character, m_activationDelay > 0 ? GetNVecPos() : here, there, "DoUpThrust");
    m_activationDelayTimer = m_activationDelay;
    m_currentTeleportTime = 0;
    const bool turns = AI::Level(there - here).SquaredLength() > kRightAbove;
    const RwMatrix facing = AI::MatrixFromDir2d(here, turns ? AI::Vec2dToPoint(here, there) : character.GetForward());
    character.SetMatrix(&facing);
    Characters::SendMsgAbout(mOnStartMsg, this);
    return true;
}

void CUpThrustTeleport::Tick(const RWS::MainLoop::sUpdateData& frame) {
    constexpr float kPortalRadius = 0.5f;
    if (!m_crossing.Exists()) CreatePortals(kPortalRadius);
    if (m_flight.IsUnderWay()) Fly(frame.FrameTick);
    m_flight.UpdateCoolOffTimers(frame.FrameTick);
    Resize(frame.FrameTick);
    m_crossing.Show(frame.ActualFrameTick);
}

void CUpThrustTeleport::Fly(float seconds) {
    if (m_activationDelayTimer > 0) {
        m_activationDelayTimer -= seconds;
        return;
    }
    m_currentTeleportTime += seconds;
    const bool arrives = !(m_currentTeleportTime < m_teleportDuration);
    m_flight.MoveTo(arrives ? 1 : m_currentTeleportTime / m_teleportDuration);
    if (arrives) OnTeleportComplete();
}

void CUpThrustTeleport::OnTeleportComplete() {
    Characters::CCharacterBehaviour& character = *m_flight.GetCharacter();
    character.GetStateMachine()->SetData("DoUpThrust", false);
    m_flight.Land();
    Characters::SendMsgAbout(mOnEndMsg, this);
}

bool CUpThrustTeleport::IsSwitchedOn() const {
    return m_teleportState == eTeleportStateActivating || m_teleportState == eTeleportStateActive;
}

void CUpThrustTeleport::Switch(bool on) {
    if (on == IsSwitchedOn()) return;
    m_teleportState = on ? eTeleportStateActivating : eTeleportStateDeactivating;
    m_changeStateTimer = 0;
    if (!on) SetPhysicsActive(false);
    m_savedActive.Write(on ? 1 : 0);
    ShowIcon(on);
    m_crossing.SetEnabled(on);
}

void CUpThrustTeleport::Resize(float seconds) {
    if (m_teleportState == eTeleportStateActive || m_teleportState == eTeleportStateDeactivated) return;
    m_changeStateTimer += seconds;
    const bool grows = IsSwitchedOn(), isOver = !(m_changeStateTimer < m_changeStateTime);
    const float share = isOver ? 1 : m_changeStateTimer / m_changeStateTime, size = grows ? share : 1 - share;
    SetScale({size, size, size});
    if (!isOver) return;
    m_teleportState = grows ? eTeleportStateActive : eTeleportStateDeactivated;
    if (grows) SetPhysicsActive(true);
}

}  // namespace Interaction
