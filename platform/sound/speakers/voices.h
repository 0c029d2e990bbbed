// The console's own voices, apart from the events of sound.h. They are heard from the remotes' speakers only: their
// user fetches the mix, encodes it and sends it to a remote.
//
// Every 5 ms an audio frame mixes 30 samples for each remote, and then calls the callback. Levels are tenths of a
// decibel. All happens on the main thread, frames coming from host::RunCallbacks.
#pragma once

#include <cstdint>
#include <span>

#include "platform/sound/speakers/Adpcm.h"

inline constexpr int AX_MAX_VOICES = 96, AX_REMOTES = 4, MIX_SILENT = -960;
enum AXVoiceState { AX_PB_STATE_STOP, AX_PB_STATE_RUN };

struct AXVPB {
    AXVoiceState state = AX_PB_STATE_STOP;  // it stops by itself at its sound's end

    // The layer's own.
    int priority = 0;  // 0: free
    void (*dropped)(void* voice) = nullptr;
    std::span<const int16_t> samples;
    uint32_t rate = 0;
    uint64_t played = 0;  // in the speakers' samples
    bool remotesOn = false;
    float gains[AX_REMOTES] = {}, wantedGains[AX_REMOTES] = {};
};

// The layer brings its own memory, and the television's mix has no compressor to switch.
inline void AIInit(uint8_t* /*stack*/) {}
inline void MIXInitSpecifyMem(void* /*memory*/) {}
inline void AXSetCompressor(uint32_t /*on*/) {}

void AXInitSpecifyMem(int voices, void* memory);  // the frames begin
void AXQuit();                                    // and end; voices and callback are forgotten
void AXRegisterCallback(void (*callback)());

// A priority is above 0. When all are in use, one of a lower priority is taken from its user, who is told; else null.
AXVPB* AXAcquireVoice(int priority, void (*dropped)(void* voice), uint32_t context);
inline void AXFreeVoice(AXVPB* voice) { *voice = {}; }
inline void AXSetVoiceState(AXVPB* voice, AXVoiceState state) { voice->state = state; }
inline void AXSetVoiceRmtOn(AXVPB* voice, bool on) { voice->remotesOn = on; }

int AXRmtGetSamples(int channel, int16_t* samples, int count);  // the count, or 0 while fewer wait
void AXRmtAdvancePtr(int count);                                // of all remotes

// A channel begins silent. Its levels for the television, and all auxiliary sends, lead nowhere.
void MIXInitChannel(AXVPB* voice, int mode, int input, int auxA, int auxB, int auxC, int pan, int span, int fader);
void MIXReleaseChannel(AXVPB* voice);
void MIXRmtSetVolumes(AXVPB* voice, int mode, int main0, int main1, int main2, int main3, int aux0, int aux1, int aux2,
                      int aux3);
void MIXUpdateSettings();  // levels are heard from the next frame on

// A bank is two files: a table, which is a count and its entries, and 16-bit samples. Little-endian.
struct SPSoundEntry {
    uint32_t offset, frames, sampleRate;  // the first in bytes
};
struct SPSoundTable {
    uint32_t entries;
};
// Binds the table to its samples, which must stay; one bank at a time. A table that doesn't fit its files is emptied.
void SPInitSoundTable(SPSoundTable* table, uint32_t tableBytes, const uint8_t* samples, uint32_t sampleBytes);
const SPSoundEntry* SPGetSoundEntry(const SPSoundTable* table, uint32_t index);  // null: no such entry, or no table
void SPPrepareSound(const SPSoundEntry* entry, AXVPB* voice, uint32_t sampleRate);

using WENCInfo = sound::Adpcm;
enum WENCFlag { WENC_FLAG_FIRST, WENC_FLAG_CONT };
// Two samples to a byte.
void WENCGetEncodeData(WENCInfo* encoder, WENCFlag flag, const int16_t* samples, int count, uint8_t* packed);
