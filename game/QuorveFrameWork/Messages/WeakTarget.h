// The base of whatever a WeakPtr may point to. Main thread only.
#pragma once

#include <cstdint>

#include "game/QuorveFrameWork/CountedPtr.h"

namespace RWS {

// What a target leaves behind for the weak pointers to it.
struct LifeSign {
    bool alive = true;
    uint32_t holders = 0;
};

class WeakTarget {
public:
    WeakTarget() = default;
    WeakTarget(const WeakTarget&) = delete;
    WeakTarget& operator=(const WeakTarget&) = delete;

    const CountedPtr<LifeSign>& GetLifeSign() {
        if (!m_lifeSign) m_lifeSign = CountedPtr(new LifeSign);
        return m_lifeSign;
    }

protected:
    ~WeakTarget() {
        if (m_lifeSign) m_lifeSign->alive = false;
    }

private:
    CountedPtr<LifeSign> m_lifeSign;  // made when somebody asks
};

}  // namespace RWS
