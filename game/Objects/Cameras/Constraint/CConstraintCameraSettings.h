// A whole set of values for the rail camera, which gets it when the set's message comes.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Entities/CHearingEntity.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace Camera {

// A damping is the part of what is left that each update makes good.
struct sConstraintCamSettings {
    float SplineAccuracy = 0.001f;  // the smaller, the finer the steps in which a spline is measured
    float PositionDamping = 0.1f, RotationDampingH = 0.1f, RotationDampingV = 0.05f;
    float DesiredFOV = 60;
    float YOffset = 3;  // it looks so far above the players' feet

    // Levels and developers set these, and the camera doesn't heed them.
    int Smoothness = 10, LeaderBias = 1;
    float OffsetDamping = 0.29f, FOVDamping = 1, TargetRadius = 5;
    float Distance = 8, MaxDistance = 30, MinDistance = 5, MinFOV = 0.1f, MaxFOV = 180;
};

class CConstraintCameraSettings : public RWS::Entity<CConstraintCameraSettings, RWS::CHearingEntity> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CConstraintCameraSettings> kAttributes;
    void Apply() { RWS::SendMsg("CamApplySettings", &mSettings); }

    RWS::CEventId mApplyMsg;
    sConstraintCamSettings mSettings;
};

}  // namespace Camera
