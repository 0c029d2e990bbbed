// The entries of the debug menu's sound section that are more than a number or a switch.
#pragma once

#include <string>
#include <utility>

#include "game/System/Audio/Types.h"
#include "game/System/DebugMenu/CCustomItem.h"

namespace Audio {

class EventGroup;
class ISource;
struct MixerSettings;

struct CategoryVolumeItem : RWS::DebugMenu::CCustomItem {
    explicit CategoryVolumeItem(Categories::Types category) : type(category) {}
    void TextFunc(char* text, int size) override;
    void EditFunc(int step) override;

    Categories::Types type;
};

struct MixerItem : RWS::DebugMenu::CCustomItem {
    explicit MixerItem(const MixerSettings* settings) : mixer(settings) {}
    void EditFunc(int) override;

    const MixerSettings* mixer;
};

// A preset's numbers are heard only when it is applied again.
struct ReverbPresetItem : RWS::DebugMenu::CCustomItem {
    explicit ReverbPresetItem(std::string preset) : name(std::move(preset)) {}
    void EditFunc(int) override;

    std::string name;
};

struct RestartWiiControllerItem : RWS::DebugMenu::CCustomItem {
    void EditFunc(int) override;
};

// Shows who holds the group's resource, and the group.
struct SoundGroupItem : RWS::DebugMenu::CCustomItem {
    explicit SoundGroupItem(EventGroup* group) : egroup(group) {}
    void TextFunc(char* text, int size) override;

    EventGroup* egroup;
};

// Plays and stops a source.
struct SoundSourceItem : RWS::DebugMenu::CCustomItem {
    explicit SoundSourceItem(ISource* source) : soundSource(source) {}
    void TextFunc(char* text, int size) override;
    void EditFunc(int) override;

    ISource* soundSource;
};

// Has the active zone play a sound.
struct StreamingSoundItem : RWS::DebugMenu::CCustomItem {
    void EditFunc(int) override;

    std::string streamName, soundName;
};

void ReverbEditFunc(const char* presetName);  // applies it, and closes the menu
const char* StreamStatusString(unsigned index);
const char* PlayModeString(unsigned index);

// The depth of traced calls. The trace itself prints nothing.
inline int s_indent = 0;
inline void BegFunc(const char*) { ++s_indent; }
inline void EndFunc() { s_indent -= s_indent > 0; }

}  // namespace Audio
