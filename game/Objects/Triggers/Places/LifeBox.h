// A box that can be asked whether a point is in it, and does nothing by itself.
#pragma once

#include "game/Objects/Triggers/UnitBox.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class LifeBox : public CBaseBehaviour {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    virtual bool PointInsideGeometry(const RwV3d* point) const { return m_box.Contains(*point); }

private:
    static const RWS::ClassId kClassId;
    UnitBox m_box;
};

}  // namespace Triggers
