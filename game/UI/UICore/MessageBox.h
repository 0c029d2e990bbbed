// Questions and notices over everything else, answered with the first remote or the mouse.
//
// Only the newest box listens, and while there is one no window does. A box frees itself once it is closed: it lives as
// long as sMsgBoxList holds it. It doesn't pause the game; whoever wants that does it himself.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/QuorveFrameWork/Messages/CEventId.h"

struct RwCamera;

namespace MessageBox {

using Event = const RWS::CEventId*;  // sent, without a payload, when its option was chosen; may be null

class CMsgBox {
public:
    enum eState { eStateNone, eStateOpening, eStateOpen, eStateClosing };
    using Callback = void (*)(uint32_t option, void* context);

    CMsgBox();  // with new
    ~CMsgBox();
    CMsgBox(const CMsgBox&) = delete;
    CMsgBox& operator=(const CMsgBox&) = delete;

    void Init();
    // Narrow texts are keys of the string table; wide ones are copied. Null is none. There is room for four options.
    void SetText(const char* key);
    void SetText(const char16_t* text);
    void AddOption(const char* key, Event event);
    void AddOption(const char16_t* text, Event event);
    void SetEvents(Event first, Event second, Event third, Event fourth);
    void SetCallback(Callback callback, void* context);  // comes when the closing begins, the event when it ends

    void SetCanCancel(bool can) { bCanCancel = can; }
    bool CanCancel() const { return bCanCancel; }
    eState GetState() const { return mState; }
    void SetMinDisplayTime(float seconds) { mMinDisplayTime = seconds; }
    float GetMinDisplayTime() const { return mMinDisplayTime; }
    float GetDisplayTime() const { return mDisplayTime; }
    bool MinDisplayTimeReached() const { return mMinDisplayTime <= mDisplayTime; }

    void Close(bool immediate);  // then without the callback
    void OnSelect();
    void OnCancel();
    void OnUp() { Choose(mActiveOption + mOptionCount - 1); }
    void OnDown() { Choose(mActiveOption + 1); }
    void OnPoint(RwV2d pixel);
    void OnClose() { Close(false); }

    bool Update(float seconds);  // false: it is over
    void Render(RwCamera* camera);

private:
    static constexpr uint32_t kMaxOptions = 4;

    struct sItem {
        std::optional<std::u16string> mString;
        std::string mEventID;  // by name: the box may outlive whoever made it
        Font::BBox mBBox;
    };

    bool IsAsking() const { return mState == eStateOpening || mState == eStateOpen; }
    void Choose(uint32_t option);
    void End();
    void ComputeTextFrameBBoxes();
    RwRGBA GetFlashColour() const;

    const Font::CFont* mFont;
    float mFlashTime = 0;
    eState mState = eStateNone;
    float mDisplayTime = 0, mMinDisplayTime = 0;
    float mScale = 0;
    Font::BBox mMainRect;
    sItem mText, mOptions[kMaxOptions];
    uint32_t mOptionCount = 0, mActiveOption = 0;
    Callback mCloseCallback = nullptr;
    void* mp_callbackContext = nullptr;
    bool bCanCancel = false;
};

inline std::vector<CMsgBox*> sMsgBoxList;  // the newest first

bool CanCreate(bool needsGlobalStream, bool needsStringTable);
// Null when it can't be shown yet.
CMsgBox* Create(const char* key, const char* option1 = nullptr, Event event1 = nullptr, const char* option2 = nullptr,
                Event event2 = nullptr, const char* option3 = nullptr, Event event3 = nullptr,
                const char* option4 = nullptr, Event event4 = nullptr);
CMsgBox* Create(const char16_t* text, const char16_t* option1 = nullptr, Event event1 = nullptr,
                const char16_t* option2 = nullptr, Event event2 = nullptr, const char16_t* option3 = nullptr,
                Event event3 = nullptr, const char16_t* option4 = nullptr, Event event4 = nullptr);

inline bool IsOpen() { return !sMsgBoxList.empty(); }
void Update(float seconds);
void Render(RwCamera* camera);
void DeleteAll();  // without a word

}  // namespace MessageBox
