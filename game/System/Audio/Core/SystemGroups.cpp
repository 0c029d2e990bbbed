// The system's event groups: loaded, waiting for the disc, and with sources whose end is put off.
#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/AsyncEventGroup.h"
#include "game/System/Audio/Events/AsyncEventSource.h"
#include "game/System/Audio/Files/DiskSoundProject.h"
#include "game/System/Audio/Files/SoundProject.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace Audio {

// A length of 1 or more means that data is a block of memory, which has no name of its own, so
// name is required. With a smaller length data can itself be the key, as when a path is given
// without a name. A group already loaded under the key is shared, and data is not read again.
// Either way the caller gets one reference, which FreeEventGroup takes back.
EventGroup* System::LoadEventGroup(const char* data, const char* name, int length, bool fromDisk, bool autoDelete) {
    RWS_ASSERT(length < 1 || name, "Invalid parameters");
    if (length >= 1 && !name) return nullptr;
    const char* key = name ? name : data;
    EventGroup* group = IsEventGroupLoaded(key);
    if (!group) {
        group = new EventGroup;
        // The group enters the list only after Init succeeds, so a failed load leaves nothing
        // behind for IsEventGroupLoaded to find.
        if (group->Init(m_fmodEventSystem, data, key, length, fromDisk, autoDelete) != Ok) {
            delete group;
            return nullptr;
        }
        m_eventGroups.AddBack(group);
    }
    group->AddRef();
    return group;
}

// The project's name is the key, so loading the same project twice gives the same group with a
// second reference.
EventGroup* System::LoadEventGroup(SoundProject* project) {
    const MemoryStream& events = project->projectFile;
    return LoadEventGroup(events.m_data, project->name.c_str(), events.m_length, false, false);
}

// Case does not matter. A group whose name in FMOD differs from its own is found under either
// name. Groups still in m_pendingEventGroups are not searched.
EventGroup* System::IsEventGroupLoaded(const char* name) const {
    for (EventGroup* group : m_eventGroups) {
        if (UTILS::StringsEqualCI(group->GetName(), name)) return group;
        if (group->HasDifferentNameFromFMOD() && UTILS::StringsEqualCI(group->GetFMODName(), name)) return group;
    }
    return nullptr;
}

// Groups are added at the back, so going backward lets the group that joined the list last win
// when several hold an event of this name. Async groups are passed over.
EventSource* System::LoadFirstEventSourceFromAnyGroup(const char* eventName) {
    for (auto group = m_eventGroups.Backward(); !group.End(); ++group) {
        if ((*group)->IsAsync()) continue;
        if (EventSource* source = (*group)->LoadEventSource(eventName, true, nullptr)) return source;
    }
    return nullptr;
}

// True means that the group is gone and the pointer must not be used again. With two references
// the first call lowers the count to 1 and returns false, and the second deletes. Without release
// not even the count changes.
bool System::FreeEventGroup(EventGroup* group, bool release) {
    if (!release) return false;
    group->ReleaseRef();
    if (group->GetRefCount() > 0) return false;
    group->SetCustomData(nullptr);
    m_eventGroups.Remove(group);
    delete group;
    return true;
}

// With destroy the reference count is ignored, so other holders are left with a dead pointer.
// Without it the group is only freed, and stays in the list as an object.
bool System::ForceDeleteEventGroup(EventGroup* group, bool destroy) {
    if (!destroy) {
        group->Free();
        return true;
    }
    RWS_WARNING("Force deleting event group can have unwated consequences. Be careful. Force Deleteing Group : "
                << group->GetName());
    group->SetCustomData(nullptr);
    m_eventGroups.Remove(group);
    delete group;
    return true;
}

void System::FreeAllEventGroups() {
    DeleteAll(m_eventGroups);
    DeleteAll(m_pendingEventGroups);
}

EventGroup* System::LoadAsyncEventGroup(const char* name, DiskSoundProject* project, bool autoDelete) {
    RWS_ASSERT(project->IsAsync(), "Cannot load async EventGroup from a non-async project!");
    if (EventGroup* loaded = IsEventGroupLoaded(name)) return loaded;
    auto* group = new AsyncEventGroup(name);
    group->SetAutoDelete(autoDelete);
    group->SetParentProject(project);
    group->AddRef();
    m_pendingEventGroups.AddBack(group);
    return group;
}

// A group whose file is damaged is flushed too, so that its sounds learn that they will never come.
void System::FlushPendingAsyncGroups() {
    // Nothing is flushed while even one async project is still waiting, so all the pending groups
    // are handled in the same pass.
    if (m_pendingAsyncProjects.GetSize() > 0) return;
    for (EventGroup* group : m_pendingEventGroups) {
        DiskSoundProject* project = FindDiskSoundProject(group->GetName());
        // This stays Fail when the project is not found, is not async or has not loaded. The group
        // still moves to the loaded list below.
        int result = Fail;
        if (project && project->IsAsync() && project->IsLoaded()) {
            const MemoryStream& events = static_cast<AsyncDiskSoundProject*>(project)->memProjectFile;
            result = group->Init(m_fmodEventSystem, events.m_data, project->name.c_str(), events.m_length, false,
                                 group->IsAutoDelete());
        }
        RWS_ASSERT(result == Ok, "Could not load event group!");
        for (AsyncEventSource* source : m_pendingAsyncPlaybacks) {
            if (source->GetParent() == group) RemoveAsyncPlayback(source);
        }
        // Once the group is no longer pending, EventSource::IsReady answers EventCannotLoad
        // instead of EventLoading for an event that cannot be fetched.
        RemovePendingEventGroup(group);
        m_eventGroups.AddBack(group);
    }
}

void System::AddAsyncPlayback(AsyncEventSource* source) {
    if (!IsAddedForAsyncPlayback(source)) m_pendingAsyncPlaybacks.AddBack(source);
}

AsyncEventSource* System::IsAddedForAsyncPlayback(const char* name) const {
    for (AsyncEventSource* source : m_pendingAsyncPlaybacks) {
        if (UTILS::StringsEqualCI(source->GetName(), name)) return source;
    }
    return nullptr;
}

// True lets the caller delete at once. While a streaming sound plays the answer is false, and with
// queue set the source is remembered for UpdatePendingDeleteEventGroups. A source already queued
// also gets false, which keeps it from being queued twice.
bool System::CanDeleteEventSource(EventSource* source, bool queue) {
    if (m_pendingDeleteEventSources.Find(source)) return false;
    if (queue && IsStreamingSoundPlaying()) m_pendingDeleteEventSources.AddBack(source);
    return !IsStreamingSoundPlaying();
}

// A group from the disc goes with its last source.
void System::UpdatePendingDeleteEventGroups() {
    if (IsStreamingSoundPlaying() || IsAsyncThreadActive()) return;
    for (EventSource* source : m_pendingDeleteEventSources) {
        // The source has to leave the queue first, because Delete asks CanDeleteEventSource, which
        // refuses whatever it still finds there.
        CancelDeleteEventSource(source);
        source->Delete();
    }
}

void System::DecStreamingSoundPlaying() {
    --m_streamingSoundCount;
    RWS_ASSERT(m_streamingSoundCount >= 0, "Bad ref decrement!");
}

}  // namespace Audio
