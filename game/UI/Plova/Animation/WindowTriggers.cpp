/*
 * Files each trigger under its event and hands a reported event to the triggers that respond to
 * it.
 */
#include "game/UI/Plova/Animation/WindowTriggers.h"

#include "game/UI/Plova/XAML/XAMLElement.h"

namespace Plova {

bool WindowTriggers::AddChild(const XAMLElement& xml, UIObject& object) {
    if (xml.GetName() != "EventTrigger") {
        xml.GetPlace().Fail("error: unexpected child type in WindowTriggers::AddChild (bad xaml)");
    }
    auto* trigger = dynamic_cast<EventTrigger*>(&object);
    // eventNULL lies beyond the array's eventMAX slots, so such a trigger must not get as far as
    // the assignment.
    if (!trigger || trigger->GetTriggerEvent() == eventNULL) return false;
    m_triggers[trigger->GetTriggerEvent()] = trigger;
    return true;
}

void WindowTriggers::EventReceived(ETriggerEvent event, UIElement* source, Window& window) {
    for (EventTrigger* trigger : m_triggers) {
        if (trigger && trigger->RespondsTo(event, source)) trigger->TriggerActions(source, window);
    }
}

}  // namespace Plova
