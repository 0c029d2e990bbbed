// The state graph of a character, as ".graph" files describe it.
//
//     graph hero {
//         state IDLE start {
//             play hero_idle                               loops if the clip does; "override": what an object names
//             to RUN 0.15 if MovementValue > 0.1           seconds of blending; the first that holds is taken
//             to JUMP 0.05 on DoJump if not Slowed         "on" is a request, which the target takes back
//         }
//         state RUN forward 5 { blend MovementValue sync { hero_walk 0.3; hero_run 1 { at 6 sound Hero/step_wood } } }
//         state JUMP {
//             enter set Landed no                          events of a state: enter, at FRAME, leave
//             during InTheAir                              a variable that is true from entering to leaving
//             play hero_jump { at 2 send OnStartedJump }   events of a clip: at FRAME, end
//         }
//         in IDLE RUN { … }                                more lines for these states
//         always { to Death 0.1 if Dying and Landed }      before the states' own, but for states that are "alone"
//         hears show.run set MovementValue 1               whatever the state
//         group Attacks { … }                              a graph in the graph; it is entered at its start
//         part arms bone chest { … }                       runs beside the graph, and moves this bone and those below
//     }
//
// GraphEvent.cpp lists the events and the words behind a state's name. The tool sees to this by itself: events are in
// the order of time; a clip that moves the root moves the character; an attack and its window end with their state,
// also when a blow cuts it short, and don't begin with the weapons of the last one; "StateTime" is 0 on entering.
// In a part, a state's "at" goes by the time of the graph's own state: only its clips have a time of their own.
#pragma once

#include <map>
#include <set>

#include "tools/discgen/figures/PoseLibrary.h"
#include "tools/discgen/graphs/GraphEvent.h"

namespace discgen {

class Wiring;

class Graph {
public:
    // `variables` are those that the program reads or writes.
    Graph(const Statement& source, const PoseLibrary& poses, const std::set<std::string>& variables);

    const Skeleton& GetSkeleton() const { return *m_skeleton; }
    std::vector<std::string> GetResources() const;   // that its character must attach: clips and effects
    std::map<std::string, Place> GetSounds() const;  // that it plays, and where first
    bool Strikes() const;
    bool Throws() const;

    void Wire(Wiring& wiring) const;
    std::vector<uint8_t> Write() const;  // "QGB"

private:
    struct Condition {
        enum Test { kEqual, kUnequal, kGreater, kLess, kAtLeast, kAtMost };  // as files number them
        std::string variable;
        Test test = kUnequal;
        float value = 0;

        bool HoldsFor(float current) const;
    };
    struct Transition {
        Place place;
        std::string target;
        float seconds = 0;
        std::string request{};
        std::vector<Condition> conditions{};  // the request among them

        bool Asks(std::string_view variable) const;
    };
    struct Played {
        std::string name;
        const Clip* clip = nullptr;  // null: the one that objects name
        float value = 0;             // of the blend's variable, where it plays alone
        std::vector<GraphEvent> events{};
    };
    // The graph itself is the first; it, groups and parts have states in them.
    struct State {
        enum Kind { kPlain, kGraph, kGroup, kPart };
        Place place;
        std::string name;
        Kind kind = kPlain;
        int parent = -1;
        bool isInPart = false;
        std::vector<Transition> transitions{};  // of those with states in them: "always"

        int start = -1, boneTag = 0;

        Properties properties{""};
        std::vector<GraphEvent> events{};
        std::vector<Played> clips{};
        std::string blendVariable{};
        bool syncs = false;

        std::vector<const GraphEvent*> GetAllEvents() const;  // with those of its clips
        bool IsAlone() const { return properties.GetNumber("Ignore Global Transitions") != 0; }
    };
    struct Trigger {
        std::string message;
        GraphEvent action;
    };
    class Reader;  // GraphReader.cpp
    class Writer;  // GraphWriter.cpp
    class Rules;   // GraphRules.cpp

    void Read(const Statement& source, const PoseLibrary& poses);
    void Complete();
    void Check(const std::set<std::string>& variables) const;

    int Find(const std::string& name, const Place& user) const;
    int FindEntered(const Transition& transition) const;  // behind groups: their start
    bool IsWithin(int state, int outer) const;
    std::vector<const GraphEvent*> GetAllEvents() const;

    const Skeleton* m_skeleton = nullptr;
    std::vector<State> m_states;  // each before those in it
    std::vector<Trigger> m_triggers;
};

}  // namespace discgen
