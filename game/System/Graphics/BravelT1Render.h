// How effect models are drawn: what is transparent waits in a queue until the opaque world stands, then comes from back
// to front.
//
// Before the opaque passes the queue is emptied, during them atomics put themselves into it, and the alpha pass draws
// them and leaves it empty. An atomic waits once, however many passes it is in, and leaves the queue when it dies.
// Blending is by source alpha after the pass.
#pragma once

#include "platform/rw/world/RpAtomic.h"

struct RpClump;

// Attaches the effects' records (libs/Quorve/Graphics/EffectClumps) and draws their atomics from here.
bool BravelT1RenderAttach();

extern bool BravelT1EnableAlphaSort;      // false: the last one queued is drawn first
extern bool BravelT1EnableAlphaSortBias;  // particles may lie nearer or farther than they are

void BravelT1ResetAlphaPass();  // empties the queue
void BravelT1RenderAlphaPass(bool sort);
RwUInt32 BravelT1GetAlphaPassNumber();  // another one whenever the queue has been emptied; never 0
// Draws all its atomics, the largest first: the layers of a sky.
void SortRenderClump(RpClump* clump);

// The atomic itself, now. It counts as rendered.
RpAtomic* BravelT1AtomicRender(RpAtomic* atomic);

// What atomics draw through; BravelT1AtomicCheck chooses.
RpAtomic* BravelT1StandardRenderCB(RpAtomic* atomic);  // both of these wait if the atomic turns out to be transparent
RpAtomic* BravelT1TwoSidedRenderCB(RpAtomic* atomic);
RpAtomic* BravelT1ZWriteRenderCB(RpAtomic* atomic);       // at once, blended, and into the depth buffer
RpAtomic* BravelT1NoSortRenderCB(RpAtomic* atomic);       // at once and blended
RpAtomic* AlphaSortRenderCB(RpAtomic* atomic);            // waits
RpAtomic* BravelT1HasDeflatedRenderCB(RpAtomic* atomic);  // never
