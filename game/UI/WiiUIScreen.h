// A full-screen menu: the game's side of one window.
//
// A screen never switches itself; it asks UIScreenManager, which makes all screens once and calls, in this order:
//
//     AsyncLoadStart, SetPopScreenID    when it is asked for
//     PreActivate                       the window is loaded anew: what was set before the base's PreActivate is lost
//     (its enter storyboard)
//     OnActivate                        from now on Update in every tick, paused or not, and its buttons' texts
//     (its exit storyboard)
//     PostExit, OnDeactivate            the window is gone
//
// A change may be broken off at any step, so PostExit can come without OnActivate. Without the window all operations on
// it answer false. Names are literals: the screen keeps their addresses.
#pragma once

#include <string>
#include <vector>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/EScreen.h"
#include "game/UI/Plova/Animation/AnimPlayback.h"

class WiiUIScreen : public RWS::CEventHandler {
public:
    WiiUIScreen(const char* windowName, const char* xamlName, EScreen screenId, EScreen popScreenId,
                bool wantsBackground, const char* initialFocus = nullptr);
    ~WiiUIScreen() override;

    void HandleEvents(RWS::CMsg& msg) override;
    virtual bool SetActive(bool active, int padId);  // false: nothing has changed

    virtual void LoadXamlWindow();  // hidden and disabled
    virtual void UnloadXamlWindow();
    virtual void PreActivate();
    virtual void PostExit() { UnloadXamlWindow(); }
    virtual const char* GetEnterAnim() { return "Enter"; }
    virtual const char* GetExitAnim() { return "Exit"; }

    // B and plus lead back. A question hears them first: they answer "No".
    virtual bool CanPop() { return true; }
    virtual void OnPop();
    virtual bool AnswerNo() { return false; }  // false: nothing was asked
    virtual void OnEscape() {}                 // the key, where nothing leads back
    virtual void SetPopScreenID(EScreen /*cameFrom*/) {}

    virtual bool SetVisible(bool visible);
    virtual bool SetEnabled(bool enabled);  // the window; the handler always is
    virtual void OnActivate(int padId);     // only that pad moves the focus
    virtual void OnDeactivate(int /*padId*/) {}
    virtual void Update(float /*seconds*/) {}
    virtual void ProcessButtonMessage(const char* /*event*/) {}  // of clicks and of releases
    virtual void OnButtonAccept() {}

    // A screen that reads ahead calls AsyncLoadStream and answers true. It is then shown only when the read has ended,
    // well or not: AsyncPreActivate comes in the place of PreActivate, and takes the stream with LoadAssetsAsync.
    virtual bool AsyncLoadStart() { return false; }
    virtual void AsyncPreActivate() { PreActivate(); }

    bool GetActive() const { return mbActive; }
    EScreen GetScreenID() const { return mScreenID; }
    const char* GetScreenName() const { return mWindowName; }
    const char* GetXamlName() const { return mXamlName; }
    const char* GetInitialFocus() const { return mInitialFocus; }  // "": none
    bool GetWantsBackground() const { return mbWantsBackground; }
    EScreen GetPopScreenID() const { return mPopScreenID; }
    // The manager removes the window behind a tick, once the screen is inactive.
    void SetWaitingForXamlDestroy(bool waiting) { mWaitingForXamlDestroy = waiting; }
    bool GetWaitingForXamlDestroy() const { return mWaitingForXamlDestroy; }
    void Lock(int lock) { mLock = lock; }  // not 0: B doesn't leave it
    int IsLocked() const { return mLock; }

    bool SetElementVisible(const char* element, bool visible);
    // To wait for one, see PlayThen.h.
    bool StartAnimation(const char* storyboard, Plova::EAnimPlayMode mode = Plova::EAnimPlay_Forwards,
                        bool loop = false, float speed = 1, Plova::AnimCallback callback = nullptr,
                        void* callbackData = nullptr, float posOffset = 0);
    bool StartAnimation(const char* storyboard, const Plova::AnimPlayback& playback);
    bool StopAnimation(const char* storyboard);
    void SetAllowButtonFocus(const char* element, bool allow);
    // While a question is open, no other button of the window can be used; null: it is answered.
    void SetQuestion(const char* element);
    void AllowNavigation(bool allow);     // in the window as a whole; without it nothing has the focus
    void GiveFocus(const char* element);  // that of the pad which opened the screen; null takes it away
    void SetText(const char* element, const char16_t* text);
    static void EnablePad2(bool enable);

    void AsyncLoadStream(const char* fileName);                    // nothing while a read is under way
    bool LoadAssetsAsync(RWS::AssetTracker::CAssetList*& assets);  // false: nothing was read. The list may be null
    bool UpdateAsyncPreactivate();                                 // false while it reads

protected:
    RWS::AssetTracker::CAssetList* mpPlovaAssets = nullptr;  // for what a derived screen streams
    bool mAssetsAreLoaded = false;                           // the window
    bool mbActive = false;
    bool mbDeactivating = false;  // it can't be activated now
    EScreen mPopScreenID;

private:
    static void AsyncReadCB(RWS::FileSystem::Async::eStatus status, RWS::FileSystem::Async::sAsyncFileHandle* file,
                            void* buffer, uint32_t size, void* screen);
    void CloseAsyncStream();

    const char *mWindowName, *mXamlName, *mInitialFocus;
    EScreen mScreenID;
    bool mbWantsBackground;
    bool mWaitingForXamlDestroy = false;
    int mLock = 0;

    RWS::FileSystem::Async::sAsyncFileHandle* mpAsyncStreamHandle = nullptr;  // while it reads
    std::string mpAsyncStreamFileName;
    std::vector<uint8_t> mAsyncStreamData;
    uint32_t mAsyncStreamFileSize = 0;
    bool mbAsyncFinished = false;  // and the screen is yet to be shown
    bool mbHandingOver = false;    // within AsyncPreActivate
};
