// From a sound's name to its source.
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <string>
#include <string_view>

#include "game/QuorveFrameWork/Files/FileSystem.h"
#include "game/QuorveFrameWork/Time.h"
#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Files/DiskSoundProject.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/misc/StringHash.h"

namespace Audio {

// Turns a name into a playable source. A name like "group/event" is looked for in the loaded
// group, else in a disc file named after the group, else in whatever group has the event; a name
// with two or more slashes is a full path and needs its group loaded beforehand. Sources are
// marked with a hash of the full name, by which LoadEventSourceDirect finds them again. Groups
// from disc hold on to their project, which LoadDiskEventGroup keeps alive while they are built.
static bool IsFullPath(const char* name) { return std::ranges::count(std::string_view(name), '/') >= 2; }

unsigned Manager::GetHash(const char* text, int length) {
    return UTILS::GetStringHashCI(text, static_cast<unsigned>(length));
}

// Both buffers must hold kNameSize characters. The cut is at the first slash: "Cars/Doors/Open"
// gives "Cars" plus the platform's postfix, and "Doors/Open". Without a slash the group is empty,
// the whole name is the event, and the result is false.
bool Manager::SplitGroupAndEventName(const char* name, char* groupName, char* eventName) {
    const char* slash = std::strchr(name, '/');
    *groupName = 0;
    if (slash)
        std::snprintf(groupName, kNameSize, "%.*s%s", static_cast<int>(slash - name), name, GetPlatformPostfix());
    std::snprintf(eventName, kNameSize, "%s", slash ? slash + 1 : name);
    return slash != nullptr;
}

EventSource* Manager::LoadEventSource(const char* name) {
    if (IsFullPath(name)) return LoadEventSourceDirect(name);
    char group[kNameSize], event[kNameSize];
    SplitGroupAndEventName(name, group, event);
    return LoadEventSource(name, group, event, nullptr);
}

EventSource* Manager::LightPrecacheEventSource(const char* name) {
    // Full paths aren't precached, so null here doesn't mean that the sound is missing.
    if (IsFullPath(name)) return nullptr;
    char group[kNameSize], event[kNameSize];
    SplitGroupAndEventName(name, group, event);
    // Asks FMOD for the event's information only, so the source isn't meant for playing.
    const ESLoadParams params = {FMOD_EVENT_RESOURCE_STREAMS, FMOD_EVENT_INFOONLY};
    return LoadEventSource(name, group, event, &params);
}

EventSource* Manager::LoadEventSource(const char* fullName, const char* groupName, const char* eventName,
                                      const ESLoadParams* params) {
    System& system = *System::GetInstance();
    // A name without a slash arrives with an empty group and goes straight to the search through
    // all groups.
    const bool anyGroup = !*groupName || UTILS::StringsEqual(groupName, "*");
    const std::string file = std::string(groupName) + ".snd";
    EventSource* sound = nullptr;
    // A loaded group has the last word: if it lacks the event, neither the disc nor other groups
    // are tried. It is also the only branch that heeds params.
    if (EventGroup* group = anyGroup ? nullptr : system.IsEventGroupLoaded(groupName)) {
        sound = group->LoadEventSource(eventName, true, params);
    } else if (!anyGroup && RWS::FileSystem::Exists(file.c_str(), nullptr, false, true)) {
        sound = LoadDiskEventSource(file.c_str(), eventName, true);
    } else {
        sound = system.LoadFirstEventSourceFromAnyGroup(eventName);
    }
    if (sound) sound->SetNameHash(UTILS::GetStringHashCI(fullName));
    return sound;
}

EventSource* Manager::LoadEventSourceDirect(const char* fullName) {
    char groupName[kNameSize], eventName[kNameSize];
    SplitGroupAndEventName(fullName, groupName, eventName);
    EventGroup* group = System::GetInstance()->IsEventGroupLoaded(groupName);
    RWS_ASSERT(group, "Full names can ONLY be used for pre-cached event groups!");
    if (!group) return nullptr;

    // The group keeps such sources, so each path gets only one.
    const unsigned hash = UTILS::GetStringHashCI(fullName);
    for (EventSource* known : group->GetEventSources()) {
        // A repeated request gets a clone, or the source itself if Clone chooses to reuse it, and
        // never adds a second entry for the path.
        if (known->GetNameHash() == hash) return known->Clone(true);
    }
    auto* sound = new EventSource(fullName, group->GetDefaultLoadParams(), group);
    // The group doesn't hold the source yet, so a failed one is deleted here.
    if (!sound->GetFMODEvent()) {
        delete sound;
        return nullptr;
    }
    // Set before the source joins the group, where the next request will look for this hash.
    sound->SetNameHash(hash);
    group->AddEventSource(sound);
    return sound;
}

EventSource* Manager::LoadDiskEventSource(const char* projectFile, const char* eventName, bool async) {
    EventGroup* group = LoadDiskEventGroup(projectFile, async, true);
    return group ? group->LoadEventSource(eventName, true, &kStreamedLoad) : nullptr;
}

EventGroup* Manager::LoadDiskEventGroup(const char* projectFile, bool async, bool autoDelete) {
    System& system = *System::GetInstance();
    DiskSoundProject* project =
        async ? system.LoadAsyncDiskSoundProject(projectFile) : system.LoadDiskSoundProject(projectFile);
    if (!project) return nullptr;
    project->AddRef();  // else it would go when the library closes its event file
    const uint32_t start = RWS::Time::GetTime();
    // The project is asked, not the async argument: LoadDiskSoundProject returns a project that is
    // already listed under the name, and that one may be asynchronous.
    EventGroup* group = project->IsAsync()
                            ? system.LoadAsyncEventGroup(projectFile, project, autoDelete)
                            : system.LoadEventGroup(project->projectFile.m_name.c_str(), nullptr, 0, true, autoDelete);
    DBG_SECTION(DCS_SOUND, "Eventgroup took: %dms", static_cast<int>(RWS::Time::GetTime() - start));
    RWS_ASSERT(group, "Unable to load event group");
    if (group) {
        group->SetAutoDelete(autoDelete);
        group->SetDefaultLoadParams(kStreamedLoad);
        // Must come before ReleaseRef, so that the group is tied to the project when the temporary
        // reference goes. Without a group, that release may be the project's last.
        group->SetParentProject(project);
    }
    project->ReleaseRef();
    return group;
}

// Always returns null, so a caller can clear its pointer in the same statement. The sound is
// stopped without a fade before it is deleted, and null is accepted.
EventSource* Manager::DeleteEventSource(EventSource* sound) {
    if (!sound) return nullptr;
    sound->Stop(false);
    sound->Delete();
    return nullptr;
}

}  // namespace Audio
