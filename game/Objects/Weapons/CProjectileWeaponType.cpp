/*
 * Reads a kind of shot from attribute packets and turns its effect names into effect types.
 * HandleAttributes first lets the table fill the fields, then FindEffects matches the names
 * against the packet's attached resources. Whoever needs the type sends its message with a pointer
 * to fill, and TellItself writes its own address there.
 */
#include "game/Objects/Weapons/CProjectileWeaponType.h"

#include "game/Objects/Clumps/CClumpModel.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Messages/Payload.h"
#include "game/misc/StringHash.h"

namespace Weapons {

// Shared by the table and TellItself, so that the format declared for the message and the one
// checked in it can't drift apart.
static constexpr char kQuestionFormat[] = "CProjectileWeaponType**";

// The member is a template argument, so a separate reader is made for each name. The assignment
// copies the text, so the packet needn't outlive it.
template <std::string CProjectileWeaponType::*kName>
static void ReadName(CProjectileWeaponType& self, const RWS::CAttributeCommand& command) {
    self.*kName = command.GetAs_char_ptr();
}

const RWS::ClassId CProjectileWeaponType::kClassId =
    RWS::CClassFactory::Registrar<CProjectileWeaponType>("CProjectileWeaponType");

const RWS::AttributeTable<CProjectileWeaponType> CProjectileWeaponType::kAttributes = {
    {0, &CProjectileWeaponType::mGetMyFireArgsMsg, &CProjectileWeaponType::TellItself, kQuestionFormat},
    {1, ReadName<&CProjectileWeaponType::mProjSFXName>},
    {2, ReadName<&CProjectileWeaponType::mExplodeSFXName>},
    {3, ReadName<&CProjectileWeaponType::mExplodeWorldSFXName>},
    {4, ReadName<&CProjectileWeaponType::mProjHitCueName>},
    {5, ReadName<&CProjectileWeaponType::mProjLoopCueName>},
    {7, &CProjectileWeaponType::mLifeTime},
    {8, &CProjectileWeaponType::mExplodeLifeTime},
    {9, &CProjectileWeaponType::mExplodeDelay},
    {10, &CProjectileWeaponType::mRadius},
    {11, &CProjectileWeaponType::mHitRadius},
    {12, &CProjectileWeaponType::mMaxRadius},
    {13, &CProjectileWeaponType::mExpandRate},
    {14, &CProjectileWeaponType::mExplosionDamage},
    {15, &CProjectileWeaponType::m_bSpreadsFire},
    {16, &CProjectileWeaponType::m_bParabolic},
    {17, &CProjectileWeaponType::m_bHoming},
    {18, &CProjectileWeaponType::ReadShadow},
};

void CProjectileWeaponType::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    // Must follow the table's pass: before it, names from this packet wouldn't be there to
    // compare.
    FindEffects(packet);
}

void CProjectileWeaponType::ReadShadow(const RWS::CAttributeCommand& command) {
    // Starts from the present value and stores the result back, so SetShadowCast works on what was
    // set before.
    ClumpBehaviour::SClumpSettings settings{m_shadowCastProps};
    settings.SetShadowCast(command.GetAs_RwUInt32());
    m_shadowCastProps = settings.m_shadowCastProps;
}

// Level data may send the name too, with nothing or with a character.
void CProjectileWeaponType::TellItself(RWS::CMsg& msg) {
    if (auto* answer = RWS::GetPayload<CProjectileWeaponType*>(msg, kQuestionFormat)) *answer = this;
}

static void TakeEffectIfNamed(Effects::SFX_type*& handle, const std::string& name, const RWS::CResource& resource) {
    // The first match that yields a handle wins, and later packets don't replace it. Case is
    // ignored.
    if (handle || !UTILS::StringsEqualCI(name.c_str(), resource.GetName())) return;
    handle = Effects::SFXManager::Instance()->AddFirstType(&resource.GetId());
}

void CProjectileWeaponType::FindEffects(const RWS::CAttributePacket& packet) {
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        // The three checks are independent, so one resource can serve several effects of the same
        // name.
        TakeEffectIfNamed(mExplodeHandle, mExplodeSFXName, resource);
        TakeEffectIfNamed(mExplodeWorldHandle, mExplodeWorldSFXName, resource);
        TakeEffectIfNamed(mSfxHandle, mProjSFXName, resource);
    });
}

}  // namespace Weapons
