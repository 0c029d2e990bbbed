// Entities that many streams want alike. The files of the folder "presets" describe them as streams do, and their names
// can then stand in place of a class:
//
//     CCharacterBehaviour Foe { attach foe.graph; hit_points 3 }      in a file of presets
//     Foe guard at 4 0 12 { hit_points 5 }                            its own attributes win; what it attaches is added
#pragma once

#include <map>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Sources;

class Presets {
public:
    explicit Presets(Sources& sources);

    Statement Apply(const Statement& entity) const;  // one that begins with a class stays as it is

private:
    std::map<std::string, Statement> m_presets;  // applied already: each may use those above it
};

}  // namespace discgen
