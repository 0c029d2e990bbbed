// Skeletons, clips and graphs from their sources to the game's readers.
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpGeometry.h"
#include "tests/game/disc/Workbench.h"
#include "tests/game/graphs/GraphGame.h"
#include "tools/discgen/Disc.h"

namespace {

// Opens the bytes as a memory stream, skips to the first chunk of the wanted type and lets the
// given reader take the object from there. The bytes are passed by value because the stream reads
// them in place through a pointer that isn't const, so they must outlive it. Without such a chunk
// the result is null, and the reader isn't called. The caller owns the object.
template <class Object>
Object* ReadChunk(std::vector<uint8_t> bytes, RwUInt32 type, Object* (*read)(RwStream*)) {
    const RwMemory memory{bytes.data(), static_cast<RwUInt32>(bytes.size())};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    Object* object = RwStreamFindChunk(stream, type, nullptr, nullptr) ? read(stream) : nullptr;
    RwStreamClose(stream);
    return object;
}

// A model in a clip, as the engine shows it.
class Puppet {
public:
    // Both objects belong to this Puppet and are destroyed with it, so pass a Puppet by reference,
    // as MeasureFooting does.
    Puppet(Workbench& bench, const std::string& model, const std::string& clip)
        : m_clump(ReadChunk(bench[model + ".dff"], kRpClumpChunk, RpClumpStreamRead)),
          m_clip(ReadChunk(bench[clip + ".anm"], kRtAnimChunk, RtAnimAnimationStreamRead)) {}
    ~Puppet() {
        // The clump goes before the clip, since its hierarchy was last set to play that clip.
        RpClumpDestroy(m_clump);
        RtAnimAnimationDestroy(m_clip);
    }

    float GetSeconds() const { return m_clip->duration; }
    // Poses the skeleton at the given time and skins the mesh on the processor. The clip is set
    // anew on each call, so times may be asked for in whatever order. The order within matters:
    // the matrices are made from the clip and its time, and the skin from the matrices. Although
    // the method is const, it changes the hierarchy of the clump.
    std::vector<RwV3d> VerticesAt(float seconds) const {
        RpHAnimHierarchy* hierarchy = RWS::Utils::GetClumpHierarchy(m_clump);
        RpHAnimHierarchySetCurrentAnim(hierarchy, m_clip);
        RpHAnimHierarchySetCurrentAnimTime(hierarchy, seconds);
        RpHAnimHierarchyUpdateMatrices(hierarchy);
        // Only the first atomic is measured; a model with more would have the rest ignored.
        const RpGeometry* geometry = RpAtomicGetGeometry(m_clump->atomics[0]);
        // The vector gets its full size first, because the skinning writes through a bare pointer.
        std::vector<RwV3d> vertices(geometry->mesh.vertices.size());
        RpSkinTransform(RpSkinGeometryGetSkin(geometry), &geometry->mesh, hierarchy, vertices.data(), nullptr);
        return vertices;
    }

private:
    RpClump* m_clump;
    RtAnimAnimation* m_clip;
};

struct Footing {
    // The lowest starts at 0 and can only fall, so a figure that hovers gives 0 and not a positive
    // height. The share runs from 0 to 1.
    float slide = 0, lowest = 0, share = 0;  // metres, metres, and how much of the time something touches the floor
};

// Plays the clip once in 150 steps and follows each vertex that is on the floor. The speed is that
// of the figure along z, in metres per second. A vertex at or below 2 mm counts as touching, and
// one that has sunk into the floor touches too.
Footing MeasureFooting(const Puppet& puppet, float speed) {
    constexpr int kSteps = 150;
    constexpr float kTouches = 0.002f;
    Footing footing;
    std::map<size_t, RwV3d> touching;  // where each came down
    for (int step = 0; step < kSteps; ++step) {
        // The last step is 149/150 of the clip: its very end is left out, which in a loop would be
        // the start once more.
        const float seconds = puppet.GetSeconds() * static_cast<float>(step) / kSteps;
        const std::vector<RwV3d> vertices = puppet.VerticesAt(seconds);
        for (size_t i = 0; i < vertices.size(); ++i) {
            // Turns a place relative to the figure into one on the ground. At a speed of 1.5 a
            // foot that goes from z 0.3 to z 0 within 0.2 s stays at 0.3 on the ground, so it
            // doesn't slide. The height is left out, or sinking would count as sliding.
            const RwV3d onFloor{vertices[i].x, 0, vertices[i].z + speed * seconds};
            footing.lowest = std::min(footing.lowest, vertices[i].y);
            if (vertices[i].y > kTouches) {
                // A vertex that lifts off is forgotten, so its next landing is measured from a new
                // place.
                touching.erase(i);
            } else {
                // emplace changes nothing when the vertex is there already and returns the old
                // entry. So the distance is taken from where it came down, not from the step
                // before, and a slow drift adds up. On landing it is 0.
                footing.slide =
                    std::max(footing.slide, RwV3dLength(touching.emplace(i, onFloor).first->second - onFloor));
            }
        }
        // A step counts once, however many vertices touch in it.
        if (!touching.empty()) footing.share += 1.0f / kSteps;
    }
    return footing;
}

// Sources that are right, but for what a test changes. The clips are called like those of the character that plays.
class FigureSources : public GraphGame {
protected:
    // The feet of the peg stand on the floor: the hip is at 1, and knee and foot are each 0.5
    // lower. At 30 frames a second, low and high last one second and long two. Tests rely on the
    // differences: low loops and so never finishes, high ends, long alone moves the root, and
    // strange belongs to another skeleton.
    static constexpr char kSkeleton[] =
        "skeleton peg { bone hip at 0 1 0 tag 0 { bone arm tag 12; pair thigh at 0.2 0 0 { bone knee at 0 -0.5 0 {"
        " bone foot at 0 -0.5 0 } } }; leg thigh knee foot; capsule arm hip tail radius 0.25 beyond 0.5 }\n"
        "clip low peg 30 loops {}; clip high peg 30 {}; clip long peg 60 { at 60 { root z 2 } }\n"
        "skeleton other { bone one }; clip strange other 1 {}";
    // The brace and the list after "attach" stay open, so that a test can add attachments or
    // attributes and then close it.
    static constexpr char kPeg[] = "CCharacterBehaviour peg { attach peg.dff peg.bdyn peg.graph";

    // Writes a small but whole set of sources in which no mistake is found; a test then replaces
    // single files. The preset has no graph and a gravity that would be wrong for a character, and
    // the zone supplies the one and overrides the other, so the two are judged together.
    FigureSources() {
        Put("disc.txt", "archive sh.arc { streams zones }");
        Put("palette.txt", "red 200 30 20");
        Put("messages.txt", "program hears ThrowProjectile");
        Put("data/bootmenu.xml", "<bootmenu>\n</bootmenu>");
        Put("schema/all.txt", "class CCharacterBehaviour { 0 gravity real = -20; 16 shots int; 23 speed real }");
        Put("poses/peg.pose", kSkeleton);
        Put("shapes/peg.shape",
            "model peg skeleton peg { capsule 1 1 unseen; on foot { box 0.1 0.1 0.1 } }\nmodel box { box 1 1 1 }");
        Put("graphs/variables.graph", "variables Go Stop Dying Destroy AnimFinished StateTime AttackWindow");
        Put("presets/pegs.ent", "CCharacterBehaviour Peg { attach peg.dff peg.bdyn; gravity 5 }");
        Put("zones/Air.ent", "Peg peg { attach peg.graph; gravity -1 }");
        PutGraph("");
    }

    // Replaces the whole file if it exists. It is written as binary so that line breaks stay as
    // they are given.
    void Put(const std::string& name, const std::string& text) {
        std::filesystem::create_directories(discPath("sources/" + name).parent_path());
        std::ofstream(discPath("sources/" + name), std::ios::binary) << text;
    }
    // The lines are the second of the file.
    void PutGraph(const std::string& lines) {
        Put("graphs/peg.graph",
            "graph peg { state IDLE start { play low }; always { to Death 0 if Dying }; "
            "state Death alone { play high { end set Destroy yes } }\n" +
                lines + " }");
    }
    // Builds the graph from its sources and creates it in the game. While it is being created,
    // each assert of the engine fails the test; the observer is taken away afterwards, so it
    // doesn't cover the ticks that follow.
    void Run(const std::string& lines) {
        PutGraph(lines);
        RWS::SetAssertObserver([](const char* report) { ADD_FAILURE() << report; });
        Create(Workbench(discPath("sources"))["peg.graph"], kTags[kMotion]);
        RWS::SetAssertObserver(nullptr);
    }
    // Makes the whole disc anew from the files as they are now. Empty means that no mistake was
    // found.
    std::string FirstError() const {
        const std::vector<std::string> errors = discgen::MakeDisc(discPath("sources")).errors;
        return errors.empty() ? "" : errors.front();
    }
    float Value(const char* variable) { return Graph().GetData<float>(variable); }
};

}  // namespace

// A share above 0.99 forgives one step of the 150 without contact: 149/150 is 0.993, but 148/150
// only 0.987. Jogging and running have moments in the air, so they need less. These clips come
// from the sources of the real disc, not from those of the fixture.
TEST_F(FigureSources, TheHeroesFeetStayWhereTheyStand) {
    const struct {
        const char* clip;
        float speed, leastShare;
    } cases[] = {{"hero_idle", 0, 0.99f},  {"hero_creep", 0.25f, 0.99f}, {"hero_walk", 1.5f, 0.99f},
                 {"hero_jog", 2.5f, 0.6f}, {"hero_run", 5, 0.45f},       {"hero_hit1", 0, 0.99f},
                 {"hero_hit2", 0, 0.99f},  {"hero_land", 0, 0.99f}};
    Workbench bench("disc");
    for (const auto& [clip, speed, leastShare] : cases) {
        const Footing footing = MeasureFooting(Puppet(bench, "loam", clip), speed);
        EXPECT_TRUE(footing.slide < 0.01f && footing.lowest > -0.005f && footing.share > leastShare)
            << clip << " slides " << footing.slide << ", sinks " << -footing.lowest << ", stands " << footing.share;
    }
    // The time doesn't matter here, as the number of vertices is that of the mesh.
    for (const char* hero : {"loam", "whirr", "bramble", "billow"}) {
        EXPECT_LE(Puppet(bench, hero, "hero_idle").VerticesAt(0).size(), 1000u) << hero;
    }
}

// Each clip lasts 8 frames and lifts a flat card, whose first vertex tells the height. An even key
// at 8 has come 2/8 = 0.25 of the way at frame 2. Halfway, "clack" is at 0.5 squared = 0.25 and
// "brake" at 1 - 0.25 = 0.75. A bone that is late by 2 shows at frame 3 what was due at frame 1,
// 1/4. The loop falls from frame 6 to frame 2 of the next round, so at frame 1 it is 3/4 of the
// way down, at 0.25. The last would be at -7/8, but the rim stops it at -0.5.
TEST_F(FigureSources, KeysAreReachedAsTheirEaseSays) {
    const struct {
        const char* clip;
        float frame, height;
    } cases[] = {{"{ at 8 even { one y 1 } }", 2, 0.25f},
                 {"{ at 8 clack { one y 1 } }", 4, 0.25f},
                 {"{ at 8 brake { one y 1 } }", 4, 0.75f},
                 {"{ at 2 6 { one y 1 }; at 8 { rest } }", 4, 1},
                 {"{ at 4 even { one y 1 }; late one 2 }", 3, 0.25f},
                 {"loops { at 2 even { one }; at 6 even { one y 1 } }", 1, 0.25f},
                 {"{ wave one y 1 4 from 2 to 6 }", 3, 0.75f},
                 {"{ at 8 even { one y -1 } }", 7, -0.5f}};  // it lies on its rim
    Put("shapes/peg.shape", "model one skeleton other { on one { card 1 0 } }");
    for (const auto& [clip, frame, height] : cases) {
        Put("poses/peg.pose", std::string("skeleton other { bone one { rim 1 0.5 } }; clip one other 8 ") + clip);
        Workbench bench(discPath("sources"));
        EXPECT_NEAR(Puppet(bench, "one", "one").VerticesAt(frame / 30)[0].y, height, 0.002f) << clip;
    }
}

TEST_F(FigureSources, CapsulesAreWrittenAsTheGameReadsThem) {
    const std::vector<uint8_t> bytes = Workbench(discPath("sources"))["peg.capsules"];
    const std::vector<uint8_t> expected = {1,    0,    0, 0, 12, 0,    0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0,
                                           0x80, 0x3E, 0, 0, 0,  0x3F, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0};
    // Comparing whole vectors checks the length as well: exactly 36 bytes must follow the first
    // 20.
    EXPECT_EQ(std::vector(bytes.begin() + 20, bytes.end()), expected);
}

TEST_F(FigureSources, ABlowThatIsCutShortHitsNoMore) {
    Run("in IDLE { to Blows 0 on Go }\n"
        "group Blows { state First start { play long { at 12 window no; at 3 strike tail; at 6 window yes }\n"
        "  enter attack melee; to Second 0 on Go }\n"
        "  state Second { enter attack melee; play high; to IDLE 0 if StateTime > 1 }; always { to IDLE 0 on Stop } }");
    // Makes a request, lets the ticks pass at 30 a second, so that one tick is one frame of a
    // clip, and puts what can be seen into one text. StateTime is pushed to 9 beforehand, far
    // above the limit of 1 in Second: a state just entered must not leave because of the time of
    // the one before.
    const auto ask = [&](const char* request, int ticks) {
        Graph().SetData(request, true);
        Graph().SetData("StateTime", 9.0f);
        Tick(1 / 30.0f, ticks);
        return StateName() + (Value("AttackType") ? " attacks" : "") + (Graph().mWeaponMask ? " armed" : "") +
               (Value("AttackWindow") ? " open" : "") + (Graph().GetVelocityExtractionEnabled() ? " moves" : "");
    };
    // After 8 ticks the strike of frame 3 and the window of frame 6 have come, but not the closing
    // at 12, though that is written first. One Go leads only from IDLE to First: had it stayed
    // set, First would have gone on to Second.
    EXPECT_EQ(ask("Go", 8), "First attacks armed open moves");
    // The graph doesn't read this name, so only time passes, until the window has closed.
    EXPECT_EQ(ask("Nothing", 8), "First attacks armed moves");
    // Second has an attack but no strike of its own, so "armed" would be left over from First. Its
    // clip doesn't move the root either.
    EXPECT_EQ(ask("Go", 1), "Second attacks");
    EXPECT_EQ(ask("Stop", 1), "IDLE");
    ask("Go", 8);
    EXPECT_EQ(ask("Dying", 1), "Death armed");
}

TEST_F(FigureSources, TheGameTakesEveryKindOfEvent) {
    // The states All and Mix are never entered; they are there to be loaded, and an assert while
    // loading fails the test through the observer in Run.
    Run("in IDLE { enter set A 2; enter add A 3; enter subtract A 1; enter multiply A 2; enter negate B; enter "
        "randomise C 1 2 as whole\n"
        " enter sound Clack stops_on_exit if A is > value 1; enter visible Weapon no; enter attack none; enter aim arm "
        "hip arm\n"
        " enter push 0 1 0; enter clamp no; enter track no; enter clear_hits; enter collidable yes; enter special add "
        "1 }\n"
        "state All forward 1 sideways 1 upward 1 no_moving no_turning no_flinching no_knockback no_gravity no_physics "
        "flinch fire {\n"
        " enter attack super; to IDLE 0 if AnimFinished\n"
        " play override { at 1 send X; at 1 broadcast Y; at 1 strike tail class K shove 1 effect E; at 1 window yes\n"
        "  at 1 area 1 2 1 enemies; at 1 effect E attached; at 1 laser yes bone arm; at 1 throw P hits 2; at 1 rain P "
        "3 9\n"
        "  at 1 teleport T; at 1 takes 50; end spawn S } }\n"
        "state Mix { blend A sync { low 0; long 1 } }; hears Shout add A 1\n"
        "part arms bone arm { state Rest start { to Wave 0 if A == 8 }; state Wave { play high } }");
    Tick(0.1f);
    // Layer 1 is the part "arms". It reaches Wave only if A is 8, which takes each sum in its
    // order: 2, plus 3 is 5, minus 1 is 4, times 2 is 8.
    EXPECT_EQ(StateName(1), "Wave");
}

TEST_F(FigureSources, MistakesInGraphsAreNamedWithTheirPlace) {
    // The unchanged sources must be right, or the cases below would show a mistake that isn't
    // theirs.
    EXPECT_EQ(FirstError(), "");
    const std::pair<const char*, const char*> cases[] = {
        {"in IDLE { to Walk 0 }", "the graph has no state \"Walk\""},
        {"in IDLE { to Death 0 if Dyeing }", "nobody writes the variable \"Dyeing\""},
        {"in IDLE { to Death 0 if AnimFinished }", "what the state plays never finishes"},
        {"always { to IDLE 0 if Go }", "it would be taken for ever"},
        {"state A { enter set Go yes }; always { to A 0 if Go }", "it would be taken for ever"},
        {"group G { state A start {}; state B {} }; in IDLE { to B 0 }", "\"B\" can't be reached from here"},
        {"part P bone arm { state A start { to IDLE 0 } }", "\"IDLE\" can't be reached from here"},
        {"group G { state IGCState start {} }", "the program looks for this state outside"},
        {"group G { state A {} }", "no state in it is the \"start\""},
        {"state A { enter send X }", "the game doesn't do \"send\" in a state"},
        {"state A { play high { at 31 set Go no } }", "the clip is over by then"},
        {"state A { play strange }", "the clip is of another skeleton"},
        {"state A { blend Go { low 1; high 1 } }", "the values of a blend must rise"},
        {"state A { enter attack melee; play high { at 1 strike head } }",
         "the skeleton has no capsule for this weapon"},
        {"state A { play high { at 1 strike tail } }", "a strike hits nobody"},
        {"state A { play high { at 1 spawn S }; to IDLE 0 if AnimFinished }", "it would spawn on every tick"},
        {"state A { play high { at 1 area 1 2 1 } }", "an area hurts"},
        {"state A { play high { at 1 broadcast Cheer } }", "nobody hears \"Cheer\""},
        {"hears Shout set Go yes", "nobody sends \"Shout\""}};
    for (const auto& [lines, error] : cases) {
        PutGraph(lines);
        EXPECT_TRUE(FirstError().starts_with(std::string("graphs/peg.graph:2: ") + error))
            << lines << ": " << FirstError();
    }
    // This graph stands on a single line, hence the 1. Its Death does set Destroy, but nothing
    // leads there, so that doesn't count.
    Put("graphs/peg.graph", "graph peg { state IDLE start { play low }; state Death { enter set Destroy yes } }");
    EXPECT_EQ(FirstError(), "graphs/peg.graph:1: no state that can be reached sets \"Destroy\"");
}

TEST_F(FigureSources, MistakesInPosesAndCharactersAreNamedWithTheirPlace) {
    // This graph strikes and throws, so its character needs capsules as well as shots and speed.
    // The cases leave these out one at a time.
    PutGraph("state A { enter attack melee; play high { at 1 strike tail; at 2 send ThrowProjectile } }");
    const std::string peg = kPeg, armed = peg + " peg.capsules; shots 1; speed 9";
    // The pose cases keep the zone of the fixture, whose peg has no capsules for this graph. Their
    // own mistake must still come first, so poses have to be checked before characters. Two cases
    // lie just beyond a limit: frame 10 in a clip of 9, and a name of 28 letters where 27 are
    // allowed.
    const std::array<std::string, 3> cases[] = {
        {"poses/x.pose", "clip x peg 9 { at 1 { nose y 1 } }", "the skeleton \"peg\" has no bone \"nose\""},
        {"poses/x.pose", "clip x peg 9 { at 10 { hip } }", "the frame lies outside the clip"},
        {"poses/x.pose", "clip x peg 9 { at 1 { hip z 1 } }", "the game takes x and z out of the bone with the tag 0"},
        {"poses/x.pose", "clip x peg 9 { wave knee tilt 1 2 }", "thighs and knees follow the feet"},
        {"poses/x.pose", "clip x peg 9 { plant arm 0 1 }", "only the foot of a leg"},
        {"poses/x.pose", "clip a_name_of_twenty_eight_signs peg 9 {}", "the name is longer than 27 characters"},
        {"poses/x.pose", "skeleton x { bone a tag 3; bone b tag 3 }", "another bone has this tag"},
        {"zones/Air.ent", armed + "; gravity 20 }", "a character's gravity is below 0"},
        {"zones/Air.ent", armed + "; attach box.dff }",
         "its models, clips and capsules must be of its graph's skeleton"},
        {"zones/Air.ent", peg + "; shots 1; speed 9 }", "its graph strikes, and it attaches no capsules"},
        {"zones/Air.ent", peg + " peg.capsules; shots 1 }", "its graph throws"},
        {"zones/Air.ent", "CCharacterBehaviour peg { attach peg.dff peg.graph }", "a character attaches its body"}};
    for (const auto& [file, text, error] : cases) {
        Put(file, "\n" + text);
        EXPECT_TRUE(FirstError().starts_with(file + ":2: " + error)) << text << ": " << FirstError();
        // Emptied again, or this mistake would be found before that of the next case.
        Put(file, "");
    }
}
