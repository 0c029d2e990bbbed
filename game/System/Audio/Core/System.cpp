// The system's life and tick, its listeners and its plain sounds.
#include "game/System/Audio/Core/System.h"

#include "game/System/Audio/Core/Source.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace Audio {

System* System::Init(int maxChannels, int flags, const MemoryParams* params) {
    RWS_ASSERT(!s_instance, "Audio system alread initialized");
    // A second call gives back the first system and ignores its arguments.
    if (!s_instance) s_instance = new System(maxChannels, flags, params);
    return s_instance;
}

void System::Free() {
    // The pointer is cleared only after the delete, because destructors that run meanwhile, such
    // as that of Source, reach the system through GetInstance.
    delete s_instance;
    s_instance = nullptr;
}

System::System(int maxChannels, int flags, const MemoryParams* params) {
    constexpr unsigned kAllTypes = 0xFFFFFFFF;
    if (params) {
        // The library accepts its memory functions only before its first object is made, so this
        // comes ahead of StartLibrary.
        FMOD::Memory_Initialize(params->memPool, params->memPoolLength, params->memAlloc, params->memRealloc,
                                params->memFree, kAllTypes);
    }
    StartLibrary(maxChannels, flags);
    // The library starts with one listener, so number 0 is made here and CreateListener goes on
    // from 1.
    m_listeners[0].emplace().Create(0);
    m_fmodSystem->getMasterSoundGroup(&m_allSounds);
    m_fmodSystem->getMasterChannelGroup(&m_masterChannel);
    RWS_ASSERT(m_allSounds && m_masterChannel, "Audio error");
    SetReverb(nullptr);
}

// The event system comes first, since it supplies the plain system that the later calls use. The
// speaker mode has to be chosen before init.
void System::StartLibrary(int maxChannels, int flags) {
    FMOD::EventSystem_Create(&m_fmodEventSystem);
    RWS_ASSERT(m_fmodEventSystem, "Could not create FMOD EventSystem");
    m_fmodEventSystem->getSystemObject(&m_fmodSystem);
    SetSpeakerMode(Speaker::Prologic);

    FMOD_WII_INFO driver = {.dvdreadpriority = 3, .muteremotespeakerifnosound = 1, .audiolibsinitialized = 0};
    m_fmodEventSystem->init(maxChannels, static_cast<unsigned>(flags), &driver, 0);
    FMOD_ADVANCEDSETTINGS settings = {.cbsize = sizeof settings, .eventqueuesize = 256};
    const int result = m_fmodSystem->setAdvancedSettings(&settings);
    RWS_ASSERT(result == Ok, "Error initialize FMOD");
    unsigned version = 0;
    m_fmodSystem->getVersion(&version);
    RWS_ASSERT(version == FMOD_VERSION, "FMOD Version Mismatch");
    // The library's structures carry their own size in cbsize, and a mismatch between header and
    // library is caught by the version check above.
    m_fmodSystem->setUserData(this);
    m_fmodSystem->set3DSettings(1, 1, 1);
}

// Groups and sounds go before the projects, whose files they have open.
System::~System() {
    FreeAllSources();
    FreeAllEventGroups();
    UpdatePendingCloseDiskStreams();
    FreeAllSoundProjects();
    DeleteAll(m_reverbPresets);
    // Last, because the sources freed above still stop channels and release sounds in the library.
    m_fmodEventSystem->release();
}

int System::Update(float seconds) {
    m_lastFrameInterval = seconds;
    UpdateAsync();
    UpdateReverb(seconds);
    UpdateSounds();
    UpdatePendingCloseDiskStreams();
    UpdatePendingDeleteEventGroups();
    // The library's own update comes after the steps above, so it works with what they changed in
    // this tick.
    m_fmodEventSystem->update();
    return Ok;
}

void System::AddUpdateSound(EventSource* source) {
    // A source is listed once, however often it is added, so it gets one Update a tick.
    if (!IsSoundInUpdateList(source)) m_updateSounds.AddBack(source);
}

void System::UpdateSounds() {
    for (auto source = m_updateSounds.Backward(); !source.End(); ++source) {
        // The source only leaves the list here and isn't deleted; AddUpdateSound can put it back.
        if ((*source)->Update() == EventNoUpdateNeeded) m_updateSounds.Remove(*source);
    }
}

int System::SetSpeakerMode(Speaker::Mode mode) {
    return m_fmodSystem->setSpeakerMode(static_cast<FMOD_SPEAKERMODE>(mode));
}

float System::GetMasterVolume() const {
    RWS_ASSERT(m_masterChannel, "Audio error");
    float volume = 1;
    if (m_masterChannel) m_masterChannel->getVolume(&volume);
    return volume;
}

int System::SetMediaPath(const char* path) { return m_fmodEventSystem->setMediaPath(path); }

int System::GetMaxSoundRAM() const {
    int total = 0;
    m_fmodSystem->getSoundRAM(nullptr, nullptr, &total);
    return total;
}

int System::GetFMODSystemStats(StatsType type, Stats* stats) {
    int channels = 0, used = 0, most = 0;
    m_fmodSystem->getChannelsPlaying(&channels);
    FMOD::Memory_GetStats(&used, &most, true);
    stats->numActiveChannels = static_cast<unsigned>(channels);
    stats->RAMUsage = static_cast<unsigned>(used);
    stats->maxRAMAllocated = static_cast<unsigned>(most);
    stats->SRAMUsage = 0;
    // The fields above are filled whatever the type. Only the detailed memory figures need
    // StatsMemory, and without it the result is UnSupported.
    return GetMemoryStats(m_fmodSystem, type, stats);
}

int System::SetCallback(FMOD_SYSTEM_CALLBACKTYPE, ICallbackSink* sink) {
    // One sink serves both the library's events and the news of sounds made and deleted. Sources
    // report their deletion from their destructors, so the sink must last until Free or be
    // replaced by null before.
    m_callback = sink;
    return m_fmodSystem->setCallback(SFMODCallback);
}

FMOD_RESULT System::SFMODCallback(FMOD_SYSTEM*, FMOD_SYSTEM_CALLBACKTYPE type, void* data1, void* data2) {
    // The info lives on the stack, so a sink may use its address only during the call.
    SystemCallbackInfo info{type, data1, data2};
    if (s_instance) s_instance->TriggerCallback(CBT_AUDIO_SYSTEM, &info);
    return FMOD_OK;
}

Listener* System::CreateListener() {
    // The count of listeners is the next free number: with 1 present the new one gets 1 and the
    // count becomes 2. With 4 present the result is null.
    const int id = GetNumListeners();
    RWS_ASSERT(id < kMaxListeners, "Maximum number of listeners limit reached");
    if (id >= kMaxListeners) return nullptr;
    m_fmodEventSystem->set3DNumListeners(id + 1);
    m_listeners[id].emplace().Create(id);
    return GetListener(id);
}

int System::GetNumListeners() const {
    int count = 0;
    m_fmodSystem->get3DNumListeners(&count);
    return count;
}

Listener* System::GetListener(int id) {
    const bool inRange = id >= 0 && id < kMaxListeners;
    RWS_ASSERT(inRange, "Listener ID not in range");
    // Null also for a number in range whose listener hasn't been made.
    return inRange && m_listeners[id] ? &*m_listeners[id] : nullptr;
}

// Takes a new source over: after a good load it joins the list that the system frees, otherwise it
// is deleted at once. The deletion is reported to the sink in that case too, as the destructor
// does it.
Source* System::KeepSource(Source* source, int loadResult) {
    if (loadResult != Ok) {
        delete source;
        return nullptr;
    }
    AddSource(source);
    return source;
}

Source* System::LoadSource(const char* name, int mode, SourceParams* params) {
    auto* source = new Source;
    return KeepSource(source, source->Load(name, mode, params));
}

Source* System::LoadSource(const void* data, int length, int mode, SourceParams* params) {
    auto* source = new Source;
    return KeepSource(source, source->Load(data, length, mode, params));
}

Source* System::LoadStreamSource(const char* name, int mode, SourceParams* params) {
    auto* source = new Source;
    return KeepSource(source, source->LoadStream(name, mode, params));
}

// There is nothing to load, so this can't fail. The new source takes the sound over and releases
// it in its destructor.
Source* System::LoadSource(FMOD::Sound* sound) { return KeepSource(new Source(sound), Ok); }

bool System::RemoveSource(Source* source, bool destroy) {
    // The source must leave the list before it is deleted, or FreeAllSources would delete it
    // again. Without destroy it belongs to the caller from here on.
    m_sourceList.Remove(source);
    if (destroy) delete source;
    return true;
}

Source* System::IsSourceLoaded(const char* name) const {
    for (Source* source : m_sourceList) {
        char own[256];
        // The first match in the order of the list wins. The result still belongs to the system,
        // so the caller doesn't delete it.
        if (UTILS::StringsEqualCI(source->GetName(own, sizeof own), name)) return source;
    }
    return nullptr;
}

// Pointers that others hold to these sources are dead afterwards.
void System::FreeAllSources() { DeleteAll(m_sourceList); }

}  // namespace Audio
