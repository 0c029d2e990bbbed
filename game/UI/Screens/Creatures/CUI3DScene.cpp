#include "game/UI/Screens/Creatures/CUI3DScene.h"

#include <algorithm>
#include <utility>

#include "game/Objects/Clumps/ClumpUtils.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Resources/CAssetList.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/MenuUtils.h"
#include "game/misc/StringHash.h"
#include "platform/gx/gx.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwGameCube.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"

void CUI3DScene::SetListening(bool listening) {
    for (const auto* id : {&RWS::iMsgRunningTick, &RWS::iMsgPausedTick, &RWS::iMsgRenderScene}) {
        SetLinked(*id, listening);
    }
}

void CUI3DScene::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgRenderScene) {
        if (!mpCamera) return;
        GXSetAlphaUpdate(true);
        RwGameCubeSetCopyClear(true);
        Render3d();
        RwGameCubeSetCopyClear(false);
        GXSetAlphaUpdate(false);
    } else if (msg.pData) {
        Update(static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData)->FrameTick);
    }
}

void CUI3DScene::CreateWorld() {
    constexpr RwBBox kBox{{100, 100, 100}, {-100, -100, -100}};
    mpWorld = RpWorldCreate(&kBox);
}

RwTexture* CUI3DScene::CreateTarget(int width, int height) {
    RwRaster* raster = RwRasterCreate(width, height, 32, rwRASTERTYPECAMERATEXTURE | rwRASTERFORMAT8888);
    std::fill_n(RwRasterLock(raster, 0, rwRASTERLOCKWRITE), RwRasterGetLevelSize(raster, 0), RwUInt8{0});
    RwRasterUnlock(raster);
    RwTexture* texture = RwTextureCreate(raster);
    RwTextureSetAddressing(texture, rwTEXTUREADDRESSCLAMP);
    RwTextureSetFilterMode(texture, rwFILTERLINEAR);
    return texture;
}

RwCamera* CUI3DScene::CreateCamera(RwCameraProjection projection, float farPlane, RwTexture* target) {
    RwCamera* camera = RwCameraCreate();
    RwCameraSetFrame(camera, RwFrameCreate());
    RwCameraSetProjection(camera, projection);
    RwCameraSetNearClipPlane(camera, 0.001f);
    RwCameraSetFarClipPlane(camera, farPlane);
    RwCameraSetRaster(camera, RwTextureGetRaster(target));
    RpWorldAddCamera(mpWorld, camera);
    return camera;
}

RpLight* CUI3DScene::CreateLight(RpLightType type, const RwRGBAReal& colour, const RwV3d& place) {
    RpLight* light = RpLightCreate(type);
    RpLightSetColor(light, &colour);
    RpLightSetFlags(light, rpLIGHTLIGHTATOMICS | rpLIGHTLIGHTWORLD);
    RpLightSetFrame(light, RwFrameCreate());
    RwFrameTranslate(RpLightGetFrame(light), &place, rwCOMBINEREPLACE);
    RpWorldAddLight(mpWorld, light);
    return light;
}

bool CUI3DScene::LoadModel(const char* streamName) {
    mpAssets = RWS::FileSystem::StreamFile(streamName);
    RWS::CResource* model = mpAssets ? mpAssets->FindFirstResourceOfType("rwID_CLUMP") : nullptr;
    if (!model) return false;
    mpCharacterClump = RpClumpClone(static_cast<RpClump*>(model->GetData()));
    ClumpBehaviour::GetClumpBounds(mpCharacterClump, mBounds);
    RwFrameRotate(RpClumpGetFrame(mpCharacterClump), &kUp, 180, rwCOMBINEPOSTCONCAT);

    const auto keep = [](RWS::CResource* resource, void* animations) {
        if (!UTILS::StringsEqual(resource->GetType(), "rwID_HANIMANIMATION")) return;
        static_cast<decltype(mpAnimations)*>(animations)->push_back(static_cast<RtAnimAnimation*>(resource->GetData()));
    };
    mpAssets->ForAllResources(keep, &mpAnimations);
    mpHierarchy = mpAnimations.empty() ? nullptr : RWS::Utils::GetClumpHierarchy(mpCharacterClump);
    if (mpHierarchy) {
        RWS::Utils::SetClumpHierarchy(mpCharacterClump, mpHierarchy);
        RpHAnimHierarchySetCurrentAnim(mpHierarchy, mpAnimations[0]);
        RpHAnimHierarchyUpdateMatrices(mpHierarchy);
    }
    RpWorldAddClump(mpWorld, mpCharacterClump);
    return true;
}

void CUI3DScene::DestroyCamera(RwCamera*& camera) {
    if (!camera) return;
    RwFrame* frame = RwCameraGetFrame(camera);
    if (RwRaster* depth = RwCameraGetZRaster(camera)) RwRasterDestroy(depth);
    RwCameraDestroy(std::exchange(camera, nullptr));
    RwFrameDestroy(frame);
}

void CUI3DScene::DestroyLight(RpLight*& light) {
    if (!light) return;
    RwFrame* frame = RpLightGetFrame(light);
    RpLightDestroy(std::exchange(light, nullptr));
    RwFrameDestroy(frame);
}

void CUI3DScene::DestroyScene() {
    if (mpCharacterClump) RpClumpDestroy(std::exchange(mpCharacterClump, nullptr));
    mpHierarchy = nullptr;
    mpAnimations.clear();
    DestroyLight(mpLight);
    DestroyLight(mpAmbientLight);
    DestroyCamera(mpCamera);
    if (mpWorld) RpWorldDestroy(std::exchange(mpWorld, nullptr));
    if (mpTexture) RwTextureDestroy(std::exchange(mpTexture, nullptr));
}

void CUI3DScene::Cleanup() {
    DestroyScene();
    UI::DumpAssets(mpAssets);
}

void CUI3DScene::Clear(RwCamera* camera) {
    RwCameraClear(camera, &scClearColour, rwCAMERACLEARIMAGE | rwCAMERACLEARZ | rwCAMERACLEARSTENCIL);
}
