// What both kinds of puzzles show: textures that lie in each puzzle's own stream.
#pragma once

#include <string>

#include "game/UI/Plova/UIManager.h"

// On "Image<number>", with the focus and without.
inline void SetPuzzlePicture(const char* window, int number, const char* texture) {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    const std::string image = "Image" + std::to_string(number);
    RwTexture* picture = Plova::UIManager::FindImageTexture(texture);
    windows.SetTexture(window, image.c_str(), picture);
    windows.SetFocusTexture(window, image.c_str(), picture);
}
