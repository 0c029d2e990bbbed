#include "platform/console/dvd.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <string>

#include "platform/console/DiscIndex.h"
#include "platform/console/FileThread.h"
#include "platform/host/host.h"

namespace {

constexpr int32_t kRefused = -2;

std::string s_folder;
console::DiscIndex s_index;
int s_indexNumber = 0;  // how often the index was read

void (*s_closed)(DVDFileInfo*) = nullptr;

const console::DiscIndex& index() {
    if (s_indexNumber == 0 || s_folder != host::path(host::Folder::Disc)) DVDInit();
    return s_index;
}

// The file that a thread read last stays open, as most reads go on where the one before ended.
class OpenFile {
public:
    ~OpenFile() { close(); }

    int descriptor(int32_t entry) {
        if (m_descriptor < 0 || m_entry != entry || m_indexNumber != s_indexNumber) {
            close();
            m_descriptor = ::open(s_index.files()[entry].path.c_str(), O_RDONLY | O_CLOEXEC);
            m_entry = entry;
            m_indexNumber = s_indexNumber;
        }
        return m_descriptor;
    }

private:
    void close() {
        if (m_descriptor >= 0) ::close(m_descriptor);
    }

    int32_t m_entry = -1;
    int m_indexNumber = 0, m_descriptor = -1;
};
thread_local OpenFile s_lastFile;

bool readFully(int descriptor, char* buffer, size_t length, off_t offset) {
    while (length > 0) {
        const ssize_t count = pread(descriptor, buffer, length, offset);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return false;
        if (count == 0) break;
        buffer += count;
        offset += count;
        length -= count;
    }
    std::memset(buffer, 0, length);
    return true;
}

}  // namespace

void DVDInit() {
    s_folder = host::path(host::Folder::Disc);
    s_index = console::DiscIndex(s_folder);
    ++s_indexNumber;
}

int32_t DVDConvertPathToEntrynum(const char* path) { return index().find(path); }

bool DVDOpen(const char* path, DVDFileInfo* file) { return DVDFastOpen(DVDConvertPathToEntrynum(path), file); }

bool DVDFastOpen(int32_t entry, DVDFileInfo* file) {
    *file = {};
    if (entry < 0 || size_t(entry) >= index().files().size()) return false;
    *file = {entry, index().files()[entry].length};
    return true;
}

bool DVDClose(DVDFileInfo* file) {
    console::CancelFileJobs(file);
    if (s_closed) s_closed(file);
    return true;
}

void DVDOnClose(void (*closed)(DVDFileInfo*)) { s_closed = closed; }

bool DVDReadAsyncPrio(DVDFileInfo* file, void* buffer, int32_t length, int32_t offset, DVDCallback callback,
                      int32_t priority) {
    console::StartFileJob(
        file, priority, [=, record = *file] { return DVDRead(&record, buffer, length, offset); },
        [=](int32_t result) {
            if (callback) callback(result, file);
        });
    return true;
}

int32_t DVDRead(const DVDFileInfo* file, void* buffer, int32_t length, int32_t offset) {
    if (length < 0) return kRefused;
    const bool known = offset >= 0 && file->entry >= 0 && size_t(file->entry) < s_index.files().size();
    const int descriptor = known ? s_lastFile.descriptor(file->entry) : -1;
    if (descriptor >= 0 && readFully(descriptor, static_cast<char*>(buffer), length, offset)) return length;
    host::log("The disc gives no data of " + (known ? s_index.files()[file->entry].path : "a file that isn't open"));
    std::memset(buffer, 0, length);
    return kRefused;
}
