// The engine's own stages of the combiner, between those of the hooks.
#pragma once

#include "platform/rw/RwPipe.h"
#include "platform/rw/pipe/RxGameCubePipeData.h"

// One stage: the lit colour, times the texture of map 0 when there is one.
void _rxGCTevDefaultSetup(const RxGameCubePipeData& pipeData, bool textured);
