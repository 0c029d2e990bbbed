// What water, ripples and refracting materials share: they show the picture behind them, a little out of place.
//
// A distortion texture says by how much: green and blue, 128 being not at all. All of this is for the current camera.
#pragma once

#include "platform/gx/GXState.h"
#include "platform/rw/materials/RpMultiTexture.h"

namespace Refraction {

inline constexpr uint8_t kSceneMap = 3;
inline constexpr GXTexMtx kPictureMatrix = GX_TEXMTX6;
enum WarpMatrix { kThroughSurface, kAlongTexture, kOffSurface };

// Loads the copy of the scene, and the matrix from an object's space (null: the world) to its place in that copy.
void LoadScene(const RwMatrix* object);
// Two of them turn with the camera's heading, so that waves keep their way in the world.
void LoadWarpMatrices(int detailExponent);

}  // namespace Refraction

// For materials with the effect "refraction.mte". Their own texture is their distortion texture.
RpMaterial* Refraction_MTPreCallBack(RpMaterial* material, RpMultiTexture* multiTexture, const RwMatrix* object,
                                     const RxGameCubePipeData* pipeData, void* data);
