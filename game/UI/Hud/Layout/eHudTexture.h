// The HUD's textures: each key is the index of its row in `hudTexture`.
#pragma once

namespace HUD {

// clang-format off
enum eHudTexture {
    eBlueHead, eBrownHead, eGreenHead, eRedHead, eAllHead, eHealthBarEndSection, eHealthBarMidSection,
    eHealthBarLeftIndicator, eHealthBarMidIndicator, eHealthBarRightIndicator, eHealthBarLeftIndicator_h,
    eHealthBarMidIndicator_h, eHealthBarRightIndicator_h, eHealthManaBase, eManaBarEndSection, eManaBarMidSection,
    eManaBarLeftIndicator, eManaBarMidIndicator, eManaBarRightIndicator, eMinionBase, eGoldTex, eLifeForceTex,
    eGloamiteTex, eHordePowerTex, eMaxMinionsTex, eCompass_Spawn, e3DIcon_Black, e3DIcon_Arrow, e3DIcon_Filler,
    e3DIcon_Image, e3DIcon_Numerals, e3DIcon_Glow, e3DIcon_Glow_Down, e3DIcon_Glow_Up, e3DIcon_Glow_Both, e3DIcon_Ring,
    eFePlank, eFePane, eFeAudTab, eFeVidTab, eFeInfoBar, eMinionSelectionIndicator_Blue,
    eMinionSelectionIndicator_Brown, eMinionSelectionIndicator_Green, eMinionSelectionIndicator_Red,
    eMinionSelectionIndicator_All, eMinimap_frame, eMinimap_triangle, eMinimap_arrow, eMinimap_bluespawn,
    eMinimap_brownspawn, eMinimap_gate, eMinimap_greenspawn, eMinimap_sacrifice, eMinimap_mana, eMinimap_redspawn,
    eMinimap_waypoint, eMinimap_objective, eMinimap_objective_glow, eObjective_Flag, eLoadingScreen_cog1,
    eLoadingScreen_cog2, eLoadingScreen_peg, eLoadingScreen_panel, eSpell_EnergySpike, eSpell_ChainLightning,
    eSpell_PowerDrain, eSpell_Slow, eSpell_Petrify, eSpell_Transmogrify, eSpell_Shield, eSpell_Frenzy, eSpell_Hilite,
    eSpell_TextBackground, eSpell_TextFrame, eSpell_Locked, eUI_info_bar, eUI_info_bar_large, eUI_info_bar_a,
    eUI_info_bar_b, eUI_info_bar_white, eUI_tab_stats, eUI_tab_map, eUI_tab_opts, eUI_tab_vexil, eUI_tab_quest,
    eUI_pane, eUI_forge_tab_Armour, eUI_forge_tab_Minions, eUI_forge_tab_Weapons, eUI_forge_icon_axe1,
    eUI_forge_icon_axe2, eUI_forge_icon_axe3, eUI_forge_button, eUI_forge_button_h, eUI_forge_icon_equipped,
    eUI_forge_gold_counter, eUI_forge_icon_hammer1, eUI_forge_icon_hammer2, eUI_forge_icon_hammer3,
    eUI_forge_upgrade_box, eUI_forge_icon_sword1, eUI_forge_icon_sword2, eUI_forge_icon_sword3, eUI_forge_icon_armour1,
    eUI_forge_icon_armour2, eUI_forge_icon_armour3, eUI_forge_icon_armour4, eUI_forge_icon_armour5,
    eUI_forge_icon_armour6, eUI_forge_icon_armour7, eUI_forge_icon_armour8, eUI_forge_icon_armour9,
    eUI_forge_icon_armour10, eUI_forge_brown_upgradebox, eUI_forge_red_upgradebox, eUI_forge_blue_upgradebox,
    eUI_forge_green_upgradebox, eUI_aud_label, eUI_aud_sliderbar, eUI_aud_title, eUI_minus, eUI_min_label,
    eUI_min_samp_pic, eUI_min_scr_left, eUI_min_scr_right, eUI_min_sml_but, eUI_msg_box, eUI_msg_box_cast,
    eUI_msg_box_exit, eUI_msg_cncl, eUI_msg_conf, eUI_opts_aud, eUI_opts_cast, eUI_opts_exit, eUI_opts_save,
    eUI_opts_vid, eUI_plus, eUI_qu_objscr_down, eUI_qu_objscr_up, eUI_qu_obj_frame, eUI_qu_obj_tick, eUI_qu_obj_tickbox,
    eUI_qu_scr_down, eUI_qu_scr_up, eUI_qu_storytitlebox, eUI_qu_storytitlebox_h, eUI_qu_titlebox, eUI_qu_titlebox_h,
    eUI_sav_slotbox, eUI_sav_label, eUI_sav_tick, eUI_sav_tickbox, eUI_sav_title, eUI_slider, eUI_stats_blue,
    eUI_stats_brown, eUI_stats_gold, eUI_stats_green, eUI_stats_life, eUI_stats_max, eUI_stats_pic, eUI_stats_red,
    eUI_stats_str, eUI_vid_label, eUI_vid_sliderbar, eUI_vid_title, eUI_vid_plus, eUI_vid_minus, eUI_aud_plus,
    eUI_aud_minus, eUI_exit_conf, eUI_ui_worldmap, eUI_mapCastle, eUI_mapForge, eUI_mapPlace3, eUI_mapPlace4,
    eUI_mapPlace5, eUI_mapPlace6, eUI_mapPlace7, eUI_mapPlace8, eUI_mapPlace9, eUI_mapPlace10, eUI_mapPlace11,
    eUI_mapPlace12, eUI_mapPlace13, eUI_mapPlace14, eUI_mapPlace15, eUI_HealthShrine, eUI_ManaShrine, eUI_BrownSpawn,
    eUI_BlueSpawn, eUI_GreenSpawn, eUI_RedSpawn, eUI_Teleport, eUI_Quest, eUI_Exit, eUI_PlayerIcon, eArmour_0,
    eArmour_1, eArmour_2, eArmour_3, eArmour_4, eArmour_5, eArmour_6, eArmour_7, eArmour_8, eArmour_9, eArmour_10,
    eSkull, eCarousel_Up, eCarousel_Right, eCarousel_Left, eCarousel_Down, eCarousel_SpellEnergySpike,
    eCarousel_SpellChainLightning, eCarousel_SpellPowerDrain, eCarousel_SpellSlow, eCarousel_SpellPetrify,
    eCarousel_SpellTransmogrify, eCarousel_SpellShield, eCarousel_SpellFrenzy, eCarousel_AllDown, eCarousel_Brown,
    eCarousel_Red, eCarousel_Blue, eCarousel_Green, eVexilNew, head_yarlo, head_dwarf, head_varnholm, head_velkor,
    head_female_serv_a, head_female_serv_b, head_female_vill_a, head_female_vill_b, head_female_vill_c,
    head_female_vill_d, head_ulvina, head_gingseller, head_vottle, head_brondell, head_halfling, head_haddrun,
    head_zorvik, head_male_serv_a, head_male_serv_b, head_male_serv_c, head_male_serv_d, head_male_vill_a,
    head_male_vill_b, head_male_vill_c, head_male_vill_d, head_tolb, head_ysmelda, head_min_jest, head_grizzlop,
    head_quz, head_red, head_hapsel, head_toothfairy, head_morbin, head_widget, head_wolfqueen, head_elf_sentry,
    head_bandit, eHomeButtonBan, eBossBackground, eBossHealth, eBossZorvik, eBossRock, eBossWidget, eBossWolf,
    eBossYarlo, eBossVelkor, eUI_mapCastle_h2, eUI_mapForge_h2, eUI_mapPlace3_h2, eUI_mapPlace4_h2, eUI_mapPlace5_h2,
    eUI_mapPlace6_h2, eUI_mapPlace7_h2, eUI_mapPlace8_h2, eUI_mapPlace9_h2, eUI_mapPlace10_h2, eUI_mapPlace11_h2,
    eUI_mapPlace12_h2, eUI_mapPlace13_h2, eUI_mapPlace14_h2, eUI_mapPlace15_h2, eTrackableObjectIcon, eUI_TarvLoadIcon0,
    eUI_TarvLoadIcon1, eUI_TarvLoadIcon2, eUI_TarvLoadIcon3, eUI_TarvLoadIcon4, eUI_TarvLoadIcon5, eUI_TarvLoadIcon6,
    eUI_TarvLoadIcon7, eUI_P1Arrow, eUI_P2Arrow,

    eNumHudTextures,
    eHudTextureNone,
    eFirstBossIcon = eBossZorvik,
    eLastBossIcon = eBossVelkor,
};
// clang-format on
static_assert(eNumHudTextures == 301);

}  // namespace HUD
