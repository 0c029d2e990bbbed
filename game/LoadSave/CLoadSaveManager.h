// The one owner of the saved files: three profile slots, the status file with the options, and the banner.
//
// A request answers at once. After sPending the callback hears the result, later, from a logic tick; other answers mean
// that nothing was begun. One request runs at a time. Files are written in the background; the persistent data is only
// touched within a request or a tick.
//
// A run saves only into the slot whose profile it loaded or created, so that no other profile is ever overwritten by
// this one's state. A slot whose file is there but can't be read counts as corrupt, and no new game takes it.
//
// Nor does it save while another copy of the game runs on the same folder.
//
// What a save couldn't write is kept until one succeeds, whichever profile is played meanwhile: whoever goes on with
// that profile goes on from there.
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "game/LoadSave/FlashFile.h"
#include "game/LoadSave/LoadSave.h"
#include "game/LoadSave/SaveStatus.h"
#include "game/LoadSave/SlotImage.h"
#include "game/QuorveFrameWork/Entities/CHearingEntity.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace LoadSave {

class CLoadSaveManager : public RWS::Entity<CLoadSaveManager, RWS::CHearingEntity> {
public:
    using Callback = std::function<void(Status)>;

    CLoadSaveManager();
    ~CLoadSaveManager() override;

    static bool Exists() { return ms_instance != nullptr; }
    static CLoadSaveManager* GetInstance();  // null, and reported, without one

    void PostCreate(const RWS::CAttributePacket* packet) override;

    bool CanSave() const { return m_canSave; }
    // Whether what is found now will be kept, for all that is known.
    bool IsKeeping() const { return m_canSave && m_profileSlot != kNoSlot && m_unsaved[m_profileSlot].empty(); }
    // The text's key of what the player should know, or null. While a request runs there may be more to come.
    const char* GetNotice() const { return m_busy ? nullptr : m_notice; }
    const char* TakeNotice() { return std::exchange(m_notice, nullptr); }
    bool IsBusy() const { return m_busy; }
    bool PendingSaveRequest() const { return m_saveRequest != sveNone; }

    void SetSaveSlot(unsigned slot);  // that requests without a slot mean
    SlotStatus GetSlotStatus(unsigned slot) const;
    const SlotInfo& GetSlotData(unsigned slot) const;
    SaveStatus& GetSaveStatus() { return m_saveStatus; }

    Status RefreshSlotDataAsync(Callback callback = nullptr);
    Status RefreshSaveStatusAsync();  // the options alone
    Status LoadGameAsync(Callback callback);
    Status LoadGameAsync(unsigned slot, Callback callback);
    // Begins a new game in the slot; the profile's name comes from the front end.
    Status CreateGameAsync(Callback callback);
    Status SaveGameAsync(bool autoOnly, Callback callback = nullptr);
    Status SaveGameAsync(bool autoOnly, unsigned slot, Callback callback = nullptr);
    Status DeleteGameAsync(unsigned slot, Callback callback);
    Status SaveOptionsAsync();  // alone, if there are any that no save has written
    // Whatever saves couldn't write, for whoever leaves a profile or the game. The player hears if it fails again.
    Status SaveAgain();
    bool HasUnsaved() const;
    // For whoever begins anew without a profile: nothing is saved until one is loaded or created.
    void LeaveProfile();
    // For the end of the program, when there may be no more ticks: does now what waits for one.
    void StoreLoadData();
    void BeginRequestedSave();

private:
    enum SaveRequest { sveNone, sveFull, sveAuto };
    static constexpr int kNoSlot = -1;

    void Begin(Callback callback, bool banHomeMenu = true);
    void End(Status status);

    // Each leads to the next, or to the end.
    void ListSlot(unsigned slot, Status result);
    void ReadStatus(Status result);
    void CreateSlots(unsigned slot, unsigned chosen);
    void WriteSlot(unsigned slot);
    void WriteDeletedSlot(unsigned slot, std::span<const uint8_t> old);
    void WriteBanner();
    void WriteStatus(Status result);
    void WriteUnsaved(unsigned slot);

    bool GenerateSaveData(bool newProfile, bool autoOnly);
    void MarkSlot(unsigned slot, bool corrupt, bool unreadable = false);
    void NoteSave(unsigned slot, bool succeeded, std::span<const uint8_t> bytes);

    void Update(float frameTick);
    void RunningTick(const RWS::MainLoop::sUpdateData& frame);
    void PausedTick(const RWS::MainLoop::sUpdateData& frame);
    void RequestAutoSave();
    void ForceAutoSave();
    void RequestFullSave();

    friend Entity;
    static const RWS::AttributeTable<CLoadSaveManager> kAttributes;
    static CLoadSaveManager* ms_instance;

    const bool m_canSave;
    const char* m_notice;
    bool m_busy = false;
    Callback m_callback;                                 // of the running request
    std::vector<std::pair<Callback, Status>> m_results;  // to be told in the next tick

    SaveRequest m_saveRequest = sveNone;
    float m_autoSaveTimer = 0;  // seconds until the next auto-save may begin
    double m_playTime = 0;      // the total game time, of which the settings hold a rounded copy

    SlotInfo m_slotInfo[kNumSlots];
    bool m_slotCorrupt[kNumSlots] = {};
    bool m_slotUnreadable[kNumSlots] = {};      // its file may hold a good profile
    std::vector<uint8_t> m_unsaved[kNumSlots];  // newer than the file: its last save has failed
    SaveStatus m_saveStatus, m_writtenStatus;

    int m_profileSlot = kNoSlot;  // whose profile is being played
    SlotImage m_image;            // of that slot
    int m_loadedSlot = kNoSlot;   // whose file waits to be put into the persistent data
    std::vector<uint8_t> m_loaded;
    NANDBanner m_banner;
};

}  // namespace LoadSave
