/*
 * Shows and changes the value behind one menu line through an untyped pointer and a type tag. Bind
 * sets tag, pointer and range together, and the other methods cast by that tag, so the bound
 * variable must live as long as they may be called. Children hang below their parent and are told
 * apart by label.
 */
#include "game/System/DebugMenu/CEntry.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "game/System/DebugMenu/CCustomItem.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace RWS::DebugMenu {

void CEntry::Bind(eType type, void* data, const Range& range) {
    m_type = type;
    m_data = data;
    m_range = range;
}

std::string CEntry::GetText() const {
    char value[128] = "";
    switch (m_type) {
        case eFolder:
            return m_label + (m_open ? " -" : " +");
        case eBool:
            std::snprintf(value, sizeof value, *static_cast<bool*>(m_data) ? "on" : "off");
            break;
        case eInt:
            std::snprintf(value, sizeof value, "%d", *static_cast<int*>(m_data));
            break;
        case eFloat:
            std::snprintf(value, sizeof value, "%g", static_cast<double>(*static_cast<float*>(m_data)));
            break;
        case eCustom:
            static_cast<CCustomItem*>(m_data)->TextFunc(value, sizeof value);
            break;
    }
    return m_label + "  " + value;
}

// An edit function takes over completely, even for a folder. Nothing is read from the entry after
// that call or after EditFunc, as either may remove it.
void CEntry::Edit(int step) {
    if (m_editFunc) return m_editFunc(m_data, step);
    // Reckoned in double so that an int can't overflow before the clamp: 2147483647 plus a step of
    // 1 is 2147483648.0, which the default range brings back to 2147483647.
    const auto changed = [&](double value) {
        return Utils::Clamp(value + step * m_range.step, m_range.low, m_range.high);
    };
    switch (m_type) {
        case eFolder:
            break;
        case eBool:
            *static_cast<bool*>(m_data) ^= true;
            break;
        case eInt:
            *static_cast<int*>(m_data) = static_cast<int>(changed(*static_cast<int*>(m_data)));
            break;
        case eFloat:
            *static_cast<float*>(m_data) = static_cast<float>(changed(*static_cast<float*>(m_data)));
            break;
        case eCustom:
            return static_cast<CCustomItem*>(m_data)->EditFunc(step);
    }
}

void CEntry::SetValue(const char* text) {
    // Text that doesn't begin with a number gives 0, so a bool needs "1" and not "true". Folders
    // and custom items ignore the text.
    const float value = std::strtof(text, nullptr);
    if (m_type == eBool) *static_cast<bool*>(m_data) = value != 0;
    if (m_type == eInt) *static_cast<int*>(m_data) = TruncToInt(value);
    if (m_type == eFloat) *static_cast<float*>(m_data) = value;
}

CEntry* CEntry::Find(const char* label) const {
    const auto child = std::ranges::find(m_children, std::string_view(label),
                                         [](const auto& child) { return std::string_view(child->m_label); });
    return child != m_children.end() ? child->get() : nullptr;
}

CEntry* CEntry::Add(const char* label) {
    if (CEntry* child = Find(label)) return child;
    return m_children.emplace_back(new CEntry(label, this)).get();
}

void CEntry::Remove(CEntry* child) {
    std::erase_if(m_children, [=](const auto& other) { return other.get() == child; });
}

}  // namespace RWS::DebugMenu
