// What an artist marked a part of a model as.
#pragma once

struct RpAtomic;

namespace AtomicTags {

enum E_AtomicType { E_Face, E_Other, E_Ropes, E_Weapon, E_AtomicTypeCount };

E_AtomicType GetAtomicType(const RpAtomic* atomic);  // E_Other without a mark

}  // namespace AtomicTags

namespace Atomic {

void SetIsVisible(RpAtomic* atomic, bool visible);

}  // namespace Atomic
