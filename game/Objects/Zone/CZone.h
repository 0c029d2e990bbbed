// One section of a level: the world that its entities are in.
#pragma once

#include "game/QuorveFrameWork/CBaseBehaviour.h"

struct RpWorld;

class CZone : public CBaseBehaviour {
public:
    explicit CZone(const RWS::CAttributePacket& packet);
    ~CZone() override;

    RpWorld* GetWorld() const { return mWorld; }

private:
    RpWorld* mWorld;  // the resource's
};
