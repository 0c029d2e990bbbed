/*
 * Notes which names exist and which are used, then reports the used ones that don't exist. Check
 * belongs after the last Add, since a name may be used before it is added.
 */
#include "tools/discgen/entities/References.h"

#include <algorithm>

#include "game/misc/StringHash.h"
#include "tools/discgen/source/Sources.h"

namespace discgen {

// Both sides store the lowered copy, so Check's message shows it too.
References::Name References::Fold(const std::string& kind, const std::string& name) {
    std::string lower = name;
    std::ranges::transform(lower, lower.begin(), UTILS::ToLower);
    return {kind, lower};
}

void References::Add(const std::string& kind, const std::string& name) { m_known.insert(Fold(kind, name)); }

void References::Use(const std::string& kind, const std::string& name, const Place& place) {
    if (!name.empty()) m_used.emplace(Fold(kind, name), place);
}

void References::Check(Sources& sources) const {
    for (const auto& [used, place] : m_used) {
        if (m_known.contains(used)) continue;
        sources.Try([&] { throw SourceError(place, "the disc has no " + used.kind + " \"" + used.name + "\""); });
    }
}

}  // namespace discgen
