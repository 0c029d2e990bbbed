// The two things that mark a player's hero.
#pragma once

namespace Characters {

enum ePlayerMarkerEffectType { ePM_Ring, ePM_Aura, ePM_NumTypes };

}  // namespace Characters
