/*
 * Prepares the graphics chip to show the copied scene shifted by a distortion texture. The
 * material callback calls both loaders, then adds one indirect stage to those already set up.
 */
#include "game/Objects/Effects/Water/Refraction.h"

#include <algorithm>
#include <cmath>

#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "platform/gx/gx.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/pipe/Transform.h"

void Refraction::LoadScene(const RwMatrix* object) {
    CBloom::SetupRefraction(kSceneMap, false);
    RwCamera* camera = RwCameraGetCurrentCamera();
    RwMatrix toPicture = *RwCameraGetViewMatrix(camera);
    if (object) RwMatrixMultiply(&toPicture, object, RwCameraGetViewMatrix(camera));
    Mtx matrix = RxToMtx(toPicture);
    if (RwCameraGetProjection(camera) == rwPARALLEL) {
        // The third row is what the coordinates are divided by. In a parallel view depth must not
        // scale the picture, so it is made 1 everywhere.
        constexpr float kNoDivision[] = {0, 0, 0, 1};
        std::ranges::copy(kNoDivision, matrix.m[2]);
    }
    GXLoadTexMtxImm(matrix, kPictureMatrix);
}

void Refraction::LoadWarpMatrices(int detailExponent) {
    constexpr int kSurfaceExponent = -2;
    const RwMatrix& view = *RwFrameGetLTM(RwCameraGetFrame(RwCameraGetCurrentCamera()));
    const float length = 2 * std::hypot(view.right.z, view.at.z);  // 0 when it looks straight down
    // Scales the pair to a length of 0.5: right.z 0 and at.z 1 give a = 0 and b = 0.5. The
    // off-surface matrix below is the same with its signs turned, so it shifts the opposite way.
    const float a = length > 0 ? view.right.z / length : 0, b = length > 0 ? view.at.z / length : 0.5f;
    GXSetIndTexMtx(kThroughSurface, {{{0, a, b}, {0, b, -a}}}, kSurfaceExponent);
    GXSetIndTexMtx(kOffSurface, {{{0, -a, -b}, {0, -b, a}}}, kSurfaceExponent);
    GXSetIndTexMtx(kAlongTexture, {{{0, 0.5f, 0}, {0, 0, 0.5f}}}, detailExponent);
}

RpMaterial* Refraction_MTPreCallBack(RpMaterial* material, RpMultiTexture*, const RwMatrix* object,
                                     const RxGameCubePipeData*, void*) {
    Refraction::LoadScene(object);
    Refraction::LoadWarpMatrices(2);
    // With no texture in map 0 there is nothing to read a shift from, so no warp is added.
    if (!gx::state().map[0].texture) return material;
    // The present number of indirect stages is also the index of the next free one. The warp goes
    // on the stage after the textured one.
    const int textured = static_cast<int>(s_TevBaseOffset), bend = gx::state().indirects;
    GXSetIndTexOrder(bend, gx::state().stage[textured].coord, 0);
    GXSetTevIndWarp(textured + 1, bend, Refraction::kThroughSurface);
    GXSetNumIndStages(bend + 1);
    return material;
}
