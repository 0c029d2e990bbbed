/*
 * Keeps a list of test windows read from an XML file and brings each one's loaded state in line
 * with a switch in the debug menu. The menu or SwitchOn only sets the wanted flag; the next tick
 * that carries data compares it with the actual one and loads or unloads. Loading also adds an
 * entry for each storyboard of the window. Allocate has to come before Instance is of use, and
 * Initialise has to run before there is anything to switch.
 */
#include "game/UI/UITester/UITester.h"

#include <memory>
#include <utility>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Plova/Animation/Storyboard.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "game/misc/XmlParser.h"

namespace {

UITester* g_pUITester = nullptr;

}  // namespace

void CAnimDbgHandler::EditFunc(int step) {
    Plova::UIManager::GetInstance()->StartAnimation(m_win.c_str(), m_anim.c_str(),
                                                    step < 0 ? Plova::EAnimPlay_Backwards : Plova::EAnimPlay_Forwards);
}

void UITester::Allocate() {
    if (!g_pUITester) g_pUITester = new UITester;
}
void UITester::Release() { delete std::exchange(g_pUITester, nullptr); }
UITester* UITester::Instance() { return g_pUITester; }

UITester::UITester() {
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
}

// Streams and windows end with the program.
UITester::~UITester() { RWS::DebugMenu::Remove(m_group); }

void UITester::Initialise() {
    constexpr int kLongestId = 250, kLongestStream = 255;
    m_group = RWS::DebugMenu::Add("UI Tester", RWS::DebugMenu::Add("UI"));
    if (!RWS::FileSystem::Exists("UITester.xml")) return;
    const std::unique_ptr<char[]> list(RWS::FileSystem::LoadFile("UITester.xml", nullptr, 1));
    if (!list) return;
    for (XmlParser xml(list.get()); xml.ParseTag() == XmlParser::eTag;) {
        char id[kLongestId + 1], stream[kLongestStream + 1];
        if (!xml.IsOpeningTag("xaml") || !xml.GetAttributeString("id", id, sizeof id)) continue;
        xml.GetAttributeString("stream", stream, sizeof stream);
        // The menu entry below keeps hold of the node's own flag, so the node must be in its final
        // place first. A std::list never moves its elements when it grows.
        UITestNode& node = mpTestNodes.emplace_back();
        // An id of UI_Pause gives "UI_Pause.xaml", which is both the file to load and the name of
        // the window.
        node.mpXAMLName = std::string(id) + ".xaml";
        node.mpDataName = stream;
        node.entry = RWS::DebugMenu::Add(node.mpXAMLName.c_str(), m_group);
        RWS::DebugMenu::Add("Loaded", node.mLoadXAML, node.entry);
    }
}

// Takes the id without ".xaml". It only sets the flag, so the window isn't there yet when this
// returns true.
bool UITester::SwitchOn(const std::string& id) {
    for (UITestNode& node : mpTestNodes) {
        if (node.mpXAMLName == id + ".xaml") return node.mLoadXAML = true;
    }
    return false;
}

void UITester::HandleEvents(RWS::CMsg& msg) {
    if (!msg.pData) return;
    for (UITestNode& node : mpTestNodes) {
        if (node.mLoadXAML != node.mXAMLLoaded) node.mLoadXAML ? Load(node) : Unload(node);
    }
}

void UITester::Load(UITestNode& node) {
    // Set before anything can fail: otherwise a window that doesn't load would be tried again in
    // every tick. To try again, switch it off and on.
    node.mXAMLLoaded = true;
    if (!node.mpDataName.empty()) node.mpPlovaAssets = RWS::FileSystem::StreamFile(node.mpDataName.c_str());
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    const char* name = node.mpXAMLName.c_str();
    if (!windows.LoadWindow(name, name)) return;
    for (const Plova::Storyboard* storyboard : windows.GetWindow(name)->GetResources().GetStoryboards()) {
        const std::string label = node.mpXAMLName + " : " + storyboard->GetNameString();
        RWS::DebugMenu::Add(label.c_str(), &node.storyboards.emplace_back(name, storyboard->GetNameString()),
                            node.entry);
    }
}

void UITester::Unload(UITestNode& node) {
    node.mXAMLLoaded = false;
    node.storyboards.clear();  // their entries go with them
    // The reverse of Load: the window goes first, then the stream with the textures it was using.
    Plova::UIManager::GetInstance()->RemoveWindow(node.mpXAMLName.c_str());
    delete std::exchange(node.mpPlovaAssets, nullptr);
}
