// The engine's own stages of the combiner, between those of the hooks.
//
// They read maps 0 and 1 and texture matrices 0 to 2; the others belong to the hooks, which load them for many objects.
#pragma once

#include "platform/rw/draw/RwPipe.h"
#include "platform/rw/pipe/RxGameCubePipeData.h"

struct RpMatFX;
struct RpMaterial;
struct RpMultiTexture;

// The lit colour, times the texture when there is one, and what the material's effect adds.
void _rxGCTevDefaultSetup(const RxGameCubePipeData& pipeData, bool textured, const RpMatFX* effect);
void _rpGameCubeMTEffectSend(const RxGameCubePipeData& pipeData, RpMaterial& material, RpMultiTexture& multiTexture);
