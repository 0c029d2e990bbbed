// Owns the view: moves the main camera once a frame, and draws the frame through it.
//
// It answers iMsgDoRender: clears the picture, sends iMsgRenderScene, and inside the camera update iMsgRenderPrepared.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "platform/rw/math/RwTypes.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace Camera {

class CBaseCamera;

class CCameraDirector : public RWS::CEventHandler {
public:
    static void Create();
    static void Release();
    static CCameraDirector* Instance();  // null without one

    void HandleEvents(RWS::CMsg& msg) override;
    void UpdateCurrentCameras();

    // For the cameras themselves. The first one that a zone has is the selected one.
    void InsertCamera(CBaseCamera* camera) { mCamera.push_back(camera); }
    void RemoveCamera(CBaseCamera* camera) { std::erase(mCamera, camera); }
    CBaseCamera* GetSelectedCamera() const { return mCamera.empty() ? nullptr : mCamera.front(); }  // or null

    bool GetWideScreenMode() const { return mWideScreenMode; }
    void SetWideScreenMode(bool wide) { mWideScreenMode = wide; }
    bool GetClearMode() const { return mClearFlag; }
    void SetClearMode(bool clear) { mClearFlag = clear; }  // the image too, not only depth
    void SetClearColour(RwRGBA colour) { mClearColor = colour; }
    float GetPixelAspectRatio() const;  // a pixel's width to its height
    static bool GetWaitVBL();           // true without a director
    static bool GetPseudoHDR();
    // The developers' switches: what can be seen stays as it is; a line shows what is touched.
    bool IsSectorPvsLocked() const { return mLockSectorPVS; }
    bool IsCollRayTestEnabled() const { return mCollRayTest; }

private:
    CCameraDirector();
    ~CCameraDirector() override;
    void Render(RWS::MainLoop::sUpdateData& frame);

    RwRGBA mClearColor{0, 0, 0, 0};
    bool mWideScreenMode, mWaitVBL = false, mPseudoHDR = false, mClearFlag = true;
    bool mLockSectorPVS = false, mCollRayTest = false;
    std::vector<CBaseCamera*> mCamera;  // the oldest first
};

}  // namespace Camera
