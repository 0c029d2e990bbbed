// Names that several screens share.
#pragma once

namespace UIGlobalStrings {

inline constexpr char sUIMapZoomIn[] = "AFX_UI_map/AFX_UI_map_zoom_in";
inline constexpr char sUIMapZoomOut[] = "AFX_UI_map/AFX_UI_map_zoom_out";
inline constexpr char sUIMesquoCodeComplete[] = "AFX_UI_map/AFX_UI_map_Mesquo_Code";
inline constexpr char ThrennsRespawning[] = "AFX_UI/AFX_UI_TON_respawn";

}  // namespace UIGlobalStrings
