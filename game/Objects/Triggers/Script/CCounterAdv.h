// A counter that also sends up to six messages on its way, and can keep its count in the saved game.
//
// What is saved when the target is reached is the target, not the 0 that follows.
#pragma once

#include "game/Objects/Triggers/Script/CCounter.h"

namespace Triggers {

class CCounterAdv : public RWS::Entity<CCounterAdv, CCounter> {
public:
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

private:
    static constexpr int kSteps = 6;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CCounterAdv> kAttributes;
    void ReadStep(const RWS::CAttributeCommand& command);
    void ReadDataName(const RWS::CAttributeCommand& command);
    void OnCounted() override;
    void OnReset() override { Save(); }
    void Save() const;

    RWS::CEventId m_CountMessages[kSteps];
    unsigned m_MsgCountTriggers[kSteps] = {};  // the count at which each is sent
    const char* m_pDataName = "";              // empty: not saved
};

}  // namespace Triggers
