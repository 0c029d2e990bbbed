#include "game/Objects/InteractiveObjects/Held/CSummonPoint.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace Interaction {

const RWS::ClassId CSummonPoint::kClassId = RWS::CClassFactory::Registrar<CSummonPoint>("CSummonPoint");

const RWS::AttributeTable<CSummonPoint> CSummonPoint::kAttributes = {
    {0, &CSummonPoint::m_triggerSize},
    {1, RWS::TextOrNull<&CSummonPoint::m_pVarTrigger>},
    {2, RWS::TextOrNull<&CSummonPoint::m_pVarActive>},
    {3, &CSummonPoint::m_onSummonBeg},
    {4, &CSummonPoint::m_onSummonEnd},
    {5, &CSummonPoint::m_summonEnable, &CSummonPoint::Enable},
    {6, &CSummonPoint::m_summonDisable, &CSummonPoint::Disable},
    {7, RWS::Into<&CSummonPoint::m_savedActive>},
};

void CSummonPoint::PostCreate(const RWS::CAttributePacket* packet) {
    CActionPoint::PostCreate(packet);
    if (!m_pVarTrigger || !m_pVarActive) {
        RWS_WARNING(GetDebugName() << ": a summon point without its two variables can't be used");
    }
}

bool CSummonPoint::IsInteractive(Context* context) {
    return CActionPoint::IsInteractive(context) &&
           PassesFilter(context->GetCharacter()->GetCharacterType(), Characters::E_CharacterFilterContextDefault);
}

void CSummonPoint::OnBegin(Characters::CCharacterBehaviour& character) {
    if (auto* body = character.GetPhysicsController()) body->SetAllowUpwardMovement(true);
    RWS::SendMsg(m_onSummonBeg);
}

}  // namespace Interaction
