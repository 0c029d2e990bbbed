/*
 * Sorts the statements of the shape sources by name and turns them into resources when one is
 * asked for. The ending of the resource's name picks the path: a scene is first split into light,
 * surfaces, navigation and parts, while a model goes straight to its parts. Both paths build their
 * geometry through a ShapeReader, which calls back here for parts it must look up by name. After
 * construction the tables are only read, so resources can be made in whatever order.
 */
#include "tools/discgen/shapes/ShapeLibrary.h"

#include <algorithm>
#include <cmath>

#include "tools/discgen/figures/PoseLibrary.h"
#include "tools/discgen/navigation/NavigationMaker.h"
#include "tools/discgen/shapes/EngineMesh.h"
#include "tools/discgen/shapes/LightBaker.h"
#include "tools/discgen/shapes/RayCaster.h"
#include "tools/discgen/shapes/WayCheck.h"
#include "tools/discgen/source/Palette.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Template.h"

namespace discgen {

// A scene's block, sorted by purpose. The parts stay unread statements, because each maker reads
// them itself and keeps only the seen or the touched side.
struct ShapeLibrary::Scene {
    Lighting lighting;
    std::vector<Statement> parts;
    NavigationPlan navigation;
    std::map<std::string, uint8_t> surfaces;  // by texture
};

ShapeLibrary::ShapeLibrary(Sources& sources, const Palette& palette, const PoseLibrary& poses)
    : m_palette(palette), m_poses(poses) {
    const auto add = [&](const Statement& statement) {
        auto* kind = statement.Head() == "part"    ? &m_parts
                     : statement.Head() == "model" ? &m_models
                     : statement.Head() == "scene" ? &m_scenes
                                                   : nullptr;
        if (!kind) statement.Fail("shapes are parts, models and scenes");
        const std::string& name = Words(statement).Text("a name");
        // emplace keeps the first entry and reports the second, so a double name fails instead of
        // replacing. Names are unique per kind only: a part and a model may share one.
        if (!kind->emplace(name, statement).second) statement.Fail("\"" + name + "\" is there twice");
    };
    sources.ForEach("shapes", ".shape", add);
}

// Parts go before models of the same name, and a model can be used like a part. The user is the
// statement that asked, so that the failure points at the place of the mistake.
const Statement& ShapeLibrary::FindPart(const std::string& name, const Statement& user) const {
    const auto part = m_parts.find(name);
    if (part != m_parts.end()) return part->second;
    const auto model = m_models.find(name);
    if (model == m_models.end()) user.Fail("there is no part \"" + name + "\"");
    return model->second;
}

// Each call gets a reader of its own, so the ground and the depth that a reader keeps start
// afresh.
Shape ShapeLibrary::Read(const std::vector<Statement>& statements, int level, const Skeleton* skeleton) const {
    ShapeReader reader(
        m_palette,
        [this](const std::string& name, const Statement& user) -> const Statement& { return FindPart(name, user); },
        level, skeleton);
    return reader.Read(statements);
}

// "pine_lvl2@Snow.dff" is the second level of the model "pine@Snow"; the finest is the first.
static int CutLevel(std::string& name) {
    static const char kMark[] = "_lvl";
    // sizeof counts the closing zero, so the digit stands at + 4. When the mark is missing, this
    // sum wraps round to a small number, which is why npos is tested before the digit is used.
    const size_t at = name.find(kMark), digit = at + sizeof(kMark) - 1;
    if (at == std::string::npos || digit >= name.size() || name[digit] < '1' || name[digit] > '6') return 0;
    const int level = name[digit] - '1';
    // Here the closing zero stands in for the digit: five characters go. In "pine_lvl2@Snow" the
    // mark is at 4 and the digit at 8, which leaves "pine@Snow" and level 1. A name without a mark
    // is level 0, just like "_lvl1".
    name.erase(at, sizeof(kMark));
    return level;
}

// The output is written only when the answer is true. An unknown name or ending gives false, but a
// shape that is found and wrongly written fails through its statement.
bool ShapeLibrary::Make(const std::string& resource, ShapeResource& out) const {
    const size_t dot = resource.rfind('.');
    if (dot == std::string::npos) return false;
    std::string name = resource.substr(0, dot);
    const std::string ending = resource.substr(dot);
    if (ending == ".world" || ending == ".ground" || ending == ".nav") {
        const auto scene = m_scenes.find(name);
        if (scene == m_scenes.end()) return false;
        const Scene read = ReadScene(scene->second);
        out = ending == ".nav"      ? MakeCells(read, scene->second)
              : ending == ".ground" ? MakeGround(read)
                                    : MakeWorld(read);
        return true;
    }
    const int level = CutLevel(name);
    // The full name goes first, so a state with a model of its own wins. Otherwise the part before
    // the "@" is looked up; without an "@" that is the whole name again.
    const auto model = m_models.find(m_models.contains(name) ? name : name.substr(0, name.find('@')));
    if (model == m_models.end() || (ending != ".dff" && ending != ".bdyn")) return false;
    out = MakeModel(model->second, level, ending == ".bdyn");
    return true;
}

ShapeResource ShapeLibrary::MakeModel(const Statement& source, int level, bool ofBody) const {
    Words words(source, 2);
    const Skeleton* skeleton =
        words.Takes("skeleton") ? &m_poses.FindSkeleton(words.Text("a skeleton"), source) : nullptr;
    Values values;
    TakeValues(words, values);
    words.End();
    std::vector<Statement> parts, formLines;
    // Without a skeleton a "form" line stays among the parts, where the reader refuses it as an
    // unknown statement.
    for (const Statement& line : source.block) (skeleton && line.Head() == "form" ? formLines : parts).push_back(line);
    const Shape shape = Read(FillIn(parts, values), level, skeleton);
    // A body needs neither forms nor textures, so it leaves before they are built, and a model
    // that is only touched can still have one.
    if (ofBody) {
        if (shape.bodies.empty()) source.Fail("the model has nothing to touch");
        return {"BDYN", WriteBodies(shape.bodies), {}};
    }
    if (shape.seen.facets.empty()) source.Fail("the model has nothing to see");
    // One mesh for each form of the skeleton, all starting as the model itself, so a form without
    // a line changes nothing. Without form lines the list is empty and the skeleton, which may be
    // null, isn't asked.
    std::vector<Mesh> forms(formLines.empty() ? 0 : skeleton->GetForms().size(), shape.seen);
    for (const Statement& line : formLines) {
        Words formWords(line);
        Mesh& form = forms[skeleton->FindForm(formWords.Text("a form"), line)];
        // A form starts from the model's values and names only those that differ. The same parts
        // are then built once more with them.
        Values changed = values;
        TakeValues(formWords, changed);
        formWords.End();
        form = Read(FillIn(parts, changed), level, skeleton).seen;
        // Compares the count of facets and the piece of each, in order. A value that adds a facet,
        // such as another step in a stair, is therefore refused in a form.
        if (!std::ranges::equal(form.facets, shape.seen.facets, {}, &Facet::piece, &Facet::piece))
            line.Fail("a form has the same triangles as its model");
    }
    return {"rwID_CLUMP", WriteClump(shape.seen, skeleton, forms), TexturesOf(shape.seen), skeleton, shape.seen};
}

static uint8_t FindSurface(const std::string& name, const Statement& user) {
    // In the order of SurfaceTags::E_SurfaceType, which has two numbers for each.
    static constexpr const char* kNames[] = {"carpet", "dirt_floor", "dirt_road", "grass", "gravel", "laminate",
                                             "marsh",  "mesh",       "metal",     "rust1", "rust2",  "squelchy",
                                             "stone",  "tarmac",     "tile",      "water", "wood",   "grass2",
                                             "grass3", "grass4",     "grass5"};
    const auto found = std::ranges::find(kNames, name);
    if (found == std::end(kNames)) user.Fail("there is no surface \"" + name + "\"");
    // The place in the list is doubled: "grass" is fourth, at 3, and gives 6. The order of the
    // names is thus part of the result.
    return static_cast<uint8_t>(2 * (found - kNames));
}

ShapeLibrary::Scene ShapeLibrary::ReadScene(const Statement& source) const {
    constexpr float kDegree = 0.017453293f;
    const auto takeLight = [&](Words& words, const Statement& statement) {
        const RwRGBAReal colour = m_palette.Take(words, statement);
        const float strength = words.Real();
        return RwRGBAReal{colour.red * strength, colour.green * strength, colour.blue * strength, 1};
    };
    Scene scene;
    for (const Statement& statement : source.block) {
        Words words(statement);
        if (statement.Head() == "sun") {
            const float round = words.Real() * kDegree, high = words.Real() * kDegree;
            // A vector of length 1. Round 0 and high 0 give (0, 0, 1), round 90 turns that to (1,
            // 0, 0), and high 90 gives (0, 1, 0) whatever the other angle is.
            scene.lighting.toSun = {std::sin(round) * std::cos(high), std::sin(high), std::cos(round) * std::cos(high)};
            scene.lighting.sun = takeLight(words, statement);
            words.End();
        } else if (statement.Head() == "sky") {
            scene.lighting.sky = takeLight(words, statement);
            scene.lighting.ground = takeLight(words, statement);
            words.End();
        } else if (statement.Head() == "surface") {
            const uint8_t surface = FindSurface(words.Text("a surface"), statement);
            // The surface stands before the texture in the line, so it must be read first. A later
            // line for the same texture replaces the earlier one.
            scene.surfaces[words.Text("a texture")] = surface;
            words.End();
        } else if (!scene.navigation.Take(statement)) {
            // What neither the light, the surfaces nor the navigation claims is taken for a part;
            // a misspelt word is noticed only when the reader meets it.
            scene.parts.push_back(statement);
        }
    }
    return scene;
}

static constexpr float kSectorSize = 20;

ShapeResource ShapeLibrary::MakeWorld(const Scene& scene) const {
    Mesh mesh = Read(scene.parts, 0).seen;
    // The light is worked out with the normals as the parts gave them, so this has to come before
    // they are turned.
    const std::vector<RwRGBA> light = BakeLight(mesh, scene.lighting);
    TurnNormalsForTheSun(mesh, scene.lighting);
    return {"rwID_WORLD", WriteWorld(mesh, light, kSectorSize), TexturesOf(mesh)};
}

ShapeResource ShapeLibrary::MakeGround(const Scene& scene) const {
    Mesh mesh = Read(scene.parts, 0).touched;
    const RayCaster floor(mesh);
    for (const Statement& way : scene.navigation.ways) CheckWay(floor, way);
    for (Facet& facet : mesh.facets) {
        // Textures without a "surface" line keep the number that the facet already has.
        if (scene.surfaces.contains(facet.texture)) facet.surface = scene.surfaces.at(facet.texture);
        // The texture was the key for the surface, so it can go only after the lookup. The ground
        // is written without textures and without light.
        facet.texture.clear();
    }
    return {"rwID_WORLD", WriteWorld(mesh, {}, kSectorSize), {}};
}

ShapeResource ShapeLibrary::MakeCells(const Scene& scene, const Statement& source) const {
    const assets::NavigationWriter data = MakeNavigation(Read(scene.parts, 0).touched, scene.navigation, source);
    ShapeResource resource{"rwID_AIWORLD", data.Write(), {}};
    for (const auto& mesh : data.meshes) {
        for (const auto& cell : mesh.cells) {
            // The cells are handed out as plain triangles too; only the positions are filled, as
            // normals and texture places mean nothing here.
            const auto corner = [&](int i) { return Corner{cell.corners[i], {}, {}}; };
            resource.cells.Triangle(corner(0), corner(1), corner(2));
        }
    }
    return resource;
}

}  // namespace discgen
