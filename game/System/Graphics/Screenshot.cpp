/*
 * Answers a computer's requests for the picture over a USB line, from inside the call made before
 * each show. Calls without a connection look for a device and open it; later ones enter CheckMail
 * once the line has announced mail. CheckMail reads the request words, and GrabChunk puts the
 * wanted piece into shared memory and sends the word back as the answer. The loop stays as long as
 * the last answer promised another piece and the line holds.
 */
#include "game/System/Graphics/Screenshot.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <vector>

#include "game/System/Core/Build.h"
#include "game/misc/ByteOrder.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/console/hio2.h"
#include "platform/console/os.h"
#include "platform/gx/gx.h"

namespace {

constexpr uint32_t SCRNSHOT_SHARE_MEMORY_SIZE = kHIO2SharedMemory;
constexpr uint16_t kWidth = 640, kHeight = 480;
constexpr uint32_t kFrameBufferSize = kWidth * kHeight * 2, kImageSize = kWidth * kHeight * 3;
constexpr int32_t kNone = -1;

// The line's thread sets and clears these.
std::atomic<bool> g_connected, g_mail_waiting;

int32_t g_usb_type = kNone, g_usb_handle = kNone;

bool HostIOEnumCallback(int32_t type) {
    g_usb_type = type;
    return false;
}
void ReceiveMailCallback() { g_mail_waiting = true; }
void DisconnectCallback() { g_connected = false; }

void ConnectToUSB() {
    if (!HIO2EnumDevices(HostIOEnumCallback) || g_usb_type == kNone) return;
    g_connected = true;  // first, as the line may be gone again before this thread goes on
    g_usb_handle = HIO2Open(g_usb_type, ReceiveMailCallback, DisconnectCallback);
    // A failed opening takes the flag back, so the next call of the service searches again.
    if (g_usb_handle == kNone) g_connected = false;
}

// True when the computer will want the piece after this one.
bool SendPiece(const uint8_t* bytes, uint32_t size, uint32_t piece) {
    // The piece must exist, or size - offset would wrap round. Piece 112 of the image starts at
    // 917504, so 4096 bytes are left; they end exactly at 921600, and the result is false.
    const uint32_t offset = piece * SCRNSHOT_SHARE_MEMORY_SIZE;
    const uint32_t length = std::min(size - offset, SCRNSHOT_SHARE_MEMORY_SIZE);
    return HIO2Write(g_usb_handle, 0, bytes + offset, length) && offset + length < size;
}

void SendSizes(uint8_t* buffer) {
    constexpr uint32_t kSize = 32;
    std::memset(buffer, 0, kSize);
    // Width, height, width, height in the first 8 bytes; the other 24 stay zero.
    for (int i = 0; i < 4; ++i) PutBE16(buffer + 2 * i, i % 2 ? kHeight : kWidth);
    HIO2Write(g_usb_handle, 0, buffer, kSize);
}

// One that doesn't exist isn't answered, or the computer would take the bytes of the last one for it.
bool HasPiece(uint32_t size, uint32_t piece) { return piece * SCRNSHOT_SHARE_MEMORY_SIZE < size; }

// All pieces of an image are of one picture, which is read when the first one is asked for.
bool GrabChunk(uint32_t request, const void* frameBuffer, void* workingBuffer, std::vector<uint8_t>& image) {
    // 0x0003000A asks for piece 10 of eSC_Image. The top 8 bits are ignored.
    const uint32_t piece = request & 0xFFFF;
    bool more = false;
    switch (request >> 16 & 0xFF) {
        case eSC_Echo:
            break;
        case eSC_FrameBuffer:
            if (!HasPiece(kFrameBufferSize, piece)) return false;
            more = SendPiece(static_cast<const uint8_t*>(frameBuffer), kFrameBufferSize, piece);
            break;
        case eSC_Image:
            if (!HasPiece(kImageSize, piece)) return false;
            // The list belongs to one CheckMail, so the next visit reads a new picture.
            if (image.empty()) {
                image.resize(kImageSize);
                gx::readPixels({0, 0, kWidth, kHeight}, image.data());
            }
            more = SendPiece(image.data(), kImageSize, piece);
            break;
        case eSC_Sizes:
            SendSizes(static_cast<uint8_t*>(workingBuffer));
            break;
        default:
            return false;
    }
    // Comes after the write, because the returned word tells the computer that the bytes are
    // there. An echo or the sizes leave more false.
    return HIO2WriteMailbox(g_usb_handle, request) && more;
}

void CheckMail(const void* frameBuffer, void* workingBuffer) {
    constexpr OSTime kPatience = 4 * kOSTicksPerSecond, kPause = kOSTicksPerSecond / 1000;
    std::vector<uint8_t> image;
    // Patience counts from the last request handled, not from the start, so a long transfer isn't
    // cut off after 4 seconds.
    OSTime heard = OSGetTime();
    bool more = false;
    while (true) {
        uint32_t request;
        if (HIO2ReadMailbox(g_usb_handle, &request)) {
            more = GrabChunk(request, frameBuffer, workingBuffer, image);
            heard = OSGetTime();
        } else if (more && g_connected && OSGetTime() - heard < kPatience) {
            OSSleepTicks(kPause);
        } else {
            return;
        }
    }
}

}  // namespace

void StartScreenshotService() {
    if constexpr (kDebug) RwBravelRVLSetScreenshots({SCREENSHOTService, [] { return g_connected.load(); }});
}

void SCREENSHOTService(void* frameBuffer, void* workingBuffer, uint32_t workingBufferSize) {
    if (workingBufferSize < SCRNSHOT_SHARE_MEMORY_SIZE) {
        OSPanic("screenshot", 322,
                "SCREENSHOTService: Argument workingBufferSize must be >= SCRNSHOT_SHARE_MEMORY_SIZE\n");
    }
    // Runs at the first call only; if it fails, the service stays off until the program ends.
    static const bool g_hio2Initilized = HIO2Init();
    if (!g_hio2Initilized) return;
    if (!g_connected) {
        ConnectToUSB();
    } else if (g_mail_waiting.exchange(false)) {
        CheckMail(frameBuffer, workingBuffer);
    }
}
