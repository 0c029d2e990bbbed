// The unit in which sound is shipped: an event file and its bank of waves, behind a header.
//
// A ".snd" file, or a resource, is 20 bytes that mean nothing here; the project's name in 64 bytes; for each of the two
// files its size, its offset from that name's start (little-endian) and its name in 64 bytes; then the data.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "game/System/Audio/Core/RefCountedObject.h"
#include "game/System/Audio/Files/MemoryStream.h"

namespace Audio {

struct SPFileEntry {
    unsigned size, offset;
    std::string name;  // as the library asks for it
};

struct SPHeader {
    static constexpr unsigned kStart = 20, kSize = 208, kEnd = kStart + kSize, kNameSize = 64;
    enum { kEvents, kBank };

    // From its kSize bytes. Nothing when the event file is empty, or a file ends more than `length` from their start.
    static std::optional<SPHeader> Read(const char* bytes, unsigned length);

    std::string name;
    SPFileEntry entries[2];
};

class SProject : public RefCountedObject {};

// A project in memory. It lives only while its group is loaded from it.
class SoundProject : public SProject {
public:
    std::string name;
    std::unique_ptr<char[]> data;
    MemoryStream projectFile, soundFile;
};

}  // namespace Audio
