#include "game/Objects/InteractiveObjects/CInteractiveObject.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/System/Physics/CPhysicsObject.h"

namespace Interaction {

const RWS::ClassId CInteractiveObject::pCInteractiveObjectClassID = RegisterClassName("CInteractiveObject");

static bool ListsContext(const std::vector<CCharacterInteractionContext*>& list,
                         const CCharacterInteractionContext* context) {
    for (const CCharacterInteractionContext* listed : list) {
        if (listed == context) return context != nullptr;
    }
    return false;
}

const RWS::AttributeTable<CInteractiveObject> CInteractiveObject::kAttributes = {
    {Characters::MsgCharacterIsDead, &CInteractiveObject::Forget},
    {ZoneMsg::ZoneDeactivate, &CInteractiveObject::DismissAll},
};

void CInteractiveObject::HandleAttributes(const RWS::CAttributePacket& packet) {
    CInteractIcon::HandleAttributes(packet);
    CCharacterFilter::HandleAttributes(packet);
}

void CInteractiveObject::DismissAll() {
    DismissPrevious(true);
    m_prevInteractiveObjects.clear();
}

void CInteractiveObject::CreateDefaultCollider() {
    if (Physics::CPhysicsObject* sphere = CreateSphereCollider(1, nullptr, false)) {
        sphere->SetDebugName("Interactive Object");
    }
}

void CInteractiveObject::CreateSensorSphere(float radius, const RwMatrix* local) {
    if (Physics::CPhysicsObject* sensor = CreateSphereCollider(radius, local, false)) {
        sensor->SetNoContactResponse(true);
    }
}

unsigned CInteractiveObject::InteractIconNumInteractors() const {
    return static_cast<unsigned>(m_currInteractingObjects.size());
}

void CInteractiveObject::OnPrePhysicsStep() {
    m_prevInteractiveObjects.swap(m_currInteractingObjects);
    m_currInteractingObjects.clear();
    m_numPotentialInteractors = 0;
    SetReader(-1);
}

void CInteractiveObject::OnHit(const Physics::SHitInfo& hit) {
    Context* context = GetInteractionContext(hit.m_otherCollObject->GetHolder());
    if (!context || !IsEnabled()) return;  // it wouldn't hear of his death
    const Characters::CCharacterBehaviour& character = *context->GetCharacter();
    if (!PassesFilter(character.GetCharacterType(), Characters::E_CharacterFilterContextDefault)) {
        return OnReject(context, hit);
    }
    ++m_numPotentialInteractors;
    if (const auto* player = character.GetPlayerController()) SetReader(player->GetPadNumber());
    if (IsInteractive(context) && character.IsUnderControl()) {
        character.GetPlayerController()->SetNearInteractiveObject(this);
    }
    if (!IsInteracting(context)) {
        if (!WasInteracting(context) && !OnInteract(context, hit)) return;
        AddInteractingObject(context);
    }
    DuringInteraction(context, hit);
}

void CInteractiveObject::OnAfterPhysicsStep() {
    if (!m_prevInteractiveObjects.empty()) {
        DismissPrevious(false);
    } else if (!m_currInteractingObjects.empty()) {
        InteractIconTrigger();
    }
}

bool CInteractiveObject::IsInteracting(const Context* context) const {
    return ListsContext(m_currInteractingObjects, context);
}

bool CInteractiveObject::WasInteracting(const Context* context) const {
    return ListsContext(m_prevInteractiveObjects, context);
}

void CInteractiveObject::AddInteractingObject(Context* context) {
    if (!context) return;
    m_currInteractingObjects.push_back(context);
    if (!ListsContext(m_admitted, context)) m_admitted.push_back(context);
}

void CInteractiveObject::Dismiss(Context* context) {
    if (std::erase(m_admitted, context)) OnInteractionStopped(context);
}

// From the beginning each time: what a dismissal sets off may kill somebody, and shorten the list.
void CInteractiveObject::DismissPrevious(bool alsoWhoStays) {
    const auto isDue = [&](const Context* context) {
        return (alsoWhoStays || !IsInteracting(context)) && ListsContext(m_admitted, context);
    };
    for (;;) {
        const auto due = std::ranges::find_if(m_prevInteractiveObjects, isDue);
        if (due == m_prevInteractiveObjects.end()) return;
        Dismiss(*due);
    }
}

void CInteractiveObject::Forget(RWS::CMsg& death) {
    Context* context = GetInteractionContext(static_cast<Characters::CCharacterBehaviour*>(death.pData));
    Dismiss(context);
    std::erase(m_prevInteractiveObjects, context);
    std::erase(m_currInteractingObjects, context);
}

RwMatrix CInteractiveObject::GetOperatingBone() const {
    const int bone = GetSimpleAnimationHierarchy() ? GetBoneRef(0) : -1;
    return bone >= 0 ? *GetBoneMatrix(bone) : RwMatrix{};
}

RwMatrix CInteractiveObject::GetPositioningMatrix(float height) const {
    const RwMatrix bone = GetOperatingBone();
    RwMatrix spot;
    RwMatrixMultiply(&spot, &bone, GetMatrix());
    spot = OnGround(spot);
    spot.pos.y -= height;
    return spot;
}

}  // namespace Interaction
