// Shakes and rumbles that a character sets off are for players only: for the one who holds him, or who attacks him.
#pragma once

namespace RWS {
struct CMsg;
}
namespace Characters {
class CPlayerController;
}

namespace Triggers {

// False when the message carries a character that no player has to do with. Without a character everybody is meant,
// and `player` is null.
bool FindPlayerBehindMsg(const RWS::CMsg& msg, const Characters::CPlayerController*& player);

}  // namespace Triggers
