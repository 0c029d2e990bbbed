// What a cutscene's stream costs: 40 tracks at 30 keys a second, read, sorted and interpolated, at most twice as much
// as the same animation from memory. The disc's own time isn't counted.
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "bench/Timing.h"
#include "game/Objects/IGC/cIGCStream.h"
#include "game/System/FileSystem/GCNDVD.h"
#include "game/System/Graphics/KeyFrames/StreamAnim.h"
#include "platform/host/host.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwStream.h"
#include "tools/assets/motion/CutsceneWriter.h"

namespace {

// 600 frames at 30 a second are 20 seconds of animation.
constexpr int kTracks = 40, kFrames = 600, kRuns = 10;

std::vector<std::vector<assets::ClipKey>> MakeKeys() {
    std::vector<std::vector<assets::ClipKey>> nodes(kTracks);
    const RwV3d axis{0, 1, 0};
    for (std::vector<assets::ClipKey>& keys : nodes) {
        // Runs up to and including the last frame, which gives 601 keys. The final one lies at 20
        // s, and Play ends at 599.5 / 30, about 19.98 s, so there is a key on both sides of each
        // moment that is asked for.
        for (int frame = 0; frame <= kFrames; ++frame) {
            assets::ClipKey& key = keys.emplace_back(static_cast<float>(frame) / 30);
            // The remainder gives uneven angles from 0 to 36 degrees: 36 at frame 6, for example,
            // and 49 - 37 = 12 at frame 7. Neighbouring keys thus differ and there is something to
            // interpolate.
            RtQuatRotate(&key.rotation, &axis, static_cast<float>(frame * frame % 37), rwCOMBINEREPLACE);
        }
    }
    return nodes;
}

RtAnimAnimation* Read(std::vector<uint8_t> bytes) {
    // Only points into the bytes, which therefore have to live until the stream is closed. The
    // parameter is taken by value and does so.
    const RwMemory memory{bytes.data(), static_cast<RwUInt32>(bytes.size())};
    RwStream* stream = RwStreamOpen(rwSTREAMMEMORY, rwSTREAMREAD, &memory);
    RwStreamFindChunk(stream, kRtAnimChunk, nullptr, nullptr);
    RtAnimAnimation* clip = RtAnimAnimationStreamRead(stream);
    RwStreamClose(stream);
    return clip;
}

// Nanoseconds a frame. The stream may be null.
double Play(RtAnimAnimation* clip, IGC::cIGCStream* stream) {
    RWS::CMsg tick;
    // Ticks the stream and the disc in turn until enough has been read to start; none of this is
    // timed. With a null stream the loop ends at once.
    for (; stream && !stream->Ready(); GCNDVDUpdate()) stream->HandleEvents(tick);
    RtAnimInterpolator* pose = RtAnimInterpolatorCreate(kTracks, sizeof(RpHAnimInterpFrame));
    RtAnimInterpolatorSetCurrentAnim(pose, clip);
    double sum = 0;
    for (int frame = 0; frame < kFrames; ++frame) {
        // The disc does its work outside the timed part, so only the handling of what it has
        // delivered is measured.
        GCNDVDUpdate();
        // With one run this is a plain stopwatch. A frame can't be repeated for a best time, since
        // the stream moves on with each tick; the repeats come from main, which plays the whole
        // animation again.
        sum += BestNanoseconds(1, [&] {
            if (stream) stream->HandleEvents(tick);
            // Half a frame past each key: frame 0 is read at 1/60 s. No moment falls on a key, so
            // each track has to be interpolated. The stream is ticked first, so that its keys are
            // there for this time.
            RtAnimInterpolatorSetCurrentTime(pose, (static_cast<float>(frame) + 0.5f) / 30);
        });
    }
    // If keys came too late, the time from the stream isn't a fair one, so this is said beside the
    // result.
    if (IGC::cIGCStream::StreamFail()) std::puts("the stream has starved");
    if (stream) stream->Stop();
    RtAnimInterpolatorDestroy(pose);
    return sum / kFrames;
}

}  // namespace

int main() {
    const std::filesystem::path disc = std::filesystem::temp_directory_path() / "bench_cutscenes";
    host::Options options;
    options.disc = disc;
    options.nand = disc / "nand";
    options.virtualTime = true;
    options.draw = false;
    host::start(options);
    RpHAnimPluginAttach();
    // Comes before any clip is read, as reading one looks up the scheme of its keys among those
    // registered.
    StreamAnimRegister();

    assets::CutsceneWriter writer("Show");
    // Both clips are made from the same keys. The streamed one must be added before the writer
    // writes its file, which holds the keys of the clips added so far.
    RtAnimAnimation *streamed = Read(writer.AddClip(MakeKeys())), *whole = Read(assets::WriteClip(MakeKeys()));
    const std::vector<uint8_t> file = writer.Write();
    std::filesystem::create_directories(disc / "IGC");
    std::ofstream(disc / "IGC/Show", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), std::ssize(file));

    double fromMemory = 1e300, fromStream = 1e300;
    // The two kinds take turns, so a slow spell of the machine is likely to touch both. Each
    // figure is the best of 10 averages over 600 frames, and each streamed run gets a new stream
    // from the start.
    for (int run = 0; run < kRuns; ++run) {
        fromMemory = std::min(fromMemory, Play(whole, nullptr));
        fromStream = std::min(
            fromStream, Play(streamed, IGC::cIGCStream::CreateStream("Show", 0, kTracks, writer.GetTrackDataSize())));
    }
    std::printf("40 streamed tracks: %.0f ns a frame, %.1f times those from memory (goal 2)\n", fromStream,
                fromStream / fromMemory);
    host::stop();
    std::filesystem::remove_all(disc);
}
