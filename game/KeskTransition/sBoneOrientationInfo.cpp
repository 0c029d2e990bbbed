#include "game/KeskTransition/sBoneOrientationInfo.h"

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

namespace StateTransition {

void sBoneOrientationInfo::Setup(uint32_t limb, Characters::CCharacterBehaviour* character, uint32_t startTag,
                                 uint32_t endTag, float startWeight, float endWeight, float seconds,
                                 const NVec3* target) {
    LimbID = limb;
    pParent = character;
    StartTag = startTag;
    EndTag = endTag;
    TransitionStartValue = startWeight;
    TransitionEndValue = endWeight;
    TransitionDifference = endWeight - startWeight;
    TransitionTime = seconds;
    pTarget = target;
    Reset();
}

void sBoneOrientationInfo::Reset() {
    CurrentTransitionTime = 0;
    bPaused = true;
    bActive = false;
}

void sBoneOrientationInfo::Start() {
    bPaused = false;
    bActive = true;
}

void sBoneOrientationInfo::Update(float step) {
    if (!bActive || !pParent) return;
    if (!bPaused) CurrentTransitionTime += step;
    const float progress = TransitionTime > 0 ? CurrentTransitionTime / TransitionTime : 1;
    pParent->OrientLimbTowardPos(StartTag, EndTag, *pTarget, TransitionStartValue + progress * TransitionDifference);
}

sBoneOrientationInfo* CStateMachine::CreateNewBoneOrientationInfo() {
    return mBoneOrientationInfoList.emplace_back(new sBoneOrientationInfo).get();
}

sBoneOrientationInfo* CStateMachine::GetBoneOrientationByID(uint32_t limb) const {
    sBoneOrientationInfo* found = nullptr;
    for (const auto& info : mBoneOrientationInfoList) {
        if (info->LimbID == limb) found = info.get();
    }
    return found;
}

void CStateMachine::UpdateBoneOrientationOverrides(float step) {
    for (const auto& info : mBoneOrientationInfoList) info->Update(step);
}

void CStateMachine::ClearBoneOrientationInfoList() { mBoneOrientationInfoList.clear(); }

}  // namespace StateTransition
