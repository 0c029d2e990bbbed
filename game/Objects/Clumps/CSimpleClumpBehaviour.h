// The light form of CClumpBehaviour, for scenery: one model with levels of detail and a shadow. It has no states,
// animations or fades, and answers no questions.
//
// The numbers of its attributes differ from those of CClumpBehaviour. Without a model it shows nothing.
#pragma once

#include "game/Objects/Clumps/CClumpModel.h"
#include "game/Objects/Clumps/StTrackingDetails.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace ClumpBehaviour {

class CSimpleClumpBehaviour : public RWS::Entity<CSimpleClumpBehaviour, CBaseBehaviour> {
public:
    explicit CSimpleClumpBehaviour(const RWS::CAttributePacket& packet, bool cloneClump = true);
    ~CSimpleClumpBehaviour() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    virtual void HandleSystemCommands(const RWS::CAttributePacket& packet);

    RpClump* GetClump() const { return m_model.GetClump(); }
    void SetIsVisible(bool visible);
    bool GetIsVisible() const { return mIsClumpVisible; }
    virtual void GetColliderSphere(RwSphere& sphere) const;

    void AddToZone(CZone* zone);
    void RemoveFromZone(CZone* zone);
    void ChangeZones();
    virtual void ZoneEnter(CZone*) {}
    virtual void ZoneExit(CZone*) {}

    virtual void UpdateTrackingDetails();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSimpleClumpBehaviour> kAttributes;
    void ReadLODRange(const RWS::CAttributeCommand& command);
    void Show() { SetIsVisible(true); }
    void Hide() { SetIsVisible(false); }
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void SetShadowFlags();

    CClumpModel m_model;
    SClumpSettings m_settings;
    StTrackingDetails m_TrackingDetails{this};  // only kept
    bool mIsClumpVisible = true;
    RWS::CEventId m_SetVisibleMsg, m_SetInvisibleMsg;
};

}  // namespace ClumpBehaviour
