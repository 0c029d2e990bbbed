#include "game/System/BootMenu/BootMenuView.h"

#include <algorithm>

#include "game/System/BootMenu/CBootEntity.h"
#include "game/System/Types/MenuColours.h"
#include "game/System/Types/MenuPainter.h"
#include "game/System/startup/Splash.h"

namespace BootMenu {

using namespace MenuColours;

namespace {

constexpr float kMostWidth = 664, kCardHeight = 388, kCardTop = 58, kMargin = 36;
constexpr float kTitleSize = 34, kTextSize = 19, kSmallSize = 16, kLineHeight = 25;
constexpr float kListTop = kCardTop + 80;
constexpr size_t kLines = 10;

std::string Describe(const CBootEntity& entity) {
    const size_t zones = entity.GetChildren().size();
    switch (entity.GetType()) {
        case CBootEntity::eLevel:
            return std::to_string(zones) + (zones == 1 ? " zone" : " zones");
        case CBootEntity::eLink:
            return std::string("leads to ") + entity.GetZoneName();
        default:
            return entity.GetFilter();
    }
}

void DrawStage(MenuPainter& painter) {
    const Font::BBox screen{0, 0, painter.GetWidth(), MenuPainter::kHeight};
    if (RwRaster* splash = GetSplash()) {
        painter.Picture(splash, screen);
    } else {
        painter.Panel(screen, 0, kLake, kNight);
    }
}

void DrawList(MenuPainter& painter, const CBootEntity& folder, size_t selected, float left, float width) {
    const auto& entities = folder.GetChildren();
    const size_t most = std::max(entities.size(), kLines) - kLines;
    const size_t first = std::min(selected - std::min(selected, kLines / 2), most);
    for (size_t i = first; i < std::min(first + kLines, entities.size()); ++i) {
        const Font::BBox line{left, kListTop + static_cast<float>(i - first) * kLineHeight, width, kLineHeight};
        if (i == selected) painter.Panel({line.x - 12, line.y, line.w + 24, line.h}, 9, kClay);
        painter.Text(entities[i]->GetEntityName(), line, kTextSize, i == selected ? kCream : kNight);
        painter.Text(Describe(*entities[i]).c_str(), line, kSmallSize, i == selected ? kCream : kDeepLake,
                     Font::eJustifyRight);
    }
}

}  // namespace

void DrawBootMenu(const CBootEntity& folder, size_t selected) {
    MenuPainter painter;
    DrawStage(painter);
    const float cardWidth = std::min(kMostWidth, painter.GetWidth() - 2 * kMargin);
    const Font::BBox card{(painter.GetWidth() - cardWidth) / 2, kCardTop, cardWidth, kCardHeight};
    painter.Panel({card.x, card.y + 5, card.w, card.h}, 20, kShade);
    painter.Panel(card, 20, kPaper, kCream);

    const float left = card.x + kMargin, width = card.w - 2 * kMargin;
    const Font::BBox title{left, card.y + 20, width, kTitleSize};
    painter.Text("Five Domains", title, kTitleSize, kClay);
    painter.Text(folder.GetEntityName(), title, kTextSize, kDeepLake, Font::eJustifyRight);
    if (folder.GetChildren().empty()) {
        painter.Text("There are no levels on this disc.", {left, kListTop, width, kLineHeight}, kTextSize, kNight);
    }
    DrawList(painter, folder, selected, left, width);
    painter.Text("Arrow keys: choose and go back      Enter: play      F1: system menu",
                 {left, card.y + card.h - 36, width, kSmallSize}, kSmallSize, kDeepLake, Font::eJustifyCentre);
}

}  // namespace BootMenu
