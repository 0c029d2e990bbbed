#include "game/UI/Screens/Creatures/CUI3DObj.h"

#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"

CUI3DObj::CUI3DObj()
    : mScreenPos{static_cast<float>(gREVCurrentEFBWidth) / 2, static_cast<float>(gREVCurrentEFBHeight) / 2} {}

void CUI3DObj::Initialise(const char* streamName, const RwV2d& textureSize, e3DObjType type) {
    constexpr float kRadius = 200, kAllAround = 3.14159265f;
    constexpr RwV3d kAbove{0, 10, 0};
    Cleanup();
    CreateWorld();
    CreateCamera(textureSize);
    mpLight = CreateLight(rpLIGHTSPOT, sLightColour, kAbove);
    RpLightSetRadius(mpLight, kRadius);
    RpLightSetConeAngle(mpLight, kAllAround);
    mpAmbientLight = CreateLight(rpLIGHTAMBIENT, sAmbientColour, kAbove);
    LoadClumps(streamName, type);
    SetVisible(false);
}

void CUI3DObj::CreateCamera(const RwV2d& textureSize) {
    constexpr float kFarPlane = 250;
    constexpr RwV2d kWindow{1.75f, 1.75f};
    const int width = static_cast<int>(textureSize.x), height = static_cast<int>(textureSize.y);
    mpTexture = CreateTarget(width, height);
    mpCamera = CUI3DScene::CreateCamera(rwPARALLEL, kFarPlane, mpTexture);
    RwCameraSetZRaster(mpCamera, RwRasterCreate(width, height, 0, rwRASTERTYPEZBUFFER));
    RwCameraSetViewWindow(mpCamera, &kWindow);
}

void CUI3DObj::LoadClumps(const char* streamName, e3DObjType type) {
    if (!LoadModel(streamName)) return;
    const float height = mBounds.sup.y - mBounds.inf.y, window = height * (type == eCharViewer ? 2 : 0.67f);
    const RwV3d place{0, -height / 2, 10};
    const RwV2d mMaxVW{window, window};
    RwFrameTranslate(RpClumpGetFrame(mpCharacterClump), &place, rwCOMBINEPOSTCONCAT);
    RwCameraSetViewWindow(mpCamera, &mMaxVW);
}

void CUI3DObj::Cleanup() {
    SetVisible(false);
    CUI3DScene::Cleanup();
}

void CUI3DObj::SetVisible(bool visible) {
    mbVisible = visible;
    SetListening(visible);
}

void CUI3DObj::Update(float seconds) {
    if (!mpHierarchy) return;
    if (mpAnimations[0]->duration > 0) RpHAnimHierarchyAddAnimTime(mpHierarchy, seconds);
    RpHAnimHierarchyUpdateMatrices(mpHierarchy);
}

void CUI3DObj::Render3d() {
    // A lamp shines on what shares a sector with it, and those follow the creature only when they are walked through.
    const auto noFurther = [](RpWorldSector*, void*) -> RpWorldSector* { return nullptr; };
    RpWorldForAllWorldSectors(mpWorld, noFurther, nullptr);
    Clear(mpCamera);
    if (mbVisible && mpCharacterClump && RwCameraBeginUpdate(mpCamera)) {
        RWS::MainLoop::Render::DefaultState();
        RwRenderStateSet(rwRENDERSTATETEXTUREFILTER, rwFILTERLINEAR);
        RpClumpRender(mpCharacterClump);
        RwCameraEndUpdate(mpCamera);
    }
    RwGameCubeCameraTextureFlushWithCopyFormat(RwTextureGetRaster(mpTexture), GX_CTF_RGBA8);
}
