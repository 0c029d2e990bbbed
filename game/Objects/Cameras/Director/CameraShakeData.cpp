#include "game/Objects/Cameras/Director/CameraShakeData.h"

#include "game/Objects/Cameras/CBaseCamera.h"
#include "platform/rw/math/RpRandom.h"

namespace Camera {

// From -1 to just below 1.
static float DrawShakeOffset() {
    constexpr int kSteps = 256;
    return static_cast<float>(static_cast<int>(RpRandomMT() % (2 * kSteps)) - kSteps) / kSteps;
}

void CameraShakeData::Start(const CameraShakeParameters& parameters) {
    CameraShakeParameters::operator=(parameters);
    time_elapsed = 0;
}

void CameraShakeData::End(CBaseCamera& camera) {
    PutBack(camera);
    duration = 0;
}

void CameraShakeData::Displace(CBaseCamera& camera, float dt) {
    if (!IsRunning()) return;
    const float magnitude = useatten ? GetFadedAmplitude() : amplitude;
    const float up = DrawShakeOffset(), right = DrawShakeOffset();
    pre_shake_pos = camera.GetNVecPos();
    m_displaced = true;
    camera.SetPosition(pre_shake_pos + (camera.GetUp() * up + camera.GetRight() * right) * magnitude);
    time_elapsed += dt;
}

void CameraShakeData::PutBack(CBaseCamera& camera) {
    if (std::exchange(m_displaced, false)) camera.SetPosition(pre_shake_pos);
}

float CameraShakeData::GetFadedAmplitude() const {
    const float left = 1 - time_elapsed / duration;
    return amplitude * left * left;
}

float CameraShakeData::GetBlur() const {
    constexpr float kBlurForAMetre = 10;
    return IsRunning() ? kBlurForAMetre * GetFadedAmplitude() : 0;
}

}  // namespace Camera
