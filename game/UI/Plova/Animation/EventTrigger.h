// Starts storyboards when somebody reports that an element is shown or hidden.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/UI/Plova/Animation/AnimatedProperty.h"
#include "game/UI/Plova/UIObject.h"

namespace Plova {

enum ETriggerEvent { eventVisible, eventHidden, eventMAX, eventNULL };

class EventActions : public UIObject {
public:
    virtual void Exec(UIElement* /*source*/, Window&) {}
};

// It finds its storyboard by the text as it is written: "{StaticResource key}" starts nothing.
class EventStartAnim : public EventActions {
public:
    void LoadProps(const XAMLElement& xml) override;
    void Exec(UIElement* source, Window& window) override;

    uint32_t AnimNameHash = 0;
    std::string AnimNameString;
};

class EventTrigger : public UIObject {
public:
    void LoadProps(const XAMLElement& xml) override;
    bool AddChild(const XAMLElement& xml, UIObject& object) override;
    void LinkupRefProps(const ObjectList& objects) override;

    ETriggerEvent GetTriggerEvent() const { return Evt; }
    bool RespondsTo(ETriggerEvent event, const UIElement* source) const;
    void TriggerActions(UIElement* source, Window& window);

private:
    std::vector<EventActions*> Actions;
    ETriggerEvent Evt = eventNULL;
    ElementRef RequiredSource;  // none: any
};

}  // namespace Plova
