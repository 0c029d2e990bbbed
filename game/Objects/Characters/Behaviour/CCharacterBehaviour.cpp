/*
 * Builds a character, brings it to life and takes it apart again. The constructor makes its parts
 * and links its messages; PostCreate starts the body, the graph and the mind, applies what the
 * spawner asked for, and only then announces the character. The destructor goes the other way: it
 * announces the end while the parts still exist, then releases them. Most steps depend on their
 * order, and several on m_characterType.
 */
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"

#include <cstdio>

#include "game/AI/Manager.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/Controllers/CursorMsgs.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Animation/Morphs/CDMorphAnimSupport.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Combat/CCharacterCombatContext.h"
#include "game/Objects/Combat/CCombatSkeleton.h"
#include "game/Objects/Generic/Laser.h"
#include "game/Objects/InteractiveObjects/CCharacterInteractionContext.h"
#include "game/Objects/Spawning/CPlayerSpawner.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/Objects/Weapons/CProjectileWeaponType.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/anim/RpHAnim.h"

namespace Characters {

CharacterShots::CharacterShots(const RWS::CAttributePacket& packet)
    : mDefaultProjectileType(new Weapons::CProjectileWeaponType(packet)) {}
CharacterShots::~CharacterShots() = default;

CCharacterBehaviour::CCharacterBehaviour(const RWS::CAttributePacket& packet)
    : CAnimBehaviour(packet),
      CDamageReceiver(this),
      CharacterShots(packet),
      mStateMachine(new StateTransition::CStateMachine(this)),
      mDMorphAnimSupport(new Animation::CDMorphAnimSupport(GetClump())),
      m_Activator(new Triggers::Activator(this)),
      m_interactionContext(new Interaction::CCharacterInteractionContext) {
    LinkCharacterMessages();
    NameStateVariables();
    m_combatContext = OwnedPtr(new Combat::CCharacterCombatContext);
    m_combatContext->SetParent(this);
    m_interactionContext->SetParent(this);
    // The count is read before it grows, so only a character that finds it at 0 adds the switches
    // that all share.
    if (g_totalCharacterCount++ == 0) AddCommonDebugSwitches();
}

// Those who hear of its end may still ask it anything.
CCharacterBehaviour::~CCharacterBehaviour() {
    m_lasers.clear();
    // The controller outlives this call, so it must let go of its pointer to the character.
    if (m_pPlayerController) m_pPlayerController->ClearOwner();
    RWS::SendMsg(MsgCharacterIsDead, this);
    if (m_characterType == E_CharacterFilter_Boss) RWS::SendMsg("BossHUDOff", this);
    Spawning::ClearPlayerCharacter(this);
    SetEnabled(false);  // it hears no more
    // The controller belongs to the AI manager, so it is handed back rather than deleted.
    if (mp_aiController) AI::Manager::Instance()->ReleaseAIController(mp_aiController);
    CountAsActive(false);
    DestroyPhysics();
    AddToTrackingDetails(false, false);
    UnRegisterCharacterMessages();
    for (RpHAnimHierarchy* part : mpSubAnimHierarchies) {
        // An entry is null where the model lacks the bone for that part.
        if (part) RpHAnimHierarchyDestroy(part);
    }
    // The frame's data is shared and may not exist; a pointer left in it would dangle once the
    // character is gone.
    RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    if (frame && frame->Player == this) frame->Player = nullptr;
}

void CCharacterBehaviour::PostCreate(const RWS::CAttributePacket* packet) {
    // Both remembered places begin at the spawn, so a return to the last valid one has somewhere
    // to go from the start.
    mLastValidMatrix = mSpawnMatrix = *GetMatrix();
    const NVec3 forward = GetForward();
    // All directions begin as the present one, so no turn is pending in the first tick.
    RememberFacing(mTurnDirection = mTargetTurnDirection = forward);
    mMovementAmount = 0;
    CAnimBehaviour::PostCreate(packet);  // the body first: the graph's first state may take its weight away
    StartGraph();
    Start();
    AddDebugSwitches();
    ChooseTriggers();
    StartMind();
    m_combatContext->SetActive(false);
    EnableCombatSkeleton(false);

    // The spawner's wishes come after the graph and the mind have started. StartMind sets some
    // variables to 0 itself, and would overwrite a spawner's value for one of them if it ran
    // later.
    if (m_startingStateName) JumpToState(m_startingStateName);
    if (mSpawnStateVariableName) mStateMachine->SetData(mSpawnStateVariableName, mSpawnStateVariableValue);
    if (mSpawnAIStateVariableName) SetAIVariable(mSpawnAIStateVariableName, mSpawnAIStateVariableValue);
    RWS::SendMsg(OnHealthChanged, this);
    // By now the body, the graph and the starting state are in place, so those who hear this can
    // ask the character about them.
    RWS::SendMsg(MsgCharacterCreated, this);
    if (m_physicsController) {
        m_physicsController->SetDebugName((std::string("CCharacterBehaviour::") + GetDebugName()).c_str());
    }
    // With both equal, the way covered between them is zero until the physics has stepped, not a
    // leap from the origin.
    m_prePhysicsPos = m_postPhysicsPos = GetNVecPos();
    mStateMachine->InitialiseMessages();
    for (const RWS::CEventId* offer :
         {&mRegisterWithItemSpawner00, &mRegisterWithItemSpawner01, &mRegisterWithItemSpawner02}) {
        SendMsgAbout(*offer, this);
    }
    StateChanged(false);  // no transition has led into the first state
}

void CCharacterBehaviour::AddCommonDebugSwitches() {
    RWS::DebugMenu::CEntry* menu = RWS::DebugMenu::Add("Character");
    RWS::DebugMenu::Add("Show Hit Counts", msbShowHitCounts, menu);
    RWS::DebugMenu::Add("Show Distance From Character", ms_showDistanceFromCharacter, menu);
}

void CCharacterBehaviour::AddDebugSwitches() {
    char label[24];
    // The longest label, with a sign and ten digits, takes 18 bytes including its end, so it fits.
    // A character that is nobody's is listed as "Player-1".
    std::snprintf(label, sizeof label, "Player%d", mDefaultPlayer);
    RWS::DebugMenu::CEntry* menu = RWS::DebugMenu::Add(label, RWS::DebugMenu::Add("Character"));
    RWS::DebugMenu::Add("Display Kesk Debug", mDisplayMyKeskDebug, menu);
    RWS::DebugMenu::Add("Jump To Idle", mJumpToIdle, menu);
    RWS::DebugMenu::Add("Force Last Interp Update", mForceLastInterpUpdate, menu);
}

void CCharacterBehaviour::ChooseTriggers() {
    static constexpr struct {
        uint32_t types;
        RWS::CEventId* trigger;
    } kTriggers[] = {
        {E_CharacterFilter_ThrennOfEarth | E_CharacterFilter_PyrovarPlayable, &ActivatorMessages::TOE_trigger},
        {E_CharacterFilter_ThrennOfAir, &ActivatorMessages::TOA_trigger},
        {E_CharacterFilter_ThrennOfForrest, &ActivatorMessages::TOF_trigger},
        {E_CharacterFilter_ThrennOfSea, &ActivatorMessages::TOS_trigger},
        {E_CharacterFilter_Enemies, &ActivatorMessages::enemy_trigger},
        {E_CharacterFilter_Boss, &ActivatorMessages::boss_trigger},
    };
    // Each row's types are a mask, and the loop doesn't stop at a match: a type whose bits meet
    // two rows gets both triggers.
    for (const auto& [types, trigger] : kTriggers) {
        if (m_characterType & types) m_Activator->AddQueryTrigger(trigger);
    }
    if (m_characterType & E_CharacterFilter_NoEnemies) {
        m_Activator->DelQueryTrigger(&ActivatorMessages::ally_trigger);
        LinkMsg(GetPlayerCharacter);
    }
}

// The variables are set before the state machine starts, so its first state already finds the
// health fraction and the cleared counters. Without a controller there is nothing to start.
void CCharacterBehaviour::StartMind() {
    if (!mp_aiController) return;
    mp_aiController->SetCharacterType(m_characterType);
    TellHealthFraction();
    SetAIVariable(AI::sc_varNameBeenHitCount, 0);
    SetAIVariable(AI::sc_varNameIsDisabled, 0);
    mp_aiController->StartStateMachine();
    mp_aiController->SetEnabled(true);
}

// Without a controller, or before it has a state machine, the value is dropped silently, so
// callers needn't check.
void CCharacterBehaviour::SetAIVariable(const char* name, float value) {
    AI::CStateMachine* mind = mp_aiController ? mp_aiController->GetStateMachine() : nullptr;
    if (mind) mind->SetVariable(name, value);
}

void CCharacterBehaviour::TellHealthFraction() {
    const float full = GetMaxHealth();
    // A maximum of 0 gives 0 instead of a division by zero; 30 of 120 points give 0.25.
    SetAIVariable(AI::sc_varNameHealthFraction, full > 0 ? GetCurrentHealth() / full : 0);
}

bool CCharacterBehaviour::IsPlayer() const {
    // The second case is a character on the players' side that its AI controller leads while no
    // player holds it.
    return IsUnderControl() || (mp_aiController && mp_aiController->IsPlayer());
}

void CCharacterBehaviour::GetCursorDebugInfo(Cursor::SelectRequest* request) {
    request->accept = true;
    request->markerType = markerInteract;
    request->p_baseBehaviour = this;
}

// The list grows up to the index: asking an empty one for index 2 makes three lasers. Each is
// allocated by itself, so pointers given out earlier stay good while the list grows; they end when
// the destructor clears it.
Laser* CCharacterBehaviour::GetLaser(uint32_t index) {
    if (m_characterType != E_CharacterFilter_Boss) return nullptr;
    while (m_lasers.size() <= index) m_lasers.emplace_back(new Laser);
    return m_lasers[index].get();
}

}  // namespace Characters
