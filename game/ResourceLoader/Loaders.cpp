/*
 * Ties the names of resource types to the functions that load them. For types that are one engine
 * object, StreamLoader is instantiated with a chunk type, a read function and a destroy function;
 * where reading or freeing takes an extra step, a small wrapper here adds it. RegisterLoaders
 * hands the table to the resource manager, which has to happen before resources of these types are
 * loaded.
 */
#include "game/ResourceLoader/Loaders.h"

#include "game/AI/Manager.h"
#include "game/Objects/Animation/CAnimationManager.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/ResourceLoader/CAudioStreamLoader.h"
#include "game/ResourceLoader/CCombatCollisionStreamLoader.h"
#include "game/ResourceLoader/CKeskStreamLoader.h"
#include "game/ResourceLoader/CPolyAreaStreamLoader.h"
#include "game/ResourceLoader/CRWSStreamLoader.h"
#include "game/ResourceLoader/SharedTextures.h"
#include "game/ResourceLoader/StreamLoader.h"
#include "game/System/Graphics/KeyFrames/ProcAnim.h"
#include "game/System/Graphics/Particles/BravelP1.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/Particles/BravelP1Format.h"
#include "libs/VuxAI/NavMesh/AIWorldImage.h"
#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/anim/RpUVAnim.h"
#include "platform/rw/anim/RtAnim.h"
#include "platform/rw/math/RpSpline.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"

namespace ResourceLoader {

// A failed read gives null, which is passed on so that StreamLoader makes no resource of it.
static RtAnimAnimation* ReadAnimation(RwStream* stream) {
    RtAnimAnimation* animation = RtAnimAnimationStreamRead(stream);
    if (animation) ProcAnim_ExtractCuts(animation);
    return animation;
}

// The animation leaves the manager before it is destroyed; the other way round, the manager would
// be handed a pointer to freed memory.
static void DestroyAnimation(RtAnimAnimation* animation) {
    gAnimManager.RemoveAnimation(animation);
    RtAnimAnimationDestroy(animation);
}

// The mesh is processed as part of loading, so by the time a resource holds it the AI manager has
// already seen it.
static AIHeader* ReadNavigation(RwStream* stream) {
    AIHeader* world = AI::AIWorldStreamRead(stream);
    if (world) AI::Manager::ProcessNavMesh(world);
    return world;
}

using CTexDictionaryStreamLoader = StreamLoader<kRwTexDictionaryChunk, ReadTexDictionary, DestroyTexDictionary>;
using CClumpStreamLoader = StreamLoader<kRpClumpChunk, RpClumpStreamRead, RpClumpDestroy>;
using CHAnimAnimationStreamLoader = StreamLoader<kRtAnimChunk, ReadAnimation, DestroyAnimation>;
using CDMorphAnimationStreamLoader =
    StreamLoader<kRpDMorphAnimationChunk, RpDMorphAnimationStreamRead, RpDMorphAnimationDestroy>;
using CWorldStreamLoader = StreamLoader<kRpWorldChunk, RpWorldStreamRead, RpWorldDestroy>;
using CColourAnimationStreamLoader =
    StreamLoader<kBravelT1DictionaryChunk, BravelT1DictionaryStreamRead, RtDictDestroy>;
using CPXAnimationStreamLoader = StreamLoader<kBravelP1DictionaryChunk, BravelP1DictionaryStreamRead, RtDictDestroy>;
using CUVAnimationStreamLoader = StreamLoader<kRpUVAnimDictChunk, RpUVAnimDictStreamRead, RtDictDestroy>;
using CSplineStreamLoader = StreamLoader<kRpSplineChunk, RpSplineStreamRead, RpSplineDestroy>;
using CAiWorldDataStreamLoader = StreamLoader<AI::kAIWorldChunk, ReadNavigation, AI::DestroyAIWorld>;

// RegisterLoaders walks this table, so a type that needs no third argument is added with one line
// here.
static constexpr struct {
    const char* type;
    RWS::ResourceLoader load;
} kLoaders[] = {
    {"rwID_TEXDICTIONARY", CTexDictionaryStreamLoader::Load},
    {"rwID_CLUMP", CClumpStreamLoader::Load},
    {"rwID_HANIMANIMATION", CHAnimAnimationStreamLoader::Load},
    {"rwID_DMORPHANIMATION", CDMorphAnimationStreamLoader::Load},
    {"rwID_WORLD", CWorldStreamLoader::Load},
    {"CMA", CColourAnimationStreamLoader::Load},
    {"PXA", CPXAnimationStreamLoader::Load},
    {"UVA", CUVAnimationStreamLoader::Load},
    {"rwID_SPLINE", CSplineStreamLoader::Load},
    {"rwID_POLYAREA", CPolyAreaStreamLoader::Load},
    {"rwID_COMBATCOLLISION", CCombatCollisionStreamLoader::Load},
    {"rwID_AIWORLD", CAiWorldDataStreamLoader::Load},
    {"rwID_AUDIODATA", CAudioStreamLoader::Load},
    {"rwID_AUDIOCUES", CAudioCuesStreamLoader::Load},
    {"rwID_RWS", CRWSStreamLoader::Load},
};

// Looks the chunk type up in the two schemas that have a capacity. The chunk type of a BravelP1
// dictionary gives that schema's capacity; that of a world matches neither and gives 0.
size_t GetSchemeAllocCount(uint32_t chunkType) {
    for (const RtDictSchema* schema : {BravelT1DictionaryGetSchema(), BravelP1DictionaryGetSchema()}) {
        if (schema->dictionaryType == chunkType) return schema->capacity;
    }
    return 0;
}

void RegisterLoaders() {
    for (const auto& [type, load] : kLoaders) RWS::CResourceManager::RegisterLoader(type, load);
    // Registered apart from the table, which has no column for the third argument.
    RWS::CResourceManager::RegisterLoader("QGB", CKeskStreamLoader::Load, true);
    // The shared dictionary is asked for at each call instead of being captured, so the hook still
    // works after that dictionary was destroyed and made anew.
    RWS::CAttributeHandler::SetSharedTextureHook(
        [](const char* name) { return RwTexDictionaryFindNamedTexture(GetSharedTexDictionary(), name); });
}

}  // namespace ResourceLoader
