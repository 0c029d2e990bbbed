// The front end's screens. Some numbers have no screen: asking for one of them is asking for none.
#pragma once

enum EScreen {
    EScreen_FrontEndDisabled,  // no menu: the game runs
    EScreen_Start,             // the title
    EScreen_ProfileEdit,
    EScreen_ProfileSelect,
    EScreen_Main,  // the map
    EScreen_CharSelect,
    EScreen_PrimalPad,  // the main menu
    EScreen_Options,
    EScreen_AudioOptions,
    EScreen_DisplayOptions,
    EScreen_FreeplayLevel,
    EScreen_GenBackground,
    EScreen_Pause,
    EScreen_JigsawPuzzle,
    EScreen_TilePuzzle,
    EScreen_Vanity,  // a creature on its turntable
    EScreen_CrystalConsole,
    EScreen_CrystalGallery,
    EScreen_CrystalCreatures,
    EScreen_TilePuzzleSelect,
    EScreen_JigsawPuzzleSelect,
    EScreen_FMV_Viewer,
    EScreen_ZonesTransition,
    EScreen_Credits,
    EScreen_SaveNotice,
    EScreen_MAX,
};
