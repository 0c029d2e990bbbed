// Finds what lies in the way of a ray, quickly.
#pragma once

#include "tools/discgen/shapes/Mesh.h"

namespace discgen {

class RayCaster {
public:
    explicit RayCaster(const Mesh& mesh);

    struct Hit {
        float distance;       // `reach` when nothing is in the way
        bool inside = false;  // it came from behind the surface
    };
    // The direction has unit length. Any number of threads may ask.
    Hit Cast(const RwV3d& from, const RwV3d& direction, float reach) const;

private:
    struct Triangle {
        RwV3d a, ab, ac;
        RwV3d Middle() const;
    };
    // Children stand at `first` and `first + 1`, or triangles from `first` on when there are any.
    struct Node {
        RwV3d low, high;
        int first = 0, count = 0;
    };
    void Split(int node);
    void Bound(Node& node) const;
    static float Enter(const Node& node, const RwV3d& from, const RwV3d& inverse, float far);
    static void Try(const Triangle& triangle, const RwV3d& from, const RwV3d& direction, Hit& hit);

    std::vector<Triangle> m_triangles;
    std::vector<Node> m_nodes;
};

}  // namespace discgen
