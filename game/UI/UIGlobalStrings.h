// Names that several screens share.
#pragma once

namespace UIGlobalStrings {

inline constexpr char sMapZone[] = "MainMap";  // what the map is shown in
inline constexpr float musicFadeOutTime = 1;   // seconds
inline constexpr const char* domainLoadingScreenName[] = {"LoadingForest", "LoadingSea", "LoadingAir", "LoadingEarth",
                                                          "LoadingVolcano"};

inline constexpr char sUIMenuBack[] = "AFX_UI_menu/AFX_UI_menu_Back";
inline constexpr char sUIMapZoomIn[] = "AFX_UI_map/AFX_UI_map_zoom_in";
inline constexpr char sUIMapZoomOut[] = "AFX_UI_map/AFX_UI_map_zoom_out";
inline constexpr char sUIMesquoCodeComplete[] = "AFX_UI_map/AFX_UI_map_Mesquo_Code";
inline constexpr char sUILowHealthPulse[] = "AFX_UI/AFX_UI_TON_hearbeat";
inline constexpr char UISpecialAttackReady[] = "AFX_UI/AFX_UI_Dorevuz_wiimote";
inline constexpr char UISpecialAttackDepleted[] = "AFX_UI/AFX_UI_Special_Attack_depleted";
inline constexpr char UIKeeperPopUp[] = "AFX_UI/AFX_UI_Fizzwick_PopUp";
inline constexpr char ThrennsRespawning[] = "AFX_UI/AFX_UI_TON_respawn";

}  // namespace UIGlobalStrings
