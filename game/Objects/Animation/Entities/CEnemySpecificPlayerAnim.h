// The entity by which a zone hands the first player's character the animations that it needs only there.
//
// It tries once, when it first reads its attributes. The animations stay with him until their resources go.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

class CEnemySpecificPlayerAnim : public CBaseBehaviour {
public:
    explicit CEnemySpecificPlayerAnim(const RWS::CAttributePacket&) {}
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

private:
    static const RWS::ClassId kClassId;
    bool bDone = false;
};
