/*
 * Packs a mesh's separate arrays into one interleaved block, groups its triangles by material and
 * loads both onto the chip. The block stays in memory as the master copy: prelit colours are
 * halved in it, and a pose is laid over a copy of it. WantHalvedPrelight only notes a wish, which
 * _rwDlVtxFmtSetup carries out at the draw. The chip's vertices are loaded again only if the
 * colours changed, a pose is given or the last draw left one there.
 */
#include "platform/rw/pipe/RxGameCubeVertexBuffer.h"

#include <algorithm>
#include <cstring>

namespace {

// Writes one value per vertex, a stride apart. An empty array writes nothing, which leaves the
// bytes of arrays that a pose lacks as they were.
template <class T>
void Spread(const std::vector<T>& values, std::vector<RwUInt8>& vertices, RwUInt8 offset, RwUInt8 stride) {
    RwUInt8* to = vertices.data() + offset;
    for (const T& value : values) {
        std::memcpy(to, &value, sizeof value);
        to += stride;
    }
}

// Each attribute starts where the one before it ended. With 12-byte vectors, 4-byte colours and
// 8-byte coordinates, a mesh that has normals, colours and one coordinate set gets offsets 0, 12,
// 24 and 28 and stride 36. Offsets and stride are single bytes, so a vertex can't exceed 255.
gx::VertexFormat FormatOf(const RpMesh& mesh) {
    gx::VertexFormat format;
    const auto add = [&](size_t size) {
        const RwUInt8 offset = format.stride;
        format.stride = static_cast<RwUInt8>(format.stride + size);
        return offset;
    };
    format.position = add(sizeof(RwV3d));
    if (!mesh.normals.empty()) {
        format.normal = add(sizeof(RwV3d));
    }
    if (!mesh.prelights.empty()) {
        format.color[0] = add(sizeof(RwRGBA));
    }
    for (size_t set = 0; set < mesh.texCoords.size(); ++set) {
        format.coord[set] = add(sizeof(RwTexCoords));
    }
    return format;
}

void Interleave(const RpMesh& mesh, const gx::VertexFormat& format, std::vector<RwUInt8>& vertices) {
    const auto spread = [&](const auto& values, RwUInt8 offset) { Spread(values, vertices, offset, format.stride); };
    spread(mesh.vertices, format.position);
    spread(mesh.normals, format.normal);
    spread(mesh.prelights, format.color[0]);
    for (size_t set = 0; set < mesh.texCoords.size(); ++set) {
        spread(mesh.texCoords[set], format.coord[set]);
    }
}

template <class Change>
void ChangeColors(const RxGameCubeVertexAttribute& colors, const Change& change) {
    RwUInt8* color = colors.data;
    for (RwUInt32 i = 0; i < colors.Count; ++i, color += colors.stride) {
        // Three of the four bytes are changed; alpha follows them and stays.
        std::transform(color, color + 3, color, change);
    }
}

}  // namespace

void RwBravelRVLHDRPrelightApply(const RxGameCubeVertexAttribute& colors) {
    ChangeColors(colors, [](RwUInt8 value) { return static_cast<RwUInt8>(value >> 1); });
}

// Only for colours that were halved before: 201 became 100 and returns as 200, but an unhalved 200
// would double to 400 and wrap to 144.
void RwBravelRVLHDRPrelightRemove(const RxGameCubeVertexAttribute& colors) {
    ChangeColors(colors, [](RwUInt8 value) { return static_cast<RwUInt8>(value << 1); });
}

// The size of the block needs the stride, so format must stay declared before vertices.
RxGameCubeVertexBuffer::RxGameCubeVertexBuffer(const RpMesh& mesh)
    : format(FormatOf(mesh)), vertices(mesh.vertices.size() * format.stride) {
    Interleave(mesh, format, vertices);
    std::vector<RwUInt16> indices(mesh.triangles.size() * 3);
    SortTriangles(mesh, indices);
    buffer = OwnedPtr(
        new gx::VertexBuffer(format, vertices.data(), NumVertices(), indices.data(), static_cast<int>(indices.size())));
    RwResourcesCount(static_cast<RwInt32>(vertices.size()));
}

// Takes back what the constructor counted, so the block must not change its size in between.
RxGameCubeVertexBuffer::~RxGameCubeVertexBuffer() { RwResourcesCount(-static_cast<RwInt32>(vertices.size())); }

// Within a material the triangles keep their order.
void RxGameCubeVertexBuffer::SortTriangles(const RpMesh& mesh, std::vector<RwUInt16>& indices) {
    // A counting sort: count the indices of each material, turn the counts into start positions,
    // then copy each triangle to its material's next free place. Triangles with materials 2, 0, 2
    // give counts 3, 0, 6 and starts 0, 3, 3, so the second triangle comes first.
    for (const RpTriangle& triangle : mesh.triangles) {
        if (meshes.size() <= triangle.matIndex) {
            meshes.resize(triangle.matIndex + 1);
        }
        meshes[triangle.matIndex].numIndices += 3;
    }
    RwInt32 first = 0;
    for (size_t i = 0; i < meshes.size(); ++i) {
        meshes[i] = {static_cast<RwUInt16>(i), first, meshes[i].numIndices};
        first += meshes[i].numIndices;
    }
    std::vector<RwInt32> ends(meshes.size());
    std::transform(meshes.begin(), meshes.end(), ends.begin(), [](const Mesh& m) { return m.firstIndex; });
    for (const RpTriangle& triangle : mesh.triangles) {
        std::copy_n(triangle.vertIndex, 3, &indices[ends[triangle.matIndex]]);
        ends[triangle.matIndex] += 3;
    }
    // Unused materials go last, because until here a mesh's position is its material number.
    // Afterwards only its material field tells.
    std::erase_if(meshes, [](const Mesh& m) { return m.numIndices == 0; });
}

void RxGameCubeVertexBuffer::WantHalvedPrelight(bool halved) {
    flags = halved ? flags | kWantsHalves : flags & ~kWantsHalves;
}

void RxGameCubeVertexBuffer::_rwDlVtxFmtSetup(const RpMesh* pose) {
    const bool wants = flags & kWantsHalves, halved = flags & kIsHalved;
    // A mesh without prelit colours has nothing to convert, and its kIsHalved flag stays unset.
    if (wants != halved && format.color[0] != gx::VertexFormat::kAbsent) {
        (wants ? RwBravelRVLHDRPrelightApply : RwBravelRVLHDRPrelightRemove)(
            {vertices.data() + format.color[0], static_cast<RwUInt32>(NumVertices()), format.stride});
        flags ^= kIsHalved;
        m_isStale = true;
    }
    if (pose) {
        // One scratch block serves all buffers and keeps its memory between draws, so two of these
        // calls must not overlap. The pose must have as many vertices as the mesh.
        static std::vector<RwUInt8> posed;
        posed = vertices;
        Interleave(*pose, format, posed);
        // Colours that come with the pose are at full strength and have to be halved here; those
        // copied from the block already are.
        if (flags & kIsHalved && !pose->prelights.empty()) {
            RwBravelRVLHDRPrelightApply(
                {posed.data() + format.color[0], static_cast<RwUInt32>(NumVertices()), format.stride});
        }
        buffer->load(posed.data(), NumVertices());
    } else if (m_isStale) {
        buffer->load(vertices.data(), NumVertices());
    }
    // After a pose the chip no longer holds the mesh's own vertices, so the next draw without one
    // has to load them again.
    m_isStale = pose != nullptr;
}
