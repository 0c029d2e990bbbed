#include "game/UI/Screens/Creatures/VanityScreen.h"

#include <cmath>

#include "game/Controllers/PadMsgs.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Locale/Locale.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/UIElement.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Screens/Creatures/CUI3DLayer.h"
#include "game/UI/UIScreenManager.h"
#include "platform/host/host.h"

static constexpr char kModel[] = "_3dcharacter";
static constexpr char kConsoleMusic[] = "AFX_crystal_console_loop.snd";

static void QueueMusic(const char* file) { Audio::Manager::Instance()->QueueMusic(file, 0); }

VanityScreen::VanityScreen()
    : WiiUIScreen("creaturedisplay", "UI_CrystalCreature.xaml", EScreen_Vanity, EScreen_Main, true) {}

VanityScreen::~VanityScreen() = default;

void VanityScreen::SetPopScreenID(EScreen cameFrom) {
    if (cameFrom == GetScreenID()) return;
    const bool cameFromMap = UIScreenManager::GetInstance()->GetEnteredPuzzleFromMain();
    mPopScreenID = cameFromMap ? EScreen_Main : EScreen_TilePuzzleSelect;
}

void VanityScreen::LoadXamlWindow() {
    if (!mpPlovaAssets) mpPlovaAssets = RWS::FileSystem::StreamFile("VanityAssets");
    WiiUIScreen::LoadXamlWindow();
}

void VanityScreen::UnloadXamlWindow() {
    Stop(mAudioHandleRotate);
    Stop(mAudioHandleZoom);
    SetLayer(nullptr);
    UI::DumpAssets(mpPlovaAssets);
    WiiUIScreen::UnloadXamlWindow();
}

void VanityScreen::SetLayer(CUI3DLayer* layer) {
    Plova::UIElement* model = Plova::UIManager::GetInstance()->FindElement(GetScreenName(), kModel);
    if (model) model->SetCustomRender(layer);
    if (m3DChar) m3DChar->Cleanup();
    m3DChar = OwnedPtr(layer);
}

void VanityScreen::PreActivate() {
    WiiUIScreen::PreActivate();
    mAlternateAnimTimer = 0;
    if (mPuzzleId < 0 || mPuzzleId >= TilePuzzleNames::eThumbID_MAX) return SetText("CharacterName", u"Invalid stream");
    SetLayer(new CUI3DLayer(TilePuzzleNames::GetPuzzleStreamName(mPuzzleId)));
    SetText("CharacterName", Locale::FindString(TilePuzzleNames::GetTilePuzzleName(mPuzzleId)));
}

void VanityScreen::OnActivate(int padId) {
    mActivatingPad = padId;
    mGesture = {};
    mGesture.SetWiiPad(static_cast<uint32_t>(padId));
    StartAnimation("Enter01");
    host::setMousePushing(true);
}

void VanityScreen::OnDeactivate(int) {
    host::setMousePushing(false);
    if (mAlternateAnimTimer > 0) QueueMusic(kConsoleMusic);  // else it plays already, and would begin anew
}

void VanityScreen::Update(float seconds) {
    constexpr float kAtRest = 0.1f;
    if (!m3DChar) return;
    UpdateDance(seconds);
    InputDevices::GetPadStick stick{static_cast<uint32_t>(mActivatingPad)};
    RWS::SendMsg(InputDevices::GetPadStickEvent, &stick);
    const auto [x, y] = stick.StickMag;
    Zoom(std::fabs(y) < kAtRest ? 0 : y, seconds);
    Turn(std::fabs(x) < kAtRest ? 0 : x, seconds);
}

void VanityScreen::UpdateDance(float seconds) {
    enum { kRests, kDances };
    if (mAlternateAnimTimer <= 0) {
        if (!mGesture.Update(seconds) || m3DChar->GetNumAnims() <= kDances) return;
        mAlternateAnimTimer = m3DChar->GetAnimDuration(kDances);
        return ChangeAnimation(kDances, true, "AFX_character_puzzle_dance.snd",
                               "AFX_UI_crystal_console/AFX_UI_CC_flash_FX");
    }
    mAlternateAnimTimer -= seconds;
    if (mAlternateAnimTimer > 0) return;
    ChangeAnimation(kRests, false, kConsoleMusic, "AFX_UI_crystal_console/AFX_UI_CC_record_scratch");
}

void VanityScreen::ChangeAnimation(unsigned index, bool loops, const char* music, const char* sound) {
    constexpr float kBlendTime = 0.001f;  // wood doesn't flow from one movement into the next
    m3DChar->SetAnimNumber(index, kBlendTime, loops);
    StartAnimation("Twirlstep");
    QueueMusic(music);
    UI::PlayMenuSound(sound);
}

void VanityScreen::Stop(Sound& sound) {
    if (sound) Plova::UIManager::GetInstance()->StopSound(sound.GetNativePointer());
    sound = nullptr;
}

// Back is positive, and away.
void VanityScreen::Zoom(float stick, float seconds) {
    constexpr float mZoomSpeed = 0.99f;  // a second
    if (stick == 0) return Stop(mAudioHandleZoom);
    if (const bool in = stick < 0; !mAudioHandleZoom || in != mbIsZoomIn) {
        mbIsZoomIn = in;
        Stop(mAudioHandleZoom);
        mAudioHandleZoom = UI::PlayMenuSound(in ? "AFX_UI_crystal_console/AFX_UI_CC_zoom_in_Character"
                                                : "AFX_UI_crystal_console/AFX_UI_CC_zoom_out_Character");
    }
    m3DChar->UpdateZoom(std::fabs(stick) * seconds * mZoomSpeed, stick > 0);
}

void VanityScreen::Turn(float stick, float seconds) {
    constexpr float mRotateSpeed = 360;  // degrees a second
    constexpr RwV3d kUp{0, 1, 0};
    if (stick == 0) return Stop(mAudioHandleRotate);
    if (!mAudioHandleRotate)
        mAudioHandleRotate = UI::PlayMenuSound("AFX_UI_crystal_console/AFX_UI_CC_Rotate_Character");
    RwMatrix turn;
    RwMatrixRotate(&turn, &kUp, stick * seconds * mRotateSpeed, rwCOMBINEREPLACE);
    m3DChar->SetOrientationFromPad(turn.at.x, turn.at.y, turn.at.z);
}
