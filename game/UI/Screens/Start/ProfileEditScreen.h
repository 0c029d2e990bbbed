// A new profile gets its name. So far it is only a window.
#pragma once

#include "game/UI/WiiUIScreen.h"

class ProfileEditScreen : public WiiUIScreen {
public:
    ProfileEditScreen() : WiiUIScreen("profileedit", "UI_ProfileEdit.xaml", EScreen_ProfileEdit, EScreen_ProfileSelect, true, "New_Profile0") {}
};
