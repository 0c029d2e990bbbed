// The older menus, made of UIControl: a screen for each mode, a queue of commands, and the fades around them.
//
// The game makes none; its screens are windows. An owner would link it to the two ticks, give it its screens, and feed
// it the buttons.
#pragma once

#include <bitset>
#include <cstdint>
#include <vector>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/UICore/CircularQ.h"
#include "game/UI/UICore/MenuCommands.h"

struct RwCamera;
namespace RWS::MainLoop {
struct sUpdateData;
}

namespace UI {

class UIControl;

enum eUIMode { eModeMainMenu, eModePaused, eModeOptions, eModeInGame, eModeBoot, eNumModes };

class UIManager : public RWS::CEventHandler {
public:
    UIManager();
    static UIManager* GetInstance();  // there is none
    void HandleEvents(RWS::CMsg& msg) override;

    bool AddControlToRegister(UIControl* control);
    void Forget(const UIControl* control);
    size_t CountControls() const { return m_RegisteredUIControlList.size(); }
    UIControl* FindControlByID(uint32_t hash) const;
    UIControl* FindControlByName(const char* name) const;
    void SetDefaultModeScreen(eUIMode mode, UIControl* screen) { m_pDefaultModeScreen[mode] = screen; }

    // One command is carried out in a tick; what doesn't fit into the queue is lost.
    void AddCommandToQueue(eUI_Command command, float value, bool flag) { m_CommandQueue.Push({command, value, flag}); }
    void ClearCommandQueue() { m_CommandQueue.Clear(); }
    bool DebounceButton(eUI_Command command, float value);       // true: it has just gone down
    bool UpdateButtonDelay(eUI_Command command, float seconds);  // true: it repeats now
    void ResetButtonDelay(eUI_Command command);
    void AddButtonHeldToCommnadQueue(eUI_Command command) { QueueButton(command, true); }
    void AddButtonReleasedToCommnadQueue(eUI_Command command) { QueueButton(command, false); }
    void EnableAllPadInput() { m_bEnableInputCmd.set(); }
    void DisableAllPadInput() { m_bEnableInputCmd.reset(); }
    void SetThumbStickMimcDpad(bool mimic) { m_bThumbStickMimicDpad = mimic; }
    void Supress(bool suppress) { mSupressUI = suppress; }

    void ActivateUI(bool fade, bool pause);
    void DeactivateUI(bool fade, bool resume);
    void ActivateUIScreenByMode(eUIMode mode, void* data, bool fade, bool pause);  // only from the game or the boot
    void ActivatePauseScreen();
    void SetFadeActive(bool out);
    void NotifyQuit(bool keepSettings);
    void LinkToUpdateMessages() { SetDrawn(true); }
    void UnLinkToUpdateMessages() { SetDrawn(false); }
    void LoadDisplayUIGfx() {}

    bool IsUiActive() const { return m_eUIMode != eModeInGame; }
    eUIMode GetUIMode() const { return m_eUIMode; }
    bool GetManagerInFMVPause() const { return m_bInFMVPause; }
    bool GetManagerInIGCPause() const { return m_bInCutscene; }
    bool GetUISoundPlay(eUI_Command command) const { return IsNavCommand(command) && m_bPlayUISound[command]; }

private:
    using CommandFlags = std::bitset<eNum_NavCommands>;
    static constexpr int kQueueLength = 25;

    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void ProcessQueueCommand(bool inputAllowed);
    void ProcessCommandPacket(const sCommandPacket& packet, bool inputAllowed);
    void PassCommandPktToControlWithFocus(const sCommandPacket& packet);
    void QueueButton(eUI_Command command, bool held);
    void EndFade();
    void SetDrawn(bool drawn);
    void RenderUI(RwCamera* camera);

    std::vector<UIControl*> m_RegisteredUIControlList;
    Core::CircularQ<sCommandPacket> m_CommandQueue{kQueueLength};
    bool m_bUIFading = false, m_bFadingOut = false, m_bQuitAtEndOfFade = false;
    std::bitset<32> m_iDBFlags;  // which commands were down
    bool m_bThumbStickMimicDpad = true;
    float m_rPadTimer[eNum_NavCommands] = {};
    CommandFlags m_bFirstTimerDone, m_bButtonHeld;
    CommandFlags m_bEnableInputCmd = ~CommandFlags(), m_bPlayUISound = ~CommandFlags();
    float m_rStoredActualTick = 0;
    eUIMode m_eUIMode = eModeBoot;
    UIControl *m_pControlWithFocus = nullptr, *m_pActiveScreen = nullptr;
    UIControl* m_pDefaultModeScreen[eNumModes] = {};
    bool m_bInCutscene = false, m_bInFMVPause = false, mSupressUI = false;
    RWS::CEventId m_activate{"MsgActivate"}, m_deactivate{"MsgDeactivate"}, m_cutsceneStart, m_cutsceneEnd;
};

}  // namespace UI
