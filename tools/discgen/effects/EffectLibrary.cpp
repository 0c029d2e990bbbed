#include "tools/discgen/effects/EffectLibrary.h"

#include "libs/Quorve/Graphics/EffectClumps/BravelT1Material.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpGeometry.h"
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

// Projectiles are placed by a mirrored matrix, which turns their triangles inside out.
void ShowBothSides(RpClump* clump) {
    for (const RpAtomic* atomic : clump->atomics) {
        for (RpMaterial* material : atomic->geometry->materials) BravelT1MaterialSetIsDoubleSided(material, true);
    }
}

RpClump* MakeEffectClump(const ShapeResource& model) {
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
        const bool isNew = (statement.Head() == "part" ? m_parts : m_effects).emplace(name, statement).second;
        if (!isNew) statement.Fail("\"" + name + "\" is there twice");
    });
}

// Puts what parts have in the place of their "use".
std::vector<Statement> EffectLibrary::Unfold(const std::vector<Statement>& statements, int depth) const {
    constexpr int kDeepest = 16;
    std::vector<Statement> unfolded;
    for (const Statement& statement : statements) {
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
        TakeValues(defaults, values);
        TakeValues(words, values);
        words.End();
        for (Statement& line : Unfold(FillIn(m_parts.at(name).block, values), depth + 1)) unfolded.push_back(line);
    }
    return unfolded;
}

// As an entry of the text that the game reads.
std::string EffectLibrary::ReadAttachment(const Statement& statement) const {
    Words words(statement);
    const bool isConstant = statement.Head() == "always";
    const std::string& name = words.Text(isConstant ? "a skeleton" : "a clip");
    const Skeleton& skeleton =
        isConstant ? m_poses.FindSkeleton(name, statement) : m_poses.FindClip(name, statement).GetSkeleton();
    if (name.size() > kLongestClipName || name.find('@') != name.npos) statement.Fail("this clip can't start effects");
    std::string place = kWithOwner;
    if (words.Takes("stays")) {
        place = kWhereOwnerStood;
    } else if (words.Takes("on")) {
        place = TakeTag(words, skeleton, statement);
    }
    const bool isLinked = words.Takes("linked");
    words.End();
    return (isConstant ? "Constant" : name) + "@" + place + (isLinked ? "@1;" : ";");
}

ShapeResource EffectLibrary::Make(const std::string& name, const Statement& user) const {
    if (!m_effects.contains(name)) user.Fail("there is no effect \"" + name + "\"");
    const Statement& source = m_effects.at(name);
    ParticleReader particles(m_palette);
    ShapeResource model;
    const Clip* clip = nullptr;
    std::string attachText;
    float reach = 3;
    for (const Statement& statement : Unfold(source.block)) {
        Words words(statement);
        if (statement.Head() == "emitter") {
            particles.ReadEmitter(statement);
        } else if (statement.Head() == "with" || statement.Head() == "always") {
            attachText += ReadAttachment(statement);
        } else if (statement.Head() == "model") {
            if (!m_shapes.Make(words.Text("a model") + ".dff", model)) statement.Fail("there is no such model");
        } else if (statement.Head() == "clip") {
            clip = &m_poses.FindClip(words.Text("a clip"), statement);
        } else if (statement.Head() == "reach") {
            reach = words.Real();
        } else {
            statement.Fail("an effect has no \"" + statement.Head() + "\"");
        }
    }
    if ((clip ? &clip->GetSkeleton() : nullptr) != model.skeleton) source.Fail("model and clip need the same skeleton");
    Words words(source, 2);
    const std::vector<uint8_t> clipBytes =
        clip ? clip->Write() : assets::WriteStillClip(static_cast<float>(words.Int(1, 30000)) / kFramesPerSecond);
    words.End();

    RpClump* clump = MakeEffectClump(model);
    assets::AddParticleAtomics(clump, particles.GetObjects(), reach);
    // Also what no clip starts needs an entry, or it has no type.
    assets::SetAttachText(clump, attachText.empty() ? std::string("anytime@") + kWithOwner : attachText);
    ShapeResource effect{"rwID_RWS", assets::WriteEffect(clump, clipBytes, particles.GetObjects()), model.textures};
    for (const assets::ParticleObject& object : particles.GetObjects()) {
        if (!object.texture.empty()) effect.textures.push_back(object.texture);
    }
    return effect;
}

}  // namespace discgen
