// What a character that no player holds does when, as ".graph" files describe it beside the state graphs.
//
//     mind bell {
//         variable Patience 3                    what it begins with; a name that begins with "global." is all minds'
//         hears alarm set Alarmed 1              whatever the state
//         state Round start {
//             MoveToWaypoint                     events act in every tick, in this order
//             to Chase if HasTarget and Alarmed  transitions are tried before them; the first that holds is taken
//         }
//         state Swing passes { DoAttack; to Rest }     it acts once, and is left in the same tick
//         in Round Chase { … }                   more lines for these states
//         always { to Flee if OnHazard }         before the states' own, but for states that are "alone"
//     }
//
// Mind.cpp lists the events. Beside them stand "set NAME 1", and the same with add, subtract, multiply, at_least,
// at_most, randomise and chance: these act on entering, or with "every_tick" behind them. add_per_second and
// subtract_per_second always do. "StateTime" and "Timer1" to "Timer8" are numbers that count seconds by themselves.
//
// Conditions: a status of Mind.cpp, such as "HasTarget", "AtWaypoint 1.5" or "IsAttacking of target"; "IsBlocked"; a
// variable; each of these also behind "not". "TargetInRange melee" and "TargetNotInRange 6 of player", with a number
// or one of targeting, melee, shoot, guard_min and guard_max. "IsFacingTarget 30". A variable, a timer or "NumEnemies"
// compared with a number. Only those variables are asked that the mind or the program writes.
//
// A state without an event that moves doesn't stop the body. "Idle" does, and stands before any event that turns it.
#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "tools/discgen/source/Statement.h"

namespace discgen {

class Wiring;

class Mind {
public:
    // `variables` are those that the program or a level writes.
    Mind(const Statement& source, const std::set<std::string>& variables);

    void Wire(Wiring& wiring) const;
    const std::vector<uint8_t>& Write() const { return m_file; }  // "QGB"

private:
    class Writer;
    struct Message {
        std::string name;
        Place place;
    };

    std::vector<Message> m_sent, m_heard;
    std::vector<uint8_t> m_file;
};

}  // namespace discgen
