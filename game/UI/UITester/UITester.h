// For developers: shows windows without the game, and plays their storyboards, from "UI" / "UI Tester" in the debug
// menu.
//
// "UITester.xml" lists them, each with the stream of its textures: <xaml id="UI_Pause" stream="FrontEnd"/>. A window is
// read anew each time that it is switched on. game_final doesn't have this: call it under `if constexpr (kDeveloper)`.
#pragma once

#include <list>
#include <string>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace RWS::AssetTracker {
class CAssetList;
}

// A storyboard's entry: right plays it, left plays it backwards.
class CAnimDbgHandler : public RWS::DebugMenu::CCustomItem {
public:
    CAnimDbgHandler(const char* window, const char* storyboard) : m_win(window), m_anim(storyboard) {}
    void EditFunc(int step) override;

private:
    std::string m_win, m_anim;
};

struct UITestNode {
    std::string mpXAMLName;  // of the file and of the window
    std::string mpDataName;
    bool mLoadXAML = false;
    bool mXAMLLoaded = false;
    RWS::AssetTracker::CAssetList* mpPlovaAssets = nullptr;
    RWS::DebugMenu::CEntry* entry = nullptr;
    std::list<CAnimDbgHandler> storyboards;
};

class UITester : public RWS::CEventHandler {
public:
    static void Allocate();
    static void Release();
    static UITester* Instance();

    void Initialise();
    bool SwitchOn(const std::string& id);  // false when it isn't listed
    void HandleEvents(RWS::CMsg& msg) override;

private:
    UITester();
    ~UITester() override;

    static void Load(UITestNode& node);
    static void Unload(UITestNode& node);

    std::list<UITestNode> mpTestNodes;  // the debug menu points into them
    RWS::DebugMenu::CEntry* m_group = nullptr;
};
