#include "game/Objects/Lights/CFastLight.h"

#include <algorithm>

#include "platform/rw/world/RpLight.h"

RpLight* CFastLight::m_Lights[kMaxLights];
int CFastLight::m_LightCount = 0;

void CFastLight::RegisterLight(RpLight* light) {
    if (RpLightGetType(light) == rpLIGHTDIRECTIONAL && m_LightCount < kMaxLights) m_Lights[m_LightCount++] = light;
}

void CFastLight::DeRegisterLight(RpLight* light) {
    RpLight** end = m_Lights + m_LightCount;
    RpLight** found = std::find(m_Lights, end, light);
    if (found == end) return;
    std::copy(found + 1, end, found);
    --m_LightCount;
}
