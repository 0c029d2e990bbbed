// How a simple animation finds what belongs to each of its states.
#include <cstring>
#include <string_view>

#include "game/Objects/Animation/CSimpleAnimation.h"
#include "game/Objects/Animation/Morphs/DMorphAnimation.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/ResourceLoader/RWSHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/Graphics/Particles/ParticleX_Handle.h"
#include "game/misc/StringHash.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/world/RpClump.h"

// Either character ends the part before the state, and the first one found counts: in
// "Door@Open+Slow" the state begins after the "@".
static constexpr char c_stateNameSeparators[] = "@+";
static constexpr char kDefaultStateName[] = "DefaultState";

CSimpleAnimation::sClumpAnimState::sClumpAnimState() = default;
CSimpleAnimation::sClumpAnimState::~sClumpAnimState() = default;

const char* CSimpleAnimation::GetStateName(const char* resourceName) {
    const char* separator = resourceName ? std::strpbrk(resourceName, c_stateNameSeparators) : nullptr;
    return separator ? separator + 1 : kDefaultStateName;
}

bool CSimpleAnimation::IsStateName(const char* stateName, const char* file) {
    return std::string_view(GetStateName(file)).starts_with(stateName);
}

// Goes through the packet once and notes the first match of each sort. A loose resource wins over
// one from a bundle, whichever comes first in the packet; null means that neither was found.
void* CSimpleAnimation::FindFirstResourceOfType(const RWS::CAttributePacket& packet, const char* type,
                                                const char* stateName) {
    void *loose = nullptr, *bundled = nullptr;
    RWS::ForAllResources(packet, [&](const RWS::CResource& resource) {
        if (!loose && UTILS::StringsEqualCI(resource.GetType(), type)) {
            const std::string_view state = GetStateName(resource.GetName());
            if (state.substr(0, state.find('.')) == stateName) loose = resource.GetData();
        }
        if (!bundled && UTILS::StringsEqualCI(resource.GetType(), "rwID_RWS") &&
            IsStateName(stateName, resource.GetName())) {
            // While this yields null, bundled stays null, and the next bundle for the state is
            // searched too.
            bundled = RWSHandler::FindFirstResourceOfType(static_cast<const RWSDef*>(resource.GetData()), type);
        }
    });
    return loose ? loose : bundled;
}

// Each type is looked up on its own, so one state can take its skeletal animation from a loose
// file and its dictionaries from a bundle. What isn't found goes to AddState as null.
void CSimpleAnimation::InitState(RpClump* clump, const RWS::CAttributePacket& packet, const char* state) {
    const auto find = [&](const char* type) { return FindFirstResourceOfType(packet, type, state); };
    AddState(clump, static_cast<RtAnimAnimation*>(find("rwID_HANIMANIMATION")),
             static_cast<RpDMorphAnimation*>(find("rwID_DMORPHANIMATION")), static_cast<RtDict*>(find("UVA")),
             static_cast<RtDict*>(find("CMA")), static_cast<RtDict*>(find("PXA")), state);
}

// Until it plays, a skin stands as it was modelled; the frames stay as they are meanwhile.
static RpHAnimHierarchy* PrepareSkeleton(RpClump* clump) {
    RpHAnimHierarchy* skeleton = clump ? RWS::Utils::GetClumpHierarchy(clump) : nullptr;
    if (!skeleton) return nullptr;
    RWS::Utils::SetClumpHierarchy(clump, skeleton);
    RpHAnimHierarchyAttach(skeleton);
    const RwInt32 flags = RpHAnimHierarchyGetFlags(skeleton);
    // With both flags off, the update below works out the skeleton's matrices without writing them
    // to the attached frames.
    RpHAnimHierarchySetFlags(skeleton, flags & ~(rpHANIMHIERARCHYUPDATEMODELLINGMATRICES | rpHANIMHIERARCHYUPDATELTMS));
    RpHAnimHierarchyUpdateMatrices(skeleton);
    // Starts from the saved flags: the one for LTMs comes back only if it was set before, while
    // the one for modelling matrices is set in either case.
    RpHAnimHierarchySetFlags(skeleton, flags | rpHANIMHIERARCHYUPDATEMODELLINGMATRICES);
    return skeleton;
}

void CSimpleAnimation::AddState(RpClump* clump, RtAnimAnimation* anim, RpDMorphAnimation* dmAnim, RtDict* uvDict,
                                RtDict* cmDict, RtDict* pxDict, const char* name) {
    // The newest state stands first, so among equal names SetClumpState finds the last one added.
    // The current and previous states are held as pointers to these elements, which therefore must
    // not move.
    sClumpAnimState& state = m_statesList.emplace_front();
    state.m_stateName = name;
    state.m_clump = clump;
    state.m_hierarchy = PrepareSkeleton(clump);
    BravelT1ClumpBindAnimations(clump, 0, cmDict, uvDict);
    state.m_PxHandle = OwnedPtr<ParticleX_Handle>(ParticleX_Handle::BindParticles(clump, pxDict));
    if (state.m_PxHandle) state.m_PxHandle->StopEmissions();
    if (anim && state.m_hierarchy) state.m_Anims[state.m_NumAnims++] = anim;
    // The assignment inside the call records the morph animation and hands it to the callback for
    // each atomic; without a clump it isn't recorded.
    if (dmAnim && clump) RpClumpForAllAtomics(clump, SetDMorphAnimation, state.mpDMorphAnim = dmAnim);
}

void CSimpleAnimation::Init(const RWS::CAttributePacket& packet) {
    const auto* bundle = RWS::CSystemCommands::FindResource<RWSDef>(packet, "rwID_RWS");
    if (!bundle) return;
    const auto find = [&](const char* type) { return RWSHandler::FindFirstResourceOfType(bundle, type); };
    if (const auto* model = static_cast<const RpClump*>(find("rwID_CLUMP"))) {
        // The model in the bundle is only read, and the state gets a clone of it. No animation is
        // passed here, as the bundle's own goes to StoreAnim below.
        AddState(RpClumpClone(model), nullptr, nullptr, static_cast<RtDict*>(find("UVA")),
                 static_cast<RtDict*>(find("CMA")), static_cast<RtDict*>(find("PXA")), kDefaultStateName);
        SetClumpState(kDefaultStateName);
    }
    if (void* anim = find("rwID_HANIMANIMATION")) StoreAnim(static_cast<RtAnimAnimation*>(anim));
    RWS_ASSERT(GetClump(), "Could not find a valid clump in the associated resource(Expected an RWS)");
}

// Takes the first state of that name. Going from A to B to C stops B's emissions and destroys A's
// particles at the last step, so B's particles can fade out while C plays.
void CSimpleAnimation::SetClumpState(const char* name) {
    for (sClumpAnimState& state : m_statesList) {
        if (!name || std::strcmp(state.m_stateName, name) != 0) continue;
        if (m_pPrevState && m_pPrevState->m_PxHandle) m_pPrevState->m_PxHandle->DestroyParticles();
        // Asked before the exchange, while the state being left is still the current one.
        if (ParticleX_Handle* particles = GetParticles()) particles->StopEmissions();
        m_pPrevState = std::exchange(mpCurrentAnimationState, &state);
        return;
    }
    // Reached with a null or unknown name: there is no current state then, and m_pPrevState stays
    // as it was.
    mpCurrentAnimationState = nullptr;
}
