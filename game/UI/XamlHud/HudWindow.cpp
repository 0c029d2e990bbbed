/*
 * Forwards the calls on a window to the one UIManager, with the window's name as the key. A
 * HudWindow holds nothing but that name, so copies are interchangeable and making or destroying
 * one doesn't touch the window itself.
 */
#include "game/UI/XamlHud/HudWindow.h"

#include <cstring>
#include <string>

#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"

namespace UIComponents {

using Plova::UIManager;

void HudWindow::Load(const char* file, HudWindow parent, const char* element) const {
    // The default parent is a HudWindow with a null name, and that null is passed on.
    UIManager::GetInstance()->LoadWindow(file, m_name, parent.m_name, element);
}

void HudWindow::Remove() const { UIManager::GetInstance()->RemoveWindow(m_name); }
void HudWindow::SetVisible(bool visible) const { UIManager::GetInstance()->SetWindowVisible(m_name, visible); }

void HudWindow::SetElementVisible(const char* element, bool visible) const {
    UIManager::GetInstance()->SetElementVisible(m_name, element, visible);
}

void HudWindow::SetText(const char* element, const char16_t* text) const {
    // Null clears the text, so a missing title needs no special case.
    UIManager::GetInstance()->SetTextBlockString(m_name, element, text ? text : u"");
}

void HudWindow::SetText(const char* element, const char* plainText) const {
    // Widens char by char, which is right for ASCII only. Null is not allowed here, unlike above.
    SetText(element, std::u16string(plainText, plainText + std::strlen(plainText)).c_str());
}

bool HudWindow::Play(const char* storyboard, const Plova::AnimPlayback& playback) const {
    return UIManager::GetInstance()->StartAnimation(m_name, storyboard, playback);
}

void HudWindow::Stop(const char* storyboard) const { UIManager::GetInstance()->StopAnimation(m_name, storyboard); }

void HudWindow::StopAll() const {
    while (UIManager::GetInstance()->StopAnimations(m_name)) continue;
}

void PlayInZone(const char* sound) {
    CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    // An empty name counts as no sound.
    if (zone && sound && *sound) zone->PlaySound(sound);
}

}  // namespace UIComponents
