// A place in space that other places and objects hang on.
//
// A frame has a matrix relative to its parent (the modelling matrix) and one relative to the world (the LTM), which is
// computed when it is asked for. A frame owns its children when it is destroyed with RwFrameDestroyHierarchy, not
// otherwise.
#pragma once

#include "platform/rw/core/RwObject.h"
#include "platform/rw/core/RwPlugin.h"
#include "platform/rw/math/RwMatrix.h"

struct RwFrame;
RW_PLUGIN_FUNCTIONS(RwFrame)

RwFrame* RwFrameCreate();  // null when a plug-in failed, like the clone
// Detaches its children and itself, then frees it.
void RwFrameDestroy(RwFrame* frame);
void RwFrameDestroyHierarchy(RwFrame* frame);
RwFrame* RwFrameCloneHierarchy(const RwFrame* root);

RwMatrix* RwFrameGetMatrix(RwFrame* frame);  // writable in place; then RwFrameUpdateObjects
RwMatrix* RwFrameGetLTM(RwFrame* frame);
// The matrix has changed: tells all that hangs on the frame.
void RwFrameUpdateObjects(RwFrame* frame);
// Computes the LTMs of the frame and all below it now, for whoever has kept their addresses.
void RwFrameSyncHierarchy(RwFrame* frame);

void RwFrameSetIdentity(RwFrame* frame);
void RwFrameTranslate(RwFrame* frame, const RwV3d* translation, RwOpCombineType combine);
void RwFrameScale(RwFrame* frame, const RwV3d* scale, RwOpCombineType combine);
void RwFrameRotate(RwFrame* frame, const RwV3d* axis, RwReal degrees, RwOpCombineType combine);
void RwFrameTransform(RwFrame* frame, const RwMatrix* transform, RwOpCombineType combine);

void RwFrameAddChild(RwFrame* parent, RwFrame* child);  // takes it from the parent that it had
void RwFrameRemoveChild(RwFrame* child);
RwFrame* RwFrameGetParent(const RwFrame* frame);
RwFrame* RwFrameGetRoot(const RwFrame* frame);
RwFrame* RwFrameGetFirstChild(const RwFrame* frame);
RwFrame* RwFrameGetNextSibling(const RwFrame* frame);
RwInt32 RwFrameCount(const RwFrame* root);
// A callback that returns null ends the walk.
RwFrame* RwFrameForAllChildren(RwFrame* frame, RwFrame* (*callback)(RwFrame* child, void* data), void* data);

// What hangs on the frame itself: atomics, lights, cameras, the clump whose root it is.
void RwFrameForAllObjects(RwFrame* frame, RwObjectHasFrame* (*callback)(RwObjectHasFrame* object, void* data),
                          void* data);
