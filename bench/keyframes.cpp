// A pose from compressed keys may take at most 4 times as long as one from standard keys, and an interpolator from the
// pool at most half as long as a new one.
#include <cstdio>

#include "bench/Timing.h"
#include "game/System/Graphics/KeyFrames/AnimCompressor.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"
#include "game/System/startup/StartUp.h"
#include "tests/game/keyframes/Walk.h"

constexpr int kBones = 24, kRepeats = 200;

// Of one bone, at times all over a part of the animation.
static double PoseNanoseconds(RtAnimAnimation* animation, float from = 0, float to = 1) {
    // Room for the largest kind of frame, so that the same call serves standard, scaled and
    // compressed keys alike.
    RtAnimInterpolator* pose = RtAnimInterpolatorCreate(kBones, kRpHAnimLargestInterpFrame);
    RtAnimInterpolatorSetCurrentAnim(pose, animation);
    const double best = BestNanoseconds(100, [&] {
        for (float i = 0; i < kRepeats; ++i) {
            // The times are spread evenly from one fraction of the duration towards the other,
            // which is never quite reached: with 0 and 1 the last is 199 / 200 = 0.995. Each new
            // run jumps back to the first.
            RtAnimInterpolatorSetCurrentTime(pose, animation->duration * (from + (to - from) * i / kRepeats));
        }
    });
    RtAnimInterpolatorDestroy(pose);
    // A run sets 200 poses of 24 bones, so its time is divided by 4,800.
    return best / kRepeats / kBones;
}

static void MeasureSchemes() {
    // The second walk is for the form that keeps scale, which starts from the full scheme.
    RtAnimAnimation *walk = MakeWalk(kRpHAnimStandardScheme, kBones, 31, 1),
                    *scaled = MakeWalk(kHAnimFullScheme, kBones, 31, 1);
    // The baseline of each ratio below, also for the form with scale and for the long clip.
    const double standard = PoseNanoseconds(walk);
    const std::pair<const char*, RtAnimAnimation*> forms[] = {{"packed", Compress_Std_V2(walk)},
                                                              {"fixed", Compress_Std_F(walk)},
                                                              {"plain", PackStreamAnim(walk)},
                                                              {"fixed with scale", Compress_Full_F(scaled)}};
    std::printf("standard keys: %.0f ns a bone\n", standard);
    for (const auto& [name, animation] : forms)
        std::printf("%s: ratio %.2f (at most 4)\n", name, PoseNanoseconds(animation) / standard);
    // Compares the first and the last hundredth of a longer clip, because a scheme that had to
    // work its way through the keys from the start would show it at the end.
    RtAnimAnimation* longest = Compress_Std_V2(MakeWalk(kRpHAnimStandardScheme, kBones, 301, 10));
    std::printf("packed, 10 s: ratio %.2f at its start, %.2f at its end\n",
                PoseNanoseconds(longest, 0, 0.01f) / standard, PoseNanoseconds(longest, 0.99f, 1) / standard);
}

// Three at a time, as a blend takes them, while 30 characters hold two each.
static void MeasurePool() {
    cAnimInterpolatorPool pool;
    RtAnimInterpolator* poses[3];
    // 30 characters with two each. The variable is overwritten each time, but none is released, so
    // the 60 stay taken throughout the timing.
    for (int i = 0; i < 60; ++i) pool.Acquire(poses[0], kBones, kRpHAnimLargestInterpFrame);
    const double pooled = BestNanoseconds(300, [&] {
        for (int i = 0; i < kRepeats; ++i) {
            // All three are taken before the first is given back, so the pool can't serve them
            // with a single interpolator.
            for (RtAnimInterpolator*& pose : poses) pool.Acquire(pose, kBones, kRpHAnimLargestInterpFrame);
            for (RtAnimInterpolator*& pose : poses) pool.Release(pose);
        }
    });
    const double created = BestNanoseconds(300, [&] {
        for (int i = 0; i < kRepeats; ++i) {
            for (RtAnimInterpolator*& pose : poses) {
                pose = RtAnimInterpolatorCreate(kBones, kRpHAnimLargestInterpFrame);
                // Choosing the scheme counts as part of making a new one ready for use.
                RtAnimInterpolatorSetKeyFrameCallBacks(pose, kRpHAnimStandardScheme);
            }
            for (RtAnimInterpolator* pose : poses) RtAnimInterpolatorDestroy(pose);
        }
    });
    // Per interpolator: 200 rounds of three. The ratio can use the undivided times, as both sides
    // do the same number.
    std::printf("pool: %.0f ns, new: %.0f ns, ratio %.2f (at most 0.5)\n", pooled / kRepeats / 3,
                created / kRepeats / 3, pooled / created);
}

int main() {
    RWS::StartUp::AttachPlugins();
    MeasureSchemes();
    MeasurePool();
}
