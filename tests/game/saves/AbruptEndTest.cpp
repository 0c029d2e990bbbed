// The program may end between any two operations of the file system, and each of them may fail.
#include <fcntl.h>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdarg>

#include "tests/game/Game.h"
#include "tests/game/SavingMachine.h"
#include "tools/assets/StreamWriter.h"

using namespace LoadSave;

namespace {

constexpr int kEnded = 77;  // status of a process that ended as it should; plus the saves that it saw finished
int s_saves = 0;
int s_left = -1;       // operations until the odd one; negative: none is
bool s_fails = false;  // it fails; otherwise the program ends in its place

// True when the operation is to fail.
bool IsOdd() {
    if (s_left < 0 || s_left-- > 0) return false;
    if (!s_fails) _exit(kEnded + s_saves);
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
    // Torn within a slot's first block, behind its head.
    if (s_left == 0) syscall(SYS_write, file, bytes, std::min<size_t>(size / 2, 200));
    return IsOdd() ? -1 : syscall(SYS_write, file, bytes, size);
}
ssize_t sendfile(int out, int in, off_t* offset, size_t size) noexcept {
    return IsOdd() ? -1 : syscall(SYS_sendfile, out, in, offset, size);
}
int fsync(int) { return IsOdd() ? -1 : 0; }  // no test cuts the power
int fchmod(int file, mode_t mode) noexcept { return IsOdd() ? -1 : static_cast<int>(syscall(SYS_fchmod, file, mode)); }
int rename(const char* from, const char* to) noexcept {
    return IsOdd() ? -1 : static_cast<int>(syscall(SYS_rename, from, to));
}
int unlink(const char* path) noexcept { return IsOdd() ? -1 : static_cast<int>(syscall(SYS_unlink, path)); }

}  // extern "C"

namespace {

// The whole program, over a disc that brings the managers of what is saved.
class AbruptEnd : public SaveRequests<Game> {
protected:
    static constexpr unsigned kSlot = 1;
    // What the profile holds after each save of the game below: a value of the full group and one of the auto group.
    using State = std::pair<int, int>;
    static constexpr State kNoProfile{0, 0};
    static constexpr State kStates[] = {kNoProfile, {-1, -1}, {1, 1}, {1, 2}};
    static constexpr int kSaves = std::size(kStates) - 1;

    AbruptEnd() {
        assets::StreamWriter stream;
        for (const char* name : {"CSettingsManager", "CLoadSaveManager"}) {
            stream.Create(assets::PacketWriter(name, assets::NameGUID(name)));
        }
        const std::vector<uint8_t> bytes = stream.Write();
        putOnDisc("GlobalStream", {bytes.begin(), bytes.end()});
    }

    void Frame() override { Frames(); }

    void Begin() {
        start(true);
        Open();
        Idle();
    }

    void Play() {
        ASSERT_EQ(Create(kSlot), sOk);
        for (s_saves = 1; s_saves < kSaves; ++s_saves) {
            Set(s_saves);
            Set(s_saves, PersistantData::ESDG_Auto);
            RWS::SendMsg(s_saves == 2 ? AutoSaveGame : FullSaveGame);
            Idle();
        }
    }
    // Plays in a process of its own, which ends in place of its n-th operation. Returns how many saves it saw finished.
    int PlayUntil(int n) {
        const pid_t game = fork();
        if (game == 0) {
            s_left = n;
            Play();
            _exit(HasFailure() ? EXIT_FAILURE : kEnded + s_saves);
        }
        int status = 0;
        EXPECT_EQ(waitpid(game, &status, 0), game);
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) >= kEnded) << status;
        return WEXITSTATUS(status) - kEnded;
    }

    // How many saves the files show; more than there were: a state that the game was never in.
    int CountSaves() {
        State state = kNoProfile;
        if (const SlotStatus status = Saves().GetSlotStatus(kSlot); status != slotInvalid) {
            EXPECT_EQ(status, slotValid);
            EXPECT_EQ(Load(kSlot), sOk);
            state = {Get(), Get(PersistantData::ESDG_Auto)};
        }
        return static_cast<int>(std::ranges::find(kStates, state) - kStates);
    }
    void CheckNextStart(int saves) {
        Begin();
        EXPECT_TRUE(Saves().GetSaveStatus().mLastSlotUsed == kSlot || saves == 0);
        for (unsigned other : {0u, 2u}) {
            const SlotStatus status = Saves().GetSlotStatus(other);
            EXPECT_TRUE(status == slotEmpty || (status == slotInvalid && saves == 0)) << status;
        }
        const int found = CountSaves();
        EXPECT_GE(found, saves);
        EXPECT_LE(found, std::min(saves + 1, kSaves));
        EXPECT_EQ(found == 0 ? Create(kSlot) : Save(), sOk);
        Close();
    }
};

// Nothing that was saved is lost, and what was being saved is there as a whole or not at all.
TEST_F(AbruptEnd, LeavesTheOldStateOrTheNewOne) {
    const std::filesystem::path folder = nandPath("").parent_path();
    const auto leftBy = [&](size_t n) { return folder.string() + std::to_string(n); };

    std::vector<int> saves;
    Begin();  // once for all games, as they begin alike
    while (saves.empty() || saves.back() < kSaves) {
        saves.push_back(PlayUntil(static_cast<int>(saves.size())));
        ASSERT_FALSE(HasFailure());
        std::filesystem::rename(folder, leftBy(saves.size() - 1));
        std::filesystem::create_directory(folder);
    }
    Close();

    for (size_t n = 0; n < saves.size(); ++n) {
        SCOPED_TRACE(n);
        std::filesystem::remove_all(folder);
        std::filesystem::rename(leftBy(n), folder);
        CheckNextStart(saves[n]);
    }
}

class FailingOperations : public SavingMachine {};

// Whatever fails is told, unless the profile was written all the same; the next save works.
TEST_F(FailingOperations, AreTold) {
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
        const bool isTold = m_saves->TakeNotice();
        EXPECT_TRUE(failed || !isTold);
        Boot();  // otherwise it would go on with what wasn't written
        ASSERT_EQ(Load(0), sOk);
        const int value = Get();
        EXPECT_TRUE(value == n + 1 || (value == n && status == sErrGeneric && isTold)) << value << " after " << status;
        EXPECT_TRUE(failed || status == sOk);
        Set(n + 1);
        ASSERT_EQ(Save(), sOk);
    }
    for (const bool isNews : {true, false}) {
        Set(1000);
        s_left = 0;
        EXPECT_EQ(Save(), sErrGeneric);
        EXPECT_EQ(m_saves->TakeNotice() != nullptr, isNews);
        EXPECT_FALSE(m_saves->IsKeeping());
    }
    s_fails = false;
    Set(-2);
    ASSERT_EQ(Load(0), sOk);
    EXPECT_EQ(Get(), 1000) << "what wasn't written is newer than the file";
    EXPECT_EQ(Save(), sOk);
    EXPECT_TRUE(m_saves->IsKeeping());
}

}  // namespace
