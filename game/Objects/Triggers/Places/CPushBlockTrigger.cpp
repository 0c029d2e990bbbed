#include "game/Objects/Triggers/Places/CPushBlockTrigger.h"

#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Triggers {

const RWS::ClassId CPushBlockTrigger::kClassId = RWS::CClassFactory::Registrar<CPushBlockTrigger>("CPushBlockTrigger");

const RWS::AttributeTable<CPushBlockTrigger> CPushBlockTrigger::kAttributes = {
    {RWS::iMsgRunningTick, &CPushBlockTrigger::Tick},
    {0, &CPushBlockTrigger::mActivateMsg, &CPushBlockTrigger::Activate},
    {1, &CPushBlockTrigger::mDeactivateMsg, &CPushBlockTrigger::Deactivate},
    {2, &CPushBlockTrigger::mOnEnterMsg},
    {3, &CPushBlockTrigger::mOnExitMsg},
    {4, &CPushBlockTrigger::mTriggerRegisterRequestMsg, &CPushBlockTrigger::RegisterBlock, Characters::kHandlerFormat},
    {5, &CPushBlockTrigger::mActive},
    {6, &CPushBlockTrigger::mRadius},
    {7, RWS::Into<&CPushBlockTrigger::m_settle, &CPushObjectState::mSnapToPosition>},
    {8, RWS::Into<&CPushBlockTrigger::m_settle, &CPushObjectState::mDeactivate>},
    {9, RWS::Into<&CPushBlockTrigger::m_settle, &CPushObjectState::mDropDist>},
    {10, RWS::Into<&CPushBlockTrigger::m_settle, &CPushObjectState::mDropAcceleration>},
    {11, RWS::Into<&CPushBlockTrigger::m_settle, &CPushObjectState::mDropMaxVelocity>},
    {12, RWS::Into<&CPushBlockTrigger::m_savedActive>},
};

void CPushBlockTrigger::RegisterBlock(RWS::CMsg& msg) {
    std::erase(mPushBlocks, nullptr);  // those that are gone
    if (RWS::CEventHandler* block = Characters::GetHandlerInMsg(msg)) mPushBlocks.push_back(block);
}

void CPushBlockTrigger::Tick() {
    if (!mActive) return;
    if (mpContainedPushBlock) {
        if (IsOnSpot(mpContainedPushBlock)) return;
        mpContainedPushBlock = nullptr;
        RWS::SendMsg(mOnExitMsg);
        return;
    }
    // By index, and with a copy: what an arrival sets off may bring further blocks.
    for (size_t i = 0; i < mPushBlocks.size(); ++i) {
        const Block block = mPushBlocks[i];
        if (block && mpContainedPushBlock != block.GetNativePointer() && IsOnSpot(block)) Capture(block);
    }
}

bool CPushBlockTrigger::IsOnSpot(const Block& block) const {
    RwV3d position;
    RWS::SendMsgToEventHandler(m_getPosition, &position, block.GetNativePointer());
    NVec3 offset = GetNVecPos() - position;
    offset.y = 0;
    return offset.SquaredLength() <= mRadius * mRadius;
}

void CPushBlockTrigger::Capture(const Block& block) {
    RWS::SendMsg(mOnEnterMsg);
    CPushObjectState state = m_settle;
    state.mPosition = GetNVecPos();
    RWS::SendMsgToEventHandler(m_setState, &state, block.GetNativePointer());
    mpContainedPushBlock = block;
}

}  // namespace Triggers
