// Works out a table of colours for CBloom::RenderFilter, and fades or flashes it in and out. No pass applies it.
//
// Messages only begin a change; the running tick carries it out. All filters write the same table.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/Graphics/FullScreenEffects/EffectBase.h"

class cFlexFilter : public RWS::Entity<cFlexFilter, CBaseBehaviour>, public FullScreenEffects::EffectBase {
public:
    enum eFilterState {
        State_Off,
        State_On,
        State_SwitchingOff,
        State_SwitchingOn,
        State_FadeIn,
        State_FlashIn,
        State_FadeOut,
        State_FlashOut
    };
    enum eFadeType { Fade_Instant, Fade_Fade, Fade_Flash };

    static inline RwRGBA sFilterData[256];

    explicit cFlexFilter(const RWS::CAttributePacket&) {}
    void HandleAttributes(const RWS::CAttributePacket& packet) override;

    void Update(float step);

private:
    struct Look {
        float alpha = 1, white = 0;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<cFlexFilter> kAttributes;

    void ReadState(const RWS::CAttributeCommand& command);
    void On();
    void Off();
    void Tick();
    Look Advance(float step);
    Look Flash(float time, bool in) const;
    void BuildTable(const Look& look) const;

    eFilterState m_State = State_Off;
    float m_StateTimer = 0;  // 1: fully there
    float m_GamaIntensity = 1, m_Gama = 1, m_Intensity = 1, m_Brighten = 0;
    RwRGBA m_Color{255, 255, 255, 255};
    float m_FlashPower = 0.3f;
    bool m_Update = false;
    int m_Fade_In_Type = Fade_Fade, m_Fade_Out_Type = Fade_Fade;  // any other number: the message does nothing
    float m_Fade_In_Speed = 1, m_Fade_Out_Speed = 1;
    RWS::CEventId m_Event_On, m_Event_Off;
};
