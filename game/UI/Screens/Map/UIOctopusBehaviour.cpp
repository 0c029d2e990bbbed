/*
 * Keeps the effect and the pointer sphere of an animated creature at its head bone. Each running
 * tick decides whether it can be clicked, moves the effect, counts the cool-off down and then puts
 * the collider where the head is. A click message starts effect, sound and cool-off, and the
 * cursor gets no answer from the creature until that has run down. The click uses the effect
 * handle that an attribute packet brought earlier.
 */
#include "game/UI/Screens/Map/UIOctopusBehaviour.h"

#include <cstdint>

#include "game/Controllers/CursorMsgs.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Screens/Map/UIMapButton.h"
#include "game/misc/StringHash.h"

namespace Animation {

const RWS::ClassId UIOctopusBehaviour::kClassId =
    RWS::CClassFactory::Registrar<UIOctopusBehaviour>("UIOctopusBehaviour");

const RWS::AttributeTable<UIOctopusBehaviour> UIOctopusBehaviour::kAttributes = {
    {RWS::iMsgRunningTick, &UIOctopusBehaviour::UpdateCreature},
    {Cursor::MapButtonReceiveClickMsg, &UIOctopusBehaviour::OnButtonPressed},
};

void UIOctopusBehaviour::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        // The first match is kept: once the handle is set, later resources and later packets can't
        // replace it.
        if (mEffectHandle || !UTILS::StringsEqualCI(resource.GetName(), "user@example.com")) return;
        mEffectHandle = Effects::SFXManager::Instance()->AddFirstType(&resource.GetId());
    });
}

void UIOctopusBehaviour::PostCreate(const RWS::CAttributePacket* packet) {
    CBasicAnimatedObject::PostCreate(packet);
    CreateDefaultCollider();
}

void UIOctopusBehaviour::CreateDefaultCollider() {
    constexpr float kRadius = 5;
    AddPointerSphere(*this, *GetMatrix(), kRadius);
}

void UIOctopusBehaviour::GetCursorDebugInfo(Cursor::SelectRequest* request) {
    if (request && mbIsClickable && GetIsVisible()) *request = {true, markerInteract, this};
}

RwMatrix UIOctopusBehaviour::GetHeadMatrix() const {
    constexpr uint32_t kHeadBone = 10;
    const RwMatrix* bone = GetSimpleAnimationHierarchy() ? GetBoneMatrix(kHeadBone) : nullptr;
    RwMatrix head = *GetMatrix();
    // The bone's matrix comes first, then the creature's own, which takes the head into the world.
    // Without a hierarchy the creature's own matrix stands in for the head.
    if (bone) RwMatrixMultiply(&head, bone, GetMatrix());
    return head;
}

void UIOctopusBehaviour::UpdateCreature(const RWS::MainLoop::sUpdateData& frame) {
    // Judged before UpdateSFX counts down, so clicks return one tick after the timer ends: with
    // ticks of 0.5 s, the fourth brings 2 to 0 and the fifth sets this to true.
    mbIsClickable = GetSimpleAnimationHierarchy() && mClickCoolOffTimer <= 0;
    UpdateSFX(frame.FrameTick);
    UpdateCollision();
}

void UIOctopusBehaviour::UpdateSFX(float seconds) {
    const RwV3d head = GetHeadMatrix().pos;
    // Only x and z follow the head; the effect keeps its own height.
    mEffectWrapper.SetPosition(NVec3(head.x, mEffectWrapper.GetPosition().y, head.z));
    if (mClickCoolOffTimer <= 0) return;
    mClickCoolOffTimer -= seconds;
    if (mClickCoolOffTimer <= 0) SetTimeModifier(1);
}

void UIOctopusBehaviour::UpdateCollision() {
    RwMatrix head = GetHeadMatrix();
    // Takes scale and skew out of the matrix before the collision objects are placed by it.
    RwMatrixOrthoNormalize(&head, &head);
    RespotCollisionObjects(&head);
}

void UIOctopusBehaviour::OnButtonPressed() {
    constexpr float kCoolOffSeconds = 2;
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    if (!zone) return;
    mEffectWrapper.Setup(mEffectHandle, nullptr);
    mEffectWrapper.Start(zone, false, false);
    mClickCoolOffTimer = kCoolOffSeconds;
    SetTimeModifier(1);
    const RwV3d head = GetHeadMatrix().pos;
    zone->PlaySound("AFX_UI_map/AFX_UI_map_octopus_FX", &head);
}

}  // namespace Animation
