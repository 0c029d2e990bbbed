/*
 * Lets the player write a new profile's name, with the letter buttons on the screen or the host's
 * keyboard, and then creates its save. Both ways go through AddProfileLetter and
 * DeleteProfileLetter, which edit the active profile's name in place, in the buffer that
 * UIScreenManager hands out. The five letter buttons show a stretch of a character list that wraps
 * round. CreateProfile locks the screen before it saves, and while the lock holds, buttons and
 * keys are ignored.
 */
#include "game/UI/Screens/Start/ProfileEditScreen.h"

#include <string>

#include "game/LoadSave/CLoadSaveManager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/UIScreenManager.h"
#include "platform/host/host.h"

static constexpr int kNumLetters = 5;

ProfileEditScreen::ProfileEditScreen()
    : WiiUIScreen("profileedit", "UI_ProfileEdit.xaml", EScreen_ProfileEdit, EScreen_ProfileSelect, true,
                  "New_Profile0") {}

char16_t* ProfileEditScreen::GetName() {
    return UIScreenManager::GetProfileName(UIScreenManager::GetInstance()->GetActiveProfileNumber());
}

void ProfileEditScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    *GetName() = 0;
    ShowName();
    m_LetterOffset[0] = m_LetterOffset[1] = 0;
    SetProfileCharsList(eProfileChars_Lowercase);
}

void ProfileEditScreen::OnActivate(int padId) {
    WiiUIScreen::OnActivate(padId);
    host::setTyping(true);
}

void ProfileEditScreen::OnDeactivate(int) { host::setTyping(false); }

void ProfileEditScreen::Update(float) {
    // Taken in any case, so what is typed during the transition is dropped and doesn't turn up
    // later.
    const std::u16string typed = host::takeTyped();
    if (!UIScreenManager::GetInstance()->IsTransitionFinishedFor(EScreen_ProfileEdit)) return;
    host::setTyping(!IsHomeMenuOpen());
    for (const char16_t character : typed) Type(character);
}

// The first two characters of each text are a note for translators.
std::u16string_view ProfileEditScreen::GetCharsList(eProfileChars type) {
    // The symbols are listed twice, so the choice of capitals can stay in the index while symbols
    // are shown.
    constexpr const char* kKeys[] = {"UIProfileLowecaseChars", "UIProfileUppercaseChars", "UIProfileSymbolChars",
                                     "UIProfileSymbolChars"};
    const std::u16string_view text = Locale::FindString(kKeys[type]);
    // Must not be empty, as GetLetter and ScrollLetters divide by the length.
    return text.size() > 2 ? text.substr(2) : u"?";
}

void ProfileEditScreen::SetProfileCharsList(int type) {
    mCharsType = static_cast<eProfileChars>(type);
    // A step of 0 brings the offset into the new list's range and shows its letters: 30 in a list
    // of 26 becomes 4.
    ScrollLetters(0);
}

char16_t ProfileEditScreen::GetLetter(int index) {
    const std::u16string_view list = GetCharsList(mCharsType);
    // Runs on past the end: offset 24 and index 3 in a list of 26 give 27 % 26, the second
    // character.
    return list[static_cast<size_t>(LetterOffset() + index) % list.size()];
}

void ProfileEditScreen::ScrollLetters(int step) {
    const auto length = static_cast<int>(GetCharsList(mCharsType).size());
    // The added length keeps a step back from 0 in range: (0 - 1 + 26) % 26 is 25.
    LetterOffset() = (LetterOffset() + step + length) % length;
    for (int index = 0; index < kNumLetters; ++index) {
        const char16_t letter[] = {GetLetter(index), 0};
        SetText(("Letter" + std::to_string(index)).c_str(), letter);
    }
}

void ProfileEditScreen::ProcessButtonMessage(const char* event) {
    if (IsLocked()) return;
    const std::string_view text = event;
    if (text == "ArrowLeft") ScrollLetters(-1);
    if (text == "ArrowRight") ScrollLetters(1);
    if (text == "ProfileLetterCaps") SetProfileCharsList(mCharsType ^ eProfileChars_Uppercase);
    if (text == "ProfileLetterSymbols") SetProfileCharsList(mCharsType ^ eProfileChars_LowerSymbols);
    if (text == "ProfileLetterDelete") DeleteProfileLetter();
    if (text == "ProfileNameOK") CreateProfile();
    if (const int index = UI::GetEventNumber(event, "ButtonClicked", kNumLetters); index >= 0) {
        AddProfileLetter(GetLetter(index));
    }
}

// The letters of all languages: a keyboard has more than the row of the game's own one.
bool ProfileEditScreen::CanBeTyped(char16_t character) {
    if (character == u' ') return *GetName();
    const auto isIn = [character](std::u16string_view row) { return row.find(character) != std::u16string_view::npos; };
    return isIn(GetCharsList(eProfileChars_Lowercase)) || isIn(GetCharsList(eProfileChars_Uppercase)) ||
           isIn(GetCharsList(eProfileChars_LowerSymbols)) || isIn(Locale::FindString("name_accents"));
}

// Who writes goes on with Enter.
void ProfileEditScreen::Type(char16_t character) {
    if (IsLocked()) return;
    if (character == u'\b') {
        DeleteProfileLetter();
    } else if (CanBeTyped(character)) {
        AddProfileLetter(character);
    }
    GiveFocus(NonSpaceInName() ? "OKButton" : GetInitialFocus());
}

void ProfileEditScreen::AddProfileLetter(char16_t letter) {
    char16_t* name = GetName();
    const size_t length = Locale::StringLength(name);
    // A full name takes no more letters. The buffer needs room for one character beyond this
    // length, the closing zero.
    if (length >= UIScreenManager::kProfileNameLength) return;
    name[length] = letter;
    name[length + 1] = 0;
    ShowName();
}

void ProfileEditScreen::DeleteProfileLetter() {
    // An empty name is left alone, as it has no last letter and the index would fall outside the
    // buffer.
    if (char16_t* name = GetName(); *name) name[Locale::StringLength(name) - 1] = 0;
    ShowName();
}

void ProfileEditScreen::ShowName() {
    SetText("ProfileName", GetName());
    SetElementVisible("OKButton", NonSpaceInName());
}

bool ProfileEditScreen::NonSpaceInName() {
    return std::u16string_view(GetName()).find_first_not_of(u' ') != std::u16string_view::npos;
}

void ProfileEditScreen::CreateProfile() {
    if (!NonSpaceInName()) return;
    // Comes before the save starts, so that no button or key can change the name under it.
    Lock(1);
    AllowNavigation(false);
    // Stands when there is no save manager, so the profile is still finished below.
    LoadSave::Status status = LoadSave::sErrSaveDisabled;
    if (LoadSave::CLoadSaveManager::Exists()) {
        auto& saves = *LoadSave::CLoadSaveManager::GetInstance();
        saves.SetSaveSlot(UIScreenManager::GetInstance()->GetActiveProfileNumber());
        status = saves.CreateGameAsync(UIScreenManager::CreateCurrentProfileFinished);
    }
    // A pending save has been given the same function to call, so calling it here as well would
    // finish the profile twice.
    if (status != LoadSave::sPending) UIScreenManager::CreateCurrentProfileFinished(status);
}
