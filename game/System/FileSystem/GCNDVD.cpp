/*
 * Runs disc reads in the background and hands their results out one by one on the main loop. A
 * started read waits in the first list until finish moves it to the second, from which
 * GCNDVDUpdate answers the oldest. The blocking read uses the same trimming but no list.
 */
#include "game/System/FileSystem/GCNDVD.h"

#include <algorithm>
#include <list>

#include "game/System/Core/Debug.h"
#include "platform/console/dvd.h"
#include "platform/console/os.h"
#include "platform/host/host.h"

namespace {

constexpr int kUnit = 32;  // a disc read's length is a multiple of it
constexpr int kPriority = 2;
constexpr size_t kExpectedReads = 20;

// Each read has a record of its own, by which its completion finds it, however many there are of one file.
struct PendingRead {
    DVDFileInfo record;
    DVDFileInfo* file;
    GCNDVDCallback callback;
    void* user;
    int result = 0;
};
// Lists, because the disc layer holds the address of a record: neither new reads nor the move from
// one list to the other changes it.
std::list<PendingRead> s_started, s_finished;  // the second in the order of their ends

// Taken while statics are initialised, which happens on the main thread.
const void* const s_mainThread = OSGetCurrentThread();
void (*s_onRead)() = nullptr;

// For a file of 100 bytes and offset 64, 36 are left, raised to 64: a size of 256 becomes 64, one
// of 32 stays. An offset behind the end gives 0.
int trim(const DVDFileInfo& file, int size, int offset) {
    const int64_t left = std::max<int64_t>(int64_t(file.length) - offset, 0);
    return int(std::min<int64_t>(size, (left + kUnit - 1) / kUnit * kUnit));
}

void finish(int32_t result, DVDFileInfo* record) {
    const auto read = std::ranges::find(s_started, record, [](PendingRead& read) { return &read.record; });
    read->result = result;
    s_finished.splice(s_finished.end(), s_started, read);
}

// Finished reads go too, so a closed file gets no late callback. The reads were started on the
// records, so each record is closed as well.
void forget(DVDFileInfo* file) {
    for (std::list<PendingRead>* reads : {&s_started, &s_finished}) {
        reads->remove_if([=](PendingRead& read) {
            if (read.file == file) DVDClose(&read.record);
            return read.file == file;
        });
    }
}

}  // namespace

int GCNDVDFileReadAsyncPrio(DVDFileInfo* file, void* buffer, int size, int offset, GCNDVDCallback callback,
                            int priority, void* user) {
    size = trim(*file, size, offset);
    if (size <= 0) return 0;
    if (s_onRead) s_onRead();
    RWS_ASSERT(s_started.size() + s_finished.size() < kExpectedReads, "Too many async reads");
    DVDOnClose(forget);
    // In the list before the read starts, as finish looks for the record there.
    s_started.push_back({*file, file, callback, user});
    return DVDReadAsyncPrio(&s_started.back().record, buffer, size, offset, finish, priority);
}

int GCNDVDFileReadAsync(DVDFileInfo* file, void* buffer, int size, int offset, GCNDVDCallback callback, void* user) {
    return GCNDVDFileReadAsyncPrio(file, buffer, size, offset, callback, kPriority, user);
}

int GCNDVDFileRead(const DVDFileInfo* file, void* buffer, int size, int offset) {
    size = trim(*file, size, offset);
    if (size <= 0) return 0;
    // Other threads skip the hook, which is only for the main one.
    if (s_onRead && OSGetCurrentThread() == s_mainThread) s_onRead();
    return DVDRead(file, buffer, size, offset);
}

void GCNDVDUpdate() {
    host::RunCallbacks();
    if (s_finished.empty()) return;
    const PendingRead read = s_finished.front();
    s_finished.pop_front();  // first, as the callback may read on or close the file
    if (read.callback) read.callback(read.result, read.file, read.user);
}

void GCNDVDOnRead(void (*read)()) { s_onRead = read; }
