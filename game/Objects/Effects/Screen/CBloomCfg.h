// Pulls the bloom's settings towards its own: by how far it is faded in, and, if it wants, by how near the camera is
// and how straight it looks at it.
//
// It belongs to no zone. All are applied in each picture, the highest priority last.
#pragma once

#include "game/Objects/Effects/Screen/EnableFade.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Graphics/FullScreenEffects/BloomSettings.h"

class CBloomCfg : public RWS::Entity<CBloomCfg, CBaseBehaviour> {
public:
    static void UpdateBloom(const RwMatrixTag& camera, float step);  // changes CBloom::s_Live

    explicit CBloomCfg(const RWS::CAttributePacket& packet);
    ~CBloomCfg() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    // Moves the fade. Inside the near radius the weight is above 1.
    float GetAlpha(const RwMatrixTag& camera, float step);

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CBloomCfg> kAttributes;
    static inline std::vector<CBloomCfg*> s_List;
    static inline bool s_SortDirty = false;

    static void Sort();
    void ReadTint(const RWS::CAttributeCommand& command);
    void On() { m_fade.On(); }
    void Off() { m_fade.Off(); }
    void Apply(BloomSettings& live, float weight) const;

    float m_Priority = 50;
    BloomSettings m_settings{.Threshold = 0.4f, .CoreIntensity = 0.4f};
    bool m_Base_Enable = false, m_Accumulate_Enable = false, m_Apply_Enable = false;  // which of them count
    bool m_Radius_Use = false, m_Direction_Use = false;
    float m_Radius_Far = 2, m_Radius_Near = 1, m_Direction_Focus = 40;
    EnableFade m_fade;
    float m_Message_Speed = 1;
    RWS::CEventId m_Event_On, m_Event_Off;
};
