// Clumps, worlds and what a camera sees of them.
#include <gtest/gtest.h>

#include <set>

#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwDevice.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpCollision.h"
#include "platform/rw/world/RpGeometry.h"
#include "platform/rw/world/RpLODAtomic.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpWorld.h"

namespace {

// The caller has to see to the frame: those given to cameras and single lights are destroyed by
// hand in these tests.
RwFrame* FrameAt(const RwV3d& position) {
    RwFrame* frame = RwFrameCreate();
    RwFrameTranslate(frame, &position, rwCOMBINEREPLACE);
    return frame;
}

// Two vertices without triangles are enough for a bounding sphere. At -radius and radius on the x
// axis they give one of that radius around the origin, which follows the vertices when the
// geometry is unlocked.
RpGeometry* Ball(RwReal radius) {
    RpGeometry* geometry = RpGeometryCreate(2, 0, 0);
    RpGeometryLock(geometry, rpGEOMETRYLOCKVERTICES);
    RpGeometryGetVertices(geometry)[0] = {-radius, 0, 0};
    RpGeometryGetVertices(geometry)[1] = {radius, 0, 0};
    return RpGeometryUnlock(geometry);
}

// A root with one atomic beside it.
RpClump* Model(const RwV3d& position, RwReal radius = 1) {
    RpClump* clump = RpClumpCreate();
    RpClumpSetFrame(clump, FrameAt(position));
    RwFrame* part = FrameAt({0, 0, 0});
    // The atomic sits on a child of the root, so moving the clump's frame moves the atomic as
    // well, and a clone has two frames to copy.
    RwFrameAddChild(clump->frame, part);
    RpAtomic* atomic = RpAtomicCreate();
    RpAtomicSetFrame(atomic, part);
    RpGeometry* ball = Ball(radius);
    RpAtomicSetGeometry(atomic, ball);
    // The atomic holds its own reference. Giving up the first one here leaves the geometry with a
    // count of one, on which the counts in the tests rest.
    RpGeometryDestroy(ball);
    RpClumpAddAtomic(clump, atomic);
    return clump;
}

// A square floor of the given size around a place, in two triangles that look up.
RpMesh Floor(const RwV3d& at, RwReal half) {
    RpMesh mesh;
    for (const RwV3d& corner :
         {RwV3d{-half, 0, -half}, RwV3d{half, 0, -half}, RwV3d{half, 0, half}, RwV3d{-half, 0, half}}) {
        mesh.vertices.push_back({at.x + corner.x, at.y, at.z + corner.z});
    }
    // Corner 1 has the large x and corner 3 the large z. So the first triangle, with material 0,
    // covers the half where x is greater than z, measured from the middle, and the second, with
    // material 1, the other half.
    mesh.triangles = {{{0, 2, 1}, 0}, {{0, 3, 2}, 1}};
    return mesh;
}

}  // namespace

TEST(RpClump, ClonesShareGeometryOnFramesOfTheirOwn) {
    RpClump* clump = Model({1, 2, 3});
    RpAtomic* atomic = clump->atomics[0];
    // This value is there to be lost: the copy below has 0x0101 and not 0x0400, while alpha and
    // sphere do come along.
    atomic->BrFlags = 0x0400;
    RpAtomicSetAlpha(atomic, 99);
    RpAtomicGetBoundingSphere(atomic)->radius = 5;
    RpClump* clone = RpClumpClone(clump);
    RpAtomic* copy = clone->atomics.at(0);
    EXPECT_EQ(copy->geometry, atomic->geometry);
    EXPECT_EQ(copy->geometry->refCount, 2);
    EXPECT_EQ(copy->frame, RwFrameGetFirstChild(clone->frame));
    EXPECT_EQ(copy->BrFlags, 0x0101);
    // The alpha set on the original wins over the 7 that is passed in.
    EXPECT_EQ(RpAtomicOverrideAlpha(copy, 7), 99);
    EXPECT_EQ(copy->boundingSphere.radius, 5);
    // The original goes first. Its clone must still have its place, with y = 2 from the copied
    // root, and be the only holder of the geometry.
    RpClumpDestroy(clump);
    EXPECT_EQ(RwFrameGetLTM(copy->frame)->pos.y, 2);
    EXPECT_EQ(copy->geometry->refCount, 1);
    RpClumpDestroy(clone);
}

TEST(RpClump, AtomicsGrowWithTheirMeshUnlessTheyHaveASphereOfTheirOwn) {
    RpClump* clump = Model({0, 0, 0});
    RpClump *gone = RpClumpClone(clump), *own = RpClumpClone(clump);
    // This clone used the same geometry and is destroyed before the mesh changes, so the unlock
    // below must not reach for it.
    RpClumpDestroy(gone);
    // Writing through the returned pointer gives this atomic a sphere of its own, which later
    // changes of the mesh leave alone.
    RpAtomicGetBoundingSphere(own->atomics[0])->radius = 9;
    RpGeometry* geometry = RpGeometryLock(clump->atomics[0]->geometry, rpGEOMETRYLOCKVERTICES);
    RpGeometryGetVertices(geometry)[1].x = 7;
    RpGeometryUnlock(geometry);
    // The vertices now lie at -1 and 7 on the x axis, so the sphere has its middle at 3 and a
    // radius of 4.
    EXPECT_EQ(RpAtomicGetWorldBoundingSphere(clump->atomics[0])->radius, 4);
    EXPECT_EQ(RpAtomicGetWorldBoundingSphere(own->atomics[0])->radius, 9);
    RpClumpDestroy(clump);
    RpClumpDestroy(own);
}

TEST(RpClump, ASharedFrameOutlivesTheFirstOfItsClumps) {
    RpClump *clump = Model({}), *shadow = RpClumpClone(clump);
    // Destroying the frames by hand must clear the pointers of the clump and its atomic, or they
    // would point to freed memory.
    RwFrameDestroyHierarchy(shadow->frame);
    EXPECT_EQ(shadow->frame, nullptr);
    EXPECT_EQ(shadow->atomics[0]->frame, nullptr);
    RpClumpSetFrame(shadow, clump->frame);
    RpAtomicSetFrame(shadow->atomics[0], clump->atomics[0]->frame);
    // The frames now serve both clumps. Destroying one clump has to leave the root and its child,
    // two frames, to the other.
    RpClumpDestroy(shadow);
    EXPECT_EQ(RwFrameCount(clump->frame), 2);
    RpClumpDestroy(clump);
}

TEST(RpClump, DrawsWhatHasTheRenderFlagThroughItsCallback) {
    static int device = 0, own = 0;
    // A copy of the present device with one function replaced, so that everything but the drawing
    // of atomics goes on as before. The counters are static because the lambdas capture nothing.
    RwDevice counting = RwGetDevice();
    counting.drawAtomic = [](RpAtomic*) { return ++device > 0; };
    RwSetDevice(&counting);
    RpClump* clump = Model({});
    for (int i = 0; i < 2; ++i) {
        RpClumpAddAtomic(clump, RpAtomicClone(clump->atomics[0]));
    }
    RpAtomicSetRenderCallBack(clump->atomics[1], [](RpAtomic* atomic) {
        ++own;
        return atomic;
    });
    // Of the three atomics the first goes to the device, the second to its own callback, and this
    // one, without the render flag, to neither. Both counters therefore end at 1.
    RpAtomicSetFlags(clump->atomics[2], 0);
    RpClumpRender(clump);
    EXPECT_EQ(device, 1);
    EXPECT_EQ(own, 1);
    RpClumpDestroy(clump);
    // The device set above is a local variable, so it is taken off before the test returns.
    RwSetDevice(nullptr);
}

TEST(RpClump, WalksOnWhenAnAtomicIsDestroyed) {
    RpClump* clump = Model({});
    for (int i = 0; i < 3; ++i) {
        RpClumpAddAtomic(clump, RpAtomicClone(clump->atomics[0]));
    }
    RpAtomic* kept = clump->atomics[1];
    // The list shrinks under the walk: of four atomics the first, third and fourth are destroyed
    // by the callback. None may be skipped or met after its end.
    RpClumpForAllAtomics(
        clump,
        [](RpAtomic* atomic, void* kept) {
            if (atomic != kept) {
                RpAtomicDestroy(atomic);
            }
            // Returns the atomic that surely still lives, not the one just destroyed; a null here
            // would end the walk.
            return static_cast<RpAtomic*>(kept);
        },
        kept);
    EXPECT_EQ(clump->atomics, std::vector{kept});
    RpClumpDestroy(clump);
}

TEST(RpLODAtomic, DrawsTheLevelThatItIsGiven) {
    // Attaching a second time must succeed as well.
    ASSERT_TRUE(RpLODAtomicPluginAttach() && RpLODAtomicPluginAttach());
    RpClump* clump = Model({});
    RpGeometry *whole = clump->atomics[0]->geometry, *coarse = Ball(2);
    RpLODAtomicSetGeometry(clump->atomics[0], whole, 0);
    RpLODAtomicSetGeometry(clump->atomics[0], coarse, 1);
    // The level holds its own reference, so the coarse ball outlives this call, and later also the
    // clump that it was first given to.
    RpGeometryDestroy(coarse);
    RpLODAtomicSetLevel(clump->atomics[0], 1);
    RpClump* clone = RpClumpClone(clump);
    RpClumpDestroy(clump);
    // The clone has taken over both geometries and the chosen level 1, though the original is
    // gone.
    EXPECT_EQ(RpLODAtomicGetCurrentGeometry(clone->atomics[0]), coarse);
    // Levels that have no geometry, below zero and far too high ones included, fall back to the
    // whole one of level 0.
    for (const auto& [wanted, drawn] : {std::pair{0, whole}, {1, coarse}, {2, whole}, {-1, whole}, {100, whole}}) {
        RpLODAtomicSetLevel(clone->atomics[0], wanted);
        EXPECT_EQ(RpLODAtomicGetCurrentGeometry(clone->atomics[0]), drawn) << wanted;
    }
    RpClumpDestroy(clone);
}

// A camera at x = 10 that looks along +z. Its window of 0.5 by 0.25 is half the picture, so in
// perspective at depth 20 it sees x from 0 to 20 and y from -5 to 5, between the clip planes at 1
// and 100.
struct RwCameraView : testing::Test {
    RwCamera* camera = RwCameraCreate();

    void SetUp() override {
        RwCameraSetFrame(camera, FrameAt({10, 0, 0}));
        const RwV2d window{0.5f, 0.25f};
        RwCameraSetViewWindow(camera, &window);
        RwCameraSetNearClipPlane(camera, 1);
        RwCameraSetFarClipPlane(camera, 100);
    }
    void TearDown() override {
        // The camera does not take its frame along, so the pointer is saved before the camera is
        // gone and the frame is destroyed after it.
        RwFrame* frame = camera->frame;
        RwCameraDestroy(camera);
        RwFrameDestroy(frame);
    }
    RwV3d InPicture(RwV3d point) {
        // The view matrix is only up to date after a sync, which is needed again after each change
        // of frame, window or projection.
        RwCameraSync(camera);
        RwV3dTransformPoint(&point, &point, &camera->viewMatrix);
        return point;
    }
    RwFrustumTestResult See(const RwV3d& center, RwReal radius) {
        const RwSphere sphere{center, radius};
        return RwCameraFrustumTestSphere(camera, &sphere);
    }
};

TEST_F(RwCameraView, HasRightOfTheFrameOnTheLeftOfThePicture) {
    // A point at the edge of the view window, at depth 20.
    RwV3d seen = InPicture({20, 0, 20});
    EXPECT_NEAR(seen.x / seen.z, 0, 1e-5f);
    EXPECT_NEAR(seen.y / seen.z, 0.5f, 1e-5f);
    // The lower edge, 5 below the camera, lands at y / z = 1: the picture counts downwards.
    seen = InPicture({10, -5, 20});
    EXPECT_NEAR(seen.y / seen.z, 1, 1e-5f);
    EXPECT_NEAR(seen.z, 20, 1e-5f);

    RwCameraSetProjection(camera, rwPARALLEL);
    // In parallel projection nothing is divided by the depth. The window itself is the picture, so
    // its corner at 0.5 and -0.25 gives 0 and 1 even at depth 50.
    seen = InPicture({10.5f, -0.25f, 50});
    EXPECT_NEAR(seen.x, 0, 1e-5f);
    EXPECT_NEAR(seen.y, 1, 1e-5f);
}

TEST_F(RwCameraView, TellsWhatIsInside) {
    for (const RwCameraProjection projection : {rwPERSPECTIVE, rwPARALLEL}) {
        RwCameraSetProjection(camera, projection);
        RwCameraSync(camera);
        const RwReal edge = projection == rwPERSPECTIVE ? 10 : 0.5f;  // half the picture's width at depth 20
        EXPECT_EQ(See({10, 0, 20}, 0.1f), rwSPHEREINSIDE);
        EXPECT_EQ(See({10 + edge, 0, 20}, 0.1f), rwSPHEREBOUNDARY);
        // The sphere's middle is 1 beyond the edge. The side plane is slanted in perspective,
        // which leaves a distance of about 0.89, still more than the radius of 0.5.
        EXPECT_EQ(See({10 - edge - 1, 0, 20}, 0.5f), rwSPHEREOUTSIDE);
        EXPECT_EQ(See({10, 0, -1}, 0.5f), rwSPHEREOUTSIDE);
        EXPECT_EQ(See({10, 0, 101}, 0.5f), rwSPHEREOUTSIDE);
        // The middle is as far behind the far plane as just before, but with a radius of 2 the
        // sphere reaches back across it.
        EXPECT_EQ(See({10, 0, 101}, 2), rwSPHEREBOUNDARY);
        const RwBBox before{{11, 1, 21}, {9, -1, 19}}, behind{{11, 1, 0}, {9, -1, -5}};
        EXPECT_TRUE(RwCameraFrustumTestBBox(camera, &before));
        EXPECT_FALSE(RwCameraFrustumTestBBox(camera, &behind));
    }
}

TEST_F(RwCameraView, EachUpdateIsARenderFrameThatNobodyMarksAsNever) {
    std::set<RwUInt16> frames;
    // A 16-bit number without 0 and 0xFFFF has 65534 values. As many updates must use each of them
    // once, wherever the count stood at the start, so the test passes over the wrap as well.
    for (int i = 0; i < 0xFFFE; ++i) {
        ASSERT_TRUE(RwCameraBeginUpdate(camera));
        EXPECT_EQ(RwCameraGetCurrentCamera(), camera);
        frames.insert(RwCameraGetRenderFrame());
        RwCameraEndUpdate(camera);
    }
    EXPECT_EQ(frames.size(), 0xFFFEu);
    EXPECT_FALSE(frames.count(0) || frames.count(0xFFFF));
    EXPECT_EQ(RwCameraGetCurrentCamera(), nullptr);
    // The inverse of the camera's matrix, for a camera that stands at x = 10.
    EXPECT_EQ(RwDlInvCamLTM.pos.x, -10);
}

// Two floors: one around the origin, one 100 further along z.
struct RpWorldWalk : RwCameraView {
    RpWorld* world = nullptr;
    RpWorldSector *here = nullptr, *there = nullptr;

    // Moves the camera of the base class to z = -30, in front of both floors, which lie at z from
    // -20 to 20 and from 80 to 120. The far plane goes out to 1000 so that distance alone hides
    // neither.
    void SetUp() override {
        RwCameraView::SetUp();
        const RwBBox box{{20, 20, 120}, {-20, -20, -20}};
        world = RpWorldCreate(&box);
        here = RpWorldAddSector(world, Floor({0, 0, 0}, 20));
        there = RpWorldAddSector(world, Floor({0, 0, 100}, 20));
        ASSERT_EQ(world->sectors.size(), 2u);
        const RwV3d start{0, 0, -30};
        RwFrameTranslate(camera->frame, &start, rwCOMBINEREPLACE);
        RwCameraSetFarClipPlane(camera, 1000);
    }
    void TearDown() override {
        RpWorldDestroy(world);
        RwCameraView::TearDown();
    }
    // Collects the sectors that the walk meets, in its order. A call also brings the sectors'
    // lists of atomics and lights up to date, so some tests make it just for that and drop the
    // result.
    std::vector<RpWorldSector*> Visible() {
        std::vector<RpWorldSector*> sectors;
        RwCameraSync(camera);
        RpWorldForAllWorldSectorsInFrustum(
            world, camera,
            [](RpWorldSector* sector, void* data) {
                static_cast<std::vector<RpWorldSector*>*>(data)->push_back(sector);
                return sector;
            },
            &sectors);
        return sectors;
    }
};

TEST_F(RpWorldWalk, MeetsTheVisibleSectorsInTheirOrder) {
    using Sectors = std::vector<RpWorldSector*>;
    RpWorldSetRenderOrder(world, rpWORLDRENDERFRONT2BACK);
    EXPECT_EQ(Visible(), (Sectors{here, there}));
    RwFrameGetMatrix(camera->frame)->pos.z = 60;
    // The position was written straight into the matrix, so the frame has to be told; otherwise
    // the next sync would work with the old place.
    RwFrameUpdateObjects(camera->frame);
    EXPECT_EQ(Visible(), (Sectors{there}));
    const RwV3d y{0, 1, 0};
    // Combined in front, the turn leaves the camera at z = 60, between the floors. It now looks
    // along -z and has the other floor before it.
    RwFrameRotate(camera->frame, &y, 180, rwCOMBINEPRECONCAT);
    EXPECT_EQ(Visible(), (Sectors{here}));
    RwFrameGetMatrix(camera->frame)->pos.z = 200;
    RwFrameUpdateObjects(camera->frame);
    // From z = 200, looking back, the far floor is the nearer one, so front to back turns the
    // order around.
    EXPECT_EQ(Visible(), (Sectors{there, here}));
}

TEST_F(RpWorldWalk, AtomicsBelongToTheSectorsThatTheyMeet) {
    // A radius of 35 around z = 50 reaches from 15 to 85, into the near floor, which ends at 20,
    // and the far one, which begins at 80.
    RpClump* clump = Model({0, 0, 50}, 35);
    RpWorldAddClump(world, clump);
    RpAtomic* atomic = clump->atomics[0];
    Visible();
    EXPECT_EQ(here->atomics, std::vector{atomic});
    EXPECT_EQ(there->atomics, std::vector{atomic});

    // High above everything it belongs to the nearest, and is found where only it is seen.
    const RwV3d sky{0, 500, 95};
    RwFrameTranslate(clump->frame, &sky, rwCOMBINEREPLACE);
    Visible();
    EXPECT_TRUE(here->atomics.empty());
    EXPECT_EQ(there->atomics, std::vector{atomic});
    const RwV3d below{0, 500, 0};
    RwFrameTranslate(camera->frame, &below, rwCOMBINEREPLACE);
    // The floors are 500 below the camera and out of its view. The sector is met only because its
    // atomic, 95 ahead, is seen.
    EXPECT_EQ(Visible(), std::vector{there});

    RpWorldRemoveClump(world, clump);
    // Taking the clump out clears the sector's list at once, without another walk. Destroying it
    // while it is in the world, below, must do the same.
    EXPECT_TRUE(there->atomics.empty());
    EXPECT_EQ(atomic->world, nullptr);
    RpWorldAddClump(world, clump);
    Visible();
    RpClumpDestroy(clump);
    EXPECT_TRUE(there->atomics.empty());
}

TEST_F(RpWorldWalk, WhatLeavesAClumpLeavesItsWorld) {
    RpClump *inside = Model({0, 0, 0}), *outside = RpClumpCreate();
    RpLight* light = RpLightCreate(rpLIGHTPOINT);
    RpClumpAddLight(inside, light);
    RpWorldAddClump(world, inside);
    // The other clump is in no world. Adding the atomic and the light to it must take them from
    // their first clump and from the world's lists too.
    RpClumpAddAtomic(outside, inside->atomics[0]);
    RpClumpAddLight(outside, light);
    EXPECT_TRUE(world->atomics.empty() && world->lights.empty());
    RpClumpDestroy(outside);
    RpClumpDestroy(inside);
}

TEST_F(RpWorldWalk, LocalLightsBelongToSectorsToo) {
    RpLight *point = RpLightCreate(rpLIGHTPOINT), *sun = RpLightCreate(rpLIGHTDIRECTIONAL);
    RwFrame* frame = FrameAt({0, 5, 0});
    for (RpLight* light : {point, sun}) {
        RpLightSetFrame(light, frame);
        RpWorldAddLight(world, light);
    }
    // Five above the near floor, a radius of 10 touches that one only; the far floor begins at z =
    // 80. The directional light shares the frame but appears in no sector's list.
    RpLightSetRadius(point, 10);
    Visible();
    EXPECT_EQ(here->lights, std::vector{point});
    EXPECT_TRUE(there->lights.empty());
    RpLightSetRadius(point, 100);
    Visible();
    EXPECT_EQ(there->lights, std::vector{point});
    RpLightDestroy(point);
    EXPECT_TRUE(here->lights.empty());
    // Lights that were added singly survive their world and must forget it.
    RpWorldDestroy(world);
    EXPECT_EQ(sun->world, nullptr);
    RpLightDestroy(sun);
    RwFrameDestroy(frame);
    const RwBBox box;
    // TearDown destroys a world in any case, so it gets a new, empty one here in place of the one
    // already gone.
    world = RpWorldCreate(&box);
}

TEST_F(RpWorldWalk, LinesHitTrianglesFromBothSides) {
    struct Hit {
        RpWorldSector* sector;
        RpCollisionTriangle triangle;
        RwReal distance;
    };
    const auto hits = [&](const RwV3d& start, const RwV3d& end) {
        std::vector<Hit> found;
        RpIntersection line;
        line.type = rpINTERSECTLINE;
        // A line is given by both its ends, and the distance of a hit is the share of the way from
        // the first to the second.
        line.t.line = {start, end};
        RpCollisionWorldForAllIntersections(
            world, &line,
            [](const RpIntersection*, RpWorldSector* sector, RpCollisionTriangle* triangle, RwReal distance,
               void* data) {
                static_cast<std::vector<Hit>*>(data)->push_back({sector, *triangle, distance});
                return triangle;
            },
            &found);
        return found;
    };
    // From y = 6 to -2 the floor at 0 is met after 6 of 8, at 0.75. Measured from the middle of
    // the far floor the place is 5, 3, so x is the greater and triangle 0 is hit.
    const std::vector<Hit> down = hits({5, 6, 103}, {5, -2, 103});
    ASSERT_EQ(down.size(), 1u);
    EXPECT_EQ(down[0].sector, there);
    EXPECT_FLOAT_EQ(down[0].distance, 0.75f);
    EXPECT_EQ(down[0].triangle.index, 0);
    EXPECT_EQ(down[0].triangle.material, 0);
    EXPECT_EQ(down[0].triangle.normal.y, 1);
    EXPECT_EQ(down[0].triangle.point.z, 103);
    // The vertices are pointers into the sector's own mesh, in the order of the triangle's indices
    // 0, 2, 1, so the second is vertex 2. They hold only as long as the sector does.
    EXPECT_EQ(down[0].triangle.vertices[1], &there->mesh.vertices[2]);
    // From below, at -5, 3, the line meets the other triangle. The normal still looks up: it
    // belongs to the triangle and does not turn towards the line.
    const std::vector<Hit> up = hits({-5, -2, 3}, {-5, 2, 3});
    ASSERT_EQ(up.size(), 1u);
    EXPECT_EQ(up[0].triangle.material, 1);
    EXPECT_EQ(up[0].triangle.normal.y, 1);

    EXPECT_TRUE(hits({5, 6, 3}, {5, 1, 3}).empty()) << "ends above";
    EXPECT_TRUE(hits({25, 6, 3}, {25, -6, 3}).empty()) << "passes beside";
    EXPECT_TRUE(hits({-50, 0, 3}, {50, 0, 3}).empty()) << "lies in the plane";
    RpIntersection point;
    point.type = rpINTERSECTPOINT;
    // An intersection with a point gives null here, and the null callback is not called.
    EXPECT_EQ(RpCollisionWorldForAllIntersections(world, &point, nullptr, nullptr), nullptr);
}
