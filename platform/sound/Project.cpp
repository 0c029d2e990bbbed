/*
 * Builds a tree of folders from an event file and answers the FMOD calls that look up groups and
 * events in it. Paths are followed folder by folder, without regard to case. The event that is
 * found gets an instance, which lives in its folder's list until it is freed or the project is
 * released.
 */
#include "platform/sound/Project.h"

#include <strings.h>

#include "platform/sound/Engine.h"

namespace sound {

// The file must be set before the bank, which takes its name from it. The folders get their full
// number at once, because pointers to them are kept and growth would break these.
Project::Project(EventFile read)
    : file(std::move(read)), bank(engine().files, engine().mediaPath + file.bank), folders(file.groups.size()) {
    for (size_t i = 0; i < folders.size(); ++i) {
        const EventFile::Group& group = file.groups[i];
        folders[i].project = this;
        folders[i].name = group.name;
        (group.parent == EventFile::kNoParent ? root : folders[group.parent]).folders.push_back(&folders[i]);
    }
    // These pointers lead into the project's own file, so they last as long as the folders.
    for (const EventFile::Event& event : file.events) folders[event.group].events.push_back(&event);
}

const char* behindFolder(const char* path, const std::string& folder) {
    // An equal start means that the path has at least this many characters, so path[length] can be
    // read. With the folder "guns", "Guns/Shot" gives "Shot", while "gunship/Shot" and plain
    // "guns" give null.
    const size_t length = std::char_traits<char>::length(folder.c_str());
    return path && strncasecmp(path, folder.c_str(), length) == 0 && path[length] == '/' ? path + length + 1 : nullptr;
}

}  // namespace sound

namespace FMOD {
namespace {

using sound::give;

sound::Folder& folderOf(EventGroup* group) { return static_cast<sound::Folder&>(*group); }
sound::Project& projectOf(EventProject* project) { return static_cast<sound::Project&>(*project); }

}  // namespace

FMOD_RESULT EventGroup::getEvent(const char* name, FMOD_EVENT_MODE mode, Event** event) {
    give(event, nullptr);
    const sound::Folder& self = folderOf(this);
    for (int i = 0; name && i < std::ssize(self.events); ++i)
        if (strcasecmp(self.events[i]->name.c_str(), name) == 0) return getEventByIndex(i, mode, event);
    // The first folder that fits decides: if the event isn't in it, its siblings aren't tried. A
    // null name fits none and ends as not found.
    for (sound::Folder* folder : self.folders)
        if (const char* rest = sound::behindFolder(name, folder->name)) return folder->getEvent(rest, mode, event);
    return FMOD_ERR_EVENT_NOTFOUND;
}

FMOD_RESULT EventGroup::getEventByIndex(int index, FMOD_EVENT_MODE mode, Event** event) {
    give(event, nullptr);
    sound::Folder& self = folderOf(this);
    if (index < 0 || index >= std::ssize(self.events)) return FMOD_ERR_INVALID_PARAM;
    if (mode & FMOD_EVENT_INFOONLY) {
        // One instance for information is shared by all who ask for the same event, and it is not
        // loaded. Other modes make a new one at each call.
        for (sound::Instance& instance : self.instances)
            if (instance.infoOnly && instance.index == index) return give(event, &instance);
        return give(event, &self.instances.emplace_back(self, index, true));
    }
    // A list keeps the other instances in place, so handles given out earlier stay good.
    sound::Instance& instance = self.instances.emplace_back(self, index, false);
    const FMOD_RESULT result =
        instance.load(mode & FMOD_EVENT_NONBLOCKING ? sound::Instance::kLater : sound::Instance::kWhole);
    if (result == FMOD_OK) return give(event, &instance);
    self.instances.pop_back();
    return result;
}

FMOD_RESULT EventGroup::getNumEvents(int* count) { return give(count, int(folderOf(this).events.size())); }
FMOD_RESULT EventGroup::getNumGroups(int* count) { return give(count, int(folderOf(this).folders.size())); }

FMOD_RESULT EventGroup::getGroupByIndex(int index, bool, EventGroup** group) {
    give(group, nullptr);
    const std::vector<sound::Folder*>& folders = folderOf(this).folders;
    return index >= 0 && index < std::ssize(folders) ? give(group, folders[index]) : FMOD_ERR_INVALID_PARAM;
}

FMOD_RESULT EventGroup::freeEventData(Event* event, bool) {
    // Only the address is compared, so an event of another folder changes nothing and still gives
    // FMOD_OK. Instances for information stay, since others may hold them.
    folderOf(this).instances.remove_if(
        [&](const sound::Instance& other) { return &other == event && !other.infoOnly; });
    return FMOD_OK;
}

FMOD_RESULT EventProject::release() {
    // This destroys the project, so no member may be touched afterwards.
    sound::engine().projects.remove_if([this](const EventProject& other) { return &other == this; });
    return FMOD_OK;
}

FMOD_RESULT EventProject::getInfo(int* index, const char** name) {
    int before = 0;
    // The search has no end test: the project must be in the engine's list. Its index drops when
    // an earlier one is released.
    for (auto other = sound::engine().projects.begin(); &*other != this; ++other) ++before;
    give(index, before);
    return give(name, projectOf(this).file.project.c_str());
}

FMOD_RESULT EventProject::getEvent(const char* path, FMOD_EVENT_MODE mode, Event** event) {
    // The root has folders but no events, so a path needs at least one folder name.
    return projectOf(this).root.getEvent(path, mode, event);
}

FMOD_RESULT EventProject::getNumGroups(int* count) { return projectOf(this).root.getNumGroups(count); }

FMOD_RESULT EventProject::getGroupByIndex(int index, bool cacheEvents, EventGroup** group) {
    return projectOf(this).root.getGroupByIndex(index, cacheEvents, group);
}

}  // namespace FMOD
