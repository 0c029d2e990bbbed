// A place on the navigation data. Two are the same when their cells are.
#pragma once

#include "game/System/toolkits/math/NVec3.h"

struct AINavCell;
struct AINavMesh;

struct AILocation {
    NVec3 GetCenter() const;  // of its cell, in the world

    AINavMesh* p_navMesh = nullptr;
    AINavCell* p_navCell = nullptr;  // null: nowhere

    bool operator==(const AILocation& other) const { return p_navCell == other.p_navCell; }
};
