// The sound of a step on each kind of ground. A kind and its twin without marks share one. There is one map at a time.
#pragma once

#include "game/Objects/Effects/SurfaceTags.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace Audio {

class CAudioRelay;

class MaterialMap : public RWS::Entity<MaterialMap, CBaseBehaviour> {
public:
    MaterialMap();
    ~MaterialMap() override;
    static MaterialMap* Instance();  // null, with an assertion, when there is none

    void PlayFootStep(const NVec3& position, SurfaceTags::E_SurfaceType surface, CAudioRelay* relay) const;

private:
    static constexpr int kGrounds = 25;
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<MaterialMap> kAttributes;
    static inline MaterialMap* ms_pInstance = nullptr;

    const char* m_cueNames[kGrounds] = {};
};

}  // namespace Audio
