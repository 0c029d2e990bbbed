// Holds animations for the player's scripted sequences, and gives them to the character that a message carries.
//
// No type of target has such a message yet, so it links none.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CFMAPlayerAnim : public RWS::Entity<CFMAPlayerAnim, CBaseBehaviour> {
public:
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFMAPlayerAnim> kAttributes;

    std::vector<const RWSGUID*> mAnimList;
    int mTargetType = 0;
    const RWS::CEventId* mEvent = nullptr;
};
