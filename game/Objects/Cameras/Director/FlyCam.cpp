/*
 * Turns and moves a camera matrix by the stick values held in the object. Fly turns first, then
 * moves along the axes that the turn has left, and writes the position last. The sensitivity
 * scales the time step, so it speeds up turning and moving alike. Under player control Fly returns
 * before it touches anything.
 */
#include "game/Objects/Cameras/Director/FlyCam.h"

#include "game/Objects/Characters/Players.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/toolkits/math/MathUtils.h"

namespace Camera {

static float BeyondDeadZone(float input) {
    constexpr float kDeadZone = 0.2f;
    return RWS::Utils::Converge(input, 0, kDeadZone);
}

void FlyCam::AddDebugEntries() {
    using namespace RWS::DebugMenu;
    CEntry* folder = Add("Fly Cam");
    Add("Enable", mFlyCamMode, folder);
    Add("Lock", mFlyCamLocked, folder);
    Add("Control Player", mFlyCamPlayerControl, folder);
    Add("Left Stick Move", mFlyCamLeftStickMove, folder);
    Add("World(ish) Relative", mFlyCamWorldRelative, folder);
    Add("Sensitivity (default=10)", mFlyCamSpeedScaler, folder);
    Add("Jump to Player", mJumpToPlayer, folder);
}

void FlyCam::Fly(float seconds) {
    constexpr float kDegreesASecond = 3600 * 0.0174533f, kMetresASecond = 5;  // for a stick value of 1
    constexpr NVec3 kBehindPlayer(0, 0, -3);
    static constexpr RwV3d kAcross{1, 0, 0}, kUpright{0, 1, 0};
    if (mFlyCamPlayerControl) return;
    // Taken out before the turns: the post-concatenated one also swings the matrix's pos around
    // the world's origin.
    NVec3 position = mFlyCamMatrix.pos;
    const CBaseBehaviour* player = Characters::GetFirstPlayer();
    // The request is used up even when there is no player, so it can't fire later. The offset lies
    // along the world's z axis, whichever way the player faces.
    if (std::exchange(mJumpToPlayer, false) && player) position = player->GetNVecPos() + kBehindPlayer;

    const float step = seconds * static_cast<float>(mFlyCamSpeedScaler) / 10;
    // Pitch goes about the camera's own axis, yaw below about the world's upright one; the other
    // way round the horizon would lean.
    RwMatrixRotate(&mFlyCamMatrix, &kAcross, kDegreesASecond * step * BeyondDeadZone(mFlyCamRStickY),
                   rwCOMBINEPRECONCAT);
    RwMatrixRotate(&mFlyCamMatrix, &kUpright, kDegreesASecond * step * BeyondDeadZone(mFlyCamRStickX),
                   rwCOMBINEPOSTCONCAT);

    NVec3 forward = mFlyCamMatrix.at, right = mFlyCamMatrix.right;
    if (mFlyCamWorldRelative) forward.y = right.y = 0;
    // After the flattening, so that a steep look moves as fast as a level one.
    forward.Normalize();
    right.Normalize();
    const NVec3 across = forward * BeyondDeadZone(mFlyCamLStickY) + right * BeyondDeadZone(mFlyCamLStickX);
    const NVec3 velocity = across * kMetresASecond + GLOBAL_UP_VECTOR * BeyondDeadZone(mFlyCamVertical);
    mFlyCamMatrix.pos = position + velocity * step;
}

}  // namespace Camera
