/*
 * Turns meshes into unlit layers of a clump and gives their materials moving textures and changing
 * colours. Each "flows" or "colour" line of a layer adds one animation to a dictionary that this
 * object owns, and the layer's materials then refer to it by name or by index. AddAnimations
 * writes whatever the dictionaries hold at that moment, so it has to come after the last AddLayer.
 */
#include "tools/discgen/effects/LayerReader.h"

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Dictionary.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1KeyFrame.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "platform/rw/anim/RpUVAnim.h"
#include "platform/rw/anim/RtAnimScheme.h"
#include "platform/rw/materials/RpMatFX.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "tools/assets/EngineObject.h"
#include "tools/discgen/shapes/EngineMesh.h"
#include "tools/discgen/source/Palette.h"

namespace discgen {

LayerReader::LayerReader(const Palette& palette, float seconds)
    : m_palette(palette),
      m_seconds(seconds),
      m_flows(RpUVAnimDictCreate()),
      m_colours(RtDictSchemaCreateDict(BravelT1DictionaryGetSchema())) {}

// Copying is deleted in the class, or two readers would destroy the same dictionaries.
LayerReader::~LayerReader() {
    RtDictDestroy(m_flows);
    RtDictDestroy(m_colours);
}

void LayerReader::AddLayer(RpClump* clump, const Mesh& mesh, const Statement& layer) {
    // AddAtomics appends to the clump, so the count before it marks where this layer begins; the
    // materials of earlier layers stay untouched.
    const size_t first = clump->atomics.size();
    AddAtomics(clump, mesh);
    std::vector<RpMaterial*> materials;
    for (size_t i = first; i < clump->atomics.size(); ++i) {
        RpGeometry* geometry = clump->atomics[i]->geometry;
        RpGeometrySetFlags(geometry, RpGeometryGetFlags(geometry) & ~rpGEOMETRYLIGHT);
        materials.insert(materials.end(), geometry->materials.begin(), geometry->materials.end());
    }
    for (const Statement& statement : layer.block) {
        Words words(statement);
        if (statement.Head() == "colour") {
            // Dye reads the line with Words of its own. The ones here are still unread, so
            // words.End() has to be skipped.
            Dye(materials, statement);
            continue;
        }
        if (statement.Head() == "flows") {
            // Braces fix the order of the two reads: u first, then v.
            Flow(materials, {words.Real(), words.Real()});
        } else if (statement.Head() == "adds") {
            for (RpMaterial* material : materials) {
                BravelT1MaterialSetFrameBlendMode(material, AlphaOpADD - 1);
                BravelT1MaterialSetIsDoubleSided(material, true);
            }
        } else {
            statement.Fail("a layer has no \"" + statement.Head() + "\"");
        }
        words.End();
    }
}

// A material finds its animation in the dictionary by the name of its own.
void LayerReader::Flow(const std::vector<RpMaterial*>& materials, const RwV2d& way) {
    // The count so far serves as the name: "0" for the first flow, "1" for the next. It stays
    // unique as long as entries are only added.
    const std::string name = std::to_string(RtDictGetNumEntries(m_flows));
    // Each call makes a new animation, so the dictionary and each material get one of their own
    // under the same name.
    const auto make = [&] {
        RtAnimAnimation* animation = RpUVAnimCreate(name.c_str(), 2, 1, m_seconds);
        RtAnimKeyFrameAt<RpUVAnimKeyFrame>(*animation, 0) = {};
        // "flows 0 2" ends on an offset of 0, 2. Whole repeats end on the same picture as no
        // offset at all, while 0.5 would end half a texture off.
        RtAnimKeyFrameAt<RpUVAnimKeyFrame>(*animation, 1) = {0, m_seconds, {{1, 0}, {0, 1}, way}};
        RtAnimAnimationSetPreviousFrame(animation, 1, 0);
        return animation;
    };
    RtDictAddEntry(m_flows, make());
    for (RpMaterial* material : materials) {
        RpMatFXMaterialSetEffects(material, rpMATFXEFFECTUVTRANSFORM);
        RpMaterialUVAnimSetAnimation(material, 0, make());
    }
}

void LayerReader::Dye(const std::vector<RpMaterial*>& materials, const Statement& statement) {
    Words words(statement);
    std::vector<RwRGBAReal> colours{m_palette.Take(words, statement)};
    while (!words.IsFinished()) colours.push_back(m_palette.Take(words, statement));
    RtAnimAnimation* animation = assets::MakeEvenKeys(kBravelT1KeyFrameScheme, colours.size(), m_seconds);
    for (RwInt32 i = 0; i < animation->numFrames; ++i)
        RtAnimKeyFrameAt<BravelT1KeyFrame>(*animation, i).color = colours[i];
    // Taken before the entry is added, so it is the new entry's own place. Materials find colours
    // by this index, not by a name as in Flow.
    const RwInt32 index = RtDictGetNumEntries(m_colours);
    RtDictAddEntry(m_colours, BravelT1EntryCreate(index, animation));
    for (RpMaterial* material : materials) BravelT1MaterialSetAnimation(material, index);
}

void LayerReader::AddAnimations(std::vector<assets::BundlePart>& parts) const {
    for (const auto& [type, dictionary] : {std::pair{"UVA", m_flows}, {"CMA", m_colours}}) {
        const auto write = [source = dictionary](RwStream* stream) { return RtDictStreamWrite(source, stream); };
        // An empty dictionary gives no part.
        if (RtDictGetNumEntries(dictionary) > 0) parts.push_back({type, assets::WriteObject(write)});
    }
}

}  // namespace discgen
