// A large picture that is read from the disc while the game runs on.
//
// All of them share one queue and are read one after the other, in the order of their requests. Every load ends in
// eReady, with a texture or without: wait for the state, never for the texture. Main thread only.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "platform/console/dvd.h"

struct RwRaster;
struct RwTexture;

namespace HUD {

class cAsyncTexture {
public:
    enum eState { eReady, eBusy, eReadGood, eReadBad };
    static constexpr size_t kQueueSize = 10;
    static constexpr uint32_t kLargestFile = 410048;

    cAsyncTexture() = default;
    explicit cAsyncTexture(const char* path);  // loads it unless the path is null
    ~cAsyncTexture() { Reset(); }
    cAsyncTexture(const cAsyncTexture&) = delete;
    cAsyncTexture& operator=(const cAsyncTexture&) = delete;

    // False when there is no such file, the queue is full or this one is loading. A picture that it holds stays until
    // the new one is there.
    bool Load(const char* path) { return Load(GetHandle(path)); }
    bool Load(int handle);
    static int GetHandle(const char* path) { return DVDConvertPathToEntrynum(path); }  // -1: none

    void Reset();  // frees the picture, and gives up a load
    void Flush();  // the same at the next Clean, unless it loads anew before

    static void Poll();   // once a picture: finishes a read and begins the next
    static void Clean();  // once a running tick

    bool IsLoading() const { return m_state != eReady; }
    RwTexture* GetTexture() const { return m_texture; }  // or null
    RwRaster* GetRaster() const;

private:
    static void StartLoadNextInQueue();
    static void callback(int result, DVDFileInfo* file, void* owner);
    bool BeginLoad();
    void Finalise();
    void LeaveQueue();
    void ForgetFlush();
    void Destroy();

    eState m_state = eReady;
    bool m_shouldDestroy = false;
    int m_handle = -1;
    DVDFileInfo m_file;
    std::vector<uint8_t> m_buffer;  // while it is read
    RwTexture* m_texture = nullptr;
};

}  // namespace HUD
