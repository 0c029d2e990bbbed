// Where the forest hero swings up or across. The swing is his graph's; the AI knows of it by a pair of portals.
#pragma once

#include "game/Objects/InteractiveObjects/Held/CActionPoint.h"
#include "game/Objects/InteractiveObjects/Held/PortalCrossing.h"

namespace Interaction {

// Where he lands, in the swing point's own axes.
inline constexpr NVec3 sc_targetOffsetUp{0, 5, 3}, sc_targetOffsetAcross{0, 0, 12};
inline constexpr char sc_animTriggerUp[] = "DoGrappleUp", sc_animTriggerAcross[] = "DoGrappleAcross",
                      sc_grappleActive[] = "GrappleActive";

class CSwingPoint : public RWS::Entity<CSwingPoint, CActionPoint> {
public:
    explicit CSwingPoint(const RWS::CAttributePacket& packet) : Entity(packet, Characters::eDCF_SwingPoint) {}
    ~CSwingPoint() override { CSwingPoint::OnLettingGo(); }
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    bool IsInteractive(Context* context) override;

    void GenerateSwingPoints();

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CSwingPoint> kAttributes;
    void Enable();
    void Disable() { SetEnabled(false); }
    void ShowPortals(const RWS::MainLoop::sUpdateData& frame);
    void OnBegin(Characters::CCharacterBehaviour& character) override;
    void OnEnd() override { RWS::SendMsg(m_onSwingEnd); }
    void OnLettingGo() override;

    RWS::CEventId m_onSwingBeg, m_onSwingEnd, m_swingEnable, m_swingDisable;
    bool m_isUp = false;
    RWS::WeakPtr<Characters::CCharacterBehaviour> m_swinger;
    bool m_couldMoveUp = false;  // before his swing
    PortalCrossing m_crossing{{0, 64, 0, 128}, 0.25f, 0.15f};
};

}  // namespace Interaction
