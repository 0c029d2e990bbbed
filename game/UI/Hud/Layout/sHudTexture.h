// The textures that the HUD draws by key. They belong to resident streams; the table only points at them.
#pragma once

#include <array>

#include "game/UI/Hud/Layout/eHudTexture.h"

struct RwRaster;
struct RwTexture;

namespace HUD {

struct sHudTexture {
    const char* texName = nullptr;  // null: nothing draws it, and it isn't looked for
    int w = 0, h = 0;               // in the layout's units, however finely it is painted
    RwTexture* tex = nullptr;       // null until the manager has found it

    RwRaster* GetRaster() const;  // or null
};

extern std::array<sHudTexture, eNumHudTextures> hudTexture;

}  // namespace HUD
