// Scripts that are added to the first zone of the real disc, and met by its heroes and remotes.
#include "game/Controllers/PadMsgs.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Triggers/Places/LifeBox.h"
#include "tests/game/triggers/TriggerStage.h"

namespace {

// The first player's hero begins at (0, 0, -6), the other one at (-1.9, 0, -5.2).
class TriggerHeroes : public TriggerStage {
protected:
    TriggerHeroes() {
        PutRealDisc();
        for (const int port : {0, 1}) host::remote(port).connected = host::remote(port).nunchuk = true;

        m_steps["join"] = [] {
            Characters::SetBlockPlayer2Join(false);
            PressOn(1, WPAD_BUTTON_PLUS);
        };
        m_steps["swap"] = [] { PressOn(0, WPAD_BUTTON_C); };
        m_steps["A1"] = [] { PressOn(0, WPAD_BUTTON_A); };
        m_steps["run1"] = [] { Run(0); };
        m_steps["run2"] = [] { Run(1); };
        m_steps["health?"] = [] {
            Tell(Text(Hero(1).GetCurrentHitPoints()) + "," + Text(Hero(2).GetCurrentHitPoints()));
        };
    }

    void SetUpZone(const std::string& script) override {
        Open();
        RWS::StartUp::BootZone("EnForest11");
        Frames(15);
        assets::StreamWriter stream;
        m_script = LoadStream("Script", WithScript(stream, script));
        Zones().GetActiveZone()->AddSpawn(m_script);
    }

    static Characters::CCharacterBehaviour& Hero(uint32_t number) {
        Characters::sPlayerInfo query{nullptr, number};
        RWS::SendMsg(Characters::GetPlayerCharacter, &query);
        return *query.pPlayer;
    }
    static void PressOn(int port, uint16_t buttons) {
        host::remote(port).buttons = buttons;
        Frames();
        host::remote(port).buttons = 0;
        Frames(2);
    }
    // Some three metres ahead.
    static void Run(int port) {
        host::remote(port).stickY = 96;
        Frames(20);
        host::remote(port).stickY = 0;
        Frames(5);
    }

    RWS::AssetTracker::CAssetList* m_script = nullptr;
};

}  // namespace

#define AROUND_FIRST " at:0,0.5,-6 size:1.5,3,1.5"
#define AROUND_SECOND " at:-1.9,0.5,-5.2 size:1.5,3,1.5"
#define AROUND_BOTH " at:-1,0.5,-5.6 size:4,3,2"
#define LOGIC " [AreaTriggerBase] 0#1 1:on 2:off 3#"

TEST_F(TriggerHeroes, AreHurt) {
    static constexpr Case kCases[] = {
        {"once for an entry", "KillBox 0=3" AROUND_BOTH LOGIC "1 5#0", "+9 health?", "7,10"},
        {"in every tick", "KillBox 0=1" AROUND_FIRST LOGIC "0 5#0", "+3 off +3 health?", "7,10"},
        {"both players", "KillBox 0=3" AROUND_BOTH LOGIC "1 5#0", "off join on +9 health?", "7,7"},
        {"a sphere knows only the first", "CAreaDamageSphere 0:boom 1=2 2=3 4#1 at:-1,0,-6", "join boom +1 health?",
         "8,10"},
        {"within its radius",
         "CAreaDamageSphere 0:boom 1=2 2=2 4#1 at:2.1,0,-6; CAreaDamageSphere 0:boom 1=2 2=9 at:0,0,-6",
         "boom +1 health?", "10,10"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerHeroes, AreNoticed) {
    m_steps["wet?"] = [] { Tell(Text(Hero(1).GetStateMachine()->GetData<float>("Wet"))); };
    m_steps["inside?"] = [this] {
        const auto& box = dynamic_cast<Triggers::LifeBox&>(*m_script->FindEntity(assets::NameGUID("entity1")));
        Tell(box.PointInsideGeometry(Hero(1).GetPosition()) ? "inside" : "outside");
    };
    static constexpr Case kCases[] = {
        {"a variable", "SetSDOBox 0:Wet 1=1.5 2#1 3=2" AROUND_FIRST LOGIC "3 5#0", "+1 wet? run1 wet?", "1.5 2"},
        {"a life box", "LifeBox" AROUND_FIRST, "inside? run1 inside?", "inside outside"},
        {"counted as players", "CharacterCounterBox 0:ask 1:nobody 2:somebody" AROUND_SECOND LOGIC "0 5#0",
         "+1 ask join ask run2 ask", "nobody somebody nobody"},
        {"as allies once they were played", "CharacterCounterBox 0:ask 1:nobody 2:somebody" AROUND_BOTH LOGIC "0 5#3",
         "+1 ask swap ask join ask", "nobody somebody nobody"},
        {"a swap moves the player", "AreaTriggerBox 0:in 1:out" AROUND_FIRST LOGIC "3 5#0", "+1 | swap", "in | out"},
        {"by their kind", "AreaTriggerBox 0:in 1:out" AROUND_BOTH LOGIC "3 5#6", "+1 join run1 | run2", "in | out"},
        {"a button, in a box",
         "ButtonTrigger 0:INQ_ACTN_JUMP 1:use; MessageBoxTrigger 0:use 1:here 2#0 5#0" AROUND_FIRST,
         "+1 A1 +40 run1 | A1", "use here | use"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerHeroes, NoRemoteIsLeftRumbling) {
    Watch("MsgStopBigRumble",
          [](void* data) { return std::to_string(static_cast<InputDevices::RumbleStopData*>(data)->m_pad); });
    m_steps["both"] = [] {
        for (const uint32_t hero : {1, 2}) RWS::SendMsg("Hit", &Hero(hero));
    };
    Begin("CPadRumbleTrigger 0:Hit 2=1");
    EXPECT_EQ(Play("join both +2"), "MsgStopBigRumble(0) MsgStopBigRumble(1)");
}
