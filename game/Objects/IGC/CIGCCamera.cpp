/*
 * Plays a cutscene's camera animation and turns it into the view. A start message with the right
 * ID links the tick; each tick then moves the animation on, rebuilds the matrices and reads the
 * lens, and the first one also takes the view. The end of the animation or a plain skip only marks
 * the state, and the following tick sends the end message and unlinks itself, while a zone that is
 * deactivated ends the cutscene at once. One count, shared by all cameras, tells whether any
 * cutscene is playing.
 */
#include "game/Objects/IGC/CIGCCamera.h"

#include <algorithm>
#include <cmath>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/IGC/IGCUtils.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/TextUtils.h"
#include "libs/Quorve/Graphics/CutsceneFormat.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpClump.h"

namespace IGC {

const RWS::ClassId CIGCCamera::kClassId = RWS::CClassFactory::Registrar<CIGCCamera>("CIGCCamera");

const RWS::AttributeTable<CIGCCamera> CIGCCamera::kAttributes = {
    {0, RWS::TextOrNull<&CIGCCamera::mInfo, &IGCInfo::mID>},
    {1, &CIGCCamera::mEndingFadeTime},
    {RWS::iMsgRunningTick, &CIGCCamera::Update, RWS::kAtTimes},
    {Msg::IGCStart, &CIGCCamera::OnStart},
    {Msg::IGCSkip, &CIGCCamera::OnSkip},
    {ZoneMsg::ZonePreDeactivate, &CIGCCamera::EndIgc},
    {ZoneMsg::ZoneDeactivate, &CIGCCamera::EndIgc},
};

CIGCCamera::CIGCCamera(const RWS::CAttributePacket& packet)
    : Entity(packet, false, true),
      mClump(RWS::CResourceHandler::CreateClumpFromResourceWithoutCheckNoClone(packet, this)) {}

CIGCCamera::~CIGCCamera() {
    RWS_ASSERT(mIGCState == E_IGCState_Stopped, "IGC still in progress");
    // If the assert lets a running camera pass, this still takes it out of the shared count, which
    // would otherwise stay above zero.
    Stop();
    Camera::CCameraDirector::Instance()->RemoveCamera(this);
    if (mHierarchy) {
        // The hierarchy isn't destroyed here, and its callback holds a pointer to this camera.
        RtAnimInterpolatorSetAnimLoopCallBack(mHierarchy->currentAnim, nullptr, nullptr);
        RpHAnimHierarchySetCurrentAnim(mHierarchy, nullptr);
    }
}

void CIGCCamera::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    RWS::ForAllResources(packet, [this](const RWS::CResource& resource) {
        if (!UTILS::StringsEqual(resource.GetType(), "rwID_HANIMANIMATION")) return;
        RWS_ASSERT(!mAnim || mAnim == resource.GetData(), "Too many anims attached to IGC Camera");
        mAnim = static_cast<RtAnimAnimation*>(resource.GetData());
    });
}

void CIGCCamera::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseCamera::PostCreate(packet);
    mHierarchy = RWS::Utils::GetClumpHierarchy(mClump);
    if (mHierarchy) {
        RpHAnimHierarchySetFlags(mHierarchy, RpHAnimHierarchyGetFlags(mHierarchy) |
                                                 rpHANIMHIERARCHYUPDATEMODELLINGMATRICES | rpHANIMHIERARCHYUPDATELTMS);
        // Ties the nodes to the clump's frames; together with the flags above, this lets the
        // camera's frame follow the animation.
        RpHAnimHierarchyAttach(mHierarchy);
        RtAnimInterpolatorSetAnimLoopCallBack(mHierarchy->currentAnim, CameraHAnimLoopCB, this);
        std::fill_n(mHierarchy->matrixArray, mHierarchy->numNodes, RwMatrix());
        if (const int lens = RpHAnimIDGetIndex(mHierarchy, kLensTag); lens >= 0)
            mFOVMtx = &mHierarchy->matrixArray[lens];
    }
    // Called for its assert alone, to report a wrong animation early; Start asks again and heeds
    // the answer.
    CanPlay();
    const RwCamera* camera = mClump && !mClump->cameras.empty() ? mClump->cameras.back() : nullptr;
    RWS_ASSERT(camera, "IGC Camera clump is missing the camera");
    // Kept as a pointer, like the lens matrix: the ticks rewrite both in place, so neither is
    // fetched again.
    if (camera && camera->frame) mAnimCameraMatrix = RwFrameGetLTM(camera->frame);
    RWS_ASSERT(mAnimCameraMatrix, "No IGC Camera Matrix found");
    RWS_ASSERT(mFOVMtx, "No FOV locator matrix found (tag=" << kLensTag << ")");
}

bool CIGCCamera::CanPlay() const {
    const bool fits = mAnim && mHierarchy && RtAnimAnimationGetNumNodes(mAnim) == mHierarchy->numNodes;
    RWS_ASSERT(fits, "Camera anim for cutscene " << (mInfo.mID ? mInfo.mID : "") << " is incompatible with hierarchy");
    return fits;
}

void CIGCCamera::HandleEvents(RWS::CMsg& msg) {
    // These two messages end here and don't reach the base class; the view is taken in Update,
    // once the animation runs.
    const bool selects = msg == m_Msg_Selected || msg == m_Msg_SmoothSelected;
    RWS_ASSERT(!selects, "IGC Cameras should not be selected like ordinary cameras");
    if (!selects && !RWS::AnswerMsg(*this, msg, kAttributes)) CBaseCamera::HandleEvents(msg);
}

void CIGCCamera::OnStart(RWS::CMsg& msg) {
    const auto* cutscene = static_cast<const IGCInfo*>(msg.pData);
    if (!cutscene || !cutscene->mID || !mInfo.mID || !UTILS::StringsEqual(cutscene->mID, mInfo.mID)) return;
    RWS_ASSERT(mIGCState == E_IGCState_Stopped, "Someone has managed to trigger cutscene '" << mInfo.mID << "' twice.");
    Start();
}

void CIGCCamera::Start() {
    constexpr float kFieldOfView = 35;
    if (!CanPlay() || !RpHAnimHierarchySetCurrentAnim(mHierarchy, mAnim)) return;
    // Counted only when leaving Stopped, to match Stop, so a second Start during play doesn't
    // raise the count twice.
    if (mIGCState == E_IGCState_Stopped) ++s_numPlaying;
    mIGCState = E_IGCState_Started;
    SetFOV(kFieldOfView);
    mFocalLength = 0;  // or a second showing would keep that angle
    SetLinked(RWS::iMsgRunningTick, true);
}

void CIGCCamera::OnSkip(RWS::CMsg& msg) {
    if (mIGCState == E_IGCState_Stopped) return;
    const auto* cutscene = static_cast<const IGCInfo*>(msg.pData);
    if (cutscene && cutscene->bCamSkipToEnd) {
        // With the time at the end, the next tick runs over it and the loop callback ends the
        // cutscene, so the last pose is still reached.
        RpHAnimHierarchySetCurrentAnimTime(mHierarchy, mAnim->duration);
    } else {
        NotifyEnd();
    }
}

void CIGCCamera::Update(const RWS::MainLoop::sUpdateData& frame) {
    if (mIGCState == E_IGCState_Stopped || mIGCState == E_IGCState_Ended) return EndIgc();
    const bool begins = mIGCState == E_IGCState_Started;
    // Set before time is added: the loop callback can run inside that call and set Ended, which a
    // later assignment would wipe out.
    mIGCState = E_IGCState_Playing;
    RpHAnimHierarchyAddAnimTime(mHierarchy, frame.FrameTick);
    RpHAnimHierarchyUpdateMatrices(mHierarchy);
    UpdateFOV();
    if (begins) {
        // Only now do the matrices and the lens show the animation's pose; taking the view earlier
        // would cut to a stale one.
        if (m_Owner) m_Owner->SetSelectedCamera(this, false, 0);
    } else if (mAnim->duration - mHierarchy->currentAnim->currentTime < mEndingFadeTime) {
        // Sent on each tick of the last stretch, not once: with a duration of 10 and a fade of
        // 0.4, on those past 9.6.
        RWS::SendMsg(Msg::IGCEnding, &mInfo);
    }
}

void CIGCCamera::UpdateFOV() {
    constexpr float kNarrowest = 2.5f, kWidest = 130;
    // NaN would pass through the clamp. As Start sets the length to 0, a lens that begins at 0
    // keeps the default angle.
    if (!mFOVMtx || mFOVMtx->pos.z == mFocalLength || std::isnan(mFOVMtx->pos.z)) return;
    mFocalLength = mFOVMtx->pos.z;
    SetFOV(std::clamp(FieldOfViewOf(mFocalLength), kNarrowest, kWidest));
}

RtAnimInterpolator* CIGCCamera::CameraHAnimLoopCB(RtAnimInterpolator* interpolator, void* camera) {
    static_cast<CIGCCamera*>(camera)->NotifyEnd();
    // Holds the last pose instead of starting over, until the next tick ends the cutscene.
    interpolator->currentTime = interpolator->currentAnim->duration;
    return interpolator;
}

void CIGCCamera::EndIgc() {
    if (mIGCState == E_IGCState_Stopped) return;
    // Stop comes last, so IsAnyPlaying still holds while this message is handled.
    RWS::SendMsg(Msg::IGCEnd, &mInfo);
    SetIsPlayingIGC(false);
    Stop();
}

void CIGCCamera::Stop() {
    if (mIGCState != E_IGCState_Stopped) --s_numPlaying;
    mIGCState = E_IGCState_Stopped;
    SetLinked(RWS::iMsgRunningTick, false);
}

void CIGCCamera::UpdatePosAndOri(float, const Camera::TrackingList&) {
    if (mAnimCameraMatrix) SetMatrix(mAnimCameraMatrix);
}

static void SetNearClipPlane(float distance) {
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    if (frame && frame->Camera) RwCameraSetNearClipPlane(frame->Camera, distance);
}

void CIGCCamera::Select() {
    constexpr float kCloseUpPlane = 0.1f;
    CBaseCamera::Select();
    SetNearClipPlane(kCloseUpPlane);
}

void CIGCCamera::DeSelect() {
    CBaseCamera::DeSelect();
    // Puts the zone's plane back in place of the one from Select; without an active zone it stays
    // as it is.
    if (const CZone* zone = CZoneManager::GetInstance()->GetActiveZone()) SetNearClipPlane(zone->GetNearClipPlane());
}

}  // namespace IGC
