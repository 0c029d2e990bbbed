// What all files of the sound layer share.
#pragma once

#include <cmath>
#include <mutex>
#include <type_traits>

#include "platform/sound/sound.h"

namespace sound {

constexpr int kRate = 48000;
constexpr int kBlock = 240;  // frames mixed at once, whatever the device asks for
constexpr int kMaxWaveRate = 192000;

// Held around the mix, and around each call that changes what the mix reads or reads what it changes.
class Lock {
    static inline std::recursive_mutex s_mutex;  // the layer's calls use one another
    std::lock_guard<std::recursive_mutex> m_guard{s_mutex};
};

// Unlike std::clamp it lets no NaN through.
inline float limit(float value, float low, float high) { return value > low ? (value < high ? value : high) : low; }

template <class T>
FMOD_RESULT give(T* result, std::type_identity_t<T> value) {
    if (result) *result = value;
    return FMOD_OK;
}

template <class T>
FMOD_RESULT setLocked(T& field, std::type_identity_t<T> value) {
    const Lock lock;
    field = value;
    return FMOD_OK;
}

inline void takeVector(FMOD_VECTOR& field, const FMOD_VECTOR* value) {
    if (value && std::isfinite(value->x + value->y + value->z)) field = *value;
}

}  // namespace sound
