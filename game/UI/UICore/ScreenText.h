// A line of text that a message sets off: it fades in, stays, fades out and says so. A pause hides it and holds it.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Font/CFont.h"
#include "game/System/mainloop/MainLoop.h"

namespace UI {

class ScreenText : public RWS::Entity<ScreenText, CBaseBehaviour> {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<ScreenText> kAttributes;
    void ReadText(const RWS::CAttributeCommand& command);
    void ReadBox(const RWS::CAttributeCommand& command);
    void Start();
    void Clear();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Render();
    void SetShowing(bool showing);

    RWS::CEventId m_triggerEvent, m_finishEvent, m_clearEvent;
    const char16_t* m_pTextString = nullptr;
    Font::BBox m_boundingBox;  // in pixels
    Font::eJustify m_justification = Font::eJustifyLeft;
    RwRGBA m_renderColour{255, 255, 255, 255};
    float m_textSize = 0;
    float m_fadeInEnd = 0, m_fadeOutEnd = 0, m_displayEnd = 0;  // seconds from the start
    float m_timer = 0;
    const Font::CFont* m_pFont = nullptr;
};

}  // namespace UI
