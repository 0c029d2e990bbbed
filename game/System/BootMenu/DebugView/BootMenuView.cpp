#include "game/System/BootMenu/DebugView/BootMenuView.h"

#include <algorithm>

#include "game/System/BootMenu/CBootEntity.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Types/MenuColours.h"
#include "game/System/startup/Splash.h"

namespace BootMenu {

using namespace MenuColours;

namespace {

constexpr float kMostWidth = 664, kCardHeight = 388, kCardTop = 58, kMargin = 36;
constexpr float kTitleSize = 34, kTextSize = 19, kSmallSize = 16, kLineHeight = 25;
constexpr float kListTop = kCardTop + 80;
constexpr size_t kLines = 10;

Font::BBox GetCard() {
    const float width = std::min(kMostWidth, MenuPainter::GetWidth() - 2 * kMargin);
    return {(MenuPainter::GetWidth() - width) / 2, kCardTop, width, kCardHeight};
}

// The text's place on the card; its bar reaches a little further.
Font::BBox GetLine(size_t line) {
    const Font::BBox card = GetCard();
    return {card.x + kMargin, kListTop + static_cast<float>(line) * kLineHeight, card.w - 2 * kMargin, kLineHeight};
}

std::string Describe(const CBootEntity& entity) {
    const size_t zones = entity.GetChildren().size();
    switch (entity.GetType()) {
        case CBootEntity::eLevel:
            return std::to_string(zones) + (zones == 1 ? " zone" : " zones");
        case CBootEntity::eLink:
            return std::string("leads to ") + entity.GetZoneName();
        default:
            return entity.GetFilter() ? entity.GetFilter() : "";
    }
}

void DrawStage(MenuPainter& painter) {
    if (!DrawSplash(painter)) painter.Panel({0, 0, MenuPainter::GetWidth(), MenuPainter::kHeight}, 0, kLake, kNight);
    const Font::BBox card = GetCard();
    painter.Panel({card.x, card.y + 5, card.w, card.h}, 20, kShade);
    painter.Panel(card, 20, kPaper, kCream);
}

// Beside the list: there is more that way.
void DrawMore(MenuPainter& painter, size_t line, float direction) {
    const Font::BBox box = GetLine(line);
    const RwV2d tip{box.x + box.w + kMargin / 2 + 5, box.y + box.h / 2 + 4 * direction};
    const RwV2d corners[] = {tip, {tip.x - 6, tip.y - 8 * direction}, {tip.x + 6, tip.y - 8 * direction}};
    painter.Shape(corners, kClay, kClay);
}

}  // namespace

void BootMenuView::Scroll(size_t lines, size_t selected) {
    m_first = std::clamp(m_first, std::max(selected + 1, kLines) - kLines, selected);
    m_first = std::min(m_first, std::max(lines, kLines) - kLines);
}

void BootMenuView::DrawList(MenuPainter& painter, const CBootEntity& folder, size_t selected) const {
    const auto& entities = folder.GetChildren();
    const size_t end = std::min(m_first + kLines, entities.size());
    for (size_t i = m_first; i < end; ++i) {
        const Font::BBox line = GetLine(i - m_first);
        if (i == selected) painter.Panel({line.x - 12, line.y, line.w + 24, line.h}, 9, kClay);
        painter.Text(entities[i]->GetEntityName(), line, kTextSize, i == selected ? kCream : kNight);
        painter.Text(Describe(*entities[i]).c_str(), line, kSmallSize, i == selected ? kCream : kDeepLake,
                     Font::eJustifyRight);
    }
    if (m_first > 0) DrawMore(painter, 0, -1);
    if (end < entities.size()) DrawMore(painter, kLines - 1, 1);
}

void BootMenuView::Draw(const CBootEntity& folder, size_t& selected) {
    const size_t lines = folder.GetChildren().size();
    Scroll(lines, selected);
    if (!IsHomeMenuOpen()) m_pointer.Update();
    for (size_t line = 0; line < std::min(lines, kLines) && m_pointer.Leads(); ++line) {
        if (m_pointer.IsOver(GetLine(line))) selected = m_first + line;
    }

    MenuPainter painter;
    DrawStage(painter);
    const Font::BBox card = GetCard();
    const Font::BBox title{card.x + kMargin, card.y + 20, card.w - 2 * kMargin, kTitleSize};
    painter.Text("Five Domains", title, kTitleSize, kClay);
    painter.Text(folder.GetEntityName(), title, kTextSize, kDeepLake, Font::eJustifyRight);
    if (lines == 0) painter.Text("There are no levels on this disc.", GetLine(0), kTextSize, kNight);
    DrawList(painter, folder, selected);
    painter.Text("Arrow keys: choose and go back      Enter: play      F1: system menu",
                 {title.x, card.y + card.h - 36, title.w, kSmallSize}, kSmallSize, kDeepLake, Font::eJustifyCentre);
    if (!IsHomeMenuOpen()) m_pointer.Draw(painter);
}

}  // namespace BootMenu
