// A model that is in the way until a message opens it, and again when another closes it.
//
// Opened, it plays the state "Open" and is then no longer drawn; found open after a reload, it shows that state's last
// frame. It doesn't close navigation cells: a CellBlocker on the same messages does.
#pragma once

#include "game/Objects/Clumps/CClumpWithCollision.h"
#include "game/PersistantData/SavedState.h"

namespace Interaction {

class CDoor : public RWS::Entity<CDoor, ClumpBehaviour::CClumpWithCollision> {
public:
    explicit CDoor(const RWS::CAttributePacket& packet) : Entity(packet, true) {}
    void PostCreate(const RWS::CAttributePacket* packet) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CDoor> kAttributes;
    void Open();
    void Close();

    RWS::CEventId mOpenMsg, mCloseMsg;
    Settings::SavedState m_savedOpened{*this, "_Opened"};
};

}  // namespace Interaction
