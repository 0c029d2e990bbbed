// What the game does to atomics with delta morphs beyond what the engine offers. Null atomics are passed over.
#pragma once

struct RpAtomic;

namespace Animation {

void DMorphAtomicFlush(RpAtomic* atomic);           // all its weights become 0
void DMorphAtomicUpdate(RpAtomic* atomic);          // its geometry's own vertices take its weights
void RpDMorphAtomicUnInitialize(RpAtomic* atomic);  // it is drawn without them again
void DMorphAtomicReset(RpAtomic* atomic);           // all of these, and its animation is taken off

}  // namespace Animation
