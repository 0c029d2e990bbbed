#include "game/Objects/Animation/DMorphAnimation.h"

RpAtomic* SetDMorphAnimation(RpAtomic* atomic, void*) { return atomic; }
RpAtomic* DMorphLoopCB(RpAtomic* atomic, void*) { return atomic; }
void DMorphAtomicFlush(RpAtomic*) {}
RpAtomic* UpdateDMorphAnimation(RpAtomic* atomic, void*) { return atomic; }
