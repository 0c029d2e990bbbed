// A camera that stands where the level puts it, and may turn after the first thing that is tracked.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"

namespace Camera {

class CStaticCamera : public RWS::Entity<CStaticCamera, CBaseCamera> {
public:
    explicit CStaticCamera(const RWS::CAttributePacket& packet);

    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;
    void GetTargetInfo(float& distance, float& height) const override;

    // It has nothing to save.
    const void* GetCameraData() override { return nullptr; }
    int GetCameraDataSize() const override { return 0; }
    void SetCameraData(const void*, int) override {}

private:
    enum LookAtMode { kFreeLook, kFixed, kTiltOnly, kPanOnly };  // level data contains these numbers

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CStaticCamera> kAttributes;
    void SetMaximumTilt(float degrees);

    NVec3 FindTarget(const StTrackingDetails& tracked) const;
    void FollowTarget(float dt);
    NVec3 GetLookDirection(int mode) const;

    RwMatrix m_BaseMatrix;  // as it was placed
    float m_TargetHeight = 0;
    int m_LookAtMode = kFixed;
    float m_MaximumYTilt;              // radians
    float m_LagTarget = 0;             // 0: none, 1: it never moves
    float m_LagTargetDistanceMod = 0;  // less lag for a target that is far ahead
    float m_TargetLookAhead = 1;
    bool m_EnableLookAhead = true;
    float m_PushAwayDistance = 1.5f;

    NVec3 m_TargetPos, m_LaggedObjectPos;
    bool m_FirstRun = true;  // no lag in the next update
};

}  // namespace Camera
