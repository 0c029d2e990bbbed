/*
 * Shows the save slots as tickets, and loads, deletes or hands on the one picked. Button events
 * arrive in ProcessButtonMessage; the slot they name becomes the screen manager's active profile
 * number, which the later steps read back. Loading and deleting are asynchronous: a request that
 * isn't pending has its finish function called by hand, so both ways end alike. The end of a
 * deletion only sets a flag, and the next Update rebuilds the list.
 */
#include "game/UI/Screens/Start/ProfileScreen.h"

#include <string>
#include <string_view>
#include <utility>

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/ProgressTracking/CGameStatTracker.h"
#include "game/System/Core/Debug.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/UIScreenManager.h"
#include "platform/console/os.h"
#include "platform/console/vi.h"

using LoadSave::CLoadSaveManager;

// Names of elements in the XAML file, with the slot number as index. The tickets take the focus,
// the bins are also shown and hidden.
static constexpr const char* kTickets[LoadSave::kNumSlots] = {"New_Profile0", "New_Profile1", "New_Profile2"};
static constexpr const char* kBins[LoadSave::kNumSlots] = {"Delete0", "Delete1", "Delete2"};

ProfileScreen::ProfileScreen()
    : WiiUIScreen("profilescreen", "UI_ProfileSelect.xaml", EScreen_ProfileSelect, EScreen_Start, true) {}

// A deletion may end after the screen is gone; with the pointer cleared, its callback finds no
// screen to touch.
ProfileScreen::~ProfileScreen() { spPendingProfileScreen = nullptr; }

void ProfileScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    mbMemoryPopupActive = false;
    Initialise();
    if (!CLoadSaveManager::Exists()) return;
    // As an unsigned number even a negative slot stays inside the table: -1 becomes 4294967295,
    // and the remainder by 3 is 0, the first ticket.
    const auto last = static_cast<unsigned>(CLoadSaveManager::GetInstance()->GetSaveStatus().mLastSlotUsed);
    GiveFocus(kTickets[last % LoadSave::kNumSlots]);
}

// Brings flags, names, bins and badges in line with the save manager. It runs before each showing
// and again after a deletion, and works without a save manager too: every slot then counts as new.
void ProfileScreen::Initialise() {
    mbLoading = mbWaitingForRefresh = m_asksToDelete = false;
    SetElementVisible("PopUp", false);
    SetQuestion(nullptr);
    const CLoadSaveManager* saves = CLoadSaveManager::Exists() ? CLoadSaveManager::GetInstance() : nullptr;
    for (unsigned slot = 0; slot < LoadSave::kNumSlots; ++slot) {
        const bool valid = saves && saves->GetSlotStatus(slot) == LoadSave::slotValid;
        const char16_t* name = valid ? saves->GetSlotData(slot).profileName : Locale::FindString("UIProfileNew");
        char16_t* kept = UIScreenManager::GetProfileName(slot);
        // copy() writes no terminator but returns the number of characters written, which is where
        // the zero goes: a name of 5 fills 0 to 4 and ends at 5. A longer name is cut at
        // kProfileNameLength, so the buffer needs room for one more.
        kept[std::u16string_view(name).copy(kept, UIScreenManager::kProfileNameLength)] = 0;
        UIScreenManager::GetInstance()->SetValidProfile(slot, valid);

        const std::string number = std::to_string(slot);
        SetText(("ProfileName" + number).c_str(), name);
        SetElementVisible(kBins[slot], valid && saves->CanSave());
        SetElementVisible(("Badge" + number).c_str(), valid);
    }
}

void ProfileScreen::OnActivate(int padId) {
    ProgressTracking::CGameStatTracker::GetInstance()->Reset();
    WiiUIScreen::OnActivate(padId);
}

void ProfileScreen::SetPopScreenID(EScreen cameFrom) {
    // Going back to no screen, with no level there, would be a black picture for good.
    if (cameFrom != EScreen_ProfileSelect && cameFrom != EScreen_ProfileEdit && cameFrom != EScreen_FrontEndDisabled) {
        // For the screens left out, the earlier target stays.
        mPopScreenID = cameFrom;
    }
}

void ProfileScreen::Update(float) {
    if (mbWaitingForRefresh) {
        Initialise();
        StartAnimation("Popup_out");
        GiveFocus(kTickets[UIScreenManager::GetInstance()->GetActiveProfileNumber()]);
    }
    // Taking the text's key out of the member opens the popup once, not in every frame.
    if (const char* textId = std::exchange(mMemoryPopUpStringID, nullptr)) {
        PlayMemoryPopup("Memory_Popup_IN");
        SetText("Text", Locale::FindString(textId));
        mbMemoryPopupActive = true;
        SetQuestion("Memory");
        GiveFocus("ContinueNoSave");
    }
}

void ProfileScreen::PlayMemoryPopup(const char* storyboard) {
    // The animation starts outside the assertion, so it plays even where assertions are compiled
    // out.
    [[maybe_unused]] const bool plays = StartAnimation(storyboard);
    RWS_ASSERT(plays, "Failed to find " << storyboard << " animation in " << GetXamlName());
}

void ProfileScreen::ProcessButtonMessage(const char* event) {
    // The memory popup comes first and takes every event while it is open. After it, a running
    // load or deletion swallows them all, so no second request can start.
    if (mbMemoryPopupActive) return AnswerMemoryPopup(event);
    if (mbLoading || spPendingProfileScreen) return;
    if (const int slot = UI::GetEventNumber(event, "UI_SelectProfile", LoadSave::kNumSlots); slot >= 0) {
        SelectProfile(slot);
    } else if (const int bin = UI::GetEventNumber(event, "UI_DeleteProfile", LoadSave::kNumSlots); bin >= 0) {
        AskToDelete(bin);
    } else if (UTILS::StringsEqual(event, "DeleteProfileConfirm")) {
        DeleteCurrentProfile();
    } else if (UTILS::StringsEqual(event, "DeleteProfileCancel")) {
        AnswerNo();
    }
}

bool ProfileScreen::AnswerNo() {
    // True only if the question was open. Once the deletion is confirmed the flag is down, and a
    // late no does nothing.
    if (!std::exchange(m_asksToDelete, false)) return false;
    StartAnimation("Popup_out");
    SetQuestion(nullptr);
    GiveFocus(kBins[UIScreenManager::GetInstance()->GetActiveProfileNumber()]);
    return true;
}

void ProfileScreen::SelectProfile(unsigned slot) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    screens.SetActiveProfileNumber(slot);
    if (CLoadSaveManager::Exists()) CLoadSaveManager::GetInstance()->SetSaveSlot(slot);
    AllowNavigation(false);
    // An empty slot has nothing to load, so it goes to the naming screen before mbLoading is set.
    if (!screens.GetValidProfile(slot)) return screens.TriggerNewScreen(EScreen_ProfileEdit);
    mbLoading = true;
    const LoadSave::Status status =
        CLoadSaveManager::GetInstance()->LoadGameAsync(UIScreenManager::LoadCurrentProfileFinished);
    if (status != LoadSave::sPending) UIScreenManager::LoadCurrentProfileFinished(status);
}

void ProfileScreen::AskToDelete(unsigned slot) {
    UIScreenManager& screens = *UIScreenManager::GetInstance();
    if (!screens.GetValidProfile(slot)) return;
    // DeleteCurrentProfile and AnswerNo take the slot from here, so it must be set before the
    // question is answered.
    screens.SetActiveProfileNumber(slot);
    SetText("Profilename", CLoadSaveManager::GetInstance()->GetSlotData(slot).profileName);
    m_asksToDelete = true;
    StartAnimation("Popup_in");
    SetQuestion("Delete");
    GiveFocus("PopUpNo");
}

void ProfileScreen::DeleteCurrentProfile() {
    m_asksToDelete = false;
    // Set before the request, because the callback finds the screen only through this pointer.
    spPendingProfileScreen = this;
    const LoadSave::Status status = CLoadSaveManager::GetInstance()->DeleteGameAsync(
        UIScreenManager::GetInstance()->GetActiveProfileNumber(), DeleteCurrentProfileFinished);
    RWS_ASSERT(status == LoadSave::sPending, "Delete game error");
    if (status != LoadSave::sPending) DeleteCurrentProfileFinished(status);
}

// Whatever came of it, the list will show.
void ProfileScreen::DeleteCurrentProfileFinished(LoadSave::Status) {
    // The exchange also ends the block on button events, and makes a second call harmless.
    if (ProfileScreen* screen = std::exchange(spPendingProfileScreen, nullptr)) screen->mbWaitingForRefresh = true;
}

void ProfileScreen::AnswerMemoryPopup(const char* event) {
    if (UTILS::StringsEqual(event, "ContinueNoSave")) {
        PlayMemoryPopup("Memory_Popup_OUT");
        mbMemoryPopupActive = false;
        UIScreenManager::GetInstance()->StartNewGame();
    } else if (UTILS::StringsEqual(event, "ReturnToData")) {
        VISetBlack(true);
        // The black setting takes effect only with a flush and the next retrace, so the picture is
        // dark before the game is left.
        VIFlush();
        VIWaitForRetrace();
        OSReturnToDataManager();
    }
}
