/*
 * Builds an effect file out of its ".fx" statement. The constructor only files effects and parts
 * by name; the work begins when Make is called. Read unfolds the parts and sorts the lines into
 * Contents, checking which may stand together. Make then puts model, layers, trail and particles
 * into one clump, gathers the textures they need, and writes it with its clips. The attach text,
 * made by ReadAttachment, says which clips start the effect and where it sits.
 */
#include "tools/discgen/effects/EffectLibrary.h"

#include <memory>
#include <set>

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
#include "tools/discgen/effects/LayerReader.h"
#include "tools/discgen/effects/ParticleReader.h"
#include "tools/discgen/figures/PoseLibrary.h"
#include "tools/discgen/shapes/EngineMesh.h"
#include "tools/discgen/source/Sources.h"
#include "tools/discgen/source/Template.h"

namespace discgen {

namespace {

constexpr char kWithOwner[] = "9999", kWhereOwnerStood[] = "9997";
constexpr int kHighestTag = 254;
constexpr size_t kLongestClipName = 31;

std::string TakeTag(Words& words, const Skeleton& skeleton, const Statement& user) {
    const int tag = skeleton.GetBones()[skeleton.FindBone(words.Text("a bone"), user)].tag;
    if (tag > kHighestTag) user.Fail("effects sit only on bones with a tag up to 254");
    return std::to_string(tag);
}

std::string TakeTrailTags(Words& words, const Skeleton& skeleton, const Statement& user) {
    constexpr int kMostBones = 8;
    std::string tags = TakeTag(words, skeleton, user);
    // The second bone is read without asking whether there is one, since a trail needs two, so a
    // line with just one fails in TakeTag. Up to six more may follow. Tags 4, 5 and 6 become
    // "4~5~6".
    for (int count = 1; count < 2 || (count < kMostBones && !words.IsFinished()); ++count) {
        tags += "~" + TakeTag(words, skeleton, user);
    }
    return tags;
}

// Projectiles are placed by a mirrored matrix, which turns their triangles inside out.
void ShowBothSides(RpClump* clump) {
    for (const RpAtomic* atomic : clump->atomics) {
        for (RpMaterial* material : atomic->geometry->materials) BravelT1MaterialSetIsDoubleSided(material, true);
    }
}

RpClump* MakeEffectClump(const ShapeResource& model) {
    // An effect without a model comes here with an empty ShapeResource and gets a still clump, to
    // which layers, trails and particles are added later. The caller owns the clump.
    RpClump* clump = model.skeleton ? MakeClump(model.seen, model.skeleton) : assets::MakeStillClump();
    if (!model.skeleton) AddAtomics(clump, model.seen);
    ShowBothSides(clump);
    return clump;
}

}  // namespace

EffectLibrary::EffectLibrary(Sources& sources, const Palette& palette, const PoseLibrary& poses,
                             const ShapeLibrary& shapes)
    : m_palette(palette), m_poses(poses), m_shapes(shapes) {
    sources.ForEach("effects", ".fx", [&](const Statement& statement) {
        if (statement.Head() != "effect" && statement.Head() != "part") statement.Fail("effects are effects and parts");
        const std::string& name = Words(statement).Text("a name");
        // Parts and effects have separate maps, so a part may have the name of an effect.
        const bool isNew = (statement.Head() == "part" ? m_parts : m_effects).emplace(name, statement).second;
        if (!isNew) statement.Fail("\"" + name + "\" is there twice");
    });
}

// Puts what parts have in the place of their "use".
std::vector<Statement> EffectLibrary::Unfold(const std::vector<Statement>& statements, int depth) const {
    constexpr int kDeepest = 16;
    std::vector<Statement> unfolded;
    for (const Statement& statement : statements) {
        // Nested blocks add to the depth as well as uses do. Without this limit a part that uses
        // itself, directly or through another, would unfold without end.
        if (depth > kDeepest) statement.Fail("a part uses itself");
        if (statement.Head() != "use") {
            unfolded.push_back({statement.place, statement.words, Unfold(statement.block, depth + 1)});
            continue;
        }
        Words words(statement);
        const std::string& name = words.Text("a part");
        if (!m_parts.contains(name)) statement.Fail("there is no part \"" + name + "\"");
        Words defaults(m_parts.at(name), 2);
        Values values;
        // The defaults from the part's own line come first, so that the values of the "use" can
        // take their place.
        TakeValues(defaults, values);
        TakeValues(words, values);
        words.End();
        // The values are filled in before the part is unfolded, so a "use" inside it can hand them
        // on to the next part.
        for (Statement& line : Unfold(FillIn(m_parts.at(name).block, values), depth + 1)) unfolded.push_back(line);
    }
    return unfolded;
}

// As an entry of the text that the game reads.
std::string EffectLibrary::ReadAttachment(const Statement& statement) const {
    Words words(statement);
    const bool isConstant = statement.Head() == "always";
    const std::string& name = words.Text(isConstant ? "a skeleton" : "a clip");
    // "always" names a skeleton just so that bones can be looked up; the entry itself then says
    // "Constant" instead of a name.
    const Skeleton& skeleton =
        isConstant ? m_poses.FindSkeleton(name, statement) : m_poses.FindClip(name, statement).GetSkeleton();
    // An "@" in the name would break the entry, since that sign separates its fields.
    if (name.size() > kLongestClipName || name.find('@') != name.npos) statement.Fail("this clip can't start effects");
    std::string place = kWithOwner;
    if (words.Takes("stays")) {
        place = kWhereOwnerStood;
    } else if (words.Takes("on")) {
        place = TakeTag(words, skeleton, statement);
    } else if (words.Takes("along")) {
        place = TakeTrailTags(words, skeleton, statement);
    }
    const bool isLinked = words.Takes("linked");
    words.End();
    // A clip "hero_walk" on a bone with tag 12 gives "hero_walk@12;", and "hero_walk@12@1;" if
    // linked.
    return (isConstant ? "Constant" : name) + "@" + place + (isLinked ? "@1;" : ";");
}

ShapeResource EffectLibrary::MakeModel(const Statement& user) const {
    ShapeResource model;
    if (!m_shapes.Make(Words(user).Text("a model") + ".dff", model)) user.Fail("there is no such model");
    return model;
}

struct EffectLibrary::Contents {
    ParticleReader particles;
    ShapeResource model{};
    const Clip* clip = nullptr;
    std::string attachText{};
    std::set<std::string> starters{};  // the clips in it
    float reach = 3;
    std::vector<Statement> layers{}, trails{};
};

EffectLibrary::Contents EffectLibrary::Read(const Statement& source) const {
    Contents contents{ParticleReader(m_palette)};
    for (const Statement& statement : Unfold(source.block)) {
        Words words(statement);
        if (statement.Head() == "emitter") {
            contents.particles.ReadEmitter(statement);
        } else if (statement.Head() == "with" || statement.Head() == "always") {
            const std::string entry = ReadAttachment(statement);
            // What stands before the first "@" is the starter. Each "always" gives "Constant"
            // there, so an effect can have one such line, whatever skeleton it names.
            if (!contents.starters.insert(entry.substr(0, entry.find('@'))).second) {
                statement.Fail("only the last of two such lines would count");
            }
            contents.attachText += entry;
        } else if (statement.Head() == "model") {
            contents.model = MakeModel(statement);
        } else if (statement.Head() == "clip") {
            contents.clip = &m_poses.FindClip(words.Text("a clip"), statement);
        } else if (statement.Head() == "reach") {
            contents.reach = words.Real();
        } else if (statement.Head() == "layer" || statement.Head() == "trail") {
            (statement.Head() == "layer" ? contents.layers : contents.trails).push_back(statement);
        } else {
            statement.Fail("an effect has no \"" + statement.Head() + "\"");
        }
    }
    const Skeleton* moved = contents.clip ? &contents.clip->GetSkeleton() : nullptr;
    // Without a clip, moved is null, so this refuses a model with a skeleton that no clip moves,
    // as well as a clip without such a model.
    if (moved != contents.model.skeleton) source.Fail("model and clip need the same skeleton");
    if (moved && !(contents.layers.empty() && contents.trails.empty())) source.Fail("layers and trails take no clip");
    // The "~" stands only between the tags of "along". With it there must be exactly one trail,
    // else none; several "along" lines share that one.
    if (contents.trails.size() != size_t{contents.attachText.find('~') != std::string::npos}) {
        source.Fail("what goes along bones is one trail");
    }
    return contents;
}

ShapeResource EffectLibrary::Make(const std::string& name, const Statement& user) const {
    if (!m_effects.contains(name)) user.Fail("there is no effect \"" + name + "\"");
    const Contents contents = Read(m_effects.at(name));
    Words words(m_effects.at(name), 2);
    // A clip brings its own length, so then no number is read and End refuses one that is there.
    // Otherwise the effect's line must give its frames: 45 are 1.5 seconds.
    const float seconds = contents.clip ? 0 : static_cast<float>(words.Int(1, 30000)) / kFramesPerSecond;
    words.End();

    // Many lines below can fail, and until release hands the clump to WriteEffect this pointer
    // destroys it.
    std::unique_ptr<RpClump, void (*)(RpClump*)> clump(MakeEffectClump(contents.model), RpClumpDestroy);
    std::vector<std::string> textures = contents.model.textures;
    std::vector<assets::BundlePart> more;
    LayerReader layers(m_palette, seconds);
    for (const Statement& layer : contents.layers) {
        const ShapeResource model = MakeModel(layer);
        layers.AddLayer(clump.get(), model.seen, layer);
        textures.insert(textures.end(), model.textures.begin(), model.textures.end());
    }
    // Comes after the loop, when the reader has seen each layer, and before the trail, whose clip
    // is thus put behind those of the layers.
    layers.AddAnimations(more);
    for (const Statement& trail : contents.trails) {
        Words numbers(trail);
        // The order of reading is the order of the words in the line: texture, length, then one or
        // more numbers for the light. The texture's name also joins the list of what the effect
        // needs.
        assets::AddTrailPlaceholder(clump.get(), textures.emplace_back(numbers.Text("a texture")));
        const float length = numbers.Real();
        std::vector<float> light{numbers.Real()};
        while (!numbers.IsFinished()) light.push_back(numbers.Real());
        more.push_back({"rwID_HANIMANIMATION", assets::WriteTrailClip(length, light, seconds)});
    }
    const assets::ParticleObjects& objects = contents.particles.GetObjects();
    assets::AddParticleAtomics(clump.get(), objects, contents.reach);
    for (const assets::ParticleObject& object : objects) {
        if (!object.texture.empty()) textures.push_back(object.texture);
    }
    // Also what no clip starts needs an entry, or it has no type.
    assets::SetAttachText(clump.get(),
                          contents.attachText.empty() ? std::string("anytime@") + kWithOwner : contents.attachText);
    // Without a clip of its own the effect gets a still one, which carries nothing but its length.
    const std::vector<uint8_t> clip = contents.clip ? contents.clip->Write() : assets::WriteStillClip(seconds);
    return {"rwID_RWS", assets::WriteEffect(clump.release(), clip, objects, more), textures};
}

}  // namespace discgen
