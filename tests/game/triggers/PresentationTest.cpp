// What texts, movies, screen effects and music send, pause and give back.
#include "game/Controllers/PadMsgs.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Triggers/Story/CUITrigger.h"
#include "game/PauseManager/PauseManager.h"
#include "game/PersistantData/SaveDataValue.h"
#include "game/ProgressTracking/CCutscenesTracker.h"
#include "game/System/Audio/Manager.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/UICore/MessageBox.h"
#include "game/UI/XamlHud/HudMsgs.h"
#include "tests/game/audio/Tones.h"
#include "tests/game/triggers/TriggerStage.h"

namespace {

class TriggerPresentation : public TriggerStage {
protected:
    TriggerPresentation() {
        m_steps["pause"] = [] { Pause::gPauseManager.SetPaused(Pause::ePC_PauseMenu); };
        m_steps["resume"] = [] { Pause::gPauseManager.SetUnPaused(~0u); };
        m_steps["screen?"] = [] {
            const HUD::cScreenFader& fader = HUD::gScreenFader;
            Tell(fader.IsFading() ? (fader.WantBlack() ? "darkens" : "clears") : fader.WantBlack() ? "black" : "clear");
        };
        putOnDisc("AFX_MixerSettings.csv", kTestMixers);
        for (const std::string piece : {"Wood", "Drums"}) putOnDisc(piece + ".snd", MusicFile(piece));
    }
    static Audio::Manager& Sound() { return *Audio::Manager::Instance(); }
};

// Its clips show three pictures.
struct ShortMovies : Movie::IPlayer {
    struct Clip : Movie::IClip {
        void DoNextFrame() override { ++pictures; }
        bool IsEOF() override { return pictures > 3; }
        void SetLooping(bool) override {}
        void Pause(bool) override {}
        Movie::Status GetStatus() override { return IsEOF() ? Movie::eStopped : Movie::ePlaying; }
        int pictures = 0;
    };
    Movie::IClip* CreateClip(const char* file, Movie::PlaybackMode) override {
        opened = file;
        return new Clip;
    }
    std::string opened;
};

}  // namespace

TEST(ScreenFader, IsBlackWhileAnybodyWantsIt) {
    HUD::cScreenFader fader;
    const auto framesToStandStill = [&] {
        int frames = 0;
        for (; fader.IsFading() && frames < 999; ++frames) fader.Update(1 / 30.f);
        return frames;
    };
    fader.FadeOut(HUD::eFC_ZoneTrigger | HUD::eFC_ArcadeMap, 2);
    fader.Update(0);
    EXPECT_EQ(framesToStandStill(), 60);
    fader.FadeIn(HUD::eFC_ZoneTrigger, 1);
    EXPECT_EQ(framesToStandStill(), 0);
    fader.SetFadedIn(HUD::eFC_ZoneTrigger);
    EXPECT_EQ(framesToStandStill(), 30) << "dark again, at the last speed";
    EXPECT_TRUE(fader.IsFadedOut());
    fader.ForceFadeIn(0);
    fader.Update(0);
    EXPECT_TRUE(fader.IsFadedIn()) << "without time, in no time";
}

TEST_F(TriggerPresentation, Texts) {
    const auto text = [](void* key) { return std::string(static_cast<const char*>(key)); };
    Triggers::CUITrigger* teacher = nullptr;
    Watch("MsgShowKeeper", [](void* data) {
        const auto& panel = *static_cast<UIComponents::KeeperData*>(data);
        return panel.pTitleID + std::string(",") + panel.pBodyID + "," + Text(panel.ScrollSpeed);
    });
    Watch("MsgShowTutorialText", [](void* data) { return static_cast<UIComponents::TutorialData*>(data)->p_textId; });
    Watch("UnlockVexilorum", text);
    Watch("LockVexilorum", text);
    Watch("StartTutorial", [&](void* data) {
        teacher = static_cast<Triggers::CUITrigger::sTutorialStartData*>(data)->behaviour;
        return static_cast<Triggers::CUITrigger::sTutorialStartData*>(data)->key;
    });
    m_steps["learn"] = [&] { teacher->SendTutorialCompletionMessage(); };
    m_steps["locked?"] = [] {
        bool locked = false;
        Tell(!Settings::GetSaveDataValue("DataTriggers", "Owl", locked, PersistantData::ESDG_Full) ? "unknown"
             : locked                                                                              ? "yes"
                                                                                                   : "no");
    };
    m_steps["box"] = [] { (new MessageBox::CMsgBox)->Init(); };
    m_steps["ok"] = MessageBox::DeleteAll;
    static constexpr Case kCases[] = {
        {"a keeper", "CKeeperTrigger 0:go 2:Owl 3:Hello 4:Hoot", "go", "MsgShowKeeper(Owl,Hello,10)"},
        {"a hint", "CTutorialTrigger 0:go 1:Jump 2:", "go", "MsgShowTutorialText(Jump)"},
        {"an entry", "CUITrigger 0:Owl 1:open 2:shut", "locked? shut locked? open locked?",
         "unknown LockVexilorum(Owl) yes UnlockVexilorum(Owl) no"},
        {"one message for all", "CUITrigger 0:Owl 1:go 2:go 3:go 4:learnt", "go | learn",
         "UnlockVexilorum(Owl) StartTutorial(Owl) | learnt"},
        {"a box", "CPlaceHolderMsgTrigger 0:go 1:read 2:Hi", "+1 go box +3 paused? ok +2 paused?",
         "paused read running"},
        {"none could be made", "CPlaceHolderMsgTrigger 0:go 1:read 2:Hi", "+1 go +2 paused?", "read running"},
        {"another is open", "CPlaceHolderMsgTrigger 0:go 1:read 2:Hi", "+1 box go ok +2 paused?", "running"},
        {"a box as somebody else's pause ends", "CPlaceHolderMsgTrigger 0:go 1:read 2:Hi",
         "pause +1 resume go box +3 paused? ok +2 paused?", "paused read running"},
        {"somebody else's pause stays", "CPlaceHolderMsgTrigger 0:go 1:read", "+1 go +2 pause +1 go +2 paused?",
         "read read paused"},
    };
    PlayAll(kCases);
}

#define MOVIE "CMovieTrigger 0:go 1:over 2:a.b.thp 3:a.b.thp"
TEST_F(TriggerPresentation, Movies) {
    putOnDisc("FMV/a.b.mo", "pictures");
    ShortMovies player;
    m_steps["player"] = [&] { HUD::Manager::GetInst()->SetMoviePlayer(&player); };
    m_steps["A"] = [] { host::remote(0).buttons = WPAD_BUTTON_A; };
    m_steps["AB"] = [] { host::remote(0).buttons = WPAD_BUTTON_A | WPAD_BUTTON_B; };
    m_steps["release"] = [] { host::remote(0).buttons = 0; };
    m_steps["music"] = [] { Sound().QueueMusic("Wood.snd", 0); };
    m_steps["file?"] = [&] { Tell(player.opened); };
    m_steps["movie?"] = [] {
        Tell(ProgressTracking::CCutscenesTracker::GetInstance()->IsInMovie() ? "movie" : "game");
    };
    m_steps["holds?"] = [] {
        bool active = false;
        RWS::SendMsg("QueryMovieActive", &active);
        Tell(std::string("[") + Sound().GetCurrentMixer()->name + (active ? ",active" : "") +
             (Triggers::Activator::GetGlobalEnabled() ? "" : ",silent") + (Zones().GetRenderZone() ? "" : ",hidden") +
             (Pause::gPauseManager.IsFlagSet(Pause::ePC_Default) ? ",paused" : "") + "]");
    };
    static constexpr Case kCases[] = {
        {"all is taken and given back", MOVIE, "player go go +1 file? holds? +3 | +1 | +3 holds? screen?",
         "/FMV/a.b.mo [FMV,active,silent,hidden,paused] | over | [Default] clear"},
        {"and again", MOVIE, "player go +5 go +5", "over over"},
        {"it waits for the music", MOVIE, "player music +3 go +14 holds? +3 holds?",
         "[Default,active] [FMV,active,hidden,paused]"},
        {"black until the first picture", MOVIE " 5#1", "player go screen? +1 screen?", "black clears"},
        {"black at the end", MOVIE " 6#1", "player go +9 screen?", "over black"},
        {"or a fade", MOVIE " 6#2", "player go +5 screen?", "over clears"},
        {"skipped with two buttons", MOVIE, "player go A +1 AB +1 release | +1", "| over"},
        {"unless it is forbidden", MOVIE " 7#0", "player go AB +4 | +1 release", "| over"},
        {"without a file", MOVIE " 3:none 5#1", "player go +1 | +3 holds? screen?", "over | [Default] clears"},
        {"with a file that is no movie", MOVIE, "go +2 | +3 holds?", "over | [Default]"},
        {"its zone goes meanwhile", MOVIE, "player go +1 reload +3 holds?", "[Default]"},
        {"and the game is no movie for ever", MOVIE, "player go +1 movie? reload movie? go reload movie?",
         "movie game game"},
        {"a video that doesn't start", "FMVTrigger 0:go 1:over 2:intro 5#0", "+3 go holds? +2 holds? paused?",
         "[Default,paused] over [Default] running"},
        {"the same without a fade", "FMVTrigger 0:go 1:over 4#0 5#0", "go | +3 paused?", "over | running"},
    };
    PlayAll(kCases);

    Begin(MOVIE);
    for (const char* name :
         {"MsgEnableCutsceneVisibility", "MovieStart", "IGC_EnableBorder", "MovieEnd", "MsgDisableCutsceneVisibility"})
        Watch(name);
    EXPECT_EQ(Play("player go | +5"),
              "MsgEnableCutsceneVisibility MovieStart | IGC_EnableBorder MovieEnd over MsgDisableCutsceneVisibility");
}

#define SHAKE "CamMsgShakeCamera(2,3)"
TEST_F(TriggerPresentation, ScreenTimeAndMusic) {
    Watch("AudioStopAllSFX");
    Watch("CamMsgShakeCamera", [](void* data) {
        const auto& shake = *static_cast<Camera::CameraShakeParameters*>(data);
        return Text(shake.amplitude) + "," + Text(shake.duration);
    });
    Watch("MsgPlayRumble", [](void* data) { return Text(static_cast<InputDevices::RumbleStartData*>(data)->m_value); });
    Watch("MsgStopBigRumble");
    Watch("MsgStopSmallRumble");
    m_steps["speed?"] = [] { Tell(Text(Record().GlobalTimeMod)); };
    m_steps["music?"] = [] { Tell(Sound().IsMusicPlaying() ? Sound().GetCurrentMusicName() : "silence"); };
    static constexpr Case kCases[] = {
        {"out and in", "CFadeTrigger 2=0.1 3:out 4:dark; CFadeTrigger 1#1 2=0.1 3:in 4:light",
         "out +3 screen? +1 in +1 screen? +9", "black dark clears light"},
        {"while paused; twice reports twice", "CFadeTrigger 2=0.1 3:out 4:dark", "pause out out +9", "dark dark"},
        {"a swirl, once", "CSwirlTrigger 0:go 1:dark", "go go +9 paused?", "AudioStopAllSFX dark paused"},
        {"a swirl, and the game goes on", "CSwirlTrigger 0:go 1:dark", "go resume +2", "AudioStopAllSFX dark"},
        {"a distortion shows nothing", "CDistortionTrigger 0:go", "go go +1", ""},
        {"a shake, once", "CScreenShakeTrigger 0:go 2=2 3=3 4#1",
         "IGCStart go IGCEnd StartFMAEvent=1 go | StartFMAEvent go go", "| " SHAKE},
        {"also in cutscenes", "CScreenShakeTrigger 0:go 2=2 3=3 6#1", "IGCStart go go IGCEnd", SHAKE " " SHAKE},
        {"slow for real seconds", "CSlowMoTrigger 0:in 2=0.01 3=0.25 4=0.01 5=0.29",
         "in +9 speed? +1 speed? in +1 speed?", "0.25 1 0.25"},
        {"slow until told, once", "CSlowMoTrigger 0:in 1:out 2=0.01 3=0.25 4=0.01 6#1",
         "in +30 speed? out in +1 speed?", "0.25 1"},
        {"a rumble begins anew", "CPadRumbleTrigger 0:go 2=0.5 3=0.09", "go +2 go +2 | +9",
         "MsgPlayRumble(0.5) MsgPlayRumble(0.5) | MsgStopBigRumble"},
        {"one tick without a time", "CPadRumbleTrigger 0:go 1#1", "go | +1", "MsgPlayRumble(0) | MsgStopSmallRumble"},
        {"nor beyond its zone", "CPadRumbleTrigger 0:go 3=9", "go | reload", "MsgPlayRumble(0) | MsgStopBigRumble"},
        {"only its own music", "MusicTrigger 0:Wood.snd 1:calm 2=0 3:hush 4=0; MusicTrigger 0:Drums.snd 1:fight 2=0",
         "calm music? fight hush +1 music? calm hush +1 music?", "Wood.snd Drums.snd silence"},
    };
    PlayAll(kCases);
}

// A hero and an enemy, each without model or graph.
TEST_F(TriggerPresentation, WhatCharactersSetOff) {
    Characters::CPlayerController second;
    second.SetPadNumber(1);
    Begin(
        "CPadRumbleTrigger 0:Hit; CScreenShakeTrigger 0:Hit 4#1; AreaTriggerBox 0:In [AreaTriggerBase] 0#1 3#0 5#0;"
        "CSTDVariableModifier 0:In 1:Steps 2:+2; CSTDVariableModifier 0:In 1:Wet 2:+1; CSTDVariableModifier 0:In "
        "1:Speed 2:+1;"
        "CSTDVariableModifier 0:Plain 1:Steps 2:+50; CCharacterBehaviour 6#2; CCharacterBehaviour 6#0 at:9,0,0");
    const auto find = [](const char* entity) -> Characters::CCharacterBehaviour& {
        auto* found = Zones().GetActiveZone()->GetAssetList()->FindEntity(assets::NameGUID(entity));
        return dynamic_cast<Characters::CCharacterBehaviour&>(*found);
    };
    Characters::CCharacterBehaviour &hero = find("entity8"), &enemy = find("entity9");
    Watch("CamMsgShakeCamera");
    Watch("MsgPlayRumble",
          [](void* data) { return std::to_string(static_cast<InputDevices::RumbleStartData*>(data)->m_pad); });
    Watch("MsgStopBigRumble",
          [](void* data) { return std::to_string(static_cast<InputDevices::RumbleStopData*>(data)->m_pad); });
    m_steps["hero"] = [&] { RWS::SendMsg("Hit", &hero); };
    m_steps["enemy"] = [&] { RWS::SendMsg("Hit", &enemy); };

    EXPECT_EQ(Play("hero enemy"), "") << "no player has to do with either";
    hero.SetPlayerController(&second);
    enemy.GetAIController()->SetAttacker(&hero);
    EXPECT_EQ(Play("enemy | hero"), "CamMsgShakeCamera MsgPlayRumble(1) | MsgPlayRumble(1)");

    StateTransition::CStateMachine& machine = *hero.GetStateMachine();
    machine.SetData("Wet", false);
    machine.SetData("Speed", 0.5f);
    EXPECT_NE(Play("+2").find("MsgStopBigRumble(1)"), std::string::npos);
    RWS::SendMsg("Plain", &hero.GetActivator());
    EXPECT_EQ(machine.GetData<int>("Steps"), 4);
    EXPECT_EQ(machine.GetData<int>("Wet"), 1);
    EXPECT_EQ(machine.GetData<float>("Speed"), 0.5f);
    End();
}
