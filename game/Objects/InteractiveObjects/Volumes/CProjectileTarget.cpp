#include "game/Objects/InteractiveObjects/Volumes/CProjectileTarget.h"

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/NearestTargets.h"
#include "game/Objects/Generic/ZoneSounds.h"
#include "game/Objects/Weapons/CProjectileWeapon.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace Interaction {

const RWS::ClassId CProjectileTarget::kClassId = RWS::CClassFactory::Registrar<CProjectileTarget>("CProjectileTarget");

const RWS::AttributeTable<CProjectileTarget> CProjectileTarget::kAttributes = {
    {RWS::iMsgRunningTick, &CProjectileTarget::Tick},
    {Characters::GetNearestProjectileTargetEvent, "GetNearestProjectileTargetEvent", &CProjectileTarget::OfferAimPoint},
    {0, &CProjectileTarget::m_reversable},
    {1, &CProjectileTarget::m_onMsg},
    {2, &CProjectileTarget::m_offMsg},
    {3, &CProjectileTarget::mp_OnToOffCue},
    {4, &CProjectileTarget::mp_OffToOnCue},
};

void CProjectileTarget::PostCreate(const RWS::CAttributePacket* packet) {
    EnableForcedUpdates(true);
    SetAnim(0);
    CInteractiveObject::PostCreate(packet);
    PlayClumpAnimation("DefaultState", SIMPLE_ANIMATION_STYLE_CYCLE);
}

void CProjectileTarget::OnHit(const Physics::SHitInfo& hit) {
    UIComponents::CUIHud* hud = UIComponents::CUIHud::GetInstance();
    if (hud && hud->IsAnyCutsceneActive()) return;
    if (m_state != ssStateA && !(m_state == ssStateB && m_reversable)) return;
    CPhysicsObjectsHolder* other = hit.m_otherCollObject->GetHolder();
    if (!other || !(hit.m_otherCollObject->GetCollisionFilter() & Physics::eCollisionFilterProjectile)) return;
    Weapons::CProjectileWeapon* shot = nullptr;
    RWS::SendMsgToEventHandler(Characters::GetProjectileWeapon, &shot, other->PhysicsObjectGetEventHandler());
    const Characters::CCharacterBehaviour* owner = shot ? shot->GetOwner() : nullptr;
    if (owner && PassesFilter(owner->GetCharacterType(), Characters::E_CharacterFilterContextDefault)) {
        OnStateChanged(m_state == ssStateA ? ssMovingAtoB : ssMovingBtoA);
    }
}

void CProjectileTarget::Tick() {
    if (m_state == ssMovingAtoB && !SAnimationIsPlaying()) OnStateChanged(ssStateB);
    if (m_state == ssMovingBtoA && !SAnimationIsPlaying()) OnStateChanged(ssStateA);
}

void CProjectileTarget::OnStateChanged(SwitchState state) {
    m_state = state;
    if (state != ssMovingAtoB && state != ssMovingBtoA) return;
    const bool goesOn = state == ssMovingAtoB;
    PlayClumpAnimation(goesOn ? "on" : "off", SIMPLE_ANIMATION_STYLE_STOP);
    Audio::PlayInActiveZone(goesOn ? mp_OffToOnCue : mp_OnToOffCue, GetPosition());
    RWS::SendMsg(goesOn ? m_onMsg : m_offMsg);
}

bool CProjectileTarget::GetBoneMatrixWorld(uint32_t tag, RwMatrix& matrix) const {
    const int bone = GetSimpleAnimationHierarchy() ? GetBoneRef(tag) : -1;
    matrix = {};
    if (bone >= 0) RwMatrixMultiply(&matrix, GetBoneMatrix(bone), GetMatrix());
    return bone >= 0;
}

void CProjectileTarget::OfferAimPoint(RWS::CMsg& msg) {
    constexpr uint32_t kAimTag = 10;
    constexpr float kAimHeight = 1.5f;  // without that bone
    auto* search = static_cast<Characters::NearestPositionData*>(msg.pData);
    if (!search || !(search->includeSmashed || m_reversable || m_state == ssStateA)) return;
    RwMatrix bone;
    search->Offer(GetBoneMatrixWorld(kAimTag, bone) ? NVec3(bone.pos) : GetNVecPos() + NVec3(0, kAimHeight, 0));
}

}  // namespace Interaction
