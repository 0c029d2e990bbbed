#include "tools/discgen/entities/Placement.h"

#include <cmath>

#include "platform/rw/RwV3d.h"

namespace discgen {

RwMatrix TakePlacement(Words& words) {
    constexpr RwV3d kRight{1, 0, 0}, kUp{0, 1, 0}, kAhead{0, 0, 1};
    constexpr float kDegrees = 57.29578f;
    RwV3d position, scale{1, 1, 1}, target;
    float turn = 0, tilt = 0, lean = 0;
    bool looks = false;
    while (true) {
        if (words.Takes("at")) {
            position = words.Vector();
        } else if (words.Takes("turn")) {
            turn = words.Real();
        } else if (words.Takes("tilt")) {
            tilt = words.Real();
        } else if (words.Takes("lean")) {
            lean = words.Real();
        } else if (words.Takes("scale")) {
            scale.x = scale.y = scale.z = words.Real();
            if (words.IsNumber()) {
                scale.y = words.Real();
                scale.z = words.Real();
            }
        } else if (words.Takes("look")) {
            target = words.Vector();
            looks = true;
        } else {
            break;
        }
    }
    if (looks) {
        const RwV3d way = target - position;
        turn = std::atan2(way.x, way.z) * kDegrees;
        tilt = std::atan2(way.y, std::hypot(way.x, way.z)) * kDegrees;
    }
    RwMatrix matrix;
    RwMatrixScale(&matrix, &scale, rwCOMBINEREPLACE);
    RwMatrixRotate(&matrix, &kAhead, lean, rwCOMBINEPOSTCONCAT);
    RwMatrixRotate(&matrix, &kRight, -tilt, rwCOMBINEPOSTCONCAT);
    RwMatrixRotate(&matrix, &kUp, turn, rwCOMBINEPOSTCONCAT);
    RwMatrixTranslate(&matrix, &position, rwCOMBINEPOSTCONCAT);
    return matrix;
}

}  // namespace discgen
