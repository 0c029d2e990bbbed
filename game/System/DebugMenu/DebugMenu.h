// The developers' menu: a tree of switches, values and actions that every part of the program adds to.
//
//     CEntry* physics = RWS::DebugMenu::Add("Physics");
//     RWS::DebugMenu::Add("Show Physics", s_showPhysics, physics);
//
// Entries may be added at any time, long before the menu is opened. Adding a label that is there finds its entry, or
// binds it anew. Who binds a variable that dies removes the entry; entities and custom items needn't. A null parent is
// the root. The game is paused while the menu is open. In game_final nothing happens and all pointers are null.
#pragma once

#include <cfloat>
#include <climits>
#include <cstddef>

#include "game/System/Core/ForDevelopers.h"
#include "game/System/DebugMenu/CCustomItem.h"
#include "game/System/DebugMenu/CEntry.h"

namespace RWS::DebugMenu {

// Reads "debugsetup.xml", which presets values: <debugsetup><set path="Physics/Show Physics" value="1"/></debugsetup>
FOR_DEVELOPERS(void, Open());
FOR_DEVELOPERS(void, Close());  // removes all

FOR_DEVELOPERS(CEntry*, Add(const char* label, CEntry* parent = nullptr));  // a folder
FOR_DEVELOPERS(CEntry*, Add(const char* label, bool& value, CEntry* parent = nullptr));
FOR_DEVELOPERS(CEntry*, Add(const char* label, int& value, CEntry* parent = nullptr, int low = INT_MIN,
                            int high = INT_MAX, int step = 1));
FOR_DEVELOPERS(CEntry*, Add(const char* label, float& value, CEntry* parent = nullptr, float low = -FLT_MAX,
                            float high = FLT_MAX, float step = 0.1f));
FOR_DEVELOPERS(CEntry*, Add(const char* label, CCustomItem* item, CEntry* parent));
FOR_DEVELOPERS(void, Remove(const char* label, CEntry* parent = nullptr));  // with its children
FOR_DEVELOPERS(void, Remove(CEntry* entry));

FOR_DEVELOPERS(void, SetEditFunc(CEntry* entry, CEntry::EditFunc function));
FOR_DEVELOPERS(bool, HasChildren(const CEntry* entry));
FOR_DEVELOPERS(bool, IsEntryOpen(const CEntry* entry));

FOR_DEVELOPERS(bool, IsActive());
FOR_DEVELOPERS(void, SetActive(bool active));
FOR_DEVELOPERS(void, SetPauseHook(void (*hook)(bool paused)));  // holds the game while the menu is open

enum ButtonID {
    MenuOpen,
    MenuClose,
    MenuReset,
    MenuX,
    MenuY,
    ItemSelect,
    ItemLeft,
    ItemRight,
    ItemUp,
    ItemDown,
    kButtonCount
};
// Once a frame: not 0 means held, sticks go from -1 to 1. A press acts at once and then repeats.
FOR_DEVELOPERS(void, PadInput(ButtonID button, float value));

// Written on the picture until ClearWarnings; the same text only once.
[[gnu::format(printf, 1, 2)]] FOR_DEVELOPERS(void, AddWarning(const char* format, ...));
FOR_DEVELOPERS(void, ClearWarnings());

// `draw` is called each frame while `enabled` is set, and writes with OverlayText; `clear` comes with ClearWarnings.
// Adding it again does no harm. One whose switch is a member of an entity goes with the entity.
FOR_DEVELOPERS(void, AddOverlay(void (*draw)(), const bool& enabled, void (*clear)() = nullptr));
FOR_DEVELOPERS(void, RemoveOverlay(void (*draw)()));
[[gnu::format(printf, 1, 2)]] FOR_DEVELOPERS(void, OverlayText(const char* format, ...));

inline bool g_showStatistics = false;                 // the switch for overlays that count things
FOR_DEVELOPERS(void, SetIGCStreamStats(float fill));  // of the cutscenes' buffer, 0 to 1

}  // namespace RWS::DebugMenu
