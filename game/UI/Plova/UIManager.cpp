/*
 * Owns the loaded windows and drives them by messages: a tick updates the pointers and then the
 * enabled windows, and a render message lays out and draws the visible ones. A window's content
 * can be attached to an element of another window, which then draws it in its place. Windows may
 * be loaded or removed while the list is being walked. Removal therefore just parts a window from
 * the others and sets it aside, and DeleteRemovedWindows destroys it at the next update or picture
 * outside a walk.
 */
#include "game/UI/Plova/UIManager.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "game/Objects/CrystalConsole/CrystalConsole.h"
#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/Plova/Animation/Storyboard.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Plova/XAML/ObjectBuilder.h"
#include "game/UI/Plova/XAML/ObjectList.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"
#include "game/UI/Screens/Films/CSubtitleManager.h"
#include "game/UI/UIScreenManager.h"
#include "game/UI/UITester/UITester.h"

namespace Plova {

// One loaded window with the objects built from its file. The parent's names outlive an
// attachment, so that content which was detached, or whose parent was not loaded yet, can be
// attached later.
struct WinData {
    WinData(const char* file, const char* windowName)
        : name(windowName), nameHash(HashName(windowName)), objects(file) {}

    std::string name;
    uint32_t nameHash;
    // Grows from window to window and is not reused. The list stays sorted by it, which
    // ForEachWindow needs for its search.
    uint32_t loadNumber = 0;
    ObjectList objects;
    Window* pWindow = nullptr;
    bool visible = true;
    bool hasParent = false;
    std::string parentWinName, parentObjName;
    UIElement* pParentObj = nullptr;  // while it is attached
};

namespace {

constexpr uint16_t kDrawPriority = 4;  // over the scene, under pointers and notices

constexpr RWS::NamedMsg kButtonMessages[] = {
    {MsgButtonOnClick, "MsgButtonOnClick", "const RwChar*"},
    {MsgButtonOnRelease, "MsgButtonOnRelease", "const RwChar*"},
    {MsgButtonOnBack, "MsgButtonOnBack", "const RwChar*"},
    {MsgButtonOnNav, "MsgButtonOnNav", "const RwChar*"},
};

// Out of its parent. A window's content goes home; any other element is shown nowhere.
void TakeOut(UIObject& object) {
    if (object.Parent) object.Parent->DelChild(object);
    // An object's window is the one it was loaded with, wherever it hangs at the moment;
    // ReleaseGuests relies on that too.
    Window& home = object.GetWindow();
    object.SetParent(&object == home.GetChild() ? &home : nullptr);
}

bool MoveInto(UIElement& element, UIElement& parent) {
    // A window itself cannot be moved, and an element cannot go into its own descendant, which
    // would close the tree into a ring.
    if (&element == &element.GetWindow() || parent.LiesWithin(element)) return false;
    TakeOut(element);
    if (parent.AddChild(element)) element.SetParent(&parent);
    return true;
}

}  // namespace

UIManager* UIManager::CreateInstance() {
    RWS_ASSERT(!s_instance, "UIManager::Create - Instance already valid");
    // The constructor sets s_instance and the destructor clears it, so neither is done here or in
    // DestroyInstance.
    return s_instance ? s_instance : new UIManager;
}

void UIManager::DestroyInstance() {
    RWS_ASSERT(s_instance, "UIManager::Destroy - Instance not valid");
    delete s_instance;
}

UIManager::UIManager()
    : m_screenWidth(static_cast<float>(gREVCurrentEFBWidth)), m_screenHeight(static_cast<float>(gREVCurrentEFBHeight)) {
    s_instance = this;
    RWS::RegisterMsgs(kButtonMessages);
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
    LinkMsg(RWS::iMsgRenderPrepared, nullptr, kDrawPriority);
    UI::CSubtitleManager::Init();
}

UIManager::~UIManager() {
    // This must come while s_instance is still set and the window list is alive, because the
    // screens remove their windows through this manager.
    ReleaseAssets();  // they remove their windows as they go
    RWS::UnRegisterMsgs(kButtonMessages);
    UI::CSubtitleManager::Release();
    Font::SetPixelShape(1);
    s_instance = nullptr;
}

void UIManager::LoadAssets() {
    // The flag is set before the work starts, so a call from within the loading returns at once.
    // After ReleaseAssets the assets can be loaded anew.
    if (std::exchange(mbLoadedAssets, true)) return;
    CrystalConsole::Allocate();
    if constexpr (kDeveloper) UITester::Allocate();
    mpUIScreenManager = OwnedPtr(new UIScreenManager);
    mpUIScreenManager->LoadUIAssets();
    if constexpr (kDeveloper) UITester::Instance()->Initialise();
}

void UIManager::ReleaseAssets() {
    if constexpr (kDeveloper) UITester::Release();
    mpUIScreenManager.reset();
    mbLoadedAssets = false;
}

// Visits those that are there at its start and still there at their turn.
template <class Visit>
void UIManager::ForEachWindow(Visit visit) {
    const auto loadNumber = [](const OwnedPtr<WinData>& entry) { return entry->loadNumber; };
    ++m_walks;
    for (uint32_t visited = 0, last = m_loadCount;;) {
        const auto next = std::ranges::upper_bound(m_windows, visited, {}, loadNumber);
        if (next == m_windows.end() || (*next)->loadNumber > last) break;
        visited = (*next)->loadNumber;
        visit(**next);
    }
    --m_walks;
}

bool UIManager::LoadWindow(const char* file, const char* name, const char* parentWindow, const char* parentElement) {
    if (!file || !name) return false;
    uint32_t size = 0;
    const std::unique_ptr<char[]> contents(RWS::FileSystem::LoadFile(file, &size));
    if (!contents) {
        RWS_WARNING("The window \"" << file << "\" is missing");
        return false;
    }
    return LoadWindow({contents.get(), size}, file, name, parentWindow, parentElement);
}

// Whatever can fail comes before the entry joins the list, so a failed load leaves nothing behind.
// A name already in use is not refused; lookups then find the window that was loaded first.
bool UIManager::LoadWindow(std::span<const char> contents, const char* file, const char* name, const char* parentWindow,
                           const char* parentElement) {
    if (!file || !name) return false;
    const OwnedPtr<FbXML::RootElement> document = FbXML::RootElement::Create(contents.data(), contents.size(), file);
    if (!document) return false;
    OwnedPtr entry(new WinData(file, name));
    entry->pWindow = SerialiseWindowData(*document, entry->objects);
    if (!entry->pWindow) return false;
    // What gets attached is the window's content, so a window without any stays on its own.
    if (parentWindow && parentElement && entry->pWindow->GetChild()) {
        entry->hasParent = true;
        entry->parentWinName = parentWindow;
        entry->parentObjName = parentElement;
        // If the parent is not loaded yet this does nothing, and the next SetWindowVisible with
        // true tries again.
        AttachWinData(*entry);
    }
    entry->loadNumber = ++m_loadCount;
    m_windows.push_back(std::move(entry));
    return true;
}

bool UIManager::RemoveWindow(const char* name) {
    const int index = FindWindow(name);
    if (index < 0) return false;
    WinData& entry = *m_windows[index];
    // The window may be in the middle of a visit, so it is kept until DeleteRemovedWindows. The
    // reference stays good because moving the pointer does not move the entry. From here on the
    // name is free for another load.
    m_removed.push_back(std::move(m_windows[index]));
    m_windows.erase(m_windows.begin() + index);

    Window& window = *entry.pWindow;
    DetachWinData(entry);
    ReleaseGuests(entry);
    window.SetEnabled(false);
    for (Storyboard* storyboard : window.GetResources().GetStoryboards()) storyboard->Abandon();
    // A grabbed element would otherwise be left pointing into a window that is about to be
    // destroyed.
    if (m_GrabbedElement && &m_GrabbedElement->GetWindow() == &window) m_GrabbedElement = nullptr;
    return true;
}

// Parts the window's elements from those of all others, whichever lies in which.
void UIManager::ReleaseGuests(const WinData& entry) {
    const auto belongs = [&](const UIObject* object) { return object && &object->GetWindow() == entry.pWindow; };
    // First the window's own elements that lie in other windows, then those of other windows that
    // lie in this one.
    for (const OwnedPtr<UIObject>& object : entry.objects.GetObjects()) {
        if (object->Parent && !belongs(object->Parent)) TakeOut(*object);
    }
    for (const OwnedPtr<WinData>& other : m_windows) {
        // This has to precede the loop below: it clears pParentObj as well, where TakeOut alone
        // would leave it pointing into the removed window. The other window, if visible, is drawn
        // by itself from then on.
        if (belongs(other->pParentObj)) DetachWinData(*other);
        for (const OwnedPtr<UIObject>& object : other->objects.GetObjects()) {
            if (belongs(object->Parent)) TakeOut(*object);
        }
    }
}

void UIManager::DeleteRemovedWindows() {
    if (m_walks > 0) return;
    // Forget asks the listed buttons for their window, so it must run before they are destroyed.
    for (const OwnedPtr<WinData>& entry : m_removed) m_pointers.Forget(*entry->pWindow);
    m_removed.clear();
}

int UIManager::FindWindow(const char* name) const {
    if (!name) return -1;
    const uint32_t hash = HashName(name);
    for (size_t i = 0; i < m_windows.size(); ++i) {
        // The hash is a quick filter; comparing the names settles collisions. The index holds
        // until the list changes.
        if (m_windows[i]->nameHash == hash && m_windows[i]->name == name) return static_cast<int>(i);
    }
    return -1;
}

WinData* UIManager::FindWinData(const char* name) const {
    const int index = FindWindow(name);
    return index < 0 ? nullptr : m_windows[index].get();
}

Window* UIManager::GetWindow(const char* name) const {
    const WinData* entry = FindWinData(name);
    return entry ? entry->pWindow : nullptr;
}

void UIManager::AttachWinData(WinData& entry) {
    // Safe to repeat: content that is attached already stays where it is.
    if (!entry.hasParent || entry.pParentObj) return;
    UIElement* parent = FindElement(entry.parentWinName.c_str(), entry.parentObjName.c_str());
    if (parent && MoveInto(*entry.pWindow->GetChild(), *parent)) entry.pParentObj = parent;
}

void UIManager::DetachWinData(WinData& entry) {
    // The exchange makes a second call harmless. hasParent and the names are left alone for the
    // next AttachWinData.
    if (std::exchange(entry.pParentObj, nullptr)) TakeOut(*entry.pWindow->GetChild());
}

bool UIManager::ReAttachElement(const char*, UIElement* element, UIElement* newParent) {
    return element && newParent && MoveInto(*element, *newParent);
}

void UIManager::PerformLinking() {
    ForEachWindow([](const WinData& entry) {
        for (const OwnedPtr<UIObject>& object : entry.objects.GetObjects()) object->PerformLinking();
    });
}

void UIManager::EnumerateWindows(void (*callback)(const char* window)) {
    ForEachWindow([&](const WinData& entry) { callback(entry.name.c_str()); });
}

void UIManager::EnumerateAnimations(EnumAnimCallback callback) {
    ForEachWindow([&](const WinData& entry) { entry.pWindow->EnumerateAnimations(entry.name.c_str(), callback); });
}

bool UIManager::SetWindowVisible(const char* window, bool visible) {
    WinData* entry = FindWinData(window);
    if (!entry) return false;
    entry->visible = visible;
    // Attached content is drawn by its parent, so hiding it means taking it out of there. Showing
    // it puts it back if the parent can be found.
    visible ? AttachWinData(*entry) : DetachWinData(*entry);
    return true;
}

bool UIManager::SetWindowEnabled(const char* name, bool enabled) {
    Window* window = GetWindow(name);
    if (window) window->SetEnabled(enabled);
    return window != nullptr;
}

bool UIManager::IsWindowVisible(const char* window) const {
    const WinData* entry = FindWinData(window);
    return entry && entry->visible;
}

bool UIManager::IsWindowEnabled(const char* name) const {
    const Window* window = GetWindow(name);
    return window && window->IsEnabled();
}

bool UIManager::GetVisibleEqualsEnabled(const char* window) const {
    // For an unknown name both are false, so the answer is true.
    return IsWindowVisible(window) == IsWindowEnabled(window);
}

void UIManager::SetNavigationEnabled(bool enabled) {
    // This reaches the windows loaded now; one that is loaded later is not affected.
    for (const OwnedPtr<WinData>& entry : m_windows) entry->pWindow->GetNavigator().SetNavigationEnabled(enabled);
}

void UIManager::SetUIAudioLoop(const char* sound) {
    // The old loop is stopped first, as its pointer is about to be overwritten and could not be
    // stopped afterwards.
    StopUIAudioLoop();
    mUIAudioLoop = PlaySound(sound, nullptr, Audio::Channel::Free, false, true);
    RWS_ASSERT(mUIAudioLoop, "Failed to play looping audio");
}

void UIManager::StopUIAudioLoop() {
    if (mUIAudioLoop) mUIAudioLoop->Stop(false);
    mUIAudioLoop = nullptr;
}

void UIManager::StopAllSounds() {
    StopUIAudioLoop();
    CAudioRelay::StopAllSounds();
}

void UIManager::SetScreenDimensions(float width, float height) {
    m_screenWidth = width;
    m_screenHeight = height;
}

void UIManager::FitToPicture(bool wide) {
    constexpr float kWideWidth = 938, kNarrowWidth = 704, kHeight = 528;
    SetScreenDimensions(wide ? kWideWidth : kNarrowWidth, kHeight);
    // The virtual screen keeps its height of 528 and changes its width. On a frame buffer of 640
    // by 528 the wide one gives a scale of about 0.68 by 1, and the font is told the ratio of the
    // two.
    const RwV2d scale{static_cast<float>(gREVCurrentEFBWidth) / m_screenWidth,
                      static_cast<float>(gREVCurrentEFBHeight) / m_screenHeight};
    Render::SetScale(scale);
    Render::SetOffset({0, 0});
    Font::SetPixelShape(scale.x / scale.y);
}

void UIManager::SetCursorData(float x, float y, uint32_t remote) {
    RWS_ASSERT(remote < kNumRemotes, "ONLY TWO WII REMOTES");
    if (remote < kNumRemotes) m_pointers.SetPosition(remote, {x, y});
}

RwV2d UIManager::GetCursorPosition(uint32_t remote) const {
    RWS_ASSERT(remote < kNumRemotes, "ONLY TWO REMOTES");
    // A remote out of range is answered with the position of the first one, where SetCursorData
    // ignores it.
    return m_pointers.GetPosition(remote < kNumRemotes ? remote : 0);
}

void UIManager::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgRenderPrepared) {
        // Drawing goes on while the game is frozen or a pad is missing; it is just the ticks that
        // stop reaching the windows.
        Render();
    } else if (Pause::gPauseManager.IsFlagSet(Pause::ePC_PadDisconnect) || HUD::UI_Manager::IsFrozen()) {
        // The press that ends this is not meant for a window.
        for (const OwnedPtr<WinData>& entry : m_windows) entry->pWindow->GetNavigator().StopListening();
    } else if (msg.pData) {
        Update(static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick);
    }
}

void UIManager::Update(float seconds) {
    DeleteRemovedWindows();
    // The pointers come before the windows, so that these see the presses and positions of this
    // tick. The buttons they are tested against are still those of the last picture.
    m_pointers.Update(seconds);
    ForEachWindow([seconds](const WinData& entry) {
        if (entry.pWindow->IsEnabled()) entry.pWindow->Update(seconds);
    });
}

void UIManager::Render() {
    // Removed windows must be gone from the pointers' list before BeginPicture, which writes to
    // the buttons in it.
    DeleteRemovedWindows();
    m_pointers.BeginPicture();
    bool drawing = false;
    ForEachWindow([&](const WinData& entry) {
        // Attached content is skipped because it is drawn within its parent. The rest goes in load
        // order, so a later window covers an earlier one.
        if (!entry.visible || entry.pParentObj) return;
        // The states are set at the first window that is really drawn; a picture without windows
        // leaves them untouched, and then nothing is reset at the end.
        if (!std::exchange(drawing, true)) Render::SetStates();
        entry.pWindow->StartLayout(0, 0, m_screenWidth, m_screenHeight);
        entry.pWindow->Draw(1, {}, entry.pWindow);
    });
    if (drawing) RWS::MainLoop::Render::DefaultState();
}

}  // namespace Plova
