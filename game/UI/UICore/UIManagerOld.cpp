/*
 * Runs the older menus from a register of controls, a queue of pad commands and one active screen.
 * A tick takes at most one command from the queue and gives it to the focused child of that
 * screen; with no UI active, only start counts, and it may open the pause screen. Screens come on
 * by mode and go off through DeactivateUI, at once or after a fade whose end the tick notices.
 * Controls are held as plain pointers, so each has to be forgotten here when it is destroyed.
 */
#include "game/UI/UICore/UIManagerOld.h"

#include <algorithm>
#include <utility>

#include "game/FMV/FMV.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Settings/Options.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/FadeFX/CFadeManager.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/UICore/UIControl.h"
#include "game/UI/UICore/Utils.h"
#include "game/misc/StringHash.h"

namespace UI {

static void EndSlowMotion() {
    constexpr float kSeconds = 0.01f;
    RWS::MainLoop::Logic::SetTargetTimeModifier(1, kSeconds);
}

static void ShowZone(bool show) {
    CZoneManager::GetInstance()->SetRenderZone(show);
    RWS::MainLoop::System::SetSystemState(RWS::MainLoop::System::UserInterface, !show);
}

UIManager::UIManager() {
    ReplaceLinkedMsg(m_cutsceneStart, "IGCStart", "IGCInfo*");
    ReplaceLinkedMsg(m_cutsceneEnd, "IGCEnd", "IGCInfo*");
}

UIManager* UIManager::GetInstance() {
    RWS_ASSERT(false, "DOOOOOMED");
    return nullptr;
}

void UIManager::HandleEvents(RWS::CMsg& msg) {
    // Dealt with before the cast below, because these two messages carry cutscene data and not the
    // frame's.
    if (msg == m_cutsceneStart || msg == m_cutsceneEnd) {
        m_bInCutscene = msg == m_cutsceneStart;
        return;
    }
    const auto* frame = static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData);
    if (!frame) return;
    if (msg == RWS::iMsgRunningTick || msg == RWS::iMsgPausedTick) Tick(*frame);
    if (msg == RWS::iMsgRenderPrepared) RenderUI(frame->Camera);
    if (msg == RWS::iMsgRenderScene && m_pActiveScreen) m_pActiveScreen->RenderScene(frame->Camera);
}

bool UIManager::AddControlToRegister(UIControl* control) {
    if (!control) {
        RWS_WARNING("An control invalid ptr has tried to add itself to the registered control list");
        return false;
    }
    // IDs are compared as hashes. A second control with the same one stays out of the list, so
    // lookups go on finding the first.
    const bool isNew =
        !std::ranges::count(m_RegisteredUIControlList, control->GetControlID(), &UIControl::GetControlID);
    RWS_ASSERT(isNew, "Duplicate control ID (" << control->GetControlIDName() << ") trying to register");
    if (isNew) m_RegisteredUIControlList.push_back(control);
    return isNew;
}

// Called from the control's destructor. Any further control pointer kept in this class has to be
// cleared here as well.
void UIManager::Forget(const UIControl* control) {
    std::erase(m_RegisteredUIControlList, control);
    std::ranges::replace(m_pDefaultModeScreen, control, nullptr);
    if (m_pControlWithFocus == control) m_pControlWithFocus = nullptr;
    if (m_pActiveScreen == control) m_pActiveScreen = nullptr;
}

UIControl* UIManager::FindControlByID(uint32_t hash) const {
    const auto found = std::ranges::find(m_RegisteredUIControlList, hash, &UIControl::GetControlID);
    return found == m_RegisteredUIControlList.end() ? nullptr : (*found)->GetControl();
}

UIControl* UIManager::FindControlByName(const char* name) const {
    return name ? FindControlByID(UTILS::GetStringHashCI(name)) : nullptr;
}

// True only on the change from up to down. For the values 0, 1, 1, 0 the second call returns true,
// the third queues a held command and the fourth a released one. A short tap of 1, 0 was never
// marked as held, so no release follows.
bool UIManager::DebounceButton(eUI_Command command, float value) {
    if (static_cast<size_t>(command) >= m_iDBFlags.size()) return false;
    const bool wasDown = m_iDBFlags[command], isDown = value != 0;
    m_iDBFlags[command] = isDown;
    if (isDown && wasDown) AddButtonHeldToCommnadQueue(command);
    if (!isDown && IsNavCommand(command) && m_bButtonHeld[command]) AddButtonReleasedToCommnadQueue(command);
    return isDown && !wasDown;
}

// Start and select are neither held nor released, so the shoulders follow the directions there.
void UIManager::QueueButton(eUI_Command command, bool held) {
    const bool shoulder = command == eCmd_OnLShoulder || command == eCmd_OnRShoulder;
    if (command > eCmd_OnRight && !shoulder) return;
    // The left shoulder takes the place right after eCmd_OnRight, which closes the gap that start
    // and select would leave.
    const int place = shoulder ? command - eCmd_OnLShoulder + eCmd_OnRight + 1 : command;
    m_bButtonHeld[command] = held;
    AddCommandToQueue(static_cast<eUI_Command>((held ? eCmd_OnCrossHeld : eCmd_OnCrossReleased) + place), 1, false);
}

// Says when a button that is kept down should count again: first after half a second, then every
// tenth. With ticks of 0.2 the first repeat comes at 0.6, and the 0.1 left over is dropped.
// ResetButtonDelay brings the long wait back.
bool UIManager::UpdateButtonDelay(eUI_Command command, float seconds) {
    constexpr float kFirstRepeat = 0.5f, kNextRepeat = 0.1f;
    if (!IsNavCommand(command)) return false;
    m_rPadTimer[command] += seconds;
    if (m_rPadTimer[command] < (m_bFirstTimerDone[command] ? kNextRepeat : kFirstRepeat)) return false;
    m_rPadTimer[command] = 0;
    m_bFirstTimerDone[command] = true;
    return true;
}

void UIManager::ResetButtonDelay(eUI_Command command) {
    if (!IsNavCommand(command)) return;
    m_rPadTimer[command] = 0;
    m_bFirstTimerDone[command] = false;
}

void UIManager::Tick(const RWS::MainLoop::sUpdateData& frame) {
    m_rStoredActualTick = frame.ActualFrameTick;
    ProcessQueueCommand(!frame.Player || frame.Player->IsControlEnabled());
    if (m_pControlWithFocus && m_pActiveScreen && IsUiActive()) m_pActiveScreen->Update(frame);
    if (m_bUIFading && !CFadeManager::IsFading()) EndFade();
}

void UIManager::ProcessQueueCommand(bool inputAllowed) {
    sCommandPacket packet;
    // The packet is copied and taken off before it is processed, because processing may close the
    // UI and clear the queue. One packet goes per call; the others wait for later ticks.
    if (m_CommandQueue.Front(packet) && m_CommandQueue.Pop()) ProcessCommandPacket(packet, inputAllowed);
}

void UIManager::ProcessCommandPacket(const sCommandPacket& packet, bool inputAllowed) {
    if (mSupressUI) return;
    const bool film = FMV::IsPlaying();
    if (IsUiActive()) {
        // While a film plays, commands reach a screen only if the pause screen has halted the film
        // or the main menu is up.
        const bool filmWaits = m_eUIMode == eModePaused && m_bInFMVPause;
        if (!film || filmWaits || m_eUIMode == eModeMainMenu) PassCommandPktToControlWithFocus(packet);
    } else if (packet.mCommand == eCmd_OnStart) {
        // Start may pause a film or a cutscene even when the player's control is off. In play it
        // needs that control and a zone that isn't busy.
        if (film || m_bInCutscene || (inputAllowed && !CZoneManager::GetInstance()->IsBusy())) ActivatePauseScreen();
    }
}

void UIManager::PassCommandPktToControlWithFocus(const sCommandPacket& packet) {
    // Looked up afresh for each packet, since an earlier command may have moved the focus. An
    // eCmd_None packet does no more than this.
    m_pControlWithFocus = m_pActiveScreen ? m_pActiveScreen->GetChildWithFocus() : nullptr;
    if (m_pControlWithFocus && packet.mCommand != eCmd_None) m_pControlWithFocus->ProcessCommand(&packet);
}

// Runs at the end of both halves of a fade. After the fade out it closes or links the screen while
// all is dark, then starts the fade in, which sets m_bUIFading again and brings a second call.
// That one only gives the pad back.
void UIManager::EndFade() {
    m_bUIFading = false;
    EnableAllPadInput();
    const bool quit = std::exchange(m_bQuitAtEndOfFade, false);
    if (!m_bFadingOut) return;
    quit ? DeactivateUI(false, true) : LinkToUpdateMessages();
    SetFadeActive(false);
    if (!quit && m_eUIMode != eModePaused) ShowZone(false);
}

void UIManager::ActivatePauseScreen() {
    if (IsUiActive()) return;
    if (FMV::IsPlaying()) {
        FMV::Pause();
        // Lets commands through to the pause screen during the film, and keeps DeactivateUI from
        // showing the zone behind it.
        m_bInFMVPause = true;
    }
    ActivateUIScreenByMode(eModePaused, nullptr, false, true);
    RWS::SendMsg("AudioPauseMusic");
    RWS::SendMsg("AudioPauseSFX");
    RWS::SendMsg(m_activate);
    RWS::MainLoop::System::SetSystemState(RWS::MainLoop::System::PauseScreen, true);
    m_bThumbStickMimicDpad = false;
}

void UIManager::ActivateUIScreenByMode(eUIMode mode, void* data, bool fade, bool pause) {
    RWS_ASSERT(mode < eNumModes, "Trying to activate a screen with a wrong mode enum");
    if (mode >= eNumModes) return;
    if (mode == eModeMainMenu || m_eUIMode == eModeBoot) NotifyQuit(false);
    if (m_eUIMode != eModeInGame && m_eUIMode != eModeBoot) {
        DBG_SECTION(DCS_GUI, "UI manager is trying to activate a screen by mode when not in game or boot mode - bad");
        return;
    }
    m_pActiveScreen = m_pDefaultModeScreen[mode];
    m_eUIMode = mode;
    if (fade) SetFadeActive(true);
    ActivateUI(fade, pause);
    // Has to follow ActivateUI, which finds the control with the focus. Without one the data is
    // dropped.
    if (data && m_pControlWithFocus) m_pControlWithFocus->PassActivationData(data);
}

void UIManager::ActivateUI(bool fade, bool pause) {
    EndSlowMotion();
    if (pause) {
        RWS::MainLoop::Logic::Paused();
        RWS::SendMsg("AudioPauseSFX");
    }
    if (m_pActiveScreen) {
        m_pActiveScreen->AllocateMem();
        m_pControlWithFocus = m_pActiveScreen->GetChildWithFocus();
        if (m_pControlWithFocus) m_pControlWithFocus->OnActivate(nullptr);
    }
    if (!fade) LinkToUpdateMessages();
}

// With a fade this only starts it and sets a mark; EndFade then calls again without one, and that
// call does the closing. Modes ahead of eModeInGame become it, later ones stay as they are.
// Commands still queued are thrown away in both cases.
void UIManager::DeactivateUI(bool fade, bool resume) {
    EndSlowMotion();
    if (fade) {
        SetFadeActive(true);
        m_bQuitAtEndOfFade = true;
    } else {
        UnLinkToUpdateMessages();
        if (m_pActiveScreen && m_pActiveScreen->IsVisible()) m_pActiveScreen->DeallocateMem();
        m_eUIMode = std::max(m_eUIMode, eModeInGame);
        if (resume) RWS::MainLoop::Logic::Running();
        RWS::SendMsg("AudioUnpauseSFX");
        if (!m_bInFMVPause) ShowZone(true);
    }
    ClearCommandQueue();
}

void UIManager::SetFadeActive(bool out) {
    // That is 0.4 a second, so a full fade takes 2.5 seconds.
    constexpr float kRate = 1 / 2.5f;  // in a second
    CFadeManager& fades = *CFadeManager::GetInstance();
    if (out) {
        DBG_SECTION(DCS_GUI, "Fading out to darkenss (UI MANAGER)");
        fades.StartFadeOut(CFadeManager::eFadeMode_Normal, kRate, false, true, false);
    } else {
        DBG_SECTION(DCS_GUI, "Fading back to normal (UI MANAGER)");
        fades.StartFadeIn(CFadeManager::eFadeMode_Normal, kRate, false, false);
    }
    m_bFadingOut = out;
    DisableAllPadInput();
    m_bUIFading = true;
}

void UIManager::NotifyQuit(bool keepSettings) {
    if (!keepSettings) Settings::Options::ResetGameSettingsToDefault();
    for (UIControl* screen : m_pDefaultModeScreen) {
        if (screen) screen->ResetChildrenOnNotifyQuit();
    }
}

void UIManager::SetDrawn(bool drawn) {
    constexpr uint16_t kWithWindows = 4, kAfterTheScene = 0x7D00;
    SetLinked(RWS::iMsgRenderPrepared, drawn, kWithWindows);
    SetLinked(RWS::iMsgRenderScene, drawn, kAfterTheScene);
}

void UIManager::RenderUI(RwCamera* camera) {
    const Utils::OverlayStates overlay;
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
    // The pointer to the screen outlasts its closing, so the mode has to be asked too.
    if (m_pActiveScreen && IsUiActive()) m_pActiveScreen->Render(camera);
}

}  // namespace UI
