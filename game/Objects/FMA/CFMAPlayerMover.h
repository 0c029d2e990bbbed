// On its message it asks that the player be put where it stands. No character heeds that.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

// "FMARespotPlayer"
struct FMARespotData {
    const RwMatrixTag* m_matrix;
};

class CFMAPlayerMover : public RWS::Entity<CFMAPlayerMover, CBaseBehaviour> {
public:
    CFMAPlayerMover() { RegisterMsg(m_respotMsg, "FMARespotPlayer", "RwMatrix*"); }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFMAPlayerMover> kAttributes;
    void Trigger();

    RWS::CEventId mTriggerEvent, m_respotMsg;
};
