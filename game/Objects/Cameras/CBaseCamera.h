// The base of every camera that stands in a zone: its place and how wide it sees.
//
// The camera director knows it from its constructor to its destructor.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Camera {

class CBaseCamera : public CBaseBehaviour {
public:
    CBaseCamera();
    ~CBaseCamera() override;

    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    virtual void SetFOV(float degrees);  // the whole angle across the picture
    float GetFOV() const { return m_FOV; }
    float GetViewWindow() const { return m_ViewWindow; }

    // What a save keeps of the camera; most have nothing.
    virtual int GetCameraDataSize() const { return 0; }
    virtual void SetCameraData(const void*, int) {}

private:
    static const RWS::ClassId kClassId;
    static const RWS::Attribute<CBaseCamera> kAttributes[];

    float m_FOV = 0, m_ViewWindow = 0;  // half the picture's width at distance 1
};

}  // namespace Camera
