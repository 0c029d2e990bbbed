#include "game/UI/Hud/Entities/BossUIText.h"

#include "game/PauseManager/PauseManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Locale/Locale.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Plova/UIManager.h"

namespace HUD {

static constexpr char kBossCardWindow[] = "boss_intro";

const RWS::ClassId BossUIText::kClassId = RWS::CClassFactory::Registrar<BossUIText>("BossUIText");

const RWS::AttributeTable<BossUIText> BossUIText::kAttributes = {
    {0, &BossUIText::m_showMsg, &BossUIText::Show},
    {1, &BossUIText::m_onHideMsg},
    {2, &BossUIText::ReadName},
    {6, &BossUIText::m_holdTime},
    {RWS::iMsgRunningTick, &BossUIText::Tick},
    {RWS::iMsgPausedTick, &BossUIText::Tick},
};

// Nobody else would take the card away, or let the game go on.
BossUIText::~BossUIText() {
    if (m_state == tsPlaying) Pause::gPauseManager.SetUnPaused(Pause::ePC_HUD);
    if (m_state != tsInactive) Hide();
}

void BossUIText::ReadName(const RWS::CAttributeCommand& command) {
    m_bossNameStringID = Locale::FindString(command.GetAs_char_ptr());
}

void BossUIText::Show() {
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    windows.SetWindowVisible(kBossCardWindow, true);
    windows.StartAnimation(kBossCardWindow, "In");
    windows.SetTextBlockString(kBossCardWindow, "UI_HUD_BossIntroName", m_bossNameStringID);
    for (const char* unused :
         {"UI_HUD_BossIntroTip", "UI_HUD_BossIntroSpecialAttackTitle", "UI_HUD_BossIntroSpecialAttack"}) {
        windows.SetTextBlockString(kBossCardWindow, unused, u"");
    }
    Pause::gPauseManager.SetPaused(Pause::ePC_HUD);
    m_displayTime = m_holdTime;
    m_state = tsPlaying;
}

void BossUIText::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (m_state == tsInactive || m_displayTime == 0) return;
    m_displayTime -= frame.FrameTick;
    if (m_displayTime <= 0) m_state == tsPlaying ? BeginHiding() : Hide();
}

// The message goes last: it may show the next card.
void BossUIText::BeginHiding() {
    constexpr float kHidingSeconds = 2;
    Plova::UIManager::GetInstance()->StartAnimation(kBossCardWindow, "Out");
    Pause::gPauseManager.SetUnPaused(Pause::ePC_HUD);
    m_state = tsHiding;
    m_displayTime = kHidingSeconds;
    RWS::SendMsg(m_onHideMsg);
}

void BossUIText::Hide() {
    Plova::UIManager::GetInstance()->SetWindowVisible(kBossCardWindow, false);
    m_displayTime = 0;
    m_state = tsInactive;
}

}  // namespace HUD
