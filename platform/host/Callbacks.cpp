#include <atomic>
#include <condition_variable>
#include <deque>
#include <limits>
#include <map>
#include <mutex>

#include "platform/host/Modules.h"
#include "platform/host/host.h"

namespace host {
namespace {

struct Alarm {
    int64_t period, due;
    std::function<void()> callback;
};

std::mutex s_mutex;  // guards the queue
std::condition_variable s_posted;
std::deque<std::function<void()>> s_queue;

std::map<int, Alarm> s_alarms;
int s_lastAlarm = 0;

std::atomic<bool> s_requested[kRequests];  // by Request; also set in signal handlers
void (*s_requestHandler)(Request) = nullptr;

bool s_delivering = false;
struct Delivering {
    Delivering() { s_delivering = true; }
    ~Delivering() { s_delivering = false; }
};

void deliverRequests() {
    for (const Request request : {Request::Reset, Request::Close, Request::Power}) {
        if (s_requestHandler && s_requested[int(request)].exchange(false)) s_requestHandler(request);
    }
}

// Callbacks set and cancel alarms, so each turn looks anew for the one that is due first.
void deliverAlarms() {
    const int64_t time = now();
    while (true) {
        Alarm* first = nullptr;
        for (auto& [id, alarm] : s_alarms) {
            if (!first || alarm.due < first->due) first = &alarm;
        }
        if (!first || first->due > time) return;
        first->due += first->period;
        const std::function<void()> callback = first->callback;
        callback();
    }
}

// What callbacks post comes with the next delivery; otherwise a chain of them could keep the main thread for good.
void deliverPosts() {
    std::unique_lock lock(s_mutex);
    for (size_t count = s_queue.size(); count > 0; --count) {
        const std::function<void()> callback = std::move(s_queue.front());
        s_queue.pop_front();
        lock.unlock();
        callback();
        lock.lock();
    }
}

}  // namespace

void startCallbacks() {
    const std::lock_guard lock(s_mutex);
    s_queue.clear();
    s_alarms.clear();
    s_requestHandler = nullptr;
    for (auto& requested : s_requested) requested = false;
}

bool deliveringCallbacks() { return s_delivering; }

void post(std::function<void()> callback) {
    const std::lock_guard lock(s_mutex);
    s_queue.push_back(std::move(callback));
    s_posted.notify_one();
}

void waitForPost(int64_t nanoseconds) {
    std::unique_lock lock(s_mutex);
    s_posted.wait_for(lock, std::chrono::nanoseconds(nanoseconds), [] { return !s_delivering && !s_queue.empty(); });
}

void RunCallbacks() {
    if (s_delivering) return;
    pollDevices();  // first: the program may end in there, and callbacks tell when all is saved
    const Delivering delivering;
    deliverRequests();
    deliverAlarms();
    deliverPosts();
}

int every(int64_t nanoseconds, std::function<void()> callback) {
    s_alarms[++s_lastAlarm] = {nanoseconds, now() + nanoseconds, std::move(callback)};
    return s_lastAlarm;
}

void cancel(int alarm) { s_alarms.erase(alarm); }

int64_t nextAlarm() {
    int64_t due = std::numeric_limits<int64_t>::max();
    for (const auto& [id, alarm] : s_alarms) due = std::min(due, alarm.due);
    return due;
}

void onRequest(void (*handler)(Request)) { s_requestHandler = handler; }

void request(Request request) { s_requested[int(request)] = true; }

bool endCannotWait() { return s_requested[int(Request::Power)]; }

}  // namespace host
