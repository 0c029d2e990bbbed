// Notices that a remote is shaken from side to side. Its owner updates it once in every tick.
//
// Each swing to the other side adds power, which runs out with time. Only the x axis completes a gesture.
#pragma once

#include <cstdint>

#include "game/System/toolkits/math/NVec3.h"

namespace Characters {
class CCharacterBehaviour;
}

namespace InputDevices {

class Gesture {
public:
    using Callback = void (*)(Characters::CCharacterBehaviour* character, Gesture* gesture);

    Gesture();  // takes the GlobalGestureSettings of this moment
    virtual ~Gesture() = default;

    void SetGestureCB(Callback callback, Characters::CCharacterBehaviour* character) {
        mCompleteCB = callback;
        m_pCharacter = character;
    }
    void SetWiiPad(uint32_t port) { mWiiPad = port; }

    virtual bool GestureComplete() const { return mPower.x > mPowerRequired; }
    virtual bool Update(float dt);  // true in the tick that completes it

private:
    enum Side { kNoSide, kAbove, kBelow };

    void UpdateAxis(float& power, Side& side, float force, float dt) const;

    Callback mCompleteCB = nullptr;
    Characters::CCharacterBehaviour* m_pCharacter = nullptr;
    float mTimer = 0;  // seconds of rest that are left
    NVec3 mPower;
    Side PrevForce[3] = {};
    uint32_t mWiiPad = 0;
    float mStrength, mBoredomRate, mGestureDelay, mPowerRequired;
};

}  // namespace InputDevices
