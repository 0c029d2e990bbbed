// One remote with its nunchuk, as the game sees it. Everybody else reads it through the messages of PadMsgs.h.
//
// It reads its remote before all others hear the tick, running or paused, so that a press counts in its own frame.
//
// The level's data gives each control an inquiry: a message that comes back with a number in its data word, 1 or -1 for
// a button that is held or not, -1 to 1 for the stick (left and forward are positive). Inquiries name no port: send one
// to a single remote, or the oldest has the last word. None is answered while a message box is open.
//
// A press belongs to one. Below the system menu, the panel for a lost remote and a text that stops the game nobody
// hears a button, and what is held when they go, or when a pause ends, counts only after it was released. Walking goes
// on.
#pragma once

#include "game/Controllers/PadMsgs.h"
#include "game/Controllers/Wii/cWiiPad_Rumble.h"
#include "game/Objects/Cameras/CPositionSmoother.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"
#include "platform/console/pad.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace InputDevices {

enum ControllerState { csDisconnected, csFormatChanged, csOk };

// Pixels that are added to where a player points.
inline RwV2d g_pointerOffsets[kNumPlayedPorts];
void SetPointerRayScreenOffset(uint32_t port, float x, float y);

class CWiiControlBehaviour : RWS::MsgSet<RegisterPadMsgs, UnRegisterPadMsgs>,
                             public RWS::Entity<CWiiControlBehaviour, CBaseBehaviour> {
public:
    CWiiControlBehaviour();
    ~CWiiControlBehaviour() override;

    void HandleEvents(RWS::CMsg& msg) override;

    uint32_t GetPort() const { return m_port; }
    ControllerState GetState() const { return m_state; }
    bool GetNunchuckConnected() const;
    void Enable(bool enable) { m_enabled = enable; }  // a disabled remote says nothing but HOME

    // Never null. Without a nunchuk it holds the buttons alone.
    const WPADFSStatus* GetLastValidPadStatus();  // also what is withheld
    static float NormalizeStick(float raw);       // to -1 to 1
    // x and y from 0 to 1 across the pointer's range, and the distance; (0, 0, -1) when it doesn't point. Always true.
    bool GetLastValidPointerPosition(RwV3d& position) const;
    RWS::CEventId* MapCmdToEvent(uint32_t command);  // the inquiry of one control; null for other attributes

    static void EnableAutoDisconnect(bool enable);  // an idle remote goes to sleep; not wanted during a movie

    // For the manager.
    void OnPadConnect(int32_t channel, int32_t result);
    void OnPadExtension(int32_t channel, int32_t device);
    void WPADInfoAsyncCallback(int32_t result);

private:
    static constexpr uint32_t kRingLength = 16;
    static constexpr uint32_t kFirstInquiry = 2, kNumControls = 15;  // of the attributes
    static constexpr uint32_t kTicksUntilPointerIsLost = 2;

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CWiiControlBehaviour> kAttributes;
    void ReadPort(const RWS::CAttributeCommand& command);
    void ReadInquiry(const RWS::CAttributeCommand& command);

    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void ReadRemote();
    void UpdatePadStatus(float dt);
    void WithholdButtons() { m_withheld = ~0u; }
    void UpdateWithheldButtons();
    uint32_t LetThrough(uint32_t buttons, bool toText = false) const;
    const WPADFSStatus* FindSample();
    RwV3d GetCoordinatesFromKPadStatus() const;
    int32_t Channel() const { return static_cast<int32_t>(m_port); }

    // Hands the message's record on when it names this port.
    template <class Record, void (CWiiControlBehaviour::*answer)(Record&), uint32_t Record::*port = &Record::port>
    void ForPort(RWS::CMsg& msg);
    void TellButtons(GetPadButtons& query);
    void TellRawButtons(GetPadButtons& query) { query.buttons = LetThrough(m_bufferedRawInput, query.forText); }
    void TellPower(GetControllerPower& query) { query.power = static_cast<uint32_t>(m_padData.power); }
    void TellStick(GetPadStick& query);
    void TellPointer(GetPointerPosition& query);
    void TellForce(GetAccelerometerValues& query);
    void TellNunchuckForce(GetAccelerometerValues& query);
    void EnablePointer(EnablePointerParams& request);
    void PlayRumble(RumbleStartData& request) { m_rumble.Play(&request); }
    void StopRumble(RumbleStopData&) { m_rumble.Stop(); }
    void StopMotor() { WPADControlMotor(Channel(), WPAD_MOTOR_STOP); }
    void Introduce(RWS::CMsg& msg);
    void AnswerInquiry(RWS::CMsg& msg);

    bool m_enabled = true;
    uint32_t m_port = 0;
    ControllerState m_state = csDisconnected;
    cWiiPad_Rumble m_rumble;
    RWS::CEventId m_inquiries[kNumControls], m_msgInputEnquiry;  // the latter: 1 when any button of the game is held
    uint32_t m_bufferedRawInput = 0;                             // as of the tick
    uint32_t m_withheld = 0;                                     // until they are released
    bool m_isFrozen = false, m_isTextOpen = false;               // as of the tick: only texts hear, or nobody

    struct ControllerData {
        WPADFSStatus FSPadStatus[kRingLength];  // the console samples into it
        int power;                              // -1: no remote
    } m_padData{};
    WPADInfo m_padInfo{};
    float m_padProbeTimer = 0;  // seconds until the battery is looked at

    KPADStatus m_kpadState{};
    WPADFSStatus m_fakeWpadStatus{}, m_disabledWpadStatus{};
    Camera::CPositionSmoother m_posSmoother;
    uint32_t m_invalidPointerReadingCounter = kTicksUntilPointerIsLost;
};

}  // namespace InputDevices
