// Shows what a sound or a movie says. There are no subtitles yet.
#pragma once

namespace Audio {
class ISource;
}

namespace UI {

inline constexpr float cTimeOut = 5;  // seconds

class CSubtitleManager {
public:
    static void Init() {}
    static CSubtitleManager* Instance() { return nullptr; }
    void Start(const char* /*name*/, Audio::ISource*, bool, float /*timeOut*/, float (* /*clock*/)()) {}
    void Stop(const char* /*name*/) {}
    void Stop(Audio::ISource*) {}
};

}  // namespace UI
