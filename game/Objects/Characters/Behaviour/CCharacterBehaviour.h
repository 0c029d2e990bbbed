// Every creature of the game: heroes, enemies, bosses and friends. They differ only by their data.
//
// Its state graph decides what a character does. Controllers, and the character itself, write requests and news into
// the graph's variables; the graph picks states and animations, and its events call back. In each tick the character
// turns, hands the state's velocity to its body, lets the graph make the pose, and tells it what has become of it.
//
// Messages may come before PostCreate, when there is neither a body nor a running graph. Whoever keeps a character
// beyond a call holds an RWS::WeakPtr. The fields are in Fields/, by concern; each section below names its source file.
#pragma once

#include "game/Objects/Animation/CAnimBehaviour.h"
#include "game/Objects/Animation/Morphs/CDMorphAnimSupport.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterDebugging.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterFight.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterMessages.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterMotion.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterReturn.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterShots.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterVariables.h"
#include "game/Objects/Combat/CDamageReceiver.h"
#include "game/Objects/InteractiveObjects/CCharacterInteractionContext.h"
#include "game/Objects/Triggers/Activator.h"
#include "game/System/Audio/CAudioRelay.h"

namespace Effects {
class SFXManager;
}
namespace Session {
struct PlayerData;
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
                            public CharacterVariables,
                            public CharacterMotion,
                            public CharacterFight,
                            public CharacterShots,
                            public CharacterReturn,
                            public CharacterMessages,
                            public CharacterDebugging {
public:
    // Made, configured and ended: CCharacterBehaviour.cpp, CharacterAttributes.cpp.
    explicit CCharacterBehaviour(const RWS::CAttributePacket& packet);
    ~CCharacterBehaviour() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleOwnerAttributes(const RWS::CAttributePacket& packet) override;  // without clips, bodies and hit points
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void GetCursorDebugInfo(Cursor::SelectRequest* request) override;

    // Who it is, and who drives it.
    E_CharacterFilter GetCharacterType() const { return m_characterType; }
    const char* GetHudIconName() const { return mHudIconName; }  // or null
    int GetDefaultPlayer() const { return mDefaultPlayer; }      // 1 or 2; -1: nobody's
    void SetDefaultPlayer(uint32_t player) { mDefaultPlayer = static_cast<int>(player); }
    CPlayerController* GetPlayerController() const { return m_pPlayerController; }
    void SetPlayerController(CPlayerController* controller);
    Session::PlayerData* GetPlayerData() const;                         // of the player who holds it, or null
    CAIController* GetAIController() const { return mp_aiController; }  // null before its attributes
    bool IsUnderControl() const { return m_pPlayerController != nullptr; }
    bool IsPlayer() const;  // on the players' side, held by one or not
    bool IsControlEnabled() const { return true; }
    Triggers::Activator& GetActivator() { return m_Activator; }

    // Messages: CharacterAnswers.cpp. An enemy that stands far from the camera is parked: it only answers.
    void HandleEvents(RWS::CMsg& msg) override;
    virtual void HandleEventsSkipping(RWS::CMsg& msg);
    virtual void HandleEventsNoSkipping(RWS::CMsg& msg);
    void SkipUpdates(bool skip);
    bool IsSkippingUpdates() const { return m_skippingUpdates; }

    // Its life: CharacterLife.cpp. It is in PlayState_Normal until its graph sets "Destroy", also without hit points.
    virtual void InternalUpdate(float seconds);
    void State_Next();
    void ForceCurrentState(ePlayState state) { m_CurrentState = m_PendingState = state; }
    bool IsState(ePlayState state) const { return m_CurrentState == state; }
    virtual bool IsAlive() const { return GetCurrentHitPoints() > 0 && m_CurrentState < PlayState_Dead; }
    bool IsDying() const { return m_isDying || IsSet(mDyingSDO); }
    bool IsDead() const { return mIsDead; }
    using CAnimBehaviour::PostUpdate;
    virtual void PostUpdate(float seconds, bool);  // mounts, graph and pose

    // Its graph and its animations: CharacterGraph.cpp, CharacterVariables.cpp.
    StateTransition::CStateMachine* GetStateMachine() { return &mStateMachine; }
    const StateTransition::CStateMachine* GetStateMachine() const { return &mStateMachine; }
    virtual const char* GetCurrentState() const;
    virtual bool JumpToState(const char* name, uint32_t machine = 0);  // false, and no change, without such a state
    virtual void StateChanged(bool);
    virtual void OnEnterState(const char* state, const char* clip);
    void InitialiseStateMachineVariables();
    void AddZonalAnimation(const RWSGUID* resourceId) override;
    void SetupMissingStateMachineAnimIndexes() override { LinkDMorphsToAnims(); }
    virtual uint32_t GetRequiredAnimIndex(uint32_t index) const { return index; }
    RpHAnimHierarchy* GetSubAnimHierarchy(uint32_t index) const;  // of part graph index + 1; null without its bone
    float GetAnimationSpeed() const { return mAnimSpeed; }
    void SetAnimTimeModifier(float modifier) override;
    void RefreshAnimTimeModifier();
    void DoAnimationOverride(const char* name);
    bool HasAnimationOverride() const { return IsSet(mDoAnimationOverride); }
    const char* GetOverrideAnimation() const { return mOverrideAnim; }

    // Its body: CharacterBody.cpp.
    Physics::CPhysicsCharacterController* GetPhysicsController() const { return m_physicsController; }
    void CreateDefaultCollider() override;
    void CreatePhysicsController(Physics::CPhysicsObject* shape);  // which it uses up; null: around the model
    void AttachToPhysics() override;
    void DestroyPhysics();
    void SetBodiesActive(bool active);  // its combat capsules only while it attacks
    void UpdateScaleMatrix() const;
    const RwMatrix* GetCollisionObjectMatrix() const override;
    RwMatrix GetModelDisplacement() const { return m_modelDisplacement; }
    float GetDefaultGravityValue() const { return mGravityValue; }
    Combat::CCollisionContext* GetCollisionContext(unsigned kind) override;
    Combat::CDamageReceiver* GetDamageReceiver() override { return this; }
    bool WantsCollision(CPhysicsObjectsHolder* other) override;
    bool IsPlayerCollider() override { return IsPlayer(); }
    void OnPrePhysicsStep() override;

    // Moving and turning: CharacterMovement.cpp.
    virtual void ProcessMovement(float seconds);
    virtual void ProcessOrientation();
    void SetTurnDirection(const NVec3& direction) { mTurnDirection = direction; }
    virtual void GetOrientation(NVec3& direction) const { direction = mTurnDirection; }
    virtual bool DoCustomTurnAnim(const NVec3&) { return false; }
    void SetTargettingTurn(const NVec3& direction);
    void BlockTargettingTurn(bool block) { mTargettingTurnBlocked = block; }
    bool GetTargettingTurn(NVec3& direction);
    void SetEnemyTracking(bool track) { m_enemyTracking = track; }
    void SetMovementSpeed(float amount) { mMovementAmount = amount; }
    virtual float GetMovementSpeed() const { return mMovementAmount; }
    float GetMovementSpeedModifier() const { return mMovementSpeedModifier; }
    virtual void GetThisFrameMovement(NVec3& velocity) const { velocity = mThisFrameMovement; }
    virtual void GetMovementDirection(NVec3&) const {}
    virtual void GetWorldSpaceMovement(NVec3&) const {}
    virtual void GetMovementBasisVectors(NVec3& forward, NVec3& right) const;  // unchanged without a camera
    virtual void SetOnFrameMoveCB(OnFrameMoveCB check, void* data);
    NVec3 GetCurrentVEDisplacement() override;
    NVec3 GetPhysicsVelocity() const;

    // Jumping, swimming and the like. The graph starts a jump that is asked for, by sending "OnStartedJump".
    void StartJump();
    void ClearJump();
    static void JumpLandedCB(void* character);
    virtual void JumpLanded();
    bool IsOnGround() const;
    bool IsJumping() const;
    bool IsFalling() const;
    bool IsBelowLastValidHeightOffGround() const;
    bool IsDoingJumpToMe() const { return mSmartInteractingFlags & kJumpingToMe; }
    void DoSwimming(bool swim, bool force);
    bool IsSwimming() const { return IsSet(mSwimmingSDO); }
    bool IsWaterJumping() const { return IsSet(mIsWaterJumping); }
    void SetUnderWater(bool under);
    void SetDiving(bool diving) { m_bIsDiving = diving; }
    bool IsDiving() const { return m_bIsDiving; }
    bool DiveBlocked() const { return IsSet(mDiveBlockedSDO); }
    bool IsUsingUpThrust() const { return IsSet(mUpThrustSDO); }
    void SetGlide(bool glide) { Set(m_glideSDO, glide); }
    void SetSlowed(bool slowed) { Set(mSlowed, slowed); }  // until the next step of the physics
    bool GetSlowed() const { return IsSet(mSlowed); }
    void SetDoPush(bool push) { Set(m_doPushSDO, push); }
    bool GetDoPush() const { return IsSet(m_doPushSDO); }
    void DoBlockPush() { Set(mDoBlockPushSDO, true); }
    void ClearBlockPush() { Set(mDoBlockPushSDO, false); }
    bool IsPushingBlock() const { return IsSet(mDoBlockPushSDO); }

    // Keeping to the navigation meshes: CharacterNavigation.cpp.
    void MoveTo(const RwMatrix& matrix);
    bool ConstrainToNavMesh(const NVec3& from, NVec3& to) const;  // true when it has changed `to`
    bool IsWalkingOffNavMesh(const NVec3& from, const NVec3& to) const;

    // Striking: CharacterAttacks.cpp.
    void DoAttack() { Set(mDoAttackSDO, true); }
    void ClearAttack() { Set(mDoAttackSDO, false); }
    bool GetAttackRequested() const { return IsSet(mDoAttackSDO); }
    void DoSuperAttack();
    void ClearSuperAttack() { Set(mDoAttackSuperSDO, false); }
    void DoAttackProjectile();
    void ClearAttackProjectile() { Set(mDoAttackProjectileSDO, false); }
    void DoTaunt() { Set(mDoTauntSDO, true); }
    int GetAttackType() const;  // an eAttackType
    bool GetAttackWindowOpen() const;
    virtual bool IsAttackActive() const { return mStateMachine.IsAttackActive(); }
    uint32_t GetActiveWeapon() const { return mStateMachine.GetActiveWeapon(); }
    virtual float GetDamageDelay() const { return mStateMachine.GetDamageDelay(); }
    virtual CAttackClass* GetCurrentAttackClass();
    void SetAttackClass(CAttackClass* attackClass) { m_currentAttackClass = attackClass; }
    Combat::CCharacterCombatContext* GetCombatContext() { return &m_combatContext; }
    float GetCombatDamage() const { return m_combatContext.GetDamage(); }
    void SetCombatDamage(float damage) { m_combatContext.SetDamage(damage); }
    void AddCombatCollision(const RWS::CResource* resource, const char* type, const char* name);
    void EnableCombatSkeleton(bool enable);
    void UpdateCombatSkeleton();
    void DisposeCombatSkeleton();
    void SetHitCounter(float count);  // the charge of a hero's special attack
    float GetHitCounter() const;
    float GetHitCounterModifier() const;
    bool GetSpecialAttackReady() const;
    void OnKilled(RWS::CEventHandler* victim);
    virtual void HandleAnimEvent(const char* name, float p1, float p2, float p3);
    virtual void HandleRangeDamageEvent(Weapons::sRangeDamageArea_Info& area);
    virtual float GetAttackDmgMultiplier() const { return 1; }
    virtual int GetCurrentWeaponClass() const { return -1; }
    virtual float GetCamShakeMultiplier() const { return 1; }

    // Being struck: CharacterDamage.cpp.
    virtual void HandleAttack(const NVec3& position, float damage, CAttackClass* attackClass,
                              CCharacterBehaviour* attacker);
    virtual void TakeAttack(float damage, CAttackClass* attackClass, bool);
    bool CanTakeDamage(const DamageStruct& damage) override;
    float ReceiveDamage(const DamageStruct& damage) override;
    void OnDamage(const DamageStruct& damage) override;
    void DoFlinch(eFlinchType type);
    void UpdateComboCountsForAttacker(const DamageStruct& damage);
    virtual void SetBlockingHit(const NVec3* position);
    bool CanDeflect() const { return IsSet(mCanDeflectSDO); }
    void SetHitPoints(float points) override;
    virtual void SetHitPoints(int points);
    virtual void AddHealth(float points);
    float GetCurrentHealth() const { return static_cast<float>(GetCurrentHitPoints()); }
    virtual float GetMaxHealth() const { return static_cast<float>(GetStartHitPoints()); }
    virtual void StartReceivingHealthFire() { m_ReceivingHealthFire = true; }
    virtual void StopReceivingHealthFire() { m_ReceivingHealthFire = false; }
    virtual bool AllowKnockDown() const { return true; }
    virtual bool IsAware() const { return true; }
    bool IsMounted(const CCharacterBehaviour*) const { return false; }
    virtual void OnKnockdown() {}
    virtual void OnFlinch() {}
    virtual void OnHit() {}

    // Aiming and being aimed at: CharacterAim.cpp.
    static constexpr uint32_t kCentreTag = 0;   // the bone that others aim at
    NVec3 GetBonePosition(uint32_t tag) const;  // in the world; without that bone, the height of a chest
    NVec3 GetForward() const;                   // of length 1, whatever its size
    bool GetAttackTargetTurn(NVec3& direction) const;
    virtual void UpdateProjTarget();
    virtual NVec3 GetProjectileTarget() const { return m_ProjectileTarget; }
    bool IsInProjTargetCone(const NVec3& point) const;
    virtual NVec3 GetPositionForProjectile() const { return GetNVecPos() + GLOBAL_UP_VECTOR; }
    virtual float GetCollisionRadiusForProjectile() const { return 1; }
    virtual bool GetProjectileWorldCollision() const { return true; }
    virtual int AutoTargetPriority() const { return 0; }

    // Throwing: CharacterThrowing.cpp. A request of null is one for its own kind of shot.
    virtual void ThrowProjectile(const char* attack, bool notUnderControl, Weapons::FireEventArgs* request);
    virtual void ThrowProjectile(Effects::SFX_instance* idle, ProjectileEvent& event, const char* attack);
    virtual void ThrowProjectile2(Effects::SFX_type*, Effects::SFX_type*, const RwMatrix& from, const NVec3& direction,
                                  const char* attack);
    void ThrowMultipleProjectiles(Weapons::FireEventArgs* request);
    virtual void DoRainingAttack(const char* attack, Weapons::RainingAttackArgs* request);
    virtual void FireRainingAttackProjectile(const NVec3& target, const NVec3& side, Effects::SFXManager* effects,
                                             Weapons::RainingAttackArgs* request);
    void GetProjectileBoneMatrix(RwMatrix& matrix) const { GetBoneMatrixWorld(mProjectileBoneTag, matrix); }
    Laser* GetLaser(uint32_t index);  // made when it is asked for; null for all but a boss
    void ActivateLaser(bool on, eFlinchType flinch, float knockDownChance, float splineSpeed, int damage,
                       uint32_t boneTag);

    // Dying and coming back: CharacterDeath.cpp. What it leaves behind: CharacterDrops.cpp.
    void Suicide();
    virtual void OnDie() {}
    bool UpdateDeathFade(float seconds);  // true while it lasts
    void StartResetAfterDeath(float seconds);
    void UpdateResetAfterDeath(float seconds);
    void ResetAfterDeath();
    void ThrowCollectedObjects(const NVec3& position);
    void IncrementNumItemsThrown() { ++m_numItemsThrown; }
    uint32_t GetNumItemsThrown() const { return m_numItemsThrown; }
    float GetItemsThrowAngle() const { return m_itemThrowAngle; }
    void SpawnItemsWithRegisteredSpawners();
    void SpawnSpawnerItems(Spawning::CItemSpawner* spawner, const NVec3& position);

    // Where it is: CharacterPlacement.cpp. With resetVelocity its body comes to rest.
    void SetMatrix(const RwMatrix* matrix) override { SetMatrix(matrix, true); }
    void SetMatrix(const RwMatrix* matrix, bool resetVelocity);
    using CAnimBehaviour::SetPosition;
    void SetPosition(const NVec3& position) override;  // of the model alone
    virtual void ValidatePosition(const NVec3& /*from*/, NVec3& /*to*/) {}
    using CAnimBehaviour::Respot;
    void Respot(const RwMatrix* matrix, bool resetVelocity);
    void Respot(const NVec3& position, bool resetVelocity);
    void UpdateMatrixFromMount(const Animation::s_Mount* mount);
    void SetMounted(bool mounted);  // while it rides, somebody else says where it is
    void Teleport(const NVec3& position, const NVec3& direction);
    void DoTeleport(const RwMatrix& matrix, bool withEffect);
    bool UpdateFinishedTeleporting();
    void UpdateRespotting(float seconds);
    void UpdateLastValidMatrix() { mLastValidMatrix = *GetMatrix(); }
    void ResetToLastValidPos(bool cameraTeleport);
    void PerformRespotCoolOff() { mRespotCoolOff = mRespotCoolOffTime; }
    bool IsRespotCoolOffActive() const { return mRespotCoolOff > 0; }
    // The ground between `up` and `down` from a point; `first` is asked before the world, and may be null.
    bool FindSpotOnCollision(const NVec3& from, NVec3& spot, int16_t filter, float up, float down,
                             Physics::CPhysicsObject* first) const;
    bool FindSpotOnCollision(const NVec3& from, NVec3& spot, Physics::CPhysicsObject* first, float range) const {
        return FindSpotOnCollision(from, spot, 0, range, -range, first);
    }
    bool FindSpotOnCollision(const NVec3& from, NVec3& spot, int16_t filter, float range) const {
        return FindSpotOnCollision(from, spot, filter, range, -range, nullptr);
    }
    virtual void AddToTrackingDetails(bool add, bool useLastValidPos);  // for the cameras
    const RwMatrix& GetSpawnMatrix() const { return mSpawnMatrix; }
    NVec3 GetSpawnPos() const { return mSpawnMatrix.pos; }
    NVec3 GetSpawnDir() const { return mSpawnMatrix.at; }
    void ZoneEnter(CZone* zone) override { mp_zone = zone; }
    void ZoneExit(CZone* zone) override;
    void GetZoneInfo(const char*& name, const char*& filter) const { name = filter = nullptr; }  // it keeps neither

    // Touching others: CharacterContacts.cpp.
    void OnHit(const Physics::SHitInfo& hit) override;

    // What is seen of it: CharacterLooks.cpp.
    virtual void SetAlpha(float alpha);
    void SetConstSFXAlpha(float alpha);
    virtual Effects::SFX_instance* CreateSFX(Effects::SFX_type* type, uint32_t flags,
                                             const Effects::SFX_instance_callbacks* callbacks);
    void GetEffectsCallbacks(Effects::SFX_instance_callbacks& callbacks) override;
    bool GetIsVisible() const { return m_visibilityCounter > 0; }  // its effects; the model has its own answer
    static bool GetIsVisibleStatic(void* animBehaviour);
    virtual void OnVisibilityChanged() {}
    bool GetBoneMatrixWorld(uint32_t tag, RwMatrix& matrix) const;  // the identity, and false, without that bone
    void BoneSetLocalTransform(uint32_t tag, const RwMatrix& matrix);
    void BoneSetWorldTransform(uint32_t tag, const RwMatrix& matrix);
    void OrientLimbTowardPos(uint32_t limbTag, uint32_t endTag, const NVec3& target, float weight);

    // A variable of its graph, by one of its handles.
    template <class Value>
    void Set(Variable& variable, Value value) {
        mStateMachine.SetData(variable, value);
    }
    template <class Value>
    Value Get(const Variable& variable) const {
        return mStateMachine.GetData(variable, static_cast<const Value*>(nullptr));
    }
    bool IsSet(const Variable& variable) const { return Get<bool>(variable); }

protected:
    void HandleCharacterAttributes(const RWS::CAttributePacket& packet);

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

    StateTransition::CStateMachine mStateMachine;
    Animation::CDMorphAnimSupport mDMorphAnimSupport;
    ePlayState m_CurrentState = PlayState_Null, m_PendingState = PlayState_Null;

private:
    // CCharacterBehaviour.cpp
    void StartMind();
    void ChooseTriggers();
    void AddDebugSwitches();
    void SetAIVariable(const char* name, float value);
    void TellHealthFraction();

    // CharacterAttributes.cpp
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CCharacterBehaviour> kAttributes[], kSpawnerAttributes[], kPlayerSpawnerAttributes[];
    void ReadResource(const RWS::CResource& resource, const RWS::CAttributePacket& packet);
    void ReadType(const RWS::CAttributeCommand& command);

    // CharacterAnswers.cpp
    static const RWS::Attribute<CCharacterBehaviour> kAnswers[];
    void LinkCharacterMessages();
    void UnRegisterCharacterMessages();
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
    void UpdateDelayedDamage(float seconds);
    void UpdateAttack();
    void ShowDistanceFromCamera() const;

    // CharacterGraph.cpp, CharacterVariables.cpp
    void NameStateVariables();
    void StartGraph();
    void LinkDMorphsToAnims();
    void TellTimes();
    bool IsInCutsceneState() const;
    void OnCutsceneStart(RWS::CMsg& msg);
    void OnCutsceneSkip(RWS::CMsg& msg);
    void OnCutsceneEnd();

    // CharacterMovement.cpp
    void Jump(float height);
    void RememberFacing(const NVec3& direction) { mOldDirection = mOldFacing = mOldOrientation = direction; }

    // CharacterPlacement.cpp, CharacterLooks.cpp
    void ShowRespotEffect(const NVec3& place);
    void OnCameraAlpha(RWS::CMsg& msg);

    E_CharacterFilter m_characterType = E_CharacterFilter_Enemy;
    int mDefaultPlayer = -1;
    const char* mHudIconName = nullptr;
    CPlayerController* m_pPlayerController = nullptr;
    CAIController* mp_aiController = nullptr;  // the AI manager's
    Triggers::Activator m_Activator;
    Interaction::CCharacterInteractionContext m_interactionContext;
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
