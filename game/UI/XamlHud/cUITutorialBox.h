// A hint: it comes in, stays for four seconds and leaves. A new one replaces the text at once and gets the full time.
#pragma once

#include "game/UI/XamlHud/HudWindow.h"

namespace UIComponents {

struct TutorialData;

class cUITutorialBox {
public:
    static constexpr HudWindow kWindow{"UI_TutorialsText"};

    void ShowTutorial(const TutorialData* data);
    void Update(float dt);

private:
    enum TutorialState { tsOff, tsAnimatingOn, tsWaiting, tsAnimatingOff };

    void Wait();
    void AnimOnCompleted();
    void AnimOffCompleted();

    float m_timer = 0;
    TutorialState m_state = tsOff;
};

}  // namespace UIComponents
