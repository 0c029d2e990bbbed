// A box that also puts the camera on other rails: the first spline attached is its path, the second what it looks at.
//
// With a time to fade out, an entry only darkens the picture; somebody else has to bring it back. The saves never say
// whether it begins enabled.
#pragma once

#include "game/Objects/Triggers/Areas/AreaTriggerBox.h"

struct RpSpline;

namespace Triggers {

class AreaTriggerBoxCamera : public RWS::Entity<AreaTriggerBoxCamera, AreaTriggerBox> {
public:
    explicit AreaTriggerBoxCamera(const RWS::CAttributePacket& packet);
    ~AreaTriggerBoxCamera() override;
    void PostCreate(const RWS::CAttributePacket*) override {}

private:
    struct Rail {
        RpSpline* spline;  // the stream's; may be null
        bool reversed = false;
        void Read(const RWS::CAttributeCommand& reverse);
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<AreaTriggerBoxCamera> kAttributes;
    void ReadKeepsPlace(const RWS::CAttributeCommand& command) { m_bTeleportCamera = !command.GetAs_bool(); }
    void DoAction(RWS::CEventHandler* activator) override;
    void SendMessages();

    Rail m_path, m_lookAt;
    RWS::CEventId mTeleEvent[4];
    bool m_bIgnoreCamera = false, m_bTeleportCamera = true;
    float mFadeOutTime = 0;
    float mLookAtInfluence = 0;
    float m_minTargetDist = 0, m_maxTargetDist = 0, m_minSplineOffset = 0, m_maxSplineOffset = 0;
    float m_YOffset = 0, m_DollyMax = 0, m_CoopDollyMax = 0;
};

}  // namespace Triggers
