// The display with the disc's own windows: data and messages go in, and what a player would see comes out.
#include <cmath>
#include <functional>
#include <string>
#include <vector>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/BootMenu/CBootMenuManager.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Plova/Controls/Image.h"
#include "game/UI/Plova/Controls/TextBlock.h"
#include "game/UI/Plova/Transform.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/XamlHud/CFMABorder.h"
#include "game/UI/XamlHud/CUIHud.h"
#include "tests/game/RealDiscGame.h"

namespace {

using Characters::CCharacterBehaviour;
using UIComponents::CUIHud;

class LevelDisplay : public RealDiscGame {
protected:
    static constexpr int kSecond = 30;  // frames

    struct Ear : RWS::CEventHandler {
        explicit Ear(const char* message) { ReplaceLinkedMsg(id, message); }
        void HandleEvents(RWS::CMsg& msg) override { heard.push_back(msg.pData); }
        RWS::CEventId id;
        std::vector<void*> heard;
    };

    LevelDisplay() {
        Display().SetHudVisibilityLock(false);
        Frames(10);  // until the saved files have been looked at
    }

    static CUIHud& Display() { return *CUIHud::GetInstance(); }
    static Plova::UIManager& Windows() { return *Plova::UIManager::GetInstance(); }
    static Session::PlayerData& Player(unsigned player = 0) {
        return *Session::CSessionData::GetInstance()->GetPlayerData(player);
    }
    static void Join(unsigned player, Session::CharacterType hero) {
        Player(player) = {.characterType = hero, .health = 10, .maxHealth = 10};
        Frames(kSecond);
    }

    static bool Shows(const char* window) { return Windows().IsWindowVisible(window); }
    static bool Plays(const char* window, const char* storyboard) {
        return Windows().GetNumberOfAnimationsPlaying(window, storyboard) > 0;
    }
    static Plova::UIElement& Find(const char* window, std::string_view element) {
        return *Windows().FindElement(window, std::string(element).c_str());
    }
    static bool IsLit(const std::string& element) { return Find("mainhud1", element).GetOpacity() > 0; }
    static std::string Text(const char* window, const char* element) {
        const std::u16string text = Find(window, element).GetAsTextBlock()->GetText();
        return {text.begin(), text.end()};
    }
    static std::string Beads() {
        std::string beads;
        for (int bead = 1; bead <= 10; ++bead) beads += IsLit("Bead" + std::to_string(bead)) ? 'o' : '-';
        return beads + (IsLit("Alarm") ? " alarm" : "") + (HeartBeats() ? " heart" : "");
    }
    static bool HeartBeats() { return Windows().IsSoundPlaying(Windows().IsSoundLoaded("AFX_UI/AFX_UI_TON_hearbeat")); }
    static std::string Faces() {
        std::string faces;
        for (const std::string hero : {"Earth", "Air", "Forest", "Sea", "Fire"}) {
            if (IsLit(hero) && Find("mainhud1", hero).GetRenderTransform()->m_pData.Scale.y == 1) faces += hero;
        }
        return faces;
    }
};

TEST_F(LevelDisplay, BeadsFollowHealth) {
    const std::pair<int, const char*> steps[] = {
        {10, "oooooooooo"}, {7, "ooooooo---"}, {2, "oo-------- alarm heart"},  {1, "o--------- alarm heart"},
        {3, "ooo-------"},  {9, "ooooooooo-"}, {-4, "---------- alarm heart"}, {10, "oooooooooo"},
        {14, "oooooooooo"},
    };
    Join(0, Session::ctThrennOfEarth);
    for (const auto& [health, beads] : steps) {
        Player().health = health;
        Frames(3 * kSecond);
        EXPECT_EQ(Beads(), beads) << health;
    }
}

TEST_F(LevelDisplay, TheHeartIsOnlyHeardWhileItsBeadsAreSeen) {
    Join(0, Session::ctThrennOfEarth);
    Player().health = 2;
    const struct {
        const char* what;
        std::function<void()> step;
        bool beats;
    } steps[] = {
        {"hurt", [] { Display().SetVisible(1); }, true},
        {"menu", [] { Display().SetVisible(0); }, false},
        {"back", [] { Display().SetVisible(1); }, true},
        {"cutscene", [] { Display().SetCutsceneVisibilityOverride(1); }, false},
        {"over", [] { Display().SetCutsceneVisibilityOverride(0); }, true},
        {"left", [] { Player().characterType = Session::ctInvalid; }, false},
        {"joined", [] { Player().characterType = Session::ctThrennOfSea; }, true},
    };
    for (const auto& [what, step, beats] : steps) {
        step();
        Frames(2 * kSecond);
        EXPECT_EQ(HeartBeats(), beats) << what;
    }
}

TEST_F(LevelDisplay, EachQuarterOfTheComboPaysOnce) {
    const struct {
        float hits;
        const char* score;
    } steps[] = {{1, "0"}, {8, "100"}, {10, "5,100"}, {0, "5,100"}, {3, "5,100"}, {10, "5,100"}, {6, "5,100"}};
    Join(0, Session::ctThrennOfEarth);
    for (const auto& [hits, score] : steps) {
        Player().hitCountMeter = hits;
        Frames(kSecond);
        EXPECT_EQ(Text("score1", "UI_HUD_Score"), score) << hits;
        EXPECT_NEAR(Find("mainhud1", "Light").Width, 8 * hits, 0.01f);
        EXPECT_EQ(IsLit("Star"), hits == 10) << hits;
    }

    Display().Reset();  // a level that is continued, with what had been earned there
    Player().hitCountMeter = 6;
    Frames(kSecond);
    EXPECT_EQ(Player().score, 5100u);
    Player().hitCountMeter = 8;
    Frames(kSecond);
    EXPECT_EQ(Player().score, 6100u);
}

TEST_F(LevelDisplay, ScoresAndFindsShowWhatChanged) {
    Join(0, Session::ctThrennOfEarth);
    Display().SetNextScoreUpdateType(0, Session::ctThrennOfAir);
    const std::pair<unsigned, const char*> scores[] = {
        {500, "UI_HUD_Score_Update_Purple"}, {600, "UI_HUD_Score_Update"}, {540, "P1_BigPulse"}};
    for (const auto& [score, storyboard] : scores) {
        Player().score = score;
        Frames();
        EXPECT_TRUE(Plays("score1", storyboard) && Text("score1", "UI_HUD_Score") == std::to_string(score)) << score;
        Frames(kSecond);
    }

    Session::SharedData& found = *Session::CSessionData::GetInstance()->GetSharedData();
    found.eggs = 2;
    Frames(2);
    EXPECT_EQ(Text("pickups1", "UIHUDPickUpEggCount"), "2/8");
    EXPECT_TRUE(Plays("pickups1", "UI_PICKUPS_EGG") && !Plays("pickups2", "UI_PICKUPS_EGG"));
    Join(1, Session::ctThrennOfAir);
    found.goldenEggs = 1;
    Frames();
    EXPECT_TRUE(Plays("pickups2", "UI_PICKUPS_GOLDENEGG") && Shows("mainhud2") && !Shows("start2"));
}

TEST_F(LevelDisplay, OneFaceIsLeftHoweverFastHeroesChange) {
    Join(0, Session::ctThrennOfEarth);
    for (int frames = 1; frames < 12; ++frames) {
        for (const auto hero : {Session::ctThrennOfAir, Session::ctThrennOfForest, Session::ctThrennOfSea}) {
            Player().characterType = hero;
            Frames(frames);
        }
        Frames(kSecond / 2);
        EXPECT_EQ(Faces(), "Sea") << frames;
    }
}

TEST_F(LevelDisplay, LocksAndCutscenesOnlyNoteTheWish) {
    const std::pair<std::string, bool> cases[] = {
        {"s", true},     {"lsu", false}, {"lsu+-", true}, {"s++-", false},  {"s++--", true},
        {"s+h-", false}, {"+s-", true},  {"s-+-", true},  {"s-++-", false},
    };
    for (const auto& [steps, shown] : cases) {
        RWS::SendMsg("MsgHideHUD");
        for (const char step : steps) {
            if (step == 'l' || step == 'u') Display().SetHudVisibilityLock(step == 'l');
            if (step == 's' || step == 'h') RWS::SendMsg(step == 's' ? "MsgShowHUD" : "MsgHideHUD");
            if (step == '+') RWS::SendMsg("MsgEnableCutsceneVisibility");
            if (step == '-') RWS::SendMsg("MsgDisableCutsceneVisibility");
        }
        EXPECT_EQ(Shows("exclamation1"), shown) << steps;
        while (Display().IsAnyCutsceneActive()) Display().SetCutsceneVisibilityOverride(0);
    }

    // Developers can end every hold at once.
    const RWS::DebugMenu::CEntry* menu = RWS::DebugMenu::Add("UI")->Find("HUD");
    for (int hold = 0; hold < 3; ++hold) Display().SetCutsceneVisibilityOverride(1);
    menu->Find("Force HUD on")->Edit(1);
    Frames();
    EXPECT_TRUE(Shows("exclamation1"));
    menu->Find("Windows")->Find("exclamation1")->Edit(1);
    menu->Find("Animations")->Find("boss")->Find("boss : SwapperIN")->Edit(1);
    EXPECT_TRUE(!Shows("exclamation1") && Plays("boss", "SwapperIN"));
}

TEST_F(LevelDisplay, NewWordsGetTheirFullTimeWheneverTheyCome) {
    UIComponents::TutorialData hint{"test_hint"};
    UIComponents::KeeperData words{nullptr, "ui_yes", 0};
    const auto isDown = [] {
        return Find("UI_TutorialsText", "UI_HUD_Shimmer_BackingGRID").GetRenderTransform()->m_pData.Translate.y == 0;
    };
    for (const int frames : {2, 60, 112, 116, 129, 132, 150}) {
        for (const int wait : {frames, 105}) {
            RWS::SendMsg("MsgShowTutorialText", &hint);
            RWS::SendMsg("MsgShowKeeper", &words);
            Frames(wait);
        }
        EXPECT_TRUE(isDown() && Shows("keeper")) << frames;
        Frames(kSecond + 10);
        EXPECT_FALSE(isDown() || Shows("keeper")) << frames;
    }

    words.pBodyID = "test_keeper";  // it must roll first
    RWS::SendMsg("MsgShowKeeper", &words);
    Frames(5 * kSecond);
    EXPECT_TRUE(Shows("keeper"));
    Frames(6 * kSecond);
    EXPECT_FALSE(Shows("keeper"));
}

TEST_F(LevelDisplay, WhatMayShowAtOnceDoesNotOverlap) {
    const std::pair<const char*, const char*> places[] = {
        {"exclamation1", "P1_HUD"},
        {"exclamation1", "P2_HUD"},
        {"exclamation1", "Timer"},
        {"exclamation1", "P1_Pickups"},
        {"exclamation1", "P2_Pickups"},
        {"exclamation1", "BossHealth"},
        {"CongratulationsText", "Ribbon"},
        {"keeper", "Paper"},
        {"UI_TutorialsText", "UI_HUD_Shimmer_BackingGRID"},
    };
    for (const float width : {938.0f, 720.0f}) {  // the wide layout's edges need a little more than 4:3 has
        std::vector<const Plova::UIElement*> others;
        for (const auto& [window, name] : places) {
            Windows().GetWindow(window)->StartLayout(0, 0, width, 528);
            const Plova::UIElement& one = Find(window, name);
            for (const Plova::UIElement* other : others) {
                EXPECT_TRUE(one.BottomRight.x <= other->TopLeft.x || other->BottomRight.x <= one.TopLeft.x ||
                            one.BottomRight.y <= other->TopLeft.y || other->BottomRight.y <= one.TopLeft.y)
                    << name << " at " << width;
            }
            others.push_back(&one);
        }
    }
}

TEST_F(LevelDisplay, NobodyWaitsForABanner) {
    Ear intro("TTIntroFinished"), over("TTGameOverFinished");
    RWS::SendMsg("TTTriggerIntro");
    EXPECT_EQ(intro.heard.size(), 1u);
    for (size_t trial = 1; trial <= 2; ++trial) {
        Display().LoadDiveziVarozeAssets();
        for (int time = 0; time < 2; ++time) {
            RWS::SendMsg("TTTriggerGameOver");
            EXPECT_EQ(Display().TextOverlayActive(), time == 0);
            Frames(3 * kSecond);
            EXPECT_EQ(over.heard.size(), trial);
        }
        Display().ReleaseDiveziVarozeAssets();
        EXPECT_EQ(RWS::AssetTracker::FindList("Tournament"), nullptr);
    }
}

TEST_F(LevelDisplay, TheBarBelongsToOneBossAndGoesWithHim) {
    Display().SetHudVisibilityLock(true);
    Ear created("MsgCharacterCreated");
    BootMenu::CBootMenuManager::GetInstance()->GetRootEntity()->FindByName("TestLevelDisplay")->LaunchZone();
    Frames(kSecond);
    EXPECT_TRUE(Shows("exclamation1") && Shows("mainhud1") && Shows("start2") && !Shows("boss"));
    std::vector<CCharacterBehaviour*> bosses;
    for (void* made : created.heard) {
        auto* character = static_cast<CCharacterBehaviour*>(made);
        if (character->GetHudIconName()) bosses.push_back(character);
    }
    ASSERT_EQ(bosses.size(), 2u);
    const auto bar = [] {
        Frames(kSecond / 2);
        if (!Shows("boss")) return std::string("none");
        return Find("boss", "UI_BossImage").GetAsImage()->GetTexture()->name +
               (" " + std::to_string(std::lround(Find("boss", "healthbar_main").Width / 3.68f))) +
               (Find("boss", "Shutter").Height > 0 ? " shut" : "");
    };

    RWS::SendMsg("BossHUDOn", bosses[0]);
    bosses[0]->SetHitPoints(10);
    for (const char* message : {"BossHUDOff", "DeactivateBossHUD"}) RWS::SendMsg(message, bosses[1]);
    EXPECT_EQ(bar(), "UI_Boss_Metronome 25");
    RWS::SendMsg("BossHUDOn", bosses[1]);
    RWS::SendMsg("DeactivateBossHUD", bosses[1]);
    EXPECT_EQ(bar(), "UI_Boss_Owl 100 shut");
    bosses[1]->RegisterForDelete();  // he is no boss by his kind, and leaves without a word
    EXPECT_EQ(bar(), "none");
    RWS::SendMsg("ZoneActivate");
    RWS::SendMsg("BossHUDOn", bosses[0]);
    EXPECT_EQ(bar(), "UI_Boss_Metronome 25");
    RWS::CEventId beaten;
    RWS::CEventHandler::RegisterMsg(beaten, "BossHUDOff");
    Characters::SendMsgAbout(beaten, bosses[0]);  // as minds do
    EXPECT_EQ(bar(), "none");
}

TEST_F(LevelDisplay, BordersGrowOnFromWhereTheyHadShrunkTo) {
    HUD::CFMABorder border;
    const auto after = [&](bool sequence, float seconds) {
        RWS::SendMsg("StartFMAEvent", RWS::MsgWordFromInt(sequence));
        RWS::MainLoop::sUpdateData frame{.ActualFrameTick = seconds};
        RWS::SendMsgToEventHandler(RWS::iMsgRunningTick, &frame, &border);
        return std::lround(border.GetHeight());
    };
    EXPECT_EQ(after(true, 0.1f), 16);
    EXPECT_EQ(after(false, 0.05f), 0);
    EXPECT_EQ(after(true, 0), 8);
    EXPECT_EQ(after(true, 9), 40);
    RWS::SendMsg("MSG_GKillFMABorder");
    EXPECT_EQ(after(true, 0), 0);
}

}  // namespace
