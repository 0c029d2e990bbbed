// What an effect shows that no light falls on: beams, glows, the layers of a sky.
//
//     layer beam {                        a model without a skeleton
//         adds                            its light to the picture, from both sides
//         flows 0 2                       its texture, by so many repeats along u and v in the effect's length
//         colour cream rose cream         spread evenly over that length
//     }
#pragma once

#include "platform/rw/core/RtDict.h"
#include "tools/assets/motion/EffectWriter.h"
#include "tools/discgen/shapes/Mesh.h"
#include "tools/discgen/source/Words.h"

struct RpMaterial;

namespace discgen {

class Palette;

class LayerReader {
public:
    LayerReader(const Palette& palette, float seconds);
    ~LayerReader();
    LayerReader(const LayerReader&) = delete;
    LayerReader& operator=(const LayerReader&) = delete;

    void AddLayer(RpClump* clump, const Mesh& mesh, const Statement& layer);
    void AddAnimations(std::vector<assets::BundlePart>& parts) const;  // of all layers so far

private:
    void Flow(const std::vector<RpMaterial*>& materials, const RwV2d& way);
    void Dye(const std::vector<RpMaterial*>& materials, const Statement& colours);

    const Palette& m_palette;
    float m_seconds;
    RtDict *m_flows, *m_colours;
};

}  // namespace discgen
