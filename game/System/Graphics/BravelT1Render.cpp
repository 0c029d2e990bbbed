#include "game/System/Graphics/BravelT1Render.h"

#include "platform/rw/RpClump.h"

void BravelT1ResetAlphaPass() {}
void BravelT1RenderAlphaPass(bool) {}
void SortRenderClump(RpClump* clump) { RpClumpRender(clump); }
