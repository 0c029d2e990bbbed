// What the sun draws before each picture.
#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "game/Objects/Clumps/ClumpUtils.h"
#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/Objects/Lights/ShadowStages.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/gx/gx.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpLight.h"
#include "platform/rw/world/RpPVS.h"

static RwTexture* CreateClampedTexture(int width, int height, RwInt32 flags, RwTextureFilterMode filter) {
    RwTexture* texture = RwTextureCreate(RwRasterCreate(width, height, 8, flags));
    RwTextureSetAddressing(texture, rwTEXTUREADDRESSCLAMP);
    RwTextureSetFilterMode(texture, filter);
    return texture;
}

void CDirectionalLight::InitShadowMap() {
    FreeShadowMap();
    constexpr RwInt32 kMapFlags = rwRASTERFORMATLUM8 | rwRASTERTYPECAMERATEXTURE;
    s_shadowMap1Texture = CreateClampedTexture(s_shadowMapWidth, s_shadowMapHeight, kMapFlags, rwFILTERNEAREST);
    s_shadowMap2Texture = CreateClampedTexture(s_shadowMapWidth, s_shadowMapHeight, kMapFlags, rwFILTERLINEAR);
    s_shadowRampTexture = CreateClampedTexture(kRampSteps, 2, rwRASTERTYPETEXTURE, rwFILTERLINEAR);

    // The second row is for what stands behind the viewer: it comes before everything.
    RwRaster* ramp = RwTextureGetRaster(s_shadowRampTexture);
    RwUInt8* texels = RwRasterLock(ramp, 0, rwRASTERLOCKWRITE);
    std::iota(texels, texels + kRampSteps, RwUInt8{0});
    texels[0] = 1;  // or the near map, which holds 1 where it is empty, would shade this step
    std::fill_n(texels + RwRasterGetStride(ramp), kRampSteps, RwUInt8{255});
    RwRasterUnlock(ramp);
}

void CDirectionalLight::FreeShadowMap() {
    for (RwTexture** texture : {&s_shadowMap1Texture, &s_shadowMap2Texture, &s_shadowRampTexture}) {
        if (*texture) RwTextureDestroy(std::exchange(*texture, nullptr));
    }
}

void CDirectionalLight::UpdateShadowMap(RwCamera* viewer) {
    CalculateRampBasis(viewer);
    RenderToShadowMap(true, GetSlice(viewer, s_Config_NearField_HighRes, s_Config_FarField_HighRes), m_ScaleProj1,
                      s_shadowMap1Texture, m_ProjectionBasis1);
    // Between the far map's texels the values are mixed and rounded, so its casters count as one step lower.
    const RwMatrix ramp = m_RampBasis;
    for (RwV3d* row : {&m_RampBasis.right, &m_RampBasis.up, &m_RampBasis.at, &m_RampBasis.pos}) {
        row->x -= row->z / kRampSteps;
    }
    RenderToShadowMap(false, GetSlice(viewer, s_Config_NearField_LowRes, s_Config_FarField_LowRes), m_ScaleProj2,
                      s_shadowMap2Texture, m_ProjectionBasis2);
    m_RampBasis = ramp;
    s_CurrentShadowMapLight = this;

    // So that no surface shadows itself, receivers count as a little nearer to the light.
    // A texel has one value for a whole patch of surface, which the light crosses the more the flatter it falls.
    constexpr float kTexelsOfBias = 2.5f;
    const float texel = 2 * m_ScaleProj1 / s_shadowMapWidth;
    const RwV3d bias = m_lightDirection * -(0.01f * s_Config_RampBiasOffset + kTexelsOfBias * texel);
    RwMatrixTranslate(&m_RampBasis, &bias, rwCOMBINEPRECONCAT);
}

// The ramp runs across the picture, down it or into it: wherever the light passes most of its steps.
void CDirectionalLight::CalculateRampBasis(RwCamera* viewer) {
    constexpr float kAcrossWeight = 0.5625f, kDepthWeight = 0.2f;
    // A ramp that runs into the picture begins this far before the viewer, and nothing nearer lies in shadow. Its steps
    // are those of a viewer who stands farther back, or what is near would take them all.
    constexpr float kNearestDepth = 1.5f, kStartBehind = 3.5f;
    constexpr float kFarthestValue = 0.75f;  // of a ramp that runs out of the picture
    constexpr float kRowSelector = 1000;
    // It ends a little outside the picture, or the receivers' bias would lift shadows off the edge towards the light.
    constexpr float kHalfPicture = 0.43f;
    const RwMatrix& eye = *RwFrameGetLTM(RwCameraGetFrame(viewer));
    const RwV2d& window = *RwCameraGetViewWindow(viewer);
    const float across = RwV3dDotProduct(eye.right, m_lightDirection), up = RwV3dDotProduct(eye.up, m_lightDirection),
                depth = RwV3dDotProduct(eye.at, m_lightDirection);
    const auto sign = [](float value) { return value >= 0 ? 1.0f : -1.0f; };
    // A light that also runs into the picture passes fewer steps towards an edge, or goes back: the surfaces there, and
    // the ground before the viewer most of all, would be strewn with dots of shadow.
    const RwV3d way{kAcrossWeight * (std::fabs(across) - window.x * std::fabs(depth)),
                    std::fabs(up) - window.y * std::max(depth, 0.0f), kDepthWeight * std::fabs(depth)};

    RwMatrix ramp{.right = {}, .up = {}, .at = {-0.5f, 0, -1}, .pos = {0, kRowSelector, 0}};
    if (way.z >= std::max(way.x, way.y)) {
        ramp.at.x = depth < 0 ? -kFarthestValue : 0;
        ramp.pos.x = ramp.at.x * kStartBehind - (kNearestDepth + kStartBehind) * sign(depth);
        ramp.pos.z = -kStartBehind;
    } else if (way.x > way.y) {
        ramp.right.x = kHalfPicture * sign(across) * viewer->recipViewWindow.x;
    } else {
        ramp.up.x = kHalfPicture * sign(up) * viewer->recipViewWindow.y;
    }
    RwMatrixInvert(&m_RampBasis, &eye);
    RwMatrixMultiply(&m_RampBasis, &m_RampBasis, &ramp);
}

// The place in the light's picture, which needs no division.
void CDirectionalLight::CalculateProjectionBasis(RwMatrix& basis) const {
    basis = *RwCameraGetViewMatrix(m_camera);
    basis.right.z = basis.up.z = basis.at.z = 0;
    basis.pos.z = 1;
    RwMatrixUpdate(&basis);
}

CDirectionalLight::Slice CDirectionalLight::GetSlice(RwCamera* viewer, float near, float far) {
    constexpr RwV2d kCorners[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    const RwMatrix& eye = *RwFrameGetLTM(RwCameraGetFrame(viewer));
    const RwV2d &window = *RwCameraGetViewWindow(viewer), &offset = *RwCameraGetViewOffset(viewer);
    const RwV3d shift = eye.up * offset.y - eye.right * offset.x;
    Slice slice;
    for (int i = 0; i < 4; ++i) {
        const RwV3d ray = eye.at + eye.right * (kCorners[i].x * window.x) + eye.up * (kCorners[i].y * window.y) - shift;
        slice.corners[i] = eye.pos + shift + ray * near;
        slice.corners[i + 4] = eye.pos + shift + ray * far;
    }
    return slice;
}

void CDirectionalLight::FitCamera(const Slice& slice, float& scale) {
    constexpr float kShrinksBelow = 0.9f, kRoom = 1.05f, kNearClip = 0.01f, kLeastWindow = 0.01f;
    RwMatrix place = *RwFrameGetMatrix(RpLightGetFrame(m_light)), toLight;
    RwMatrixInvert(&toLight, &place);
    RwV3d corners[8];
    RwV3dTransformPoints(corners, slice.corners, 8, &toLight);
    RwBBox box;
    RwBBoxCalculate(&box, corners, 8);

    const RwV3d size = box.sup - box.inf;
    RwV3d start{box.inf.x + size.x / 2, box.inf.y + size.y / 2, box.inf.z - s_Config_DepthField_NearPad};
    RwV2d window{std::max(size.x / 2, kLeastWindow), std::max(size.y / 2, kLeastWindow)};
    if (s_Config_StableProjection) {
        // Texels that keep their size and place in the world keep the shadows' edges from crawling.
        const float needed = std::max(window.x, window.y);
        if (scale < needed || needed < kShrinksBelow * scale) scale = kRoom * needed;
        window = {scale, scale};
        const float texelsPerMetre = 0.5f / scale * s_shadowMapWidth;
        start.x = std::floor(start.x * texelsPerMetre) / texelsPerMetre;
        start.y = std::floor(start.y * texelsPerMetre) / texelsPerMetre;
    }
    RwMatrixTranslate(&place, &start, rwCOMBINEPRECONCAT);
    RwFrameTransform(RwCameraGetFrame(m_camera), &place, rwCOMBINEREPLACE);
    RwCameraSetViewWindow(m_camera, &window);
    RwCameraSetNearClipPlane(m_camera, kNearClip);
    RwCameraSetFarClipPlane(m_camera, size.z + s_Config_DepthField_NearPad + s_Config_DepthField_FarPad);
}

void CDirectionalLight::RenderToShadowMap(bool clearFirst, const Slice& slice, float& scale, RwTexture* map,
                                          RwMatrix& basis) {
    // The near map's empty texels must differ from its border. Its copy clears the buffer for the far one.
    constexpr RwRGBA kEmptyNear{1, 0, 0, 0}, kEmptyFar{0, 0, 0, 0};
    constexpr RwUInt32 kPlanes = rwCAMERACLEARIMAGE | rwCAMERACLEARZ;
    FitCamera(slice, scale);
    RwCameraSetRaster(m_camera, RwTextureGetRaster(map));
    if (clearFirst) RwCameraClear(m_camera, &kEmptyNear, kPlanes);
    RwGameCubeSetCopyClear(true);
    RwCameraClear(m_camera, &kEmptyFar, kPlanes);
    RwGameCubeSetCopyClear(false);  // or the scene's own clear would wait, too

    RpPVSSetViewPosition(m_camera->world, &RwFrameGetMatrix(RwCameraGetFrame(m_camera))->pos);
    if (RwCameraBeginUpdate(m_camera)) {
        CalculateProjectionBasis(basis);
        RenderCasters(slice);
        RwCameraEndUpdate(m_camera);
    }
    RwGameCubeCameraTextureFlushWithCopyFormat(RwTextureGetRaster(map), GX_CTF_R8);
}

static void DrawSliceEdges(const RwV3d (&corners)[8]) {
    static constexpr RwImVertexIndex kEdges[] = {0, 1, 1, 2, 2, 3, 3, 0, 4, 5, 5, 6,
                                                 6, 7, 7, 4, 0, 4, 1, 5, 2, 6, 3, 7};
    RwIm3DVertex vertices[8];
    std::ranges::transform(corners, vertices, [](const RwV3d& corner) { return Immediate3D::Vertex(corner); });
    RenderState::SetZMode(RenderState::NoZBuffer);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    Immediate3D::Draw(rwPRIMTYPELINELIST, vertices, nullptr, kEdges);
}

void CDirectionalLight::RenderCasters(const Slice& slice) {
    RWS::MainLoop::Render::DefaultState();
    RenderState::SetBlend(RenderState::OneBit);
    RwBravelSetTexture(s_shadowRampTexture, ShadowStages::kRampMap);
    ShadowStages::BeginCasters(m_RampBasis);
    const RwUInt32 scenery = s_Config_WorldShadowing ? 0 : RwUInt32{rwBRAVELSKIPSECTORS};
    RwBravelWorldRender(m_camera->world, rwBRAVELSHADOWCASTER | rwBRAVELCOLLECT | scenery);
    RwBravelAtomicRenderPass(ClumpBehaviour::ePass_ShadowCaster, 0);
    ShadowStages::End();
    if (s_debugRenderFrustum) DrawSliceEdges(slice.corners);

    // What lies outside a map reads its border.
    constexpr int kWidth = s_shadowMapWidth, kHeight = s_shadowMapHeight;
    constexpr gx::Rect kBorder[] = {
        {0, 0, kWidth, 1}, {0, kHeight - 1, kWidth, 1}, {0, 0, 1, kHeight}, {kWidth - 1, 0, 1, kHeight}};
    for (const gx::Rect& side : kBorder) gx::clear(side, {.depth = false});
    RWS::MainLoop::Render::DefaultState();
}

void CDirectionalLight::DebugRenderAllShadowMapsToFrameBuffer() {
    if (!s_debugRenderShadowMap || !s_firstLight) return;
    RenderState::SetZMode(RenderState::NoZBuffer);
    RenderState::SetBlend(RenderState::NoBlend);
    RenderState::SetCullMode(RenderState::CullNone);
    float top = 0;
    for (const RwTexture* map : {s_shadowMap1Texture, s_shadowMap2Texture}) {
        const RwIm2DVertex quad[] = {{.x = 0, .y = top, .u = 1, .v = 1},
                                     {.x = s_debugQuadWidth, .y = top, .u = 0, .v = 1},
                                     {.x = s_debugQuadWidth, .y = top + s_debugQuadHeight, .u = 0, .v = 0},
                                     {.x = 0, .y = top + s_debugQuadHeight, .u = 1, .v = 0}};
        RwRenderStateSet(rwRENDERSTATETEXTURERASTER, RwTextureGetRaster(map));
        RwIm2DRenderPrimitive(rwPRIMTYPETRIFAN, quad, 4);
        top += s_debugQuadHeight;
    }
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    RWS::MainLoop::Render::DefaultState();
}
