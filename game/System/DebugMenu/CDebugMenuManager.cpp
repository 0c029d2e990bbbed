#include "game/System/DebugMenu/CDebugMenuManager.h"

#include <algorithm>

namespace RWS::DebugMenu {

namespace {

constexpr float kShiftSpeed = 8;  // pixels a frame

void AddVisible(const CEntry& folder, std::vector<CEntry*>& visible) {
    for (const auto& child : folder.GetChildren()) {
        visible.push_back(child.get());
        if (child->IsOpen()) AddVisible(*child, visible);
    }
}

}  // namespace

CDebugMenuManager& CDebugMenuManager::GetInst() {
    // Never destroyed: items of global objects leave it at the program's end.
    static auto& menu = *new CDebugMenuManager;
    return menu;
}

std::vector<CEntry*> CDebugMenuManager::GetVisible() {
    std::vector<CEntry*> visible;
    AddVisible(m_root, visible);
    return visible;
}

CEntry* CDebugMenuManager::GetSelected() {
    if (!m_selected && !m_root.GetChildren().empty()) m_selected = m_root.GetChildren().front().get();
    return m_selected;
}

void CDebugMenuManager::Remove(CEntry* entry) {
    for (const CEntry* above = m_selected; above; above = above->GetParent()) {
        if (above != entry) continue;
        m_selected = entry->GetParent() != &m_root ? entry->GetParent() : nullptr;
        break;
    }
    entry->GetParent()->Remove(entry);
}

void CDebugMenuManager::Reset() {
    SetActive(false);
    while (!m_root.GetChildren().empty()) Remove(m_root.GetChildren().back().get());
    m_shift = {};
    for (HeldButton& button : m_buttons) button = {};
}

void CDebugMenuManager::SetActive(bool active) {
    if (m_active == active) return;
    m_active = active;
    // The same button opens and closes: it has to be released in between.
    m_buttons[MenuOpen].Ignore();
    m_buttons[MenuClose].Ignore();
    if (m_pauseHook) m_pauseHook(active);
}

void CDebugMenuManager::PadInput(ButtonID id, float value) {
    if (id == MenuX) m_shift.x += value * kShiftSpeed;
    if (id == MenuY) m_shift.y += value * kShiftSpeed;
    if (id == MenuX || id == MenuY) return;
    if (m_buttons[id].Update(value != 0)) Press(id);
}

void CDebugMenuManager::Press(ButtonID button) {
    if (button == MenuOpen || button == MenuClose) return SetActive(button == MenuOpen);
    if (!m_active) return;
    if (button == MenuReset) m_shift = {};
    if (button == ItemUp || button == ItemDown) Move(button == ItemDown ? 1 : -1);

    CEntry* selected = GetSelected();
    const bool right = button == ItemRight || button == ItemSelect;
    if (!selected || !(right || button == ItemLeft)) return;
    if (selected->GetType() == CEntry::eFolder) {
        selected->SetOpen(right);
    } else {
        selected->Edit(right ? 1 : -1);
    }
}

void CDebugMenuManager::Move(int lines) {
    const std::vector<CEntry*> visible = GetVisible();
    if (visible.empty()) return;
    const auto count = static_cast<ptrdiff_t>(visible.size());
    const ptrdiff_t line = std::ranges::find(visible, GetSelected()) - visible.begin();
    m_selected = visible[static_cast<size_t>((line + lines + count) % count)];
}

}  // namespace RWS::DebugMenu
