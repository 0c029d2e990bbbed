/*
 * Keeps a window's storyboards in the order they were added, and finds, updates and stops them.
 */
#include "game/UI/Plova/Animation/WindowResources.h"

#include "game/UI/Plova/Animation/Storyboard.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"
#include "game/misc/StringHash.h"

namespace Plova {

bool WindowResources::AddChild(const XAMLElement& xml, UIObject& object) {
    if (xml.GetName() != "Storyboard") return false;
    // The element's name vouches for the type: the cast itself checks nothing.
    m_animations.push_back(static_cast<Storyboard*>(&object));
    return true;
}

Storyboard* WindowResources::Find(const char* name) const {
    const uint32_t hash = HashName(name);
    for (Storyboard* storyboard : m_animations) {
        // The hash rules out most names cheaply; the text decides when two names share a hash.
        if (storyboard->GetNameHash() == hash && UTILS::StringsEqual(storyboard->GetNameString(), name)) {
            return storyboard;
        }
    }
    return nullptr;
}

bool WindowResources::StopAnimations() {
    bool any = false;
    for (Storyboard* storyboard : m_animations) {
        // This has to be asked before StopAnim, which ends the run.
        any |= storyboard->IsRunning();
        storyboard->StopAnim();
    }
    return any;
}

void WindowResources::Update(float seconds) {
    for (Storyboard* storyboard : m_animations) storyboard->UpdateAnims(seconds);
}

}  // namespace Plova
