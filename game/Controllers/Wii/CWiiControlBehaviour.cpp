/*
 * Serves the remote of one port: it samples the hardware in every running or paused tick and
 * answers the messages of PadMsgs.h that name its port. Messages are matched against kAttributes
 * first, and what is left over may be an inquiry that level data has named. Tick refreshes the
 * pointer, the battery and the buffered buttons, in that order, and then reports the connection.
 * OnPadConnect and OnPadExtension change m_state and decide whether the console fills the ring of
 * samples. Buttons, stick and forces come from GetLastValidPadStatus, and buttons also pass
 * LetThrough, which hides them while the game is frozen or a text is open. ReadPort has to succeed
 * before the remote uses its channel.
 */
#include "game/Controllers/Wii/CWiiControlBehaviour.h"

#include "game/AI/Rand.h"
#include "game/Controllers/CWiiControlManager.h"
#include "game/Controllers/Wii/SensorBar.h"
#include "game/Objects/FrontEnd/GameMessage/GameMessage.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/UICore/MessageBox.h"

namespace InputDevices {

namespace {

using Remote = CWiiControlBehaviour;

// What the console samples: all three have a nunchuk, the last two fill the ring.
enum DataFormat : uint32_t { kFormatNunchuk = 3, kFormatNunchukForces, kFormatNunchukPointer };

// A remote's button without a row, such as Plus, Home or 1, never shows up in the answer to
// GetPadButtonsEvent.
constexpr struct ControlMapping {
    uint32_t wpadButton;
    _tagEGenericButtons genericButton;
} kControlMappings[] = {
    {WPAD_BUTTON_UP, EButton_DPad_Up},     {WPAD_BUTTON_DOWN, EButton_DPad_Down},
    {WPAD_BUTTON_LEFT, EButton_DPad_Left}, {WPAD_BUTTON_RIGHT, EButton_DPad_Right},
    {WPAD_BUTTON_MINUS, EButton_Face_Top}, {WPAD_BUTTON_A, EButton_Accept},
    {WPAD_BUTTON_B, EButton_Cancel},       {WPAD_BUTTON_ESCAPE, EButton_Escape},
};

// The inquiries in the order of their attributes: the stick's two, then these.
enum : uint32_t { kStickX, kStickY, kFirstButton };
// The position is what links a button to its attribute: entry 0, left, belongs to inquiry 2, right
// after the two of the stick. Reordering the list would change what existing level data asks for,
// and it needs an entry for every control from kFirstButton up to kNumControls.
constexpr WPADButton kInquiredButtons[] = {
    WPAD_BUTTON_LEFT, WPAD_BUTTON_RIGHT, WPAD_BUTTON_UP, WPAD_BUTTON_DOWN,  WPAD_BUTTON_A,
    WPAD_BUTTON_B,    WPAD_BUTTON_Z,     WPAD_BUTTON_C,  WPAD_BUTTON_MINUS, WPAD_BUTTON_PLUS,
    WPAD_BUTTON_HOME, WPAD_BUTTON_1,     WPAD_BUTTON_2,
};
// The buttons that count for m_msgInputEnquiry. Minus, C, Home, 1 and 2 are not among them.
constexpr uint16_t allButtonsMask = WPAD_BUTTON_LEFT | WPAD_BUTTON_RIGHT | WPAD_BUTTON_UP | WPAD_BUTTON_DOWN |
                                    WPAD_BUTTON_PLUS | WPAD_BUTTON_A | WPAD_BUTTON_B | WPAD_BUTTON_Z;

// From the remote's axes to the world's.
NVec3 ToForce(float x, float y, float z) {
    // 512 raw units are one g, so a raw (0, 512, 0) becomes (0, 0, -1).
    constexpr float kOneG = 512;
    return NVec3(-x, z, -y) / kOneG;
}

}  // namespace

// The offset is in pixels and is added in TellPointer after scaling. Ports that aren't played are
// ignored.
void SetPointerRayScreenOffset(uint32_t port, float x, float y) {
    if (port < kNumPlayedPorts) g_pointerOffsets[port] = {x, y};
}

template <class Record, void (Remote::*answer)(Record&), uint32_t Record::*port>
void Remote::ForPort(RWS::CMsg& msg) {
    // A message reaches every remote, so each compares the port in the record with its own and
    // leaves the others' records untouched. The rumble records call their port m_pad, which is why
    // the member is a parameter.
    auto* record = static_cast<Record*>(msg.pData);
    if (record && record->*port == m_port) (this->*answer)(*record);
}

// TellButtons answers from what Tick stored last, so a listener that ran ahead of Tick would get
// the buttons of the tick before.
static constexpr uint16_t kBeforeAll = 0xFFFF;

const RWS::ClassId Remote::kClassId = RWS::CClassFactory::Registrar<Remote>("CWiiControlBehaviour");

const RWS::AttributeTable<Remote> Remote::kAttributes = {
    {0, &Remote::ReadPort},
    {kFirstInquiry, kFirstInquiry + kNumControls, &Remote::ReadInquiry},
    {RWS::iMsgRunningTick, &Remote::Tick, kBeforeAll},
    {RWS::iMsgPausedTick, &Remote::Tick, kBeforeAll},
    {RWS::iMsgSetRunningMode, &Remote::WithholdButtons, kBeforeAll},
    {GetPadButtonsEvent, &Remote::ForPort<GetPadButtons, &Remote::TellButtons>},
    {GetRawPadButtonMask, &Remote::ForPort<GetPadButtons, &Remote::TellRawButtons>},
    {GetPadStickEvent, &Remote::ForPort<GetPadStick, &Remote::TellStick>},
    {GetPointerPositionEvent, &Remote::ForPort<GetPointerPosition, &Remote::TellPointer>},
    {GetControllerPowerEvent, &Remote::ForPort<GetControllerPower, &Remote::TellPower>},
    {GetAccelerometerValuesEvent, &Remote::ForPort<GetAccelerometerValues, &Remote::TellForce>},
    {GetNunchuckAccelerometerValuesEvent, &Remote::ForPort<GetAccelerometerValues, &Remote::TellNunchuckForce>},
    {MsgEnablePointer, &Remote::ForPort<EnablePointerParams, &Remote::EnablePointer>},
    {MsgPlayRumble, &Remote::ForPort<RumbleStartData, &Remote::PlayRumble, &RumbleStartData::m_pad>},
    {MsgStopSmallRumble, &Remote::ForPort<RumbleStopData, &Remote::StopRumble, &RumbleStopData::m_pad>},
    {MsgStopBigRumble, &Remote::ForPort<RumbleStopData, &Remote::StopRumble, &RumbleStopData::m_pad>},
    {MsgStopAllRumble, &Remote::StopMotor},
    {RegisterWiiControllerEvent, &Remote::Introduce},
};

Remote::CWiiControlBehaviour() {
    m_posSmoother.SetNumPoints(1);  // none at all: the pointer lies exactly under the hand
    // This clears the offsets of all ports and not just this one, so SetPointerRayScreenOffset has
    // to be called after the last remote is made.
    for (RwV2d& offset : g_pointerOffsets) offset = {};
}

Remote::~CWiiControlBehaviour() {
    if (IsEnabled()) {
        m_rumble.Stop();
        // Takes back the ring that OnPadExtension handed over, so that the console doesn't go on
        // writing samples there after the remote is gone.
        WPADSetAutoSamplingBuf(Channel(), nullptr, 0);
    }
}

void Remote::ReadPort(const RWS::CAttributeCommand& command) {
    const uint32_t port = command.GetAs_RwUInt32();
    RWS_ASSERT(port < kNumPorts, "Port out of range!");
    // A port out of range disables the remote and leaves m_port alone, which keeps it from being
    // used as an index.
    SetEnabled(port < kNumPorts);
    if (!IsEnabled()) return;
    m_port = port;
    m_rumble.SetPort(port);
}

RWS::CEventId* Remote::MapCmdToEvent(uint32_t command) {
    // The subtraction is unsigned: a command below kFirstInquiry wraps to a huge number and fails
    // the same test as one that is too high.
    const uint32_t control = command - kFirstInquiry;
    return control < kNumControls ? &m_inquiries[control] : nullptr;
}

void Remote::ReadInquiry(const RWS::CAttributeCommand& command) {
    // A command without a control of its own, such as kFirstInquiry + kNumControls, names the
    // inquiry for any button.
    RWS::CEventId* control = MapCmdToEvent(command.GetCommandId());
    ReplaceLinkedMsg(control ? *control : m_msgInputEnquiry, command.GetAs_char_ptr(), "return RwReal");
}

void Remote::HandleEvents(RWS::CMsg& msg) {
    // While a message box is open, inquiries of level data stay unanswered and the message keeps
    // what it came with.
    if (!RWS::AnswerMsg(*this, msg, kAttributes) && !MessageBox::IsOpen()) AnswerInquiry(msg);
}

// Sticks answer from -1 to 1, and x is turned round: a raw 48 gives -0.5. A button answers 1 or -1
// and not 0 when it is up. LetThrough covers only the buttons, so the stick still answers while
// the game is frozen.
void Remote::AnswerInquiry(RWS::CMsg& msg) {
    const WPADFSStatus& status = *GetLastValidPadStatus();
    if (msg == m_inquiries[kStickX]) return MsgSetReal(msg, -NormalizeStick(status.fsStickX));
    if (msg == m_inquiries[kStickY]) return MsgSetReal(msg, NormalizeStick(status.fsStickY));
    const uint32_t buttons = LetThrough(status.button);
    for (uint32_t control = kFirstButton; control < kNumControls; ++control) {
        if (!(msg == m_inquiries[control])) continue;
        return MsgSetReal(msg, buttons & kInquiredButtons[control - kFirstButton] ? 1.0f : -1.0f);
    }
    if (msg == m_msgInputEnquiry) MsgSetInt(msg, (buttons & allButtonsMask) != 0);
}

void Remote::Introduce(RWS::CMsg& msg) {
    auto* all = static_cast<WiiControllerArray*>(msg.pData);
    if (!all) return;
    RWS_ASSERT(!all->p_controllers[m_port], "Two controllers registered for the same port!");
    // The array belongs to the sender and gets a plain pointer, which is good only as long as this
    // remote lives.
    all->p_controllers[m_port] = this;
}

void Remote::Tick(const RWS::MainLoop::sUpdateData& frame) {
    const CWiiControlManager* manager = CWiiControlManager::GetInst();
    m_rumble.Update(frame.FrameTick, manager && manager->RumbleEnabled());
    // Has to come before UpdateWithheldButtons, which may fall back on the buttons that are stored
    // here when the ring has no good sample.
    ReadRemote();
    UpdatePadStatus(frame.FrameTick);
    UpdateWithheldButtons();
    sPadConnectStatus status{m_state == csOk, m_port};
    RWS::SendMsg(PadConnectStatusEvent, &status);
}

void Remote::ReadRemote() {
    constexpr uint32_t kMostSamples = 8;
    constexpr int kBothDots = 2;
    // Counts the ticks since the last good pointer and stops at the limit. It is set back to 0
    // only at the end, so a tick without samples or with too few dots counts as a miss.
    if (m_invalidPointerReadingCounter < kTicksUntilPointerIsLost) ++m_invalidPointerReadingCounter;
    KPADStatus samples[kMostSamples];
    if (KPADRead(Channel(), samples, kMostSamples) <= 0) return;
    // The newest sample comes first; the older ones are dropped.
    m_kpadState = samples[0];
    m_fakeWpadStatus = {};
    m_fakeWpadStatus.button = static_cast<uint16_t>(m_kpadState.hold);
    // With fewer dots the position isn't trusted and the smoother keeps the last good one,
    // although m_kpadState already holds the new sample.
    if (m_kpadState.dpd_valid_fg < kBothDots) return;
    const NVec3 pointer(m_kpadState.pos.x, m_kpadState.pos.y, m_kpadState.dist);
    m_posSmoother.AddPoint(&pointer);
    m_invalidPointerReadingCounter = 0;
}

void Remote::UpdatePadStatus(float dt) {
    constexpr float kShortestProbePeriod = 1, kLongestProbePeriod = 1.5f;
    m_padProbeTimer -= dt;
    if (m_padProbeTimer > 0) return;
    // The random period keeps remotes that start together from all probing in the same tick for
    // good.
    m_padProbeTimer = AI::frand(kShortestProbePeriod, kLongestProbePeriod);
    if (WPADProbe(Channel(), nullptr) == WPAD_RESULT_OK) {
        // The answer comes later through the callback, so it is written into a member that
        // outlives this call.
        WPADGetInfoAsync(Channel(), &m_padInfo, InputDevices::WPADInfoAsyncCallback);
    } else {
        // Becomes all ones, the value that GetControllerPower uses for no remote.
        m_padData.power = -1;
    }
}

void Remote::WPADInfoAsyncCallback(int32_t result) {
    // A failed request keeps the last known level.
    if (result == WPAD_RESULT_OK) m_padData.power = m_padInfo.battery;
}

void Remote::UpdateWithheldButtons() {
    // A remote that is lost with a button held lets go of it.
    m_bufferedRawInput = m_state == csOk ? GetLastValidPadStatus()->button : 0;
    const bool wasFrozen = std::exchange(m_isFrozen, HUD::UI_Manager::IsFrozen());
    const bool wasTextOpen =
        std::exchange(m_isTextOpen, MessageBox::IsOpen() || HUD::GameMessage::IsGameMessageActive());
    // A press that closed a text or ended a freeze would otherwise act in the game at once, as the
    // button is still down in this tick.
    if ((wasFrozen && !m_isFrozen) || (wasTextOpen && !m_isTextOpen)) WithholdButtons();
    // A button is freed as soon as it is let go: with A and B withheld and only A still down, A
    // stays withheld and the next press of B counts.
    m_withheld &= m_bufferedRawInput;
}

// A freeze hides the buttons from everyone. An open text hides them from all but the askers that
// set forText, and even these don't get a withheld button.
uint32_t Remote::LetThrough(uint32_t buttons, bool toText) const {
    return m_isFrozen || (m_isTextOpen && !toText) ? 0 : buttons & ~m_withheld;
}

void Remote::TellButtons(GetPadButtons& query) {
    const uint32_t held = LetThrough(m_bufferedRawInput, query.forText);
    // Cleared first, so a record that is used again doesn't keep the buttons of its last answer.
    query.buttons = 0;
    for (const auto& [wpadButton, genericButton] : kControlMappings) {
        if (held & wpadButton) query.buttons |= genericButton;
    }
}

// A disabled remote passes on the Home button alone. The result points into memory that later
// samples overwrite, so callers read it at once and don't keep it.
const WPADFSStatus* Remote::GetLastValidPadStatus() {
    const WPADFSStatus* sample = FindSample();
    if (m_enabled) return sample;
    m_disabledWpadStatus.button = sample->button & WPAD_BUTTON_HOME;
    return &m_disabledWpadStatus;
}

const WPADFSStatus* Remote::FindSample() {
    const uint32_t format = WPADGetDataFormat(Channel());
    // Only these two formats use the ring, and a sample counts only if its err is 0. If none does,
    // the answer is what ReadRemote put into m_fakeWpadStatus: the buttons, with stick and forces
    // at zero.
    if (format == kFormatNunchukForces || format == kFormatNunchukPointer) {
        const uint32_t latest = WPADGetLatestIndexInBuf(Channel());
        for (uint32_t step = 0; step < kRingLength - 1; ++step) {
            const WPADFSStatus& sample = m_padData.FSPadStatus[(latest + step) % kRingLength];
            if (sample.err == 0) return &sample;
        }
    } else {
        KPADUnifiedWpadStatus unified;
        KPADGetUnifiedWpadStatus(Channel(), &unified, 1);
        // Cleared before the check, so a bad reading means that nothing is held and doesn't repeat
        // the last buttons.
        m_fakeWpadStatus = {};
        if (unified.err == 0) m_fakeWpadStatus.button = unified.button;
    }
    return &m_fakeWpadStatus;
}

bool Remote::GetNunchuckConnected() const {
    const uint32_t format = WPADGetDataFormat(Channel());
    return format >= kFormatNunchuk && format <= kFormatNunchukPointer;
}

float Remote::NormalizeStick(float raw) {
    constexpr float kFullDeflection = 96;
    // 48 gives 0.5, and 120 would give 1.25 and is cut to 1.
    return RWS::Clamp(raw / kFullDeflection, -1, 1);
}

void Remote::TellStick(GetPadStick& query) {
    const WPADFSStatus& status = *GetLastValidPadStatus();
    // Both axes are turned round here, while AnswerInquiry turns only x: a raw (48, -96) becomes
    // (-0.5, 1).
    query.StickMag = {-NormalizeStick(status.fsStickX), -NormalizeStick(status.fsStickY)};
}

void Remote::TellForce(GetAccelerometerValues& query) {
    const WPADFSStatus& status = *GetLastValidPadStatus();
    query.force = ToForce(status.accX, status.accY, status.accZ);
}

void Remote::TellNunchuckForce(GetAccelerometerValues& query) {
    const WPADFSStatus& status = *GetLastValidPadStatus();
    query.force = ToForce(status.fsAccX, status.fsAccY, status.fsAccZ);
}

RwV3d Remote::GetCoordinatesFromKPadStatus() const {
    // Short gaps are bridged with the last position; the pointer counts as lost only after
    // kTicksUntilPointerIsLost ticks in a row without a good one.
    if (m_invalidPointerReadingCounter >= kTicksUntilPointerIsLost || !m_posSmoother.IsValid()) return {0, 0, -1};
    const NVec3& pointer = m_posSmoother.GetPosition();
    // Moves -1 to 1 into 0 to 1 without a limit: an x of 1.2 gives 1.1, and TellPointer does the
    // cutting.
    return {0.5f + 0.5f * pointer.x, 0.5f + 0.5f * pointer.y, m_kpadState.dist};
}

bool Remote::GetLastValidPointerPosition(RwV3d& position) const {
    position = GetCoordinatesFromKPadStatus();
    // True even without a pointer; the caller has to look for a z of -1.
    return true;
}

void Remote::TellPointer(GetPointerPosition& query) {
    constexpr float sc_pointerSafeZone = 0.4f;  // the picture's edges are reached well before the pointer is lost
    const RwV3d pointer = GetCoordinatesFromKPadStatus();
    const RwV2d offset = m_port < kNumPlayedPorts ? g_pointerOffsets[m_port] : RwV2d{};
    const auto toPixels = [](float value, int pixels, float offset) {
        const float size = static_cast<float>(pixels);
        // The offset is added before the clamp, so it can't push the pointer out of the picture:
        // 640 + 10 in a width of 640 stays 640.
        return RWS::Clamp(size * NormalizePointer(value, 1 + sc_pointerSafeZone) + offset, 0, size);
    };
    query.pos = {toPixels(pointer.x, gREVCurrentEFBWidth, offset.x),
                 toPixels(pointer.y, gREVCurrentEFBHeight, offset.y), pointer.z};
    query.off = m_kpadState.dpd_valid_fg < 0;
    query.clicked = m_kpadState.clicked;
}

void Remote::EnablePointer(EnablePointerParams& request) {
    (request.enable ? KPADEnableDPD : KPADDisableDPD)(Channel());
}

void Remote::OnPadConnect(int32_t channel, int32_t result) {
    RWS_ASSERT(channel == Channel(), "Channel mismatch");
    RWS_ASSERT(result == WPAD_RESULT_OK || result == WPAD_RESULT_NO_CONTROLLER, "Failed to start controller");
    // Drops what an earlier connection left behind. A cleared sample has err 0, so FindSample
    // takes it as a good one with nothing held.
    for (WPADFSStatus& sample : m_padData.FSPadStatus) sample = {};
    if (result == WPAD_RESULT_OK) {
        // The ring stays off until OnPadExtension reports a nunchuk and sets the format that goes
        // with it.
        WPADSetAutoSamplingBuf(Channel(), nullptr, 0);
        m_state = csOk;
    }
    if (result == WPAD_RESULT_NO_CONTROLLER) m_state = csDisconnected;
    Audio::Manager::Instance()->InitWiiController(channel);
    DBG_SECTION(DCS_PLAYER, "Controller connected");
}

void Remote::OnPadExtension(int32_t, int32_t device) {
    enum : int32_t { kClassic = 2, kFromTheFuture = 251, kNotSupported = 252, kNotKnownYet = 255 };
    constexpr float s_playRadius = 0.05f, s_sensitivity = 0.95f;
    switch (device) {
        case WPAD_DEVICE_NUNCHUK:
            // The format is set before the ring is handed over, because the console fills the ring
            // in the format that is in force.
            WPADSetDataFormat(Channel(), kFormatNunchukPointer);
            WPADSetAutoSamplingBuf(Channel(), m_padData.FSPadStatus, kRingLength);
            KPADSetPosParam(Channel(), s_playRadius, s_sensitivity);
            m_state = csOk;
            break;
        case WPAD_DEVICE_CORE:
        case kClassic:
        case kFromTheFuture:
        case kNotSupported:
            // The remote works without a nunchuk, so it still counts as connected, but the ring is
            // no longer filled.
            WPADSetAutoSamplingBuf(Channel(), nullptr, 0);
            m_state = csOk;
            break;
        // The state stays as it was until a later call names the device.
        case kNotKnownYet:
            break;
        default:
            m_state = csDisconnected;
    }
}

void Remote::EnableAutoDisconnect(bool enable) {
    constexpr int kMinutes = 5;
    // The time is in minutes and 0 turns it off. No channel is passed, so it holds for every
    // remote.
    WPADSetAutoSleepTime(enable ? kMinutes : 0);
    if (enable) {
        DBG_SECTION(DCS_PLAYER, "Auto disconnect time set to %d mins\n", kMinutes);
    } else {
        DBG_SECTION(DCS_PLAYER, "Auto disconnect disabled\n");
    }
}

}  // namespace InputDevices
