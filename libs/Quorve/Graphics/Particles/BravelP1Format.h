// How a particle effect lies in its file: numbered objects, each of them two blocks of arrays (BravelS1.h).
//
//     entry:   i32 number of objects | object*
//     object:  block of properties | block whose array 1 holds the numbers of its children
//
// An emitter's children are the containers that it fills; a container's are its fields, and the emitters that use its
// particles as their sources. Arrays of reals hold one value for each key frame, and their last one holds on.
#pragma once

#include "platform/rw/math/RwTypes.h"

inline constexpr RwUInt32 kBravelP1EntryChunk = 0xA09, kBravelP1DictionaryChunk = 0xA0A;
inline constexpr RwReal kParticleKeysPerSecond = 24;

enum ParticleXType : RwInt32 {
    EMITTER_BASIC,      // a point
    EMITTER_SPHERE,     // a shell between two radii
    EMITTER_TORUS,      // a ring
    EMITTER_VERTEX,     // the vertices of a mesh
    EMITTER_CONTAINER,  // the particles of the container above it
    CONTAINER,          // how particles look and move through their life
    NEWTON_FIELD,       // pulls to its centre
    TYPE_VORTEX_FIELD,  // swirls about its y axis
};

// The blend mode of the material of a container's atomic.
enum BravelP1BlendMode : RwUInt32 { BravelP1Covers, BravelP1Adds, BravelP1Subtracts };

// The numbers of the arrays; those that are named nowhere are empty. Integers are marked.
namespace BravelP1Array {

inline constexpr RwInt32 Type = 1;      // integer, among the properties
inline constexpr RwInt32 Children = 1;  // integers, in the second block

// By the emitter's time. A variance is the most that chance adds.
enum Emitter : RwInt32 {
    InitVel = 3,
    InitVelVariance,
    ConeAngle,  // degrees, from side to side
    Rate,       // particles in 1/60 s; below 1: bursts in a key frame
    RateVariance,
    Life,  // key frames
    LifeVariance,
    Size,
    SizeVariance,
    FirstTexFrame,
    FirstTexFrameVariance,
    Rotation,  // degrees
    RotationVariance,
};
enum Sphere : RwInt32 { Min_Radius = 16, Max_Radius };
enum Torus : RwInt32 { Radius = 16, Min_Cross_Section_Radius, Max_Cross_Section_Radius };
enum Vertex : RwInt32 { FullEmit = 16, NumVertex, Positions, Normals };  // two integers; three reals for each vertex

// By a particle's age.
enum Container : RwInt32 {
    InheritTransform = 4,  // integer
    MaxParticles = 7,      // integer
    SizeFactor = 15,
    Conserve,  // the part of its velocity that a particle keeps in a key frame
    Gravity,
    TexFrame,
    Columns,  // integer
    Rows,     // integer
    Speed = 22,
    Transparency,
    Angle,
    Red,
    Green,
    Blue,
    PercentSizeX,
    PercentSizeY,
};

// By a particle's age as well.
enum Field : RwInt32 { Range = 4, Power, Range2, Range3I };

}  // namespace BravelP1Array
