// The one thread that waits for the disk: it reads the disc and works on saved files, one job at a time.
//
// In virtual time there is no thread, and a job is done before StartFileJob returns. Main thread only.
#pragma once

#include <cstdint>
#include <functional>

namespace console {

// Runs work on the file thread, the lower priority number first, and then done with work's result on the main thread,
// from host::RunCallbacks.
void StartFileJob(const void* owner, int priority, std::function<int32_t()> work, std::function<void(int32_t)> done);

// Of the owner's jobs that have not reported yet, neither work nor done run any more when it returns.
void CancelFileJobs(const void* owner);

}  // namespace console
