#include "game/UI/Screens/GenBackground.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/UI/UIScreenManager.h"

static constexpr struct {
    const char* storyboard;
    float speed;
} kBackgroundLoops[] = {{"Floaty_anim_01", 2}, {"Floaty_anim_02", 0.9f}, {"Floaty_anim_03", 0.8f},
                        {"Floaty_anim_04", 1}, {"Floaty_anim_05", 1},    {"CircleAnim", 1}};

GenBackground::GenBackground()
    : WiiUIScreen("genbackground", "UI_Gen_Background.xaml", EScreen_GenBackground, EScreen_FrontEndDisabled, false) {}

GenBackground* GenBackground::Instance() {
    return static_cast<GenBackground*>(UIScreenManager::GetInstance()->GetUIScreenByID(EScreen_GenBackground));
}

void GenBackground::OnActivate(int) {
    PreActivate();
    SetElementVisible("Curtain", !CZoneManager::GetInstance()->GetActiveZone());
    SetVisible(true);
    SetEnabled(true);
    for (const auto& loop : kBackgroundLoops) {
        StartAnimation(loop.storyboard, Plova::EAnimPlay_Forwards, true, loop.speed);
    }
}

void GenBackground::OnDeactivate(int) {
    for (const auto& loop : kBackgroundLoops) StopAnimation(loop.storyboard);
    SetVisible(false);
    SetEnabled(false);
}
