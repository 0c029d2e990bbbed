#include "game/Objects/Characters/Controllers/CPlayerController.h"

#include "game/Controllers/PadMsgs.h"
#include "game/Controllers/Wii/CWiiControlBehaviour.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/LoadSave/LoadSave.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEffects/CPlayerRing.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/PlayerCount.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Cheats/CCheatManager.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Hud/Manager.h"

namespace Characters {

namespace {

constexpr uint32_t kFirstQueryCommand = 5, kLastQueryCommand = 12;

}  // namespace

const RWS::ClassId CPlayerController::kClassId = RWS::CClassFactory::Registrar<CPlayerController>("CPlayerController");

// Commands 0 and 2 mean nothing to the program.
const RWS::AttributeTable<CPlayerController> CPlayerController::kAttributes = {
    {1, [](CPlayerController& self, const auto& command) { self.SetPadNumber(command.GetAs_RwUInt32() - 1); }},
    {3, [](CPlayerController& self,
           const auto& command) { self.mTargetingAngleCos = std::cos(RWS::Utils::DegToRad(command.GetAs_float())); }},
    {4, &CPlayerController::mTargetingRange},
    {kFirstQueryCommand, kLastQueryCommand, &CPlayerController::ReadQuery},
    {RWS::iMsgRunningTick, &CPlayerController::Tick},
    {RWS::iMsgRunningPostTick, &CPlayerController::PostTick},
    {PlayerDropIn, "PlayerDropIn", &CPlayerController::OnDropIn, "RwInt32"},
    {PlayerDropOut, "PlayerDropOut", &CPlayerController::OnDropOut, "RwInt32"},
    {OnPlayerDropIn, "OnPlayerDropIn", "RwInt32"},
    {OnPlayerDropOut, "OnPlayerDropOut", "RwInt32"},
    {"EnablePlayerRender", &CPlayerController::OnEnableRender, "bool*"},
    // The controllers are older than the play data, which registers these as well.
    {EnablePlayerControl, "EnablePlayerControl", &CPlayerController::OnEnableControl},
    {DisablePlayerControl, "DisablePlayerControl", &CPlayerController::OnDisableControl},
    {ResetScores, "ResetScores", &CPlayerController::OnResetScores},
    {ZoneMsg::ZoneActivate, &CPlayerController::OnZoneActivate},
    {ZoneMsg::ZoneDeactivate, &CPlayerController::OnZoneDeactivate},
    {LoadSave::FullSaveGame, &CPlayerController::OnFullSave, RWS::kAtTimes},
    {Cheats::CheatMsg_ReplenishHealth, &CPlayerController::OnReplenishHealth},
};

// The watchers' windows only tell taps from holds: a press counts at once.
CPlayerController::CPlayerController()
    : mButtonFilters{InputDevices::CDoubleClickWatcher(0.0001f), InputDevices::CDoubleClickWatcher(0.2f),
                     InputDevices::CDoubleClickWatcher(0.2f),    InputDevices::CDoubleClickWatcher(0.2f),
                     InputDevices::CDoubleClickWatcher(0.2f),    InputDevices::CDoubleClickWatcher(0.3f)} {}

CPlayerController::~CPlayerController() {
    CPlayerController::ClearOwner();
    if (m_bActive) --g_numPlayers;
}

void CPlayerController::ReadQuery(const RWS::CAttributeCommand& command) {
    RWS::CEventId* const queries[] = {&m_inqStickX,
                                      &m_inqStickY,
                                      &mButtonQueryMsg[eAP_Jump],
                                      &mButtonQueryMsg[eAP_MeleeAttack],
                                      &mButtonQueryMsg[eAP_RangedAttack],
                                      &mButtonQueryMsg[eAP_HotSwap],
                                      &mButtonQueryMsg[eAP_PauseGame],
                                      &mButtonQueryMsg[eAP_JoinGame]};
    const char* name = command.GetAs_String();
    if (name) ReplaceLinkedMsg(*queries[command.GetCommandId() - kFirstQueryCommand], name);
}

void CPlayerController::PostCreate(const RWS::CAttributePacket*) {
    static constexpr struct {
        const char *energy, *active;
    } kLabels[] = {{"Player0 Super Attack Energy", "Controller 0 Active"},
                   {"Player1 Super Attack Energy", "Controller 1 Active"},
                   {"Player2 Super Attack Energy", "Player 2 Active"}};
    mLastCharNum = mPadNumber + 1u;
    if (static_cast<size_t>(mPadNumber) >= std::size(kLabels)) return;
    RWS::DebugMenu::CEntry* menu = RWS::DebugMenu::Add("Character");
    RWS::DebugMenu::Add(kLabels[mPadNumber].energy, mSuperEnergy, menu, 0);
    RWS::DebugMenu::Add(kLabels[mPadNumber].active, m_wantActive, menu);
}

void CPlayerController::SetPadNumber(int pad) {
    if (pad == mPadNumber && m_pWiiPad) return;
    mPadNumber = pad;
    FindRemote();
    if (pad == 0) RWS::SendMsg(PlayerDropIn, RWS::MsgWordFromInt(0));
}

void CPlayerController::FindRemote() {
    InputDevices::GetWiiController query{static_cast<uint32_t>(mPadNumber)};
    RWS::SendMsg(InputDevices::GetWiiControllerEvent, &query);
    m_pWiiPad = query.p_controller;
}

void CPlayerController::Tick(const RWS::MainLoop::sUpdateData& frame) {
    UpdateIsActive();
    if (GetNumPlayers() < 2) m_secondsAtRest = 0;  // else an old rest would count when a friend joins
    if (m_bActive) {
        Update(frame.FrameTick);
    } else {
        InactiveUpdate(frame.FrameTick);
    }
}

void CPlayerController::UpdateIsActive() {
    if (std::exchange(m_bActive, m_wantActive) != m_wantActive) g_numPlayers += m_bActive ? 1 : -1;
    if (m_bActive && FindAndSetOwner()) RWS::SendMsg(OnPlayerDropIn, RWS::MsgWordFromInt(mPadNumber));
    if (!m_bActive && m_pOwner) {
        ClearOwner();
        RWS::SendMsg(OnPlayerDropOut, RWS::MsgWordFromInt(mPadNumber));
    }
}

void CPlayerController::OnDropIn(RWS::CMsg& msg) {
    const HUD::Manager* hud = HUD::Manager::GetInst();  // the first player joins before there is one
    if (hud && hud->InLoadingSequence()) return;
    if (RWS::MsgGetInt(msg) != mPadNumber || (mPadNumber != 0 && GetBlockPlayer2Join())) return;
    m_wantActive = true;
    UpdateIsActive();
}

void CPlayerController::OnDropOut(RWS::CMsg& msg) {
    if (RWS::MsgGetInt(msg) != mPadNumber) return;
    m_wantActive = false;
    ClearButtons();
    UpdateIsActive();
}

void CPlayerController::SetEnabled(bool enable, eDisableControlsFlags who) {
    mCurrentDisableControlsFlags = enable ? mCurrentDisableControlsFlags & ~who : mCurrentDisableControlsFlags | who;
}

void CPlayerController::OnDisableControl() {
    SetEnabled(false, eDCF_PlayerController);
    if (!m_pOwner) return;
    if (!m_pOwner->OwnPlayerLeads()) m_pOwner->GetStateMachine()->JumpToIdle();  // a cutscene goes on
    m_pOwner->SetMovementSpeed(0);
}

void CPlayerController::OnEnableRender(RWS::CMsg& msg) {
    if (!m_pOwner) return;
    const bool show = !msg.pData || *static_cast<const bool*>(msg.pData);
    m_pOwner->SetIsVisible(show);
    m_pOwner->ForceSkip(!show);
    m_pOwner->ShowConstantSfx(show);
}

void CPlayerController::OnFullSave() {
    ClearOwner();
    mLastCharNum = mPadNumber + 1u;
    m_currentHitPoints = 0;
    m_startsAnew = true;
}

void CPlayerController::OnReplenishHealth() {
    if (m_pOwner) m_pOwner->SetHitPoints(m_pOwner->GetStartHitPoints());
}

void CPlayerController::OnZoneActivate() {
    SetLinked(LoadSave::FullSaveGame, true);
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    if (!zone) return;
    const char* ring = mPadNumber == 0 ? "CPlayerRing.PlayerRing1" : "CPlayerRing.PlayerRing2";
    if (!mpPlayerRing[ePM_Ring]) zone->Spawn(ring, nullptr, CreateRingCallback, this);
    if (!mpPlayerRing[ePM_Aura]) zone->Spawn("CPlayerRing.Aura", nullptr, CreateRingCallback, this);
}

// The next level knows the health with which it was left.
void CPlayerController::OnZoneDeactivate() {
    mpPlayerRing[ePM_Ring] = mpPlayerRing[ePM_Aura] = nullptr;
    m_startsAnew = false;
}

void CPlayerController::CreateRingCallback(RWS::CAttributeHandler* entity, void* controller) {
    auto& self = *static_cast<CPlayerController*>(controller);
    auto* ring = dynamic_cast<CPlayerRing*>(entity);
    if (!ring) return;
    const ePlayerMarkerEffectType type = self.mpPlayerRing[ePM_Ring] ? ePM_Aura : ePM_Ring;
    ring->SetIsVisible(self.m_pOwner && self.m_bActive);
    ring->SetType(type);
    self.mpPlayerRing[type] = ring;
}

void CPlayerController::ShowRings(bool show) {
    for (const auto& ring : mpPlayerRing) {
        if (ring) ring->SetIsVisible(show);
    }
}

void CPlayerController::UpdateRing(float seconds) {
    if (m_pOwner && mpPlayerRing[ePM_Ring]) mpPlayerRing[ePM_Ring]->Update(GetPos(), GetDir(), seconds);
}

void CPlayerController::UpdateAura(float seconds) {
    constexpr uint32_t kCentreBone = 0;
    CPlayerRing* aura = mpPlayerRing[ePM_Aura].GetNativePointer();
    if (!m_pOwner || !aura) return;
    RwMatrix centre;
    m_pOwner->GetBoneMatrixWorld(kCentreBone, centre);
    centre.pos.y += m_pOwner->GetModelDisplacement().pos.y;
    aura->UpdateHitCount(m_pOwner->GetSpecialAttackReady() ? 1 : 0, 0, seconds);
    aura->Update(centre.pos, GetDir(), seconds);
}

// The physics has moved the hero since his tick.
void CPlayerController::PostTick(const RWS::MainLoop::sUpdateData& frame) {
    UpdateRing(0);
    UpdateAura(frame.FrameTick);
    if (m_pOwner && mpPlayerRing[ePM_Aura]) mpPlayerRing[ePM_Aura]->SetIsVisible(m_pOwner->GetSpecialAttackReady());
}

}  // namespace Characters
