// The events by which a character deals and takes blows.
//
// An attack hits while it has both a type and a weapon.
#pragma once

#include "game/KeskTransition/Events/CSMEvent.h"
#include "game/Objects/Combat/DamageStruct.h"
#include "game/Objects/Weapons/sRangeDamageArea_Info.h"

namespace StateTransition {

class CEvent_SetAttackType : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    eAttackType m_attackType = eAtk_None;
    float m_damage = 1;
};

// Chooses the weapons. Whoever was hit before can be hit again.
class CEvent_ToggleAttack : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    unsigned mWeaponMask = 0;
    const char *mAttackClassName = nullptr, *mHitEffectOverride = nullptr;
    Characters::eFlinchType mFlinchType = Characters::eFlinch_None;
    float mShoveSpeed = 0;
};

// The time in which the next attack of a combination may be asked for.
class CEvent_SetAttackWindow : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    bool m_setOpen = false;
};

class CEvent_ClearHitCounter : public CSMEvent {
    void Fire() override;
};

class CEvent_SetDamageRecievedModifier : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    float m_Value = 1;  // a factor
};

class CEvent_CreateDamageArea : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;
    void ReportMistakes(const KeskPropertyGroup& group, bool hitsAnybody) const;

    Weapons::sRangeDamageArea_Info m_areaInfo;
    NVec3 m_offset;  // right, up, forward
};

class CEvent_ToggleLaser : public CSMEvent {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    bool mOn = false;
    float mSplineSpeed = 0, mDamage = 1, mKnockDownChance = 0;
    uint32_t mBoneTag = 0;
    Characters::eFlinchType mFlinchType = Characters::eFlinch_None;
};

}  // namespace StateTransition
