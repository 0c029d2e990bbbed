// What is shown while a sound speaks. The interface puts its functions in; without them nothing is.
#pragma once

namespace Audio {

class ISource;

struct SubtitleHooks {
    void (*start)(const char* key, ISource* sound) = nullptr;
    void (*stop)(ISource* sound) = nullptr;  // it may be half destroyed
};
inline SubtitleHooks g_subtitleHooks;
inline void SetSubtitleHooks(const SubtitleHooks& hooks) { g_subtitleHooks = hooks; }

inline void StartSubtitles(const char* key, ISource* sound) {  // none without a key
    if (key && g_subtitleHooks.start) g_subtitleHooks.start(key, sound);
}
inline void StopSubtitles(ISource* sound) {
    if (g_subtitleHooks.stop) g_subtitleHooks.stop(sound);
}

}  // namespace Audio
