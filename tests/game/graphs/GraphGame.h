// A character with a skeleton of four bones in a row, led by a graph that the test draws.
//
// In every clip the root-motion bone goes 2 m forward each second, and the other bones rise from the clip's own height
// by 1 m each second: a bone's height tells which clip it shows, and at what time.
#pragma once

#include <functional>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/QuorveFrameWork/Messages/CRegisteredMsgs.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"
#include "game/System/Graphics/cAnimInterpolatorPool.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/ZoneGame.h"
#include "tools/assets/motion/KeskWriter.h"

// A test draws nodes into m_graph, calls Create() to write the graph and load it with the figure,
// and then steps it with Tick(). The fixture is an event handler itself, so that messages from the
// graph land in its log.
class GraphGame : public ZoneGame, public RWS::CEventHandler {
protected:
    using Node = assets::KeskWriter::Node;
    using Group = assets::KeskWriter::Group;
    using Diagram = assets::KeskWriter::Diagram;
    using Character = Characters::CCharacterBehaviour;

    // The order matters: it is the index into kTags, the place of the bone's keys in a clip, and
    // the index that Shown() looks up.
    enum Bone { kMotion, kHip, kArm, kHand, kNumBones };
    static constexpr RwInt32 kTags[kNumBones] = {100, 0, 12, 13};
    static constexpr struct {
        const char* name;
        float seconds, height;
    } kClips[] = {{"low.anm", 1, 10}, {"high.anm", 1, 20}, {"long.anm", 2, 30}, {"still.anm", 0, 40}};
    enum When { kStart, kAt, kEnd };

    GraphGame() {
        PutFile("EnForest11", ZoneFile({Zone(), Ground()}));
        Open();
        Enter("EnForest11");
    }
    // The assets go first, so that an interpolator still active afterwards counts as leaked.
    // Unlinking keeps messages from reaching a handler that is gone.
    ~GraphGame() override {
        Destroy();
        EXPECT_EQ(cAnimInterpolatorPool::GetInst()->GetNumActive(), 0u);
        for (const RWS::CEventId& id : m_heard) UnLinkMsg(id);
    }

    // Drawing the graph
    Diagram& Top() { return m_graph.Root(); }
    static Node& State(Diagram& diagram, const char* name, const char* flag = nullptr, const char* type = "State") {
        Node& state = diagram.Add(name, type);
        Group& settings = state.AddGroup("State Properties");
        if (flag) settings.Bool(flag, true);
        return state;
    }
    Node& State(const char* name, const char* flag = nullptr) { return State(Top(), name, flag); }
    // Connect() gives back the node it leads to, so this returns the new state, not the root.
    Node& Start(const char* name, const char* flag = nullptr) {
        return Top().Add("Root", "Root").Connect(State(name, flag));
    }
    // Open while the variable is set; without one, always.
    static void Lead(Diagram& diagram, Node& from, Node& to, const char* variable, float seconds = 0,
                     const char* name = nullptr) {
        Node& transition = diagram.Add(name ? name : variable ? variable : "always", "Transition");
        transition.AddGroup("Blend Type").Float("Transition Time", seconds);
        if (variable) {
            transition.AddGroup("Expression").Text("Variable Name", variable).Enum("Condition", 1).Float("Value", 0);
        }
        from.Connect(transition).Connect(to);
    }
    void Lead(Node& from, Node& to, const char* variable, float seconds = 0) {
        Lead(Top(), from, to, variable, seconds);
    }

    static Node& Clip(Diagram& diagram, const char* clip, bool loops, bool ofPart = false) {
        Node& node = diagram.Add(clip, ofPart ? "Sub Anim" : "Animation");
        node.AddGroup(ofPart ? "Sub Anim Data" : "Animation Data")
            .Text("Anim Name", std::string("figure:") + clip)
            .Bool("Anim Looping", loops);
        return node;
    }
    Node& Play(Node& state, const char* clip, bool loops = false, bool ofPart = false) {
        Diagram& inside = m_graph.Open(state, "Animation");
        Node& node = Clip(inside, clip, loops, ofPart);
        node.Connect(inside.Add("root", ofPart ? "Sub Anim Root" : "Anim Root"));
        return node;
    }
    // Looping clips by the variable "Mix", which is 0 for the first, 1 for the second and so on.
    std::vector<Node*> Blend(Node& state, std::initializer_list<const char*> clips, bool sync = false, float gap = 1) {
        Diagram& inside = m_graph.Open(state, "Animation");
        Node& blend = inside.Add("blend", "Anim Blend");
        Group& settings = blend.AddGroup("Variable").Text("Variable1 Name", "Mix").Bool("Force Always Sync", sync);
        // The output leaves by anchor 4, which keeps 0 to 3 for the inputs; a fifth clip would run
        // into it.
        blend.Connect(inside.Add("root", "Anim Root"), 4);
        std::vector<Node*> inputs;
        for (const char* clip : clips) {
            const int place = static_cast<int>(inputs.size());
            // Property names count from 1, places from 0: the third clip's "Anim3 Value" is 2 with
            // a gap of 1, and 1 with a gap of 0.5.
            settings.Float("Anim" + std::to_string(place + 1) + " Value", gap * static_cast<float>(place));
            inputs.emplace_back(&Clip(inside, clip, true))->Connect(blend, 0, place);
        }
        return inputs;
    }
    // Rests until "Throw" is set, plays "high.anm" once, and goes back.
    void AddThrowingPart(int tag, float seconds) {
        Node& opener = Top().Add("arms", "Part");
        opener.AddGroup("Sub Anim Settings").Int("Root Bone Tag", tag);
        Diagram& part = m_graph.Open(opener, "Sub Anim State Graph");
        Node &rest = State(part, "Rest", nullptr, "SA State"), &toss = State(part, "Throw", nullptr, "SA State");
        part.Add("Root", "SA Root").Connect(rest);
        Play(toss, "high.anm", false, true);
        // Takes the request back as the throw starts. Otherwise the way from "Rest" would still be
        // open on the return, and the throw would start over.
        Compute(toss, kStart, "Throw", StateTransition::Set, 0);
        Lead(part, rest, toss, "Throw", seconds);
        Lead(part, toss, rest, "SubAnimFinished", seconds);
    }

    // Gives back the group, so that the caller can chain the properties that belong to this type
    // of event.
    static Group& Event(Node& node, const char* type, When when, float time = 0) {
        return node.AddGroup(type).Enum("When", when).Float("Time", time);
    }
    static Group& Compute(Node& node, When when, const char* variable, int operation, float value, float time = 0) {
        return Event(node, "Variable Action", when, time)
            .Text("Variable Name", variable)
            .Enum("Operation", operation)
            .Float("Variable Value", value);
    }
    // A clip's message, which goes into the log.
    void Tell(Node& clip, const char* message, When when, float time = 0) {
        Event(clip, "Send Message Event", when, time).Text("Message Name", message).Bool("Owner Only", false);
        ReplaceLinkedMsg(m_heard.emplace_back(), message);
    }
    void HandleEvents(RWS::CMsg& msg) override {
        m_log += msg.Id->name + " ";
        if (m_onMessage) m_onMessage(msg);
    }
    // Empties the log, so a call gives the messages since the one before.
    std::string TakeLog() { return std::exchange(m_log, ""); }

    // Running it
    void Create(uint32_t motionTag = kTags[kMotion]) { Create(m_graph.Write(), motionTag); }
    void Create(const Data& graph, uint32_t motionTag) {
        // The last figure has to go first, since the new one is loaded under the same names and
        // GUIDs.
        Destroy();
        assets::StreamWriter stream;
        Packet character("CCharacterBehaviour", assets::NameGUID("character"));
        const auto attach = [&](const char* name, const char* type, const Data& data) {
            stream.Embed(assets::NameGUID(name), name, type, data);
            character.Attach(assets::NameGUID(name));
        };
        attach("figure.dff", "rwID_CLUMP", Written(SkeletonClump()));
        for (const auto& clip : kClips) attach(clip.name, "rwID_HANIMANIMATION", Rising(clip.seconds, clip.height));
        if (m_hasEffect) attach("puff.rws", "rwID_RWS", Effect());
        attach("figure.qgb", "QGB", graph);
        // The character comes last in the stream, after the assets that it attaches by GUID.
        stream.Create(character.Section("CAnimBehaviour").U32(0, motionTag));
        m_assets = LoadStream("Figure", stream.Write());
        m_character = static_cast<Character*>(m_assets->FindEntity(assets::NameGUID("character")));
    }
    // Can be called twice or without a figure. Clearing m_assets keeps a second call from giving
    // up the same reference again. m_character is left as it was and must not be used until the
    // next Create().
    void Destroy() {
        if (m_assets) std::exchange(m_assets, nullptr)->DecRefCount();
        RWS::AssetTracker::Purge();
        RWS::CResourceManager::Purge();
    }
    StateTransition::CStateMachine& Graph() { return *m_character->GetStateMachine(); }
    // Steps the graph alone, without a frame of the world, so physics takes no part.
    void Tick(float step, int count = 1) {
        for (int tick = 0; tick < count; ++tick) Graph().Update(step);
    }
    std::string StateName(unsigned machine = 0) { return Graph().GetStateName(machine); }
    // The bone's interpolated place relative to its parent, not in the world. At 0.25 s of
    // "high.anm" the hip's y is 20.25.
    RwV3d Shown(Bone bone) {
        const RtAnimInterpolator* pose = m_character->GetAnimHierarchy()->currentAnim;
        return static_cast<RpHAnimInterpFrame*>(RtAnimInterpolatorGetFrame(pose, bone))->t;
    }

    assets::KeskWriter m_graph{"figure", "State Graph"};
    bool m_hasSkeleton = true, m_hasEffect = false;
    Character* m_character = nullptr;
    std::function<void(RWS::CMsg&)> m_onMessage;

    RpClump* SkeletonClump(const char* attachText = nullptr) const {
        RpClump* clump = RpClumpCreate();
        RwFrame* frame = RwFrameCreate();
        RpClumpSetFrame(clump, frame);
        if (attachText) RwFrameAddUserDataArray(frame, "0_sfx_attach_data", rpSTRINGUSERDATA)->strings = {attachText};
        // The last bone alone pops a matrix: in a chain no other bone ends a branch.
        constexpr RwInt32 kFlags[kNumBones] = {0, 0, 0, rpHANIMPOPPARENTMATRIX};
        // Has to come before the loop, which moves frame down to the last bone; the hierarchy
        // belongs on the clump's own frame.
        if (m_hasSkeleton) RpHAnimFrameSetHierarchy(frame, RpHAnimHierarchyCreate(kNumBones, kFlags, kTags, 0));
        for (RwInt32 tag : kTags) {
            RwFrame* bone = RwFrameCreate();
            RpHAnimFrameSetID(bone, tag);
            // The exchange hands over the old frame as the parent and makes the new bone the
            // parent of the next, which gives a chain: motion, hip, arm, hand.
            RwFrameAddChild(std::exchange(frame, bone), bone);
        }
        return clump;
    }
    static Data Written(RpClump* clump) {  // and destroyed
        const Data data = assets::WriteObject([&](RwStream* stream) { return RpClumpStreamWrite(clump, stream); });
        RpClumpDestroy(clump);
        return data;
    }
    // A skeleton, with a clip of one second.
    Data Effect() const {
        constexpr size_t kVersionChunkSize = 16;
        assets::StreamWriter stream;
        stream.Embed(assets::NameGUID("puff.dff"), "puff.dff", "rwID_CLUMP", Written(SkeletonClump("unused@9999")));
        stream.Embed(assets::NameGUID("puff.anm"), "puff.anm", "rwID_HANIMANIMATION", Rising(1, 0));
        const Data& chunks = stream.Write();
        // The inner stream begins with a version chunk of its own; the wrapped resource takes the
        // chunks after it.
        return assets::WrapResource(assets::Bytes().Raw(&chunks[kVersionChunkSize], chunks.size() - kVersionChunkSize));
    }

private:
    // Makes two keys for each bone, one at 0 and one at the end, sorted by time and then by bone.
    // In "low.anm" key 1 is the hip at height 10 and time 0, and key 5 is the hip at height 11
    // after one second.
    static Data Rising(float seconds, float height) {
        RtAnimAnimation* clip = RtAnimAnimationCreate(kRpHAnimStandardScheme, 2 * kNumBones, kNumBones, 0, seconds);
        for (int frame = 0; frame < 2 * kNumBones; ++frame) {
            auto& key = *static_cast<RpHAnimKeyFrame*>(RtAnimAnimationGetKeyFrame(clip, frame));
            key.time = frame < kNumBones ? 0 : seconds;
            key.q.real = 1;
            key.t = frame % kNumBones == kMotion ? RwV3d{0, 0, 2 * key.time} : RwV3d{1, height + key.time, 0};
            // Links a bone's second key to its first, four keys earlier, so 5 leads back to 1. The
            // interpolator finds the pair through this link.
            if (frame >= kNumBones) RtAnimAnimationSetPreviousFrame(clip, frame, frame - kNumBones);
        }
        const Data data = assets::WriteObject([&](RwStream* out) { return RtAnimAnimationStreamWrite(clip, out); });
        RtAnimAnimationDestroy(clip);
        return data;
    }

    // Holds a reference to the loaded figure, which Destroy() gives back.
    RWS::AssetTracker::CAssetList* m_assets = nullptr;
    // A deque, since its elements stay where they are as it grows, and the ids in it are linked to
    // messages until the destructor runs.
    std::deque<RWS::CEventId> m_heard;
    std::string m_log;
};
