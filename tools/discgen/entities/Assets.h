// Everything that streams embed: resources by the name that the game knows them by.
//
// The ending says what a resource is and where it comes from: "Forest.txd" is "textures/Forest.tex", models and worlds
// are shapes (ShapeLibrary.h), clips and combat capsules are poses (PoseLibrary.h), and GraphLibrary.h has the graphs.
// Bundles are effects (EffectLibrary.h), "Hero.snd" is a group of sounds. What a resource needs comes before it.
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "tools/discgen/cutscenes/CutsceneLibrary.h"
#include "tools/discgen/effects/EffectLibrary.h"
#include "tools/discgen/entities/MadeSounds.h"
#include "tools/discgen/graphs/GraphLibrary.h"
#include "tools/discgen/paint/Letters.h"
#include "tools/discgen/paint/TextureFile.h"
#include "tools/discgen/shapes/ShapeLibrary.h"

namespace discgen {

class Palette;
class Sources;

struct Asset {
    std::string type;  // "rwID_CLUMP"
    std::vector<uint8_t> data;
    std::vector<std::string> before;     // assets that must be there when this one is read
    const Skeleton* skeleton = nullptr;  // that it is made for
    const Graph* graph = nullptr;        // that it is
    const Mind* mind = nullptr;
    Mesh cells{};  // of navigation data
};

class Assets {
public:
    Assets(Sources& sources, const Palette& palette, MadeSounds sounds = MadeSounds());

    const Asset& Find(const std::string& name, const Statement& user);

    void Add(const std::string& name, Asset asset, const Statement& source);  // what a stream makes itself
    // NAME ALPHABET pen THICKNESS large: makes "NAME.font". A large one is painted twice as finely, for headings.
    // With "small" in its place, the letters are cut to be read in lines of 12 pixels.
    void AddFont(const Statement& statement);
    std::vector<Texture> ReadTextures(const std::string& file);
    std::set<std::string> ListTextures(const std::set<std::string>& resources) const;  // of the dictionaries among them
    // Without a name: the alphabet of pictures and texts.
    const Letters& FindLetters(const std::string& alphabet = "peg");
    CutsceneLibrary& GetCutscenes() { return m_cutscenes; }
    const MadeSounds& GetSounds() const { return m_sounds; }

private:
    const Asset& AddShape(const std::string& name, const ShapeResource& shape, const Statement& user);

    const Sources& m_sources;
    const Palette& m_palette;
    MadeSounds m_sounds;
    PoseLibrary m_poses;
    CutsceneLibrary m_cutscenes;
    GraphLibrary m_graphs;
    ShapeLibrary m_shapes;
    EffectLibrary m_effects;
    std::map<std::string, std::string> m_dictionaries;  // of each texture
    PaintedPictures m_painted;
    std::map<std::string, Letters> m_alphabets;
    std::map<std::string, Asset> m_assets;
};

}  // namespace discgen
