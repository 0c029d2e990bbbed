// The events that send a message which the graph names. None of them listens.
#pragma once

#include "game/KeskTransition/Events/CSMEvent.h"
#include "game/Objects/Weapons/FireEventArgs.h"

namespace StateTransition {

// To its owner alone, or to everybody; they get the owner when the message's format asks for a character.
class CEvent_Message : public CSMEvent {
protected:
    bool ReadMessage(const KeskPropertyGroup& group, const char* property);
    RWS::CEventId mMessage;

private:
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    bool m_bOwnerOnly = true;
};

// The message names the teleporter.
class CEvent_TeleportCharacter : public CEvent_Message {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;
};

// The message names the type of projectile, which answers it with itself.
class CEvent_ThrowProjectile : public CEvent_Message {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    Characters::eFlinchType mFlinchType = Characters::eFlinch_None;
    Characters::E_CharacterFilter mCollisionFilter = Characters::E_CharacterFilter_All;
    float mDamage = 0, mExplosionDamage = 0;
};

// Likewise.
class CEvent_RainingAttack : public CEvent_Message {
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;

    Characters::eFlinchType mFlinchType = Characters::eFlinch_None;
    float mDamage = 0, mExplosionDamage = 0;
    float mSpawnHeight = 0, mMaxSpawnHeightOffset = 0, mAttackAngle = 0, mNumProjectiles = 0;
    float mRandomProjMinRadius = 0, mRandomProjMaxRadius = 0;
};

}  // namespace StateTransition
