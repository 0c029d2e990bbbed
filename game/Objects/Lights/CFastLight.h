// The light of one model among many small ones: all sources near it (CFastLightSource), gathered into one direction.
//
// Its owner calls Update with the model's place. Each has a light channel of its own; from the seventh on they shine on
// every model. The game makes none, but the list of the level's suns is kept here, too. Main thread only.
#pragma once

#include "game/System/Types/EngineLight.h"
#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwTypes.h"

struct RpAtomic;
struct RpClump;

class CFastLight {
public:
    static constexpr int kMaxLights = 5;
    static RpLight* m_Lights[kMaxLights];  // directional ones, the oldest first
    static int m_LightCount;

    // Lights of other types are ignored, and so is one too many.
    static void RegisterLight(RpLight* light);
    static void DeRegisterLight(RpLight* light);

    // For its first ten lit atomics; null when it has none.
    static OwnedPtr<CFastLight> CreateFromClump(RpClump* clump);
    ~CFastLight();

    void Update(float seconds, const RwV3d* position);

    // Wishes for its look, which are only kept.
    void HitFlash(float strength) { m_HitFlash = strength; }
    void PhaseFlash(bool on) { m_PhaseFlash = on; }
    void EnableGlow(bool on) { m_QuadGlow = on && m_AtomicCount == 1; }
    static void SetGlowColor(RwRGBA color) { s_Color = color; }

private:
    static constexpr int kMaxAtomics = 10, kFirstChannel = 2, kChannels = 8;
    struct StLitAtomicRef {
        int count = 0;
        RpAtomic* atomics[kMaxAtomics] = {};
    };
    explicit CFastLight(const StLitAtomicRef& lit);

    static inline CFastLight* s_Channels[kChannels] = {};
    static inline RwRGBA s_Color{120, 120, 120, 0};

    int m_AtomicCount;
    int m_Channel = 0;
    Light::CSmartPtr m_Light;
    float m_HitFlash = 0;
    bool m_PhaseFlash = false, m_QuadGlow = false;
};
