// Frames that turn with the camera: flames, glows and whatever else is painted flat.
//
// Such a frame stands at its `pos`, in the space of its parent, and has its own `scale`, whatever its parent's is. A
// screen-aligned one takes the scale of the frame that the update begins with.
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
void BravelT1FrameScale(RwFrame* frame, RwReal scale);  // of all below it, not of itself

bool BravelT1FrameHasFacingFrames(const RwFrame* frame);  // itself, or any below it
// Turns the frame, which counts as having no parent, and all below it. Nothing happens when either is null.
void BravelT1FrameUpdate(RwFrame* frame, RwFrame* cameraFrame);
