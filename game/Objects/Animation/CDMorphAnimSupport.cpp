#include "game/Objects/Animation/CDMorphAnimSupport.h"

namespace Animation {

bool CDMorphAnimSupport::AddAnimation(const RWSGUID*) { return false; }
bool CDMorphAnimSupport::StartIGCAnimation(const char*) { return false; }
void CDMorphAnimSupport::Skip() {}
void CDMorphAnimSupport::Update(float) {}
const char* CDMorphAnimSupport::GetAnimationBaseName(int) const { return nullptr; }
int CDMorphAnimSupport::GetLinkedAnimIndex(int) const { return -1; }
void CDMorphAnimSupport::LinkDMorphToAnim(int, int) {}

}  // namespace Animation
