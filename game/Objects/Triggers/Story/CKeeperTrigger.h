// Lets a keeper speak: his panel with a title and a scrolling text, and his voice.
#pragma once

#include "game/Objects/Triggers/Story/SpokenCue.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/UI/XamlHud/HudMsgs.h"

namespace Triggers {

enum KeeperType { ktFizzwick, ktThrennOfEarth, ktThrennOfForest, ktThrennOfAir, ktThrennOfSea, ktNum };

class CKeeperTrigger : public RWS::Entity<CKeeperTrigger, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CKeeperTrigger> kAttributes;
    void Show();

    RWS::CEventId m_Msg_Trigger;
    KeeperType m_keeperType = ktFizzwick;
    UIComponents::KeeperData m_panel{nullptr, nullptr, 10};
    SpokenCue m_voice;
};

}  // namespace Triggers
