// The particles of a simple animation: those of the current state, and those that the state before it has left.
#include "game/Objects/Animation/CSimpleAnimation.h"
#include "game/QuorveFrameWork/Entities/CAttributePacket.h"
#include "game/System/Core/Debug.h"
#include "game/System/Graphics/Particles/ParticleX_Handle.h"

ParticleX_Handle* CSimpleAnimation::GetParticles() const {
    return mpCurrentAnimationState ? mpCurrentAnimationState->m_PxHandle.get() : nullptr;
}

// A state that was chosen twice has left none: they would fly at twice their speed.
ParticleX_Handle* CSimpleAnimation::GetLeftParticles() const {
    return m_pPrevState && m_pPrevState != mpCurrentAnimationState ? m_pPrevState->m_PxHandle.get() : nullptr;
}

void CSimpleAnimation::ReadParticleRadius(const RWS::CAttributeCommand& command) {
    mPXBoundingRadius = command.GetAs_float();
    if (GetParticles()) GetParticles()->SetBoundingRadius(mPXBoundingRadius);
}

void CSimpleAnimation::SetIdlePXAE(int idle) {
    m_PXAEIdle = idle;
    if (idle && GetParticles()) GetParticles()->StartEmissions();
}

void CSimpleAnimation::SetIdlePXAC(int idle) {
    m_PXACIdle = idle;
    if (idle && GetParticles()) GetParticles()->StartEmissions();
}

void CSimpleAnimation::SAnimationStartParticlesEmissions() {
    ParticleX_Handle* particles = GetParticles();
    if (particles && !m_particlesStopped && !particles->Emits()) particles->StartEmissions();
}

void CSimpleAnimation::SAnimationStopParticlesEmissions() {
    ParticleX_Handle* particles = GetParticles();
    if (particles && particles->Emits()) particles->StopEmissions();
}

void CSimpleAnimation::SAnimationStartParticles() {
    m_particlesStopped = false;
    SAnimationStartParticlesEmissions();
}

void CSimpleAnimation::SAnimationStopParticles() {
    m_particlesStopped = true;
    SAnimationStopParticlesEmissions();
}

void CSimpleAnimation::UpdateParticlesInternal(float dtEmitter, float dtContainer) {
    if (!m_ParticleUpdate) return;
    if (GetParticles()) GetParticles()->UpdateSeparately(dtEmitter, dtContainer);
    if (GetLeftParticles()) GetLeftParticles()->UpdateSeparately(0, dtContainer);
}

float CSimpleAnimation::SetTimePXA(float time) {
    if (GetParticles()) GetParticles()->SetTime(time);
    return m_time;
}

int CSimpleAnimation::GetNumParticles() const {
    int count = 0;
    for (ParticleX_Handle* particles : {GetParticles(), GetLeftParticles()}) {
        if (particles) count += particles->GetParticleCount();
    }
    return count;
}

void CSimpleAnimation::ClearParticles() {
    for (ParticleX_Handle* particles : {GetLeftParticles(), GetParticles()}) {
        if (particles) particles->DestroyParticles();
    }
}

void CSimpleAnimation::DestroyParticles() {
    RWS_ASSERT(mpCurrentAnimationState || m_statesList.empty(), "No Current State!");
    for (sClumpAnimState& state : m_statesList) {
        if (state.m_PxHandle) state.m_PxHandle->WantsToDie();
    }
}

void CSimpleAnimation::SetPXScale(float scale) {
    for (sClumpAnimState& state : m_statesList) {
        if (state.m_PxHandle) state.m_PxHandle->Scale(scale);
    }
}
