/*
 * Moves an item's particles on by one update and drops the dead. Gravity, field forces and drag
 * change the velocity, which then moves the particle, in the space where the particles live. For a
 * field, the position goes through the world into the field's space, and the force comes back the
 * same way. Survivors are packed to the front before the emitter's bounds are fitted to them. The
 * field cache must have been updated first.
 */
#include "game/System/Graphics/Particles/Simulation/BravelP1Motion.h"

#include <algorithm>

#include "game/System/Graphics/Particles/Definitions/ParticleXObject.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpAtomic.h"

namespace {

constexpr RwReal kAccelerationPerForce = 100;
// Keeps the conversion to a 32-bit integer in range, where a larger value would be undefined.
constexpr RwReal kOldestKey = 1e9f;

// The engine's functions, without a call for each particle.
RwV3d Turned(const RwV3d& vector, const RwMatrix& by) {
    // Leaves out the matrix's position, as directions and forces need; Moved adds it for places.
    return by.right * vector.x + by.up * vector.y + by.at * vector.z;
}
RwV3d Moved(const RwV3d& point, const RwMatrix& by) { return Turned(point, by) + by.pos; }

RwV3d InWorld(const BravelP1FieldCache& cache, const RwV3d& position) {
    return cache.ctransform ? Moved(position, cache.ContainerMatrix) : position;
}

RwV3d FromWorld(const BravelP1FieldCache& cache, const RwV3d& vector) {
    return cache.ctransform ? Turned(vector, cache.ContainerIMatrix) : vector;
}

// Of all fields together, in the particle's space.
[[gnu::flatten]] RwV3d SumForces(const BravelP1FieldCache& cache, const RwV3d& position, RwInt32 key) {
    const RwV3d inWorld = InWorld(cache, position);
    RwV3d sum{0, 0, 0};
    for (const BravelP1FieldCacheItem& field : cache.field) {
        if (!field.placed) continue;
        const RwV3d inField = Moved(inWorld, field.FieldIMatrix);
        RwV3d force;
        const bool outside = field.pField->Type == NEWTON_FIELD
                                 ? BravelP1NewtonFieldCompute(inField, &force, field, key)
                                 : BravelP1VortexFieldCompute(inField, &force, field, key);
        // The forces are added in the world, the one space that the fields share.
        if (!outside) sum = sum + Turned(force, field.FieldMatrix);
    }
    return FromWorld(cache, sum);
}

RwReal DistanceOfFarthest(const BravelP1ChainItem& item, const RwV3d& centre) {
    RwReal farthestSquared = 0;
    const ParticleX_Particle* particle = item.PxSet->ParticlePointerGet();
    for (int left = item.GetParticleCount(); left > 0; --left, particle = particle->Next) {
        const RwV3d way = InWorld(item.FieldCacheGet(), particle->Position) - centre;
        farthestSquared = std::max(farthestSquared, RwV3dDotProduct(way, way));
    }
    // Squares are compared, so one root is enough. Without particles this is 0, and UpdateBounds
    // keeps the old radius.
    return std::sqrt(farthestSquared);
}

void UpdateBounds(const BravelP1ChainItem& item) {
    RpAtomic* atomic = item.pEAtomic;
    if (item.mBoundingRadius == 0 || !atomic || !atomic->frame) return;
    const RwReal radius = item.mBoundingRadius > 0
                              ? item.mBoundingRadius
                              : DistanceOfFarthest(item, RpAtomicGetWorldBoundingSphere(atomic)->center);
    if (radius > 0) RpAtomicGetBoundingSphere(atomic)->radius = atomic->worldBoundingSphere.radius = radius;
}

}  // namespace

bool BravelP1NewtonFieldCompute(const RwV3d& position, RwV3d* force, const BravelP1FieldCacheItem& field, RwInt32 key) {
    const ParticleX_Field_Frame& frame = field.pField->GetFrame(key);
    const RwReal depth = frame.Range2 - RwV3dDotProduct(position, position);
    // Written so that a position that is not a number also counts as outside. With Range2 4, Power
    // 2 and Range3I 0.125, a particle at (1, 0, 0) has depth 3 and is pulled by -0.75 along x; the
    // pull fades to nothing at the centre and at the edge.
    if (!(depth > 0)) return true;
    *force = position * -(frame.Power * frame.Range3I * depth);
    return false;
}

// The same pull, a quarter turn about the y axis later.
bool BravelP1VortexFieldCompute(const RwV3d& position, RwV3d* force, const BravelP1FieldCacheItem& field, RwInt32 key) {
    RwV3d pull;
    // The pull of (-0.75, 0, 0) becomes (0, 0, 0.75). Its y part is dropped, so nothing moves
    // along the axis.
    if (BravelP1NewtonFieldCompute(position, &pull, field, key)) return true;
    *force = {pull.z, 0, -pull.x};
    return false;
}

// The live ones move up into the slots of the dead.
void BravelP1UpdateEmitterParticles(BravelP1ChainItem& item, RwReal seconds) {
    const ParticleX_Container& container = *item.GetPxContainer();
    const BravelP1FieldCache& cache = item.FieldCacheGet();
    const RwV3d gravity = FromWorld(cache, BravelP1FieldGravity);
    const bool hasFields = !cache.field.empty();
    ParticleX_ParticleSet& set = *item.PxSet;
    ParticleX_Particle *from = set.ParticlePointerGet(), *to = from;
    int alive = 0;
    for (int left = set.GetParticleCount(); left > 0; --left, from = from->Next) {
        // Tested before ageing: a particle that passes its end in this update still counts until
        // the next.
        if (!(from->currTime < from->endTime)) continue;
        const auto key = static_cast<RwInt32>(std::min(from->FrameS, kOldestKey));
        const ParticleX_Container_Frame& frame = container.GetFrame(key);
        // Speed stretches movement, gravity and drag, but neither the field forces nor ageing,
        // which go by plain seconds.
        const RwReal step = seconds * frame.Speed;
        RwV3d velocity = from->Velocity + gravity * (frame.Gravity * step);
        if (hasFields) velocity = velocity + SumForces(cache, from->Position, key) * (kAccelerationPerForce * seconds);
        // With half a key in step and Conserve 0.9, the velocity keeps 0.95 of itself; from
        // Conserve 1 on there is no loss.
        velocity = velocity + velocity * (-kParticleKeysPerSecond * step * BravelP1FieldCacheClamp(1 - frame.Conserve));
        // Next is not copied, as it belongs to the slot. If the second of five is dead, the last
        // three move up by one and the count becomes 4.
        if (to != from) {
            to->Size = from->Size;
            to->endTime = from->endTime;
            to->FrameT = from->FrameT;
            to->FrameR = from->FrameR;
        }
        to->Position = from->Position + velocity * step;
        to->Velocity = velocity;
        to->currTime = from->currTime + seconds;
        to->FrameS = from->FrameS + kParticleKeysPerSecond * seconds;
        to = to->Next;
        ++alive;
    }
    set.SetParticleCount(alive);
    // Has to follow the new count, by which the farthest particle is sought.
    UpdateBounds(item);
}
