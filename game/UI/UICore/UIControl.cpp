/*
 * Builds controls from XML tags, passes drawing and updates down to their children, and moves the
 * focus between them. A pad command goes to the focused control's callback first, which may stop
 * it. After that the control follows its named link for that command, or hands the command to its
 * parent if it has none. Links are kept as names and looked up in the manager at each press, so a
 * tag may name a control that is made later.
 */
#include "game/UI/UICore/UIControl.h"

#include <algorithm>
#include <utility>

#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/UI/UICore/UIManagerOld.h"
#include "game/misc/StringHash.h"
#include "game/misc/XmlParser.h"

namespace UI {

// The attributes come first because the manager compares the hashed ID when it registers the
// control. Without a tag the control has no ID, isn't registered and isn't added to the parent.
UIControl::UIControl(const XmlParser* xml, UIManager* manager, UIControl* parent) : m_pUIManager(manager) {
    RWS_ASSERT(manager, "No UI manager ptr passed to control - control will be useless");
    if (!xml) return;
    ReadAttributes(*xml);
    if (manager) manager->AddControlToRegister(this);
    if (parent) parent->AddCtrlToParent(this);
}

// Clears the pointers to this control in the manager, the parent and the children. The children
// live on without a parent.
UIControl::~UIControl() {
    if (m_pUIManager) m_pUIManager->Forget(this);
    if (m_pParent) m_pParent->RemoveCtrlFromParent(this);
    for (UIControl* child : m_Children) child->m_pParent = nullptr;
}

void UIControl::ReadAttributes(const XmlParser& xml) {
    const auto readName = [&](const char* attribute, std::string& name) {
        constexpr int kLongest = 128;
        char text[kLongest + 1];
        if (xml.GetAttributeString(attribute, text, sizeof text) && *text) name = text;
    };
    readName("id", m_pcControlID);
    m_uiControlIDHash = UTILS::GetStringHashCI(GetControlIDName());
    if (m_pcControlID.empty()) RWS_WARNING("No ID for control - control will be useless");
    xml.GetAttributeBool("default_active", m_bIsDefaultActiveControl);
    m_bHasFocus = m_bIsDefaultActiveControl;
    xml.GetAttributeFloat("xpos", m_rX);
    xml.GetAttributeFloat("ypos", m_rY);
    xml.GetAttributeFloat("width", m_rW);
    xml.GetAttributeFloat("height", m_rH);
    xml.GetAttributeBool("noscale", m_bNoScale);
    if (unsigned colour; xml.GetAttributeUnsignedInt("colour", colour)) {
        // The colour is packed as red, green, blue, alpha from the top byte down: 0xFF8000C0 gives
        // 255, 128, 0, 192.
        const auto byte = [colour](int shift) { return static_cast<RwUInt8>(colour >> shift); };
        m_Colour = {byte(24), byte(16), byte(8), byte(0)};
    }
    for (int command = 0; command < eNum_NavCommands; ++command)
        readName(aNavXMLCommands[command], m_ControlNavPtr[command]);
    // Read after the plain links, so that a tag's onaccept or oncancel wins over the link of
    // whichever button has that role.
    if (IsNavCommand(GetMenuAccept())) readName("onaccept", m_ControlNavPtr[GetMenuAccept()]);
    if (IsNavCommand(GetMenuCancel())) readName("oncancel", m_ControlNavPtr[GetMenuCancel()]);
    xml.GetAttributeBool("render_on_render_scene_msg", m_bRenderSceneMsg);
    xml.GetAttributeBool("unlock_completegame", m_bUnlockOnGameCompletion);
}

void UIControl::Render(RwCamera* camera) {
    if (!m_bVisible) return;
    RWS_ASSERT(!m_pParent || !m_pParent->m_pParent, "EEP!");
    for (UIControl* child : m_Children) child->Render(camera);
}

void UIControl::RenderScene(RwCamera* camera) {
    if (!m_bVisible) return;
    for (UIControl* child : m_Children) {
        if (child->m_bRenderSceneMsg) child->RenderScene(camera);
    }
}

void UIControl::Update(const RWS::MainLoop::sUpdateData& frame) {
    for (UIControl* child : m_Children) child->Update(frame);
}

void UIControl::OnActivate(UIControl* previous) {
    // The old control lets go before this one takes the focus. A control may link to itself, and
    // the other way round it would end up without any.
    if (previous) previous->OnDeactivate();
    m_bHasFocus = true;
    ProcessCallback(eCmd_OnActivate);
}

void UIControl::OnDeactivate() {
    ProcessCallback(eCmd_OnDeactivate);
    m_bHasFocus = false;
}

void UIControl::AllocateMem() {
    m_bVisible = true;
    if (m_bUnlockOnGameCompletion) m_bIsGrey = false;
}

void UIControl::ProcessCommand(const sCommandPacket* packet) {
    RWS_ASSERT(packet, "NULL command passed to control's Process Command func");
    if (!packet) return;
    const eUI_Command command = packet->mCommand;
    if (command <= eCmd_OnThumbX || (command >= eCmd_OnCrossHeld && command <= eCmd_OnRShoulderReleased) ||
        command == GetMenuAccept() || command == GetMenuCancel()) {
        ProcessPadInput(command, packet->mrValue);
    }
}

// A link that leads to no usable control ends the command here: only a control without a link
// passes it to the parent, whose own callback and link then get their turn. Commands beyond
// eCmd_OnThumbX, such as the held ones, stop here too unless a subclass takes them.
void UIControl::ProcessPadInput(eUI_Command command, float value) {
    if (command == eCmd_OnThumbX) return OnLeftAnalogueX(value);
    if (command == eCmd_OnThumbY) return OnLeftAnalogueY(value);
    if (command > eCmd_OnThumbX || !ProcessCallback(command)) return;
    if (GetNavControlName(command) && m_pUIManager) {
        if (UIControl* neighbour = FindNeighbour(command)) {
            neighbour->RecieveInput(command, this);
            PlaySound(command, true);
        }
    } else if (m_pParent) {
        DBG_SECTION(DCS_GUI, "No navigation link for %s for control \"%s\" - passing up the hierarchy",
                    aNavXMLCommands[command], GetControlIDName());
        m_pParent->ProcessPadInput(command, value);
    } else {
        DBG_SECTION(DCS_GUI, "No navigation link for %s for control \"%s\" - input ignored", aNavXMLCommands[command],
                    GetControlIDName());
        PlaySound(command, false);
    }
}

// The steps are counted: grey controls may form a ring that never leads back here.
UIControl* UIControl::FindNeighbour(eUI_Command command) const {
    // Follows the same command's link through grey controls: if down leads to a grey B and B's
    // down to C, C is the answer. An unknown name, a grey control without a link or a way back to
    // the start gives null, and the focus stays. The caller has to check the manager first.
    const UIControl* from = this;
    for (size_t steps = m_pUIManager->CountControls(); steps > 0; --steps) {
        UIControl* next = m_pUIManager->FindControlByName(from->GetNavControlName(command));
        if (!next || (next == this && from != this)) break;
        if (!next->m_bIsGrey) return next;
        from = next;
    }
    return nullptr;
}

void UIControl::RecieveInput(eUI_Command command, UIControl* from) {
    OnActivate(from);
    DBG_SECTION(DCS_GUI, "Control \"%s\" recv %s and is now active", GetControlIDName(),
                IsNavCommand(command) ? aNavXMLCommands[command] : "");
}

bool UIControl::PlaySound(eUI_Command command, bool) { return m_pUIManager && m_pUIManager->GetUISoundPlay(command); }

void UIControl::AdjustTextureRefCount(bool up) {
    for (UIControl* child : m_Children) child->AdjustTextureRefCount(up);
}

void UIControl::ResetChildrenOnNotifyQuit() {
    for (UIControl* child : m_Children) {
        child->SetIsActive(false);
        child->ResetChildrenOnNotifyQuit();
        if (child->m_bIsDefaultActiveControl) child->SetIsActive(true);
    }
}

void UIControl::ChangeControlColour(const RwRGBA* colour) {
    if (colour) m_Colour = *colour;
}

void UIControl::AddCtrlToParent(UIControl* child) {
    if (!child) return;
    m_Children.push_back(child);
    child->m_pParent = this;
}

// A child that isn't in this list keeps its parent pointer, as it may belong to another control.
void UIControl::RemoveCtrlFromParent(UIControl* child) {
    if (std::erase(m_Children, child) > 0) child->m_pParent = nullptr;
}

void UIControl::AddCallback(eUI_Command command, Callback callback) {
    RWS_ASSERT(callback, "Invalid function pointer passed to add callback function");
    if (callback && IsNavCommand(command)) m_ControlCallback[command] = callback;
}

// True means carry on, which is also the answer when there is no callback. The range test has to
// come first, since the command is the index.
bool UIControl::ProcessCallback(eUI_Command command) {
    return !IsNavCommand(command) || !m_ControlCallback[command] || m_ControlCallback[command](command, this);
}

// The first visible child with the focus wins, in the order they were added. Only direct children
// are asked, not theirs.
UIControl* UIControl::GetChildWithFocus() const {
    const auto focused = std::ranges::find_if(m_Children, &UIControl::HasFocus);
    if (focused != m_Children.end()) return *focused;
    return m_pParent ? m_pParent->GetChildWithFocus() : nullptr;
}

void UIControl::ResetChildrenToDefaultFocusOnActivate() {
    // All are cleared before the first OnActivate, so that its callback doesn't meet a focus left
    // from before.
    for (UIControl* child : m_Children) child->SetIsActive(false);
    for (UIControl* child : m_Children) {
        if (child->m_bIsDefaultActiveControl) child->OnActivate(nullptr);
    }
}

const char* UIControl::GetNavControlName(eUI_Command command) const {
    return IsNavCommand(command) && !m_ControlNavPtr[command].empty() ? m_ControlNavPtr[command].c_str() : nullptr;
}

}  // namespace UI
