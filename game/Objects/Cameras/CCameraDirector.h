// Owns the view: knows all cameras, moves the main camera once a frame, and draws the frame through it.
//
// One camera is selected; a new one comes by a cut or a blend. Stacking cameras lie over it while they are pushed.
// When the selected one goes, nobody takes its place: the last view stays. Cameras, blends, zooms and shakes stand
// still while the game is paused. The messages that it answers are in CameraMsgs.h.
//
// It also answers iMsgDoRender: clears the picture, sends iMsgRenderScene, and inside the camera update
// iMsgRenderPrepared.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Cameras/Director/CameraShakeData.h"
#include "game/Objects/Cameras/Director/FlyCam.h"
#include "game/Objects/Cameras/Director/PointerRayTest.h"
#include "game/Objects/Cameras/Director/TargetZoomData.h"
#include "game/Objects/Cameras/Director/TransitionData.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace Camera {

class CHalviCamSettings;

class CCameraDirector : public RWS::Entity<CCameraDirector, RWS::CEventHandler> {
public:
    static constexpr size_t kMaxCameras = 32;

    static void Create();
    static void Release();
    static CCameraDirector* Instance() { return s_instance; }  // null without one
    CCameraDirector* GetThis() { return this; }

    void UpdateCurrentCameras();  // before each picture

    // For the cameras themselves. While none is selected, a new one has the first of all selected.
    void InsertCamera(CBaseCamera* camera);
    void RemoveCamera(CBaseCamera* camera);
    int GetCameraCount() const { return static_cast<int>(mCamera.size()); }

    void SetSelectedCamera(CBaseCamera* camera, bool smooth, float seconds);  // a blend of 0 seconds takes one
    void SelectStackingCamera(CBaseCamera* camera);
    void DeSelectStackingCamera(CBaseCamera* camera);
    // The topmost stacking camera, else the selected one, else null.
    CBaseCamera* GetSelectedCamera() const { return mCamStack.empty() ? mSelectedCamera : mCamStack.back(); }
    bool IsTransitioning() const { return mTransitionData.m_Transitioning; }
    bool IsPlayerControlEnabled() const;

    // The game's view now, in the midst of a blend too. Without a camera the matrix is left alone, and the window is 0.
    void GetCurrentMatrix(RwMatrix* matrix) const;
    float GetCurrentViewWindow() const;
    // That window from another place. False, and no result, without an active zone.
    bool BuildViewMatrix(RwMatrix& view, const RwMatrix& place, float correction);
    float GetShakeBlur() const { return mCameraShakeData.GetBlur(); }

    // What the cameras follow: copies, one for each trackee.
    void AddToTracking(const StTrackingDetails& details);
    void RemoveFromTracking(const StTrackingDetails& details);
    void ReplaceTracking(const StTrackingDetails& details) { m_LastTrackingDetails = {details}; }
    void EmptyTrackingDetails() { m_LastTrackingDetails.clear(); }

    // The third-person camera's settings that are switched on. The highest priority is active, the oldest among equals.
    void Register(CHalviCamSettings* settings);
    void Unregister(CHalviCamSettings* settings);
    CHalviCamSettings* GetActiveHalviCamSettings() const;  // or null

    bool GetWideScreenMode() const;
    void SetWideScreenMode(bool wide);
    bool GetClearMode() const { return mClearFlag; }
    void SetClearMode(bool clear) { mClearFlag = clear; }         // the image too, not only depth
    void SetClearColour(RwRGBA colour) { mClearColor = colour; }  // shows only without any camera; else it is black
    float GetPixelAspectRatio() const;                            // a pixel's height to its width
    static bool GetWaitVBL() { return !s_instance || s_instance->mWaitVBL; }
    static bool GetPseudoHDR();

    // For developers.
    bool IsFlyCamEnabled() const { return m_flyCam.mFlyCamMode; }
    bool IsFlyCamPlayerControlEnabled() const { return !m_flyCam.mFlyCamMode || m_flyCam.mFlyCamPlayerControl; }
    const RwMatrix& GetFlyCamMatrix() const { return m_flyCam.mFlyCamMatrix; }
    void SetFlyCamAim(float x, float y) { m_flyCam.mFlyCamRStickX = x, m_flyCam.mFlyCamRStickY = y; }
    void SetFlyCamMove(float x, float y) { m_flyCam.mFlyCamLStickX = x, m_flyCam.mFlyCamLStickY = y; }
    void SetFlyCamVertical(float climb) { m_flyCam.mFlyCamVertical = climb; }
    void SetMapMakingMode(bool on) { mMapMakingMode = on; }  // the main camera keeps the view window that it has
    void SetPVSEnabled(bool enabled);
    bool IsSectorPvsLocked() const { return mLockSectorPVS; }   // what can be seen stays as it is
    bool IsCollRayTestEnabled() const { return mCollRayTest; }  // a mark shows what the view's axis touches

private:
    friend Entity;
    static const RWS::AttributeTable<CCameraDirector> kAttributes;
    static inline CCameraDirector* s_instance = nullptr;

    CCameraDirector();
    ~CCameraDirector() override;
    void AddDebugEntries();

    template <void (CCameraDirector::*change)(const StTrackingDetails&)>
    void Track(RWS::CMsg& msg);
    void TellFrame(RWS::CMsg& msg);
    void StartShake(RWS::CMsg& msg);
    template <void (TargetZoomData::*start)(CBaseCamera&, const TargetZoomParameters*)>
    void Zoom(RWS::CMsg& msg);
    void OnZoneActivate();

    void SelectFirstCamera();
    void StartCameraTransition(CBaseCamera* camera, bool smooth, float seconds);
    void EndShakeAndZoom();

    void PutFirstPlayerFirst();
    void UpdateCamera(CBaseCamera* camera, float dt);
    void PreUpdateShakeCamera();
    void PostUpdateShakeCamera(float dt);
    void UpdateCameraTransition(float dt);
    void UpdateTargetZoom(float dt);
    void MoveMainCamera(const RWS::MainLoop::sUpdateData& frame);

    void Render(RWS::CMsg& msg);
    void PrepareMainCamera(RwCamera* camera) const;

    std::vector<CBaseCamera*> mCamera;
    CBaseCamera* mSelectedCamera = nullptr;
    std::vector<CBaseCamera*> mCamStack;  // the topmost last
    TransitionData mTransitionData;
    TargetZoomData mTargetZoomData;
    CameraShakeData mCameraShakeData;
    TrackingList m_LastTrackingDetails;
    std::vector<CHalviCamSettings*> m_halviCamSettingsArray;  // the active one first
    CProjector m_projector;
    RWS::CEventId m_cutsceneQuery{"IGCActive"};

    RwRGBA mClearColor{0, 0, 0, 0};
    bool mWaitVBL = false, mClearFlag = true;

    FlyCam m_flyCam;
    PointerRayTest m_rayTest;
    bool mHighlightMissingPolys = false, mLockSectorPVS = false, mCollRayTest = false, mMapMakingMode = false;
    bool mPVSEnabled = true;
};

}  // namespace Camera
