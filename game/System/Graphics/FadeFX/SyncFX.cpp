/*
 * Computes all frames of a tumbling tetrahedron in advance, as flat screen positions with a
 * pulsing alpha. At most one effect exists, in s_Current; it takes render control when built and
 * gives it back when deleted.
 */
#include "game/System/Graphics/FadeFX/SyncFX.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/math/RpRandom.h"
#include "platform/rw/math/RwMatrix.h"

bool SyncFX::Start(CFadeManager::eFadeMode mode) {
    // A running effect isn't replaced; Stop has to come first.
    if (s_Current) return false;
    s_Current = new SyncFX(mode);
    return true;
}

void SyncFX::Stop() { delete std::exchange(s_Current, nullptr); }

SyncFX::SyncFX(CFadeManager::eFadeMode mode) : m_Mode(mode) {
    static constexpr RwV3d s_TetraVerts[] = {
        {-1, -0.433f, -0.5774f}, {0, 1.299f, 0}, {1, -0.433f, -0.5774f}, {0, -0.433f, 1.1547f}};
    constexpr RwV3d kAxes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    constexpr float kRadius = 16 * 25, kNarrow = 1.3333f, kPulse = 2 * std::numbers::pi_v<float> / 128;
    const float radiusX = gWideScreen ? kRadius / kNarrow : kRadius;
    const float radiusY = kRadius * kNarrow * static_cast<float>(gREVCurrentEFBHeight) / 640;
    const int middleX = 16 * 560, middleY = 16 * 7 * (gREVCurrentEFBHeight / 8);

    float degrees[3], phase = 0;
    for (float& angle : degrees) angle = 360 * static_cast<float>(RpRandom() % 1024) / 1024;
    for (SyncFXFrame& frame : m_Frames) {
        RwMatrix turn;
        for (int axis = 0; axis < 3; ++axis) {
            // Over all frames the axes turn by 360, 720 and 1080 degrees.
            degrees[axis] += 360.0f * static_cast<float>(axis + 1) / kFrames;  // whole turns, so that it loops
            RwMatrixRotate(&turn, &kAxes[axis], degrees[axis], rwCOMBINEPOSTCONCAT);
        }
        phase += kPulse;
        // Swings between 0 and 128 around 64, once in 128 frames.
        frame.alpha = static_cast<uint16_t>(64 + 64 * std::sin(phase));
        for (int i = 0; i < 4; ++i) {
            RwV3d point;
            RwV3dTransformPoint(&point, &s_TetraVerts[i], &turn);
            // Cast to int first, since the offset may be negative. It stays within about 520 of
            // the middle, so x lies between 8440 and 9480 and fits 16 bits.
            frame.x[i] = static_cast<uint16_t>(static_cast<int>(radiusX * point.x) + middleX);
            frame.y[i] = static_cast<uint16_t>(static_cast<int>(radiusY * point.y) + middleY);
        }
    }
    RWS::MainLoop::Render::SetRenderControl(false);
}

SyncFX::~SyncFX() { RWS::MainLoop::Render::SetRenderControl(true); }
