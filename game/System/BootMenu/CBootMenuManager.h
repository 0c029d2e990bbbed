// The registry of levels and zones, read from "bootmenu.xml", and the developers' menu that starts them.
//
//     <bootmenu>
//       <level name="EnForest1"> <zone name="EnForest11" filter="" textures="ForestShared"/> </level>
//       <link name="Work in progress" target="EnForest11"/>
//       <quickboot target="EnForest11"/>
//     </bootmenu>
//
// A zone's stream has its name unless the attribute "zone" gives another. The registry exists in every configuration,
// the menu is never active in game_final.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/BootMenu/CBootEntity.h"
#include "game/System/BootMenu/DebugView/BootMenuView.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/DebugMenu/HeldButton.h"

namespace BootMenu {

class CBootMenuManager : public RWS::CEventHandler {
public:
    static void Create();
    static void Release();
    static CBootMenuManager* GetInstance();  // null before the program is up

    const CBootEntity* GetRootEntity() const { return &m_root; }
    const CBootEntity* GetQuickBoot() const;  // that the file wants started instead of the menu, or null

    bool IsActive() const { return m_active; }
    void SetActive(bool active);
    void PadInput(RWS::DebugMenu::ButtonID button, float value);  // once a frame; not 0: held

    void HandleEvents(RWS::CMsg& msg) override;

private:
    CBootMenuManager();
    ~CBootMenuManager() override;

    void Read(const char* text);
    void Move(int lines);
    void Open();   // the selected level, or the selected zone's play
    void Leave();  // to what is above, or the zone that is played

    CBootEntity m_root{CBootEntity::eRoot, "Levels", nullptr};
    std::string m_quickBoot;

    bool m_active = false;
    const CBootEntity* m_folder = &m_root;  // whose children are shown
    size_t m_selected = 0;
    BootMenuView m_view;
    HeldButton m_buttons[RWS::DebugMenu::kButtonCount];
};

}  // namespace BootMenu
