/*
 * Decodes a stretch of a larger file through libsndfile into one buffer that gets its full size
 * when the wave is opened. open checks the header, allocates and decodes the first second;
 * readAhead and readOn then push m_framesRead forward through readUpTo, which lets go of the
 * decoder, and so of its hold on the file, at the last frame. Samples are written before
 * m_framesRead is raised, so another thread may read whatever lies below it. All waves share the
 * allocation callbacks and byte counts in s_memory.
 */
#include "platform/sound/Wave.h"

#include <sndfile.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "platform/host/host.h"
#include "platform/sound/Common.h"

namespace sound {
namespace {

constexpr int kSecondsAhead = 4;
constexpr int64_t kMaxFrames = 15 * 60 * kRate;

struct {
    FMOD_MEMORY_ALLOCCALLBACK allocate = nullptr;
    FMOD_MEMORY_FREECALLBACK free = nullptr;
    int current = 0, maximum = 0;
} s_memory;

}  // namespace

// Shows libsndfile a stretch of a file as a file of its own.
struct Wave::Decoder {
    Decoder(std::shared_ptr<File> from, const Entry& entry)
        : file(std::move(from)), offset(entry.offset), size(entry.bytes) {
        // The library keeps this pointer for its callbacks, so a decoder must stay at its address;
        // Wave holds it by unique_ptr. The null is the write callback, which reading never needs.
        static SF_VIRTUAL_IO functions{[](void* user) { return of(user).size; }, seek, read, nullptr,
                                       [](void* user) { return of(user).position; }};
        if (isKnownKind()) handle = sf_open_virtual(&functions, SFM_READ, &info, this);
    }
    ~Decoder() {
        if (handle) sf_close(handle);
    }

    // The library would try dozens of other formats on a damaged file.
    bool isKnownKind() {
        std::string mark(4, 0);
        return file->read(offset, mark.data(), 4) && (mark == "fLaC" || mark == "OggS" || mark == "RIFF");
    }

    static Decoder& of(void* user) { return *static_cast<Decoder*>(user); }

    static sf_count_t seek(sf_count_t distance, int whence, void* user) {
        Decoder& self = of(user);
        const sf_count_t from = whence == SEEK_CUR ? self.position : whence == SEEK_END ? self.size : 0;
        // Held within the stretch: with size 100 and position 40, a step of 80 is cut to 60 and
        // ends at 100.
        return self.position = from + std::clamp(distance, -from, self.size - from);
    }

    static sf_count_t read(void* buffer, sf_count_t count, void* user) {
        Decoder& self = of(user);
        count = std::min(count, self.size - self.position);
        if (count <= 0 || !self.file->read(self.offset + uint64_t(self.position), buffer, uint32_t(count))) return 0;
        self.position += count;
        return count;
    }

    // By way of floats: Vorbis overshoots full scale, which the library's own conversion would wrap around.
    int64_t decode(int16_t* samples, int64_t frames) {
        constexpr int64_t kPiece = 1024;
        // Room for two channels, the most that open lets through. 2,500 frames come in pieces of
        // 1,024, 1,024 and 452; a piece without frames ends the loop, and the caller sees the
        // damage by the short count.
        float piece[2 * kPiece];
        int64_t done = 0;
        while (done < frames) {
            const int64_t count = sf_readf_float(handle, piece, std::min(kPiece, frames - done));
            if (count <= 0) break;
            for (int64_t i = 0; i < count * info.channels; ++i)
                *samples++ = int16_t(limit(piece[i] * 32768, -32768, 32767));
            done += count;
        }
        return done;
    }

    std::shared_ptr<File> file;
    uint64_t offset;
    sf_count_t size, position = 0;
    SF_INFO info{};
    SNDFILE* handle = nullptr;
};

Wave::Wave() = default;
Wave::~Wave() { free(); }

void Wave::free() {
    if (!m_samples) return;
    // bytes() is worked out from frames, so this must come before they are set to 0.
    s_memory.current -= bytes();
    s_memory.free ? s_memory.free(m_samples, 0) : std::free(m_samples);
    m_samples = nullptr;
    m_framesRead = frames = 0;
}

FMOD_RESULT Wave::open(std::shared_ptr<File> file, const Entry& entry) {
    auto decoder = std::make_unique<Decoder>(std::move(file), entry);
    const SF_INFO& info = decoder->info;
    if (!decoder->handle || info.channels < 1 || info.channels > 2 || info.samplerate < 1000 ||
        info.samplerate > kMaxWaveRate || info.frames < 1 || info.frames > kMaxFrames)
        return FMOD_ERR_FILE_BAD;
    loopStart = entry.loopStart;
    loopEnd = entry.loopEnd ? entry.loopEnd : info.frames;
    if (loopStart >= loopEnd || loopEnd > info.frames) return FMOD_ERR_FILE_BAD;

    // Room for the whole wave at once, so that the samples never move while the mix reads them.
    const size_t size = size_t(info.frames * info.channels) * sizeof(int16_t);
    m_samples = static_cast<int16_t*>(s_memory.allocate ? s_memory.allocate(unsigned(size), 0) : std::malloc(size));
    if (!m_samples) return FMOD_ERR_MEMORY;
    rate = info.samplerate;
    channels = info.channels;
    frames = info.frames;
    s_memory.current += bytes();
    s_memory.maximum = std::max(s_memory.maximum, s_memory.current);
    m_decoder = std::move(decoder);
    if (readUpTo(rate)) return FMOD_OK;
    free();
    return FMOD_ERR_FILE_BAD;
}

void Wave::readAhead(int64_t frame) { readUpTo(frame + kSecondsAhead * rate); }
void Wave::readOn() { readUpTo(m_framesRead + rate / 8); }

bool Wave::readUpTo(int64_t frame) {
    const int64_t first = m_framesRead, wanted = std::min(frame, frames) - first;
    // This also keeps a finished wave from touching its decoder, which is null by then.
    if (wanted <= 0) return true;
    const int64_t count = m_decoder->decode(m_samples + first * channels, wanted);
    const bool whole = count == wanted;
    if (!whole && first > 0) {  // a wave that is damaged at its beginning is refused instead
        host::log("A wave in " + m_decoder->file->name() + " is damaged and goes on as silence");
        // If only 2,000 of 6,000 wanted frames come after the first 48,000, silence runs from
        // 50,000 to the end and all counts as read.
        std::fill(m_samples + (first + count) * channels, m_samples + frames * channels, 0);
    }
    m_framesRead = whole ? first + count : frames;
    if (m_framesRead == frames) m_decoder = nullptr;
    return whole;
}

}  // namespace sound

FMOD_RESULT FMOD::Memory_Initialize(void* pool, int, FMOD_MEMORY_ALLOCCALLBACK allocate, FMOD_MEMORY_REALLOCCALLBACK,
                                    FMOD_MEMORY_FREECALLBACK free, unsigned) {
    if (pool) return FMOD_ERR_UNSUPPORTED;
    // A buffer must go back to the allocator it came from, so the callbacks change only while none
    // is out, and only as a pair.
    if (sound::s_memory.current != 0 || !allocate != !free) return FMOD_ERR_INVALID_PARAM;
    sound::s_memory = {allocate, free};
    return FMOD_OK;
}

FMOD_RESULT FMOD::Memory_GetStats(int* current, int* maximum, bool) {
    sound::give(current, sound::s_memory.current);
    return sound::give(maximum, sound::s_memory.maximum);
}
