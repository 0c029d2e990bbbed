/*
 * Fills the debug menu with entries that show windows, play storyboards, change the screen mapping
 * and draw the pointer's position. Open creates one HudItems that owns the entries' handlers, then
 * adds the entries; the enumeration callbacks store into the same object through s_hudItems, so it
 * must exist first. Close destroys it.
 */
#include "game/UI/XamlHud/Debug/HudDebugMenu.h"

#include <cstdio>
#include <list>
#include <memory>
#include <string>

#include "game/Controllers/PadMsgs.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Locale/cStringTableDebugItem.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Plova/Render.h"
#include "game/UI/UITester/UITester.h"
#include "game/UI/XamlHud/CUIHud.h"

namespace UIComponents {

namespace {

using RWS::DebugMenu::Add;
using RWS::DebugMenu::CCustomItem;
using RWS::DebugMenu::CEntry;

bool g_showUICursorPos = false;
// Working copies of the renderer's mapping. The menu items hold references to these numbers, so
// they live outside HudItems.
RwV2d s_scale, s_offset;
float s_aspect;

// Keeps no state of its own: the visibility is asked for each time, so an edit flips what is
// really on screen even if the game has changed it meanwhile.
class CWindowDbgHandler : public CCustomItem {
public:
    explicit CWindowDbgHandler(HudWindow window) : m_win(window) {}
    void TextFunc(char* text, int size) override { std::snprintf(text, size, IsVisible() ? "visible" : "invisible"); }
    void EditFunc(int) override { m_win.SetVisible(!IsVisible()); }

private:
    bool IsVisible() const { return Plova::UIManager::GetInstance()->IsWindowVisible(m_win.GetName()); }

    HudWindow m_win;
};

// One number of the mapping from the virtual screen to the picture.
class CMappingItem : public CCustomItem {
public:
    CMappingItem(const char* label, float& value, float step, CEntry* folder) : m_value(value), m_step(step) {
        // Hands the menu its own address, so an item must stay where it was built.
        Add(label, this, folder);
    }
    void TextFunc(char* text, int size) override { std::snprintf(text, size, "%f", m_value); }
    void EditFunc(int delta) override {
        // Three steps up at 0.01 add 0.03; a negative delta takes away.
        m_value += static_cast<float>(delta) * m_step;
        // The item doesn't know which number it holds, so the whole mapping is sent after any
        // edit.
        Plova::Render::SetScale(s_scale);
        Plova::Render::SetOffset(s_offset);
        Plova::Render::SetPixelAspectRatio(s_aspect);
    }

private:
    float& m_value;
    float m_step;
};

class CCursorDisplay : public RWS::CEventHandler {
public:
    CCursorDisplay() { LinkMsg(RWS::iMsgRenderPrepared); }

    // Only one message is linked, so its kind isn't checked.
    void HandleEvents(RWS::CMsg&) override {
        constexpr float kArm = 64, kScreenHeight = 528, kLetters = 12;
        constexpr RwV2d kPlace{420, 40};
        constexpr RwRGBA kColour = DebugLib::g_colWhite;
        if (!g_showUICursorPos) return;
        InputDevices::GetPointerPosition pointer{0};
        // The answer is written into pointer while the message is sent, so the position is read
        // afterwards.
        RWS::SendMsg(InputDevices::GetPointerPositionEvent, &pointer);
        const float x = pointer.pos.x, y = pointer.pos.y;
        // Half of what the picture lacks to 528 lines. At a height of 480 that is 24, and a
        // pointer at 100 is printed as 124; the cross is still drawn at 100.
        const float above = (kScreenHeight - static_cast<float>(gREVCurrentEFBHeight)) / 2;
        const char* text =
            DebugLib::BufferText("Plova Cursor Pos %d / %d", static_cast<int>(x), static_cast<int>(y + above));
        // Without the font only the text is left out.
        if (const Font::CFont* font = Font::FindFont("SmallFont")) font->Print(text, &kPlace, kLetters, &kColour);
        DebugLib::Line2d(x - kArm, y, x + kArm, y, DebugLib::g_colYellow);
        DebugLib::Line2d(x, y - kArm, x, y + kArm, DebugLib::g_colYellow);
    }
};

// Their entries go with them.
struct HudItems {
    // The menu is given the addresses of these items. A std::list doesn't move its elements as it
    // grows; a vector would.
    cStringTableDebugItem strings;
    std::list<CWindowDbgHandler> windows;
    std::list<CAnimDbgHandler> storyboards;
    std::list<CMappingItem> mapping;
    CCursorDisplay cursor;
};
std::unique_ptr<HudItems> s_hudItems;

CEntry* HudFolder() { return Add("HUD", Add("UI")); }

void EnumWinCallback(const char* window) {
    // HudWindow keeps the pointer to the name and makes no copy, so the name must outlive the
    // item.
    Add(window, &s_hudItems->windows.emplace_back(window), Add("Windows", HudFolder()));
}

void EnumAnimCallback(const char* window, const char* anim) {
    const std::string label = std::string(window) + " : " + anim;
    Add(label.c_str(), &s_hudItems->storyboards.emplace_back(window, anim),
        Add(window, Add("Animations", HudFolder())));
}

// The enumeration takes a plain function with no context argument, which is why its callback finds
// the items through s_hudItems.
void ListStoryboards(std::initializer_list<HudWindow> windows) {
    for (HudWindow window : windows) {
        Plova::UIManager::GetInstance()->EnumerateWindowAnimations(window.GetName(), EnumAnimCallback);
    }
}

}  // namespace

void HudDebugMenu::Open(std::span<const PlayerPanel> players) {
    constexpr float kFine = 0.01f;
    s_hudItems = std::make_unique<HudItems>();
    Add("Strings", &s_hudItems->strings, Add("UI"));
    Add("Force HUD on", forceHUDon, HudFolder());
    for (const PlayerPanel& player : players) {
        const PlayerPanel::Windows& windows = player.GetWindows();
        EnumWinCallback(windows.root.GetName());
        ListStoryboards({windows.root, windows.hud, windows.pickups});
    }
    ListStoryboards({KeeperPanel::kWindow, BossBar::kWindow});

    Add("Show Cursor Pos", g_showUICursorPos, Add("UI"));
    // Read before the items are made, so that the first edit changes one number and sends the
    // others back as they were.
    s_scale = Plova::Render::GetScale();
    s_offset = Plova::Render::GetOffset();
    s_aspect = Plova::Render::GetPixelAspectRatio();
    std::list<CMappingItem>& mapping = s_hudItems->mapping;
    mapping.emplace_back("ScaleX", s_scale.x, kFine, HudFolder());
    mapping.emplace_back("ScaleY", s_scale.y, kFine, HudFolder());
    mapping.emplace_back("OffsetX", s_offset.x, 1, HudFolder());
    mapping.emplace_back("OffsetY", s_offset.y, 1, HudFolder());
    mapping.emplace_back("Aspect", s_aspect, kFine, HudFolder());
}

// Does nothing if the menu was not opened.
void HudDebugMenu::Close() { s_hudItems.reset(); }

}  // namespace UIComponents
