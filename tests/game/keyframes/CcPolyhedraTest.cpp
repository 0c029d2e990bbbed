/*
 * Builds a cube by hand, clips it by planes and judges what is left. MakeCube fills an empty body,
 * ClipByPlane cuts it in place, then VolumeOf and IsClosed look at the result. Single cuts are
 * compared with counts worked out beforehand; random ones with what must hold for a closed body
 * that can't grow.
 */
#include "game/System/Graphics/Shapes/CcPolyhedra.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// From -1 to 1, with its faces wound counter-clockwise as seen from outside.
void MakeCube(CcPolyhedra& body) {
    // u, v and out are right-handed on both signs: for -x they are -y, z and -x. Faces ask for the
    // same corners again, so the counts expected below need AddVertex to share equal ones.
    const RwV3d axes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    for (int side = 0; side < 6; ++side) {
        const float sign = side < 3 ? 1.0f : -1.0f;
        const RwV3d out = axes[side % 3] * sign, u = axes[(side + 1) % 3] * sign, v = axes[(side + 2) % 3];
        const RwV3d corners[] = {out - u - v, out + u - v, out + u + v, out - u + v};
        CcPolyhedra::Face* face = body.AddFace();
        for (int i = 0; i < 4; ++i) face->AddEdge(body.AddVertex(corners[i]), body.AddVertex(corners[(i + 1) % 4]));
    }
}

// Seen from far outside, so that a face that is missing or wound the wrong way shows.
float VolumeOf(CcPolyhedra& body) {
    RxObjSpace3DVertex vertices[CcPolyhedra::kMaxVertices];
    RwImVertexIndex indices[CcPolyhedra::kMaxIndices];
    int numVertices, numIndices;
    body.GetRenderInfo_RW(vertices, numVertices, indices, numIndices);
    // From the middle of the cube, a cap at x = 0 would add 0 whether it was there or not. From
    // here, with its area of 4, it adds -3 * 4 / 3 = -4.
    const auto corner = [&](int i) {
        return RwV3d{vertices[indices[i]].x + 3, vertices[indices[i]].y + 4, vertices[indices[i]].z + 5};
    };
    float volume = 0;
    for (int i = 0; i < numIndices; i += 3)
        volume += RwV3dDotProduct(corner(i), RwV3dCrossProduct(corner(i + 1), corner(i + 2))) / 6;
    return volume;
}

// The second check is Euler's, 8 - 12 + 6 = 2 for the cube. An empty body fails it with 0.
bool IsClosed(const CcPolyhedra& body) {
    for (int i = 0; const CcPolyhedra::Edge* edge = body.GetEdge(i); ++i) {
        if (body.GetEdgeRefCount(edge) != 2) return false;
    }
    return body.GetVertexCount() - body.GetEdgeCount() + body.GetFaceCount() == 2;
}

TEST(CcPolyhedra, KeepsWhatIsInFrontOfThePlane) {
    const struct {
        CcPlane plane;
        int result, faces, vertices;
        float volume;
    } cuts[] = {
        {{{1, 0, 0}, 0}, 0, 6, 8, 4},         {{{1, 1, 0}, 0}, 0, 5, 6, 4},  // through two edges
        {{{1, 1, 1}, -1}, 0, 4, 4, 4 / 3.0f},  // through three corners, whose edges are cut along none
        {{{1, 1, 1}, 0}, 0, 7, 10, 4},        {{{1, 1, 1}, 2.996f}, 0, 6, 8, 8},  // only touches
        {{{1, 0, 0}, -0.996f}, -2, 0, 0, 0},
    };
    for (const auto& cut : cuts) {
        for (const bool reversed : {false, true}) {
            SCOPED_TRACE(&cut - cuts);
            CcPolyhedra body;
            MakeCube(body);
            // The outcome mustn't depend on which way round an edge is stored.
            for (int i = 0; reversed && i < body.GetEdgeCount(); ++i) body.GetEdge(i)->Flip();
            EXPECT_EQ(body.ClipByPlane(cut.plane), cut.result);
            EXPECT_EQ(std::pair(body.GetFaceCount(), body.GetVertexCount()), std::pair(cut.faces, cut.vertices));
            EXPECT_NEAR(VolumeOf(*body.Copy()), cut.volume, 1e-3f);
        }
    }
}

TEST(CcPolyhedra, StaysClosedUnderAnyCutsAndWhenItsRoomRunsOut) {
    std::mt19937 random(1);
    const auto any = [&] { return static_cast<float>(random() % 2001) / 1000 - 1; };
    int mostFaces = 0;
    for (int round = 0; round < 200; ++round) {
        CcPolyhedra body;
        MakeCube(body);
        float volume = 8;
        for (int cut = 0; cut < 50; ++cut) {
            // Every other body is whittled into a ball; the others are cut through their corners.
            const RwV3d normal = RwV3dNormalize({any(), any(), any()});
            const RwV3d corner = body.GetVertex(static_cast<int>(random() % body.GetVertexCount()));
            // What stays has n * p + d >= 0, so 0.9 spares the ball of that radius, and the other
            // distance puts the plane through the corner.
            if (body.ClipByPlane({normal, round % 2 ? 0.9f : -RwV3dDotProduct(normal, corner)}) != 0) break;
            ASSERT_TRUE(IsClosed(body)) << round << ", " << cut;
            const float before = std::exchange(volume, VolumeOf(body));
            ASSERT_TRUE(volume > -1e-3f && volume < before + 1e-3f) << round << ", " << cut;
            mostFaces = std::max(mostFaces, body.GetFaceCount());
        }
    }
    // The cube starts with 6 faces, so bodies that all broke off early would fail here.
    EXPECT_GE(mostFaces, 30);
}

}  // namespace
