// A launcher: who presses his interact button in it flies to the one that it names. The AI knows of that by portals.
//
// One without a target is only a place to land. It shrinks when it is switched off, and grows again; a flight goes on.
#pragma once

#include <cstdint>
#include <vector>

#include "game/Objects/Generic/HashedName.h"
#include "game/Objects/InteractiveObjects/CInteractiveObject.h"
#include "game/Objects/InteractiveObjects/Held/ArcFlight.h"
#include "game/Objects/InteractiveObjects/Held/PortalCrossing.h"
#include "game/PersistantData/SavedState.h"

namespace Interaction {

class CUpThrustTeleport : public RWS::Entity<CUpThrustTeleport, CInteractiveObject> {
public:
    explicit CUpThrustTeleport(const RWS::CAttributePacket& packet);
    ~CUpThrustTeleport() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    bool InteractIconRequired() const override { return mTargetTeleportID.text != nullptr; }
    bool IsInteractive(Context* context) override;
    bool OnInteract(Context* context, const Physics::SHitInfo&) override;

    static CUpThrustTeleport* FindTeleport(uint32_t id);  // the oldest, or null
    uint32_t GetTeleportID() const { return mTeleportID.id; }
    void CreatePortals(float radius);

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CUpThrustTeleport> kAttributes;
    bool IsSwitchedOn() const;
    void TurnOn() { Switch(true); }
    void TurnOff() { Switch(false); }
    void Switch(bool on);
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Fly(float seconds);
    void OnTeleportComplete();
    void Resize(float seconds);

    static inline std::vector<CUpThrustTeleport*> m_teleports;

    HashedName mTeleportID, mTargetTeleportID;
    ArcFlight m_flight{*this, eSO_UpThrustTeleport};
    // Seconds. The delay comes before the flight.
    float m_teleportDuration = 1, m_currentTeleportTime = 0;
    float m_activationDelay = 0, m_activationDelayTimer = 0;
    float m_changeStateTime = 2, m_changeStateTimer = 0;
    RWS::CEventId mOnStartMsg, mOnEndMsg;  // they carry the object
    RWS::CEventId mTurnOnMsg, mTurnOffMsg;
    eTeleportState m_teleportState = eTeleportStateActive;
    PortalCrossing m_crossing{{255, 0, 128, 128}, 0.25f, 0.25f};
    Settings::SavedState m_savedActive{*this, "_Active"};
};

}  // namespace Interaction
