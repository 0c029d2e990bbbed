// A pair of ears in the world. Only the first one hears.
#pragma once

namespace Audio {

class Listener {
public:
    int Create(int id);
    // Each vector is three floats. Without a position it stays; without a velocity that is the way since the last call.
    int Update(float timeStep, const float* position, const float* velocity, const float* forward, const float* up);
    void GetPosition(float* xyz) const;

private:
    int m_fmodID = -1;
};

}  // namespace Audio
