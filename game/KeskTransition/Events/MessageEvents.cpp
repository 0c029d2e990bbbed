#include "game/KeskTransition/Events/MessageEvents.h"

#include <algorithm>

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/QuorveFrameWork/DesignerDebug/DesignerDebug.h"
#include "game/System/Core/Debug.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace StateTransition {

bool CEvent_Message::ReadMessage(const KeskPropertyGroup& group, const char* property) {
    const char* name = nullptr;
    if (!ReadProperties(group, {{property, name, kRequired}})) return false;
    RWS::CEventHandler::ReplaceRegisteredMsg(mMessage, name);
    return true;
}

bool CEvent_Message::ReadSettings(const KeskPropertyGroup& group) {
    return ReadMessage(group, "Message Name") && ReadProperties(group, {{"Owner Only", m_bOwnerOnly, kRequired}});
}

void CEvent_Message::Fire() {
    CSMEvent::Fire();
    DesignerDebug::Output(DesignerDebug::Blue, "KESK [CEvent_Message]: %s %s", m_bOwnerOnly ? "Sends" : "Broadcasts",
                          mMessage.GetName());
    Characters::CCharacterBehaviour* owner = GetOwner();
    if (m_bOwnerOnly) return RWS::SendMsgToEventHandler(mMessage, owner, owner);
    RWS::SendMsg(mMessage, RWS::MsgHasFormat(RWS::CMsg(mMessage), Characters::kCharacterFormat) ? owner : nullptr);
}

bool CEvent_TeleportCharacter::ReadSettings(const KeskPropertyGroup& group) {
    return ReadMessage(group, "Teleporter Name");
}

void CEvent_TeleportCharacter::Fire() {
    CSMEvent::Fire();
    if (GetOwner()) Characters::SendMsgAbout(mMessage, GetOwner());
}

static Weapons::FireEventArgs MakeShot(const RWS::CEventId& type, float damage, float explosionDamage,
                                       Characters::eFlinchType flinch) {
    Weapons::FireEventArgs shot;
    RWS::SendMsg(type, &shot.pProjectile);
    shot.Damage = TruncToInt(damage);
    shot.ExplosionDamage = TruncToInt(explosionDamage);
    shot.FlinchType = flinch;
    return shot;
}

bool CEvent_ThrowProjectile::ReadSettings(const KeskPropertyGroup& group) {
    ReadProperties(group, {
                              {"Flinch Type", mFlinchType},
                              {"Damage", mDamage},
                              {"Explosion Damage", mExplosionDamage},
                              {"Collision Filter", mCollisionFilter},
                          });
    return ReadMessage(group, "Projectile Type");
}

void CEvent_ThrowProjectile::Fire() {
    CSMEvent::Fire();
    Weapons::FireEventArgs shot = MakeShot(mMessage, mDamage, mExplosionDamage, mFlinchType);
    shot.collisionFilter = mCollisionFilter;
    RWS_ASSERT(shot.pProjectile, "CEvent_ThrowProjectile failed, missing projectile type: " << mMessage.GetName());
    if (shot.pProjectile) RWS::SendMsgToEventHandler(Characters::ThrowProjectileType, &shot, GetOwner());
}

bool CEvent_RainingAttack::ReadSettings(const KeskPropertyGroup& group) {
    ReadProperties(group, {
                              {"Flinch Type", mFlinchType},
                              {"Damage", mDamage},
                              {"Explosion Damage", mExplosionDamage},
                              {"Spawn Height", mSpawnHeight},
                              {"Max Spawn Height Offset", mMaxSpawnHeightOffset},
                              {"Attack Angle", mAttackAngle},
                              {"Num Projectiles", mNumProjectiles},
                              {"Random Proj Min Radius", mRandomProjMinRadius},
                              {"Random Proj Max Radius", mRandomProjMaxRadius},
                          });
    return ReadMessage(group, "Projectile Type");
}

void CEvent_RainingAttack::Fire() {
    constexpr float kSmallestAngle = 0.00001f;
    CSMEvent::Fire();
    Weapons::RainingAttackArgs rain = {
        .mFireEventArgs = MakeShot(mMessage, mDamage, mExplosionDamage, mFlinchType),
        .mSpawnHeight = mSpawnHeight,
        .mMaxSpawnHeightOffset = mMaxSpawnHeightOffset,
        .mAttackAngle = std::max(mAttackAngle, kSmallestAngle),
        .mNumProjectiles = mNumProjectiles,
        .mRandomProjMinRadius = mRandomProjMinRadius,
        .mRandomProjMaxRadius = mRandomProjMaxRadius,
    };
    RWS::SendMsgToEventHandler(Characters::RainingAttackProjectileType, &rain, GetOwner());
}

}  // namespace StateTransition
