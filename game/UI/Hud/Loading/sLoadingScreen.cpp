/*
 * Covers the game with a picture, while a zone loads or for a set time, as a state machine stepped
 * by Render. A full run goes to black, fades the picture in, waits, returns to black and, for a
 * zone, fades the game back in. StartZoneTransition or ShowScreen begins a run; EndZoneTransition,
 * the countdown or a skip ends the wait. Fades are requests to gScreenFader under the loading
 * screen's flag, and the steps poll it for the result. Strap pictures must be loaded beforehand
 * with LoadStrapScreens.
 */
#include "game/UI/Hud/Loading/sLoadingScreen.h"

#include <algorithm>
#include <string_view>

#include "game/Controllers/CWiiControlManager.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Resources/CStreamHandler.h"
#include "game/QuorveFrameWork/Time.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/MenuColours.h"
#include "game/System/Types/MenuPainter.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Layout/sUILayout.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/UICore/ButtonSigns.h"
#include "platform/console/pad.h"
#include "platform/host/Controls.h"
#include "platform/host/host.h"
#include "platform/rw/materials/RwRaster.h"

namespace HUD {

sLoadingScreen loadingScreen;

namespace {

constexpr float kGameFadeSeconds = 2, kPictureInSeconds = 0.5f, kSplashOutSeconds = 1, kZonePictureOutSeconds = 0.1f;
constexpr uint32_t kPatience = 1000;  // milliseconds for which the picture stands though no zone is on its way
constexpr RwRGBA kUntinted{255, 255, 255, 255};

uint32_t s_lastPictureTime = 0;

// Between two chunks of a stream. A window that answers nobody for seconds looks dead to the desktop.
int AnimCb(void*) {
    constexpr uint32_t kPeriod = 50;
    // Chunks may follow each other quickly, so a frame is drawn at most once in 50 milliseconds to
    // leave the time to the load.
    if (RWS::Time::GetTime() - s_lastPictureTime < kPeriod) return 1;
    host::RunCallbacks();
    RWS::MainLoop::Render::Poll();
    s_lastPictureTime = RWS::Time::GetTime();
    return 1;
}

void PauseRumble(bool pause) {
    auto* remotes = InputDevices::CWiiControlManager::GetInst();
    constexpr auto kWhy = InputDevices::CWiiControlManager::rpLoadingScreen;
    if (remotes) pause ? remotes->SetRumblePauseFlags(kWhy) : remotes->ClrRumblePauseFlags(kWhy);
}

// Also when somebody has cleared all bits meanwhile.
bool HasBecomeBlack() {
    if (!gScreenFader.IsFlagSet(eFC_LoadingScreen)) gScreenFader.FadeOut(eFC_LoadingScreen, kPictureInSeconds);
    return gScreenFader.IsFadedOut();
}

bool IsStrap(eScreenImg image) { return image == eScreenImg_WZQStrap_A || image == eScreenImg_WZQStrap_B; }

// Those that fill the screen are painted 4:3, on white.
void RenderSplashScreen(RwRaster* raster, bool fullScreen) {
    if (!raster) return;
    auto width = static_cast<float>(RwRasterGetWidth(raster)), height = static_cast<float>(RwRasterGetHeight(raster));
    MakeSquarePixels(&width, &height);
    constexpr float z = GetZ(0, eLayer_FeFg);
    if (fullScreen) {
        // A wide screen also has 640 pixels across, so 640 x 0.75 = 480 of them look 4:3 there.
        // White shows at both sides.
        width = sUILayout::DeviceWidth() * (IsWideScreen() ? 0.75f : 1);
        height = sUILayout::DeviceHeight();
        FillScreen(z, kUntinted);
    }
    RenderQuadCentred(raster, sUILayout::DeviceHalfWidth(), sUILayout::DeviceHalfHeight(), width, height, z,
                      &kUntinted);
}

// On the painted keys, as they are called where they lie.
void RenderKeyNames() {
    constexpr float kPictureHeight = 600, kScale = MenuPainter::kHeight / kPictureHeight;
    constexpr struct {
        uint32_t control;
        float left, top, size;  // of the key in the picture
    } kKeys[] = {
        {host::control::WalkForward, 122, 185, 44}, {host::control::WalkLeft, 74, 233, 44},
        {host::control::WalkBack, 122, 233, 44},    {host::control::WalkRight, 170, 233, 44},
        {host::control::B, 590, 203, 56},           {host::control::Shake, 372, 479, 56},
        {host::control::C, 628, 479, 56},
    };
    // The keys are measured in a picture of 800 x 600 that is scaled to the painter's height and
    // centred across it, so this is where the picture's left edge lies.
    const float left = (MenuPainter::GetWidth() - MenuPainter::kHeight * 4 / 3) / 2;
    MenuPainter painter;
    for (const auto& key : kKeys) {
        const float size = key.size * kScale;
        painter.Text(UI::NameKey(key.control).c_str(), {left + key.left * kScale, key.top * kScale, size, size}, size,
                     MenuColours::kCream, Font::eJustifyCentre);
    }
}

}  // namespace

std::string LocaliseFilename(const char* base, Locale::eLocaleID locale) {
    constexpr const char* kSuffixes[] = {"_English", "_French", "_Italian", "_German", "_Spanish"};
    // The suffixes are indexed by the locale and must keep the order of its ids. French turns
    // strapA into strapA_French.img. Dutch has pictures for the strap alone; other names get the
    // English one.
    const bool translated = locale > Locale::eLocaleID_English && locale <= Locale::eLocaleID_Spanish;
    const bool dutch = Locale::IsDutch() && std::string_view(base).starts_with("strap");
    return std::string(base) + (translated ? kSuffixes[locale] : dutch ? "_Dutch" : kSuffixes[0]) + ".img";
}

void LoadScreen(eScreenImg image, cAsyncTexture* texture) {
    constexpr const char* s_filename[eScreenImg_NumImgs] = {
        "Vexilorum/dhwii_legal_p4", "strapA", "strapB", "Vexilorum/dhwii_GameOver_p4", "Vexilorum/dhwii_nunchuk_n4"};
    // Gives up a load in progress too, without which Load would refuse. An image out of range
    // leaves the texture empty.
    texture->Reset();
    if (image >= eScreenImg_NumImgs) return;
    const char* base = s_filename[image];
    texture->Load(image == eScreenImg_MenuGameOver ? base : LocaliseFilename(base, Locale::GetLocale()).c_str());
}

void sLoadingScreen::Begin(bool zone, bool doFadeIn, bool doFadeOut) {
    m_isZoneLoad = zone;
    m_doFadeIn = doFadeIn;
    m_doFadeOut = doFadeOut;
    m_skipped = false;
    m_state = eState_Fadeout_1;
}

void sLoadingScreen::StartZoneTransition(const char* name, float fadeSeconds) {
    // The picture of the change before goes, and what lies under it is not to be seen.
    if (m_isZoneLoad && m_state > eState_Fadeout_1 && m_state < eState_Fadein_2) {
        gScreenFader.SetFadedOut(eFC_LoadingScreen);
    }
    // Must follow the test above, since it overwrites the state and the kind of the run before.
    Begin(true, true, true);
    InitImage(name);
    gScreenFader.FadeOut(eFC_LoadingScreen, fadeSeconds);
    UI_Manager::PadStatus::EnableDetection(false);
    PauseRumble(true);
}

void sLoadingScreen::InitImage(const char* name) {
    const bool wide = IsWideScreen();
    m_background.Reset();
    // Load returns false when there is no file of that name, and the general picture is taken
    // instead. A file that is found but fails to read has no such fallback.
    if (name && *name && m_background.Load((std::string(name) + (wide ? "_16x9.img" : "_4x3.img")).c_str())) return;
    m_background.Load(wide ? "Loading_Screen_First_169.img" : "Loading_Screen_First_43.img");
}

void sLoadingScreen::EndZoneTransition() {
    PauseRumble(false);
    RWS::CStreamHandler::SetLoadingScreenCallback(nullptr, nullptr);
    // A picture that shows goes to black first, and ScreenDone then brings the game back. If the
    // sequence is over but its black remains, that is lifted here. Otherwise nothing is faded.
    if (m_isZoneLoad && (IsBecomingActive() || IsActive())) {
        FadePictureOut(kZonePictureOutSeconds);
    } else if (SequenceFinished() && gScreenFader.IsFlagSet(eFC_LoadingScreen)) {
        gScreenFader.FadeIn(eFC_LoadingScreen, kGameFadeSeconds);
    }
}

void sLoadingScreen::ShowScreen(eScreenImg image, unsigned milliseconds, bool doFadeIn, bool doFadeOut) {
    Begin(false, doFadeIn, doFadeOut);
    m_duration = milliseconds;
    m_splashScreenId = image;
    if (!IsStrap(image)) LoadScreen(image, &m_splashScreen);
    // Without a fade in the picture's turn comes at once, even while its file is being read; until
    // it arrives no splash picture is drawn.
    doFadeIn ? gScreenFader.FadeOut(eFC_LoadingScreen, kGameFadeSeconds) : BeginPicture();
}

void sLoadingScreen::LoadStrapScreens() {
    LoadScreen(eScreenImg_WZQStrap_A, &m_strapScreens[0]);
    LoadScreen(eScreenImg_WZQStrap_B, &m_strapScreens[1]);
}

void sLoadingScreen::UnloadStrapScreens() {
    for (cAsyncTexture& strap : m_strapScreens) strap.Reset();
}

void sLoadingScreen::Close() {
    RWS::CStreamHandler::SetLoadingScreenCallback(nullptr, nullptr);
    EnableHomeMenu(eHBB_HUD);
    UnloadStrapScreens();
    m_splashScreen.Reset();
    m_background.Reset();
    m_state = eState_None;
    m_canSkip = m_skipped = false;
    m_skipDelay = s_lastPictureTime = 0;
}

void sLoadingScreen::Render() {
    WatchSkipping();
    switch (m_state) {
        case eState_Fadeout_1:
            return WaitForBlack();
        case eState_Fadein_1:
            return WaitForPicture();
        case eState_WaitForZoneActivation:
            return WaitForZone();
        case eState_TimedWait:
            return WaitForTime();
        case eState_Fadeout_2:
            return WaitForPictureGone();
        case eState_Fadein_2:
            return WaitForGame();
        case eState_None:
            return;
    }
}

void sLoadingScreen::WatchSkipping() {
    if (m_skipDelay > 0) {
        // Taking at most what is left stops the count at exactly 0, which the next line tests for:
        // 10 left and a dt of 16 give 0.
        m_skipDelay -= std::min(m_skipDelay, UI_Manager::dt);
        if (m_skipDelay == 0) m_canSkip = true;
    }
    if (!m_canSkip) return;
    if (m_splashScreenId == eScreenImg_WZQStrap_A) AllowRenderBanIcon(true);
    if (Manager::GetInst()->GetButtons()->Pressed(WPAD_BUTTON_A)) m_skipped = true;
}

void sLoadingScreen::WaitForBlack() {
    // A zone stays black until the load of its picture has ended, well or badly. Splash screens
    // don't wait for theirs.
    if (!HasBecomeBlack() || (m_isZoneLoad && m_background.IsLoading())) return;
    BeginPicture();
    // Drawn in the same frame, so that the lifting black uncovers the picture and not the game.
    RenderLoadingScreen();
}

void sLoadingScreen::BeginPicture() {
    Manager::GetInst()->Enable(false, 0);
    if (m_isZoneLoad) {
        gScreenFader.ForceFadeIn(kPictureInSeconds);  // whoever else wanted black goes with the zone
    } else if (m_doFadeIn) {
        gScreenFader.FadeIn(eFC_LoadingScreen, kPictureInSeconds);
    } else {
        gScreenFader.SetFadedIn(eFC_LoadingScreen);
    }
    m_state = eState_Fadein_1;
    RWS::SendMsg("IGC_EnableBorder");
}

void sLoadingScreen::WaitForPicture() {
    RenderLoadingScreen();
    if (!m_isZoneLoad && m_skipped) return FadePictureOut(kSplashOutSeconds);
    if (gScreenFader.IsFading()) return;
    m_state = m_isZoneLoad ? eState_WaitForZoneActivation : eState_TimedWait;
    // A splash screen keeps the time that ShowScreen gave it; only a zone gets the patience and
    // the callback.
    if (!m_isZoneLoad) return;
    m_duration = kPatience;
    RWS::CStreamHandler::SetLoadingScreenCallback(AnimCb, nullptr);
}

bool sLoadingScreen::CountDown() {
    // 1000 milliseconds at a dt of 16 take 63 calls, the last of which takes the 8 that remain. A
    // duration of 0 is over at the first call.
    m_duration -= std::min(m_duration, UI_Manager::dt);
    return m_duration == 0;
}

void sLoadingScreen::WaitForZone() {
    RenderLoadingScreen();
    // The countdown runs just in frames when the zone manager isn't busy; a busy one halts it
    // without starting it over.
    if (!CZoneManager::GetInstance()->IsBusy() && CountDown()) EndZoneTransition();
}

void sLoadingScreen::WaitForTime() {
    RenderLoadingScreen();
    if (CountDown() || m_skipped) m_doFadeOut ? FadePictureOut(kSplashOutSeconds) : ScreenDone();
}

void sLoadingScreen::FadePictureOut(float seconds) {
    gScreenFader.FadeOut(eFC_LoadingScreen, seconds);
    m_state = eState_Fadeout_2;
}

// Once black is reached the picture is no longer drawn, so ScreenDone can free it.
void sLoadingScreen::WaitForPictureGone() { !m_doFadeOut || HasBecomeBlack() ? ScreenDone() : RenderLoadingScreen(); }

void sLoadingScreen::ScreenDone() {
    m_splashScreen.Reset();
    m_state = m_isZoneLoad ? eState_Fadein_2 : eState_None;
    // After a splash screen with a fade out the black stays, as no step here lifts it.
    if (!m_isZoneLoad) return;
    m_background.Reset();
    gScreenFader.FadeIn(eFC_LoadingScreen, kGameFadeSeconds);
}

// A zone may begin in a black of its own.
void sLoadingScreen::WaitForGame() {
    if (gScreenFader.IsFading()) return;
    m_state = eState_None;
    EnableHomeMenu(eHBB_HUD);
    // Undoes what StartZoneTransition switched off; the rumble was released earlier, in
    // EndZoneTransition.
    UI_Manager::PadStatus::EnableDetection(true);
}

void sLoadingScreen::RenderLoadingScreen() {
    RWS::MainLoop::Render::DefaultState();
    CheckHomeButtonInput();
    SuspendZTesting();
    if (m_isZoneLoad) {
        RenderZonePicture();
        RenderAnim();
    } else if (IsStrap(m_splashScreenId)) {
        // The two strap ids must be neighbours, as their difference is the index.
        RenderSplashScreen(m_strapScreens[m_splashScreenId - eScreenImg_WZQStrap_A].GetRaster(), true);
        if (m_splashScreenId == eScreenImg_WZQStrap_A) RenderKeyNames();
    } else {
        RenderSplashScreen(m_splashScreen.GetRaster(), m_splashScreenId == eScreenImg_Nunchuk);
    }
    ResumeZTesting();
}

void sLoadingScreen::RenderZonePicture() const {
    // Black lies under the picture, so the game stays hidden even when the picture failed to load.
    FillScreen(GetZ(0, eLayer_FeBg), {0, 0, 0, 255});
    if (!m_background.GetRaster()) return;
    // A copy, so that the raster and the scale don't stay in the shared table. The row must
    // already carry kSetUp, or Setup would drop the raster set just before it. The rectangle given
    // to Render stands in for the record's own position and size.
    sUILayout picture = *sUILayout::Fetch(eLayoutId_LoadingScreenBackground);
    picture.SetRaster(m_background.GetRaster(), false);
    picture.Setup(false, IsWideScreen());
    picture.Render(&kUntinted, 0, 0, sUILayout::DeviceWidth(), sUILayout::DeviceHeight(), sUILayout::kLayerDepth, 1);
}

void sLoadingScreen::RenderAnim() {
    constexpr float s_loadIconPeriod = 1 / 6.0f, kLongestStep = 1 / 30.0f;
    // A long stall counts as 1/30 of a second, so the dots don't race afterwards. As that is less
    // than the period, one subtraction is enough.
    m_loadIconTime += std::min(static_cast<float>(UI_Manager::dt) / 1000, kLongestStep);
    if (m_loadIconTime > s_loadIconPeriod) {
        m_loadIconTime -= s_loadIconPeriod;
        m_loadIcon = (m_loadIcon + 1) % eNumLoadIcons;
    }
    // The layout ids of the icons must be consecutive from eLayoutId_LoadIconBegin.
    const auto dots = static_cast<eLayoutId>(eLayoutId_LoadIconBegin + m_loadIcon);
    sUILayout::Fetch(dots)->Render(&kUntinted, sUILayout::kLayerDepth, 1);
}

}  // namespace HUD
