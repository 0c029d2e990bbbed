/*
 * Wraps two key frame schemes in new ones whose keys can be exchanged during playback. Reading
 * leaves the keys to the original scheme and then puts track numbers over the links of the first
 * ones; interpolation gives such a number to the hook and lets the original scheme blend whatever
 * keys come back. The originals must be registered before StreamAnimRegister, which passes over a
 * missing one.
 */
#include "game/System/Graphics/KeyFrames/StreamAnim.h"

#include <algorithm>
#include <cstring>

#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/KeyFrames/HAnimFullKeyFrame.h"
#include "platform/rw/anim/RtAnimScheme.h"

namespace {

StreamedKeysHook s_streamedKeysHook = nullptr;

template <RwInt32 kOriginal>
struct StreamedScheme {
    // One for each instantiation; Register sets it before the scheme that uses it is registered.
    static inline const RtAnimInterpolatorInfo* s_original = nullptr;

    static void Interpolate(void* out, void* in1, void* in2, RwReal time, void*) {
        auto *key1 = static_cast<RtAnimKeyFrameHeader*>(in1), *key2 = static_cast<RtAnimKeyFrameHeader*>(in2);
        if (s_streamedKeysHook) s_streamedKeysHook(key1->prevFrame, s_original->animKeyFrameSize, time, key1, key2);
        // A stream that lags behind holds its last pose.
        s_original->keyFrameInterpolateCB(out, key1, key2, std::max(key1->time, std::min(time, key2->time)), nullptr);
    }

    static void Describe(ChunkIo& io, RtAnimAnimation& animation) {
        auto& data = RtAnimCustomData<StStreamKeyExtraData>(animation);
        io.Value(data);
        // The name must end within its array because the log prints it as a string, and the number
        // of tracks must not exceed the frames because the loop below writes to that many.
        io.Require(std::memchr(data.IGCName, 0, sizeof data.IGCName) && data.OrignalKeyType == kOriginal &&
                   data.NumTracks >= 0 && data.NumTracks <= animation.numFrames);
        if (!io.IsGood()) return;
        if (!io.IsReading()) return io.Require(s_original->keyFrameStreamWriteCB(&animation, io.Stream()));
        DBG_SECTION(DCS_ANIMATION, "Stream Anim:  IGC=\"%s\" ID=%d tracks=%d", data.IGCName, data.AnimID,
                    data.NumTracks);
        io.Require(s_original->keyFrameStreamReadCB(io.Stream(), &animation));
        for (RwInt32 i = 0; i < data.NumTracks; ++i) {
            // With a TrackBase of 40, the first three keys get 40, 41 and 42.
            RtAnimKeyFrameAt<RtAnimKeyFrameHeader>(animation, i).prevFrame = static_cast<RwUInt32>(data.TrackBase) + i;
        }
    }

    static void Register(RwInt32 typeID) {
        s_original = RtAnimGetInterpolatorInfo(kOriginal);
        if (!s_original) return;
        RtAnimInterpolatorInfo scheme = RtAnimSchemeWithFormat<Describe>(*s_original);
        scheme.typeID = typeID;
        scheme.keyFrameInterpolateCB = Interpolate;
        scheme.customDataSize = sizeof(StStreamKeyExtraData);
        RtAnimRegisterSchemeOnce(scheme);
    }
};

}  // namespace

void SetStreamedKeysHook(StreamedKeysHook hook) { s_streamedKeysHook = hook; }

bool StreamAnimRegister() {
    StreamedScheme<kRpHAnimStandardScheme>::Register(kStreamAnimStandardScheme);
    StreamedScheme<kHAnimFullScheme>::Register(kStreamAnimFullScheme);
    return true;
}
