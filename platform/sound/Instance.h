// What stands behind an event: a voice for each of its layers, in a channel group of their own.
#pragma once

#include "platform/sound/EventFile.h"
#include "platform/sound/Voice.h"

namespace sound {

struct Folder;
struct Instance;

struct Knob : FMOD::EventParameter {
    const EventFile::Parameter& definition() const;

    Instance* instance = nullptr;
    int index = 0;
    float value = 0;
};

struct Instance : FMOD::Event {
    enum Loading { kLater, kBeginning, kWhole };

    Instance(Folder& parent, int indexInParent, bool forInformation);
    ~Instance();

    FMOD_RESULT load(Loading loading);
    FMOD_EVENT_STATE loadingState() const;

    // With the lock held.
    bool isPlaying() const;
    void makeRoom();
    void passToVoices();
    FMOD_EVENT_INFO times() const;

    Folder& folder;
    const int index;
    const EventFile::Event& definition;
    const bool infoOnly;
    Group group;
    std::vector<Voice> voices;
    std::vector<Knob> knobs;

    float volume = 1;
    bool paused = false;
    FMOD_VECTOR position{}, velocity{}, orientation{};
    int fadeMilliseconds, routing = -1;
    uint64_t startNumber = 0;  // 0: never started
};

}  // namespace sound
