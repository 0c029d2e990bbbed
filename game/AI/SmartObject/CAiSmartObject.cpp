/*
 * Settles whom a smart object may take and how it answers a request for help. A derived class
 * passes the message to GetApplicant and, if it wants the one it gets, to Accept; on its tick it
 * can look for companions itself with IsFreeCompanion. Both ways rest on Allowed.
 */
#include "game/AI/SmartObject/CAiSmartObject.h"

#include "game/AI/AIEvents.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/mainloop/MainLoop.h"

namespace AI {

const RWS::ClassId CAiSmartObject::kClassId = RWS::CAttributeHandler::RegisterClassName("CAiSmartObject");

// The two messages have no handler here; derived classes bind their own.
const RWS::AttributeTable<CAiSmartObject> CAiSmartObject::kAttributes = {
    {0, &CAiSmartObject::mp_portalA}, {1, &CAiSmartObject::mp_portalB},
    {2, &CAiSmartObject::m_allowTOE}, {3, &CAiSmartObject::m_allowTOA},
    {4, &CAiSmartObject::m_allowTOS}, {5, &CAiSmartObject::m_allowTOF},
    {RWS::iMsgRunningTick},           {ActivateSmartObject},
};

bool CAiSmartObject::Allowed(const Characters::CAIController* controller) const {
    if (!controller || !controller->GetOwner()) return false;
    const Characters::E_CharacterFilter type = controller->GetOwner()->GetCharacterType();
    return (type == Characters::E_CharacterFilter_ThrennOfEarth && m_allowTOE) ||
           (type == Characters::E_CharacterFilter_ThrennOfAir && m_allowTOA) ||
           (type == Characters::E_CharacterFilter_ThrennOfForrest && m_allowTOF) ||
           (type == Characters::E_CharacterFilter_ThrennOfSea && m_allowTOS);
}

// Allowed must come first, as it rules out a null controller or owner.
bool CAiSmartObject::IsFreeCompanion(const Characters::CAIController* controller) const {
    return Allowed(controller) && !controller->GetOwner()->IsUnderControl() && !controller->InSmartObject();
}

Characters::CAIController* CAiSmartObject::GetApplicant(const RWS::CMsg& request) const {
    const auto* params = static_cast<const ActivateSmartObjectParams*>(request.pData);
    // A set accept means that another object has already taken him.
    if (!params || params->accept || !params->p_characterBehaviour) return nullptr;
    Characters::CAIController* controller = params->p_characterBehaviour->GetAIController();
    return Allowed(controller) ? controller : nullptr;
}

void CAiSmartObject::Accept(RWS::CMsg& request) {
    // pData isn't tested here, so call this only after GetApplicant has returned a controller.
    auto& params = *static_cast<ActivateSmartObjectParams*>(request.pData);
    params.accept = true;
    params.p_aiSmartObject = this;
}

}  // namespace AI
