// The events that change how a character moves, turns and looks.
#pragma once

#include "game/KeskTransition/Events/CSMEvent.h"
#include "game/KeskTransition/sBoneOrientationInfo.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/Types/AtomicTags.h"

namespace StateTransition {

// In the axes of the world, wherever the character faces.
class CEvent_AddVelocity : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    NVec3 m_velocity;
    bool m_continous = false;  // so much each second, instead of once
};

class CEvent_SetCollidable : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    bool m_bCollidable = false;
};

class CEvent_EnableNavMeshClamping : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    bool m_enable = false;
};

class CEvent_SetEnemyTracking : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    bool m_enable = false;
};

class CEvent_SetAtomicVisible : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    AtomicTags::E_AtomicType mAtomicType = AtomicTags::E_Face;
    bool m_bVisible = false;
};

// Sets a limb up to turn towards where the character aims.
class CEvent_LimbOrientationOverride : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    uint32_t mLimbID = 0, mStartTag = 0, mEndTag = 0;
    float mTransitionStartValue = 0, mTransitionEndValue = 0, mTransitionTime = 0;
    RWS::WeakPtr<sBoneOrientationInfo> mpBoneOrientationOverrideInfo;  // the machine's, which may clear its list
};

}  // namespace StateTransition
