// Small helps for all that draws the interface.
#pragma once

#include <string>

#include "game/QuorveFrameWork/SceneUtils.h"

namespace UI::Utils {

// In the dictionaries that are loaded; the name's ending doesn't count. Null when it is missing.
inline RwTexture* FindTextureByName(const char* name) {
    const std::string file = name;
    return RWS::Utils::FindTexture(file.substr(0, file.rfind('.')).c_str());
}

}  // namespace UI::Utils
