// A solid that travels along a path of CMovePathNodes and takes along who stands on it.
//
// It moves in the steps of the physics. Its riders are found by a sensor from 0.5 to 1.5 above its origin, which
// therefore belongs near its top. Until it first moves it stands where it was placed: place it at its first node.
#pragma once

#include <vector>

#include "game/Objects/Generic/CMovePathNode.h"
#include "game/Objects/InteractiveObjects/Moving/CMovingGround.h"
#include "game/PersistantData/SavedState.h"

namespace Interaction {

class CMovingPlatform;

// "GetMovingPlatformsInBBox"
struct GetMovingPlatformsInBBoxParams {
    RwBBox searchBox;
    std::vector<CMovingPlatform*> platforms;
};

class CMovingPlatform : public RWS::Entity<CMovingPlatform, CMovingGround> {
public:
    // How its mesh is joined to others: once, to all along its path; again and again, to those beside it; not at all.
    enum Generation { gOverlap, gBuilder, gNone, gNoNavMesh };

    explicit CMovingPlatform(const RWS::CAttributePacket& packet);
    ~CMovingPlatform() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void CreateDefaultCollider() override;

    static CMovingPlatform* GetMovingPlatform(uint32_t id);  // by the hash of its name; the oldest, or null
    CMovePathNode* GetPathNode();                            // the first, or null
    NVec3 GetVel() const { return mRealVel; }                // in the last step of the physics, not in a second
    float GetSpeed() const { return mSpeed; }
    void SetSpeed(float speed) { mSpeed = speed; }  // below 0 it goes back, as far as its start
    void GetBoundBox(RwBBox& box) const;            // in the world
    void UpdateDynamicMeshPosition(const RwMatrix& place);
    void ReleaseZoneResources() { DestroyMesh(); }

    // Its riders: PlatformRiders.cpp.
    bool OnInteract(Context* context, const Physics::SHitInfo& hit) override;
    void OnInteractionStopped(Context* context) override;
    void HandleCarryInteraction(Context* context, const RwV3d& displacement);
    bool IsStandingOnThePlatform(const Context* context) const;  // and it has made its sound for him
    void StoppedToStandOnThePlatform(const Context* context) { std::erase(m_objectsStandingOnThePlatform, context); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CMovingPlatform> kAttributes;
    void Start() { m_savedMoving.Write(mIsMoving = true); }
    void Stop() { m_savedMoving.Write(mIsMoving = false); }
    void Refresh() { RefreshPortals(); }
    void EnableHazard();
    void DisableHazard();
    void OnZoneActivate();
    std::vector<RwMatrix> CollectPath();
    void OnPhysicsTick(RWS::CMsg& msg);
    void Travel(float seconds);
    void MoveTo(const RwMatrix& place);
    void OfferIfInBox(RWS::CMsg& msg);
    void ShowDetails();
    void PlayLandingSound(Context* context);

    RWS::CEventId mStartMsg, mStopMsg, mRefreshPortalsMsg, mEnableHazardMsg, mDisableHazardMsg;
    HashedName mPlatformName, mPathNodeName;
    RWS::WeakPtr<CMovePathNode> mPathNode;
    float mCurrentPos = 0;  // how far along the path
    float mSpeed = 5;
    NVec3 mRealVel;
    RwV3d m_scale{1, 1, 1};
    bool mIsMoving = false;
    bool mSnapsToStart = false, mStopAtEnd = true;
    bool mKillWhenSquash = false;

    Generation mPortalGeneration = gNone;
    bool mRespotOverride = false;  // who dies may come back on it
    bool m_registeredWithAI = false;

    const char* mAudioCue = nullptr;  // for each who lands on it
    std::vector<const Context*> m_objectsStandingOnThePlatform;

    Settings::SavedState m_savedPosition{*this, "_Position"}, m_savedMoving{*this, "_Moving"};
    bool m_resumes = false;  // where it was left
};

}  // namespace Interaction
