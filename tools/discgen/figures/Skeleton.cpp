/*
 * Builds a figure's skeleton from its statement and answers lookups of its bones, forms and poses.
 * Bones are read recursively into a flat list, a parent before its children and a left subtree
 * before the right one; the twins and the frame hierarchy depend on this order. Legs and capsules
 * find their bones as soon as they are read, so their lines have to come after those bones. Poses
 * are stored as statements, which FindPose hands out.
 */
#include "tools/discgen/figures/Skeleton.h"

#include <algorithm>

#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"
#include "tools/assets/StreamWriter.h"

namespace discgen {

// In the order of Side, which indexes it.
static constexpr const char* kSidePrefixes[] = {"", "left_", "right_"};

Skeleton::Skeleton(const Statement& source) : m_bones{{"root"}} {
    Words words(source);
    m_name = words.Text("a name");
    words.End();
    for (const Statement& statement : source.block) {
        if (statement.Head() == "leg") {
            ReadLeg(statement);
        } else if (statement.Head() == "capsule") {
            ReadCapsule(statement);
        } else if (statement.Head() == "forms") {
            m_forms.insert(m_forms.end(), statement.words.begin() + 1, statement.words.end());
        } else if (statement.Head() == "pose") {
            const bool isNew = m_poses.emplace(Words(statement).Text("a name"), statement).second;
            if (!isNew) statement.Fail("the pose is there twice");
        } else {
            ReadBones(statement, kRoot, kMiddle);
        }
    }
    // The root is in the list from the start, hence 2.
    if (m_bones.size() < 2) source.Fail("a skeleton needs a bone");
}

// Below a pair the side is handed down, so the whole block is read twice and a plain bone in it
// becomes a left and a right one.
void Skeleton::ReadBones(const Statement& statement, int parent, Side side) {
    if (statement.Head() == "bone") return AddBone(statement, parent, side);
    if (statement.Head() != "pair") statement.Fail("a skeleton has no \"" + statement.Head() + "\" here");
    if (side != kMiddle) statement.Fail("what is below a pair is there twice anyway");
    AddBone(statement, parent, kLeft);
    AddBone(statement, parent, kRight);
}

void Skeleton::AddBone(const Statement& statement, int parent, Side side) {
    constexpr int kMostBones = 64, kFirstFreeTag = 100;
    const int index = static_cast<int>(m_bones.size());
    Words words(statement);
    const std::string& name = words.Text("a name");
    // Without a tag of its own a bone gets 100 plus its index, so 101 for the first one read.
    Bone bone{kSidePrefixes[side] + name, parent, kFirstFreeTag + index};
    if (words.Takes("at")) bone.offset = words.Vector();
    if (words.Takes("tag")) {
        // Both numbers of a pair are read on either side, or End would meet the one left over.
        const int left = words.Int(0, kRootTag), right = side == kMiddle ? left : words.Int(0, kRootTag);
        bone.tag = side == kRight ? right : left;
    }
    words.End();
    if (index == kMostBones) statement.Fail("the skeleton has too many bones");
    if (IndexOf(bone.name) >= 0) statement.Fail("there is a bone \"" + bone.name + "\" already");
    if (std::ranges::count(m_bones, bone.tag, &Bone::tag)) statement.Fail("another bone has this tag");

    bone.twin = index;
    if (side == kRight) {
        bone.isRight = true;
        bone.offset.x = -bone.offset.x;
        // The left bone is there already, since ReadBones adds it first; until now it was its own
        // twin.
        bone.twin = IndexOf(kSidePrefixes[kLeft] + name);
        m_bones[bone.twin].twin = index;
    }
    bone.place = m_bones[parent].place + bone.offset;
    // The bone goes into the list before its block is read, as the bones below need it as their
    // parent. They make the list grow, so rims are added through the index and not through a
    // reference, which could dangle.
    m_bones.push_back(bone);
    for (const Statement& below : statement.block) {
        if (below.Head() == "rim") {
            Words numbers(below);
            m_bones[index].rims.push_back({numbers.Real(), numbers.Real()});
            numbers.End();
        } else {
            ReadBones(below, index, side);
        }
    }
}

void Skeleton::ReadLeg(const Statement& statement) {
    Words words(statement);
    const auto takeBones = [&] { return FindBones(words.Text("three bones"), statement); };
    const std::vector<int> thighs = takeBones(), knees = takeBones(), feet = takeBones();
    const float heel = words.Takes("heel") ? words.Real() : 0, toe = words.Takes("toe") ? words.Real() : 0;
    words.End();
    // Posture takes a bone's length from offset.y alone, which would be too short with an offset
    // to the side or ahead. Knees and feet of a pair are matched to the thigh with the same place
    // in the list, left first.
    const auto hangsUnder = [&](const std::vector<int>& bones, size_t side, int parent) {
        if (side >= bones.size()) return false;
        const Bone& bone = m_bones[bones[side]];
        return bone.parent == parent && bone.offset.x == 0 && bone.offset.y < 0 && bone.offset.z == 0;
    };
    for (size_t side = 0; side < thighs.size(); ++side) {
        if (!hangsUnder(knees, side, thighs[side]) || !hangsUnder(feet, side, knees[side])) {
            statement.Fail("each bone of a leg hangs straight under the one before");
        }
        m_legs.push_back({thighs[side], knees[side], feet[side], heel, toe});
    }
}

void Skeleton::ReadCapsule(const Statement& statement) {
    Words words(statement);
    Capsule capsule{};
    capsule.from = FindBone(words.Text("two bones"), statement);
    capsule.to = FindBone(words.Text("two bones"), statement);
    const Weapon* weapon = std::ranges::find_if(kWeapons, [&](const Weapon& each) { return words.Takes(each.word); });
    if (weapon == std::end(kWeapons) || !words.Takes("radius")) words.Refuse();
    // The place in kWeapons is the bit: "head" is at 3 and gives 8.
    capsule.weapon = 1u << (weapon - kWeapons);
    capsule.radius = words.Real();
    if (words.Takes("beyond")) capsule.beyond = words.Real();
    words.End();
    m_capsules.push_back(capsule);
}

uint32_t Skeleton::GetWeapons() const {
    uint32_t weapons = 0;
    for (const Capsule& capsule : m_capsules) weapons |= capsule.weapon;
    return weapons;
}

int Skeleton::IndexOf(const std::string& name) const {
    const auto found = std::ranges::find(m_bones, name, &Bone::name);
    return found == m_bones.end() ? -1 : static_cast<int>(found - m_bones.begin());
}

int Skeleton::FindBone(const std::string& name, const Statement& user) const {
    const int index = IndexOf(name);
    if (index < 0) user.Fail("the skeleton \"" + m_name + "\" has no bone \"" + name + "\"");
    return index;
}

// The name of a pair wins: "thigh" finds left_thigh and its twin, left first, while "left_thigh"
// falls through to the single bone.
std::vector<int> Skeleton::FindBones(const std::string& name, const Statement& user) const {
    const int left = IndexOf(kSidePrefixes[kLeft] + name);
    if (left >= 0) return {left, m_bones[left].twin};
    return {FindBone(name, user)};
}

size_t Skeleton::FindForm(const std::string& name, const Statement& user) const {
    const auto found = std::ranges::find(m_forms, name);
    if (found == m_forms.end()) user.Fail("the skeleton \"" + m_name + "\" has no form \"" + name + "\"");
    return static_cast<size_t>(found - m_forms.begin());
}

// The pointer leads into this skeleton's map, so it must not be used after the skeleton is gone.
const Statement* Skeleton::FindPose(const std::string& name) const {
    const auto found = m_poses.find(name);
    return found == m_poses.end() ? nullptr : &found->second;
}

RwFrame* Skeleton::MakeFrames() const {
    RwFrame* top = RwFrameCreate();  // without a tag: it is the entity's, which no bone may move
    std::vector<RwFrame*> frames;
    std::vector<RwInt32> tags, flags;
    for (auto bone = m_bones.begin(); bone != m_bones.end(); ++bone) {
        RwFrame* frame = RwFrameCreate();
        RwFrameTranslate(frame, &bone->offset, rwCOMBINEREPLACE);
        RpHAnimFrameSetID(frame, bone->tag);
        RwFrameAddChild(bone->parent < 0 ? top : frames[bone->parent], frame);
        const bool hasChild = std::ranges::count(m_bones, bone - m_bones.begin(), &Bone::parent) > 0;
        const bool hasSibling = std::ranges::count(bone + 1, m_bones.end(), bone->parent, &Bone::parent) > 0;
        // RpHAnim walks the bones as a flat list with a stack: a bone with a sibling still to come
        // pushes the parent matrix, and one without children pops. If a hip has a chest and two
        // thighs, all childless, the chest and the first thigh get both flags and the last thigh
        // just the pop.
        flags.push_back((hasChild ? 0 : rpHANIMPOPPARENTMATRIX) | (hasSibling ? rpHANIMPUSHPARENTMATRIX : 0));
        tags.push_back(bone->tag);
        frames.push_back(frame);
    }
    RpHAnimFrameSetHierarchy(top, RpHAnimHierarchyCreate(static_cast<RwInt32>(tags.size()), flags.data(), tags.data(),
                                                         rpHANIMHIERARCHYLOCALSPACEMATRICES));
    return top;
}

std::vector<uint8_t> Skeleton::WriteCapsules() const {
    assets::Bytes bytes;
    bytes.U32(static_cast<uint32_t>(m_capsules.size()));
    for (const Capsule& capsule : m_capsules) {
        // Bones are written by tag, the number that their frames carry as well, and not by index.
        bytes.I32(m_bones[capsule.from].tag).I32(m_bones[capsule.to].tag).U32(capsule.weapon);
        bytes.Real(capsule.radius).Real(capsule.beyond);
        bytes.Real(0).Real(0).Real(0);  // the offset of its middle
    }
    return assets::WrapResource(bytes);
}

}  // namespace discgen
