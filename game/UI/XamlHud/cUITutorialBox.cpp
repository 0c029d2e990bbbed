/*
 * Takes the hint through four states. ShowTutorial starts the way in or, when the box is already
 * up, the wait; Update counts the wait down and starts the way out. The two callbacks finish the
 * moves, and both check the state first, so an end that comes late changes nothing.
 */
#include "game/UI/XamlHud/cUITutorialBox.h"

#include "game/System/Locale/Locale.h"
#include "game/UI/XamlHud/HudMsgs.h"

namespace UIComponents {

void cUITutorialBox::ShowTutorial(const TutorialData* data) {
    constexpr char kText[] = "UI_HUD_Shimmer_BodyText";
    kWindow.SetVisible(true);
    kWindow.SetElementVisible(kText, true);
    kWindow.SetElementVisible("UI_HUD_Shimmer_BackingGRID", true);
    if (m_state == tsOff || m_state == tsAnimatingOff) {
        kWindow.Stop("Exit");  // or it could have the last word on where the box is
        m_state = tsAnimatingOn;
        kWindow.PlayThen<&cUITutorialBox::AnimOnCompleted>(this, "Enter");
    } else {
        // This includes a box still coming in: AnimOnCompleted then finds tsWaiting and leaves the
        // timer alone.
        Wait();
    }
    kWindow.SetText(kText, Locale::FindString(data->p_textId, true));
}

void cUITutorialBox::Update(float dt) {
    if (m_state != tsWaiting) return;
    m_timer -= dt;
    if (m_timer > 0) return;
    m_timer = 0;
    m_state = tsAnimatingOff;
    kWindow.PlayThen<&cUITutorialBox::AnimOffCompleted>(this, "Exit");
}

void cUITutorialBox::Wait() {
    constexpr float kSeconds = 4;
    m_state = tsWaiting;
    m_timer = kSeconds;
}

void cUITutorialBox::AnimOnCompleted() {
    if (m_state == tsAnimatingOn) Wait();
}

void cUITutorialBox::AnimOffCompleted() {
    if (m_state == tsAnimatingOff) m_state = tsOff;
}

}  // namespace UIComponents
