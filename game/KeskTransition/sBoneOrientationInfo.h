// Turns a limb towards a place, with a weight that changes over time and goes on changing past its end value.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/Messages/WeakTarget.h"

struct NVec3;

namespace Characters {
class CCharacterBehaviour;
}

namespace StateTransition {

struct sBoneOrientationInfo : RWS::WeakTarget {
    // The target must outlive the record.
    void Setup(uint32_t limb, Characters::CCharacterBehaviour* character, uint32_t startTag, uint32_t endTag,
               float startWeight, float endWeight, float seconds, const NVec3* target);
    void Reset();
    void Start();
    void Update(float step);

    uint32_t StartTag = 0, EndTag = 0;  // of the limb's bones
    float TransitionStartValue = 0, TransitionEndValue = 0;
    float TransitionTime = 0, CurrentTransitionTime = 0;  // seconds
    const NVec3* pTarget = nullptr;
    bool bPaused = true, bActive = false;
    float TransitionDifference = 0;
    Characters::CCharacterBehaviour* pParent = nullptr;
    uint32_t LimbID = 0;  // the hash of its name
};

}  // namespace StateTransition
