/*
 * Puts developers' entries into the debug menu and carries out what they choose. AddDebugEntries
 * hands the menu the variables kept here, so these have to live as long as the menu does. Choices
 * take two paths: an Action calls its function at once from within the menu, while the entries
 * that save, load, commit or revert only set a flag, which RunDebugEntries takes and clears later.
 * The two selectors hold a choice in between: the level goes to the statistics overlay, the file
 * to the debug load.
 */
#include "game/LoadSave/DebugEntries.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/UICore/MessageBox.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "platform/console/nand.h"

namespace LoadSave {

namespace {

namespace DebugMenu = RWS::DebugMenu;

// Answers "" when no level is active, because the result goes straight into "%s" and into the
// lookup of statistics, neither of which should get null. The zone manager itself must exist.
const char* GetActiveLevelName() {
    const char* name = CZoneManager::GetInstance()->GetActiveLevelName();
    return name ? name : "";
}

// Steps through the story levels, then the trials. The default is the level that is being played.
class LevelSelector : public DebugMenu::CCustomItem {
public:
    const char* GetLevel() const {
        if (m_level < 0) return GetActiveLevelName();
        // Trials follow the story levels in one numbering, so m_level == eStory_Num is trial 0.
        return m_level < eStory_Num
                   ? GetLevelName(static_cast<eStoryLevels>(m_level))
                   : GetDiveziVarozEtartingZoneName(static_cast<eDiveziVarozeLevels>(m_level - eStory_Num));
    }
    void TextFunc(char* text, int size) override {
        std::snprintf(text, size, "%s", m_level < 0 ? "Default" : GetLevel());
    }
    // Wraps around in both directions. The 1 moves the range from -1 up to 0 for the remainder and
    // is taken off again; kChoices keeps the sum from going negative. From -1, a step of -1 gives
    // (0 - 1 + kChoices) % kChoices - 1 = kChoices - 2, the last trial, and a step of 1 from there
    // leads back to -1.
    void EditFunc(int step) override { m_level = (m_level + 1 + step + kChoices) % kChoices - 1; }

private:
    // The extra choice is the default, -1.
    static constexpr int kChoices = 1 + eStory_Num + eTT_Num;
    int m_level = -1;
};

// Which file "Invoke Debug Load" takes: the first slot's, or one that a developer has put into the folder "Debug".
class FileSelector : public DebugMenu::CCustomItem {
public:
    unsigned GetSlot() const { return m_slot; }
    // Slot 0 shows the fixed text and ignores the number; 12 shows as "Dbg000012".
    void TextFunc(char* text, int size) override { std::snprintf(text, size, m_slot ? "Dbg%.6u" : "Save000", m_slot); }
    // Lists the folder anew at each step, so files added while the game runs turn up. With the
    // slots {0, 7}, a step of -1 from 0 gives (0 - 1 + 2) % 2 = 1, thus 7. If the chosen file has
    // gone meanwhile, the search ends at slots.size(), which the remainder treats like position 0.
    void EditFunc(int step) override {
        std::vector<unsigned> slots{0};
        for (const std::string& name : NANDListFolder("Debug")) {
            unsigned slot = 0;
            // Numbers below kNumSlots belong to the profile slots and are left out; 0 is in the
            // list from the start, so the list is never empty and the remainder below never
            // divides by zero.
            if (std::sscanf(name.c_str(), "Dbg%6u", &slot) == 1 && slot >= kNumSlots) slots.push_back(slot);
        }
        const auto current = std::ranges::find(slots, m_slot) - slots.begin();
        m_slot = slots[(current + step + slots.size()) % slots.size()];
    }

private:
    unsigned m_slot = 0;
};

// Something that is done when its entry is chosen.
struct Action : DebugMenu::CCustomItem {
    explicit Action(void (*function)()) : act(function) {}
    void EditFunc(int) override { act(); }
    void (*act)();
};

void PrintPersistentData() {
    if (const auto* root = PersistantData::GetRoot()) root->DumpToTTY();
}

// Without a root nothing is written and no message appears.
void WritePersistentData() {
    const auto* root = PersistantData::GetRoot();
    if (!root) return;
    const bool written = root->DumpToFile("PersistantData.txt");
    MessageBox::Create(written ? u"PersistantData.txt is written" : u"PersistantData.txt can't be written", u"OK");
}

Action s_print{PrintPersistentData}, s_write{WritePersistentData};
LevelSelector s_displayedProfile;
FileSelector s_loadedFile;
bool s_showProgress = false, s_showGamestats = false;
bool s_create = false, s_save = false, s_load = false, s_commit = false, s_revert = false;

void DrawProgress() {
    DebugMenu::OverlayText("Last story level played: %s", GetLastStoryLevelPlayedName());
    DebugMenu::OverlayText("Current level: %s", GetActiveLevelName());
}

void DrawGamestats() {
    const auto* stats = ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats(s_displayedProfile.GetLevel());
    // A level without statistics still gets a line, so that the overlay doesn't seem to be
    // switched off.
    if (!stats) return DebugMenu::OverlayText("<Empty>");
    DebugMenu::OverlayText("%s%s", stats->GetName(), stats->GetLevelFinished() ? ", finished" : "");
    DebugMenu::OverlayText("Score %d, best %d, zone %d, %d s", stats->GetScore(), stats->GetTopScore(),
                           stats->GetBestZone(), stats->GetSurvivalTime());
    DebugMenu::OverlayText("Eggs %d, golden %d, jigsaw pieces %d, crystals %d", stats->GetNumCollectedEggs(),
                           stats->GetNumCollectedGoldenEggs(), stats->GetNumCollectedJigsawPieces(),
                           stats->GetNumCrystals());
    DebugMenu::OverlayText("Kills %d, health %d, hit count %.2f", stats->GetNumKills(), stats->GetHealth(),
                           stats->GetHitCountMeter());
}

}  // namespace

void AddDebugEntries() {
    DebugMenu::CEntry* profile = DebugMenu::Add("Profile");
    DebugMenu::Add("Show Progress", s_showProgress, profile);
    DebugMenu::Add("Displayed Profile", &s_displayedProfile, profile);
    DebugMenu::Add("Show Gamestats", s_showGamestats, profile);
    DebugMenu::AddOverlay(DrawProgress, s_showProgress);
    DebugMenu::AddOverlay(DrawGamestats, s_showGamestats);

    DebugMenu::CEntry* loadSave = DebugMenu::Add("LoadSave");
    DebugMenu::Add("Create Debug Save", s_create, loadSave);
    DebugMenu::Add("Invoke Debug Save", s_save, loadSave);
    DebugMenu::Add("Invoke Debug Load", s_load, loadSave);
    DebugMenu::Add("Loaded File", &s_loadedFile, loadSave);
    DebugMenu::Add("Commit Persistant Data", s_commit, loadSave);
    DebugMenu::Add("Revert Persistant Data", s_revert, loadSave);

    DebugMenu::CEntry* system = DebugMenu::Add("System");
    DebugMenu::Add("Print Persistent Data", &s_print, system);
    DebugMenu::Add("Write Persistent Data", &s_write, system);
}

// Each flag is cleared as it is read, so one choice acts once. The requests' answers are dropped
// and no callback is given: a request that is refused, for instance because another one is
// running, isn't tried again in the next tick.
void RunDebugEntries(CLoadSaveManager& saves) {
    if (std::exchange(s_create, false)) saves.CreateGameAsync(nullptr);
    // Goes by message instead of calling the manager's save directly, unlike creating and loading.
    if (std::exchange(s_save, false)) RWS::SendMsg(FullSaveGame);
    if (std::exchange(s_load, false)) saves.LoadGameAsync(s_loadedFile.GetSlot(), nullptr);
    if (std::exchange(s_commit, false)) PersistantData::CEntry::CommitAll();
    if (std::exchange(s_revert, false)) {
        PersistantData::CEntry::RevertAll();
        // Comes after the revert, so that the HUD starts again from the reverted data. There may
        // be no HUD at this moment.
        if (auto* display = UIComponents::CUIHud::GetInstance()) display->Reset();
    }
}

}  // namespace LoadSave
