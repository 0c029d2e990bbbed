/*
 * Places children in the single cell of a grid and passes drawing, focus and cursor picks on to
 * them. Layout sets the bounds of a child before it calls that child's own Layout, so a nested
 * grid measures itself by fresh corners. Drawing follows a list sorted anew each time, while focus
 * and picks follow the order of the children.
 */
#include "game/UI/Plova/Controls/Grid.h"

#include <algorithm>
#include <cmath>

namespace Plova {

namespace {

// One direction of a child in its grid.
struct Axis {
    float room, marginBefore, marginBehind, size;
    EAlign atStart, atEnd;
};

struct Span {
    float from, to;
};

// A negative size stands for the whole room, margins not taken off. Room 100, margins 10 and 30
// and size 20 give 10 to 30 at the start, 50 to 70 at the end and 30 to 50 in the centre. Other
// alignments ignore the size and give 10 to 70.
Span PlaceOnAxis(const Axis& axis, EAlign alignment) {
    const float size = axis.size >= 0 ? axis.size : axis.room;
    const float end = axis.room - axis.marginBehind;
    if (alignment == axis.atStart) return {axis.marginBefore, axis.marginBefore + size};
    if (alignment == axis.atEnd) return {end - size, end};
    if (alignment != ECenter) return {axis.marginBefore, end};
    const float available = std::max(0.0f, end - axis.marginBefore);
    return {axis.marginBefore + (available - size) / 2, axis.marginBefore + (available + size) / 2};
}

}  // namespace

void Grid::Layout(Window* window) {
    // A grid that slides must not lose a unit to the rounding of its corners.
    constexpr float kRounding = 1e-3f;
    // A difference of 299.9998 becomes 300 here, where a bare cut would give 299.
    const float width = std::trunc(BottomRight.x - TopLeft.x + kRounding);
    const float height = std::trunc(BottomRight.y - TopLeft.y + kRounding);
    for (UIElement* child : m_children) {
        const MarginData& margin = child->Margin;
        const Span x =
            PlaceOnAxis({width, margin.Left, margin.Right, child->Width, ELeft, ERight}, child->HorizontalAlignment);
        const Span y =
            PlaceOnAxis({height, margin.Top, margin.Bottom, child->Height, ETop, EBottom}, child->VerticalAlignment);
        const RwV2d origin{TopLeft.x + child->PositionOffset.x, TopLeft.y + child->PositionOffset.y};
        child->SetBounds({origin.x + x.from, origin.y + y.from}, {origin.x + x.to, origin.y + y.to});
        child->MouseOverRect = false;
        child->Layout(window);
    }
}

void Grid::DrawChildren(float opacity, PackedMatrix matrix, Window* window) {
    CheckAndApplyRenderTransform(matrix);
    // A copy in any case: a custom renderer may take children away.
    m_drawOrder.clear();
    for (UIElement* child : m_children) {
        // Passing only greater indices keeps equals in their order: 1, 0, 1 is drawn as second,
        // first, third.
        auto place = m_drawOrder.end();
        while (place != m_drawOrder.begin() && place[-1]->ZIndex > child->ZIndex) --place;
        m_drawOrder.insert(place, child);
    }
    for (UIElement* child : m_drawOrder) {
        // Left and right margins of 30 in a width of 50 run from 30 to 20; such a child is
        // skipped.
        const bool marginsCross = child->TopLeft.x > child->BottomRight.x;
        if (!marginsCross) child->Draw(opacity * m_opacity, matrix, window);
    }
}

void Grid::GetFocus(UIElement* previous, int pad) {
    for (UIElement* child : m_children) child->GetFocus(previous, pad);
}

void Grid::LoseFocus(UIElement* next) {
    // By index: a button among them speaks to the game, which may take children away.
    for (size_t i = 0; i < m_children.size(); ++i) m_children[i]->LoseFocus(next);
}

UIElement* Grid::CheckForCursorPick(RwV2d pixel) {
    for (UIElement* child : m_children) {
        if (UIElement* picked = child->CheckForCursorPick(pixel)) return picked;
    }
    return nullptr;
}

}  // namespace Plova
