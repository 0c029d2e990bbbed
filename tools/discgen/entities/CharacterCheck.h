// Whether what a character attaches and says fits together. What doesn't would stand still, float or hit nobody.
#pragma once

#include "tools/discgen/entities/Assets.h"
#include "tools/discgen/entities/Schema.h"

namespace discgen {

// An entity without a state graph is no character, and passes.
void CheckCharacter(const Statement& entity, const std::vector<const SchemaAttribute*>& attributes,
                    const std::vector<const Asset*>& attached);

}  // namespace discgen
