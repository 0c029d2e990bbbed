/*
 * Keeps a table of cue names by ground, filled from the level's data, and plays the fitting one
 * through the relay that the caller passes in.
 */
#include "game/Objects/Audio/MaterialMap.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Audio/CAudioRelay.h"

namespace Audio {

const RWS::ClassId MaterialMap::kClassId = RWS::CClassFactory::Registrar<MaterialMap>("MaterialMap");

// From carpet to wood; the marsh has no sound.
const RWS::AttributeTable<MaterialMap> MaterialMap::kAttributes = {
    {1, 6, RWS::Elements<&MaterialMap::m_cueNames, 1>},
    {8, 17, RWS::Elements<&MaterialMap::m_cueNames, 1>},
};

MaterialMap::MaterialMap() {
    RWS_ASSERT(!ms_pInstance, "Audio::MaterialMap::MaterialMap - Instance already created (2 behaviours present)");
    ms_pInstance = this;
}

MaterialMap::~MaterialMap() {
    // If a second map has taken over the pointer, the end of the first must not clear it.
    if (ms_pInstance == this) ms_pInstance = nullptr;
}

MaterialMap* MaterialMap::Instance() {
    RWS_ASSERT(ms_pInstance, "Audio::MaterialMap::Instance - Instance does not exist");
    return ms_pInstance;
}

void MaterialMap::PlayFootStep(const NVec3& position, SurfaceTags::E_SurfaceType surface, CAudioRelay* relay) const {
    const RwV3d place = position;
    // Surfaces 6 and 7 both give entry 3, and 49 is the last that fits into 25 entries. The sign
    // is tested first because -1 / 2 is 0 and would pass as the first ground.
    if (relay && surface >= 0 && surface / 2 < kGrounds)
        relay->PlaySound(m_cueNames[surface / 2], &place, Channel::Free, false, false);
}

}  // namespace Audio
