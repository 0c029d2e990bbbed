// Up to three bones that share the turn towards a target among them. V is the pitch, H the yaw.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/MathUtils.h"
#include "game/System/toolkits/math/NVec3.h"

namespace Animation {

// Angles are kept in radians, and set in degrees.
struct SIKBoneModeData {
    // What one bone may do about one axis.
    struct Limits {
        float Weight = 0;
        float MinAngle = 0, MaxAngle = 0;
        float PreOffsetAngle = 0, PostOffsetAngle = 0;  // added before and behind those two
        float MaxAngleDelta = 0;                        // in a second; 0: any
    };

    void SetWeightV(float weight) { V.Weight = weight; }
    void SetWeightH(float weight) { H.Weight = weight; }
    void SetWeightVH(float v, float h) { SetWeightV(v), SetWeightH(h); }
    void SetConstraintsV(float min, float max) { V.MinAngle = Radians(min), V.MaxAngle = Radians(max); }
    void SetConstraintsH(float min, float max) { H.MinAngle = Radians(min), H.MaxAngle = Radians(max); }
    void SetConstraintsVH(float minV, float maxV, float minH, float maxH) {
        SetConstraintsV(minV, maxV), SetConstraintsH(minH, maxH);
    }
    void SetPreOffsetV(float degrees) { V.PreOffsetAngle = Radians(degrees); }
    void SetPreOffsetH(float degrees) { H.PreOffsetAngle = Radians(degrees); }
    void SetPreOffsetVH(float v, float h) { SetPreOffsetV(v), SetPreOffsetH(h); }
    void SetPostOffsetV(float degrees) { V.PostOffsetAngle = Radians(degrees); }
    void SetPostOffsetH(float degrees) { H.PostOffsetAngle = Radians(degrees); }
    void SetPostOffsetVH(float v, float h) { SetPostOffsetV(v), SetPostOffsetH(h); }
    void SetMaxDeltaV(float degrees) { V.MaxAngleDelta = Radians(degrees); }
    void SetMaxDeltaH(float degrees) { H.MaxAngleDelta = Radians(degrees); }
    void SetMaxDeltaVH(float v, float h) { SetMaxDeltaV(v), SetMaxDeltaH(h); }

    Limits V, H;

private:
    static float Radians(float degrees) { return RWS::Utils::DegToRad(degrees); }
};

// Indices are places in the hierarchy.
struct SIKBone {
    int BoneIndex = -1;
    SIKBoneModeData ModeData[4];
    float LastAngleV = 0, LastAngleH = 0;
};

struct SIKBoneChain {
    static constexpr int kMaxBones = 3;

    int RefBoneIndex = -1;        // whose axis is to point at the target
    int AimSourceBoneIndex = -1;  // from where that is seen
    uint32_t NumModes = 0, Mode = 0;
    int NumBones = 0;
    SIKBone Bones[kMaxBones];
    NVec3 AimTarget;                 // in the world
    float Apply = 0, LastApply = 0;  // how much of the turn is made
};

enum Axis { eAt, eRight, eUp };
enum Direction { eForward, eBackward };
struct IKDirection {
    Axis mAxis;
    Direction mDir;
};

}  // namespace Animation
