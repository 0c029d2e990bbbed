// How a character leaves play and comes back: its fall, its fade, what it drops, and the last place where it was safe.
//
// Times are seconds.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "platform/rw/math/RwMatrix.h"

namespace Spawning {
class CItemSpawner;
}

namespace Characters {

struct CharacterReturn {
    static constexpr int kNumItemSpawners = 3;

    bool mIsDead = false;    // it has said so
    bool m_isDying = false;  // it fades
    bool m_deathFadeEnabled = true;
    float m_preDeathFadeTime = 1, m_deathFadeDuration = 3, m_deathFadeTimer = 1;

    bool m_doResetAfterDeath = false;
    float m_resetAfterDeathTimer = 0, m_resetAfterDeathDuration = 0;

    RWS::WeakPtr<Spawning::CItemSpawner> mRegisteredItemSpawner[kNumItemSpawners];
    float m_itemThrowAngle = 0;  // degrees from one dropped item to the next
    uint32_t m_numItemsThrown = 0;

    RwMatrix mSpawnMatrix, mLastValidMatrix;
    float mFallTimer = 0, mFallTime = 2.5f;  // a longer fall kills
    float mIsOnGroundDecay = 0;
    float mRespotCoolOff = 0, mRespotCoolOffTime = 10;
    bool m_bTeleporting = false;
    RwMatrix mTeleDestination;
};

}  // namespace Characters
