// Textured triangles that add their light to the picture, from both sides and without hiding anything.
#pragma once

#include <span>

#include "platform/rw/draw/RwIm3D.h"

struct RwTexture;

// Texture and matrix may be null; `colourFlag` is rwIM3D_VERTEXRGBA or 0. Depth writing and culling stay as they were.
void DrawGlowingRibbon(std::span<const RwIm3DVertex> vertices, std::span<const RwImVertexIndex> indices,
                       const RwTexture* texture, const RwMatrix* toWorld, RwUInt32 colourFlag);
