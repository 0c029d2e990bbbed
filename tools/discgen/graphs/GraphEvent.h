// What a graph does to its character at a moment of a state or of a clip.
//
//     set DoJump no        strike right_fist flinch normal shove 3        sound Clack one_at_a_time
//
// The table in GraphEvent.cpp has every kind, where it may stand, and its words.
#pragma once

#include "tools/discgen/graphs/Properties.h"

namespace discgen {

// The groups that the tool looks into.
inline constexpr char kVariableEvent[] = "Variable Action", kAttackTypeEvent[] = "Set Attack Type",
                      kStrikeEvent[] = "Toggle Attack", kWindowEvent[] = "Set Attack Window",
                      kSpawnEvent[] = "Spawn Entity", kThrowEvent[] = "Throw Projectile Event",
                      kAreaEvent[] = "Create Damage Area";

struct GraphEvent {
    enum When { kStart, kTimed, kEnd };
    enum Host { kOnState = 1, kOnPartState = 2, kOnClip = 4, kOnPartClip = 8 };

    // From the word of its kind on.
    static GraphEvent Read(const Statement& statement, Words& words, Host host, const Skeleton& skeleton);

    bool Is(std::string_view type) const { return properties.GetType() == type; }
    bool Sets(const std::string& variable) const;  // to "Variable Value", whatever it was
    uint32_t GetWeapons() const;
    std::string GetMessage() const;  // that it sends; empty: none

    Place place;
    Properties properties;
    When when = kStart;
    float frame = 0;
};

// The words behind a state's name.
Properties ReadStateProperties(const Statement& statement, Words& words, const Skeleton& skeleton);

}  // namespace discgen
