// The messages that the data names for one character, or for the spawner that made it.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace Characters {

struct CharacterMessages {
    // Sent with the character.
    RWS::CEventId mMsgDeathStart, mMsgDeathEnd, mMsgHealthChanged;
    // Sent with its event handler, once: item spawners of these names answer.
    RWS::CEventId mRegisterWithItemSpawner00, mRegisterWithItemSpawner01, mRegisterWithItemSpawner02;
    // Sent when its graph is in "IDLE" for the first time.
    RWS::CEventId mSpawnFinishedMsg;
    bool mSpawnMsgSent = false;

    // Heard.
    RWS::CEventId m_DespawnMessage, m_MakeMortalMessage, m_MakeImmortalMessage;
    RWS::CEventId mEnableMount, mDisableMount, mMountIncomming;
};

}  // namespace Characters
