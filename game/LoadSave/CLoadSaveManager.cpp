#include "game/LoadSave/CLoadSaveManager.h"

#include <algorithm>
#include <cstdio>

#include "game/LoadSave/Banner.h"
#include "game/LoadSave/DebugEntries.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/Objects/Settings/Options.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UIScreenManager.h"
#include "platform/console/os.h"

namespace LoadSave {

using Settings::CSettingsManager;

RWS::CEventId MsgSaveGameData, MsgLoadGameData;
RWS::CEventId AutoSaveGame, ForceAutoSaveGame, FullSaveGame;

namespace {

const RWS::CClassFactory::CRegistrar registrar = RWS::CClassFactory::Registrar<CLoadSaveManager>("CLoadSaveManager");

constexpr const char* sc_saveFileId = "Save";
constexpr const char* sc_saveStatusFileName = "SaveStatus";
constexpr const char* sc_bannerFileName = "banner.bin";

// What all the files take together, and the copy of one of them while it is written.
constexpr uint32_t kBlocks = 17 + 4, kInodes = 5 + 1;
// Bits of the space check's answer.
constexpr uint32_t kNoSpace = 0x1 | 0x4, kNoInodes = 0x2 | 0x8;
constexpr float kAutoSaveDelay = 0;  // seconds; the level data keeps its saves apart
constexpr const char* kFailed = "SaveNotice_Failed";

struct SlotPath {
    explicit SlotPath(unsigned slot) {
        std::snprintf(text, sizeof text, slot < kNumSlots ? "%s%.3u" : "%s%.6u",
                      slot < kNumSlots ? sc_saveFileId : "Debug/Dbg", slot);
    }
    operator const char*() const { return text; }
    char text[32];
};

bool IsSlot(unsigned slot) { return slot < kNumSlots || kDeveloper; }

// Developers follow the requests on the log.
Status Tell(Status status, const char* request = __builtin_FUNCTION()) {
    static constexpr const char* kNames[] = {
        "sInvalid",        "sOk",         "sPending",        "sErrBusy",        "sErrInvalidSlot",
        "sErrInvalidData", "sErrNoExist", "sErrNoSpaceNode", "sErrNoSpaceFile", "sErrSaveDisabled",
        "sErrGeneric",
    };
    RWS::cdbg << "\n[LOADSAVE] - " << request << ": " << kNames[status - sInvalid] << '\n';
    return status;
}

Status StatusOfSpace(const FlashFile::Result& check) {
    if (check.open != NAND_RESULT_OK) return sErrGeneric;
    if (check.missing & kNoSpace) return sErrNoSpaceFile;
    if (check.missing & kNoInodes) return sErrNoSpaceNode;
    return check.missing ? sErrGeneric : sOk;
}

bool IsDamage(int32_t result) { return result == NAND_RESULT_ECC_CRIT || result == NAND_RESULT_AUTHENTICATION; }

// The file is there, and for all that is known nothing is wrong with what it holds.
bool IsUnreadable(const FlashFile::Result& file) {
    const int32_t result = file.open == NAND_RESULT_OK ? file.moved : file.open;
    return result < 0 && result != NAND_RESULT_NOEXISTS && !IsDamage(result);
}

}  // namespace

const RWS::AttributeTable<CLoadSaveManager> CLoadSaveManager::kAttributes = {
    {RWS::iMsgRunningTick, &CLoadSaveManager::RunningTick},
    {RWS::iMsgPausedTick, &CLoadSaveManager::PausedTick},
    {AutoSaveGame, "AutoSaveGame", &CLoadSaveManager::RequestAutoSave},
    {ForceAutoSaveGame, "ForceAutoSaveGame", &CLoadSaveManager::ForceAutoSave},
    {FullSaveGame, "FullSaveGame", &CLoadSaveManager::RequestFullSave},
};

CLoadSaveManager* CLoadSaveManager::ms_instance = nullptr;

CLoadSaveManager::CLoadSaveManager() : m_canSave(NANDLock()), m_notice(m_canSave ? nullptr : "SaveNotice_OtherGame") {
    RWS_ASSERT(!ms_instance, "CLoadSaveManager::CLoadSaveManager - Multiple instances present");
    ms_instance = this;
    Settings::Options::Store(m_saveStatus);
    m_writtenStatus = m_saveStatus;
    if constexpr (kDeveloper) AddDebugEntries();
}

CLoadSaveManager::~CLoadSaveManager() {
    FlashFile::Forget();
    if (m_busy) EnableHomeMenu(eHBB_LoadSave);
    if (ms_instance == this) ms_instance = nullptr;
}

CLoadSaveManager* CLoadSaveManager::GetInstance() {
    RWS_ASSERT(ms_instance, "LoadSave::CLoadSaveManager::GetInstance - Invalid instance");
    return ms_instance;
}

void CLoadSaveManager::PostCreate(const RWS::CAttributePacket* packet) {
    CAttributeHandler::PostCreate(packet);
    RefreshSlotDataAsync();
    InitBanner(m_banner);
}

// Told when it begins to fail, not each time.
void CLoadSaveManager::NoteSave(unsigned slot, bool succeeded, std::span<const uint8_t> bytes) {
    if (slot >= kNumSlots) return;
    std::vector<uint8_t>& unsaved = m_unsaved[slot];
    if (unsaved.empty() != succeeded) m_notice = succeeded ? nullptr : kFailed;
    unsaved.assign(bytes.begin(), succeeded ? bytes.begin() : bytes.end());
}

bool CLoadSaveManager::HasUnsaved() const { return !std::ranges::all_of(m_unsaved, &std::vector<uint8_t>::empty); }

void CLoadSaveManager::SetSaveSlot(unsigned slot) {
    m_saveStatus.mLastSlotUsed = static_cast<int32_t>(std::min(slot, kNumSlots - 1));
}

SlotStatus CLoadSaveManager::GetSlotStatus(unsigned slot) const {
    if (slot >= kNumSlots) return slotInvalid;
    if (m_slotCorrupt[slot]) return slotCorrupt;
    if (!m_slotInfo[slot].valid) return slotInvalid;
    return m_slotInfo[slot].inUse ? slotValid : slotEmpty;
}

const SlotInfo& CLoadSaveManager::GetSlotData(unsigned slot) const { return m_slotInfo[std::min(slot, kNumSlots - 1)]; }

void CLoadSaveManager::MarkSlot(unsigned slot, bool corrupt, bool unreadable) {
    if (slot >= kNumSlots) return;
    m_slotCorrupt[slot] = corrupt || unreadable;
    m_slotUnreadable[slot] = unreadable;
}

void CLoadSaveManager::Begin(Callback callback, bool banHomeMenu) {
    m_busy = true;
    m_callback = std::move(callback);
    if (banHomeMenu) DisableHomeMenu(eHBB_LoadSave);
}

void CLoadSaveManager::End(Status status) {
    Tell(status);
    m_busy = false;
    if (m_callback) m_results.emplace_back(std::exchange(m_callback, nullptr), status);
    EnableHomeMenu(eHBB_LoadSave);
}

// --- Listing the slots, then reading the options. ---

Status CLoadSaveManager::RefreshSlotDataAsync(Callback callback) {
    if (m_busy) return Tell(sErrBusy);
    std::ranges::fill(m_slotInfo, SlotInfo{});
    Begin(std::move(callback));
    ListSlot(0, sOk);
    return Tell(sPending);
}

Status CLoadSaveManager::RefreshSaveStatusAsync() {
    if (m_busy) return Tell(sErrBusy);
    Begin(nullptr);
    ReadStatus(sOk);
    return Tell(sPending);
}

void CLoadSaveManager::ListSlot(unsigned slot, Status result) {
    if (slot == kNumSlots) return ReadStatus(result);
    FlashFile::Read(SlotPath(slot), SlotImage::kSize, [=, this](const FlashFile::Result& file) {
        const bool sound = file.moved == SlotImage::kSize && SlotImage::IsSlot(file.bytes);
        if (sound) m_slotInfo[slot] = SlotImage::ReadInfo(file.bytes);
        MarkSlot(slot, !sound && file.open != NAND_RESULT_NOEXISTS, IsUnreadable(file));
        const bool failed = IsUnreadable(file) || (file.open == NAND_RESULT_OK && file.close != NAND_RESULT_OK);
        ListSlot(slot + 1, failed ? sErrGeneric : result);
    });
}

void CLoadSaveManager::ReadStatus(Status result) {
    FlashFile::Read(sc_saveStatusFileName, SaveStatus::kSize, [=, this](const FlashFile::Result& file) {
        m_saveStatus = {};
        Settings::Options::Store(m_saveStatus);
        if (file.moved == SaveStatus::kSize) {
            m_saveStatus.Read(file.bytes.first<SaveStatus::kSize>());
            Settings::Options::Load();
        }
        m_writtenStatus = m_saveStatus;
        End(result);
    });
}

// --- Loading. ---

Status CLoadSaveManager::LoadGameAsync(Callback callback) {
    return LoadGameAsync(m_saveStatus.mLastSlotUsed, std::move(callback));
}

Status CLoadSaveManager::LoadGameAsync(unsigned slot, Callback callback) {
    if (m_busy) return Tell(sErrBusy);
    if (!IsSlot(slot)) return Tell(sErrInvalidSlot);
    Begin(std::move(callback), false);
    const auto take = [=, this](std::span<const uint8_t> bytes) {
        m_loadedSlot = static_cast<int>(slot);
        m_loaded.assign(bytes.begin(), bytes.end());
    };
    if (slot < kNumSlots && !m_unsaved[slot].empty()) {
        take(m_unsaved[slot]);
        return Tell(sPending);
    }
    FlashFile::Read(SlotPath(slot), SlotImage::kSize, [=, this](const FlashFile::Result& file) {
        if (file.open != NAND_RESULT_OK) return End(sErrNoExist);
        if (file.moved != SlotImage::kSize) {
            MarkSlot(slot, true, IsUnreadable(file));
            return End(sErrGeneric);
        }
        take(file.bytes);
    });
    return Tell(sPending);
}

void CLoadSaveManager::StoreLoadData() {
    if (m_loadedSlot == kNoSlot) return;
    const int slot = std::exchange(m_loadedSlot, kNoSlot);
    const bool sound = m_image.Load(std::exchange(m_loaded, {}));
    m_profileSlot = sound && slot < static_cast<int>(kNumSlots) ? slot : kNoSlot;  // developers' files are no profiles
    MarkSlot(slot, !sound);
    if (!sound) return End(sErrGeneric);

    ProgressTracking::CGameStatTracker::GetInstance()->LoadFromPersistantData();
    RWS::SendMsg(MsgLoadGameData);
    CSettingsManager::SetValue(Settings::realTotalGameTime, m_image.GetInfo().playTime);
    End(sOk);
}

// --- Creating, saving and deleting: the slot's file, then the banner, then the status file. ---

Status CLoadSaveManager::CreateGameAsync(Callback callback) {
    if (!m_canSave) return Tell(sErrSaveDisabled);
    if (m_busy) return Tell(sErrBusy);
    const unsigned slot = m_saveStatus.mLastSlotUsed;
    if (m_slotUnreadable[slot]) return Tell(sErrGeneric);
    LeaveProfile();
    RWS::SendMsg(MsgLoadGameData);
    if (!GenerateSaveData(true, false)) return Tell(sErrInvalidData);

    Begin(std::move(callback));
    if (GetSlotStatus(slot) == slotInvalid) {
        FlashFile::CheckSpace(kBlocks, kInodes, [=, this](const FlashFile::Result& check) {
            const Status status = StatusOfSpace(check);
            status == sOk ? CreateSlots(0, slot) : End(status);
        });
    } else {
        WriteSlot(slot);
    }
    return Tell(sPending);
}

// Files of other slots that are missing are made as empty slots; existing ones are never touched.
void CLoadSaveManager::CreateSlots(unsigned slot, unsigned chosen) {
    if (slot == kNumSlots) return WriteSlot(chosen);
    if (slot == chosen) return CreateSlots(slot + 1, chosen);
    FlashFile::Create(SlotPath(slot), [=, this](const FlashFile::Result& creation) {
        if (creation.open == NAND_RESULT_EXISTS) return CreateSlots(slot + 1, chosen);
        if (creation.open != NAND_RESULT_OK) return End(sErrGeneric);

        const SlotInfo info = SlotInfo::Deleted(OSGetTime());
        std::vector<uint8_t> bytes(m_image.GetBytes().begin(), m_image.GetBytes().end());
        info.Write(bytes.data());
        FlashFile::Write(SlotPath(slot), bytes, FlashFile::Existing, [=, this](const FlashFile::Result& file) {
            if (file.close != NAND_RESULT_OK) return End(sErrGeneric);
            m_slotInfo[slot] = info;
            CreateSlots(slot + 1, chosen);
        });
    });
}

Status CLoadSaveManager::SaveGameAsync(bool autoOnly, Callback callback) {
    return SaveGameAsync(autoOnly, m_saveStatus.mLastSlotUsed, std::move(callback));
}

Status CLoadSaveManager::SaveGameAsync(bool autoOnly, unsigned slot, Callback callback) {
    if (m_busy) return Tell(sErrBusy);
    if (!IsSlot(slot)) return Tell(sErrInvalidSlot);
    const bool own = slot >= kNumSlots || static_cast<int>(slot) == m_profileSlot;
    if (!m_canSave || !own) return Tell(sErrSaveDisabled);
    if (!GenerateSaveData(false, autoOnly)) {
        m_notice = kFailed;  // the image is still that of an older save
        return Tell(sErrInvalidData);
    }
    Begin(std::move(callback));
    WriteSlot(slot);
    return Tell(sPending);
}

bool CLoadSaveManager::GenerateSaveData(bool newProfile, bool autoOnly) {
    SlotInfo info;
    if (newProfile) {
        const std::u16string_view name = UIScreenManager::GetProfileName(m_saveStatus.mLastSlotUsed);
        name.copy(info.profileName, std::size(info.profileName) - 1);
        CSettingsManager::SetValue(Settings::realTotalGameTime, 0);
    } else {
        info = m_image.GetInfo();
        RWS::SendMsg(MsgSaveGameData);
    }
    info.playTime = CSettingsManager::GetValue(Settings::realTotalGameTime);
    info.saveTime = OSGetTime();
    info.mVersion = SlotInfo::kVersion;
    info.inUse = info.valid = true;
    return m_image.Write(info, autoOnly);
}

void CLoadSaveManager::WriteSlot(unsigned slot) {
    const bool isNew = static_cast<int>(slot) != m_profileSlot;
    FlashFile::Write(SlotPath(slot), m_image.GetBytes(), FlashFile::Any, [=, this](const FlashFile::Result& file) {
        const bool written = file.close == NAND_RESULT_OK;
        if (written || !isNew) NoteSave(slot, written, file.bytes);
        if (!written) return End(sErrGeneric);
        if (slot < kNumSlots) {
            m_slotInfo[slot] = m_image.GetInfo();
            MarkSlot(slot, false);
            if (isNew) m_profileSlot = static_cast<int>(slot);  // another one may have been left meanwhile
        }
        WriteBanner();
    });
}

Status CLoadSaveManager::SaveAgain() {
    if (m_busy) return Tell(sErrBusy);
    if (!HasUnsaved()) return sOk;
    Begin(nullptr);
    WriteUnsaved(0);
    return Tell(sPending);
}

void CLoadSaveManager::WriteUnsaved(unsigned slot) {
    while (slot < kNumSlots && m_unsaved[slot].empty()) ++slot;
    if (slot == kNumSlots) {
        if (HasUnsaved()) m_notice = kFailed;
        return WriteStatus(HasUnsaved() ? sErrGeneric : sOk);
    }
    FlashFile::Write(SlotPath(slot), m_unsaved[slot], FlashFile::Any, [=, this](const FlashFile::Result& file) {
        if (file.close == NAND_RESULT_OK) {
            m_slotInfo[slot] = SlotInfo::Read(file.bytes.data());
            MarkSlot(slot, false);
            NoteSave(slot, true, file.bytes);
        }
        WriteUnsaved(slot + 1);
    });
}

Status CLoadSaveManager::DeleteGameAsync(unsigned slot, Callback callback) {
    if (!m_canSave) return Tell(sErrSaveDisabled);
    if (m_busy) return Tell(sErrBusy);
    if (slot >= kNumSlots) return Tell(sErrInvalidSlot);
    Begin(std::move(callback));
    FlashFile::Read(SlotPath(slot), SlotImage::kSize,
                    [=, this](const FlashFile::Result& file) { WriteDeletedSlot(slot, file.bytes); });
    return Tell(sPending);
}

// It keeps its blocks, and gets its full length again if it was cut short.
void CLoadSaveManager::WriteDeletedSlot(unsigned slot, std::span<const uint8_t> old) {
    const SlotInfo info = SlotInfo::Deleted(OSGetTime());
    std::vector<uint8_t> bytes(old.begin(), old.end());
    info.Write(bytes.data());
    FlashFile::Write(SlotPath(slot), bytes, FlashFile::Existing, [=, this](const FlashFile::Result& file) {
        if (file.close != NAND_RESULT_OK) return End(sErrGeneric);
        m_slotInfo[slot] = info;
        MarkSlot(slot, false);
        NoteSave(slot, true, file.bytes);
        if (m_profileSlot == static_cast<int>(slot)) m_profileSlot = kNoSlot;
        WriteBanner();
    });
}

Status CLoadSaveManager::SaveOptionsAsync() {
    if (m_busy) return Tell(sErrBusy);
    if (!m_canSave) return Tell(sErrSaveDisabled);
    if (m_saveStatus == m_writtenStatus) return sOk;
    Begin(nullptr);
    WriteStatus(sOk);
    return Tell(sPending);
}

void CLoadSaveManager::LeaveProfile() {
    m_profileSlot = kNoSlot;
    PersistantData::ClearSaveRoot();
}

void CLoadSaveManager::WriteBanner() {
    const std::span bytes(reinterpret_cast<const uint8_t*>(&m_banner), sizeof m_banner);
    FlashFile::Write(sc_bannerFileName, bytes, FlashFile::Any, [this](const FlashFile::Result& file) {
        const bool opened = file.open == NAND_RESULT_OK, written = file.moved == sizeof m_banner;
        const bool closed = file.close == NAND_RESULT_OK;
        RWS_ASSERT(!file.notMade, "Create Banner Failed");
        RWS_ASSERT(opened || file.notMade, "Open Banner Failed");
        RWS_ASSERT(!opened || written, "Write Banner Failed");
        RWS_ASSERT(!written || closed, "Close Banner Failed");
        WriteStatus(opened ? sOk : sErrGeneric);  // the profile is written, and the options must not be lost
    });
}

void CLoadSaveManager::WriteStatus(Status result) {
    m_saveStatus.mLastTimeUsed = Settings::Options::GetCurrentSystemTime();
    uint8_t bytes[SaveStatus::kSize];
    m_saveStatus.Write(bytes);
    FlashFile::Write(sc_saveStatusFileName, bytes, FlashFile::Any, [=, this](const FlashFile::Result& file) {
        if (file.close == NAND_RESULT_OK) m_writtenStatus = m_saveStatus;
        End(file.close == NAND_RESULT_OK ? result : sErrGeneric);
    });
}

// --- Ticks and messages. ---

void CLoadSaveManager::Update(float frameTick) {
    StoreLoadData();
    m_autoSaveTimer = std::max(m_autoSaveTimer - frameTick, 0.f);
    // A callback may begin the next request, which has a callback of its own.
    for (const auto& [callback, status] : std::exchange(m_results, {})) callback(status);

    if (m_saveRequest == sveFull || m_autoSaveTimer <= 0) BeginRequestedSave();
}

void CLoadSaveManager::BeginRequestedSave() {
    if (m_busy || m_saveRequest == sveNone) return;
    const bool full = m_saveRequest == sveFull;
    if (SaveGameAsync(!full) == sErrSaveDisabled) {
        // A game without a profile keeps over the next change of level what one with a profile would.
        RWS::SendMsg(MsgSaveGameData);
        if (full) PersistantData::CEntry::CommitGroup(PersistantData::ESDG_Full);
        PersistantData::CEntry::CommitGroup(PersistantData::ESDG_Auto);
    }
    m_saveRequest = sveNone;  // whatever came of it: zones wait for open requests
    m_autoSaveTimer = kAutoSaveDelay;
}

void CLoadSaveManager::RunningTick(const RWS::MainLoop::sUpdateData& frame) {
    Update(frame.FrameTick);
    // A sum of small steps in a float would be minutes off after some hours.
    const float shown = CSettingsManager::GetValue(Settings::realTotalGameTime);
    if (shown != static_cast<float>(m_playTime)) m_playTime = shown;  // somebody has set it
    m_playTime += frame.FrameTick;
    CSettingsManager::SetValue(Settings::realTotalGameTime, static_cast<float>(m_playTime));
}

void CLoadSaveManager::PausedTick(const RWS::MainLoop::sUpdateData& frame) {
    if constexpr (kDeveloper) RunDebugEntries(*this);
    Update(frame.FrameTick);
}

void CLoadSaveManager::RequestAutoSave() {
    if (m_saveRequest != sveFull) m_saveRequest = sveAuto;
}

void CLoadSaveManager::ForceAutoSave() {
    m_autoSaveTimer = 0;
    RequestAutoSave();
}

void CLoadSaveManager::RequestFullSave() {
    m_autoSaveTimer = 0;
    m_saveRequest = sveFull;
    ProgressTracking::CGameStatTracker::GetInstance()->SaveToPersistantData();
}

}  // namespace LoadSave
