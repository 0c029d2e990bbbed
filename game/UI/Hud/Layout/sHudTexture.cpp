#include "game/UI/Hud/Layout/sHudTexture.h"

#include "platform/rw/materials/RwTexture.h"

namespace HUD {

constinit std::array<sHudTexture, eNumHudTextures> hudTexture = [] {
    std::array<sHudTexture, eNumHudTextures> rows{};
    rows[eBlueHead] = {"DHWII_Blue_Head", 64, 64};
    rows[eHealthBarEndSection] = {"DHWii_H_Con_End", 64, 32};
    rows[eHealthManaBase] = {"DHWii_HM_Base", 128, 64};
    rows[eMinionBase] = {"DHWii_Pickup_Base", 64, 64};
    rows[eUI_info_bar] = {"ui_info_bar.png", 512, 64};
    rows[eUI_msg_box] = {"ui_msg_box.png", 480, 216};
    rows[eHomeButtonBan] = {"HomeButtonBan.tga", 64, 64};
    rows[eUI_TarvLoadIcon0] = {"UILoadingIndicator00.png", 64, 64};
    rows[eUI_TarvLoadIcon1] = {"UILoadingIndicator01.png", 64, 64};
    rows[eUI_TarvLoadIcon2] = {"UILoadingIndicator02.png", 64, 64};
    rows[eUI_TarvLoadIcon3] = {"UILoadingIndicator03.png", 64, 64};
    rows[eUI_TarvLoadIcon4] = {"UILoadingIndicator04.png", 64, 64};
    rows[eUI_TarvLoadIcon5] = {"UILoadingIndicator05.png", 64, 64};
    rows[eUI_TarvLoadIcon6] = {"UILoadingIndicator06.png", 64, 64};
    rows[eUI_TarvLoadIcon7] = {"UILoadingIndicator07.png", 64, 64};
    rows[eUI_P1Arrow] = {"UI_P1Arrow.png", 64, 64};
    rows[eUI_P2Arrow] = {"UI_P2Arrow.png", 64, 64};
    return rows;
}();

RwRaster* sHudTexture::GetRaster() const { return tex ? RwTextureGetRaster(tex) : nullptr; }

}  // namespace HUD
