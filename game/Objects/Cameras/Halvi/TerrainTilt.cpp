#include "game/Objects/Cameras/Halvi/TerrainTilt.h"

#include "game/Objects/Cameras/Halvi/HalviProbes.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

void TerrainTilt::UpdateTerrainAngle(const NVec3& target, const NVec3& camera, float dt) {
    constexpr NVec3 kDeepest(0, -4, 0);
    constexpr float kDownLimit = -0.4f, kUpLimit = 0.2f, kDownBias = 1.2f, kUpBias = 0.9f;
    constexpr float kDeadZone = 0.05f, kRadiansASecond = 0.5f;
    float toGround;
    if (!FindCollisionDistance(toGround, target, target + kDeepest)) {
        m_terrainAngle = 0;
        return;
    }
    SampleGround(target, target + kDeepest * toGround, WithLength(Flattened(target - camera), kSampleSeparation));
    m_desiredAngleFromHeightDelta = GetDesiredAngleFromHeightDelta();
    m_desiredAngleFromHeight = GetDesiredAngleFromHeight();

    const float biased = RWS::Utils::Bias(m_desiredAngleFromHeightDelta, kDownLimit, kUpLimit, kDownBias, kUpBias);
    const float wanted = RWS::Clamp(biased, kDownLimit, kUpLimit);
    if (dt > 0 && std::fabs(m_terrainAngle - wanted) > kDeadZone) {
        m_terrainAngle = RWS::Utils::Converge(m_terrainAngle, wanted, kRadiansASecond * dt);
    }
    RWS_ASSERT(!std::isnan(m_terrainAngle), "Terrain angle is broken");
}

// Ground behind a wall says nothing about the hero's way.
void TerrainTilt::SampleGround(const NVec3& target, const NVec3& ground, const NVec3& stride) {
    const NVec3 reach = stride * kMiddleSample;
    int first = 0, end = kSamples;
    float wall;
    if (FindCollisionDistance(wall, target, target - reach))
        first = TruncToInt(kMiddleSample + 1 - kMiddleSample * wall);
    if (FindCollisionDistance(wall, target, target + reach)) end = TruncToInt(kMiddleSample + 1 + kMiddleSample * wall);
    RWS_ASSERT(end <= kSamples, "Clear bounds are out of range");
    for (int index = 0; index < kSamples; ++index) {
        const NVec3 point = ground + stride * static_cast<float>(index - kMiddleSample);
        m_groundHeightSamples[index] = index >= first && index < end ? GetGroundHeight(point) : GroundSample();
    }
}

TerrainTilt::GroundSample TerrainTilt::GetGroundHeight(const NVec3& point) {
    float down;
    if (!FindCollisionDistance(down, point + GLOBAL_UP_VECTOR, point - GLOBAL_UP_VECTOR)) return {};
    return {true, 1 - 2 * down};
}

// The mean slope from the first sample to each of the others.
float TerrainTilt::GetDesiredAngleFromHeightDelta() const {
    int reference = 0, count = 0;
    while (reference < kSamples && !m_groundHeightSamples[reference].valid) ++reference;
    float sum = 0;
    for (int index = reference + 1; index < kSamples; ++index) {
        if (!m_groundHeightSamples[index].valid) continue;
        const float rise = m_groundHeightSamples[index].height - m_groundHeightSamples[reference].height;
        sum += std::atan(rise / (static_cast<float>(index - reference) * kSampleSeparation));
        ++count;
    }
    return count ? sum / static_cast<float>(count) : m_desiredAngleFromHeightDelta;
}

// The same from the ground under the hero.
float TerrainTilt::GetDesiredAngleFromHeight() const {
    int count = 0;
    float sum = 0;
    for (int index = 0; index < kSamples; ++index) {
        if (!m_groundHeightSamples[index].valid || index == kMiddleSample) continue;
        sum += m_groundHeightSamples[index].height / (static_cast<float>(index - kMiddleSample) * kSampleSeparation);
        ++count;
    }
    return count ? std::atan(sum / static_cast<float>(count)) : m_desiredAngleFromHeight;
}

}  // namespace Camera
