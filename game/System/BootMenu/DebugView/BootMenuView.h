// The picture of the boot menu: a card with the children of one entry, and the pointer over it.
#pragma once

#include "game/System/Types/MenuPointer.h"

namespace BootMenu {

class CBootEntity;

class BootMenuView {
public:
    // For every frame. The pointer selects the line that it moves over.
    void Draw(const CBootEntity& folder, size_t& selected);

private:
    void Scroll(size_t lines, size_t selected);
    void DrawList(MenuPainter& painter, const CBootEntity& folder, size_t selected) const;

    size_t m_first = 0;  // line on the card
    MenuPointer m_pointer;
};

}  // namespace BootMenu
