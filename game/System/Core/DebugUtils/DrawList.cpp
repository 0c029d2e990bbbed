#include "game/System/Core/DebugUtils/DrawList.h"

#include "game/System/Core/Build.h"

namespace DebugLib {

DrawList& DrawList::Get() {
    static DrawList& list = *new DrawList;  // never ends: destructors may still draw
    return list;
}

void DrawList::ClearShapes() {
    m_lines.Clear();
    m_boxes.Clear();
    m_lines2d.Clear();
    m_spheres.Clear();
    m_triangles.Clear();
}

void DrawList::Reset() {
    ClearShapes();
    m_textLines.clear();
    m_buttonsNew.Reset();
    m_buttonsOld.Reset();
    m_getMainCamera = nullptr;
}

void RenderAll() { DrawList::Get(); }

static bool ButtonWasOn(ButtonType button) { return DrawList::Get().m_buttonsOld.IsSet(button); }
bool ButtonOn(ButtonType button) { return DrawList::Get().m_buttonsNew.IsSet(button); }
bool ButtonPressed(ButtonType button) { return ButtonOn(button) && !ButtonWasOn(button); }
bool ButtonReleased(ButtonType button) { return !ButtonOn(button) && ButtonWasOn(button); }

}  // namespace DebugLib
