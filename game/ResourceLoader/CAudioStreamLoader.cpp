/*
 * Wraps a loaded sound project in a resource that frees the project when it is destroyed. Both
 * loaders share CSoundResource::Load, which fails without a running audio system; only
 * CAudioStreamLoader then makes the result a bank.
 */
#include "game/ResourceLoader/CAudioStreamLoader.h"

#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/EventGroup.h"

namespace ResourceLoader {

namespace {

class CSoundResource : public RWS::CResource {
public:
    static CSoundResource* Load(const RWS::ResourceSource& source) {
        if (!Audio::System::GetInstance()) return nullptr;
        Audio::EventGroup* group = Audio::LoadSoundProject(nullptr, source.stream, source.size);
        return group ? new CSoundResource(group, source.size) : nullptr;
    }

    ~CSoundResource() override {
        // The system may have ended, or been told to delete the group by force.
        const Audio::System* system = Audio::System::GetInstance();
        // Must come before any use of the group: the pointer is only looked up here, as it may
        // lead to a group that is gone.
        if (!system || !system->GetEventGroups().Find(GetGroup())) return;
        // Cleared only if it still names this resource, so that another owner's data stays.
        if (GetGroup()->GetCustomData() == this) GetGroup()->SetCustomData(nullptr);
        Audio::FreeSoundProject(GetGroup());
    }

    // Lets the group lead back to its resource. The name set here is kept, because the manager
    // fills in its own only where none is set.
    void BecomeBank() {
        GetGroup()->SetCustomData(this);
        if (const char* name = GetGroup()->GetFMODName()) SetName(name);
    }

private:
    using CResource::CResource;
    Audio::EventGroup* GetGroup() const { return static_cast<Audio::EventGroup*>(m_data); }
};

}  // namespace

RWS::CResource* CAudioStreamLoader::Load(const RWS::ResourceSource& source) {
    CSoundResource* resource = CSoundResource::Load(source);
    if (resource) resource->BecomeBank();
    return resource;
}

RWS::CResource* CAudioCuesStreamLoader::Load(const RWS::ResourceSource& source) { return CSoundResource::Load(source); }

}  // namespace ResourceLoader
