// A group whose project is read from the disc. It hands out sources at once, a new one for each request.
#pragma once

#include "game/System/Audio/Events/EventGroup.h"

namespace Audio {

class AsyncEventGroup : public EventGroup {
public:
    explicit AsyncEventGroup(const char* name);
    ~AsyncEventGroup() override;

    int Init(FMOD::EventSystem* library, const char* data, const char* name, int length, bool fromDisk,
             bool autoDelete) override;
    EventSource* LoadEventSource(const char* name, bool, const ESLoadParams*) override;
    bool IsAsync() const override { return true; }
};

}  // namespace Audio
