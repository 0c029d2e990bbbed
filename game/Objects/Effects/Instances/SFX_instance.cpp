#include "game/Objects/Effects/Instances/SFX_instance.h"

#include "game/Objects/Animation/CBoundsUpdater.h"
#include "game/Objects/Animation/Morphs/DMorphAnimation.h"
#include "game/Objects/Effects/Instances/SFXManager.h"
#include "game/Objects/Effects/Trails/Trail.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/ResourceLoader/RWSHandler.h"
#include "game/System/Graphics/Particles/ParticleX_Handle.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace Effects {

namespace {

template <class T>
T* FindInBundle(const RWSDef* bundle, const char* type) {
    return static_cast<T*>(RWSHandler::FindFirstResourceOfType(bundle, type));
}

void GetParentBase(RwMatrix* matrix, void* clump) {
    *matrix = *RwFrameGetMatrix(RpClumpGetFrame(static_cast<RpClump*>(clump)));
}

// Without such a bone the child sits at the base.
void GetParentBone(uint32_t tag, RwMatrix* matrix, void* clump) {
    const RpHAnimHierarchy* hierarchy = RWS::Utils::GetClumpHierarchy(static_cast<RpClump*>(clump));
    const RwInt32 bone = hierarchy ? RpHAnimIDGetIndex(hierarchy, static_cast<RwInt32>(tag)) : -1;
    if (bone < 0) return;
    *matrix = hierarchy->matrixArray[bone];
    if (hierarchy->flags & rpHANIMHIERARCHYLOCALSPACEMATRICES) return;
    RwMatrix fromWorld;
    GetParentBase(&fromWorld, clump);
    RwMatrixInvert(&fromWorld, &fromWorld);
    RwMatrixMultiply(matrix, matrix, &fromWorld);
}

}  // namespace

float SFX_instance::GetAnimDuration() const { return m_anim ? m_anim->duration : 0; }

void SFX_instance::SetScale(float scale) {
    if (m_PxHandle) m_PxHandle->Scale(scale);
    if (m_clump) {
        BravelT1FrameSetScale(m_clump->frame, scale);  // what faces the camera has its size from here
        BravelT1FrameScale(m_clump->frame, scale);
    }
    for (SFX_instance* child = m_child; child; child = child->m_sibling) child->SetScale(scale);
}

void SFX_instance::SetAlpha(float alpha) {
    if (m_clump) {
        const auto byte = static_cast<RwUInt8>(RWS::Clamp(TruncToInt(255 * alpha), 0, 255));
        for (RpAtomic* atomic : m_clump->atomics) RpAtomicSetAlpha(atomic, byte);
    }
    for (SFX_instance* child = m_child; child; child = child->m_sibling) child->SetAlpha(alpha);
}

SFX_instance_callbacks SFX_instance::GetChildCallbacks() const {
    if (!m_clump) return {};
    return {.m_get_base_matrix_CB = GetParentBase, .m_get_matrix_by_tag_CB = GetParentBone, .m_data = m_clump};
}

// A model without frames can't be placed, and counts as none.
RpClump* SFX_instance::CloneModel(RWS::CEventHandler* handler) const {
    const auto* model = FindInBundle<RpClump>(m_bundle, "rwID_CLUMP");
    RpClump* clump = model && model->frame ? RWSHandler::CreateClump(m_bundle, handler, 0) : nullptr;
    if (clump && m_callbacks.m_GetReplacementTexture_CB) {
        SFXManager::ReplaceClumpTextures(clump, m_callbacks.m_GetReplacementTexture_CB, m_callbacks.m_data);
    }
    return clump;
}

void SFX_instance::CreateClump(RWS::CEventHandler* handler, bool boundsUpdater) {
    m_anim = FindInBundle<RtAnimAnimation>(m_bundle, "rwID_HANIMANIMATION");
    m_dmAnim = FindInBundle<RpDMorphAnimation>(m_bundle, "rwID_DMORPHANIMATION");
    RWS_ASSERT(m_anim || GetTag().m_attach_type != ATTACHTYPE_HIT, "Hit effects must have an animation!");
    m_clump = CloneModel(handler);
    if (!m_clump) return;

    BravelT1ClumpBindAnimations(m_clump, 0, FindInBundle<RtDict>(m_bundle, "CMA"),
                                FindInBundle<RtDict>(m_bundle, "UVA"));
    m_PxHandle = ParticleX_Handle::BindParticles(m_clump, FindInBundle<RtDict>(m_bundle, "PXA"));
    if (m_PxHandle) m_PxHandle->StartEmissions();
    CZoneManager::GetInstance()->Add(m_clump, m_zone.GetNativePointer());
    BindSkeleton();
    if (m_dmAnim) RpClumpForAllAtomics(m_clump, SetDMorphAnimation, m_dmAnim);
    if (boundsUpdater) m_BoundsUpdater = CBoundsUpdater::CreateFromClump(m_clump);
    m_faces_camera = BravelT1FrameHasFacingFrames(m_clump->frame);

    // It may be drawn before its first update.
    RwMatrix matrix = *RwFrameGetMatrix(m_clump->frame);
    GetCurrentMatrix(matrix);
    PlaceAt(matrix);
}

void SFX_instance::BindSkeleton() {
    m_hierarchy = RWS::Utils::GetClumpHierarchy(m_clump);
    RWS_ASSERT(m_hierarchy, "Attached SFX Clump Hierarchy Not Found");
    if (!m_hierarchy) return;
    RWS::Utils::SetClumpHierarchy(m_clump, m_hierarchy);
    RpHAnimHierarchySetFlags(m_hierarchy, m_hierarchy->flags | rpHANIMHIERARCHYUPDATEMODELLINGMATRICES);
    RpHAnimHierarchyAttach(m_hierarchy);
    if (m_anim && !RpHAnimHierarchySetCurrentAnim(m_hierarchy, m_anim)) {
        RWS_WARNING("The animation of the effect " << *m_type->m_resourceId << " doesn't fit its skeleton");
        m_anim = nullptr;
        m_anim_finished = true;
    }
}

void SFX_instance::CreateTrail(RWS::CEventHandler* handler) {
    TrailInfo info;
    info.num_locators = m_type->m_num_tags;
    for (int i = 0; i < info.num_locators; ++i) info.locators[i] = m_type->m_tag_array[i].m_tag_index;
    info.rws = m_bundle;
    info.source_clump = CloneModel(handler);
    m_trail = new Trail(info, m_zone.GetNativePointer(), true);
    RpClumpDestroy(info.source_clump);
    m_callbacks.p_visibleCallback = nullptr;
}

void SFX_instance::Clear() {
    if (m_PxHandle) {
        const RwMatrix* place =
            m_hierarchy && m_hierarchy->parentFrame ? RwFrameGetLTM(m_hierarchy->parentFrame) : nullptr;
        m_PxHandle->WantsToDie(m_matrix_ondisconnect ? &*m_matrix_ondisconnect : place);
    }
    delete m_PxHandle;
    delete m_trail;
    delete m_BoundsUpdater;
    RpClumpDestroy(m_clump);  // which takes it out of its world

    SFX_instance empty;
    empty.m_used = m_used;
    empty.m_Unused_Age = m_Unused_Age;
    *this = empty;
}

bool SFX_instance::HasOwner() const {
    return !m_callbacks.m_IsDataValid_CB || m_callbacks.m_IsDataValid_CB(m_callbacks.m_data);
}

void SFX_instance::GetTagMatrix(uint32_t tag, const RwMatrix& base, RwMatrix& matrix) const {
    RwMatrix onBase;
    if (m_callbacks.m_get_matrix_by_tag_CB) m_callbacks.m_get_matrix_by_tag_CB(tag, &onBase, m_callbacks.m_data);
    RwMatrixMultiply(&matrix, &onBase, &base);
}

bool SFX_instance::GetCurrentMatrix(RwMatrix& matrix) {
    const SFX_attach_tag& tag = GetTag();
    if (!m_clump || tag.m_attach_type == ATTACHTYPE_TRAIL) return false;
    if (m_matrix_ondisconnect) {
        matrix = *m_matrix_ondisconnect;
        return true;
    }
    if (!m_callbacks.m_get_base_matrix_CB) return false;
    if (!HasOwner()) {
        m_anim_finished = true;
        return false;
    }
    RwMatrix base;
    m_callbacks.m_get_base_matrix_CB(&base, m_callbacks.m_data);
    if (tag.m_attach_type == ATTACHTYPE_LOCAL || tag.m_attach_type == ATTACHTYPE_HIT) {
        GetTagMatrix(tag.m_tag_index == kNoTagIndex ? kNoTag : tag.m_tag_index, base, matrix);
    } else if (tag.m_attach_type == ATTACHTYPE_WORLD) {
        matrix = m_world_matrix;
    } else {
        if (m_root_matrix && (m_flag & (SFXFLAG_REFRESH_ROOT_ONCE | SFXFLAG_CONSTANTS_ONLY))) {
            m_root_matrix.reset();
            m_flag &= ~SFXFLAG_REFRESH_ROOT_ONCE;
        }
        if (!m_root_matrix) m_root_matrix = base;
        matrix = *m_root_matrix;
    }
    return true;
}

void SFX_instance::PlaceAt(const RwMatrix& matrix) {
    if (!m_clump) return;
    RwFrameTransform(m_clump->frame, &matrix, rwCOMBINEREPLACE);
    if (m_anim && m_hierarchy) Pose(SFXManager::GetCameraFrame(nullptr));
    if (m_BoundsUpdater) m_BoundsUpdater->Update();
}

// Nobody tells a hit where it belongs: it stays where its clump is.
void SFX_instance::StayInPlace() {
    if (!m_clump || m_matrix_ondisconnect) return;
    RwMatrix matrix = *RwFrameGetMatrix(m_clump->frame);
    GetCurrentMatrix(matrix);
    m_matrix_ondisconnect = matrix;
}

void SFX_instance::Update(float step, RwFrame* camera) {
    float modifier = 1;
    if (HasOwner()) {
        if (m_callbacks.m_get_anim_time_modifier_CB)
            m_callbacks.m_get_anim_time_modifier_CB(modifier, m_callbacks.m_data);
        UpdateVisibility();
    }
    if (m_clump) UpdateClump(step * modifier);
    if (m_trail) UpdateTrail(step * modifier);
    if (m_anim && m_hierarchy) UpdateSkeleton(step * modifier, camera);
    if (m_clump && m_dmAnim) RpClumpForAllAtomics(m_clump, UpdateDMorphAnimation, &step);
}

void SFX_instance::UpdateVisibility() {
    if (!m_callbacks.p_visibleCallback || m_callbacks.p_visibleCallback(m_callbacks.m_data) == m_visible) return;
    m_visible = !m_visible;
    (m_visible ? BravelT1ClumpStartRendering : BravelT1ClumpStopRendering)(m_clump);
}

void SFX_instance::UpdateClump(float step) {
    if (RwMatrix matrix; GetCurrentMatrix(matrix)) RwFrameTransform(m_clump->frame, &matrix, rwCOMBINEREPLACE);
    BravelT1ClumpAnimationsAddTime(m_clump, step);
    if (!m_PxHandle) return;
    if (!m_visible && m_PxHandle->Emits()) m_PxHandle->StopEmissions();
    if (m_visible && !m_PxHandle->Emits()) m_PxHandle->StartEmissions();
    m_PxHandle->UpdateAtomics(step);
}

void SFX_instance::UpdateTrail(float step) {
    // With nobody to follow, it ends.
    if (!m_callbacks.m_get_base_matrix_CB || !HasOwner()) m_trail->FadeToKill();
    if (m_trail->IsDying()) {
        m_trail->Update(nullptr, step, nullptr);
    } else {
        RwMatrix base, locator;
        m_callbacks.m_get_base_matrix_CB(&base, m_callbacks.m_data);
        E_SFX_AttatchType space = ATTACHTYPE_WORLD;
        if (m_callbacks.m_GetSFXAttatchType_CB) m_callbacks.m_GetSFXAttatchType_CB(space, m_callbacks.m_data);
        RwV3d positions[SFX_type::kMaxTags];
        for (int i = 0; i < m_trail->NumLocators(); ++i) {
            GetTagMatrix(m_trail->GetLocator(i), base, locator);
            positions[i] = locator.pos;
        }
        const RwMatrix carrier = space == ATTACHTYPE_LOCAL ? base : RwMatrix{};
        m_trail->Update(positions, step, space == ATTACHTYPE_WORLD ? nullptr : &carrier);
    }
    m_anim_finished |= m_trail->IsDead();
}

void SFX_instance::UpdateSkeleton(float step, RwFrame* camera) {
    const float before = m_hierarchy->currentAnim->currentTime;
    RpHAnimHierarchyAddAnimTime(m_hierarchy, step);
    // After a step as long as the whole animation the time is no less than before.
    const bool wrapped = m_hierarchy->currentAnim->currentTime < before || before + step > m_anim->duration;
    const bool ends = wrapped && !(m_flag & SFXFLAG_LOOP);
    if (ends && (m_flag & SFXFLAG_FREEZE_AT_END)) {
        m_frozen = true;
        BravelT1ClumpAnimationsSetTime(m_clump, before);
        RpHAnimHierarchySetCurrentAnimTime(m_hierarchy, before);
    }
    Pose(camera);
    if (ends && !m_frozen) {
        RpHAnimHierarchySetCurrentAnimTime(m_hierarchy, 0);
        m_anim_finished = true;
    }
    if (m_BoundsUpdater) m_BoundsUpdater->Update();
}

void SFX_instance::Pose(RwFrame* camera) {
    RpHAnimHierarchyUpdateMatrices(m_hierarchy);
    if (m_faces_camera) BravelT1FrameUpdate(m_clump->frame, camera);
}

}  // namespace Effects
