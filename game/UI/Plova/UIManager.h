// The windows of the interface, and its sounds: the one door through which the game uses the library.
//
// Windows are loaded from XAML files and lie over each other in the order of loading. Windows, elements and storyboards
// are addressed by name. A name that is null or doesn't exist is no mistake: the call does nothing and answers false, 0
// or null. Buttons never call the game; they send the messages of UIEvent.h.
//
// Whoever is called from here (a button's message, a storyboard's callback, a custom renderer) may load and remove any
// window. A removed window falls silent at once, and none of its callbacks comes any more. Main thread only.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/Audio/CAudioRelay.h"
#include "game/UI/Plova/Animation/AnimPlayback.h"
#include "game/UI/Plova/Brush.h"
#include "game/UI/Plova/DataStore.h"
#include "game/UI/Plova/Pointers.h"
#include "game/UI/Plova/UIEvent.h"
#include "platform/rw/core/OwnedPtr.h"

class UIScreenManager;
struct RwTexture;

namespace Plova {

class UIElement;
class Window;
struct WinData;

class UIManager : public RWS::CEventHandler, public Audio::CAudioRelay {
public:
    static UIManager* CreateInstance();
    static void DestroyInstance();
    static UIManager* GetInstance() { return s_instance; }  // null before and after
    void LoadAssets();                                      // makes the front end, once
    void ReleaseAssets();

    // With the two parent names its content becomes a child of that grid in that window.
    bool LoadWindow(const char* file, const char* name, const char* parentWindow = nullptr,
                    const char* parentElement = nullptr);
    // The same from a file's contents.
    bool LoadWindow(std::span<const char> contents, const char* file, const char* name,
                    const char* parentWindow = nullptr, const char* parentElement = nullptr);
    bool RemoveWindow(const char* name);
    int FindWindow(const char* name) const;  // -1 when there is none; of two with one name the earlier
    Window* GetWindow(const char* name) const;
    void PerformLinking();
    void EnumerateWindows(void (*callback)(const char* window));

    // Visible windows are drawn; enabled ones hear the remotes and play their storyboards. A new one is both.
    bool SetWindowVisible(const char* window, bool visible);
    bool SetWindowEnabled(const char* window, bool enabled);
    bool IsWindowVisible(const char* window) const;
    bool IsWindowEnabled(const char* window) const;
    bool GetVisibleEqualsEnabled(const char* window) const;  // true, too, without the window

    // Elements. Places and sizes are units of the virtual screen.
    UIElement* FindElement(const char* window, const char* element) const;
    UIElement* GetElement(const char* window, const char* element) const { return FindElement(window, element); }
    bool SetElementVisible(const char* window, const char* element, bool visible);
    bool IsElementVisible(const char* window, const char* element) const;
    bool SetZIndex(const char* window, const char* element, int z);
    bool SetMargin(const char* window, const char* element, float x, float y);          // ends what dragging added
    bool GetMargin(const char* window, const char* element, float& x, float& y) const;  // with what dragging added
    bool SetWidthHeight(const char* window, const char* element, float width, float height);
    bool GetWidthHeight(const char* window, const char* element, float& width, float& height) const;  // -1: not given
    bool ReAttachElement(const char* window, UIElement* element, UIElement* newParent);

    // Text blocks. The first four are true whenever the window exists.
    bool SetTextBlockString(const char* window, const char* element, const char16_t* text);  // null: that of the file
    bool SetTextBlockScrollSpeed(const char* window, const char* element, float speed);
    bool SetTextBlockScrollOffset(const char* window, const char* element, float x, float y);
    bool CalcTextBlockScrollOffset(const char* window, const char* element);
    bool IncrementTextBlockScrollOffset(const char* window, const char* element, float dx, float dy);  // false: the end

    // Images keep their textures alive.
    bool SetTexture(const char* window, const char* element, RwTexture* texture);
    bool SetFocusTexture(const char* window, const char* element, RwTexture* texture);
    bool SetAnimSequenceFrame(const char* window, const char* element, int frame);
    // Folders, the extension and letter case don't count. Textures are always whole: the corners aren't written.
    static RwTexture* FindImageTexture(const char* name, RwV2d* minUV = nullptr, RwV2d* maxUV = nullptr);

    // The focus; UINavigator.h has its rules.
    bool SetFocus(const char* window, const char* element, uint32_t remote = 0);  // what is no button takes it away
    bool SetQuestion(const char* window, const char* element);  // only its buttons can be used; null: all again
    void SetWiimoteFocusDeselection(const char* window, int mode);
    void SetNavigationEnabled(bool enabled);                       // in all windows that are there now
    bool SetNavigationPadMask(const char* window, uint32_t mask);  // bit n: remote n; at first only remote 0
    uint32_t GetLastPadPressed(const char* window) const;
    bool IsMouseOver(const char* window, const char* element) const;  // a focused button counts as pointed at
    bool MouseOverAnyButton() const { return m_pointers.IsOverAnyButton(); }
    UIElement* GetElementInFocus() const { return nullptr; }  // for data binding, and nothing is bound

    // One button at a time can be dragged, by the pointer of remote 0.
    bool SetButtonGrabbable(const char* window, const char* element, bool grabbable);
    bool SetButtonStickMovable(const char* window, const char* element, bool movable);
    bool SetForgroundIfGrabbed(const char* window, const char* element, bool foreground);
    bool IsButtonGrabbed(const char* window, const char* element) const;
    bool SetButtonGrabbed(UIElement* element);  // null lets go; false while one is held
    bool AllowFocusChange(const UIElement* element) const;

    // Storyboards. The callback comes once: at the end, or with `stopped` when it is stopped or started anew.
    bool StartAnimation(const char* window, const char* storyboard, EAnimPlayMode mode = EAnimPlay_Forwards,
                        bool loop = false, float speed = 1, AnimCallback callback = nullptr, void* user = nullptr,
                        float offset = 0);
    bool StartAnimation(const char* window, const char* storyboard, const AnimPlayback& playback);
    bool ModifyAnimation(const char* window, const char* storyboard, EAnimPlayMode mode, bool loop, float speed,
                         bool rewind);
    bool PauseAnimation(const char* window, const char* storyboard, float position);  // 0 to 1; -1: where it is
    bool StopAnimation(const char* window, const char* storyboard);
    bool StopAnimations(const char* window);  // true when one was playing
    uint32_t GetNumberOfAnimationsPlaying(const char* window, const char* storyboard) const;  // its tracks
    float GetMaxAnimTime(const char* window, const char* storyboard) const;                   // seconds
    void EnumerateAnimations(EnumAnimCallback callback);
    void EnumerateWindowAnimations(const char* window, EnumAnimCallback callback);

    void SetUIAudioLoop(const char* sound);
    void StopUIAudioLoop();
    void StopAllSounds() override;

    void SetScreenDimensions(float width, float height);
    RwV2d GetScreenDimensions() const { return {m_screenWidth, m_screenHeight}; }
    // Makes the virtual screen 938 or 704 by 528 square units, and lets it fill the frame buffer.
    void FitToPicture(bool wide);
    void SetCursorData(float x, float y, uint32_t remote);  // pixels of the frame buffer
    RwV2d GetCursorPosition(uint32_t remote) const;
    Pointers& GetPointers() { return m_pointers; }
    BrushPool* GetBrushPool() { return &m_brushPool; }
    DataStore* GetDataStore() { return &m_dataStore; }

    void HandleEvents(RWS::CMsg& msg) override;
    void Update(float seconds);
    void Render();  // within a camera update

private:
    UIManager();
    ~UIManager() override;

    WinData* FindWinData(const char* name) const;
    void AttachWinData(WinData& entry);
    void DetachWinData(WinData& entry);
    template <class Visit>
    void ForEachWindow(Visit visit);
    void ReleaseGuests(const WinData& entry);
    void DeleteRemovedWindows();

    static inline UIManager* s_instance = nullptr;

    BrushPool m_brushPool;
    DataStore m_dataStore;
    std::vector<OwnedPtr<WinData>> m_windows;
    std::vector<OwnedPtr<WinData>> m_removed;  // somebody may still be inside them
    uint32_t m_loadCount = 0;
    int m_walks = 0;  // through the windows, that are under way
    float m_screenWidth, m_screenHeight;
    Pointers m_pointers;
    bool mbLoadedAssets = false;
    OwnedPtr<UIScreenManager> mpUIScreenManager;
    UIElement* m_GrabbedElement = nullptr;
    RWS::WeakPtr<Audio::EventSource> mUIAudioLoop;
};

}  // namespace Plova
