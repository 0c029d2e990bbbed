// The designers' numbers, and the total time of play.
//
// They are an entity of the level data, of which there is one; everybody asks the class. It also passes the volume
// messages, saves and loads on to the options.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Settings {

enum RealType {
    realAmbientAudioRange,
    realAmbientAudioMinDelay,
    realAmbientAudioMaxDelay,
    realAmbientAudioFadeDist,
    realCombatAudioMinDelay,
    realCombatAudioMaxDelay,
    realResetAfterDeathDuration,
    realDropItemsVelocity,
    realDropLifeVelocity,
    realEnemyDeactivationRangeSqr,
    realHitCounterDecreaseRate,
    realHitCounterMaximum,
    realHitChargeTime,
    realTotalGameTime,  // of the profile, in seconds
    realNumTypes,
};

enum IntType {
    intMeleeWpnThreshold,
    intShotsPerGloamiteHordePowerBonus,
    intHordePowerBonusMax,
    intMaxDroppedItems,
    intNumTypes,
};

enum StringType { stringSpecialAttackReady, stringNumTypes };

class CSettingsManager : public RWS::Entity<CSettingsManager, CBaseBehaviour> {
public:
    CSettingsManager();
    ~CSettingsManager() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;

    // Without an instance, or of no such type: reported, and 0 or null.
    static float GetValue(RealType type);
    static int GetValue(IntType type);
    static const char* GetString(StringType type);
    static void SetValue(RealType type, float value);

private:
    void ReadValue(const RWS::CAttributeCommand& command);
    void IncreaseMusicVolume();
    void DecreaseMusicVolume();
    void IncreaseSfxVolume();
    void DecreaseSfxVolume();
    void LoadOptions();
    void SaveOptions();

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSettingsManager> kAttributes;
    static CSettingsManager* ms_instance;

    float m_realValues[realNumTypes] = {};
    int m_intValues[intNumTypes] = {};
    const char* m_strings[stringNumTypes] = {};
};

}  // namespace Settings
