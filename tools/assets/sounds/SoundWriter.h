// Writes sound projects: waves, the bank that holds them, and the event file that says how they are played.
//
//     sound::EventFile events = MakeEventFile("Doors");
//     events.events.push_back(MakeEvent("slam", 0));
//     const BankWave slam{EncodeWave(samples, 1, 48000, WaveFormat::kFlac)};
//     archive.Add("Doors.snd", WrapResource(WriteSoundProject(events, {slam})), false);
//
// The same bytes are the resource "rwID_AUDIODATA". The same samples always give the same file.
#pragma once

#include "platform/sound/EventFile.h"
#include "tools/assets/Bytes.h"

namespace assets {

enum class WaveFormat { kWav, kFlac, kVorbis };

struct BankWave {
    std::vector<uint8_t> file;
    uint32_t loopStart = 0, loopEnd = 0;  // in frames; without an end the whole wave is the loop
};

// The samples are interleaved and lie between -1 and 1. Empty: the sound library refuses these channels or this rate.
std::vector<uint8_t> EncodeWave(std::span<const float> samples, int channels, int rate, WaveFormat format);
std::vector<uint8_t> WriteBank(const std::vector<BankWave>& waves);

sound::EventFile MakeEventFile(const std::string& name);  // with its bank's name, and one group that is called like it
// In the first group, without a place, played once and as loud as its wave; four at a time.
sound::EventFile::Event MakeEvent(const std::string& name, uint16_t wave, const std::string& category = "AudioFX");
std::vector<uint8_t> WriteEventFile(const sound::EventFile& file);

inline constexpr size_t kLongestProjectName = 59;  // its files' names must fit into the header, with their endings
Bytes WriteSoundProject(const sound::EventFile& events, const std::vector<BankWave>& waves);

}  // namespace assets
