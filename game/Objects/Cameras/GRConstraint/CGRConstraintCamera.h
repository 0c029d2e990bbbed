// A camera that keeps its distance from the first thing that is tracked, and stays in a shape while it does.
//
// The first resource that is attached is the shape: a polygon or a spline. Without one it is the plane of its own right
// and at axes. Three positions follow each other: the literal one in the shape, one that goes there at a limited speed,
// and the one that is shown, which lags behind that.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/GRConstraint/PolygonFence.h"

struct RpSpline;

namespace Camera {

enum EeConstraintType { CS_Plane, CS_Poly, CS_Spline };

class CGRConstraintCamera : public CBaseCamera {
public:
    explicit CGRConstraintCamera(const RWS::CAttributePacket& packet);

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void Select() override;
    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;
    void ResetBehindTarget(float dt, const StTrackingDetails* tracked) override;
    void GetTargetInfo(float& distance, float& height) const override;

    const void* GetCameraData() override;
    int GetCameraDataSize() const override;
    void SetCameraData(const void* data, int size) override;

private:
    // Level data contains these numbers.
    enum LookAtMode { kFreeLook, kFixed, kTiltOnly, kAlongSpline, kTiltAlongSpline };
    struct SavedPlace {
        RwV3d position;
        float splinePos;  // on a spline only
    };

    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CGRConstraintCamera> kAttributes;
    template <float CGRConstraintCamera::*radians>
    void ReadDegrees(const RWS::CAttributeCommand& command);
    void ReadLockThreshold(const RWS::CAttributeCommand& command);

    void Restart();
    void JumpTo(NVec3 position) { m_CamPos_Literal = m_CamPos_SpeedLimited = m_CamPos_Render = position; }
    void SetUpInitialLock();

    // The steps of an update, in their order.
    void Follow(float dt, const StTrackingDetails& tracked);
    NVec3 FindTarget(const StTrackingDetails& tracked, float height) const;
    void UpdateTiltLimit();
    void UpdateLaggedTarget();
    void LimitSpeed(float speedLimit, const StTrackingDetails& tracked);
    void SmoothPosition();
    void UpdateLock(const StTrackingDetails& tracked);
    NVec3 GetLookDirection(int mode) const;
    void Show(const StTrackingDetails& tracked);

    // The shapes. They move the literal position.
    void Constrain(float speedLimit);
    NVec3 GetOffsetInPlane(const NVec3& target, const NVec3& normal, float height) const;
    void UpdateCamera_Plane(const NVec3& target);
    void UpdateCamera_Poly(const NVec3& target);
    void Proc_Spline(const NVec3& target, const NVec3& direction);  // to the side of the target that it looks away from
    void UpdateCamera_Spline(const NVec3& target, float mostArc, bool keepsSide);
    void MoveOnSpline(float parameter);
    void Setm_SplinePos(float parameter);
    void SplineFindPosition(float parameter, NVec3& position, NVec3* tangent = nullptr) const;

    void DebugToolsRender() const;

    // The level's: shape and distance.
    EeConstraintType m_ConstraintType = CS_Plane;
    RwMatrix m_BaseMatrix;  // as it was placed
    PolygonFence m_PolyArea;
    const RpSpline* m_Spline = nullptr;
    float m_DistanceMax = 0;
    float m_MaxCompression = 0;  // per cent of that by which the target may come nearer before it leaves a corner
    float m_HeightTarget = 0;  // plane: it lifts when the target is nearer to it; polygon: its height above the target
    float m_HeightMax = 0;     // above the shape
    bool m_SplineNoPushForward = false, m_LoopedSpline = false;
    float m_ResetDistance = 6;  // on a loop it jumps behind a target that is farther
    bool m_ReInitOnEnable = false, m_EnableResetBehind = true;

    // Target and look. Angles are radians.
    float m_TargetHeight = 0, m_FakeHeight = 0;
    bool m_EnableLookAhead = true;
    float m_TargetLookAhead = 1, m_PushAwayDistance = 1.5f;
    float m_LagTarget = 0, m_LagTargetDistanceMod = 0, m_LagDistanceCap = 0.5f;
    int m_LookAtMode = kFreeLook;
    float m_BasicMaximumYTilt = 0;

    // Speed, in metres a second. It gains up to the last of these as the target's goes from the first to the second.
    float m_MaxMovement = 0, m_LagCamera = 0;
    float m_Catchup_TargetSpeed_Min = 10, m_Catchup_TargetSpeed_Max = 20, m_Catchup_Speed = 15;

    // The lock holds it at its start until the target has gone away, once.
    bool m_LockAtInitial = false, m_ResetWhenLockedAndTargetIsFacing = false, m_LockEnableLeapForward = true;
    float m_LockCompressionThreshold = 0.75f;  // of the distance
    float m_LockMaximumYTilt = 0, m_LockMaxDistToPlayer = 4, m_LockLeapForward = 1.5f;

    int m_Debug_ShowConstraint = 0, m_Debug_ShowCamera = 0;

    bool m_FirstRun = true;  // the next update has no lag and no limit
    float m_LocalDT = 0;
    NVec3 m_TargetPos, m_LaggedObjectPos;
    NVec3 m_CamPos_Literal, m_CamPos_SpeedLimited, m_CamPos_Render, m_CamPos_Initial;
    float m_MaximumYTilt = 0;
    float m_IdleFrames = 0;
    bool m_LockedAtInitial = false, m_FreedFromInitial = false;
    float m_MaxCompression_Internal = 0, m_CornerEscapeCoolDown = 0;
    float m_SplinePos = 0, m_SplineLength = 0;
    NVec3 m_SplineTangent{0, 0, 1};
    bool m_SplinePolarity = false;  // the target lies ahead on the spline
    SavedPlace m_LoadSaveData{};
};

}  // namespace Camera
