// The card that the map shows for a chosen place.
#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <utility>

#include "game/Objects/CrystalConsole/PuzzleTables.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/PersistantData/SaveGroups.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/PlayThen.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UICore/Utils.h"
#include "game/UI/XamlHud/HudWindow.h"

static constexpr int kFindsPerLevel = 8;  // eggs, and pieces of its jigsaw

static std::string ShownCountsKey(int level) { return "PrevAnimInfo" + std::to_string(level); }

// Saved counts are big-endian.
static uint32_t SwapShownCount(uint32_t count) {
    return std::endian::native == std::endian::big ? count : __builtin_bswap32(count);
}

static void EndCounting(RWS::WeakPtr<Audio::EventSource>& handle, uint32_t count, const char* praise) {
    Audio::EventSource* sound = handle.GetNativePointer();
    if (auto* windows = Plova::UIManager::GetInstance(); windows && sound) windows->StopSound(sound);
    handle = count == kFindsPerLevel ? UI::PlayMenuSound(praise) : nullptr;
}

static const ProgressTracking::LevelStats* GetFinds(int level) {
    const auto* stats =
        ProgressTracking::CGameStatTracker::GetInstance()->GetLevelStats(sLevelLookups[level].pLevelName);
    RWS_ASSERT(stats, "Failed to find level stats");
    return stats;
}

int CDiveziVaroze::GetEggCount(int level) {
    const auto* stats = IsTesting() ? nullptr : GetFinds(level);
    return IsTesting() ? kFindsPerLevel : stats ? stats->GetNumCollectedEggs() : 0;
}

int CDiveziVaroze::GetJigsawCount(int level) {
    const auto* stats = IsTesting() ? nullptr : GetFinds(level);
    return IsTesting() ? kFindsPerLevel : stats ? stats->GetNumCollectedJigsawPieces() : 0;
}

void CDiveziVaroze::StoryPopUpEnable(int level) {
    const bool won = level <= ProgressTracking::CGameStatTracker::GetInstance()->GetBestLevel();
    const std::string place = locationButtons[level];
    const int eggs = GetEggCount(level), pieces = GetJigsawCount(level);
    SetText("ui_levelname", Locale::FindString(GetLevelTitleUIStringID(static_cast<eStoryLevels>(level))));
    SetText("UIPlay", Locale::FindString(won ? "STR_Freeplay" : "STR_Play"));
    SetNumberText("Score", u"", GetScore(level, E_Story));
    SetPicture("StoryImage", "UI_MainMapLev_" + place);
    ShowPrize({"EggBase", "Eggs_Collected", "EggButton"}, "UI_Egg_" + place, eggs == kFindsPerLevel);
    ShowPrize({"Bonus_Character_Base", "bonus_character", "BonusCharacterButton"}, "UI_Bonus" + place,
              BonusCharacterAvail(level, E_Story));
    SetElementVisible("JigsawButton", pieces == kFindsPerLevel && HasScreen(EScreen_JigsawPuzzle));
    OpenPopUp(E_Story);
    ShowFinds(level, eggs, pieces);
}

void CDiveziVaroze::SetPicture(const char* element, const std::string& texture) {
    if (RwTexture* found = Plova::UIManager::FindImageTexture(texture.c_str())) {
        Plova::UIManager::GetInstance()->SetTexture(GetScreenName(), element, found);
    }
}

void CDiveziVaroze::ShowPrize(const sPrizeElements& elements, const std::string& texture, bool won) {
    SetPicture(elements.base, texture);
    SetElementVisible(elements.button, won && HasScreen(EScreen_TilePuzzle));
    if (!won) return;
    SetPicture(elements.picture, texture + "_off");
    if (RwTexture* lit = Plova::UIManager::FindImageTexture((texture + "_on").c_str())) {
        Plova::UIManager::GetInstance()->SetFocusTexture(GetScreenName(), elements.picture, lit);
    }
}

void CDiveziVaroze::OpenPopUp(E_LocationType type) {
    m_popUpType = type;
    const char* card = type == E_Story ? "StoryPopUp" : "TrialsPopup";
    SetElementVisible(card, true);
    SetQuestion(card);
    PlayPopUp("IN", true);
}

void CDiveziVaroze::ClosePopUp() {
    PlayPopUp("OUT", false);
    ZoomOut();
}

void CDiveziVaroze::HidePopUps() {
    SetElementVisible("StoryPopUp", false);
    SetElementVisible("TrialsPopup", false);
    mbPopUpVisible = mbPopUpAnimating = false;
}

// The card hangs on the side that the place leaves free.
void CDiveziVaroze::PlayPopUp(const char* way, bool visible) {
    bool iconIsLeft = false;
    RWS::SendMsg("CurrentIconLeftOfCamera", &iconIsLeft);
    const std::string storyboard = std::string(m_popUpType == E_Story ? "Story_Popup_" : "Trials_Popup_") + way +
                                   (IsWide() ? "_16x9" : "_4x3") + (iconIsLeft ? "_R" : "_L");
    AllowNavigation(false);
    mbPopUpVisible = visible;
    mbPopUpAnimating = true;
    UI::PlayThen<&CDiveziVaroze::PopUpAnimFinished>(this, GetScreenName(), storyboard.c_str());
}

void CDiveziVaroze::PopUpAnimFinished() {
    mbPopUpAnimating = false;
    AllowNavigation(true);
    if (mbPopUpVisible) return GiveFocus(m_popUpType == E_Story ? "PlayButton" : "PlayButton_Copy");
    HidePopUps();
    SetQuestion(nullptr);
    AllowAllButtonsToUpdateState();
    FocusPlace({m_popUpType == E_Story ? int{GetLastStoryLevelPlayed()} : int{sLastTTLevelPLayed}, m_popUpType});
}

void CDiveziVaroze::SetCountText(const char* element, int count, int all) {
    UIComponents::HudWindow(GetScreenName())
        .SetText(element, (std::to_string(count) + "/" + std::to_string(all)).c_str());
}

void CDiveziVaroze::SetNumberText(const char* element, const char16_t* before, int number) {
    char digits[16] = "";
    UI::Utils::AddCommas(std::to_string(number).c_str(), digits, sizeof digits);
    SetText(element, (before + std::u16string(digits, digits + std::strlen(digits))).c_str());
}

// A count is counted up once; from then on it is simply there.
void CDiveziVaroze::ShowFinds(int level, int eggs, int pieces) {
    const UIComponents::HudWindow window(GetScreenName());
    // The storyboard, if it has to be played.
    const auto show = [&](const std::string& kind, int found, uint32_t& shown) -> std::string {
        const auto count = static_cast<uint32_t>(std::clamp(found, 0, kFindsPerLevel));
        const std::string storyboard = kind + "_" + std::to_string(count);
        SetCountText((kind + "Count").c_str(), static_cast<int>(count), kFindsPerLevel);
        if (shown < count) {
            shown = count;
            return storyboard;
        }
        StartAnimation(storyboard.c_str(), Plova::EAnimPlay_Forwards, false, 1, nullptr, nullptr, 1);
        return "";
    };
    if (const std::string storyboard = show("Egg", eggs, PickupAnimInfo[level].PrevEggCount); !storyboard.empty()) {
        mEggCountHandle = UI::PlayMenuSound("AFX_UI_map/AFX_UI_map_egg_count");
        window.PlayThen<&CDiveziVaroze::CountUpEggAnimCB>(this, storyboard.c_str());
    }
    if (const std::string storyboard = show("Jigsaw", pieces, PickupAnimInfo[level].PrevJigsawCount);
        !storyboard.empty()) {
        mJigsawCountHandle = UI::PlayMenuSound("AFX_UI_map/AFX_UI_map_jigsaw_count");
        window.PlayThen<&CDiveziVaroze::CountUpJigsawAnimCB>(this, storyboard.c_str());
    }
    SaveShownCounts();
}

void CDiveziVaroze::CountUpEggAnimCB() {
    const eStoryLevels level = GetLastStoryLevelPlayed();
    EndCounting(mEggCountHandle, level < kNumLocations ? PickupAnimInfo[level].PrevEggCount : 0,
                "AFX_UI_map/AFX_UI_map_egg_collected_all");
}

void CDiveziVaroze::CountUpJigsawAnimCB() {
    const eStoryLevels level = GetLastStoryLevelPlayed();
    EndCounting(mJigsawCountHandle, level < kNumLocations ? PickupAnimInfo[level].PrevJigsawCount : 0,
                "AFX_UI_map/AFX_UI_map_jigsaw_collected_all");
}

void CDiveziVaroze::LoadShownCounts() {
    for (int level = 0; level < kNumLocations; ++level) {
        uint32_t saved[2] = {};
        int size = sizeof saved;
        Settings::GetSaveDataValueCustom(kSavedIn, ShownCountsKey(level).c_str(), saved, size,
                                         PersistantData::ESDG_Full);
        PickupAnimInfo[level] = {SwapShownCount(saved[0]), SwapShownCount(saved[1])};
    }
}

void CDiveziVaroze::SaveShownCounts() const {
    for (int level = 0; level < kNumLocations; ++level) {
        const sPickupAnimInfo& shown = PickupAnimInfo[level];
        const uint32_t saved[] = {SwapShownCount(shown.PrevEggCount), SwapShownCount(shown.PrevJigsawCount)};
        Settings::SetSaveDataValueCustom(kSavedIn, ShownCountsKey(level).c_str(), saved, sizeof saved,
                                         PersistantData::ESDG_Full);
    }
    // Or the next level, which begins with what was committed, takes them back.
    PersistantData::CEntry* root = PersistantData::GetSaveRoot(PersistantData::ESDG_Full);
    if (root) root->FindContainer(kSavedIn, true)->CommitRecursive();
}
