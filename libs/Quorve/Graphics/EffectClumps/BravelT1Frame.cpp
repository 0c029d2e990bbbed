/*
 * Turns marked frames towards the camera by rewriting their modelling matrices. Each frame carries
 * a record with its mode, pivot and scale, of which mode and pivot travel in files. An update
 * starts at a root, prepares the camera's axes and place once, and walks down the tree, parents
 * before children. For each marked frame it works out the wanted world matrix and takes the
 * parent's matrix out of it again. The plug-in must be attached before frames are used with these
 * functions.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"

#include "libs/Quorve/Graphics/EffectClumps/EffectRecord.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"

namespace {

constexpr RwUInt32 kFrameChunk = 0xA0B;

struct BravelT1Frame {
    RwInt32 mode = BravelT1FrameNormal;
    RwV3d pos;
    RwReal scale = 1;
};

RwInt32 s_frameOffset = -1;

BravelT1Frame& RecordOf(RwFrame* frame) { return *RwPluginRecord<BravelT1Frame>(frame, s_frameOffset); }
const BravelT1Frame& RecordOf(const RwFrame* frame) { return *RwPluginRecord<BravelT1Frame>(frame, s_frameOffset); }

// Files don't keep the scale.
void Describe(ChunkIo& io, RwFrame& frame) {
    RwInt32 mode = BravelT1FrameGetMode(&frame);
    io.Value(mode);
    io.Value(RecordOf(&frame).pos);
    // Going through the setter keeps a number outside the enum, read from a file, from reaching
    // the record; the mode then stays as it was.
    BravelT1FrameSetMode(&frame, mode);
}

struct BravelT1FrameUpdateCBData {
    RwMatrix tmatrix;  // the camera's axes, in the root's scale
    RwV3d tpos;        // the camera's place
};

// How the frame must stand in the world. A camera on its pivot, or right above an upright one, leaves its axes.
RwMatrix Face(RwFrame* frame, const RwV3d& pivot, const BravelT1FrameUpdateCBData& camera) {
    const BravelT1Frame& record = RecordOf(frame);
    RwMatrix world = camera.tmatrix;
    if (record.mode != BravelT1FrameScreenAligned) {
        world.at = camera.tpos - pivot;
        if (record.mode == BravelT1FrameFacingUpright) {
            world.up = {0, 1, 0};
            world.at.y = 0;
        }
        world.at = RwV3dNormalize(world.at);
        // With the pivot at the origin, the camera at (0, 0, 10) and an upright frame, `at` is (0,
        // 0, 1), `right` (1, 0, 0) and `up` (0, 1, 0).
        world.right = RwV3dNormalize(RwV3dCrossProduct(world.up, world.at));
        world.up = RwV3dCrossProduct(world.at, world.right);
        // Two unit axes at right angles give an `up` of squared length 1. If `at` vanished or was
        // parallel to `up`, there is no `right` and the result is about 0, so 0.5 tells the cases
        // apart.
        if (RwV3dDotProduct(world.up, world.up) > 0.5f) {
            const RwV3d scale{record.scale, record.scale, record.scale};
            RwMatrixScale(&world, &scale, rwCOMBINEPRECONCAT);
        } else {
            world = *RwFrameGetLTM(frame);
        }
    }
    world.pos = pivot;
    // The axes were written directly, so the matrix's flags must be brought up to date before it
    // is multiplied.
    RwMatrixUpdate(&world);
    return world;
}

// Only the modelling matrix is written: the engine derives the other one from it whenever something above moves.
void Turn(RwFrame* frame, const RwMatrix& above, const BravelT1FrameUpdateCBData& camera) {
    RwMatrix fromWorld;
    // A parent that is scaled to nothing has no inverse; the frame then keeps its matrix.
    if (!RwMatrixInvert(&fromWorld, &above)) return;
    RwV3d pivot;
    RwV3dTransformPoint(&pivot, &RecordOf(frame).pos, &above);
    const RwMatrix world = Face(frame, pivot, camera);
    // The product with the parent's matrix gives `world` again, so the parent's turn and scale
    // cancel out. For a parent moved by (10, 0, 0) and a pivot of (1, 2, 0), the world place is
    // (11, 2, 0) and the one written here (1, 2, 0).
    RwMatrixMultiply(RwFrameGetMatrix(frame), &world, &fromWorld);
    RwMatrixOptimize(RwFrameGetMatrix(frame));
    RwFrameUpdateObjects(frame);
}

void TurnChildren(RwFrame* parent, const BravelT1FrameUpdateCBData& camera) {
    for (RwFrame* child = RwFrameGetFirstChild(parent); child; child = RwFrameGetNextSibling(child)) {
        if (RecordOf(child).mode != BravelT1FrameNormal) Turn(child, *RwFrameGetLTM(parent), camera);
        // Goes on below normal frames too, and only after the child was turned, since its own
        // children are placed by its new world matrix.
        TurnChildren(child, camera);
    }
}

}  // namespace

bool BravelT1FramePluginAttach() {
    return AttachEffectRecord<BravelT1Frame, RwFrame>(s_frameOffset, kFrameChunk, RwFrameGetPluginOffset,
                                                      RwFrameRegisterPlugin) &&
           AttachEffectStream<RwFrame, 16, Describe>(s_frameOffset, kFrameChunk, RwFrameRegisterPluginStream);
}

RwInt32 BravelT1FrameGetMode(const RwFrame* frame) { return RecordOf(frame).mode; }
void BravelT1FrameSetMode(RwFrame* frame, RwInt32 mode) {
    if (mode >= BravelT1FrameNormal && mode <= BravelT1FrameScreenAligned) RecordOf(frame).mode = mode;
}
// Points into the record: what is written through it counts from the next update on.
RwV3d* BravelT1FrameGetPos(RwFrame* frame) { return &RecordOf(frame).pos; }
void BravelT1FrameSetPos(RwFrame* frame, const RwV3d* pos) { RecordOf(frame).pos = *pos; }
RwReal BravelT1FrameGetScale(const RwFrame* frame) { return RecordOf(frame).scale; }
void BravelT1FrameSetScale(RwFrame* frame, RwReal scale) { RecordOf(frame).scale = scale; }

void BravelT1FrameScale(RwFrame* frame, RwReal scale) {
    for (RwFrame* child = RwFrameGetFirstChild(frame); child; child = RwFrameGetNextSibling(child)) {
        BravelT1FrameSetScale(child, scale);
        BravelT1FrameScale(child, scale);
    }
}

bool BravelT1FrameHasFacingFrames(const RwFrame* frame) {
    for (const RwFrame* child = RwFrameGetFirstChild(frame); child; child = RwFrameGetNextSibling(child)) {
        if (BravelT1FrameHasFacingFrames(child)) return true;
    }
    return RecordOf(frame).mode != BravelT1FrameNormal;
}

void BravelT1FrameUpdate(RwFrame* frame, RwFrame* cameraFrame) {
    if (!frame || !cameraFrame || !BravelT1FrameHasFacingFrames(frame)) return;
    BravelT1FrameUpdateCBData camera{*RwFrameGetLTM(cameraFrame), RwFrameGetLTM(cameraFrame)->pos};
    const RwReal size = RecordOf(frame).scale;
    const RwV3d scale{size, size, size};
    // Lengthens the axes of the copy and leaves its position alone. Only screen-aligned frames
    // show this size; the facing modes bring their axes back to length 1 and apply their own
    // scale.
    RwMatrixScale(&camera.tmatrix, &scale, rwCOMBINEPRECONCAT);
    if (RecordOf(frame).mode != BravelT1FrameNormal) Turn(frame, RwMatrix{}, camera);
    TurnChildren(frame, camera);
}
