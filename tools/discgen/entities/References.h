// Names that entities use of things that are made elsewhere. One that doesn't exist stops the game without a word.
#pragma once

#include <map>
#include <set>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Sources;

// `kind` is the type that the schema gives such attributes: "zone", "stream", "string" or "music". Capitals don't
// count, as in the game.
class References {
public:
    void Add(const std::string& kind, const std::string& name);
    void Use(const std::string& kind, const std::string& name, const Place& place);  // empty names refer to nothing
    void Check(Sources& sources) const;

private:
    struct Name {
        std::string kind, name;
        auto operator<=>(const Name&) const = default;
    };
    static Name Fold(const std::string& kind, const std::string& name);

    std::set<Name> m_known;
    std::map<Name, Place> m_used;  // where first
};

}  // namespace discgen
