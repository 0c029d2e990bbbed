// What frames keep of skeletons: the id of their node, and the hierarchy that hangs on them.
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/ChunkIo.h"
#include "platform/rw/core/RwFrame.h"

namespace {

constexpr RwUInt32 kNodeIDChunk = 0xF11;
constexpr RwUInt32 kHierarchyChunk = 0xF12;

// Negative until attached; the accessors then act as if no frame had an id or a hierarchy.
RwInt32 s_idOffset = -1, s_hierarchyOffset = -1;

struct NodeID {
    RwInt32 id = -1;
};

// The frame owns its hierarchy; a copy of the frame gets one of its own.
struct Hanging {
    RpHAnimHierarchy* hierarchy = nullptr;
};

// Takes a const frame and returns a record that can be changed, so that getter and setter share
// one lookup; null before the plug-in is attached.
Hanging* HangingOn(const RwFrame* frame) {
    return s_hierarchyOffset >= 0 ? const_cast<Hanging*>(RwPluginRecord<Hanging>(frame, s_hierarchyOffset)) : nullptr;
}

// What a hierarchy is made from.
struct Nodes {
    std::vector<RwInt32> ids, flags;

    explicit Nodes(const RpHAnimHierarchy* hierarchy) {
        // Null gives empty lists, which is how reading begins.
        for (RwInt32 i = 0; hierarchy && i < hierarchy->numNodes; ++i) {
            ids.push_back(hierarchy->nodeInfo[i].nodeID);
            flags.push_back(hierarchy->nodeInfo[i].flags);
        }
    }
};

void DescribeHierarchy(ChunkIo& io, RpHAnimHierarchy*& hierarchy) {
    Nodes nodes(hierarchy);
    RwInt32 flags = hierarchy ? hierarchy->flags : 0;
    io.Value(flags);
    io.Array(nodes.ids);
    io.Array(nodes.flags);
    // Creation goes through both lists with a single count, so unequal lengths would read past the
    // shorter one.
    io.Require(nodes.ids.size() == nodes.flags.size());
    // When writing, the hierarchy that was passed in must stay. When reading, a new one is built
    // with the default frame size, as the size isn't stored.
    if (io.IsReading() && io.IsGood()) {
        hierarchy =
            RpHAnimHierarchyCreate(static_cast<RwInt32>(nodes.ids.size()), nodes.flags.data(), nodes.ids.data(), flags);
        io.Require(hierarchy != nullptr);
    }
}

bool ReadHierarchy(RwStream* stream, RwInt32, RwFrame* frame, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kRead);
    RpHAnimHierarchy* hierarchy = nullptr;
    DescribeHierarchy(io, hierarchy);
    // Setting another hierarchy only unhooks the old one, so it has to be destroyed first. If
    // reading fails, the frame is left with none. The nodes of a new one have no frames until
    // RpHAnimHierarchyAttach.
    RpHAnimHierarchyDestroy(RpHAnimFrameGetHierarchy(frame));
    RpHAnimFrameSetHierarchy(frame, hierarchy);
    return io.IsGood();
}

bool WriteHierarchy(RwStream* stream, RwInt32, const RwFrame* frame, RwInt32, RwInt32) {
    ChunkIo io(stream, ChunkIo::kWrite);
    RpHAnimHierarchy* hierarchy = RpHAnimFrameGetHierarchy(frame);
    DescribeHierarchy(io, hierarchy);
    return io.IsGood();
}

bool CopyHierarchy(RwFrame* to, const RwFrame* from, RwInt32, RwInt32) {
    const RpHAnimHierarchy* hierarchy = RpHAnimFrameGetHierarchy(from);
    if (!hierarchy) {
        return true;
    }
    // Built anew from ids and flags, because a plain copy would keep pointers into the arrays of
    // the source.
    const Nodes nodes(hierarchy);
    RpHAnimHierarchy* copy =
        RpHAnimHierarchyCreate(hierarchy->numNodes, nodes.flags.data(), nodes.ids.data(), hierarchy->flags,
                               hierarchy->ownInterpolator->maxInterpKeyFrameSize);
    RpHAnimFrameSetHierarchy(to, copy);
    // Must follow the line above it, since the nodes search for their frames from `parentFrame`.
    RpHAnimHierarchyAttach(copy);
    return true;
}

bool AttachNodeIDs() {
    s_idOffset = RwRegisterRecord<NodeID, RwFrame>(RwFrameRegisterPlugin, kNodeIDChunk);
    // A frame without an id reports size 0, so that -1 stands for a missing id in the stream as
    // well.
    RwFrameRegisterPluginStream(
        kNodeIDChunk,
        [](RwStream* stream, RwInt32, RwFrame* frame, RwInt32 offset, RwInt32) {
            return RwStreamReadInt32(stream, &RwPluginRecord<NodeID>(frame, offset)->id, sizeof(RwInt32));
        },
        [](RwStream* stream, RwInt32, const RwFrame* frame, RwInt32 offset, RwInt32) {
            return RwStreamWriteInt32(stream, &RwPluginRecord<NodeID>(frame, offset)->id, sizeof(RwInt32));
        },
        [](const RwFrame* frame, RwInt32, RwInt32 size) { return RpHAnimFrameGetID(frame) == -1 ? 0 : size; });
    return s_idOffset >= 0;
}

bool AttachHierarchies() {
    // Registered with its own callbacks because the record owns what it points to: the frame's end
    // destroys the hierarchy, and a clone gets a new one.
    s_hierarchyOffset = RwFrameRegisterPlugin(
        sizeof(Hanging), kHierarchyChunk,
        [](RwFrame* frame, RwInt32 offset, RwInt32) {
            // The record's memory is raw until this, and the other callbacks read the pointer.
            new (RwPluginRecord<Hanging>(frame, offset)) Hanging;
            return true;
        },
        [](RwFrame* frame, RwInt32, RwInt32) { RpHAnimHierarchyDestroy(RpHAnimFrameGetHierarchy(frame)); },
        CopyHierarchy);
    RwFrameRegisterPluginStream(
        kHierarchyChunk, ReadHierarchy, WriteHierarchy,
        [](const RwFrame* frame, RwInt32, RwInt32 size) { return RpHAnimFrameGetHierarchy(frame) ? size : 0; });
    return s_hierarchyOffset >= 0;
}

}  // namespace

bool RpHAnimPluginAttach() {
    // A part that is already registered is skipped, so this can be called again; hierarchies are
    // tried only once ids work.
    return (s_idOffset >= 0 || AttachNodeIDs()) && (s_hierarchyOffset >= 0 || AttachHierarchies());
}

RpHAnimHierarchy* RpHAnimFrameGetHierarchy(const RwFrame* frame) {
    const Hanging* hanging = HangingOn(frame);
    return hanging ? hanging->hierarchy : nullptr;
}

void RpHAnimFrameSetHierarchy(RwFrame* frame, RpHAnimHierarchy* hierarchy) {
    Hanging* hanging = HangingOn(frame);
    if (!hanging) {
        return;
    }
    // A hierarchy hangs on one frame at most. The call with null clears the link on both sides, so
    // setting it again on the same frame works too.
    if (hierarchy && hierarchy->parentFrame) {
        RpHAnimFrameSetHierarchy(hierarchy->parentFrame, nullptr);
    }
    if (hanging->hierarchy) {
        // The old hierarchy must forget the frame, or destroying it later would unhook its
        // successor.
        hanging->hierarchy->parentFrame = nullptr;
    }
    hanging->hierarchy = hierarchy;
    if (hierarchy) {
        hierarchy->parentFrame = frame;
    }
}

RwInt32 RpHAnimFrameGetID(const RwFrame* frame) {
    return s_idOffset >= 0 ? RwPluginRecord<NodeID>(frame, s_idOffset)->id : -1;
}

void RpHAnimFrameSetID(RwFrame* frame, RwInt32 id) {
    if (s_idOffset >= 0) {
        // Nodes that have already found their frames don't notice; RpHAnimHierarchyAttach has to
        // run again.
        RwPluginRecord<NodeID>(frame, s_idOffset)->id = id;
    }
}
