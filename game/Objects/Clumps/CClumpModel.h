// What an entity shows: a clump in up to six levels of detail, and the shadow that it casts.
//
// The first clump that it is given is the model itself, either as it is or a clone of its own. Further levels only lend
// it their geometries, atomic by atomic, so the atomics of all levels are in the same order. The level given last
// counts as the coarsest: it can cast the shadow in place of the model, as a clone that hangs on the model's frames.
#pragma once

#include <cstdint>
#include <limits>
#include <vector>

#include "game/Objects/Clumps/ClumpUtils.h"
#include "platform/rw/materials/RpMultiTexture.h"

class CZone;

namespace ClumpBehaviour {

// Shows refracting materials what is behind them. The water's owner sets it when it comes up, before there are models.
inline RpMTPreCallBack g_refractionPreCallBack = nullptr;

// How the data wants a model to be shown.
struct SClumpSettings {
    int16_t m_shadowCastProps = 3;  // bit 0: casts a shadow; bit 1: drawn in the shadow scene
    int16_t m_shadowMeshProps = 1;  // 0: the coarsest level casts it
    // Up to which squared distance each level is shown.
    static constexpr float kFarthest = std::numeric_limits<float>::max();
    float m_LODRanges[kNumLODs] = {kFarthest, kFarthest, kFarthest, kFarthest, kFarthest, kFarthest};

    // What the data says. A new way to cast shadows holds from the next SetShadowFlags on.
    void SetLODRange(int level, float distance) { m_LODRanges[level] = distance * distance; }
    void SetShadowCast(uint32_t choice);  // as the level editor offers it; others change nothing
    void SetShadowMesh(uint32_t props) { m_shadowMeshProps = static_cast<int16_t>(props); }
};

class CClumpModel {
public:
    CClumpModel() = default;
    CClumpModel(const CClumpModel&) = delete;
    CClumpModel& operator=(const CClumpModel&) = delete;
    ~CClumpModel();

    void AddLOD(RpClump* clump, int level, bool clone);  // a level that is there already stays
    RpClump* GetClump() const { return m_pStateClump; }  // null before the first level
    void ChooseLOD(float squaredDistance, const SClumpSettings& settings);

    // Shows again only what was hidden here, not what an animation has hidden.
    void SetIsVisible(bool visible);
    void SetAlpha(uint8_t alpha);
    void SetShadowFlags(const SClumpSettings& settings);  // makes a new shadow, which is in no world yet

    void AddToZone(CZone* zone);
    void RemoveFromZone();

private:
    void CreateShadow();
    void UpdateShadowVisibility();

    int m_lodCnt = 0, m_currLOD = 0;
    uint32_t m_levels = 0;  // a bit for each that was given
    RpClump* m_pStateClump = nullptr;
    RpClump* m_shadowClump = nullptr;         // owned
    RpClump* m_pLowestLODClump = nullptr;     // the model, or a resource
    bool mIsClumpCloned = false;              // then the model is owned
    std::vector<bool> mVisibilityChangeList;  // which atomics were hidden here
};

}  // namespace ClumpBehaviour
