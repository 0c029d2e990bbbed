// A double for a character: it stands somewhere and announces it.
#pragma once

#include "game/Objects/Triggers/Activator.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class Walker : public CBaseBehaviour {
public:
    explicit Walker(RWS::CEventId* kind = &ActivatorMessages::player_trigger) { m_activator.AddQueryTrigger(kind); }

    // One stride along the straight line. True when he has arrived.
    bool StepTowards(const NVec3& goal, float stride) {
        const NVec3 way = goal - GetNVecPos();
        const bool arrives = way.Length() <= stride;
        SetPosition(arrives ? goal : GetNVecPos() + way * (stride / way.Length()));
        return arrives;
    }

    Triggers::Activator m_activator{this};
};
