#include "game/AI/Manager.h"

#include <utility>

#include "game/AI/AIDebug.h"
#include "game/AI/AIEvents.h"
#include "game/AI/DynamicPortalBuilder.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/InteractiveObjects/ObjectEvents.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/VuxAI/AIAgents/cAIUnit.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"
#include "libs/VuxAI/Pathfinder/PortalSearchNode.h"

namespace AI {

static Manager* s_manager = nullptr;

const RWS::ClassId Manager::pManagerClassID = RWS::CAttributeHandler::RegisterClassName("Manager");

const RWS::AttributeTable<Manager> Manager::kAttributes = {
    {RWS::iMsgRunningPreTick, &Manager::UpdateFocusPlayer, RWS::kAtTimes},
    {RWS::iMsgRunningTick, &Manager::OnTick, RWS::kAtTimes},
    {RWS::iMsgPausedTick, &Manager::OnPausedTick, RWS::kAtTimes},
    {RWS::iMsgRenderScene, &Manager::OnRender, RWS::kAtTimes},
    {ZoneMsg::ZoneActivate, &Manager::OnZoneActivate},
    {ZoneMsg::ZoneDeactivate, &Manager::OnZoneDeactivate},
    {AiMsgPauseCharacters, "AiMsgPauseCharacters", &Manager::OnPause},
    {AiMsgUnPauseCharacters, "AiMsgUnPauseCharacters", &Manager::OnUnPause},
    {MsgTargetDeleted, "MsgTargetDeletedStr"},
};

Manager* Manager::Create() {
    RWS_ASSERT(!s_manager, "AI:Manager::Create - Instance already exists");
    if (!s_manager) s_manager = new Manager;
    return s_manager;
}

void Manager::Destroy() {
    RWS_ASSERT(s_manager, "AI:Manager::Destroy - Instance does not exist");
    delete s_manager;
    s_manager = nullptr;
}

Manager* Manager::Instance() {
    RWS_ASSERT(s_manager, "AI:Manager::Instance - Instance does not exist");
    return s_manager;
}

bool Manager::Exists() { return s_manager != nullptr; }

Manager::Manager() {
    RegisterAIEvents(this);
    Object::RegisterObjectEvents(this);
    Debug::Init();
}

Manager::~Manager() {
    ForgetNavigation();
    Debug::Release();
    UnregisterAIEvents(this);
    Object::UnregisterObjectEvents(this);
}

// What it decides moves the characters in the same tick.
void Manager::HearFrames(bool hear) {
    constexpr uint16_t kBeforeAll = 0xFFFF;
    SetLinked(RWS::iMsgRunningPreTick, hear);
    SetLinked(RWS::iMsgRunningTick, hear, kBeforeAll);
    SetLinked(RWS::iMsgPausedTick, hear);
    SetLinked(RWS::iMsgRenderScene, hear, kBeforeAll);
}

void Manager::OnZoneDeactivate() {
    m_bossPresent = false;
    HearFrames(false);
}

void Manager::OnPause() {
    SetPlayersEnabled(false);
    SetEnemiesEnabled(false);
}

void Manager::OnUnPause() {
    SetPlayersEnabled(true);
    SetEnemiesEnabled(true);
}

void Manager::OnTick(const RWS::MainLoop::sUpdateData& frame) {
    Update(frame.ActualFrameTick);
    Debug::Update(frame.UnmolestedFrameTick);
    OutputMemoryStats(NavSearchNode::GetFreeList(), PortalSearchNode::GetFreeList(),
                      Debug::GetDebugSwitch(Debug::dbgShowMemoryStats));
}

void Manager::OnPausedTick(const RWS::MainLoop::sUpdateData& frame) { Debug::Update(frame.UnmolestedFrameTick); }

void Manager::OnRender() {
    Debug::Render();
    for (DynamicPortalBuilder* builder : m_portalBuilders) builder->RenderPortals();
}

void Manager::Update(float seconds) {
    if (GetAIData()) {
        UpdateCharacters(seconds);
        RefreshDynamicPortals();
    }
    ProcessPressurePads(seconds);
}

void Manager::UpdateCharacters(float seconds) {
    constexpr int kSightsInATick = 2;
    m_numHumanPlayers = 0;
    for (CAIController* controller : mp_aiControllers) {
        controller->UpdateNavCell();
        m_numHumanPlayers += controller->GetOwner()->IsUnderControl();
    }
    // Paths before controllers: who chases asks for a new path in every tick, and only a running search holds him off.
    for (cAIUnit* unit : mp_aiUnits) {
        unit->Update(seconds);
        unit->GetUltraPath()->Update(unit->GetNavFilter(), seconds);
    }
    for (int i = 0; i < kSightsInATick && !mp_aiControllers.empty(); ++i) RefreshNextLineOfSight();
    for (CAIController* controller : mp_aiControllers) {
        CCharacterBehaviour* owner = controller->GetOwner();
        controller->SetTarget(owner->IsUnderControl() ? nullptr : FindTarget(owner));
    }
    // By index: a mind may send a message that brings another character.
    for (size_t i = 0; i < mp_aiControllers.size(); ++i) mp_aiControllers[i]->Update(seconds);
}

void Manager::RefreshNextLineOfSight() {
    constexpr float kRadius = 0.25f;
    if (m_nextIndexForLOS >= mp_aiControllers.size()) m_nextIndexForLOS = 0;
    CAIController& controller = *mp_aiControllers[m_nextIndexForLOS++];
    if (!controller.IsEnabled()) return;
    const auto [mesh, cell] = controller.GetCurrentAILocation();
    unsigned met = 0;
    const bool seen = LineOfSight(mesh, cell, controller.GetPos(), controller.GetDestination(), kRadius, met);
    const bool harmful = met & kSightHazard && !controller.GetAIUnit()->CanPassHazards();
    controller.SetLosToDestination(seen && !(met & kSightObject) && !harmful);
}

void Manager::CreateAIController(CAIController*& controller, CCharacterBehaviour* owner) {
    RWS_ASSERT(!controller, "New controller should be non");
    controller = new CAIController;
    controller->SetOwner(owner);
    mp_aiControllers.push_back(controller);
}

void Manager::ReleaseAIController(CAIController*& controller) {
    const bool known = std::erase(mp_aiControllers, controller) != 0;
    RWS_ASSERT(known, "Tried to release AI Characters::CAIController, but not found in ai controller list!");
    if (!known) return;
    Debug::RegisterDeath(controller);
    if (m_focusPlayer == controller) m_focusPlayer = nullptr;
    delete controller;
    controller = nullptr;
}

void Manager::CreateAIUnit(cAIUnit*& unit, CAIController* owner, cCustomNavFilter* filter) {
    RWS_ASSERT(!unit, "tried to assign ai unit to pointer which is already in use");
    unit = mp_aiUnits.emplace_back(new cAIUnit(owner, filter));
}

void Manager::DestroyAIUnit(cAIUnit*& unit) {
    RWS_ASSERT(unit, "Tried to destroy null ai unit");
    const bool known = std::erase(mp_aiUnits, unit) != 0;
    RWS_ASSERT(known || !unit, "Failed to remove ai unit from array");
    if (known) delete unit;
}

// False when there is no pause to end.
static bool CountPause(uint32_t& pauses, bool ends) {
    if (ends && pauses == 0) return false;
    ends ? --pauses : ++pauses;
    return true;
}

void Manager::SetPlayersEnabled(bool enabled) {
    const bool counted = CountPause(m_playersDisabled, enabled);
    RWS_ASSERT(counted, "AI::Manager::SetPlayersEnabled - Enabled too many times");
}

void Manager::SetEnemiesEnabled(bool enabled) {
    const bool counted = CountPause(m_enemiesDisabled, enabled);
    RWS_ASSERT(counted, "AI::Manager::SetEnemiesEnabled - Enabled too many times");
}

bool Manager::IsGloballyDisabled(const CAIController* controller) const {
    return (controller->IsPlayer() ? m_playersDisabled : m_enemiesDisabled) != 0;
}

}  // namespace AI
