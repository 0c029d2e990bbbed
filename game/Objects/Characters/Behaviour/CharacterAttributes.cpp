// CCharacterBehaviour: what it reads from its packet. That of a spawned one has its spawner's sections too, which win.
#include <algorithm>
#include <iterator>

#include "game/AI/Manager.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/Objects/Animation/Morphs/CDMorphAnimSupport.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Generic/Laser.h"
#include "game/Objects/Weapons/CProjectileWeaponType.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Characters {

namespace {

using Character = CCharacterBehaviour;
using Command = RWS::CAttributeCommand;
using Shot = Weapons::CProjectileWeaponType;

// Packets are turned into fields by tables that pair a command's number with a field or a small
// reader, one table for each kind of section. HandleCharacterAttributes keeps the order: the AI
// controller is made first, then come placement, resources, the character's own numbers, its
// spawner's, and at last whatever depends on those, such as effects and lasers. Numbers count only
// within their section, so the same one can mean different things in different tables. The shot's
// table is the exception, as it shares the character's section and numbering.
template <std::string Shot::*kName>
void ReadShotName(Shot& shot, const Command& command) {
    shot.*kName = command.GetAs_char_ptr();
}
// Serves two tables, as number 34 in the character's section and 5 in the spawner's.
void ReadInvincible(Character& self, const Command& command) { self.SetInvincible(command.GetAs_bool()); }

// Its own kind of shot, in the character's section.
const RWS::Attribute<Shot> kShotAttributes[] = {
    {14, ReadShotName<&Shot::mProjSFXName>},
    {15, ReadShotName<&Shot::mExplodeSFXName>},
    {18, ReadShotName<&Shot::mProjHitCueName>},
    {19, &Shot::mKnockdownChance},
    {20, &Shot::mLifeTime},
    {21, &Shot::mExplodeLifeTime},
    {22, &Shot::mExplodeDelay},
    {26, &Shot::mRadius},
    {27, &Shot::mHitRadius},
    {28, &Shot::mMaxRadius},
    {29, &Shot::mExpandRate},
    {30, &Shot::mExplosionDamage},
    {31, &Shot::m_bSpreadsFire},
};

constexpr uint32_t kMostLasers = 64;  // a damaged number mustn't fill the memory

// The spawners' sections are found by these ids, so the names must agree with those under which
// the spawners' data is stored.
const RWS::ClassId kSpawnerSection = RWS::CAttributeHandler::RegisterClassName("CBaseSpawner");
const RWS::ClassId kPlayerSpawnerSection = RWS::CAttributeHandler::RegisterClassName("CPlayerSpawner");

}  // namespace

// Ties the class to its name in the factory; the id is also what its section of the packet is
// found by.
const RWS::ClassId Character::kClassId = RWS::CClassFactory::Registrar<Character>("CCharacterBehaviour");

// The numbers belong to the stored data, so moving one changes what existing packets mean. A new
// one must also keep clear of kShotAttributes, since both tables are run over the same section.
// Number 1 is stored the other way round: true makes the character not pushable. Numbers 47 to 49
// each set one axis of the scale and leave the others alone.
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
    {16, &Character::m_NumProjectiles},
    {17, &Character::m_ProjSpread},
    {23, &Character::m_ProjSpeed},
    {24, &Character::m_ProjMinAngle},
    {25, &Character::m_ProjMaxAngle},
    {33, &Character::m_ProjSlowDown},
    {34, ReadInvincible},
    {35, &Character::m_MakeMortalMessage, &Character::OnMakeMortal},
    {36, &Character::m_MakeImmortalMessage, &Character::OnMakeImmortal},
    {38, &Character::mSingleJumpHeight},
    {39, &Character::mDoubleJumpHeight},
    {46, &Character::mRespotCoolOffTime},
    {47, [](Character& self, const auto& command) { self.mScale.x = command.GetAs_float(); }},
    {48, [](Character& self, const auto& command) { self.mScale.y = command.GetAs_float(); }},
    {49, [](Character& self, const auto& command) { self.mScale.z = command.GetAs_float(); }},
    {50, &Character::mProjectileBoneTag},
    {54, &Character::m_numLasers},
    {55, &Character::mLaserIKBoneTag},
    {56, &Character::mLaserBoneVector},
    {57, &Character::mRegisterWithItemSpawner00, kHandlerFormat},
    {58, &Character::mRegisterWithItemSpawner01, kHandlerFormat},
    {59, &Character::mRegisterWithItemSpawner02, kHandlerFormat},
    {60,
     [](Character& self, const auto& command) {
         // A null string leaves the icon name as it was.
         if (const char* name = command.GetAs_String()) self.mHudIconName = name;
     }},
    {61, &Character::m_DespawnMessage, &Character::Suicide},
    {62, &Character::mEnableMount, &Character::Ride},
    {63, &Character::mDisableMount, &Character::Ride},
    {64, &Character::mMountIncomming, &Character::Ride},
};

// Numbered apart from kAttributes: 5 is invincibility here, but the length of the death fade
// there.
const RWS::Attribute<Character> Character::kSpawnerAttributes[] = {
    {1, RWS::TextOrNull<&Character::m_startingStateName>},
    {2, &Character::mSpawnFinishedMsg},
    {3, &Character::mMsgDeathStart, kCharacterFormat},
    {4, &Character::mMsgDeathEnd, kCharacterFormat},
    {5, ReadInvincible},
    {6, &Character::m_MakeMortalMessage, &Character::OnMakeMortal},
    {7, &Character::m_MakeImmortalMessage, &Character::OnMakeImmortal},
    {18, RWS::TextOrNull<&Character::mSpawnStateVariableName>},
    {19, &Character::mSpawnStateVariableValue},
    {20, RWS::TextOrNull<&Character::mSpawnAIStateVariableName>},
    {21, &Character::mSpawnAIStateVariableValue},
};

// Number 3 has its third meaning here: the death fade switch in the character's section, the death
// message in the spawner's, the default player in this one.
const RWS::Attribute<Character> Character::kPlayerSpawnerAttributes[] = {
    {3, &Character::mDefaultPlayer},
};

void Character::HandleAttributes(const RWS::CAttributePacket& packet) {
    // The bases read their share first, and the character's part comes after them.
    CAnimBehaviour::HandleAttributes(packet);
    CDamageReceiver::HandleAttributes(packet);
    HandleCharacterAttributes(packet);
}

void Character::HandleOwnerAttributes(const RWS::CAttributePacket& packet) {
    // Takes the clump's part and the character's part only; the animation and damage readers that
    // HandleAttributes calls are left out.
    CClumpBehaviour::HandleAttributes(packet);
    HandleCharacterAttributes(packet);
}

void Character::HandleCharacterAttributes(const RWS::CAttributePacket& packet) {
    // Made with the first packet and kept for later ones. It has to exist before the resources are
    // read, for ReadResource may hand it a graph, and the last line uses it unasked.
    if (!mp_aiController) AI::Manager::Instance()->CreateAIController(mp_aiController, this);
    for (RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        // Other system commands give null here and are passed over. If there are several matrices,
        // the last one stays.
        const RwMatrix* placed = command->GetCommandId() == LoadMatrix ? command->GetAs_RwMatrix() : nullptr;
        if (!placed) continue;
        RwMatrix matrix;
        // Works on a copy, as the packet's matrix is const. Any scale in the placement is lost
        // here; the character's own is put back from mScale by UpdateScaleMatrix.
        RwMatrixOrthoNormalize(&matrix, placed);
        SetMatrix(&matrix);
    }
    RWS::ForAllResources(packet, [&](const RWS::CResource& resource) { ReadResource(resource, packet); });
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    RWS::ReadAttributes(*mDefaultProjectileType, packet, kClassId, kShotAttributes);
    // Must follow the character's own section: both can write the death messages and
    // invincibility, and the later write stays.
    RWS::ReadAttributes(*this, packet, kSpawnerSection, kSpawnerAttributes);
    mDefaultProjectileType->FindEffects(packet);  // their names have only just been read
    RWS::ReadAttributes(*this, packet, kPlayerSpawnerSection, kPlayerSpawnerAttributes);
    // The count has only been known since kAttributes was read. A count of 100 is served as 64,
    // and a laser that can't be had is skipped.
    for (uint32_t i = 0; i < std::min(m_numLasers, kMostLasers); ++i) {
        if (Laser* laser = GetLaser(i)) laser->FindResource(packet, i);
    }
    mp_aiController->HandleAttributes(packet);
}

// Sorts resources by the name of their type and passes over those it doesn't know. A graph is
// sorted further by its root's schema, to the state machine or to the AI controller.
void Character::ReadResource(const RWS::CResource& resource, const RWS::CAttributePacket& packet) {
    const char* type = resource.GetType();
    if (UTILS::StringsEqual(type, "rwID_COMBATCOLLISION")) {
        AddCombatCollision(&resource, type, resource.GetName());
    } else if (UTILS::StringsEqual(type, "QGB")) {
        auto* workspace = static_cast<KeskWorkspace*>(resource.GetData());
        // A workspace without a root diagram starts neither machine.
        const KeskDiagram* root = workspace->GetRootDiagram();
        if (root && root->HasSchema("State Graph")) mStateMachine->CreateStateMachine(workspace, packet);
        if (root && root->HasSchema("AI Behaviour")) mp_aiController->CreateStateMachine(workspace);
    } else if (UTILS::StringsEqual(type, "rwID_DMORPHANIMATION")) {
        mDMorphAnimSupport->AddAnimation(&resource.GetId());
    }
}

// In the order in which the level editor offers them.
void Character::ReadType(const RWS::CAttributeCommand& command) {
    // The stored number is the position in this list, 0 for Enemy up to 8 for PyrovarPlayable, so
    // a new type can only go at the end without changing characters already placed.
    static constexpr E_CharacterFilter kTypes[] = {
        E_CharacterFilter_Enemy,           E_CharacterFilter_FriendlyTarvoni,
        E_CharacterFilter_ThrennOfEarth,   E_CharacterFilter_ThrennOfAir,
        E_CharacterFilter_ThrennOfForrest, E_CharacterFilter_ThrennOfSea,
        E_CharacterFilter_FeatureEnemy,    E_CharacterFilter_Boss,
        E_CharacterFilter_PyrovarPlayable,
    };
    // A number of 9 or more is ignored, and the character keeps the type it had.
    if (const uint32_t choice = command.GetAs_RwUInt32(); choice < std::size(kTypes)) m_characterType = kTypes[choice];
}

}  // namespace Characters
