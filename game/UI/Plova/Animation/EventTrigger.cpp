/*
 * Reads triggers with their actions and runs those actions when an event fits. The source is first
 * a name's hash and becomes an element in LinkupRefProps, which therefore has to run before
 * RespondsTo can compare it. The caller asks RespondsTo and then calls TriggerActions, which runs
 * the actions in the order they were added.
 */
#include "game/UI/Plova/Animation/EventTrigger.h"

#include "game/UI/Plova/Animation/Storyboard.h"
#include "game/UI/Plova/Window.h"
#include "game/UI/Plova/XAML/ObjectList.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"

namespace Plova {

void EventStartAnim::LoadProps(const XAMLElement& xml) {
    SerialiseString(xml, "Storyboard", AnimNameString);
    (IsMarkupExtension(xml, "Storyboard") ? SerialiseResourceRef : SerialiseNameHash)(xml, "Storyboard", AnimNameHash);
}

void EventStartAnim::Exec(UIElement*, Window& window) {
    // The storyboard plays once, forwards and without a callback. A name that the window doesn't
    // know starts nothing.
    if (Storyboard* storyboard = window.GetResources().Find(AnimNameString.c_str())) storyboard->StartAnim({});
}

void EventTrigger::LoadProps(const XAMLElement& xml) {
    SerialiseTriggerEvent(xml, "RoutedEvent", Evt);
    RequiredSource = EncodeIntraGraphRef(xml, "SourceName");
}

bool EventTrigger::AddChild(const XAMLElement& xml, UIObject& object) {
    if (xml.GetName() != "BeginStoryboard") {
        xml.GetPlace().Fail("error: Invalid type in EventTriggers::AddChild (bad data)");
    }
    auto* action = dynamic_cast<EventActions*>(&object);
    // The cast decides, not the element's name: what is no action is refused.
    if (action) Actions.push_back(action);
    return action != nullptr;
}

void EventTrigger::LinkupRefProps(const ObjectList& objects) { objects.Link(RequiredSource, *this); }

bool EventTrigger::RespondsTo(ETriggerEvent event, const UIElement* source) const {
    if (Evt == eventNULL) {
        GetPlace().Fail("error: NULL event trigger (unrecognised trigger event, wasting memory)");
        return false;
    }
    return Evt == event && (!RequiredSource.element || RequiredSource.element == source);
}

void EventTrigger::TriggerActions(UIElement* source, Window& window) {
    for (EventActions* action : Actions) action->Exec(source, window);
}

}  // namespace Plova
