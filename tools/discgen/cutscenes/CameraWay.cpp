/*
 * Turns a "camera" statement into keys and makes the little skeleton that they move. ReadShots
 * starts a new shot at each "cut" and gives it a curve for each number of a View. MakeCameraKeys
 * samples the running shot once a frame, and AddCameraKey spreads the view over root, eye and
 * lens. MakeCameraClump needs its bones in the order of the CameraNode enum, as the keys are
 * stored by that index.
 */
#include "tools/discgen/cutscenes/CameraWay.h"

#include <array>

#include "libs/Quorve/Graphics/CutsceneFormat.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"
#include "tools/assets/EngineObject.h"
#include "tools/discgen/figures/Clip.h"

namespace discgen {

namespace {

enum CameraNode { kCameraRoot, kCameraEye, kCameraLens, kNumCameraNodes };

struct View {
    RwV3d from, look{0, 0, 1};
    float degrees = 50;

    // Curve i of a shot belongs to number i, both where ReadShots sets it and where Shot::At reads
    // it. The pointers lead into this View and end with it.
    std::array<float*, 7> Numbers() { return {&from.x, &from.y, &from.z, &look.x, &look.y, &look.z, &degrees}; }
};

struct Shot {
    int first;  // frame
    std::vector<Curve> curves;

    View At(float frame) const {
        View view;
        for (size_t i = 0; i < curves.size(); ++i) *view.Numbers()[i] = curves[i].At(frame - static_cast<float>(first));
        return view;
    }
};

void ReadView(const Statement& line, Words& words, View& view) {
    if (words.Takes("from")) view.from = words.Vector();
    if (words.Takes("look")) view.look = words.Vector();
    if (words.Takes("view")) view.degrees = words.Real();
    words.End();
    if (view.degrees < 3 || view.degrees > 130) line.Fail("a view is 3 to 130 degrees wide");
    if (view.from.x == view.look.x && view.from.z == view.look.z)
        line.Fail("a camera doesn't look straight up or down");
}

std::vector<Shot> ReadShots(const Statement& camera, int frames) {
    std::vector<Shot> shots;
    View view;
    int last = -1;
    for (const Statement& line : camera.block) {
        if (line.Head() != "at" && line.Head() != "cut") line.Fail("a camera has \"at\" and \"cut\"");
        Words words(line);
        // The first line must say 0, and each later one a higher frame than the line before. So no
        // two shots begin at one frame, and MakeCameraKeys needs to look for just one cut a frame.
        last = words.Int(last + 1, shots.empty() ? 0 : frames);
        ReadView(line, words, view);
        if (shots.empty() || line.Head() == "cut") {
            shots.push_back({last, {view.Numbers().size(), Curve(0, static_cast<float>(frames - last), false)}});
        }
        Shot& shot = shots.back();
        // Numbers that the line leaves out get a key too, with the value that view still has from
        // the line before.
        for (size_t i = 0; i < shot.curves.size(); ++i) {
            shot.curves[i].Set({static_cast<float>(last - shot.first), *view.Numbers()[i], Ease::kSmooth});
        }
    }
    if (shots.empty()) camera.Fail("the camera must be somewhere at frame 0");
    return shots;
}

void AddCameraKey(const View& view, float frame, std::vector<std::vector<assets::ClipKey>>& nodes) {
    RwMatrix eye;
    eye.at = RwV3dNormalize(view.look - view.from);
    // Looking along (0, 0, 1) gives the right side (1, 0, 0). Looking straight up would give a
    // zero vector, so ReadView refuses such lines.
    eye.right = RwV3dNormalize(RwV3dCrossProduct({0, 1, 0}, eye.at));
    eye.up = RwV3dCrossProduct(eye.at, eye.right);
    eye.pos = view.from;
    const float seconds = frame / kFramesPerSecond;
    nodes[kCameraRoot].push_back({seconds, {}, {}});
    nodes[kCameraEye].push_back(assets::KeyOf(seconds, eye));
    nodes[kCameraLens].push_back({seconds, {}, {0, 0, IGC::FocalLengthOf(view.degrees)}});
}

}  // namespace

std::vector<std::vector<assets::ClipKey>> MakeCameraKeys(const Statement& camera, int frames) {
    constexpr float kCutAhead = 0.25f;  // frames: where no picture is taken, so that rounding can't move it
    const std::vector<Shot> shots = ReadShots(camera, frames);
    std::vector<std::vector<assets::ClipKey>> nodes(kNumCameraNodes);
    auto shot = shots.begin();
    for (int key = 0; key <= frames; ++key) {
        const auto frame = static_cast<float>(key);
        // For a cut at 90 the old shot ends with a key at 89.75, and the new shot's view of frame
        // 90 is put at 89.75 and again at 90. Two keys at one time make the picture jump instead
        // of glide.
        if (shot + 1 != shots.end() && shot[1].first == key) {
            AddCameraKey(shot->At(frame - kCutAhead), frame - kCutAhead, nodes);
            AddCameraKey((++shot)->At(frame), frame - kCutAhead, nodes);
        }
        AddCameraKey(shot->At(frame), frame, nodes);
    }
    return nodes;
}

std::vector<uint8_t> MakeCameraClump() {
    const std::string source =
        "skeleton camera { bone eye at 0 0 0; bone lens at 0 0 0 tag " + std::to_string(IGC::kLensTag) + " }";
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, Skeleton(ParseStatements(source, "").front()).MakeFrames());
    RpHAnimHierarchy* hierarchy = RpHAnimFrameGetHierarchy(RpClumpGetFrame(clump));
    // Attaching gives the nodes their frames, so it comes before nodeInfo is read for the camera.
    RpHAnimHierarchyAttach(hierarchy);
    RwCamera* camera = RwCameraCreate();
    RwCameraSetFrame(camera, hierarchy->nodeInfo[kCameraEye].frame);
    RpClumpAddCamera(clump, camera);
    std::vector<uint8_t> bytes =
        assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); });
    RpClumpDestroy(clump);
    return bytes;
}

}  // namespace discgen
