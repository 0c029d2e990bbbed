// CCharacterBehaviour: the messages that it hears, and its tick.
#include <algorithm>

#include "game/AI/AIDebug.h"
#include "game/Controllers/CursorMsgs.h"
#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Cheats/CCheatManager.h"
#include "game/Objects/Generic/Laser.h"
#include "game/Objects/Settings/CSettingsManager.h"
#include "game/Objects/Spawning/CItemSpawner.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Messages/Payload.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/MainLoop.h"

namespace Characters {

namespace {

// Connects a character to the message system and drives his tick. Messages are registered and
// linked from two tables; HandleEvents then passes each one to the animation, AI and state machine
// layers, or to a reduced path while updates are skipped, and afterwards to the kAnswers table and
// the mount logic. Distance from the camera decides for enemies which path is taken, and
// m_skippingUpdates carries that decision from one message to the next. Queries are answered by
// writing into the sender's payload, while blows end in ReceiveDamage.
RWS::CEventId s_startFMA, s_saveGame, s_loadGame, s_queryCursor, s_getTargetInfo, s_cameraAlpha;
RWS::CEventId s_cutsceneStart, s_cutsceneSkip, s_cutsceneEnd;

// Every character holds one registration of each, so that it needs none of their senders.
constexpr struct {
    // A reference, so that registration works on the shared id itself and not on a copy in the
    // table.
    RWS::CEventId& id;
    const char *name, *format;
    // False means that the message is registered but LinkCharacterMessages does not link it.
    bool linked = true;
} kHeldMessages[] = {
    {s_startFMA, "StartFMAEvent", "RwBool", false},
    {GetPlayer, "GetPlayer", "sPlayerInfo*"},
    {GetPlayerCharacter, "GetPlayerCharacter", "sPlayerInfo*", false},  // heroes link it
    {InflictDamageEvent, "InflictDamageEvent", "void"},
    {ThrowProjectile, "ThrowProjectile", ""},
    {ThrowProjectileType, "ThrowProjectileType", ""},
    {RainingAttackProjectileType, "RainingAttackProjectileType", ""},
    {Spawning::ItemSpawnerRef, "Spawning::ItemSpawnerRef", ""},
    {s_saveGame, "MsgSaveGameData", nullptr},
    {s_loadGame, "MsgLoadGameData", nullptr},
    {s_queryCursor, "QueryCursorSend", "SelectRequest"},
    {s_getTargetInfo, "SelectGetTargetInfoEvent", "SelectGetTargetInfo"},
    {s_cutsceneStart, "IGCStart", "IGCInfo*"},
    {s_cutsceneEnd, "IGCEnd", "IGCInfo*"},
    {s_cutsceneSkip, "IGCSkip", "IGCInfo*"},
    {s_cameraAlpha, Camera::CameraAlphaUpdateStr, ""},
};
// These are linked without being registered here. The table holds addresses, so the ids are read
// when linking happens and not when the table is built.
constexpr const RWS::CEventId* kLinkedMessages[] = {&GetPositionEvent,
                                                    &MsgCharacterIsDead,
                                                    &ZoneMsg::ZoneDeactivate,
                                                    &ZoneMsg::ZoneActivate,
                                                    &SetSDOEvent,
                                                    &FMASetState,
                                                    &MovieStart,
                                                    &MovieEnd,
                                                    &RWS::iMsgRunningTick,
                                                    &Physics::iMsgPhysicsTick,
                                                    &Physics::iMsgPhysicsPostTick};

constexpr uint32_t kNamedByData = 0;  // read with the attributes; here they are only answered
// The cheat's damage is dealt again on every check while it is active, so an enemy with 250 hit
// points, taking it in full, would last three ticks.
constexpr float kDestroyDamage = 10000, kCheatDamage = 100;

}  // namespace

// Rows with kNamedByData point to a member that holds the message, since each character may be
// given a different one. Rows apply in both update modes, so a handler here must not count on the
// full tick having run.
const RWS::Attribute<CCharacterBehaviour> CCharacterBehaviour::kAnswers[] = {
    {RWS::iMsgRunningTick, &CCharacterBehaviour::OnTick},
    {Physics::iMsgPhysicsTick, &CCharacterBehaviour::OnPhysicsTick},
    {Physics::iMsgPhysicsPostTick, &CCharacterBehaviour::OnPhysicsPostTick},
    {ZoneMsg::ZoneActivate, &CCharacterBehaviour::OnZoneActivate},
    {ZoneMsg::ZoneDeactivate, &CCharacterBehaviour::OnZoneDeactivate},
    {GetPlayer, &CCharacterBehaviour::OnGetPlayer},
    {GetPlayerCharacter, &CCharacterBehaviour::OnGetPlayerCharacter},
    {GetCharacterBehaviour, &CCharacterBehaviour::OnGetCharacter},
    {MsgCharacterIsDead, &CCharacterBehaviour::OnCharacterIsDead},
    {kNamedByData, &CCharacterBehaviour::m_MakeMortalMessage, &CCharacterBehaviour::OnMakeMortal},
    {kNamedByData, &CCharacterBehaviour::m_MakeImmortalMessage, &CCharacterBehaviour::OnMakeImmortal},
    {kNamedByData, &CCharacterBehaviour::m_DespawnMessage, &CCharacterBehaviour::Suicide},
    {GetBoneMatrixWorldEvent, &CCharacterBehaviour::OnGetBoneMatrix},
    {SetSDOEvent, &CCharacterBehaviour::OnSetVariable},
    {FMASetState, &CCharacterBehaviour::OnSetState},
    {InflictDamageEvent, &CCharacterBehaviour::OnInflictDamage},
    {s_cutsceneStart, &CCharacterBehaviour::OnCutsceneStart},
    {s_cutsceneSkip, &CCharacterBehaviour::OnCutsceneSkip},
    {s_cutsceneEnd, &CCharacterBehaviour::OnCutsceneEnd},
    {GetPositionEvent, &CCharacterBehaviour::OnGetPosition},
    {GetCCharacterBehaviourEvent, &CCharacterBehaviour::OnGetCharacterInWord},
    {Characters::ThrowProjectile, &CCharacterBehaviour::OnThrow},
    {ThrowProjectileType, &CCharacterBehaviour::OnThrowType},
    {RainingAttackProjectileType, &CCharacterBehaviour::OnRainingAttack},
    {OnStartedJump, &CCharacterBehaviour::OnJump},
    {OnStartedDoubleJump, &CCharacterBehaviour::OnDoubleJump},
    {Spawning::ItemSpawnerRef, &CCharacterBehaviour::OnItemSpawner},
    {DestroySelf, &CCharacterBehaviour::OnDestroySelf},
    {s_getTargetInfo, &CCharacterBehaviour::OnGetTargetInfo},
    {s_cameraAlpha, &CCharacterBehaviour::OnCameraAlpha},
};

void CCharacterBehaviour::LinkCharacterMessages() {
    for (const auto& [id, name, format, linked] : kHeldMessages) {
        // Registration comes before linking, because the link is made with the id that was
        // registered.
        RegisterMsg(id, name, format);
        if (linked) LinkMsg(id);
    }
    for (const RWS::CEventId* id : kLinkedMessages) LinkMsg(*id);
}

// Covers the whole held table, linked or not, to balance the registrations made in
// LinkCharacterMessages. The ids in kLinkedMessages are left alone, since that method did not
// register them.
void CCharacterBehaviour::UnRegisterCharacterMessages() {
    for (const auto& held : kHeldMessages) UnRegisterMsg(held.id);
}

// The mode is read once, before the message is handled. A tick that changes it therefore finishes
// on the path it began, and the next message takes the other one. Skipping cuts out only the
// layers below: the answer table and the mount logic still hear everything, so a distant enemy can
// be hurt or asked for his position.
void CCharacterBehaviour::HandleEvents(RWS::CMsg& msg) {
    CountAsActive(!m_skippingUpdates);
    if (m_skippingUpdates) {
        HandleEventsSkipping(msg);
    } else {
        HandleEventsNoSkipping(msg);
    }
    RWS::AnswerMsg(*this, msg, kAnswers);
    Ride(msg);
}

// Only a change of state moves the global count, however often this is called. With five active
// characters, one falling asleep makes it four, and his further messages leave it at four.
void CCharacterBehaviour::CountAsActive(bool active) {
    if (active == mDebugWasActive) return;
    mDebugWasActive = active;
    g_activeCharacterCount += active ? 1 : -1;
}

// The animation, the AI and the state machine hear the message before Tick runs, so the update
// works with what they have decided for this frame. Without a zone the layers still hear the tick,
// but Tick itself is left out.
void CCharacterBehaviour::HandleEventsNoSkipping(RWS::CMsg& msg) {
    CAnimBehaviour::HandleEvents(msg);
    if (mp_aiController) mp_aiController->HandleEvents(msg);
    mStateMachine->HandleEvents(msg);
    if (msg == RWS::iMsgRunningTick && GetZone()) {
        Tick(static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick);
    }
}

void CCharacterBehaviour::HandleEventsSkipping(RWS::CMsg& msg) {
    if (msg != RWS::iMsgRunningTick) return;
    const auto& frame = *static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData);
    // The distance has to be refreshed before CheckEnemy compares it. With an old value a sleeping
    // enemy would not notice the camera coming back and would stay asleep.
    ClumpBehaviour::GetSquaredCameraDistance(frame, GetNVecPos(), mDistanceFromCameraSqr);
    CheckEnemy();
    // The wait after death goes on during skipping, so a distant enemy can still be reset.
    UpdateResetAfterDeath(frame.FrameTick);
}

// Runs from both update paths, so it can put an enemy to sleep as well as wake him. Both sides of
// the comparison are squares: a range of 50 is held as 2500, and an enemy exactly on the limit
// stays awake.
void CCharacterBehaviour::CheckEnemy() {
    if (m_characterType != E_CharacterFilter_Enemy) return;
    if (Cheats::CCheatManager::IsEnemyKillEnemiesActive()) ReceiveDamage({.damage = kCheatDamage});
    const float range = Settings::CSettingsManager::GetValue(Settings::realEnemyDeactivationRangeSqr);
    SkipUpdates(mDistanceFromCameraSqr > range);
}

void CCharacterBehaviour::SkipUpdates(bool skip) {
    // Sleep is refused in the air, where switching off his bodies would stop the fall halfway.
    // CheckEnemy asks again each tick, so he goes to sleep once he has landed. Waking has no such
    // condition.
    if (skip == m_skippingUpdates || (skip && !IsOnGround())) return;
    m_skippingUpdates = skip;
    if (!mMounted) SetBodiesActive(!skip);  // a rider's stay off
}

// Aiming comes after the internal update and the respotting, so that it starts from where those
// left the character. If CheckEnemy begins to skip updates, the rest of this tick is still carried
// out.
void CCharacterBehaviour::Tick(float seconds) {
    CheckEnemy();
    UpdateResetAfterDeath(seconds);
    InternalUpdate(seconds);
    UpdateRespotting(seconds);
    UpdateProjTarget();
    UpdateScaleMatrix();
    for (const auto& laser : m_lasers) laser->Update(seconds);
    // m_wasInAir still holds the previous tick here. Jumping on tick 1 sets it; on tick 2, still
    // up, the variable becomes false; on tick 3, on the ground, it becomes true. From tick 4 it is
    // no longer written until he has been in the air again.
    if (m_wasInAir) Set(mLandedSDO, IsOnGround());
    m_wasInAir = IsFalling() || IsJumping();
}

// Bodies, turning towards targets and the AI's interacting flag change together, and getting off
// undoes all three. The flag mMounted also keeps SkipUpdates from switching a rider's bodies back
// on.
void CCharacterBehaviour::SetMounted(bool mounted) {
    mMounted = mounted;
    SetBodiesActive(!mounted);
    BlockTargettingTurn(mounted);
    if (mp_aiController) mp_aiController->SetInteracting(mounted);
}

void CCharacterBehaviour::Ride(RWS::CMsg& msg) {
    // Which message counts depends on the state: a rider listens for the one to get off, anyone
    // else for the one to get on. A second request to mount therefore does not turn him off again.
    if (msg == (mMounted ? mDisableMount : mEnableMount)) {
        SetMounted(!mMounted);
    } else if (mMounted && msg == mMountIncomming) {
        if (const auto* mount = RWS::GetPayload<const Animation::s_Mount>(msg, "s_Mount*"))
            UpdateMatrixFromMount(mount);
    }
}

void CCharacterBehaviour::OnTick() {
    // The controller is tested for null first, or a character without one would match when nothing
    // is selected.
    if (kDeveloper && mp_aiController && mp_aiController == AI::Debug::GetSelectedController()) {
        AI::Debug::OnSelectedCharacterUpdate();
    }
}

void CCharacterBehaviour::OnPhysicsPostTick() {
    NVec3 position = m_postPhysicsPos = GetNVecPos();
    // The step is checked from where he stood before physics to where it has put him, and position
    // is corrected in place. Respot moves him there, and the stored position is read again so that
    // it matches where he really ended up.
    if (!ConstrainToNavMesh(m_prePhysicsPos, position)) return;
    Respot(position, false);
    m_postPhysicsPos = GetNVecPos();
}

// The capsules of a character that was made before its zone may have come with it.
void CCharacterBehaviour::OnZoneActivate() {
    if (IsState(PlayState_Null)) State_Next();
    // An existing combat skeleton ends the work here, so activating the zone again does not add
    // the capsules twice.
    if (GetNumAnimations() == 0 || mpCombatSkeleton) return;
    RWS::ForAllResources(mAttr, [this](const RWS::CResource& resource) {
        if (!UTILS::StringsEqual(resource.GetType(), "rwID_COMBATCOLLISION")) return;
        AddCombatCollision(&resource, resource.GetType(), resource.GetName());
    });
}

void CCharacterBehaviour::OnZoneDeactivate() {
    // Cells that his AI had blocked are given back, or they would stay closed to others while the
    // zone is off.
    if (mp_aiController) mp_aiController->ForceUnblockAllCells();
}

// Level data can send any of these messages by name, and then it carries nothing.

// Players count from 1. To 0 the first answers as well, beside a hero whose spawner has left him that number.
static void AnswerAsPlayer(RWS::CMsg& msg, int player, CCharacterBehaviour* character) {
    auto* info = static_cast<sPlayerInfo*>(msg.pData);
    if (!info) return;
    const int asked = static_cast<int>(info->PlayerNum);
    // When the number does not match, pPlayer is left as the sender set it, so it should be null
    // beforehand for "nobody" to be recognised.
    if (asked == player || (asked == 0 && player == 1)) info->pPlayer = character;
}

void CCharacterBehaviour::OnGetPlayer(RWS::CMsg& msg) {
    // Pads count from 0 and players from 1, so pad 0 answers for player 1.
    if (m_pPlayerController) AnswerAsPlayer(msg, m_pPlayerController->GetPadNumber() + 1, this);
}

// Goes by the number stored in the character and not by a controller, so it can answer while
// nobody is playing him.
void CCharacterBehaviour::OnGetPlayerCharacter(RWS::CMsg& msg) { AnswerAsPlayer(msg, mDefaultPlayer, this); }

void CCharacterBehaviour::OnGetCharacter(RWS::CMsg& msg) {
    if (auto* answer = static_cast<CCharacterBehaviour**>(msg.pData)) *answer = this;
}

void CCharacterBehaviour::OnGetPosition(RWS::CMsg& msg) {
    if (auto* answer = static_cast<GetPositionData*>(msg.pData)) *answer = {true, *GetMatrix()};
}

void CCharacterBehaviour::OnGetBoneMatrix(RWS::CMsg& msg) {
    auto* query = static_cast<::GetBoneMatrixWorld*>(msg.pData);
    if (!query) return;
    GetBoneMatrixWorld(query->id, query->pos);
    query->valid = true;
}

void CCharacterBehaviour::OnGetTargetInfo(RWS::CMsg& msg) {
    if (auto* answer = static_cast<Cursor::SelectGetTargetInfo*>(msg.pData)) *answer = {true, GetNVecPos()};
}

// Everyone who hears this passes the death on to his own AI; only the character named in it marks
// himself dead. An empty message does neither, as null cannot equal this.
void CCharacterBehaviour::OnCharacterIsDead(RWS::CMsg& msg) {
    auto* dead = static_cast<CCharacterBehaviour*>(msg.pData);
    if (dead && mp_aiController) mp_aiController->HandleCharacterDeath(dead);
    if (dead == this) mIsDead = true;
}

void CCharacterBehaviour::OnSetVariable(RWS::CMsg& msg) {
    const auto* variable = static_cast<const SDOData*>(msg.pData);
    if (variable && variable->name) mStateMachine->SetData(variable->name, variable->value);
}

void CCharacterBehaviour::OnSetState(RWS::CMsg& msg) {
    // A character without hit points ignores the request, so a message cannot pull him out of his
    // death.
    if (GetCurrentHitPoints() > 0) JumpToState(static_cast<const char*>(msg.pData));
}

void CCharacterBehaviour::OnInflictDamage(RWS::CMsg& msg) {
    const auto* blow = static_cast<const InflictDamage*>(msg.pData);
    // Only these two fields come from the message; the others keep their defaults.
    if (blow) ReceiveDamage({.damage = blow->damage, .flinchType = blow->flinchType});
}

void CCharacterBehaviour::OnDestroySelf() { ReceiveDamage({.damage = kDestroyDamage}); }

// The count chooses the way: 3 goes to the multiple throw, 1 to the single one, and 0 throws
// nothing. The request may be null, since it is handed on unchecked.
void CCharacterBehaviour::Throw(Weapons::FireEventArgs* request) {
    if (m_NumProjectiles > 1) {
        ThrowMultipleProjectiles(request);
    } else if (m_NumProjectiles == 1) {
        ThrowProjectile(mStateMachine->GetCurrentAttackClassName(), !IsUnderControl(), request);
    }
}

void CCharacterBehaviour::OnRainingAttack(RWS::CMsg& msg) {
    auto* request = static_cast<Weapons::RainingAttackArgs*>(msg.pData);
    if (request) DoRainingAttack(mStateMachine->GetCurrentAttackClassName(), request);
}

void CCharacterBehaviour::OnItemSpawner(RWS::CMsg& msg) {
    // An empty slot is a null pointer. The first one is filled, and when all are taken the new
    // spawner is ignored. A message without a spawner writes null, which leaves the slot free.
    const auto free = std::ranges::find_if(mRegisteredItemSpawner, [](const auto& spawner) { return !spawner; });
    if (free != std::end(mRegisteredItemSpawner)) *free = static_cast<Spawning::CItemSpawner*>(msg.pData);
}

}  // namespace Characters
