// The line to a developer's computer: mailbox words in both directions, and 8192 bytes that are written for it.
//
// A program there listens on a Unix socket, and the environment variable FIVE_DOMAINS_HIO2 gives its path; without the
// variable no device is found. Everything goes in frames: u8 kind (0: mailbox word, 1: shared memory), u32 word or
// offset, u32 size, and so many bytes, all in the machine's own order. The callbacks come on a thread of the line's
// own; all else belongs to the main thread.
#pragma once

#include <cstdint>

inline constexpr uint32_t kHIO2SharedMemory = 8192;

using HIO2EnumCallback = bool (*)(int32_t deviceType);  // false: that was enough
using HIO2Callback = void (*)();

bool HIO2Init();
bool HIO2EnumDevices(HIO2EnumCallback callback);
// A handle, or -1 when nobody listens. `receive` says that a word is waiting, `disconnect` that the line is gone. There
// is one line: opening it anew closes the one before.
int32_t HIO2Open(int32_t deviceType, HIO2Callback receive, HIO2Callback disconnect);

bool HIO2ReadMailbox(int32_t handle, uint32_t* word);  // false: none is waiting
// False when the line is gone; a computer that takes nothing for some seconds counts as gone.
bool HIO2WriteMailbox(int32_t handle, uint32_t word);
bool HIO2Write(int32_t handle, uint32_t offset, const void* data, uint32_t size);
