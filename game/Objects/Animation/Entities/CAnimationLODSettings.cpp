#include "game/Objects/Animation/Entities/CAnimationLODSettings.h"

#include <iterator>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"

namespace Animation {

const RWS::ClassId CAnimationLODSettings::kClassId =
    RWS::CClassFactory::Registrar<CAnimationLODSettings>("CAnimationLODSettings");

const RWS::AttributeTable<CAnimationLODSettings> CAnimationLODSettings::kAttributes = {
    {0, 3, &CAnimationLODSettings::ReadDistance},
};

CAnimationLODSettings::CAnimationLODSettings(const RWS::CAttributePacket&) {
    RWS_ASSERT(!m_settingsInstance, "Error: you can't use more than one instance of animation LOD settings");
    m_settingsInstance = this;
}

void CAnimationLODSettings::ReadDistance(const RWS::CAttributeCommand& command) {
    const uint32_t band = command.GetCommandId();
    const float distance = command.GetAs_float();
    (band < std::size(m_LODDistance) ? m_LODDistance[band] : m_noUpdatesDistance) = distance * distance;
}

// The last band is the nearest: with rising distances, as by default, no frame or two are skipped, never one.
unsigned CAnimationLODSettings::GetLODSkips(float distanceSquared) const {
    if (distanceSquared < m_LODDistance[2]) return 0;
    return distanceSquared < m_LODDistance[1] ? 1 : 2;
}

}  // namespace Animation
