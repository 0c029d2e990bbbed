// The camera of the map screen: it zooms from where it was placed to an icon, and back.
//
// The message that zooms in carries the icon's RwV3d*. "CurrentIconLeftOfCamera" answers through a bool*, and
// "SetCamZoomedOut" cuts back to the overview.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/System/Audio/EventSource.h"

namespace Camera {

class CMapCamera : public RWS::Entity<CMapCamera, CBaseCamera> {
public:
    explicit CMapCamera(const RWS::CAttributePacket& packet);

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;

private:
    enum eZoomState { eZoomedIn, eZoomedOut };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CMapCamera> kAttributes;
    static inline bool sbTriggerZoomInMapCam = false, sbTriggerZoomOutMapCam = false;  // in the debug menu only

    void TriggerZoomIn(RWS::CMsg& msg);
    void TriggerZoomOut();
    void BeginZoom(eZoomState goal, const char* sound);
    void BuildZoomInMatrix(const NVec3& icon);
    void CutToOverview();
    bool IsLeftOfCentre() const { return mZoomMatrices[eZoomedIn].pos.x < mZoomMatrices[eZoomedOut].pos.x; }

    RWS::CEventId mZoomInMsg, mZoomOutMsg;
    RWS::CEventId m_msgIsLeft, m_msgSetZoomedOut, m_msgTriggerZoomIn{"TriggerCamZoomIn", "RwV3d*"},
        m_msgTriggerZoomOut{"TriggerCamZoomOut", "RwV3d*"};
    eZoomState mZoomState = eZoomedOut;  // where it is, or is going
    RwMatrix mZoomMatrices[2];           // of each state
    float mCurrentTransitionTime = 0;
    bool mbZooming = false;
    RWS::WeakPtr<Audio::EventSource> mSoundHandle;
};

}  // namespace Camera
