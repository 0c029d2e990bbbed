#include "platform/console/hio2.h"

#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>

namespace {

constexpr int32_t kDevice = 0, kHandle = 0;
constexpr time_t kPatience = 4;  // seconds

enum Kind : uint8_t { kMailbox, kSharedMemory };
struct [[gnu::packed]] Frame {
    uint8_t kind;
    uint32_t value, size;
};

const char* socketPath() { return std::getenv("FIVE_DOMAINS_HIO2"); }

class Line {
public:
    Line(int socket, HIO2Callback receive, HIO2Callback disconnect)
        : m_socket(socket), m_receive(receive), m_disconnect(disconnect), m_reader([this] { read(); }) {}

    ~Line() {
        shutdown(m_socket, SHUT_RDWR);  // which ends the reader
        m_reader.join();
        close(m_socket);
    }

    bool takeWord(uint32_t& word) {
        const std::lock_guard lock(m_mutex);
        if (m_words.empty()) return false;
        word = m_words.front();
        m_words.pop_front();
        return true;
    }

    bool send(const Frame& frame, const void* data) {
        if (sendAll(&frame, sizeof frame) && sendAll(data, frame.size)) return true;
        shutdown(m_socket, SHUT_RDWR);  // half a frame would spoil all that come after it
        return false;
    }

private:
    void read() {
        Frame frame;
        while (recv(m_socket, &frame, sizeof frame, MSG_WAITALL) == sizeof frame && frame.kind == kMailbox) {
            {
                const std::lock_guard lock(m_mutex);
                m_words.push_back(uint32_t{frame.value});  // a copy: it may lie at any address
            }
            m_receive();
        }
        m_disconnect();
    }

    bool sendAll(const void* data, size_t size) {
        const auto* bytes = static_cast<const char*>(data);
        while (size > 0) {
            const ssize_t sent = ::send(m_socket, bytes, size, MSG_NOSIGNAL);
            if (sent <= 0) return false;
            bytes += sent;
            size -= size_t(sent);
        }
        return true;
    }

    const int m_socket;
    const HIO2Callback m_receive, m_disconnect;
    std::mutex m_mutex;  // guards the words
    std::deque<uint32_t> m_words;
    std::thread m_reader;  // last: it uses all the others
};
std::unique_ptr<Line> s_line;

int connectTo(const char* path) {
    sockaddr_un address{};
    address.sun_family = AF_UNIX;
    if (std::strlen(path) >= sizeof address.sun_path) return -1;
    std::strcpy(address.sun_path, path);
    const int descriptor = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const timeval patience{kPatience, 0};
    setsockopt(descriptor, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    if (connect(descriptor, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return descriptor;
    close(descriptor);
    return -1;
}

}  // namespace

bool HIO2Init() { return true; }

bool HIO2EnumDevices(HIO2EnumCallback callback) {
    if (socketPath()) callback(kDevice);
    return true;
}

int32_t HIO2Open(int32_t, HIO2Callback receive, HIO2Callback disconnect) {
    s_line = nullptr;
    const int descriptor = socketPath() ? connectTo(socketPath()) : -1;
    if (descriptor < 0) return -1;
    s_line = std::make_unique<Line>(descriptor, receive, disconnect);
    return kHandle;
}

bool HIO2ReadMailbox(int32_t, uint32_t* word) { return s_line && s_line->takeWord(*word); }

bool HIO2WriteMailbox(int32_t, uint32_t word) { return s_line && s_line->send({kMailbox, word, 0}, nullptr); }

bool HIO2Write(int32_t, uint32_t offset, const void* data, uint32_t size) {
    if (offset > kHIO2SharedMemory || size > kHIO2SharedMemory - offset) return false;
    return s_line && s_line->send({kSharedMemory, offset, size}, data);
}
