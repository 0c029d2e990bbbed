// The passes that work on the finished picture, and the two copies of the scene that water and ripples show.
//
// A pass runs inside a camera's update and leaves the chip as it found it. Small pictures are drawn in the top left
// corner of the frame buffer, which is put back afterwards. The static operations do nothing without an instance.
#pragma once

#include "game/System/Graphics/FullScreenEffects/BloomSettings.h"
#include "platform/gx/Texture.h"
#include "platform/rw/core/OwnedPtr.h"
#include "platform/rw/math/RwTypes.h"

class ScreenPass;
struct RwCamera;
struct RwMatrixTag;

class CBloom {
public:
    static inline BloomSettings s_Default;   // where no CBloomCfg has a say
    static inline BloomSettings s_Live;      // of the last picture
    static inline bool s_PseudoHDR = false;  // the scene is drawn half as bright, and doubled here

    // Changes s_Live for each picture, seen from the camera.
    static void SetLiveHook(void (*hook)(const RwMatrixTag& camera, float step)) { s_liveHook = hook; }

    CBloom(int width, int height);
    ~CBloom();

    void Render(RwCamera* camera, float step);
    void RenderBlur(RwCamera* camera, float level);  // from 0.5 on nothing of the sharp picture is left
    void RenderGamma(float gamma);                   // brightens at most twofold

    void RenderSoft(RwCamera* camera, float step);  // a haze over everything, bright or not
    void RenderHDRBasic();                          // doubles the picture
    void RenderBright(float value);                 // 0 leaves it, 1 doubles it
    // Lays over each pixel the one of 256 colours that its green selects.
    void RenderFilter(RwCamera* camera, const RwRGBA* table);

    // Loads what the current camera has drawn so far into a map; copies it only when the last copy is stale.
    static void SetupRefraction(int map, bool force);
    static void SetRefractionDirty();
    static void PrepareReflection();  // keeps what the current camera has drawn
    static void SetupReflection(int map);

private:
    static inline CBloom* s_CurrentInstance = nullptr;
    static inline void (*s_liveHook)(const RwMatrixTag& camera, float step) = nullptr;

    ScreenPass StateSetup();
    void BorrowCorner(const ScreenPass& pass);
    void ReturnCorner(const ScreenPass& pass);
    void GatherGlow(const ScreenPass& pass);
    void CircularBlur(const ScreenPass& pass);
    void DrawThroughTable(const ScreenPass& pass, const gx::Texture& table, const RwV3d& weights, float first,
                          const GXBlend& blend);

    gx::Texture m_whole, m_half, m_quarter, m_eighth, m_savedCorner;
    gx::Texture m_gammaTable, m_filterTable;
    float m_tableGamma = -1;
    OwnedPtr<gx::Texture> m_refraction, m_reflection;  // null until the first copy
    bool m_RefractionDirty = true;
};
