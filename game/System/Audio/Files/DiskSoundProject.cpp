/*
 * Keeps a project's file open for as long as the project exists, and loads asynchronous projects
 * as a state machine. The constructor starts the header read, SAsyncCallback judges what arrived,
 * and repeated calls of Update start the second read and report the end. That read begins in
 * Update and not in the callback, so no read starts from within another's completion.
 */
#include "game/System/Audio/Files/DiskSoundProject.h"

#include "game/System/Audio/Core/System.h"

namespace Audio {

DiskSoundProject::~DiskSoundProject() {
    if (handle.fsHandle) handle.fclose(handle.fsHandle);
}

void DiskSoundProject::ReleaseRef() {
    SProject::ReleaseRef();
    if (GetRefCount() <= 0) System::GetInstance()->FreeDiskSoundProject(this, true);
}

void DiskSoundProject::TakeHeader(const SPHeader& header, unsigned fileStart) {
    const auto describe = [&](DiskStream& stream, const SPFileEntry& entry) {
        stream.m_name = entry.name;
        stream.m_length = entry.size;
        // Offsets count from the project's name: with fileStart 0, an offset of 208 gives 0 + 20 +
        // 208 = 228, the first byte behind the header.
        stream.m_startFP = fileStart + SPHeader::kStart + entry.offset;
        stream.m_fsHandle = handle.fsHandle;
        stream.m_parentProject = this;
    };
    describe(projectFile, header.entries[SPHeader::kEvents]);
    describe(soundFile, header.entries[SPHeader::kBank]);
}

AsyncDiskSoundProject::AsyncDiskSoundProject(const char* fileName, const FileHandle& file, unsigned fileLength)
    : DiskSoundProject(fileName, file), m_fileLength(fileLength) {
    soundFile.m_isAsync = true;
    // A shorter file stays in eFailed, the initial state, so the first Update ends the loading.
    if (fileLength >= SPHeader::kEnd) Read(eReadingHeader, m_projectHeader, SPHeader::kEnd);
}

void AsyncDiskSoundProject::Read(eState state, char* buffer, unsigned size) {
    // Set before the read, because the completion may run inside it and move the state on.
    m_state = state;
    const AsyncDiskCallbacks& disk = System::GetInstance()->GetAsyncDisk();
    // This also overrides eLoaded, which the callback sets without looking at the byte count.
    if (disk.read(handle.fsHandle, buffer, size, nullptr, SAsyncCallback, this, false) != Ok) m_state = eFailed;
}

int AsyncDiskSoundProject::SAsyncCallback(void* project, char* buffer, int, int) {
    auto& self = *static_cast<AsyncDiskSoundProject*>(project);
    if (self.m_state == eReadingData) {
        self.m_state = eLoaded;
    } else if (const auto header = SPHeader::Read(buffer + SPHeader::kStart, self.m_fileLength - SPHeader::kStart)) {
        self.TakeHeader(*header, 0);
        self.m_state = eNeedsDataRead;
    } else {
        self.m_state = eFailed;
    }
    return Ok;
}

bool AsyncDiskSoundProject::Update() {
    if (m_state == eLoaded || m_state == eFailed) return true;
    if (m_state == eNeedsDataRead) {
        m_data.resize(projectFile.m_length);
        memProjectFile = MemoryStream(projectFile.m_name, m_data.data(), static_cast<int>(m_data.size()));
        Read(eReadingData, m_data.data(), projectFile.m_length);
    } else {
        System::GetInstance()->GetAsyncDisk().poll(handle.fsHandle);
    }
    return false;
}

}  // namespace Audio
