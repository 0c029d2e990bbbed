// A polygon on the ground that a trigger is made of.
#pragma once

#include <vector>

#include "platform/rw/math/RwTypes.h"

namespace RWS {
class CAttributePacket;
}

namespace PolygonArea {

struct RwPolygonAreaDef {
    std::vector<RwV3d> vertexlist;
};

class PolygonAreaHandler {
public:
    void LoadResource(const RWS::CAttributePacket& packet);  // the first one that is attached

    const RwPolygonAreaDef* GetData() const { return m_data; }  // null without one
    const RwBBox& GetBoundingBox() const { return m_boundingBox; }
    void Render(bool markVertices) const;  // its outline, with the debug tools

private:
    const RwPolygonAreaDef* m_data = nullptr;
    RwBBox m_boundingBox{};
};

}  // namespace PolygonArea
