// Lets the picture waver at its place, once.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Graphics/Distortion/cDistortion.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/OwnedPtr.h"

namespace Triggers {

class CDistortionTrigger : public RWS::Entity<CDistortionTrigger, CBaseBehaviour> {
public:
private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CDistortionTrigger> kAttributes;
    void Start();
    void Tick(const RWS::MainLoop::sUpdateData& frame);

    RWS::CEventId m_Msg_Trigger;
    float m_Scale = 4;
    float m_Life = 2;  // seconds
    OwnedPtr<cDistortion> m_DistortionEffect;
};

}  // namespace Triggers
