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

    eCmd_ThumbUp,
    eCmd_ThumbDown,
    eCmd_ThumbLeft,
    eCmd_ThumbRight,
    eCmd_OnCrossHeld,
    eCmd_OnTriangleHeld,
    eCmd_OnSquareHeld,
    eCmd_OnCircleHeld,
    eCmd_OnUpHeld,
    eCmd_OnDownHeld,
    eCmd_OnLeftHeld,
    eCmd_OnRightHeld,
    eCmd_OnLShoulderHeld,
    eCmd_OnRShoulderHeld,
    eCmd_OnCrossReleased,
    eCmd_OnTriangleReleased,
    eCmd_OnSquareReleased,
    eCmd_OnCircleReleased,
    eCmd_OnUpReleased,
    eCmd_OnDownReleased,
    eCmd_OnLeftReleased,
    eCmd_OnRightReleased,
    eCmd_OnLShoulderReleased,
    eCmd_OnRShoulderReleased,
    eCmd_Open,
    eCmd_Close,
    eCmd_OnDeath,
    eCmd_DisableUI,
    eCmd_EnableUI,
    eCmd_SleepUI,
    eCmd_WakeUI,
    eCmd_PlayerHeartBeat1,
    eCmd_PlayerHeartBeat2,
    eCmd_None,
};

inline constexpr const char* aNavXMLCommands[eNum_NavCommands] = {
    "oncross",       "ontriangle",    "onsquare",        "oncircle",         "onup",        "ondown",
    "onleft",        "onright",       "onstart",         "onselect",         "onlshoulder", "onrshoulder",
    "eCmd_OnThumbY", "eCmd_OnThumbX", "eCmd_OnActivate", "eCmd_OnDeactivate"};
constexpr bool IsNavCommand(eUI_Command command) { return command < eNum_NavCommands; }

struct sCommandPacket {
    eUI_Command mCommand = eCmd_None;
    float mrValue = 0;
    bool mbValue = false;
};

// By its name in a file ("oncross"), ignoring case; eCmd_None for any other text.
eUI_Command NavStringToEnum(const char* text);

void SetMenuAccept(eUI_Command command);
void SetMenuCancel(eUI_Command command);
eUI_Command GetMenuAccept();
eUI_Command GetMenuCancel();
void LoadMenuButtons();  // reads both from "Config.xml"

}  // namespace UI
