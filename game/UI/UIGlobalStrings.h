// Names that several screens share.
#pragma once

namespace UIGlobalStrings {

inline constexpr char sUIMesquoCodeComplete[] = "AFX_UI_map/AFX_UI_map_Mesquo_Code";

}  // namespace UIGlobalStrings
