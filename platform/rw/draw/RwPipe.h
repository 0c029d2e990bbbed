// What the drawing of atomics and world sectors asks of the game: which kind of render is in progress, which materials
// take part, and hooks that add stages to the combiner.
//
// An object is drawn in this order: lights, transform hook, then for each kind of set-up that its materials need the
// pre hook, the engine's own stages, the post hook, and the meshes. Hooks are installed through the callback manager
// above, never directly. What is drawn immediately (RwIm2D.h, RwIm3D.h) doesn't ask them.
#pragma once

#include "platform/gx/GXState.h"
#include "platform/rw/math/RwMatrix.h"

struct RxGameCubePipeData;

enum RwBravelWorldRenderFlag : RwUInt32 {
    rwBRAVELSHADOWCASTER = 0x01,  // ambient light only, no textures
    rwBRAVELGEOMETRYONLY = 0x04,  // no material's colour, texture or effect
    rwBRAVELCOLLECT = 0x08,       // the atomics go into the pass lists
    rwBRAVELSKIPSECTORS = 0x10,   // only the atomics count
    rwBRAVELNOEFFECT = 0x20,      // callers pass it; nothing depends on it
};
extern RwUInt32 RwBravelWorldRenderFlags;  // 0 outside the pass renderer

// Meshes are skipped whose material's `brMatFlags` share no bit with it.
extern RwUInt32 RwBravelMaterialMask;

// In a light's `brFlags`: it shines on the second colour, which only hooks look at, instead of the first.
inline constexpr RwUInt16 rwBRAVELLIGHTSECONDCOLOR = 0x100;

// Lights and prelit colours at half their strength, so that there is room above white.
extern RwInt32 RwBravelPseudoHDR;

enum StTevSetupSource : RwUInt32 { rwTEVSETUPDEFAULT = 1, rwTEVSETUPMULTITEXTURE = 2 };

// One set-up of the combiner. A pre hook may program stages and coordinates from the counts on, or reserve them, and
// advances the counts; the engine's follow; a post hook appends its own or fills those reserved.
struct StTevSetupData {
    RwUInt32 Source = rwTEVSETUPDEFAULT;
    RwUInt32 SourceParm = 0;                 // the geometry's flags, or the multi-texture effect's configuration
    GXTevColorArg LightingSrc = GX_CC_RASC;  // what the engine's stages take for the lit colour
    RwUInt32 Count_TexGens = 0, Count_IndTevs = 0, Count_Tevs = 0;
    const RxGameCubePipeData* pipeData = nullptr;
};

// The object's world matrix (null: the vertices are in the world), whether normals go through it too, and the matrix
// that leads to the eye, which the hook may change.
using RwBravelRvlTransformCB = RwUInt32 (*)(const RwMatrix* object, bool loadNormals, Mtx* modelView);
using RwBravelRvlTevCB = RwUInt32 (*)(StTevSetupData* data);

extern RwBravelRvlTransformCB _Current_RwBravelRvlTransformCB;
extern RwBravelRvlTevCB _Current_RwBravelRvlPreTevCB;
extern RwBravelRvlTevCB _Current_RwBravelRvlPostTevCB;
