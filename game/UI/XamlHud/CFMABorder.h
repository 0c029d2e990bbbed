// Two bars that grow in from above and below while a scripted camera moves, and are gone at once when it ends.
// They are clear until the data gives them a colour.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace HUD {

class CFMABorder : public RWS::Entity<CFMABorder, CBaseBehaviour> {
public:
    CFMABorder();
    void HandleEvents(RWS::CMsg& msg) override;

    float GetHeight() const;  // of each bar, in pixels

private:
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Render(const RWS::MainLoop::sUpdateData& frame);

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFMABorder> kAttributes;

    RWS::CEventId m_startMsg, m_killMsg, m_activeQuery, m_enabledQuery;
    bool m_showBorder = false;
    float m_borderTimer = 0;
    RwRGBA m_colour{0, 0, 0, 0};
};

}  // namespace HUD
