// Playing and skipping. The states are made in SimpleAnimationStates.cpp; particles: SimpleAnimationParticles.cpp.
#include "game/Objects/Animation/CSimpleAnimation.h"

#include <algorithm>

#include "game/Objects/Animation/Entities/CAnimationLODSettings.h"
#include "game/Objects/Animation/Morphs/DMorphAnimation.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/System/Core/Debug.h"
#include "game/System/Graphics/Particles/ParticleX_Handle.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Animation.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Atomic.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"
#include "platform/rw/anim/RpHAnim.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/world/RpClump.h"

static const RWS::ClassId kSimpleAnimationId = RWS::CAttributeHandler::RegisterClassName("CSimpleAnimation");

const RWS::AttributeTable<CSimpleAnimation> CSimpleAnimation::kAttributes = {
    {0, &CSimpleAnimation::m_UVAIdle},
    {1, &CSimpleAnimation::m_CMAIdle},
    {2, [](CSimpleAnimation& self, const auto& command) { self.SetIdlePXAE(command.GetAs_int()); }},
    {3, [](CSimpleAnimation& self, const auto& command) { self.SetIdlePXAC(command.GetAs_int()); }},
    {4, &CSimpleAnimation::ReadAlwaysForceUpdate},
    {5, [](CSimpleAnimation& self,
           const auto& command) { self.m_forceUpdateRadius = command.GetAs_float() * command.GetAs_float(); }},
    {6, &CSimpleAnimation::ReadParticleRadius},
};

static void TurnToCamera(RpClump* clump) {
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    if (clump && frame && frame->Camera) BravelT1FrameUpdate(RpClumpGetFrame(clump), RwCameraGetFrame(frame->Camera));
}

void CSimpleAnimation::HandleAttributes(const RWS::CAttributePacket& packet) {
    RWS::ReadAttributes(*this, packet, kSimpleAnimationId, kAttributes);
}

void CSimpleAnimation::ReadAlwaysForceUpdate(const RWS::CAttributeCommand& command) {
    if (command.GetAs_bool()) AlwaysForceUpdate(true);
}

void CSimpleAnimation::HandleEvents(RWS::CMsg& msg) {
    if (msg == RWS::iMsgRunningTick && msg.pData && mpCurrentAnimationState) {
        SAnimationUpdate(*static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData));
    }
}

void CSimpleAnimation::SAnimationUpdate(const RWS::MainLoop::sUpdateData& frame) {
    if (!frame.MultiTickFirst) return;
    const float step = frame.FrameTick * frame.MultiTickCountF * m_TimeModifier;
    if (IsPlaying()) m_time += step;
    if (DecideToSkip()) {
        SAnimationStopParticlesEmissions();
        UpdateParticlesInternal(0, step);
        return;
    }
    SAnimationStartParticlesEmissions();
    SAnimationUpdate();
    if (!GetClump()) return;
    if (m_time > 0 && m_time != m_lastUpdatedTime + step) SetTime(m_time);  // catches up
    m_lastUpdatedTime = m_time;
    if (IsPlaying()) return AdvancePlaying(step);
    if (m_UVAIdle) BravelT1ClumpAnimationsAddUVTime(GetClump(), step);
    if (m_CMAIdle) BravelT1ClumpAnimationsAddCMTime(GetClump(), step);
    UpdateParticlesInternal(0, step);
}

bool CSimpleAnimation::DecideToSkip() {
    m_skipUpdate = m_isVisible = false;
    if (m_forceSkip && !m_ForceUpdate) return true;
    m_isVisible = GetClump() && std::ranges::any_of(GetClump()->atomics, BravelT1AtomicWasRendered);
    if (m_ForceUpdate) return false;
    if (m_currentSkip > m_numSkips) m_currentSkip = 0;
    m_skipUpdate = !m_isVisible || m_currentSkip++ != 0;
    return m_skipUpdate;
}

void CSimpleAnimation::AdvanceSkeleton(float step) {
    RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    if (skeleton && mpCurrentAnimationState->m_NumAnims > 0) {
        RpHAnimHierarchyAddAnimTime(skeleton, step);
        RpHAnimHierarchyUpdateMatrices(skeleton);
    }
    TurnToCamera(GetClump());
}

void CSimpleAnimation::AdvancePlaying(float step) {
    AdvanceSkeleton(step);
    BravelT1ClumpAnimationsAddUVTime(GetClump(), step);
    BravelT1ClumpAnimationsAddCMTime(GetClump(), step);
    UpdateParticlesInternal(step, step);
    if (m_time + step >= GetDuration()) {
        SAnimationStop();
    } else if (mpCurrentAnimationState->mpDMorphAnim) {
        RpClumpForAllAtomics(GetClump(), UpdateDMorphAnimation, &step);
    }
}

void CSimpleAnimation::SAnimationUpdateANM(float seconds) {
    SAnimationUpdate();
    const float step = IsPlaying() ? seconds * m_TimeModifier : 0;
    AdvanceSkeleton(step);
    m_time += step;
    if (IsPlaying() && m_time + step >= GetDuration()) SAnimationStop();
}

void CSimpleAnimation::SAnimationUpdateCMA(float seconds) {
    if (IsPlaying() || m_CMAIdle) BravelT1ClumpAnimationsAddCMTime(GetClump(), seconds * m_TimeModifier);
}

void CSimpleAnimation::SAnimationUpdateUVA(float seconds) {
    if (IsPlaying() || m_UVAIdle) BravelT1ClumpAnimationsAddUVTime(GetClump(), seconds * m_TimeModifier);
}

void CSimpleAnimation::SAnimationUpdatePXA(float seconds) {
    const float step = seconds * m_TimeModifier;
    UpdateParticlesInternal(IsPlaying() || m_PXAEIdle ? step : 0, step);
}

void CSimpleAnimation::HandleCameraDistance(float squaredDistance) {
    const bool isAwaited = m_ownerForcesUpdates && IsPlaying() && EndsByItself();
    m_ForceUpdate = squaredDistance <= m_forceUpdateRadius || m_AlwaysForceUpdate || isAwaited;
    const Animation::CAnimationLODSettings* settings = Animation::CAnimationLODSettings::GetInstance();
    m_forceSkip = settings && settings->InForceSkipUpdateDistance(squaredDistance);
    if (settings && !m_forceSkip) m_numSkips = settings->GetLODSkips(squaredDistance);
}

void CSimpleAnimation::EnableForcedUpdates(bool force) {
    m_ownerForcesUpdates = force;
    m_ForceUpdate = force || m_AlwaysForceUpdate;
}

void CSimpleAnimation::AlwaysForceUpdate(bool force) {
    m_AlwaysForceUpdate = force;
    m_ForceUpdate |= force;
}

void CSimpleAnimation::ChooseDefaultAnim() {
    RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    if (skeleton && !skeleton->currentAnim->currentAnim) {
        RpHAnimHierarchySetCurrentAnim(skeleton, mpCurrentAnimationState->m_Anims[0]);
    }
}

void CSimpleAnimation::SAnimationStart() {
    m_AnimationState = SIMPLE_ANIMATION_STATE_PLAYING;
    if (!GetSimpleAnimationHierarchy()) return;
    ChooseDefaultAnim();
    SetTime(0);
    SAnimationStarted();
    if (ParticleX_Handle* particles = GetParticles()) particles->StartEmissions();
}

void CSimpleAnimation::SAnimationStop() { SAnimationStop(EndsByItself() ? GetDuration() : 0); }

void CSimpleAnimation::SAnimationStop(float stopTime) {
    SetTime(stopTime);
    ParticleX_Handle* particles = GetParticles();
    if (particles && m_AnimationStyle == SIMPLE_ANIMATION_STYLE_RESET) particles->ResetAtomics();
    if (particles && EndsByItself()) particles->StopEmissions();
    if (m_AnimationStyle == SIMPLE_ANIMATION_STYLE_FINAL) BravelT1ClumpStopRendering(GetClump());
    m_AnimationState = EndsByItself() ? SIMPLE_ANIMATION_STATE_STOPPED : SIMPLE_ANIMATION_STATE_PLAYING;
    SAnimationStopped();
}

void CSimpleAnimation::SimpleAnimationFinalise(bool stopRender) {
    ChooseDefaultAnim();
    m_CMAIdle = m_UVAIdle = m_PXAEIdle = false;
    m_AnimationStyle = SIMPLE_ANIMATION_STYLE_STOP;
    m_AnimationState = SIMPLE_ANIMATION_STATE_STOPPED;
    if (ParticleX_Handle* particles = GetParticles()) particles->StopEmissions();
    SetTime(GetDuration());
    if (stopRender) BravelT1ClumpStopRendering(GetClump());
}

float CSimpleAnimation::SetTime(float time) {
    m_time = m_lastUpdatedTime = time;
    RpClump* clump = GetClump();
    if (!clump) return m_time;
    RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    if (skeleton && mpCurrentAnimationState->m_NumAnims > 0 && RpHAnimHierarchySetCurrentAnimTime(skeleton, time)) {
        RpHAnimHierarchyUpdateMatrices(skeleton);
    }
    TurnToCamera(clump);
    if (!m_CMAIdle) BravelT1ClumpAnimationsSetCMTime(clump, time);
    if (!m_UVAIdle) BravelT1ClumpAnimationsSetUVTime(clump, time);
    return SetTimePXA(time);
}

float CSimpleAnimation::GetDuration() const {
    const RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    const RtAnimAnimation* anim = skeleton ? skeleton->currentAnim->currentAnim : nullptr;
    return anim ? anim->duration : 0;
}

void CSimpleAnimation::SetAnim(uint32_t index) {
    RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    if (!skeleton || index >= sClumpAnimState::kMaxAnims || !mpCurrentAnimationState->m_Anims[index]) return;
    RpHAnimHierarchySetCurrentAnim(skeleton, mpCurrentAnimationState->m_Anims[index]);
    RpHAnimHierarchyUpdateMatrices(skeleton);
}

void CSimpleAnimation::StoreAnim(RtAnimAnimation* anim) {
    sClumpAnimState* state = mpCurrentAnimationState;
    if (!state) return;
    const bool hasRoom = state->m_NumAnims < sClumpAnimState::kMaxAnims;
    RWS_ASSERT(hasRoom, "Too many anims on smashable!");
    if (!hasRoom) return;
    state->m_Anims[state->m_NumAnims++] = anim;
    if (state->m_NumAnims == 1) SetAnim(0);
}

RpHAnimHierarchy* CSimpleAnimation::GetSimpleAnimationHierarchy() const {
    return mpCurrentAnimationState ? mpCurrentAnimationState->m_hierarchy : nullptr;
}

static bool HasBone(const RpHAnimHierarchy* skeleton, uint32_t boneRef) {
    RWS_ASSERT(skeleton, "No hierarchy like!");
    return skeleton && boneRef < static_cast<uint32_t>(skeleton->numNodes);
}

RwMatrix* CSimpleAnimation::GetBoneMatrix(uint32_t boneRef) const {
    RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    return HasBone(skeleton, boneRef) ? &skeleton->matrixArray[boneRef] : nullptr;
}

RwMatrix* CSimpleAnimation::GetNodeMatrix(uint32_t boneRef) const {
    const RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    RwFrame* frame = HasBone(skeleton, boneRef) ? skeleton->nodeInfo[boneRef].frame : nullptr;
    return frame ? RwFrameGetMatrix(frame) : nullptr;
}

int CSimpleAnimation::GetBonesCount() const {
    const RpHAnimHierarchy* skeleton = GetSimpleAnimationHierarchy();
    RWS_ASSERT(skeleton, "No Hierarchy!");
    return skeleton ? skeleton->numNodes : 0;
}

int CSimpleAnimation::GetBoneRef(uint32_t boneId) const {
    return GetBonesCount() > 0 ? RpHAnimIDGetIndex(GetSimpleAnimationHierarchy(), static_cast<RwInt32>(boneId)) : -1;
}
