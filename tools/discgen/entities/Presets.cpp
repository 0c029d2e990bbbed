/*
 * Swaps a preset's name for the class and attributes behind it. The constructor runs each preset
 * through Apply before storing it, so one lookup is enough even for a preset that is built on
 * another.
 */
#include "tools/discgen/entities/Presets.h"

#include <algorithm>

#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

Presets::Presets(Sources& sources) {
    sources.ForEach("presets", ".ent", [&](const Statement& statement) {
        Words words(statement);
        const std::string& name = words.Text("a name");
        words.End();
        if (!m_presets.emplace(name, Apply(statement)).second) statement.Fail("\"" + name + "\" is there twice");
    });
}

Statement Presets::Apply(const Statement& entity) const {
    const auto found = m_presets.find(entity.Head());
    if (found == m_presets.end()) return entity;
    Statement whole{entity.place, entity.words, found->second.block};
    whole.words.front() = found->second.Head();
    // An entity's "hit_points 5" drops all hit_points lines of the preset, while the preset's
    // attach lines stay beside the entity's own.
    std::erase_if(whole.block, [&](const Statement& line) {
        return line.Head() != "attach" && std::ranges::count(entity.block, line.Head(), &Statement::Head);
    });
    whole.block.insert(whole.block.end(), entity.block.begin(), entity.block.end());
    return whole;
}

}  // namespace discgen
