// All state graphs (Graph.h) of the folder "graphs". The graph "hero" is the resource "hero.graph"; who attaches it
// gets its clips and effects too. Minds (Mind.h) are written in the same way: the mind "bell" is "bell.mind".
//
//     variables DoJump Landed                      those that the program reads or writes
//     graph foe who=bell { … $who_idle … }         with places to fill in (Template.h)
//     graph top like foe who=top { … }             all that stands in the other, and more
//
// A graph is checked when it is first attached, so one that others are like may leave gaps.
#pragma once

#include "tools/discgen/graphs/Graph.h"
#include "tools/discgen/graphs/Mind.h"
#include "tools/discgen/source/Template.h"

namespace discgen {

class GraphLibrary {
public:
    GraphLibrary(Sources& sources, const PoseLibrary& poses);

    const Graph& Find(const std::string& name, const Statement& user);
    const Mind& FindMind(const std::string& name, const Statement& user);

private:
    void Add(const Statement& statement);
    Statement Unfold(const std::string& kind, const std::string& name, Values values, const Statement& user,
                     size_t depth = 0) const;

    const PoseLibrary& m_poses;
    std::set<std::string> m_variables;
    std::map<std::pair<std::string, std::string>, Statement> m_sources;  // by kind and name
    std::map<std::string, Graph> m_graphs;
    std::map<std::string, Mind> m_minds;
};

}  // namespace discgen
