/*
 * Walks a table of rows from the strap screen to the title, one row at a time. In each tick,
 * running or paused, Update asks whether the current row is over; if so, it stops that row, steps
 * on and starts the next. A row ends by its own test in IsCurrentScreenDone or by mbNext, which
 * the logos and a missing language picture use. Render draws for the language row alone. The row
 * that asks for the title also deletes the sequence, and the destructor copes with any row, since
 * Stop can come in the midst of the walk.
 */
#include "game/UI/Screens/Start/CBootSequence.h"

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/Core/Build.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Quads.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cManager.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/PlayThen.h"
#include "game/UI/UICore/Utils.h"
#include "game/UI/UIScreenManager.h"
#include "platform/rw/materials/RwTexture.h"

namespace BootSequence {

static constexpr sEntry cTable[] = {
    {eUID_StrapScreen, eMode_Strap, "", false},
    {eUID_Lang, eMode_Lang, "", false},
    {eUID_MesquoBoot, eMode_PlovaStoryboard, "UIBootMesquo.xaml", false},
    {eUID_BravelBoot, eMode_PlovaStoryboard, "UIBootBravel.xaml", false},
    {eUID_OrlendVelstromBoot, eMode_PlovaStoryboard, "UIBootOrlend.xaml", false},
    {eUID_ExitToTitleScreen, eMode_ExitToTitle, nullptr, false},
    {eUID_Invalid, eMode_End, nullptr, false},
};

static sLangEntry sLangTable[] = {
    {Locale::eLocaleID_English, "strapC_English"}, {Locale::eLocaleID_French, "strapC_French"},
    {Locale::eLocaleID_Italian, "strapC_Italian"}, {Locale::eLocaleID_German, "strapC_German"},
    {Locale::eLocaleID_Spanish, "strapC_Spanish"},
};

static constexpr float kLangSeconds = 5;
static CBootSequence* s_sequence = nullptr;
static RWS::CEventId s_movieEnded;

void Start() {
    Stop();
    DisableHomeMenu(eHBB_BootSequence);  // until the pictures of the controls are over
    s_sequence = new CBootSequence;
}

void Stop() {
    // The destructor sets s_sequence to null, so a second call deletes nothing.
    delete s_sequence;
    EnableHomeMenu(eHBB_BootSequence);
}

const RWS::AttributeTable<CBootSequence> CBootSequence::kAttributes = {
    {RWS::iMsgRunningTick, &CBootSequence::Update},
    {RWS::iMsgPausedTick, &CBootSequence::Update},
    {RWS::iMsgRenderPrepared, &CBootSequence::Render},
    {s_movieEnded, &CBootSequence::Next},
};

CBootSequence::CBootSequence() {
    FullScreenEffects::SetGammaDisableFlags(FullScreenEffects::kGammaOffForBootSequence);
    LinkMsg(RWS::iMsgRenderPrepared);
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
    ReplaceLinkedMsg(s_movieEnded, "Ended");
    mPlovaAssets = RWS::FileSystem::StreamFile("BootAssets");
    StartCurrentScreen();
}

CBootSequence::~CBootSequence() {
    s_sequence = nullptr;
    UnRegisterMsg(s_movieEnded);
    // A logo has a window to take down. Stopping the language row here would load the strings for
    // nothing.
    if (cTable[mScreen].mMode == eMode_PlovaStoryboard) StopCurrentScreen();
    // The lock marks that the startup assets are still held, so a later sequence doesn't drop the
    // same reference again.
    if (auto* startup = RWS::AssetTracker::FindList("Startup"); startup && startup->IsLocked()) {
        startup->SetLock(false);
        startup->DecRefCount();  // that of the program's start
    }
    UI::DumpAssets(mPlovaAssets);
    FullScreenEffects::ClrGammaDisableFlags(FullScreenEffects::kGammaOffForBootSequence);
}

void CBootSequence::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

const sLangEntry* CBootSequence::GetNunchuckScreenInfo(Locale::eLocaleID locale) {
    for (const sLangEntry& entry : sLangTable) {
        if (entry.mLocale == locale) return &entry;
    }
    return nullptr;
}

static RwTexture* GetLangTexture() {
    const sLangEntry* entry = CBootSequence::GetNunchuckScreenInfo(Locale::GetLocale());
    return entry ? entry->mTexture : nullptr;
}

void CBootSequence::Update(const RWS::MainLoop::sUpdateData& frame) {
    const bool accepted = m_presses.Read(0) & (EButton_Accept | EButton_Escape);
    // No row ends while the home menu is open, and the time of the language picture stands still,
    // as IsCurrentScreenDone isn't called then.
    if (IsHomeMenuOpen() || !(mbNext || IsCurrentScreenDone(accepted, frame.ActualFrameTick))) return;
    StopCurrentScreen();
    ++mScreen;
    // Has to stay the last step, because the title's row deletes this object in there.
    StartCurrentScreen();
}

void CBootSequence::StartCurrentScreen() {
    // Cleared before the switch, since the language case may set it at once.
    mbNext = false;
    switch (cTable[mScreen].mMode) {
        case eMode_Strap:
            return WZQFrontEnd::cManager::GetInst()->Boot();
        case eMode_Lang:
            // Textures for all languages in the table, because Render looks up the current locale
            // anew each time it draws.
            for (sLangEntry& entry : sLangTable) entry.mTexture = UI::Utils::FindTextureByName(entry.mTexName);
            // Without a row for the locale, or without its texture, the next Update moves on.
            mbNext = !GetLangTexture();
            return;
        case eMode_PlovaStoryboard:
            return StartLogo(cTable[mScreen]);
        case eMode_ExitToTitle:
            HUD::UI_Manager::PadStatus::EnableDetection(true);
            UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_Start);
            [[fallthrough]];
        default:
            SetEnabled(false);
            RWS::Delete(this);
    }
}

void CBootSequence::StartLogo(const sEntry& logo) {
    if (logo.mId == eUID_MesquoBoot) {
        UI::QueueMenuMusic("AFX_title_screen_loop.snd");
        UI::SetMixer("UI");
    }
    Plova::UIManager::GetInstance()->LoadWindow(logo.mName, logo.mName);
    UI::PlayThen<&CBootSequence::Next>(this, logo.mName, "Fade");
}

bool CBootSequence::IsCurrentScreenDone(bool accepted, float seconds) {
    const sEntry& entry = cTable[mScreen];
    if (entry.mMode == eMode_Strap) return !WZQFrontEnd::cManager::GetInst()->IsBooting();
    // The time is added before the button is looked at. With ticks of 0.5 s the eleventh ends the
    // picture, as 5.0 isn't more than 5.
    if (entry.mMode == eMode_Lang) return (m_langSeconds += seconds) > kLangSeconds || accepted;
    // No row in the table is skippable, so for players a logo ends through mbNext, and just
    // developer builds can cut it short.
    return accepted && (kDeveloper || entry.bSkippable);
}

void CBootSequence::StopCurrentScreen() {
    const sEntry& entry = cTable[mScreen];
    // The strings are loaded after the language picture and before the first logo's window.
    if (entry.mMode == eMode_Lang) Locale::LoadStringDB();
    if (entry.mMode == eMode_PlovaStoryboard) Plova::UIManager::GetInstance()->RemoveWindow(entry.mName);
}

void CBootSequence::Render() {
    constexpr RwRGBA kWhite{255, 255, 255, 255};
    const RwTexture* picture = cTable[mScreen].mMode == eMode_Lang ? GetLangTexture() : nullptr;
    if (!picture) return;
    HUD::RenderQuad(picture->raster, 0, 0, static_cast<float>(gREVCurrentEFBWidth),
                    static_cast<float>(gREVCurrentEFBHeight), HUD::GetZ(0, HUD::eLayer_FeFg), &kWhite);
}

}  // namespace BootSequence
