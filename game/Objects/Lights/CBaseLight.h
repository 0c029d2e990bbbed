// A light that is placed in a level: of one kind, with a colour and a reach, on or off.
//
// It shines in the world of its zone from PostCreate on. While it is off it stays there, without a channel to shine on.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Types/EngineLight.h"

namespace Lights {

class CBaseLight : public CBaseBehaviour {
public:
    CBaseLight();
    ~CBaseLight() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    virtual void SetState(bool on);

    RpLight* GetLight() const { return m_pLight; }

protected:
    bool m_State = true;

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CBaseLight> kAttributes;
    void ReadType(const RWS::CAttributeCommand& command);
    void ReadConeAngle(const RWS::CAttributeCommand& command);
    void ReadRadius(const RWS::CAttributeCommand& command);
    void ReadFlags(const RWS::CAttributeCommand& command);

    void SetType(unsigned type);
    void AddLightToWorld();

    Light::CSmartPtr m_pLight;
    unsigned m_Flags;         // on whom it shines while it is on
    bool m_isPlaced = false;  // since PostCreate
};

}  // namespace Lights
