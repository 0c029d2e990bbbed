// What the AI's overlay knows of the picture and the pointer. Places are in pixels from the top left.
#pragma once

#include "game/System/Core/DebugUtils/DebugLib.h"

struct AILocation;
namespace Characters {
class CAIController;
}

namespace AI {

struct ScreenBounds {
    bool Holds(RwV2d point) const {
        return min.x <= point.x && point.x <= max.x && min.y <= point.y && point.y <= max.y;
    }

    RwV2d min{}, max{};
    float depth = 0;  // from the camera
};

// Each is false when there is no answer: no camera, something behind it, a remote that doesn't point.
bool ProjectToScreen(const NVec3& point, RwV2d& place);
bool GetScreenBounds(const Characters::CAIController& controller, ScreenBounds& bounds);  // of its character's body
bool GetPointerOnScreen(RwV2d& place);
bool GetPointerAiLocation(AILocation& location);  // then it is nowhere

inline bool IsPointerClicked() {
    return DebugLib::ButtonPressed(DebugLib::btA) || DebugLib::ButtonPressed(DebugLib::btB);
}

void FillOnScreen(RwV2d min, RwV2d max, DebugLib::Col colour);
inline DebugLib::Col Faded(DebugLib::Col colour, float strength) {
    colour.alpha = static_cast<uint8_t>(colour.alpha * strength);
    return colour;
}

}  // namespace AI
