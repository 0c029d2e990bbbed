#include "game/UI/Screens/Creatures/CUI3DLayer.h"

#include <algorithm>
#include <cmath>

#include "game/System/Core/Debug.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/StringHash.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/math/RwBBox.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"

namespace {

constexpr RwV3d kAcross{1, 0, 0};
constexpr float kRadiansPerDegree = 0.017453293f;

struct StViewModifier {
    const char* streamname;
    float vertical, distance;
};
constexpr StViewModifier scViewTweakTable[] = {
    {"UICharacter.Ulmivar", -1.6f, 1.5f},
    {"UICharacter.Penthorax", -0.7f, 1.9f},
    {"UICharacter.Skelvar", -1.0f, 3.0f},
};

RwCamera* GetMainCamera() { return RWS::MainLoop::GetUpdateData()->Camera; }

// Over the whole target, from that share of its height down.
void DrawPicture(RwTexture* picture, bool mirrored, RwRGBA colour, float from = 0) {
    const RwRaster& raster = *RwTextureGetRaster(picture);
    const float width = static_cast<float>(raster.width), height = static_cast<float>(raster.height);
    const float top = from * height;
    const float left = mirrored ? 1 : 0, right = 1 - left, z = RwIm2DGetNearScreenZ();
    const auto corner = [&](float x, float y, float u, float v) {
        return RwIm2DVertex{x, y, z, colour.red, colour.green, colour.blue, colour.alpha, u, v};
    };
    const RwIm2DVertex fan[] = {corner(0, top, left, from), corner(width, top, right, from),
                                corner(width, height, right, 1), corner(0, height, left, 1)};
    RenderState::SetBlend(RenderState::HalfBlend);
    RenderState::SetCullMode(RenderState::CullNone);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, RwTextureGetRaster(picture));
    RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP);
    RwIm2DRenderPrimitive(rwPRIMTYPETRIFAN, fan, 4);
    RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSWRAP);
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
}

}  // namespace

CUI3DLayer::CUI3DLayer(const char* streamName) {
    SetListening(true);
    s_Modifier_Vertical = 0;
    s_Modifier_Distance = 1;
    CreateWorld();
    const RwRaster& screen = *RwCameraGetRaster(GetMainCamera());
    mpTexture = CreateTarget(screen.width, screen.height);
    mpCamera = CreateCamera(rwPERSPECTIVE, 250, mpTexture);
    mpLight = CreateLight(rpLIGHTDIRECTIONAL, sLightColour, {});
    mpAmbientLight = CreateLight(rpLIGHTAMBIENT, sAmbientColour, {});
    if (LoadModel(streamName)) CreateShadow();
    for (const StViewModifier& tweak : scViewTweakTable) {
        if (!UTILS::StringsEqualCI(streamName, tweak.streamname)) continue;
        s_Modifier_Vertical = tweak.vertical;
        s_Modifier_Distance = tweak.distance;
    }

    using RWS::DebugMenu::Add;
    RWS::DebugMenu::CEntry* group = Add("Creature Display", Add("UI"));
    Add("Vertical Position Modifier", s_Modifier_Vertical, group);
    Add("Distance (Scale) Modifier", s_Modifier_Distance, group);
    Add("Camera Elevation", s_Camera_Elevation, group);
}

CUI3DLayer::~CUI3DLayer() {
    for (RtAnimInterpolator* interpolator : mpBlendInterps) {
        if (interpolator) RtAnimInterpolatorDestroy(interpolator);
    }
    DestroyCamera(mpShadowCamera);
    if (mpShadowTexture) RwTextureDestroy(mpShadowTexture);
}

// The light falls from above, a little from the front and the left. Its camera's picture is stretched over the part of
// the floor that it sees.
void CUI3DLayer::CreateShadow() {
    constexpr int kSize = 512;
    constexpr float kReach = 10, kRoom = 0.75f;
    constexpr RwV3d kPlace{0, 5, 0}, kTilt{-0.4f, 0, 0.4f};
    mpShadowTexture = CreateTarget(kSize, kSize);
    mpShadowCamera = CreateCamera(rwPARALLEL, kReach, mpShadowTexture);
    RwFrame* frame = RwCameraGetFrame(mpShadowCamera);
    RwFrameRotate(frame, &kAcross, 90, rwCOMBINEREPLACE);
    RwFrameTranslate(frame, &kPlace, rwCOMBINEPOSTCONCAT);
    RwMatrix& place = *RwFrameGetMatrix(frame);
    place.at = RwV3dNormalize(place.at + kTilt);
    RwMatrixUpdate(&place);

    RwV3d corners[8];
    for (int i = 0; i < 8; ++i) {
        corners[i] = {i & 1 ? mBounds.sup.x : mBounds.inf.x, i & 2 ? mBounds.sup.y : mBounds.inf.y,
                      i & 4 ? mBounds.sup.z : mBounds.inf.z};
    }
    RwMatrix toLight;
    RwMatrixInvert(&toLight, &place);
    RwV3dTransformPoints(corners, corners, 8, RwFrameGetLTM(RpClumpGetFrame(mpCharacterClump)));
    RwV3dTransformPoints(corners, corners, 8, &toLight);
    RwBBox seen;
    RwBBoxCalculate(&seen, corners, 8);
    const RwV3d size = seen.sup - seen.inf, middle = (seen.sup + seen.inf) * 0.5f;
    const RwV2d window{kRoom * size.x, kRoom * size.y};
    place.pos = place.pos + place.right * middle.x + place.up * middle.y;
    RwFrameUpdateObjects(frame);
    RwCameraSetViewWindow(mpShadowCamera, &window);

    constexpr RwRGBA kColour{0, 0, 0, 96};
    constexpr RwV2d kTexels[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    for (int i = 0; i < 4; ++i) {
        const RwV2d& texel = kTexels[i];
        const RwV3d from =
            place.pos + place.right * (window.x * (1 - 2 * texel.x)) + place.up * (window.y * (1 - 2 * texel.y));
        mShadowVerts[i] = Immediate3D::Vertex(from - place.at * (from.y / place.at.y), kColour, texel);
    }
}

float CUI3DLayer::GetAnimDuration(unsigned index) const {
    RWS_ASSERT(index < GetNumAnims(), "Out of range animId");
    return index < std::min(GetNumAnims(), kNumSlots) ? mpAnimations[index]->duration : 0;
}

void CUI3DLayer::SetAnimNumber(unsigned index, float blendTime, bool loops) {
    constexpr float kBeforeTheEnd = 0.0001f;
    if (index == mCurrentAnim || index >= std::min(GetNumAnims(), kNumSlots) || !(blendTime > 0) || !mpHierarchy)
        return;
    mDesiredAnim = index;
    mBlendTime = blendTime;
    mBlendTimer = 0;
    mbCurrentAnimLoops = loops;
    const RtAnimInterpolator& playing = *mpHierarchy->currentAnim;
    for (RtAnimInterpolator*& interpolator : mpBlendInterps) {
        if (!interpolator) interpolator = RtAnimInterpolatorCreate(playing.numNodes, playing.maxInterpKeyFrameSize);
    }
    RtAnimAnimation* current = mpAnimations[mCurrentAnim];
    RtAnimInterpolatorSetCurrentAnimAtTime(mpBlendInterps[0], current,
                                           loops ? playing.currentTime : current->duration - kBeforeTheEnd);
    RtAnimInterpolatorSetCurrentAnim(mpBlendInterps[1], mpAnimations[index]);
}

void CUI3DLayer::Update(float seconds) {
    if (!mpHierarchy) return;
    mCurrentAnim != mDesiredAnim ? Blend(seconds) : void(RpHAnimHierarchyAddAnimTime(mpHierarchy, seconds));
    RpHAnimHierarchyUpdateMatrices(mpHierarchy);
}

void CUI3DLayer::Blend(float seconds) {
    mBlendTimer += seconds;
    if (mBlendTimer >= mBlendTime) {
        mCurrentAnim = mDesiredAnim;
        mBlendTimer = mBlendTime = 0;
        RpHAnimHierarchySetCurrentAnim(mpHierarchy, mpAnimations[mCurrentAnim]);
        RpHAnimHierarchySetCurrentAnimTime(mpHierarchy, mpBlendInterps[1]->currentTime);
        return;
    }
    if (mbCurrentAnimLoops) RtAnimInterpolatorAddAnimTime(mpBlendInterps[0], seconds);
    RtAnimInterpolatorAddAnimTime(mpBlendInterps[1], seconds);
    RtAnimInterpolatorBlend(mpHierarchy->currentAnim, mpBlendInterps[0], mpBlendInterps[1], mBlendTimer / mBlendTime);
}

void CUI3DLayer::SetOrientationFromPad(float x, float, float) {
    constexpr float kDegrees = -30;
    if (mpCharacterClump) RwFrameRotate(RpClumpGetFrame(mpCharacterClump), &kUp, x * kDegrees, rwCOMBINEPRECONCAT);
}

void CUI3DLayer::UpdateZoom(float amount, bool away) {
    constexpr float kNearest = 0.5f, kFarthest = 2;
    const float rest = 1 - std::min(amount, 1.0f);
    mCameraZ = away ? (rest > 0 ? mCameraZ / rest : kFarthest) : mCameraZ * rest;
    mCameraZ = std::clamp(mCameraZ, kNearest, kFarthest);
}

void CUI3DLayer::Render3d() {
    PlaceCamera();
    RWS::MainLoop::Render::DefaultState();
    RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
    if (mpShadowCamera) RenderShadow();
    RenderReflection();
    RenderPicture();
    RWS::MainLoop::Render::DefaultState();
}

void CUI3DLayer::PlaceCamera() {
    const float height = mBounds.sup.y;
    const RwV3d back{0, 0, -mCameraZ * height * s_Modifier_Distance}, up{0, height / 2 + s_Modifier_Vertical, 0};
    const RwV2d& wide = *RwCameraGetViewWindow(GetMainCamera());
    const RwV2d window{wide.x / wide.y, 1};
    RwCameraSetViewWindow(mpCamera, &window);
    RwFrame* frame = RwCameraGetFrame(mpCamera);
    RwFrameTranslate(frame, &back, rwCOMBINEREPLACE);
    RwFrameRotate(frame, &kAcross, s_Camera_Elevation, rwCOMBINEPOSTCONCAT);
    RwFrameTranslate(frame, &up, rwCOMBINEPOSTCONCAT);
}

// Its left and right change places too, which keeps the sides of all surfaces; the picture is turned back later.
void CUI3DLayer::MirrorCamera() {
    RwFrame* frame = RwCameraGetFrame(mpCamera);
    RwMatrix& place = *RwFrameGetMatrix(frame);
    for (float* number : {&place.right.x, &place.right.z, &place.up.y, &place.at.y, &place.pos.y}) *number = -*number;
    RwMatrixUpdate(&place);
    RwFrameUpdateObjects(frame);
}

// Twice: whatever is opaque hides what lies behind it, before anything is blended with it.
void CUI3DLayer::RenderClump() const {
    constexpr int kOpaque = 250;
    if (!mpCharacterClump) return;
    for (const int reference : {kOpaque, 0}) {
        RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTIONREF, reference);
        RpClumpRender(mpCharacterClump);
    }
}

void CUI3DLayer::RenderShadow() {
    Clear(mpShadowCamera);
    if (RwCameraBeginUpdate(mpShadowCamera)) {
        RenderState::SetZMode(RenderState::NoZBuffer);
        RpClumpRender(mpCharacterClump);
        RenderState::SetZMode(RenderState::NormalZBuffer);
        RwCameraEndUpdate(mpShadowCamera);
    }
    RwGameCubeCameraTextureFlushWithCopyFormat(RwTextureGetRaster(mpShadowTexture), GX_CTF_A8);
}

void CUI3DLayer::RenderReflection() {
    Clear(mpCamera);
    MirrorCamera();
    if (RwCameraBeginUpdate(mpCamera)) {
        RenderClump();
        RwCameraEndUpdate(mpCamera);
    }
    MirrorCamera();
    RwGameCubeCameraTextureFlushWithCopyFormat(RwTextureGetRaster(mpTexture), GX_CTF_RGBA8);
}

void CUI3DLayer::RenderPicture() {
    // 160, 160, 220 at an alpha of 180.
    constexpr RwRGBA kOnTheFloor{113, 113, 155, 180};
    Clear(mpCamera);
    if (RwCameraBeginUpdate(mpCamera)) {
        RenderState::SetZMode(RenderState::NoZBuffer);
        if (mpShadowTexture) {
            RenderState::SetBlend(RenderState::HalfBlend);
            RenderState::SetCullMode(RenderState::CullNone);
            RwRenderStateSet(rwRENDERSTATETEXTUREADDRESS, rwTEXTUREADDRESSCLAMP);
            RwRenderStateSet(rwRENDERSTATETEXTURERASTER, RwTextureGetRaster(mpShadowTexture));
            Immediate3D::Draw(rwPRIMTYPETRIFAN, mShadowVerts);
        }
        const float horizon = 0.5f - 0.5f * std::tan(s_Camera_Elevation * kRadiansPerDegree);  // no floor above it
        DrawPicture(mpTexture, true, kOnTheFloor, std::clamp(horizon, 0.0f, 1.0f));
        RWS::MainLoop::Render::DefaultState();
        RenderClump();
        RwCameraEndUpdate(mpCamera);
    }
    RwGameCubeCameraTextureFlushWithCopyFormat(RwTextureGetRaster(mpTexture), GX_CTF_RGBA8);
}

// It covers the whole screen, wherever the element lies.
bool CUI3DLayer::RenderCallBack(Plova::UIElement*, float opacity, Plova::PackedMatrix, Plova::Window*) {
    const auto shade = static_cast<RwUInt8>(std::clamp(opacity, 0.0f, 1.0f) * 255);
    RenderState::SetFogOff();
    RenderState::SetZMode(RenderState::CompareZOnly);
    DrawPicture(mpTexture, false, {shade, shade, shade, shade});
    return false;
}
