// What is done to a whole effect clump; a null one is borne.
//
// Its fade: 255 is solid, 0 invisible. A half-faded clump shows its front-most surfaces only.
#pragma once

#include "platform/rw/math/RwTypes.h"

struct RpClump;

bool BravelT1ClumpPluginAttach();

RwInt32 BravelT1ClumpGetAlpha(const RpClump* clump);              // 0 for null
void BravelT1ClumpSetAlpha(RpClump* clump, RwInt32 alpha);        // the number alone
void BravelT1ClumpConfigureAlpha(RpClump* clump, RwInt32 alpha);  // and fades its atomics

// The render flag of all its atomics.
void BravelT1ClumpStartRendering(RpClump* clump);
void BravelT1ClumpStopRendering(RpClump* clump);
// All its frames take up their matrices at once, also those that were written in place without a word.
void BravelT1ClumpForcedFrameSync(RpClump* clump);
