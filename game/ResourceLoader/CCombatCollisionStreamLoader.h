// Loads combat capsules: 8 unused bytes, their number, and 32 bytes for each.
#pragma once

#include "game/QuorveFrameWork/Resources/CResource.h"

namespace ResourceLoader {

class CCombatCollisionStreamLoader {
public:
    static RWS::CResource* Load(const RWS::ResourceSource& source);  // its data is an RwCombatCollisionDef
};

}  // namespace ResourceLoader
