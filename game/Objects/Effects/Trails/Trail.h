// The ribbon that a moving weapon leaves behind. It doesn't yet.
#pragma once

#include <cstdint>

#include "platform/rw/math/RwMatrix.h"

class CZone;
struct RpClump;
struct RWSDef;

namespace Effects {

struct TrailInfo {
    uint8_t num_locators = 0;
    uint16_t locators[8] = {};
    const RWSDef* rws = nullptr;
    RpClump* source_clump = nullptr;  // may be null
};

class Trail {
public:
    Trail(const TrailInfo& info, CZone*, bool) : m_Info(info) {}
    void Update(const RwV3d*, float, const RwMatrix*) { m_Dead = m_Dying; }
    void FadeToKill() { m_Dying = true; }
    bool IsDying() const { return m_Dying; }
    bool IsDead() const { return m_Dead; }
    int NumLocators() const { return m_Info.num_locators; }
    uint16_t GetLocator(int index) const { return m_Info.locators[index]; }
    void ImediateRender() {}

private:
    TrailInfo m_Info;
    bool m_Dying = false, m_Dead = false;
};

}  // namespace Effects
