// What marks a player's hero. His controller spawns one of each kind in every zone, and moves them.
//
// The ring lies on the ground below him, also while he jumps; it blinks and swells when he is hit. The aura is where it
// is put, and fades in and out.
#pragma once

#include "game/Objects/Characters/CharacterEffects/ePlayerMarkerEffectType.h"
#include "game/Objects/Clumps/CClumpBehaviour.h"

namespace Characters {

class CPlayerRing : public ClumpBehaviour::CClumpBehaviour {
public:
    explicit CPlayerRing(const RWS::CAttributePacket& packet);
    void PostCreate(const RWS::CAttributePacket* packet) override;

    void SetType(ePlayerMarkerEffectType type) { mType = type; }
    virtual void Update(const RwV3d& position, const RwV3d& forward, float seconds);
    void OnPlayerHit();
    void OnPlayerSwitch() { mBlinkTimer = 0; }
    void UpdateHitCount(float count, int, float seconds);  // fades towards it; from 1 on it is opaque

    // So much of what is left of the way in a second.
    void UpdateDesiredAlpha(float rate, float seconds);
    void UpdateDesiredScale(float rate, float seconds);
    void SetImmediateScale(const RwV3d& scale);

private:
    static const RWS::ClassId kClassId;

    void LieOnGround(const NVec3& position, const NVec3& forward);

    ePlayerMarkerEffectType mType = ePM_Ring;
    float mBlinkTimer = 0, mPulsateTimer = 0;  // seconds that are left
    NVec3 mDesiredScale{1, 1, 1}, mCurrentScale{1, 1, 1};
    float mDesiredAlpha = 0, mCurrentAlpha = 0;
};

}  // namespace Characters
