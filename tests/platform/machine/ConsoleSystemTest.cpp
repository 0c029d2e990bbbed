/*
 * Checks the console's time, semaphore and fatal screen calls on top of the host that the Machine
 * fixture provides.
 */
#include <stdexcept>
#include <thread>

#include "platform/console/os.h"
#include "platform/console/vi.h"
#include "tests/Machine.h"

namespace {

class ConsoleSystem : public Machine {};

TEST_F(ConsoleSystem, WaitsLastAsLongAsTheySay) {
    const OSTime start = OSGetTime();
    OSSleepTicks(1);
    EXPECT_EQ(OSGetTime() - start, 1);
    for (int i = 0; i < 60; ++i) VIWaitForRetrace();
    // The single tick slept before is part of the first retrace interval, so the sum is one second
    // and not a tick more.
    EXPECT_EQ(OSGetTime() - start, kOSTicksPerSecond);
}

TEST_F(ConsoleSystem, ASemaphoreLetsThroughAsManyAsWereSignalled) {
    OSSemaphore semaphore;
    OSInitSemaphore(&semaphore, 1);
    int sum = 0;  // guarded by the semaphore
    const auto add = [&] {
        for (int i = 0; i < 10000; ++i) {
            // With a count of 1 the semaphore is a lock; if both threads got through, some
            // additions would be lost.
            OSWaitSemaphore(&semaphore);
            ++sum;
            OSSignalSemaphore(&semaphore);
        }
    };
    std::thread other(add);
    add();
    other.join();
    EXPECT_EQ(sum, 20000);
}

TEST_F(ConsoleSystem, TheFatalScreenReadsWesternText) {
    // Throwing hands the text back to the test instead of letting OSFatal end the program.
    host::onFatal([](const std::string& text) { throw std::runtime_error(text); });
    try {
        // The byte E4 is the ä of Latin-1. The literal is split behind it because the d that
        // follows would be read as another hex digit.
        OSFatal(0xFFFFFFFF, 0x000000FF,
                "besch\xE4"
                "digt");
    } catch (const std::runtime_error& error) {
        EXPECT_STREQ(error.what(), "beschädigt");
    }
    host::onFatal(nullptr);
}

}  // namespace
