/*
 * Joins the callers' Add and Remove calls to the manager's tree and gives entries their preset
 * values. Presets come from a file in Open and wait in a map: entries that are there get theirs at
 * once, later ones when Bind first makes them. While the menu is open for use, the class factory's
 * hook reports destroyed objects, and whatever is bound into their memory is taken out of the
 * tree.
 */
#include "game/System/DebugMenu/DebugMenu.h"

#include <map>
#include <memory>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Core/Build.h"
#include "game/System/DebugMenu/CDebugMenuManager.h"
#include "game/misc/XmlParser.h"

namespace RWS::DebugMenu {

namespace {

// Values that entries get when they are added, by their path.
std::map<std::string, std::string>& Presets() {
    // Made at the first call and never destroyed, so that static objects can add entries before
    // main or at the program's end.
    static auto& presets = *new std::map<std::string, std::string>;
    return presets;
}

// The root's label is left out: for "Show Physics" below "Physics" the recursion stops at
// "Physics", whose parent is the root, and gives "Physics/Show Physics".
std::string GetPath(const CEntry* entry) {
    const CEntry* parent = entry->GetParent();
    return parent && parent->GetParent() ? GetPath(parent) + "/" + entry->GetLabel() : entry->GetLabel();
}

void ApplyPreset(CEntry* entry) {
    const auto preset = Presets().find(GetPath(entry));
    if (preset != Presets().end()) entry->SetValue(preset->second.c_str());
    for (const auto& child : entry->GetChildren()) ApplyPreset(child.get());
}

void ReadPresets(const char* text) {
    XmlParser xml(text);
    while (xml.ParseTag() == XmlParser::eTag) {
        char path[256], value[64];
        // A tag counts only with both attributes. When a path comes twice, the later value wins.
        if (xml.IsOpeningTag("set") && xml.GetAttributeString("path", path, sizeof path) &&
            xml.GetAttributeString("value", value, sizeof value)) {
            Presets()[path] = value;
        }
    }
}

CEntry* Bind(const char* label, CEntry::eType type, void* data, CEntry* parent, const CEntry::Range& range) {
    CEntry& folder = parent ? *parent : CDebugMenuManager::GetInst().GetRoot();
    // Asked before Add, which would make the entry. Only a new one takes its preset; binding a
    // label again keeps the value that the variable has now.
    const bool isNew = !folder.Find(label);
    CEntry* entry = folder.Add(label);
    entry->Bind(type, data, range);
    // After the binding, since SetValue writes through the type and the address that it sets.
    if (isNew) ApplyPreset(entry);
    return entry;
}

void RemoveIf(CEntry& folder, const auto& condition) {
    // Backwards, because a removal shifts what lies behind it: when child 1 of three goes, child 2
    // moves to its place, but that one has been seen already. A child that is removed takes its
    // subtree along, so only those that stay are searched.
    for (size_t i = folder.GetChildren().size(); i-- > 0;) {
        CEntry* child = folder.GetChildren()[i].get();
        condition(*child) ? CDebugMenuManager::GetInst().Remove(child) : RemoveIf(*child, condition);
    }
}

}  // namespace

void Open() {
    const std::unique_ptr<char[]> text(FileSystem::LoadFile("debugsetup.xml", nullptr, 1));
    if (text) ReadPresets(text.get());
    // For entries that were added before the file was read. "Show Statistics", added below, gets
    // its preset in Bind.
    ApplyPreset(&CDebugMenuManager::GetInst().GetRoot());
    CClassFactory::SetDestroyedHook(RemoveBoundTo);
    Add("Show Statistics", g_showStatistics);
}

void Close() {
    CClassFactory::SetDestroyedHook(nullptr);
    CDebugMenuManager::GetInst().Reset();
    ClearWarnings();
    Presets().clear();
}

CEntry* Add(const char* label, CEntry* parent) {
    return (parent ? *parent : CDebugMenuManager::GetInst().GetRoot()).Add(label);
}

CEntry* Add(const char* label, bool& value, CEntry* parent) { return Bind(label, CEntry::eBool, &value, parent, {}); }

CEntry* Add(const char* label, int& value, CEntry* parent, int low, int high, int step) {
    return Bind(label, CEntry::eInt, &value, parent,
                {static_cast<double>(low), static_cast<double>(high), static_cast<double>(step)});
}

CEntry* Add(const char* label, float& value, CEntry* parent, float low, float high, float step) {
    return Bind(label, CEntry::eFloat, &value, parent, {low, high, step});
}

CEntry* Add(const char* label, CCustomItem* item, CEntry* parent) {
    return Bind(label, CEntry::eCustom, item, parent, {});
}

void Remove(const char* label, CEntry* parent) {
    // An unknown label gives null, which the other Remove ignores.
    Remove((parent ? *parent : CDebugMenuManager::GetInst().GetRoot()).Find(label));
}

void Remove(CEntry* entry) {
    if (entry) CDebugMenuManager::GetInst().Remove(entry);
}

// Matches addresses from the first byte up to, but not including, the end: an object at 1000 with
// 64 bytes covers 1000 to 1063. A folder's null pointer lies in no object, so a folder stays even
// when it has lost all its entries.
void RemoveBoundTo(const void* object, size_t size) {
    const auto begin = reinterpret_cast<uintptr_t>(object);
    RemoveIf(CDebugMenuManager::GetInst().GetRoot(), [=](const CEntry& entry) {
        const auto data = reinterpret_cast<uintptr_t>(entry.GetData());
        return data >= begin && data < begin + size;
    });
    CDebugMenuManager::RemoveOverlaysOf(object, size);
}

void SetEditFunc(CEntry* entry, CEntry::EditFunc function) {
    if (entry) entry->SetEditFunc(function);
}
bool HasChildren(const CEntry* entry) { return entry && !entry->GetChildren().empty(); }
bool IsEntryOpen(const CEntry* entry) { return entry && entry->IsOpen(); }

bool IsActive() { return CDebugMenuManager::GetInst().IsActive(); }
void SetActive(bool active) { CDebugMenuManager::GetInst().SetActive(active); }
void SetPauseHook(void (*hook)(bool paused)) { CDebugMenuManager::GetInst().SetPauseHook(hook); }
void PadInput(ButtonID button, float value) { CDebugMenuManager::GetInst().PadInput(button, value); }

}  // namespace RWS::DebugMenu
