// How particles are drawn in the alpha pass: each as a quad that faces the current camera.
//
// Texture and blending come from the first material of the container's atomic.
#pragma once

class BravelP1ChainItem;
struct RpAtomic;

void BravelP1AtomicRender(RpAtomic* atomic);  // its tree, if it has one
void BravelP1AtomicWorldRenderItem(BravelP1ChainItem* tree);
void BravelP1ChainItemImediateRender(const BravelP1ChainItem* item);  // one alone
// Among equally distant ones, what covers is drawn before what shines.
float BravelP1AtomicGetDepthBias(const RpAtomic* atomic);
