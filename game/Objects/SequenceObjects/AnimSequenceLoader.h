// Resources of animation sequences have no content: a sequence is a state of the player's graph.
#pragma once

namespace AnimSequenceLoader {

inline int LoadAnimSequence(const char*) { return 1; }
inline void DeleteAnimSequence(void*) {}

}  // namespace AnimSequenceLoader
