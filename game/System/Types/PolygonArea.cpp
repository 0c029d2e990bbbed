#include "game/System/Types/PolygonArea.h"

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/math/RwBBox.h"

namespace PolygonArea {

void PolygonAreaHandler::LoadResource(const RWS::CAttributePacket& packet) {
    m_data = RWS::CSystemCommands::FindResource<const RwPolygonAreaDef>(packet, "rwID_POLYAREA");
    RWS_ASSERT(m_data, "A \"" << packet.GetClassName() << "\" has no polygon");
    if (!m_data) return;
    RwBBoxCalculate(&m_boundingBox, m_data->vertexlist.data(), static_cast<RwInt32>(m_data->vertexlist.size()));
}

}  // namespace PolygonArea
