// What a press of a button means to a menu, and which two of the commands accept and cancel on this disc.
#pragma once

namespace UI {

enum eUI_Command {
    // These have names in files.
    eCmd_OnCross,
    eCmd_OnTriangle,
    eCmd_OnSquare,
    eCmd_OnCircle,
    eCmd_OnUp,
    eCmd_OnDown,
    eCmd_OnLeft,
    eCmd_OnRight,
    eCmd_OnStart,
    eCmd_OnSelect,
    eCmd_OnLShoulder,
    eCmd_OnRShoulder,
    eCmd_OnThumbY,
    eCmd_OnThumbX,
    eCmd_OnActivate,
    eCmd_OnDeactivate,
    eNum_NavCommands,

    eCmd_None = 50,
};

// By its name in a file ("oncross"), ignoring case; eCmd_None for any other text.
eUI_Command NavStringToEnum(const char* text);

void SetMenuAccept(eUI_Command command);
void SetMenuCancel(eUI_Command command);
eUI_Command GetMenuAccept();
eUI_Command GetMenuCancel();

}  // namespace UI
