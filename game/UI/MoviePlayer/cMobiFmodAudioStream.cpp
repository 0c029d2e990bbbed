// The sound layer holds its own lock while it reads the ring under ours: never call it with ours held.
#include <algorithm>
#include <cstring>
#include <utility>

#include "game/QuorveFrameWork/ThreadSync.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/UI/MoviePlayer/MobiClipHelper.h"
#include "game/UI/MoviePlayer/iAudioStream.h"
#include "platform/sound/sound.h"
#include "platform/sound/speakers/voices.h"

namespace MobiClipHelper {

namespace {

// Guards the ring's indices, its top and the count of silence, which the decoding side and the
// sound layer's callback both change. All streams share it.
ThreadSync::cLockObject MobiClipHealperStreamWrapper_ThreadSync;

struct RingLock : ThreadSync::cLockHelper {
    RingLock() : cLockHelper(MobiClipHealperStreamWrapper_ThreadSync) {}
};

// Packets are never split: one that doesn't fit at the ring's end goes to its start, and the top says where the data
// ends. The writer never catches up with the reader, so equal indices mean empty.
class cMobiFmodAudioStream : public iAudioStream {
public:
    cMobiFmodAudioStream(uint32_t frequency, uint32_t channels, uint64_t samples, Memory ring, uint32_t size);
    ~cMobiFmodAudioStream() override;

    uint8_t* GetWriteBuffer(uint32_t bytes) override;
    void ValidateWrite(const uint8_t* written, uint32_t bytes) override;
    int64_t GetAudioTimeMS() override;
    uint32_t GetAvailableData() override;
    void Pause(bool paused) override;
    bool Isfinished() override;
    bool HasClock() const override;

private:
    void Play(uint32_t channels);
    static FMOD_RESULT ReadCallback(FMOD_SOUND* sound, void* buffer, unsigned bytes);
    void Read(uint8_t* buffer, uint32_t bytes);
    // The writer has gone back to the start and the reader hasn't: the data runs from the reader
    // to the top, then from 0 to the writer.
    bool Wraps() const { return m_Buffer_Write < m_Buffer_Read; }
    // With the reader at 0x30000, the top at 0x3F000 and the writer at 0x1000, 0x10000 bytes are
    // waiting. Call it with the lock held.
    uint32_t CountAvailable() const { return m_Buffer_Write + (Wraps() ? m_Buffer_Top : 0) - m_Buffer_Read; }

    FMOD::Sound* m_FmodSoundStream = nullptr;
    FMOD::Channel* m_FmodSoundChannel = nullptr;
    uint32_t m_BytesPerSample, m_Frequency;
    int64_t m_Length;  // milliseconds
    Memory m_BufferData;
    uint32_t m_BufferSize, m_Buffer_Read = 0, m_Buffer_Write = 0, m_Buffer_Top;
    int64_t m_FakeData = 0;  // bytes of silence that stood in for missing sound
};

cMobiFmodAudioStream::cMobiFmodAudioStream(uint32_t frequency, uint32_t channels, uint64_t samples, Memory ring,
                                           uint32_t size)
    : m_BytesPerSample(channels * sizeof(int16_t)),
      m_Frequency(frequency),
      m_Length(static_cast<int64_t>(samples * 1000 / frequency)),
      m_BufferData(std::move(ring)),
      m_BufferSize(size),
      m_Buffer_Top(size) {
    AXSetCompressor(0);
    // Every member must be set by now, as the callback may read the ring while Play is still
    // running. Without a manager there is no channel, so HasClock stays false and the clip shows a
    // picture for each frame.
    if (Audio::Manager::Exists()) Play(channels);
}

// When the program ends, the sound system may have gone before, with all that it made.
cMobiFmodAudioStream::~cMobiFmodAudioStream() {
    if (!Audio::Manager::Exists()) return;
    if (m_FmodSoundChannel) m_FmodSoundChannel->stop();
    if (m_FmodSoundStream) m_FmodSoundStream->release();
}

void cMobiFmodAudioStream::Play(uint32_t channels) {
    // The length is left open, so the channel doesn't end by itself with the movie; Isfinished
    // compares the clock with m_Length instead. The buffer holds an eighth of a second, 4000
    // samples at 32000 Hz.
    FMOD_CREATESOUNDEXINFO info{
        .cbsize = sizeof info,
        .length = UINT32_MAX,
        .numchannels = static_cast<int>(channels),
        .defaultfrequency = static_cast<int>(m_Frequency),
        .format = FMOD_SOUND_FORMAT_PCM16,
        .decodebuffersize = m_Frequency / 8,
        .pcmreadcallback = ReadCallback,
        .pcmsetposcallback = [](FMOD_SOUND*, int, unsigned, FMOD_TIMEUNIT) { return FMOD_OK; },
        .userdata = this,
    };
    constexpr FMOD_MODE kMode = FMOD_OPENUSER | FMOD_CREATESTREAM | FMOD_HARDWARE | FMOD_2D;
    FMOD::System& system = *Audio::System::GetInstance()->GetFMODSystem();
    if (system.createSound("MobiClipStream", kMode, &info, &m_FmodSoundStream) != FMOD_OK) return;
    if (system.playSound(FMOD_CHANNEL_FREE, m_FmodSoundStream, false, &m_FmodSoundChannel) != FMOD_OK) return;
    m_FmodSoundChannel->setPriority(0);
    m_FmodSoundChannel->setVolume(1);
    m_FmodSoundChannel->setChannelGroup(Audio::Manager::Instance()->GetGroup(Audio::Categories::FMV));
}

uint8_t* cMobiFmodAudioStream::GetWriteBuffer(uint32_t bytes) {
    const RingLock lock;
    // More than enough room is asked for, never just enough: a writer that landed on the reader
    // would make a full ring look empty.
    if ((Wraps() ? m_Buffer_Read : m_Buffer_Top) - m_Buffer_Write > bytes) return &m_BufferData[m_Buffer_Write];
    // A packet of 0x1000 bytes with the writer at 0x3F800 doesn't fit before 0x40000. It goes to
    // the start if the reader is past 0x1000, and the top becomes 0x3F800; otherwise there is no
    // room for now.
    if (Wraps() || m_Buffer_Read <= bytes) return nullptr;
    m_Buffer_Top = std::exchange(m_Buffer_Write, 0);
    return m_BufferData.get();
}

void cMobiFmodAudioStream::ValidateWrite(const uint8_t* written, uint32_t bytes) {
    const RingLock lock;
    RWS_ASSERT(written == &m_BufferData[m_Buffer_Write], "ValidateWrite with dodgy data");
    // Only now can the reader see the packet, so it could be filled without the lock. The pointer
    // has to come from the latest GetWriteBuffer.
    m_Buffer_Write += bytes;
}

uint32_t cMobiFmodAudioStream::GetAvailableData() {
    const RingLock lock;
    return CountAvailable();
}

FMOD_RESULT cMobiFmodAudioStream::ReadCallback(FMOD_SOUND* sound, void* buffer, unsigned bytes) {
    void* stream = nullptr;
    sound->getUserData(&stream);
    if (!stream) return FMOD_ERR_INVALID_PARAM;
    static_cast<cMobiFmodAudioStream*>(stream)->Read(static_cast<uint8_t*>(buffer), bytes);
    return FMOD_OK;
}

void cMobiFmodAudioStream::Read(uint8_t* buffer, uint32_t bytes) {
    const RingLock lock;
    // What there is goes to the front and silence fills the rest: with 10000 bytes waiting and
    // 16000 wanted, m_FakeData grows by 6000. The first reads can find an empty ring, as the
    // stream starts before anything is decoded.
    if (const uint32_t available = CountAvailable(); available < bytes) {
        std::memset(buffer, 0, bytes);
        m_FakeData += bytes - available;
        bytes = available;
    }
    const auto take = [&](uint32_t piece) {
        buffer = std::copy_n(&m_BufferData[m_Buffer_Read], piece, buffer);
        m_Buffer_Read += piece;
        bytes -= piece;
    };
    // The reader follows the writer to the start once it has reached the top. The top then returns
    // to the full size, or the next lap would lose the space behind it.
    if (Wraps() && bytes >= m_Buffer_Top - m_Buffer_Read) {
        take(m_Buffer_Top - m_Buffer_Read);
        m_Buffer_Read = 0;
        m_Buffer_Top = m_BufferSize;
    }
    take(bytes);
}

int64_t cMobiFmodAudioStream::GetAudioTimeMS() {
    unsigned position = 0;
    // Asked before the lock is taken, since this calls into the sound layer.
    if (m_FmodSoundChannel) m_FmodSoundChannel->getPosition(&position, FMOD_TIMEUNIT_MS);
    const RingLock lock;
    // Silence that stood in moves the channel's position but not the movie: at 1000 ms with 12800
    // such bytes, in stereo at 32000 Hz, 100 ms come off and 900 remain. It is counted when read,
    // before it is heard, so the difference can fall below 0.
    return std::max<int64_t>(position - m_FakeData / m_BytesPerSample * 1000 / m_Frequency, 0);
}

void cMobiFmodAudioStream::Pause(bool paused) {
    if (m_FmodSoundChannel) m_FmodSoundChannel->setPaused(paused);
}

bool cMobiFmodAudioStream::Isfinished() {
    const int64_t played = GetAudioTimeMS();
    // A stream without a clock, or one still at 0, counts as finished, or a movie with no sound to
    // hear would never stop. The clip asks only after its pictures have run out.
    return !HasClock() || played == 0 || played >= m_Length;
}

bool cMobiFmodAudioStream::HasClock() const {
    bool playing = false;
    if (m_FmodSoundChannel) m_FmodSoundChannel->isPlaying(&playing);
    return playing;
}

}  // namespace

iAudioStream* iAudioStream::Create(uint32_t frequency, uint32_t channels, uint64_t samples, uint32_t bufferSize) {
    Memory ring = Allocate(bufferSize);
    // Without memory for the ring there is no stream, and the clip plays on in silence.
    return ring ? new cMobiFmodAudioStream(frequency, channels, samples, std::move(ring), bufferSize) : nullptr;
}

}  // namespace MobiClipHelper
