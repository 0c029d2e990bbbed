#include "game/System/BootMenu/CBootMenuManager.h"

#include <cmath>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/System/Core/Debug.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/XmlParser.h"

namespace BootMenu {

static CBootMenuManager* s_instance = nullptr;

void CBootMenuManager::Create() { s_instance = new CBootMenuManager; }

void CBootMenuManager::Release() {
    delete s_instance;
    s_instance = nullptr;
}

CBootMenuManager* CBootMenuManager::GetInstance() { return s_instance; }

CBootMenuManager::CBootMenuManager() {
    const std::unique_ptr<char[]> text(RWS::FileSystem::LoadFile("bootmenu.xml", nullptr, 1));
    if (!text) RWS_WARNING("\"bootmenu.xml\" is missing: no zone is known");
    if (text) Read(text.get());
    LinkMsg(RWS::iMsgRenderPrepared);
}

CBootMenuManager::~CBootMenuManager() { SetActive(false); }

void CBootMenuManager::Read(const char* text) {
    XmlParser xml(text, true);
    const auto get = [&](const char* attribute) {
        char value[128];
        xml.GetAttributeString(attribute, value, sizeof value);
        return std::string(value);
    };
    CBootEntity* level = &m_root;
    XmlParser::eResult result;
    while ((result = xml.ParseTag()) == XmlParser::eTag) {
        const std::string name = get("name"), target = get("target");
        if (xml.IsOpeningTag("level")) level = m_root.Add(CBootEntity::eLevel, name.c_str());
        if (xml.IsClosingTag("level")) level = &m_root;
        if (xml.IsOpeningTag("zone")) {
            const std::string zone = get("zone");
            level->Add(CBootEntity::eZone, name.c_str())
                ->SetZone((zone.empty() ? name : zone).c_str(), get("filter").c_str(), get("textures").c_str());
        }
        if (xml.IsOpeningTag("link")) m_root.Add(CBootEntity::eLink, name.c_str())->SetZone(target.c_str(), "", "");
        if (xml.IsOpeningTag("game")) m_root.Add(CBootEntity::eGame, name.c_str());
        if (xml.IsOpeningTag("quickboot") && m_quickBoot.empty()) m_quickBoot = target;
    }
    if (result != XmlParser::eEnd) RWS_WARNING("\"bootmenu.xml\" is damaged");
}

const CBootEntity* CBootMenuManager::GetQuickBoot() const {
    return m_quickBoot.empty() ? nullptr : m_root.FindByName(m_quickBoot.c_str());
}

void CBootMenuManager::SetActive(bool active) {
    if (!kDeveloper || m_active == active) return;
    m_active = active;
    using namespace FullScreenEffects;
    (active ? SetGammaDisableFlags : ClrGammaDisableFlags)(kGammaOffForBootMenu);
    for (HeldButton& button : m_buttons) button.Ignore();
}

void CBootMenuManager::PadInput(RWS::DebugMenu::ButtonID button, float value) {
    using namespace RWS::DebugMenu;
    const bool isStick = button == MenuX || button == MenuY;
    if (!m_active || !m_buttons[button].Update(isStick ? std::abs(value) > 0.5f : value != 0)) return;
    if (button == MenuReset) m_selected = 0;
    if (button == ItemUp || (button == MenuY && value > 0)) Move(-1);
    if (button == ItemDown || (button == MenuY && value < 0)) Move(1);
    if (button == ItemSelect || button == ItemRight) Open();
    if (button == ItemLeft) Leave();
}

void CBootMenuManager::Move(int lines) {
    const size_t count = m_folder->GetChildren().size();
    if (count) m_selected = (m_selected + count + static_cast<size_t>(lines)) % count;
}

void CBootMenuManager::Open() {
    if (m_folder->GetChildren().empty()) return;
    const CBootEntity* entity = m_folder->GetChildren()[m_selected].get();
    if (entity->GetType() == CBootEntity::eLevel) {
        m_folder = entity;
        m_selected = 0;
    } else {
        entity->LaunchZone();
        SetActive(false);
    }
}

void CBootMenuManager::Leave() {
    const CBootEntity* above = m_folder->GetParent();
    if (!above) return SetActive(!CZoneManager::GetInstance()->GetActiveZone());
    m_selected = 0;
    while (above->GetChildren()[m_selected].get() != m_folder) ++m_selected;
    m_folder = above;
}

void CBootMenuManager::HandleEvents(RWS::CMsg&) {
    if constexpr (kDeveloper) {
        if (m_active) m_view.Draw(*m_folder, m_selected);
    }
}

}  // namespace BootMenu
