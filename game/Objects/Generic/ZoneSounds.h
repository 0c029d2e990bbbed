// Sounds of things that have no relay of their own: a zone plays them.
//
// Null, and silence, without a zone or a cue. Who keeps the source keeps an RWS::WeakPtr.
#pragma once

#include "game/System/Audio/CAudioRelay.h"

class CZone;

namespace Audio {

// The position may be null.
EventSource* PlayInZone(CZone* zone, const char* cue, const RwV3d* position, Channel::Type channel = Channel::Free);
EventSource* PlayInActiveZone(const char* cue, const RwV3d* position, Channel::Type channel = Channel::Free);

}  // namespace Audio
