/*
 * Turns facets into the engine's indexed meshes, and writes them as clumps or worlds. Both ways
 * first gather the materials of the mesh at hand, then feed corners to a builder that merges equal
 * ones: three corners and a closing call make a triangle. Triangles name their material by its
 * place in the gathered list, so the materials must be added to the engine in that same order. A
 * model is split by piece, a world by squares on the ground.
 */
#include "tools/discgen/shapes/EngineMesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <limits>
#include <map>
#include <set>

#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/materials/RpMaterial.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpWorld.h"
#include "tools/assets/EngineObject.h"
#include "tools/assets/motion/EffectWriter.h"
#include "tools/discgen/figures/Skeleton.h"

namespace discgen {

namespace {

// Corners that agree in everything become one vertex.
class MeshBuilder {
public:
    // Corners are compared bit by bit, so even 0 and -0 make two vertices. Within one builder,
    // light must be given for all corners or for none, or the prelights would no longer line up
    // with the vertices.
    void Add(const Corner& corner, const RwRGBA* light, uint8_t bone = 0) {
        Key key{};
        std::memcpy(key.data(), &corner, sizeof(corner));
        if (light) std::memcpy(&key[8], light, sizeof(*light));
        key[9] = bone;
        const auto [vertex, isNew] = m_known.try_emplace(key, static_cast<RwUInt16>(m_mesh.vertices.size()));
        if (isNew) {
            m_mesh.vertices.push_back(corner.position);
            m_mesh.normals.push_back(corner.normal);
            m_mesh.texCoords[0].push_back(corner.uv);
            m_bones.push_back(bone);
            if (light) m_mesh.prelights.push_back(*light);
        }
        // There is room for three corners: Finish must come before a fourth.
        m_triangle.vertIndex[m_corners++] = vertex->second;
    }
    void Finish(RwUInt16 material) {
        m_triangle.matIndex = material;
        m_mesh.triangles.push_back(m_triangle);
        m_corners = 0;
    }
    // WriteWorld asks after each triangle, which adds three vertices at most, so a mesh ends at
    // 65003 or fewer and its indices fit into 16 bits.
    bool IsFull() const { return m_mesh.vertices.size() > 65000; }
    const std::vector<uint8_t>& GetBones() const { return m_bones; }  // of each vertex
    // Leaves the bones, which MakeGeometry still needs, but also the known corners: to go on,
    // begin with a new builder.
    RpMesh Take() { return std::move(m_mesh); }

private:
    // Eight words without padding, so that Add can copy a corner as it lies; the light and the
    // bone fill the other two.
    static_assert(sizeof(Corner) == 8 * sizeof(uint32_t));
    using Key = std::array<uint32_t, 10>;
    std::map<Key, RwUInt16> m_known;
    RpMesh m_mesh{{}, {}, {}, {{}}, {}};
    std::vector<uint8_t> m_bones;
    RpTriangle m_triangle;
    int m_corners = 0;
};

struct Material {
    std::string texture;
    float shine;
    uint8_t surface;
    bool operator==(const Material&) const = default;
};

// In the order in which they first appear: facets of Wood, Paper, Wood that agree in shine and
// surface give two materials, with the indices 0, 1, 0.
std::vector<Material> MaterialsOf(const Mesh& mesh) {
    std::vector<Material> materials;
    for (const Facet& facet : mesh.facets) {
        const Material material{facet.texture, facet.shine, facet.surface};
        if (std::ranges::find(materials, material) == materials.end()) materials.push_back(material);
    }
    return materials;
}

RwUInt16 IndexOf(const std::vector<Material>& materials, const Facet& facet) {
    return static_cast<RwUInt16>(std::ranges::find(materials, Material{facet.texture, facet.shine, facet.surface}) -
                                 materials.begin());
}

// Hands each material over and drops it.
void MakeMaterials(const std::vector<Material>& materials, const auto& add) {
    for (const Material& source : materials) {
        RpMaterial* material = RpMaterialCreate();
        material->color.red = source.surface;
        if (!source.texture.empty()) {
            RwTexture* texture = assets::NameTexture(source.texture);
            RpMaterialSetTexture(material, texture);
            // Gives back the hold that was taken here; the material keeps its own.
            RwTextureDestroy(texture);
        }
        if (source.shine > 0) {
            RwTexture* texture = assets::NameTexture(kShineTexture);
            // The effect comes first, as it makes room for the texture and the coefficient.
            RpMatFXMaterialSetEffects(material, rpMATFXEFFECTENVMAP);
            RpMatFXMaterialSetEnvMapTexture(material, texture);
            RpMatFXMaterialSetEnvMapCoefficient(material, source.shine);
            RwTextureDestroy(texture);
        }
        add(material);
        RpMaterialDestroy(material);
    }
}

// Inside out, so the first point added becomes both corners of the box.
constexpr RwBBox kNowhere{{-1e9f, -1e9f, -1e9f}, {1e9f, 1e9f, 1e9f}};

// What is larger than a square, like the sky, stands in one of its own: it is seen from everywhere, and whatever shared
// its sector would be drawn with it.
std::pair<int, int> SquareOf(const RwBBox& facet, float size) {
    constexpr int kElsewhere = std::numeric_limits<int>::max();
    const float width = facet.sup.x - facet.inf.x, depth = facet.sup.z - facet.inf.z;
    if (std::max(width, depth) > size) return {kElsewhere, kElsewhere};
    // Goes by the middle, rounded down: with a size of 20, a facet from 15 to 23 lies in square 0
    // and one from -4 to 2 in square -1. Cutting off the fraction instead would make square 0
    // twice as wide.
    const auto square = [&](float low, float high) { return static_cast<int>(std::floor((low + high) / 2 / size)); };
    return {square(facet.inf.x, facet.sup.x), square(facet.inf.z, facet.sup.z)};
}

}  // namespace

// Asks the same two questions as MakeMaterials, so it names the textures that the written
// materials refer to.
std::vector<std::string> TexturesOf(const Mesh& mesh) {
    std::set<std::string> textures;
    for (const Material& material : MaterialsOf(mesh)) {
        if (!material.texture.empty()) textures.insert(material.texture);
        if (material.shine > 0) textures.insert(kShineTexture);
    }
    return {textures.begin(), textures.end()};
}

// Wood doesn't bend: each vertex follows one bone.
static RpSkin MakeSkin(const Skeleton& skeleton, const std::vector<uint8_t>& vertexBones) {
    RpSkin skin;
    // Takes a vertex from the model into the space of its bone, by a shift alone: with the bone at
    // height 2, 2.5 becomes 0.5.
    for (const Skeleton::Bone& bone : skeleton.GetBones()) skin.skinToBone.emplace_back().pos = -bone.place;
    for (const uint8_t bone : vertexBones) {
        skin.boneIndices.push_back({bone});
        skin.boneWeights.push_back({1});
    }
    return skin;
}

// Keeps the order of the facets, so a piece of the mesh and the same piece of a form still match
// one to one.
static Mesh PieceOf(const Mesh& mesh, uint8_t piece) {
    Mesh part = mesh;
    std::erase_if(part.facets, [&](const Facet& facet) { return facet.piece != piece; });
    return part;
}

static void AddForm(RpGeometry* geometry, const std::string& name, const Mesh& form) {
    // Triangle i came from facet i, so the form's corners find their vertices through its indices.
    // Corners that were merged must move alike in the form, since the last one written wins.
    RpMesh bent = geometry->mesh;
    for (size_t i = 0; i < form.facets.size(); ++i) {
        for (size_t k = 0; k < 3; ++k) {
            const RwUInt16 vertex = bent.triangles[i].vertIndex[k];
            bent.vertices[vertex] = form.facets[i].corners[k].position;
            bent.normals[vertex] = form.facets[i].corners[k].normal;
        }
    }
    RpDMorphGeometryAddDMorphTarget(geometry, RpDMorphTargetCreate(name.c_str(), geometry->mesh, bent));
}

static RpGeometry* MakeGeometry(const Mesh& mesh, const Skeleton* skeleton) {
    const std::vector<Material> materials = MaterialsOf(mesh);
    MeshBuilder builder;
    for (const Facet& facet : mesh.facets) {
        for (const Corner& corner : facet.corners) builder.Add(corner, nullptr, facet.bone);
        builder.Finish(IndexOf(materials, facet));
    }
    RpGeometry* geometry = RpGeometryCreate(
        0, 0, rpGEOMETRYTEXTURED | rpGEOMETRYNORMALS | rpGEOMETRYLIGHT | rpGEOMETRYMODULATEMATERIALCOLOR);
    RpGeometryLock(geometry, rpGEOMETRYLOCKALL);
    geometry->mesh = builder.Take();
    RpGeometryUnlock(geometry);
    MakeMaterials(materials, [&](RpMaterial* material) { RpGeometryAddMaterial(geometry, material); });
    if (skeleton) RpSkinGeometrySetSkin(geometry, MakeSkin(*skeleton, builder.GetBones()));
    // Needs at least one facet, and the same piece throughout, which AddAtomics sees to.
    const uint8_t piece = mesh.facets.front().piece;
    if (piece != kNoPiece) RpGeometryAddUserDataArray(geometry, "atomicType", rpINTUSERDATA)->ints = {piece};
    return geometry;
}

// Forms need a skeleton that names at least as many. Facets without a piece get an atomic too, but
// no forms. The clump must have its frame already, as the atomics hang on it.
void AddAtomics(RpClump* clump, const Mesh& mesh, const Skeleton* skeleton, const std::vector<Mesh>& forms) {
    std::set<uint8_t> pieces;
    for (const Facet& facet : mesh.facets) pieces.insert(facet.piece);
    for (const uint8_t piece : pieces) {
        RpGeometry* geometry = MakeGeometry(PieceOf(mesh, piece), skeleton);
        for (size_t i = 0; i < forms.size() && piece != kNoPiece; ++i)
            AddForm(geometry, skeleton->GetForms()[i], PieceOf(forms[i], piece));
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetGeometry(atomic, geometry);
        RpAtomicSetFrame(atomic, clump->frame);
        RpClumpAddAtomic(clump, atomic);
        RpGeometryDestroy(geometry);
    }
}

RpClump* MakeClump(const Mesh& mesh, const Skeleton* skeleton, const std::vector<Mesh>& forms) {
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, skeleton ? skeleton->MakeFrames() : RwFrameCreate());
    AddAtomics(clump, mesh, skeleton, forms);
    return clump;
}

std::vector<uint8_t> WriteClump(const Mesh& mesh, const Skeleton* skeleton, const std::vector<Mesh>& forms) {
    RpClump* clump = MakeClump(mesh, skeleton, forms);
    std::vector<uint8_t> bytes =
        assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); });
    RpClumpDestroy(clump);
    return bytes;
}

// `light` is empty or has three colours for each facet, in the order of the mesh: corner 1 of
// facet 2 is number 7. A first pass sorts the facets into squares and measures the box, which the
// world needs when it is made.
std::vector<uint8_t> WriteWorld(const Mesh& mesh, const std::vector<RwRGBA>& light, float sectorSize) {
    const std::vector<Material> materials = MaterialsOf(mesh);
    std::map<std::pair<int, int>, std::vector<size_t>> squares;
    RwBBox box = kNowhere;
    for (size_t i = 0; i < mesh.facets.size(); ++i) {
        RwBBox own = kNowhere;
        for (const Corner& corner : mesh.facets[i].corners) RwBBoxAddPoint(&own, &corner.position);
        RwBBoxAddPoint(&box, &own.inf);
        RwBBoxAddPoint(&box, &own.sup);
        squares[SquareOf(own, sectorSize)].push_back(i);
    }
    RpWorld* world = RpWorldCreate(&box);
    MakeMaterials(materials, [&](RpMaterial* material) { RpWorldAddMaterial(world, material); });
    for (const auto& [square, facets] : squares) {
        MeshBuilder builder;
        for (const size_t i : facets) {
            for (size_t k = 0; k < 3; ++k) {
                builder.Add(mesh.facets[i].corners[k], light.empty() ? nullptr : &light[i * 3 + k]);
            }
            builder.Finish(IndexOf(materials, mesh.facets[i]));
            if (!builder.IsFull()) continue;
            RpWorldAddSector(world, builder.Take());
            builder = {};
        }
        RpMesh rest = builder.Take();
        // A crowded square has become several sectors by now, and nothing is left over if its last
        // facet filled one.
        if (!rest.triangles.empty()) RpWorldAddSector(world, std::move(rest));
    }
    std::vector<uint8_t> bytes =
        assets::WriteObject([&](RwStream* stream) { return RpWorldStreamWrite(world, stream); });
    RpWorldDestroy(world);
    return bytes;
}

}  // namespace discgen
