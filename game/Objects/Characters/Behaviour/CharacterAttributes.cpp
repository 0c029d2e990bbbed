// CCharacterBehaviour: what it reads from its packet. That of a spawned one has its spawner's sections too, which win.
#include <algorithm>
#include <iterator>

#include "game/AI/Manager.h"
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Generic/Laser.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Characters {

namespace {

using Character = CCharacterBehaviour;
using Command = RWS::CAttributeCommand;
using Shot = Weapons::CProjectileWeaponType;

template <RWS::CEventId CharacterMessages::*kMsg>
void ReadHeard(Character& self, const Command& command) {
    self.ReplaceLinkedMsg(self.*kMsg, command.GetAs_char_ptr());
}
template <std::string Shot::*kName>
void ReadShotName(Character& self, const Command& command) {
    self.mDefaultProjectileType.*kName = command.GetAs_char_ptr();
}
void ReadInvincible(Character& self, const Command& command) { self.SetInvincible(command.GetAs_bool()); }

constexpr auto kShot = &Character::mDefaultProjectileType;
constexpr uint32_t kMostLasers = 64;  // a damaged number mustn't fill the memory

const RWS::ClassId kSpawnerSection = RWS::CAttributeHandler::RegisterClassName("CBaseSpawner");
const RWS::ClassId kPlayerSpawnerSection = RWS::CAttributeHandler::RegisterClassName("CPlayerSpawner");

}  // namespace

const RWS::ClassId Character::kClassId = RWS::CClassFactory::Registrar<Character>("CCharacterBehaviour");

const RWS::Attribute<Character> Character::kAttributes[] = {
    {0, &Character::mGravityValue},
    {1, [](Character& self, const auto& command) { self.mPhysicsPushable = !command.GetAs_bool(); }},
    {2, &Character::m_OnLandPushVelocity},
    {3, &Character::m_deathFadeEnabled},
    {4, &Character::m_preDeathFadeTime},
    {5, &Character::m_deathFadeDuration},
    {6, &Character::ReadType},
    {7, &Character::mMsgDeathStart, kCharacterFormat},
    {8, &Character::mMsgDeathEnd, kCharacterFormat},
    {9, &Character::mMsgHealthChanged, kCharacterFormat},
    {14, ReadShotName<&Shot::mProjSFXName>},
    {15, ReadShotName<&Shot::mExplodeSFXName>},
    {16, &Character::m_NumProjectiles},
    {17, &Character::m_ProjSpread},
    {18, ReadShotName<&Shot::mProjHitCueName>},
    {19, RWS::Into<kShot, &Shot::mKnockdownChance>},
    {20, RWS::Into<kShot, &Shot::mLifeTime>},
    {21, RWS::Into<kShot, &Shot::mExplodeLifeTime>},
    {22, RWS::Into<kShot, &Shot::mExplodeDelay>},
    {23, &Character::m_ProjSpeed},
    {24, &Character::m_ProjMinAngle},
    {25, &Character::m_ProjMaxAngle},
    {26, RWS::Into<kShot, &Shot::mRadius>},
    {27, RWS::Into<kShot, &Shot::mHitRadius>},
    {28, RWS::Into<kShot, &Shot::mMaxRadius>},
    {29, RWS::Into<kShot, &Shot::mExpandRate>},
    {30, RWS::Into<kShot, &Shot::mExplosionDamage>},
    {31, RWS::Into<kShot, &Shot::m_bSpreadsFire>},
    {33, &Character::m_ProjSlowDown},
    {34, ReadInvincible},
    {35, ReadHeard<&Character::m_MakeMortalMessage>},
    {36, ReadHeard<&Character::m_MakeImmortalMessage>},
    {38, &Character::mSingleJumpHeight},
    {39, &Character::mDoubleJumpHeight},
    {46, &Character::mRespotCoolOffTime},
    {47, RWS::Into<&Character::mScale, &RwV3d::x>},
    {48, RWS::Into<&Character::mScale, &RwV3d::y>},
    {49, RWS::Into<&Character::mScale, &RwV3d::z>},
    {50, &Character::mProjectileBoneTag},
    {54, &Character::m_numLasers},
    {55, &Character::mLaserIKBoneTag},
    {56, &Character::mLaserBoneVector},
    {57, &Character::mRegisterWithItemSpawner00},
    {58, &Character::mRegisterWithItemSpawner01},
    {59, &Character::mRegisterWithItemSpawner02},
    {60,
     [](Character& self, const auto& command) {
         if (const char* name = command.GetAs_String()) self.mHudIconName = name;
     }},
    {61, ReadHeard<&Character::m_DespawnMessage>},
    {62, ReadHeard<&Character::mEnableMount>},
    {63, ReadHeard<&Character::mDisableMount>},
    {64, ReadHeard<&Character::mMountIncomming>},
};

const RWS::Attribute<Character> Character::kSpawnerAttributes[] = {
    {1, RWS::TextOrNull<&Character::m_startingStateName>},
    {2, &Character::mSpawnFinishedMsg},
    {3, &Character::mMsgDeathStart, kCharacterFormat},
    {4, &Character::mMsgDeathEnd, kCharacterFormat},
    {5, ReadInvincible},
    {6, ReadHeard<&Character::m_MakeMortalMessage>},
    {7, ReadHeard<&Character::m_MakeImmortalMessage>},
    {18, RWS::TextOrNull<&Character::mSpawnStateVariableName>},
    {19, &Character::mSpawnStateVariableValue},
    {20, RWS::TextOrNull<&Character::mSpawnAIStateVariableName>},
    {21, &Character::mSpawnAIStateVariableValue},
};

const RWS::Attribute<Character> Character::kPlayerSpawnerAttributes[] = {
    {3, &Character::mDefaultPlayer},
};

void Character::HandleAttributes(const RWS::CAttributePacket& packet) {
    CAnimBehaviour::HandleAttributes(packet);
    CDamageReceiver::HandleAttributes(packet);
    HandleCharacterAttributes(packet);
}

void Character::HandleOwnerAttributes(const RWS::CAttributePacket& packet) {
    CClumpBehaviour::HandleAttributes(packet);
    HandleCharacterAttributes(packet);
}

void Character::HandleCharacterAttributes(const RWS::CAttributePacket& packet) {
    if (!mp_aiController) AI::Manager::Instance()->CreateAIController(mp_aiController, this);
    for (RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        const RwMatrix* placed = command->GetCommandId() == LoadMatrix ? command->GetAs_RwMatrix() : nullptr;
        if (!placed) continue;
        RwMatrix matrix;
        RwMatrixOrthoNormalize(&matrix, placed);
        SetMatrix(&matrix);
    }
    RWS::ForAllResources(packet, [&](const RWS::CResource& resource) { ReadResource(resource, packet); });
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    RWS::ReadAttributes(*this, packet, kSpawnerSection, kSpawnerAttributes);
    mDefaultProjectileType.FindEffects(packet);  // their names have only just been read
    RWS::ReadAttributes(*this, packet, kPlayerSpawnerSection, kPlayerSpawnerAttributes);
    for (uint32_t i = 0; i < std::min(m_numLasers, kMostLasers); ++i) {
        if (Laser* laser = GetLaser(i)) laser->FindResource(packet, i);
    }
    mp_aiController->HandleAttributes(packet);
}

void Character::ReadResource(const RWS::CResource& resource, const RWS::CAttributePacket& packet) {
    const char* type = resource.GetType();
    if (UTILS::StringsEqual(type, "rwID_COMBATCOLLISION")) {
        AddCombatCollision(&resource, type, resource.GetName());
    } else if (UTILS::StringsEqual(type, "QGB")) {
        auto* workspace = static_cast<KeskWorkspace*>(resource.GetData());
        const KeskDiagram* root = workspace->GetRootDiagram();
        if (root && root->HasSchema("State Graph")) mStateMachine.CreateStateMachine(workspace, packet);
        if (root && root->HasSchema("AI Behaviour")) mp_aiController->CreateStateMachine(workspace);
    } else if (UTILS::StringsEqual(type, "rwID_DMORPHANIMATION")) {
        mDMorphAnimSupport.AddAnimation(&resource.GetId());
    }
}

// In the order in which the level editor offers them.
void Character::ReadType(const RWS::CAttributeCommand& command) {
    static constexpr E_CharacterFilter kTypes[] = {
        E_CharacterFilter_Enemy,           E_CharacterFilter_FriendlyTarvoni,
        E_CharacterFilter_ThrennOfEarth,   E_CharacterFilter_ThrennOfAir,
        E_CharacterFilter_ThrennOfForrest, E_CharacterFilter_ThrennOfSea,
        E_CharacterFilter_FeatureEnemy,    E_CharacterFilter_Boss,
        E_CharacterFilter_PyrovarPlayable,
    };
    if (const uint32_t choice = command.GetAs_RwUInt32(); choice < std::size(kTypes)) m_characterType = kTypes[choice];
}

}  // namespace Characters
