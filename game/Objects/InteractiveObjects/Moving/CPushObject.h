// A heavy block that players push along x or z. It slides off ledges and carries who stands on it.
//
// Pushes are gathered from the contacts, become a velocity in the running tick, and move the body in the steps of the
// physics. An inactive block stands still; an active one closes the navigation cells under it and warns of those ahead;
// one that a CPushBlockTrigger has locked slides to the trigger, sinks, and stays for good. Its data must say that the
// model follows the body. Only a block with a name has a navigation mesh.
#pragma once

#include <vector>

#include "game/Objects/InteractiveObjects/Moving/CMovingGround.h"
#include "game/PersistantData/SavedState.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "libs/VuxAI/NavMesh/NavCellSelection.h"
#include "libs/VuxAI/NavMesh/cAIBlocker.h"

namespace Audio {
class EventSource;
}

enum ePushDirection { EPD_NOPUSH, EPD_POSITIVE_X, EPD_NEGATIVE_X, EPD_POSITIVE_Z, EPD_NEGATIVE_Z, EPD_PUSHPROCESSED };

namespace Interaction {

class CPushObject;

// These exist while there is a block.
extern RWS::CEventId GetPushBlockPosition;  // RwV3d*; to one block
extern RWS::CEventId SetPushBlockState;     // CPushObjectState*; to one block
extern RWS::CEventId MsgFindPushObject;     // FindPushObjectData*

struct FindPushObjectData {
    const char* pId = nullptr;
    CPushObject* pResult = nullptr;
};
CPushObject* FindPushObject(const char* name);  // or null

class CPushObject : public RWS::Entity<CPushObject, CMovingGround>, public AI::cAIBlocker {
public:
    // Made, found, locked and remembered: CPushObject.cpp.
    using Entity::Entity;
    ~CPushObject() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void CreateDefaultCollider() override;
    void CreateColliderForLockedObject();
    void RegisterWithTriggers();

    // What the AI knows of it: PushObjectMarks.cpp.
    AINavMesh* GetNavMesh() { return GetDynamicNavMesh(); }
    const AI::NavCellSelection& GetNavMeshCells() { return GetDynamicNavCells(); }
    void HandleCellBlocking();
    void HandleCellHazards(NVec3 movement);

    // How it moves: PushObjectMotion.cpp.
    bool OnInteract(Context* context, const Physics::SHitInfo& hit) override;
    void DuringInteraction(Context* context, const Physics::SHitInfo& hit) override;
    void OnInteractionStopped(Context*) override { mClearBlockPushingStateTimer = kPoseSeconds; }
    virtual void HandleCarryInteraction(Context* context, const RwV3d& displacement);
    void ProcessFallingOffEdge(float seconds);
    static bool CastGroundTestRay(const NVec3& from, const NVec3& to, Physics::SRayCastResult& result) {
        return CastRay(from, to, kSolidGroups, result);
    }

private:
    static constexpr float kPoseSeconds = 0.25f;  // that the pusher keeps his pose after his last push

    // CPushObject.cpp
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPushObject> kAttributes;
    void RestoreState();
    void Activate() { SetActive(true); }
    void Deactivate() { SetActive(false); }
    void SetActive(bool active);
    void OnFind(RWS::CMsg& msg);
    void OnGetPosition(RWS::CMsg& msg);
    void OnSetState(RWS::CMsg& msg);
    NVec3 GetBodyPosition() const;
    void SetBodyPosition(const NVec3& position);

    // PushObjectMarks.cpp
    void UpdateMarks();
    void ClearMarks();
    void SelectCells(const NVec3& size, const NVec3& offset, std::vector<AI::NavCellSelection>& selections);

    // PushObjectMotion.cpp
    void TryPush(Characters::CCharacterBehaviour& character, Physics::CPhysicsObject& hisBody);
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Accelerate(float seconds);
    void Settle(float seconds);
    void UpdatePushSound();
    void StopPushSound();
    void ReleasePose();
    void OnPhysicsTick();

    const char* mpId = nullptr;
    int mActive = 0, mLocked = 0;
    RWS::CEventId mActivateMsg, mDeactivateMsg;
    RWS::CEventId mTriggerMsg[3];  // they carry it to the triggers
    bool mHasRegisteredWithTriggers = false;

    NVec3 mCachedPos;                        // of its body, after the last step
    NVec3 mCollisionBBMin, mCollisionBBMax;  // from there
    NVec3 mVelocity, mEdgeFallVelocity;
    float mGravity = -9.81f;  // a force, upwards
    float mPushMaxVelocity = 3.5f, mPushAcceleration = 1.5f;
    float mEdgeFallMaxVelocity = 1.5f, mEdgeFallAcceleration = 1.5f;
    bool mIsMoving = false;    // along the ground
    bool mInteracted = false;  // ever

    RWS::WeakPtr<Characters::CCharacterBehaviour> mpCurrentPusher;
    ePushDirection mCurrentPushDirection = EPD_NOPUSH;
    float mClearBlockPushingStateTimer = -1;

    // What its trigger has told it.
    NVec3 mInitLockedPos, mSnapPosition;
    bool mSnapToPosition = false;
    float mLockedDropDist = 0, mDropAcceleration = 0, mDropMaxVelocity = 0;

    const char *mHitGroundCue = nullptr, *mPushLoopCue = nullptr, *mPushEndCue = nullptr;
    RWS::WeakPtr<Audio::EventSource> mLoopingSound;

    std::vector<AI::NavCellSelection> mBlockedCells, mHazardCells;
    NVec3 mDynamicRefreshPos, mPortalRefreshPos;  // where it was at the last tick, and when it last asked for portals

    Settings::SavedState m_savedActive{*this, "_Active"}, m_savedLocked{*this, "_Locked"};
    Settings::SavedState m_savedPosition{*this, "_Position"}, m_savedVisible{*this, "_Visible"};
};

}  // namespace Interaction
