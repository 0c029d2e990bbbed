// The program may end between any two operations of the file system, and each of them may fail.
#include <fcntl.h>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdarg>

#include "tests/game/SavingMachine.h"

using namespace LoadSave;

namespace {

constexpr int kCut = 77;
int s_left = -1;       // operations until the odd one; negative: none is
bool s_fails = false;  // it fails; otherwise the program ends in its place

// True when the operation is to fail.
bool IsOdd() {
    if (s_left < 0 || s_left-- > 0) return false;
    if (!s_fails) _exit(kCut);
    errno = EIO;
    return true;
}

}  // namespace

// These stand in for the C library's.
extern "C" {

int open(const char* path, int flags, ...) {
    va_list arguments;
    va_start(arguments, flags);
    const mode_t mode = flags & O_CREAT ? va_arg(arguments, mode_t) : 0;
    va_end(arguments);
    const bool writes = (flags & O_ACCMODE) != O_RDONLY;
    return writes && IsOdd() ? -1 : static_cast<int>(syscall(SYS_openat, AT_FDCWD, path, flags, mode));
}
ssize_t write(int file, const void* bytes, size_t size) {
    if (file <= STDERR_FILENO) return syscall(SYS_write, file, bytes, size);
    if (s_left == 0 && size > 1) syscall(SYS_write, file, bytes, size / 2);
    return IsOdd() ? -1 : syscall(SYS_write, file, bytes, size);
}
ssize_t sendfile(int out, int in, off_t* offset, size_t size) noexcept {
    return IsOdd() ? -1 : syscall(SYS_sendfile, out, in, offset, size);
}
int fsync(int) { return IsOdd() ? -1 : 0; }  // no test cuts the power
int rename(const char* from, const char* to) noexcept {
    return IsOdd() ? -1 : static_cast<int>(syscall(SYS_rename, from, to));
}
int unlink(const char* path) noexcept { return IsOdd() ? -1 : static_cast<int>(syscall(SYS_unlink, path)); }

}  // extern "C"

namespace {

class AbruptEnd : public SavingMachine {
protected:
    // Runs the step in a process of its own, which ends at its n-th operation, for every n. After each the program
    // begins anew over what the process left.
    template <class Step, class Check>
    void CutEverywhere(Step step, Check check) {
        const std::filesystem::path folder = nandPath("").parent_path(), before = folder.string() + "-before";
        std::filesystem::rename(folder, before);
        bool finished = false;
        for (int n = 0; !finished; ++n) {
            ASSERT_LT(n, 500);
            SCOPED_TRACE(n);
            std::filesystem::remove_all(folder);
            std::filesystem::copy(before, folder);
            const pid_t child = fork();
            if (child == 0) {
                s_left = n;
                step();
                _exit(0);
            }
            int status = 0;
            ASSERT_EQ(waitpid(child, &status, 0), child);
            ASSERT_TRUE(WIFEXITED(status));
            finished = WEXITSTATUS(status) == 0;
            ASSERT_TRUE(finished || WEXITSTATUS(status) == kCut);
            Boot();
            check(finished);
        }
        EXPECT_GT(FileOf("SaveStatus").size(), 0u);
    }
};

TEST_F(AbruptEnd, OfACreation) {
    CutEverywhere([&] { Create(1); },
                  [&](bool finished) {
                      const SlotStatus status = m_saves->GetSlotStatus(1);
                      EXPECT_TRUE(status == slotValid || (!finished && status == slotInvalid)) << status;
                      EXPECT_EQ(Load(1), status == slotValid ? sOk : sErrNoExist);
                      for (unsigned other : {0u, 2u}) {
                          EXPECT_NE(m_saves->GetSlotStatus(other), slotCorrupt);
                          EXPECT_NE(m_saves->GetSlotStatus(other), slotValid);
                      }
                      EXPECT_EQ(Create(1), sOk);
                  });
}

TEST_F(AbruptEnd, OfASave) {
    ASSERT_EQ(Create(0), sOk);
    ASSERT_EQ(Create(1), sOk);
    Set(1);
    ASSERT_EQ(Save(), sOk);
    const std::string other = FileOf("Save000");
    const auto play = [&] {
        Load(1);
        Set(2);
        Set(2, PersistantData::ESDG_Auto);
        RWS::SendMsg(FullSaveGame);
        Idle();
    };
    CutEverywhere(play, [&](bool finished) {
        EXPECT_EQ(m_saves->GetSaveStatus().mLastSlotUsed, 1);
        ASSERT_EQ(Load(1), sOk);
        const int value = Get();
        EXPECT_TRUE(value == 2 || (value == 1 && !finished)) << value;
        EXPECT_EQ(Get(PersistantData::ESDG_Auto), value == 2 ? 2 : -1);
        EXPECT_EQ(FileOf("Save000"), other);
    });
}

// Whatever fails is told, unless the profile was written all the same; the next save works.
TEST_F(AbruptEnd, OfSingleOperations) {
    ASSERT_EQ(Create(0), sOk);
    Set(0);
    ASSERT_EQ(Save(), sOk);
    s_fails = true;
    bool failed = true;
    for (int n = 0; failed; ++n) {
        SCOPED_TRACE(n);
        Set(n + 1);
        s_left = n;
        const Status status = Save();
        failed = s_left < 0;
        s_left = -1;
        ASSERT_EQ(Load(0), sOk);
        const int value = Get();
        EXPECT_TRUE(value == n + 1 || (value == n && status == sErrGeneric)) << value << " after " << status;
        EXPECT_TRUE(failed || status == sOk);
        Set(n + 1);
        ASSERT_EQ(Save(), sOk);
    }
    s_fails = false;
}

}  // namespace
