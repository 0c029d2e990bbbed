#include "game/Objects/Zone/CZoneManager.h"

#include "game/Controllers/InputSwitches.h"
#include "game/LoadSave/CLoadSaveManager.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugDraw/Manager.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/UI/UIScreenManager.h"
#include "tests/game/ZoneGame.h"

using Cmd = CZoneCmd;

extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

// 0 without the sanitizer, which alone counts them.
static size_t AllocatedBytes() {
    return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : 0;
}

class ZoneChange : public ZoneGame {
protected:
    ZoneChange() {
        PutFile("EnForest11", ZoneFile({Zone(), Ground(), TestEntity("oak")}));
        PutFile("EnForest12", ZoneFile({Zone(), Ground(), TestEntity("fir")}));
        Open();
        CTestEntity::log.clear();
    }
    ~ZoneChange() override {
        RWS::SetMsgObserver(nullptr);
        RWS::SetAssertObserver(nullptr);
    }

    static std::string Commands() {
        static constexpr const char* kNames[] = {
            "LoadAssets", "LoadTxd",         "LoadZone",        "LoadStream",    "DumpSpawns", "Dump",
            "Activate",   "StopSyncFX",      "Purge",           "FadeOut",       "FadeIn",     "Quit",
            "FMV",        "LoadTransitions", "WaitForAudioEnd", "DestroyPlayers"};
        std::string text;
        for (const Cmd& cmd : Zones().GetCommands()) {
            text += std::string(" ") + kNames[cmd.mCmd];
            if (cmd.mName) text += ":" + *cmd.mName;
        }
        return text;
    }
    // The entities' log gets the messages, too, but for those of every frame.
    static void RecordMsgs() {
        RWS::SetMsgObserver([](const RWS::CMsg&, const char* name) {
            const std::string_view text(name);
            if (text.starts_with("iMsg") || text == "GetPlayer" || text == "GetSkyDome") return;
            if (text == "IGCActive" || text == "GetPointerPositionEvent" || text == "GetRawPadButtonMask") return;
            if (text == "GetPadButtonsEvent") return;
            if (text == "PadConnectStatusEvent" || DebugLib::Manager::Instance()->IsAsking()) return;
            CTestEntity::log += " " + std::string(text);
        });
    }
};

TEST_F(ZoneChange, IsThisListOfCommandsAndMessages) {
    Enter("EnForest11");
    CTestEntity::log.clear();
    RecordMsgs();
    Zones().Activate("EnForest12", nullptr, &CZoneManager::sDefaultTransitionIn, &CZoneManager::sDefaultTransitionOut);
    EXPECT_EQ(Commands(),
              " FadeOut WaitForAudioEnd DumpSpawns Dump LoadTxd:EnForest12 LoadZone:EnForest12 Activate:EnForest12 "
              "Purge FadeIn StopSyncFX");
    EXPECT_FALSE(InputDevices::IsEnabled());
    Frames();
    EXPECT_EQ(
        CTestEntity::log,
        " MsgStopAllRumble ZoneTransitionBegin ZoneSpawnsDumping CopyZoneStatsToTracker UpdateLevelStats "
        "ZoneDeactivate "
        "ZoneUnCache MSG_GKillFMABorder -oak +fir !fir ZonePreCache FindPlayerSpawners ZoneActivate QueryMovieActive "
        "CheatMsg_OneHitKill CheatMsg_Invincibility CheatMsg_DoubleSpeed CheatMsg_EnemyPoison ZoneTransitionEnd");
    EXPECT_FALSE(Zones().IsBusy());
    EXPECT_TRUE(InputDevices::IsEnabled());
    EXPECT_STREQ(Zones().GetActiveZone()->GetName(), "EnForest12");
    EXPECT_STREQ(Zones().GetActiveLevelName(), "EnForest1");
    EXPECT_FALSE(Zones().ZoneLoaded("EnForest11"));
    Frames(2);
    EXPECT_TRUE(RWS::MainLoop::Logic::IsRunning());
}

TEST_F(ZoneChange, OfTwoInARowTheSecondWins) {
    Zones().Activate("EnForest11", nullptr, nullptr, nullptr);
    EXPECT_FALSE(Zones().Activate("EnForest11", nullptr, nullptr, nullptr)) << "it is on its way";
    EXPECT_STREQ(Enter("EnForest12")->GetName(), "EnForest12");
    EXPECT_EQ(CTestEntity::log, " +oak !oak -oak +fir !fir");
    EXPECT_FALSE(Zones().ZoneLoaded("EnForest11"));
}

TEST_F(ZoneChange, BuildsTheActiveZoneAnewFromMemory) {
    Enter("EnForest11");
    std::filesystem::remove(discPath("EnForest11"));
    EXPECT_TRUE(Enter("EnForest11"));
    EXPECT_EQ(CTestEntity::log, " +oak !oak -oak +oak !oak");

    Zones().Activate(nullptr, nullptr, nullptr, nullptr);
    Frames();
    EXPECT_FALSE(Zones().GetActiveZone()) << "without a name the level is only emptied";
    EXPECT_EQ(CTestEntity::alive, 0);
}

TEST_F(ZoneChange, WaitsForASave) {
    const LoadSave::CLoadSaveManager saves;
    Enter("EnForest11");
    RWS::SendMsg("AutoSaveGame");
    Zones().Activate("EnForest12", nullptr, nullptr, nullptr);
    RWS::SendMsg(RWS::iMsgFrameEnd);
    EXPECT_EQ(Commands(), " LoadZone:EnForest12 Activate:EnForest12 Purge StopSyncFX");
    Frames(5);
    EXPECT_STREQ(Zones().GetActiveZone()->GetName(), "EnForest12");
}

TEST_F(ZoneChange, ToWhatIsNoZoneLeadsBackToTheMenu) {
    const Data whole = ZoneFile({Zone(), Ground()});
    const struct {
        const char* what;
        Data file;
    } rows[] = {
        {"empty", {}},
        {"cut off", Data(whole.begin(), whole.begin() + static_cast<ptrdiff_t>(whole.size() / 2))},
        {"no zone in it", ZoneFile({TestEntity("oak")})},
        {"not there", {}},
    };
    static std::string reports;
    RWS::SetAssertObserver([](const char* text) { reports += text; });
    for (const auto& [what, file] : rows) {
        SCOPED_TRACE(what);
        reports.clear();
        if (std::string_view(what) == "not there") {
            std::filesystem::remove(discPath("TestZone"));
            DVDInit();
        } else {
            PutFile("TestZone", file);
        }
        Enter("EnForest11");
        EXPECT_FALSE(Enter("TestZone"));
        Frames(100);  // the map is tried next, and this disc has none
        EXPECT_FALSE(Zones().IsBusy());
        EXPECT_TRUE(InputDevices::IsEnabled());
        EXPECT_NE(reports, "");
        EXPECT_TRUE(UIScreenManager::GetInstance()->IsTransitionFinishedFor(EScreen_Start));
        EXPECT_EQ(CTestEntity::alive, 0);
        UIScreenManager::GetInstance()->TriggerNewScreen(EScreen_FrontEndDisabled);
        Frames(70);
        EXPECT_TRUE(RWS::MainLoop::Logic::IsRunning());
    }
    EXPECT_TRUE(Enter("EnForest12")) << "the game goes on";
}

TEST_F(ZoneChange, LeavesNothingBehind) {
    struct State {
        size_t bytes = AllocatedBytes();
        RWS::MsgCounters msgs = RWS::GetMsgCounters();
        RWS::AssetTracker::Counters assets = RWS::AssetTracker::GetCounters();
        uint32_t resources = RWS::CResourceManager::GetCount();
        uint32_t bodies = Physics::CBulletPhysics::GetInstance()->GetNumRigidBodies();
    };
    State second;
    for (int load = 1; load <= 20; ++load) {
        Enter("EnForest12");
        CZone* zone = Enter("EnForest11");
        zone->Spawn("CTestEntity");
        CTestEntity::log = std::string();
        if (load == 2) second = State();
    }
    const State last;
    EXPECT_EQ(last.msgs.links, second.msgs.links);
    EXPECT_EQ(last.msgs.registeredMsgs, second.msgs.registeredMsgs);
    EXPECT_EQ(last.assets.lists, second.assets.lists);
    EXPECT_EQ(last.assets.entities, second.assets.entities);
    EXPECT_EQ(last.resources, second.resources);
    EXPECT_EQ(last.bodies, second.bodies);
    EXPECT_LE(last.bytes, second.bytes);
}

TEST_F(ZoneChange, TakesWhatWasReadAhead) {
    Enter("EnForest11");
    const CZoneManager::sTransitionData fade{CZoneManager::TransistionMode_Out};
    EXPECT_EQ(Zones().AddTransition("EnForest12", "dusk", &fade, &fade, nullptr), 0);
    EXPECT_EQ(Zones().AddTransition("TestZone", nullptr, &fade, &fade, nullptr), 1);
    EXPECT_EQ(Zones().GetNextZoneTransition(), 0);
    Zones().LoadZoneAsync(1);  // isn't there
    EXPECT_FALSE(Zones().WaitingForNextZoneLoad());
    Zones().LoadZoneAsync(0);
    EXPECT_TRUE(Zones().WaitingForNextZoneLoad("EnForest12"));
    EXPECT_TRUE(Zones().WaitingForNextZoneLoad(0) && !Zones().WaitingForNextZoneLoad(1));
    while (Zones().WaitingForNextZoneLoad()) Frames();
    std::filesystem::remove(discPath("EnForest12"));
    Zones().Activate(0);
    Frames();
    ASSERT_TRUE(Zones().GetActiveZone());
    EXPECT_STREQ(Zones().GetActiveZone()->GetName(), "EnForest12");
    EXPECT_STREQ(Zones().GetActiveZone()->GetActiveFilter(), "dusk");

    // The way back isn't the one that is taken next, and another zone forgets what was read.
    EXPECT_EQ(Zones().AddTransition("EnForest11", nullptr, &fade, &fade, nullptr), 0);
    EXPECT_EQ(Zones().AddTransition("EnForest12", nullptr, &fade, &fade, nullptr), 1);
    EXPECT_EQ(Zones().GetNextZoneTransition(), 1);
    Zones().LoadZoneAsync(0);
    EXPECT_TRUE(Enter("EnForest12"));
    EXPECT_FALSE(Zones().WaitingForNextZoneLoad());
}

TEST_F(ZoneChange, GivesBackTheMemoryOfWhatItReadAhead) {
    constexpr size_t kSize = 4 << 20;
    Enter("EnForest11");
    putOnDisc("EnForest12", std::string(kSize, 'x'));
    Zones().LoadZoneAsync(Zones().AddTransition("EnForest12", nullptr, nullptr, nullptr, nullptr));
    while (Zones().WaitingForNextZoneLoad()) Frames();
    const size_t before = AllocatedBytes();
    Zones().ClearPreLoadData();
    if (before) {
        EXPECT_LE(AllocatedBytes() + kSize, before);
    }
}

TEST_F(ZoneChange, QuitsToTheMap) {
    Enter("EnForest11");
    Zones().Quit();
    Zones().Dump(true, true);
    EXPECT_EQ(Commands(), " WaitForAudioEnd Quit DumpSpawns Dump DestroyPlayers Purge:DumpPurge");
    PutFile("MainMap", ZoneFile({Zone(), Ground()}));
    Frames(90);
    ASSERT_TRUE(Zones().GetActiveZone());
    EXPECT_STREQ(Zones().GetActiveZone()->GetName(), "MainMap");
}
