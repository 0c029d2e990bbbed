// For developers: shows what the pointer's ray meets.
#pragma once

#include <vector>

#include "game/System/toolkits/math/NVec3.h"

namespace Camera {

class PointerRayTest {
public:
    void AddDebugEntries();
    void Draw(const NVec3& eye, float seconds);

private:
    // A triangle of the zone that was hit. It fades within a second.
    struct CollFace {
        int faceId;
        NVec3 p1, p2, p3;
        float lifeTime;
    };

    static void DrawEntityHit(const NVec3& start, const NVec3& end);
    void KeepWorldHit(const NVec3& start, const NVec3& end);

    bool m_testWorld = false, m_testEntities = false;
    std::vector<CollFace> m_faces;
};

}  // namespace Camera
