// A glowing ribbon behind two to eight moving points, such as the hilt and the tip of a blade.
//
// Its owner gives it their places once a frame; where they have moved far, it lays a curve between the frames. It draws
// itself in the alpha pass of its zone. Its length counts cross-sections, not seconds. After FadeToKill it is updated
// on until IsDead, and then deleted. It may outlive its zone and its texture's dictionary, but isn't updated once its
// bundle has gone.
#pragma once

#include <cstdint>

#include "game/Objects/Effects/Trails/TrailStack.h"
#include "platform/rw/core/OwnedPtr.h"

class CZone;
struct RpAtomic;
struct RpClump;
struct RwMatrixTag;
struct RWSDef;
struct RwTexture;

namespace Effects {

class TrailAnimInterpolator;

struct TrailInfo {
    uint8_t num_locators = 0;  // with fewer than 2 the trail is dead from the start
    uint16_t locators[kMaxTrailLocators] = {};
    const RWSDef* rws = nullptr;  // its first trail animation gives length and intensity
    // Its geometry "trail_placeholder" gives the texture. Only the constructor looks at it; may be null.
    RpClump* source_clump = nullptr;
};

class Trail {
public:
    Trail(const TrailInfo& info, CZone* zone, bool local);
    ~Trail();

    // A place in the world for each locator; may be null while it is dying. With a matrix the whole ribbon goes where
    // its position goes, without one it stays where it was drawn into the air.
    void Update(const RwV3d* positions, float step, const RwMatrixTag* localMatrix);
    void FadeToKill() { m_Dying = true; }  // within a tenth of a second
    bool IsDying() const { return m_Dying; }
    bool IsDead() const { return m_Dead; }

    int NumLocators() const { return m_total_num_locators; }
    int GetLocator(int index) const { return m_Info.locators[index]; }
    void SetLength(float length);  // 0.05 to 1, which is 480 cross-sections
    TrailKey* AddSpan(const TrailKey& key);
    TrailStack& GetSpans() { return m_RenderStack; }  // relative to its clump
    RpClump* GetClump() const { return m_Clump; }

    void ImediateRender();

private:
    static constexpr int kMaxSpans = 512, kMaxInsertedSpans = 8;
    static constexpr float kLongTrail = 2;  // an animation's length above this makes spans farther apart, not more

    struct TrailKeyRef {
        TrailKey* Key;  // of the render stack
        float Alpha;    // where on the curve it was taken
    };

    void CreateTrailClump(const RpClump* source);
    void MoveTo(const RwV3d& position);
    float ReadAnimation();
    void AddKey(const RwV3d* positions, float step);
    void BendLastSpans();
    void AddSpans();
    void Fade(float loss);
    void RenderUpdate();

    const TrailInfo m_Info;
    const int m_total_num_locators;
    TrailStack m_KeyStack;     // what the last four updates brought
    TrailStack m_RenderStack;  // what is drawn
    RpClump* m_Clump = nullptr;
    RpAtomic* m_atomic = nullptr;    // without a geometry: it only gives the trail its place in the alpha pass
    RwTexture* m_Texture = nullptr;  // a reference
    OwnedPtr<TrailAnimInterpolator> m_Anim;
    bool m_Dying = false, m_Dead, m_FirstUpdate = true;
    float m_Length = 1;
    float m_TargetPolyLength = 1 / 32.0f;  // metres between two spans, from which on some are put between
    TrailKeyRef m_LastInterpolatedSpansTable[kMaxInsertedSpans] = {};
    int m_LastInterpolatedSpansCount = 0;
    RwV3d m_WorldPosition;
};

}  // namespace Effects
