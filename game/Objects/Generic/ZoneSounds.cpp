/*
 * Passes a cue on to a zone; the variant for the active zone goes through the same checks.
 */
#include "game/Objects/Generic/ZoneSounds.h"

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"

namespace Audio {

EventSource* PlayInZone(CZone* zone, const char* cue, const RwV3d* position, Channel::Type channel) {
    // An empty cue counts as none, and is looked into only once it isn't null.
    return zone && cue && *cue ? zone->PlaySound(cue, position, channel, false, true) : nullptr;
}

EventSource* PlayInActiveZone(const char* cue, const RwV3d* position, Channel::Type channel) {
    return PlayInZone(CZoneManager::GetInstance()->GetActiveZone(), cue, position, channel);
}

}  // namespace Audio
