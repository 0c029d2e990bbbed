// On a message, hurts the first player when he is within its radius.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CAreaDamageSphere : public RWS::Entity<CAreaDamageSphere, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CAreaDamageSphere> kAttributes;
    void ReadRadius(const RWS::CAttributeCommand& command) {
        m_dmgRadSqr = command.GetAs_float() * command.GetAs_float();
    }
    bool IsInside(const NVec3& point) const { return point.SquareDistance(GetNVecPos()) < m_dmgRadSqr; }
    void Hit();

    RWS::CEventId m_trigger;
    float m_damage = 0, m_dmgRadSqr = 0;
    bool m_player = false;  // without this it hurts nobody
};

}  // namespace Triggers
