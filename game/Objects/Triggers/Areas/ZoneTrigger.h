// The door to another zone, or out of the level. It fires once in its life.
//
// Three things open it, while it is enabled and its zone active: walking in, unless the data forbids that; its trigger
// message; and its test message, a pressed input, when somebody has stood in it since the last. It then waits for the
// screen between zones and hands the change to the zone manager.
#pragma once

#include "game/Objects/Triggers/Areas/AreaTriggerBoxLogic.h"
#include "game/Objects/Zone/CZoneManager.h"

namespace Triggers {

class ZoneTrigger : public RWS::Entity<ZoneTrigger, AreaTriggerBoxLogic> {
public:
    ZoneTrigger();
    ~ZoneTrigger() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void EnterEvent(RWS::CEventHandler* activator) override;

private:
    static constexpr size_t kMostPoints = 4;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<ZoneTrigger> kAttributes;
    void Enter();
    void Test(RWS::CMsg& input);
    void EnableUpdates(bool enable);
    void Update();
    void LoadTransitionAudio();

    const char *mZoneName = nullptr, *mNewFilter = nullptr;
    CZoneManager::sTransitionData mTransIn = CZoneManager::sDefaultTransitionIn;
    CZoneManager::sTransitionData mTransOut = CZoneManager::sDefaultTransitionOut;
    CZoneManager::sLoadingScreenData mLoadingScreen;
    const char *mFMVName = nullptr, *mAudioTransitionStream = nullptr;
    RWS::CEventId mTriggerEvent, mTestEvent, mRelayEvent;
    bool mQuitFlag = false, m_AlwaysTest = true;

    std::vector<RwV3d> m_WorldPointList;  // the first that were announced since the last test
    bool m_Triggered = false;
    bool m_holdsAudio = false;  // it has a reference to that stream
};

}  // namespace Triggers
