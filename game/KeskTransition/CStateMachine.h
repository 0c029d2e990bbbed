// The state machine of one character: it follows a designer's graph, fires its events and poses the skeleton.
//
// Machine 0 runs the main graph; each further, concurrent one runs a graph that moves a part of the skeleton. The
// character calls SetOwner and CreateStateMachine while it reads its attributes, then once FixUpLinks,
// InitialiseMessages and Startup, then Update on every tick and HandleEvents for every message. Variables work at any
// time, also without a graph. Main thread only.
#pragma once

#include <vector>

#include "game/KeskTransition/Properties.h"
#include "game/KeskTransition/S_Data.h"
#include "game/KeskTransition/sConcurrentStateInfo.h"
#include "game/System/toolkits/math/NVec3.h"
#include "platform/rw/core/OwnedPtr.h"

class KeskDiagram;
class KeskWorkspace;
struct RpHAnimHierarchy;

namespace Characters {
class CCharacterBehaviour;
}

namespace RWS {
class CAttributePacket;
struct CMsg;
}  // namespace RWS

namespace StateTransition {

class CEvent_PlaySound;
class CNode_AnimationBase;
class CNode_Transition;
class CSMNode;
class KeskSMDataTrigger;
struct RwSTAnim_Expression;
struct sBoneOrientationInfo;
enum eCondition : int;

class CStateMachine {
public:
    using sConcurrentStateInfo = StateTransition::sConcurrentStateInfo;
    static constexpr unsigned kNumVariables = 128;

    explicit CStateMachine(Characters::CCharacterBehaviour* owner = nullptr);
    CStateMachine(const CStateMachine&) = delete;
    virtual ~CStateMachine();

    // Building
    void SetOwner(Characters::CCharacterBehaviour* owner) { mOwner = owner; }
    Characters::CCharacterBehaviour* GetOwner() const { return mOwner; }
    // Keeps a reference to the workspace. A machine that has started ignores further graphs.
    void CreateStateMachine(const KeskWorkspace* workspace, const RWS::CAttributePacket& packet);
    void FixUpLinks();
    void InitialiseMessages();
    void Startup();

    // Running
    void Update(float step);
    void HandleEvents(const RWS::CMsg& msg);
    // To a state of the root diagram. False, and nothing changes, when it has none of that name.
    bool JumpToState(const char* name, unsigned machine = 0);
    void JumpToIdle(unsigned machine = 0);

    // Variables. Writing makes one that is missing. A handle that was never written reads as the fallback, or 0.
    S_Data* AddData(const char* name, E_DataType type);                      // null when all slots are taken
    S_Data* AddMissingData(const char* name, E_DataType type, float value);  // and says so on the log
    S_Data* FindDataByName(const char* name);
    S_Data* FindDataByNameHash(uint32_t hash, const char* name);
    const S_Data* FindDataByName(const char* name) const;
    const S_Data* FindDataByNameHash(uint32_t hash, const char* name) const;
    template <class T>
    void SetData(S_DataObject& handle, T value) {
        if (S_Data* variable = handle.GetData() ? handle.GetData() : Resolve(handle, S_Data::kTypeOf<T>)) {
            variable->Set(value);
        }
    }
    template <class T>
    void SetData(const char* name, T value) {
        S_DataObject handle(name);
        SetData(handle, value);
    }
    template <class T = bool>
    T GetData(const S_DataObject& handle, const T* fallback = nullptr) const {
        return GetSDataValue(handle.GetData(), fallback);
    }
    template <class T = bool>
    T GetData(const char* name, const T* fallback = nullptr) const {
        return GetSDataValue(FindDataByName(name), fallback);
    }
    const S_Data* GetVariable(unsigned index) const { return index < kNumVariables ? &mDataList[index] : nullptr; }
    unsigned GetVariableCount() const { return kNumVariables; }
    bool EvaluateSTEExpression(const RwSTAnim_Expression& expression) const;

    // Where it stands
    unsigned GetNumConcurrentStates() const { return static_cast<unsigned>(mConcurrentStates.size()); }
    const sConcurrentStateInfo* GetConcurrentState(unsigned machine) const;
    sConcurrentStateInfo* GetConcurrentStateInfoForState(const CNode_StateBase* state);
    int GetNumberStates() const { return mNumStates; }
    int GetNumTransitions() const { return 0; }
    CSMNode* GetNode(int diagram, int node) const;
    const char* GetStateName(unsigned machine = 0) const;  // "INVALID_STATE" when there is none
    float GetStateTime(unsigned machine = 0) const;
    float GetAnimTime(unsigned machine = 0) const;
    const CNode_AnimationBase* GetPlayingClip() const;  // of the main state; null when it has none, or a blend
    const char* GetLastTransitionName() const { return mLastTransitionName; }
    void SetLastTransitionName(const char* name) { mLastTransitionName = name; }

    // What the current main state asks of the character
    bool GetVelocityExtractionEnabled() const { return mProperties.rootMotionExtraction; }
    bool GetMovementDisabled() const { return mProperties.movementDisabled; }
    bool GetTurningDisabled() const { return mProperties.turningDisabled; }
    unsigned GetFlinchType() const { return mProperties.flinchType; }  // an eFlinchType
    bool GetFlinchDisabled() const { return mProperties.flinchDisabled; }
    bool GetKnockbackDisabled() const { return mProperties.knockbackDisabled; }
    bool GetGravityDisabled() const { return mProperties.gravityDisabled; }
    bool GetFullAnimControl() const { return mProperties.fullAnimControl; }
    void GetStateVelocity(NVec3& velocity) const { velocity = mStateVelocity; }  // strafe, vertical, forward
    // The root motion of the last tick, in the character's own space.
    const NVec3& GetCurrentVEDisplacement() const { return mCurrentAnimDisplacement; }
    void SetCurrentVEDisplacement(const NVec3& displacement) { mCurrentAnimDisplacement = displacement; }
    void ResetAnimDisplacement() { mCurrentAnimDisplacement = {}; }

    // Attacks
    unsigned GetActiveWeapon() const { return mWeaponMask; }
    bool IsAttackActive() const { return mWeaponMask != 0; }
    const char* GetCurrentAttackClassName() const { return IsAttackActive() ? mCurrentAttackClassName : nullptr; }
    void SetCombatDamage(float damage);

    // For nodes and events
    CSMNode* GetNode(const KeskNode* node) const;
    RpHAnimHierarchy* GetSkeleton() const;  // null without an owner that has one
    // That machine's part of a pose of the whole skeleton, or null. The caller releases it.
    RtAnimInterpolator* CreatePartPose(const sConcurrentStateInfo& info, RtAnimInterpolator* whole) const;
    void AddStopSound(CEvent_PlaySound* event);  // stopped when the state that plays it is left
    sBoneOrientationInfo* CreateNewBoneOrientationInfo();
    sBoneOrientationInfo* GetBoneOrientationByID(uint32_t limb) const;  // the newest, or null
    void UpdateBoneOrientationOverrides(float step);
    void ClearBoneOrientationInfoList();

    // For developers
    void PrintDebugVariables(const char* name) const;
    void DrawStateMachine(float alpha) const;

    // The same for every graph
    bool CheckForInvalidExpressions(int, float) const { return true; }
    void CheckExpressionSpelling() {}
    int GetStateAnimIndex(int) const { return -1; }
    void SetStateAnimIndex(int, int) {}
    const char* GetStateAnimName(int) const { return nullptr; }
    CSMNode* GetTransitionsParent(int) const { return nullptr; }
    float GetDamageDelay() const { return 0; }
    int GetAnimLoopCount() const { return 0; }
    int GetSubAnimLoopCount() const { return 1; }
    bool GetBlendOutOfSub() const { return true; }
    bool GetRotationExtractionEnabled() const { return false; }
    float GetAnimationSpeed() const { return 1; }
    float GetAnimBlendTime() const { return 0.1f; }
    void SetAnimDuration(float) {}
    void SetBlending(bool) {}
    void SetSubAnimTime(float) {}
    void SetAnimTime(float) {}

    S_DataObject mAnimFinishedSDO{"AnimFinished"}, mSubAnimFinishedSDO{"SubAnimFinished"}, mAnimTimeSDO{"AnimTime"};
    S_DataObject mAttackTypeSDO{"AttackType"}, mAttackWindowSDO{"AttackWindow"};
    unsigned mWeaponMask = 0;
    const char* mCurrentAttackClassName = nullptr;

private:
    friend class CNode_State;
    struct Diagram {
        std::vector<OwnedPtr<CSMNode>> NodeList;  // as the workspace's nodes; null where the type makes none
    };

    void ClearGraph();
    CSMNode* CreateNode(const KeskNode& node, const RWS::CAttributePacket& packet);
    void ProcessGlobalTransitions(const KeskNode& node);
    void ClearDataTriggerList();
    void FindStartState(sConcurrentStateInfo& info, const KeskDiagram& diagram);
    bool CanRun(const sConcurrentStateInfo& info) const;
    CNode_StateBase* GetState(const KeskNode* node, const GraphKind& kind) const;  // null when it is none of that kind
    const CNode_StateBase* GetCurrentState(unsigned machine) const;
    S_Data* Resolve(S_DataObject& handle, E_DataType type);
    template <class T>
    static bool EvaluateData(T first, T second, T current, eCondition condition);

    void UpdateState(sConcurrentStateInfo& info, float step);
    const CNode_Transition* FindOpenTransition(const sConcurrentStateInfo& info, float step);
    void TakeTransition(sConcurrentStateInfo& info, const CNode_Transition& transition);
    void ChangeState(sConcurrentStateInfo& info, CNode_StateBase* target);
    void OnExitState(sConcurrentStateInfo& info);
    void ProcessFinalAnimBlends();
    void LogTransition(const CNode_Transition& transition) const;

    Characters::CCharacterBehaviour* mOwner = nullptr;
    const KeskWorkspace* mWorkspace = nullptr;
    bool m_bStateMachineCreated = false, m_started = false;
    int mNumStates = 0;
    std::vector<Diagram> mDiagramList;
    std::vector<KeskSMDataTrigger> mDataTriggerList;
    std::vector<sConcurrentStateInfo> mConcurrentStates;
    unsigned mRunningMachine = 0;  // whose events fire now
    const char* mLastTransitionName = "Root";

    Properties mProperties;
    NVec3 mStateVelocity, mCurrentAnimDisplacement;
    std::vector<OwnedPtr<sBoneOrientationInfo>> mBoneOrientationInfoList;

    S_Data mDataList[kNumVariables];
    unsigned m_numVariables = 0;  // slots are taken in order and never freed
};

}  // namespace StateTransition
