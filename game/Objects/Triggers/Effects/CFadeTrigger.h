// Fades the picture to black, or back, and says when the fader stands still, also while the game is paused.
#pragma once

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Triggers {

class CFadeTrigger : public RWS::Entity<CFadeTrigger, CBaseBehaviour> {
public:
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFadeTrigger> kAttributes;
    void ReadMode(const RWS::CAttributeCommand& command);
    void Start();
    void Tick();

    RWS::CEventId mMsgTrigger, mMsgOnFinished;
    CZoneManager::sTransitionData mFadeInfo = CZoneManager::sDefaultTransitionOut;  // its mode and time count
};

}  // namespace Triggers
