/*
 * Carries one menu window through its life: load, activate, update, deactivate, unload. While
 * active, a screen is linked to the tick and button messages, and HandleEvents passes them on to
 * the virtual methods of the derived screen. Most other calls hand the window's name to Plova's
 * UIManager. A screen may also read a file ahead; until that read has ended its updates are held
 * back, and then UpdateAsyncPreactivate builds the window, shows it and starts its enter
 * storyboard.
 */
#include "game/UI/WiiUIScreen.h"

#include <utility>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/MenuUtils.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIEvent.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UIGlobalStrings.h"
#include "game/UI/UIScreenManager.h"
#include "platform/rw/core/RwStream.h"

WiiUIScreen::WiiUIScreen(const char* windowName, const char* xamlName, EScreen screenId, EScreen popScreenId,
                         bool wantsBackground, const char* initialFocus)
    : mPopScreenID(popScreenId),
      mWindowName(windowName),
      mXamlName(xamlName),
      mInitialFocus(initialFocus ? initialFocus : ""),
      mScreenID(screenId),
      mbWantsBackground(wantsBackground) {}

WiiUIScreen::~WiiUIScreen() {
    WiiUIScreen::UnloadXamlWindow();
    // The manager may already be gone when its screens are destroyed. Otherwise it must be told,
    // since it keeps pointers to the active screens.
    if (UIScreenManager* screens = UIScreenManager::GetInstance()) screens->ScreenSetActive(this, false);
}

void WiiUIScreen::HandleEvents(RWS::CMsg& msg) {
    if (!mbActive) return;
    // Clicks and releases arrive alike, with the button's text as data; a derived screen can't
    // tell them apart from the text.
    if (msg == Plova::MsgButtonOnClick || msg == Plova::MsgButtonOnRelease) {
        if (msg.pData) ProcessButtonMessage(static_cast<const char*>(msg.pData));
    } else if ((msg == RWS::iMsgRunningTick || msg == RWS::iMsgPausedTick) && UpdateAsyncPreactivate() && msg.pData) {
        Update(static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick);
    }
}

bool WiiUIScreen::SetActive(bool active, int padId) {
    // Activation is refused while the screen is deactivating, but deactivation still goes through.
    // A repeated request ends here, so the messages are linked once and OnActivate and
    // OnDeactivate come in pairs.
    if (active == mbActive || (active && mbDeactivating)) return false;
    if (UIScreenManager* screens = UIScreenManager::GetInstance()) screens->ScreenSetActive(this, active);
    mbActive = active;
    if (active) Plova::UIManager::GetInstance()->SetNavigationEnabled(true);
    for (const auto* id :
         {&RWS::iMsgRunningTick, &RWS::iMsgPausedTick, &Plova::MsgButtonOnClick, &Plova::MsgButtonOnRelease}) {
        active ? LinkMsg(*id) : UnLinkMsg(*id);
    }
    active ? OnActivate(padId) : OnDeactivate(padId);
    return true;
}

void WiiUIScreen::LoadXamlWindow() {
    // The flag is set whatever LoadWindow answers, so a second call does nothing until
    // UnloadXamlWindow has cleared it.
    if (std::exchange(mAssetsAreLoaded, true)) return;
    Plova::UIManager::GetInstance()->LoadWindow(mXamlName, mWindowName);
    SetVisible(false);
    SetEnabled(false);
}

void WiiUIScreen::UnloadXamlWindow() {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    windows.StopAllSounds();
    if (std::exchange(mAssetsAreLoaded, false)) windows.RemoveWindow(mWindowName);
    // Within AsyncPreActivate the base's PreActivate comes through here to drop the old window.
    // The data just read must survive that, or LoadAssetsAsync would find nothing to take.
    if (mbHandingOver) return;
    CloseAsyncStream();
    // Assigning a new vector gives the memory back, where clear() would keep the capacity.
    mAsyncStreamData = std::vector<uint8_t>();
    mbAsyncFinished = false;
}

void WiiUIScreen::PreActivate() {
    UnloadXamlWindow();
    LoadXamlWindow();
    // Navigation stays off while the enter storyboard plays; SetActive turns it on again.
    Plova::UIManager::GetInstance()->SetNavigationEnabled(false);
}

void WiiUIScreen::OnPop() { UI::PlayMenuSound(UIGlobalStrings::sUIMenuBack); }

void WiiUIScreen::OnActivate(int padId) {
    // The mask has one bit per pad: pad 0 gives 1, pad 1 gives 2.
    Plova::UIManager::GetInstance()->SetNavigationPadMask(mWindowName, 1u << padId);
}

bool WiiUIScreen::SetVisible(bool visible) {
    return Plova::UIManager::GetInstance()->SetWindowVisible(mWindowName, visible);
}

bool WiiUIScreen::SetEnabled(bool enabled) {
    return Plova::UIManager::GetInstance()->SetWindowEnabled(mWindowName, enabled);
}

bool WiiUIScreen::SetElementVisible(const char* element, bool visible) {
    return Plova::UIManager::GetInstance()->SetElementVisible(mWindowName, element, visible);
}

bool WiiUIScreen::StartAnimation(const char* storyboard, Plova::EAnimPlayMode mode, bool loop, float speed,
                                 Plova::AnimCallback callback, void* callbackData, float posOffset) {
    return Plova::UIManager::GetInstance()->StartAnimation(mWindowName, storyboard, mode, loop, speed, callback,
                                                           callbackData, posOffset);
}

bool WiiUIScreen::StartAnimation(const char* storyboard, const Plova::AnimPlayback& playback) {
    return Plova::UIManager::GetInstance()->StartAnimation(mWindowName, storyboard, playback);
}

bool WiiUIScreen::StopAnimation(const char* storyboard) {
    return Plova::UIManager::GetInstance()->StopAnimation(mWindowName, storyboard);
}

void WiiUIScreen::SetAllowButtonFocus(const char* element, bool allow) {
    Plova::UIElement* found = Plova::UIManager::GetInstance()->FindElement(mWindowName, element);
    Plova::Button* button = found ? found->GetAsButton() : nullptr;
    if (!button) return;
    // The focus is taken away before it is forbidden, so that the button isn't left holding it.
    if (!allow) button->LoseFocus();
    button->AllowFocus(allow);
}

void WiiUIScreen::SetQuestion(const char* element) {
    Plova::UIManager::GetInstance()->SetQuestion(mWindowName, element);
}

void WiiUIScreen::AllowNavigation(bool allow) {
    const int pad = UIScreenManager::GetInstance()->GetActivatingPad();
    // Closing the mask only keeps the pad from moving the focus; the focus that is already there
    // has to be taken away separately. Allowing navigation again doesn't bring it back: call
    // GiveFocus for that.
    if (!allow) GiveFocus(nullptr);
    Plova::UIManager::GetInstance()->SetNavigationPadMask(mWindowName, allow ? 1u << pad : 0);
}

void WiiUIScreen::GiveFocus(const char* element) {
    const auto pad = static_cast<uint32_t>(UIScreenManager::GetInstance()->GetActivatingPad());
    Plova::UIManager::GetInstance()->SetFocus(mWindowName, element, pad);
}

void WiiUIScreen::SetText(const char* element, const char16_t* text) {
    Plova::UIManager::GetInstance()->SetTextBlockString(mWindowName, element, text);
}

void WiiUIScreen::EnablePad2(bool enable) {
    InputDevices::sPadEnable request{enable, 1};
    RWS::SendMsg(InputDevices::MsgPadEnableStr, &request);
}

void WiiUIScreen::AsyncLoadStream(const char* fileName) {
    namespace Async = RWS::FileSystem::Async;
    // One read at a time: the buffer and the file name belong to the read under way and mustn't
    // change beneath it.
    if (mpAsyncStreamHandle) return;
    RWS_ASSERT(mAsyncStreamData.empty(), "Unconsumed data from previous pre-load!");
    mAsyncStreamData.clear();
    mpAsyncStreamFileName = fileName;
    mpAsyncStreamHandle = Async::Open(fileName, &mAsyncStreamFileSize);
    RWS_ASSERT(mpAsyncStreamHandle, "Can't open " << fileName << " invalid file path");
    // A read that can't begin is over: the screen comes without what it would have brought.
    mbAsyncFinished = !mpAsyncStreamHandle || !mAsyncStreamFileSize || mAsyncStreamFileSize > RwsRvlGetFreeSpace(1);
    if (mbAsyncFinished) return CloseAsyncStream();
    constexpr uint32_t kUnit = Async::DataAlignment;
    // The buffer is rounded up to whole units, while the read and the later parse use the true
    // size. If the unit were 32, a file of 100 bytes would get (100 + 31) / 32 * 32 = 128 bytes.
    // The vector mustn't be resized until the read has ended, as the reader writes straight into
    // it.
    mAsyncStreamData.resize((mAsyncStreamFileSize + kUnit - 1) / kUnit * kUnit);
    Async::Read(mpAsyncStreamHandle, mAsyncStreamData.data(), mAsyncStreamFileSize, AsyncReadCB, this, false);
}

void WiiUIScreen::AsyncReadCB(RWS::FileSystem::Async::eStatus, RWS::FileSystem::Async::sAsyncFileHandle*, void*,
                              uint32_t, void* screen) {
    static_cast<WiiUIScreen*>(screen)->CloseAsyncStream();
    static_cast<WiiUIScreen*>(screen)->mbAsyncFinished = true;
}

void WiiUIScreen::CloseAsyncStream() {
    // The handle doubles as the sign that a read is under way, so it is cleared as it is closed. A
    // second call does nothing.
    if (mpAsyncStreamHandle) RWS::FileSystem::Async::Close(std::exchange(mpAsyncStreamHandle, nullptr));
}

bool WiiUIScreen::LoadAssetsAsync(RWS::AssetTracker::CAssetList*& assets) {
    if (mAsyncStreamData.empty() || mpAsyncStreamHandle) return false;
    // The stream reads from the buffer in place. The buffer is kept afterwards and is freed by the
    // next UnloadXamlWindow outside of the hand-over.
    const RwMemory memory{mAsyncStreamData.data(), mAsyncStreamFileSize};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    assets = RWS::FileSystem::StreamFile(mpAsyncStreamFileName.c_str(), stream, false);
    RwStreamClose(stream);
    return true;
}

bool WiiUIScreen::UpdateAsyncPreactivate() {
    if (mpAsyncStreamHandle) return false;
    // True also for a screen that never read anything. Clearing the flag here makes the hand-over
    // happen once for each read.
    if (!std::exchange(mbAsyncFinished, false)) return true;
    mbHandingOver = true;
    AsyncPreActivate();
    mbHandingOver = false;
    // LoadXamlWindow leaves the window hidden and disabled, so it is shown here, once its assets
    // have been taken.
    SetVisible(true);
    SetEnabled(true);
    StartAnimation(GetEnterAnim());
    return true;
}
