/*
 * Parses an event string once into an object, which a later Trigger turns into a message. The tag
 * in brackets picks the class, and the event type picks the message.
 */
#include "game/UI/Plova/UIEvent.h"

#include <cstring>
#include <string_view>

#include "game/QuorveFrameWork/Messages/CEventHandler.h"
#include "game/UI/Plova/XAML/XAMLPlace.h"
#include "game/misc/StringHash.h"

namespace Plova {

OwnedPtr<UIEvent> UIEvent::CreateEvent(Type type, const char* text, const XAMLPlace* place) {
    constexpr size_t kShortest = 3;
    if (!text || std::strlen(text) < kShortest) return nullptr;
    const auto fail = [&](const char* kind, const char* complaint) {
        (place ? *place : XAMLPlace(__FILE__, __LINE__))
            .Fail("UIEvent::CreateEvent: The ", kind, " data [", text, "] ", complaint);
        return nullptr;
    };
    if (*text != '[') return fail("given", "does not start with a '['");
    const char* end = std::strchr(text, ']');
    if (!end) return fail("given", "does not contain a ']'");

    // The beginning of a tag is enough.
    const std::string_view tag(text + 1, end);
    if (std::string_view("Kesk").starts_with(tag)) return OwnedPtr(new UIKeskLevelEvent);
    // The size must be passed because the tag is not terminated; the bracket and the name follow
    // it directly. For "[Game]Resume" the tag is "Game" and end + 1 points at "Resume".
    if (UTILS::StringsEqualCI(tag.data(), "Game", static_cast<unsigned>(tag.size()))) {
        return OwnedPtr(new UIGameLevelEvent(type, end + 1));
    }
    return fail("string", "is not of a valid type");
}

void UIGameLevelEvent::Trigger() {
    // Indexed by Type, so the entries must keep the order of that enum. The null stands at
    // onCancel, which sends nothing.
    static constexpr const RWS::CEventId* kMessages[] = {&MsgButtonOnClick, &MsgButtonOnBack, &MsgButtonOnRelease,
                                                         nullptr,           &MsgButtonOnNav,  &MsgButtonOnNav,
                                                         &MsgButtonOnNav,   &MsgButtonOnNav};
    if (const RWS::CEventId* message = kMessages[mType]) RWS::SendMsg(*message, mEventName.data());
}

}  // namespace Plova
