#include "game/System/BootMenu/BootMenuView.h"

#include <algorithm>

#include "game/System/BootMenu/CBootEntity.h"
#include "game/System/Types/MenuColours.h"
#include "game/System/Types/MenuPainter.h"
#include "game/System/startup/Splash.h"

namespace BootMenu {

using namespace MenuColours;

namespace {

constexpr float kLeft = 56, kTop = 120, kLineHeight = 26, kListWidth = 380, kTextSize = 16;
constexpr size_t kLines = 11;

std::string Describe(const CBootEntity& entity) {
    switch (entity.GetType()) {
        case CBootEntity::eLevel:
            return std::to_string(entity.GetChildren().size()) +
                   (entity.GetChildren().size() == 1 ? " zone" : " zones");
        case CBootEntity::eLink:
            return std::string("leads to ") + entity.GetZoneName();
        default:
            return entity.GetFilter();
    }
}

void DrawList(MenuPainter& painter, const CBootEntity& folder, size_t selected) {
    const auto& entities = folder.GetChildren();
    const size_t most = std::max(entities.size(), kLines) - kLines;
    const size_t first = std::min(selected - std::min(selected, kLines / 2), most);
    for (size_t i = first; i < std::min(first + kLines, entities.size()); ++i) {
        const Font::BBox line{kLeft, kTop + static_cast<float>(i - first) * kLineHeight, kListWidth, kLineHeight};
        if (i == selected) painter.Panel({line.x, line.y + 1, line.w, line.h - 2}, 8, kStraw, kClay);
        const Font::BBox text{line.x + 14, line.y, line.w - 28, line.h};
        painter.Text(entities[i]->GetEntityName(), text, kTextSize, i == selected ? kNight : kCream);
        painter.Text(Describe(*entities[i]).c_str(), text, kTextSize - 3, i == selected ? kNight : kSky,
                     Font::eJustifyRight);
    }
}

}  // namespace

void DrawBootMenu(const CBootEntity& folder, size_t selected) {
    MenuPainter painter;
    const float width = painter.GetWidth();
    const Font::BBox screen{0, 0, width, MenuPainter::kHeight};
    if (RwRaster* splash = GetSplash()) {
        painter.Picture(splash, screen);
        painter.Panel(screen, 0, kShade);
    } else {
        painter.Panel(screen, 0, kNight, kDeepNight);
    }
    painter.Text("Five Domains", {kLeft, 36, width - 2 * kLeft, 40}, 32, kStraw);
    painter.Text(folder.GetEntityName(), {kLeft, 80, width - 2 * kLeft, 24}, kTextSize, kSky);
    if (folder.GetChildren().empty()) {
        painter.Text("There are no levels on this disc.", {kLeft, kTop, width, kLineHeight}, kTextSize, kCream);
    }
    DrawList(painter, folder, selected);
    painter.Text("Up, Down: choose     Enter: go     Left: back     F1: system menu",
                 {kLeft, MenuPainter::kHeight - 48, width - 2 * kLeft, 20}, kTextSize - 3, kSky);
}

}  // namespace BootMenu
