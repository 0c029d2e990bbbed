// The decoder's way to the disc: a ring that refills itself from the reads' callbacks. These come on the main thread.
#include <algorithm>
#include <cstring>

#include "game/QuorveFrameWork/ThreadSync.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/UI/MoviePlayer/MobiClipHelper.h"
#include "platform/console/dvd.h"

namespace MobiClipHelper {

namespace {

// READING and STOPREQUEST both mean that a read is under way; after the second its callback starts
// no other. In IDLE nothing refills the ring until Read or Seek calls ReArm.
enum DvdControlState { DVD_CONTROL_IDLE, DVD_CONTROL_READING, DVD_CONTROL_STOPREQUEST };

// The ring holds the file from AbsRead up to AbsWrite.
class dvdControlCookie : DVDFileInfo {
public:
    bool Open(const char* name);
    void Close();
    uint32_t GetSize() const { return length; }
    uint32_t Tell() const { return AbsRead; }
    void Seek(uint32_t offset);
    uint32_t Read(uint8_t* destination, uint32_t bytes);

private:
    static constexpr uint32_t kRingBytes = 0x80000, kStepBytes = 0x4000, kBytesAtOpening = 0x40000;

    void ReArm();
    static void DvdReadCallback(int32_t result, DVDFileInfo* file);
    void TakeStep();
    void WaitFor(uint32_t offset);  // or until no more will come
    // How much of a piece fits before the ring's end: 0x4000 bytes at offset 0x7F000 give 0x1000.
    static uint32_t BeforeWrap(uint32_t offset, uint32_t bytes) {
        return std::min(bytes, kRingBytes - offset % kRingBytes);
    }

    DvdControlState State = DVD_CONTROL_IDLE;
    Memory RingBuffer = Allocate(kRingBytes), LinearBuffer = Allocate(kStepBytes);
    // Offsets in the file, not in the ring, where they are taken modulo kRingBytes. AbsWrite is
    // never more than kRingBytes ahead of AbsRead, but may pass the file's end by the padding of
    // the last step.
    uint32_t AbsRead = 0, AbsWrite = 0, NextStepSize = 0;
};

bool dvdControlCookie::Open(const char* name) {
    DBG_SECTION(DCS_FMV, "Opening <%s>\n", name);
    if (!DVDOpen(name, this)) {
        DBG_SECTION(DCS_FMV, "[DVD] DVDOpen Failed\n");
        return false;
    }
    DBG_SECTION(DCS_FMV, "size %d MB\n", static_cast<int>(length >> 20));
    ReArm();
    WaitFor(std::min(length, kBytesAtOpening));
    return true;
}

void dvdControlCookie::Close() {
    if (!DVDClose(this)) OSPanic(__FILE__, __LINE__, "[DVD] DVDClose failed\n");
}

void dvdControlCookie::ReArm() {
    constexpr uint32_t kUnit = 32;
    constexpr int kPriority = 2;
    State = DVD_CONTROL_IDLE;
    // The chain of reads ends here, in IDLE, when the whole file has come or less than a step is
    // free.
    if (AbsWrite >= length || kRingBytes - (AbsWrite - AbsRead) < kStepBytes) return;
    // The last step is rounded up to whole units: 100 remaining bytes are read as 128.
    NextStepSize = std::min(kStepBytes, (length - AbsWrite + kUnit - 1) / kUnit * kUnit);
    State = DVD_CONTROL_READING;
    DVDReadAsyncPrio(this, LinearBuffer.get(), static_cast<int32_t>(NextStepSize), static_cast<int32_t>(AbsWrite),
                     DvdReadCallback, kPriority);
}

void dvdControlCookie::DvdReadCallback(int32_t result, DVDFileInfo* file) {
    constexpr int32_t kFatal = -1;
    if (result == kFatal) OSPanic(__FILE__, __LINE__, "[DVD] DvdReadCallback:Read failed\n");
    auto& cookie = *static_cast<dvdControlCookie*>(file);
    // A step that arrives after a stop request is still stored; Seek then discards it by resetting
    // both offsets.
    if (result >= 0) cookie.TakeStep();
    // A refused read is asked for again by the next Read, which gives up when it has nothing else.
    if (result < 0 || cookie.State == DVD_CONTROL_STOPREQUEST) {
        cookie.State = DVD_CONTROL_IDLE;
    } else {
        cookie.ReArm();
    }
}

void dvdControlCookie::TakeStep() {
    // From offset 0, steps end exactly at the ring's end and the second copy is empty. After a
    // seek they may straddle it: at 0x7E000, half of a full step goes to the end and half to the
    // start.
    const uint32_t first = BeforeWrap(AbsWrite, NextStepSize);
    std::memcpy(&RingBuffer[AbsWrite % kRingBytes], LinearBuffer.get(), first);
    std::memcpy(RingBuffer.get(), LinearBuffer.get() + first, NextStepSize - first);
    AbsWrite += NextStepSize;
    NextStepSize = 0;
}

void dvdControlCookie::WaitFor(uint32_t offset) {
    constexpr uint32_t kNapMilliseconds = 10;
    // The callbacks come on the main thread, which is the one waiting, so GCNDVDUpdate has to be
    // called in the loop. IDLE ends the wait because no read is left to move AbsWrite.
    while (AbsWrite < offset && State != DVD_CONTROL_IDLE) {
        ThreadSync::Sleep(kNapMilliseconds);
        GCNDVDUpdate();
    }
}

void dvdControlCookie::Seek(uint32_t offset) {
    offset = std::min(offset, length);
    // What the ring already holds needs no new read. Anything before AbsRead counts as
    // overwritten, so going back always starts afresh.
    if (offset >= AbsRead && offset <= AbsWrite) {
        AbsRead = offset;
        return;
    }
    if (State == DVD_CONTROL_READING) State = DVD_CONTROL_STOPREQUEST;
    // No offset gets that far, so this waits for IDLE. A read still under way would otherwise put
    // its old bytes at the new AbsWrite.
    WaitFor(UINT32_MAX);
    AbsRead = AbsWrite = offset;
    ReArm();
    WaitFor(offset + 1);
}

uint32_t dvdControlCookie::Read(uint8_t* destination, uint32_t bytes) {
    bytes = std::min(bytes, length - AbsRead);
    uint32_t done = 0;
    while (done < bytes) {
        const uint32_t piece = BeforeWrap(AbsRead, std::min(bytes - done, AbsWrite - AbsRead));
        std::memcpy(destination + done, &RingBuffer[AbsRead % kRingBytes], piece);
        AbsRead += piece;
        done += piece;
        // A full ring had ended the chain of reads; the room just made lets it start again.
        if (State == DVD_CONTROL_IDLE) ReArm();
        if (done < bytes) WaitFor(AbsRead + 1);
        // Still empty after the wait means that no more will come, and the caller gets fewer bytes
        // than it asked for.
        if (AbsRead == AbsWrite) break;
    }
    return done;
}

dvdControlCookie& CookieOf(void* file) { return *static_cast<dvdControlCookie*>(file); }

constexpr MO_MEDIUM_CONTROL kDiscMedium{
    .Open = [](const char* name) -> void* {
        // The decoder holds the cookie as its file handle from here until Close deletes it. If
        // opening fails, the cookie is freed at once.
        auto cookie = std::make_unique<dvdControlCookie>();
        return cookie->Open(name) ? cookie.release() : nullptr;
    },
    .GetStatus = [](void*) { return MO_MEDIUM_READY; },
    .Close =
        [](void* file) {
            CookieOf(file).Close();
            delete &CookieOf(file);
        },
    .GetSize = [](void* file) { return CookieOf(file).GetSize(); },
    .Tell = [](void* file) { return CookieOf(file).Tell(); },
    .Seek =
        [](void* file, uint32_t offset) {
            CookieOf(file).Seek(offset);
            return 0;
        },
    .Read = [](void* file, void* destination,
               uint32_t bytes) { return CookieOf(file).Read(static_cast<uint8_t*>(destination), bytes); },
};

}  // namespace

const MO_MEDIUM_CONTROL* GetMediumControl() { return &kDiscMedium; }

}  // namespace MobiClipHelper
