#include "tools/discgen/entities/Assets.h"

#include <algorithm>

#include "platform/rw/materials/RwTexture.h"
#include "tools/discgen/paint/FontMaker.h"
#include "tools/discgen/paint/Painter.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Template.h"

namespace discgen {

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
            for (const Statement& statement : sources.Parse(file)) {
                if (statement.Head() == "drawing") continue;
                const std::string& name = Words(statement).Text("a name");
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
        if (letter == '\n') bytes.push_back('\r');
        if (letter != '\r') bytes.push_back(static_cast<uint8_t>(letter));
    }
    return bytes;
}

const Asset& Assets::Find(const std::string& name, const Statement& user) {
    const auto known = m_assets.find(name);
    if (known != m_assets.end()) return known->second;
    const std::string textures = "textures/" + StemOf(name) + ".tex";
    if (name.ends_with(".txd") && m_sources.Has(textures)) {
        return m_assets[name] = {"rwID_TEXDICTIONARY", WriteDictionary(ReadTextures(textures)), {}};
    }
    if (name.ends_with(".csv") && m_sources.Has("tables/" + name)) {
        return m_assets[name] = {"CSV", WriteTable(m_sources.Read("tables/" + name)), {}};
    }
    if (Asset asset; m_cutscenes.Make(name, asset)) return m_assets[name] = std::move(asset);
    if (m_sounds.HasResource(name)) return m_assets[name] = {"rwID_AUDIODATA", m_sounds.Read(name), {}};
    if (name.ends_with(".anm")) {
        const Clip& clip = m_poses.FindClip(StemOf(name), user);
        return m_assets[name] = {"rwID_HANIMANIMATION", clip.Write(), {}, &clip.GetSkeleton()};
    }
    if (name.ends_with(".dma")) {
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
    if (name.ends_with(".rws")) return AddShape(name, m_effects.Make(StemOf(name), user), user);
    ShapeResource shape;
    if (m_shapes.Make(name, shape)) return AddShape(name, shape, user);
    user.Fail("there is no source for \"" + name + "\"");
}

const Asset& Assets::AddShape(const std::string& name, const ShapeResource& shape, const Statement& user) {
    Asset asset{shape.type, shape.data, {}, shape.skeleton};
    asset.cells = shape.cells;
    for (const std::string& texture : shape.textures) {
        const auto dictionary = m_dictionaries.find(texture);
        if (dictionary == m_dictionaries.end()) user.Fail(name + " wants the texture \"" + texture + "\"");
        if (std::ranges::find(asset.before, dictionary->second) == asset.before.end()) {
            asset.before.push_back(dictionary->second);
        }
    }
    return m_assets[name] = std::move(asset);
}

const Letters& Assets::FindLetters(const std::string& alphabet) {
    const auto known = m_alphabets.find(alphabet);
    if (known != m_alphabets.end()) return known->second;
    return m_alphabets.emplace(alphabet, m_sources.Parse("fonts/" + alphabet + ".glyphs")).first->second;
}

void Assets::Add(const std::string& name, Asset asset, const Statement& source) {
    if (!m_assets.emplace(name, std::move(asset)).second) source.Fail("there is a resource \"" + name + "\" already");
}

void Assets::AddFont(const Statement& statement) {
    Words words(statement);
    const std::string name = words.Text("a name"), alphabet = words.Text("an alphabet");
    const float pen = words.Takes("pen") ? words.Real() : 2;
    words.End();
    MadeFont font = MakeFont(name, FindLetters(alphabet), pen);
    m_assets[name + ".txd"] = {"rwID_TEXDICTIONARY", WriteDictionary({font.texture}), {}};
    m_assets[name + ".font"] = {"FONT", std::move(font.resource), {name + ".txd"}};
}

// NAME WIDTH HEIGHT repeats { layers }
Texture Assets::ReadTexture(const Statement& statement) {
    Words words(statement);
    const std::string name = words.Text("a name");
    if (name.size() >= kRwTextureNameLength) statement.Fail("the name is longer than 31 characters");
    const int width = words.Int(1, 2048), height = words.Int(1, 2048);
    const bool repeats = words.Takes("repeats");
    words.End();
    const Painter painter(m_palette, FindLetters());
    return MakeTexture(name, painter.Paint(width, height, statement.block), repeats);
}

// NAME WIDTH HEIGHT OTHER: the middle of another texture of the file
static Texture CutTexture(const Statement& statement, const std::vector<Texture>& textures) {
    Words words(statement);
    const std::string name = words.Text("a name");
    const int width = words.Int(1, 2048), height = words.Int(1, 2048);
    const auto found = std::ranges::find(textures, words.Text("a texture"), &Texture::name);
    words.End();
    if (found == textures.end()) statement.Fail("the texture to cut from must stand above");
    const Canvas& whole = found->levels.front();
    const int left = (whole.GetWidth() - width) / 2, top = (whole.GetHeight() - height) / 2;
    if (left < 0 || top < 0) statement.Fail("the texture to cut from is smaller");
    Canvas part(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) part.At(x, y) = whole.At(left + x, top + y);
    }
    return MakeTexture(name, std::move(part));
}

// "draw NAME name=value …" stands for the layers of a "drawing NAME { layers }" above it in the file.
static void PutInDrawings(std::vector<Statement>& layers, const std::map<std::string, Statement>& drawings) {
    for (Statement& layer : std::exchange(layers, {})) {
        if (layer.Head() != "draw") {
            PutInDrawings(layer.block, drawings);
            layers.push_back(std::move(layer));
            continue;
        }
        Words words(layer);
        const auto drawing = drawings.find(words.Text("a drawing"));
        if (drawing == drawings.end()) layer.Fail("the drawing must stand above");
        Values values;
        TakeValues(words, values);
        words.End();
        std::ranges::move(FillIn(drawing->second.block, values), std::back_inserter(layers));
    }
}

std::vector<Texture> Assets::ReadTextures(const std::string& file) {
    std::vector<Texture> textures;
    std::map<std::string, Statement> drawings;
    for (Statement statement : m_sources.Parse(file)) {
        PutInDrawings(statement.block, drawings);
        if (statement.Head() == "drawing") {
            drawings.emplace(Words(statement).Text("a name"), statement);
            continue;
        }
        if (statement.Head() == "cut") {
            textures.push_back(CutTexture(statement, textures));
        } else if (statement.Head() == "texture") {
            textures.push_back(ReadTexture(statement));
        } else {
            statement.Fail("a file of textures has nothing but textures");
        }
        for (size_t i = 0; i + 1 < textures.size(); ++i) {
            if (textures[i].name == textures.back().name) statement.Fail("the texture is there twice");
        }
    }
    return textures;
}

}  // namespace discgen
