// The order in which a zone's picture is made. Each step relies on those before.
#include "game/Objects/Zone/ZoneRender.h"

#include <utility>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Effects/Grass/CGrassClumpManager.h"
#include "game/Objects/Effects/Scenery/CDecalObject.h"
#include "game/Objects/Effects/Scenery/CFogConfig.h"
#include "game/Objects/Effects/Water/cDistortObject.h"
#include "game/Objects/Effects/Water/cPlaneWater.h"
#include "game/Objects/Lights/CDirectionalLight.h"
#include "game/Objects/Lights/CSpotLight.h"
#include "game/Objects/SkyDome/CSkyDome.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Core/Build.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Core/Profiler.h"
#include "game/System/Graphics/BravelT1Render.h"
#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "game/System/Graphics/FullScreenEffects/FullScreenEffects.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/debugtools/DisplayDebugTools.h"
#include "libs/Quorve/Graphics/bravelplatform.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwRenderState.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpPVS.h"
#include "platform/rw/world/RpWorld.h"

using RWS::MainLoop::sUpdateData;
using RWS::MainLoop::Render::DefaultState;
using namespace ZoneRender;

namespace ZoneProfileStats {
constexpr Profiler::ProfileEntry sTransparents("Transparents");
}

void CZoneManager::RenderScene(const sUpdateData& frame) {
    if (mRenderZone) {
        Render(frame);
    } else if (frame.Camera && RwCameraBeginUpdate(frame.Camera)) {
        DefaultState();
        RwCameraEndUpdate(frame.Camera);
    }
    if (mPendingRenderZoneDelay == 0) {
        mRenderZone = mPendingRenderZone;
    } else {
        --mPendingRenderZoneDelay;
    }
}

void CZoneManager::Render(const sUpdateData& frame) {
    CZone* zone = mActiveZone;
    if (!zone || !zone->RenderStart(frame)) return;
    DefaultState();
    if (cPlaneWater::IsAnyActive(zone)) RenderSkyDomeReflection(zone, frame);
    CBloom::SetRefractionDirty();
    zone->RenderSkyDome(frame, false);
    zone->RenderOpaques(frame);
    DefaultState();
    zone->RenderTransparents(frame);
    if constexpr (kDeveloper) {
        DebugLib::RenderPrimitivesOnly();
        if constexpr (kDebug) {
            auto* tools = RWS::DebugTools::DisplayDebugTools::GetInstance();
            if (CZone::sRenderDebugTools && tools) tools->Poll(frame.Camera, false);
        }
        CDirectionalLight::DebugRenderAllShadowMapsToFrameBuffer();
    }
    CSpotLight::WorldRenderHalos(frame);
    FullScreenEffects::Render_AfterScene(frame);
    if constexpr (kDeveloper) DebugLib::RenderTextOnly();
    zone->RenderEnd(frame);
}

void CZoneManager::RenderSkyDomeReflection(CZone* zone, const sUpdateData& frame) {
    zone->RenderSkyDome(frame, true);
    CBloom::PrepareReflection();
    const RwRGBA black{0, 0, 0, 0};
    RwCameraClear(frame.Camera, &black, rwCAMERACLEARIMAGE | rwCAMERACLEARZ);
    DefaultState();
}

bool CZone::RenderStart(const sUpdateData& frame) {
    if (!mWorld || !frame.Camera) return false;
    static RwV3d s_viewPosition;
    if (!Camera::CCameraDirector::Instance()->IsSectorPvsLocked())
        s_viewPosition = RwFrameGetLTM(RwCameraGetFrame(frame.Camera))->pos;
    for (RpWorld* world : {mLightWorld, mWorld}) {
        if (world) RpPVSSetViewPosition(world, &s_viewPosition);
    }
    RpWorldAddCamera(mWorld, frame.Camera);
    if (RwCameraBeginUpdate(frame.Camera)) return true;
    RpWorldRemoveCamera(mWorld, frame.Camera);
    return false;
}

void CZone::RenderEnd(const sUpdateData& frame) {
    RwCameraEndUpdate(frame.Camera);
    RpWorldRemoveCamera(mWorld, frame.Camera);
}

// The sky goes with the viewer, and never hides anything.
void CZone::RenderSkyDome(const sUpdateData& frame, bool reflect) {
    CSkyDome* dome = nullptr;
    RWS::SendMsg(m_getSkyDome, &dome);
    RpClump* clump = dome ? dome->GetSkyDomeClump() : nullptr;
    if (!clump) return;
    RwFrame* place = RpClumpGetFrame(clump);
    const RwV3d viewer = RwFrameGetLTM(RwCameraGetFrame(frame.Camera))->pos;
    RwMatrix upright = *RwFrameGetLTM(place);
    upright.pos = viewer;
    if (reflect) {
        RwMatrix mirrored = upright;
        cPlaneWater::Reflect(&mirrored);
        RwFrameTransform(place, &mirrored, rwCOMBINEREPLACE);
    } else {
        RwFrameTranslate(place, &viewer, rwCOMBINEREPLACE);
    }
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, 0);
    DisableFog();
    if (g_sortSkyDome) {
        SortRenderClump(clump);
    } else {
        RpClumpRender(clump);
    }
    RwRenderStateSet(rwRENDERSTATEZWRITEENABLE, 1);
    if (reflect) RwFrameTransform(place, &upright, rwCOMBINEREPLACE);
}

static void SetAlphaTest(bool blend, int reference) {
    RwRenderStateSet(rwRENDERSTATEVERTEXALPHAENABLE, blend);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTIONREF, reference);
    RwRenderStateSet(rwRENDERSTATEALPHATESTFUNCTION, rwALPHATESTFUNCTIONGREATER);
}

void CZone::RenderOpaques(const sUpdateData& frame) {
    constexpr RwUInt32 kShadowed = 1 << 2, kPlain = 1 << 0 | 1 << 1;  // passes
    DefaultState();
    BravelT1ResetAlphaPass();
    EnableFog();
    CDirectionalLight* light = CDirectionalLight::GetCurrent();
    if (light) light->ShadowSceneInit();
    SetAlphaTest(false, g_alphaRef);
    RpWorldSetRenderOrder(mWorld, rpWORLDRENDERFRONT2BACK);
    const bool isNew = std::exchange(mIsNew, false);
    if (isNew) RwBravelWorldPrepare(mWorld, kShadowed, 0);
    RwBravelWorldRender(mWorld, rwBRAVELCOLLECT | rwBRAVELNOEFFECT);
    RwBravelAtomicRenderPass(kShadowed, 0);
    if (light) light->ShadowSceneDeInit();
    if (isNew) RwBravelWorldPrepare(mWorld, kPlain, rwBRAVELSKIPSECTORS);
    RwBravelAtomicRenderPass(kPlain, 0);

    SetAlphaTest(true, 0);
    CDecalObject::RenderDecals(frame, true);
    if (frame.Player) {
        EnableFog();
        if (auto* grass = CGrassClumpManager::Instance()) grass->Render();
    }
    DisableFog();
}

void CZone::RenderTransparents(const sUpdateData& frame) {
    const Profiler::ScopedProfileEntry timed(ZoneProfileStats::sTransparents);
    if constexpr (kDeveloper) {
        if (Camera::CCameraDirector::Instance()->IsCollRayTestEnabled()) CollisionRayCastTest(frame);
    }
    CBloom::SetRefractionDirty();
    BravelT1RenderAlphaPass(true);
    Physics::CBulletPhysics::GetInstance()->DebugDraw();
    if (g_useFogOnWater) EnableFog();
    cPlaneWater::Render(this, g_overrideWaterColor, g_waterTransparency, g_waterColorR, g_waterColorG, g_waterColorB);
    if (g_useFogOnWater) DisableFog();
    cDistortObject::RenderEffects();
    CFogConfig::RenderGlow(frame);
}

void CZone::EnableFog() const {
    RwRenderStateSet(rwRENDERSTATEFOGENABLE, 1);
    RwRenderStateSet(rwRENDERSTATEFOGTYPE, rwFOGTYPELINEAR);
    RwRenderStateSet(rwRENDERSTATEFOGCOLOR, mFogColor.red << 16 | mFogColor.green << 8 | mFogColor.blue);
}

void CZone::DisableFog() { RwRenderStateSet(rwRENDERSTATEFOGENABLE, 0); }
