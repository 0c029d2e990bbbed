#include "game/QuorveFrameWork/GeometryPlugin/cGeometryData.h"

#include <optional>

#include "platform/rw/RpGeometry.h"

using Record = std::optional<cGeometryData>;

static RwInt32 s_offset = -1;

bool GeometryDataPluginAttach() {
    constexpr RwUInt32 kId = 0xFE02;  // never written to a stream
    if (s_offset < 0) s_offset = RwRegisterRecord<Record, RpGeometry>(RpGeometryRegisterPlugin, kId);
    return s_offset >= 0;
}

const cGeometryData* RpGeometryGetData(RpGeometry* geometry) {
    if (s_offset < 0) return nullptr;
    Record& record = *RwPluginRecord<Record>(geometry, s_offset);
    if (!record) record = cGeometryData{RpMeshGetBBox(geometry->mesh)};
    return &*record;
}
