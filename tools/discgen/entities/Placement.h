// Where and how a thing stands, as the sources say it: "at 4 0 12 turn 90 scale 2".
//
// at X Y Z, turn DEGREES about the vertical, tilt DEGREES up, lean DEGREES to its right, scale S or X Y Z, look X Y Z
// to turn and tilt towards there; in any order.
#pragma once

#include "platform/rw/math/RwMatrix.h"
#include "tools/discgen/source/Words.h"

namespace discgen {

class Placement {
public:
    Placement() = default;
    Placement(const RwV3d& position, float turn, float tilt, float lean)
        : m_position(position), m_turn(turn), m_tilt(tilt), m_lean(lean) {}

    bool Take(Words& words);  // false when the next word is none of its own
    RwMatrix GetMatrix() const;

private:
    RwV3d m_position, m_scale{1, 1, 1}, m_target;
    float m_turn = 0, m_tilt = 0, m_lean = 0;
    bool m_looks = false;
};

}  // namespace discgen
