// Hands shapes over to the engine: models, and worlds cut into sectors.
#pragma once

#include "tools/discgen/shapes/Mesh.h"

struct RpClump;

namespace discgen {

class Skeleton;

// With an atomic for each piece. `forms` are the mesh in each form of the skeleton, facet for facet.
std::vector<uint8_t> WriteClump(const Mesh& mesh, const Skeleton* skeleton = nullptr,
                                const std::vector<Mesh>& forms = {});
// The same in two steps, for whoever adds something: the caller destroys the clump.
RpClump* MakeClump(const Mesh& mesh, const Skeleton* skeleton = nullptr, const std::vector<Mesh>& forms = {});
void AddAtomics(RpClump* clump, const Mesh& mesh, const Skeleton* skeleton = nullptr,
                const std::vector<Mesh>& forms = {});
// With a colour for each corner, or none. Sectors are squares of that many metres, so that what the camera doesn't see
// isn't drawn.
std::vector<uint8_t> WriteWorld(const Mesh& mesh, const std::vector<RwRGBA>& light, float sectorSize);
std::vector<std::string> TexturesOf(const Mesh& mesh);  // each once

// What mirrors in things that shine.
inline constexpr char kShineTexture[] = "Shine";

}  // namespace discgen
