// One section of a level: the world that its entities are in, its floor, its fog and how far one sees.
//
// A zone's stream has exactly one CZone, as its first entity. It makes itself the active zone when it is constructed
// and the owner of its stream's asset list; the zone manager activates it and dumps it. What is spawned while it is
// played belongs to it and goes with it.
#pragma once

#include <vector>

#include "game/Objects/Zone/SPlayerRestartData.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/CAudioRelay.h"
#include "game/System/Graphics/EffectClumps/BravelT1Materials.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/misc/OptionalText.h"
#include "platform/rw/math/RwTypes.h"

struct RpClump;
struct RpWorld;
struct cxIntersection;
namespace Physics {
class CPhysicsRigidBody;
}
namespace RWS::MainLoop {
struct sUpdateData;
}

class CZone : public RWS::Entity<CZone, CBaseBehaviour>,
              public Audio::CAudioRelay,
              public Physics::CPhysicsObjectsHolder {
public:
    explicit CZone(const RWS::CAttributePacket& packet);
    ~CZone() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    // For the zone manager. Without a filter the zone's own counts. After Dump the zone is gone.
    void Activate(const char* filter);
    void Dump();

    // Creates an entity, or all those of a stream, in this zone; null when nothing came of it. The callbacks get each
    // new entity: before any PostCreate, and after its own.
    RWS::AssetTracker::CAssetList* Spawn(const char* className, const RWS::CAttributePacket* packet = nullptr,
                                         RWS::CClassFactory::Callback callback = nullptr, void* data = nullptr,
                                         RWS::CClassFactory::Callback postCreate = nullptr,
                                         void* postCreateData = nullptr);
    void AddSpawn(RWS::AssetTracker::CAssetList* list);
    void RemoveSpawn(RWS::AssetTracker::CAssetList* list);  // leaves it alive
    bool FindSpawn(const RWS::AssetTracker::CAssetList* list) const;
    void DumpSpawns();

    static void LoadNavMesh(const RWS::CAttributePacket& packet);  // hands it to the AI, or none
    void RegisterCheckpoint(const CBaseBehaviour* checkpoint);     // only counts them
    void UpdateBright() const;                                     // switches the bright effect as the data wants it

    void WorldShadowDisabe(bool) {}

    const char* GetName() const;                            // of its stream
    RpWorld* GetWorld() const { return mWorld; }            // null when the stream has none
    RpWorld* GetLightWorld() const { return mLightWorld; }  // null: the lights are in the same world
    float GetNearClipPlane() const { return mNearPlane; }
    const char* GetActiveFilter() const { return mActiveFilter.Get(); }
    SPlayerRestartData* GetPlayerRespawnData() { return &m_plRespawnData; }
    // How far the world reaches: the negated least and the greatest x, then y and z, and the volume of its sectors.
    const float* GetBoundSet() const { return m_BoundSet; }

    // Makes the floor and the walls of these triangles; null takes them away.
    void SetCollision(RpWorld* collision);
    // What lies on a line, as CZoneCollision::CastRay says.
    bool CheckForCollision(const RwV3d& from, const RwV3d& to, cxIntersection& hit) const;
    float FindCollisionDistance(const RwV3d& from, const RwV3d& direction, float distance) const;  // the latter: free
    // The part of the way to the hit; false and -1 when the way is free.
    bool FindCollisionDistance(float& part, const RwV3d& from, const RwV3d& to) const;

    // The parts of a picture, in the order of CZoneManager::Render. False: nothing can be drawn now.
    bool RenderStart(const RWS::MainLoop::sUpdateData& frame);
    void RenderEnd(const RWS::MainLoop::sUpdateData& frame);
    void RenderSkyDome(const RWS::MainLoop::sUpdateData& frame, bool reflect);
    void RenderOpaques(const RWS::MainLoop::sUpdateData& frame);
    void RenderTransparents(const RWS::MainLoop::sUpdateData& frame);
    void EnableFog() const;
    static void DisableFog();
    // For developers, marks what lies in the middle of the picture: blue where something is hit, else red.
    static void CollisionRayCastTest(const RWS::MainLoop::sUpdateData& frame);

    static inline bool sRenderDebugTools = false;  // the developers' switch

private:
    void MeasureWorld();
    void CorrectDistances();
    void SetClearColour() const;
    void RestoreCamera();
    void Deactivate();
    void SaveSpawn(RWS::CMsg& msg);
    void Tick(const RWS::MainLoop::sUpdateData& frame);

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CZone> kAttributes;

    // The stream's resources.
    RpWorld *mWorld, *mLightWorld;
    RpClump* mClump;
    BravelT1MaterialList m_MaterialList;

    const char *mDefaultFilter = nullptr, *mName = "";
    OptionalText mActiveFilter;
    RWS::CEventId m_getSkyDome;
    bool m_activated = false;
    bool mIsNew = true;  // not drawn yet

    float mFogNearPlane = 0.1f, mNearPlane = 0.1f, mFarPlane = 1000;
    RwRGBA mFogColor{0, 0, 0, 0}, mClearColor{0, 0, 0, 0};
    bool mUseFogAsClearColor = true;
    float m_BoundSet[7];
    int mSEffects_Bright = 0;  // 1: on
    int mCheckPointCount = 0;

    Physics::CPhysicsRigidBody* mZoneCollision = nullptr;
    std::vector<RWS::AssetTracker::CAssetList*> mSpawnList;
    SPlayerRestartData m_plRespawnData;
};
