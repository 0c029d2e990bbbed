// The waves of a project, read when they are first wanted and kept from then on. Its file is open only while they are.
//
// Little-endian: "SBK2"; u32 waves x {u32 offset, bytes, loop start, loop end}; then the waves, each a whole sound
// file.
#pragma once

#include <map>

#include "platform/sound/Wave.h"

namespace sound {

class Bank {
public:
    struct Slot {
        Wave wave;
        bool tried = false;
        FMOD_RESULT result = FMOD_OK;
        uint64_t lastStart = 0;  // the number of the start that chose it last
    };

    Bank(const FileSystem& system, std::string name) : m_system(system), m_name(std::move(name)) {}

    Slot& want(uint16_t index) { return m_slots[index]; }  // the next update opens it
    const Slot* find(uint16_t index) const;                // null if nobody has wanted it
    Slot& open(uint16_t index);
    void update();

private:
    FMOD_RESULT openWave(uint16_t index, Wave& wave);

    const FileSystem& m_system;
    std::string m_name;
    std::weak_ptr<File> m_file;  // shared by the waves that are being read
    std::map<uint16_t, Slot> m_slots;
};

}  // namespace sound
