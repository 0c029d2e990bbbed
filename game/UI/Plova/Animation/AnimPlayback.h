// How a storyboard is to be played.
#pragma once

namespace Plova {

enum EAnimPlayMode { EAnimPlay_Forwards, EAnimPlay_Backwards, EAnimPlay_PingPong };

using AnimCallback = void (*)(const char* storyboard, bool stopped, void* user);
using EnumAnimCallback = void (*)(const char* window, const char* storyboard);

// Places are shares of the storyboard's length, counted in the direction of play.
struct AnimPlayback {
    EAnimPlayMode mode = EAnimPlay_Forwards;
    bool loop = false;
    float speed = 1;
    AnimCallback cb = nullptr;
    void* pCbData = nullptr;
    float posOffset = 0;  // where it begins
    bool useTargetTime = false;
    float targetTime = 0;  // where it ends
};

}  // namespace Plova
