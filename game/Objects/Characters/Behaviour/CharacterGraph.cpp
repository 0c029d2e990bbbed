// CCharacterBehaviour: its state graph, its animations, and its part in cutscenes.
#include <algorithm>
#include <cstdio>

#include "game/KeskTransition/CStateMachine.h"
#include "game/KeskTransition/Nodes/CNode_AnimationBase.h"
#include "game/KeskTransition/Pose.h"
#include "game/Objects/Animation/Morphs/CDMorphAnimSupport.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/IGC/IGCInfo.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "platform/rw/anim/RpHAnim.h"

namespace Characters {

static constexpr char kCutsceneState[] = "IGCState", kIdleState[] = "IDLE";

RpHAnimHierarchy* CreateSubHierarchyFromParentHierarchy(RpHAnimHierarchy* hierarchy, int tag) {
    const int bone = hierarchy ? StateTransition::FindFrameFromBoneID(hierarchy, tag) : -1;
    return bone < 0 ? nullptr : RpHAnimHierarchyCreateSubHierarchy(hierarchy, bone, hierarchy->flags);
}

void CCharacterBehaviour::StartGraph() {
    mStateMachine->FixUpLinks();
    for (unsigned part = 1; part < mStateMachine->GetNumConcurrentStates(); ++part) {
        const int tag = mStateMachine->GetConcurrentState(part)->rootBone;
        mpSubAnimHierarchies.push_back(CreateSubHierarchyFromParentHierarchy(GetAnimHierarchy(), tag));
    }
    const int rootBone = GetBoneReference(mVEBoneTag);
    RWS_ASSERT(rootBone >= 0 || !GetClump(), "Velocity extraction bone (" << mVEBoneTag << ") not found!");
    SetVEBone(rootBone);
    LinkDMorphsToAnims();
    InitialiseStateMachineVariables();
    m_graphRuns = true;
    mStateMachine->Startup();
}

RpHAnimHierarchy* CCharacterBehaviour::GetSubAnimHierarchy(uint32_t index) const {
    RWS_ASSERT(index < mpSubAnimHierarchies.size(), "Array access out of range.");
    return index < mpSubAnimHierarchies.size() ? mpSubAnimHierarchies[index] : nullptr;
}

const char* CCharacterBehaviour::GetCurrentState() const { return mStateMachine->GetStateName(); }

bool CCharacterBehaviour::JumpToState(const char* name, uint32_t machine) {
    RWS_ASSERT(name, "Cant jump to null state!");
    if (!name || !m_graphRuns) return false;
    // One cutscene may follow another: it is the state before the first that the character returns to. What a clip does
    // only once, such as a jump or a blow, isn't done again, and nobody swims where the scene has put him.
    const StateTransition::CNode_AnimationBase* clip = mStateMachine->GetPlayingClip();
    const char* here = IsSwimming() || (clip && !clip->IsLooping()) ? kIdleState : GetCurrentState();
    const char* left = IsInCutsceneState() ? m_preJumpState : here;
    if (!mStateMachine->JumpToState(name, machine)) return false;
    m_preJumpState = left;
    TellTimes();
    StateChanged(false);
    return true;
}

void CCharacterBehaviour::TellTimes() {
    Set(mAnimReachedEndSDO, AnimReachedEnd());
    Set(mSubAnimReachedEndSDO, SubAnimReachedEnd());
    Set(mStateTimeSDO, mStateMachine->GetStateTime());
    Set(mStateMachine->mAnimTimeSDO, mStateMachine->GetAnimTime());
    Set(mSubAnimTimeSDO, GetCurrentSubAnimTime());
}

void CCharacterBehaviour::StateChanged(bool) {
    static constexpr char kHit[] = "BeenHit";
    const char* state = mStateMachine->GetStateName();
    mBeingHit = UTILS::StringsEqualCI(state, kHit, sizeof kHit - 1);
    if (mSpawnMsgSent || !UTILS::StringsEqualCI(state, kIdleState)) return;
    mSpawnMsgSent = true;
    RWS::SendMsg(mSpawnFinishedMsg);
}

void CCharacterBehaviour::OnEnterState(const char*, const char*) {
    NVec3 direction;
    if (GetAttackType() == eAtk_None || !GetAttackTargetTurn(direction)) return;
    direction.Normalize();
    SetTargettingTurn(direction);
}

void CCharacterBehaviour::AddZonalAnimation(const RWSGUID* resourceId) {
    if (mDMorphAnimSupport->AddAnimation(resourceId)) {
        DBG_SECTION(DCS_ANIMATION, "Character added dmorph anim (Zonal)");
    } else {
        CAnimBehaviour::AddZonalAnimation(resourceId);
    }
}

void CCharacterBehaviour::LinkDMorphsToAnims() {
    for (int i = 0; i < static_cast<int>(mDMorphAnimSupport->GetNumAnimations()); ++i) {
        if (mDMorphAnimSupport->GetLinkedAnimIndex(i) != -1) continue;
        char name[Animation::S_AnimInfo::kNameSize];
        std::snprintf(name, sizeof name, "%s.anm", mDMorphAnimSupport->GetAnimationBaseName(i));
        mDMorphAnimSupport->LinkDMorphToAnim(i, static_cast<int>(GetAnimationID(name)));
    }
}

void CCharacterBehaviour::SetAnimTimeModifier(float modifier) {
    mCharacterBehaviourAnimSpeedModifier = modifier;
    RefreshAnimTimeModifier();
}

void CCharacterBehaviour::RefreshAnimTimeModifier() { CAnimBehaviour::SetAnimTimeModifier(GetAnimTimeModifier()); }

void CCharacterBehaviour::DoAnimationOverride(const char* name) {
    Set(mDoAnimationOverride, true);
    mOverrideAnim = name;
}

bool CCharacterBehaviour::IsInCutsceneState() const { return UTILS::StringsEqualCI(GetCurrentState(), kCutsceneState); }

// A cutscene's animation carries the character through the world, from its origin.
void CCharacterBehaviour::OnCutsceneStart(RWS::CMsg& msg) {
    const auto* cutscene = static_cast<const IGCInfo*>(msg.pData);
    if (!cutscene || !cutscene->mID) return;
    mDMorphAnimSupport->StartIGCAnimation(cutscene->mID);
    const uint32_t anim = GetIGCAnimationID(cutscene->mID);
    if (anim == Animation::kNoAnim) return;
    if (!JumpToState(kCutsceneState)) {
        RWS_WARNING("Character " << GetCharacterName() << " has no state " << kCutsceneState);
        return;
    }
    const RwMatrix origin;
    Respot(&origin, true);
    SetTurnDirection(origin.at);  // or it would turn back, and the whole scene with it
    SetAnimTimeModifier(1);
    SetAnim(anim, Animation::E_PlayForever, false, true, false, false);
}

void CCharacterBehaviour::OnCutsceneSkip(RWS::CMsg& msg) {
    m_IGCSkipped = true;
    if (!IsInCutsceneState() || AnimReachedEnd()) return;
    mDMorphAnimSupport->Skip();
    const auto* cutscene = static_cast<const IGCInfo*>(msg.pData);
    if (cutscene && cutscene->bCharSkipToEnd && OwnPlayerLeads() && IsAnimPlaying()) {
        SetCurrentAnimTime(GetCurrentAnimDuration());
        Advance(0);
        MoveByPEDisplacement();
    }
    Stop();  // also at the end: one more step would lead back to the beginning
}

void CCharacterBehaviour::OnCutsceneEnd() {
    m_IGCSkipped = false;
    if (!IsInCutsceneState()) return;
    // A state inside a group can't be jumped to. By name if it can be: JumpToIdle would leave a swimmer here.
    const bool returns = (m_preJumpState && JumpToState(m_preJumpState)) || JumpToState(kIdleState);
    if (!returns) mStateMachine->JumpToIdle();
    if (IsOnGround()) Set(mLandedSDO, true);  // who swam before never fell, and would wait for the ground for ever
}

}  // namespace Characters
