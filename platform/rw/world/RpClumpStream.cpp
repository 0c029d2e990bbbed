// A clump's chunk: its frames, parents first, then the geometries, and what hangs on the frames.
#include <algorithm>

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/ObjectIo.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"

namespace {

// Walks through frames go down by recursion.
constexpr RwInt32 kDeepestFrame = 200;

// Objects name frames and geometries by their place in the chunk.
struct Content {
    // For writing, the lists are gathered before ClumpIo runs; for reading, ClumpIo fills them as
    // it goes.
    RpClump* clump = nullptr;
    std::vector<RwFrame*> frames;
    std::vector<RpGeometry*> geometries;
};

// Gives -1 for a thing that isn't in the list, which stands for null in the chunk.
template <class T>
RwInt32 PlaceOf(const std::vector<T*>& things, const T* thing) {
    const auto found = std::find(things.begin(), things.end(), thing);
    return found != things.end() ? static_cast<RwInt32>(found - things.begin()) : -1;
}

// Doesn't check the upper end; Reference has done so before it calls this.
template <class T>
T* AtPlace(const std::vector<T*>& things, RwInt32 place) {
    return place >= 0 ? things[place] : nullptr;
}

// Writes the place of a thing, or reads it: null or one of the things that are there.
template <class T>
void Reference(ChunkIo& io, const std::vector<T*>& things, T*& thing) {
    // With three geometries, places -1 to 2 pass and 3 spoils the chunk. A frame outside the
    // clump's tree is written as -1 and comes back as null.
    RwInt32 place = PlaceOf(things, thing);
    io.Value(place);
    io.Require(place >= -1 && place < static_cast<RwInt32>(things.size()));
    if (io.IsReading()) {
        thing = io.IsGood() ? AtPlace(things, place) : nullptr;
    }
}

void CollectFrames(RwFrame* frame, std::vector<RwFrame*>& frames) {
    // The parent goes in before its children, the order that FrameIo insists on when it checks
    // parents.
    frames.push_back(frame);
    for (RwFrame* child = RwFrameGetFirstChild(frame); child; child = RwFrameGetNextSibling(child)) {
        CollectFrames(child, frames);
    }
}

// Counts the steps up to the root, which itself has depth 0.
RwInt32 DepthOf(const RwFrame* frame) {
    RwInt32 depth = 0;
    while ((frame = RwFrameGetParent(frame))) {
        ++depth;
    }
    return depth;
}

void MatrixIo(ChunkIo& io, RwMatrix& matrix) {
    for (RwV3d* row : {&matrix.right, &matrix.up, &matrix.at, &matrix.pos}) {
        io.Value(*row);
    }
    // The chunk holds just the four rows, so what kind of matrix they make is worked out anew.
    if (io.IsReading()) {
        RwMatrixOptimize(&matrix);
    }
}

void FrameIo(ChunkIo& io, Content& content, size_t place) {
    // A reference to the slot, so that a new frame is in the list at once and can be found when
    // reading fails later.
    RwFrame*& frame = content.frames[place];
    if (io.IsReading()) {
        frame = RwFrameCreate();
        io.Require(frame != nullptr);
        if (!frame) {
            return;
        }
    }
    MatrixIo(io, *RwFrameGetMatrix(frame));
    // Only earlier frames can be parents, so there are no circles; only the first has none, so there is one tree.
    RwInt32 parent = place ? PlaceOf(content.frames, RwFrameGetParent(frame)) : -1;
    io.Value(parent);
    // Frame 3 may name 0, 1 or 2 as its parent; frame 0 must have -1.
    io.Require(place ? parent >= 0 && parent < static_cast<RwInt32>(place) : parent == -1);
    if (io.IsReading() && io.IsGood() && place) {
        RwFrameAddChild(content.frames[parent], frame);
        // The depth can be counted only once the frame is attached. A frame at depth 200 passes,
        // one at 201 ends the reading and goes with the tree.
        io.Require(DepthOf(frame) <= kDeepestFrame);
    }
    if (io.IsGood()) {
        RwFrameExtensionIo(io, *frame);
    }
}

void AtomicIo(ChunkIo& io, Content& content, RpAtomic* atomic) {
    // When reading, the atomic passed in is an empty slot. The new one joins the clump right away,
    // so destroying the clump also clears it up after a later failure.
    if (io.IsReading()) {
        atomic = RpAtomicCreate();
        io.Require(atomic != nullptr);
        if (!atomic) {
            return;
        }
        RpClumpAddAtomic(content.clump, atomic);
    }
    // Read into copies, because frame and geometry have to go through their setters, which keep
    // the links on the other side.
    RwFrame* frame = atomic->frame;
    RpGeometry* geometry = atomic->geometry;
    RwUInt32 flags = atomic->flags;
    Reference(io, content.frames, frame);
    Reference(io, content.geometries, geometry);
    io.Value(flags);
    if (io.IsReading()) {
        RpAtomicSetFrame(atomic, frame);
        RpAtomicSetGeometry(atomic, geometry);
        RpAtomicSetFlags(atomic, flags);
    }
    if (io.IsGood()) {
        PluginRegistry<RpAtomic>::Instance().Extension(io, *atomic);
    }
}

void CameraIo(ChunkIo& io, Content& content, RwCamera* camera) {
    if (io.IsReading()) {
        camera = RwCameraCreate();
        RpClumpAddCamera(content.clump, camera);
    }
    RwFrame* frame = camera->frame;
    RwV2d viewWindow = camera->viewWindow;
    RwInt32 projection = camera->projection;
    Reference(io, content.frames, frame);
    io.Value(viewWindow);
    io.Value(camera->nearPlane);
    io.Value(camera->farPlane);
    io.Value(camera->fogPlane);
    io.Value(projection);
    // Written so that a view window that is not a number fails too, as it is not greater than 0.
    io.Require(viewWindow.x > 0 && viewWindow.y > 0 && (projection == rwPERSPECTIVE || projection == rwPARALLEL));
    if (io.IsReading() && io.IsGood()) {
        RwCameraSetFrame(camera, frame);
        RwCameraSetViewWindow(camera, &viewWindow);
        RwCameraSetProjection(camera, static_cast<RwCameraProjection>(projection));
    }
}

void ClumpIo(ChunkIo& io, Content& content) {
    // The order matters: atomics and cameras name frames and geometries by place, so those lists
    // must be complete first.
    io.Count(content.frames, 64);
    for (size_t i = 0; i < content.frames.size() && io.IsGood(); ++i) {
        FrameIo(io, content, i);
        // The root hangs on the clump as soon as it exists, so from then on the tree is destroyed
        // with the clump.
        if (io.IsReading() && i == 0) {
            RpClumpSetFrame(content.clump, content.frames[0]);
        }
    }
    io.Count(content.geometries, 12);
    // Needs no check for damage: RpGeometryIo then leaves null, which RpGeometryDestroy accepts.
    for (RpGeometry*& geometry : content.geometries) {
        RpGeometryIo(io, geometry);
    }
    // A copy of the list, because AtomicIo adds to the clump's own list while this loop runs over
    // the slots.
    std::vector<RpAtomic*> atomics = content.clump->atomics;
    io.Count(atomics, 24);
    for (size_t i = 0; i < atomics.size() && io.IsGood(); ++i) {
        AtomicIo(io, content, atomics[i]);
    }
    std::vector<RwCamera*> cameras = content.clump->cameras;
    io.Count(cameras, 28);
    for (size_t i = 0; i < cameras.size() && io.IsGood(); ++i) {
        CameraIo(io, content, cameras[i]);
    }
    if (io.IsGood()) {
        PluginRegistry<RpClump>::Instance().Extension(io, *content.clump);
    }
}

}  // namespace

RpClump* RpClumpStreamRead(RwStream* stream) {
    Content content;
    content.clump = RpClumpCreate();
    if (!content.clump) {
        return nullptr;
    }
    ChunkIo io(stream, ChunkIo::kRead);
    ClumpIo(io, content);
    // Gives up the reference from creation, after success and failure alike. A geometry that no
    // atomic took ends here.
    for (RpGeometry* geometry : content.geometries) {
        RpGeometryDestroy(geometry);  // the atomics hold theirs
    }
    if (!io.IsGood()) {
        // A frame whose parent was damaged hangs on nothing.
        for (RwFrame* frame : content.frames) {
            // The first frame is left to RpClumpDestroy. Slots that were never reached are null.
            if (frame && frame != content.frames[0] && !RwFrameGetParent(frame)) {
                RwFrameDestroy(frame);
            }
        }
        RpClumpDestroy(content.clump);
        return nullptr;
    }
    return content.clump;
}

bool RpClumpStreamWrite(const RpClump* clump, RwStream* stream) {
    Content content;
    content.clump = const_cast<RpClump*>(clump);
    if (clump->frame) {
        CollectFrames(clump->frame, content.frames);
    }
    for (const RpAtomic* atomic : clump->atomics) {
        // A shared geometry is written once: atomics with A, B, A give the list A, B and the
        // places 0, 1, 0, so they share again after reading.
        if (atomic->geometry && PlaceOf(content.geometries, atomic->geometry) < 0) {
            content.geometries.push_back(atomic->geometry);
        }
    }
    return WriteChunk(stream, kRpClumpChunk, [&](ChunkIo& io) { ClumpIo(io, content); });
}
