#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/CPickUp.h"
#include "game/Objects/POI/CPointOfInterestManager.h"
#include "game/Objects/Spawning/CItemSpawner.h"
#include "game/Objects/Spawning/Creatures/CLavaSpawner.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "tests/game/stage/SavedGame.h"
#include "tests/game/triggers/TriggerStage.h"

namespace {

std::vector<RWS::WeakPtr<CBaseBehaviour>> s_spawned;
std::function<void(float x)> s_onSpawned;

// Says where it has come to stand.
struct Puppet : CBaseBehaviour {
    void PostCreate(const RWS::CAttributePacket*) override {
        s_spawned.emplace_back(this);
        s_onSpawned(GetNVecPos().x);
    }
    void HandleEvents(RWS::CMsg& msg) override {
        if (msg == Characters::DestroySelf) RegisterForDelete();
    }
};
const RWS::ClassId kPuppetClass = RWS::CClassFactory::Registrar<Puppet>("Puppet");

// It has no clips: the test says when one is over.
struct Vent : Spawning::CLavaSpawner {
    explicit Vent(const RWS::CAttributePacket& packet) : CLavaSpawner(packet) { s_newest = this; }
    static inline Vent* s_newest = nullptr;
};
const RWS::ClassId kVentClass = RWS::CClassFactory::Registrar<Vent>("TestVent");

class Spawners : public TriggerStage {
protected:
    Spawners() {
        s_onSpawned = [](float x) { Tell("@" + Text(x)); };
        Watch("MsgCharacterCreated", [](void* character) {
            s_spawned.emplace_back(static_cast<Characters::CCharacterBehaviour*>(character));
            return "";
        });
        m_steps["bare"] = [] { RWS::SetAssertObserver(nullptr); };  // its characters have no model
        m_steps["kill"] = [] {                                      // the oldest
            std::erase_if(s_spawned, [](const auto& entity) { return !entity; });
            if (!s_spawned.empty()) s_spawned.front()->RegisterForDelete();
            Frames(4);
        };
    }
    ~Spawners() override { s_spawned.clear(); }
};

#define CONTROLLER "CSpawnerController 0:wave.join 1:go 4:all 5:won 6#1 10:Puppet 13:stop "
#define SPAWNER(x) "; CWaveSpawner at:" #x ",0,0 2#1 3: 4: 6:wave.join "

// The newest spawner registers first.
TEST_F(Spawners, EncountersGoByDelaysGroupsAndTheirMaximum) {
    const Case cases[] = {
        {"all at once, and again", CONTROLLER SPAWNER(2) SPAWNER(1), "go +4 go kill | kill go +4",
         "@1 @2 all | won @1 @2 all"},
        {"two seconds apart", CONTROLLER "11=2 12=2" SPAWNER(2) SPAWNER(1), "go +59 | +6", "@1 | @2 all"},
        {"group by group", CONTROLLER "11=1 12=1" SPAWNER(4) "5#5" SPAWNER(3) "5#2" SPAWNER(2) "5#2" SPAWNER(1),
         "go +20 | +30 | +30", "@1 | @2 @3 | @4 all"},
        {"a negative group", CONTROLLER "14#1" SPAWNER(2) SPAWNER(1) "5#-1", "go +4 kill", "@2 all won"},
        {"used again up to the maximum", CONTROLLER "14#3" SPAWNER(2) SPAWNER(1), "go +4 | kill +2 | kill kill",
         "@1 @2 | @1 all | won"},
        {"a death restarts the delay", CONTROLLER "14#2 9#1 11=1 12=1" SPAWNER(1), "go +40 kill +20 | +15",
         "@1 | @1 all"},
        {"destroyed, and only its own",
         CONTROLLER "14#9; CSpawnerController 0:wave.also 1:go 5:lost 6#1 10:Puppet" SPAWNER(1) "7:wave.also",
         "go +5 stop +5 | kill", "@1 @1 all won | lost"},
        {"destroyed before it begins", CONTROLLER "14#1" SPAWNER(1), "stop go +4 | kill", "@1 all | won"},
        {"switched off", CONTROLLER "7:on 8:off" SPAWNER(1), "off go +4 on +4 | go +4", "| @1 all"},
        {"nobody to order", CONTROLLER, "go +1", "all won"},
        {"registered twice", CONTROLLER SPAWNER(1) "7:wave.join", "go +5 kill kill", "@1 @1 all won"},
        {"its message is one for characters", "CPadRumbleTrigger 0:wave.join; " CONTROLLER SPAWNER(1), "go +4",
         "all won"},
        {"registered late", CONTROLLER "11=1 12=1" SPAWNER(2) SPAWNER(1), "go +4 ZoneActivate +30 kill kill +70",
         "@1 @2 all won"},
    };
    PlayAll(cases);
}

#undef CONTROLLER
#undef SPAWNER
#define TIMER \
    "CTimedSpawner 0=1 3:on 4:off 7:soon 8=0.3 9:now 11:less [CGenericSpawner] 0:CCharacterBehaviour [CTimedSpawner] "
#define BORN "now MsgCharacterCreated()"

TEST_F(Spawners, TimersKeepTheirNumberAliveAndRememberIt) {
    m_steps["load"] = KeepOnlyWhatIsSaved;
    m_steps["leave"] = [] { Enter("EnForest12"); };
    const Case cases[] = {
        {"one for each message", "CGenericSpawner at:3,0,0 0:Puppet 1:go", "go go | +1", "| @3 @3"},
        {"up to two", TIMER "1#2", "bare on +2 | +25 | +70 | kill +35", BORN " | soon | " BORN " | soon " BORN},
        {"a death restarts the delay", TIMER "1#2 6#1", "bare on +18 kill +10 | +25", BORN " | soon " BORN},
        {"switched on again", TIMER "1#2", "bare on +2 off +40 | on +2", BORN " | " BORN},
        {"never below none", TIMER "1#1", "bare less less on +5", ""},
        {"the same on coming back", TIMER "1#3 10:post", "bare less less reload on +99", BORN},
        {"and in a saved game", TIMER "1#3 10:post", "bare less less leave load reload on +99", BORN},
        {"as at first without a name", TIMER "1#1", "bare less reload on +9", BORN},
    };
    PlayAll(cases);
}

#undef TIMER
#undef BORN

TEST_F(Spawners, CarriersDropTheirLoadOneByOneAndBringItOnce) {
    m_steps["held?"] = [] {
        std::string seats;
        for (const auto& entity : s_spawned) {
            auto* creature = static_cast<Characters::CCharacterBehaviour*>(entity.GetNativePointer());
            if (creature) seats += creature->GetAIController()->IsInteracting() ? "H" : "_";
        }
        Tell(seats);
    };
#define CARRIER "CSkelvarSpawner 0:go 1:falls 5=1 7:CCharacterBehaviour 9:CCharacterBehaviour "
#define TWO "MsgCharacterCreated() MsgCharacterCreated() "
    const Case cases[] = {
        {"half a second apart", CARRIER "6=0.5", "bare go +27 held? +10 held? +12 held?", TWO "HH falls _H __"},
        {"together, and never again", CARRIER, "bare go +33 held? go +40 held?", TWO "falls __ __"},
        {"one is gone meanwhile", CARRIER "6=0.5", "bare go +9 kill +20 held?", TWO "falls _"},
    };
#undef CARRIER
#undef TWO
    PlayAll(cases);
}

TEST_F(Spawners, VentsStayOpenUntilTheirCharacterIsOut) {
    m_steps["end"] = [] { Vent::s_newest->SAnimationStopped(); };
#define VENT "TestVent [CLavaSpawner] 0:CCharacterBehaviour 1:go 2:comes 3:open 4:sinks 5:gone"
    const Case cases[] = {
        {"until he is gone", VENT, "bare end go +3 | end +9 end | kill | end end",
         "| comes open MsgCharacterCreated() | sinks | gone"},
        {"called again while open", VENT, "bare go end +3 go kill | end +3",
         "comes open MsgCharacterCreated() | comes open MsgCharacterCreated()"},
        {"who moves or shakes somebody then finds nobody",
         VENT "; CCharacterTeleporter 0:comes; CPadRumbleTrigger 0:open; AreaTriggerBox 0:sinks;"
              "CCharacterTeleporter 0:sinks",
         "bare go end +3 kill", "comes open MsgCharacterCreated() sinks"},
    };
#undef VENT
    PlayAll(cases);
}

TEST_F(Spawners, ItemsAreSpreadApartWhereAControllerAllowsThem) {
    static std::vector<Interaction::CPickUp*> items;
    struct Item : Interaction::CPickUp {
        explicit Item(const RWS::CAttributePacket& packet) : CPickUp(packet) { items.push_back(this); }
    };
    static const RWS::ClassId kEgg = RWS::CClassFactory::Registrar<Item>("TestItem");
    assets::StreamWriter egg;
    PutFile("CPickUp.Egg", egg.Create(Packet(kEgg, assets::NameGUID("egg"))).Write());
    m_steps["drop"] = [] {
        RWS::SetAssertObserver(nullptr);  // the eggs have no model
        RwV3d places[] = {{0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {10, 0, 0}}, directions[4];
        Spawning::SSpawnedItems offer{4, places, directions};
        RWS::SendMsg("Spawning::SpawnItem", &offer);
    };
    m_steps["items?"] = [] {
        for (const Interaction::CPickUp* item : std::exchange(items, {})) Tell(Text(item->GetNVecPos().x));
    };
#define EGGS "CItemSpawner at:7,0,0 2#1 6:CPickUp.Egg 7:go "
    const Case cases[] = {
        {"three of four", EGGS "3#3; CItemSpawnerController", "drop items?", "10 1 2"},
        {"one", EGGS "; CItemSpawnerController", "drop items?", "0"},
        {"none", EGGS "3#0; CItemSpawnerController", "drop items?", ""},
        {"no controller", EGGS, "drop go items?", "7"},
        {"forbidden for a while", EGGS "; CItemSpawnerController",
         "Spawning::ForceDisableItemSpawnerPickUpEgg drop items? | Spawning::DisableOverrideItemSpawnerPickUpEgg drop "
         "items?",
         "| 0"},
    };
#undef EGGS
    PlayAll(cases);
}

TEST_F(Spawners, PointsOfInterestAreChosenByHeightReachAndFacing) {
    m_steps["look"] = [] {
        auto& points = *POI::CPointOfInterestManager::GetInstance();
        points.Update({0, 0, 0}, {0, 0, 1});
        const POI::CPointOfInterest* seen = points.GetCurrentLookAtPoint();
        Tell(seen ? Text(seen->GetPOIPosition().z) : "nothing");
    };
    m_steps["touch"] = [] { POI::CPointOfInterestManager::GetInstance()->Interact(nullptr, false); };
#define POINT(place) "CPointTrigger at:" place " [CPointOfInterest] "
    const Case cases[] = {
        {"the largest, the first of equals", POINT("0,0,1.5") ";" POINT("0,0,3") "1=5;" POINT("0,0,2") "1=5", "look",
         "3"},
        {"too low, too high, behind", POINT("0,-0.6,1") ";" POINT("0,3.1,1") ";" POINT("0,0,-1"), "look", "nothing"},
        {"very important", POINT("0,0,-1") "4#1", "look", "-1"},
        {"within reach", POINT("0,0,3") "1=5; CPointTrigger at:0,0,0.5 0:one 1:two", "look touch", "0.5 one two"},
        {"its flag is missing", "CPointTrigger at:0,0,0.5 0:one 2:flag", "look touch", "nothing"},
        {"gone since", "CPointTrigger at:0,0,0.5 0:one", "look reload touch", "0.5"},
    };
#undef POINT
    PlayAll(cases);
}

}  // namespace
