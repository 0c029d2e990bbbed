#include "game/Objects/Triggers/Places/LifeBox.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Triggers {

const RWS::ClassId LifeBox::kClassId = RWS::CClassFactory::Registrar<LifeBox>("LifeBox");

void LifeBox::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    m_box.SetMatrix(*GetMatrix());
}

}  // namespace Triggers
