// What the entries of lights and textures share.
#pragma once

#include <span>
#include <string>

#include "game/System/DebugMenu/DebugMenu.h"
#include "platform/rw/math/RwTypes.h"

namespace ResourceDebug {

inline constexpr RwUInt32 kPluginId = 2592;

struct sTransTable {
    const char* mName;
    int mID;
};
const char* ID2String(std::span<const sTransTable> table, int id);  // or null

RWS::DebugMenu::CEntry* AddFolder(const char* name);  // below "Debug"
std::string GetLabel(int serialNumber);

// Lines at the bottom of the picture, each above the one before.
class Caption {
public:
    [[gnu::format(printf, 2, 3)]] void Add(const char* format, ...);
    void AddQuoted(const char* what, const char* value);  // nothing without a value

private:
    int m_lines = 0;
};

}  // namespace ResourceDebug
