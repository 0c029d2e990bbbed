// The paints of the program's own menus, like those of the disc's pictures.
#pragma once

#include "platform/rw/math/RwTypes.h"

namespace MenuColours {

inline constexpr RwRGBA kPaper{252, 244, 224, 255}, kCream{246, 234, 206, 255}, kStraw{232, 182, 82, 255},
    kClay{206, 98, 62, 255}, kCurtain{150, 40, 50, 255}, kBark{124, 80, 52, 255}, kDarkBark{88, 56, 42, 255};
inline constexpr RwRGBA kSky{152, 204, 212, 255}, kLake{44, 126, 146, 255}, kDeepLake{30, 88, 112, 255};
inline constexpr RwRGBA kNight{34, 44, 78, 255}, kDeepNight{20, 24, 46, 255};
inline constexpr RwRGBA kShade{12, 14, 30, 200};  // over the game

}  // namespace MenuColours
