#include "game/System/Graphics/Screenshot.h"

#include <poll.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <future>
#include <utility>

#include "libs/Quorve/Graphics/bravelplatform.h"
#include "tests/platform/SceneFixture.h"

namespace {

// The computer's side: asks for pieces one after the other, and keeps what comes.
class Computer {
public:
    // The process number keeps parallel runs apart, and an old file must go first because bind
    // fails on a path that exists. The variable that names the path is set last, when the listener
    // is ready for a call.
    Computer() {
        const std::string path = testing::TempDir() + "hio2-" + std::to_string(getpid());
        unlink(path.c_str());
        sockaddr_un address{};
        address.sun_family = AF_UNIX;
        // One byte less than the field, so the zeroed address keeps its terminator.
        path.copy(address.sun_path, sizeof address.sun_path - 1);
        m_listener = socket(AF_UNIX, SOCK_STREAM, 0);
        EXPECT_EQ(bind(m_listener, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        listen(m_listener, 1);
        setenv("FIVE_DOMAINS_HIO2", path.c_str(), 1);
    }
    ~Computer() {
        unsetenv("FIVE_DOMAINS_HIO2");
        HangUp();
        close(m_listener);
    }

    bool IsCalled() const {
        pollfd listener{m_listener, POLLIN, 0};
        return poll(&listener, 1, 10) == 1;
    }
    // Ten seconds without data end a receive, so a service that stays silent fails the test
    // instead of hanging it.
    void Accept() {
        m_line = accept(m_listener, nullptr, nullptr);
        const timeval patience{10, 0};
        setsockopt(m_line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    }

    void HangUp() {
        // The exchange marks the line as closed, so hanging up again in the destructor does
        // nothing.
        if (m_line >= 0) close(std::exchange(m_line, -1));
    }

    // The answer; empty when only the word came back.
    std::string Ask(uint32_t command, uint32_t piece = 0) {
        // The command takes the upper 16 bits of the word and the piece the lower 16. A frame of
        // kind 0 that repeats the word ends the answer; other kinds announce the number of bytes
        // that follow.
        Send(command << 16 | piece);
        std::string answer;
        while (true) {
            const Frame frame = Receive<Frame>();
            if (frame.kind == 0) {
                EXPECT_EQ(uint32_t{frame.value}, command << 16 | piece);
                return answer;
            }
            answer.resize(frame.size);
            recv(m_line, answer.data(), frame.size, MSG_WAITALL);
        }
    }
    void Send(uint32_t word) {
        const Frame frame{0, word, 0};
        send(m_line, &frame, sizeof frame, 0);
    }

private:
    // Packed, as the nine bytes go over the line as they stand, without padding.
    struct [[gnu::packed]] Frame {
        uint8_t kind;
        uint32_t value, size;
    };
    template <class T>
    T Receive() {
        T value{};
        recv(m_line, &value, sizeof value, MSG_WAITALL);
        return value;
    }

    int m_listener, m_line = -1;
};

struct ScreenshotService : SceneFixture {
    ScreenshotService() {
        host::Options options = host::options();
        options.virtualTime = false;  // the computer is a real one
        host::start(options);
        StartScreenshotService();
    }
    // Takes the service's functions away, so later tests can show pictures without it.
    ~ScreenshotService() override { RwBravelRVLSetScreenshots({}); }

    void Show() {
        clear({10, 20, 30, 255});
        RwRasterShowRaster(raster);
    }
};

TEST_F(ScreenshotService, SendsWhatIsAskedFor) {
    Show();  // nobody there
    Computer computer;
    while (!computer.IsCalled()) Show();
    computer.Accept();
    // Asked from another thread, since the service answers only when this one shows pictures.
    auto fetched = std::async(std::launch::async, [&] {
        EXPECT_EQ(computer.Ask(eSC_Echo), "");
        // Two pairs of big-endian numbers, 0x0280 by 0x01E0, which is 640 by 480, then 24 zero
        // bytes. The length is given because the text contains zeros.
        EXPECT_EQ(computer.Ask(eSC_Sizes), std::string("\x02\x80\x01\xE0\x02\x80\x01\xE0", 8) + std::string(24, '\0'));
        computer.Send(7 << 16);  // unknown
        // Neither this piece beyond the end nor the unknown command may be answered: the next Ask
        // would read that reply and find the wrong word in it.
        computer.Send(eSC_Image << 16 | 0xFFFF);
        // 640 * 480 pixels of 2 bytes are 614400, exactly 75 pieces of 8192, so piece 74 is the
        // last and still full.
        EXPECT_EQ(computer.Ask(eSC_FrameBuffer, 74).size(), 8192u);
        std::string image;
        // With 3 bytes a pixel there are 921600 bytes, or 112.5 pieces, so the 113th is half full.
        for (uint32_t piece = 0; piece < 113; ++piece) image += computer.Ask(eSC_Image, piece);
        return image;
    });
    while (fetched.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) Show();
    std::string expected;
    for (int i = 0; i < 640 * 480; ++i) expected += "\x0A\x14\x1E";
    // Compared inside EXPECT_TRUE, so a failure doesn't print two texts of almost a megabyte.
    EXPECT_TRUE(fetched.get() == expected);
}

TEST_F(ScreenshotService, OutlivesTheComputersProgram) {
    // The second turn shows that the service calls again after the first computer hung up in the
    // middle.
    for (int turn = 0; turn < 2; ++turn) {
        Computer computer;
        while (!computer.IsCalled()) Show();
        computer.Accept();
        auto asked = std::async(std::launch::async, [&] {
            EXPECT_EQ(computer.Ask(eSC_Image).size(), 8192u);
            computer.HangUp();  // though another piece was to follow
        });
        const int64_t begin = host::now();
        while (asked.wait_for(std::chrono::milliseconds(1)) != std::future_status::ready) Show();
        EXPECT_LT(host::now() - begin, 3'000'000'000) << "nobody is waited for who is gone";
    }
}

}  // namespace
