/*
 * Builds one model out of the clumps given for its levels of detail, prepares their materials for
 * rendering, and keeps a shadow clump in step with it. AddLOD comes first: until it has made a
 * model, the other public methods change nothing. SetShadowFlags picks its caster from the level
 * added last, so it belongs after the last AddLOD, and a shadow that it makes has to go through
 * AddToZone to be seen. The shadow shares the model's frames and copies its visibility atomic by
 * atomic.
 */
#include "game/Objects/Clumps/CClumpModel.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpLODAtomic.h"

namespace ClumpBehaviour {

// The same level number indexes m_LODRanges and goes straight into the RpLODAtomic calls, so the
// two limits have to agree.
static_assert(kNumLODs == kRpMaxLODLevels);

// Surroundings show as strongly as the texture's alpha says. A material that lost its surroundings is left plain, so
// that somebody notices.
static RpMaterial* PrepareMaterial(RpMaterial* material, void*) {
    RpMultiTexture* effect = RpMaterialGetMultiTexture(material);
    // The pointer is copied here, so g_refractionPreCallBack must be set before AddLOD; a later
    // change doesn't reach this material by itself.
    if (effect && effect->IsRefraction()) effect->preCallBack = g_refractionPreCallBack;
    if (RpMatFXMaterialGetEffects(material) != rpMATFXEFFECTENVMAP) return material;
    RpMatFXMaterialSetEnvMapFrameBufferAlpha(material, true);
    RpMatFXMaterialSetEnvMapCoefficient(material, 1);
    if (RpMatFXMaterialGetEnvMapTexture(material)) return material;
    const RwTexture* base = RpMaterialGetTexture(material);
    RWS::DebugMenu::AddWarning("Clump EnvMap tex missing .  Base=\"%s\".", base ? RwTextureGetName(base) : "Unknown");
    // With the effect gone, a material that several atomics share fails the test for it the next
    // time, so it is changed and warned about only once.
    RpMatFXMaterialSetEffects(material, rpMATFXEFFECTNULL);
    RpMaterialSetTexture(material, nullptr);
    return material;
}

static void PrepareMaterials(const RpClump* clump) {
    for (const RpAtomic* atomic : clump->atomics) {
        if (RpGeometry* geometry = RpAtomicGetGeometry(atomic)) {
            RpGeometryForAllMaterials(geometry, PrepareMaterial, nullptr);
        }
    }
}

void SClumpSettings::SetShadowCast(uint32_t choice) {
    // Choice 0 gives 3, casting and the shadow scene; 1 gives casting alone; 2 gives the shadow
    // scene alone; 3 gives neither. From 4 on the old value stays.
    constexpr int16_t kProps[] = {3, 1, 2, 0};
    if (choice < std::size(kProps)) m_shadowCastProps = kProps[choice];
}

CClumpModel::~CClumpModel() {
    RpClumpDestroy(m_shadowClump);  // first: it hangs on the model's frames
    if (mIsClumpCloned) RpClumpDestroy(m_pStateClump);
}

void CClumpModel::AddLOD(RpClump* clump, int level, bool clone) {
    if (m_levels & 1u << level) return;
    if (!m_pStateClump) {
        m_pStateClump = clone ? RpClumpClone(clump) : clump;
        // m_levels isn't touched yet, so after a failed clone the same level can be given again.
        if (!m_pStateClump) return;
        mIsClumpCloned = clone;
        if (!RpClumpGetFrame(m_pStateClump)) RpClumpSetFrame(m_pStateClump, RwFrameCreate());
        // The first level goes on with the model itself, so m_pLowestLODClump equals m_pStateClump
        // until a second level comes. SetShadowFlags relies on that comparison.
        clump = m_pStateClump;
    }
    PrepareMaterials(clump);
    const int count = RpClumpGetNumAtomics(m_pStateClump), given = RpClumpGetNumAtomics(clump);
    RWS_ASSERT(count == given, "LOD levels must have the same amount of atomics");
    // Unequal counts end the loop at the smaller one: with 5 atomics in the model and 3 given, the
    // last two get no geometry for this level.
    for (int i = 0; i < count && i < given; ++i) {
        RpLODAtomicSetGeometry(m_pStateClump->atomics[i], RpAtomicGetGeometry(clump->atomics[i]), level);
    }
    m_levels |= 1u << level;
    // A further level is only borrowed: its resource has to live as long as CreateShadow may clone
    // it.
    m_pLowestLODClump = clump;
    ++m_lodCnt;
}

void CClumpModel::ChooseLOD(float squaredDistance, const SClumpSettings& settings) {
    // With three levels and ranges of 10 and 20, stored as 100 and 400, a squared distance of 100
    // gives level 1 and one of 400 gives level 2; the last level needs no range. Levels are
    // counted, which expects numbers from 0 without gaps. Without a model the level stays 0 like
    // m_currLOD, and the early return keeps the null clump from being read.
    int level = 0;
    while (level < m_lodCnt - 1 && !(squaredDistance < settings.m_LODRanges[level])) ++level;
    if (level == m_currLOD) return;
    m_currLOD = level;
    for (RpAtomic* atomic : m_pStateClump->atomics) RpLODAtomicSetLevel(atomic, level);
}

void CClumpModel::SetIsVisible(bool visible) {
    if (!m_pStateClump) return;
    mVisibilityChangeList.resize(m_pStateClump->atomics.size());
    for (size_t i = 0; i < m_pStateClump->atomics.size(); ++i) {
        RpAtomic* atomic = m_pStateClump->atomics[i];
        // Hiding takes the atomics that are drawn now and notes them; showing takes the noted
        // ones. If an animation has hidden the second of two atomics, hiding notes true and false,
        // and showing brings back the first alone. A second hide in a row finds nothing drawn and
        // so keeps the notes.
        const bool changes = visible ? mVisibilityChangeList[i] : RpAtomicGetFlags(atomic) & rpATOMICRENDER;
        if (!changes) continue;
        Atomic::SetIsVisible(atomic, visible);
        mVisibilityChangeList[i] = !visible;
    }
    UpdateShadowVisibility();
}

void CClumpModel::SetAlpha(uint8_t alpha) {
    if (!m_pStateClump) return;
    for (RpAtomic* atomic : m_pStateClump->atomics) RpAtomicSetAlpha(atomic, alpha);
}

void CClumpModel::SetShadowFlags(const SClumpSettings& settings) {
    if (!m_pStateClump) return;
    RpClumpDestroy(m_shadowClump);
    m_shadowClump = nullptr;
    SetClumpRenderFlags(m_pStateClump, settings.m_shadowCastProps & 2 ? ePass_ShadowScene : ePass_Default, false);
    if (!(settings.m_shadowCastProps & 1)) return;
    RpClump* caster = settings.m_shadowMeshProps ? m_pStateClump : m_pLowestLODClump;
    SetClumpRenderFlags(caster, ePass_ShadowCaster, true);
    if (caster != m_pStateClump) CreateShadow();
}

void CClumpModel::CreateShadow() {
    m_shadowClump = RpClumpClone(m_pLowestLODClump);
    if (!m_shadowClump) return;
    for (int i = 0; i < RpClumpGetNumAtomics(m_shadowClump); ++i) {
        const RpAtomic* original = GetAtomic(m_pStateClump, i);
        // Atomics are matched by index and put on the model's frames, so the shadow follows every
        // movement of the model without being updated.
        RpAtomicSetFrame(m_shadowClump->atomics[i], original ? RpAtomicGetFrame(original) : nullptr);
    }
    SetClumpRenderFlags(m_shadowClump, ePass_ShadowCaster, false);
    RWS::Utils::SetClumpHierarchy(m_shadowClump, RWS::Utils::GetClumpHierarchy(m_pStateClump));
    // Fetched before RpClumpSetFrame replaces it, and destroyed only after the atomics and the
    // clump have left these frames.
    RwFrame* ownFrames = RpClumpGetFrame(m_shadowClump);
    RpClumpSetFrame(m_shadowClump, RpClumpGetFrame(m_pStateClump));
    if (ownFrames) RwFrameDestroyHierarchy(ownFrames);  // with the clone's own skeleton
    UpdateShadowVisibility();
}

void CClumpModel::UpdateShadowVisibility() {
    if (!m_shadowClump) return;
    for (int i = 0; i < RpClumpGetNumAtomics(m_shadowClump); ++i) {
        const RpAtomic* original = GetAtomic(m_pStateClump, i);
        // An atomic without a counterpart in the model stays hidden.
        const bool visible = original && RpAtomicGetFlags(original) & rpATOMICRENDER;
        Atomic::SetIsVisible(m_shadowClump->atomics[i], visible);
    }
}

void CClumpModel::AddToZone(CZone* zone) {
    for (RpClump* clump : {m_pStateClump, m_shadowClump}) {
        if (clump) CZoneManager::GetInstance()->Add(clump, zone);
    }
}

void CClumpModel::RemoveFromZone() {
    for (RpClump* clump : {m_pStateClump, m_shadowClump}) {
        if (clump) CZoneManager::GetInstance()->Remove(clump);
    }
}

}  // namespace ClumpBehaviour
