/*
 * Passes one listener's place, speed and directions to the library, which holds them; only the id
 * is kept here.
 */
#include "game/System/Audio/Core/Listener.h"

#include "game/System/Audio/Core/System.h"

namespace Audio {

int Listener::Create(int id) {
    m_fmodID = id;
    return Ok;
}

int Listener::Update(float, const float* position, const float* velocity, const float* forward, const float* up) {
    float before[3];
    GetPosition(before);
    const FMOD_VECTOR place = ToVector(position ? position : before);
    // The old position must be read before the new one is set. Going from (1, 0, 0) to (3, 0, 0)
    // gives (2, 0, 0); without a position the difference is zero.
    const FMOD_VECTOR speed =
        velocity ? ToVector(velocity) : FMOD_VECTOR{place.x - before[0], place.y - before[1], place.z - before[2]};
    const FMOD_VECTOR ahead = forward ? ToVector(forward) : FMOD_VECTOR{}, above = up ? ToVector(up) : FMOD_VECTOR{};
    System::GetInstance()->GetFMODEventSystem()->set3DListenerAttributes(
        m_fmodID, &place, &speed, forward ? &ahead : nullptr, up ? &above : nullptr);
    return Ok;
}

void Listener::GetPosition(float* xyz) const {
    FMOD_VECTOR position{};
    System::GetInstance()->GetFMODSystem()->get3DListenerAttributes(m_fmodID, &position, nullptr, nullptr, nullptr);
    FromVector(position, xyz);
}

}  // namespace Audio
