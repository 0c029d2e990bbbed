// Drives a number of its owner's from one value to another. Times are milliseconds.
#pragma once

#include "game/UI/Hud/Values/Numbers.h"

namespace HUD {

class cAnim {
public:
    virtual void Update(float dt) = 0;
    bool Finished() const { return !m_var || fEqual(*m_var, m_dst, 0.000001f); }
    void SetVar(float* var) {
        m_var = var;
        if (m_var) *m_var = m_start;
    }
    float* GetVar() const { return m_var; }
    void Finish() {
        if (m_var) *m_var = m_dst;
    }

protected:
    ~cAnim() = default;

    float m_start = 0, m_dst = 0, m_speed = 0, m_min = 0, m_max = 0;
    float* m_var = nullptr;
};

// At one speed. Without a time it is over at the first step above 0.
class cAnimLerp final : public cAnim {
public:
    void Init(float start, float dst, float time, float* var) {
        m_start = start, m_dst = dst;
        m_min = Min(start, dst), m_max = Max(start, dst);
        m_speed = time > 0 ? (dst - start) / time : 0;
        SetVar(var);
    }
    void Update(float dt) override {
        if (m_var && dt > 0) *m_var = m_speed != 0 ? Clamp(*m_var + m_speed * dt, m_min, m_max) : m_dst;
    }
};

}  // namespace HUD
