// What an effect's atomic knows about its drawing: how it blends, how far it has faded, and who draws in its place.
//
// An atomic that comes from a file or is a copy draws as its materials ask for. One that was put together by the
// program does so after BravelT1AtomicCheck, and again after each change of its materials or its pass.
#pragma once

#include "platform/rw/world/RpAtomic.h"

struct BravelT1Animation;
class CFastLight;
class cDistortion;
class ICustomRenderer;
namespace Effects {
class Trail;
}

// How a transparent atomic meets the picture. A material's blend mode m stands for operation m + 1.
enum AlphaOpIndex : RwInt32 {
    AlphaOpNUL,  // blended by its alpha, like the next one
    AlphaOpSTD,
    AlphaOpADD,   // its light is added, as much as its alpha says
    AlphaOpSUB,   // taken away from the picture, whatever the alpha
    AlphaOpNONE,  // opaque
    AlphaOpFIXA,  // as the states are
    AlphaOpFIXB,  // half-faded, with its whole clump: what lies behind its front-most surfaces stays hidden
    AlphaOpCount
};

// An atomic with this mask alone always waits for the alpha pass.
inline constexpr RwUInt32 kBravelT1AlphaPass = 2;

struct BravelT1Atomic {
    enum Type : RwInt32 { Mesh, Particles, Distortion, Trail, Custom };

    RwInt32 alpha = 255;  // of a fade
    RwInt32 isAlpha = 0;  // while it fades: hasBlendOps as it was
    Type RenderType = Mesh;
    RwInt32 hasTwoSides = 0;  // both are drawn
    RwInt32 hasBlendOps = 0;  // the low half: a blend operation; the high half: whether depth is written; 0: opaque
    BravelT1Animation* animation = nullptr;  // owned; a copy has none
    union {
        void* data = nullptr;
        CFastLight* CustomLight;
        cDistortion* Distortion;
        Effects::Trail* Trail;
        ICustomRenderer* CRender;
    } CustomRenderData;  // by the type; whoever sets it takes it away before it dies
    bool Rendered = false;
    RwUInt32 queued = 0;                             // the number of the alpha pass that it waits for
    RwUInt32 depthDrawn = 0;                         // and of the one that has its depth already, while it fades
    RpAtomicCallBackRender OtherCallback = nullptr;  // while it fades: the callback that it had
};

// Who draws the atomics. Tools that only write files have nobody, and atomics draw as plain ones there.
struct BravelT1RenderCallBacks {
    RpAtomicCallBackRender standard, twoSided, zWrite, noSort, alphaSort;
    void (*forget)(RpAtomic* atomic);  // it dies
};
void BravelT1AtomicSetRenderCallBacks(const BravelT1RenderCallBacks& callBacks);

bool BravelT1AtomicPluginAttach();
BravelT1Atomic& BravelT1AtomicGetRecord(RpAtomic* atomic);
const BravelT1Atomic& BravelT1AtomicGetRecord(const RpAtomic* atomic);

// Adds what its materials ask for to what it has, and chooses the callback that draws it.
void BravelT1AtomicCheck(RpAtomic* atomic);
// The callback alone, by the record's numbers.
void BravelT1AtomicChooseCallBack(RpAtomic* atomic);

// From now on it waits for the alpha pass, and is drawn there:
void BravelT1AtomicSetAlphaSort(RpAtomic* atomic);                     // as it is
void BravelT1AtomicSetBlendOP(RpAtomic* atomic, RwInt32 hasBlendOps);  // with this blend operation
void BravelT1SetParticleRenderType(RpAtomic* atomic);                  // by the particles
void BravelT1SetDistortCB(RpAtomic* atomic, cDistortion* distortion);  // by any of these; null draws nothing
void BravelT1SetTrailCB(RpAtomic* atomic, Effects::Trail* trail);
void BravelT1SetCRenderCB(RpAtomic* atomic, ICustomRenderer* renderer);
void BravelT1SetNoSort(RpAtomic* atomic);  // or doesn't wait: it is drawn at once, blended, without writing depth
void BravelT1AtomicSetCustomLight(RpAtomic* atomic, CFastLight* light);

BravelT1Animation* BravelT1AtomicGetAnimation(const RpAtomic* atomic);
void BravelT1AtomicSetAnimation(RpAtomic* atomic, BravelT1Animation* animation);  // taken over only when it has none

// Fades the atomic: 255 is solid and draws as before.
void BravelT1AtomicConfigureAlpha(RpAtomic* atomic, RwInt32 alpha);
void BravelT1AtomicSetMaterialAlpha(RpAtomic* atomic, RwUInt8 alpha);  // of all its materials, whoever shares them

bool BravelT1AtomicHasAnimatedMaterial(const RpAtomic* atomic);      // or an alpha of its own
bool BravelT1AtomicHasBlendedAlphaMaterial(const RpAtomic* atomic);  // one that is drawn with less than full alpha
bool BravelT1AtomicWasRendered(RpAtomic* atomic);                    // since the last call
