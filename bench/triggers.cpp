// What the volumes of a large zone cost: a pre-tick with 40 activators and 200 boxes at most 10 times as much as the
// 8,000 tests of a point against a box that it comes to, without any allocation.
#include <cstdio>
#include <vector>

#include "bench/Timing.h"
#include "game/Objects/Triggers/UnitBox.h"
#include "game/QuorveFrameWork/Files/CStreamPart.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/System/mainloop/FrameMsgs.h"
#include "game/System/mainloop/MainLoop.h"
#include "tests/game/Walker.h"
#include "tools/assets/StreamWriter.h"

namespace {

// 40 walkers times 200 boxes give the 8,000 tests of one tick; a run has 100 ticks.
constexpr int kBoxes = 200, kWalkers = 40, kTicks = 100, kRuns = 50;

// Twenty in a row, with gaps between them.
RwMatrix PlaceOfBox(int box) {
    // Replacing fills the whole matrix, so it needs no values before, and the position must be set
    // after it. Box 27 lands at x = 35, z = 5: column 7 of row 1, by whole-number division.
    RwMatrix place;
    const RwV3d size{4, 4, 4};
    RwMatrixScale(&place, &size, rwCOMBINEREPLACE);
    place.pos = {static_cast<float>(box % 20) * 5, 0, static_cast<float>(box / 20) * 5};
    return place;
}

// Everybody goes in and out all the time.
RwV3d PlaceOfWalker(int walker, int tick) {
    // Within a run a walker goes along x from 0 to 89.1, passing boxes and gaps; the next run puts
    // it back to the start. The 40 lanes reach z = 46.8, across all ten rows.
    return {static_cast<float>(tick) * 0.9f, 0, static_cast<float>(walker) * 1.2f};
}

// Builds the zone in memory as a stream, with the same places that the plain boxes get, so that
// both measurements face the same geometry. Each box is named after its number, which keeps the
// names distinct.
std::vector<uint8_t> WriteBoxes() {
    assets::StreamWriter stream;
    for (int box = 0; box < kBoxes; ++box) {
        assets::PacketWriter packet("AreaTriggerBox", assets::NameGUID(std::to_string(box)));
        packet.Place(PlaceOfBox(box)).Text(0, "in").Text(1, "out");
        stream.Create(packet.Section("AreaTriggerBase").Flag(0, true).U32(3, box % 4).U32(5, 9));
    }
    return stream.Write();
}

}  // namespace

int main() {
    MemHandlerOpen();
    // Messages are registered before the stream is loaded and before any walker exists.
    RWS::MainLoop::RegisterFrameMsgs();
    ActivatorMessages::Register();
    RWS::AssetTracker::CAssetList* zone =
        RWS::AssetTracker::LoadStream("Boxes", RWS::OpenBytes(WriteBoxes()).get(), false);
    std::vector<Walker> walkers(kWalkers);
    std::vector<Triggers::UnitBox> boxes(kBoxes);
    for (int box = 0; box < kBoxes; ++box) boxes[box].SetMatrix(PlaceOfBox(box));

    int inside = 0;
    const double tests = BestNanoseconds(kRuns, [&] {
        // Starts again in each run, so that the count printed later is that of one run, not of
        // all. Printing it also keeps the compiler from dropping the tests.
        inside = 0;
        for (int tick = 0; tick < kTicks; ++tick) {
            for (int walker = 0; walker < kWalkers; ++walker) {
                const RwV3d place = PlaceOfWalker(walker, tick);
                for (const Triggers::UnitBox& box : boxes) inside += box.Contains(place);
            }
        }
    });
    const auto walk = [&] {
        RWS::MainLoop::sUpdateData frame;
        for (int tick = 0; tick < kTicks; ++tick) {
            // All walkers move before the message goes out, so a single pre-tick deals with all 40
            // at their new places.
            for (int walker = 0; walker < kWalkers; ++walker) walkers[walker].SetPosition(PlaceOfWalker(walker, tick));
            RWS::SendMsg(RWS::iMsgRunningPreTick, &frame);
        }
    };
    walk();  // the lists find their sizes
    // Counted after the first walk, so growing to full size doesn't show. The difference covers
    // every tick of the timed runs, and a single allocation in any of them would be seen.
    const auto allocations = MemAllocationCount();
    const double ticks = BestNanoseconds(kRuns, walk);
    const auto allocated = MemAllocationCount() - allocations;

    // Both times are for a run of 100 ticks. Dividing by kTicks and by 1000 gives microseconds a
    // tick, while the ratio needs neither.
    std::printf("8,000 tests %.0f us, of which %d inside; a pre-tick %.0f us: ratio %.1f (at most 10)\n",
                tests / kTicks / 1000, inside / kTicks, ticks / kTicks / 1000, ticks / tests);
    std::printf("allocations in the pre-ticks: %llu (none)\n", static_cast<unsigned long long>(allocated));
    delete zone;
}
