// The entity that brings the animations which stay for the whole game: all that are attached to it.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Animation {

class CAnimationHolder : public CBaseBehaviour {
public:
    explicit CAnimationHolder(const RWS::CAttributePacket&) {}
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void PostCreate(const RWS::CAttributePacket* packet) override;

private:
    static const RWS::ClassId kClassId;
    uint32_t mGlobalAnimCount = 0;
};

}  // namespace Animation
