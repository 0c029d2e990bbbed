// Reads a loose file of the disc from front to back, one piece at a time, without ever waiting.
#pragma once

#include "platform/console/dvd.h"

namespace IGC {

class CWiiStreamingLoader {
public:
    CWiiStreamingLoader() = default;
    CWiiStreamingLoader(const CWiiStreamingLoader&) = delete;
    CWiiStreamingLoader& operator=(const CWiiStreamingLoader&) = delete;
    ~CWiiStreamingLoader();  // a read under way writes nothing any more

    bool FileOpen(const char* path, unsigned position);
    // One call asks for a piece and a later one gives its size; all others give 0. The last piece is padded to 32
    // bytes. The buffer must stay the same meanwhile.
    unsigned ReadFile(void* buffer, unsigned size);
    bool HasFailed() const { return m_failed; }  // nothing more will come

private:
    static void AsyncReadCB(int result, DVDFileInfo* file, void* loader);

    DVDFileInfo m_fileInfo;
    unsigned m_filePos = 0, m_readSize = 0, m_fileSize = 0;
    bool m_finishedReading = false, m_canRead = true, m_failed = false;
};

}  // namespace IGC
