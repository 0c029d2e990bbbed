// Shows the card with a boss's name, and holds the game meanwhile. The window "boss_intro" is the level display's.
#pragma once

#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "game/System/mainloop/MainLoop.h"

namespace HUD {

class BossUIText : public RWS::Entity<BossUIText, CBaseBehaviour> {
public:
    ~BossUIText() override;

private:
    enum TextState { tsInactive, tsPlaying, tsHiding };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<BossUIText> kAttributes;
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
