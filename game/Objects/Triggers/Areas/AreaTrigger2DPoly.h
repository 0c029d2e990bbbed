// An area of any height over the polygon that is attached; sends one message for an entry and one for an exit.
//
// The last corner is joined to the first. Without a polygon nobody is ever inside.
#pragma once

#include <span>

#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Triggers/Areas/AreaTriggerBase.h"
#include "game/System/Types/PolygonArea.h"

namespace Triggers {

class AreaTrigger2DPoly : public RWS::Entity<AreaTrigger2DPoly, AreaTriggerBase> {
public:
    explicit AreaTrigger2DPoly(const RWS::CAttributePacket& packet) { m_PolyArea.LoadResource(packet); }

    bool PointInsideGeometry(const RwV3d* point) const override;
    bool LineIntersectGeometry(const RwLine* line) const override;  // it meets the outline
    void EnterEvent(RWS::CEventHandler* activator) override { Characters::SendMsgAbout(m_EnterEvent, activator); }
    void ExitEvent(RWS::CEventHandler* activator) override { Characters::SendMsgAbout(m_ExitEvent, activator); }
    void DebugToolsRender() const { m_PolyArea.Render(true); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<AreaTrigger2DPoly> kAttributes;
    std::span<const RwV3d> GetCorners() const;  // none, or three at least

    PolygonArea::PolygonAreaHandler m_PolyArea;
    RWS::CEventId m_EnterEvent, m_ExitEvent;
};

}  // namespace Triggers
