// Trails, and the ribbon that wobbles between two points.
#include <algorithm>
#include <memory>

#include "game/Objects/Effects/Trails/Trail.h"
#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/Shapes/CAnimatedSplineEffect.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "platform/rw/core/RpUserData.h"
#include "platform/rw/world/RpClump.h"
#include "tests/game/AttachedPlugins.h"
#include "tests/game/effects/TestParticles.h"
#include "tests/platform/Picture.h"
#include "tests/platform/SceneFixture.h"

namespace {

using Effects::Trail;

struct Ribbons : AttachedPlugins, SceneFixture {
    static constexpr float kStep = 1 / 30.0f;

    // Brightest in the middle of its width.
    static RwTexture* Glow() {
        // Rows 7 and 8 get 255 - 17 = 238, and rows 0 and 15 get 255 - 15 * 17 = 0. Green is
        // halved in the right half.
        return MakeTexture(16, [](int x, int y) {
            const auto light = static_cast<RwUInt8>(255 - std::abs(2 * y - 15) * 17);
            return RwRGBA{light, static_cast<RwUInt8>(x < 8 ? light : light / 2), 0, 255};
        });
    }
    std::unique_ptr<Trail> MakeTrail(uint8_t numLocators, RpClump* source = nullptr) {
        auto trail = std::make_unique<Trail>(Effects::TrailInfo{numLocators, {}, nullptr, source}, nullptr, true);
        RpWorldAddClump(world, trail->GetClump());
        return trail;
    }
    // A blade from radius 1 to 2 goes round the point 4 ahead, from the left over the top.
    static void Swing(Trail& trail, float radians, int numSteps) {
        // Step 0 sets the start, so there are numSteps + 1 updates. They last 1/30 s each whatever
        // their number, so fewer steps make a faster swing. The radius divides by the locators
        // less 1, so it takes at least 2 of them; 8 are 1/7 apart.
        for (int step = 0; step <= numSteps; ++step) {
            const float angle = radians * float(step) / float(numSteps);
            RwV3d blade[Effects::kMaxTrailLocators];
            for (int i = 0; i < trail.NumLocators(); ++i) {
                const float radius = 1 + float(i) / float(trail.NumLocators() - 1);
                blade[i] = {radius * std::cos(angle), radius * std::sin(angle), 4};
            }
            trail.Update(blade, kStep, nullptr);
        }
    }
    void DrawWith(const std::function<void()>& more = [] {}) {
        const RwRGBA black{0, 0, 0, 255};
        RwCameraClear(camera, &black, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
        ASSERT_TRUE(RwCameraBeginUpdate(camera));
        // What the test adds is drawn within the same camera update, and the alpha pass comes
        // last, when both have had their turn.
        for (RpAtomic* atomic : world->atomics) RpAtomicRender(atomic);
        more();
        BravelT1RenderAlphaPass(true);
        RwCameraEndUpdate(camera);
    }
};

TEST_F(Ribbons, ASwingIsRoundAtAnyFrameRate) {
    for (const int numSteps : {6, 12, 100}) {
        const auto trail = MakeTrail(2);
        Swing(*trail, 4, numSteps);
        Effects::TrailStack& spans = trail->GetSpans();
        // Spans are kept relative to the first point of the first update, (1, 0, 4), and the
        // centre of the swing is (0, 0, 4). The tip is locator 1, at radius 2.
        const RwV3d middle{-1, 0, 0};  // from where the trail began
        float offCircle = 0, sharpest = 1;
        // The first step had nothing before it to take its direction from.
        for (int i = 1; i < spans.GetLength() - 9; ++i) {
            // Index 0 is the newest span. The 9 left out at the old end are the starting one and
            // up to 8 from the first step.
            const RwV3d newer = spans.GetKey(i - 1)->span[1], tip = spans.GetKey(i)->span[1],
                        older = spans.GetKey(i + 1)->span[1];
            offCircle = std::max(offCircle, std::abs(RwV3dLength(tip - middle) - 2));
            sharpest = std::min(sharpest, RwV3dDotProduct(RwV3dNormalize(newer - tip), RwV3dNormalize(tip - older)));
        }
        EXPECT_LT(offCircle, 0.01f) << numSteps;
        // Six steps for 4 radians turn by 0.67 at a time, so bends under 0.12 need spans set on a
        // curve between the updates.
        EXPECT_GT(sharpest, std::cos(0.12f)) << numSteps;
    }
}

TEST_F(Ribbons, ATrailGetsMoreSpansTheFasterItIsAndFadesInThreeFrames) {
    // The moves are made within one step of 1/30 s. A trail at rest still gets a span, and even a
    // jump of 9 gets no more than 8.
    for (const auto& [move, spans] : {std::pair{0.0f, 1}, {0.01f, 1}, {0.1f, 4}, {9.0f, 8}}) {
        const auto trail = MakeTrail(2);
        // The array is gone after this statement, so the trail has to copy the points.
        for (float x : {0.0f, move}) trail->Update(std::array<RwV3d, 2>{{{x, 0, 0}, {x, 1, 0}}}.data(), kStep, nullptr);
        EXPECT_EQ(trail->GetSpans().GetLength(), 1 + spans) << move;
        trail->FadeToKill();
        for (const bool dead : {false, false, true}) {
            trail->Update(nullptr, kStep, nullptr);
            EXPECT_EQ(trail->IsDead(), dead);
        }
    }
    // Without a single span there is nothing to fade, so one update is enough.
    const auto stillborn = MakeTrail(2);
    stillborn->FadeToKill();
    stillborn->Update(nullptr, kStep, nullptr);
    EXPECT_TRUE(stillborn->IsDead());
}

TEST_F(Ribbons, ATrailOutlivesItsSourceAndItsWorld) {
    RpClump* source = RpClumpCreate();
    RpAtomic* placeholder = Place(MakeGeometry(WallMesh(1), MakeMaterial({}, Glow())), nullptr);
    RpGeometryAddUserDataArray(placeholder->geometry, "trail_placeholder", rpINTUSERDATA);
    RpClumpAddAtomic(source, placeholder);
    const auto trail = MakeTrail(8, source);
    // The source goes before the first update, so the trail must have taken what it needs, such as
    // the texture, when it was made.
    RpClumpDestroy(source);
    Swing(*trail, 3.14159f + 2 * 6.28318f, 80);  // more than it can keep
    trail->SetLength(0.2f);
    DrawWith();
    EXPECT_GT(pixel(438, 219).r, 200) << "just behind the blade";
    EXPECT_NEAR(pixel(320, 120).r, 255 * 0.15, 20) << "the light of 0.2 is squared";
    // Straight below is three quarters of a turn behind the blade. Earlier rounds passed there,
    // but the shortened trail no longer reaches it. The centre lies within the inner radius of 1.
    expect(320, 360, {0, 0, 0});
    expect(320, 240, {0, 0, 0});
    const RwBBox box;
    // The old world goes while the trail's clump is still in it, and the trail has to move on
    // without it. The fixture already holds the new one by then.
    RpWorldDestroy(std::exchange(world, RpWorldCreate(&box)));
    Swing(*trail, 1, 2);
}

TEST_F(Ribbons, WhatOthersDrawForAnAtomicCountsAsSeen) {
    const TestParticles::Instance smoke({TestParticles::Emitter({1}), TestParticles::Container()});
    RpWorldAddClump(world, smoke.clump);
    const auto trail = MakeTrail(2);
    DrawWith();
    for (const RpClump* clump : {smoke.clump, trail->GetClump()}) {
        EXPECT_TRUE(std::ranges::any_of(clump->atomics, BravelT1AtomicWasRendered));
    }
}

TEST_F(Ribbons, ABeamWobblesBetweenItsEnds) {
    CAnimatedSplineEffect beam;
    RWS::MainLoop::sUpdateData frame;
    frame.FrameTick = kStep;
    frame.Camera = camera;
    // An update has to be possible before Init, when there is no beam yet.
    beam.Update(frame);
    RwTexture* glow = Glow();
    // Two points are raised to 3, even for a short beam.
    beam.Init(2, {}, {0.5f, 0, 0}, glow);
    EXPECT_EQ(beam.m_numCPoints, 3u);
    beam.Init(16, {}, {40, 0, 0}, glow);
    EXPECT_EQ(beam.m_numCPoints, 16u);
    beam.Reposition({-5, 0, 8}, {5, 0, 8});
    beam.m_size = 0.3f;
    beam.m_speed = 5;
    for (int i = 0; i < 90; ++i) beam.Update(frame);
    float farthest = 0;
    for (unsigned i = 0; i < beam.m_maxCPoints; ++i) {
        const float distance = (beam.m_originalControlPoints[i] - NVec3(beam.m_spline.controlPoints[i])).Length();
        // At a length of 10, points 0 to 9 are in use. The two ends stay put, the 8 between them
        // stray by up to 1 along each axis, sqrt(3) in all, and the rest of the 16 don't move.
        EXPECT_LE(distance, i == 0 || i >= 9 ? 0 : std::sqrt(3.0f)) << i;
        farthest = std::max(farthest, distance);
    }
    EXPECT_GT(farthest, 0.3f);
    DrawWith([&] { beam.Render(frame); });
    // Three heights are added up, since the wobble may carry the beam off the middle line near its
    // end.
    EXPECT_GT(pixel(515, 240).r + pixel(515, 236).r + pixel(515, 244).r, 200);
    expect(560, 240, {0, 0, 0});
    RwTextureDestroy(glow);
}

}  // namespace
