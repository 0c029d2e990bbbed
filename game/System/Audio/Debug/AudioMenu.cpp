/*
 * Builds the audio section of the debug menu and keeps it in step with the sounds that exist. The
 * constructor lays out the fixed entries, and Track then adds and removes entries as the system
 * reports groups and sources. Custom items are owned by one vector, where each may carry the
 * address of the object it shows, so that it can be dropped when that object goes. The statistics
 * are a separate path: they are fetched and printed on the screen only while their switch is on.
 */
#include "game/System/Audio/Debug/AudioMenu.h"

#include <string>

#include "game/System/Audio/Core/Source.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Debug/MenuItems.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/Types/VideoMode.h"

namespace Audio {

namespace Menu = RWS::DebugMenu;

// The three entries are initialised in the order in which the class declares them, and each serves
// as parent for the next, so that order must stay. The manager is taken as a parameter and used
// directly for its mixers and switches.
AudioMenu::AudioMenu(Manager& manager)
    : m_root(Menu::Add("Audio", Menu::Add("System"))),
      m_soundListEntry(Menu::Add("Sound List", m_root)),
      m_globalSoundListEntry(Menu::Add("Global Sounds", m_soundListEntry)) {
    AddReverbPresets();
    Entry* categories = Menu::Add("Sound Categories", m_root);
    for (int i = 0; i < Categories::Count; ++i) {
        const auto category = static_cast<Categories::Types>(i);
        AddItem(Manager::GetCategoryName(category), new CategoryVolumeItem(category), categories);
    }
    Entry* mixers = Menu::Add("Mixer Settings", m_root);
    for (const MixerSettings* mixer : manager.m_mixerSettings)
        AddItem(mixer->name.c_str(), new MixerItem(mixer), mixers);
    AddSwitches(manager);
}

// The menu entries are removed before m_items is destroyed, since members go only after this body
// has run. The menu therefore does not keep entries whose items are already deleted.
AudioMenu::~AudioMenu() { Menu::Remove("Audio", Menu::Add("System")); }

// Takes ownership of item, while the menu receives only the bare pointer. Items without a subject
// stay until the menu itself is destroyed, because Track erases by subject.
void AudioMenu::AddItem(const char* label, Menu::CCustomItem* item, Entry* parent, const void* subject) {
    m_items.push_back({std::unique_ptr<Menu::CCustomItem>(item), subject});
    Menu::Add(label, item, parent);
}

void AudioMenu::AddReverbPresets() {
    Entry* presets = Menu::Add("Reverb Presets", m_root);
    for (ReverbPreset* preset : System::GetInstance()->GetReverbPresetList()) {
        Entry* folder = Menu::Add(preset->name.c_str(), presets);
        ForEachReverbValue([&](const char* label, auto value, auto) { Menu::Add(label, preset->*value, folder); });
        // The item keeps the name and not the pointer, so SetReverb looks the preset up again.
        // Reapplying the current preset starts a fade whose two ends are both that preset, which
        // brings in its edited numbers.
        AddItem("Reapply This Preset", new ReverbPresetItem(preset->name), folder);
    }
}

void AudioMenu::AddSwitches(Manager& manager) {
    Menu::Add("(Debug) WiiMote Speaker Enable", EventSource::s_enableWiiMoteAudio, m_root);
    Menu::Add("(Debug) Play WiiMote Audio Through TV", EventSource::s_playWiiMoteThroughTV, m_root);
    Menu::Add("(Debug) Enable Music", manager.m_enableMusic, m_root);
    Menu::Add("(Debug) Music Volume", Manager::s_categoryVolumes[Categories::Music], m_root, 0, 1);
    Menu::Add("(Debug) Show Audio Stats", m_showAudioStats, m_root);
    Menu::Add("(Debug) Show Audio Categories Stats", m_showCategoryStats, m_root);
    Menu::Add("(Debug) Show 3D Sounds", m_debugDraw3DSounds, m_root);
    Menu::Add("(Debug) Track Sounds", m_debugTrackSounds, m_root);
    AddItem("(Debug) Restart Wii Controller", new RestartWiiControllerItem, m_root);
}

// What goes leaves the list also when tracking has been switched off meanwhile.
void AudioMenu::Track(CallbackType type, void* object) {
    // The object is already being destroyed at this point, so only its address is compared and
    // nothing in it is read.
    if (type == CBT_EVENT_SOURCE_DELETING || type == CBT_SOUND_DELETING || type == CBT_EVENT_GROUP_DELETING)
        std::erase_if(m_items, [&](const Item& item) { return item.subject == object; });
    if (!m_debugTrackSounds) return;
    // The untyped pointer is handed on as the subject beside the cast one, because a cast to the
    // ISource base may change the address and the deleting call would then not match.
    if (type == CBT_EVENT_SOURCE_CREATING) AddSoundEntry(static_cast<EventSource*>(object), object);
    if (type == CBT_SOUND_CREATING) AddSoundEntry(static_cast<Source*>(object), object);
    if (type != CBT_EVENT_GROUP_CREATING) return;
    auto* group = static_cast<EventGroup*>(object);
    // A folder is made only once for a name, so a second group with the same name shares the first
    // one's folder.
    if (!m_soundListEntry->Find(group->GetName()))
        AddItem(group->GetName(), new SoundGroupItem(group), m_soundListEntry, group);
}

// Sources of the default type go to the global list. Events go into the folder of their group, so
// their parent must be set before the creating callback is sent. If the group has no folder, for
// instance because it was created before tracking was switched on, the event is not listed.
void AudioMenu::AddSoundEntry(ISource* source, const void* subject) {
    if (source->GetSoundType() == SoundTypeDefault) {
        char name[1024];
        static_cast<Source*>(source)->GetName(name, sizeof name);
        return AddItem(name, new SoundSourceItem(source), m_globalSoundListEntry, subject);
    }
    const auto& event = *static_cast<EventSource*>(source);
    Entry* group = m_soundListEntry->Find(event.GetParent()->GetName());
    for (int index = 0; group; ++index) {
        const std::string label = std::string(event.GetName()) + ':' + std::to_string(index);
        // Several instances of an event can exist at once, so a number makes the label unique:
        // with "Step:0" and "Step:1" taken, the next one becomes "Step:2".
        if (!group->Find(label.c_str())) return AddItem(label.c_str(), new SoundSourceItem(source), group, subject);
    }
}

void AudioMenu::CollectAudioStats() const {
    if (!m_showAudioStats) return;
    Stats stats;
    if (System::GetInstance()->GetFMODSystemStats(StatsDetailed, &stats) == Ok) PrintAudioStats(stats);
}

void AudioMenu::PrintAudioStats(const Stats& stats) {
    constexpr float kLeft = 320, kIndented = kLeft + 20;
    constexpr double kKilobyte = 1024;
    const auto height = static_cast<float>(gREVCurrentEFBHeight);
    int lines = 0;
    // Each call moves down one line, so it must be called exactly once for each print. At a height
    // of 480 the first line is at 48 and the next ones at 67 and 86, because the step of 19.2 is
    // cut to 19.
    const auto nextLine = [&] {
        return static_cast<float>(static_cast<int>(0.1f * height) + lines++ * static_cast<int>(0.04f * height));
    };
    const CPUUsage& cpu = stats.cpuUsage;
    DebugLib::PrintXY(kLeft, nextLine(), "Audio Stats");
    DebugLib::PrintXY(kIndented, nextLine(), "Total Active Channels : %d", static_cast<int>(stats.numActiveChannels));
    DebugLib::PrintXY(kIndented, nextLine(), "Total CPU Usage : %0.2f", static_cast<double>(cpu.total));
    DebugLib::PrintXY(kIndented, nextLine(), "DSP CPU Usage : %0.2f", static_cast<double>(cpu.dsp));
    DebugLib::PrintXY(kIndented, nextLine(), "Stream CPU Usage : %0.2f", static_cast<double>(cpu.stream));
    DebugLib::PrintXY(kIndented, nextLine(), "Update CPU Usage : %0.2f", static_cast<double>(cpu.update));
    DebugLib::PrintXY(kLeft, nextLine(), "Main RAM Usage");
    DebugLib::PrintXY(kIndented, nextLine(), "Total Usage : %0.2f KB", stats.RAMUsage / kKilobyte);
    DebugLib::PrintXY(kIndented, nextLine(), "Maximum Used : %0.2f KB", stats.maxRAMAllocated / kKilobyte);
}

}  // namespace Audio
