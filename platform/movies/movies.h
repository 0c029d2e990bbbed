// The movie decoder: reads a film (FilmFile.h) through its user's medium, and hands out pictures and sound.
//
// A file whose header doesn't fit it isn't opened. One that is damaged further on still comes to its announced end:
// from there the pictures fail and the sound is silence. Damage goes to the log function. A quarter of a second of
// silence follows every film, so that a player never runs dry before the last picture. Main thread only.
#pragma once

#include <cstddef>
#include <cstdint>

namespace movies {
class Decoder;
}
using MOInstance = movies::Decoder*;

enum MOResult {
    MO_RESULT_OK = 0,
    MO_RESULT_FATAL = -1,
    MO_RESULT_NOT_OPENED = -2,
    MO_RESULT_ALREADY_OPENED = -3,
    MO_RESULT_OPEN_FAILED = -4,
    MO_RESULT_OUT_OF_MEMORY = -5,
    MO_RESULT_NULL = -6,
    MO_RESULT_NOT_INITIALIZED = -7,
    MO_RESULT_ALREADY_INITIALIZED = -8,
    MO_RESULT_UNINIT_FAILED = -9,
    MO_RESULT_NOT_CLOSED = -10,
};
enum MO_MEDIUM_STATE {
    MO_MEDIUM_NONE,
    MO_MEDIUM_CLOSED,
    MO_MEDIUM_OPENING,
    MO_MEDIUM_READY,
    MO_MEDIUM_COMPLETE,
    MO_MEDIUM_ERROR,
    MO_MEDIUM_SEEKING,
};
enum MODecodeResult { MO_DECODE_NOTHING = 0, MO_DECODE_PROGRESS = 2 };
inline constexpr uint32_t MO_NO_FRAME = 0xFFFFFFFF;
inline constexpr int MO_VIDEO_YUV = 1;  // three planes, the last two halved each way; full range

struct MO_MEDIUM_CONTROL {
    void* (*Open)(const char* name);  // a cookie, or null
    MO_MEDIUM_STATE (*GetStatus)(void* cookie);
    void (*Close)(void* cookie);
    uint32_t (*GetSize)(void* cookie);
    uint32_t (*Tell)(void* cookie);
    int (*Seek)(void* cookie, uint32_t offset);
    uint32_t (*Read)(void* cookie, void* destination, uint32_t bytes);  // fewer: no more will come
};
struct MO_DEBUG_FUNCS {
    void (*logFunction)(MOInstance instance, const char* text);
    void (*errorFunction)(MOInstance instance, const char* text);  // never for what a file holds
};
struct MO_ALLOCATOR {
    void* (*Alloc)(size_t bytes);
    void (*Free)(void* block);
};

// The three tables must outlive their use.
MOResult MOInit(const MO_ALLOCATOR* allocator);
MOResult MOUninit();  // refused while there is an instance
MOResult MOCreateInstance(MOInstance* instance, const MO_MEDIUM_CONTROL* medium, const MO_DEBUG_FUNCS* debug);
void MODestroyInstance(MOInstance instance);  // closes it
MOResult MOOpen(MOInstance instance, const char* name);
MOResult MOClose(MOInstance instance);

// Of an open film; none of them is 0.
uint32_t MOGetVideoWidth(MOInstance instance);
uint32_t MOGetVideoHeight(MOInstance instance);
uint32_t MOGetTotalFrames(MOInstance instance);
uint32_t MOGetVideoFps256(MOInstance instance);
uint32_t MOGetAudioFrequency(MOInstance instance);
uint32_t MOGetAudioChannels(MOInstance instance);
uint32_t MOGetAudioTracks(MOInstance instance);

inline MOResult MOSetVideoFormat(MOInstance, int format) {
    return format == MO_VIDEO_YUV ? MO_RESULT_OK : MO_RESULT_FATAL;
}
inline void MOSetQualityEnhancement(MOInstance, int) {}
void MOSetActiveAudioTrack(MOInstance instance, uint32_t track);  // beyond the last one: the first

MODecodeResult MODecode(MOInstance instance);  // reads one picture and its packet of sound
uint32_t MOGetNumberOfBufferedFrames(MOInstance instance);
uint32_t MOGetDecodedFrameNumber(MOInstance instance);  // the last one that was taken, or MO_NO_FRAME

// Both take the next picture, also a damaged one; that may leave anything in the planes.
MOResult MOGetYUVImage(MOInstance instance, uint8_t* const planes[3], const uint32_t pitches[3]);
MOResult MOSkipImage(MOInstance instance);

// A packet waits until it is taken.
MOResult MOGetNextAudioPacketSize(MOInstance instance, uint32_t* bytes);
MOResult MOGetAudioPacket(MOInstance instance, void* buffer);
