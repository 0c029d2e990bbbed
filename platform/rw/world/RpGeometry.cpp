/*
 * Makes, shares, changes and reads or writes geometries. A geometry is counted by reference and in
 * turn holds a reference to each material in its list, so one geometry can serve many atomics.
 * Changes to its arrays go between RpGeometryLock and RpGeometryUnlock, which brings the bounding
 * spheres up to date and notes what was changed. The flags say which arrays there should be:
 * creation sizes the arrays by them, and RpGeometryIo checks them against what the chunk held.
 */
#include "platform/rw/world/RpGeometry.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "platform/rw/core/PluginRegistry.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/ObjectIo.h"
#include "platform/rw/world/RpAtomic.h"

RW_DEFINE_PLUGIN_FUNCTIONS(RpGeometry)

static PluginRegistry<RpGeometry>& GeometryPlugins() { return PluginRegistry<RpGeometry>::Instance(); }

RpGeometry* RpGeometryCreate(RwInt32 numVertices, RwInt32 numTriangles, RwUInt32 flags) {
    RpGeometry* geometry = GeometryPlugins().Create();
    if (!geometry) {
        return nullptr;
    }
    geometry->flags = flags;
    geometry->mesh.vertices.resize(numVertices);
    geometry->mesh.triangles.resize(numTriangles);
    geometry->mesh.normals.resize(flags & rpGEOMETRYNORMALS ? numVertices : 0);
    geometry->mesh.prelights.resize(flags & rpGEOMETRYPRELIT ? numVertices : 0);
    // The flag for two sets wins when both are given; with neither there are none.
    geometry->mesh.texCoords.resize(flags & rpGEOMETRYTEXTURED2 ? 2 : flags & rpGEOMETRYTEXTURED ? 1 : 0);
    for (std::vector<RwTexCoords>& set : geometry->mesh.texCoords) {
        set.resize(numVertices);
    }
    return geometry;
}

RpGeometry* RpGeometryClone(const RpGeometry* geometry) {
    RpGeometry* clone = GeometryPlugins().Create();
    if (!clone) {
        return nullptr;
    }
    clone->flags = geometry->flags;
    clone->mesh = geometry->mesh;
    clone->boundingSphere = geometry->boundingSphere;
    // The materials are shared, not copied, and each takes a reference for the clone. That is why
    // this goes through RpGeometryAddMaterial and doesn't assign the list.
    for (RpMaterial* material : geometry->materials) {
        RpGeometryAddMaterial(clone, material);
    }
    if (!GeometryPlugins().Copy(clone, geometry)) {
        RpGeometryDestroy(clone);
        return nullptr;
    }
    return clone;
}

void RpGeometryDestroy(RpGeometry* geometry) {
    // Each call gives up one reference, and only the last one goes on to destroy.
    if (!geometry || --geometry->refCount > 0) {
        return;
    }
    // The list is copied because the geometry is gone after the next step. The materials are let
    // go after that, so plug-ins can still use them while they end.
    const std::vector<RpMaterial*> materials = geometry->materials;
    GeometryPlugins().Destroy(geometry);
    for (RpMaterial* material : materials) {
        RpMaterialDestroy(material);
    }
}

RpGeometry* RpGeometryAddRef(RpGeometry* geometry) {
    ++geometry->refCount;
    return geometry;
}

// The centre is that of the box, so the sphere needn't be the smallest one. Squared lengths are
// compared and one root is taken at the end: vertices at x = 0 and x = 2 give centre 1 and radius
// 1.
static RwSphere SphereAround(const RpMesh& mesh) {
    const RwBBox box = RpMeshGetBBox(mesh);
    const RwV3d center = (box.inf + box.sup) * 0.5f;
    RwReal farthest = 0;
    for (const RwV3d& vertex : mesh.vertices) {
        farthest = std::max(farthest, RwV3dDotProduct(vertex - center, vertex - center));
    }
    return {center, std::sqrt(farthest)};
}

RpGeometry* RpGeometryLock(RpGeometry* geometry, RwInt32 lockMode) {
    // Locks add up as bits and aren't counted, so a single unlock ends them all.
    geometry->locked |= lockMode;
    return geometry;
}

RpGeometry* RpGeometryUnlock(RpGeometry* geometry) {
    if (geometry->locked & rpGEOMETRYLOCKVERTICES) {
        const RwSphere before = std::exchange(geometry->boundingSphere, SphereAround(geometry->mesh));
        for (RpAtomic* atomic = geometry->atomics; atomic; atomic = atomic->nextOfGeometry) {
            // Only atomics that still have the geometry's former sphere, bit for bit, get the new
            // one. A sphere that was set for an atomic alone stays.
            if (std::memcmp(&atomic->boundingSphere, &before, sizeof before) == 0) {
                *RpAtomicGetBoundingSphere(atomic) = geometry->boundingSphere;
            }
        }
    }
    // Collected over several unlocks; nothing here clears it.
    geometry->changed |= geometry->locked;
    geometry->locked = 0;
    return geometry;
}

RwUInt32 RpGeometryGetFlags(const RpGeometry* geometry) { return geometry->flags; }
// Changes no array, so the caller has to see that the arrays fit the new flags.
void RpGeometrySetFlags(RpGeometry* geometry, RwUInt32 flags) { geometry->flags = flags; }

template <class T>
static T* DataOrNull(std::vector<T>& array) {
    // An empty vector may give a pointer that isn't null, so callers couldn't tell from data()
    // alone that there is nothing.
    return array.empty() ? nullptr : array.data();
}

RwInt32 RpGeometryGetNumVertices(const RpGeometry* geometry) {
    return static_cast<RwInt32>(geometry->mesh.vertices.size());
}
RwV3d* RpGeometryGetVertices(RpGeometry* geometry) { return DataOrNull(geometry->mesh.vertices); }
RwRGBA* RpGeometryGetPreLightColors(RpGeometry* geometry) { return DataOrNull(geometry->mesh.prelights); }
RpTriangle* RpGeometryGetTriangles(RpGeometry* geometry) { return DataOrNull(geometry->mesh.triangles); }

RwInt32 RpGeometryGetNumMaterials(const RpGeometry* geometry) {
    return static_cast<RwInt32>(geometry->materials.size());
}

RpMaterial* RpGeometryGetMaterial(const RpGeometry* geometry, RwInt32 index) {
    return index >= 0 && index < RpGeometryGetNumMaterials(geometry) ? geometry->materials[index] : nullptr;
}

RwInt32 RpGeometryAddMaterial(RpGeometry* geometry, RpMaterial* material) {
    // A material that is already in the list is added again, with a reference of its own, so
    // earlier indices stay valid.
    geometry->materials.push_back(RpMaterialAddRef(material));
    return RpGeometryGetNumMaterials(geometry) - 1;
}

void RpGeometrySetMaterial(RpGeometry* geometry, RwInt32 index, RpMaterial* material) {
    if (RpMaterial* before = RpGeometryGetMaterial(geometry, index)) {
        // The new reference comes first: if the same material is set again and this was its last
        // reference, the other order would destroy it. An index out of range takes no reference.
        geometry->materials[index] = RpMaterialAddRef(material);
        RpMaterialDestroy(before);
    }
}

void RpGeometryForAllMaterials(RpGeometry* geometry, RpMaterial* (*callback)(RpMaterial*, void*), void* data) {
    // Goes by index and asks for the size each time, so a callback may add materials while the
    // walk runs.
    for (size_t i = 0; i < geometry->materials.size(); ++i) {
        if (!callback(geometry->materials[i], data)) {
            return;
        }
    }
}

static bool HasWhatItsFlagsSay(const RpGeometry& geometry) {
    const RpMesh& mesh = geometry.mesh;
    const size_t sets = geometry.flags & rpGEOMETRYTEXTURED2 ? 2 : geometry.flags & rpGEOMETRYTEXTURED ? 1 : 0;
    // More texture sets than the flags ask for are accepted, but colours and normals must match
    // the number of vertices exactly when their flag is set.
    return mesh.texCoords.size() >= sets &&
           !(geometry.flags & rpGEOMETRYPRELIT && mesh.prelights.size() != mesh.vertices.size()) &&
           !(geometry.flags & rpGEOMETRYNORMALS && mesh.normals.size() != mesh.vertices.size());
}

void RpGeometryIo(ChunkIo& io, RpGeometry*& geometry) {
    if (io.IsReading()) {
        // Starts empty, as the chunk brings the flags and arrays. After earlier damage nothing is
        // made and the caller gets null.
        geometry = io.IsGood() ? RpGeometryCreate(0, 0, 0) : nullptr;
        io.Require(geometry != nullptr);
    }
    io.Chunk(kRpGeometryChunk, [&](RwUInt32) {
        io.Value(geometry->flags);
        io.Value(geometry->boundingSphere);
        RpMaterialListIo(io, geometry->materials);
        // Needs the number of materials, so their list has to come before the mesh.
        RpMeshIo(io, geometry->mesh, geometry->materials.size());
        io.Require(HasWhatItsFlagsSay(*geometry));
        GeometryPlugins().Extension(io, *geometry);
    });
}
