// What an atomic of a character is, as its artist has tagged it (the number "atomicType" of its geometry's user data).
#pragma once

#include <vector>

struct RpAtomic;
struct RpClump;

namespace AtomicTags {

enum E_AtomicType { E_Face, E_Other, E_Ropes, E_Weapon, E_AtomicTypeCount };

E_AtomicType GetAtomicType(const RpAtomic* atomic);  // E_Other without a tag that makes sense
// "Face", "Other", "Ropes" or "Weapon", ignoring case; else E_AtomicTypeCount.
E_AtomicType ParseAtomicTypeStr(const char* text, int length);

RpAtomic* FindAtomicByType(const RpClump* clump, E_AtomicType type);  // the first; null without any
std::vector<RpAtomic*> FindAllAtomicsByType(const RpClump* clump, E_AtomicType type);

}  // namespace AtomicTags
