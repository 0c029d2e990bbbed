// Marks where the players are to go. While it is switched on it answers "Objective_GetPosition" (an RwV3d*), and each
// switch is told in "Objective_BroadcastStateChange" (1 or 0).
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace HUD {

class CObjective : public RWS::Entity<CObjective, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CObjective> kAttributes;
    void Enable();
    void Disable();

    RWS::CEventId m_enableMsg, m_disableMsg, m_positionQuery{"Objective_GetPosition", "RwV3d*"},
        m_stateChanged{"Objective_BroadcastStateChange", "int"};
};

}  // namespace HUD
