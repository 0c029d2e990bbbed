// Finds what the game would pass over in silence, or read otherwise than it was meant, and says what to write instead.
#pragma once

#include <functional>
#include <map>
#include <set>

#include "tools/discgen/ui/Vocabulary.h"
#include "tools/discgen/ui/Windows.h"

namespace discgen {

// What a window can name outside itself.
struct WindowSurroundings {
    using Names = std::set<std::string>;
    std::map<std::string, Names> texturesOfStreams;
    Names residentTextures, fonts, keys;
    std::function<void(const std::string& name, const Place& place)> checkSound;  // throws
};

void CheckWindow(const MadeWindow& window, const Vocabulary& vocabulary, const WindowSurroundings& surroundings,
                 Sources& sources);

}  // namespace discgen
