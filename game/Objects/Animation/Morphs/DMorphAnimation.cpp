#include "game/Objects/Animation/Morphs/DMorphAnimation.h"

#include "game/Objects/Animation/Morphs/DMorphAtomic.h"
#include "platform/rw/anim/RpDMorph.h"

RpAtomic* SetDMorphAnimation(RpAtomic* atomic, void* animation) {
    RpDMorphAtomicSetAnimation(atomic, static_cast<const RpDMorphAnimation*>(animation));
    RpDMorphAtomicInitialize(atomic);
    RpDMorphAtomicSetAnimLoopCallBack(atomic, DMorphLoopCB, nullptr);
    return atomic;
}

RpAtomic* DMorphLoopCB(RpAtomic* atomic, void*) {
    Animation::DMorphAtomicFlush(atomic);
    return atomic;
}

RpAtomic* UpdateDMorphAnimation(RpAtomic* atomic, void* seconds) {
    RpDMorphAtomicAddTime(atomic, *static_cast<const float*>(seconds));
    return atomic;
}
