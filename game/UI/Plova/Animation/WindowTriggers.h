// A window's triggers: one for each kind of event, the last that the file gives.
//
// The library itself reports no events: screens start their own storyboards.
#pragma once

#include "game/UI/Plova/Animation/EventTrigger.h"

namespace Plova {

class WindowTriggers : public UIObject {
public:
    bool AddChild(const XAMLElement& xml, UIObject& object) override;
    void EventReceived(ETriggerEvent event, UIElement* source, Window& window);

private:
    EventTrigger* m_triggers[eventMAX] = {};
};

}  // namespace Plova
