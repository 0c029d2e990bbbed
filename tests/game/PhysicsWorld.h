// A physics world for a test, and things to put into it.
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <memory>

#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "platform/rw/world/RpWorld.h"

inline RwMatrix At(float x, float y, float z) {
    RwMatrix matrix;
    matrix.pos = {x, y, z};
    return matrix;
}

// A holder whose hooks the test fills in.
struct Thing : Physics::CPhysicsObjectsHolder {
    explicit Thing(Physics::CPhysicsObject* object = nullptr, const RwMatrix* offset = nullptr) {
        if (object) AddPhysicsObject(object, offset);
    }
    // The cast isn't checked, so the object at that index must be a rigid body.
    Physics::CPhysicsRigidBody* Body(uint32_t index = 0) const {
        return static_cast<Physics::CPhysicsRigidBody*>(GetPhysicsObject(index));
    }
    RwV3d Position() const { return GetPhysicsObject(0)->GetTransform().pos; }

    void OnHit(const Physics::SHitInfo& hit) override {
        // The hook is copied before the call. If it destroys this Thing, m_onHit goes too, but the
        // copy that is running lives on.
        if (const auto action = m_onHit) action(hit);  // which may destroy this
    }
    void OnPrePhysicsStep() override {
        if (const auto action = m_onPreStep) action();
    }
    void OnAfterPhysicsStep() override {
        if (const auto action = m_onAfterStep) action();
    }
    // Without a hook it collides with everything.
    bool WantsCollision(CPhysicsObjectsHolder* other) override { return !m_wants || m_wants(other); }

    std::function<void(const Physics::SHitInfo&)> m_onHit;
    std::function<void()> m_onPreStep, m_onAfterStep;
    std::function<bool(CPhysicsObjectsHolder*)> m_wants;
};

// A surface y = height(x, z) over a square around the origin, in sectors of 16 by 16 cells.
inline std::unique_ptr<RpWorld> MakeGround(float halfSize, float cell,
                                           const std::function<float(float, float)>& height) {
    constexpr int kCells = 16;
    auto world = std::make_unique<RpWorld>();
    const float sectorSize = kCells * cell;
    // Whole sectors are laid from -halfSize on, so the ground can reach further on the other side.
    // With halfSize 16 and cell 1 they start at -16 and 0 and end at 16; with halfSize 10 they
    // start at -10 and 6 and end at 22. The cell must be greater than 0, or the loop wouldn't end.
    for (float x = -halfSize; x < halfSize; x += sectorSize) {
        for (float z = -halfSize; z < halfSize; z += sectorSize) {
            auto sector = std::make_unique<RpWorldSector>();
            // 17 by 17 points for 16 by 16 cells. Neighbouring sectors both have the points of
            // their common edge, at the same height, so there is no gap.
            for (int i = 0; i <= kCells; ++i) {
                for (int j = 0; j <= kCells; ++j) {
                    const float vx = x + static_cast<float>(i) * cell, vz = z + static_cast<float>(j) * cell;
                    sector->mesh.vertices.push_back({vx, height(vx, vz), vz});
                }
            }
            for (int i = 0; i < kCells; ++i) {
                for (int j = 0; j < kCells; ++j) {
                    // Points are stored along z first: the next one in z is 1 further, the next
                    // one in x 17. For i = 1 and j = 2, a is 19 and b is 36. The highest index is
                    // 288, well within 16 bits.
                    const auto a = static_cast<RwUInt16>(i * (kCells + 1) + j),
                               b = static_cast<RwUInt16>(a + kCells + 1);
                    const auto next = [](RwUInt16 index) { return static_cast<RwUInt16>(index + 1); };
                    // Both triangles go round so that their normals point up, from a by way of z
                    // to x.
                    sector->mesh.triangles.push_back({{a, next(a), b}, 0});
                    sector->mesh.triangles.push_back({{b, next(a), next(b)}, 0});
                }
            }
            world->sectors.push_back(std::move(sector));
        }
    }
    return world;
}

// The physics world is a single one for the whole program, created and released with each test.
// Bodies can be made from the constructor of a derived class on.
class PhysicsTest : public testing::Test {
protected:
    static constexpr float kTick = 1 / 30.0f;
    // Static bodies are left out, so the ground doesn't ask for contacts with boxes that stand
    // still.
    static constexpr int16_t kWorldMask =
        Physics::eCollisionFilterDefault | Physics::eCollisionFilterCharacter | Physics::eCollisionFilterProjectile;

    PhysicsTest() { Physics::CBulletPhysics::Create(); }
    ~PhysicsTest() override { Physics::CBulletPhysics::Release(); }

    static Physics::CBulletPhysics& World() { return *Physics::CBulletPhysics::GetInstance(); }

    // What a zone does with its world.
    Thing& AddGround(float halfSize, float cell, const std::function<float(float, float)>& height) {
        m_grounds.push_back(MakeGround(halfSize, cell, height));
        // The body gets a plain pointer to the ground, which m_grounds keeps alive. The vector may
        // grow, as that moves the pointers and not the worlds.
        auto* body = World().CreateRigidBodyWorld({}, m_grounds.back().get(), 0, 0.5f, Physics::eCollisionFilterStatic,
                                                  kWorldMask);
        body->SetStatic(true);
        return Keep(body);
    }
    // With mass 0 it stands where it is.
    Thing& AddBox(const RwMatrix& place, const RwV3d& halfExtents, float mass = 0) {
        // The mass also chooses the group: above 0 the box is an ordinary body, otherwise a static
        // one.
        return Keep(
            World().CreateRigidBodyBox(place, halfExtents, mass, 0.5f,
                                       mass > 0 ? Physics::eCollisionFilterDefault : Physics::eCollisionFilterStatic,
                                       Physics::eCollisionFilterAll));
    }
    Thing& AddSphere(const RwMatrix& place, float radius, float mass) {
        return Keep(World().CreateRigidBodySphere(place, radius, mass, 0.5f, Physics::eCollisionFilterDefault,
                                                  Physics::eCollisionFilterAll));
    }
    Thing& Keep(Physics::CPhysicsObject* object) {
        // Made on the heap, so the reference returned stays valid when more things are added.
        m_things.push_back(std::make_unique<Thing>(object));
        return *m_things.back();
    }
    void Run(float seconds, const std::function<void()>& eachTick = {}) {
        // Rounded to whole ticks of 1/30 second: 0.5 seconds are 15 ticks, 0.01 seconds none.
        // eachTick sees the world after the step.
        for (int tick = 0; tick < static_cast<int>(std::lround(seconds * 30)); ++tick) {
            World().Update(kTick);
            if (eachTick) eachTick();
        }
    }

    std::vector<std::unique_ptr<RpWorld>> m_grounds;
    std::vector<std::unique_ptr<Thing>> m_things;
};
