// Saved files, in the flash-memory folder.
//
// Every command returns at once and works on the file thread, one after the other; its result comes to the callback
// from host::RunCallbacks. Until then the file record and the buffer belong to the command. A file that is open for
// writing is a copy, which takes the old file's place in one step when it is closed: whenever the program or the
// machine stops, either the old file is there or the new one. A name is made of letters, digits, "_" and ".", doesn't
// begin with a dot, and may lie in one folder ("Debug/Dbg000003"), which is made when needed. A full or read-only disk
// is NAND_RESULT_FAILED, never one of the results that the game takes for a broken machine.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

enum NANDResult : int32_t {
    NAND_RESULT_OK = 0,
    NAND_RESULT_CORRUPT = -4,
    NAND_RESULT_ECC_CRIT = -5,
    NAND_RESULT_EXISTS = -6,
    NAND_RESULT_FAILED = -8,
    NAND_RESULT_NOEXISTS = -12,
    NAND_RESULT_AUTHENTICATION = -15,
    NAND_RESULT_UNKNOWN = -64,
};
enum NANDAccess : uint8_t { NAND_ACCESS_READ = 1, NAND_ACCESS_WRITE = 2 };
enum NANDPermission : uint8_t { NAND_PERMISSION_OWNER_READ_WRITE = 0x30 };

struct NANDFileInfo {
    std::string path;
    int32_t descriptor = -1;  // closed
    bool writing = false;
};
struct NANDCommandBlock {};
using NANDCallback = void (*)(int32_t result, NANDCommandBlock* block);

// Makes this program the one that writes here, until its end or the next call. False: another one is. On disks that
// know no locks, as some in a network, it is always true.
bool NANDLock();

// Whether there is room: answer bit 0x1 stands for no space (blocks of 16 KB), 0x2 for no inodes, 0 for enough of both.
int32_t NANDCheckAsync(uint32_t blocks, uint32_t inodes, uint32_t* answer, NANDCallback callback,
                       NANDCommandBlock* block);
int32_t NANDCreateAsync(const char* path, uint8_t permission, uint8_t attributes, NANDCallback callback,
                        NANDCommandBlock* block);
int32_t NANDOpenAsync(const char* path, NANDFileInfo* file, uint8_t access, NANDCallback callback,
                      NANDCommandBlock* block);
int32_t NANDReadAsync(NANDFileInfo* file, void* buffer, uint32_t length, NANDCallback callback,
                      NANDCommandBlock* block);
int32_t NANDWriteAsync(NANDFileInfo* file, const void* buffer, uint32_t length, NANDCallback callback,
                       NANDCommandBlock* block);
int32_t NANDCloseAsync(NANDFileInfo* file, NANDCallback callback, NANDCommandBlock* block);

// The same as above, since every write is a safe one; the copy buffer is not used. Cancelling leaves the old file and
// is right for a file opened in either way, also when nothing is open.
int32_t NANDSimpleSafeOpenAsync(const char* path, NANDFileInfo* file, uint8_t access, void* copyBuffer,
                                uint32_t copyBufferSize, NANDCallback callback, NANDCommandBlock* block);
int32_t NANDSimpleSafeCloseAsync(NANDFileInfo* file, NANDCallback callback, NANDCommandBlock* block);
int32_t NANDSimpleSafeCancelAsync(NANDFileInfo* file, NANDCallback callback, NANDCommandBlock* block);

// The names in a folder, sorted; at once.
std::vector<std::string> NANDListFolder(const char* folder);

// The file that the system's data management shows, as bytes: numbers and 16-bit texts are big-endian.
struct NANDBanner {
    uint8_t signature[4], flag[4];
    uint8_t iconSpeed[2];  // 2 bits for each of the 8 icons
    uint8_t reserved[22];
    uint8_t comment[2][64];
    uint8_t bannerTexture[24576];
    uint8_t iconTexture[8][4608];
};
static_assert(sizeof(NANDBanner) == 61600);

// Clears the record and fills in signature, flag, title and comment, which are cut at 31 characters.
void NANDInitBanner(NANDBanner* banner, uint32_t flag, const char16_t* title, const char16_t* comment);
