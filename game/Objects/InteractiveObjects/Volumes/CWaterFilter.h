// Water to swim in: the box around its model, which lies around the origin. A message raises or lowers it.
//
// It takes in who falls or dives into it, holds him at the surface or off the bottom, and lets him out at a bank that
// has navigation cells of another mesh. Whom its filter rejects it drowns. Whether somebody swims is kept by himself.
// "The surface" is where a swimmer's feet are: mDesiredHeightBelowSurface under the water's top.
//
// The volume and its marks on the navigation data: CWaterFilter.cpp. What it does to characters: Swimming.cpp.
#pragma once

#include <array>
#include <vector>

#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "libs/VuxAI/AICommon/Segment.h"

struct AINavCell;
namespace AI {
struct NavCellSelection;
}

namespace Interaction {

// The point itself when there is nothing between so far above and so far below it.
NVec3 SnapToGroundAndPlatforms(const NVec3& point, float up, float down);

class CWaterFilter : public RWS::Entity<CWaterFilter, CInteractiveObject> {
public:
    using Character = Characters::CCharacterBehaviour;
    using CellEdges = std::array<AI::Segment, 3>;
    static inline bool gbShowWaterSurfacesDebug = false, gbShowWaterDetectionDebug = false,
                       gbShowWaterExitDetectionDebug = false;

    explicit CWaterFilter(const RWS::CAttributePacket& packet);
    ~CWaterFilter() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void CreateDefaultCollider() override;
    bool OnInteract(Context* context, const Physics::SHitInfo&) override;
    void OnReject(Context* context, const Physics::SHitInfo&) override;
    void OnInteractionStopped(Context* context) override;
    bool WantsCollision(CPhysicsObjectsHolder*) override { return true; }

    // A triangle is in the water when one of its corners is. The static ones ask all waters.
    static bool IsPointInWater(const NVec3& point);
    static bool IsTriangleInWater(const NVec3& a, const NVec3& b, const NVec3& c);
    bool IsPointInThisWater(const NVec3& point) const { return point.y <= mSurfaceHeight && IsIn(point); }
    bool IsTriangleInThisWater(const NVec3& a, const NVec3& b, const NVec3& c) const;
    bool IsPosBelowSurface(const NVec3& point) const { return point.y < mSurfaceHeight; }
    bool IsPosAtSurface(const NVec3& point) const;
    bool GetSurfacePoint(float y, float depth) const;              // the water's top is no more than `depth` above y
    bool GetGroundPoint(const NVec3& point, NVec3& ground) const;  // there is a level bottom within a diver's reach

    void AddHazardAreas(const NVec3& centre);  // in place of the earlier ones
    void RemoveHazardAreas();
    static bool IsPosOnDynamicNav(const NVec3& point);
    // Seen from above.
    static void CondenseToCellsInRange(AI::NavCellSelection& keep, const AI::NavCellSelection& against, float range);
    static bool CellsInRange2d(const CellEdges& a, const CellEdges& b, float range);

    void HandleInteraction(Context* context, float seconds);
    bool WantsOut(Context* context) const;
    void StopSwimming(Context* context, bool force);
    void SpringToSurface(Context* context) const { SpringToHeight(context, mSurfaceHeight); }
    void SpringToHeight(Context* context, float height) const;
    static void ReorientCharacterCollision(Character& character);  // lays his capsule flat

private:
    struct sStopSwimmingContext {
        float InteractionTimer;  // seconds left
        Context* InteractionContext;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CWaterFilter> kAttributes;
    void MarkWaterCells();
    void Elevate();
    void ShowSurfaces() const;

    bool IsWet(const NVec3& point) const { return IsPosBelowSurface(point) || IsPosAtSurface(point); }
    bool IsOverDryLand(const NVec3& point) const;
    bool DivesIn(const Character& character) const;
    bool HasRoomToClimb(const Character& character) const;
    void PhysicsTick(RWS::CMsg& msg);
    void UpdateStopSwimming(float seconds);
    void ControlHeight(Context* context, const NVec3* ground, bool nearTop) const;
    static void FixCharacterPosition(Character& character);
    void OnCharacterIsDead(RWS::CMsg& msg);

    static inline std::vector<CWaterFilter*> mWaterFilters;

    RWS::CEventId mElevateMsg;
    std::vector<sStopSwimmingContext> mStopSwimmingInteractingObjects;  // who has left the box a moment ago
    float mSensorColliderSize = 3;                                      // the box is higher than the model by this
    float mElevationValue = 0;
    float mSurfaceHeight = 0;
    float mMinimumHeightFromGround = 1;
    float mDiveableDepth = 0;  // how far below a swimmer the bottom is looked for
    float mDesiredHeightBelowSurface = 1.2f;
    float mEnterEdgeDistance = 0.8f;
    float mExitSpeedTolerance = 0.5f;
    float mExitFacingAngle = 30;  // degrees
    float mAtSurfaceTolerance = 0.5f;
    float mRiseForce = 1.5f, mSinkForce = 2.5f;  // in place of gravity
    float mSpringToSurfaceDamping = 0.05f;       // the part of the way that is made in a step
    float mNonSwimmerDamage = 1e6f;
    std::vector<AINavCell*> mHazardCells;
    RwMatrix m_transform;  // from the unit cube to the box, as it was made
};

}  // namespace Interaction
