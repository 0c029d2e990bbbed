// Has an entity made by its class name, and puts it at one of the character's bones when it comes.
//
// It asks again whenever it is evaluated: for one entity it stands at the end of a clip that is left there.
#pragma once

#include "game/KeskTransition/Events/CSMEvent.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

class CBaseBehaviour;
namespace RWS {
class CAttributeHandler;
}

namespace StateTransition {

class CEvent_SpawnEntity : public CSMEvent, public RWS::CEventHandler {
public:
    ~CEvent_SpawnEntity() override;  // takes back what it has asked for
    static void EventCreateCallback(RWS::CAttributeHandler* entity, void* event);

private:
    bool ReadSettings(const KeskPropertyGroup& group) override;
    void Fire() override;
    void HandleEvents(RWS::CMsg& msg) override;  // carries the characters that ride
    void Place(CBaseBehaviour& entity) const;
    static void Attach(RWS::CAttributeHandler* entity, void* event);

    const char* mpClassName = nullptr;
    bool mbAttachToMe = false;
    uint32_t mAttachBoneTag = 0;
    std::vector<RWS::WeakPtr<CBaseBehaviour>> m_attached;
};

}  // namespace StateTransition
