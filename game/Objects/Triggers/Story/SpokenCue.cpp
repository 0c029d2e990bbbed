#include "game/Objects/Triggers/Story/SpokenCue.h"

#include "game/Objects/Zone/CZone.h"
#include "game/System/Core/Debug.h"

namespace Triggers {

void SpokenCue::Play(CZone* zone) {
    RWS_ASSERT(zone, "No Zone!");
    if (zone && mAudioCue) mSoundHandle = zone->PlaySound(mAudioCue, nullptr, Audio::Channel::Free, false, true);
}

}  // namespace Triggers
