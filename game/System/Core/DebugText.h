// A text put together from its parts: `DebugText() << "door " << name << " has " << count << " keys"`.
//
// It stands in for the standard library's streams, whose headers would cost every file that may warn of something a
// third of its compile time.
#pragma once

#include <string>

namespace RWS {

class DebugText {
public:
    DebugText& operator<<(std::string_view text) {
        m_text += text;
        return *this;
    }
    DebugText& operator<<(const char* text) { return *this << std::string_view(text ? text : "(null)"); }
    DebugText& operator<<(const std::string& text) { return *this << std::string_view(text); }
    DebugText& operator<<(char character) { return *this << std::string_view(&character, 1); }
    DebugText& operator<<(int number) { return *this << long{number}; }
    DebugText& operator<<(unsigned number) { return *this << static_cast<unsigned long>(number); }
    DebugText& operator<<(long number);
    DebugText& operator<<(unsigned long number);
    DebugText& operator<<(double number);  // six digits, as short as it goes

    const std::string& GetText() const { return m_text; }

private:
    std::string m_text;
};

}  // namespace RWS
