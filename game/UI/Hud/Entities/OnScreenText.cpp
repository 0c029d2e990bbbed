#include "game/UI/Hud/Entities/OnScreenText.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Locale/Locale.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Hud/Entities/PackedColour.h"
#include "game/UI/Hud/Layout/sUILayout.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/UI_Manager.h"

namespace HUD {

const RWS::ClassId OnScreenText::kClassId = RWS::CClassFactory::Registrar<OnScreenText>("OnScreenText");

const RWS::AttributeTable<OnScreenText> OnScreenText::kAttributes = {
    {0, &OnScreenText::m_enableMsg, &OnScreenText::FadeIn},
    {1, &OnScreenText::m_disableMsg, &OnScreenText::FadeOut},
    {2, 5, &OnScreenText::ReadBox},
    {6, RWS::Choice<Font::eJustifyExpand + 1, &OnScreenText::m_justification>},
    {7, &OnScreenText::m_pointSize},
    {9, [](OnScreenText& self, const auto& command) { self.m_color = UnpackColour(command.GetAs_RwUInt32()); }},
    {10, &OnScreenText::ReadText},
    {RWS::iMsgRenderPrepared, &OnScreenText::Render},
};

OnScreenText::OnScreenText()
    : sFadeable(8), m_boundingRect{0, 0, sUILayout::DeviceWidth(), sUILayout::DeviceHeight()} {}

void OnScreenText::ReadBox(const RWS::CAttributeCommand& command) {
    constexpr float Font::BBox::*kParts[] = {&Font::BBox::x, &Font::BBox::y, &Font::BBox::w, &Font::BBox::h};
    m_boundingRect.*kParts[command.GetCommandId() - 2] = static_cast<float>(command.GetAs_int());
}

void OnScreenText::ReadText(const RWS::CAttributeCommand& command) {
    m_text = Locale::FindString(command.GetAs_char_ptr());
}

void OnScreenText::Render() {
    if (!m_text) return;
    UpdateAlpha();
    const Font::CFont* font = GetTitleFont();
    if (actualAlpha == 0 || UI_Manager::UIBusy() || !font) return;
    const auto faded = [this](int channel) { return static_cast<RwUInt8>(channel * actualAlpha / kOpaque); };
    const RwRGBA colour{faded(m_color.red), faded(m_color.green), faded(m_color.blue), faded(kOpaque)};
    font->Print(m_text, &m_boundingRect, m_pointSize, &colour, m_justification, Font::eJustifyVtTop);
}

}  // namespace HUD
