// Loads polygon areas: 8 unused bytes, the number of corners, and their places.
#pragma once

#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/System/Types/PolygonArea.h"

namespace ResourceLoader {

class CPolyAreaStreamLoader {
public:
    class CResource : public RWS::CResource {
    public:
        CResource(PolygonArea::RwPolygonAreaDef area, uint32_t size)
            : RWS::CResource(&m_area, size), m_area(std::move(area)) {}

    private:
        PolygonArea::RwPolygonAreaDef m_area;
    };

    static RWS::CResource* Load(const RWS::ResourceSource& source);
};

}  // namespace ResourceLoader
