// What the physics world costs beside plain Bullet with the same bodies, in the same run.

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <functional>
#include <memory>
#include <vector>

#include "btBulletDynamicsCommon.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "platform/rw/world/RpWorld.h"

using namespace Physics;

namespace {

constexpr float kTick = 1 / 30.0f;
constexpr int kCells = 158, kSector = 79;  // 49,928 triangles in 4 sectors
constexpr float kCell = 1;
constexpr float kWalkSpeed = 3;

double Milliseconds(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

float Height(float x, float z, bool hilly) { return hilly ? 2 * std::sin(x * 0.15f) * std::cos(z * 0.1f) : 0; }

std::unique_ptr<RpWorld> MakeGround(bool hilly) {
    auto world = std::make_unique<RpWorld>();
    for (int sector = 0; sector < 4; ++sector) {
        // Sectors start at -79 or 0 on each axis, so the ground lies around the origin. Neighbours
        // repeat the vertices along their common edge, as each has a mesh of its own.
        const int x0 = sector % 2 * kSector - kCells / 2, z0 = sector / 2 * kSector - kCells / 2;
        auto& mesh = world->sectors.emplace_back(std::make_unique<RpWorldSector>())->mesh;
        for (int i = 0; i <= kSector; ++i) {
            for (int j = 0; j <= kSector; ++j) {
                const float x = static_cast<float>(x0 + i) * kCell, z = static_cast<float>(z0 + j) * kCell;
                mesh.vertices.push_back({x, Height(x, z, hilly), z});
                // The last row and column have vertices but no square that starts there.
                if (i == kSector || j == kSector) continue;
                // A row has 80 vertices: i = 1, j = 2 gives a = 82, and b = 162 right across in
                // the next row. Both triangles go round in the same direction, so they face the
                // same side.
                const auto a = static_cast<RwUInt16>(i * (kSector + 1) + j), b = static_cast<RwUInt16>(a + kSector + 1);
                mesh.triangles.push_back({{a, static_cast<RwUInt16>(a + 1), b}, 0});
                mesh.triangles.push_back({{b, static_cast<RwUInt16>(a + 1), static_cast<RwUInt16>(b + 1)}, 0});
            }
        }
    }
    return world;
}

// The same bodies in a world that nothing listens to.
class PlainWorld {
public:
    explicit PlainWorld(const btDiscreteDynamicsWorld& original) {
        m_world.setGravity(original.getGravity());
        m_world.setLatencyMotionStateInterpolation(false);
        const auto& objects = original.getCollisionObjectArray();
        for (int i = 0; i < objects.size(); ++i) {
            // upcast gives null for anything that isn't a rigid body, so the original world may
            // hold nothing else.
            const btRigidBody& body = *btRigidBody::upcast(objects[i]);
            // Bullet keeps the inverse mass, with 0 for fixed bodies: 0.25 becomes 4 again, 0
            // stays 0.
            const float mass = body.getInvMass() > 0 ? 1 / body.getInvMass() : 0;
            btVector3 inertia(0, 0, 0);
            // The shape is shared and not copied, so the original bodies must outlive this world.
            auto* shape = const_cast<btCollisionShape*>(body.getCollisionShape());
            if (mass > 0) shape->calculateLocalInertia(mass, inertia);
            auto& twin = *m_bodies.emplace_back(std::make_unique<btRigidBody>(
                mass, new btDefaultMotionState(body.getWorldTransform()), shape, inertia));
            twin.setFriction(body.getFriction());
            twin.setCollisionFlags(body.getCollisionFlags());
            twin.setAngularFactor(body.getAngularFactor());
            twin.setContactProcessingThreshold(body.getContactProcessingThreshold());
            // Carries over whether a body may fall asleep; otherwise twins could rest while the
            // originals are still simulated.
            twin.forceActivationState(body.getActivationState());
            const btBroadphaseProxy& proxy = *body.getBroadphaseHandle();
            // Passed on explicitly, because Bullet would otherwise choose group and mask by itself
            // and test other pairs.
            m_world.addRigidBody(&twin, proxy.m_collisionFilterGroup, proxy.m_collisionFilterMask);
            // The walkers come in the order of the original's object array, so Walk(i) moves the
            // twin of characters[i] as long as the characters were added in that order.
            if (proxy.m_collisionFilterGroup == eCollisionFilterCharacter) m_walkers.push_back(&twin);
        }
        m_world.setInternalTickCallback([](btDynamicsWorld*, btScalar) {});
    }
    ~PlainWorld() {
        // Bodies have to leave the world before they are freed: m_bodies is declared after m_world
        // and so is destroyed first. Bullet doesn't delete motion states, hence the delete here.
        for (const auto& body : m_bodies) {
            m_world.removeRigidBody(body.get());
            delete body->getMotionState();
        }
    }
    void Walk(size_t index, const btVector3& velocity) {
        // Keeps the vertical speed, so that gravity goes on working on the walker.
        m_walkers[index]->setLinearVelocity({velocity.x(), m_walkers[index]->getLinearVelocity().y(), velocity.z()});
    }
    // A tick of 1/30 s makes two steps of 1/60 s, the limit given here.
    void Update() { m_world.stepSimulation(kTick, 2, 1 / 60.0f); }
    const btCollisionWorld& Get() const { return m_world; }

private:
    btDefaultCollisionConfiguration m_configuration;
    btCollisionDispatcher m_dispatcher{&m_configuration};
    btDbvtBroadphase m_broadphase;
    btSequentialImpulseConstraintSolver m_solver;
    // Declared after the parts it points to, so that it is destroyed before them.
    btDiscreteDynamicsWorld m_world{&m_dispatcher, &m_broadphase, &m_solver, &m_configuration};
    std::vector<std::unique_ptr<btRigidBody>> m_bodies;
    std::vector<btRigidBody*> m_walkers;
};

struct Samples {
    std::vector<double> times;
    void Add(double time) { times.push_back(time); }
    // Needs at least one sample and sorts them in place. Of 570 times, 0.5 picks index 284 and
    // 0.99 index 563, without interpolation.
    double At(double share) {
        std::sort(times.begin(), times.end());
        return times[static_cast<size_t>(static_cast<double>(times.size() - 1) * share)];
    }
};

void Print(const char* what, Samples& ours, Samples& plain, double goal) {
    std::printf("%-34s %7.3f ms (worst 1 %%: %7.3f)   plain Bullet %7.3f ms   ratio %.2f (goal: %.1f)\n", what,
                ours.At(0.5), ours.At(0.99), plain.At(0.5), ours.At(0.5) / plain.At(0.5), goal);
}

void Measure(bool hilly, int fixed, int moving) {
    CBulletPhysics::Create();
    CBulletPhysics& world = *CBulletPhysics::GetInstance();
    const auto ground = MakeGround(hilly);
    {
        // In a block of their own, so that the holders and the plain world are gone before
        // Release.
        std::vector<std::unique_ptr<CPhysicsObjectsHolder>> holders;
        const auto keep = [&](CPhysicsObject* object) {
            holders.push_back(std::make_unique<CPhysicsObjectsHolder>());
            holders.back()->AddPhysicsObject(object, nullptr);
        };
        const auto place = [&](int i, float height) {
            RwMatrix matrix;  // spread like the seeds of a sunflower
            // The radius grows with the root of i, which spreads the places evenly: i = 100 lies
            // 22 from the middle. The height comes last, as the ground's depends on x and z.
            const float angle = static_cast<float>(i) * 2.4f, radius = 2.2f * std::sqrt(static_cast<float>(i));
            matrix.pos = {radius * std::cos(angle), 0, radius * std::sin(angle)};
            matrix.pos.y = Height(matrix.pos.x, matrix.pos.z, hilly) + height;
            return matrix;
        };
        const double build = Milliseconds([&] {
            CPhysicsRigidBody* body =
                world.CreateRigidBodyWorld({}, ground.get(), 0, 0.5f, eCollisionFilterStatic, 0x121);
            body->SetStatic(true);
            keep(body);
        });
        for (int i = 0; i < fixed; ++i) {
            keep(world.CreateRigidBodyBox(place(i + 64, 0.5f), {0.5f, 0.5f, 0.5f}, 0, 0.5f, eCollisionFilterStatic,
                                          eCollisionFilterAll));
        }
        for (int i = 0; i < moving; ++i) {
            keep(world.CreateRigidBodyBox(place(i * 9 + 70, 2), {0.4f, 0.4f, 0.4f}, 1, 0.5f, eCollisionFilterDefault,
                                          eCollisionFilterAll));
        }
        std::vector<CPhysicsCharacterController*> characters;
        for (int i = 0; i < 64; ++i) {
            characters.push_back(world.CreateCharacterController(place(i * 13 + 5, 3), 0.4f, 1.2f, 1));
            keep(characters.back());
        }
        // Made when the bodies are in place and before the first update, so that both worlds start
        // from the same state.
        PlainWorld plain(*world.GetDynamicsWorld());

        Samples ours, theirs, rays, theirRays;
        unsigned long long allocations = 0, theirAllocations = 0;
        for (int tick = 0; tick < 600; ++tick) {
            for (size_t i = 0; i < characters.size(); ++i) {
                // The characters are sent round in circles, each one radian ahead of the one
                // before. At a speed of 3 and 0.01 * 30 = 0.3 radians a second, the radius is 10
                // if nothing is in the way.
                const float angle = static_cast<float>(tick) * 0.01f + static_cast<float>(i);
                const RwV3d velocity{kWalkSpeed * std::cos(angle), 0, kWalkSpeed * std::sin(angle)};
                characters[i]->SetMoveVelocity(velocity);
                plain.Walk(i, {velocity.x, 0, velocity.z});
            }
            const auto before = MemAllocationCount();
            // The two updates take turns, so that a slow spell of the machine falls on both.
            const double mine = Milliseconds([&] { world.Update(kTick); });
            const auto between = MemAllocationCount();
            const double their = Milliseconds([&] { plain.Update(); });
            // The first second, in which the bodies come down from where they were placed, is left
            // out; 570 ticks count.
            if (tick < 30) continue;
            ours.Add(mine);
            theirs.Add(their);
            allocations += between - before;
            theirAllocations += MemAllocationCount() - between;
        }

        const auto cast = [&](const auto& ray) {
            for (int i = 0; i < 1000; ++i) {
                // From 10 above the ground at one place to 10 below it at the third next, so a ray
                // has to cross it. The last place, 1002, lies 69.6 from the middle, within the 79
                // that the ground reaches.
                const RwMatrix from = place(i, 10), to = place(i + 3, -10);
                ray(from.pos, to.pos);
            }
        };
        int hits = 0;
        for (int round = 0; round < 50; ++round) {
            rays.Add(Milliseconds([&] {
                cast([&](const RwV3d& from, const RwV3d& to) {
                    SRayCastResult result;
                    hits += world.RayCast(from, to, result, eCollisionFilterCharacter, -1, false);
                });
            }));
            theirRays.Add(Milliseconds([&] {
                cast([&](const RwV3d& from, const RwV3d& to) {
                    const btVector3 start(from.x, from.y, from.z), end(to.x, to.y, to.z);
                    btCollisionWorld::ClosestRayResultCallback result(start, end);
                    // The same filter as in the cast above, or the two would look at different
                    // bodies.
                    result.m_collisionFilterGroup = eCollisionFilterCharacter;
                    result.m_collisionFilterMask = -1;
                    plain.Get().rayTest(start, end, result);
                    hits -= result.hasHit();
                });
            }));
        }

        std::printf("\n%s ground (made in %.0f ms), %d fixed and %d moving bodies, 64 characters\n",
                    hilly ? "Hilly" : "Flat", build, fixed, moving);
        Print("Update", ours, theirs, 1.3);
        Print("1,000 ray casts", rays, theirRays, 1.3);
        std::printf("allocations in 570 updates         %llu, plain Bullet %llu\n", allocations, theirAllocations);
    }
    CBulletPhysics::Release();
}

}  // namespace

int main() {
    for (const bool hilly : {false, true}) {
        // 1000 boxes both times, so that the shares of fixed and moving ones are what differs.
        Measure(hilly, 900, 100);
        Measure(hilly, 500, 500);
    }
    return 0;
}
