// A spot on which a character calls for something. Its data names the two variables of his graph.
//
// Its icon is gone after each use, until it is enabled again.
#pragma once

#include "game/Objects/InteractiveObjects/Held/CActionPoint.h"

namespace Interaction {

class CSummonPoint : public RWS::Entity<CSummonPoint, CActionPoint> {
public:
    explicit CSummonPoint(const RWS::CAttributePacket& packet) : Entity(packet, Characters::eDCF_SummonPoint) {}
    void PostCreate(const RWS::CAttributePacket* packet) override;
    bool IsInteractive(Context* context) override;
    bool InteractIconUseOnce() const override { return true; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSummonPoint> kAttributes;
    void Enable() { SetEnabled(true); }
    void Disable() { SetEnabled(false); }
    void OnBegin(Characters::CCharacterBehaviour& character) override;
    void OnEnd() override { RWS::SendMsg(m_onSummonEnd); }

    RWS::CEventId m_onSummonBeg, m_onSummonEnd, m_summonEnable, m_summonDisable;
};

}  // namespace Interaction
