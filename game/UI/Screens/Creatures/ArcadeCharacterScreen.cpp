/*
 * Runs the choice of heroes from the opening of the window to the start of the trial. Button
 * events reach ProcessButtonMessage, which records a pick, while Update polls the accept presses
 * and lets Accept carry each player's state from picked to confirmed. ShowSelections redraws
 * portraits and buttons from mSelectedCharacter, so it has to follow every change of that array.
 * PreActivate resets the whole state through Initialise, because the screen object is used again
 * for later visits. When all who play have confirmed, StartTrial hands both heroes to the map
 * screen.
 */
#include "game/UI/Screens/Creatures/ArcadeCharacterScreen.h"

#include <algorithm>
#include <utility>

#include "game/Controllers/MesquoCodeManager.h"
#include "game/Objects/Characters/Players.h"
#include "game/System/Core/Debug.h"
#include "game/UI/Plova/Controls/Image.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UIScreenManager.h"
#include "game/misc/StringHash.h"

static constexpr uint32_t kSecondPad = 1;
static constexpr char kJoinGrid[] = "Player2JoinGrid";
// Indexed by player; the names are those of elements in the window.
static constexpr struct {
    const char *confirmGrid, *portrait;
} kPlayers[] = {{"Player1ConfirmGrid", "Player13d"}, {"Player2ConfirmGrid", "Player23d"}};

// As ECharacters.
static constexpr struct {
    // The row is the hero: ProcessButtonMessage turns the index of a matching event straight into
    // an ECharacters, so "Sea" in row 2 gives EC_TOS.
    const char *event, *stream;
} kHeroes[EC_NumCharacters] = {{"Earth", "UICharacter.TOE"},
                               {"Air", "UICharacter.TOA"},
                               {"Sea", "UICharacter.TOS"},
                               {"Forest", "UICharacter.TOF"},
                               {"Pyrovar", "UICharacter.Pyrovar"}};

// The second player has buttons of his own, or nobody would know whose focus is whose.
static constexpr const char* scButtonNames[EC_NumCharacterButtons] = {
    "ThrennOfEarth", "ThrennOfAir",  "ThrennOfSea",     "ThrennOfForest", "ThrennOfEarth1",
    "ThrennOfAir1",  "ThrennOfSea1", "ThrennOfForest1", "Pyrovar"};

static bool IsFifthHeroFound() {
    using InputDevices::MesquoCodeManager;
    return MesquoCodeManager::Exists() && MesquoCodeManager::GetInstance()->GetCheatEntered();
}

ArcadeCharacterScreen::ArcadeCharacterScreen()
    : WiiUIScreen("charselect", "UI_CharacterSelect2.xaml", EScreen_CharSelect, EScreen_Main, true) {}

const char* ArcadeCharacterScreen::GetEnterAnim() { return IsFifthHeroFound() ? "Enter_MESQUO" : "Enter"; }
const char* ArcadeCharacterScreen::GetExitAnim() { return IsFifthHeroFound() ? "Exit_MESQUO" : "Exit"; }

void ArcadeCharacterScreen::OnPop() {
    WiiUIScreen::OnPop();
    // Keeps Update from starting a trial while the screen is on its way out.
    mPopping = true;
}

void ArcadeCharacterScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    Initialise();
}

// Also when the change that brought the window was broken off.
void ArcadeCharacterScreen::UnloadXamlWindow() {
    for (CUI3DObj& portrait : m3DCharacters) portrait.Cleanup();
    WiiUIScreen::UnloadXamlWindow();
}

void ArcadeCharacterScreen::Initialise() {
    // A remote counts as absent until a message reports it, even if it was there on the last
    // visit.
    mGoneToLevel = mPopping = mbPad2Active = mbPad2Connected = false;
    for (int hero = 0; hero < EC_NumCharacters; ++hero) m3DCharacters[hero].Initialise(kHeroes[hero].stream);
    for (int player = 0; player < kNumPlayers; ++player) {
        mSelectedCharacter[player] = EC_Invalid;
        mCharSelectionState[player] = eChoosing;
        m_presses[player] = {};
        m_accepted[player] = false;
    }
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    for (int button = 0; button < EC_NumCharacterButtons; ++button) {
        auto& [scale, size] = mThumbAnimateStates[button];
        scale = 1;
        // The plain size is kept, and UpdateMouseOverButton multiplies it afresh each time, so
        // rounding or repeated swelling can't add up.
        windows.GetWidthHeight(GetScreenName(), scButtonNames[button], size.x, size.y);
    }
    windows.SetNavigationPadMask(GetScreenName(), 1);
    for (const char* panel : {"ContinuePopup", kPlayers[0].confirmGrid, kPlayers[1].confirmGrid}) {
        SetElementVisible(panel, false);
    }
    ShowSelections();
    SetAllowButtonFocus("Pyrovar", IsFifthHeroFound());
    Characters::DropPlayer2();
}

void ArcadeCharacterScreen::OnActivate(int) {
    // Lifts the block that StartTrial sets when the first player goes alone.
    Characters::SetBlockPlayer2Join(false);
    LinkMsg(InputDevices::PadConnectStatusEvent);
    GiveFocus(scButtonNames[0]);
}

void ArcadeCharacterScreen::OnDeactivate(int) {
    UnLinkMsg(InputDevices::PadConnectStatusEvent);
    Plova::UIManager::GetInstance()->SetNavigationPadMask(GetScreenName(), 1);
}

void ArcadeCharacterScreen::HandleEvents(RWS::CMsg& msg) {
    WiiUIScreen::HandleEvents(msg);
    if (!mbActive || !(msg == InputDevices::PadConnectStatusEvent) || !msg.pData) return;
    const auto& status = *static_cast<const InputDevices::sPadConnectStatus*>(msg.pData);
    // Only a change of the second remote matters. Its arrival is merely noted, since joining takes
    // an accept press, but its loss is acted on at once.
    if (status.port != kSecondPad || status.bConnected == mbPad2Connected) return;
    mbPad2Connected = status.bConnected;
    if (!mbPad2Connected) OnPad2Disconnect();
}

void ArcadeCharacterScreen::ReplaceElementTexture(const char* element, RwTexture* texture) {
    Plova::UIElement* found = Plova::UIManager::GetInstance()->FindElement(GetScreenName(), element);
    Plova::Image* image = found ? found->GetAsImage() : nullptr;
    if (!image) return;
    // Without a texture the image is made transparent, so no empty portrait shows.
    image->SetOpacity(texture ? 1 : 0);
    image->SetTexture(texture);
}

void ArcadeCharacterScreen::SetButtonOpacity(int button, float opacity) {
    Plova::UIElement* found = Plova::UIManager::GetInstance()->FindElement(GetScreenName(), scButtonNames[button]);
    if (found) found->SetOpacity(opacity);
}

void ArcadeCharacterScreen::SetAllButtonsOpaque() {
    // Hides the portraits as well, which gives ShowSelections a clean start.
    for (CUI3DObj& portrait : m3DCharacters) portrait.SetVisible(false);
    for (int button = 0; button < EC_NumCharacterButtons; ++button) SetButtonOpacity(button, 1);
}

// Who is taken is pale on the other player's side.
void ArcadeCharacterScreen::ShowSelections() {
    constexpr float kTaken = 0.35f;
    SetAllButtonsOpaque();
    for (int player = 0; player < kNumPlayers; ++player) {
        const ECharacters hero = mSelectedCharacter[player];
        ReplaceElementTexture(kPlayers[player].portrait,
                              hero == EC_Invalid ? nullptr : m3DCharacters[hero].GetTexture());
        if (hero == EC_Invalid) continue;
        m3DCharacters[hero].SetVisible(true);
        // EC_PYROVAR is 4, which is also the distance between the two sets of buttons. If the
        // first player takes EC_TOS, 2 + 4 = 6 pales "ThrennOfSea1"; if the second takes it,
        // button 2 pales. Pyrovar has one button for both players and stays as it is.
        if (hero < EC_PYROVAR) SetButtonOpacity(hero + (player == 0 ? EC_PYROVAR : 0), kTaken);
    }
}

void ArcadeCharacterScreen::ProcessButtonMessage(const char* event) {
    const uint32_t player = Plova::UIManager::GetInstance()->GetLastPadPressed(GetScreenName());
    if (UTILS::StringsEqual(event, "Back")) mPopping = true;
    int choice = 0;
    while (choice < EC_NumCharacters && !UTILS::StringsEqual(event, kHeroes[choice].event)) ++choice;
    if (choice == EC_NumCharacters || player >= kNumPlayers || (player == kSecondPad && !mbPad2Active)) return;
    // Also true for the player's own hero. Pressing that one again leaves the state alone, and so
    // lets Accept confirm it.
    if (std::ranges::count(mSelectedCharacter, choice)) return;
    mSelectedCharacter[player] = static_cast<ECharacters>(choice);
    // Changing to another hero falls back to this state, even from eConfirmed, and has to be
    // confirmed again.
    mCharSelectionState[player] = ePicked;
    ShowSelections();
    SetElementVisible(kPlayers[player].confirmGrid, true);
}

void ArcadeCharacterScreen::Update(float) {
    for (int button = 0; button < EC_NumCharacterButtons; ++button) UpdateMouseOverButton(button);
    for (const int player : {1, 0}) {
        // Whom a press has picked is known one tick later.
        const bool accepts = m_presses[player].Read(player) & EButton_Accept;
        // Acts on the press of the tick before. A press that picks is read now, and the next tick
        // takes ePicked to eAcknowledged; a second press on the same hero leads to eConfirmed.
        if (std::exchange(m_accepted[player], accepts)) Accept(player);
    }
    const bool ready = mCharSelectionState[0] == eConfirmed && (!mbPad2Active || mCharSelectionState[1] == eConfirmed);
    // If there is no map screen, StartTrial leaves mGoneToLevel unset and is tried again in the
    // next tick.
    if (ready && !mGoneToLevel && !mPopping) StartTrial();
}

// The one that has the focus swells.
void ArcadeCharacterScreen::UpdateMouseOverButton(int button) {
    constexpr float kStep = 0.06f, kLargest = 1.1f;
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    const char* name = scButtonNames[button];
    const Plova::UIElement* found = windows.FindElement(GetScreenName(), name);
    if (!found) return;
    auto& [scale, size] = mThumbAnimateStates[button];
    const bool over = found->AcceptsFocus() && windows.IsMouseOver(GetScreenName(), name);
    // Counted in ticks, not seconds: from 1 the scale goes to 1.06 and then, cut from 1.12, to
    // 1.1. On the way back it passes 1.04 and stops at 1.
    scale = std::clamp(scale + (over ? kStep : -kStep), 1.0f, kLargest);
    windows.SetZIndex(GetScreenName(), name, over);
    windows.SetWidthHeight(GetScreenName(), name, size.x * scale, size.y * scale);
}

void ArcadeCharacterScreen::Accept(int player) {
    if (player == kSecondPad && !mbPad2Connected) return;
    // The press that joins does nothing more, since the state is still eChoosing and passes both
    // tests below unchanged.
    if (player == kSecondPad && !mbPad2Active) OnPad2Connect();
    eSelection& state = mCharSelectionState[player];
    // Must look at the state before it is raised, or the first press would already hide the grid.
    if (state == eAcknowledged) SetElementVisible(kPlayers[player].confirmGrid, false);
    if (state == ePicked || state == eAcknowledged) state = static_cast<eSelection>(state + 1);
}

void ArcadeCharacterScreen::StartTrial() {
    CDiveziVaroze* map = UIScreenManager::GetInstance()->GetMainMapScreen();
    if (!map) return;
    // From here on CanPop refuses, and Update doesn't start the trial a second time.
    mGoneToLevel = true;
    RWS_ASSERT(mSelectedCharacter[0] != mSelectedCharacter[1], "both players are requesting the same character");
    RWS::SendMsg(mbPad2Active ? Characters::PlayerDropIn : Characters::PlayerDropOut, RWS::MsgWordFromInt(kSecondPad));
    Characters::SetBlockPlayer2Join(!mbPad2Active);
    // A second player who hasn't joined is passed as EC_Invalid.
    map->goToTheCurrentTTLevel(mSelectedCharacter[0], mSelectedCharacter[1]);
}

void ArcadeCharacterScreen::OnPad2Connect() {
    mbPad2Active = true;
    EnablePad2(true);
    RWS::SendMsg(Characters::PlayerDropIn, RWS::MsgWordFromInt(kSecondPad));
    SetElementVisible(kJoinGrid, false);
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    // One bit per pad: 1 | 1 << 1 = 3 lets both navigate.
    windows.SetNavigationPadMask(GetScreenName(), 1 | 1 << kSecondPad);
    // Index 4 is the first of the second player's own buttons, "ThrennOfEarth1", and not
    // Pyrovar's.
    windows.SetFocus(GetScreenName(), scButtonNames[EC_PYROVAR], kSecondPad);
}

void ArcadeCharacterScreen::OnPad2Disconnect() {
    mbPad2Active = false;
    EnablePad2(false);
    // Frees the hero for the first player. If that one has already confirmed, nobody is left to
    // wait for and the next Update starts the trial.
    mSelectedCharacter[kSecondPad] = EC_Invalid;
    mCharSelectionState[kSecondPad] = eChoosing;
    ShowSelections();
    SetElementVisible(kJoinGrid, true);
    SetElementVisible(kPlayers[kSecondPad].confirmGrid, false);
    Plova::UIManager::GetInstance()->SetNavigationPadMask(GetScreenName(), 1);
}
