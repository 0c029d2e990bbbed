// Plays the first sound of "/soundbank.spt" from a remote's speaker, which is on only while something plays on it.
//
// It stands by itself, beside the game's sound system; the game doesn't create it. One at a time, main thread only.
#pragma once

#include <cstdint>

#include "game/Controllers/Wii/MemAlignedBuffer.h"
#include "platform/sound/speakers/voices.h"

namespace InputDevices {

class cWiiPad_FX {
public:
    cWiiPad_FX();  // without a bank it stays silent
    ~cWiiPad_FX();
    cWiiPad_FX(const cWiiPad_FX&) = delete;
    cWiiPad_FX& operator=(const cWiiPad_FX&) = delete;

    static cWiiPad_FX* GetInst();
    const SPSoundTable* GetSoundTable() const { return mp_soundTable.GetData(); }

    void TestPlaySfx(int32_t channel);  // switches the speaker on first, if it must
    void PlaySfx(int32_t channel);
    void StopSfx(int32_t channel);

    // For a program in which nobody else looks after the remotes.
    static void ConnectCallback(int32_t channel, int32_t result);
    static void ExtensionCallback(int32_t channel, int32_t device);

private:
    struct VoiceInfo {
        AXVPB* voice = nullptr;
        int32_t chan = -1;
    };
    struct SpeakerInfo {
        bool active = false;
        bool first = false;  // nothing has been sent since it was switched on
        WENCInfo encInfo;
    };

    // The remotes may answer after the instance has gone.
    static void SpeakerOnCallback(int32_t channel, int32_t result);
    static void SpeakerCallback(int32_t channel, int32_t result);
    static void DropVoiceCallback(void* voice);
    void SwitchOff(int32_t channel);
    void AudioFrameCallback();
    void UpdateSpeaker();

    static inline cWiiPad_FX* msp_inst = nullptr;
    MemAlignedBuffer<SPSoundTable> mp_soundTable;
    MemAlignedBuffer<uint8_t> mp_soundData;
    VoiceInfo vInfo[AX_MAX_VOICES];
    SpeakerInfo Speakers[AX_REMOTES];
    int SpeakerAlarm;
};

}  // namespace InputDevices
