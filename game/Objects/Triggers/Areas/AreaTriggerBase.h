// A placed volume that makes events of the activators' announcements: who came in, who went out.
//
// It takes the announcements down as they come, and acts at the very end of the same pre-tick, when all have spoken.
// Its logic says how often it acts; without one it does nothing. A shape derives from it, says what is inside and what
// an event does.
#pragma once

#include <vector>

#include "game/Objects/Triggers/Areas/AreaTriggerLogic.h"
#include "game/PersistantData/SavedState.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

struct AreaTriggerCollisionQuery;

namespace Triggers {

class AreaTriggerBase : public RWS::Entity<AreaTriggerBase, CBaseBehaviour> {
public:
    // Level data contains these numbers.
    enum AreaTriggerLogicType : uint32_t {
        atlFireContinuouslyOnEntry,
        atlFireOnceOnEntry,
        atlFireOnceOnlyOnEntry,
        atlFireOnceOnEntryAndExit,
        atlNum
    };

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    // In the world's coordinates.
    virtual bool PointInsideGeometry(const RwV3d* point) const = 0;
    virtual bool LineIntersectGeometry(const RwLine* line) const = 0;

    // For the logic.
    virtual void EnterEvent(RWS::CEventHandler* activator) = 0;
    virtual void ExitEvent(RWS::CEventHandler*) {}
    virtual bool CanTrigger() const { return true; }
    bool IsActive() const { return mActive; }
    const Settings::SavedState& GetSavedFiredOnceOnly() const { return m_savedFiredOnceOnly; }

protected:
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    void SetLogic(AreaTriggerLogicType type);  // none for a number that is no type
    bool TestTypeFilter(const RWS::CMsg& msg) const;

    bool mIsZoneActive = false;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<AreaTriggerBase> kAttributes;
    void ReadLogic(const RWS::CAttributeCommand& command);
    void ReadTypeFilter(const RWS::CAttributeCommand& command);
    bool IsInside(const AreaTriggerCollisionQuery& query) const;
    void Commit();
    void Enable();
    void Disable();
    void ZoneActivated() { mIsZoneActive = true; }
    void ZoneDeactivated() { mIsZoneActive = false; }

    OwnedPtr<AreaTriggerLogic> m_pLogic;
    std::vector<const RWS::CEventId*> m_queryTriggers;  // who sets it off
    RWS::CEventId mEnableEvent, mDisableEvent;
    bool mActive = false;
    const char* m_activeFilter = nullptr;  // a flag of the saved game that says whether it begins enabled
    Settings::SavedState m_savedActive{*this, "_TempActive"}, m_savedFiredOnceOnly{*this, "_TempFiredOnceOnly"};
};

enum eMsgType { eMsgType_General, eMsgType_Type0, eMsgType_Type1 };
inline bool IsMsgTypeValid(eMsgType) { return true; }

}  // namespace Triggers
