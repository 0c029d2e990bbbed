// The black bars above and below a cutscene. They come at once the first time, and slide for a second ever after.
//
// Beside the messages that the data names it hears "IGC_EnableBorder" (on or off in the data word), "GetBorderRects"
// (sBorderRects*) and "MsgGetBorderHeight" (int*), and tells of each change with "IGC_BroadcastBorderState".
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Font/CFont.h"

namespace IGC {

struct sBorderRects {
    Font::BBox top, bottom;
};

class IGCBorder : public RWS::Entity<IGCBorder, CBaseBehaviour> {
public:
    IGCBorder();

    void HandleEvents(RWS::CMsg& msg) override;

    static int GetBorderHeight();  // of a bar that is all there, in pixels
    void Enable(bool on);
    void GetRects(Font::BBox* top, Font::BBox* bottom) const;  // either may be null

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<IGCBorder> kAttributes;

    void SwitchOn() { Enable(true); }
    void SwitchOff() { Enable(false); }
    void UpdateBorderHeight();
    void Render(RWS::CMsg& msg);

    RWS::CEventId m_msgRecvEnableBorder, m_msgRecvDisableBorder;
    RWS::CEventId m_enableMsg, m_broadcastMsg{"IGC_BroadcastBorderState", "BOOL"}, m_rectsMsg, m_heightMsg;
    float m_anim = 0;  // radians, a quarter turn for a slide
    bool m_bBorderActive = false;
    int m_borderHeight = 0;
};

}  // namespace IGC
