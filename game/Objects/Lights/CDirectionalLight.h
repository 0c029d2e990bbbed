// The light that casts the zone's shadows. None does yet.
#pragma once

class CDirectionalLight {
public:
    static inline bool s_Config_ShadowEnable = false, s_Config_WorldShadowing = false,
                       s_Config_NegativeLighting = false;

    static CDirectionalLight* GetCurrent() { return nullptr; }
    static void DebugRenderAllShadowMapsToFrameBuffer() {}
    void ShadowSceneInit() {}
    void ShadowSceneDeInit() {}
};
