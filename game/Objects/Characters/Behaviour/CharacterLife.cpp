// CCharacterBehaviour: from its first tick to its last.
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Animation/Morphs/CDMorphAnimSupport.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Combat/CCombatSkeleton.h"
#include "game/Objects/Generic/Laser.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"

namespace Characters {

void CCharacterBehaviour::InternalUpdate(float seconds) {
    if (IsState(PlayState_Null)) State_Next();
    if (m_PendingState != m_CurrentState) {
        if (IsState(PlayState_Spawn)) State_Spawn_End();
        if (IsState(PlayState_Normal)) State_Normal_End();
        if (IsState(PlayState_Dead)) State_Dead_End();
        m_CurrentState = m_PendingState;
        if (IsState(PlayState_Spawn)) State_Spawn_Setup();
        if (IsState(PlayState_Normal)) State_Normal_Setup();
        if (IsState(PlayState_Dead)) State_Dead_Setup();
    }
    switch (m_CurrentState) {
        case PlayState_Spawn:
            mStateMachine->Update(0);  // it is drawn in this frame already, and needs a pose
            return State_Spawn_Update(seconds);
        case PlayState_Normal:
            return State_Normal_Update(seconds);
        case PlayState_Dead:
            return State_Dead_Update(seconds);
        default:
            return State_END();
    }
}

void CCharacterBehaviour::State_Next() {
    RWS_ASSERT(!IsState(PlayState_End), "There is no state to switch to after State_END!");
    if (!IsState(PlayState_End)) m_PendingState = static_cast<ePlayState>(m_CurrentState + 1);
}

void CCharacterBehaviour::State_Spawn_End() {
    if (m_PendingState == PlayState_Normal) return;
    DisposeCombatSkeleton();
    DisconnectSFXSystem();
}

void CCharacterBehaviour::State_Normal_Update(float seconds) {
    UpdateDelayedDamage(seconds);
    Set(mCurrentHealthSDO, GetCurrentHealth());
    Set(mStateModeSDO, mStateMode);
    TellHealthFraction();

    ProcessMovement(seconds);
    PostUpdate(seconds, false);
    FrameSyncObjects();

    TellTimes();
    Set(mBeenHitGroundSDO, mBeenHitGround);
    Set(mBeenHitAirSDO, mBeenHitAir);
    mDMorphAnimSupport->Update(seconds);
    UpdateAttack();
    if (IsSet(mDestroySDO)) m_PendingState = PlayState_Dead;
    if (kDeveloper && ms_showDistanceFromCharacter) ShowDistanceFromCamera();
}

void CCharacterBehaviour::UpdateDelayedDamage(float seconds) {
    if (!(mDelayedDamage.timer > 0)) return;
    mDelayedDamage.timer -= seconds;
    if (mDelayedDamage.timer > 0) return;
    mDelayedDamage.timer = 0;
    TakeAttack(mDelayedDamage.damage, mDelayedDamage.attackClass, false);
}

// An attack is open while the graph has set both its type and a weapon.
void CCharacterBehaviour::UpdateAttack() {
    if (!mpCombatSkeleton) return;
    UpdateCombatSkeleton();
    const bool open = GetAttackType() != eAtk_None && mStateMachine->IsAttackActive();
    mpCombatSkeleton->SetActiveWeapon(GetActiveWeapon());
    if (open == m_combatContext->IsActive()) return;
    DBG_SECTION(DCS_COMBAT, "%x Combat Context Set Active: %d\n",
                static_cast<unsigned>(reinterpret_cast<uintptr_t>(this)), open);
    m_combatContext->SetActive(open);
    EnableCombatSkeleton(open);
    if (open) UpdateCombatSkeleton();
}

void CCharacterBehaviour::ShowDistanceFromCamera() const {
    constexpr float kAbove = 20;  // pixels
    RwV2d screen;
    if (!RWS::Utils::WorldToScreenSpace(RWS::MainLoop::GetUpdateData()->Camera, GetNVecPos(), screen)) return;
    DebugLib::PrintXY(screen.x, screen.y - kAbove, DebugLib::g_colWhite, "%0.2f", std::sqrt(mDistanceFromCameraSqr));
}

void CCharacterBehaviour::PostUpdate(float seconds, bool) {
    CAnimBehaviour::PostUpdate(seconds);
    mStateMachine->Update(seconds);
    m_swimmingIsNews = false;
    if (!m_lasers.empty() && m_lasers[0]->IsActive()) {
        m_lasers[0]->UpdateOwnerBoneRotation(seconds, mLaserIKBoneTag, mLaserBoneVector);
    }
}

void CCharacterBehaviour::State_Dead_Setup() {
    m_isDying = true;
    m_deathFadeTimer = 0;
    if (!IsPlayer()) {
        if (mp_aiController) mp_aiController->SetEnabled(false);
        if (m_physicsController) m_physicsController->SetActive(false);
    }
    Set(mTurnAmountSDO, 0.0f);
}

void CCharacterBehaviour::State_Dead_Update(float seconds) {
    UpdateDeathFade(seconds);
    ProcessMovement(seconds);
    PostUpdate(seconds, false);
    FrameSyncObjects();
}

void CCharacterBehaviour::State_Dead_End() {
    if (!IsPlayer()) {
        Stop();
        DisposeCombatSkeleton();
        DisconnectSFXSystem();
        Suicide();
    }
    SendMsgAbout(mMsgDeathEnd, this);
}

}  // namespace Characters
