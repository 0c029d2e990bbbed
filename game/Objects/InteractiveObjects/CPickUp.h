// Something that players collect: it tells "OnPickupItem", plays its state "used" if it has one, and goes.
//
// A placed one is remembered for as long as the level is played, and in the saved game if it has the state "Collected".
// A thrown one has a solid body, can't be taken at once and doesn't last; its data must say that the model follows the
// body.
#pragma once

#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/PersistantData/SavedState.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "libs/VuxAI/NavMesh/AILocation.h"

namespace Interaction {

class CPickUp : public RWS::Entity<CPickUp, CInteractiveObject> {
public:
    static void AddDebugEntries();

    using Entity::Entity;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleOwnerAttributes(const RWS::CAttributePacket& packet) override { HandleAttributes(packet); }
    void SAnimationStopped() override;
    void CreateDefaultCollider() override;
    bool WantsCollision(CPhysicsObjectsHolder* other) override;
    void OnHit(const Physics::SHitInfo& hit) override;
    bool OnInteract(Context* context, const Physics::SHitInfo&) override;

    // After PostCreate, which makes its body. It passes through the thrower, who may be null, until it can be taken.
    void Throw(const RwV3d& velocity, Characters::CCharacterBehaviour* owner);
    void DestroySelf();
    ePickupTypes GetPickupType() const { return mType; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPickUp> kAttributes;
    void DisablePersistency() { mEnablePersistency = false; }
    void RestoreCollected();
    bool IsOverboard() const;
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Collect(Characters::CCharacterBehaviour& collector);
    void PlaySounds(int pad) const;
    void ShowDetails();

    ePickupTypes mType = ePickupTypes_Invalid;
    eColorTypes mColorType = eColorTypes_Red;
    int mValue = 0;
    const char* mPickupSound = "AFX_UI/AFX_UI_PickUpShard";
    RWS::CEventId mOnPickup;

    bool mCanPick = true, mUsed = false, mInUsedAnimation = false;
    bool mCollectedBefore = false;   // it doesn't count again
    bool mEnablePersistency = true;  // it asks whether it was taken
    Settings::SavedState m_savedCollected{*this, "_Collected", true};

    bool mSpawnedByCharacter = false;  // no part of the zone's stream: it is deleted, not hidden
    bool mTickLifeSpan = false;        // thrown
    float mDroppedLifeSpan = 0, mDroppedCantPickTime = 0, mLifeSpanTimter = 0;  // seconds since then
    RWS::WeakPtr<Characters::CCharacterBehaviour> m_throwingOwner;
    AILocation m_thrownFrom;
};

}  // namespace Interaction
