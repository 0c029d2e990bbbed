// The objects that a character is using set and clear these bits of its mSmartInteractingFlags.
#pragma once

namespace Interaction {

enum eSmartObjectType : unsigned {
    eSO_Shared = 0x1,
    eSO_MovingPlatform = 0x2,
    eSO_JumpToMe = 0x4,
    eSO_UpThrustTeleport = 0x8,
    eSO_Swimming = 0x10,
};

}  // namespace Interaction
