// The records of the HUD's elements.
#include "game/System/Core/Debug.h"
#include "game/UI/Hud/Layout/sUILayout.h"

namespace HUD {

sUILayout sUILayout::m_layouts[eLayoutId_NumIds];

static void PlaceRecords(sUILayout* records) {
    using enum sUILayout::eFlags;
    constexpr eHudTexture kNone = eHudTextureNone;
    // id, texture, x, y, w, h, u, v, layer, flags, parent
    // clang-format off
    const sUILayout rows[] = {
        {eLayoutId_LoadingScreenBackground, kNone, 320, 240, 640, 480, 0, 0, eLayer_3, kRaster},
        {eLayoutId_LoadingScreenImage, kNone, 0, -11, 0, 0, 0, 0, eLayer_4, kRaster | kRelative,
         eLayoutId_LoadingScreenBackground},
        {eLayoutId_LoadingScreenName, kNone, -37, -36, 400, 30, 0, 0, eLayer_4, kRelative | kLeft | kTop,
         eLayoutId_LoadingScreenBackground},
        {eLayoutId_HealthManaBase, eHealthManaBase, 48, 80, 93, 64, 17, 1, eLayer_1, 0},
        {eLayoutId_HealthBarEndSection, eHealthBarEndSection, 0, 3, 49, 20, 7, 6, eLayer_1, kRelative,
         eLayoutId_HealthManaBase},
        {eLayoutId_MinionBase, eMinionBase, 575, 80, 0, 0, 0, 0, eLayer_1, 0},
        {eLayoutId_MinionBlue, eBlueHead, 0, -18, 0, 0, 0, 0, eLayer_2, kRelative, eLayoutId_MinionBase},
        {eLayoutId_Carousel_Blue_Right, eCarousel_Blue, 75, 0, 0, 0, 0, 0, eLayer_1, kRelative | kMirrored,
         eLayoutId_MinionBase},
        {eLayoutId_LeftStackBase, kNone, 32, 75, 64, 64, 0, 0, eLayer_1, kHidden},
        {eLayoutId_ObjectiveTextFrame, kNone, 0, 0, 400, 480, 0, 0, eLayer_0, kLeft | kTop},
        {eLayoutId_UI_pane, eUI_pane, 320, 240, 0, 272, 0, 121, eLayer_4, 0},
        {eLayoutId_UI_tab_stats, eUI_tab_stats, -40, -62, 100, 64, 14, 0, eLayer_3, kRelative, eLayoutId_UI_pane},
        {eLayoutId_UI_info_bar, eUI_info_bar, 0, 58, 0, 0, 0, 0, eLayer_3, kRelative, eLayoutId_UI_pane},
        {eLayoutId_UI_info_bar_tt_frame, kNone, -21, -11, 240, 27, 0, 0, eLayer_2, kRelative | kFrameOnly,
         eLayoutId_UI_info_bar},
        {eLayoutId_UI_Q_Tick, eUI_qu_obj_tick, 25, 0, 20, 20, 6, 6, eLayer_5, kRelative | kLeft | kBottom,
         eLayoutId_UI_Q_TickBoxFrame},
        {eLayoutId_UI_MsgBox, eUI_msg_box, 12.5f, 0, 363, 256, 76, 0, eLayer_9, kRelative, eLayoutId_UI_pane},
        {eLayoutId_UI_MsgBoxDisconnect, eUI_msg_box, 320, 240, 0, 0, 0, 0, eLayer_MsgBox, 0},
        {eLayoutId_UI_levelMapTitle, kNone, 0, -50, 500, 30, 0, 0, eLayer_5, kRelative | kHidden,
         eLayoutId_UI_levelMapFrame},
    };
    // clang-format on
    for (const sUILayout& row : rows) records[row.m_layoutId] = row;
    for (int step = 0; step < eNumLoadIcons; ++step) {
        const auto id = static_cast<eLayoutId>(eLayoutId_LoadIconBegin + step);
        const auto dots = static_cast<eHudTexture>(eUI_TarvLoadIcon0 + step);
        records[id] = {id, dots, 320, 442, 0, 0, 0, 0, eLayer_4, 0};
    }
}

void sUILayout::Init(bool keepScale) {
    if (m_layouts[0].m_layoutId == eLayoutId_None) {
        for (int id = 0; id < eLayoutId_NumIds; ++id) m_layouts[id].m_layoutId = static_cast<eLayoutId>(id);
        PlaceRecords(m_layouts);
    }
    for (sUILayout& record : m_layouts) record.Setup(keepScale, false);
}

sUILayout* sUILayout::Fetch(eLayoutId id) {
    static sUILayout s_nowhere;
    sUILayout* record = id >= 0 && id < eLayoutId_NumIds ? &m_layouts[id] : &s_nowhere;
    RWS_ASSERT(record->m_layoutId == id, "layout id mismatch");
    return record;
}

}  // namespace HUD
