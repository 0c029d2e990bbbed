// The panel for a lost remote.
#include "game/Controllers/CWiiControlManager.h"
#include "game/Controllers/InputSwitches.h"
#include "game/Objects/Characters/Players.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/QuorveFrameWork/Time.h"
#include "game/System/Audio/Manager.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Locale/Locale.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Layout/sUILayout.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/Values/cAnim.h"
#include "game/UI/Hud/Values/cStateBits.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "platform/console/pad.h"
#include "platform/rw/draw/RwIm2D.h"

namespace HUD {

namespace {

constexpr unsigned kRemotes = kRemote1Connected | kRemote2Connected,
                   kNunchuks = kNunchuk1Connected | kNunchuk2Connected;
// The remotes are 0x1 | 0x4 = 0x5, the nunchuks 0x2 | 0x8 = 0xA, together 0xF.
constexpr unsigned kAllConnected = kRemotes | kNunchuks;

struct PadMessage {
    unsigned player1, player2;  // whose absence it tells
    // Looked up outside the American region; within it americanKey is used instead.
    uint32_t key;
    const char* americanKey;
};
constexpr PadMessage kRemoteMessage{kRemote1Connected, kRemote2Connected, 0x99F12B7A, "remote_disconnected_usa"};
constexpr PadMessage kNunchukMessage{kNunchuk1Connected, kNunchuk2Connected, 0x7205BA9E, "nunchuk_disconnected_usa"};

// The panel goes from Hidden through Transition_In to Show, and through Transition_Out and
// Transitioning_Out back to Hidden. Transition_In and Transition_Out are mere requests, which
// UpdatePadMessage turns into a running animation in the same picture. Show therefore begins while
// the panel is still growing.
struct PadWatch {
    enum eRenderState {
        eRenderState_Hidden,
        eRenderState_Show,
        eRenderState_Transition_In,
        eRenderState_Transition_Out,
        eRenderState_Transitioning_Out,
    };

    // True as soon as one of the devices is absent. With a state of 0x7 the second nunchuk is
    // gone: 0x7 & 0xF isn't 0xF, but 0x7 & 0x5 is 0x5, so no remote is missing.
    bool IsMissing(unsigned devices) const { return (flags.state & devices) != devices; }
    void NoteChange() { changePending = true, changeTime = RWS::Time::GetTime(); }
    bool ControllerStateHasChanged();
    void AnswerChange();
    void OfferToPlayAlone() const;
    void UpdatePadMessage();
    void Animate(bool in);
    void ChooseMessage();
    void RenderPadMessage();

    bool bDetectionEnabled = false;
    cStateBits flags{0, kAllConnected};
    bool changePending = false;
    uint32_t changeTime = 0;
    eRenderState state = eRenderState_Hidden;
    float scale = 0, alpha = 0;
    cAnimLerp lerpScale, lerpAlpha;
    const PadMessage* msg = nullptr;
    int supressNunchuckWarning = 0;  // pictures
} s_padWatch;

bool IsGameHeld() { return Pause::gPauseManager.IsFlagSet(Pause::ePC_PadDisconnect); }

// The pause flag also records that the hold is in place, so a second device lost meanwhile pauses
// nothing twice.
void HoldGame() {
    if (IsGameHeld()) return;
    Movie::Pause(true);
    Audio::Manager::Instance()->PauseGame(Audio::FrozenPause);
    UI_Manager::UIPauseMusicAndSFX(true, true, true);
    Pause::gPauseManager.SetPaused(Pause::ePC_PadDisconnect);
}

void ReleaseGame() {
    if (!IsGameHeld() || UI_Manager::UIBusy()) return;
    Movie::Pause(false);
    // This comes to false for subtitles, music and effects alike, cutscene or not, and so undoes
    // the three that HoldGame set.
    UI_Manager::UIPauseMusicAndSFX(false);
    Pause::gPauseManager.SetUnPaused(Pause::ePC_PadDisconnect);
    Audio::Manager::Instance()->ResumeGame(Audio::FrozenPause);
}

// A loose plug doesn't count: the devices must have stayed as they are for a moment.
bool PadWatch::ControllerStateHasChanged() {
    // In milliseconds, and each further change starts the wait again: after changes at 1000 and
    // 1100 the answer comes once the clock has passed 1250.
    constexpr uint32_t settleTime = 150;
    flags.Update(UI_Manager::padConnectFlags);
    if (flags.IsEdge(kAllConnected)) NoteChange();
    if (!changePending || RWS::Time::GetTime() - changeTime <= settleTime) return false;
    changePending = false;
    return true;
}

// Goes by what is connected now, not by what changed. The freeze set here stays until the panel
// has shrunk away, and the game is held at least as long.
void PadWatch::AnswerChange() {
    using InputDevices::CWiiControlManager;
    if (UI_Manager::PadStatus::Disconnected()) {
        HoldGame();
        UI_Manager::FreezeUI(true);
        if (IsHomeMenuOpen()) HomeMenuSetUIFreezeState(true);
        CWiiControlManager::StopController(0);
        // A panel that is just shrinking turns round and grows again from its present size.
        if (state != eRenderState_Show) state = eRenderState_Transition_In;
    } else {
        if (flags.IsSet(kNunchuk1Connected)) CWiiControlManager::StartController(0);
        if (flags.IsSet(kNunchuk2Connected)) CWiiControlManager::StartController(1);
        if (state == eRenderState_Show) state = eRenderState_Transition_Out;
    }
}

// The second player's remote may be gone for good. The first one is stopped and answers no query.
void PadWatch::OfferToPlayAlone() const {
    if (state != eRenderState_Show || !IsMissing(kRemote2Connected | kNunchuk2Connected) || IsHomeMenuOpen()) return;
    // Filled only when KPADRead returns a sample, so its count has to be tested before the buttons
    // are read.
    KPADStatus status;
    if (KPADRead(0, &status, 1) && (status.hold & WPAD_BUTTON_PLUS)) Characters::DropPlayer2();
}

void PadWatch::Animate(bool in) {
    // Usually 25 * 10 = 250 milliseconds. Both movements start from the present values, so turning
    // round halfway makes no jump.
    const auto milliseconds = static_cast<float>(Clamp(AnimTimeInc * AnimTime, 0, 5000));
    lerpAlpha.Init(alpha, in ? 255 : 0, milliseconds, &alpha);
    lerpScale.Init(scale, in ? 1 : 0, milliseconds, &scale);
    state = in ? eRenderState_Show : eRenderState_Transitioning_Out;
}

void PadWatch::UpdatePadMessage() {
    // Whole milliseconds of real time: a picture of 1/60 second gives 16.67, cut to 16, so the
    // usual 250 take about 16 pictures.
    const float step = std::trunc(RWS::MainLoop::GetUpdateData()->ActualFrameTick * 1000);
    lerpScale.Update(step);
    lerpAlpha.Update(step);
    // Nothing is drawn yet; the panel first appears in the next picture, after the first step of
    // its animation.
    if (state == eRenderState_Transition_In) return Animate(true);
    if (state == eRenderState_Transition_Out) {
        Animate(false);
    } else if (state == eRenderState_Transitioning_Out && lerpAlpha.Finished()) {
        state = eRenderState_Hidden;
        // With the HOME menu open FreezeUI isn't called here; the menu is told instead.
        IsHomeMenuOpen() ? HomeMenuSetUIFreezeState(false) : UI_Manager::FreezeUI(false);
    }
    // Asked again in every picture: while the interface is busy, the game has to wait a little longer.
    state == eRenderState_Hidden ? ReleaseGame() : RenderPadMessage();
}

// A remote that has come back needs a moment to find its nunchuk.
void PadWatch::ChooseMessage() {
    // The count is refilled in every picture in which a remote is missing, so it runs only from
    // the return of the last one. For those 30 pictures msg keeps the text about the remote, and
    // the 31st changes to the nunchuk's. If only a nunchuk was lost, the count is 0 and its text
    // comes at once. When everything is back msg is null, and the panel shrinks without text or
    // arrows.
    constexpr int kPicturesToFindNunchuk = 30;
    if (IsMissing(kRemotes)) {
        msg = &kRemoteMessage;
        supressNunchuckWarning = kPicturesToFindNunchuk;
    } else if (!IsMissing(kNunchuks)) {
        msg = nullptr;
        supressNunchuckWarning = 0;
    } else if (supressNunchuckWarning > 0) {
        --supressNunchuckWarning;
    } else {
        msg = &kNunchukMessage;
    }
}

void RenderBadge(eHudTexture badge, float x, float y, const RwRGBA& colour) {
    constexpr float kScale = 0.667f;
    const sHudTexture& texture = hudTexture[badge];
    RenderQuadCentred(texture.GetRaster(), x, y, sUILayout::HorizontalAdjust(kScale * static_cast<float>(texture.w)),
                      sUILayout::VerticalAdjust(kScale * static_cast<float>(texture.h)), RwIm2DGetNearScreenZ(),
                      &colour);
}

void PadWatch::RenderPadMessage() {
    constexpr float kPointSize = 12;
    const RwRGBA white{255, 255, 255, static_cast<RwUInt8>(alpha)};
    // The matching ResumeZTesting ends the method, so nothing in between may return early.
    SuspendZTesting();
    FillScreen(RwIm2DGetNearScreenZ(), {0, 0, 0, white.alpha});
    sUILayout& panel = *sUILayout::Fetch(eLayoutId_UI_MsgBoxDisconnect);
    panel.SetScale(scale);
    panel.Render(&white, sUILayout::kLayerDepth, 1);
    Font::BBox box;
    panel.GetBBox(&box);
    // Leaves a tenth free on either side, and x has to move before w shrinks. A box at 100 with a
    // width of 400 becomes one at 140 with a width of 320.
    box.x += 0.1f * box.w;
    box.w *= 0.8f;

    ChooseMessage();
    if (msg) {
        // The arrows are centred on the top edge of the box, a third and two thirds across. Both
        // appear when both players lack the device.
        if (IsMissing(msg->player2)) RenderBadge(eUI_P2Arrow, box.x + 0.66f * box.w, box.y, white);
        if (IsMissing(msg->player1)) RenderBadge(eUI_P1Arrow, box.x + 0.33f * box.w, box.y, white);
        const bool american = Locale::GetRegionID() == Locale::eRegionID_US;
        const char16_t* text = american ? Locale::FindString(msg->americanKey) : Locale::FindString(msg->key);
        // Without the font or the string the panel stands empty. At a scale of 0 there is no size
        // to print in.
        if (const Font::CFont* font = GetTitleFont(); font && text && scale > 0) {
            font->Print(text, &box, kPointSize * scale, &white, Font::eJustifyCentre, Font::eJustifyVtCenter);
        }
    }
    ResumeZTesting();
}

}  // namespace

void UI_Manager::PadStatus::EnableDetection(bool enable) {
    s_padWatch.bDetectionEnabled = enable;
    if (!enable) return;
    s_padWatch.flags.Reset(kAllConnected);
    // The remote for which the panel is still up may have come back while nobody looked.
    if (s_padWatch.state != PadWatch::eRenderState_Hidden) s_padWatch.NoteChange();
}

// Goes by the flags that the last Update took over, not by padConnectFlags itself. With the switch
// off, a missing device counts as present here, though ChooseMessage would still name it.
bool UI_Manager::PadStatus::Disconnected() {
    return InputDevices::IsPadDisconnectEnabled() && s_padWatch.IsMissing(kAllConnected);
}

// The answer comes first, so that a transition it asks for starts in this very picture.
void UI_Manager::PadStatus::Update() {
    if (!s_padWatch.bDetectionEnabled) return;
    if (s_padWatch.ControllerStateHasChanged()) s_padWatch.AnswerChange();
    s_padWatch.OfferToPlayAlone();
    s_padWatch.UpdatePadMessage();
}

// Detection is off afterwards, until EnableDetection is called again.
void UI_Manager::PadStatus::Reset() { s_padWatch = {}; }

}  // namespace HUD
