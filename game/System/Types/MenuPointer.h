// Where a remote points in one of the program's own menus, and the arrow that shows it.
#pragma once

#include <cstdint>

#include "game/System/Types/MenuPainter.h"

class MenuPointer {
public:
    // For every frame. Returns the buttons that are held on either remote.
    uint32_t Update();

    // A pointer at rest leaves the choice to the buttons.
    bool HasMoved() const { return m_moved; }
    bool IsOver(const Font::BBox& box) const;
    void Draw(MenuPainter& painter) const;

private:
    bool m_seen = false, m_moved = false;
    RwV2d m_place;  // in the painter's units
};
