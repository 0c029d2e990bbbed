/*
 * Opens one movie in the decoder and shows it in step with its sound. Each DoNextFrame runs
 * Advance, which tops up the decoder's queue, passes decoded sound to the audio stream, asks
 * CatchUpWithSound whether a picture is due and fetches it; Draw then shows the picture fetched
 * last, new or not. Everything depends on Open having succeeded: a null m_MobiInstance stands for
 * a clip that has stopped. A clip that did open is sCurrentClip and bans the HOME menu until it is
 * deleted.
 */
#include "game/UI/MoviePlayer/Clip.h"

#include <cstring>
#include <utility>

#include "game/System/Core/DebugChannels.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Locale/Locale.h"
#include "game/System/Types/VideoMode.h"
#include "platform/rw/draw/RwRenderState.h"

namespace Movie {

Clip::Clip(const char* file, PlaybackMode mode) : m_mode(mode) {
    constexpr uint32_t kSoundRingBytes = 0x40000;
    constexpr int kQualityEnhancement = 2;
    if (!Open(file)) return;
    m_VideoWidth = MOGetVideoWidth(m_MobiInstance);
    m_VideoHeight = MOGetVideoHeight(m_MobiInstance);
    m_TotalFrames = MOGetTotalFrames(m_MobiInstance);
    m_Fps256 = MOGetVideoFps256(m_MobiInstance);
    MOSetVideoFormat(m_MobiInstance, MO_VIDEO_YUV);
    MOSetQualityEnhancement(m_MobiInstance, kQualityEnhancement);
    AllocatePictures();

    const uint32_t frequency = MOGetAudioFrequency(m_MobiInstance);
    // Samples for each picture are rounded down: 32000 Hz with m_Fps256 at 7680 gives 1066, so 300
    // pictures make 319800 samples. The stream takes its length from this.
    const uint64_t samples = uint64_t{m_TotalFrames} * (frequency * 256 / m_Fps256);
    m_AudioStream = OwnedPtr(
        MobiClipHelper::iAudioStream::Create(frequency, MOGetAudioChannels(m_MobiInstance), samples, kSoundRingBytes));
    sCurrentClip = this;
    DisableHomeMenu(eHBB_FMV);
}

Clip::~Clip() {
    if (m_MobiInstance) {
        MOClose(m_MobiInstance);
        MODestroyInstance(m_MobiInstance);
    }
    MOUninit();
    // A clip that failed to open never became the current one, so it must not lift a ban that
    // another clip has set.
    if (sCurrentClip != this) return;
    sCurrentClip = nullptr;
    EnableHomeMenu(eHBB_FMV);
}

bool Clip::Open(const char* file) {
    using namespace MobiClipHelper;
    if (MOInit(GetHeapAllocator()) != MO_RESULT_OK) return false;
    if (MOCreateInstance(&m_MobiInstance, GetMediumControl(), GetDebugFuncs()) != MO_RESULT_OK) return false;
    if (MOOpen(m_MobiInstance, file) == MO_RESULT_OK) return true;
    // Null makes GetStatus answer eStopped and keeps the destructor from closing the instance
    // again.
    MODestroyInstance(std::exchange(m_MobiInstance, nullptr));
    MOUninit();  // or no other clip would open while its owner keeps this one
    return false;
}

void Clip::AllocatePictures() {
    constexpr uint32_t kSpareRows = 4;
    constexpr uint8_t kBlack = 0, kNoColour = 128;
    const auto plane = [](size_t bytes, uint8_t value) {
        MobiClipHelper::Memory memory = MobiClipHelper::Allocate(bytes);
        std::memset(memory.get(), value, bytes);
        return memory;
    };
    // U and V have half the width and half the rows, spare ones included: 640 by 480 gives 309760
    // bytes for Y and 77440 for each of the others. Those start at 128, their middle, as 0 would
    // turn black into green.
    const size_t bytes = m_VideoWidth * (m_VideoHeight + kSpareRows);
    for (Picture& picture : m_pictures) {
        picture = {plane(bytes, kBlack), plane(bytes / 4, kNoColour), plane(bytes / 4, kNoColour)};
    }
}

void Clip::DoNextFrame() {
    if (m_mode == ePlaybackAuto && m_MobiInstance) Advance();
    Draw();
}

void Clip::Advance() {
    // Counted before this frame's fetch, so the frame that takes the last picture still counts as
    // playing and gets it drawn.
    m_DecodedFrame = CountPicturesTaken();
    MOSetActiveAudioTrack(m_MobiInstance, Locale::GetLocale());
    // A clip that is paused before its first picture goes on until it has one to show.
    if (m_Pause && m_DecodedFrame > 0) return;
    FillQueue();
    if (CatchUpWithSound() && MOGetNumberOfBufferedFrames(m_MobiInstance) > 0) FetchPicture();
}

void Clip::FillQueue() {
    constexpr uint32_t kPicturesAhead = 6;
    while (MOGetNumberOfBufferedFrames(m_MobiInstance) < kPicturesAhead &&
           MODecode(m_MobiInstance) == MO_DECODE_PROGRESS) {
        DecodeAudioPacket();
    }
}

void Clip::DecodeAudioPacket() {
    uint32_t bytes;
    if (!m_AudioStream || MOGetNextAudioPacketSize(m_MobiInstance, &bytes) != MO_RESULT_OK) return;
    uint8_t* room = m_AudioStream->GetWriteBuffer(bytes);
    if (room && MOGetAudioPacket(m_MobiInstance, room) == MO_RESULT_OK) m_AudioStream->ValidateWrite(room, bytes);
}

uint32_t Clip::CountPicturesTaken() const {
    const uint32_t last = MOGetDecodedFrameNumber(m_MobiInstance);
    return last == MO_NO_FRAME ? 0 : last + 1;
}

// In 64 bits, as the product outgrows 32 from picture 16778 on, about nine minutes at 30 a second.
// With m_Fps256 at 7680, picture 3 begins at 100 ms.
int64_t Clip::GetPictureTimeMS(uint32_t picture) const { return int64_t{picture} * 256 * 1000 / m_Fps256; }

// Drops what is over, and tells whether the next picture is due. It may be up to one picture early or late: a narrower
// window would have it wait and hurry by turns, as the sound's clock moves in blocks.
bool Clip::CatchUpWithSound() {
    constexpr uint32_t kStarvingBytes = 0x2000;
    constexpr int64_t kMixerLeadMS = 6;  // its clock counts what is mixed, a block before that comes out
    if (!m_AudioStream || !m_AudioStream->HasClock()) return true;  // a picture for each frame
    const int64_t soundTime = m_AudioStream->GetAudioTimeMS();
    // A picture is over when the one after it has begun; the movie's last is never dropped here.
    // At 30 a second with one taken and the sound at 100 ms, pictures 1 and 2 go, and 3 is next.
    while (CountPicturesTaken() + 1 < m_TotalFrames && GetPictureTimeMS(CountPicturesTaken() + 1) <= soundTime) {
        MOSkipImage(m_MobiInstance);
        FillQueue();
    }
    // A full queue of pictures stops the decoding, and with it the supply of sound. Giving up one
    // more picture makes room for FillQueue to go on.
    if (m_AudioStream->GetAvailableData() < kStarvingBytes) MOSkipImage(m_MobiInstance);
    // At 30 a second the limit is 33 - 6 = 27 ms: picture 4, at 133 ms, is due once the sound
    // reaches 107.
    return GetPictureTimeMS(CountPicturesTaken()) - soundTime < GetPictureTimeMS(1) - kMixerLeadMS;
}

void Clip::FetchPicture() {
    const Picture& picture = m_pictures[m_CurrentBuffer];
    uint8_t* const planes[] = {picture.y.get(), picture.u.get(), picture.v.get()};
    const uint32_t pitches[] = {m_VideoWidth, m_VideoWidth / 2, m_VideoWidth / 2};
    if (MOGetYUVImage(m_MobiInstance, planes, pitches) != MO_RESULT_OK) {
        DBG_SECTION(DCS_FMV, "MOGetYUVImage Failed");
        return;
    }
    m_lastDecoded = &picture;
    // The next fetch fills another buffer than the one being shown. After a failure neither
    // changes, and the old picture stays.
    m_CurrentBuffer = (m_CurrentBuffer + 1) % kFrameBuffers;
}

void Clip::Draw() const {
    if (m_lastDecoded) {
        MobiClipHelper::YUVRender(m_VideoWidth, m_VideoHeight, m_lastDecoded->y.get(), m_lastDecoded->u.get(),
                                  m_lastDecoded->v.get(), gWideScreen);
    }
    // What is drawn over a movie begins as it does over a zone.
    RwRenderStateSet(rwRENDERSTATEZTESTENABLE, true);
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, true);
    RwRenderStateSet(rwRENDERSTATECULLMODE, rwCULLMODECULLBACK);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONGREATER);
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
}

void Clip::Pause(bool paused) {
    if (std::exchange(m_Pause, paused) == paused) return;
    DBG_SECTION(DCS_FMV, paused ? "FMV Clip Pause" : "FMV Clip UnPause");
    if (m_AudioStream) m_AudioStream->Pause(paused);
}

Status Clip::GetStatus() {
    if (!m_MobiInstance) return eStopped;  // or its owner would wait for ever
    if (m_DecodedFrame == MO_NO_FRAME) return eIdle;
    // The sound may outlast the pictures. In manual mode Advance never runs, so the status stays
    // eIdle.
    return m_DecodedFrame < m_TotalFrames || (m_AudioStream && !m_AudioStream->Isfinished()) ? ePlaying : eStopped;
}

sPlayData Clip::GetProgress() const {
    return {.m_frameRate = static_cast<int>(m_Fps256 / 256),
            .m_numFrames = static_cast<int>(m_TotalFrames),
            .m_curFrame = m_DecodedFrame == MO_NO_FRAME ? 0 : static_cast<int>(m_DecodedFrame)};
}

}  // namespace Movie
