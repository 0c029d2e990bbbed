// Whole files of the flash memory, read and written in the background.
//
// Jobs run one after the other; each is a chain of the console's commands and tells its result on the main thread, from
// host::RunCallbacks. A file that is written takes the old one's place only when it is complete. When a command says
// that the memory itself is broken, the console's fatal-error screen ends the game.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

#include "platform/console/nand.h"

namespace LoadSave::FlashFile {

struct Result {
    int32_t open = NAND_RESULT_OK;  // of a check or a creation: its only answer
    int32_t moved = 0;              // bytes, or an error
    int32_t close = NAND_RESULT_FAILED;
    bool notMade = false;            // of a write: the file was missing and could not be created
    uint32_t missing = 0;            // of a check: the answer bits
    std::span<const uint8_t> bytes;  // that were read or written; valid during the callback
};
using Done = std::function<void(const Result& result)>;

void CheckSpace(uint32_t blocks, uint32_t inodes, Done done);
void Create(const char* path, Done done);
void Read(const char* path, uint32_t size, Done done);
// Writes to the beginning of the file; what lies behind stays. A missing file is made, unless only an existing one is
// meant. close is OK only when everything was written.
enum Target { Any, Existing };
void Write(const char* path, std::span<const uint8_t> bytes, Target target, Done done);

// The jobs come to their ends, but nobody hears of them any more.
void Forget();

}  // namespace LoadSave::FlashFile
