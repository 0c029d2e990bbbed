// A line of a window's file, so that a mistake is reported where the designer can mend it. Silent in game_final.
#pragma once

#include "game/System/Core/Debug.h"

namespace Plova {

class XAMLPlace {
public:
    XAMLPlace() = default;
    XAMLPlace(const char* file, int line) : m_file(file), m_line(line) {}  // the name isn't copied

    // For what is passed over.
    template <class... Words>
    void Warn(const Words&... words) const {
        if constexpr (kDeveloper) RWS::WriteWarning(m_file, m_line, Join(words...));
    }
    // For what can't be meant; shown on the screen as well.
    template <class... Words>
    void Fail(const Words&... words) const {
        if constexpr (kDeveloper) RWS::DoOnscreenAssert(m_file, m_line, Join(words...));
    }

private:
    template <class... Words>
    static std::string Join(const Words&... words) {
        RWS::DebugText text;
        (text << ... << words);
        return text.GetText();
    }

    const char* m_file = "";
    int m_line = 0;
};

}  // namespace Plova
