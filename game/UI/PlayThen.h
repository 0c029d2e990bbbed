// Waiting for a storyboard without the risk of waiting for ever.
//
//     UI::PlayThen<&PauseMenu::Quit>(this, "PauseWindow", "Exit1Player");
//
// What follows is called once: when the storyboard ends, is stopped or is started anew, and at once when it can't
// start. Only a window that is removed meanwhile never answers. The owner must outlive the window.
#pragma once

#include "game/UI/Plova/UIManager.h"

namespace UI {

template <auto next, class Owner>
void PlayThen(Owner* owner, const char* window, const char* storyboard, Plova::AnimPlayback playback = {}) {
    playback.cb = [](const char*, bool, void* user) { (static_cast<Owner*>(user)->*next)(); };
    playback.pCbData = owner;
    if (!Plova::UIManager::GetInstance()->StartAnimation(window, storyboard, playback)) (owner->*next)();
}

}  // namespace UI
