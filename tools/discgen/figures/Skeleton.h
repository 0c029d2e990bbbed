// The joints of a figure, as ".pose" files describe them.
//
//     skeleton hero {
//         bone hip at 0 0.4 0 {                     the place is counted from the bone above; at rest none is turned
//             bone chest at 0 0.12 0 tag 0 {        the number that the program and the entities know it by
//                 rim 0.25 0.2                      radius and height of a circle that stays above the floor
//             }
//             pair thigh at 0.12 0 0 tag 20 21 { … }      "left_thigh" and its mirror image "right_thigh"
//         }
//         leg thigh knee foot heel 0.1 toe 0.2      clips place these feet, and the legs follow; the sole's ends
//         capsule right_hand right_elbow right_fist radius 0.25 beyond 0.1        what strikes, and as which weapon
//         forms smile wink                          that its models can bend into, where they aren't wood
//         pose rest { … }                           Clip.h
//     }
//
// Above all bones stands "root", at the origin. Where a clip moves it, the character moves instead.
#pragma once

#include <cstdint>
#include <map>

#include "platform/rw/math/RwMatrix.h"
#include "tools/discgen/source/Words.h"

struct RwFrame;

namespace discgen {

// Bit i of a weapon mask is the i-th of these.
struct Weapon {
    const char *word, *property;
};
inline constexpr Weapon kWeapons[] = {
    {"chain", "Chain Weapon Active"},     {"weapon1", "Weapon1 Active"},         {"weapon2", "Weapon2 Active"},
    {"head", "Head Weapon Active"},       {"left_fist", "LFist Weapon Active"},  {"right_fist", "RFist Weapon Active"},
    {"left_foot", "LFoot Weapon Active"}, {"right_foot", "RFoot Weapon Active"}, {"tail", "Tail Weapon Active"}};

class Skeleton {
public:
    static constexpr int kRoot = 0;
    static constexpr int kRootTag = 9999;  // where characters look for a clip's way unless they are told otherwise
    static constexpr int kCentreTag = 0;   // aimed at; characters don't let it move sideways or ahead

    struct Rim {
        float radius, height;
    };
    struct Bone {
        std::string name;
        int parent = -1, tag = kRootTag;
        RwV3d offset{}, place{};  // at rest: from the parent, and from the origin
        int twin = 0;             // on the other side; in the middle: itself
        bool isRight = false;
        std::vector<Rim> rims{};
    };
    struct Leg {
        int thigh, knee, foot;
        float heel, toe;  // metres behind and before the foot's joint
    };

    explicit Skeleton(const Statement& source);

    const std::string& GetName() const { return m_name; }
    const std::vector<Bone>& GetBones() const { return m_bones; }  // each before those below it
    const std::vector<Leg>& GetLegs() const { return m_legs; }
    const std::vector<std::string>& GetForms() const { return m_forms; }
    uint32_t GetWeapons() const;  // that have a capsule

    int FindBone(const std::string& name, const Statement& user) const;
    std::vector<int> FindBones(const std::string& name, const Statement& user) const;  // of a pair's name: both
    size_t FindForm(const std::string& name, const Statement& user) const;
    const Statement* FindPose(const std::string& name) const;  // null when there is none

    // A frame with the hierarchy on it, and below it one for each bone.
    RwFrame* MakeFrames() const;
    std::vector<uint8_t> WriteCapsules() const;  // "rwID_COMBATCOLLISION"

private:
    struct Capsule {
        int from, to;
        uint32_t weapon;
        float radius, beyond;
    };
    enum Side { kMiddle, kLeft, kRight };

    void ReadBones(const Statement& statement, int parent, Side side);
    void AddBone(const Statement& statement, int parent, Side side);
    void ReadLeg(const Statement& statement);
    void ReadCapsule(const Statement& statement);
    int IndexOf(const std::string& name) const;  // -1: none

    std::string m_name;
    std::vector<Bone> m_bones;
    std::vector<Leg> m_legs;
    std::vector<Capsule> m_capsules;
    std::vector<std::string> m_forms;
    std::map<std::string, Statement> m_poses;
};

}  // namespace discgen
