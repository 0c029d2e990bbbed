// A prop that players break, by the kinds of attack that its data allows.
//
// The hit points that are left, divided by those of a stage, give the stage N: it shows the state "midbrokenN", after
// "midbreaktransN" if there is one. At stage 0 it plays "broken", then "broken2" again and again, and has no body any
// more. It tells of that when the animation starts: never without one, and once more when it is found broken.
#pragma once

#include "game/Objects/Clumps/CClumpWithCollision.h"
#include "game/Objects/Combat/CDamageReceiver.h"
#include "game/PersistantData/SavedState.h"

class CSmashableObject : public RWS::Entity<CSmashableObject, ClumpBehaviour::CClumpWithCollision>,
                         public Combat::CDamageReceiver {
public:
    explicit CSmashableObject(const RWS::CAttributePacket& packet);
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void SAnimationStarted() override;
    void SAnimationStopped() override;
    using CClumpWithCollision::SetIsVisible;
    void SetIsVisible(RpClump& clump, bool visible) override;
    void GetColliderSphere(RwSphere&) const override {}

    void OnHit(const Physics::SHitInfo& hit) override;
    RWS::CEventHandler* PhysicsObjectGetEventHandler() override { return this; }
    float ReceiveDamage(const DamageStruct& damage) override;
    void OnDamage(const DamageStruct& damage) override;

    void ToMidbrokenState(unsigned stage);
    void MidbrokenFinishTransition();
    void DoDestroy() { OnDestroyed(); }
    void OnDestroyed();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSmashableObject> kAttributes;
    void StoreAttachedAnimations(const RWS::CAttributePacket& packet);
    bool IsHurtBy(const Characters::CCharacterBehaviour* owner) const;
    bool Play(const char* state);  // false, and no change, without that state
    bool PlayStage(const char* prefix);
    void Tick();
    void OnInflictDamage(RWS::CMsg& msg);
    void OfferPosition(RWS::CMsg& msg);

    bool m_hitByProjectile = false, m_hitByMelee = false, m_HitByDamageArea = false;
    int mStChangeHitPoints = 1;  // of a stage
    unsigned m_midBrokenState = 0;
    bool m_inMidBrokenTransition = false;
    bool mObjectSmashed = false, mSmashMessagesSent = false;
    RWS::CEventId mMsgObjectSmashed,
        m_anyObjectSmashedMsg{"MsgObjectSmashed", "CSmashableObject*"};  // they carry the object
    const char* mSmashCue = nullptr;
    Settings::SavedState m_savedSmashed{*this, "_Smashed"};
};
