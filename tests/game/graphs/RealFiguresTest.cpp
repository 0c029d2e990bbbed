// The graphs that the disc really holds.
#include <cstring>
#include <set>

#include "game/KeskTransition/Workspace/KeskWorkspace.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "tests/game/CharacterGame.h"
#include "tests/game/DamagedFiles.h"
#include "tests/game/RealDiscGame.h"
#include "tests/game/disc/Workbench.h"

namespace {

// The hero's model, body and clips stay; each graph gets a new character.
class DamagedHero : public CharacterGame {
protected:
    DamagedHero() {
        assets::StreamWriter stream;
        for (const char* name : {"loam_lvl1.dff", "loam.bdyn", "hero.capsules"}) Embed(stream, name);
        for (const std::string& name : m_bench.Find("hero.graph").before) Embed(stream, name);
        m_resident = LoadStream("Hero", stream.Write());
    }
    ~DamagedHero() override { m_resident->DecRefCount(); }

    // Places spread over the whole file; with as many rounds as it has bytes, all of them.
    std::vector<size_t> ChoosePlaces(uint32_t usual) const {
        std::vector<size_t> places(std::min<size_t>(GetFuzzRounds(usual), m_whole.size()));
        // Counts down from the last byte in equal steps: 4 places in 1000 bytes are 999, 749, 499
        // and 249. With as many places as bytes, the indices run down to 0 without a gap.
        for (size_t i = 0; i < places.size(); ++i) places[i] = m_whole.size() - 1 - i * m_whole.size() / places.size();
        return places;
    }
    static bool IsTaken(const Data& graph) {
        const KeskWorkspace* workspace = KeskWorkspace::CreateWorkspace(graph.data(), nullptr, "hero", graph.size());
        KeskWorkspace::ReleaseWorkspace(workspace);
        return workspace != nullptr;
    }

    // Through whole frames, so that what the graph asks for reaches the physics. Gives the states that were seen.
    std::set<std::string> Exercise(const Data& graph) {
        Packet hero("CCharacterBehaviour", assets::NameGUID("hero"));
        // The parts are attached by GUID alone, since m_resident keeps them loaded; the stream
        // below embeds just the graph.
        for (const std::string& name : m_embedded) hero.Attach(assets::NameGUID(name));
        hero.Attach(assets::NameGUID("hero.graph")).Section("CDamageReceiver").I32(0, 10);
        hero.Section("CCollisionObject").Real(2, 10).Flag(6, true).Flag(8, true).Flag(9, true).Flag(10, true);
        hero.Section("CCharacterBehaviour").Real(0, -20).U32(6, kEarth).Real(38, kJumpHeight).Real(39, 1);
        assets::StreamWriter stream;
        stream.Embed(assets::NameGUID("hero.graph"), "hero.graph", "QGB", graph).Create(hero);
        RWS::AssetTracker::CAssetList* list = LoadStream("Damaged", stream.Write());
        m_character = static_cast<Character*>(list->FindEntity(assets::NameGUID("hero")));
        Frames(2);

        std::set<std::string> seen;
        for (const char* state :
             {"RUN", "JUMP", "DOUBLEJUMP", "AirAttack", "LAND", "SUPER", "THROW", "LEVER", "IDLE"}) {
            m_character->JumpToState(state);
            Graph().SetData("Landed", true);
            // True for "IDLE" alone, as the next line is for "RUN"; in the other states the
            // request is taken back.
            Graph().SetData("DoAttack", state[0] == 'I');
            Graph().SetData("DoAttackProjectile", state[0] == 'R');
            m_character->SetMovementSpeed(0.5f);
            // The state is noted after a whole frame and again after 0.9 s of the graph alone, as
            // it may change in between.
            Frames();
            seen.insert(StateName());
            Tick(0.3f, 3);
            seen.insert(StateName());
        }
        for (const char* request : {"DoFlinch", "DoKnockdown", "Dying"}) {
            Graph().SetData(request, true);
            Frames();
            seen.insert(StateName());
        }
        list->DecRefCount();
        // Purges what the list has let go, so that the next graph, which comes under the same
        // GUID, is loaded anew.
        Destroy();
        return seen;
    }

    Workbench m_bench{"disc"};
    const Data m_whole = m_bench["hero.graph"];

private:
    void Embed(assets::StreamWriter& stream, const std::string& name) {
        // An asset can be needed by several others, but goes into the stream once.
        if (std::ranges::count(m_embedded, name) > 0) return;
        const discgen::Asset& asset = m_bench.Find(name);
        // What the asset needs goes in before it, at any depth. A name is recorded after its
        // needs, so there must be no circle among them, or this would not end.
        for (const std::string& before : asset.before) Embed(stream, before);
        stream.Embed(assets::NameGUID(name), name, asset.type, asset.data);
        m_embedded.push_back(name);
    }

    std::vector<std::string> m_embedded;
    RWS::AssetTracker::CAssetList* m_resident;
};

TEST_F(DamagedHero, AGraphThatIsCutShortIsReported) {
    // If the whole file were refused, the cuts below would prove nothing.
    ASSERT_TRUE(IsTaken(m_whole));
    for (size_t size : ChoosePlaces(400)) {
        testing::internal::CaptureStderr();
        const bool taken = IsTaken({m_whole.begin(), m_whole.begin() + size});
        const std::string log = testing::internal::GetCapturedStderr();
        ASSERT_TRUE(!taken && log.find("The graph \"hero\" is damaged") != log.npos) << size;
    }
    // One missing byte is enough to leave him without a graph. He must still get through all the
    // frames, with no valid state to name.
    EXPECT_EQ(Exercise({m_whole.begin(), m_whole.end() - 1}), std::set<std::string>{"INVALID_STATE"});
}

TEST_F(DamagedHero, WithAByteChangedHeRunsOrIsRefused) {
    // Makes sure that Exercise() gets as far as blows, hits and death; otherwise the damaged runs
    // would test little.
    const std::set<std::string> sound = Exercise(m_whole);
    for (const char* state : {"RUN", "Attack1", "BeenHit2", "Death"}) ASSERT_TRUE(sound.contains(state)) << state;
    // Seeded by default, so the same bits are flipped in each run and a failure can be repeated.
    std::mt19937 random;
    for (size_t place : ChoosePlaces(100)) {
        Data damaged = m_whole;
        // The remainder is taken before the shift, so this flips exactly one of the eight bits and
        // the byte does change.
        damaged[place] ^= 1 << random() % 8;
        if (IsTaken(damaged)) Exercise(damaged);
    }
}

// One bit makes a number monstrous, and no reader can tell.
TEST_F(DamagedHero, MonstrousNumbersStopNeitherHimNorTheWorld) {
    for (const char* name : {"Speed", "Time", "Value", "Damage", "Radius", "Rate"}) {
        // The end of a property's name, then type 1, a float, as four bytes with the lowest first.
        // The length is passed because the literal holds zeros. A name such as "Right Speed"
        // matches as well, since the search ignores where a name begins.
        const std::string property = name + std::string("\1\0\0\0", 4);
        // The new top byte holds the sign and the upper exponent bits: 0x7E gives 4e37 or more,
        // 0xFE the same below zero, 0x60 about 4e19 or more, and 0x00 almost nothing. The results
        // stay finite, unlike the infinity that the reader refuses.
        for (uint8_t highest : {0x7E, 0xFE, 0x60, 0x00}) {
            Data damaged = m_whole;
            int changed = 0;
            for (auto rest = std::ranges::search(damaged, property); rest; ++changed) {
                // The match ends where the number begins, and the number's fourth byte is its
                // highest.
                rest.end()[3] = highest;
                rest = std::ranges::search(rest.end(), damaged.end(), property.begin(), property.end());
            }
            ASSERT_GT(changed, 0) << name;
            Exercise(damaged);
        }
    }
}

// "TestFigures", watched by somebody who writes down what the graphs do.
class FigureShow : public RealDiscGame, public RWS::CEventHandler {
protected:
    using Character = Characters::CCharacterBehaviour;
    using Diary = std::map<std::string, std::string>;  // for each figure and topic, the values that it has had

    FigureShow() { LinkMsg(Characters::MsgCharacterCreated); }
    ~FigureShow() override {
        UnLinkMsg(Characters::MsgCharacterCreated);
        s_cast.clear();
    }

    Diary Watch(float pace, float seconds) {
        s_cast.clear();
        RWS::StartUp::BootZone("TestFigures");
        // The cast is gathered while the zone boots, so it is cleared before that; the diary is
        // cleared after it and starts with the first watched frame.
        s_diary.clear();
        RWS::SetMsgObserver([](const RWS::CMsg& msg, const char* name) {
            if (std::strstr(name, "ThrowProjectile")) s_diary["throws"] += "o";
            if (!std::strstr(name, "OnStarted")) return;
            for (const auto& figure : s_cast) {
                if (figure && msg.pData == &*figure) s_diary[NameOf(*figure) + " sends"] += std::string(" ") + name;
            }
        });
        // Adds up game time, not frames: 22.5 s take 675 frames at pace 1 and about 1646 at 0.41.
        for (float time = 0; time < seconds; time += Record().FrameTick) {
            RWS::MainLoop::Logic::SetTargetTimeModifier(pace, 0.001f);  // the zone's start takes it back
            Frames();
            for (const auto& figure : s_cast) {
                if (figure) Note(*figure);
            }
        }
        RWS::SetMsgObserver(nullptr);
        EXPECT_FLOAT_EQ(Record().FrameTick, pace / 30);
        return s_diary;
    }

    void HandleEvents(RWS::CMsg& msg) override {
        constexpr size_t kSoloists = 6;  // the crowd only costs time
        auto* figure = static_cast<Character*>(msg.pData);
        if (s_cast.size() < kSoloists) {
            s_cast.emplace_back(figure);
        } else {
            figure->RWS::CEventHandler::SetEnabled(false);
        }
    }

private:
    static std::string NameOf(const Character& figure) { return figure.GetDebugName(); }
    static void Note(const Character& figure) {
        const auto note = [&](const char* topic, const std::string& value) {
            std::string& line = s_diary[NameOf(figure) + " " + topic];
            // A value is written when it differs from the last one, so a line such as " 0 1" is
            // the same however many frames a value lasted. The leading space keeps 1 from matching
            // the end of 11.
            if (!line.ends_with(" " + value)) line += " " + value;
        };
        const StateTransition::CStateMachine& graph = *figure.GetStateMachine();
        // The cue for the blow in the air comes just as the somersault ends: a moment of "DROP" may lie between.
        if (!UTILS::StringsEqual(graph.GetStateName(), "DROP")) note("states", graph.GetStateName());
        note("arms", graph.GetStateName(1));
        note("weapons", std::to_string(graph.GetActiveWeapon()));
        for (const char* variable : {"AttackType", "AttackWindow", "StartSwitchWall", "Destroy"}) {
            note(variable, std::to_string(graph.GetData<int>(variable)));
        }
    }

    static inline std::vector<RWS::WeakPtr<Character>> s_cast;
    // Static, because the observer is a lambda without captures and has no object to reach it
    // through.
    static inline Diary s_diary;
};

TEST_F(FigureShow, EventsFireAlikeAtThreeStepSizes) {
    constexpr float kSeconds = 22.5f;
    Diary usual = Watch(1, kSeconds);
    EXPECT_EQ(usual["loam sends"], " OnStartedJump OnStartedJump OnStartedDoubleJump");
    EXPECT_GE(usual["throws"].size(), 8u) << "each hero throws twice";
    EXPECT_EQ(usual["loam Destroy"], " 0 1");
    // Neither divides a clip's frames. In longer steps the physics drops time, and jumps would outlast their cues.
    for (float pace : {0.41f, 0.73f}) {
        Diary other = Watch(pace, kSeconds);
        // A topic that is missing at this pace reads as an empty line and fails here.
        for (const auto& [topic, line] : usual) EXPECT_EQ(other[topic], line) << topic << " at " << pace;
    }
}

}  // namespace
