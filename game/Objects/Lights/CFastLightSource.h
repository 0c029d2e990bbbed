// A lantern: a place, a reach and a colour that may flicker, and perhaps a model.
//
// It has no light of the engine, so there may be any number of them; only models with a CFastLight feel it.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

struct RpClump;
namespace RWS::MainLoop {
struct sUpdateData;
}

class CFastLightSource : public CBaseBehaviour {
public:
    explicit CFastLightSource(const RWS::CAttributePacket& packet);
    ~CFastLightSource() override;
    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    // The sums over all that are on and reach the place, each by its strength there.
    struct Gathered {
        RwV3d direction;  // in which they shine
        RwV3d color;
    };
    static Gathered GatherAt(const RwV3d& position);

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CFastLightSource> kAttributes;
    void SwitchOn() { m_State = true; }
    void SwitchOff() { m_State = false; }
    void Toggle() { m_State = !m_State; }
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    static void AnimationUpdate(float seconds);
    static void FindUpdateMaster();

    static inline CFastLightSource* s_List = nullptr;
    static inline CFastLightSource* s_UpdateMaster = nullptr;  // hears the tick for all

    CFastLightSource* m_Next;
    RpClump* mpClump;  // owned; its frame is the entity's
    RwV3d m_Pos;
    float m_Radius = 5;
    float m_Color_Red = 1, m_Color_Green = 1, m_Color_Blue = 1;
    bool m_State = true, m_AnimEnable = false;
    float m_AnimSpeed = 0, m_AnimPos = 0;
    float m_AnimIModifier = 1;  // the flicker: 0 to 1
    RWS::CEventId m_Msg_On, m_Msg_Off, m_Msg_Toggle;
};
