// Volumes, planes and doors.
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Triggers/Areas/AreaTriggerBase.h"
#include "game/Objects/Triggers/Places/CPushBlockTrigger.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/cScreenFader.h"
#include "tests/game/triggers/TriggerStage.h"

// Enabled, for players; the logic follows.
#define FOR_PLAYERS " [AreaTriggerBase] 0#1 5#0 1:on 2:off 3#"
#define IN_AND_OUT "AreaTriggerBox 0:in 1:out size:2,2,2"

namespace {

class TriggerAreas : public TriggerStage {
protected:
    TriggerAreas() {
        m_steps["swap"] = [this] {
            GetWalker("p").m_activator.DelQueryTrigger(&ActivatorMessages::player_trigger);
            GetWalker("p").m_activator.AddQueryTrigger(&ActivatorMessages::ally_trigger);
        };
        m_steps["mute"] = [] { Triggers::Activator::SetGlobalEnabled(false); };
        m_steps["speak"] = [] { Triggers::Activator::SetGlobalEnabled(true); };
    }
    // An L, whose missing corner is that of +x and +z. Its last edge is the one at x = 4.
    void AttachPolygon() {
        m_furnish = [](assets::StreamWriter& stream, Packet& entity) {
            assets::Bytes polygon;
            polygon.U32(6);
            for (const auto& [x, z] : {std::pair(4.f, 2.f), {2, 2}, {2, 4}, {0, 4}, {0, 0}, {4, 0}})
                polygon.Real(x).Real(0).Real(z);
            stream.Embed(assets::NameGUID("L"), "L", "rwID_POLYAREA", assets::WrapResource(polygon));
            entity.Attach(assets::NameGUID("L"));
        };
    }
};

struct PushedBlock : RWS::CEventHandler {
    PushedBlock() { RegisterMsg(ask, "Interaction::GetPushBlockPosition"); }
    void HandleEvents(RWS::CMsg& msg) override {
        if (msg == ask) *static_cast<RwV3d*>(msg.pData) = position;
    }
    RWS::CEventId ask;
    RwV3d position{9, 0, 0};
};

// Announces a line, which no character does.
void AnnounceLine(const RwLine& line, Walker& walker) {
    AreaTriggerCollisionQuery query{&walker.m_activator, {}, 0};
    query.Data.type = rpINTERSECTLINE;
    query.Data.t.line = line;
    RWS::SendMsg(ActivatorMessages::player_trigger, &query);
}

}  // namespace

TEST_F(TriggerAreas, Logics) {
    static constexpr Case kCases[] = {
        {"continuously", IN_AND_OUT FOR_PLAYERS "0", "p>5 | p>0 +1 | p>5", "| in:p in:p |"},
        {"on each entry", IN_AND_OUT FOR_PLAYERS "1", "p>0 +2 p>5 | p>0", "in:p | in:p"},
        {"once only", IN_AND_OUT FOR_PLAYERS "2", "p>0 p>5 p>0 q>0", "in:p"},
        {"in and out", IN_AND_OUT FOR_PLAYERS "3", "p>0 +2 | p>5 +2", "in:p | out:p"},
        {"no logic", IN_AND_OUT FOR_PLAYERS "4", "p>0", ""},
        {"faces are outside", "AreaTriggerBox 0:in at:8,0,0 size:4,2,8" FOR_PLAYERS "0",
         "p>10 p>8,1 p>8,0,-4 | p>9.9,0.9,-3.9", "| in:p"},
        {"a flat box is nowhere", "AreaTriggerBox 0:in at:8,0,0 size:4,0,8" FOR_PLAYERS "0", "p>0 p>8", ""},
        {"enabled around him", IN_AND_OUT FOR_PLAYERS "3", "off p>0 +1 | on +1", "| in:p"},
        {"left while disabled", IN_AND_OUT FOR_PLAYERS "3", "p>0 off p>5 on +1 | p>0", "in:p | in:p"},
        {"others don't count", IN_AND_OUT FOR_PLAYERS "1", "e>0 a>0", ""},
        {"filters add up", IN_AND_OUT FOR_PLAYERS "1 5#4 5#10", "e>0 a>0 p>0", "in:a in:p"},
        {"lost is outside", IN_AND_OUT FOR_PLAYERS "3", "p>0 swap +3", "in:p out:p"},
        {"lost waits for the silence to end", IN_AND_OUT FOR_PLAYERS "3", "p>0 mute swap +3 | speak +1",
         "in:p | out:p"},
        {"a condition", IN_AND_OUT " 2:Keys 3:1" FOR_PLAYERS "3; DataTrigger 0:Keys 1:+1 2:key", "p>0 | key +1 key p>5",
         "| in:p"},
        {"a crowd", IN_AND_OUT FOR_PLAYERS "1 5#1", "b>0 c>0 d>0 e>0 f>0 g>0 h>0 i>0 j>0 +2",
         "in:b in:c in:d in:e in:f in:g in:h in:i in:j"},
        {"the dead are forgotten", IN_AND_OUT FOR_PLAYERS "3", "p>0 p~ +1 | p>0", "in:p | in:p"},
        {"a message for characters gets no activator", "CScreenShakeTrigger 0:in;" IN_AND_OUT FOR_PLAYERS "1", "p>0",
         "in"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerAreas, TwoPlayers) {
    static constexpr Case kCases[] = {
        {"each for himself", IN_AND_OUT FOR_PLAYERS "3", "p>0 q>0 p>5 q>5", "in:p in:q out:p out:q"},
        {"exits first", IN_AND_OUT FOR_PLAYERS "3", "p>0 q>5 | p@5 q>0 | q@5 p>0", "in:p | out:p in:q | out:q in:p"},
        {"together, once only", IN_AND_OUT FOR_PLAYERS "2", "p@0 q>0", "in:q"},
        {"the first shuts the second out", "AreaTriggerBox 0:off" FOR_PLAYERS "1", "p@0 q>0", "off:q"},
        {"on both sides of a plane", "PlaneTrigger 0#1 3:west 4:east 6#0", "p@-2 q@2 +5 | p>0 p>2 | q>0 q>-2",
         "| east | west"},
        {"anybody there?", "CharacterCounterBox 0:ask 1:nobody 2:somebody" FOR_PLAYERS "2",
         "ask p@0 q>0 ask ask p>5 ask q>5 ask", "nobody somebody somebody somebody nobody"},
    };
    PlayAll(kCases);
}

#define PLANE "PlaneTrigger size:2,4,4 0#1 1:on 2:off 3:west 4:east 6#0"
TEST_F(TriggerAreas, PlanesAndBoxesForInputs) {
    static constexpr Case kCases[] = {
        {"through and back", PLANE, "p>2 p>0 | p>-1 | p>0 p>2", "| west | east"},
        {"in one tick", PLANE, "p>-9 p>9 p>-9", "east west"},
        {"turning back", PLANE, "p>-2 p>0 p>-2", ""},
        {"a hesitation swallows nothing", PLANE, "p>2 p>0 p>2 p>2,0,9 p>-2,0,9 p>-2 p>0 p>2", "east"},
        {"beside and above", PLANE, "p>2,0,2 p>-2,0,2 p>-2,2 p>2,2", ""},
        {"disabled, it only follows", PLANE, "p>2 off p>-2 on +2 | p>2", "| east"},
        {"for nobody", PLANE " 6#3", "p>2 p>-2", ""},
        {"pressed inside", "MessageBoxTrigger 0:use 1:a 5#0", "use=1 p>0.5 use=1 p>0.49 use=0.2 | use=0.3", "| a"},
        {"swallowed", "MessageBoxTrigger 0:use 1:a 5#0; MessageBoxTrigger 0:use 1:b 5#0", "p>0 use=1", "b"},
        {"or handed on", "MessageBoxTrigger 0:use 1:a 5#0; MessageBoxTrigger 0:use 1:b 3#0 5#0", "p>0 use=1", "b a"},
        {"any message", "MessageBoxTrigger 0:use 1:a 2#0 5#1 6#0 7:on", "e>0 use | on use", "| a"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerAreas, PolygonsAndLines) {
    AttachPolygon();
    m_steps["across"] = [this] { AnnounceLine({{3, 0, 1}, {5, 0, 1}}, GetWalker("e")); };
    m_steps["beside"] = [this] { AnnounceLine({{3, 0, 3}, {5, 0, 3}}, GetWalker("e")); };
    static constexpr Case kCases[] = {
        {"at any height", "AreaTrigger2DPoly 0:in 1:out" FOR_PLAYERS "3", "p>3,50,1 | p>3,0,3 | p>1,-9,3",
         "in:p | out:p | in:p"},
        {"lower limits only", "AreaTrigger2DPoly 0:in" FOR_PLAYERS "0", "p>4,0,1 p>1,0,4 | p>0,0,0", "| in:p"},
        {"a line and the last edge", "AreaTrigger2DPoly 0:in" FOR_PLAYERS "0", "beside +1 | across +1", "| in:e"},
        {"a line through a box", "AreaTriggerBox 0:in at:4,0,1" FOR_PLAYERS "0", "beside +1 | across +1", "| in:e"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerAreas, BoxesWithEffectsOfTheirOwn) {
    Watch("InflictDamageEvent", [](void* data) {
        const auto& hit = *static_cast<InflictDamage*>(data);
        return Text(hit.damage) + "," + std::to_string(hit.flinchType);
    });
    Watch("SetSDOEvent",
          [](void* data) { return static_cast<SDOData*>(data)->name + Text(static_cast<SDOData*>(data)->value); });
    Watch("CamSetYOffset", [](void* data) { return Text(*static_cast<float*>(data)); });
    Watch("CamSwitchSpline");
    Watch("CamDoTeleport");
    m_steps["dark?"] = [] { Tell(HUD::gScreenFader.IsFlagSet(HUD::eFC_AreaTriggerBoxCamera) ? "dark" : "light"); };
    static constexpr Case kCases[] = {
        {"hurt in every tick", "KillBox 0=3 4#2" FOR_PLAYERS "0", "p>0 +1 p>5",
         "InflictDamageEvent(3,2) InflictDamageEvent(3,2)"},
        {"a variable", "SetSDOBox 0:Wet 1=1 3=2" FOR_PLAYERS "3", "p>0 p>5", "SetSDOEvent(Wet1)"},
        {"and back", "SetSDOBox 0:Wet 1=1 2#1 3=2" FOR_PLAYERS "3", "p>0 p>5", "SetSDOEvent(Wet1) SetSDOEvent(Wet2)"},
        {"the camera", "AreaTriggerBoxCamera 15=2 [AreaTriggerBox] 0:in" FOR_PLAYERS "1", "p>0 dark?",
         "in:p CamSwitchSpline CamSetYOffset(2) CamDoTeleport light"},
        {"without a jump", "AreaTriggerBoxCamera 6#1" FOR_PLAYERS "1", "p>0", "CamSwitchSpline CamSetYOffset(0)"},
        {"left alone", "AreaTriggerBoxCamera 10#1 [AreaTriggerBox] 0:in 1:out" FOR_PLAYERS "3", "p>0 p>5",
         "in:p out:p"},
        {"a fade instead", "AreaTriggerBoxCamera 4=0.1" FOR_PLAYERS "1", "p>0 dark?", "dark"},
    };
    PlayAll(kCases);
}

#define SPOT "CPushBlockTrigger at:1,0,0 0:on 1:off 2:in 3:out 4:Here 6=2 7#1 12#1"
TEST_F(TriggerAreas, BlocksOnTheirSpot) {
    std::unique_ptr<PushedBlock> blocks[2];
    m_steps["blocks"] = [&] {
        for (auto& block : blocks) RWS::SendMsg("Here", (block = std::make_unique<PushedBlock>()).get());
    };
    m_steps["push"] = [&] { blocks[0]->position = {3, 7, 0}; };
    m_steps["pull"] = [&] { blocks[0]->position = {3.1f, 0, 0}; };
    m_steps["second"] = [&] { blocks[1]->position = {}; };
    m_steps["smash"] = [&] { blocks[0] = nullptr; };
    Watch("Interaction::SetPushBlockState", [](void* data) {
        const auto& state = *static_cast<CPushObjectState*>(data);
        return std::to_string(state.mSnapToPosition) + "," + Text(state.mPosition.x);
    });
#define SETTLE "in Interaction::SetPushBlockState(1,1)"
    static constexpr Case kCases[] = {
        {"at the radius, at any height", SPOT, "blocks +1 | push +3 | pull +3", "| " SETTLE " | out"},
        {"of two the later is held", SPOT, "blocks push second +1 pull +3", SETTLE " " SETTLE},
        {"a block that is gone makes room", SPOT, "blocks push +1 smash +1 second +1", SETTLE " " SETTLE},
        {"switched off for good", SPOT, "off reload blocks push +1 | on +1", "| " SETTLE},
    };
    PlayAll(kCases);
}

#define DOOR "ZoneTrigger 0:EnForest12 2:go 3:use 4:gone"
TEST_F(TriggerAreas, Doors) {
    m_steps["menu?"] = [] { Tell(HUD::Manager::GetInst()->InLoadingSequence() ? "menu" : "game"); };
    Packet further("ZoneTrigger", assets::NameGUID("door")), opening("CIGCTrigger", assets::NameGUID("opening"));
    further.Text(0, "EnForest12").Text(2, "ZoneActivate").Section("AreaTriggerBase").I32(0, 1);
    opening.Text(0, "ZoneActivate").Text(1, "seen").Text(2, "Opening").Text(1000, "Opening");
    PutFile("Corridor", ZoneFile({Zone(), further}));
    PutFile("Stage", ZoneFile({Zone(), opening}));
    static constexpr Case kCases[] = {
        {"walking in", DOOR FOR_PLAYERS "0", "p>5 zone? p>0 +7 zone?", "EnForest11 gone EnForest12"},
        {"or not", DOOR " 5#0" FOR_PLAYERS "0", "p>0 use=0.2 use=1 +5 zone? use=1 +5 zone?",
         "EnForest11 gone EnForest12"},
        {"four places between two tests", DOOR " 5#0" FOR_PLAYERS "0", "p>5 +3 p>0 use=1 +5 zone?", "EnForest11"},
        {"by its message, when enabled", DOOR " 5#0" FOR_PLAYERS "0", "off go +5 | on go go +5 zone?",
         "| gone EnForest12"},
        {"a third door", "ZoneTrigger 0:Far; ZoneTrigger 0:Farther;" DOOR FOR_PLAYERS "0", "go +5 zone?",
         "gone EnForest12"},
        {"out of the level, once", DOOR " 14#1" FOR_PLAYERS "0", "p>0 +3 go +1 zone? menu? paused?",
         "gone EnForest11 menu paused"},
        {"to another that opens at once", "ZoneTrigger 0:Corridor 2:go" FOR_PLAYERS "0", "go +40 zone?", "EnForest12"},
        {"behind a picture, without a fade, to a cutscene", "ZoneTrigger 0:Stage 2:go 9#2 11:Good" FOR_PLAYERS "0",
         "go +200 paused?", "seen running"},
    };
    PlayAll(kCases);
}

TEST_F(TriggerAreas, ADoorGivesBackOnlyTheSoundsThatItTook) {
    PutFile("Creak", assets::StreamWriter().Create(TestEntity("creak")).Write());
    Begin(DOOR " 15:Creak");
    auto* sounds = RWS::FileSystem::StreamFile("Creak");
    Play("reload");
    EXPECT_EQ(sounds->GetRefCount(), 1);
    Play("ZoneLoadTransitions ZoneLoadTransitions");
    EXPECT_EQ(sounds->GetRefCount(), 2);
    Play("reload");
    EXPECT_EQ(sounds->GetRefCount(), 1);
}
