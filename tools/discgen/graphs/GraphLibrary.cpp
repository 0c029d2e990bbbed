/*
 * Gathers the statements of all graphs and minds without checking what stands in them, and builds
 * a Graph or Mind when one is first asked for. The constructor passes each statement to Add, which
 * sorts it into the variables or the sources. Find and FindMind have Unfold join a source with
 * those it is like and fill in its values, and keep the built result by name.
 */
#include "tools/discgen/graphs/GraphLibrary.h"

#include "tools/discgen/source/Sources.h"

namespace discgen {

GraphLibrary::GraphLibrary(Sources& sources, const PoseLibrary& poses) : m_poses(poses) {
    sources.ForEach("graphs", ".graph", [&](const Statement& statement) { Add(statement); });
}

void GraphLibrary::Add(const Statement& statement) {
    if (statement.Head() == "variables") return m_variables.insert(statement.words.begin() + 1, statement.words.end());
    const std::string& kind = statement.Head();
    if (kind != "graph" && kind != "mind") statement.Fail("a file of graphs has graphs, minds and variables");
    const std::string& name = Words(statement).Text("a name");
    if (!m_sources.emplace(std::pair(kind, name), statement).second) statement.Fail("\"" + name + "\" is there twice");
}

Statement GraphLibrary::Unfold(const std::string& kind, const std::string& name, Values values, const Statement& user,
                               size_t depth) const {
    const auto found = m_sources.find({kind, name});
    if (found == m_sources.end()) user.Fail("there is no " + kind + " \"" + name + "\"");
    // A chain without a circle visits each source at most once, so with 2 sources the depth gets
    // no further than 1.
    if (depth > m_sources.size()) user.Fail("graphs are like each other in a circle");
    const Statement& source = found->second;
    Words words(source, 2);
    const std::string base = words.Takes("like") ? words.Text("a graph") : "";
    Values own;
    TakeValues(words, own);
    words.End();
    values.merge(own);  // what the user gives stays
    Statement whole{source.place, source.words, {}};
    if (!base.empty()) whole.block = Unfold(kind, base, values, source, depth + 1).block;
    for (Statement& statement : FillIn(source.block, values)) whole.block.push_back(std::move(statement));
    return whole;
}

const Graph& GraphLibrary::Find(const std::string& name, const Statement& user) {
    // Elements of a std::map stay where they are when others are added, so references handed out
    // earlier remain good.
    return m_graphs.try_emplace(name, Unfold("graph", name, {}, user), m_poses, m_variables).first->second;
}

const Mind& GraphLibrary::FindMind(const std::string& name, const Statement& user) {
    return m_minds.try_emplace(name, Unfold("mind", name, {}, user), m_variables).first->second;
}

}  // namespace discgen
