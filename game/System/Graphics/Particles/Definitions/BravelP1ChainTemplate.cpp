/*
 * Unfolds the graph of an entry's objects into trees of emitter and container pairs, one list for
 * each root emitter. Visit goes down depth first with the way back up kept on the call stack, and
 * MakePair joins an emitter to the container it fills, takes over the pairs found below and
 * collects the container's fields. The templates belong to their root emitter;
 * BravelP1CreateChainTemplate merely looks them up.
 */
#include "game/System/Graphics/Particles/Definitions/BravelP1ChainTemplate.h"

#include "game/System/Core/Debug.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1Entry.h"

namespace {

using TemplateList = OwnedPtr<BravelP1ChainTemplate>;

constexpr int kMostVisits = 2000;  // a few shared objects unfold into millions of ways

// A step of the way from a root emitter down to an object.
struct BravelP1Ints {
    RwInt32 index;
    const BravelP1Ints* next;  // the one above
};

// The later one goes first: for children a and b the list ends as b, a. An empty `front` leaves
// the list as it was.
void PutInFront(TemplateList& list, TemplateList front) {
    TemplateList* end = &front;
    while (*end) end = &(*end)->sibling;
    *end = std::move(list);
    list = std::move(front);
}

struct GraphWalk {
    const BravelP1Entry& entry;
    const std::vector<std::vector<RwInt32>>& children;
    int visits = 0;

    // A container may be filled again from its own particles, but each emitter does that once.
    bool IsLoop(RwInt32 index, const BravelP1Ints* path) const {
        const bool onlyOnce = entry.GetObject(index)->Type == EMITTER_CONTAINER;
        for (; path; path = path->next) {
            if (path->index == index) return true;
            // With a container C and an emitter container P, the way C, P, C is allowed since P
            // lies between; a second P finds the first and ends it.
            if (!onlyOnce && entry.GetObject(path->index)->Type == EMITTER_CONTAINER) return false;
        }
        return false;
    }

    TemplateList MakePair(RwInt32 emitter, RwInt32 container, TemplateList below) const {
        TemplateList pair(new BravelP1ChainTemplate);
        pair->entry = &entry;
        pair->emitterIndex = emitter;
        pair->containerIndex = container;
        pair->child = std::move(below);
        for (BravelP1ChainTemplate* child = pair->child.get(); child; child = child->sibling.get()) {
            // Children are finished before their pair exists, so their parent can be set only
            // here.
            child->parent = pair.get();
        }
        for (const RwInt32 index : children[container]) {
            const ParticleXObject* object = entry.GetObject(index);
            if (object && object->IsField())
                pair->Fields.push_back({index, static_cast<const ParticleX_Field*>(object)});
        }
        return pair;
    }

    TemplateList Visit(RwInt32 index, const BravelP1Ints* path) {
        const ParticleXObject* object = entry.GetObject(index);
        if (++visits > kMostVisits || !object || IsLoop(index, path)) return nullptr;
        const BravelP1Ints step{index, path};
        TemplateList below;
        for (const RwInt32 child : children[index]) {
            PutInFront(below, Visit(child, &step));
            if (visits > kMostVisits) return nullptr;
        }
        const bool isFilled = object->Type == CONTAINER && path && entry.GetObject(path->index)->IsEmitter();
        // An object that isn't a filled container hands the pairs below it up, where they join the
        // next pair above.
        return isFilled ? MakePair(path->index, index, std::move(below)) : std::move(below);
    }
};

}  // namespace

bool BravelP1EntryBuildChainTemplates(BravelP1Entry* entry, const std::vector<std::vector<RwInt32>>& children) {
    // One walk for the whole entry, so the visits of its root emitters are added up against the
    // limit.
    GraphWalk walk{*entry, children};
    for (RwInt32 index = 0; index < entry->NumObjects; ++index) {
        ParticleXObject* object = entry->GetObject(index);
        if (object->IsRootEmitter())
            static_cast<ParticleX_Emitter*>(object)->ChainTemplate = walk.Visit(index, nullptr);
    }
    return walk.visits <= kMostVisits;
}

const BravelP1ChainTemplate* BravelP1CreateChainTemplate(RwInt32 index, const BravelP1Entry* entry) {
    const ParticleXObject* object = entry->GetObject(index);
    RWS_ASSERT(object, "BravelP1CreateChainTemplate: Index out of range");
    if (!object || !object->IsRootEmitter()) return nullptr;
    return static_cast<const ParticleX_Emitter*>(object)->ChainTemplate.get();
}
