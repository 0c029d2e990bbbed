#include "platform/console/nand.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <functional>
#include <string_view>

#include "platform/console/FileThread.h"
#include "platform/host/host.h"

namespace fs = std::filesystem;

namespace {

constexpr int kPriority = 1;  // before the disc's reads
constexpr uint64_t kBlock = 16 << 10;

int32_t start(std::function<int32_t()> work, NANDCallback callback, NANDCommandBlock* block) {
    // A write beyond the file size limit is to fail like one on a full disk, not to end the program.
    [[maybe_unused]] static const auto s_before = std::signal(SIGXFSZ, SIG_IGN);
    console::StartFileJob(block, kPriority, std::move(work), [=](int32_t result) {
        if (callback) callback(result, block);
    });
    return NAND_RESULT_OK;
}

bool isName(std::string_view name) {
    const auto allowed = [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_' || c == '.';
    };
    return !name.empty() && name.front() != '.' && std::ranges::all_of(name, allowed);
}

// Where a saved file lies; empty when it isn't a name for one.
std::string resolve(std::string_view path) {
    const size_t slash = path.find('/');
    if (slash != path.npos && !isName(path.substr(0, slash))) return {};
    if (!isName(path.substr(slash + 1))) return {};
    return host::path(host::Folder::Nand) + "/" + std::string(path);
}

// Beside the file, under a name that can't be asked for.
std::string copyOf(const std::string& path) {
    const fs::path file(path);
    return file.parent_path() / ("." + file.filename().string());
}

// Makes the names in a folder last, where file system and permissions allow it.
bool syncFolder(const fs::path& folder) {
    const int descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0) return errno == EACCES;
    const bool synced = fsync(descriptor) == 0 || errno == EINVAL;
    close(descriptor);
    return synced;
}

std::error_code lastError() { return {errno, std::generic_category()}; }

// The game only learns that it failed; the log says why.
int32_t fail(const std::string& path, std::error_code error = lastError()) {
    host::log("Saved file \"" + path + "\": " + error.message());
    return NAND_RESULT_FAILED;
}

int32_t check(const std::string& folder, uint32_t blocks, uint32_t inodes, uint32_t* answer) {
    struct statvfs disk;
    if (statvfs(folder.c_str(), &disk) != 0) return fail(folder);
    const bool countsInodes = disk.f_files > 0;
    *answer = 0;
    if (uint64_t(disk.f_bavail) * disk.f_frsize < blocks * kBlock) *answer |= 0x1;
    if (countsInodes && disk.f_favail < inodes) *answer |= 0x2;
    return NAND_RESULT_OK;
}

int32_t create(const std::string& path) {
    const fs::path folder = fs::path(path).parent_path();
    std::error_code error;
    const bool newFolder = fs::create_directories(folder, error);
    if (error) return fail(path, error);
    const int descriptor = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (descriptor < 0) return errno == EEXIST ? NAND_RESULT_EXISTS : fail(path);
    close(descriptor);
    const bool synced = syncFolder(folder) && (!newFolder || syncFolder(folder.parent_path()));
    return synced ? NAND_RESULT_OK : fail(path);
}

// The old file stays.
void discard(NANDFileInfo& file) {
    if (file.descriptor < 0) return;
    close(file.descriptor);
    file.descriptor = -1;
    if (file.writing) unlink(copyOf(file.path).c_str());
}

int32_t openFile(const std::string& path, NANDFileInfo& file, bool writing) {
    discard(file);  // whoever failed half-way may have left it open
    const std::string opened = writing ? copyOf(path) : path;
    std::error_code error;
    if (writing) {
        fs::copy_file(path, opened, fs::copy_options::overwrite_existing, error);
    } else if (fs::file_size(path, error) == 0) {
        // Created, but the program ended before anything was saved.
        error = std::make_error_code(std::errc::no_such_file_or_directory);
    }
    const int descriptor = error ? -1 : open(opened.c_str(), (writing ? O_RDWR : O_RDONLY) | O_CLOEXEC);
    if (descriptor < 0 && !error) error = lastError();
    if (error) {
        if (writing) unlink(opened.c_str());
        const bool missing = error == std::errc::no_such_file_or_directory || error == std::errc::not_a_directory;
        return missing ? NAND_RESULT_NOEXISTS : fail(path, error);
    }
    file = {path, descriptor, writing};
    return NAND_RESULT_OK;
}

// Reads or writes all of it, unless the file ends. Returns the bytes moved, or an error when the disk refuses some of
// them.
template <class Byte, class Move>
int32_t moveAll(Move move, const NANDFileInfo& file, Byte* bytes, uint32_t length) {
    uint32_t moved = 0;
    while (moved < length) {
        const ssize_t count = move(file.descriptor, bytes + moved, length - moved);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return fail(file.path);
        if (count == 0) break;
        moved += count;
    }
    return int32_t(moved);
}

int32_t closeFile(NANDFileInfo& file) {
    if (file.descriptor < 0) return NAND_RESULT_FAILED;
    if (file.writing) {
        const bool placed = fsync(file.descriptor) == 0 && rename(copyOf(file.path).c_str(), file.path.c_str()) == 0;
        if (!placed) {
            const int32_t result = fail(file.path);
            discard(file);
            return result;
        }
    }
    close(file.descriptor);
    file.descriptor = -1;
    return !file.writing || syncFolder(fs::path(file.path).parent_path()) ? NAND_RESULT_OK : fail(file.path);
}

void put32(uint8_t* bytes, uint32_t value) {
    for (int i = 0; i < 4; ++i) bytes[i] = uint8_t(value >> (24 - 8 * i));
}

template <size_t Size>
void putText(uint8_t (&bytes)[Size], const char16_t* text) {
    for (size_t i = 0; i + 4 <= Size && *text; i += 2, ++text) {
        bytes[i] = uint8_t(*text >> 8);
        bytes[i + 1] = uint8_t(*text);
    }
}

}  // namespace

bool NANDLock() {
    static int s_lock = -1;
    if (s_lock >= 0) close(s_lock);
    // The system frees it with the descriptor, whatever ends the program; one that begins anew doesn't hand it on.
    s_lock = open(host::path(host::Folder::Nand).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    return s_lock < 0 || flock(s_lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

int32_t NANDCheckAsync(uint32_t blocks, uint32_t inodes, uint32_t* answer, NANDCallback callback,
                       NANDCommandBlock* block) {
    const std::string folder = host::path(host::Folder::Nand);
    return start([=] { return check(folder, blocks, inodes, answer); }, callback, block);
}

int32_t NANDCreateAsync(const char* path, uint8_t, uint8_t, NANDCallback callback, NANDCommandBlock* block) {
    return start([path = resolve(path)] { return create(path); }, callback, block);
}

int32_t NANDOpenAsync(const char* path, NANDFileInfo* file, uint8_t access, NANDCallback callback,
                      NANDCommandBlock* block) {
    const bool writing = access & NAND_ACCESS_WRITE;
    return start([=, path = resolve(path)] { return openFile(path, *file, writing); }, callback, block);
}

int32_t NANDReadAsync(NANDFileInfo* file, void* buffer, uint32_t length, NANDCallback callback,
                      NANDCommandBlock* block) {
    const auto work = [=] { return moveAll(read, *file, static_cast<char*>(buffer), length); };
    return start(work, callback, block);
}

int32_t NANDWriteAsync(NANDFileInfo* file, const void* buffer, uint32_t length, NANDCallback callback,
                       NANDCommandBlock* block) {
    const auto work = [=] { return moveAll(write, *file, static_cast<const char*>(buffer), length); };
    return start(work, callback, block);
}

int32_t NANDCloseAsync(NANDFileInfo* file, NANDCallback callback, NANDCommandBlock* block) {
    return start([=] { return closeFile(*file); }, callback, block);
}

int32_t NANDSimpleSafeOpenAsync(const char* path, NANDFileInfo* file, uint8_t access, void*, uint32_t,
                                NANDCallback callback, NANDCommandBlock* block) {
    return NANDOpenAsync(path, file, access, callback, block);
}

int32_t NANDSimpleSafeCloseAsync(NANDFileInfo* file, NANDCallback callback, NANDCommandBlock* block) {
    return NANDCloseAsync(file, callback, block);
}

int32_t NANDSimpleSafeCancelAsync(NANDFileInfo* file, NANDCallback callback, NANDCommandBlock* block) {
    const auto work = [=] {
        discard(*file);
        return int32_t(NAND_RESULT_OK);
    };
    return start(work, callback, block);
}

std::vector<std::string> NANDListFolder(const char* folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(resolve(folder), error); entry != fs::directory_iterator();
         entry.increment(error)) {
        const std::string name = entry->path().filename().string();
        if (isName(name)) names.push_back(name);
    }
    std::ranges::sort(names);
    return names;
}

void NANDInitBanner(NANDBanner* banner, uint32_t flag, const char16_t* title, const char16_t* comment) {
    *banner = {};
    std::memcpy(banner->signature, "BAN1", sizeof banner->signature);
    put32(banner->flag, flag);
    putText(banner->comment[0], title);
    putText(banner->comment[1], comment);
}
