#include "platform/console/FileThread.h"

#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "platform/host/host.h"

namespace console {
namespace {

std::map<int, const void*> s_awaited;  // the owners of the jobs that may still report; main thread only

struct Job {
    int number;
    const void* owner;
    std::function<int32_t()> work;
    std::function<void(int32_t)> done;
};

void finish(Job& job) {
    host::post([number = job.number, done = std::move(job.done), result = job.work()] {
        if (s_awaited.erase(number)) done(result);
    });
}

class FileThread {
public:
    FileThread() : m_thread([this] { run(); }) {}

    // The job at hand is brought to its end.
    ~FileThread() {
        {
            const std::lock_guard lock(m_mutex);
            m_ending = true;
        }
        m_wake.notify_one();
        m_thread.join();
    }

    void add(int priority, Job job) {
        {
            const std::lock_guard lock(m_mutex);
            m_jobs.emplace(priority, std::move(job));
        }
        m_wake.notify_one();
    }

    void remove(const void* owner) {
        std::unique_lock lock(m_mutex);
        std::erase_if(m_jobs, [=](const auto& job) { return job.second.owner == owner; });
        m_finished.wait(lock, [=, this] { return m_running != owner; });
    }

private:
    void run() {
        std::unique_lock lock(m_mutex);
        while (true) {
            m_wake.wait(lock, [this] { return m_ending || !m_jobs.empty(); });
            if (m_ending) return;
            Job job = std::move(m_jobs.extract(m_jobs.begin()).mapped());
            m_running = job.owner;
            lock.unlock();
            finish(job);
            lock.lock();
            m_running = nullptr;
            m_finished.notify_all();
        }
    }

    std::mutex m_mutex;  // guards all but the thread
    std::condition_variable m_wake, m_finished;
    std::multimap<int, Job> m_jobs;   // by priority, in the order in which they came
    const void* m_running = nullptr;  // the owner of the job at hand
    bool m_ending = false;
    std::thread m_thread;
};

FileThread& fileThread() {
    static FileThread thread;
    return thread;
}

}  // namespace

void StartFileJob(const void* owner, int priority, std::function<int32_t()> work, std::function<void(int32_t)> done) {
    static int s_lastJob = 0;
    Job job{++s_lastJob, owner, std::move(work), std::move(done)};
    s_awaited.emplace(job.number, owner);
    if (host::options().virtualTime) {
        finish(job);
    } else {
        fileThread().add(priority, std::move(job));
    }
}

void CancelFileJobs(const void* owner) {
    const size_t awaited = std::erase_if(s_awaited, [=](const auto& job) { return job.second == owner; });
    if (awaited > 0 && !host::options().virtualTime) fileThread().remove(owner);
}

}  // namespace console
