/*
 * Keeps the list of directional lights and runs a gathered light for a single model.
 * CreateFromClump collects the lit atomics, and the constructor ties them to a new light by a
 * shared channel bit. Update then asks CFastLightSource for the sum of the sources at the model's
 * place and turns it into direction and colour.
 */
#include "game/Objects/Lights/CFastLight.h"

#include <algorithm>

#include "game/Objects/Lights/CFastLightSource.h"
#include "game/Objects/Lights/LightParts.h"
#include "game/System/Core/DebugChannels.h"
#include "libs/Quorve/Graphics/bravelcommon.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpWorld.h"

RpLight* CFastLight::m_Lights[kMaxLights];
int CFastLight::m_LightCount = 0;

static void TellOfSun(const RpLight* light) {
    DBG_SECTION(DCS_GFX, "RegisterLight(%X,%d) %d", static_cast<unsigned>(reinterpret_cast<uintptr_t>(light)),
                RpLightGetType(light), CFastLight::m_LightCount);
}

void CFastLight::RegisterLight(RpLight* light) {
    if (RpLightGetType(light) != rpLIGHTDIRECTIONAL) return;
    if (m_LightCount < kMaxLights) m_Lights[m_LightCount++] = light;
    TellOfSun(light);
}

void CFastLight::DeRegisterLight(RpLight* light) {
    if (RpLightGetType(light) != rpLIGHTDIRECTIONAL) return;
    RpLight** end = m_Lights + m_LightCount;
    if (RpLight** found = std::find(m_Lights, end, light); found != end) {
        // Closes the gap and keeps the order: with four lights, removing the second moves the
        // third and fourth down and leaves a count of three.
        std::copy(found + 1, end, found);
        --m_LightCount;
    }
    TellOfSun(light);
}

OwnedPtr<CFastLight> CFastLight::CreateFromClump(RpClump* clump) {
    StLitAtomicRef lit;
    for (RpAtomic* atomic : clump->atomics) {
        const RpGeometry* geometry = RpAtomicGetGeometry(atomic);
        if (geometry && geometry->flags & rpGEOMETRYLIGHT && lit.count < kMaxAtomics) lit.atomics[lit.count++] = atomic;
    }
    return OwnedPtr(lit.count ? new CFastLight(lit) : nullptr);
}

CFastLight::CFastLight(const StLitAtomicRef& lit) : m_AtomicCount(lit.count) {
    m_Light = Lights::CreateLight(rpLIGHTDIRECTIONAL);
    if (RpWorld* world = Lights::GetActiveWorld()) RpWorldAddLight(world, m_Light);
    // Looks through channels 2 to 7; the first free one, say 4, gives the bit 0x10. When all are
    // taken m_Channel stays 0. The atomics also keep channel 0, so lights on that channel still
    // reach them.
    CFastLight** free = std::find(s_Channels + kFirstChannel, s_Channels + kChannels, nullptr);
    if (free != s_Channels + kChannels) {
        *free = this;
        m_Channel = static_cast<int>(free - s_Channels);
    }
    RpLightSetFlags(m_Light, 1u << m_Channel);
    for (int i = 0; i < lit.count; ++i) RwBravelAtomicSetLightMask(lit.atomics[i], 1u << m_Channel | rpLIGHTCHANNEL0);
}

// A light that found no free channel clears slot 0, which is never handed out.
CFastLight::~CFastLight() { s_Channels[m_Channel] = nullptr; }

void CFastLight::Update(float, const RwV3d* position) {
    const auto [direction, sum] = CFastLightSource::GatherAt(*position);
    // Without a direction, because no source reaches the model or because they cancel out, the
    // light goes dark. A later call with a direction sets the channel bit again.
    if (!(RwV3dLength(direction) > 0)) return RpLightSetFlags(m_Light, 0);
    const RwRGBAReal color{std::min(sum.x, 1.0f), std::min(sum.y, 1.0f), std::min(sum.z, 1.0f), 0};
    RpLightSetFlags(m_Light, 1u << m_Channel);
    RpLightSetColor(m_Light, &color);
    Lights::AimFrame(RpLightGetFrame(m_Light), direction, {0, 1, 0});
}
