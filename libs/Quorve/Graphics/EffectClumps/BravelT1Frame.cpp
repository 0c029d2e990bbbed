#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"

#include "libs/Quorve/Graphics/EffectClumps/EffectRecord.h"
#include "platform/rw/core/RwFrame.h"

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
    BravelT1FrameSetMode(&frame, mode);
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
RwV3d* BravelT1FrameGetPos(RwFrame* frame) { return &RecordOf(frame).pos; }
void BravelT1FrameSetPos(RwFrame* frame, const RwV3d* pos) { RecordOf(frame).pos = *pos; }
RwReal BravelT1FrameGetScale(const RwFrame* frame) { return RecordOf(frame).scale; }
void BravelT1FrameSetScale(RwFrame* frame, RwReal scale) { RecordOf(frame).scale = scale; }
