// The base of the area triggers that are a box. It stays where the data has placed it.
#pragma once

#include "game/Objects/Triggers/Areas/AreaTriggerBase.h"
#include "game/Objects/Triggers/UnitBox.h"

namespace Triggers {

class AreaTriggerBoxLogic : public AreaTriggerBase {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override {
        AreaTriggerBase::HandleAttributes(packet);
        m_box.SetMatrix(*GetMatrix());
    }
    bool PointInsideGeometry(const RwV3d* point) const override { return m_box.Contains(*point); }
    bool LineIntersectGeometry(const RwLine* line) const override { return m_box.MayTouch(*line); }

private:
    UnitBox m_box;
};

}  // namespace Triggers
