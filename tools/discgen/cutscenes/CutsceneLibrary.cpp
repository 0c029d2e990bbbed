/*
 * Reads the cutscenes, turns their cameras and actors into clips, and writes the statements that
 * let a zone play them. The constructor fills two maps: the cutscenes by name, and their clips by
 * resource name, from which Make serves the assets that GetEntities names. Cast marks the clips of
 * a character as used, so CheckCast tells the truth only after Cast was called for each character
 * on the disc.
 */
#include "tools/discgen/cutscenes/CutsceneLibrary.h"

#include <algorithm>

#include "game/misc/StringHash.h"
#include "tools/assets/motion/CutsceneWriter.h"
#include "tools/discgen/cutscenes/CameraWay.h"
#include "tools/discgen/cutscenes/Role.h"
#include "tools/discgen/entities/Assets.h"
#include "tools/discgen/source/Sources.h"

namespace discgen {

static constexpr char kCameraModel[] = ".camera.dff", kCameraClip[] = ".camera.anm";

CutsceneLibrary::CutsceneLibrary(Sources& sources, const PoseLibrary& poses) {
    sources.ForEach("cutscenes", ".cut", [&](const Statement& statement) { Add(statement, poses); });
}

static bool BeginsWith(std::string_view text, std::string_view start) {
    return std::ranges::equal(text.substr(0, start.size()), start, {}, UTILS::ToLower, UTILS::ToLower);
}

// A character takes the first of his clips whose name begins with the cutscene's.
void CutsceneLibrary::CheckName(const std::string& id, const Statement& statement, const PoseLibrary& poses) const {
    // Tested both ways, as either name may be the shorter one: "Finale" and "finale2" can't both
    // exist, whichever is read first. Case doesn't count. A name given twice is refused here as
    // well, so the emplace in Add finds its place free.
    for (const auto& [other, cutscene] : m_cutscenes) {
        if (BeginsWith(other, id) || BeginsWith(id, other))
            statement.Fail("it would be mistaken for \"" + other + "\"");
    }
    for (const auto& [name, clip] : poses.GetClips()) {
        if (BeginsWith(name, id)) statement.Fail("the clip \"" + name + "\" would be mistaken for one of its own");
    }
}

void CutsceneLibrary::Add(const Statement& statement, const PoseLibrary& poses) {
    if (statement.Head() != "cutscene") statement.Fail("a file of cutscenes has nothing but cutscenes");
    Words words(statement);
    const std::string& id = words.Text("a name");
    const int frames = words.Int(1, 18000);
    words.End();
    CheckName(id, statement, poses);
    // The writer gathers the tracks of the camera and the actors in the order of their statements.
    // Its counts and the file are therefore taken after the loop, when the last clip is in.
    assets::CutsceneWriter writer(id);
    for (const Statement& part : statement.block) {
        if (part.Head() == "camera") {
            AddClip(id + kCameraClip, {writer.AddClip(MakeCameraKeys(part, frames)), nullptr, part});
        } else if (part.Head() == "actor") {
            const std::string actor = Words(part).Text("a name");
            const Role role(part, poses, frames);
            // The skeleton belongs to a clip of the PoseLibrary and not to the role, so the
            // pointer stays good when the role is gone, but no longer than that library.
            AddClip(id + "." + actor + ".anm", {writer.AddClip(role.MakeKeys()), &role.GetSkeleton(), part, actor});
        } else {
            part.Fail("a cutscene has a camera and actors");
        }
    }
    if (!m_clips.contains(id + kCameraClip)) statement.Fail("a cutscene needs a camera");
    m_cutscenes.emplace(id,
                        Cutscene{statement, frames, writer.GetNumTracks(), writer.GetTrackDataSize(), writer.Write()});
}

void CutsceneLibrary::AddClip(const std::string& resource, StreamedClip clip) {
    constexpr size_t kLongestName = 31;
    // For an actor this leaves 26 characters for the names of cutscene and actor together, as the
    // dot and ".anm" take five. The camera's ending takes 11, which leaves 20 for the cutscene.
    if (resource.size() > kLongestName) clip.source.Fail("\"" + resource + "\" is longer than 31 characters");
    // This also catches a second camera and an actor who appears twice in one cutscene.
    if (m_clips.contains(resource)) clip.source.Fail("\"" + resource + "\" is there twice");
    m_clips.emplace(resource, std::move(clip));
}

bool CutsceneLibrary::Make(const std::string& resource, Asset& asset) const {
    if (const auto clip = m_clips.find(resource); clip != m_clips.end()) {
        asset = {"rwID_HANIMANIMATION", clip->second.data, {}, clip->second.skeleton};
        return true;
    }
    // The camera's model is the same for each cutscene, as only the clip differs. So the ending of
    // the name is enough to know it.
    if (!resource.ends_with(kCameraModel)) return false;
    asset = {"rwID_CLUMP", MakeCameraClump(), {}};
    return true;
}

std::vector<Statement> CutsceneLibrary::GetEntities(const Statement& played, const Presets& presets) const {
    Words words(played);
    const std::string& id = words.Text("a name");
    words.End();
    const auto found = m_cutscenes.find(id);
    if (found == m_cutscenes.end()) played.Fail("there is no cutscene \"" + id + "\"");
    const Cutscene& cutscene = found->second;
    const auto finishes = std::ranges::find(played.block, "finished", &Statement::Head);
    if (finishes == played.block.end()) played.Fail("a cutscene needs the attribute \"finished\"");
    const std::string started = id + ".started", finished = Words(*finishes).Text("a message");

    // The trigger must stay first, because the loop below adds the zone's own lines to the front
    // entity. The camera attaches the two resource names that Make knows. The border and the
    // relays hang on the started and finished messages, so that what one relay switches the other
    // switches back.
    std::vector<Statement> entities = {
        played.Make({"CIGCTrigger", id}, {{"id", id},
                                          {"started", started},
                                          {"file", id},
                                          {"seconds", std::to_string(cutscene.frames / kFramesPerSecond)},
                                          {"tracks", std::to_string(cutscene.numTracks)},
                                          {"track_bytes", std::to_string(cutscene.trackDataSize)}}),
        played.Make({"CIGCCamera", id + ".camera"}, {{"attach", id + kCameraModel, id + kCameraClip}, {"id", id}}),
        played.Make({"IGCBorder", id + ".border"}, {{"on", started}, {"off", finished}}),
        played.Make({"CMessageRelay", id + ".hold"},
                    {{"trigger", started}, {"sends", "DisablePlayerControl", "MsgEnableCutsceneVisibility"}}),
        played.Make({"CMessageRelay", id + ".release"},
                    {{"trigger", finished}, {"sends", "EnablePlayerControl", "MsgDisableCutsceneVisibility"}}),
    };
    for (Statement line : played.block) {
        if (line.Head() == "extra" && line.words.size() > 1) {
            // Without its first word the line reads like any use of a preset, such as "Bell herald
            // at 0 0 70". Once the preset is applied, the first word is replaced, so that the
            // class is CIGCCharacter whatever the preset names.
            line.words.erase(line.words.begin());
            entities.emplace_back(presets.Apply(line)).words.front() = "CIGCCharacter";
        } else {
            // "finished" goes to the trigger this way too, as it was looked up above but not taken
            // out.
            entities.front().block.push_back(line);
        }
    }
    return entities;
}

std::vector<std::string> CutsceneLibrary::Cast(const std::string& character) {
    std::vector<std::string> resources;
    for (auto& [resource, clip] : m_clips) {
        if (clip.actor != character) continue;
        clip.isCast = true;
        resources.push_back(resource);
    }
    return resources;
}

void CutsceneLibrary::CheckCast(Sources& sources) const {
    for (const auto& [resource, clip] : m_clips) {
        // A clip without an actor is the camera's, which GetEntities attaches itself, so no
        // character has to claim it.
        if (clip.actor.empty() || clip.isCast) continue;
        // Each failure has a Try of its own, so that the loop can go on to the next clip.
        sources.Try([&] { clip.source.Fail("no character is called \"" + clip.actor + "\""); });
    }
}

}  // namespace discgen
