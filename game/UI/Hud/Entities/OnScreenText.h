// A text in a box on the picture, which two messages fade in and out. It has no shadow: give it a dark place.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/UI/Hud/Values/sFadeable.h"

namespace HUD {

class OnScreenText : public RWS::Entity<OnScreenText, CBaseBehaviour>, public sFadeable {
public:
    OnScreenText();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<OnScreenText> kAttributes;
    void ReadBox(const RWS::CAttributeCommand& command);
    void ReadText(const RWS::CAttributeCommand& command);
    void FadeIn() { desiredAlpha = kOpaque; }
    void FadeOut() { desiredAlpha = 0; }
    void Render();

    const char16_t* m_text = nullptr;
    float m_pointSize = 16;
    RwRGBA m_color{255, 255, 255, 255};  // its alpha doesn't count
    Font::BBox m_boundingRect;           // in pixels
    Font::eJustify m_justification = Font::eJustifyCentre;
    RWS::CEventId m_enableMsg, m_disableMsg;
};

}  // namespace HUD
