/*
 * Opens the waves of a bank one by one and remembers how each attempt ended. Asking for a wave
 * only makes its slot; open or the next update tries to open it, and later updates read it on.
 */
#include "platform/sound/Bank.h"

#include <bit>
#include <cstring>

#include "platform/host/host.h"

namespace sound {

static_assert(std::endian::native == std::endian::little, "banks and event files are read as they lie");

const Bank::Slot* Bank::find(uint16_t index) const {
    const auto found = m_slots.find(index);
    return found == m_slots.end() ? nullptr : &found->second;
}

Bank::Slot& Bank::open(uint16_t index) {
    Slot& slot = want(index);
    if (slot.tried) return slot;
    // Set before the outcome is known, so a wave that fails is neither tried nor logged again.
    slot.tried = true;
    slot.result = openWave(index, slot.wave);
    if (slot.result != FMOD_OK)
        host::log("Wave " + std::to_string(index) + " of the sound bank " + m_name + " can't be read");
    return slot;
}

FMOD_RESULT Bank::openWave(uint16_t index, Wave& wave) {
    std::shared_ptr<File> file = m_file.lock();
    // The file is opened anew only when no wave holds it any more.
    if (!file) m_file = file = File::open(m_system, m_name);
    if (!file) return FMOD_ERR_FILE_NOTFOUND;
    struct {
        char mark[4];
        uint32_t waves;
    } head;
    Wave::Entry entry;
    // Entry 2 lies at 8 + 2 * 16 = 40. The sum is taken in 64 bits, so a large offset can't wrap
    // round and seem to fit the file.
    if (!file->read(0, &head, sizeof head) || std::memcmp(head.mark, "SBK2", 4) != 0 || index >= head.waves ||
        !file->read(sizeof head + index * sizeof entry, &entry, sizeof entry) ||
        uint64_t(entry.offset) + entry.bytes > file->size())
        return FMOD_ERR_FILE_BAD;
    return wave.open(file, entry);
}

void Bank::update() {
    for (auto& [index, slot] : m_slots) {
        if (slot.tried)
            slot.wave.readOn();
        else
            open(index);
    }
}

}  // namespace sound
