// One set of values for the third-person camera, which the level switches on and off.
//
// Of those that are on, the camera steers to the one with the highest priority.
#pragma once

#include <array>

#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/misc/OptionalText.h"

namespace Camera {

// Level data holds all thirty; the camera heeds the six that are explained. Angles are radians, and a negative one
// raises the camera.
enum HalviCamParam {
    hcpFollowThreshold,  // it lets the hero come so much nearer or go so much farther
    hcpFollowDistance,   // than this, before it moves
    hcpFarAngle,         // at the far end of that band
    hcpNearAngle,        // at its near end
    hcpVeryNearAngle,
    hcpFarTargetOffsetY,   // how high above his feet it looks, at the far end
    hcpNearTargetOffsetY,  // at the near end
    hcpVeryNearTargetOffsetY,
    hcpSweepCam_TurnRateX,
    hcpSweepCam_TurnRateY,
    hcpSweepCam_InnerCone,
    hcpSweepCam_OuterCone,
    hcpAfterTouchCam_TurnRateX,
    hcpAfterTouchCam_TurnRateY,
    hcpAfterTouchCam_InnerCone,
    hcpAfterTouchCam_OuterCone,
    hcpFreeCam_TurnRateX,
    hcpFreeCam_TurnRateY,
    hcpFreeCam_InnerCone,
    hcpFreeCam_OuterCone,
    hcpFreeCam_yRotateMin,
    hcpFreeCam_yRotateMax,
    hcpBossCam_TurnRate,
    hcpBossCam_TargetHeight,
    hcpTiltUpLimit,
    hcpTiltDownLimit,
    hcpTiltUpBias,
    hcpTiltDownBias,
    hcpAngleDeltaMax,
    hcpTiltDeadzone,
    hcpNum,
};
using HalviCamValues = std::array<float, hcpNum>;

class CHalviCamSettings : public RWS::CAttributeHandler, public RWS::CEventHandler {
public:
    ~CHalviCamSettings() override { UnregisterWithCameraManager(); }

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    // On and off; twice does no harm.
    void RegisterWithCameraManager();
    void UnregisterWithCameraManager();

    void GetSettings(HalviCamValues& values) const { values = m_settings; }
    const char* GetName() const { return mp_name.Get(); }
    uint32_t GetPriority() const { return m_priority; }

private:
    static const RWS::ClassId kClassId;

    bool m_isRegistered = false, m_startEnabled = false;
    OptionalText mp_name{""};
    uint32_t m_priority = 0;
    RWS::CEventId m_activateMessage, m_deactivateMessage;
    HalviCamValues m_settings{};
};

inline bool CompareHalviCamSettings(const CHalviCamSettings* a, const CHalviCamSettings* b) {
    return a->GetPriority() > b->GetPriority();
}

}  // namespace Camera
