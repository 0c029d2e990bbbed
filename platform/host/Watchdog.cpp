#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

class Watchdog {
public:
    void arm(int64_t nanoseconds, void (*fired)()) {
        const std::lock_guard lock(m_mutex);
        m_deadline = std::chrono::steady_clock::now() + std::chrono::nanoseconds(nanoseconds);
        m_fired = nanoseconds > 0 ? fired : nullptr;
        if (m_fired && !m_thread.joinable()) m_thread = std::jthread([this](std::stop_token stop) { watch(stop); });
        m_armed.notify_one();
    }

private:
    void watch(const std::stop_token& stop) {
        std::unique_lock lock(m_mutex);
        while (m_armed.wait(lock, stop, [this] { return m_fired != nullptr; })) {
            const auto deadline = m_deadline;
            if (m_armed.wait_until(lock, stop, deadline, [&] { return !m_fired || m_deadline != deadline; })) continue;
            if (stop.stop_requested()) return;
            void (*fired)() = std::exchange(m_fired, nullptr);
            lock.unlock();
            fired();
            lock.lock();
        }
    }

    std::mutex m_mutex;
    std::condition_variable_any m_armed;
    std::chrono::steady_clock::time_point m_deadline;
    void (*m_fired)() = nullptr;
    std::jthread m_thread;  // last, so that it ends first
};

Watchdog& instance() {
    static Watchdog watchdog;
    return watchdog;
}

}  // namespace

void watchdog(int64_t nanoseconds, void (*fired)()) {
    if (!options().virtualTime) instance().arm(nanoseconds, fired);
}

void stopWatchdog() { instance().arm(0, nullptr); }

}  // namespace host
