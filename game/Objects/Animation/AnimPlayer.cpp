// CAnimBehaviour: its own player, and the root motion that it takes out of the pose.
#include <utility>

#include "game/Objects/Animation/CAnimBehaviour.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "platform/rw/anim/RpHAnim.h"

namespace Animation {

static constexpr float kShortestBlend = 1.0f / 60;

bool CAnimBehaviour::SetAnim(uint32_t id, E_AnimPlayMode mode, bool ve, bool pe, bool, bool re) {
    RtAnimAnimation* anim = GetAnimationData(id);
    if (!anim || !mHierarchy) return false;
    if (mRemoveEndDisplacement) RemoveEndDisplacement();
    mCurrentAnim = id;
    mNextAnim = kNoAnim;
    mBlendTime = 0;
    mBlendMode = E_BlendNone;
    mTargetInterpolator = mHierarchy->currentAnim;
    BeginAnim(mode, ve, pe, re);
    return RtAnimInterpolatorSetCurrentAnim(mTargetInterpolator, anim);
}

bool CAnimBehaviour::BlendToAnim(uint32_t id, float seconds, E_AnimPlayMode mode, bool ve, bool pe, bool preserveSub,
                                 bool re) {
    if (!(seconds >= kShortestBlend)) return SetAnim(id, mode, ve, pe, preserveSub, re);
    RtAnimAnimation* anim = GetAnimationData(id);
    if (!anim || !mHierarchy) return false;
    if (mRemoveEndDisplacement) RemoveEndDisplacement();
    // The side that is filled here is the one that goes out next.
    if (GetBlending()) mCurrentAnim = mNextAnim;
    RtAnimInterpolator* frozen = GetBlending() ? mPrevInterpolator->interpolator : mHierarchy->currentAnim;
    frozen->currentAnim = nullptr;  // which may have gone with its zone
    RtAnimInterpolatorCopy(mNextInterpolator->interpolator, frozen);
    mNextAnim = id;
    mBlendDuration = mBlendTime = seconds;
    mBlendMode = E_BlendSequential;
    BeginAnim(mode, ve, pe, re);
    return RtAnimInterpolatorSetCurrentAnim(mTargetInterpolator, anim);
}

void CAnimBehaviour::SetNextInterpolator() {
    std::swap(mNextInterpolator, mPrevInterpolator);
    if (mBlendMode == E_BlendSequential) mTargetInterpolator = mNextInterpolator->interpolator;
}

void CAnimBehaviour::BeginAnim(E_AnimPlayMode mode, bool ve, bool pe, bool re) {
    SetNextInterpolator();
    *mNextInterpolator = {mNextInterpolator->interpolator, {}, 0, ve, pe, re};
    mAnimPlayMode = mode;
    mAnimReachedEnd = false;
    m_ownPlayerLeads = true;
    Start();
}

void CAnimBehaviour::OnBlendFinished() {
    mCurrentAnim = std::exchange(mNextAnim, kNoAnim);
    // The pose with its animation and time; the root motion is out of it already.
    RtAnimInterpolatorCopy(mHierarchy->currentAnim, mNextInterpolator->interpolator);
    mBlendMode = E_BlendNone;
    mTargetInterpolator = mHierarchy->currentAnim;
}

bool CAnimBehaviour::SyncAnim(uint32_t, E_AnimPlayMode mode, bool) {
    mAnimPlayMode = mode;
    return true;
}

void CAnimBehaviour::Start() {
    mAnimState = E_AnimPlaying;
    m_loopCount = 0;
}

void CAnimBehaviour::Stop() {
    mAnimState = E_AnimStopped;
    mVEBoneDisplacement = mPEBoneDisplacement = {};
}

void CAnimBehaviour::SetAnimTimeModifier(float modifier) {
    RWS_ASSERT(modifier >= 0, "Anim time modifier is not allowed to be negative!");
    mAnimTimeModifier = modifier;
}

// A pose still names its animation when that has gone with its zone, or a state graph has filled it in another scheme.
bool CAnimBehaviour::HasLiveAnim() const {
    const RtAnimAnimation* anim = mTargetInterpolator ? mTargetInterpolator->currentAnim : nullptr;
    return anim && gAnimManager.AlreadyExists(anim) &&
           anim->interpInfo->keyFrameInterpolateCB == mTargetInterpolator->keyFrameInterpolateCB;
}

float CAnimBehaviour::GetCurrentAnimTime() const { return mTargetInterpolator ? mTargetInterpolator->currentTime : 0; }

float CAnimBehaviour::GetCurrentAnimDuration() const {
    return HasLiveAnim() ? mTargetInterpolator->currentAnim->duration : 0;
}

void CAnimBehaviour::SetCurrentAnimTime(float seconds) {
    if (!HasLiveAnim()) return;
    const bool ends = mAnimPlayMode == E_PlayOnce && seconds > mTargetInterpolator->currentAnim->duration;
    RtAnimInterpolatorSetCurrentTime(mTargetInterpolator, seconds);
    // Not in the loop callback: the interpolator takes its pose after that, and the bone would be back.
    if (ends && mRemoveEndDisplacement) RemoveEndDisplacement();
}

void CAnimBehaviour::AddAnimTime(float seconds) { SetCurrentAnimTime(GetCurrentAnimTime() + seconds); }

RtAnimInterpolator* CAnimBehaviour::InterpolatorLoopCB(RtAnimInterpolator* interpolator, void* data) {
    auto& self = *static_cast<CAnimBehaviour*>(data);
    if (interpolator == self.mTargetInterpolator && self.mAnimPlayMode == E_PlayOnce) {
        self.Stop();
        interpolator->currentTime = interpolator->currentAnim->duration;
        DBG_CHANNELS(0, 8, "Reached end of anim!");
    } else {
        ++self.m_loopCount;
    }
    S_Interpolator& side = *self.mNextInterpolator;
    if (side.VE_enabled && self.mAnimPlayMode == E_PlayForever) side.VE_prev_disp = {};
    self.mAnimReachedEnd = true;
    return interpolator;
}

void CAnimBehaviour::Advance(float step) {
    if (!IsAnimPlaying() || !HasLiveAnim()) return;
    mAnimReachedEnd = false;
    AddAnimTime(step);
    CalculateAnimDisplacement();
    if (!GetBlending()) return;
    RtAnimInterpolator *shown = mHierarchy->currentAnim, *in = mNextInterpolator->interpolator;
    // Poses of different key-frame schemes can't be blended.
    if (!RtAnimInterpolatorBlend(shown, in, mPrevInterpolator->interpolator, mBlendTime / mBlendDuration)) {
        RtAnimInterpolatorCopy(shown, in);
    }
    mBlendTime -= step;
    if (mBlendTime <= 0) OnBlendFinished();
}

bool CAnimBehaviour::AdvanceOwnPlay(float seconds) {
    if (!m_ownPlayerLeads) return false;
    if (!m_forcedSkip) Advance(seconds * GetAnimTimeModifier());  // else the tick has done it
    MoveByPEDisplacement();
    return true;
}

void CAnimBehaviour::EndOwnPlay() {
    m_ownPlayerLeads = mAnimReachedEnd = false;
    m_CurrentSFXAnimPtr = nullptr;
    Start();
}

void CAnimBehaviour::MoveByPEDisplacement() {
    if (mPEBoneDisplacement == NVec3()) return;
    RwMatrix matrix = *GetMatrix();
    matrix.pos = matrix.pos + std::exchange(mPEBoneDisplacement, {});
    SetMatrix(&matrix);
}

void CAnimBehaviour::SetVEBone(uint32_t reference) {
    RWS_ASSERT(reference == kNoBone || GetBoneMatrix(reference), "Invalid bone reference!");
    mVEBoneIndex = GetBoneMatrix(reference) ? reference : kNoBone;
}

static RpHAnimInterpFrame* FrameOfBone(const RtAnimInterpolator* pose, uint32_t reference) {
    if (!pose || reference >= static_cast<uint32_t>(pose->numNodes)) return nullptr;
    return static_cast<RpHAnimInterpFrame*>(RtAnimInterpolatorGetFrame(pose, static_cast<RwInt32>(reference)));
}

RpHAnimInterpFrame* CAnimBehaviour::GetCentreBoneInterpFrame() const {
    return FrameOfBone(mTargetInterpolator, GetBoneReference(0));
}

// Degrees about +y, from 0 to 360.
static float YawOf(const RtQuat& rotation) {
    RwV3d axis;
    float degrees;
    RtQuatQueryRotate(&rotation, &axis, &degrees);
    return axis.y < 0 ? 360 - degrees : degrees;
}

void CAnimBehaviour::CalculateAnimDisplacement() {
    mVEBoneDisplacement = mPEBoneDisplacement = {};
    S_Interpolator& side = *mNextInterpolator;
    RpHAnimInterpFrame* bone = FrameOfBone(mTargetInterpolator, mVEBoneIndex);
    if (!bone || !(side.VE_enabled || side.PE_enabled || side.RE_enabled)) return;
    const NVec3 place = std::exchange(bone->t, {});
    const NVec3 way = place - std::exchange(side.VE_prev_disp, place);
    if (!side.VE_enabled && !side.PE_enabled) {
        const float yaw = YawOf(std::exchange(bone->q, {}));
        mRERotation = yaw - std::exchange(side.RE_prev_rot, yaw);
        mVEBoneDisplacement = way;
    } else if (!IsAnimPlaying()) {
        side.VE_prev_disp = {};
    } else if (!side.VE_enabled) {
        mPEBoneDisplacement = way;
    } else if (!std::exchange(mRemoveVENextFrame, false)) {
        mVEBoneDisplacement = way;
    }
}

void CAnimBehaviour::RemoveEndDisplacement() {
    mRemoveEndDisplacement = false;
    RpHAnimInterpFrame* bone = FrameOfBone(mHierarchy ? mHierarchy->currentAnim : nullptr, mVEBoneIndex);
    if (!bone) return;
    RwMatrix matrix = *GetMatrix();
    RwV3dTransformPoint(&matrix.pos, &bone->t, GetMatrix());
    SetMatrix(&matrix);
    bone->t = {};
    RpHAnimHierarchyUpdateMatrices(mHierarchy);
}

void CAnimBehaviour::ClearVEDisplacement() {
    if (RpHAnimInterpFrame* bone = FrameOfBone(mTargetInterpolator, mVEBoneIndex)) bone->t = {};
    mVEBoneDisplacement = {};
}

}  // namespace Animation
