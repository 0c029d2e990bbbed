// What the rest of the game tells the camera director. The ids are valid as long as the director exists.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace Camera {

// These carry a StTrackingDetails*, which is copied. Who wants to be followed adds himself anew in every tick.
extern RWS::CEventId CamMsgAddToTrackingDetails, CamMsgRemoveFromTrackingDetails;
extern RWS::CEventId CamMsgReceiveTrackingDetails;  // instead of all others

extern RWS::CEventId CamMsgGetFrame;  // the viewing camera's RwFrame* comes back in the data word

extern RWS::CEventId CamMsgShakeCamera;
struct CameraShakeParameters {
    float amplitude = 0;  // metres
    float duration = 0;   // seconds
    float frequency = 0;  // changes nothing: a shake moves in every picture
    int useatten = 1;     // not 0: it fades out
};

extern RWS::CEventId CamMsgStartTargetZoom, CamMsgEndTargetZoom;  // the zoom stays until it is ended
struct TargetZoomParameters {
    float PercentageHeight = 1;      // how much of a hero the picture holds
    float ZoomDuration = 1;          // seconds
    float OptionalTargetHeight = 0;  // counts when above 0
};

// The third-person camera tells its hero how much of him is to be seen: a float*, 1 for opaque.
inline constexpr char CameraAlphaUpdateStr[] = "CameraAlphaUpdate";

}  // namespace Camera
