#include "tools/discgen/shapes/EngineMesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <map>

#include "platform/rw/RpClump.h"
#include "platform/rw/RpGeometry.h"
#include "platform/rw/RpMaterial.h"
#include "platform/rw/RpWorld.h"
#include "platform/rw/RwFrame.h"
#include "platform/rw/RwRaster.h"
#include "platform/rw/RwTexture.h"
#include "tools/assets/EngineObject.h"

namespace discgen {

namespace {

// Corners that agree in everything become one vertex.
class MeshBuilder {
public:
    void Add(const Corner& corner, const RwRGBA* light) {
        Key key{};
        std::memcpy(key.data(), &corner, sizeof(corner));
        if (light) std::memcpy(&key[8], light, sizeof(*light));
        const auto [vertex, isNew] = m_known.try_emplace(key, static_cast<RwUInt16>(m_mesh.vertices.size()));
        if (isNew) {
            m_mesh.vertices.push_back(corner.position);
            m_mesh.normals.push_back(corner.normal);
            m_mesh.texCoords[0].push_back(corner.uv);
            if (light) m_mesh.prelights.push_back(*light);
        }
        m_triangle.vertIndex[m_corners++] = vertex->second;
    }
    void Finish(RwUInt16 material) {
        m_triangle.matIndex = material;
        m_mesh.triangles.push_back(m_triangle);
        m_corners = 0;
    }
    bool IsFull() const { return m_mesh.vertices.size() > 65000; }
    RpMesh Take() { return std::move(m_mesh); }

private:
    static_assert(sizeof(Corner) == 8 * sizeof(uint32_t));
    using Key = std::array<uint32_t, 9>;
    std::map<Key, RwUInt16> m_known;
    RpMesh m_mesh{{}, {}, {}, {{}}, {}};
    RpTriangle m_triangle;
    int m_corners = 0;
};

// The file only keeps the texture's name.
RpMaterial* MakeMaterial(const std::string& textureName) {
    RpMaterial* material = RpMaterialCreate();
    if (textureName.empty()) return material;
    RwTexture* texture = RwTextureCreate(RwRasterCreate(1, 1, 32, rwRASTERTYPETEXTURE | rwRASTERFORMAT8888));
    RwTextureSetName(texture, textureName.c_str());
    RpMaterialSetTexture(material, texture);
    RwTextureDestroy(texture);
    return material;
}

RwUInt16 IndexOf(const std::vector<std::string>& textures, const std::string& texture) {
    return static_cast<RwUInt16>(std::ranges::find(textures, texture) - textures.begin());
}

}  // namespace

std::vector<std::string> TexturesOf(const Mesh& mesh) {
    std::vector<std::string> textures;
    for (const Facet& facet : mesh.facets) {
        if (std::ranges::find(textures, facet.texture) == textures.end()) textures.push_back(facet.texture);
    }
    return textures;
}

std::vector<uint8_t> WriteClump(const Mesh& mesh) {
    const std::vector<std::string> textures = TexturesOf(mesh);
    MeshBuilder builder;
    for (const Facet& facet : mesh.facets) {
        for (const Corner& corner : facet.corners) builder.Add(corner, nullptr);
        builder.Finish(IndexOf(textures, facet.texture));
    }
    RpGeometry* geometry = RpGeometryCreate(
        0, 0, rpGEOMETRYTEXTURED | rpGEOMETRYNORMALS | rpGEOMETRYLIGHT | rpGEOMETRYMODULATEMATERIALCOLOR);
    RpGeometryLock(geometry, rpGEOMETRYLOCKALL);
    geometry->mesh = builder.Take();
    RpGeometryUnlock(geometry);
    for (const std::string& texture : textures) {
        RpMaterial* material = MakeMaterial(texture);
        RpGeometryAddMaterial(geometry, material);
        RpMaterialDestroy(material);
    }
    RpClump* clump = RpClumpCreate();
    RwFrame* frame = RwFrameCreate();
    RpClumpSetFrame(clump, frame);
    RpAtomic* atomic = RpAtomicCreate();
    RpAtomicSetGeometry(atomic, geometry);
    RpAtomicSetFrame(atomic, frame);
    RpClumpAddAtomic(clump, atomic);
    RpGeometryDestroy(geometry);
    std::vector<uint8_t> bytes =
        assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); });
    RpClumpDestroy(clump);
    return bytes;
}

std::vector<uint8_t> WriteWorld(const Mesh& mesh, const std::vector<RwRGBA>& light, float sectorSize) {
    const std::vector<std::string> textures = TexturesOf(mesh);
    std::map<std::pair<int, int>, std::vector<size_t>> squares;
    RwBBox box{{-1e9f, -1e9f, -1e9f}, {1e9f, 1e9f, 1e9f}};
    for (size_t i = 0; i < mesh.facets.size(); ++i) {
        RwV3d middle;
        for (const Corner& corner : mesh.facets[i].corners) {
            const RwV3d& p = corner.position;
            box.sup = {std::max(box.sup.x, p.x), std::max(box.sup.y, p.y), std::max(box.sup.z, p.z)};
            box.inf = {std::min(box.inf.x, p.x), std::min(box.inf.y, p.y), std::min(box.inf.z, p.z)};
            middle = {middle.x + p.x / 3, 0, middle.z + p.z / 3};
        }
        const auto square = [&](float value) { return static_cast<int>(std::floor(value / sectorSize)); };
        squares[{square(middle.x), square(middle.z)}].push_back(i);
    }
    RpWorld* world = RpWorldCreate(&box);
    for (const std::string& texture : textures) {
        RpMaterial* material = MakeMaterial(texture);
        RpWorldAddMaterial(world, material);
        RpMaterialDestroy(material);
    }
    for (const auto& [square, facets] : squares) {
        MeshBuilder builder;
        for (const size_t i : facets) {
            for (size_t k = 0; k < 3; ++k) {
                builder.Add(mesh.facets[i].corners[k], light.empty() ? nullptr : &light[i * 3 + k]);
            }
            builder.Finish(IndexOf(textures, mesh.facets[i].texture));
            if (!builder.IsFull()) continue;
            RpWorldAddSector(world, builder.Take());
            builder = {};
        }
        RpMesh rest = builder.Take();
        if (!rest.triangles.empty()) RpWorldAddSector(world, std::move(rest));
    }
    std::vector<uint8_t> bytes =
        assets::WriteObject([&](RwStream* stream) { return RpWorldStreamWrite(world, stream); });
    RpWorldDestroy(world);
    return bytes;
}

}  // namespace discgen
