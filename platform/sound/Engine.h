// What stands behind the event system and its system: the owner of everything in the layer.
#pragma once

#include <list>

#include "platform/sound/Mixer.h"
#include "platform/sound/Project.h"
#include "platform/sound/speakers/Speakers.h"

namespace sound {

// A sound outside any project: a wave, or else a user stream.
struct PlainSound : FMOD::Sound {
    std::string name;
    FMOD_MODE mode = FMOD_2D;
    Wave wave;
    UserStream stream;
    std::vector<Voice*> voices;
};

struct Engine {
    FMOD::EventSystem eventSystem;
    FMOD::System system;
    FMOD::SoundGroup soundGroup;
    FileSystem files;
    std::string mediaPath;
    int listeners = 1;
    uint32_t chance = 1;  // its own, so that sounds don't change the game's luck
    uint64_t starts = 0;

    Speakers speakers;
    Mixer mixer;
    std::list<Group> groups;
    std::list<Voice> plainVoices;
    std::list<PlainSound> sounds;
    std::list<Project> projects;  // last: their instances leave the mixer and the groups as they go
};

Engine& engine();

}  // namespace sound
