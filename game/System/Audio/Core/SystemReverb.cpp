// The one reverb, and its fade from preset to preset.
#include <algorithm>
#include <utility>

#include "game/System/Audio/Core/System.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace Audio {

static constexpr float kReverbFadeSeconds = 0.5f;

// Fields that are not set here stay zero through the empty braces.
static FMOD_REVERB_PROPERTIES MakeSilentReverb() {
    FMOD_REVERB_PROPERTIES off{};
    off.Environment = -1;
    off.EnvSize = 7.5f;
    off.EnvDiffusion = off.DecayTime = off.DecayHFRatio = off.DecayLFRatio = 1;
    off.Room = off.RoomHF = -10000;
    off.Reflections = -2602;
    off.ReflectionsDelay = 0.007f;
    off.Reverb = 200;
    off.ReverbDelay = 0.011f;
    off.EchoTime = off.ModulationTime = 0.25f;
    off.AirAbsorptionHF = -5;
    off.HFReference = 5000;
    off.LFReference = 250;
    off.Flags = 0x33F;
    return off;
}

// ForEachReverbValue pairs each preset value with its FMOD property, so a value added there is
// mixed here without a change to this function.
static FMOD_REVERB_PROPERTIES MixReverbs(const ReverbPreset& from, const ReverbPreset& to, float t) {
    FMOD_REVERB_PROPERTIES mixed{};
    mixed.Flags = 0x400;
    ForEachReverbValue([&](const char*, auto value, auto property) {
        mixed.*property = ReverbInterpolate(from.*value, to.*value, t);
    });
    return mixed;
}

void System::SetupFMODReverb(const ReverbPreset* preset, FMOD_REVERB_PROPERTIES& properties) {
    // With the same preset at both ends the mix is a plain conversion into FMOD's structure.
    properties = MixReverbs(*preset, *preset, 0);
}

ReverbPreset* System::FindReverbPreset(const char* name) const {
    for (ReverbPreset* preset : m_reverbPresets) {
        if (UTILS::StringsEqualCI(preset->name.c_str(), name)) return preset;
    }
    return nullptr;
}

ReverbPreset* System::GetReverbPreset(int index) const {
    for (ReverbPreset* preset : m_reverbPresets) {
        // The index counts down as the list is walked: 2 is compared as 2, 1 and 0, which returns
        // the third preset. A negative index or one past the end gives null.
        if (index-- == 0) return preset;
    }
    return nullptr;
}

// During a fade this is the preset being faded to, not the one being left.
ReverbPreset* System::GetSelectedReverb() const {
    if (m_reverbOff) return nullptr;
    return m_targetReverb ? m_targetReverb : m_currReverb;
}

// Null, "off" and "none" switch the reverb off at once, without a fade. An unknown name returns
// Fail and changes nothing. m_currReverb is kept while the reverb is off, so the next preset fades
// in from it and not from silence.
int System::SetReverb(const char* name) {
    if (name && !UTILS::StringsEqualCI(name, "off") && !UTILS::StringsEqualCI(name, "none")) {
        ReverbPreset* preset = FindReverbPreset(name);
        return preset ? SetReverbPreset(preset, true) : Fail;
    }
    m_reverbOff = true;
    m_targetReverb = nullptr;  // the fade would switch it on again
    const FMOD_REVERB_PROPERTIES off = MakeSilentReverb();
    return m_fmodSystem->setReverbProperties(&off);
}

int System::SetReverbPreset(ReverbPreset* preset, bool interpolate) {
    m_reverbOff = false;
    // A fade needs a preset to start from, so the first one ever set is applied directly.
    // Otherwise only the target and the clock are set here, and UpdateReverb does the work over
    // the next ticks. Ok then means that the fade was accepted, not that FMOD took the values.
    if (m_currReverb && interpolate) {
        m_targetReverb = preset;
        m_currReverbInterpTime = 0;
        return Ok;
    }
    m_currReverb = preset;
    FMOD_REVERB_PROPERTIES properties;
    SetupFMODReverb(preset, properties);
    return m_fmodSystem->setReverbProperties(&properties);
}

// A null from stands for m_currReverb, which must then be set.
int System::InterpolateReverb(const ReverbPreset* from, const ReverbPreset* to, float t) {
    const FMOD_REVERB_PROPERTIES properties = MixReverbs(from ? *from : *m_currReverb, *to, t);
    const int result = m_fmodSystem->setReverbProperties(&properties);
    RWS_ASSERT(result == Ok, "Could not set FMOD reverb. Error Code: " << result);
    return result;
}

void System::UpdateReverb(float seconds) {
    if (!m_currReverb || !m_targetReverb) return;
    m_currReverbInterpTime += seconds;
    const float t = m_currReverbInterpTime / kReverbFadeSeconds;
    // With ticks of 0.2 seconds t is 0.4, 0.8 and then 1.2. The last is held to 1, so the target
    // is reached exactly and not overshot.
    InterpolateReverb(m_currReverb, m_targetReverb, std::min(t, 1.f));
    // The target becomes the current preset, and clearing it ends the fade, so later ticks return
    // at the top.
    if (t > 1) m_currReverb = std::exchange(m_targetReverb, nullptr);
}

}  // namespace Audio
