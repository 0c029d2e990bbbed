// Colours and texture coordinates of materials that move with time. Nothing moves them yet.
#pragma once

struct RpAtomic;

// Gives the atomic's materials their colours and coordinates of now. True: a colour has changed.
inline bool BravelT1AtomicApplyAnimations(RpAtomic*) { return false; }
