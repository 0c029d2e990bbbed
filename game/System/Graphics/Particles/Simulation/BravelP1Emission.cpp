/*
 * Turns an emitter's key frames into a schedule and into new particles. SetClock writes amount,
 * gap and life into the set's clock, from which ParticleX_ParticleSet::Emit works out what is due.
 * Once that has claimed slots, BravelP1EmitParticles goes over them twice: a shape gives place and
 * direction, then the general pass makes a velocity of the direction, changes to the container's
 * space if need be, and fills the rest. That pass reads the clock and the field cache, so both are
 * refreshed before it.
 */
#include "game/System/Graphics/Particles/Simulation/BravelP1Emission.h"

#include "game/System/Graphics/Particles/Definitions/ParticleXObject.h"
#include "game/System/Graphics/Particles/Simulation/BravelP1ChainItem.h"
#include "game/System/toolkits/math/FastMath.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/math/RpRandom.h"
#include "platform/rw/math/RwV3d.h"

namespace {

using FastMath::TableFRand;

constexpr RwReal kHalfTurn = 3.142f, kWholeTurn = 6.283f;
constexpr RwReal kSlowestSquared = 0.0001f;  // a slower particle has no direction
constexpr RwV3d kNoDirection{0, 1, 0};

RwInt32 EmitterKey(const BravelP1ChainItem& item) { return TruncToInt(kParticleKeysPerSecond * item.emitterTime); }

// Runs again in later updates, so a changed rate takes hold at once. From a rate of 1 on, emission
// is due in each update; below that, one burst is spaced out in time.
void SetClock(const ParticleX_Emitter& emitter, ParticleX_ParticleSet::Clock& clock, RwInt32 key) {
    const ParticleX_Emitter_Frame& frame = emitter.GetFrame(key);
    if (frame.Rate >= 1) {
        clock.emtPrtEmit = frame.Rate;
        clock.emtEmitGap = 0;
        clock.emtEmitTime = clock.currTime;
    } else {
        RwReal keysToWait;
        clock.emtPrtEmit = 1;
        if (frame.Rate >= emitter.kLowestRate) {
            // A rate of 0.25 gives one burst every 4 keys, counted from the last one, so the wait
            // survives this being set anew in each update.
            keysToWait = 1 / frame.Rate;
        } else if (frame.NextEmitFrame < 0) {
            clock.emtPrtEmit = 0;
            keysToWait = static_cast<RwReal>(emitter.FrameCount);
        } else {
            // Here the wait counts from now: at key 10 with NextEmitFrame 25, 15 keys are left,
            // and the due time stays put as both advance.
            clock.emtPrevEmitTime = clock.currTime;
            keysToWait = static_cast<RwReal>(frame.NextEmitFrame) - static_cast<RwReal>(key);
        }
        clock.emtEmitGap = keysToWait / kParticleKeysPerSecond;
        clock.emtEmitTime = clock.emtPrevEmitTime + clock.emtEmitGap;
    }
    // A variance below 1 counts as none.
    clock.emtPrtEmitBias = frame.RateVariance >= 1 ? frame.RateVariance : 0;
    clock.prtLife = frame.Life / kParticleKeysPerSecond;
    clock.prtLifeBias = frame.LifeVariance / kParticleKeysPerSecond;
}

// What all particles of one emission have in common.
struct Source {
    const BravelP1ChainItem& item;
    const ParticleX_Emitter_Frame& frame;
    const RwMatrix& matrix;  // of the emitter, in the world
};

// A chance direction within the emitter's cone around the x axis.
struct ConeDraw {
    // The angle from the axis is at most half of ConeAngle: with 90 degrees and outward at 0.5, it
    // is about 22.5. Both chances are kept because the sphere and the torus place their particles
    // by them too.
    explicit ConeDraw(const ParticleX_Emitter_Frame& frame) : outward(TableFRand()), around(TableFRand()) {
        RwReal sine, cosine, aroundSine, aroundCosine;
        FastMath::TableSinCos(kParticleRadiansPerDegree * 0.5f * frame.ConeAngle * outward, &sine, &cosine);
        FastMath::TableSinCos(kWholeTurn * around, &aroundSine, &aroundCosine);
        direction = {cosine, sine * aroundSine, sine * aroundCosine};
    }

    RwV3d Around(const RwV3d& axis) const {
        RwV3d first, second;
        BravelP1MakeMatrix(axis, &first, &second);
        return axis * direction.x + first * direction.y + second * direction.z;
    }

    RwReal outward, around;  // 0 to 1
    RwV3d direction;
};

RwReal RandomBetween(RwReal low, RwReal high) { return low + TableFRand() * (high - low); }

// Each shape gives a particle its place in the world and, as its velocity, its direction in the emitter's space.

void BravelP1FnEmitParticlesFromBasic(const Source& source, ParticleX_Particle& particle) {
    particle.Position = source.matrix.pos;
    particle.Velocity = ConeDraw(source.frame).direction;
}

void BravelP1FnEmitParticlesFromSphere(const Source& source, ParticleX_Particle& particle) {
    const ParticleX_Emitter_Frame_Sphere& sphere = source.frame.SubTypeData.Sphere;
    const ConeDraw cone(source.frame);
    // With a ConeAngle of 360 the sine in y and z nearly matches this cosine, and the point lies
    // on a unit sphere. A narrower cone draws y and z in towards the x axis.
    const RwV3d onSphere{FastMath::TableCos(kHalfTurn * cone.outward), cone.direction.y, cone.direction.z};
    const RwV3d place = onSphere * RandomBetween(sphere.Min_Radius, sphere.Max_Radius);
    RwV3dTransformPoint(&particle.Position, &place, &source.matrix);
    particle.Velocity = cone.direction;
}

void BravelP1FnEmitParticlesFromTorus(const Source& source, ParticleX_Particle& particle) {
    using FastMath::TableCos, FastMath::TableSin;
    const ParticleX_Emitter_Frame_Torus& torus = source.frame.SubTypeData.Torus;
    const ConeDraw cone(source.frame);
    const RwReal tube = RandomBetween(torus.Min_Cross_Section_Radius, torus.Max_Cross_Section_Radius);
    const RwReal onRing = kWholeTurn * cone.outward, inTube = kWholeTurn * cone.around;
    const RwReal aside = tube * TableCos(inTube);
    const RwV3d place{torus.Radius * TableSin(onRing) + aside, tube * TableSin(inTube),
                      torus.Radius * TableCos(onRing) + aside};
    RwV3dTransformPoint(&particle.Position, &place, &source.matrix);
    particle.Velocity = cone.direction;
}

void BravelP1FnEmitParticlesFromVertex(const Source& source, ParticleX_Particle& particle) {
    const auto& vertices = static_cast<const ParticleX_Emitter_Vertex*>(source.item.GetPxEmitter())->VertexData;
    // Needs at least one vertex, or the remainder would divide by zero; BravelP1CanEmit turns away
    // a mesh whose NumVertex is 0.
    const ParticleX_Emitter_Vertex_Item& vertex = vertices[RpRandom() % vertices.size()];
    RwV3dTransformPoint(&particle.Position, &vertex.Position, &source.matrix);
    particle.Velocity = ConeDraw(source.frame).Around(vertex.Normal);
}

void BravelP1FnEmitParticlesAsContainers(const Source& source, ParticleX_Particle& particle) {
    RwV3d direction;
    // The position comes back in the world already, so unlike in the other shapes it does not pass
    // through the emitter's matrix.
    BravelP1FromParentEmitterGetPositionOfRandomParticle(source.item, &particle.Position, &direction);
    RwV3dTransformVector(&direction, &direction, source.item.GetPxEmitterMatrixM());
    particle.Velocity = ConeDraw(source.frame).Around(direction);
}

// By the emitter's type.
constexpr void (*kEmitterShapes[])(const Source& source, ParticleX_Particle& particle) = {
    BravelP1FnEmitParticlesFromBasic,  BravelP1FnEmitParticlesFromSphere,   BravelP1FnEmitParticlesFromTorus,
    BravelP1FnEmitParticlesFromVertex, BravelP1FnEmitParticlesAsContainers,
};

// One throw for all but its life: the faster particles are the larger ones.
void BravelP1FnEmitParticlesGeneric(const Source& source, ParticleX_Particle& particle) {
    const auto& [item, frame, matrix] = source;
    const RwReal chance = TableFRand();
    // Velocity holds only the shape's direction until here. InitVel 10 with a variance of 4 and a
    // chance of 0.5 gives a speed of 12.
    const RwV3d velocity = particle.Velocity * (frame.InitVel + frame.InitVelVariance * chance);
    RwV3dTransformVector(&particle.Velocity, &velocity, &matrix);
    if (const BravelP1FieldCache& cache = item.FieldCacheGet(); cache.ctransform) {
        RwV3dTransformPoint(&particle.Position, &particle.Position, &cache.ContainerIMatrix);
        RwV3dTransformVector(&particle.Velocity, &particle.Velocity, &cache.ContainerIMatrix);
    }
    particle.Size = item.scale * (frame.Size + frame.SizeVariance * chance);
    // Slots are used again, so the two passes together must set every field but Next, which links
    // the slots and has to stay.
    particle.FrameS = particle.currTime = 0;
    particle.FrameT = frame.FirstTexFrame + frame.FirstTexFrameVariance * chance;
    particle.FrameR = kParticleRadiansPerDegree * (frame.Rotation + frame.RotationVariance * chance);
    particle.endTime = item.PxSet->EmitterStd.prtLife + item.PxSet->EmitterStd.prtLifeBias * TableFRand();
}

}  // namespace

void BravelP1InitialiseStdEmitter(const ParticleX_Emitter& emitter, ParticleX_ParticleSet& set, bool keep) {
    ParticleX_ParticleSet::Clock& clock = set.EmitterStd;
    // The times go first, since SetClock works out the next emission from them.
    clock.currTime = clock.emtEmitTime = clock.emtPrevEmitTime = 0;
    SetClock(emitter, clock, 0);
    if (keep) return;
    set.m_FrameTime = 0;
    set.ResetParticles();
}

void BravelP1UpdateStdEmitter(const ParticleX_Emitter& emitter, ParticleX_ParticleSet& set) {
    SetClock(emitter, set.EmitterStd, EmitterKey(*set.m_ChainItem));
}

bool BravelP1CanEmit(const BravelP1ChainItem& item) {
    const ParticleX_Emitter* emitter = item.GetPxEmitter();
    // Must come before the emitter is looked at: without entry, atomic or frame there may be no
    // emitter either.
    if (!item.GetPxEmitterMatrixM()) return false;
    return emitter->Type != EMITTER_VERTEX || static_cast<const ParticleX_Emitter_Vertex*>(emitter)->NumVertex > 0;
}

void BravelP1EmitParticles(BravelP1ChainItem& item) {
    const ParticleX_Emitter& emitter = *item.GetPxEmitter();
    const Source source{item, emitter.GetFrame(EmitterKey(item)), *item.GetPxEmitterMatrix()};
    const ParticleX_ParticleSet& set = *item.PxSet;
    const auto forAllNew = [&](auto* fill) {
        ParticleX_Particle* cursor = set.EmitParticlePointerGet();
        for (int i = 0; i < set.GetEmitParticleCount(); ++i) fill(source, *set.ParticlePointerNext(cursor));
    };
    // The type is the index, so the table must keep the order of the emitter types. Shapes go
    // first, as the general pass scales and moves what they leave behind.
    forAllNew(kEmitterShapes[emitter.Type]);
    forAllNew(BravelP1FnEmitParticlesGeneric);
}

void BravelP1FromParentEmitterGetPositionOfRandomParticle(const BravelP1ChainItem& item, RwV3d* position,
                                                          RwV3d* direction) {
    *position = {0, 0, 0};
    *direction = kNoDirection;
    const RwUInt32 count = item.parent ? item.parent->GetParticleCount() : 0;
    if (count == 0) return;
    const ParticleX_Particle& particle = *item.parent->PxSet->ParticlePointerGetByIndex(RpRandom() % count);
    *position = particle.Position;
    // That is a speed of 0.01; below it, normalising would blow up noise or divide by zero, so
    // upwards stays.
    if (RwV3dDotProduct(particle.Velocity, particle.Velocity) >= kSlowestSquared) {
        *direction = RwV3dNormalize(particle.Velocity);
    }
    const RwMatrix* space = item.parent->GetPxContainerMatrix();
    // Such particles are stored in the container's space and must be brought into the world. The
    // default direction is turned along with them.
    if (space && item.parent->GetPxContainer()->EmitterInheritContainerTransform) {
        RwV3dTransformPoint(position, position, space);
        RwV3dTransformVector(direction, direction, space);
    }
}

void BravelP1MakeMatrix(const RwV3d& direction, RwV3d* first, RwV3d* second) {
    // The longer product is taken because one vanishes when the direction lies along its axis. For
    // (1, 0, 0), acrossX is zero and acrossZ is (0, -1, 0), which makes second (0, 0, 1). The
    // direction must not be zero, and second takes on its length.
    const RwV3d acrossX = RwV3dCrossProduct(direction, {1, 0, 0}), acrossZ = RwV3dCrossProduct(direction, {0, 0, 1});
    *first = RwV3dNormalize(RwV3dDotProduct(acrossX, acrossX) > RwV3dDotProduct(acrossZ, acrossZ) ? acrossX : acrossZ);
    *second = RwV3dCrossProduct(*first, direction);
}
