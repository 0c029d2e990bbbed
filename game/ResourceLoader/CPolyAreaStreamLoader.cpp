/*
 * Reads a polygon area's corners into a vector that the resource holds by value, so they are freed
 * with it.
 */
#include "game/ResourceLoader/CPolyAreaStreamLoader.h"

#include "platform/rw/core/RwStream.h"

namespace ResourceLoader {

RWS::CResource* CPolyAreaStreamLoader::Load(const RWS::ResourceSource& source) {
    RwInt32 count = 0;
    if (!RwStreamSkip(source.stream, 8) || !RwStreamReadInt32(source.stream, &count, sizeof count)) return nullptr;
    const RwUInt32 left = RwStreamGetLength(source.stream) - RwStreamGetPosition(source.stream);
    // Checked before any memory is taken: with 30 bytes left and 12 to a corner, 2 corners pass
    // and 3 don't.
    if (count < 0 || static_cast<RwUInt32>(count) > left / sizeof(RwV3d)) return nullptr;
    PolygonArea::RwPolygonAreaDef area;
    area.vertexlist.resize(static_cast<size_t>(count));
    for (RwV3d& corner : area.vertexlist) RwStreamReadReal(source.stream, &corner.x, sizeof corner);
    return new CResource(std::move(area), source.size);
}

}  // namespace ResourceLoader
