/*
 * Turns the property arrays of one object into key frames that can be looked up by number. Create
 * reads the type, makes an object of the matching class and calls its Setup, which sizes the key
 * frames by the longest of the arrays it considers. Each key is then read from all arrays at once,
 * and an array that is too short goes on with its last value. Setup_Final stores the result, with
 * equal neighbours sharing a record. Counts that come from the properties are clamped before they
 * serve as divisors or as limits for reading.
 */
#include "game/System/Graphics/Particles/Definitions/ParticleXObject.h"

#include <algorithm>
#include <iterator>

#include "game/System/Core/DebugChannels.h"
#include "game/System/Graphics/Particles/Definitions/BravelP1ChainTemplate.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "libs/Quorve/Graphics/Particles/BravelS1.h"

namespace {

// 32767 * 32767 is 1073676289, which still fits a signed 32-bit integer.
constexpr RwInt32 kLongestSheetSide = 0x7FFF;  // so that the number of pictures is a number

RwInt32 LengthOf(const BravelS1Data* data, RwInt32 array) {
    return array < BravelS1DataGetNumArrays(data) ? BravelS1DataGetArraySize(data, array) : 0;
}

// At least 1.
RwInt32 LongestOf(const BravelS1Data* data, RwInt32 firstArray, RwInt32 lastArray) {
    // Starting at 1 gives an object without arrays one key frame of zeros. GetFrame relies on
    // that, since it falls back to FrameCount - 1.
    RwInt32 longest = 1;
    for (RwInt32 array = firstArray; array <= lastArray; ++array) longest = std::max(longest, LengthOf(data, array));
    return longest;
}

// Reads the first value only; an array that is missing and one that is empty both give the
// default.
RwInt32 IntegerOf(const BravelS1Data* data, RwInt32 array, RwInt32 whenMissing = 0) {
    return LengthOf(data, array) > 0 ? BravelS1DataGetValueI(data, array) : whenMissing;
}

// Vectors lie as three reals in a row, so index 2 reads reals 6 to 8. Nothing is checked here: the
// caller must keep the index within the array.
RwV3d VectorOf(const BravelS1Data* data, RwInt32 array, RwInt32 index) {
    const RwReal* reals = BravelS1DataGetArrayF(data, array) + 3 * index;
    return {reals[0], reals[1], reals[2]};
}

// NextEmitFrame is only a placeholder here, because it depends on later keys;
// ParticleX_Emitter::Setup fills it in. The union is cleared for types that don't use it, since
// Setup_Final compares whole records byte by byte.
ParticleX_Emitter_Frame ReadEmitterFrame(const BravelS1Data* data, RwInt32 type, RwInt32 key) {
    using namespace BravelP1Array;
    const auto value = [&](RwInt32 array) { return BravelP1DataValueF(data, array, key); };
    ParticleX_Emitter_Frame frame{
        .ConeAngle = value(ConeAngle),
        .FirstTexFrame = value(FirstTexFrame),
        .FirstTexFrameVariance = value(FirstTexFrameVariance),
        .InitVel = value(InitVel),
        .InitVelVariance = value(InitVelVariance),
        .Size = value(Size),
        .SizeVariance = value(SizeVariance),
        .Rotation = value(Rotation),
        .RotationVariance = value(RotationVariance),
        .Rate = value(Rate),
        .RateVariance = value(RateVariance),
        .Life = value(Life),
        .LifeVariance = value(LifeVariance),
        .NextEmitFrame = -1,
        .SubTypeData = {},
    };
    if (type == EMITTER_SPHERE) frame.SubTypeData.Sphere = {value(Min_Radius), value(Max_Radius)};
    if (type == EMITTER_TORUS) {
        frame.SubTypeData.Torus = {value(Radius), value(Min_Cross_Section_Radius), value(Max_Cross_Section_Radius)};
    }
    return frame;
}

ParticleX_Container_Frame ReadContainerFrame(const BravelS1Data* data, RwInt32 key) {
    using namespace BravelP1Array;
    const auto value = [&](RwInt32 array) { return BravelP1DataValueF(data, array, key); };
    // Maps 0 to 0 and 1 to 255.
    const auto byte = [](RwReal part) { return static_cast<RwUInt8>(TruncToInt(part * 255)); };
    // The file has transparency where the colour wants opacity, so 0 becomes an alpha of 255. An
    // object without colour arrays is therefore black and opaque. The sizes are halved to reach
    // from the centre to the edge: a factor of 2 and a width of 3 give 0.5 * 2 * 3 = 3, for a
    // particle 6 wide.
    return {
        .Color = {byte(value(Red)), byte(value(Green)), byte(value(Blue)), byte(1 - value(Transparency))},
        .Angle = value(Angle),
        .PercentSizeX = 0.5f * value(SizeFactor) * value(PercentSizeX),
        .PercentSizeY = 0.5f * value(SizeFactor) * value(PercentSizeY),
        .TexFrame = value(TexFrame),
        .Speed = value(Speed),
        .Gravity = value(Gravity),
        .Conserve = value(Conserve),
    };
}

// The class has to agree with the type, because users look at Type and then cast without a check.
// The vertex emitter is picked out before the range of emitters, as it needs a class with more
// data.
ParticleXObject* NewObject(RwInt32 type) {
    if (type == EMITTER_VERTEX) return new ParticleX_Emitter_Vertex;
    if (type >= EMITTER_BASIC && type <= EMITTER_CONTAINER) return new ParticleX_Emitter;
    if (type == CONTAINER) return new ParticleX_Container;
    if (type == NEWTON_FIELD || type == TYPE_VORTEX_FIELD) return new ParticleX_Field;
    return new ParticleXObject;
}

}  // namespace

// Lets arrays of different lengths serve the same keys: with the values 4, 7 and 9, key 1 gives 7
// and key 5 gives 9. A negative index gives the last value too.
RwReal BravelP1DataValueF(const BravelS1Data* data, RwInt32 array, RwInt32 index) {
    const RwInt32 length = LengthOf(data, array);
    if (length == 0) return 0;
    return BravelS1DataGetArrayF(data, array)[index >= 0 && index < length ? index : length - 1];
}

ParticleXObject* ParticleXObject::Create(const BravelS1Data* properties) {
    const RwInt32 type = IntegerOf(properties, BravelP1Array::Type, -1);
    ParticleXObject* object = NewObject(type);
    // Has to be set before Setup, which chooses the arrays to read by it.
    object->Type = type;
    DBG_SECTION(DCS_GFX, "Particle object of type %d, %s", type, object->Name());
    object->Setup(properties);
    return object;
}

const char* ParticleXObject::Name() const {
    // The order must match the numbers of the types, which index this table.
    static constexpr const char* kNames[] = {"EMITTER_BASIC",  "EMITTER_SPHERE",    "EMITTER_TORUS",
                                             "EMITTER_VERTEX", "EMITTER_CONTAINER", "CONTAINER",
                                             "NEWTON_FIELD",   "TYPE_VORTEX_FIELD"};
    return Type >= 0 && Type < std::ssize(kNames) ? kNames[Type] : "Unknown Type";
}

// Constructor and destructor are defined here because the header only declares
// BravelP1ChainTemplate, and deleting the owned template needs its full definition.
ParticleX_Emitter::ParticleX_Emitter() = default;
ParticleX_Emitter::~ParticleX_Emitter() = default;

// The radius arrays count towards the length only for spheres and tori, which are the types that
// read them.
void ParticleX_Emitter::Setup(const BravelS1Data* properties) {
    RwInt32 lastArray = BravelP1Array::RotationVariance;
    if (Type == EMITTER_SPHERE) lastArray = BravelP1Array::Max_Radius;
    if (Type == EMITTER_TORUS) lastArray = BravelP1Array::Max_Cross_Section_Radius;
    const RwInt32 count = LongestOf(properties, BravelP1Array::InitVel, lastArray);
    BaseEmitFrames = LengthOf(properties, BravelP1Array::Rate);

    std::vector<ParticleX_Emitter_Frame> frames(count);
    RwInt32 nextEmitFrame = -1;
    // Runs backwards so that each key learns the nearest emitting key from itself onwards. With
    // the rates 0, 0, 5, 0 the keys get 2, 2, 2 and -1. Neighbours that both emit differ in this
    // number and so never share a record.
    for (RwInt32 key = count - 1; key >= 0; --key) {
        frames[key] = ReadEmitterFrame(properties, Type, key);
        // Keys past the end of the rates repeat the last rate when read, but don't count as
        // emitting here.
        if (key < BaseEmitFrames && frames[key].Rate > kLowestRate) nextEmitFrame = key;
        frames[key].NextEmitFrame = nextEmitFrame;
    }
    // After the loop this is the first emitting key of all: 2 for the rates 0, 0, 5, 0. When none
    // emits it is the number of rates, 4 for four zeros.
    BaseEmitFramesF = nextEmitFrame >= 0 ? nextEmitFrame : BaseEmitFrames;
    emitterTimeMax = static_cast<RwReal>(count) / kParticleKeysPerSecond;
    Setup_Final(frames);
}

void ParticleX_Emitter_Vertex::Setup(const BravelS1Data* properties) {
    using BravelP1Array::Normals, BravelP1Array::Positions;
    ParticleX_Emitter::Setup(properties);
    FullEmit = IntegerOf(properties, BravelP1Array::FullEmit);
    // The shorter array decides: 10 position reals and 9 normal reals make 9 / 3 = 3 whole
    // vertices. Clamping the stated number to that keeps VectorOf inside both arrays.
    const RwInt32 stored = std::min(LengthOf(properties, Positions), LengthOf(properties, Normals)) / 3;
    NumVertex = std::clamp(IntegerOf(properties, BravelP1Array::NumVertex), 0, stored);
    for (RwInt32 i = 0; i < NumVertex; ++i) {
        VertexData.push_back({VectorOf(properties, Positions, i), VectorOf(properties, Normals, i)});
    }
}

void ParticleX_Container::Setup(const BravelS1Data* properties) {
    using namespace BravelP1Array;
    EmitterInheritContainerTransform = IntegerOf(properties, InheritTransform) != 0;
    maxParticles = IntegerOf(properties, MaxParticles);
    // At least 1, as both sides are divisors below. A sheet of 4 columns and 2 rows has a span of
    // 8, with steps of 0.25 and 0.5 across the texture.
    columns = std::clamp(IntegerOf(properties, Columns), 1, kLongestSheetSide);
    rows = std::clamp(IntegerOf(properties, Rows), 1, kLongestSheetSide);
    span = rows * columns;
    delta_column = 1 / static_cast<RwReal>(columns);
    delta_row = 1 / static_cast<RwReal>(rows);

    const RwInt32 count =
        std::max(LongestOf(properties, SizeFactor, TexFrame), LongestOf(properties, Speed, PercentSizeY));
    std::vector<ParticleX_Container_Frame> frames;
    for (RwInt32 key = 0; key < count; ++key) frames.push_back(ReadContainerFrame(properties, key));
    Setup_Final(frames);
}

void ParticleX_Field::Setup(const BravelS1Data* properties) {
    using namespace BravelP1Array;
    std::vector<ParticleX_Field_Frame> frames;
    for (RwInt32 key = 0, count = LongestOf(properties, Range, Range3I); key < count; ++key) {
        const auto value = [&](RwInt32 array) { return BravelP1DataValueF(properties, array, key); };
        frames.push_back({value(Range), value(Range2), value(Power), value(Range3I)});
    }
    Setup_Final(frames);
}
