// The view of one cutscene: it rides on the camera of an animated clump, and ends the cutscene with its animation.
//
// It takes the view by itself, with a cut, and keeps it until another camera is selected. The node with the tag 9998
// stands as far along z as the lens is long, in millimetres.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/IGC/IGCInfo.h"
#include "game/Objects/IGC/IGCUtils.h"

struct RpHAnimHierarchy;
struct RtAnimAnimation;
struct RtAnimInterpolator;
namespace RWS::MainLoop {
struct sUpdateData;
}

namespace IGC {

class CIGCCamera : Msg::Set, public RWS::Entity<CIGCCamera, Camera::CBaseCamera> {
public:
    explicit CIGCCamera(const RWS::CAttributePacket& packet);
    ~CIGCCamera() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void UpdatePosAndOri(float dt, const Camera::TrackingList& tracked) override;
    void Select() override;
    void DeSelect() override;

    static bool IsAnyPlaying() { return s_numPlaying > 0; }

private:
    enum E_IGC_State { E_IGCState_Stopped, E_IGCState_Started, E_IGCState_Playing, E_IGCState_Ended };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CIGCCamera> kAttributes;
    static inline int s_numPlaying = 0;

    bool CanPlay() const;
    void OnStart(RWS::CMsg& msg);
    void OnSkip(RWS::CMsg& msg);
    void Start();
    void Update(const RWS::MainLoop::sUpdateData& frame);
    void UpdateFOV();
    static RtAnimInterpolator* CameraHAnimLoopCB(RtAnimInterpolator* interpolator, void* camera);
    void NotifyEnd() { mIGCState = E_IGCState_Ended; }
    void EndIgc();
    void Stop();

    IGCInfo mInfo{.bAllowHeadTurn = false, .bCharSkipToEnd = false};
    E_IGC_State mIGCState = E_IGCState_Stopped;
    float mEndingFadeTime = 0.4f;  // seconds before the end
    float mFocalLength = 0;

    // The resources themselves, and their parts. Any may be null.
    RpClump* mClump;
    RtAnimAnimation* mAnim = nullptr;
    RpHAnimHierarchy* mHierarchy = nullptr;
    const RwMatrixTag *mAnimCameraMatrix = nullptr, *mFOVMtx = nullptr;
};

}  // namespace IGC
