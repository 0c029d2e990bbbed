#include "game/Objects/Cameras/Constraint/CConstraintCameraSettings.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Camera {

const RWS::ClassId CConstraintCameraSettings::kClassId =
    RWS::CClassFactory::Registrar<CConstraintCameraSettings>("CConstraintCameraSettings");

const RWS::AttributeTable<CConstraintCameraSettings> CConstraintCameraSettings::kAttributes = {
    {0, &CConstraintCameraSettings::mApplyMsg, &CConstraintCameraSettings::Apply, "sConstraintCamSettings*"},
    {1, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::Smoothness>},
    {2, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::SplineAccuracy>},
    {3, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::TargetRadius>},
    {4, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::PositionDamping>},
    {5, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::RotationDampingH>},
    {6, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::RotationDampingV>},
    {7, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::OffsetDamping>},
    {8, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::DesiredFOV>},
    {9, RWS::Into<&CConstraintCameraSettings::mSettings, &sConstraintCamSettings::LeaderBias>},
};

}  // namespace Camera
