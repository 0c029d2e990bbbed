// What the owner of an effect's clump holds to drive its particles. He updates it once a frame, and deletes it.
//
// It only lists the particles: they belong to the clump's atomics, and live on without it. It may outlive clump and
// dictionary, and does nothing then. Ask WantsToDie before the clump goes, so that all particles finish their life.
#pragma once

#include <vector>

class BravelP1ChainItem;
struct RpAtomic;
struct RpClump;
struct RtDict;
struct RwMatrixTag;

class ParticleX_Handle {
public:
    // Null without a clump or an effect in the dictionary. It doesn't emit yet.
    static ParticleX_Handle* BindParticles(RpClump* clump, const RtDict* dictionary);
    ~ParticleX_Handle();
    ParticleX_Handle(const ParticleX_Handle&) = delete;
    ParticleX_Handle& operator=(const ParticleX_Handle&) = delete;

    void StartEmissions();
    void StopEmissions();
    bool Emits() const { return m_emits; }
    void DestroyParticles();
    void ResetAtomics();  // to time 0, without particles
    // The particles that there are finish on their own, and the handle is empty. Those that move with their container
    // stay at the matrix; without one, where they are.
    void WantsToDie(const RwMatrixTag* matrix = nullptr);

    // Seconds; a step below 0 or above 10 counts as 0.02.
    void UpdateAtomics(float step) { UpdateSeparately(step, step); }
    void UpdateSeparately(float emitterStep, float containerStep);
    void SetTime(float seconds);           // of the emitters
    void Scale(float factor);              // the size of new particles
    void SetBoundingRadius(float radius);  // of the emitters' atomics; 0: left alone, negative: follows the particles

    float GetMaxEmitterAnimationLength() const;  // seconds
    bool HasActiveParticles() const;
    int GetParticleCount() const;  // only those in the first container of each root emitter
    RpAtomic* GetNthEmitterAtomic(int n) const;

    void Forget(const RpAtomic* atomic);  // it gives its tree away

private:
    struct StHandle_Item {
        RpAtomic* atomic;
        BravelP1ChainItem* item;
    };

    explicit ParticleX_Handle(RpClump* clump) : m_Clump(clump) {}

    RpClump* m_Clump;  // valid while there are items
    std::vector<StHandle_Item> m_Items;
    bool m_emits = false;
};
