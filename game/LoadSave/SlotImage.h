// A save slot's whole file: the slot's head, the block of the full group, the block of the auto group, zeroes.
//
// The image stays in memory between saves, because an auto-save leaves the full group's block as it was.
#pragma once

#include <array>
#include <span>

#include "game/LoadSave/SlotInfo.h"

namespace LoadSave {

class SlotImage {
public:
    static constexpr int kSize = 65536;

    std::span<const uint8_t, kSize> GetBytes() const { return m_bytes; }
    SlotInfo GetInfo() const { return SlotInfo::Read(m_bytes.data()); }

    // Writes the persistent data as it is now. False, with nothing changed, when there is no room for it.
    bool Write(const SlotInfo& info, bool autoOnly);

    // Whether the bytes are a slot's file that this game can read, as far as its head tells.
    static bool IsSlot(std::span<const uint8_t> bytes);
    // The head of such a file. It has no checksum: where its flags deny a profile with sound blocks, the name decides.
    static SlotInfo ReadInfo(std::span<const uint8_t> bytes);
    // Puts what the file holds in place of the persistent data. A damaged block of the auto group only costs that
    // group. False when the file is damaged; the persistent data is empty then.
    bool Load(std::span<const uint8_t> bytes);

private:
    std::array<uint8_t, kSize> m_bytes{};
    int m_fullLength = 0;  // of the full group's block
};

}  // namespace LoadSave
