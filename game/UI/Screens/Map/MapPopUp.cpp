// The card that the map shows for a chosen place.
#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <utility>

#include "game/PersistantData/SaveDataValue.h"
#include "game/ProgressTracking/CGameStatTracker.h"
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

void CDiveziVaroze::StoryPopUpEnable(int level) {
    const auto* tracker = ProgressTracking::CGameStatTracker::GetInstance();
    const auto* stats = GetLevelStats(level);
    SetText("ui_levelname", Locale::FindString(GetLevelTitleUIStringID(static_cast<eStoryLevels>(level))));
    SetText("UIPlay", Locale::FindString(tracker && level <= tracker->GetBestLevel() ? "STR_Freeplay" : "STR_Play"));
    SetNumberText("Score", u"", stats ? stats->GetTopScore() : 0);
    const std::string picture = std::string("UI_MainMapLev_") + locationButtons[level];
    if (RwTexture* texture = Plova::UIManager::FindImageTexture(picture.c_str())) {
        Plova::UIManager::GetInstance()->SetTexture(GetScreenName(), "StoryImage", texture);
    }
    SetElementVisible("StoryPopUp", true);
    EnableFocusAllButtons(false);
    PlayPopUp("IN", true);
    ShowFinds(level, stats ? stats->GetNumCollectedEggs() : 0, stats ? stats->GetNumCollectedJigsawPieces() : 0);
}

void CDiveziVaroze::StoryPopUpDisable() { PlayPopUp("OUT", false); }

// The card hangs on the side that the place leaves free.
void CDiveziVaroze::PlayPopUp(const char* way, bool visible) {
    bool iconIsLeft = false;
    RWS::SendMsg("CurrentIconLeftOfCamera", &iconIsLeft);
    const std::string storyboard =
        std::string("Story_Popup_") + way + (IsWide() ? "_16x9" : "_4x3") + (iconIsLeft ? "_R" : "_L");
    EnableFocusStoryPopUpButtons(false);
    mbPopUpVisible = visible;
    mbPopUpAnimating = true;
    UI::PlayThen<&CDiveziVaroze::StoryPopUpAnimFinished>(this, GetScreenName(), storyboard.c_str());
}

void CDiveziVaroze::StoryPopUpAnimFinished() {
    mbPopUpAnimating = false;
    if (mbPopUpVisible) {
        EnableFocusStoryPopUpButtons(true);
        return GiveFocus("PlayButton");
    }
    SetElementVisible("StoryPopUp", false);
    EnableFocusAllButtons(true);
    AllowAllButtonsToUpdateState();
    FocusPlace(GetLastStoryLevelPlayed());
}

void CDiveziVaroze::EnableFocusStoryPopUpButtons(bool allow) {
    constexpr const char* kButtons[] = {"PlayButton", "BackButton"};
    SetAllowButtonFocus(kButtons, allow);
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
        const std::string number = std::to_string(count), storyboard = kind + "_" + number;
        window.SetText((kind + "Count").c_str(), (number + "/" + std::to_string(kFindsPerLevel)).c_str());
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
}
