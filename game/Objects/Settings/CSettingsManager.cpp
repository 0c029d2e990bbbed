/*
 * Stores the numbers and strings that the level data sends as numbered commands, and hands them
 * out through static getters that ask the current instance. The ids of the data and the enums of
 * the callers are numbered differently, so a table translates between them. Values that nobody
 * sets stay 0 or null. Volume, load and save messages go on to the options and leave the stored
 * values alone.
 */
#include "game/Objects/Settings/CSettingsManager.h"

#include "game/LoadSave/LoadSave.h"
#include "game/Objects/Settings/Options.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace Settings {

namespace {

// Twenty steps lead from silence to the full volume of 1.
constexpr float kVolumeStep = 0.05f;

// The named ids are handled one by one; the rest go through the table below, where id 12, for
// example, gives realHitCounterDecreaseRate, which is number 10 in its enum. The realNumTypes
// entries at 6, 7 and 11 only hold places: as an index they would lie past the end of
// m_realValues, so ReadValue must catch these ids before its default case.
enum Command : uint32_t { SpecialAttackReady = 6, EnemyDeactivationRange = 7, MaxDroppedItems = 11, NumCommands = 15 };
// What the other commands set.
constexpr RealType kRealOfCommand[NumCommands] = {
    realAmbientAudioRange,
    realAmbientAudioMinDelay,
    realAmbientAudioMaxDelay,
    realAmbientAudioFadeDist,
    realCombatAudioMinDelay,
    realCombatAudioMaxDelay,
    realNumTypes,
    realNumTypes,
    realResetAfterDeathDuration,
    realDropItemsVelocity,
    realDropLifeVelocity,
    realNumTypes,
    realHitCounterDecreaseRate,
    realHitCounterMaximum,
    realHitChargeTime,
};

}  // namespace

const RWS::ClassId CSettingsManager::kClassId = RWS::CClassFactory::Registrar<CSettingsManager>("CSettingsManager");

const RWS::AttributeTable<CSettingsManager> CSettingsManager::kAttributes = {
    {0, NumCommands - 1, &CSettingsManager::ReadValue},
    {"MsgIncreaseMusicVolume", &CSettingsManager::IncreaseMusicVolume},
    {"MsgDecreaseMusicVolume", &CSettingsManager::DecreaseMusicVolume},
    {"MsgIncreaseSfxVolume", &CSettingsManager::IncreaseSfxVolume},
    {"MsgDecreaseSfxVolume", &CSettingsManager::DecreaseSfxVolume},
    {LoadSave::MsgLoadGameData, &CSettingsManager::LoadOptions},
    {LoadSave::MsgSaveGameData, &CSettingsManager::SaveOptions},
};

CSettingsManager* CSettingsManager::ms_instance = nullptr;

CSettingsManager::CSettingsManager() {
    RWS_ASSERT(!ms_instance, "Settings::CSettingsManager - Multiple instances present.");
    ms_instance = this;
}

CSettingsManager::~CSettingsManager() {
    // The newest instance takes over the pointer, so an older one that dies later must not clear
    // it.
    if (ms_instance == this) ms_instance = nullptr;
}

void CSettingsManager::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    RWS::DebugMenu::CEntry* folder = RWS::DebugMenu::Add("Character");
    RWS::DebugMenu::Add("Hit Count Max", m_realValues[realHitCounterMaximum], folder);
    RWS::DebugMenu::Add("Hit Count Decrease Rate", m_realValues[realHitCounterDecreaseRate], folder);
}

void CSettingsManager::ReadValue(const RWS::CAttributeCommand& command) {
    switch (const uint32_t id = command.GetCommandId()) {
        case SpecialAttackReady:
            // Only the pointer is kept, so the text has to live as long as GetString may be asked
            // for it.
            m_strings[stringSpecialAttackReady] = command.GetAs_String();
            break;
        case EnemyDeactivationRange:
            // Squared once here, so that it compares with squared distances without a root: a
            // range of 20 is stored as 400.
            m_realValues[realEnemyDeactivationRangeSqr] = command.GetAs_float() * command.GetAs_float();
            break;
        case MaxDroppedItems:
            m_intValues[intMaxDroppedItems] = command.GetAs_int();
            break;
        default:
            m_realValues[kRealOfCommand[id]] = command.GetAs_float();
            break;
    }
}

void CSettingsManager::IncreaseMusicVolume() { Options::SetMusicVolume(Options::GetMusicVolume() + kVolumeStep, true); }
void CSettingsManager::DecreaseMusicVolume() { Options::SetMusicVolume(Options::GetMusicVolume() - kVolumeStep, true); }
void CSettingsManager::IncreaseSfxVolume() { Options::SetSoundsVolume(Options::GetSoundsVolume() + kVolumeStep, true); }
void CSettingsManager::DecreaseSfxVolume() { Options::SetSoundsVolume(Options::GetSoundsVolume() - kVolumeStep, true); }
void CSettingsManager::LoadOptions() { Options::Load(); }
void CSettingsManager::SaveOptions() { Options::Save(); }

float CSettingsManager::GetValue(RealType type) {
    RWS_ASSERT(ms_instance, "Settings::CSettingsManager::GetValue - No instance present.");
    const bool known = type >= 0 && type < realNumTypes;
    RWS_ASSERT(known, "Settings::CSettingsManager::GetValue - Invalid RealType.");
    // Tested again after the asserts, so that where these don't stop the game the answer is 0 and
    // nothing outside the array is read.
    return ms_instance && known ? ms_instance->m_realValues[type] : 0;
}

int CSettingsManager::GetValue(IntType type) {
    RWS_ASSERT(ms_instance, "Settings::CSettingsManager::GetValue - No instance present.");
    const bool known = type >= 0 && type < intNumTypes;
    RWS_ASSERT(known, "Settings::CSettingsManager::GetValue - Invalid IntType.");
    return ms_instance && known ? ms_instance->m_intValues[type] : 0;
}

const char* CSettingsManager::GetString(StringType type) {
    RWS_ASSERT(ms_instance, "Settings::CSettingsManager::GetString - No instance present.");
    const bool known = type >= 0 && type < stringNumTypes;
    RWS_ASSERT(known, "Settings::CSettingsManager::GetString - Invalid StringType.");
    return ms_instance && known ? ms_instance->m_strings[type] : nullptr;
}

void CSettingsManager::SetValue(RealType type, float value) {
    RWS_ASSERT(ms_instance, "Settings::CSettingsManager::SetValue - No instance present.");
    const bool known = type >= 0 && type < realNumTypes;
    RWS_ASSERT(known, "Settings::CSettingsManager::SetValue - Invalid RealType.");
    // No command id leads to realTotalGameTime, so this is the way to set it.
    if (ms_instance && known) ms_instance->m_realValues[type] = value;
}

}  // namespace Settings
