// What an artist marked a part of a model as.
#pragma once

#include <vector>

struct RpAtomic;
struct RpClump;

namespace AtomicTags {

enum E_AtomicType : int { E_Face, E_Other, E_Ropes, E_Weapon, E_AtomicTypeCount };

E_AtomicType GetAtomicType(const RpAtomic* atomic);  // E_Other without a mark
// "Face", "Other", "Ropes" or "Weapon", ignoring case; else E_AtomicTypeCount.
E_AtomicType ParseAtomicTypeStr(const char* text, int length);

RpAtomic* FindAtomicByType(const RpClump* clump, E_AtomicType type);  // the first, or null
std::vector<RpAtomic*> FindAllAtomicsByType(const RpClump* clump, E_AtomicType type);

}  // namespace AtomicTags

namespace Atomic {

void SetIsVisible(RpAtomic* atomic, bool visible);

}  // namespace Atomic
