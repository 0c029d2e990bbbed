// One line of the debug menu: a folder, or something that is bound to a variable or an item.
#pragma once

#include <string>
#include <vector>

#include "platform/rw/core/OwnedPtr.h"

namespace RWS::DebugMenu {

class CEntry {
public:
    enum eType { eFolder, eBool, eInt, eFloat, eCustom = 6 };
    using EditFunc = void (*)(void* data, int step);
    // What a value may be, and by how much a press changes it.
    struct Range {
        double low, high, step;
    };

    CEntry(const char* label, CEntry* parent) : m_label(label), m_parent(parent) {}

    const char* GetLabel() const { return m_label.c_str(); }
    std::string GetText() const;  // the label and the value
    eType GetType() const { return m_type; }
    void* GetData() const { return m_data; }
    // What is bound once more takes the place of what was: the old variable may be gone.
    void Bind(eType type, void* data, const Range& range);

    // Called with the data's address instead of the plain change.
    void SetEditFunc(EditFunc function) { m_editFunc = function; }
    void Edit(int step);  // the entry may be gone afterwards
    void SetValue(const char* text);

    CEntry* GetParent() const { return m_parent; }
    const std::vector<OwnedPtr<CEntry>>& GetChildren() const { return m_children; }
    CEntry* Find(const char* label) const;  // a child, or null
    CEntry* Add(const char* label);         // finds or makes it
    void Remove(CEntry* child);

    bool IsOpen() const { return m_open; }
    void SetOpen(bool open) { m_open = open; }

private:
    std::string m_label;
    CEntry* m_parent;
    std::vector<OwnedPtr<CEntry>> m_children;
    eType m_type = eFolder;
    void* m_data = nullptr;
    Range m_range{};
    EditFunc m_editFunc = nullptr;
    bool m_open = false;
};

}  // namespace RWS::DebugMenu
