// A window's storyboards, by name. Of two with one name the first is found.
#pragma once

#include <span>
#include <vector>

#include "game/UI/Plova/UIObject.h"

namespace Plova {

class Storyboard;

class WindowResources : public UIObject {
public:
    bool AddChild(const XAMLElement& xml, UIObject& object) override;

    Storyboard* Find(const char* name) const;
    std::span<Storyboard* const> GetStoryboards() const { return m_animations; }
    bool StopAnimations();  // true when one was playing
    void Update(float seconds);

private:
    std::vector<Storyboard*> m_animations;
};

}  // namespace Plova
