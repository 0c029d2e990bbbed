/*
 * Builds, copies, draws and takes apart clumps. Atomics, lights and cameras each have a list in
 * the clump and a pointer back to it, and the add and remove functions change both together and
 * pass the change on to the clump's world. A copy is made frames first, then the objects, each on
 * the frame that matches its own, then the plug-in data. RpClumpDestroy also clears up a copy that
 * failed halfway, so whatever is made must hang on the clone before the next step can fail.
 */
#include "platform/rw/world/RpClump.h"

#include <algorithm>

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

RW_DEFINE_PLUGIN_FUNCTIONS(RpClump)

static PluginRegistry<RpClump>& ClumpPlugins() { return PluginRegistry<RpClump>::Instance(); }

RpClump* RpClumpCreate() { return ClumpPlugins().Create(); }

// Looks at the objects on this one frame, not at those on its children. The clump itself is still
// attached when this is asked, so it has to be left out of the search.
static bool IsSharedRoot(RwFrame* frame, const RpClump* clump) {
    struct Search {
        const RpClump* clump;
        bool found;
    } search{clump, false};
    RwFrameForAllObjects(
        frame,
        [](RwObjectHasFrame* object, void* data) -> RwObjectHasFrame* {
            Search& search = *static_cast<Search*>(data);
            search.found |= object->type == rpCLUMP && object != search.clump;
            return search.found ? nullptr : object;
        },
        &search);
    return search.found;
}

void RpClumpDestroy(RpClump* clump) {
    if (!clump) {
        return;
    }
    if (clump->world) {
        RpWorldRemoveClump(clump->world, clump);
    }
    // Each destroyed object takes itself off the list, which is what ends these loops. They take
    // the last one afresh each time because an iterator would not survive the removal.
    while (!clump->atomics.empty()) {
        RpAtomicDestroy(clump->atomics.back());
    }
    while (!clump->lights.empty()) {
        RpLightDestroy(clump->lights.back());
    }
    while (!clump->cameras.empty()) {
        RwCameraDestroy(clump->cameras.back());
    }
    // The frame has to be noted before the clump lets go of it and is destroyed. The frames go
    // last, when nothing of this clump hangs on them any more; a clump without a frame counts as
    // having nothing left to destroy.
    RwFrame* frame = clump->frame;
    const bool frameRemains = !frame || IsSharedRoot(frame, clump);
    RwObjectSetFrame(clump, nullptr);
    ClumpPlugins().Destroy(clump);
    if (!frameRemains) {
        RwFrameDestroyHierarchy(frame);
    }
}

RwFrame* RpClumpGetFrame(const RpClump* clump) { return clump->frame; }
void RpClumpSetFrame(RpClump* clump, RwFrame* frame) { RwObjectSetFrame(clump, frame); }
RpWorld* RpClumpGetWorld(const RpClump* clump) { return clump->world; }

// The frame that has the same place in a copy of the tree; null for a frame outside.
static RwFrame* FindCopy(RwFrame* root, RwFrame* copy, const RwFrame* frame) {
    if (root == frame) {
        return copy;
    }
    // Both trees are walked in step, so the third child here is matched with the third child
    // there. This relies on the copy having its children in the same order.
    RwFrame* childCopy = RwFrameGetFirstChild(copy);
    for (RwFrame* child = RwFrameGetFirstChild(root); child; child = RwFrameGetNextSibling(child)) {
        if (RwFrame* found = FindCopy(child, childCopy, frame)) {
            return found;
        }
        childCopy = RwFrameGetNextSibling(childCopy);
    }
    return nullptr;
}

// Clones all objects of one kind into the clone of their clump; false when one fails.
template <class Object>
static bool CloneAll(const std::vector<Object*>& objects, Object* (*clone)(const Object*), const RpClump& from,
                     RpClump& to, void (*add)(RpClump*, Object*)) {
    for (const Object* object : objects) {
        Object* copy = clone(object);
        // The copies made so far are already in the new clump, so the caller gets rid of them by
        // destroying it.
        if (!copy) {
            return false;
        }
        if (object->frame && from.frame) {
            RwObjectSetFrame(copy, FindCopy(from.frame, to.frame, object->frame));
        }
        add(&to, copy);
    }
    return true;
}

RpClump* RpClumpClone(const RpClump* clump) {
    RpClump* clone = RpClumpCreate();
    if (!clone) {
        return nullptr;
    }
    clone->flags = clump->flags;
    RwFrame* frame = clump->frame ? RwFrameCloneHierarchy(clump->frame) : nullptr;
    // Attached before anything else can fail, so that RpClumpDestroy finds the copied frames.
    RwObjectSetFrame(clone, frame);
    // A clump without a frame is no failure, only a tree that could not be copied is. Plug-ins
    // copy last and find the clone filled.
    if ((clump->frame && !frame) || !CloneAll(clump->atomics, RpAtomicClone, *clump, *clone, RpClumpAddAtomic) ||
        !CloneAll(clump->lights, RpLightClone, *clump, *clone, RpClumpAddLight) ||
        !CloneAll(clump->cameras, RwCameraClone, *clump, *clone, RpClumpAddCamera) ||
        !ClumpPlugins().Copy(clone, clump)) {
        RpClumpDestroy(clone);
        return nullptr;
    }
    return clone;
}

// A clump's objects are in the world that the clump is in.
void RpClumpAddAtomic(RpClump* clump, RpAtomic* atomic) {
    // An atomic is in one clump at most. Adding it again to its own clump moves it to the end: a,
    // b, c becomes b, c, a.
    if (atomic->clump) {
        RpClumpRemoveAtomic(atomic->clump, atomic);
    }
    clump->atomics.push_back(atomic);
    atomic->clump = clump;
    if (clump->world) {
        RpWorldAddAtomic(clump->world, atomic);
    }
}

void RpClumpRemoveAtomic(RpClump* clump, RpAtomic* atomic) {
    // Nothing happens for an atomic of another clump, so its own clump's list and world stay as
    // they are.
    if (atomic->clump == clump) {
        std::erase(clump->atomics, atomic);
        atomic->clump = nullptr;
        if (clump->world) {
            RpWorldRemoveAtomic(clump->world, atomic);
        }
    }
}

RwInt32 RpClumpGetNumAtomics(const RpClump* clump) { return static_cast<RwInt32>(clump->atomics.size()); }

void RpClumpAddLight(RpClump* clump, RpLight* light) {
    // Moves the light out of its former clump, and so out of that clump's world, before it enters
    // this one.
    if (light->clump) {
        RpClumpRemoveLight(light->clump, light);
    }
    clump->lights.push_back(light);
    light->clump = clump;
    if (clump->world) {
        RpWorldAddLight(clump->world, light);
    }
}

void RpClumpRemoveLight(RpClump* clump, RpLight* light) {
    if (light->clump == clump) {
        std::erase(clump->lights, light);
        light->clump = nullptr;
        if (clump->world) {
            RpWorldRemoveLight(clump->world, light);
        }
    }
}

void RpClumpAddCamera(RpClump* clump, RwCamera* camera) {
    // As with atomics and lights, the old clump has to let go first, or the camera would be in two
    // lists.
    if (camera->clump) {
        RpClumpRemoveCamera(camera->clump, camera);
    }
    clump->cameras.push_back(camera);
    camera->clump = clump;
    if (clump->world) {
        RpWorldAddCamera(clump->world, camera);
    }
}

void RpClumpRemoveCamera(RpClump* clump, RwCamera* camera) {
    if (camera->clump == clump) {
        std::erase(clump->cameras, camera);
        camera->clump = nullptr;
        if (clump->world) {
            RpWorldRemoveCamera(clump->world, camera);
        }
    }
}

RpClump* RpClumpForAllAtomics(RpClump* clump, RpAtomicCallBack callback, void* data) {
    for (size_t i = 0; i < clump->atomics.size();) {
        RpAtomic* atomic = clump->atomics[i];
        if (!callback(atomic, data)) {
            break;
        }
        // The index moves on only if the atomic is still in its place. When a is destroyed in a,
        // b, c, b slides to place 0 and is visited next. Only the pointer is compared, as the
        // atomic may be gone by now.
        const bool remains = i < clump->atomics.size() && clump->atomics[i] == atomic;
        i += remains ? 1 : 0;
    }
    return clump;
}

RpClump* RpClumpRender(RpClump* clump) {
    // Unlike RpClumpForAllAtomics, this walks the list itself, so a render callback must not add
    // atomics to this clump or take them out.
    for (RpAtomic* atomic : clump->atomics) {
        if (atomic->flags & rpATOMICRENDER) {
            RpAtomicRender(atomic);
        }
    }
    return clump;
}
