// One loaded project of sound events, and the owner of the sources that were made from it.
//
// The system owns the groups. One from the disc that is auto-delete frees itself with its last source.
#pragma once

#include <string>

#include "game/System/Audio/Core/RefCountedObject.h"
#include "game/System/Audio/EventSource.h"

namespace FMOD {
class EventProject;
}
namespace RWS {
class CResource;
}

namespace Audio {

class SProject;

class EventGroup : public RefCountedObject {
public:
    ~EventGroup() override { Free(); }

    // `data` is the event file's name, or with a length its bytes.
    virtual int Init(FMOD::EventSystem* library, const char* data, const char* name, int length, bool fromDisk,
                     bool autoDelete);
    void Free();
    virtual bool IsAsync() const { return false; }
    void SetEventErrorCode(Error) {}

    // Null params are the group's own. A source that is there and busy gives a clone.
    virtual EventSource* LoadEventSource(const char* name, bool recursive, const ESLoadParams* params);
    FMOD::Event* LoadFMODEvent(const char* name, bool recursive, const ESLoadParams* params);
    int CacheAllEventSources(const ESLoadParams* params);
    EventSource* IsEventSourceLoaded(const char* name) const;
    EventSource* CreateEventSource(FMOD::Event* event, const ESLoadParams* params);
    void AddEventSource(EventSource* source) { m_soundSources.AddBack(source); }
    bool RemoveEventSource(EventSource* source, bool destroy);  // the group may be gone afterwards
    const ListUtils::STLList<EventSource*>& GetEventSources() const { return m_soundSources; }
    EventSource* GetFirstEvent() const { return m_soundSources.GetHead(); }
    void PlayAll(Channel::Type channel = Channel::Free);
    void StopAll();
    // Without an array it adds their number to the count; with one it fills that.
    int DebugGetAllEventNames(int& count, const char** names) const;

    // The resource that it came from stays in memory while relays hold it.
    void SetCustomData(RWS::CResource* bank);
    RWS::CResource* GetCustomData() const { return m_customData; }
    void HoldBank();
    void ReleaseBank();
    void SetParentProject(SProject* project);

    const char* GetName() const { return m_name.c_str(); }
    const char* GetFMODName() const;  // the project's own; null without one
    bool HasDifferentNameFromFMOD() const { return m_differentFMODName; }
    FMOD::EventProject* GetFMODProject() const { return m_fmodProject; }
    const ESLoadParams* GetDefaultLoadParams() const { return &m_defaultParams; }
    void SetDefaultLoadParams(const ESLoadParams& params) { m_defaultParams = params; }
    bool IsAutoDelete() const { return m_autoDelete; }
    void SetAutoDelete(bool autoDelete) { m_autoDelete = autoDelete; }
    bool IsLoadedFromDisk() const { return m_isLoadedFromDisk; }
    bool IsStreaming() const { return m_isLoadedFromDisk; }

protected:
    std::string m_name;
    bool m_isLoadedFromDisk = false;

private:
    FMOD::EventProject* m_fmodProject = nullptr;
    ListUtils::STLList<EventSource*> m_soundSources;
    bool m_autoDelete = false, m_differentFMODName = false;
    ESLoadParams m_defaultParams;
    SProject* m_parentProject = nullptr;
    RWS::CResource* m_customData = nullptr;
    int m_bankHolders = 0;
};

}  // namespace Audio
