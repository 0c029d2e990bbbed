// A hit that is an entity of its own: it shows its model, plays its animation once and keeps the last pose.
#pragma once

#include "game/Objects/Clumps/CClumpBehaviour.h"

class CHitEffect : public ClumpBehaviour::CClumpBehaviour {
public:
    enum eEffectType {
        EffectType_Generic,
        EffectType_Weapon,
        EffectType_Magic,
        EffectType_ElectricShock,
        EffectType_Fire,
        EffectType_Gas,
        EffectType_Knockdown,
        EffectType_MAX
    };

    // From the stream "CHitEffect.Generic", whatever the kind; null without it. The caller deletes its asset list.
    static CHitEffect* CreateHitEffectObject(eEffectType kind);

    explicit CHitEffect(const RWS::CAttributePacket& packet);
    ~CHitEffect() override;

private:
    void SAnimationStopped() override { SimpleAnimationFinalise(false); }

    static const RWS::ClassId kClassId;
    static CHitEffect* m_lastCreatedObject;
};
