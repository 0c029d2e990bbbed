/*
 * Gives the custom entries of the sound menu their text and their action. TextFunc writes the
 * current state into the menu's buffer, and EditFunc passes the user's input on to the manager,
 * the reverb system, a source or the active zone. The items hold little besides what they point to
 * or name, so the text is made from live values at each call. Two lookup functions at the end turn
 * numbers into names for display.
 */
#include "game/System/Audio/Debug/MenuItems.h"

#include <cstdio>
#include <iterator>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace Audio {

void CategoryVolumeItem::TextFunc(char* text, int size) {
    std::snprintf(text, static_cast<size_t>(size), "%0.2f", static_cast<double>(Manager::GetVolume(type)));
}

void CategoryVolumeItem::EditFunc(int step) {
    constexpr float kStep = 0.05f;
    // Only the sign of step counts: 3 raises a volume of 0.50 to 0.55, just as 1 does, and zero or
    // less lowers it.
    Manager::Instance()->SetVolume(type, Manager::GetVolume(type) + (step > 0 ? kStep : -kStep));
}

void MixerItem::EditFunc(int) { Manager::Instance()->SetMixerSettings(mixer, true, true); }
void ReverbPresetItem::EditFunc(int) { System::GetInstance()->SetReverb(name.c_str()); }

void RestartWiiControllerItem::EditFunc(int) {
    Manager::Instance()->TurnOffWiiController(0);
    Manager::Instance()->TurnOnWiiController(0);
}

void SoundGroupItem::TextFunc(char* text, int size) {
    const RWS::CResource* bank = egroup->GetCustomData();
    // The first number is the reference count of the resource, or -1 if the group has none, and
    // the second is the group's own. "- 2 / 1" means two holders of the resource and one of the
    // group.
    std::snprintf(text, static_cast<size_t>(size), "- %d / %d", bank ? bank->GetRefCount() : -1, egroup->GetRefCount());
}

// Paused is asked first and wins, since a paused sound may still count as playing. Besides writing
// the text, this draws a sphere at a playing 3D event, so the sphere appears only when the text is
// requested.
void SoundSourceItem::TextFunc(char* text, int size) {
    const bool paused = soundSource->IsPaused(), playing = !paused && soundSource->IsPlaying();
    std::snprintf(text, static_cast<size_t>(size), "%s", playing ? "- Playing" : paused ? "- Paused" : "");
    // The type has to be checked before the cast below, because other kinds of source are not an
    // EventSource.
    if (!playing || !Manager::Instance()->DebugDraw3DSounds() || soundSource->GetSoundType() != SoundTypeEvent) return;
    if (!static_cast<EventSource*>(soundSource)->Is3D()) return;
    // Set to zero because EventSource::GetPosition leaves the array as it is when FMOD gives no
    // position, and still returns Ok.
    float xyz[3] = {};
    soundSource->GetPosition(xyz);
    DebugLib::Sphere(NVec3(xyz[0], xyz[1], xyz[2]), 1, {0, 255, 255, 255});
}

void SoundSourceItem::EditFunc(int) {
    // A paused source is stopped too, so resuming it is not possible from here; the next edit
    // starts it anew.
    if (soundSource->IsPlaying() || soundSource->IsPaused()) {
        soundSource->Stop(true);
    } else {
        soundSource->Play(Channel::Free, false);
    }
}

void StreamingSoundItem::EditFunc(int) {
    if (CZone* zone = CZoneManager::GetInstance()->GetActiveZone())
        zone->PlaySound((streamName + '/' + soundName).c_str());
}

void ReverbEditFunc(const char* presetName) {
    System::GetInstance()->SetReverb(presetName);
    RWS::DebugMenu::SetActive(false);
}

const char* StreamStatusString(unsigned index) {
    static constexpr const char* kNames[] = {"rwaNASTREAMSTATUS",        "???",
                                             "rwaSTREAMSTATUS_OPENING",  "rwaSTREAMSTATUS_STOPPED",
                                             "rwaSTREAMSTATUS_PAUSING",  "rwaSTREAMSTATUS_PAUSED",
                                             "rwaSTREAMSTATUS_PLAYING",  "rwaSTREAMSTATUS_STARVED",
                                             "rwaSTREAMSTATUS_STOPPING", "rwaSTREAMSTATUS_NOMEDIA"};
    return index < std::size(kNames) ? kNames[index] : "???";
}

const char* PlayModeString(unsigned index) {
    static constexpr const char* kNames[] = {"pmNone", "pmStart", "pmStarting", "pmPlaying", "pmFading", "pmStopping"};
    return index < std::size(kNames) ? kNames[index] : "???";
}

}  // namespace Audio
