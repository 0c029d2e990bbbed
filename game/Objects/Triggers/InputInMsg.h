// The messages of a player's inputs have a number from 0 to 1 in place of their payload.
#pragma once

#include "game/QuorveFrameWork/Messages/CMsg.h"

namespace Triggers {

inline bool IsPressed(const RWS::CMsg& input) { return RWS::MsgGetReal(input) > 0.2f; }

}  // namespace Triggers
