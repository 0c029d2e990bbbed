// Two clouds of motes that drift in a box around the player: fog, and dust that glows in a spot light's beam.
//
// They are made at the first tick with a player, and anew when their count changes. Zones draw only the glow.
#pragma once

#include <vector>

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

class CFogConfig : public RWS::Entity<CFogConfig, CBaseBehaviour> {
public:
    CFogConfig();
    ~CFogConfig() override;

    void Update(const NVec3& player, float seconds);
    // Of all configurations.
    static void RenderGlow(const RWS::MainLoop::sUpdateData& frame);
    static void RenderFog(const RWS::MainLoop::sUpdateData& frame);

private:
    struct StFogParticle {
        RwV3d Pos;  // y counts from the entity
    };
    struct Cloud {
        void Read(const RWS::CAttributeCommand& count);
        void Scatter();

        int m_ParticleCount;
        float m_Range, m_Height;  // half the box's width, and its height
        float m_BaseIntensity;    // 0 to 255
        float m_HeightFade;       // the band at its bottom and top
        float m_ParticleScale;    // half a mote's size
        std::vector<StFogParticle> m_ParticleTable = {};
        bool m_isScattered = false;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFogConfig> kAttributes;
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void UpdateTable(Cloud& cloud, const NVec3& player, float seconds);
    void Render(const Cloud& cloud, const RwMatrixTag* beam) const;  // without a beam all of it shows

    static inline CFogConfig* s_List = nullptr;
    CFogConfig* m_ListNext;
    Cloud m_Fog{1500, 13, 3, 25, 0.3f, 0.75f}, m_Glow{0, 4, 2.2f, 20, 0.2f, 0.5f};

    // A field of noise wanders through them and pushes up and down. Angles are radians, speeds per second.
    float m_GauseX = 0, m_GauseY = 0, m_GauseR = 1;
    float m_GauseAnimSpeed = 0.65f, m_GauseMotionSpeed = 1, m_GauseDeltaSpeed = 0.23f;
    float m_WindR = 0, m_WindSpeed = 0.7f, m_WindDeltaSpeed = 0.37f;
    float m_Boyancy = 0;
    bool m_LiftSim = false;  // they go up and down with the player
    float m_LastPlayerHeight = 0;
};
