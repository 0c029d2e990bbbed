// The first remote as the displays see it. They don't look yet.
#pragma once

namespace HUD {

class cSimpleButtons {
public:
    void UpdateStick(float, float) {}  // -128 to 127 each
    bool Pressed(int /*buttons*/) const { return false; }
};

}  // namespace HUD
