/*
 * Teaches the animation system to handle colours, through a scheme of callbacks that it finds by
 * number. Interpolate makes a colour from two keys, Blend mixes two such results, and Apply puts
 * the final one on a material. The scheme must be registered before animations that use it are
 * read.
 */
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"

#include <cmath>

#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/math/RwRGBA.h"

namespace {

constexpr RwReal kShortestInterval = 0.02f;  // seconds; keys closer than this don't blend

const RwRGBAReal& ColorOf(const void* interpFrame) {
    return static_cast<const BravelT1InterpFrame*>(interpFrame)->color;
}
RwRGBAReal& ColorOf(void* interpFrame) { return static_cast<BravelT1InterpFrame*>(interpFrame)->color; }

template <class Function>
RwRGBAReal Combine(const RwRGBAReal& a, const RwRGBAReal& b, Function combine) {
    return {combine(a.red, b.red), combine(a.green, b.green), combine(a.blue, b.blue), combine(a.alpha, b.alpha)};
}

RwRGBAReal Mix(const RwRGBAReal& from, const RwRGBAReal& to, RwReal fraction) {
    return Combine(from, to, [&](RwReal a, RwReal b) { return a + fraction * (b - a); });
}

void Apply(void* material, const void* frame) {
    const RwRGBA color = RwRGBAFromRwRGBAReal(ColorOf(frame));
    RpMaterialSetColor(static_cast<RpMaterial*>(material), &color);
}

void Blend(void* out, void* in1, void* in2, RwReal alpha) { ColorOf(out) = Mix(ColorOf(in1), ColorOf(in2), alpha); }

void Interpolate(void* out, void* key1, void* key2, RwReal time, void*) {
    const BravelT1KeyFrame &a = *static_cast<BravelT1KeyFrame*>(key1), &b = *static_cast<BravelT1KeyFrame*>(key2);
    const RwReal interval = std::abs(b.time - a.time);
    // With keys at 1 s and 3 s, a time of 1.5 s gives the fraction 0.25, and red going from 0.2 to
    // 1 becomes 0.4. Keys less than 0.02 s apart yield the first key's colour, which also avoids a
    // division by zero.
    ColorOf(out) = Mix(a.color, b.color, interval < kShortestInterval ? 0 : (time - a.time) / interval);
}

void Add(void* out, const void* in1, const void* in2) {
    ColorOf(out) = Combine(ColorOf(in1), ColorOf(in2), [](RwReal a, RwReal b) { return a + b; });
}

void MulRecip(void* frame, const void* start) {
    // Divides channel by channel: 0.6 by 0.3 gives 2, while a start of 0 leaves 0.6 as it is.
    ColorOf(frame) = Combine(ColorOf(frame), ColorOf(start), [](RwReal a, RwReal b) { return b != 0 ? a / b : a; });
}

// In a file the number of the previous frame takes the place of the link, and alpha comes first.
void DescribeKeys(ChunkIo& io, RtAnimAnimation& animation) {
    for (RwInt32 frame = 0; frame < animation.numFrames && io.IsGood(); ++frame) {
        auto& key = RtAnimKeyFrameAt<BravelT1KeyFrame>(animation, frame);
        RtAnimDescribeLink(io, animation, frame);
        // This order is the file format, whatever the order in the struct; changing it makes
        // existing files unreadable.
        for (RwReal* value : {&key.time, &key.color.alpha, &key.color.red, &key.color.green, &key.color.blue}) {
            io.Value(*value);
        }
    }
}

// The values go by position: the interpolated frame's size stands before the key's. Both are 24,
// so swapping them wouldn't show at once.
constexpr RtAnimInterpolatorInfo kScheme =
    RtAnimSchemeWithFormat<DescribeKeys>({kBravelT1KeyFrameScheme, sizeof(BravelT1InterpFrame),
                                          sizeof(BravelT1KeyFrame), Apply, Blend, Interpolate, Add, MulRecip});

}  // namespace

bool BravelT1KeyFrameRegisterInterpolationScheme() { return RtAnimRegisterSchemeOnce(kScheme); }
