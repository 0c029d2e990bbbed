// Shows what a sound or a movie says: the timed lines of its script, or else the text whose key is its name.
//
// Scripts stand in "UI_Subtitles.xml", each called as its file without folder and ending, or as its event,
// "group/event"; a longer name is cut to 31 letters there:
//
//     <Script ID="Fmv02">
//         <Text Time="1.5" Id="KEY" Pos="0.5,0.85" Fade="0.25,0.25" Justify="Left"/>     stays until the next one
//         <Text Time="4"/>                                                               only clears
//     </Script>
//
// One script runs at a time, by the clock of its sound or movie, and so do the fades meanwhile. Whoever deletes a sound
// calls Stop with it. Main thread only.
#pragma once

#include <cstdint>
#include <list>
#include <vector>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace Audio {
class ISource;
}
namespace FbXML {
class Element;
class RootElement;
}  // namespace FbXML

namespace UI {

inline constexpr float cTimeOut = 5;  // seconds, for a line without a script

class CSubtitleManager : public RWS::CEventHandler {
public:
    using TimerCallback = float (*)();  // seconds

    struct sEntry {
        void SetTime(float seconds);
        float GetTime() const;
        void SetFades(float inSeconds, float outSeconds);
        float GetFadeInTimeR() const;  // opacity a second
        float GetFadeOutTimeR() const;
        void SetScreenPos(float x, float y);  // in parts of the picture

        uint32_t mStringHash = 0;  // 0: it only clears
        uint32_t mTime : 20 = 0, mFadeInTime : 6 = 0, mFadeOutTime : 6 = 0;
        int32_t mX : 14 = 0, mY : 14 = 0, mJustify : 3 = Font::eJustifyCentre;
    };
    struct sScript {
        uint32_t mIDHash;
        std::vector<sEntry> mList;
    };
    struct sActiveEntry {
        const sEntry* mScriptEntry;  // or null
        const char16_t* mString;
        float mTimeOut;  // 0: none
        float mFadeVal, mFadeDir;
        Audio::ISource* mSoundHandle;
        bool bPrompt;
    };

    static void Init();
    static void Release();
    static CSubtitleManager* Instance() { return sInstance; }  // null before Init
    void HandleEvents(RWS::CMsg& msg) override;

    const sScript* FindScript(const char* name) const;
    const sScript* FindScript(uint32_t hash) const;
    const std::list<sActiveEntry>& GetLines() const { return mActiveList; }  // the newest first

    // Whether a script runs for it. Nothing is shown while the player has switched subtitles off.
    bool Start(const char* soundFile, Audio::ISource* source, bool prompt, float timeOut, TimerCallback timer);
    bool Start(uint32_t hash, Audio::ISource* source, bool prompt, float timeOut, TimerCallback timer);
    void Stop(const char* soundFile);
    void Stop(uint32_t hash);           // 0: whichever script runs
    void Stop(Audio::ISource* source);  // which may be half destroyed

    // Null without a text, or when it is shown already. A prompt takes the place of other prompts.
    sActiveEntry* Add(const char16_t* text, Audio::ISource* source, float timeOut, bool prompt);
    sActiveEntry* Add(const sEntry* entry, Audio::ISource* source);
    void StopActive();  // fades all lines out
    void StopActiveScript() { mActiveScript = {}; }

private:
    struct sActiveScript {
        const sScript* mScript = nullptr;
        size_t mIdx = 0;  // of the next entry
        Audio::ISource* mSoundHandle = nullptr;
        TimerCallback mTimerCallback = nullptr;
    };

    CSubtitleManager();
    bool Load();
    void ReadScript(const FbXML::RootElement* root);
    static sEntry ReadEntry(FbXML::Element text);
    void Update(float seconds);
    float AdvanceScript(float seconds);
    void Render() const;

    static inline CSubtitleManager* sInstance = nullptr;
    std::vector<sScript> mScriptList;
    sActiveScript mActiveScript;
    float mCurrentTime = 0;
    std::list<sActiveEntry> mActiveList;
};

}  // namespace UI
