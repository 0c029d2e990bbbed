#include "game/Objects/Characters/Controllers/CAIController.h"

#include "game/AI/AIDebug.h"
#include "game/AI/Manager.h"
#include "game/AI/StateMachine/CStateMachine.h"
#include "game/Controllers/CursorMsgs.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/InteractiveObjects/Volumes/CWaterFilter.h"
#include "game/UI/Hud/Manager.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace Characters {

namespace {

constexpr uint32_t kFirstOwnRange = 40, kFirstSpawnerRange = 22, kFirstTrigger = 8;
const RWS::ClassId kOwnerSection = RWS::CAttributeHandler::RegisterClassName("CCharacterBehaviour");
const RWS::ClassId kSpawnersSection = RWS::CAttributeHandler::RegisterClassName("CBaseSpawner");

}  // namespace

const RWS::AttributeTable<CAIController> CAIController::kAttributes = {
    {kFirstOwnRange, 45, &CAIController::ReadRange},
};

const RWS::AttributeTable<CAIController> CAIController::kSpawnerAttributes = {
    {kFirstTrigger, 17, &CAIController::ReadTrigger},
    {kFirstSpawnerRange, 27, &CAIController::ReadRange},
    {28,
     [](CAIController& self, const auto& command) {
         if (const char* name = command.GetAs_String()) self.m_pFirstWaypointId = name;
     }},
    {29,
     [](CAIController& self, const auto& command) {
         if (self.m_pStateMachine)
             self.m_pStateMachine->SetVariable(AI::sc_varNameUseRandomWaypoints, command.GetAs_bool());
     }},
    {30, &CAIController::m_constrained},
    {31, [](CAIController& self, const auto& command) { self.Listen(self.m_msgConstraintEnable, command); }},
    {32, [](CAIController& self, const auto& command) { self.Listen(self.m_msgConstraintDisable, command); }},
    {33, &CAIController::m_ignoreHazards},
    {34, &CAIController::m_ignoreAsBoss},
};

CAIController::CAIController() : m_navFilter(this) {
    AI::Manager::Instance()->CreateAIUnit(m_pAiUnit, this, &m_navFilter);
    m_navFilter.SetAIUnit(m_pAiUnit);
}

CAIController::~CAIController() {
    ResetSmartObject();
    UnblockAllCells();
    SetTarget(nullptr);
    AI::Manager::Instance()->DestroyAIUnit(m_pAiUnit);
    m_pStateMachine.reset();
    if (!m_pOwner) return;
    for (const RWS::CEventId& trigger : m_customTriggerIds) m_pOwner->UnLinkMsg(trigger);
}

void CAIController::CreateStateMachine(KeskWorkspace* workspace) {
    if (!m_pStateMachine) m_pStateMachine = OwnedPtr(new AI::CStateMachine(m_pOwner));
    m_pStateMachine->CreateStateMachine(workspace);
}

void CAIController::StartStateMachine() {
    if (!m_pStateMachine) return;
    m_isDisabledHandle = m_pStateMachine->GetVariableSet().GetValueHandle(AI::sc_varNameIsDisabled);
    m_pStateMachine->Startup();
}

void CAIController::HandleAttributes(const RWS::CAttributePacket& packet) {
    RWS::ReadAttributes(*this, packet, kOwnerSection, kAttributes);
    RWS::ReadAttributes(*this, packet, kSpawnersSection, kSpawnerAttributes);
}

void CAIController::ReadRange(const RWS::CAttributeCommand& command) {
    constexpr float kNoOpinion = -0.5f;  // of a spawner, or less
    float* const fields[] = {&m_rangeTargeting, &m_rangeMelee,    &m_rangeShoot,
                             &m_rangeGuardMin,  &m_rangeGuardMax, &m_turnRate};
    const uint32_t id = command.GetCommandId();
    if (id >= kFirstOwnRange) {
        *fields[id - kFirstOwnRange] = command.GetAs_float();
    } else if (command.GetAs_float() > kNoOpinion) {
        *fields[id - kFirstSpawnerRange] = command.GetAs_float();
    }
}

// In pairs: what is heard, and what the mind is told then.
void CAIController::ReadTrigger(const RWS::CAttributeCommand& command) {
    const uint32_t index = command.GetCommandId() - kFirstTrigger;
    if (index % 2 == 0) return Listen(m_customTriggerIds[index / 2], command);
    const char* name = command.GetAs_String();
    if (name) RWS::CEventHandler::ReplaceRegisteredMsg(m_customMessageIds[index / 2], name);
}

void CAIController::Listen(RWS::CEventId& id, const RWS::CAttributeCommand& command) {
    const char* name = command.GetAs_String();
    if (name && m_pOwner) m_pOwner->ReplaceLinkedMsg(id, name);
}

void CAIController::HandleEvents(RWS::CMsg& msg) {
    if (!m_pStateMachine) return;
    if (msg == m_msgConstraintDisable) m_constrained = false;
    if (msg == m_msgConstraintEnable) m_constrained = true;
    for (int i = 0; i < kNumTriggers; ++i) {
        if (msg == m_customTriggerIds[i]) m_pStateMachine->HandleEvents(RWS::CMsg(m_customMessageIds[i]));
    }
    m_pStateMachine->HandleEvents(msg);
}

void CAIController::SetCharacterType(E_CharacterFilter type) {
    static constexpr struct {
        E_CharacterFilter type;
        uint32_t portals;
    } kHeroes[] = {
        {E_CharacterFilter_ThrennOfEarth, AIPortal::kForEarthHero},
        {E_CharacterFilter_ThrennOfAir, AIPortal::kForAirHero},
        {E_CharacterFilter_ThrennOfForrest, AIPortal::kForForestHero},
        {E_CharacterFilter_ThrennOfSea, AIPortal::kForSeaHero},
    };
    m_isEnemy = type != E_CharacterFilter_PyrovarPlayable;
    for (const auto& hero : kHeroes) {
        if (hero.type != type) continue;
        m_isEnemy = false;
        GetPath().SetPortalFlags(hero.portals);
    }
    if (m_isEnemy) GetPath().SetPortalFlags(AIPortal::kForOthers);
    if (type == E_CharacterFilter_Boss && !m_ignoreAsBoss) AI::Manager::Instance()->SetBossPresent(true);
}

void CAIController::Update(float seconds) {
    m_interactTriggered = false;
    if (!m_pOwner) SetOwner(GetPlayerPointer());
    if (!m_pOwner || m_pOwner->IsSkippingUpdates() || !m_pOwner->IsEnabled()) return;
    m_pAiUnit->SetPos(GetPos());
    m_pOwner->SetAnimationSpeed(1);
    m_pOwner->SetMovementSpeedModifier(1);
    m_timeSinceAttacking = IsAttacking() ? 0 : m_timeSinceAttacking + seconds;

    const CPlayerController* player = m_pOwner->GetPlayerController();
    if (!player && IsSwitchedOff()) {
        ResetSmartObject();
        return DoIdle(seconds);
    }
    UpdateIgnoredTargets(seconds);
    const bool isAiDriven = !player || player->UnderAiControl();
    if (AI::Debug::IsDebugSwitchActive(this, AI::Debug::dbgDiagPointerControl)) {
        BehaviourPointerControl_Update();
        if (isAiDriven) UpdateMovement(seconds);
    } else if (isAiDriven) {
        Think(seconds);
        UpdateMovement(seconds);
    }
    WatchProgress(seconds, isAiDriven);
    if (!isAiDriven) {
        ResetSmartObject();
        SetFollowing(nullptr);
    }
    constexpr float kNear = 4;
    m_enemyInPlayerRange =
        !isAiDriven && AI::Manager::Instance()->CharacterTypeInRange(GetPos(), kNear, E_CharacterFilter_Enemies);
}

bool CAIController::IsSwitchedOff() {
    return !m_isEnabled || AI::Debug::GetDebugSwitch(AI::Debug::dbgDisableAI) ||
           AI::Manager::Instance()->IsGloballyDisabled(this);
}

void CAIController::Think(float seconds) {
    if (m_controlState == csSmartObject || !m_pStateMachine) return;
    m_followed = false;
    m_pStateMachine->Update(seconds);
    if (!m_followed) m_followWalk = false;
}

// Stuck is who has no way, or walks and gets nowhere. Nobody is while he, or his leader, is being carried.
void CAIController::WatchProgress(float seconds, bool isAiDriven) {
    constexpr float kSpotRadius = 0.15f, kPatience = 2;  // seconds
    if (m_pOwner->GetMovementSpeed() > 0 && GetPos().SquareDistance(m_sameSpotCentre) < kSpotRadius * kSpotRadius) {
        m_timeMovingOnSpot += seconds;
    } else {
        m_timeMovingOnSpot = 0;
        m_sameSpotCentre = GetPos();
    }
    const CAIController* leader = m_pFollow ? m_pFollow->GetAIController() : nullptr;
    const bool isCarried = InSmartObject() || (leader && leader->InSmartObject());
    m_isStuck =
        isAiDriven && !isCarried && (GetPath().GetTimeSinceValid() > kPatience || m_timeMovingOnSpot > kPatience);
}

void CAIController::BehaviourPointerControl_Update() {
    constexpr int kButtonB = 0x400;
    if (!HUD::Manager::GetInst()->GetButtons()->Pressed(kButtonB)) return;
    const Cursor::TargetInfo* cursor = Cursor::FindTargetInfo();
    if (!cursor || cursor->state != markerGo) return;
    SetControlState(csMoveTo);  // first: a new state forgets its way
    SetDestination(cursor->targetPos);
    AILocation place;
    AI::GetPositionOnNavMesh(&place, cursor->targetPos, AI::kDefaultTolerance);
    m_navFilter.GetTargetCellPtrRef() = place.p_navCell;
}

bool CAIController::IsAttacking() const { return m_pOwner && m_pOwner->GetAttackType() != eAtk_None; }
bool CAIController::IsHitNormal() const {
    return m_pOwner && m_pOwner->GetStateMachine()->GetFlinchType() == eFlinch_Normal;
}
bool CAIController::IsHitKnockdown() const {
    return m_pOwner && m_pOwner->GetStateMachine()->GetFlinchType() == eFlinch_Knockdown;
}
bool CAIController::IsDead() const { return !m_pOwner || !m_pOwner->IsAlive(); }
bool CAIController::IsDying() const { return m_pOwner && m_pOwner->IsStruckDown(); }
bool CAIController::InWater() const { return Interaction::CWaterFilter::IsPointInWater(GetPos()); }

const char* CAIController::GetCharacterTypeString() const {
    static constexpr struct {
        E_CharacterFilter type;
        const char* text;
    } kTexts[] = {
        {E_CharacterFilter_ThrennOfEarth, "Threnn of Earth"},
        {E_CharacterFilter_ThrennOfAir, "Threnn of Air"},
        {E_CharacterFilter_ThrennOfForrest, "Threnn of Forest"},
        {E_CharacterFilter_ThrennOfSea, "Threnn of Sea"},
        {E_CharacterFilter_Enemy, "Enemy"},
        {E_CharacterFilter_FriendlyTarvoni, "Friendly Tarvoni"},
        {E_CharacterFilter_FeatureEnemy, "Feature Enemy"},
        {E_CharacterFilter_Boss, "Boss"},
        {E_CharacterFilter_PyrovarPlayable, "Pyrovar Playable"},
    };
    for (const auto& [type, text] : kTexts) {
        if (m_pOwner && m_pOwner->GetCharacterType() == type) return text;
    }
    return "<Unknown>";
}

}  // namespace Characters
