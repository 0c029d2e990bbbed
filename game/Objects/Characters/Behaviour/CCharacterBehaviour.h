// Every creature of the game: heroes, enemies, bosses and friends. They differ only by their data.
//
// Its state graph decides what a character does. Controllers, and the character itself, write requests and news into
// the graph's variables; the graph picks states and animations, and its events call back. In each tick the character
// turns, hands the state's velocity to its body, lets the graph make the pose, and tells it what has become of it.
//
// Messages may come before PostCreate, when there is neither a body nor a running graph. Whoever keeps a character
// beyond a call holds an RWS::WeakPtr.
//
// The public part is ordered by who calls it, the private one by source file; the fields are in Fields/, by concern.
#pragma once

#include "game/Objects/Animation/CAnimBehaviour.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterDebugging.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterFight.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterMessages.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterMotion.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterReturn.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterShots.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterVariables.h"
#include "game/Objects/Combat/CDamageReceiver.h"
#include "game/System/Audio/CAudioRelay.h"

namespace Animation {
class CDMorphAnimSupport;
}
namespace Effects {
class SFXManager;
}
namespace Interaction {
class CCharacterInteractionContext;
}
namespace Physics {
struct SRayCastResult;
}
namespace Session {
struct PlayerData;
}
namespace StateTransition {
class CStateMachine;
}
namespace Triggers {
class Activator;
}
namespace Weapons {
struct FireEventArgs;
struct RainingAttackArgs;
struct sRangeDamageArea_Info;
}  // namespace Weapons

namespace Characters {

class CAIController;
class CPlayerController;

enum ePlayState { PlayState_Null, PlayState_Spawn, PlayState_Normal, PlayState_Dead, PlayState_End };

// A shot that waits in the hand until its time in the animation has come.
struct ProjectileEvent {
    int sfx_idle_id = -1;
    float time = -1;
    Weapons::FireEventArgs* fireEvtArg = nullptr;
};

class CCharacterBehaviour : public Animation::CAnimBehaviour,
                            public Audio::CAudioRelay,
                            public Combat::CDamageReceiver,
                            private CharacterVariables,
                            private CharacterMotion,
                            private CharacterFight,
                            private CharacterShots,
                            private CharacterReturn,
                            private CharacterMessages,
                            private CharacterDebugging {
public:
    explicit CCharacterBehaviour(const RWS::CAttributePacket& packet);
    ~CCharacterBehaviour() override;

    // Everybody asks who it is, and who drives it.
    E_CharacterFilter GetCharacterType() const { return m_characterType; }
    bool IsPlayer() const;  // on the players' side, held by one or not
    bool IsUnderControl() const { return m_pPlayerController != nullptr; }
    CPlayerController* GetPlayerController() const { return m_pPlayerController; }
    Session::PlayerData* GetPlayerData() const;                         // of the player who holds it, or null
    CAIController* GetAIController() const { return mp_aiController; }  // null before its attributes

    // How it is. It is in PlayState_Normal until its graph sets "Destroy", also without hit points.
    bool IsState(ePlayState state) const { return m_CurrentState == state; }
    virtual bool IsAlive() const { return GetCurrentHitPoints() > 0 && m_CurrentState < PlayState_Dead; }
    bool IsDying() const { return m_isDying || IsStruckDown(); }
    bool IsStruckDown() const { return IsSet(mDyingSDO); }  // by the blow that took its last hit points
    bool IsDead() const { return mIsDead; }
    bool IsOnGround() const;
    bool IsJumping() const;
    bool IsFalling() const;
    bool IsSwimming() const { return IsSet(mSwimmingSDO); }
    bool IsWaterJumping() const { return IsSet(mIsWaterJumping); }
    bool IsRespotCoolOffActive() const { return mRespotCoolOff > 0; }
    virtual const char* GetCurrentState() const;
    NVec3 GetForward() const;  // of length 1, whatever its size
    NVec3 GetPhysicsVelocity() const;

    // Its graph, its body and its bones.
    StateTransition::CStateMachine* GetStateMachine() { return mStateMachine.get(); }
    const StateTransition::CStateMachine* GetStateMachine() const { return mStateMachine.get(); }
    Physics::CPhysicsCharacterController* GetPhysicsController() const { return m_physicsController; }
    RwMatrix GetModelDisplacement() const { return m_modelDisplacement; }
    static constexpr uint32_t kCentreTag = 0;                       // the bone that others aim at
    bool GetBoneMatrixWorld(uint32_t tag, RwMatrix& matrix) const;  // the identity, and false, without that bone
    NVec3 GetBonePosition(uint32_t tag) const;  // in the world; without that bone, the height of a chest

    // Anybody may put it elsewhere or into another state. With resetVelocity its body comes to rest.
    void SetMatrix(const RwMatrix* matrix) override { SetMatrix(matrix, true); }
    void SetMatrix(const RwMatrix* matrix, bool resetVelocity);
    using CAnimBehaviour::Respot;
    void Respot(const RwMatrix* matrix, bool resetVelocity);
    void Respot(const NVec3& position, bool resetVelocity);
    void Teleport(const NVec3& position, const NVec3& direction);
    void DoTeleport(const RwMatrix& matrix, bool withEffect);
    void PerformRespotCoolOff() { mRespotCoolOff = mRespotCoolOffTime; }
    virtual bool JumpToState(const char* name, uint32_t machine = 0);  // false, and no change, without such a state
    void SetHitPoints(float points) override;
    virtual void SetHitPoints(int points);
    virtual void AddHealth(float points);
    void Suicide();

    // Controllers, a player's or a mind's, say where it goes and how fast.
    void SetPlayerController(CPlayerController* controller);
    int GetDefaultPlayer() const { return mDefaultPlayer; }  // 1 or 2; -1: nobody's
    void SetTurnDirection(const NVec3& direction) { mTurnDirection = direction; }
    NVec3 GetTurnDirection() const { return mTurnDirection; }
    virtual void GetOrientation(NVec3& direction) const { direction = mTurnDirection; }
    void SetTargettingTurn(const NVec3& direction);
    virtual void ProcessOrientation();
    void SetStickMagnitude(float magnitude) { m_stickMag = magnitude; }
    void SetMovementSpeed(float amount) { mMovementAmount = amount; }
    virtual float GetMovementSpeed() const { return mMovementAmount; }
    void SetMovementSpeedModifier(float factor) { mMovementSpeedModifier = factor; }
    float GetMovementSpeedModifier() const { return mMovementSpeedModifier; }
    void SetAnimationSpeed(float factor) { mAnimSpeed = factor; }
    float GetAnimationSpeed() const { return mAnimSpeed; }
    virtual void GetThisFrameMovement(NVec3& velocity) const { velocity = mThisFrameMovement; }
    virtual void GetMovementBasisVectors(NVec3& forward, NVec3& right) const;  // unchanged without a camera
    virtual void SetOnFrameMoveCB(OnFrameMoveCB check, void* data);
    bool ConstrainToNavMesh(const NVec3& from, NVec3& to) const;  // true when it has changed `to`
    bool IsWalkingOffNavMesh(const NVec3& from, const NVec3& to) const;

    // They ask it to jump, dive and strike: the graph does so when it can.
    void StartJump();
    void ClearJump();
    void SetDiving(bool diving) { m_bIsDiving = diving; }
    void DoAttack() { Set(mDoAttackSDO, true); }
    void ClearAttack() { Set(mDoAttackSDO, false); }
    bool GetAttackRequested() const { return IsSet(mDoAttackSDO); }
    void DoSuperAttack();
    void ClearSuperAttack() { Set(mDoAttackSuperSDO, false); }
    void DoAttackProjectile();
    void ClearAttackProjectile() { Set(mDoAttackProjectileSDO, false); }
    void SetProjectileChargeTime(float seconds) { Set(m_projectileChargeTimeSDO, seconds); }
    void DoTaunt() { Set(mDoTauntSDO, true); }
    void DoAnimationOverride(const char* name);
    bool HasAnimationOverride() const { return IsSet(mDoAnimationOverride); }

    // They look at what it is doing, and at what it has gathered for a special attack.
    int GetAttackType() const;  // an eAttackType
    bool GetAttackWindowOpen() const;
    bool IsDoingJumpToMe() const { return IsSmartInteracting(kJumpingToMe); }
    bool IsPushingBlock() const { return IsSet(mDoBlockPushSDO); }
    bool IsUsingUpThrust() const { return IsSet(mUpThrustSDO); }
    bool IsGliding() const { return IsSet(m_glideSDO); }
    bool IsTeleporting() const { return m_bTeleporting; }
    bool IsBelowLastValidHeightOffGround() const;
    float GetLastValidHeight() const { return mLastValidMatrix.pos.y; }
    void SetHitCounter(float count);
    float GetHitCounter() const;
    bool GetSpecialAttackReady() const;
    void SetSpecialAttackCounter(float count) { Set(m_specialAttackCounterSDO, count); }
    float GetSpecialAttackCounter() const;

    // Far from the camera it rests. Its mind remembers where it began.
    void SkipUpdates(bool skip);  // once it stands; then it only answers
    bool IsSkippingUpdates() const { return m_skippingUpdates; }
    const RwMatrix& GetSpawnMatrix() const { return mSpawnMatrix; }
    NVec3 GetSpawnPos() const { return mSpawnMatrix.pos; }
    NVec3 GetSpawnDir() const { return mSpawnMatrix.at; }

    // Its state graph tells it what has begun, and its events act on it. A jump begins with the message
    // "OnStartedJump".
    virtual void OnEnterState(const char* state, const char* clip);
    virtual void StateChanged(bool);
    RpHAnimHierarchy* GetSubAnimHierarchy(uint32_t index) const;  // of part graph index + 1; null without its bone
    const char* GetOverrideAnimation() const { return mOverrideAnim; }
    float GetDefaultGravityValue() const { return mGravityValue; }
    void OrientLimbTowardPos(uint32_t limbTag, uint32_t endTag, const NVec3& target, float weight);
    const NVec3& GetAimPoint() const { return m_ProjectileTarget; }  // it changes in every tick, and dies with it
    void SetEnemyTracking(bool track) { m_enemyTracking = track; }
    void SetCombatDamage(float damage);
    Laser* GetLaser(uint32_t index);  // made when it is asked for; null for all but a boss
    void ActivateLaser(bool on, eFlinchType flinch, float knockDownChance, float splineSpeed, int damage,
                       uint32_t boneTag);
    virtual Effects::SFX_instance* CreateSFX(Effects::SFX_type* type, uint32_t flags,
                                             const Effects::SFX_instance_callbacks* callbacks);
    void SetMounted(bool mounted);  // while it rides, somebody else says where it is

    // Weapons ask what it strikes with and whom it aims at, and tell what has come of it.
    Combat::CCharacterCombatContext* GetCombatContext() const { return m_combatContext.get(); }
    void AddCombatCollision(const RWS::CResource* resource, const char* type, const char* name);
    virtual NVec3 GetProjectileTarget() const { return m_ProjectileTarget; }
    bool GetAttackTargetTurn(NVec3& direction) const;
    float GetHitCounterModifier() const;
    virtual void FireRainingAttackProjectile(const NVec3& target, const NVec3& side, Effects::SFXManager* effects,
                                             Weapons::RainingAttackArgs* request);
    void SetAttackClass(CAttackClass* attackClass) { m_currentAttackClass = attackClass; }
    void OnKilled(RWS::CEventHandler* victim);
    virtual void HandleAttack(const NVec3& position, float damage, CAttackClass* attackClass,
                              CCharacterBehaviour* attacker);
    virtual void TakeAttack(float damage, CAttackClass* attackClass, bool);
    void SetSlowed(bool slowed) { Set(mSlowed, slowed); }  // until the next step of the physics
    bool GetSlowed() const { return IsSet(mSlowed); }

    // Things that it holds, stands on or swims in lead it.
    void SetSmartInteracting(uint32_t kinds, bool interacting);  // bits of eSmartObjectType
    bool IsSmartInteracting(uint32_t kinds = ~0u) const { return mSmartInteractingFlags & kinds; }
    void SetBodiesActive(bool active);  // its combat capsules only while it attacks
    void BlockTargettingTurn(bool block) { mTargettingTurnBlocked = block; }
    void MoveTo(const RwMatrix& matrix);  // as far as the navigation meshes let it
    virtual void JumpLanded();
    void SetGlide(bool glide) { Set(m_glideSDO, glide); }
    void SetDoPush(bool push) { Set(m_doPushSDO, push); }
    bool GetDoPush() const { return IsSet(m_doPushSDO); }
    void DoBlockPush() { Set(mDoBlockPushSDO, true); }
    void ClearBlockPush() { Set(mDoBlockPushSDO, false); }
    void DoSwimming(bool swim, bool force);
    bool IsSwimmingNews() const { return m_swimmingIsNews; }  // to its graph, which is to answer before the next change
    void SetUnderWater(bool under);
    bool IsDiving() const { return m_bIsDiving; }
    bool DiveBlocked() const { return IsSet(mDiveBlockedSDO); }
    // The ground between `up` and `down` from a point; `first` is asked before the world, and may be null.
    bool FindSpotOnCollision(const NVec3& from, NVec3& spot, int16_t filter, float up, float down,
                             Physics::CPhysicsObject* first) const;
    bool FindSpotOnCollision(const NVec3& from, NVec3& spot, Physics::CPhysicsObject* first, float range) const {
        return FindSpotOnCollision(from, spot, 0, range, -range, first);
    }
    bool FindSpotOnCollision(const NVec3& from, NVec3& spot, int16_t filter, float range) const {
        return FindSpotOnCollision(from, spot, filter, range, -range, nullptr);
    }

    // Spawners bring it in, and what it drops comes from them.
    void SetDefaultPlayer(uint32_t player) { mDefaultPlayer = static_cast<int>(player); }
    void ThrowCollectedObjects(const NVec3& position);
    void SpawnItemsWithRegisteredSpawners();
    void SpawnSpawnerItems(Spawning::CItemSpawner* spawner, const NVec3& position);
    void IncrementNumItemsThrown() { ++m_numItemsThrown; }
    uint32_t GetNumItemsThrown() const { return m_numItemsThrown; }
    float GetItemsThrowAngle() const { return m_itemThrowAngle; }

    // Displays, cameras and developers' tools show it.
    const char* GetHudIconName() const { return mHudIconName; }  // or null
    float GetCurrentHealth() const { return static_cast<float>(GetCurrentHitPoints()); }
    virtual float GetMaxHealth() const { return static_cast<float>(GetStartHitPoints()); }
    bool IsControlEnabled() const { return true; }
    void GetZoneInfo(const char*& name, const char*& filter) const { name = filter = nullptr; }  // it keeps neither
    virtual void SetAlpha(float alpha);
    bool GetIsVisible() const { return m_visibilityCounter > 0; }  // its effects; the model has its own answer
    virtual float GetCamShakeMultiplier() const { return 1; }
    CharacterDebugging& GetDebugging() { return *this; }
    const CharacterDebugging& GetDebugging() const { return *this; }

    // As an entity, a model, a body and a victim.
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleOwnerAttributes(const RWS::CAttributePacket& packet) override;  // without clips, bodies and hit points
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    using CAnimBehaviour::SetPosition;
    void SetPosition(const NVec3& position) override;  // of the model alone
    void ZoneEnter(CZone* zone) override { mp_zone = zone; }
    void ZoneExit(CZone* zone) override;
    void GetCursorDebugInfo(Cursor::SelectRequest* request) override;
    void AddZonalAnimation(const RWSGUID* resourceId) override;
    void SetupMissingStateMachineAnimIndexes() override { LinkDMorphsToAnims(); }
    void SetAnimTimeModifier(float modifier) override;
    NVec3 GetCurrentVEDisplacement() override;
    void GetEffectsCallbacks(Effects::SFX_instance_callbacks& callbacks) override;
    void CreateDefaultCollider() override;
    void AttachToPhysics() override;
    const RwMatrix* GetCollisionObjectMatrix() const override;
    Combat::CCollisionContext* GetCollisionContext(unsigned kind) override;
    Combat::CDamageReceiver* GetDamageReceiver() override { return this; }
    bool WantsCollision(CPhysicsObjectsHolder* other) override;
    bool IsPlayerCollider() override { return IsPlayer(); }
    void OnPrePhysicsStep() override;
    void OnHit(const Physics::SHitInfo& hit) override;
    bool CanTakeDamage(const DamageStruct& damage) override;
    float ReceiveDamage(const DamageStruct& damage) override;
    void OnDamage(const DamageStruct& damage) override;

    // The game itself doesn't use these.
    virtual void HandleAnimEvent(const char* name, float p1, float p2, float p3);
    virtual void HandleRangeDamageEvent(Weapons::sRangeDamageArea_Info& area);
    virtual void ThrowProjectile(Effects::SFX_instance* idle, ProjectileEvent& event, const char* attack);
    virtual void ThrowProjectile2(Effects::SFX_type*, Effects::SFX_type*, const RwMatrix& from, const NVec3& direction,
                                  const char* attack);
    void GetProjectileBoneMatrix(RwMatrix& matrix) const { GetBoneMatrixWorld(mProjectileBoneTag, matrix); }
    virtual CAttackClass* GetCurrentAttackClass();
    virtual bool IsAttackActive() const;
    virtual int GetCurrentWeaponClass() const { return -1; }
    float GetCombatDamage() const;
    Combat::CCombatSkeleton* GetCombatSkeleton() const { return mpCombatSkeleton.get(); }  // or null
    Weapons::CProjectileWeaponType& GetDefaultProjectileType() const { return *mDefaultProjectileType; }
    bool GetEnemyTracking() const { return m_enemyTracking; }
    virtual void SetBlockingHit(const NVec3* position);
    bool IsBeingHit() const { return mBeingHit; }
    virtual void StartReceivingHealthFire() { m_ReceivingHealthFire = true; }
    virtual void StopReceivingHealthFire() { m_ReceivingHealthFire = false; }
    void SetUseCameraRelativeMovement(bool use) { mUseCameraRelativeMovement = use; }
    float GetSingleJumpHeight() const { return mSingleJumpHeight; }
    float GetDoubleJumpHeight() const { return mDoubleJumpHeight; }  // comes on top
    Triggers::Activator& GetActivator() { return *m_Activator; }
    virtual uint32_t GetRequiredAnimIndex(uint32_t index) const { return index; }
    virtual void GetMovementDirection(NVec3&) const {}
    virtual void GetWorldSpaceMovement(NVec3&) const {}
    virtual float GetCollisionRadiusForProjectile() const { return 1; }
    virtual bool GetProjectileWorldCollision() const { return true; }
    virtual int AutoTargetPriority() const { return 0; }
    virtual bool AllowKnockDown() const { return true; }
    virtual bool IsAware() const { return true; }
    bool IsMounted(const CCharacterBehaviour*) const { return false; }
    virtual void OnKnockdown() {}
    virtual void OnFlinch() {}
    virtual void OnDie() {}
    virtual void OnVisibilityChanged() {}

private:
    // A variable of its graph, by one of its handles.
    void Set(Variable& variable, bool value);
    void Set(Variable& variable, float value);
    bool IsSet(const Variable& variable) const { return StateTransition::GetSDataValue<bool>(variable.GetData()); }

    // CCharacterBehaviour.cpp
    void StartMind();
    void ChooseTriggers();
    static void AddCommonDebugSwitches();
    void AddDebugSwitches();
    void SetAIVariable(const char* name, float value);
    void TellHealthFraction();

    // CharacterAttributes.cpp
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CCharacterBehaviour> kAttributes[], kSpawnerAttributes[], kPlayerSpawnerAttributes[];
    void HandleCharacterAttributes(const RWS::CAttributePacket& packet);
    void ReadResource(const RWS::CResource& resource, const RWS::CAttributePacket& packet);
    void ReadType(const RWS::CAttributeCommand& command);

    // CharacterAnswers.cpp. An enemy that stands far from the camera is parked: it only answers.
    static const RWS::Attribute<CCharacterBehaviour> kAnswers[];
    void LinkCharacterMessages();
    void UnRegisterCharacterMessages();
    virtual void HandleEventsSkipping(RWS::CMsg& msg);
    virtual void HandleEventsNoSkipping(RWS::CMsg& msg);
    void CountAsActive(bool active);
    void CheckEnemy();
    void Tick(float seconds);
    void Ride(RWS::CMsg& msg);
    void OnTick();
    void OnPhysicsTick() { m_prePhysicsPos = GetNVecPos(); }
    void OnPhysicsPostTick();
    void OnZoneActivate();
    void OnZoneDeactivate();
    void OnGetPlayer(RWS::CMsg& msg);
    void OnGetPlayerCharacter(RWS::CMsg& msg);
    void OnGetCharacter(RWS::CMsg& msg);
    void OnGetCharacterInWord(RWS::CMsg& msg) { msg.pData = this; }
    void OnGetPosition(RWS::CMsg& msg);
    void OnGetBoneMatrix(RWS::CMsg& msg);
    void OnGetTargetInfo(RWS::CMsg& msg);
    void OnCharacterIsDead(RWS::CMsg& msg);
    void OnSetVariable(RWS::CMsg& msg);
    void OnSetState(RWS::CMsg& msg);
    void OnInflictDamage(RWS::CMsg& msg);
    void OnDestroySelf();
    void OnMakeMortal() { SetInvincible(false); }
    void OnMakeImmortal() { SetInvincible(true); }
    void OnThrow() { Throw(nullptr); }
    void OnThrowType(RWS::CMsg& msg) { Throw(static_cast<Weapons::FireEventArgs*>(msg.pData)); }
    void Throw(Weapons::FireEventArgs* request);
    void OnRainingAttack(RWS::CMsg& msg);
    void OnItemSpawner(RWS::CMsg& msg);
    void OnJump() { Jump(mSingleJumpHeight); }
    void OnDoubleJump() { Jump(mDoubleJumpHeight); }

    // CharacterLife.cpp
    virtual void InternalUpdate(float seconds);
    void State_Next();
    void ForceCurrentState(ePlayState state) { m_CurrentState = m_PendingState = state; }
    virtual void State_Spawn_Setup() {}
    virtual void State_Spawn_Update(float) { State_Next(); }
    virtual void State_Spawn_End();
    virtual void State_Normal_Setup() {}
    virtual void State_Normal_Update(float seconds);
    virtual void State_Normal_End() {}
    virtual void State_Dead_Setup();
    virtual void State_Dead_Update(float seconds);
    virtual void State_Dead_End();
    virtual void State_END() {}
    using CAnimBehaviour::PostUpdate;
    virtual void PostUpdate(float seconds, bool);  // mounts, graph and pose
    void UpdateDelayedDamage(float seconds);
    void UpdateAttack();
    void ShowDistanceFromCamera() const;

    // CharacterGraph.cpp, CharacterVariables.cpp
    void NameStateVariables();
    void InitialiseStateMachineVariables();
    void StartGraph();
    void LinkDMorphsToAnims();
    void TellTimes();
    void RefreshAnimTimeModifier();
    bool IsInCutsceneState() const;
    void OnCutsceneStart(RWS::CMsg& msg);
    void OnCutsceneSkip(RWS::CMsg& msg);
    void OnCutsceneEnd();

    // CharacterBody.cpp, CharacterContacts.cpp
    void CreatePhysicsController(Physics::CPhysicsObject* shape);  // which it uses up; null: around the model
    void DestroyPhysics();
    void UpdateScaleMatrix() const;
    void MeetCharacter(Physics::CPhysicsCharacterController& other, const NVec3& away);

    // CharacterMovement.cpp, CharacterNavigation.cpp
    virtual void ProcessMovement(float seconds);
    virtual bool DoCustomTurnAnim(const NVec3&) { return false; }
    bool GetTargettingTurn(NVec3& direction);
    void RememberFacing(const NVec3& direction) { mOldDirection = mOldFacing = mOldOrientation = direction; }
    void Jump(float height);
    static void JumpLandedCB(void* character);

    // CharacterAttacks.cpp
    uint32_t GetActiveWeapon() const;
    void EnableCombatSkeleton(bool enable);
    void UpdateCombatSkeleton();
    void DisposeCombatSkeleton();

    // CharacterDamage.cpp
    virtual float GetDamageDelay() const;
    void DoFlinch(eFlinchType type);
    void UpdateComboCountsForAttacker(const DamageStruct& damage);
    void AnnounceHealth();
    bool CanDeflect() const { return IsSet(mCanDeflectSDO); }
    virtual void OnHit() {}

    // CharacterAim.cpp
    virtual void UpdateProjTarget();
    bool AimForPlayer();
    bool AimByItself();
    const CCharacterBehaviour* FindEnemyInCone() const;
    bool IsInProjTargetCone(const NVec3& point) const;
    virtual NVec3 GetPositionForProjectile() const { return GetNVecPos() + GLOBAL_UP_VECTOR; }

    // CharacterThrowing.cpp. A request of null is one for its own kind of shot.
    virtual void ThrowProjectile(const char* attack, bool notUnderControl, Weapons::FireEventArgs* request);
    void ThrowMultipleProjectiles(Weapons::FireEventArgs* request);
    virtual void DoRainingAttack(const char* attack, Weapons::RainingAttackArgs* request);
    virtual float GetAttackDmgMultiplier() const { return 1; }
    void SignShot(Weapons::FireEventArgs& shot);
    void GiveSpeed(Weapons::FireEventArgs& shot) const;

    // CharacterDeath.cpp, CharacterDrops.cpp
    bool UpdateDeathFade(float seconds);  // true while it lasts
    void StartResetAfterDeath(float seconds);
    void UpdateResetAfterDeath(float seconds);
    void ResetAfterDeath();
    void ReturnToPlayer();

    // CharacterPlacement.cpp
    virtual void ValidatePosition(const NVec3& /*from*/, NVec3& /*to*/) {}
    void UpdateMatrixFromMount(const Animation::s_Mount* mount);
    bool UpdateFinishedTeleporting();
    void UpdateRespotting(float seconds);
    void UpdateLastValidMatrix() { mLastValidMatrix = *GetMatrix(); }
    void ResetToLastValidPos(bool cameraTeleport);
    virtual void AddToTrackingDetails(bool add, bool useLastValidPos);  // for the cameras
    void ShowRespotEffect(const NVec3& place);

    // CharacterLooks.cpp
    void SetConstSFXAlpha(float alpha);
    void OnCameraAlpha(RWS::CMsg& msg);
    static bool GetIsVisibleStatic(void* animBehaviour);
    void BoneSetLocalTransform(uint32_t tag, const RwMatrix& matrix);
    void BoneSetWorldTransform(uint32_t tag, const RwMatrix& matrix);

    const OwnedPtr<StateTransition::CStateMachine> mStateMachine;
    const OwnedPtr<Animation::CDMorphAnimSupport> mDMorphAnimSupport;
    ePlayState m_CurrentState = PlayState_Null, m_PendingState = PlayState_Null;

    E_CharacterFilter m_characterType = E_CharacterFilter_Enemy;
    int mDefaultPlayer = -1;
    const char* mHudIconName = nullptr;
    CPlayerController* m_pPlayerController = nullptr;
    CAIController* mp_aiController = nullptr;  // the AI manager's
    const OwnedPtr<Triggers::Activator> m_Activator;
    const OwnedPtr<Interaction::CCharacterInteractionContext> m_interactionContext;
    CZone* mp_zone = nullptr;
    bool m_skippingUpdates = false;
    int m_visibilityCounter = 1;

    // How its spawner wants it to begin.
    const char* m_startingStateName = nullptr;
    const char *mSpawnStateVariableName = nullptr, *mSpawnAIStateVariableName = nullptr;
    float mSpawnStateVariableValue = 0, mSpawnAIStateVariableValue = 0;

    std::vector<RpHAnimHierarchy*> mpSubAnimHierarchies;  // owned
    bool m_graphRuns = false;
    const char* m_preJumpState = nullptr;
    float mCharacterBehaviourAnimSpeedModifier = 1;
    bool m_IGCSkipped = false;
};

// The part of a skeleton from the bone with this tag on, which the caller destroys; null without the bone.
RpHAnimHierarchy* CreateSubHierarchyFromParentHierarchy(RpHAnimHierarchy* hierarchy, int tag);
// Asks `first`, which may be null, and then the world.
bool TestRay(const NVec3& from, const NVec3& to, Physics::SRayCastResult& result, Physics::CPhysicsObject* first,
             int16_t group, int16_t filter);
// Throws a pick-up that a character has dropped, once it has its body.
void InstanceCallback(RWS::CAttributeHandler* pickUp, void* owner);

}  // namespace Characters
