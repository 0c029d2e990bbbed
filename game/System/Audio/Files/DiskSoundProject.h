// Sound projects whose bank stays on the disc. The file is open as long as somebody holds the project.
#pragma once

#include <string>
#include <vector>

#include "game/System/Audio/Files/DiskStream.h"
#include "game/System/Audio/Files/SoundProject.h"

namespace Audio {

class DiskSoundProject : public SProject {
public:
    DiskSoundProject(const char* fileName, const FileHandle& file) : name(fileName), handle(file) {}
    ~DiskSoundProject() override;

    void ReleaseRef() override;  // the last one frees it
    virtual bool IsAsync() const { return false; }
    virtual bool IsLoaded() const { return true; }
    void TakeHeader(const SPHeader& header, unsigned fileStart);

    std::string name;  // of the ".snd" file
    FileHandle handle;
    DiskStream projectFile, soundFile;  // where they lie; the library reads through copies
};

// Reads its header at once, and in the next tick the event file, which must lie right behind it, into memory.
class AsyncDiskSoundProject : public DiskSoundProject {
public:
    AsyncDiskSoundProject(const char* fileName, const FileHandle& file, unsigned fileLength);

    bool IsAsync() const override { return true; }
    bool IsLoaded() const override { return m_state == eLoaded; }
    bool Update();  // true when it has loaded or failed

    MemoryStream memProjectFile;

private:
    enum eState { eReadingHeader, eNeedsDataRead, eReadingData, eLoaded, eFailed };

    void Read(eState state, char* buffer, unsigned size);
    static int SAsyncCallback(void* project, char* buffer, int bytes, int status);

    eState m_state = eFailed;
    unsigned m_fileLength;
    char m_projectHeader[SPHeader::kEnd] = {};
    std::vector<char> m_data;
};

}  // namespace Audio
