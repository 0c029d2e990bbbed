#include "game/Objects/InteractiveObjects/Held/CSwingPoint.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

const RWS::ClassId CSwingPoint::kClassId = RWS::CClassFactory::Registrar<CSwingPoint>("CSwingPoint");

const RWS::AttributeTable<CSwingPoint> CSwingPoint::kAttributes = {
    {RWS::iMsgRunningTick, &CSwingPoint::ShowPortals},
    {0, &CSwingPoint::m_triggerSize},
    {1, &CSwingPoint::m_isUp},
    {2, &CSwingPoint::m_onSwingBeg},
    {3, &CSwingPoint::m_onSwingEnd},
    {4, &CSwingPoint::m_swingEnable, &CSwingPoint::Enable},
    {5, &CSwingPoint::m_swingDisable, &CSwingPoint::Disable},
    {6, RWS::Into<&CSwingPoint::m_savedActive>},
};

void CSwingPoint::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    m_pVarTrigger = m_isUp ? sc_animTriggerUp : sc_animTriggerAcross;
    m_pVarActive = sc_grappleActive;
}

void CSwingPoint::PostCreate(const RWS::CAttributePacket* packet) {
    CActionPoint::PostCreate(packet);
    GenerateSwingPoints();
}

void CSwingPoint::GenerateSwingPoints() {
    static constexpr PortalCrossing::Kind kKind = {"FilterSourceTOF", "FilterTargetTOF", AIPortal::kForForestHero, 2};
    if (m_crossing.Exists()) return;
    const NVec3 place = GetNVecPos();
    const NVec3 landing = AI::Transformed(m_isUp ? sc_targetOffsetUp : sc_targetOffsetAcross, *GetMatrix());
    const auto warn = [&](const char* end) {
        RWS_WARNING("WARNING: " << place.x << ", " << place.y << ", " << place.z
                                << " Interaction::CSwingPoint::PostCreate - Unable to find cells for " << end
                                << " portal.");
    };
    const auto [hasSource, hasTarget] = m_crossing.Create(kKind, *GetMatrix(), landing, m_triggerSize);
    if (!hasSource) warn("source");
    if (!hasTarget) warn("target");
}

void CSwingPoint::Enable() {
    GenerateSwingPoints();
    SetEnabled(true);
}

void CSwingPoint::ShowPortals(const RWS::MainLoop::sUpdateData& frame) { m_crossing.Show(frame.ActualFrameTick); }

bool CSwingPoint::IsInteractive(Context* context) {
    return CActionPoint::IsInteractive(context) &&
           context->GetCharacter()->GetCharacterType() == Characters::E_CharacterFilter_ThrennOfForrest;
}

void CSwingPoint::OnBegin(Characters::CCharacterBehaviour& character) {
    if (Physics::CPhysicsCharacterController* body = character.GetPhysicsController()) {
        m_swinger = &character;
        m_couldMoveUp = body->GetUpwardMovementAllowed();
        body->SetSwinging(true);
        body->SetAllowUpwardMovement(true);
    }
    RWS::SendMsg(m_onSwingBeg);
}

void CSwingPoint::OnLettingGo() {
    if (Physics::CPhysicsCharacterController* body = m_swinger ? m_swinger->GetPhysicsController() : nullptr) {
        body->SetAllowUpwardMovement(m_couldMoveUp);
        body->SetSwinging(false);
    }
    m_swinger = nullptr;
}

}  // namespace Interaction
