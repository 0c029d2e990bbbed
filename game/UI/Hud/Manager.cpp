/*
 * Steps and draws what lies over the HUD's windows, and decides whether a level's display is to be
 * seen. The attribute table ties messages to the handlers of the single instance that Create
 * makes. For a picture with a camera, Render asks whether a cutscene runs, moves the display's
 * alpha, steps the buttons and the shared clock, and then draws loading screen, fade, credits and
 * pad panel in that order. The zone and movie handlers change flags or the loading screen, and the
 * effect shows when Render next runs.
 */
#include "game/UI/Hud/Manager.h"

#include <string>
#include <utility>

#include "game/FMV/FMV.h"
#include "game/Objects/Settings/Options.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Credits.h"
#include "game/UI/Hud/Layout/sUILayout.h"
#include "game/UI/Hud/Loading/sLoadingScreen.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Hud/cManager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/UICore/Utils.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "platform/rw/draw/RwRenderState.h"

namespace HUD {

namespace {

// Levels and characters may send these; what the player sees of them, the windows show.
constexpr struct {
    const char *name, *format;
} kVocabulary[] = {
    {"IGCStart", "IGCInfo*"},
    {"IGCEnd", "IGCInfo*"},
    {"HUD_ShowMaxMinionsIcon", ""},
    {"HUD_CursorSelection", "Cursor::TargetInfo*"},
    {"HUD_MinionType", "HUD::eMinionType"},
    {"HUD_MinionCount", "HUD::MinionMsgData*"},
    {"HUD_MinionIdle", "HUD::MinionMsgData*"},
    {"HUD_MaxMinions", "RwInt32"},
    {"HUD_Gold", "RwInt32"},
    {"HUD_LifeForce", "RwInt32"},
    {"HUD_Gloamite", "RwInt32"},
    {"HUD_HordePower", "RwInt32"},
    {"HUD_Health", "HUD::HealthAndManaMsgData*"},
    {"HUD_Mana", "HUD::HealthAndManaMsgData*"},
    {"HUD_OnSpellSelect", "RwInt32"},
    {"UI_Forge_Trigger", ""},
    {"OpenTeleportUI", ""},
    {"UpdateMinionSelector", "HUD::sMinionSelector*"},
    {"LockVexilorum", ""},
    {"UnlockVexilorum", ""},
    {"UnlockVexilorum_Internal", ""},
    {"StartTutorial", ""},
    {"StartTutorial_Internal", ""},
    {"Notify_Objective", "sNotifyObjective*"},
    {"Objective_BroadcastStateChange", "int"},
};
constexpr int kNumMapZones = 16;

// The last rows of kAttributes tie these to their names. UpdateEnabled sends s_cutsceneQuery.
RWS::CEventId s_cutsceneQuery, s_bossQuery;

}  // namespace

const RWS::AttributeTable<Manager> Manager::kAttributes = {
    {RWS::iMsgRunningTick, &Manager::Tick},
    {RWS::iMsgRenderPrepared, &Manager::Render, 0},  // over all but the debug menu, which is older
    {ZoneMsg::ZoneActivate, &Manager::OnZoneActivate},
    {ZoneMsg::ZoneDeactivate, &Manager::OnZoneDeactivate},
    {"Notify_FMA_Start", &Manager::OnFmaStart},
    {"Notify_FMA_Ended", &Manager::OnFmaEnded},
    {"PlayCredits", &Manager::PlayCredits},
    {s_bossQuery, "QueryBoss"},
    {s_cutsceneQuery, "IGCActive"},
};

void Manager::Create() {
    RWS_ASSERT(!s_inst, "!s_inst");
    if (!s_inst) s_inst = new Manager;
    Settings::Options::Load();
}

// The pointer is null before the destructor runs, so whatever the teardown calls finds no instance
// any more.
void Manager::Destroy() {
    RWS_ASSERT(s_inst, "s_inst");
    delete std::exchange(s_inst, nullptr);
}

Manager::Manager() : sFadeable(12), m_moviePlayer(Movie::CreatePlayer()) {
    CacheTextures();
    UI_Manager::LoadStrings();
    UI_Manager::Create();
    sUILayout::Init(false);
    // The hook looks up s_inst at each call, as it is still null while this constructor runs and
    // null again during the destructor.
    Audio::Manager::SetMovieVolumeHook([](float factor) {
        if (s_inst && s_inst->m_moviePlayer) s_inst->m_moviePlayer->SetVolume(factor);
    });

    for (const auto& [name, format] : kVocabulary) ReplaceLinkedMsg(m_vocabulary.emplace_back(), name, format);
    // Zones count from 1: the names run from Activate_Map_Zone_1 to Activate_Map_Zone_16.
    for (int zone = 1; zone <= kNumMapZones; ++zone) {
        ReplaceLinkedMsg(m_vocabulary.emplace_back(), ("Activate_Map_Zone_" + std::to_string(zone)).c_str(), "");
    }
}

// All pictures go while there still is an engine.
Manager::~Manager() {
    Audio::Manager::SetMovieVolumeHook(nullptr);
    Movie::DestroyPlayer();
    Credits::Destroy();
    loadingScreen.Close();
    gScreenFader = {};
    UI_Manager::Destroy();
    // The table outlives the manager. CacheTextures passes over entries that have a texture, so
    // they must be null for the next manager to look them up afresh.
    for (sHudTexture& texture : hudTexture) texture.tex = nullptr;
}

void Manager::CacheTextures() {
    for (sHudTexture& texture : hudTexture) {
        if (texture.texName && !texture.tex) texture.tex = UI::Utils::FindTextureByName(texture.texName);
    }
}

// Switching off works at once, whatever the delay, since IsEnabled needs both m_active and a delay
// of 0. The delay must not be negative: UpdateEnabled counts down only from above 0. A new call
// replaces a delay that is still running.
bool Manager::Enable(bool active, int delay) {
    m_enableDelay = delay;
    return std::exchange(m_active, active);
}

bool Manager::IsEnabled() const {
    return m_active && m_enableDelay == 0 && !IGCActive() && !FMAActive() && !FMV::IsPlaying();
}

void Manager::StartLoadingScreen(const char* name, float fadeSeconds) {
    DisableHomeMenu(eHBB_HUD);
    if (auto* display = UIComponents::CUIHud::GetInstance()) display->SetVisible(0);
    loadingScreen.StartZoneTransition(name, fadeSeconds);
}

void Manager::StopLoadingScreen() {
    EnableHomeMenu(eHBB_HUD);
    loadingScreen.EndZoneTransition();
}

bool Manager::PlzWait() const { return loadingScreen.IsBecomingActive(); }
bool Manager::LoadingScreenActive() const { return loadingScreen.IsActive(); }
bool Manager::InLoadingSequence() const { return !loadingScreen.SequenceFinished(); }

// The answer is written through the pointer; without one, movie stays false. During a movie the
// display keeps its setting, but the loading screen ends all the same.
void Manager::OnZoneActivate() {
    bool movie = false;
    RWS::SendMsg("QueryMovieActive", &movie);
    if (!movie) Enable(true, 0);
    loadingScreen.EndZoneTransition();
}

void Manager::PlayCredits() { Credits::Play(true); }

void Manager::Tick() { cAsyncTexture::Clean(); }

// The query must come before IsEnabled, which reads m_igcActive, and the countdown after it. With
// Enable(true, 2) the display stays hidden for two pictures, at delays 2 and 1, and may fade in
// from the third.
void Manager::UpdateEnabled() {
    RWS::CMsg cutscene(s_cutsceneQuery);
    RWS::SendMsg(cutscene);
    m_igcActive = cutscene.pData != nullptr;
    desiredAlpha = IsEnabled() ? kOpaque : 0;
    if (m_enableDelay > 0) --m_enableDelay;
    UpdateAlpha();
}

void Manager::Render(RWS::CMsg& msg) {
    const auto* frame = static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData);
    if (!frame || !frame->Camera) return;
    UpdateEnabled();
    m_buttons.Update();
    UI_Manager::Update();

    // RenderCorners sets both states and leaves them so; these scopes put the old values back when
    // Render returns.
    const RwRenderStateScope test(rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONGREATER);
    const RwRenderStateScope reference(rwRENDERSTATEALPHATESTFUNCTIONREF, 0);
    loadingScreen.Render();
    WZQFrontEnd::cManager::GetInst()->HandleEvents(msg);
    // Slow motion is the level's: it doesn't slow down the way out of it.
    gScreenFader.Update(InLoadingSequence() ? frame->ActualFrameTick : frame->FrameTick);
    gScreenFader.Render();
    // A freeze halts the credits but not the pad panel below, which has to go on moving because
    // the end of its animation lifts the freeze.
    if (!UI_Manager::IsFrozen()) Credits::Update(frame->FrameTick);
    UI_Manager::PadStatus::Update();
    // A block on the buttons is lifted by the first picture in which nothing boots or loads.
    if (!UI_Manager::UIBusy()) m_buttons.Block(false);
}

Font::CFont* GetTitleFont() { return Font::FindFont("Smallfont"); }
Font::CFont* GetSmallFont() { return Font::FindFont("Smallfont"); }
Font::CFont* GetCreditsHeadingFont() { return Font::FindFont("fontHUD"); }

}  // namespace HUD
