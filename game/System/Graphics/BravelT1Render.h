// How effect models are drawn: what is transparent waits in a queue until the opaque world stands, then comes from back
// to front.
#pragma once

struct RpClump;

void BravelT1ResetAlphaPass();  // empties the queue
void BravelT1RenderAlphaPass(bool sort);
void SortRenderClump(RpClump* clump);  // the largest atomic first
