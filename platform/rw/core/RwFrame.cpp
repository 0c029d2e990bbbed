/*
 * Keeps frames as a tree and computes their world matrices on demand. Changes to a matrix or to
 * the tree go through RwFrameUpdateObjects, which marks the frame and what hangs below as stale;
 * RwFrameGetLTM later recomputes the stale part of the path up to the root. Objects hang on a
 * frame in a list of their own, which RwObjectSetFrame alone relinks.
 */
#include "platform/rw/core/RwFrame.h"

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/world/ObjectIo.h"

// Whatever lies below a stale frame is stale too, and all objects there are marked as moved. So a change need not go
// further down than the first stale frame.
struct RwFrame {
    // The ltm is valid only while stale is false.
    RwMatrix modelling, ltm;
    RwFrame* parent = nullptr;
    // The first child; the others follow through their next.
    RwFrame* child = nullptr;
    RwFrame* next = nullptr;
    RwObjectHasFrame* objects = nullptr;
    // A new frame has no world matrix yet, so the first request must compute it.
    bool stale = true;
};
RW_DEFINE_PLUGIN_FUNCTIONS(RwFrame)

static PluginRegistry<RwFrame>& Registry() { return PluginRegistry<RwFrame>::Instance(); }

RwFrame* RwFrameCreate() {
    RwFrame* frame = Registry().Create();
    if (frame) {
        RwMatrixSetIdentity(&frame->modelling);
    }
    return frame;
}

void RwFrameDestroy(RwFrame* frame) {
    if (!frame) {
        return;
    }
    RwFrameRemoveChild(frame);
    // Each call unlinks the first child and marks it stale, since its world matrix no longer
    // depends on this frame. The object loop below empties its list in the same way.
    while (frame->child) {
        RwFrameRemoveChild(frame->child);
    }
    while (frame->objects) {
        RwObjectSetFrame(frame->objects, nullptr);
    }
    Registry().Destroy(frame);
}

void RwFrameDestroyHierarchy(RwFrame* frame) {
    if (!frame) {
        return;
    }
    // The destroyed child detaches itself, so frame->child moves on to its sibling.
    while (frame->child) {
        RwFrameDestroyHierarchy(frame->child);
    }
    RwFrameDestroy(frame);
}

// Copies matrices, children in their order and plug-in records, but not the objects. The clone has
// no parent, and a failure anywhere below destroys what was built so far.
RwFrame* RwFrameCloneHierarchy(const RwFrame* root) {
    RwFrame* clone = RwFrameCreate();
    if (!clone) {
        return nullptr;
    }
    clone->modelling = root->modelling;
    for (const RwFrame* child = root->child; child; child = child->next) {
        RwFrame* childClone = RwFrameCloneHierarchy(child);
        if (!childClone) {
            RwFrameDestroyHierarchy(clone);
            return nullptr;
        }
        RwFrameAddChild(clone, childClone);
    }
    // The children are there: a plug-in may look for what hangs below.
    if (!Registry().Copy(clone, root)) {
        RwFrameDestroyHierarchy(clone);
        return nullptr;
    }
    return clone;
}

RwMatrix* RwFrameGetMatrix(RwFrame* frame) { return &frame->modelling; }

// Climbs to the nearest ancestor that is up to date, then multiplies on the way back. With plain
// translations, a frame at 2 below a parent at 10 comes out at 12. Clearing the mark after the
// parent's is cleared keeps the rule that everything below a stale frame is stale.
RwMatrix* RwFrameGetLTM(RwFrame* frame) {
    if (frame->stale) {
        if (frame->parent) {
            RwMatrixMultiply(&frame->ltm, &frame->modelling, RwFrameGetLTM(frame->parent));
        } else {
            frame->ltm = frame->modelling;
        }
        frame->stale = false;
    }
    return &frame->ltm;
}

void RwFrameUpdateObjects(RwFrame* frame) {
    // Whoever clears an object's moved mark must have asked for the LTM too: while the frame stays
    // stale, further changes end here and don't set the mark again.
    if (frame->stale) {
        return;
    }
    frame->stale = true;
    for (RwObjectHasFrame* object = frame->objects; object; object = object->next) {
        object->moved = true;
    }
    for (RwFrame* child = frame->child; child; child = child->next) {
        RwFrameUpdateObjects(child);
    }
}

void RwFrameSyncHierarchy(RwFrame* frame) {
    // Going from the top down, each child finds its parent's matrix ready and needs one
    // multiplication.
    RwFrameGetLTM(frame);
    for (RwFrame* child = frame->child; child; child = child->next) {
        RwFrameSyncHierarchy(child);
    }
}

void RwFrameSetIdentity(RwFrame* frame) {
    RwMatrixSetIdentity(&frame->modelling);
    RwFrameUpdateObjects(frame);
}

void RwFrameTranslate(RwFrame* frame, const RwV3d* translation, RwOpCombineType combine) {
    RwMatrixTranslate(&frame->modelling, translation, combine);
    RwFrameUpdateObjects(frame);
}

void RwFrameScale(RwFrame* frame, const RwV3d* scale, RwOpCombineType combine) {
    RwMatrixScale(&frame->modelling, scale, combine);
    RwFrameUpdateObjects(frame);
}

void RwFrameRotate(RwFrame* frame, const RwV3d* axis, RwReal degrees, RwOpCombineType combine) {
    RwMatrixRotate(&frame->modelling, axis, degrees, combine);
    RwFrameUpdateObjects(frame);
}

void RwFrameTransform(RwFrame* frame, const RwMatrix* transform, RwOpCombineType combine) {
    RwMatrixTransform(&frame->modelling, transform, combine);
    RwFrameUpdateObjects(frame);
}

void RwFrameAddChild(RwFrame* parent, RwFrame* child) {
    // Refuses to hang a frame below itself or one of its own descendants; such a ring would make
    // every walk to the root endless.
    for (const RwFrame* above = parent; above; above = above->parent) {
        if (above == child) {
            return;
        }
    }
    RwFrameRemoveChild(child);
    // Appends at the end, so siblings keep the order in which they were added. Adding a child
    // again to its own parent moves it to the end.
    RwFrame** last = &parent->child;
    while (*last) {
        last = &(*last)->next;
    }
    *last = child;
    child->parent = parent;
    RwFrameUpdateObjects(child);
}

void RwFrameRemoveChild(RwFrame* child) {
    if (!child->parent) {
        return;
    }
    // Walks over the links instead of the frames, so the first child needs no special case. A
    // frame with a parent is in that parent's list, so the search ends.
    RwFrame** link = &child->parent->child;
    while (*link != child) {
        link = &(*link)->next;
    }
    *link = child->next;
    child->parent = child->next = nullptr;
    RwFrameUpdateObjects(child);
}

RwFrame* RwFrameGetParent(const RwFrame* frame) { return frame->parent; }

RwFrame* RwFrameGetRoot(const RwFrame* frame) {
    while (frame->parent) {
        frame = frame->parent;
    }
    return const_cast<RwFrame*>(frame);
}

RwFrame* RwFrameGetFirstChild(const RwFrame* frame) { return frame->child; }
RwFrame* RwFrameGetNextSibling(const RwFrame* frame) { return frame->next; }

// Counts the root too: a root with two children, one of which has a child, gives 4.
RwInt32 RwFrameCount(const RwFrame* root) {
    RwInt32 count = 1;
    for (const RwFrame* child = root->child; child; child = child->next) {
        count += RwFrameCount(child);
    }
    return count;
}

RwFrame* RwFrameForAllChildren(RwFrame* frame, RwFrame* (*callback)(RwFrame*, void*), void* data) {
    for (RwFrame *child = frame->child, *next; child; child = next) {
        // It must leave the following sibling in place, though, because the walk goes on from
        // there.
        next = child->next;  // the callback may take the child away
        if (!callback(child, data)) {
            break;
        }
    }
    return frame;
}

// Unlinks the object from its old frame and puts it at the front of the new one's list, so the
// latest object comes first. It counts as moved even when it is only taken off.
void RwObjectSetFrame(RwObjectHasFrame* object, RwFrame* frame) {
    if (object->frame) {
        RwObjectHasFrame** link = &object->frame->objects;
        while (*link != object) {
            link = &(*link)->next;
        }
        *link = object->next;
    }
    object->frame = frame;
    object->next = frame ? frame->objects : nullptr;
    object->moved = true;
    if (frame) {
        frame->objects = object;
    }
}

void RwFrameForAllObjects(RwFrame* frame, RwObjectHasFrame* (*callback)(RwObjectHasFrame*, void*), void* data) {
    for (RwObjectHasFrame *object = frame->objects, *next; object; object = next) {
        next = object->next;  // the callback may take the object away
        if (!callback(object, data)) {
            return;
        }
    }
}

void RwFrameExtensionIo(ChunkIo& io, RwFrame& frame) { Registry().Extension(io, frame); }
