#include "game/System/Audio/Events/AsyncEventGroup.h"

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/AsyncEventSource.h"
#include "game/System/Core/Debug.h"

namespace Audio {

AsyncEventGroup::AsyncEventGroup(const char* name) {
    RWS_ASSERT(name && *name, "Invalid name");
    if (name) m_name = name;
    m_isLoadedFromDisk = true;
}

AsyncEventGroup::~AsyncEventGroup() { System::GetInstance()->RemovePendingEventGroup(this); }

int AsyncEventGroup::Init(FMOD::EventSystem* library, const char* data, const char* name, int length, bool,
                          bool autoDelete) {
    return EventGroup::Init(library, data, name, length, true, autoDelete);
}

EventSource* AsyncEventGroup::LoadEventSource(const char* name, bool, const ESLoadParams*) {
    auto* source = new AsyncEventSource;
    source->SetName(name);
    source->SetParent(this);
    AddEventSource(source);
    return source;
}

}  // namespace Audio
