/*
 * Answers video questions from the options and times retraces by the host's clock.
 */
#include "platform/console/vi.h"

#include "platform/host/host.h"

uint32_t VIGetTvFormat() { return host::options().lines == 528 ? VI_PAL : VI_NTSC; }
uint32_t VIGetDTVStatus() { return 1; }

void VISetBlack(bool black) { host::window().black = black; }

void VIFlush() {}  // the next picture shown obeys the settings as they are

void VIWaitForRetrace() {
    constexpr int64_t kSecond = 1'000'000'000;
    const int64_t rate = host::options().lines == 528 ? 50 : 60;
    const int64_t next = host::now() * rate / kSecond + 1;
    // Rounded up to land on or after the retrace: at 60 Hz the first is at 16,666,667 ns.
    host::sleep((next * kSecond + rate - 1) / rate - host::now());
}
