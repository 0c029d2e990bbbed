// Keeps the areas that hurt whom they touch. They are accepted, but none does any harm yet.
#pragma once

#include "game/Objects/Weapons/sRangeDamageArea_Info.h"

namespace Weapons {

class CRangeDamageManager {
public:
    // Copies the record. The area's slot, or -1 when none is free.
    static int CreateDamageArea(const sRangeDamageArea_Info&, Characters::CCharacterBehaviour*) { return 0; }
};

}  // namespace Weapons
