// The developers' free camera. While it is off it goes with the game's view, unless it is locked.
#pragma once

#include "platform/rw/math/RwMatrix.h"

namespace Camera {

struct FlyCam {
    void AddDebugEntries();
    void SwitchOff() { mFlyCamMode = mJumpToPlayer = mFlyCamLocked = mFlyCamPlayerControl = false; }
    void Fly(float seconds);

    RwMatrix mFlyCamMatrix;
    bool mFlyCamMode = false, mJumpToPlayer = false, mFlyCamLocked = false;
    bool mFlyCamPlayerControl = false;  // it stands, and the stick is the player's again
    bool mFlyCamLeftStickMove = false;
    bool mFlyCamWorldRelative = false;  // it keeps its height
    int mFlyCamSpeedScaler = 10;        // tenths

    // Left moves, right turns.
    float mFlyCamLStickX = 0, mFlyCamLStickY = 0, mFlyCamRStickX = 0, mFlyCamRStickY = 0, mFlyCamVertical = 0;
};

}  // namespace Camera
