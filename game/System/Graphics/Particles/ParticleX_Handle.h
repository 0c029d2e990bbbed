// The particles of one clump. There are none yet.
#pragma once

struct RpClump;
struct RtDict;

class ParticleX_Handle {
public:
    static ParticleX_Handle* BindParticles(RpClump*, RtDict*) { return nullptr; }
    void StartEmissions() {}
    void StopEmissions() {}
    bool Emits() const { return false; }
    void UpdateSeparately(float, float) {}
    void SetTime(float) {}
    void Scale(float) {}
    void SetBoundingRadius(float) {}
    void ResetAtomics() {}
    int GetParticleCount() const { return 0; }
    void DestroyParticles() {}
    void WantsToDie() {}
};
