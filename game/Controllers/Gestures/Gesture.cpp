/*
 * Turns the swings of a remote's accelerometer into a completed shake. Update reads the force,
 * lets UpdateAxis raise or drain the power of each axis, and on completion calls the callback and
 * then rests for mGestureDelay seconds.
 */
#include "game/Controllers/Gestures/Gesture.h"

#include "game/Controllers/Gestures/GlobalGestureSettings.h"
#include "game/Controllers/PadMsgs.h"
#include "game/System/Core/DebugUtils/DebugLib.h"

namespace InputDevices {

// The settings are copied, so later changes to the global ones don't reach this gesture. Without a
// global instance the defaults of ShakeSettings apply.
Gesture::Gesture() {
    ShakeSettings settings;
    if (const ShakeSettings* global = GlobalGestureSettings::GetInstance()) settings = *global;
    mStrength = settings.mShake_Strength;
    mBoredomRate = settings.mShake_BoredomRate;
    mGestureDelay = settings.mShake_GestureDelay;
    mPowerRequired = settings.mShake_PowerRequired;
}

bool Gesture::Update(float dt) {
    mTimer -= dt;
    if (mTimer > 0) return false;
    GetAccelerometerValues remote{mWiiPad};
    RWS::SendMsg(GetAccelerometerValuesEvent, &remote);
    UpdateAxis(mPower.x, PrevForce[0], remote.force.x, dt);
    UpdateAxis(mPower.y, PrevForce[1], remote.force.y, dt);
    UpdateAxis(mPower.z, PrevForce[2], remote.force.z, dt);
    if (g_bDebugGestures) {
        DebugLib::Print("Player %d Power: %0.2f, %0.2f, %0.2f", static_cast<int>(mWiiPad + 1), mPower.x, mPower.y,
                        mPower.z);
    }
    if (!GestureComplete()) return false;
    if (mCompleteCB) mCompleteCB(m_pCharacter, this);
    mTimer = mGestureDelay;
    // PrevForce is kept, so a remote still held to the same side adds nothing after the rest.
    mPower = {};
    return true;
}

// Between -mStrength and mStrength the old side stays, so passing the middle is no swing. With the
// default settings and a tick of 1/60 s, the drain is 0.033 and a swing adds 0.333.
void Gesture::UpdateAxis(float& power, Side& side, float force, float dt) const {
    power = std::fmax(power - dt / mStrength, 0.0f);
    const Side now = force > mStrength ? kAbove : force < -mStrength ? kBelow : side;
    if (now != side) power += dt * mBoredomRate / mStrength;
    side = now;
}

}  // namespace InputDevices
