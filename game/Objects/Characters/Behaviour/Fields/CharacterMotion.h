// How a character moves and turns, and the body that it does it with.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/math/RwMatrix.h"

namespace Physics {
class CPhysicsCharacterController;
}

// What a move check says of the place that a move leads to. Only the first lets it happen.
enum eScreenPos { eOnScreen, eAboveScreen, eBelowScreen, eAdjacent, eBlockMovement };

namespace Characters {

using OnFrameMoveCB = eScreenPos (*)(const NVec3& from, const NVec3& to, void* data);

struct CharacterMotion {
    // Of mSmartInteractingFlags; with any of them a fall isn't timed.
    static constexpr uint32_t kJumpingToMe = 0x4, kInWater = 0x10;

    // What its controller wants.
    NVec3 mTurnDirection{0, 0, 1};
    float mMovementAmount = 0;  // of the state's forward speed
    float mMovementSpeedModifier = 1, mAnimSpeed = 1;
    float m_stickMag = 0;
    bool mUseCameraRelativeMovement = true;
    OnFrameMoveCB m_onFrameMoveCB = nullptr;
    void* m_onFrameMoveCBData = nullptr;

    // A sudden turn, to a target or to an attacker.
    NVec3 mTargetTurnDirection;
    bool mDoTargettingTurn = false, mTargettingTurnBlocked = false;
    bool m_enemyTracking = false;  // in every tick

    NVec3 mThisFrameMovement;  // a velocity in its own space, z forward
    NVec3 mOldPosition, mOldFacing, mOldDirection{0, 0, 1}, mOldOrientation;
    NVec3 m_prePhysicsPos, m_postPhysicsPos;
    uint32_t mSmartInteractingFlags = 0;
    bool m_wasInAir = false, m_bDoingDoubleJump = false, m_bIsDiving = false;
    bool m_swimmingIsNews = false;  // its graph hasn't run since it began or ended
    bool mMounted = false;

    Physics::CPhysicsCharacterController* m_physicsController = nullptr;  // the holder's; null before PostCreate
    RwMatrix m_modelDisplacement;                                         // from its centre to the model's origin
    RwV3d mScale{1, 1, 1};
    float mGravityValue = -9.81f;  // upwards
    float mSingleJumpHeight = 2, mDoubleJumpHeight = 3;
    float m_OnLandPushVelocity = 0;  // away from somebody that it lands on
    bool mPhysicsPushable = true;
};

}  // namespace Characters
