// A mesh as the chip draws it: its vertices in one piece, its triangles sorted by material.
#pragma once

#include "platform/gx/VertexBuffer.h"
#include "platform/rw/core/RwResources.h"
#include "platform/rw/world/RpMesh.h"

// One attribute of many vertices.
struct RxGameCubeVertexAttribute {
    RwUInt8* data;
    RwUInt32 Count, stride;
};
// Halves the colours, alpha apart, and doubles them again; odd values lose their lowest bit.
void RwBravelRVLHDRPrelightApply(const RxGameCubeVertexAttribute& colors);
void RwBravelRVLHDRPrelightRemove(const RxGameCubeVertexAttribute& colors);

struct RxGameCubeVertexBuffer : RwResEntry {
    enum Flag : RwUInt32 {
        kIsHalved = 0x100,  // the prelit colours
        kWantsHalves = 0x200,
        kMissesLights = 0x400,  // more shine on it than the chip has
    };
    struct Mesh {
        RwUInt16 material;
        RwInt32 firstIndex, numIndices;
    };

    explicit RxGameCubeVertexBuffer(const RpMesh& mesh);
    ~RxGameCubeVertexBuffer() override;

    void WantHalvedPrelight(bool halved);
    // Brings the chip's vertices up to date for a draw; the arrays that a pose has replace the mesh's own.
    void _rwDlVtxFmtSetup(const RpMesh* pose);

    const RwUInt32 version = ++s_made;  // no other one has it
    RwUInt32 flags = 0;
    gx::VertexFormat format;
    std::vector<RwUInt8> vertices;
    std::vector<Mesh> meshes;
    OwnedPtr<gx::VertexBuffer> buffer;

private:
    void SortTriangles(const RpMesh& mesh, std::vector<RwUInt16>& indices);
    RwInt32 NumVertices() const { return static_cast<RwInt32>(vertices.size()) / format.stride; }

    static inline RwUInt32 s_made = 0;
    bool m_isStale = false;  // the chip holds other vertices
};
