// The objects that a particle effect is made of: emitters, containers and fields, each with its key frames.
//
// Nothing here changes after loading; all instances of the effect share it. Key frames are looked up, never blended.
#pragma once

#include <cstring>
#include <vector>

#include "libs/Quorve/Graphics/Particles/BravelP1Format.h"
#include "platform/rw/core/OwnedPtr.h"

struct BravelP1ChainTemplate;
struct BravelS1Data;
struct RpAtomic;

// The last element for an index outside the array; 0 when that is empty or missing.
RwReal BravelP1DataValueF(const BravelS1Data* data, RwInt32 array, RwInt32 index);

// Key frames of which equal neighbours share one record. There is at least one.
template <class Frame>
class ParticleX_KeyFrames {
public:
    // The last one for an index outside.
    const Frame& GetFrame(RwInt32 index) const {
        return *FramesRef[static_cast<RwUInt32>(index) < static_cast<RwUInt32>(FrameCount) ? index : FrameCount - 1];
    }

    RwInt32 FrameCount = 0;
    std::vector<Frame> Frames;
    std::vector<const Frame*> FramesRef;

protected:
    void Setup_Final(const std::vector<Frame>& all) {
        std::vector<size_t> places;
        for (const Frame& frame : all) {
            if (Frames.empty() || std::memcmp(&frame, &Frames.back(), sizeof frame) != 0) Frames.push_back(frame);
            places.push_back(Frames.size() - 1);
        }
        Frames.shrink_to_fit();
        for (const size_t place : places) FramesRef.push_back(&Frames[place]);
        FrameCount = static_cast<RwInt32>(all.size());
    }
};

struct ParticleXObject {
    // Of the class that the properties name, and ready; a bare one for an unknown type. The caller deletes it.
    static ParticleXObject* Create(const BravelS1Data* properties);

    ParticleXObject() = default;
    ParticleXObject(const ParticleXObject&) = delete;
    ParticleXObject& operator=(const ParticleXObject&) = delete;
    virtual ~ParticleXObject() = default;

    const char* Name() const;  // of its type
    bool IsEmitter() const { return Type >= EMITTER_BASIC && Type <= EMITTER_CONTAINER; }
    bool IsRootEmitter() const { return IsEmitter() && Type != EMITTER_CONTAINER; }
    bool IsField() const { return Type == NEWTON_FIELD || Type == TYPE_VORTEX_FIELD; }

    RwInt32 Type = -1;
    RpAtomic* Atomic = nullptr;  // the last one that BravelP1DictionarySchemaCreateChainGraph saw; it may be gone

private:
    virtual void Setup(const BravelS1Data*) {}
};

struct ParticleX_Emitter_Frame_Sphere {
    RwReal Min_Radius, Max_Radius;
};
struct ParticleX_Emitter_Frame_Torus {
    RwReal Radius, Min_Cross_Section_Radius, Max_Cross_Section_Radius;
};

struct ParticleX_Emitter_Frame {
    RwReal ConeAngle;
    RwReal FirstTexFrame, FirstTexFrameVariance;
    RwReal InitVel, InitVelVariance;
    RwReal Size, SizeVariance;
    RwReal Rotation, RotationVariance;
    RwReal Rate, RateVariance;
    RwReal Life, LifeVariance;
    RwInt32 NextEmitFrame;  // the first one from here on that has a rate; -1: none
    union {
        ParticleX_Emitter_Frame_Torus Torus;  // the larger one first, so that {} clears every byte
        ParticleX_Emitter_Frame_Sphere Sphere;
    } SubTypeData;
};

struct ParticleX_Emitter : ParticleXObject, ParticleX_KeyFrames<ParticleX_Emitter_Frame> {
    static constexpr RwReal kLowestRate = 0.001f;  // less is none

    ParticleX_Emitter();
    ~ParticleX_Emitter() override;

    RwInt32 BaseEmitFrames = 0;                     // how many rates there are
    RwInt32 BaseEmitFramesF = 0;                    // and how many of them come before the first that emits
    RwReal emitterTimeMax = 0;                      // seconds of key frames
    OwnedPtr<BravelP1ChainTemplate> ChainTemplate;  // of root emitters

protected:
    void Setup(const BravelS1Data* properties) override;
};

struct ParticleX_Emitter_Vertex_Item {
    RwV3d Position, Normal;
};

struct ParticleX_Emitter_Vertex : ParticleX_Emitter {
    RwInt32 FullEmit = 0;  // changes nothing
    RwInt32 NumVertex = 0;
    std::vector<ParticleX_Emitter_Vertex_Item> VertexData;

private:
    void Setup(const BravelS1Data* properties) override;
};

struct ParticleX_Container_Frame {
    RwRGBA Color;
    RwReal Angle;                       // degrees
    RwReal PercentSizeX, PercentSizeY;  // half its width and height, of a particle of size 1
    RwReal TexFrame;
    RwReal Speed, Gravity, Conserve;
};

struct ParticleX_Container : ParticleXObject, ParticleX_KeyFrames<ParticleX_Container_Frame> {
    RwInt32 maxParticles = 0;                       // limits nothing
    bool EmitterInheritContainerTransform = false;  // its particles live in its space and move with it
    // Its texture is a sheet of `span` pictures.
    RwInt32 rows = 1, columns = 1, span = 1;
    RwReal delta_row = 1, delta_column = 1;

private:
    void Setup(const BravelS1Data* properties) override;
};

struct ParticleX_Field_Frame {
    RwReal Range, Range2;  // the second is its square
    RwReal Power, Range3I;
};

struct ParticleX_Field : ParticleXObject, ParticleX_KeyFrames<ParticleX_Field_Frame> {
private:
    void Setup(const BravelS1Data* properties) override;
};
