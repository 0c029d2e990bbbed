/*
 * Measures a mesh, and reads or writes it through one sequence of calls, so that both directions
 * share the same layout.
 */
#include "platform/rw/world/RpMesh.h"

#include <algorithm>

#include "platform/rw/math/RwBBox.h"
#include "platform/rw/world/ObjectIo.h"

RwBBox RpMeshGetBBox(const RpMesh& mesh) {
    RwBBox box;
    RwBBoxCalculate(&box, mesh.vertices.data(), static_cast<RwInt32>(mesh.vertices.size()));
    return box;
}

// With 4 vertices, normals must number 0 or 4, and a triangle may name vertex 3 but not 4. Later
// code can then index without checking.
static bool IsSound(const RpMesh& mesh, size_t numMaterials) {
    const size_t count = mesh.vertices.size();
    const auto fits = [&](const auto& array) { return array.empty() || array.size() == count; };
    return fits(mesh.normals) && fits(mesh.prelights) && mesh.texCoords.size() <= kRpMaxTexCoordSets &&
           std::all_of(mesh.texCoords.begin(), mesh.texCoords.end(), fits) &&
           std::all_of(mesh.triangles.begin(), mesh.triangles.end(), [&](const RpTriangle& triangle) {
               return triangle.matIndex < numMaterials &&
                      *std::max_element(triangle.vertIndex, triangle.vertIndex + 3) < count;
           });
}

void RpMeshIo(ChunkIo& io, RpMesh& mesh, size_t numMaterials) {
    io.Array(mesh.vertices);
    io.Array(mesh.normals);
    io.Array(mesh.prelights);
    io.Count(mesh.texCoords, 4);
    for (std::vector<RwTexCoords>& set : mesh.texCoords) {
        io.Array(set);
    }
    io.Array(mesh.triangles);
    // Comes last because it compares the arrays with each other. The number of materials must be
    // known before the mesh is read.
    io.Require(IsSound(mesh, numMaterials));
}
