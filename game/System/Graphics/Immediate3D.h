// Vertices that are made anew for each picture, drawn in the world with the render states in force.
#pragma once

#include <span>

#include "platform/rw/draw/RwIm3D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwTexture.h"

namespace Immediate3D {

inline RwIm3DVertex Vertex(const RwV3d& place, RwRGBA colour = {255, 255, 255, 255}, RwV2d uv = {}) {
    return {place.x, place.y, place.z, 0, 0, 0, colour.red, colour.green, colour.blue, colour.alpha, uv.x, uv.y};
}

// `matrix` leads to the world; null: they are there. Without indices they are drawn in their order.
void Draw(RwPrimitiveType type, std::span<const RwIm3DVertex> vertices, const RwMatrix* matrix = nullptr,
          std::span<const RwImVertexIndex> indices = {});

// While it lives, what is drawn is blended into the scene, is seen from both sides and hides nothing.
class BlendingScope {
public:
    BlendingScope(RwBlendFunction source, RwBlendFunction destination, RwRaster* picture = nullptr)
        : m_source(rwRENDERSTATESRCBLEND, source), m_destination(rwRENDERSTATEDESTBLEND, destination) {
        RwRenderStateSet(rwRENDERSTATETEXTURERASTER, picture);
    }
    ~BlendingScope() { RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr); }  // its owner may go

private:
    RwRenderStateScope m_source, m_destination;
    RwRenderStateScope m_zWrite{rwRENDERSTATEZWRITEENABLE, false}, m_zTest{rwRENDERSTATEZTESTENABLE, true};
    RwRenderStateScope m_vertexAlpha{rwRENDERSTATEVERTEXALPHAENABLE, true};
    RwRenderStateScope m_cull{rwRENDERSTATECULLMODE, rwCULLMODECULLNONE};
    RwRenderStateScope m_filter{rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR};
};

// Gathers quads in room of its own, and draws them whenever that is full and when it ends.
template <int kRoom>
class Quads {
public:
    explicit Quads(const RwMatrix* matrix = nullptr) : m_matrix(matrix) {}
    ~Quads() { Flush(); }

    // The texture coordinates are those of the first and the third corner.
    void Add(const RwV3d (&corners)[4], RwRGBA colour, RwV2d first = {0, 0}, RwV2d third = {1, 1}) {
        const RwV2d uvs[] = {first, {third.x, first.y}, third, {first.x, third.y}};
        constexpr size_t kTriangles[] = {0, 1, 2, 2, 3, 0};
        for (size_t i = 0; i < 4; ++i) m_vertices[4 * m_count + i] = Vertex(corners[i], colour, uvs[i]);
        for (size_t i = 0; i < 6; ++i) {
            m_indices[6 * m_count + i] = static_cast<RwImVertexIndex>(4 * m_count + kTriangles[i]);
        }
        if (++m_count == kRoom) Flush();
    }

private:
    void Flush() {
        Draw(rwPRIMTYPETRILIST, {m_vertices, 4 * m_count}, m_matrix, {m_indices, 6 * m_count});
        m_count = 0;
    }

    const RwMatrix* m_matrix;
    size_t m_count = 0;
    RwIm3DVertex m_vertices[4 * kRoom];
    RwImVertexIndex m_indices[6 * kRoom];
};

}  // namespace Immediate3D
