// The lines of a comma-separated file behind its header. A file that is missing has none.
#pragma once

#include <memory>

#include "game/QuorveFrameWork/Files/CReader.h"
#include "game/QuorveFrameWork/Files/FileSystem.h"

namespace Audio {

class SettingsFile : public CSV::CReader {
public:
    explicit SettingsFile(const char* name) : CReader(nullptr, 0) {
        uint32_t size = 0;
        if (RWS::FileSystem::Exists(name, nullptr, false, true)) m_text.reset(RWS::FileSystem::LoadFile(name, &size));
        CReader::operator=(CReader(m_text.get(), size));
        ReadLine();
    }

private:
    std::unique_ptr<char[]> m_text;
};

}  // namespace Audio
