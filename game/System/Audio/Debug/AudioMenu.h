// The debug menu's section "System/Audio", with the list of sounds and the statistics. The manager owns it.
#pragma once

#include <memory>
#include <vector>

#include "game/System/Audio/Types.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace Audio {

class ISource;
class Manager;

class AudioMenu {
public:
    explicit AudioMenu(Manager& manager);
    ~AudioMenu();

    void Track(CallbackType type, void* object);  // what the system makes and deletes
    void CollectAudioStats() const;               // each tick
    bool DebugDraw3DSounds() const { return m_debugDraw3DSounds; }

private:
    using Entry = RWS::DebugMenu::CEntry;
    struct Item {
        std::unique_ptr<RWS::DebugMenu::CCustomItem> item;
        const void* subject;  // the group or source that it goes with
    };

    void AddItem(const char* label, RWS::DebugMenu::CCustomItem* item, Entry* parent, const void* subject = nullptr);
    void AddReverbPresets();
    void AddSwitches(Manager& manager);
    void AddSoundEntry(ISource* source, const void* subject);
    static void PrintAudioStats(const Stats& stats);

    Entry *m_root, *m_soundListEntry, *m_globalSoundListEntry;
    std::vector<Item> m_items;
    bool m_showAudioStats = false, m_showCategoryStats = false, m_debugDraw3DSounds = false, m_debugTrackSounds = false;
};

}  // namespace Audio
