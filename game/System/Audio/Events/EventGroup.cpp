#include "game/System/Audio/Events/EventGroup.h"

#include <utility>

#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Files/SoundProject.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace Audio {

// Visits the folders of a project or folder, each before those in it, until one answers true.
template <class Parent, class Visit>
static bool VisitFolders(Parent& parent, Visit visit) {
    int count = 0;
    parent.getNumGroups(&count);
    for (int i = 0; i < count; ++i) {
        FMOD::EventGroup* folder = nullptr;
        parent.getGroupByIndex(i, false, &folder);
        if (folder && (visit(*folder) || VisitFolders(*folder, visit))) return true;
    }
    return false;
}

// Fetches each event of a project: visit(folder, event, its name).
template <class Visit>
static void FetchAllEvents(FMOD::EventProject& project, FMOD_EVENT_MODE mode, Visit visit) {
    VisitFolders(project, [&](FMOD::EventGroup& folder) {
        int count = 0;
        folder.getNumEvents(&count);
        for (int i = 0; i < count; ++i) {
            FMOD::Event* event = nullptr;
            const int result = folder.getEventByIndex(i, mode, &event);
            RWS_ASSERT(result != FMOD_ERR_MEMORY, "Out of memory! Sound could not be loaded!");
            RWS_ASSERT(result == Ok || result == FMOD_ERR_MEMORY, "Error loading sound. Error Code: " << result);
            const char* name = nullptr;
            if (event && event->getInfo(nullptr, &name, nullptr) == FMOD_OK) visit(folder, event, name);
        }
        return false;
    });
}

int EventGroup::Init(FMOD::EventSystem* library, const char* data, const char* name, int length, bool fromDisk,
                     bool autoDelete) {
    m_name = name;
    RWS_ASSERT(m_name.size() < SPHeader::kNameSize, "Buffer overflow");
    m_isLoadedFromDisk = fromDisk;
    m_autoDelete = autoDelete;
    FMOD_EVENT_LOADINFO info = {sizeof info, static_cast<unsigned>(length)};
    const int result = library->load(data, length ? &info : nullptr, &m_fmodProject);
    if (!m_fmodProject) {
        RWS_WARNING("EventGroup::Init failed to load: " << m_name);
        return result;
    }
    m_differentFMODName = !UTILS::StringsEqualCI(GetFMODName(), GetName());
    m_fmodProject->setUserData(this);
    System::GetInstance()->TriggerCallback(CBT_EVENT_GROUP_CREATING, this);
    return result;
}

// The library's project may still have the parent's file open.
void EventGroup::Free() {
    System::GetInstance()->TriggerCallback(CBT_EVENT_GROUP_DELETING, this);
    DeleteAll(m_soundSources);
    if (m_fmodProject) std::exchange(m_fmodProject, nullptr)->release();
    SetParentProject(nullptr);
}

const char* EventGroup::GetFMODName() const {
    const char* name = nullptr;
    if (m_fmodProject) m_fmodProject->getInfo(nullptr, &name);
    return name;
}

EventSource* EventGroup::LoadEventSource(const char* name, bool recursive, const ESLoadParams* params) {
    if (EventSource* loaded = IsEventSourceLoaded(name)) return loaded->Clone(true);
    FMOD::Event* event = LoadFMODEvent(name, recursive, params);
    return event ? CreateEventSource(event, params ? params : &m_defaultParams) : nullptr;
}

FMOD::Event* EventGroup::LoadFMODEvent(const char* name, bool recursive, const ESLoadParams* params) {
    if (!m_fmodProject || !name) return nullptr;
    if (!*name) {
        if (recursive) RWS_WARNING("Sound name should not be empty. Returning NULL ... ");
        return nullptr;
    }
    const FMOD_EVENT_MODE mode = (params ? *params : m_defaultParams).mode;
    FMOD::Event* event = nullptr;
    if (m_fmodProject->getEvent(name, mode, &event) == FMOD_OK || !recursive) return event;
    VisitFolders(*m_fmodProject, [&](FMOD::EventGroup& folder) { return folder.getEvent(name, mode, &event) == Ok; });
    return event;
}

int EventGroup::CacheAllEventSources(const ESLoadParams* params) {
    if (!m_fmodProject) return Ok;
    if (!params) params = &m_defaultParams;
    FetchAllEvents(*m_fmodProject, params->mode, [&](FMOD::EventGroup& folder, FMOD::Event* event, const char* name) {
        if (IsEventSourceLoaded(name)) {
            folder.freeEventData(event);
        } else {
            CreateEventSource(event, params);
        }
    });
    return Ok;
}

int EventGroup::DebugGetAllEventNames(int& count, const char** names) const {
    if (!m_fmodProject) return Fail;
    FetchAllEvents(*m_fmodProject, FMOD_EVENT_INFOONLY, [&](FMOD::EventGroup&, FMOD::Event*, const char* name) {
        if (names) {
            *names++ = name;
        } else {
            ++count;
        }
    });
    return Ok;
}

EventSource* EventGroup::IsEventSourceLoaded(const char* name) const {
    for (EventSource* source : m_soundSources) {
        if (name && UTILS::StringsEqualCI(source->GetName(), name)) return source;
    }
    return nullptr;
}

EventSource* EventGroup::CreateEventSource(FMOD::Event* event, const ESLoadParams* params) {
    auto* source = new EventSource(event, params);
    source->SetParent(this);
    AddEventSource(source);
    System::GetInstance()->TriggerCallback(CBT_EVENT_SOURCE_CREATING, source);
    return source;
}

bool EventGroup::RemoveEventSource(EventSource* source, bool destroy) {
    m_soundSources.Remove(source);
    if (destroy) delete source;
    if (m_autoDelete && m_isLoadedFromDisk && m_soundSources.GetSize() == 0)
        System::GetInstance()->FreeEventGroup(this, true);
    return true;
}

void EventGroup::PlayAll(Channel::Type channel) {
    for (EventSource* source : m_soundSources) source->Play(channel, false);
}

void EventGroup::StopAll() {
    for (EventSource* source : m_soundSources) source->Stop(false);
}

// Two streams may bring the same group: what the relays hold moves on to the newer resource.
void EventGroup::SetCustomData(RWS::CResource* bank) {
    for (int i = 0; i < m_bankHolders; ++i) {
        if (m_customData) m_customData->DecRefCount();
        if (bank) bank->IncRefCount();
    }
    m_customData = bank;
}

void EventGroup::HoldBank() {
    ++m_bankHolders;
    if (m_customData) m_customData->IncRefCount();
}

void EventGroup::ReleaseBank() {
    --m_bankHolders;
    if (m_customData) m_customData->DecRefCount();
}

void EventGroup::SetParentProject(SProject* project) {
    if (project) project->AddRef();
    if (m_parentProject) m_parentProject->ReleaseRef();
    m_parentProject = project;
}

}  // namespace Audio
