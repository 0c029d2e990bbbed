/*
 * Feeds picture reads to the disc one at a time and turns each finished file into a texture. Load
 * queues the object; the read callback just records the outcome, and Poll later builds the texture
 * through Finalise and starts the next read. The queue holds plain pointers, so an object must
 * leave it before it dies, which the destructor does through Reset.
 */
#include "game/UI/Hud/Loading/cAsyncTexture.h"

#include <utility>

#include "game/System/Core/Debug.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/UI/Hud/Loading/PictureFile.h"
#include "platform/rw/materials/RwTexture.h"

namespace HUD {

static std::vector<cAsyncTexture*> smLoadQueue;  // the first one is being read
static std::vector<cAsyncTexture*> s_flushed;

cAsyncTexture::cAsyncTexture(const char* path) {
    if (path) Load(path);
}

bool cAsyncTexture::Load(int handle) {
    RWS_ASSERT(m_state == eReady, "AsyncTexture::Load() when not ready");
    if (m_state != eReady || handle == -1 || smLoadQueue.size() >= kQueueSize) return false;
    ForgetFlush();
    m_handle = handle;
    m_state = eBusy;
    smLoadQueue.push_back(this);
    StartLoadNextInQueue();
    return true;
}

void cAsyncTexture::StartLoadNextInQueue() {
    while (!smLoadQueue.empty()) {
        cAsyncTexture& first = *smLoadQueue.front();
        // A filled buffer marks a read already under way. An entry that can't begin becomes eReady
        // without a new texture, although Load returned true for it.
        if (!first.m_buffer.empty() || first.BeginLoad()) return;
        first.LeaveQueue();
    }
}

bool cAsyncTexture::BeginLoad() {
    constexpr uint32_t kReadUnit = 32;
    if (!DVDFastOpen(m_handle, &m_file)) return false;
    RWS_ASSERT(m_file.length > 0, "cAsyncTexture - tried to read a zero length file");
    RWS_ASSERT(m_file.length <= kLargestFile, "cAsyncTexture::Begin() : file is too large for asynctexture buffer");
    if (m_file.length == 0 || m_file.length > kLargestFile) return false;
    // Rounded up to whole units: a file of 100 bytes gets a buffer of 128, and m_file.length still
    // tells where the data ends.
    m_buffer.resize((m_file.length + kReadUnit - 1) / kReadUnit * kReadUnit);
    return GCNDVDFileReadAsync(&m_file, m_buffer.data(), static_cast<int>(m_buffer.size()), 0, callback, this);
}

void cAsyncTexture::callback(int result, DVDFileInfo*, void* owner) {
    static_cast<cAsyncTexture*>(owner)->m_state = result > 0 ? eReadGood : eReadBad;
}

void cAsyncTexture::Poll() {
    if (smLoadQueue.empty() || smLoadQueue.front()->m_state == eBusy) return;
    smLoadQueue.front()->Finalise();
    StartLoadNextInQueue();
}

void cAsyncTexture::Finalise() {
    if (m_state == eReadGood) {
        // The old picture goes only after a good read; a bad one leaves it in place.
        Destroy();
        RwRaster* raster = ReadPictureFile({m_buffer.data(), m_file.length});
        RWS_ASSERT(raster, "Async loader failed to create raster\n");
        if (raster) m_texture = RwTextureCreate(raster);
        if (m_texture) RwTextureSetAddressing(m_texture, rwTEXTUREADDRESSCLAMP);
    }
    LeaveQueue();
}

void cAsyncTexture::LeaveQueue() {
    // Must come before the buffer is freed, since the read writes into it.
    DVDClose(&m_file);  // drops a read that is under way
    m_buffer = std::vector<uint8_t>();
    m_state = eReady;
    std::erase(smLoadQueue, this);
}

void cAsyncTexture::Reset() {
    ForgetFlush();
    Destroy();
    if (m_state == eReady) return;
    LeaveQueue();
    // Without this the queue would stall: the new front is eBusy, and Poll would wait for a read
    // that nobody began.
    StartLoadNextInQueue();
}

void cAsyncTexture::Flush() {
    if (!std::exchange(m_shouldDestroy, true)) s_flushed.push_back(this);
}

void cAsyncTexture::ForgetFlush() {
    if (std::exchange(m_shouldDestroy, false)) std::erase(s_flushed, this);
}

// Reset takes its object off s_flushed through ForgetFlush, which is what ends the loop.
void cAsyncTexture::Clean() {
    while (!s_flushed.empty()) s_flushed.back()->Reset();
}

void cAsyncTexture::Destroy() {
    if (m_texture) RwTextureDestroy(std::exchange(m_texture, nullptr));
}

RwRaster* cAsyncTexture::GetRaster() const { return m_texture ? RwTextureGetRaster(m_texture) : nullptr; }

}  // namespace HUD
