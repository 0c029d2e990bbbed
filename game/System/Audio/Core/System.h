// The one object between the game and the sound library. It owns the projects, groups, plain sources and reverb
// presets, and answers the library's requests for files from the projects that it holds.
//
// The game talks to the Manager and to relays; this is what they stand on. Results are Audio::Error, names ignore case.
// Main thread only: the library reads its files there too.
#pragma once

#include <optional>
#include <vector>

#include "game/QuorveFrameWork/Containers/STLList.h"
#include "game/QuorveFrameWork/ThreadSync.h"
#include "game/System/Audio/Core/Listener.h"
#include "game/System/Audio/Core/ReverbPreset.h"
#include "game/System/Audio/Files/FileHandle.h"
#include "game/System/Audio/Types.h"
#include "platform/sound/sound.h"

namespace Audio {

class AsyncDiskSoundProject;
class AsyncEventSource;
class DiskSoundProject;
class EventGroup;
class EventSource;
class SoundProject;
class Source;
struct AsyncQueueItem;
struct DiskStream;
struct MemoryStream;
struct SourceParams;

namespace Speaker {
enum Mode { Mono = 0, Stereo = 2, Quad, Surround, _5_1, _7_1, Prologic, NumModes };
}

struct MemoryParams {
    void* memPool;
    int memPoolLength;
    FMOD_MEMORY_ALLOCCALLBACK memAlloc;
    FMOD_MEMORY_REALLOCCALLBACK memRealloc;
    FMOD_MEMORY_FREECALLBACK memFree;
};

struct SystemCallbackInfo {
    FMOD_SYSTEM_CALLBACKTYPE type;
    void *commandData1, *commandData2;
};

class System {
public:
    static System* Init(int maxChannels, int flags, const MemoryParams* params);
    static void Free();
    static System* GetInstance() { return s_instance; }  // null before Init

    int Update(float seconds);  // once a tick

    // The library.
    FMOD::System* GetFMODSystem() const { return m_fmodSystem; }
    FMOD::EventSystem* GetFMODEventSystem() const { return m_fmodEventSystem; }
    FMOD::ChannelGroup* GetMasterChannel() const { return m_masterChannel; }
    int SetSpeakerMode(Speaker::Mode mode);
    int SetMasterVolume(float volume) { return m_masterChannel->setVolume(volume); }  // of the effects only
    float GetMasterVolume() const;
    int GetFMODSystemStats(StatsType type, Stats* stats);

    // Who is told of what is made and deleted.
    int SetCallback(FMOD_SYSTEM_CALLBACKTYPE, ICallbackSink* sink);
    ICallbackSink* GetCallback() const { return m_callback; }
    int TriggerCallback(CallbackType type, void* object) {
        return m_callback ? m_callback->Callback(type, object) : Fail;
    }

    // Groups. Each successful load is one reference. `data` is an event file's name, or with a length its bytes.
    EventGroup* LoadEventGroup(const char* data, const char* name, int length, bool fromDisk, bool autoDelete);
    EventGroup* LoadEventGroup(SoundProject* project);
    EventGroup* IsEventGroupLoaded(const char* name) const;
    EventSource* LoadFirstEventSourceFromAnyGroup(const char* eventName);  // in memory; the newest group first
    bool FreeEventGroup(EventGroup* group, bool release);                  // true when it is gone
    void FreeAllEventGroups();
    const ListUtils::STLList<EventGroup*>& GetEventGroups() const { return m_eventGroups; }

    // Groups from the disc are pending, and not found by name, until no project is loading any more.
    EventGroup* LoadAsyncEventGroup(const char* name, DiskSoundProject* project, bool autoDelete);
    bool IsEventGroupPending(const EventGroup* group) const { return m_pendingEventGroups.Find(group); }
    void RemovePendingEventGroup(EventGroup* group) { m_pendingEventGroups.Remove(group); }
    void RemoveAsyncPlayback(AsyncEventSource* source) { m_pendingAsyncPlaybacks.Remove(source); }
    bool IsAddedForAsyncPlayback(const AsyncEventSource* source) const { return m_pendingAsyncPlaybacks.Find(source); }
    AsyncEventSource* IsAddedForAsyncPlayback(const char* name) const;
    void CancelAsyncItemForEventSource(AsyncEventSource* source);

    // No source is deleted while a sound from the disc plays.
    bool CanDeleteEventSource(EventSource* source, bool queue);
    void CancelDeleteEventSource(EventSource* source) { m_pendingDeleteEventSources.Remove(source); }
    void IncStreamingSoundPlaying() { ++m_streamingSoundCount; }
    void DecStreamingSoundPlaying();
    bool IsStreamingSoundPlaying() const { return m_streamingSoundCount > 0; }

    // Sources that are updated until they need it no more.
    void AddUpdateSound(EventSource* source);
    void RemoveUpdateSound(EventSource* source) { m_updateSounds.Remove(source); }
    bool IsSoundInUpdateList(const EventSource* source) const { return m_updateSounds.Find(source); }

    // Plain sounds, without a project.
    Source* LoadSource(const char* name, int mode, SourceParams* params);
    Source* LoadSource(const void* data, int length, int mode, SourceParams* params);
    Source* LoadSource(FMOD::Sound* sound);
    void AddSource(Source* source) { m_sourceList.AddBack(source); }
    void FreeAllSources();
    void ChannelStart(FMOD::Channel* channel) { channel->setChannelGroup(m_masterChannel); }

    // Reverb. The first preset holds at once, later ones fade in over half a second.
    void AddReverbPreset(ReverbPreset* preset) { m_reverbPresets.AddBack(preset); }
    ReverbPreset* FindReverbPreset(const char* name) const;
    const ListUtils::STLList<ReverbPreset*>& GetReverbPresetList() const { return m_reverbPresets; }
    ReverbPreset* GetCurrentReverb() const { return m_currReverb; }  // where the next fade begins, also when it is off
    ReverbPreset* GetSelectedReverb() const;                         // what is heard, or will be; null when it is off
    int SetReverb(const char* name);                                 // null, "off" and "none" switch it off
    int SetReverbPreset(ReverbPreset* preset, bool interpolate);
    int InterpolateReverb(const ReverbPreset* from, const ReverbPreset* to, float t);
    static void SetupFMODReverb(const ReverbPreset* preset, FMOD_REVERB_PROPERTIES& properties);

    int GetNumListeners() const;
    Listener* GetListener(int id);
    Listener* GetDefaultListener() { return GetListener(0); }

    // Projects in memory take their image, which comes from new[]; null, and the image isn't taken, when it is damaged.
    SoundProject* LoadSoundProject(char* image, int length);
    void AddSoundProject(SoundProject* project) { m_soundProjects.AddBack(project); }
    void FreeSoundProject(SoundProject* project, bool destroy);
    // Projects on the disc live as long as a group or an open stream holds them.
    DiskSoundProject* LoadDiskSoundProject(const char* fileName);
    DiskSoundProject* LoadDiskSoundProject(FileHandle* openFile, const char* fileName);
    DiskSoundProject* LoadAsyncDiskSoundProject(const char* fileName);
    DiskSoundProject* FindDiskSoundProject(const char* fileName) const;
    void FreeDiskSoundProject(DiskSoundProject* project, bool destroy);
    void FreeAllSoundProjects();
    const MemoryStream* FindSoundProjectFile(const char* name) const;
    DiskStream* FindDiskSoundProjectFile(const char* name, DiskSoundProject** project) const;

    // Files.
    int SetFileSystemCallbacks(FileOpen open, FileClose close, FileRead read, FileSeek seek, int blockAlignment);
    int SetSynchronousDiskCallbacks(const DiskCallbacks& callbacks);
    int SetAsynchronousDiskCallbacks(const AsyncDiskCallbacks& callbacks);
    const DiskCallbacks& GetDisk() const { return m_disk; }
    const AsyncDiskCallbacks& GetAsyncDisk() const { return m_asyncDisk; }
    void SetPrintIOStatus(bool print) { m_printIOStatus = print; }

    // The banks on the disc that the library has open.
    void AddAsyncStream(DiskStream* stream);
    void RemoveAsyncStream(DiskStream* stream);
    void CancelAllAsyncStreams();
    bool AddPendingCloseAsyncStream(DiskStream* stream);  // any thread
    bool IsAsyncStreamingDisabled() const { return m_asyncStreamsDisabled; }
    void RemoveQueuedAsyncItem(AsyncQueueItem* item);

    // The game itself doesn't use these.
    float GetLastFrameInterval() const { return m_lastFrameInterval; }
    int SetMediaPath(const char* path);
    int GetMaxSoundRAM() const;
    bool ForceDeleteEventGroup(EventGroup* group, bool destroy);
    void AddAsyncPlayback(AsyncEventSource* source);
    int GetStreamingSoundPlayingCount() const { return m_streamingSoundCount; }
    Source* LoadStreamSource(const char* name, int mode, SourceParams* params);
    bool RemoveSource(Source* source, bool destroy);
    Source* IsSourceLoaded(const char* name) const;
    void ChannelEnd(FMOD::Channel*) {}
    ReverbPreset* GetReverbPreset(int index) const;
    int GetNumReverbPresets() const { return m_reverbPresets.GetSize(); }
    Listener* CreateListener();
    EventGroup* LoadEventGroupFromSoundProject(char* image, int length, SoundProject** project);  // always takes it
    int SetFileOpenCallback(FileOpen open) { return SetFileSystemCallbacks(open, m_fclose, m_fread, m_fseek, -1); }
    void LockDiskAccess() { m_diskAccessMutex.Lock(); }
    void UnlockDiskAccess() { m_diskAccessMutex.UnLock(); }
    bool IsPrintIOStatusEnabled() const { return m_printIOStatus; }
    bool CheckAsyncStream(const DiskStream* stream) const;
    int QueueAsyncItem(AsyncQueueItem* item);  // one at a time

private:
    static constexpr int kMaxListeners = 4;

    System(int maxChannels, int flags, const MemoryParams* params);
    ~System();
    void StartLibrary(int maxChannels, int flags);
    Source* KeepSource(Source* source, int loadResult);

    void UpdateAsync();
    void UpdateAsyncQueueItem();
    void FlushPendingAsyncGroups();
    void UpdateReverb(float seconds);
    void UpdateSounds();
    void UpdatePendingCloseDiskStreams();
    void UpdatePendingDeleteEventGroups();

    static FMOD_RESULT SFMODCallback(FMOD_SYSTEM*, FMOD_SYSTEM_CALLBACKTYPE type, void* data1, void* data2);
    static FMOD_RESULT SFileOpen(const char* name, int unicode, unsigned* fileSize, void** handle, void** user);
    static FMOD_RESULT SFileClose(void* handle, void* user);
    static FMOD_RESULT SFileRead(void* handle, void* buffer, unsigned size, unsigned* bytesRead, void* user);
    static FMOD_RESULT SFileSeek(void* handle, unsigned position, void* user);

    static inline System* s_instance = nullptr;

    FMOD::EventSystem* m_fmodEventSystem = nullptr;
    FMOD::System* m_fmodSystem = nullptr;
    FMOD::SoundGroup* m_allSounds = nullptr;
    FMOD::ChannelGroup* m_masterChannel = nullptr;
    std::optional<Listener> m_listeners[kMaxListeners];
    ICallbackSink* m_callback = nullptr;
    float m_lastFrameInterval = 0;

    ListUtils::STLList<SoundProject*> m_soundProjects;
    ListUtils::STLList<DiskSoundProject*> m_diskSoundProjects;
    ListUtils::STLList<AsyncDiskSoundProject*> m_pendingAsyncProjects;  // those of them that are still loading
    ListUtils::STLList<Source*> m_sourceList;
    ListUtils::STLList<EventGroup*> m_eventGroups, m_pendingEventGroups;
    ListUtils::STLList<EventSource*> m_pendingDeleteEventSources, m_updateSounds;
    ListUtils::STLList<AsyncEventSource*> m_pendingAsyncPlaybacks;
    int m_streamingSoundCount = 0;

    ListUtils::STLList<ReverbPreset*> m_reverbPresets;
    ReverbPreset *m_currReverb = nullptr, *m_targetReverb = nullptr;
    float m_currReverbInterpTime = 0;
    bool m_reverbOff = true;

    FileOpen m_fopen = nullptr;
    FileClose m_fclose = nullptr;
    FileRead m_fread = nullptr;
    FileSeek m_fseek = nullptr;
    DiskCallbacks m_disk{};
    AsyncDiskCallbacks m_asyncDisk{};
    std::vector<DiskStream*> m_activeAsyncStreams, m_pendingCloseAsyncStreams;
    AsyncQueueItem* m_currAsyncQueueItem = nullptr;
    ThreadSync::cLockObject m_diskAccessMutex;
    bool m_printIOStatus = false, m_asyncStreamsDisabled = false;
};

// Of the system or of a channel.
template <class Object>
int GetMemoryStats(Object* object, StatsType type, Stats* stats) {
    constexpr unsigned kAllKinds = 0xFFFFFFFF;
    if (!(type & StatsMemory)) return UnSupported;
    return object ? object->getMemoryInfo(kAllKinds, kAllKinds, &stats->totalMemoryUsed, stats->detailedUsage) : Fail;
}

// Each has left the list when its destructor runs.
template <class T>
void DeleteAll(ListUtils::STLList<T*>& owned) {
    while (T* first = owned.GetHead()) {
        owned.Remove(first);
        delete first;
    }
}

inline FMOD_VECTOR ToVector(const float* xyz) { return {xyz[0], xyz[1], xyz[2]}; }
inline void FromVector(const FMOD_VECTOR& vector, float* xyz) {
    xyz[0] = vector.x;
    xyz[1] = vector.y;
    xyz[2] = vector.z;
}

}  // namespace Audio
