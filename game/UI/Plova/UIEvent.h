// How buttons speak to the game: a file gives them event strings, "[Game]Resume", and the text behind the tag goes out
// as the payload of one of four messages. It is a const char*, valid during the delivery only.
#pragma once

#include <string>

#include "game/QuorveFrameWork/Messages/CEventId.h"
#include "platform/rw/core/OwnedPtr.h"

namespace Plova {

class XAMLPlace;

inline RWS::CEventId MsgButtonOnClick;
inline RWS::CEventId MsgButtonOnRelease;  // accept is let go on it, or it loses the focus
inline RWS::CEventId MsgButtonOnBack;
inline RWS::CEventId MsgButtonOnNav;  // all four directions

class UIEvent {
public:
    enum Type { onClick, onBack, onRelease, onCancel, onNavUp, onNavDn, onNavLt, onNavRt };

    // Null for an empty or malformed string; the second is reported, at its place in a file if it has one.
    static OwnedPtr<UIEvent> CreateEvent(Type type, const char* text, const XAMLPlace* place = nullptr);
    virtual ~UIEvent() = default;
    virtual void Trigger() = 0;
};

// "[Game]"
class UIGameLevelEvent : public UIEvent {
public:
    UIGameLevelEvent(Type type, const char* name) : mType(type), mEventName(name) {}
    void Trigger() override;

private:
    Type mType;
    std::string mEventName;
};

// "[Kesk]": state graphs don't listen to buttons.
class UIKeskLevelEvent : public UIEvent {
public:
    void Trigger() override {}
};

}  // namespace Plova
