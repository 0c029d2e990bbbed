// What developers see and change of the third-person camera.
#include "game/Objects/Cameras/Halvi/CHalviCamera.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

static constexpr const char* kSettingLabels[hcpNum] = {
    "FollowThreshold",
    "FollowDistance",
    "Far Angle",
    "Near Angle",
    "Very Near Angle",
    "Target Far Height",
    "Target Near Height",
    "Target Very Near Height",
    "SweepCam TurnRateX",
    "SweepCam TurnRateY",
    "SweepCam InnerCone",
    "SweepCam OuterCone",
    "AfterTouch TurnRateX",
    "AfterTouch TurnRateY",
    "AfterTouch InnerCone",
    "AfterTouch OuterCone",
    "FreeCam TurnRateX",
    "FreeCam TurnRateY",
    "FreeCam InnerCone",
    "FreeCam OuterCone",
    "FreeCam yRotateMin",
    "FreeCam yRotateMax",
    nullptr,
    nullptr,
    "Tilt Up Limit",
    "Tilt Down Limit",
    "Tilt Up Bias",
    "Tilt Down Bias",
    "Max Tilt Rate",
    "Tilt Deadzone",
};

void CHalviCamera::AddDebugEntries() {
    using namespace RWS::DebugMenu;
    constexpr float kFineStep = 0.02f;
    CEntry* page = Add("HalviCam", Add("Cameras"));
    Add("Debug Info", m_showOverlay, page);
    Add("CameraWallClearance", m_cameraWallClearance, page);
    Add("MinCamDistance", m_minCamDistance, page);
    Add("OuterAlphaDistance", m_outerAlphaDistance, page);
    Add("InnerAlphaDistance", m_innerAlphaDistance, page);
    for (size_t param = 0; param < hcpNum; ++param) {
        if (kSettingLabels[param]) Add(kSettingLabels[param], m_curSettings[param], page, -FLT_MAX, FLT_MAX, kFineStep);
    }
}

// A view from the side: the hero's feet in the middle, the camera to the left.
void CHalviCamera::DrawOverlay() {
    constexpr float kFadeStep = 2;
    constexpr float kFeetX = 160, kFeetY = 380, kHalfBox = 110, kPixelsAMetre = 14;
    m_cameraDebugAlpha = RWS::Utils::Converge(m_cameraDebugAlpha, m_showOverlay ? 1 : 0, kFadeStep);
    if (m_cameraDebugAlpha == 0) return;
    const auto alpha = static_cast<uint8_t>(255 * m_cameraDebugAlpha);
    const auto line = [&](float height, float angle, float length, DebugLib::Col colour) {
        const float y = kFeetY - height * kPixelsAMetre, pixels = length * kPixelsAMetre;
        DebugLib::Line2d(kFeetX, y, kFeetX - pixels * std::cos(angle), y + pixels * std::sin(angle), colour);
    };
    DebugLib::PixelBox2d(kFeetX - kHalfBox, kFeetY - kHalfBox, 2 * kHalfBox, 1.5f * kHalfBox,
                         {0, 0, 0, static_cast<uint8_t>(alpha / 2)});
    line(GetSetting(hcpNearTargetOffsetY), GetSetting(hcpNearAngle), GetFollowDistance() - GetFollowThreshold(),
         {0, 255, 0, alpha});
    line(GetSetting(hcpFarTargetOffsetY), GetSetting(hcpFarAngle), GetFollowDistance() + GetFollowThreshold(),
         {0, 128, 255, alpha});
    line(0, m_terrain.GetAngle(), m_lastDistance, {255, 255, 0, alpha});
    line(0, m_terrain.GetAngleFromHeight(), m_lastDistance, {128, 128, 0, alpha});
    for (int index = 0; index < TerrainTilt::kSamples; ++index) {
        const TerrainTilt::GroundSample& sample = m_terrain.GetSample(index);
        const float ahead = static_cast<float>(index - TerrainTilt::kMiddleSample) * TerrainTilt::kSampleSeparation;
        if (sample.valid) {
            DebugLib::PixelBox2d(kFeetX + ahead * kPixelsAMetre, kFeetY - sample.height * kPixelsAMetre, 2, 2,
                                 {255, 255, 255, alpha});
        }
    }
    DebugLib::Print("CurrentSettings : %s", m_currentSettingName.Get());
    DebugLib::Print("TargetSettings : %s", m_targetSettingName.Get());
}

}  // namespace Camera
