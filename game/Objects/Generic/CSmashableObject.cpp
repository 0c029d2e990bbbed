#include "game/Objects/Generic/CSmashableObject.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/NearestTargets.h"
#include "game/Objects/Generic/ZoneSounds.h"
#include "game/Objects/Weapons/CDamageArea.h"
#include "game/Objects/Weapons/CProjectileWeapon.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/StringHash.h"

const RWS::ClassId CSmashableObject::kClassId = RWS::CClassFactory::Registrar<CSmashableObject>("CSmashableObject");

// The hit points are the damage receiver's, not those of 0. 4 and 5 ask for the pieces to fade; they stay.
const RWS::AttributeTable<CSmashableObject> CSmashableObject::kAttributes = {
    {RWS::iMsgRunningTick, &CSmashableObject::Tick},
    {Characters::InflictDamageEvent, &CSmashableObject::OnInflictDamage, RWS::kDirectly},
    {Characters::GetNearestSmashablePositionEvent, "GetNearestSmashablePositionEvent",
     &CSmashableObject::OfferPosition},
    {1, &CSmashableObject::mStChangeHitPoints},
    {3, &CSmashableObject::mSmashCue},
    {6, &CSmashableObject::m_hitByMelee},
    {7, &CSmashableObject::m_hitByProjectile},
    {8, &CSmashableObject::m_HitByDamageArea},
    {9, &CSmashableObject::mMsgObjectSmashed},
    {10, RWS::Into<&CSmashableObject::m_savedSmashed>},
};

CSmashableObject::CSmashableObject(const RWS::CAttributePacket& packet) : Entity(packet), CDamageReceiver(this) {}

void CSmashableObject::HandleAttributes(const RWS::CAttributePacket& packet) {
    CClumpWithCollision::HandleAttributes(packet);
    CDamageReceiver::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    StoreAttachedAnimations(packet);
}

// Those that name a state belong to it already.
void CSmashableObject::StoreAttachedAnimations(const RWS::CAttributePacket& packet) {
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        if (!UTILS::StringsEqualCI(resource.GetType(), "rwID_HANIMANIMATION")) return;
        if (!mpCurrentAnimationState || !IsStateName(GetClumpCurrentStateName(), resource.GetName())) return;
        auto* animation = static_cast<RtAnimAnimation*>(resource.GetData());
        if (!std::ranges::count(mpCurrentAnimationState->m_Anims, animation)) StoreAnim(animation);
    });
}

void CSmashableObject::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpWithCollision::PostCreate(packet);
    SAnimationStart();
    if (!m_savedSmashed.Restore(mObjectSmashed) || !mObjectSmashed) return;
    if (!Play("broken2") && !Play("broken")) SAnimationStart();
    SetTime(GetDuration());
}

void CSmashableObject::Tick() {
    if (mObjectSmashed) DestroyAllPhysicsObjects();
}

void CSmashableObject::OnInflictDamage(RWS::CMsg& msg) {
    if (msg.pData) ReceiveDamage({.damage = static_cast<const InflictDamage*>(msg.pData)->damage});
}

void CSmashableObject::OfferPosition(RWS::CMsg& msg) {
    auto* search = static_cast<Characters::NearestPositionData*>(msg.pData);
    if (search && (!mObjectSmashed || search->includeSmashed)) search->Offer(GetNVecPos());
}

void CSmashableObject::SetIsVisible(RpClump& clump, bool visible) {
    if (visible != GetIsVisible()) CClumpWithCollision::SetIsVisible(clump, visible);
}

bool CSmashableObject::IsHurtBy(const Characters::CCharacterBehaviour* owner) const {
    return owner && PassesFilter(owner->GetCharacterType(), Characters::E_CharacterFilterContextDefault);
}

void CSmashableObject::OnHit(const Physics::SHitInfo& hit) {
    CPhysicsObjectsHolder* other = hit.m_otherCollObject->GetHolder();
    if (!other) return;
    auto* blow =
        static_cast<Combat::CCharacterCombatContext*>(other->GetCollisionContext(Combat::eCollisionContext_Combat));
    auto* area = static_cast<Weapons::CDamageArea*>(other->GetCollisionContext(Combat::eCollisionContext_DamageArea));
    if (blow && m_hitByMelee) {
        blow->PerformAttack(this, hit.m_globalMePt, hit.m_norm);
    } else if (area && m_HitByDamageArea) {
        if (IsHurtBy(area->GetOwner())) area->DoHit(hit.m_mineCollObject, this, hit.m_globalMePt, hit.m_norm);
    } else if (m_hitByProjectile) {
        Weapons::CProjectileWeapon* shot = nullptr;
        RWS::SendMsgToEventHandler(Characters::GetProjectileWeapon, &shot, other->PhysicsObjectGetEventHandler());
        if (shot && IsHurtBy(shot->GetOwner())) ReceiveDamage({.damage = shot->GetDamage()});
    }
}

float CSmashableObject::ReceiveDamage(const DamageStruct& damage) {
    DamageStruct counted = damage;
    if (damage.p_attacker && !damage.p_attacker->IsUnderControl()) counted.damage = 0;
    return CDamageReceiver::ReceiveDamage(counted);
}

void CSmashableObject::OnDamage(const DamageStruct&) {
    if (mObjectSmashed) return;
    const int stage = GetCurrentHitPoints() / std::max(mStChangeHitPoints, 1);
    stage == 0 ? DoDestroy() : ToMidbrokenState(stage);
}

bool CSmashableObject::Play(const char* state) {
    if (!HasClumpState(state)) return false;
    EnableForcedUpdates(true);
    PlayClumpAnimation(state, SIMPLE_ANIMATION_STYLE_STOP);  // only a clip that ends by itself ends out of view too
    return true;
}

bool CSmashableObject::PlayStage(const char* prefix) {
    char state[32];
    std::snprintf(state, sizeof state, "%s%u", prefix, m_midBrokenState);
    return Play(state);
}

void CSmashableObject::ToMidbrokenState(unsigned stage) {
    if (std::exchange(m_midBrokenState, stage) == stage) return;
    if (PlayStage("midbreaktrans")) {
        m_inMidBrokenTransition = true;
    } else if (PlayStage("midbroken")) {
        SetSAnimationStyle(SIMPLE_ANIMATION_STYLE_CYCLE);
    }
}

void CSmashableObject::MidbrokenFinishTransition() {
    if (std::exchange(m_inMidBrokenTransition, false) && PlayStage("midbroken")) {
        SetSAnimationStyle(SIMPLE_ANIMATION_STYLE_CYCLE);
    }
}

void CSmashableObject::OnDestroyed() {
    mObjectSmashed = true;
    if (!Play("broken")) SAnimationStart();
    Audio::PlayInZone(GetZone(), mSmashCue, GetPosition());
    m_savedSmashed.Write(true);
}

void CSmashableObject::SAnimationStarted() {
    if (!mObjectSmashed || std::exchange(mSmashMessagesSent, true)) return;
    Characters::SendMsgAbout(mMsgObjectSmashed, this);
    RWS::SendMsg(m_anyObjectSmashedMsg, this);
}

void CSmashableObject::SAnimationStopped() {
    if (!mObjectSmashed) return MidbrokenFinishTransition();
    SimpleAnimationFinalise(false);
    Play("broken2");
}
