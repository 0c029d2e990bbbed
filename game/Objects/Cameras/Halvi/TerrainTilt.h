// Tilts the third-person camera with the ground around the hero: it looks up a hill, and down from one.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

namespace Camera {

class TerrainTilt {
public:
    static constexpr int kSamples = 5, kMiddleSample = 2;  // which lies under the hero; the first is the camera's side
    static constexpr float kSampleSeparation = 1.5f;

    struct GroundSample {
        bool valid = false;
        float height = 0;  // above the ground under the hero
    };

    void UpdateTerrainAngle(const NVec3& target, const NVec3& camera, float dt);
    float GetAngle() const { return m_terrainAngle; }  // radians; positive where it rises ahead

    // For the developers' overlay.
    const GroundSample& GetSample(int index) const { return m_groundHeightSamples[index]; }
    float GetAngleFromHeight() const { return m_desiredAngleFromHeight; }

private:
    void SampleGround(const NVec3& target, const NVec3& ground, const NVec3& stride);
    static GroundSample GetGroundHeight(const NVec3& point);
    float GetDesiredAngleFromHeightDelta() const;
    float GetDesiredAngleFromHeight() const;

    float m_terrainAngle = 0;
    float m_desiredAngleFromHeightDelta = 0, m_desiredAngleFromHeight = 0;
    GroundSample m_groundHeightSamples[kSamples];
};

}  // namespace Camera
