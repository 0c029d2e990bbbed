/*
 * Writes the menu and the texts beside it. In each frame Render puts the warnings at the top of
 * the right column, lets the enabled overlays write below them, and draws the tree on the left if
 * the menu is active. Warnings, overlays and statistics share one running height, which Render
 * sets back first, so their order on the screen is the order of the calls.
 */
#include <algorithm>
#include <cstdarg>
#include <cstdio>

#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/CDebugMenuManager.h"

namespace RWS::DebugMenu {

namespace {

constexpr float kLeft = 40, kTop = 40, kIndent = 12, kTextSize = 12;
constexpr float kOverlayLeft = 340;
constexpr ptrdiff_t kLines = 30;
constexpr size_t kMostWarnings = 16;
constexpr RwRGBA kPlain{220, 220, 220, 255}, kSelected{255, 220, 60, 255}, kWarning{255, 120, 90, 255};

struct Overlay {
    void (*draw)();
    const bool* enabled;
    void (*clear)();
};

auto& overlays = *new std::vector<Overlay>;  // static items ask for it when the program ends
std::vector<std::string> warnings;
float overlayTop = 0;
float streamFill = 0;

void Write(const char* text, RwV2d position, const RwRGBA& colour) {
    const Font::CFont* font = Font::FindFont(nullptr);
    // Without a font nothing is written, yet the callers move on to the next line as usual.
    if (!font) return;
    const RwV2d shadow{position.x + 1, position.y + 1};
    constexpr RwRGBA kShadow{0, 0, 0, 255};
    font->Print(text, &shadow, kTextSize, &kShadow);
    font->Print(text, &position, kTextSize, &colour);
}

std::string Format(const char* format, va_list arguments) {
    // Longer texts are cut to 511 characters and the closing zero.
    char text[512];
    std::vsnprintf(text, sizeof text, format, arguments);
    return text;
}

}  // namespace

void CDebugMenuManager::DrawEntries() {
    CEntry* selected = GetSelected();
    const std::vector<CEntry*> visible = GetVisible();
    const ptrdiff_t count = static_cast<ptrdiff_t>(visible.size());
    const ptrdiff_t line = std::ranges::find(visible, selected) - visible.begin();
    const ptrdiff_t first = std::clamp<ptrdiff_t>(line - kLines / 2, 0, std::max<ptrdiff_t>(0, count - kLines));
    RwV2d position{kLeft + m_shift.x, kTop + m_shift.y};
    for (ptrdiff_t i = first; i < std::min(count, first + kLines); ++i, position.y += kTextSize) {
        const CEntry* entry = visible[static_cast<size_t>(i)];
        float indent = 0;
        // Counts the folders between the entry and the root. It relies on the root itself not
        // being among the visible entries, as it has no parent to ask.
        for (const CEntry* above = entry->GetParent(); above->GetParent(); above = above->GetParent())
            indent += kIndent;
        Write(entry->GetText().c_str(), {position.x + indent, position.y}, entry == selected ? kSelected : kPlain);
    }
    if (selected && selected->GetType() == CEntry::eCustom) {
        static_cast<CCustomItem*>(selected->GetData())->SelectedFunc();
    }
}

void CDebugMenuManager::Render(RwCamera* camera) {
    if (!camera) return;
    overlayTop = kTop;
    for (const std::string& warning : warnings) {
        Write(warning.c_str(), {kOverlayLeft, overlayTop}, kWarning);
        overlayTop += kTextSize;
    }
    // A draw function mustn't add or remove overlays, since that would change the vector under
    // this loop.
    for (const Overlay& overlay : overlays) {
        if (*overlay.enabled) overlay.draw();
    }
    if (g_showStatistics) OverlayText("Cutscene buffer: %.0f%%", static_cast<double>(streamFill * 100));
    if (m_active) DrawEntries();
}

void AddWarning(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const std::string text = Format(format, arguments);
    va_end(arguments);
    // Compared after formatting: one format with other numbers makes another warning. Once there
    // are 16, new ones are dropped.
    if (warnings.size() < kMostWarnings && std::ranges::find(warnings, text) == warnings.end())
        warnings.push_back(text);
}

void ClearWarnings() {
    warnings.clear();
    for (const Overlay& overlay : overlays) {
        if (overlay.clear) overlay.clear();
    }
}

// The draw function is the key. Adding it again replaces switch and clear function and moves it to
// the end. The switch's address is kept, so it must outlive the overlay.
void AddOverlay(void (*draw)(), const bool& enabled, void (*clear)()) {
    RemoveOverlay(draw);
    overlays.push_back({draw, &enabled, clear});
}

void RemoveOverlay(void (*draw)()) {
    std::erase_if(overlays, [=](const Overlay& overlay) { return overlay.draw == draw; });
}

void CDebugMenuManager::RemoveOverlaysOf(const void* object, size_t size) {
    std::erase_if(overlays, [=](const Overlay& overlay) {
        // One unsigned comparison tests both ends: an address below the object wraps round to a
        // huge number, which isn't less than the size.
        return reinterpret_cast<uintptr_t>(overlay.enabled) - reinterpret_cast<uintptr_t>(object) < size;
    });
}

void OverlayText(const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    const std::string text = Format(format, arguments);
    va_end(arguments);
    Write(text.c_str(), {kOverlayLeft, overlayTop}, kPlain);
    overlayTop += kTextSize;
}

void SetIGCStreamStats(float fill) { streamFill = fill; }

}  // namespace RWS::DebugMenu
