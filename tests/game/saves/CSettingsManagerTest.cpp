/*
 * Sets up a settings manager through the SavingMachine fixture and checks what it takes in from
 * outside. Level attributes are built byte by byte as a packet and read back through the static
 * getters, which take a real, an integer or a string index. Messages go through the manager to the
 * options and the save status, so those tests read both ends. The debug menu can change the same
 * settings while the game runs.
 */
#include "game/Objects/Settings/CSettingsManager.h"

#include "game/Objects/Settings/Options.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "tests/game/SavingMachine.h"
#include "tools/assets/Bytes.h"

using namespace Settings;

namespace {

using SettingsManager = SavingMachine;

TEST_F(SettingsManager, ReadsTheLevelsNumbers) {
    // The index is the attribute's number in the packet, not a RealType. The zeros at 6 and 11 are
    // never sent, because the loop writes a text and an integer there.
    const float reals[] = {1, 2, 3, 4, 5, 6, 0, 20, 8, 9, 10, 0, 12, 13, 14};
    assets::Bytes commands, entity;
    for (uint32_t id = 0; id < std::size(reals); ++id) {
        if (id == 6) {
            // The first number is the record's own length in bytes: 12 covers the length, the id
            // and one four-byte value, and 16 leaves eight bytes for the text.
            commands.U32(16).U32(id).Text("ready");
        } else if (id == 11) {
            commands.U32(12).U32(id).U32(30);
        } else {
            commands.U32(12).U32(id).Real(reals[id]);
        }
    }
    entity.U32(1).U32(2).U32(3).U32(4).Text("CSettingsManager");
    assets::Bytes section;
    section.Text("CSettingsManager").Append(commands);
    // The size goes in front of the section's bytes, so the section has to be complete before it
    // is appended.
    entity.U32(static_cast<uint32_t>(section.Size())).Append(section);
    const auto packet = RWS::CAttributePacket::Create(entity.Take(), "test");
    ASSERT_TRUE(packet);
    m_settings->HandleAttributes(*packet);

    // RealType numbers run on without the gaps: attribute 8 lands at index 6. The 400 at index 9
    // matches nothing that was sent.
    const float expected[realNumTypes] = {1, 2, 3, 4, 5, 6, 8, 9, 10, 400, 12, 13, 14};
    for (int i = 0; i < realTotalGameTime; ++i) {
        EXPECT_EQ(CSettingsManager::GetValue(static_cast<RealType>(i)), expected[i]) << i;
    }
    EXPECT_EQ(CSettingsManager::GetValue(intMaxDroppedItems), 30);
    EXPECT_EQ(CSettingsManager::GetValue(intMeleeWpnThreshold), 0);
    EXPECT_STREQ(CSettingsManager::GetString(stringSpecialAttackReady), "ready");
}

TEST_F(SettingsManager, PassesMessagesOnToTheOptions) {
    RWS::CEventId louder;
    RWS::CEventHandler::RegisterMsg(louder, "MsgIncreaseMusicVolume");
    Options::SetMusicVolume(0.5f, false);
    EXPECT_EQ(m_saves->GetSaveStatus().mMusicVolume, 1);
    // Three messages raise 0.5 to 0.65, a step of 0.05 each. Unlike the direct set above, they
    // also reach the save status.
    for (int i = 0; i < 3; ++i) RWS::SendMsg(louder);
    EXPECT_NEAR(Options::GetMusicVolume(), 0.65f, 1e-5f);
    EXPECT_NEAR(m_saves->GetSaveStatus().mMusicVolume, 0.65f, 1e-5f);

    Options::SetWiiMoteSoundVolume(0.3f, false);
    m_saves->GetSaveStatus().mMusicVolume = 0.1f;
    RWS::SendMsg(LoadSave::MsgLoadGameData);
    EXPECT_EQ(Options::GetMusicVolume(), 0.1f);
    EXPECT_EQ(Options::GetWiiMoteSoundVolume(), Options::GetSoundsVolume());  // the remotes follow the sounds
    // The options are reached through static calls and not through the fixture, so both volumes
    // are put back to 1.
    Options::SetMusicVolume(1, false);
    Options::SetWiiMoteSoundVolume(1, false);
}

TEST_F(SettingsManager, DevelopersTuneTheHitCounter) {
    m_settings->PostCreate(nullptr);
    const auto* folder = RWS::DebugMenu::Add("Character");
    folder->Find("Hit Count Max")->SetValue("50");
    folder->Find("Hit Count Decrease Rate")->SetValue("2");
    EXPECT_EQ(CSettingsManager::GetValue(realHitCounterMaximum), 50);
    EXPECT_EQ(CSettingsManager::GetValue(realHitCounterDecreaseRate), 2);
}

TEST_F(SettingsManager, LevelDataCanCreateTheManagers) {
    for (const char* name : {"CSettingsManager", "CLoadSaveManager"}) {
        EXPECT_TRUE(RWS::CClassFactory::IsRegistered(name)) << name;
    }
}

}  // namespace
