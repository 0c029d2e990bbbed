// Holds the picture and the fades still while something is loaded. There is at most one.
//
// It lays out the frames of a spinning icon, for whoever can draw while the main loop doesn't.
#pragma once

#include "game/System/Graphics/FadeFX/CFadeManager.h"

// The four points of a tetrahedron, in sixteenths of a pixel.
struct SyncFXFrame {
    uint16_t flags = 0, alpha = 0;
    uint16_t x[4] = {}, y[4] = {};
};

class SyncFX {
public:
    static constexpr int kFrames = 512;

    static bool Start(CFadeManager::eFadeMode mode);  // false: there is one already
    static void Stop();
    static bool IsActive() { return s_Current != nullptr; }
    static const SyncFX* GetCurrent() { return s_Current; }
    static void SetIconRaster(RwRaster* raster) { s_IconRaster = raster; }

    const CFadeManager::eFadeMode m_Mode;
    SyncFXFrame m_Frames[kFrames];

private:
    static inline SyncFX* s_Current = nullptr;
    static inline RwRaster* s_IconRaster = nullptr;

    explicit SyncFX(CFadeManager::eFadeMode mode);
    ~SyncFX();
};
