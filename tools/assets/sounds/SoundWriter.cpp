/*
 * Encodes samples with libsndfile into memory, and packs the encoded waves and the events into a
 * sound project. WriteSoundProject has WriteEventFile and WriteBank make the two parts, then puts
 * them behind a header with their names, sizes and offsets. The bank keeps no names, so waves are
 * told apart by their order alone. Texts, and the lists inside an event, are counted in one byte,
 * so 255 is the most they can hold.
 */
#include "tools/assets/sounds/SoundWriter.h"

#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <numeric>

namespace assets {

namespace {

using sound::EventFile;

// A file in memory for the sound library, which goes back to fill in its headers.
struct GrowingFile {
    // The library passes back the pointer that sf_open_virtual was given, so that must point to a
    // GrowingFile which outlives the writer.
    static GrowingFile& Of(void* user) { return *static_cast<GrowingFile*>(user); }
    static sf_count_t Length(void* user) { return std::ssize(Of(user).bytes); }
    static sf_count_t Tell(void* user) { return Of(user).position; }
    static sf_count_t Seek(sf_count_t distance, int whence, void* user) {
        return Of(user).position = distance + (whence == SEEK_CUR ? Tell(user) : whence == SEEK_END ? Length(user) : 0);
    }
    static sf_count_t Write(const void* data, sf_count_t count, void* user) {
        GrowingFile& file = Of(user);
        // Grows only when the write goes past the end. Four bytes written at position 40 of a file
        // of 100 replace what is there, and the length stays 100, as it must when headers are
        // filled in late.
        file.bytes.resize(std::max(Length(user), file.position + count));
        std::copy_n(static_cast<const uint8_t*>(data), count, file.bytes.begin() + file.position);
        file.position += count;
        return count;
    }

    std::vector<uint8_t> bytes;
    sf_count_t position = 0;
};

// The checksum of Ogg pages: a CRC of 32 bits that starts at zero, takes the highest bit first and
// isn't inverted at the end. The table, made at compile time, holds what each value of a byte
// leaves after its eight steps.
uint32_t SumOggPage(std::span<const uint8_t> page) {
    static constexpr auto kRemainders = [] {
        std::array<uint32_t, 256> remainders{};
        for (uint32_t byte = 0; byte < 256; ++byte) {
            uint32_t rest = byte << 24;
            for (int bit = 0; bit < 8; ++bit) rest = rest << 1 ^ (rest >> 31 ? 0x04C11DB7 : 0);
            remainders[byte] = rest;
        }
        return remainders;
    }();
    uint32_t sum = 0;
    for (const uint8_t byte : page) sum = sum << 8 ^ kRemainders[sum >> 24 ^ byte];
    return sum;
}

// The library numbers its streams by the time of day.
std::vector<uint8_t> RenumberOgg(const std::vector<uint8_t>& file) {
    constexpr size_t kSerial = 14, kSum = 22, kSegmentCount = 26, kSegmentSizes = 27;
    Bytes renumbered;
    // Pages keep their size, so what has been written so far is also the offset of the next page
    // to read.
    while (renumbered.Size() < file.size()) {
        const uint8_t* begin = file.data() + renumbered.Size();
        // The table of segment sizes ends where the body begins, and its length is the byte before
        // it.
        const uint8_t* body = begin + kSegmentSizes + begin[kSegmentCount];
        Bytes page;
        // The page is its head, its table and the sum of its segments: with two segments of 255
        // and 10 bytes, 27 + 2 + 265 = 294.
        page.Raw(begin, std::accumulate(begin + kSegmentSizes, body, static_cast<size_t>(body - begin)));
        // One number for all pages is enough, as the file holds a single stream.
        page.SetU32(kSerial, 1);
        // The sum is defined over the page with its own field at zero, so the field is cleared
        // first and filled in last.
        page.SetU32(kSum, 0);
        page.SetU32(kSum, SumOggPage(page.Data()));
        renumbered.Append(page);
    }
    return renumbered.Take();
}

Bytes& PutShortText(Bytes& out, const std::string& text) {
    return out.U8(static_cast<uint8_t>(text.size())).Raw(text.data(), text.size());
}

// A field of 64 bytes that always ends with a zero: shorter names are filled up with zeros, longer
// ones are cut. The longest project name, 59, just fits with ".evt".
Bytes& PutFileName(Bytes& out, std::string name) {
    name.resize(63);
    return out.Raw(name.data(), name.size()).U8(0);
}

Bytes& PutCount(Bytes& out, const auto& list) { return out.U8(static_cast<uint8_t>(list.size())); }

void PutEvent(Bytes& out, const EventFile::Event& event) {
    PutShortText(out, event.name).U16(event.group).U8(event.maxPlaybacks).U8(event.priority).U8(event.placed).U8(0);
    out.Real(event.volume).Real(event.fadeSeconds).Real(event.near).Real(event.far);
    PutCount(out, event.properties);
    for (const EventFile::Property& property : event.properties) {
        // The flag tells the reader whether a text or a number follows.
        PutShortText(out, property.name).U8(property.isText);
        property.isText ? PutShortText(out, property.text) : out.I32(property.number);
    }
    PutCount(out, event.parameters);
    for (const EventFile::Parameter& parameter : event.parameters) {
        PutShortText(out, parameter.name).Real(parameter.low).Real(parameter.high).Real(parameter.start);
    }
    PutCount(out, event.layers);
    for (const EventFile::Layer& layer : event.layers) {
        PutCount(out.U8(layer.loops), layer.waves);
        for (const uint16_t wave : layer.waves) out.U16(wave);
        PutCount(out.U8(layer.parameter), layer.curve);
        for (const EventFile::Point& point : layer.curve) out.Real(point.value).Real(point.volume);
    }
}

}  // namespace

std::vector<uint8_t> EncodeWave(std::span<const float> samples, int channels, int rate, WaveFormat format) {
    // In the order of WaveFormat, whose value is the index.
    constexpr int kFormats[] = {SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_FLAC | SF_FORMAT_PCM_16,
                                SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    // There is no function for reading, as the file is opened only for writing.
    SF_VIRTUAL_IO functions{GrowingFile::Length, GrowingFile::Seek, nullptr, GrowingFile::Write, GrowingFile::Tell};
    SF_INFO info{0, rate, channels, kFormats[static_cast<int>(format)], 0, 0};
    GrowingFile file;
    SNDFILE* writer = sf_open_virtual(&functions, SFM_WRITE, &info, &file);
    if (!writer) return {};
    // A multiple of the channels, since the library takes only whole frames: 8192 values at a time
    // for stereo.
    const size_t piece = 4096 * static_cast<size_t>(channels);  // Vorbis copies what it is given onto the stack
    for (size_t done = 0; done < samples.size(); done += piece) {
        sf_write_float(writer, &samples[done], static_cast<sf_count_t>(std::min(piece, samples.size() - done)));
    }
    // Closing writes what the encoder still holds and completes the headers, so the bytes may be
    // taken only after it.
    sf_close(writer);
    return format == WaveFormat::kVorbis ? RenumberOgg(file.bytes) : std::move(file.bytes);
}

std::vector<uint8_t> WriteBank(const std::vector<BankWave>& waves) {
    constexpr uint32_t kHeadSize = 8, kEntrySize = 16;
    const auto count = static_cast<uint32_t>(waves.size());
    Bytes bank;
    bank.Raw("SBK2", 4).U32(count);
    // Counts from the start of the bank. Two waves have their files start at 8 + 2 * 16 = 40; if
    // the first has 100 bytes, the second starts at 140.
    uint32_t offset = kHeadSize + count * kEntrySize;
    for (const BankWave& wave : waves) {
        const auto size = static_cast<uint32_t>(wave.file.size());
        bank.U32(offset).U32(size).U32(wave.loopStart).U32(wave.loopEnd);
        offset += size;
    }
    for (const BankWave& wave : waves) bank.Raw(wave.file.data(), wave.file.size());
    return bank.Take();
}

EventFile MakeEventFile(const std::string& name) { return {name, name + ".sbk", {{name, EventFile::kNoParent}}, {}}; }

// The event has one layer with one wave, and no parameter drives it. Its category is a text
// property, so the zero beside it is never written.
EventFile::Event MakeEvent(const std::string& name, uint16_t wave, const std::string& category) {
    return {.name = name,
            .group = 0,
            .maxPlaybacks = 4,
            .priority = 128,
            .placed = false,
            .volume = 1,
            .fadeSeconds = 0,
            .near = 6,
            .far = 30,
            .properties = {{"Mixer Category", true, 0, category}},
            .parameters = {},
            .layers = {{false, {wave}, EventFile::kNoParameter, {}}}};
}

std::vector<uint8_t> WriteEventFile(const EventFile& file) {
    Bytes out;
    out.Raw("EVT1", 4);
    PutShortText(out, file.project);
    PutShortText(out, file.bank).U16(static_cast<uint16_t>(file.groups.size()));
    for (const EventFile::Group& group : file.groups) PutShortText(out, group.name).U16(group.parent);
    out.U16(static_cast<uint16_t>(file.events.size()));
    for (const EventFile::Event& event : file.events) PutEvent(out, event);
    return out.Take();
}

Bytes WriteSoundProject(const EventFile& events, const std::vector<BankWave>& waves) {
    // The project's name takes 64 bytes, and each of the two files 4 + 4 + 64 for size, offset and
    // name: 64 + 2 * 72 = 208. A change to the fields below must change this too.
    constexpr uint32_t kHeaderSize = 208;
    const std::vector<uint8_t> eventFile = WriteEventFile(events), bank = WriteBank(waves);
    const auto eventFileSize = static_cast<uint32_t>(eventFile.size());
    Bytes out;
    PutFileName(out, events.project);
    PutFileName(out.U32(eventFileSize).U32(kHeaderSize), events.project + ".evt");
    // The bank lies right behind the event file, so its offset depends on that file's size.
    PutFileName(out.U32(static_cast<uint32_t>(bank.size())).U32(kHeaderSize + eventFileSize), events.bank);
    return out.Raw(eventFile.data(), eventFile.size()).Raw(bank.data(), bank.size());
}

}  // namespace assets
