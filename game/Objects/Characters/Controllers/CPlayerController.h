// Turns one remote into the actions of one hero, its owner.
//
// There is one for each player, in a stream that outlives the zones. Heroes don't: it looks for a free one whenever it
// has none, and carries the player's hit points from one to the next. The first player is in the game from the start,
// the second comes and goes. What it asks of its owner in one tick, he does in the next.
#pragma once

#include "game/Controllers/CDoubleClickWatcher.h"
#include "game/Controllers/Gestures/Gesture.h"
#include "game/Objects/Characters/Behaviour/Fields/CharacterMotion.h"
#include "game/Objects/Characters/CharacterEffects/ePlayerMarkerEffectType.h"
#include "game/Objects/Characters/CharacterMsgs.h"
#include "game/Objects/Characters/Controllers/CCharacterController.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Entities/CHearingEntity.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Camera {
class CConstraintCamera;
}
namespace InputDevices {
class CWiiControlBehaviour;
}
namespace Interaction {
class CInteractiveObject;
}
namespace RWS {
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS

namespace Characters {

class CPlayerRing;

// The buttons, in the order in which they act.
enum eActionPriority {
    eAP_MeleeAttack,
    eAP_RangedAttack,
    eAP_HotSwap,
    eAP_Jump,
    eAP_PauseGame,
    eAP_JoinGame,
    eAP_NumActions,
};

// Who has taken the controls from the player. He has them back when all have let go.
enum eDisableControlsFlags : unsigned {
    eDCF_CharacterBehaviour = 0x1,
    eDCF_Capstan = 0x2,
    eDCF_Switch = 0x4,
    eDCF_SummonPoint = 0x8,
    eDCF_SwingPoint = 0x10,
    eDCF_PlayerController = 0x20,
};

class CPlayerController : public CCharacterController, public RWS::Entity<CPlayerController, RWS::CHearingEntity> {
public:
    struct ScoreStats {
        void Clear() { *this = {}; }

        uint32_t enemiesKilled = 0, timesDied = 0;
        uint32_t blueCrystals = 0, redCrystals = 0, yellowCrystals = 0, eggsCollected = 0, jigsaws = 0;
    };

    // Its player and its messages: CPlayerController.cpp.
    CPlayerController();
    ~CPlayerController() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    eControllerType GetType() const override { return eController_Player; }

    void SetPadNumber(int pad);
    int GetPadNumber() const { return mPadNumber; }
    virtual void UpdateIsActive();
    bool IsActive() const { return m_bActive; }  // the player is in the game
    void SetEnabled(bool enable, eDisableControlsFlags who);
    bool UnderAiControl() const { return m_waitingForJumpEnd; }

    // Its hero: PlayerOwner.cpp.
    virtual bool FindAndSetOwner();
    void SetOwner(CCharacterBehaviour* owner) override;  // not one whom somebody holds
    virtual void ClearOwner();
    sPlayerInfo GetOtherPlayer() const;  // his hero, or the one that he would get; may be empty
    void SwitchOrRespot();               // takes the owner to that one

    // What he tells it.
    void UpdateHitPoints(unsigned hitPoints);
    void OnDamageReceived(int damage);
    void OnDamageDealt(int /*damage*/) {}
    void OnKilled(RWS::CEventHandler* victim);
    void Debug_PrintStats() const;

    // Steering: PlayerSteering.cpp.
    void Update(float seconds) override;
    virtual void InterpolateDir(float seconds);
    NVec3 GetCamerafiedStick() const;  // a direction in the world; zero without an owner
    eScreenPos TargetPlayerPositionIsValid(const NVec3& from, const NVec3& to) const;

    // Buttons: PlayerActions.cpp. An object that touches the hero offers itself in every step of the physics, and looks
    // whether the melee button has taken the offer.
    void SetNearInteractiveObject(Interaction::CInteractiveObject* object) { mNearInteractiveObject = object; }
    bool GetNearInteractiveObject() const { return mNearInteractiveObject != nullptr; }
    bool InteractTriggered() const { return mInteractTriggered; }
    void PickedUpSuperEnergy() { ++mSuperEnergy; }
    float GetTargetingAngleCos() const { return mTargetingAngleCos; }
    float GetTargetingRange() const { return mTargetingRange; }

    // Two players in one picture: PlayerDragging.cpp. Parts of its width and height.
    static float GetMinScreenX() { return 0.05f; }
    static float GetMaxScreenX() { return 0.95f; }
    static float GetMaxScreenY() { return 0.95f; }

private:
    // CPlayerController.cpp
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPlayerController> kAttributes;
    void ReadQuery(const RWS::CAttributeCommand& command);
    void FindRemote();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void PostTick(const RWS::MainLoop::sUpdateData& frame);
    void OnDropIn(RWS::CMsg& msg);
    void OnDropOut(RWS::CMsg& msg);
    void OnEnableControl() { SetEnabled(true, eDCF_PlayerController); }
    void OnDisableControl();
    void OnEnableRender(RWS::CMsg& msg);
    void OnZoneActivate();
    void OnZoneDeactivate();
    void OnFullSave();
    void OnResetScores() { m_scoreStats.Clear(); }
    void OnReplenishHealth();
    static void CreateRingCallback(RWS::CAttributeHandler* ring, void* controller);
    void ShowRings(bool show);
    void UpdateRing(float seconds);
    void UpdateAura(float seconds);

    // PlayerOwner.cpp
    void LetGo();
    void TellSelection() const;
    CCharacterBehaviour* CycleSwitchTarget() const;  // or null

    // PlayerSteering.cpp
    float Ask(const RWS::CEventId& query) const;
    void Steer(float seconds);

    // PlayerActions.cpp
    void InactiveUpdate(float seconds);
    void ReadButtons(float seconds);
    void ClearButtons();
    void ProcessActionsInOrder();
    void OnMelee(InputDevices::ButtonMessage message);
    void OnRanged(InputDevices::ButtonMessage message);
    void OnHotSwap(InputDevices::ButtonMessage message);
    void OnJump(InputDevices::ButtonMessage message);
    void OnPause(InputDevices::ButtonMessage message);
    static void GestureCompleteCallBack(CCharacterBehaviour* character, InputDevices::Gesture*);

    // PlayerDragging.cpp
    void UpdateDragging(float seconds);
    // Both answer true when one of the two has been put beside the other.
    bool MeetAgain(const Camera::CConstraintCamera& camera, const CCharacterBehaviour& other, float seconds);
    bool GoBeside(const CCharacterBehaviour& other);

    int mPadNumber = -1;
    bool m_bActive = false, m_wantActive = false;
    unsigned mCurrentDisableControlsFlags = 0;
    bool m_waitingForJumpEnd = false;  // that the hero began before the player took him

    RWS::WeakPtr<InputDevices::CWiiControlBehaviour> m_pWiiPad;
    RWS::CEventId m_inqStickX, m_inqStickY, mButtonQueryMsg[eAP_NumActions];
    InputDevices::CDoubleClickWatcher mButtonFilters[eAP_NumActions];
    InputDevices::Gesture mGesture;

    RwV2d mStickPos{};  // x to the right, y forward
    NVec3 mNewDir, mDesiredDir;
    bool m_bWasOnScreen = false;
    float m_secondsAway = 0;    // out of sight
    float m_secondsAtRest = 0;  // without stick and buttons

    const Interaction::CInteractiveObject* mNearInteractiveObject = nullptr;  // may be gone: it is only a sign
    bool mInteractTriggered = false;
    bool mbJumpHeld = false, m_bIsCharging = false;
    float mProjectileChargeTimer = 0;
    float mTargetingAngleCos = 0.173648f, mTargetingRange = 6;  // 80 degrees

    // What goes with the player from hero to hero.
    unsigned mLastCharNum = 0;   // the default player of the one to look for first
    int m_currentHitPoints = 0;  // 0: the next one begins with his own
    bool m_startsAnew = false;   // with those, whatever the play data remembers
    int mSuperEnergy = 0;
    ScoreStats m_scoreStats;                               // only kept
    RWS::WeakPtr<CPlayerRing> mpPlayerRing[ePM_NumTypes];  // the zone's
};

// The owner's move check, with his controller as the data.
eScreenPos PlayerOnFrameMoveCB(const NVec3& from, const NVec3& to, void* controller);

}  // namespace Characters
