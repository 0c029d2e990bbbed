// The one layout panel. It has a single cell: each child is placed in it by its own margins, size and alignments, and
// drawn in the order of the z indices, then of the file.
#pragma once

#include <vector>

#include "game/UI/Plova/Controls/LayoutContainer.h"

namespace Plova {

class Grid : public LayoutContainer {
public:
    void Layout(Window* window) override;
    void GetFocus(UIElement* previous, int pad) override;
    void LoseFocus(UIElement* next = nullptr) override;
    UIElement* CheckForCursorPick(RwV2d pixel) override;

private:
    void DrawChildren(float opacity, PackedMatrix matrix, Window* window) override;

    std::vector<UIElement*> m_drawOrder;  // keeps its room from one picture to the next
};

}  // namespace Plova
