// What the rest of the game needs to know of saving: its messages and the results of its requests.
#pragma once

#include "game/QuorveFrameWork/Messages/CEventId.h"

namespace LoadSave {

// Sent before the state is written: everybody who keeps some puts it into the persistent data, at once. Sent after it
// was read or begun anew: everybody takes theirs out. The main loop registers both. No payload.
extern RWS::CEventId MsgSaveGameData, MsgLoadGameData;

// Ask for a save; triggers send them by name. An auto-save keeps the full group as the last full save left it. The save
// manager registers them. No payload.
extern RWS::CEventId AutoSaveGame, ForceAutoSaveGame, FullSaveGame;

inline constexpr unsigned kNumSlots = 3;  // larger numbers are developers' files

enum Status {
    sInvalid = -1,
    sOk,
    sPending,  // begun: the callback will hear the result
    sErrBusy,
    sErrInvalidSlot,
    sErrInvalidData,
    sErrNoExist,
    sErrNoSpaceNode,
    sErrNoSpaceFile,
    sErrSaveDisabled,
    sErrGeneric,
};

enum SlotStatus {
    slotInvalid,  // no usable file
    slotEmpty,
    slotValid,
    slotCorrupt,
};

}  // namespace LoadSave
