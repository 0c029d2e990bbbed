// A transformation of the plane, as it is handed down the tree of elements: six numbers of an RwMatrix.
#pragma once

#include "platform/rw/math/RwMatrix.h"

namespace Plova {

struct PackedMatrix {
    RwV2d Scale{1, 1};  // right.x, up.y
    RwV2d Translate{0, 0};
    RwV2d Rotate{0, 0};  // right.y, up.x

    RwV2d TurnVector(RwV2d v) const { return {v.x * Scale.x + v.y * Rotate.y, v.x * Rotate.x + v.y * Scale.y}; }
    RwV2d Apply(RwV2d point) const {
        const RwV2d turned = TurnVector(point);
        return {turned.x + Translate.x, turned.y + Translate.y};
    }
    // First this one, then the other.
    PackedMatrix Then(const PackedMatrix& next) const {
        const RwV2d right = next.TurnVector({Scale.x, Rotate.x}), up = next.TurnVector({Rotate.y, Scale.y});
        return {{right.x, up.y}, next.Apply(Translate), {right.y, up.x}};
    }
    // The point that lands there. False when everything is pressed into a line.
    bool Undo(RwV2d landed, RwV2d& point) const {
        const float area = Scale.x * Scale.y - Rotate.x * Rotate.y;
        if (area == 0) return false;
        const float x = landed.x - Translate.x, y = landed.y - Translate.y;
        point = {(x * Scale.y - y * Rotate.y) / area, (y * Scale.x - x * Rotate.x) / area};
        return true;
    }
};

inline PackedMatrix PackMatrix(const RwMatrix& matrix) {
    return {{matrix.right.x, matrix.up.y}, {matrix.pos.x, matrix.pos.y}, {matrix.right.y, matrix.up.x}};
}

inline RwMatrix UnpackMatrix(const PackedMatrix& packed) {
    return {.right = {packed.Scale.x, packed.Rotate.x, 0},
            .up = {packed.Rotate.y, packed.Scale.y, 0},
            .pos = {packed.Translate.x, packed.Translate.y, 0}};
}

}  // namespace Plova
