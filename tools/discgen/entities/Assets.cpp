/*
 * Makes the game's resources by name when they are asked for and keeps them, so that each is made
 * once. Find chooses the maker by the sources there are and by the name's ending; Add and AddFont
 * put in resources without being asked. An asset names in "before" the resources it builds on,
 * such as a shape's texture dictionaries. For these the constructor first notes which dictionary
 * each texture belongs to.
 */
#include "tools/discgen/entities/Assets.h"

#include <algorithm>

#include "tools/discgen/paint/FontMaker.h"
#include "tools/discgen/paint/Painter.h"
#include "tools/discgen/paint/TextureFile.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sources.h"

namespace discgen {

// The poses are handed to the four libraries after them, and the shapes to the effects. Members
// are made in the order in which the class declares them, whatever the order here, so the
// declarations have to keep to it.
Assets::Assets(Sources& sources, const Palette& palette, MadeSounds sounds)
    : m_sources(sources),
      m_palette(palette),
      m_sounds(std::move(sounds)),
      m_poses(sources),
      m_cutscenes(sources, m_poses),
      m_graphs(sources, m_poses),
      m_shapes(sources, palette, m_poses),
      m_effects(sources, palette, m_poses, m_shapes) {
    for (const std::string& file : sources.List("textures", ".tex")) {
        sources.Try([&] {
            for (const Statement& statement : ParseTextureFile(sources, file)) {
                // These two bring no texture of their own into the dictionary.
                if (statement.Head() == "drawing" || statement.Head() == "use") continue;
                const std::string& name = Words(statement).Text("a name");
                // With two textures of one name the first keeps its dictionary.
                if (!m_dictionaries.emplace(name, StemOf(file) + ".txd").second) {
                    sources.Try([&] { statement.Fail("there is a texture \"" + name + "\" already"); });
                }
            }
        });
    }
}

// The game knows no other end of a line than CR LF.
static std::vector<uint8_t> WriteTable(std::string_view text) {
    std::vector<uint8_t> bytes;
    for (const char letter : text) {
        // Each '\r' of the source is dropped and a new one goes before each '\n', so "a\n" and
        // "a\r\n" both come out as "a\r\n".
        if (letter == '\n') bytes.push_back('\r');
        if (letter != '\r') bytes.push_back(static_cast<uint8_t>(letter));
    }
    return bytes;
}

// The order of the tests counts: cutscenes and sounds are asked for the whole name before most
// endings are looked at. In each assignment the right side is evaluated before m_assets[name], so
// a maker that fails leaves no empty asset to be found the next time.
const Asset& Assets::Find(const std::string& name, const Statement& user) {
    const auto known = m_assets.find(name);
    if (known != m_assets.end()) return known->second;
    const std::string textures = "textures/" + StemOf(name) + ".tex";
    // A font's dictionary has no ".tex" file. AddFont has to have put it in before, so that the
    // lookup above finds it.
    if (name.ends_with(".txd") && m_sources.Has(textures)) {
        return m_assets[name] = {"rwID_TEXDICTIONARY", WriteDictionary(ReadTextures(textures)), {}};
    }
    if (name.ends_with(".csv") && m_sources.Has("tables/" + name)) {
        return m_assets[name] = {"CSV", WriteTable(m_sources.Read("tables/" + name)), {}};
    }
    if (Asset asset; m_cutscenes.Make(name, asset)) return m_assets[name] = std::move(asset);
    if (m_sounds.HasResource(name)) return m_assets[name] = {"rwID_AUDIODATA", m_sounds.Read(name), {}};
    if (name.ends_with(".anm")) {
        // The asset keeps a pointer to the skeleton, as others do to a graph or a mind, so the
        // libraries have to keep these in place as long as the assets are used.
        const Clip& clip = m_poses.FindClip(StemOf(name), user);
        return m_assets[name] = {"rwID_HANIMANIMATION", clip.Write(), {}, &clip.GetSkeleton()};
    }
    if (name.ends_with(".dma")) {
        // Cut at the first dot: "a.b.dma" asks for the clip "a".
        const Clip& clip = m_poses.FindClip(name.substr(0, name.find('.')), user);
        return m_assets[name] = {"rwID_DMORPHANIMATION", clip.WriteForms(), {}, &clip.GetSkeleton()};
    }
    if (name.ends_with(".capsules")) {
        const Skeleton& skeleton = m_poses.FindSkeleton(StemOf(name), user);
        return m_assets[name] = {"rwID_COMBATCOLLISION", skeleton.WriteCapsules(), {}, &skeleton};
    }
    if (name.ends_with(".graph")) {
        const Graph& graph = m_graphs.Find(StemOf(name), user);
        return m_assets[name] = {"QGB", graph.Write(), graph.GetResources(), &graph.GetSkeleton(), &graph};
    }
    if (name.ends_with(".mind")) {
        const Mind& mind = m_graphs.FindMind(StemOf(name), user);
        return m_assets[name] = {.type = "QGB", .data = mind.Write(), .before = {}, .mind = &mind};
    }
    // The second is how the program asks for what the map's creature splashes with.
    if (name.ends_with(".rws") || name.ends_with("@example.com")) {
        return AddShape(name, m_effects.Make(StemOf(name), user), user);
    }
    ShapeResource shape;
    // The last resort, tried for any name that nothing above has claimed.
    if (m_shapes.Make(name, shape)) return AddShape(name, shape, user);
    user.Fail("there is no source for \"" + name + "\"");
}

const Asset& Assets::AddShape(const std::string& name, const ShapeResource& shape, const Statement& user) {
    Asset asset{shape.type, shape.data, {}, shape.skeleton};
    asset.cells = shape.cells;
    for (const std::string& texture : shape.textures) {
        const auto dictionary = m_dictionaries.find(texture);
        if (dictionary == m_dictionaries.end()) user.Fail(name + " wants the texture \"" + texture + "\"");
        // Textures often share a dictionary: three out of "hero.tex" put "hero.txd" in the list
        // once, in the place of the first.
        if (std::ranges::find(asset.before, dictionary->second) == asset.before.end()) {
            asset.before.push_back(dictionary->second);
        }
    }
    return m_assets[name] = std::move(asset);
}

const Letters& Assets::FindLetters(const std::string& alphabet) {
    const auto known = m_alphabets.find(alphabet);
    if (known != m_alphabets.end()) return known->second;
    // Parsed at the first use; later calls get the same letters.
    return m_alphabets.emplace(alphabet, m_sources.Parse("fonts/" + alphabet + ".glyphs")).first->second;
}

void Assets::Add(const std::string& name, Asset asset, const Statement& source) {
    // An asset that is there already stays as it is, and the newcomer's source gets the blame.
    if (!m_assets.emplace(name, std::move(asset)).second) source.Fail("there is a resource \"" + name + "\" already");
}

void Assets::AddFont(const Statement& statement) {
    Words words(statement);
    const std::string name = words.Text("a name"), alphabet = words.Text("an alphabet");
    const float pen = words.Takes("pen") ? words.Real() : 2;
    // After "large" a "small" isn't taken, so words.End() comes upon it.
    const bool large = words.Takes("large"), small = !large && words.Takes("small");
    words.End();
    const Letters& letters = FindLetters(alphabet);
    MadeFont font = MakeFont(name, small ? letters.ForSmallSizes() : letters, pen, large);
    // Unlike Add, this replaces an asset of the same name. The font names its dictionary as the
    // resource to come before it.
    m_assets[name + ".txd"] = {"rwID_TEXDICTIONARY", WriteDictionary({font.texture}), {}};
    m_assets[name + ".font"] = {"FONT", std::move(font.resource), {name + ".txd"}};
}

std::vector<Texture> Assets::ReadTextures(const std::string& file) {
    return ReadTextureFile(m_sources, file, Painter(m_palette, FindLetters()), m_painted);
}

std::set<std::string> Assets::ListTextures(const std::set<std::string>& resources) const {
    std::set<std::string> names;
    // Goes the opposite way to AddShape, from dictionaries to their textures. Resources that
    // aren't dictionaries match nothing.
    for (const auto& [texture, dictionary] : m_dictionaries) {
        if (resources.contains(dictionary)) names.insert(texture);
    }
    return names;
}

}  // namespace discgen
