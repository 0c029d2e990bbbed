// Shows the card with a boss's name, and holds the game meanwhile. The window "boss_intro" is the level display's.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace HUD {

class BossUIText : public CBaseBehaviour {
public:
    BossUIText();
    ~BossUIText() override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

private:
    enum TextState { tsInactive, tsPlaying, tsHiding };

    static const RWS::ClassId kClassId;
    static const RWS::Attribute<BossUIText> kAttributes[];
    void ReadName(const RWS::CAttributeCommand& command);
    void Show();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void BeginHiding();
    void Hide();

    RWS::CEventId m_showMsg, m_onHideMsg;
    const char16_t* m_bossNameStringID = u"";
    TextState m_state = tsInactive;
    float m_displayTime = 3;  // seconds that are left in this state
    float m_holdTime = 3;     // 0: for ever
};

}  // namespace HUD
