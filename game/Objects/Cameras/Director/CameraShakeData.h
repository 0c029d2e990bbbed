// A shake moves the selected camera itself, and takes that back before the camera's next update: a camera that follows
// somebody must not chase its own shaking, and one that stands must end where it stood.
#pragma once

#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/System/toolkits/math/NVec3.h"

namespace Camera {

class CBaseCamera;

inline bool g_enableCameraShake = true;

class CameraShakeData : CameraShakeParameters {
public:
    void Start(const CameraShakeParameters& parameters);  // instead of one that runs
    void End(CBaseCamera& camera);

    void Displace(CBaseCamera& camera, float dt);
    void PutBack(CBaseCamera& camera);
    float GetBlur() const;

private:
    bool IsRunning() const { return g_enableCameraShake && time_elapsed < duration; }
    float GetFadedAmplitude() const;

    float time_elapsed = 0;
    bool m_displaced = false;
    NVec3 pre_shake_pos;
};

}  // namespace Camera
