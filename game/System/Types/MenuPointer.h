// Where a remote points in one of the program's own menus, and the arrow that shows it.
#pragma once

#include <cstdint>

#include "game/System/Types/LeadingPointer.h"
#include "game/System/Types/MenuPainter.h"

class MenuPointer {
public:
    // For every frame. Returns the buttons that are held on either remote.
    uint32_t Update();

    bool Leads() const { return m_pointer.Leads(); }
    void Yield() { m_pointer.Yield(); }
    bool Clicks() const { return m_clicks; }  // the newest press is its own
    bool IsOver(const Font::BBox& box) const;
    void Draw(MenuPainter& painter) const;

private:
    LeadingPointer m_pointer;  // in the painter's units
    uint32_t m_held = ~0u;
    bool m_clicks = false;
};
