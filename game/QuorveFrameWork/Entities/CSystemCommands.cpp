/*
 * Answers questions about the resources attached in a packet's system section and applies its
 * matrix to a frame. Searches by type share one walk, FindResourceOfType, which passes each
 * command through GetAttachedResource and counts down the matches. Counting and picking the nth
 * resource differ only in the number they start from.
 */
#include "game/QuorveFrameWork/Entities/CSystemCommands.h"

#include <algorithm>
#include <climits>

#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/System/Core/Debug.h"
#include "game/misc/TextUtils.h"
#include "platform/rw/core/RwFrame.h"

namespace RWS {

// The local static makes this usable by other static initialisers before main.
ClassId CSystemCommands::GetClassId() {
    static const ClassId id = SHUtils::CacheString("CSystemCommands");
    return id;
}

static const RWSGUID* GetAttachedId(const CAttributeCommand& command) {
    return command.GetCommandId() == CSystemCommands::AttachResource ? command.GetAs_RWSGUID() : nullptr;
}

// Null for other commands, for ids the resource manager doesn't find, and for the listed types
// when they come from a spawner's section. A spawner's resources of other types are handed on to
// the entity.
const CResource* GetAttachedResource(const CAttributeCommandIterator& systemCommand) {
    static constexpr const char* kNotHandedOn[] = {"rwID_CLUMP",           "rwID_RWS", "BDYN", "rwID_HANIMANIMATION",
                                                   "rwID_DMORPHANIMATION", "UVA",      "CMA",  "PXA"};
    const RWSGUID* id = GetAttachedId(*systemCommand);
    const CResource* resource = id ? CResourceManager::FindById(*id) : nullptr;
    if (!resource || !systemCommand.IsSpawners()) return resource;
    const auto isOfType = [resource](const char* type) { return UTILS::StringsEqualCI(resource->GetType(), type); };
    return std::ranges::any_of(kNotHandedOn, isOfType) ? nullptr : resource;
}

const RWSGUID* CSystemCommands::FindFirstResource(const CAttributePacket& packet) {
    for (CAttributeCommandIterator command(packet, GetClassId()); !command.IsFinished(); ++command) {
        // Takes the first id as it stands, without asking whether it is loaded or which section it
        // came from.
        if (const RWSGUID* id = GetAttachedId(*command)) return id;
    }
    return nullptr;
}

// Counts down n with each attached resource of the type and stops when it is 0.
static const CResource* FindResourceOfType(const CAttributePacket& packet, const char* type, int& n) {
    for (CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished(); ++command) {
        const CResource* resource = GetAttachedResource(command);
        // n falls only on a match, since the type is compared first. With n = 1 the first match
        // makes it 0 and is passed over, the second finds 0 and is returned.
        if (resource && UTILS::StringsEqualCI(resource->GetType(), type) && n-- == 0) return resource;
    }
    return nullptr;
}

int CSystemCommands::GetResourceCountOfType(const CAttributePacket& packet, const char* type) {
    // Starting this high, the countdown doesn't reach 0 and the walk runs to the end. Three
    // matches leave INT_MAX - 3, which gives 3.
    int left = INT_MAX;
    FindResourceOfType(packet, type, left);
    return INT_MAX - left;
}

void* CSystemCommands::FindNthResourceOfType(const CAttributePacket& packet, const char* type, int n,
                                             const char** name) {
    const CResource* resource = FindResourceOfType(packet, type, n);
    // The caller's name is left untouched when nothing is found.
    if (!resource) return nullptr;
    if (name) *name = resource->GetName();
    return resource->GetData();
}

void* CSystemCommands::FindFirstResourceOfType(const CAttributePacket& packet, const char* type, const char** name) {
    return FindNthResourceOfType(packet, type, 0, name);
}

void CSystemCommands::UpdateFrame(RwFrame* frame, const CAttributeCommand& command) {
    const bool moves = frame && command.GetCommandId() == LoadMatrix;
    RWS_ASSERT(moves, "Failed PRE-condition: a frame and its matrix");
    const RwMatrix* matrix = moves ? command.GetAs_RwMatrix() : nullptr;
    if (!matrix) return;
    *RwFrameGetMatrix(frame) = *matrix;
    // The copy also brought the flags stored in the packet's matrix. This derives them anew from
    // the elements, so RenderWare doesn't rely on stale ones.
    RwMatrixOptimize(RwFrameGetMatrix(frame));
    RwFrameUpdateObjects(frame);
}

}  // namespace RWS
