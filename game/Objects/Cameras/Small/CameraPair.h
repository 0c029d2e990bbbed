// Shows one of two other cameras, and blends between them. It asks for them whenever it is selected, and stands still
// unless both have answered.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

namespace Camera {

class CameraPair : public RWS::Entity<CameraPair, CBaseCamera> {
public:
    static inline bool m_PosToggle = false;  // for all pairs: the high child. The game never sets it

    explicit CameraPair(const RWS::CAttributePacket& packet) : Entity(packet, true) {}

    void Select() override;
    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;
    void GetTargetInfo(float& distance, float& height) const override;
    void ResetBehindTarget(float dt, const StTrackingDetails* tracked) override;
    void SetTargetHeightOverride(bool on, float height) override;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CameraPair> kAttributes;
    static inline float m_LinearAlpha = 0, m_CurrentAlpha = 0;  // even and eased: 0 is the low child, 1 the high one

    bool HasChildren() const { return m_Child_Hi && m_Child_Lo; }
    void AdvanceBlend(float dt);
    void StandBetween(const RwMatrix& low, const RwMatrix& high);

    RWS::CEventId m_PairChild_Hi, m_PairChild_Lo;
    RWS::WeakPtr<CBaseCamera> m_Child_Hi, m_Child_Lo;
    float m_Speed = 1;          // a blend takes half a second at this
    bool m_Level = false;       // the horizon stays level in between
    bool m_HardInterp = false;  // the next update ends the blend
};

}  // namespace Camera
