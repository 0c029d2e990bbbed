#include "game/LoadSave/CLoadSaveManager.h"

#include <dlfcn.h>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <cmath>
#include <optional>

#include "game/Objects/Settings/Options.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/misc/ByteOrder.h"
#include "game/misc/CRC32.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/FullDisk.h"
#include "tests/game/SavingMachine.h"
#include "tools/assets/Bytes.h"

using namespace LoadSave;
using PersistantData::ESDG_Auto;
using PersistantData::ESDG_Full;
using PersistantData::ESDG_Temp;

// What the disk is to say that it has left; without it the real one answers.
static std::optional<struct statvfs> s_pretendedDisk;

extern "C" int statvfs(const char* path, struct statvfs* disk) noexcept {
    if (!s_pretendedDisk) return reinterpret_cast<decltype(&statvfs)>(dlsym(RTLD_NEXT, "statvfs"))(path, disk);
    *disk = *s_pretendedDisk;
    return 0;
}

namespace {

using SaveManager = SavingMachine;

// The blocks behind a slot's head: the length of the first, from its own head.
constexpr size_t kFullBlock = SlotInfo::kSize;
size_t AutoBlock(const std::string& file) {
    return kFullBlock + 16 + (uint8_t(file[kFullBlock + 14]) << 8 | uint8_t(file[kFullBlock + 15]));
}

TEST_F(SaveManager, BeginsWithoutFiles) {
    EXPECT_EQ(Run(&CLoadSaveManager::RefreshSlotDataAsync), sOk);
    for (unsigned slot = 0; slot < 4; ++slot) EXPECT_EQ(m_saves->GetSlotStatus(slot), slotInvalid);
    EXPECT_EQ(Load(1), sErrNoExist);
    EXPECT_EQ(Save(), sErrSaveDisabled);
    EXPECT_TRUE(std::filesystem::is_empty(nandPath("")));
}

// A disk that holds the files and no more would take the profile, and then refuse every save.
TEST_F(SaveManager, TheFirstProfileNeedsRoomForTheCopyThatAWriteMakes) {
    constexpr uint64_t kBlock = 16 << 10;
    ASSERT_EQ(Create(0), sOk);
    uint64_t blocks = 0, largest = 0, files = 0;
    for (const auto& file : std::filesystem::directory_iterator(nandPath(""))) {
        const uint64_t size = (file.file_size() + kBlock - 1) / kBlock;
        blocks += size;
        largest = std::max(largest, size);
        ++files;
        std::filesystem::remove(file);
    }
    Boot();

    const struct {
        uint64_t blocks, files;
        Status status;
    } disks[] = {{blocks + largest - 1, files + 1, sErrNoSpaceFile},
                 {blocks + largest, files, sErrNoSpaceNode},
                 {blocks + largest, files + 1, sOk}};
    for (const auto& disk : disks) {
        struct statvfs& room = s_pretendedDisk.emplace();
        room.f_frsize = kBlock;
        room.f_bavail = disk.blocks;
        room.f_files = room.f_favail = disk.files;
        EXPECT_EQ(Create(0), disk.status);
        EXPECT_EQ(std::filesystem::is_empty(nandPath("")), disk.status != sOk);
    }
    s_pretendedDisk.reset();
}

TEST_F(SaveManager, AProfileOutlivesTheProgram) {
    ASSERT_EQ(Create(1), sOk);
    Set(5);
    m_settings->SetValue(Settings::realTotalGameTime, 100);
    ASSERT_EQ(Save(), sOk);
    Boot();
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotEmpty);
    EXPECT_EQ(m_saves->GetSlotStatus(1), slotValid);
    EXPECT_EQ(std::u16string(m_saves->GetSlotData(1).profileName), u"Bob");
    EXPECT_EQ(Get(), -1);
    EXPECT_EQ(m_saves->GetSaveStatus().mLastSlotUsed, 1);
    ASSERT_EQ(Load(1), sOk);
    EXPECT_EQ(Get(), 5);
    EXPECT_NEAR(m_settings->GetValue(Settings::realTotalGameTime), 100, 0.5);

    const std::string file = FileOf("Save001");
    EXPECT_EQ(file.size(), 65536u);
    EXPECT_EQ(file.substr(0, 8), std::string("\0B\0o\0b\0\0", 8));
    EXPECT_EQ(file.substr(144, 16), std::string("\0\0\0\x8\0\0\0\1\0\0\0\1\0\0\0\0", 16));
    EXPECT_EQ(file.substr(kFullBlock, 4), "SHSV");
    EXPECT_EQ(file.substr(AutoBlock(file), 4), "SHSV");
    EXPECT_EQ(file.find_first_not_of('\0', AutoBlock(file) + 24), std::string::npos);
    EXPECT_EQ(FileOf("banner.bin").size(), 61600u);
    EXPECT_EQ(FileOf("SaveStatus").size(), 64u);
}

// An auto-save rewrites the auto group only, also after other slots were listed and deleted meanwhile.
TEST_F(SaveManager, AnAutoSaveKeepsTheLastFullSave) {
    ASSERT_EQ(Create(0), sOk);
    ASSERT_EQ(Create(1), sOk);
    Set(1);
    ASSERT_EQ(Save(), sOk);
    const std::string before = FileOf("Save001");
    EXPECT_EQ(Run(&CLoadSaveManager::RefreshSlotDataAsync), sOk);
    EXPECT_EQ(Delete(0), sOk);
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotEmpty);

    for (int i = 0; i < 500; ++i) Settings::SetSaveDataValue("Much", std::to_string(i).c_str(), i, ESDG_Full);
    Set(2);
    Set(3, ESDG_Auto);
    ASSERT_EQ(Save(true), sOk);
    const std::string after = FileOf("Save001");
    EXPECT_EQ(after.substr(kFullBlock, AutoBlock(after) - kFullBlock),
              before.substr(kFullBlock, AutoBlock(before) - kFullBlock));
    Boot();
    ASSERT_EQ(Load(1), sOk);
    EXPECT_EQ(std::u16string(m_saves->GetSlotData(1).profileName), u"Bob");
    EXPECT_EQ(Get(), 1);
    EXPECT_EQ(Get(ESDG_Auto), 3);
}

TEST_F(SaveManager, MessagesAskForSaves) {
    ASSERT_EQ(Create(0), sOk);
    Set(1, ESDG_Temp);
    Set(2);
    auto* stats = ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("EnForest1");
    stats->SetTopScore(900);
    RWS::SendMsg(FullSaveGame);
    RWS::SendMsg(AutoSaveGame);  // doesn't make less of it
    EXPECT_TRUE(m_saves->PendingSaveRequest());
    Idle();
    EXPECT_FALSE(m_saves->PendingSaveRequest());
    EXPECT_EQ(Get(ESDG_Temp), 1);  // the run goes on as it was
    Set(3);
    stats->Clear();
    ASSERT_EQ(Load(0), sOk);
    EXPECT_EQ(Get(), 2);
    EXPECT_EQ(stats->GetTopScore(), 900);

    // Without a profile, too, a request comes to an end: zones wait for it.
    Boot();
    RWS::SendMsg(ForceAutoSaveGame);
    Idle();
    EXPECT_FALSE(m_saves->PendingSaveRequest());
}

TEST_F(SaveManager, OtherProfilesAreNeverTouched) {
    ASSERT_EQ(Create(0), sOk);
    ASSERT_EQ(Create(2), sOk);
    const std::string ann = FileOf("Save000"), cleo = FileOf("Save002");

    m_saves->SetSaveSlot(0);  // while the profile of slot 2 is being played
    EXPECT_EQ(Save(), sErrSaveDisabled);
    EXPECT_EQ(FileOf("Save000"), ann);

    std::filesystem::remove(nandPath("Save001"));
    Boot();
    ASSERT_EQ(m_saves->GetSlotStatus(1), slotInvalid);
    ASSERT_EQ(Create(1), sOk);
    EXPECT_EQ(FileOf("Save000"), ann);
    EXPECT_EQ(FileOf("Save002"), cleo);

    std::filesystem::remove(nandPath("Save001"));
    Boot();
    m_saves->SetSaveSlot(1);
    ASSERT_EQ(m_saves->CreateGameAsync(nullptr), sPending);
    m_saves->SetSaveSlot(0);  // too late for the running creation
    Idle();
    EXPECT_EQ(FileOf("Save000"), ann);
    EXPECT_EQ(m_saves->GetSlotStatus(1), slotValid);

    m_saves->LeaveProfile();  // a zone was launched without one
    m_saves->SetSaveSlot(1);
    EXPECT_EQ(Save(), sErrSaveDisabled);
    ASSERT_EQ(Load(1), sOk);
    EXPECT_EQ(Delete(1), sOk);
    EXPECT_EQ(Save(), sErrSaveDisabled);  // the deleted profile doesn't come back
    EXPECT_EQ(Delete(3), sErrInvalidSlot);
}

TEST_F(SaveManager, LeavesTheFilesToTheGameThatWasThereFirst) {
    ASSERT_EQ(Create(0), sOk);
    const std::string good = FileOf("Save000");
    Shutdown();
    // A lock belongs to who opened the folder, and so this program can play two.
    const std::string folder = nandPath("").parent_path(), away = folder + " away";
    std::filesystem::rename(folder, away);  // from under its own lock
    std::filesystem::copy(away, folder);
    const int other = open(folder.c_str(), O_RDONLY | O_DIRECTORY);
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    Boot();
    EXPECT_STREQ(m_saves->TakeNotice(), "SaveNotice_OtherGame");
    EXPECT_EQ(Load(0), sOk);
    EXPECT_FALSE(m_saves->IsKeeping());
    for (const Status status : {Save(), Create(0), Create(1), Delete(0)}) EXPECT_EQ(status, sErrSaveDisabled);
    EXPECT_EQ(FileOf("Save000"), good);

    close(other);  // as the system does at its end
    Boot();
    EXPECT_FALSE(m_saves->TakeNotice());
    EXPECT_EQ(Load(0), sOk);
    EXPECT_EQ(Save(), sOk);
}

TEST_F(SaveManager, DamagedSlots) {
    ASSERT_EQ(Create(0), sOk);
    Set(5);
    Set(6, ESDG_Auto);
    ASSERT_EQ(Save(), sOk);
    const std::string good = FileOf("Save000");
    const auto damage = [&](size_t position) {
        std::string bytes = good;
        bytes[position] ^= 1;
        Overwrite("Save000", bytes);
        Boot();
    };

    damage(kFullBlock + 20);  // refused, and not to be written by accident
    EXPECT_EQ(Load(0), sErrGeneric);
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotCorrupt);
    EXPECT_EQ(Get(), -1);
    EXPECT_EQ(Get(ESDG_Auto), -1);
    EXPECT_EQ(Save(), sErrSaveDisabled);
    RWS::SendMsg(FullSaveGame);
    Idle();
    EXPECT_NE(FileOf("Save000"), good);

    damage(AutoBlock(good) + 20);  // costs the auto group only
    EXPECT_EQ(Load(0), sOk);
    EXPECT_EQ(Get(), 5);
    EXPECT_EQ(Get(ESDG_Auto), -1);

    damage(147);  // another version
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotCorrupt);
    Overwrite("Save000", good.substr(1));
    Boot();
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotCorrupt);
    EXPECT_EQ(Load(0), sErrGeneric);
    ASSERT_EQ(Create(0), sOk);
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotValid);
}

TEST_F(SaveManager, AnUnreadableSlotIsNeverAFreeOne) {
    ASSERT_EQ(Create(0), sOk);
    ASSERT_EQ(Create(2), sOk);
    const std::string good = FileOf("Save000");
    std::filesystem::remove(nandPath("Save000"));
    std::filesystem::create_directory(nandPath("Save000"));
    EXPECT_EQ(Run(&CLoadSaveManager::RefreshSlotDataAsync), sErrGeneric);
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotCorrupt);
    EXPECT_EQ(m_saves->GetSlotStatus(2), slotValid);

    std::filesystem::remove(nandPath("Save000"));
    Overwrite("Save000", good);  // it was only out of reach
    EXPECT_EQ(Create(0), sErrGeneric);
    EXPECT_EQ(FileOf("Save000"), good);
    EXPECT_EQ(Load(0), sOk);
}

TEST_F(SaveManager, TheNameTellsWhetherASlotIsInUse) {
    ASSERT_EQ(Create(0), sOk);
    const std::string profile = FileOf("Save000"), empty = FileOf("Save001");
    for (const size_t flag : {151, 155}) {
        Overwrite("Save000", std::string(profile).replace(flag, 1, 1, '\0'));
        Overwrite("Save001", std::string(empty).replace(flag, 1, 1, '\0'));
        Boot();
        EXPECT_EQ(m_saves->GetSlotStatus(0), slotValid) << flag;
        EXPECT_EQ(m_saves->GetSlotStatus(1), slotEmpty) << flag;
    }
}

TEST_F(SaveManager, ASlotThatWasCutShortStaysDeleted) {
    ASSERT_EQ(Create(0), sOk);
    Overwrite("Save000", FileOf("Save000").substr(0, 1000));
    Boot();
    ASSERT_EQ(Delete(0), sOk);
    Boot();
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotEmpty);
}

TEST_F(SaveManager, WithoutAProfileASaveStillOutlastsTheLevel) {
    struct Keeper : RWS::CEventHandler {
        Keeper() { LinkMsg(MsgSaveGameData); }
        void HandleEvents(RWS::CMsg&) override { Set(7); }
    } keeper;
    Set(1, ESDG_Temp);
    Set(2, ESDG_Auto);
    RWS::SendMsg(FullSaveGame);
    Idle();
    PersistantData::CEntry::RevertAll();
    EXPECT_EQ(Get(), 7);
    EXPECT_EQ(Get(ESDG_Auto), 2);
    EXPECT_EQ(Get(ESDG_Temp), -1);
}

TEST_F(SaveManager, PlayTimeStaysExactAfterManyHours) {
    m_settings->SetValue(Settings::realTotalGameTime, 72000);
    for (int i = 0; i < 3000; ++i) Frame();
    EXPECT_NEAR(m_settings->GetValue(Settings::realTotalGameTime), 72100, 0.01);
}

// Their blocks have right checksums all the same.
TEST_F(SaveManager, NoDamageBringsTheProgramDown) {
    ASSERT_EQ(Create(0), sOk);
    Set(5);
    Set(6, ESDG_Auto);
    ASSERT_EQ(Save(), sOk);
    const auto damage = [](std::string file, size_t length, std::mt19937& random) {
        std::vector<uint8_t> bytes(file.begin(), file.begin() + static_cast<ptrdiff_t>(length));
        Damage(bytes, 0, random, PutBE32);
        std::ranges::copy(bytes, file.begin());
        return file;
    };
    const auto seal = [](std::string& file) {
        auto* bytes = reinterpret_cast<uint8_t*>(file.data());
        for (size_t block = kFullBlock; block + 16 <= file.size();) {
            const uint32_t size = GetBE32(&bytes[block + 12]);
            if (size > file.size() - block - 16) break;
            PutBE32(&bytes[block + 8], CRC32::Create(&bytes[block + 16], size));
            block += 16 + size;
        }
    };
    const std::string slot = FileOf("Save000"), status = FileOf("SaveStatus");
    for (uint32_t seed = 0; seed < GetFuzzRounds(200); ++seed) {
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        std::string damaged = damage(slot, AutoBlock(slot) + 64, random);
        seal(damaged);
        Overwrite("Save000", damaged);
        Overwrite("SaveStatus", damage(status, status.size(), random));
        Boot();
        const Status loaded = Load(0);
        ASSERT_EQ(m_saves->GetSlotStatus(0) == slotCorrupt, loaded != sOk);
        ASSERT_EQ(Save(), loaded == sOk ? sOk : sErrSaveDisabled);
        ASSERT_LT(m_saves->GetSaveStatus().mLastSlotUsed, 3);
        ASSERT_TRUE(std::isfinite(Settings::Options::GetMusicVolume()));
    }
}

TEST_F(SaveManager, RequestsWhileBusyChangeNothing) {
    ASSERT_EQ(Create(0), sOk);
    Set(5);
    ASSERT_EQ(m_saves->SaveGameAsync(false), sPending);
    EXPECT_EQ(m_saves->CreateGameAsync(nullptr), sErrBusy);
    EXPECT_EQ(m_saves->DeleteGameAsync(2, nullptr), sErrBusy);
    EXPECT_EQ(m_saves->LoadGameAsync(1, nullptr), sErrBusy);
    EXPECT_EQ(m_saves->SaveGameAsync(true), sErrBusy);
    EXPECT_EQ(m_saves->RefreshSlotDataAsync(), sErrBusy);
    EXPECT_EQ(Get(), 5);
    EXPECT_EQ(m_saves->GetSaveStatus().mLastSlotUsed, 0);
    EXPECT_EQ(m_saves->GetSlotStatus(0), slotValid);
}

TEST_F(SaveManager, ACallbackMayBeginTheNextRequest) {
    ASSERT_EQ(Create(0), sOk);
    std::vector<Status> results;
    m_saves->LoadGameAsync(0, [&](Status status) {
        results.push_back(status);
        m_saves->LoadGameAsync(7, [&](Status next) { results.push_back(next); });
    });
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_EQ(results, (std::vector{sOk, sErrNoExist}));
}

TEST_F(SaveManager, FailedWritesAreToldAndKeepTheOldFile) {
    ASSERT_EQ(Create(0), sOk);
    Set(1);
    ASSERT_EQ(Save(), sOk);
    const std::string good = FileOf("Save000");
    Set(2);

    {
        const FullDisk full;
        EXPECT_EQ(Save(), sErrGeneric);
    }
    EXPECT_EQ(FileOf("Save000"), good);

    const std::filesystem::path folder = nandPath("").parent_path(), kept = folder.string() + "-kept";
    std::filesystem::rename(folder, kept);
    std::ofstream(folder) << "a plain file";
    EXPECT_EQ(Save(), sErrGeneric);
    std::filesystem::remove(folder);
    std::filesystem::rename(kept, folder);
    EXPECT_EQ(FileOf("Save000"), good);

    ASSERT_EQ(Save(), sOk);
    ASSERT_EQ(Load(0), sOk);
    EXPECT_EQ(Get(), 2);
}

// Whoever leaves a profile makes room perhaps only when another one is being played, and its statistics are cleared.
TEST_F(SaveManager, WhatCouldntBeWrittenIsWrittenOnceThereIsRoom) {
    for (const unsigned slot : {2u, 1u, 0u}) ASSERT_EQ(Create(slot), sOk);
    const auto stats = [] { return ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats("EnForest1"); };
    const std::string cleo = FileOf("Save002");
    {
        const FullDisk full;
        for (const unsigned slot : {0u, 1u}) {
            ASSERT_EQ(Load(slot), sOk);
            stats()->SetTopScore(700 + static_cast<int>(slot));
            RWS::SendMsg(FullSaveGame);
            Idle();
            EXPECT_STREQ(m_saves->TakeNotice(), "SaveNotice_Failed") << slot;
            stats()->Clear();
        }
        EXPECT_EQ(m_saves->SaveAgain(), sPending);
        for (; m_saves->IsBusy(); host::RunCallbacks()) EXPECT_FALSE(m_saves->GetNotice()) << "the end still waits";
        EXPECT_STREQ(m_saves->TakeNotice(), "SaveNotice_Failed") << "whoever leaves hears it once more";
        ASSERT_EQ(Load(2), sOk);
        EXPECT_TRUE(m_saves->IsKeeping());
        EXPECT_EQ(Delete(1), sErrGeneric);
    }
    EXPECT_EQ(Delete(1), sOk);  // and doesn't come back
    EXPECT_EQ(m_saves->SaveAgain(), sPending);
    Idle();
    EXPECT_FALSE(m_saves->TakeNotice() || m_saves->HasUnsaved());
    EXPECT_EQ(FileOf("Save002"), cleo);
    Boot();
    EXPECT_EQ(m_saves->GetSlotStatus(1), slotEmpty);
    ASSERT_EQ(Load(0), sOk);
    EXPECT_EQ(stats()->GetTopScore(), 700);
}

TEST_F(SaveManager, AProfileGoesOnFromWhatCouldntBeWritten) {
    for (const unsigned slot : {0u, 1u}) ASSERT_EQ(Create(slot), sOk);
    ASSERT_EQ(Load(0), sOk);
    Set(5);
    {
        const FullDisk full;
        ASSERT_EQ(Save(), sErrGeneric);
    }
    ASSERT_EQ(Load(1), sOk);
    Set(9);
    ASSERT_EQ(Save(), sOk);
    ASSERT_EQ(Load(0), sOk);
    EXPECT_EQ(Get(), 5);
    Set(6);
    ASSERT_EQ(Save(), sOk);
    EXPECT_EQ(m_saves->SaveAgain(), sOk) << "nothing old is left to be written over it";
    Boot();
    for (const auto& [slot, value] : {std::pair{0u, 6}, {1u, 9}}) {
        ASSERT_EQ(Load(slot), sOk);
        EXPECT_EQ(Get(), value);
    }
}

// What is written after the profile can't spoil it.
TEST_F(SaveManager, FailuresBehindTheProfileAreTold) {
    ASSERT_EQ(Create(0), sOk);
    int value = 1;
    for (const char* name : {"banner.bin", "SaveStatus"}) {
        std::filesystem::remove(nandPath(name));
        std::filesystem::create_directory(nandPath(name));
        Set(++value);
        const std::string status = name[0] == 'b' ? FileOf("SaveStatus") : "";
        Settings::Options::SetSubtitles(!Settings::Options::GetSubtitles(), true);
        EXPECT_EQ(Save(), sErrGeneric) << name;
        EXPECT_TRUE(status.empty() || FileOf("SaveStatus")[32] != status[32]) << "the options don't need the banner";
        std::filesystem::remove(nandPath(name));
        ASSERT_EQ(Load(0), sOk);
        EXPECT_EQ(Get(), value);
        EXPECT_EQ(Save(), sOk) << name;
    }
}

TEST_F(SaveManager, TheBannerShowsTheDiscsImages) {
    const auto images = [](uint32_t count, uint32_t size) {
        assets::Bytes file;
        file.Raw("TPL1", 4).U32(count);
        for (uint32_t i = 0; i < count; ++i) file.U32(8 + count * 8 + i * size).U32(size);
        for (uint32_t i = 0; i < count; ++i) file.Raw(std::string(size, char('a' + i)).data(), size);
        return std::string(file.Data().begin(), file.Data().end());
    };
    putOnDisc("savebanner.tpl", images(1, 24576));
    putOnDisc("saveicon.tpl", images(7, 4608));  // one is missing
    Boot();
    ASSERT_EQ(Create(0), sOk);
    const std::string banner = FileOf("banner.bin");
    EXPECT_EQ(banner.substr(32, 16), std::string("\0T\0a\0r\0v\0o\0n\0i\0\0", 16));
    EXPECT_EQ(banner.substr(160, 24576), std::string(24576, 'a'));
    EXPECT_EQ(banner[160 + 24576 + 6 * 4608], 'g');
    EXPECT_EQ(banner[160 + 24576 + 7 * 4608], 0);
}

TEST_F(SaveManager, DevelopersReadTheStateAsText) {
    Set(5);
    EXPECT_TRUE(PersistantData::GetRoot()->DumpToFile("State.txt"));
    EXPECT_EQ(FileOf("Debug/State.txt"), PersistantData::GetRoot()->DumpToBuffer());
}

// Files in the folder "Debug" are states that developers keep.
TEST_F(SaveManager, DevelopersLoadTheFilesThatTheyKeep) {
    const auto edit = [](const char* label) {
        RWS::DebugMenu::Add("LoadSave")->Find(label)->Edit(1);
        RWS::MainLoop::sUpdateData frame;
        RWS::SendMsg(RWS::iMsgPausedTick, &frame);
    };
    edit("Create Debug Save");
    Idle();
    Set(5);
    ASSERT_EQ(Save(), sOk);
    std::filesystem::create_directory(nandPath("Debug"));
    for (const char* name : {"Debug/Dbg000007", "Debug/Notes.txt"}) Overwrite(name, FileOf("Save000"));
    Set(6);
    edit("Invoke Debug Save");
    Idle();

    edit("Loaded File");
    edit("Invoke Debug Load");
    Idle();
    EXPECT_EQ(Get(), 5);
    EXPECT_EQ(Save(), sErrSaveDisabled);  // it is no profile
    EXPECT_FALSE(m_saves->IsKeeping());
    edit("Loaded File");
    edit("Invoke Debug Load");
    Idle();
    EXPECT_EQ(Get(), 6);
}

TEST_F(SaveManager, TooMuchDataIsNotSaved) {
    ASSERT_EQ(Create(0), sOk);
    const std::string good = FileOf("Save000");
    const std::vector<char> large(60000);
    Settings::SetSaveDataValueCustom("Large", "A", large.data(), 60000, ESDG_Full);
    Settings::SetSaveDataValueCustom("Large", "B", large.data(), 6000, ESDG_Auto);
    EXPECT_EQ(Save(), sErrInvalidData);
    EXPECT_EQ(FileOf("Save000"), good);
    EXPECT_STREQ(m_saves->TakeNotice(), "SaveNotice_Failed");
    EXPECT_FALSE(m_saves->HasUnsaved()) << "the last one that fitted is older";
}

TEST_F(SaveManager, TheStatusFileKeepsTheOptions) {
    using namespace Settings;
    ASSERT_EQ(Create(2), sOk);
    Options::SetMusicVolume(0.25f, true);
    Options::SetSubtitles(false, true);
    Options::SetBrightness(0.5f, true);
    ASSERT_EQ(Save(), sOk);
    const std::string good = FileOf("SaveStatus");
    const auto restart = [&](const std::string& file) {
        Overwrite("SaveStatus", file);
        Options::SetMusicVolume(1, false);
        Options::ResetGameSettingsToDefault();
        Boot();
    };
    restart(good);
    EXPECT_EQ(Options::GetMusicVolume(), 0.25f);
    EXPECT_EQ(Options::GetBrightnessLevel(), 14);
    EXPECT_FALSE(Options::GetSubtitles());

    // An odd field takes its default, alone.
    const struct {
        size_t offset;
        const char* value;
    } kOdd[] = {{4, "\0\0\0\3"}, {16, "\x7F\xC0\0\0"}, {28, "\xFF\xFF\xFF\xFF"}};
    for (const auto& odd : kOdd) {
        std::string file = good;
        restart(file.replace(odd.offset, 4, odd.value, 4));
        EXPECT_EQ(m_saves->GetSaveStatus().mLastSlotUsed, odd.offset == 4 ? 0 : 2);
        EXPECT_EQ(Options::GetMusicVolume(), odd.offset == 16 ? 1 : 0.25f);
        EXPECT_EQ(Options::GetBrightnessLevel(), odd.offset == 28 ? 11 : 14);
        EXPECT_FALSE(Options::GetSubtitles());
    }
    restart(good.substr(1));
    EXPECT_EQ(Options::GetMusicVolume(), 1);

    Overwrite("SaveStatus", good);
    ASSERT_EQ(m_saves->RefreshSaveStatusAsync(), sPending);
    Idle();
    EXPECT_EQ(Options::GetMusicVolume(), 0.25f);
}

}  // namespace
