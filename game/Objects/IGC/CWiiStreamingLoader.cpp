/*
 * Each piece takes two calls of ReadFile: one starts the read, AsyncReadCB notes how it went, and
 * a later call gives the size. Between them m_canRead is false, which keeps a second read from
 * starting.
 */
#include "game/Objects/IGC/CWiiStreamingLoader.h"

#include <algorithm>
#include <utility>

#include "game/System/FileSystem/GCNDVD.h"

namespace IGC {

CWiiStreamingLoader::~CWiiStreamingLoader() {
    if (m_fileInfo.entry >= 0) DVDClose(&m_fileInfo);
}

bool CWiiStreamingLoader::FileOpen(const char* path, unsigned position) {
    m_filePos = position;
    m_failed = !DVDOpen(path, &m_fileInfo);
    m_fileSize = m_fileInfo.length;
    return !m_failed;
}

unsigned CWiiStreamingLoader::ReadFile(void* buffer, unsigned size) {
    constexpr unsigned kAlignment = 32;
    if (!m_canRead || m_failed) return 0;
    // The exchange clears the flag, so a piece is reported once and the call after that starts the
    // next read.
    if (std::exchange(m_finishedReading, false)) return m_readSize;
    const unsigned left = m_fileSize - std::min(m_filePos, m_fileSize);
    // With 70 bytes left it asks for 96. A full piece isn't rounded, so the caller's size should
    // itself be a multiple of 32.
    m_readSize = left < size ? (left + kAlignment - 1) / kAlignment * kAlignment : size;
    // Must come before the read starts, because the callback sets it again.
    m_canRead = false;
    if (!GCNDVDFileReadAsync(&m_fileInfo, buffer, static_cast<int>(m_readSize), static_cast<int>(m_filePos),
                             AsyncReadCB, this)) {
        m_failed = true;
    }
    m_filePos += m_readSize;
    return 0;
}

void CWiiStreamingLoader::AsyncReadCB(int result, DVDFileInfo*, void* loader) {
    auto& self = *static_cast<CWiiStreamingLoader*>(loader);
    self.m_finishedReading = self.m_canRead = true;
    self.m_failed = result < 0;
}

}  // namespace IGC
