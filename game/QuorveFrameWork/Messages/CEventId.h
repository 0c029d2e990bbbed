// A handle to a registered message.
//
// Entities talk only through named messages. A message is registered under its name and lives as long as somebody holds
// it. A handle counts as one registration: copying it adds one, its destructor gives back what it still holds. The
// default handle is invalid and equal to no message. Handles with static storage exist before any code runs. Main
// thread only.
#pragma once

#include <cstdint>
#include <utility>

namespace RWS {

struct CRegisteredMsgs;

class CEventId {
public:
    constexpr CEventId() = default;
    constexpr CEventId(std::nullptr_t) {}
    // Registers the message of this name; the format tells what its payload is.
    explicit CEventId(const char* name, const char* format = nullptr);
    CEventId(const CEventId& other);
    CEventId(CEventId&& other) noexcept
        : m_msg(std::exchange(other.m_msg, nullptr)), m_held(std::exchange(other.m_held, 0)) {}
    CEventId& operator=(CEventId other) noexcept {
        std::swap(m_msg, other.m_msg);
        std::swap(m_held, other.m_held);
        return *this;
    }
    constexpr ~CEventId() {
        if (m_held) Release();
    }

    explicit operator bool() const { return m_msg != nullptr; }
    // Two invalid handles are not the same message.
    friend bool operator==(const CEventId& a, const CEventId& b) { return a.m_msg && a.m_msg == b.m_msg; }

    const char* GetName() const;  // "" for an invalid handle
    // How many registrations the message has in all, its own among them; 0 for an invalid handle.
    uint32_t Get_registered_count() const;
    CRegisteredMsgs* GetRecord() const { return m_msg; }

private:
    friend class CEventHandler;
    void Release();  // gives back all that it holds

    CRegisteredMsgs* m_msg = nullptr;
    uint32_t m_held = 0;
};

}  // namespace RWS
