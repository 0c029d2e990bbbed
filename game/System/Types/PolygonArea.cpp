/*
 * Finds the polygon that a packet refers to, computes the box around it and draws its outline for
 * debugging. The handler keeps only a pointer, so the resource has to outlive its use here.
 */
#include "game/System/Types/PolygonArea.h"

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/System/Core/Debug.h"
#include "game/System/toolkits/debugtools/DebugTools.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"

namespace PolygonArea {

void PolygonAreaHandler::LoadResource(const RWS::CAttributePacket& packet) {
    m_data = RWS::CSystemCommands::FindResource<const RwPolygonAreaDef>(packet, "rwID_POLYAREA");
    RWS_ASSERT(m_data, "A \"" << packet.GetClassName() << "\" has no polygon");
    // The box keeps its former value in this case, so check GetData before relying on it.
    if (!m_data) return;
    RwBBoxCalculate(&m_boundingBox, m_data->vertexlist.data(), static_cast<RwInt32>(m_data->vertexlist.size()));
}

void PolygonAreaHandler::Render(bool markVertices) const {
    constexpr float kMarkRadius = 0.2f;
    for (size_t i = 0; m_data && i < m_data->vertexlist.size(); ++i) {
        const RwV3d &from = m_data->vertexlist[i], &to = m_data->vertexlist[(i + 1) % m_data->vertexlist.size()];
        // Each side is a sliver, 0.2 high at its start and narrowing to a point at its end.
        RWS::DebugTools::Triangle(from, from + RwV3d{0, kMarkRadius, 0}, to, 255, 255, 0);
        if (markVertices) RWS::DebugTools::Ellipsoid(from, kMarkRadius, kMarkRadius, kMarkRadius, 255, 0, 0);
    }
}

}  // namespace PolygonArea
