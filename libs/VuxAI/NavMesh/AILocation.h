// A place on the navigation data. Two are the same when their cells are.
#pragma once

struct AINavCell;
struct AINavMesh;

struct AILocation {
    AINavMesh* p_navMesh = nullptr;
    AINavCell* p_navCell = nullptr;  // null: nowhere

    bool operator==(const AILocation& other) const { return p_navCell == other.p_navCell; }
};
