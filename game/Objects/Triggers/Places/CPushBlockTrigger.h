// The spot that a block is to be pushed to: tells when one arrives and when it leaves, and tells the block how to
// settle.
//
// Blocks make themselves known by a message that carries them. Only x and z count.
#pragma once

#include <vector>

#include "game/PersistantData/SavedState.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

// "Interaction::SetPushBlockState"
struct CPushObjectState {
    int mSnapToPosition = 0;
    RwV3d mPosition;
    int mDeactivate = 0;
    float mDropDist = 0, mDropAcceleration = 3, mDropMaxVelocity = 3;
};

namespace Triggers {

class CPushBlockTrigger : public RWS::Entity<CPushBlockTrigger, CBaseBehaviour> {
public:
    void PostCreate(const RWS::CAttributePacket*) override { m_savedActive.Restore(mActive); }

private:
    using Block = RWS::WeakPtr<RWS::CEventHandler>;

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPushBlockTrigger> kAttributes;
    void Activate() { m_savedActive.Write(mActive = 1); }
    void Deactivate() { m_savedActive.Write(mActive = 0); }
    void RegisterBlock(RWS::CMsg& msg);
    void Tick();
    bool IsOnSpot(const Block& block) const;
    void Capture(const Block& block);

    RWS::CEventId mActivateMsg, mDeactivateMsg, mOnEnterMsg, mOnExitMsg, mTriggerRegisterRequestMsg;
    RWS::CEventId m_getPosition{"Interaction::GetPushBlockPosition"}, m_setState{"Interaction::SetPushBlockState"};
    int mActive = 1;
    Settings::SavedState m_savedActive{*this, "_Active"};
    float mRadius = 0;
    CPushObjectState m_settle;  // what an arriving block is told

    std::vector<Block> mPushBlocks;
    Block mpContainedPushBlock;
};

}  // namespace Triggers
