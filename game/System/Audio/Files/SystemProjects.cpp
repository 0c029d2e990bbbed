// The system's sound projects, and the files that the library finds in them.
#include <climits>

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Files/DiskSoundProject.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace Audio {

// Keeps two lists of sound projects, those held in memory as one image and those read from disc,
// and looks up the files inside them by name, ignoring case. A memory project gets both of its
// files from the header of its image. A disc project keeps its file open, and an asynchronous one
// also waits in a pending list until UpdateAsync finds it finished. The two searches for files
// complement each other: one answers with memory streams, the other with disc streams.
static bool IsCalled(const std::string& own, const char* name) { return UTILS::StringsEqualCI(own.c_str(), name); }

// On success the project takes the image over through data. When the header can't be read, null
// comes back and the image still belongs to the caller.
SoundProject* System::LoadSoundProject(char* image, int length) {
    const std::optional<SPHeader> header = SPHeader::Read(image, static_cast<unsigned>(length));
    if (!header) return nullptr;
    // Offsets count from the start of the image: an entry with offset 64 and size 100 covers bytes
    // 64 to 163.
    const auto fileOf = [&](const SPFileEntry& entry) {
        return MemoryStream(entry.name, image + entry.offset, static_cast<int>(entry.size));
    };
    auto* project = new SoundProject;
    project->name = header->name;
    project->data.reset(image);
    project->projectFile = fileOf(header->entries[SPHeader::kEvents]);
    project->soundFile = fileOf(header->entries[SPHeader::kBank]);
    AddSoundProject(project);
    return project;
}

// Takes the image in every case: it is deleted here when the header is bad or a group of that name
// is loaded already, and otherwise goes to the new project. In those early cases *project isn't
// written, so the caller must have set it beforehand.
EventGroup* System::LoadEventGroupFromSoundProject(char* image, int length, SoundProject** project) {
    const std::optional<SPHeader> header = SPHeader::Read(image, static_cast<unsigned>(length));
    EventGroup* loaded = header ? IsEventGroupLoaded(header->name.c_str()) : nullptr;
    if (!header || loaded) {
        delete[] image;
        return loaded;
    }
    *project = LoadSoundProject(image, length);
    return LoadEventGroup(*project);
}

void System::FreeSoundProject(SoundProject* project, bool destroy) {
    m_soundProjects.Remove(project);
    if (destroy) delete project;
}

DiskSoundProject* System::LoadDiskSoundProject(const char* fileName) {
    if (DiskSoundProject* loaded = FindDiskSoundProject(fileName)) return loaded;
    FileHandle file;
    unsigned size = 0;
    return m_disk.open(fileName, &size, &file) == Ok && file.fsHandle ? LoadDiskSoundProject(&file, fileName) : nullptr;
}

// Takes the file, and closes it when it is damaged. Its length isn't known: reads beyond its end come short.
DiskSoundProject* System::LoadDiskSoundProject(FileHandle* openFile, const char* fileName) {
    // Made before the header is read, so that deleting the project is all the clean-up a damaged
    // file needs.
    auto* project = new DiskSoundProject(fileName, *openFile);
    unsigned start = 0, bytesRead = 0;
    char bytes[SPHeader::kSize];
    // The project may begin anywhere in the opened file. With a start of 2048 the header is read
    // at 2048 + kStart, and TakeHeader gets the same start.
    m_disk.getPos(openFile->fsHandle, start);
    m_disk.seek(openFile->fsHandle, start + SPHeader::kStart);
    m_disk.read(openFile->fsHandle, bytes, sizeof bytes, &bytesRead);
    const auto header = bytesRead == sizeof bytes ? SPHeader::Read(bytes, INT_MAX - SPHeader::kStart) : std::nullopt;
    if (!header) {
        delete project;
        return nullptr;
    }
    project->TakeHeader(*header, start);
    m_diskSoundProjects.AddBack(project);
    return project;
}

DiskSoundProject* System::LoadAsyncDiskSoundProject(const char* fileName) {
    // A project of this name that isn't asynchronous can't stand in for one that is, so the answer
    // is then null.
    if (DiskSoundProject* loaded = FindDiskSoundProject(fileName)) {
        RWS_ASSERT(loaded->IsAsync(), "FATAL ERROR: Duplicate sound bank with a different bank type!");
        return loaded->IsAsync() ? loaded : nullptr;
    }
    FileHandle file;
    unsigned size = 0;
    if (m_asyncDisk.open(fileName, &size, &file, false) != Ok) return nullptr;
    auto* project = new AsyncDiskSoundProject(fileName, file, size);
    // One list drives the loading, the other lets searches by name find the project at once, so a
    // second request for it while it loads opens nothing.
    m_pendingAsyncProjects.AddBack(project);
    m_diskSoundProjects.AddBack(project);
    return project;
}

void System::UpdateAsync() {
    UpdateAsyncQueueItem();
    for (AsyncDiskSoundProject* project : m_pendingAsyncProjects) {
        if (project->Update()) m_pendingAsyncProjects.Remove(project);
    }
    FlushPendingAsyncGroups();
}

DiskSoundProject* System::FindDiskSoundProject(const char* fileName) const {
    for (DiskSoundProject* project : m_diskSoundProjects) {
        if (IsCalled(project->name, fileName)) return project;
    }
    return nullptr;
}

void System::FreeDiskSoundProject(DiskSoundProject* project, bool destroy) {
    m_diskSoundProjects.Remove(project);
    // An unfinished project must leave this list too, or UpdateAsync would go on calling it after
    // its deletion.
    if (project->IsAsync()) m_pendingAsyncProjects.Remove(static_cast<AsyncDiskSoundProject*>(project));
    if (destroy) delete project;
}

void System::FreeAllSoundProjects() {
    // This list only refers to projects that m_diskSoundProjects also holds; deleting through both
    // would free them twice.
    m_pendingAsyncProjects.Clear();
    DeleteAll(m_soundProjects);
    DeleteAll(m_diskSoundProjects);
}

const MemoryStream* System::FindSoundProjectFile(const char* name) const {
    for (const SoundProject* project : m_soundProjects) {
        if (IsCalled(project->projectFile.m_name, name)) return &project->projectFile;
        if (IsCalled(project->soundFile.m_name, name)) return &project->soundFile;
    }
    for (const DiskSoundProject* project : m_diskSoundProjects) {
        if (project->IsAsync() && IsCalled(project->projectFile.m_name, name))
            return &static_cast<const AsyncDiskSoundProject*>(project)->memProjectFile;
    }
    return nullptr;
}

DiskStream* System::FindDiskSoundProjectFile(const char* name, DiskSoundProject** found) const {
    for (DiskSoundProject* project : m_diskSoundProjects) {
        // The event file of an asynchronous project is left out here, as FindSoundProjectFile
        // serves it from memory; its bank still comes from disc.
        const bool events = !project->IsAsync() && IsCalled(project->projectFile.m_name, name);
        if (!project->IsLoaded() || (!events && !IsCalled(project->soundFile.m_name, name))) continue;
        if (found) *found = project;
        return events ? &project->projectFile : &project->soundFile;
    }
    return nullptr;
}

}  // namespace Audio
