/*
 * A plain function interface to movies::Decoder, whose pointer is the instance. MOInit comes
 * first, because instances live in memory from its allocator; the count of instances keeps that
 * allocator in place until the last is destroyed. Most other functions just forward to the
 * decoder.
 */
#include "platform/movies/movies.h"

#include <new>

#include "platform/movies/Decoder.h"

static const MO_ALLOCATOR* s_allocator = nullptr;
static int s_instances = 0;

MOResult MOInit(const MO_ALLOCATOR* allocator) {
    if (s_allocator) return MO_RESULT_ALREADY_INITIALIZED;
    // A null allocator leaves the library uninitialized, so MOInit can be called again.
    s_allocator = allocator;
    return allocator ? MO_RESULT_OK : MO_RESULT_NULL;
}

MOResult MOUninit() {
    if (!s_allocator) return MO_RESULT_NOT_INITIALIZED;
    if (s_instances > 0) return MO_RESULT_UNINIT_FAILED;
    s_allocator = nullptr;
    return MO_RESULT_OK;
}

MOResult MOCreateInstance(MOInstance* instance, const MO_MEDIUM_CONTROL* medium, const MO_DEBUG_FUNCS* debug) {
    *instance = nullptr;
    if (!s_allocator) return MO_RESULT_NOT_INITIALIZED;
    // Only the Decoder object itself comes from here; its queues use the standard heap.
    void* memory = s_allocator->Alloc(sizeof(movies::Decoder));
    if (!memory) {
        debug->errorFunction(nullptr, "Out of memory");
        return MO_RESULT_OUT_OF_MEMORY;
    }
    *instance = new (memory) movies::Decoder(*medium, *debug);
    ++s_instances;
    return MO_RESULT_OK;
}

void MODestroyInstance(MOInstance instance) {
    // Built by placement new, so the destructor is called by hand, and before the memory goes
    // back.
    instance->~Decoder();
    s_allocator->Free(instance);
    --s_instances;
}

MOResult MOOpen(MOInstance instance, const char* name) { return name ? instance->open(name) : MO_RESULT_NULL; }
MOResult MOClose(MOInstance instance) { return instance->close(); }

// The header outlives MOClose, so these functions go on answering for the film opened last.
uint32_t MOGetVideoWidth(MOInstance instance) { return instance->header().width; }
uint32_t MOGetVideoHeight(MOInstance instance) { return instance->header().height; }
uint32_t MOGetTotalFrames(MOInstance instance) { return instance->header().pictures; }
uint32_t MOGetVideoFps256(MOInstance instance) { return instance->header().fps256; }
uint32_t MOGetAudioFrequency(MOInstance instance) { return instance->header().soundRate; }
uint32_t MOGetAudioChannels(MOInstance instance) { return instance->header().channels; }
uint32_t MOGetAudioTracks(MOInstance instance) { return instance->header().tracks; }
// Packets that are already queued keep the track they were read with.
void MOSetActiveAudioTrack(MOInstance instance, uint32_t track) { instance->setTrack(track); }

// Damaged records count as progress too; nothing means that no film is open or that its closing
// silence has been queued.
MODecodeResult MODecode(MOInstance instance) { return instance->readOn() ? MO_DECODE_PROGRESS : MO_DECODE_NOTHING; }
uint32_t MOGetNumberOfBufferedFrames(MOInstance instance) { return instance->picturesWaiting(); }

uint32_t MOGetDecodedFrameNumber(MOInstance instance) {
    // Counted from 0, with skipped and damaged pictures included: after three were taken it is 2.
    return instance->picturesTaken() == 0 ? MO_NO_FRAME : instance->picturesTaken() - 1;
}

MOResult MOGetYUVImage(MOInstance instance, uint8_t* const planes[3], const uint32_t pitches[3]) {
    return instance->takePicture(planes, pitches);
}

MOResult MOSkipImage(MOInstance instance) { return instance->takePicture(nullptr, nullptr); }
MOResult MOGetNextAudioPacketSize(MOInstance instance, uint32_t* bytes) { return instance->getPacketSize(bytes); }
MOResult MOGetAudioPacket(MOInstance instance, void* buffer) { return instance->takePacket(buffer); }
