// A wheel that a player turns once, by walking into its arm. One of its bodies is the sensor for that.
//
// It carries him round on the bone with the tag 0, and turns its bodies along: by half a circle at most.
#pragma once

#include <cstdint>
#include <vector>

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/Objects/InteractiveObjects/Held/CharacterHold.h"
#include "game/PersistantData/SavedState.h"

namespace Interaction {

class CCapstan : public RWS::Entity<CCapstan, CInteractiveObject> {
public:
    enum State { stateOff, statePosition, stateActive, stateOn };

    using Entity::Entity;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void AttachToPhysics() override {}
    void CreateDefaultCollider() override {}
    bool IsInteractive(Context*) override { return mState == stateOff; }
    bool OnInteract(Context* context, const Physics::SHitInfo& hit) override;

    NVec3 GetLocatorVector() const;  // from its origin to the bone

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CCapstan> kAttributes;
    bool IsSensor(const Physics::CPhysicsObject& body) const;
    NVec3 GetArmDirection() const;
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Position(float seconds);
    void Turn(float seconds);
    float TurnBodies();  // to where the arm is; returns the degrees
    void OnSwitchCompeted();

    RWS::CEventId mOnSwitchBeg, mOnSwitchEnd;
    State mState = stateOff;
    CharacterHold mHold{Characters::eDCF_Capstan};
    float mNumCycles = 0;                            // of its animation, during the push
    float mTotalDuration = 0, mCurrentDuration = 0;  // seconds
    float mAnimationSpeed = 0, mAnimationPoint = 0;
    uint32_t mSensorStreamNameHash = 0;
    NVec3 mLocatorStartVec;
    std::vector<RwMatrix> mInitialCollisionMatrices;
    Settings::SavedState mSavedUsed{*this, "_CapstanUsed"};
};

}  // namespace Interaction
