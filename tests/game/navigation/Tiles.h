// Level ground for navigation data: squares of 2 m, row by row, two cells each.
#pragma once

#include "tools/assets/NavigationWriter.h"

inline assets::NavigationWriter::Mesh Tiles(const char* name, int wide, int deep, NVec3 origin = {}) {
    assets::NavigationWriter::Mesh mesh{name, {}};
    for (int i = 0; i < wide * deep; ++i) {
        const NVec3 a = origin + NVec3(2.0f * (i % wide), 0, 2.0f * (i / wide)), c = a + NVec3(2, 0, 2);
        mesh.cells.push_back({{a, a + NVec3(0, 0, 2), c}});
        mesh.cells.push_back({{a, c, a + NVec3(2, 0, 0)}});
    }
    return mesh;
}
