// The parts of the engine's files that several chunks share.
//
// Where a pointer is passed, reading creates the object with one reference, unless it is null; it stays even when its
// chunk turns out damaged.
#pragma once

#include "platform/rw/core/ChunkIo.h"

struct RpGeometry;
struct RpMaterial;
struct RpMesh;
struct RwFrame;
struct RwTexture;

inline constexpr RwUInt32 kRpGeometryChunk = 0xF03;
inline constexpr RwUInt32 kRpMaterialChunk = 0xF04;

void RpMaterialIo(ChunkIo& io, RpMaterial*& material);
void RpMaterialListIo(ChunkIo& io, std::vector<RpMaterial*>& materials);
void RpGeometryIo(ChunkIo& io, RpGeometry*& geometry);
// Triangles that name vertices or materials that aren't there make the chunk damaged.
void RpMeshIo(ChunkIo& io, RpMesh& mesh, size_t numMaterials);
// By its name. One that is in no dictionary is reported and leaves null; reading adds a reference.
void RwTextureNameIo(ChunkIo& io, RwTexture*& texture);
void RwFrameExtensionIo(ChunkIo& io, RwFrame& frame);
