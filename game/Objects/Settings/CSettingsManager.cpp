#include "game/Objects/Settings/CSettingsManager.h"

#include "game/LoadSave/LoadSave.h"
#include "game/Objects/Settings/Options.h"
#include "game/QuorveFrameWork/CClassFactory.h"
#include "game/System/Core/Debug.h"

namespace Settings {

namespace {

const RWS::CClassFactory::CRegistrar registrar = RWS::CClassFactory::Registrar<CSettingsManager>("CSettingsManager");

constexpr float kVolumeStep = 0.05f;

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

RWS::CEventId s_increaseMusic, s_decreaseMusic, s_increaseSfx, s_decreaseSfx;
constexpr std::pair<RWS::CEventId*, const char*> kVolumeMsgs[] = {
    {&s_increaseMusic, "MsgIncreaseMusicVolume"},
    {&s_decreaseMusic, "MsgDecreaseMusicVolume"},
    {&s_increaseSfx, "MsgIncreaseSfxVolume"},
    {&s_decreaseSfx, "MsgDecreaseSfxVolume"},
};

}  // namespace

const RWS::ClassId CSettingsManager::kClassId = RegisterClassName("CSettingsManager");
const RWS::Attribute<CSettingsManager> CSettingsManager::kAttributes[] = {
    {s_increaseMusic, &CSettingsManager::IncreaseMusicVolume},
    {s_decreaseMusic, &CSettingsManager::DecreaseMusicVolume},
    {s_increaseSfx, &CSettingsManager::IncreaseSfxVolume},
    {s_decreaseSfx, &CSettingsManager::DecreaseSfxVolume},
    {LoadSave::MsgLoadGameData, &CSettingsManager::LoadOptions},
    {LoadSave::MsgSaveGameData, &CSettingsManager::SaveOptions},
};

CSettingsManager* CSettingsManager::ms_instance = nullptr;

CSettingsManager::CSettingsManager() {
    RWS_ASSERT(!ms_instance, "Settings::CSettingsManager - Multiple instances present.");
    ms_instance = this;
    for (const auto& [id, name] : kVolumeMsgs) {
        RegisterMsg(*id, name);
        LinkMsg(*id);
    }
    LinkMsg(LoadSave::MsgLoadGameData);
    LinkMsg(LoadSave::MsgSaveGameData);
}

CSettingsManager::~CSettingsManager() {
    for (const auto& [id, name] : kVolumeMsgs) UnRegisterMsg(*id);
    if (ms_instance == this) ms_instance = nullptr;
}

void CSettingsManager::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    for (RWS::CAttributeCommandIterator command(packet, kClassId); !command.IsFinished(); ++command) {
        const uint32_t id = command->GetCommandId();
        if (id == SpecialAttackReady) {
            m_strings[stringSpecialAttackReady] = command->GetAs_String();
        } else if (id == EnemyDeactivationRange) {
            m_realValues[realEnemyDeactivationRangeSqr] = command->GetAs_float() * command->GetAs_float();
        } else if (id == MaxDroppedItems) {
            m_intValues[intMaxDroppedItems] = command->GetAs_int();
        } else if (id < NumCommands) {
            m_realValues[kRealOfCommand[id]] = command->GetAs_float();
        }
    }
}

void CSettingsManager::HandleEvents(RWS::CMsg& msg) {
    CBaseBehaviour::HandleEvents(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CSettingsManager::IncreaseMusicVolume(RWS::CMsg&) {
    Options::SetMusicVolume(Options::GetMusicVolume() + kVolumeStep, true);
}
void CSettingsManager::DecreaseMusicVolume(RWS::CMsg&) {
    Options::SetMusicVolume(Options::GetMusicVolume() - kVolumeStep, true);
}
void CSettingsManager::IncreaseSfxVolume(RWS::CMsg&) {
    Options::SetSoundsVolume(Options::GetSoundsVolume() + kVolumeStep, true);
}
void CSettingsManager::DecreaseSfxVolume(RWS::CMsg&) {
    Options::SetSoundsVolume(Options::GetSoundsVolume() - kVolumeStep, true);
}
void CSettingsManager::LoadOptions(RWS::CMsg&) { Options::Load(); }
void CSettingsManager::SaveOptions(RWS::CMsg&) { Options::Save(); }

float CSettingsManager::GetValue(RealType type) {
    RWS_ASSERT(ms_instance, "Settings::CSettingsManager::GetValue - No instance present.");
    const bool known = type >= 0 && type < realNumTypes;
    RWS_ASSERT(known, "Settings::CSettingsManager::GetValue - Invalid RealType.");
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
    if (ms_instance && known) ms_instance->m_realValues[type] = value;
}

}  // namespace Settings
