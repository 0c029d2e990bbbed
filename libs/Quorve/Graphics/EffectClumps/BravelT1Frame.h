// How a frame is to turn with the camera. Nothing turns it yet.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RwFrame;

enum BravelT1FrameMode : RwInt32 {
    BravelT1FrameNormal,
    BravelT1FrameFacing,         // faces the camera
    BravelT1FrameFacingUpright,  // turns about the vertical axis only
    BravelT1FrameScreenAligned,
};

bool BravelT1FramePluginAttach();

RwInt32 BravelT1FrameGetMode(const RwFrame* frame);
void BravelT1FrameSetMode(RwFrame* frame, RwInt32 mode);  // any other number changes nothing
RwV3d* BravelT1FrameGetPos(RwFrame* frame);               // that it turns around
void BravelT1FrameSetPos(RwFrame* frame, const RwV3d* pos);
RwReal BravelT1FrameGetScale(const RwFrame* frame);
void BravelT1FrameSetScale(RwFrame* frame, RwReal scale);
