// What stands behind a project and its event groups: the event file, the bank, and the instances made from them.
#pragma once

#include <list>

#include "platform/sound/Bank.h"
#include "platform/sound/Instance.h"

namespace sound {

struct Project;

struct Folder : FMOD::EventGroup {
    Project* project = nullptr;
    std::string name;
    std::vector<Folder*> folders;
    std::vector<const EventFile::Event*> events;
    std::list<Instance> instances;
};

struct Project : FMOD::EventProject {
    explicit Project(EventFile read);

    const EventFile file;
    Bank bank;
    Folder root;
    std::vector<Folder> folders;
};

// What follows "folder/" in a path that begins so, else null.
const char* behindFolder(const char* path, const std::string& folder);

}  // namespace sound
