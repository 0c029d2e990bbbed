// The whole program with characters on a floor: a small figure with a skin, a capsule, clips and a fighter's graph.
//
//     Character& hero = Add(Figure("hero", kEarth, {0, 0, 2}));
//     hero.StartJump();
//     Frames(10);
//
// The graph can be drawn on (m_states, and all of GraphGame) until the first character is added.
#pragma once

#include <map>

#include "game/Objects/Settings/CSettingsManager.h"
#include "platform/rw/anim/RpDMorph.h"
#include "platform/rw/anim/RpSkin.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/world/RpGeometry.h"
#include "tests/game/BareCharacter.h"
#include "tests/game/graphs/GraphGame.h"
#include "tools/assets/ShapeWriter.h"
#include "tools/assets/motion/ClipWriter.h"

// The constructor lists the resources and draws the graph, Figure writes a packet that attaches
// them, and Add loads resources, graph and packet as one stream. A resource listed between Figure
// and Add gets into the stream, but that figure doesn't attach it.
class CharacterGame : public GraphGame {
protected:
    using Type = BareCharacter::Type;
    using enum BareCharacter::Type;
    static constexpr float kTick = 1 / 30.0f, kRunSpeed = 5, kJumpHeight = 1.5f, kParkingRange = 50;
    // From the bone above: at rest the hand is at (0, 1.2, 0.8).
    static constexpr RwV3d kBoneOffsets[kNumBones] = {{0, 0, 0}, {0, 0.8f, 0}, {0, 0.4f, 0.4f}, {0, 0, 0.4f}};

    CharacterGame() {
        // The setting holds the square of the range: 50 becomes 2500.
        m_settings.SetValue(Settings::realEnemyDeactivationRangeSqr, kParkingRange * kParkingRange);
        RwMatrix centre;
        // 0.75 is the radius 0.35 plus half of 0.8, so the capsule stands on the figure's origin
        // instead of being centred there.
        centre.pos.y = 0.75f;
        assets::ShapeWriter capsule;
        capsule.Add(centre, assets::ShapeWriter::Capsule(0.35f, 0.8f));
        AddResource("fighter.dff", "rwID_CLUMP", Model());
        AddResource("fighter.bdyn", "BDYN", capsule.Take());
        AddResource("stand.anm", "rwID_HANIMANIMATION", Moving(0.5f, {}));
        AddResource("step.anm", "rwID_HANIMANIMATION", Moving(1, {0, 0, 2}));
        DrawFighter();
    }
    ~CharacterGame() override {
        // Cleared first, so that nothing sent while the spawns go can call back into a test that
        // is over. The spawns go in this body because m_settings and m_listenedTo are destroyed
        // right after it.
        m_onMessage = nullptr;
        if (CZone* zone = Zones().GetActiveZone()) zone->DumpSpawns();
    }

    // Ten hit points. Further commands go to the section "CCharacterBehaviour".
    Packet Figure(const char* name, Type type = kEnemy, const RwV3d& position = {}) {
        // The id comes from the name alone, so figures that live side by side need different
        // names.
        Packet figure("CCharacterBehaviour", assets::NameGUID(name));
        for (const Resource& resource : m_resources) figure.Attach(assets::NameGUID(resource.name));
        figure.Attach(assets::NameGUID("fighter.qgb")).Place({.pos = position});
        figure.Section("CBaseBehaviour").Text(1, name).Section("CAnimBehaviour").U32(0, kTags[kMotion]);
        figure.Section("CCollisionObject").Real(2, 10).Flag(6, true).Flag(8, true).Flag(9, true).Flag(10, true);
        figure.Section("CDamageReceiver").I32(0, 10);
        return figure.Section("CCharacterBehaviour").Real(0, -20).U32(6, type).Real(38, kJumpHeight).Real(39, 1);
    }
    // For all figures from now on.
    void AddResource(const char* name, const char* type, const Data& data) {
        m_resources.push_back({name, type, data});
    }

    // It belongs to the active zone. Two ticks later it is in PlayState_Normal.
    Character& Add(const Packet& figure) {
        // The stream carries its own copy of every listed resource, and the graph as it is drawn
        // at this moment.
        assets::StreamWriter stream;
        for (const auto& [name, type, data] : m_resources) stream.Embed(assets::NameGUID(name), name, type, data);
        stream.Embed(assets::NameGUID("fighter.qgb"), "fighter.qgb", "QGB", m_graph.Write()).Create(figure);
        // The count gives every load a name of its own: Figure1, Figure2 and so on.
        const std::string name = "Figure" + std::to_string(++m_added);
        RWS::AssetTracker::CAssetList* list = LoadStream(name.c_str(), stream.Write());
        Zones().GetActiveZone()->AddSpawn(list);
        // Made just to read back the instance id that Figure took from the name; the character
        // itself comes from the stream. The cast and the dereference below rely on the packet
        // describing a Character that was really created.
        const auto packet = RWS::CAttributePacket::Create(figure.Write().Data(), "");
        return *(m_character = static_cast<Character*>(list->FindEntity(packet->GetInstanceId())));
    }
    // Five frames are more than the two ticks a new character needs to reach its normal state.
    Character& Settled(const Packet& figure) {
        Character& character = Add(figure);
        Frames(5);
        return character;
    }

    // Its name goes into the log whenever it is sent.
    void Hear(const char* message) { ReplaceLinkedMsg(m_listenedTo.emplace_back(), message); }
    static void Send(RWS::CEventHandler& receiver, const char* message, void* data = nullptr) {
        RWS::CEventId id;
        RegisterMsg(id, message);
        RWS::SendMsgToEventHandler(id, data, &receiver);
    }

    // The root-motion bone goes that way, and turns by so many degrees; the others rest.
    static Data Moving(float seconds, const RwV3d& way, float degrees = 0) {
        // Every bone gets two equal keys, at 0 and at the end, and so rests. Then the last key of
        // the root-motion bone is overwritten: Moving(1, {0, 0, 2}) takes it 2 along z in one
        // second. The way replaces the bone's offset there; it isn't added to it.
        std::vector<std::vector<assets::ClipKey>> nodes;
        for (const RwV3d& offset : kBoneOffsets) nodes.push_back({{0, {}, offset}, {seconds, {}, offset}});
        const RwV3d up{0, 1, 0};
        nodes[kMotion][1].position = way;
        RtQuatRotate(&nodes[kMotion][1].rotation, &up, degrees, rwCOMBINEREPLACE);
        return assets::WriteClip(nodes);
    }

    Data Model() const {
        RpClump* clump = SkeletonClump();
        RpGeometry* geometry = Body();
        RpAtomic* atomic = RpAtomicCreate();
        RpAtomicSetFrame(atomic, RpClumpGetFrame(clump));
        RpAtomicSetGeometry(atomic, geometry);
        // The atomic holds a reference of its own, so this gives back just the one from Body.
        RpGeometryDestroy(geometry);
        RpClumpAddAtomic(clump, atomic);
        return Written(clump);
    }

    // The fighter's states by name, for tests that draw further nodes or transitions onto them.
    std::map<std::string, Node*> m_states;
    Settings::CSettingsManager m_settings;  // all others are 0

private:
    void DrawFighter() {
        const auto state = [&](const char* name, const char* flag = nullptr) -> Node& {
            return *(m_states[name] = &State(name, flag));
        };
        // IDLE and RUN play the same clip. What tells them apart is the speed in RUN's properties.
        Node &idle = *(m_states["IDLE"] = &Start("IDLE")), &run = *(m_states["RUN"] = &Top().Add("RUN", "State"));
        run.AddGroup("State Properties").Float("Forward Movement Speed", kRunSpeed);
        Play(idle, "stand.anm", true);
        Play(run, "stand.anm", true);
        Lead(idle, run, "MovementValue");
        // The way back from RUN is a transition node drawn by hand, since it compares
        // MovementValue with 0, while Lead serves for the way there.
        Node& stop = Top().Add("stop", "Transition");
        stop.AddGroup("Blend Type");
        stop.AddGroup("Expression").Text("Variable Name", "MovementValue").Enum("Condition", 0).Float("Value", 0);
        run.Connect(stop).Connect(idle);

        // Each takes back the request that leads to it.
        const auto action = [&](Node& from, const char* name, const char* request, const char* end) -> Node& {
            Node& node = state(name);
            // Without this the request would still stand when the action is over, and IDLE would
            // lead straight into it again.
            Compute(node, kStart, request, StateTransition::Set, 0);
            Lead(from, node, request);
            Lead(node, idle, end);
            return node;
        };
        Node& jump = action(idle, "JUMP", "DoJump", "Landed");
        Node& second = action(jump, "JUMP2", "DoDoubleJump", "Landed");
        // Landed is the way out of both jumps, so both put it to 0 at their start. A value left
        // from the last landing would end the new jump at once. Each also tells its owner that it
        // has started, by a message of its own.
        for (const auto& [node, message] : {std::pair{&jump, "OnStartedJump"}, {&second, "OnStartedDoubleJump"}}) {
            Compute(*node, kStart, "Landed", StateTransition::Set, 0);
            Node& clip = Play(*node, "stand.anm");
            Event(clip, "Send Message Event", kStart).Text("Message Name", message).Bool("Owner Only", true);
        }
        Compute(jump, kStart, "AttackWindow", StateTransition::Set, 1);  // for the second
        Compute(jump, kEnd, "AttackWindow", StateTransition::Set, 0);
        Node& attack = action(idle, "Attack1", "DoAttack", "AnimFinished");
        // The attack type holds from the start of the state to its end, where it goes back to
        // none. With damage 1 against the ten hit points of Figure, a single hit doesn't kill.
        Event(attack, "Set Attack Type", kStart).Enum("Attack", eAtk_Melee).Float("Damage", 1);
        Event(attack, "Set Attack Type", kEnd).Enum("Attack", eAtk_None);
        Event(Play(attack, "stand.anm"), "Toggle Attack", kStart)
            .Bool("RFist Weapon Active", true)
            .Enum("Flinch Type", 1);

        // Death and BeenHit1 can be entered from other states, as their transitions start at this
        // node. Death and IGCState carry the flag against that, so a flinch can't call a dying
        // character back.
        Node& always = Top().Add("always", "Global Transitions");
        Node& death = state("Death", "Ignore Global Transitions");
        // The clip lasts half a second and isn't repeated, so Destroy becomes 1 about 15 ticks
        // after the death begins.
        Compute(Play(death, "stand.anm"), kEnd, "Destroy", StateTransition::Set, 1);
        Lead(always, death, "Dying");
        Play(action(always, "BeenHit1", "DoFlinch", "AnimFinished"), "stand.anm");
        // Nothing drawn here leads to STEP or IGCState; a test has to bring the character there
        // itself.
        Play(state("STEP", "Root Motion Extraction"), "step.anm", true);
        state("IGCState", "Ignore Global Transitions");
    }

    // One triangle, tagged "Face", 1.6 high: its tip follows the hand, and a morph target lifts it by 1.
    static RpGeometry* Body() {
        RpGeometry* geometry = RpGeometryCreate(3, 1, 0);
        RpGeometryLock(geometry, rpGEOMETRYLOCKALL)->mesh.vertices = {{-0.3f, 0, 0}, {0.3f, 0, 0}, {0, 1.6f, 0.2f}};
        geometry->mesh.triangles = {{{0, 1, 2}, 0}};
        RpGeometryAddMaterial(geometry, RpMaterialCreate());
        RpMaterialDestroy(geometry->materials[0]);
        RpGeometryUnlock(geometry);
        RpSkin skin;
        NVec3 place;
        // The bones form a chain without rotations, so the sum of the offsets is a bone's place at
        // rest, and its negative takes a vertex into the bone's space. For the hand the sum is (0,
        // 1.2, 0.8), which gives (0, -1.2, -0.8).
        for (const RwV3d& offset : kBoneOffsets) skin.skinToBone.push_back({.pos = -(place += offset)});
        // One bone with the full weight for each vertex: the two lower corners stay with the hip,
        // the tip goes with the hand.
        skin.boneIndices = {{kHip}, {kHip}, {kHand}};
        skin.boneWeights.assign(3, {1});
        RpSkinGeometrySetSkin(geometry, skin);
        // The target is made from two whole meshes that differ in the tip alone: its y is 1.6 in
        // the first and 2.6 in the second.
        RpMesh lifted = geometry->mesh;
        lifted.vertices[2].y += 1;
        RpDMorphGeometryAddDMorphTarget(geometry, RpDMorphTargetCreate("lift", geometry->mesh, lifted));
        RpGeometryAddUserDataArray(geometry, "atomicType", rpINTUSERDATA)->ints = {AtomicTags::E_Face};
        return geometry;
    }
    struct Resource {
        const char *name, *type;
        Data data;
    };
    std::vector<Resource> m_resources;
    // A deque, because emplace_back leaves references to the earlier ids valid; a vector would
    // move them as it grows.
    std::deque<RWS::CEventId> m_listenedTo;
    int m_added = 0;
};
