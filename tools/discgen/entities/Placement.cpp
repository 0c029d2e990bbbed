/*
 * Gathers the words that say how a thing stands and turns them into one matrix. Take stores what
 * it reads and works nothing out; GetMatrix does the aiming at the end, so a "look" may come
 * before its "at".
 */
#include "tools/discgen/entities/Placement.h"

#include <cmath>

#include "platform/rw/math/RwV3d.h"

namespace discgen {

bool Placement::Take(Words& words) {
    if (words.Takes("at")) {
        m_position = words.Vector();
    } else if (words.Takes("turn")) {
        m_turn = words.Real();
    } else if (words.Takes("tilt")) {
        m_tilt = words.Real();
    } else if (words.Takes("lean")) {
        m_lean = words.Real();
    } else if (words.Takes("look")) {
        m_target = words.Vector();
        m_looks = true;
    } else if (words.Takes("scale")) {
        m_scale.x = m_scale.y = m_scale.z = words.Real();
        if (words.IsNumber()) {
            m_scale.y = words.Real();
            m_scale.z = words.Real();
        }
    } else {
        return false;
    }
    return true;
}

RwMatrix Placement::GetMatrix() const {
    constexpr RwV3d kRight{1, 0, 0}, kUp{0, 1, 0}, kAhead{0, 0, 1};
    constexpr float kDegrees = 57.29578f;
    float turn = m_turn, tilt = m_tilt;
    // "look" wins over turn and tilt, wherever they stood, but leaves lean alone. From 0 0 0
    // towards 1 0 0, atan2(1, 0) gives a turn of 90.
    if (m_looks) {
        const RwV3d way = m_target - m_position;
        turn = std::atan2(way.x, way.z) * kDegrees;
        tilt = std::atan2(way.y, std::hypot(way.x, way.z)) * kDegrees;
    }
    // The move comes last so that the position is neither scaled nor turned.
    RwMatrix matrix;
    RwMatrixScale(&matrix, &m_scale, rwCOMBINEREPLACE);
    RwMatrixRotate(&matrix, &kAhead, m_lean, rwCOMBINEPOSTCONCAT);
    RwMatrixRotate(&matrix, &kRight, -tilt, rwCOMBINEPOSTCONCAT);
    RwMatrixRotate(&matrix, &kUp, turn, rwCOMBINEPOSTCONCAT);
    RwMatrixTranslate(&matrix, &m_position, rwCOMBINEPOSTCONCAT);
    return matrix;
}

}  // namespace discgen
