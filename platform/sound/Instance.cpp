/*
 * Plays events: an instance has one voice for each layer of its definition and one knob for each
 * parameter. Setters store their value in the instance, and those that matter to sounding voices
 * then call passOn, which works out volume, pause and position for all voices under the lock.
 * Starting an event loads its waves, ends its own earlier playback, makes room among instances of
 * the same event, and then chooses a wave for each layer and hands the voices to the mixer. Start
 * numbers, counted in the engine, tell which instance is oldest and which wave was used last.
 */
#include "platform/sound/Instance.h"

#include <strings.h>

#include <algorithm>

#include "platform/sound/Engine.h"

namespace sound {
namespace {

// By chance, but never the same twice in a row.
Wave& chooseWave(const EventFile::Layer& layer, Bank& bank) {
    const auto lastStartOf = [&](uint16_t wave) { return bank.open(wave).lastStart; };
    const size_t count = layer.waves.size();
    // The wave with the highest start number is the one used last; among equals the first counts.
    const size_t last = size_t(std::ranges::max_element(layer.waves, {}, lastStartOf) - layer.waves.begin());
    uint32_t& chance = engine().chance;
    chance = chance * 1664525 + 1013904223;
    // The step is between 1 and count - 1, so it can't come back to the same place. With three
    // waves, the last at place 2 and a step of 2, the choice is (2 + 2) % 3 = 1. A single wave
    // takes no step, which also avoids a division by zero.
    const size_t further = count > 1 ? 1 + (chance >> 16) % (count - 1) : 0;
    Bank::Slot& slot = bank.open(layer.waves[(last + further) % count]);
    // Event::start has already raised the counter, so this is the number of the start under way.
    slot.lastStart = engine().starts;
    return slot.wave;
}

}  // namespace

const EventFile::Parameter& Knob::definition() const { return instance->definition.parameters[index]; }

// Voices and knobs get their final number here. Pointers to them are given out or kept by the
// mixer, so neither vector may grow later. The definition is a reference into the project, which
// has to outlive the instance.
Instance::Instance(Folder& parent, int indexInParent, bool forInformation)
    : folder(parent),
      index(indexInParent),
      definition(*parent.events[index]),
      infoOnly(forInformation),
      voices(definition.layers.size()),
      knobs(definition.parameters.size()),
      fadeMilliseconds(int(std::lround(definition.fadeSeconds * 1000))) {
    group.parent = &engine().mixer.surroundings.master;
    group.isOfEvent = true;
    for (int i = 0; i < std::ssize(knobs); ++i) {
        // The knob finds its way back through this pointer, so an instance must not be moved or
        // copied once built.
        knobs[i].instance = this;
        knobs[i].index = i;
        knobs[i].value = definition.parameters[i].start;
    }
}

// At once and without a fade, since the voices are about to go.
Instance::~Instance() { stop(true); }

FMOD_RESULT Instance::load(Loading loading) {
    Bank& bank = folder.project->bank;
    for (const EventFile::Layer& layer : definition.layers) {
        for (const uint16_t wave : layer.waves) {
            // With kLater the waves are only asked for, and errors show up later in loadingState.
            // Otherwise each is opened here and the first failure ends the call; kWhole also reads
            // all the data.
            Bank::Slot& slot = loading == kLater ? bank.want(wave) : bank.open(wave);
            if (loading != kLater && slot.result != FMOD_OK) return slot.result;
            if (loading == kWhole) slot.wave.readAll();
        }
    }
    return FMOD_OK;
}

FMOD_EVENT_STATE Instance::loadingState() const {
    if (infoOnly) return FMOD_EVENT_STATE_INFOONLY;
    FMOD_EVENT_STATE state = FMOD_EVENT_STATE_READY;
    for (const EventFile::Layer& layer : definition.layers) {
        for (const uint16_t wave : layer.waves) {
            // The slot is used without a check, so load must have asked the bank for these waves
            // before. Instances for information only have returned above.
            const Bank::Slot& slot = *folder.project->bank.find(wave);
            // One failed wave outweighs others that are still waiting, so the error is returned at
            // once.
            if (slot.result != FMOD_OK) return FMOD_EVENT_STATE_ERROR;
            if (!slot.tried) state = FMOD_EVENT_STATE_LOADING;
        }
    }
    return state;
}

bool Instance::isPlaying() const { return std::ranges::any_of(voices, &Voice::playing); }

void Instance::makeRoom() {
    int playing = 0;
    Instance* oldest = nullptr;
    for (Instance& other : folder.instances) {
        if (other.index != index || !other.isPlaying()) continue;
        ++playing;
        if (!oldest || other.startNumber < oldest->startNumber) oldest = &other;
    }
    // The limit is at least 1, so when it is reached an oldest instance has been found. One is
    // stopped for the one about to start.
    if (playing >= definition.maxPlaybacks) oldest->stop(true);
}

void Instance::passToVoices() {
    for (size_t i = 0; i < voices.size(); ++i) {
        const EventFile::Layer& layer = definition.layers[i];
        // A layer without a parameter must not index the knobs, and its curve counts as 1.
        const float curve =
            layer.parameter == EventFile::kNoParameter ? 1 : layer.volumeAt(knobs[layer.parameter].value);
        // The three factors multiply: an instance at 0.5, a definition at 2 and a curve at 0.25
        // give 0.25.
        voices[i].eventVolume = volume * definition.volume * curve;
        voices[i].eventPaused = paused;
        voices[i].position = position;
    }
}

// The longest layer is the clock. Before the first start each layer counts as its first wave.
FMOD_EVENT_INFO Instance::times() const {
    FMOD_EVENT_INFO info{};
    for (size_t i = 0; i < voices.size(); ++i) {
        const Bank::Slot* first = folder.project->bank.find(definition.layers[i].waves[0]);
        const Wave* wave = startNumber ? voices[i].playhead.wave() : first ? &first->wave : nullptr;
        // Position and length are taken from the same layer. With waves of 800 and 1200
        // milliseconds the second provides both; of two equal ones the first does.
        if (wave && wave->milliseconds() > info.lengthms)
            info = {int(voices[i].playhead.milliseconds()), wave->milliseconds()};
    }
    // One looping layer is enough to make the event endless, which is reported as -1.
    if (std::ranges::any_of(definition.layers, &EventFile::Layer::loops)) info.lengthms = -1;
    return info;
}

}  // namespace sound

namespace FMOD {
namespace {

using sound::give, sound::Lock;

sound::Instance& instanceOf(Event* event) { return static_cast<sound::Instance&>(*event); }
sound::Knob& knobOf(EventParameter* parameter) { return static_cast<sound::Knob&>(*parameter); }

// Upper and lower case count as the same. The first match wins, and a null name matches nothing.
const sound::EventFile::Property* findProperty(const sound::Instance& instance, const char* name) {
    for (const sound::EventFile::Property& property : instance.definition.properties)
        if (name && strcasecmp(property.name.c_str(), name) == 0) return &property;
    return nullptr;
}

FMOD_RESULT passOn(sound::Instance& instance) {
    const Lock lock;
    instance.passToVoices();
    return FMOD_OK;
}

}  // namespace

FMOD_RESULT Event::start() {
    sound::Instance& self = instanceOf(this);
    if (self.infoOnly) return FMOD_ERR_UNSUPPORTED;
    // Done before the lock is taken, so that opening files doesn't hold up the mix.
    if (const FMOD_RESULT loaded = self.load(sound::Instance::kBeginning); loaded != FMOD_OK) return loaded;
    const Lock lock;
    // The order matters: the instance stops itself first so that makeRoom doesn't count it, and
    // the number is raised before chooseWave stores it.
    stop(true);
    self.makeRoom();
    self.startNumber = ++sound::engine().starts;
    for (size_t i = 0; i < self.voices.size(); ++i) {
        const sound::EventFile::Layer& layer = self.definition.layers[i];
        sound::Voice& voice = self.voices[i];
        voice.prepare({sound::chooseWave(layer, self.folder.project->bank), layer.loops}, self.group);
        voice.priority = self.definition.priority;
        // A negative routing counts as 0, an empty mask.
        voice.remotes[0] = voice.remotes[1] = std::max(self.routing, 0);
        // A block lasts 1000 * 240 / 48000 = 5 milliseconds, so an "Ending" of 200 makes 40
        // blocks. What doesn't fill a block is dropped: 203 gives 40 as well.
        if (const auto* ending = findProperty(self, "Ending"))
            voice.blocksToDie = ending->number / (1000 * sound::kBlock / sound::kRate);
        if (self.definition.placed) {
            voice.mode = FMOD_3D;
            voice.near = self.definition.near;
            voice.far = self.definition.far;
        }
        sound::engine().mixer.start(voice);
    }
    // Still under the lock taken above, so the voices have their volume, pause and position before
    // the next mix.
    return passOn(self);
}

FMOD_RESULT Event::stop(bool immediate) {
    // This is 5 milliseconds. A fade of 1000 gives a step of 5 / 1000 = 0.005 for each block, so
    // 200 blocks make up the whole fade.
    constexpr float kBlockMilliseconds = 1000.f * sound::kBlock / sound::kRate;
    sound::Instance& self = instanceOf(this);
    const Lock lock;
    for (sound::Voice& voice : self.voices) {
        if (immediate || self.fadeMilliseconds <= 0)
            voice.stop();
        else
            voice.fadePerBlock = kBlockMilliseconds / float(self.fadeMilliseconds);
    }
    return FMOD_OK;
}

FMOD_RESULT Event::setPaused(bool paused) {
    instanceOf(this).paused = paused;
    return passOn(instanceOf(this));
}

FMOD_RESULT Event::setVolume(float volume) {
    instanceOf(this).volume = sound::limit(volume, 0, 1);
    return passOn(instanceOf(this));
}

FMOD_RESULT Event::getPaused(bool* paused) { return give(paused, instanceOf(this).paused); }
FMOD_RESULT Event::getVolume(float* volume) { return give(volume, instanceOf(this).volume); }
FMOD_RESULT Event::getParentGroup(EventGroup** group) { return give(group, &instanceOf(this).folder); }
FMOD_RESULT Event::getChannelGroup(ChannelGroup** group) { return give(group, &instanceOf(this).group); }
FMOD_RESULT Event::getNumParameters(int* count) { return give(count, int(instanceOf(this).knobs.size())); }

FMOD_RESULT Event::getState(FMOD_EVENT_STATE* state) {
    const sound::Instance& self = instanceOf(this);
    const Lock lock;
    // The bank is asked only while nothing plays. Otherwise the voices decide, and those that have
    // ended don't count as starving.
    if (!self.isPlaying()) return give(state, self.loadingState());
    const bool starving =
        std::ranges::any_of(self.voices, [](const sound::Voice& voice) { return voice.playing && voice.isStarving(); });
    return give(state, FMOD_EVENT_STATE_CHANNELSACTIVE | (starving ? FMOD_EVENT_STATE_STARVING : 0));
}

FMOD_RESULT Event::getInfo(int* index, const char** name, FMOD_EVENT_INFO* info) {
    const sound::Instance& self = instanceOf(this);
    give(index, self.index);
    give(name, self.definition.name.c_str());
    const Lock lock;
    return info ? give(info, self.times()) : FMOD_OK;
}

FMOD_RESULT Event::getParameterByIndex(int index, EventParameter** parameter) {
    give(parameter, nullptr);
    std::vector<sound::Knob>& knobs = instanceOf(this).knobs;
    return index >= 0 && index < std::ssize(knobs) ? give(parameter, &knobs[index]) : FMOD_ERR_INVALID_PARAM;
}

FMOD_RESULT Event::getProperty(const char* name, int* value, bool) {
    const sound::EventFile::Property* property = findProperty(instanceOf(this), name);
    // A property of the other kind is refused just like an unknown name.
    return property && !property->isText ? give(value, property->number) : FMOD_ERR_INVALID_PARAM;
}

FMOD_RESULT Event::getProperty(const char* name, const char** value, bool) {
    const sound::EventFile::Property* property = findProperty(instanceOf(this), name);
    return property && property->isText ? give(value, property->text.c_str()) : FMOD_ERR_INVALID_PARAM;
}

FMOD_RESULT Event::getPropertyByIndex(int index, void* value, bool) {
    const sound::Instance& self = instanceOf(this);
    // All properties offered here are written as int, so the caller's pointer has to lead to one.
    int* number = static_cast<int*>(value);
    switch (index) {
        case FMOD_EVENTPROPERTY_MAX_PLAYBACKS:
            return give(number, self.definition.maxPlaybacks);
        case FMOD_EVENTPROPERTY_MODE:
            return give(number, self.definition.placed ? FMOD_3D : FMOD_2D);
        case FMOD_EVENTPROPERTY_FADEOUT:
            return give(number, self.fadeMilliseconds);
        case FMOD_EVENTPROPERTY_CONTROLLER_SPEAKER:
            return give(number, self.routing);
    }
    return FMOD_ERR_UNSUPPORTED;
}

FMOD_RESULT Event::setPropertyByIndex(int index, void* value, bool) {
    if (!value) return FMOD_ERR_INVALID_PARAM;
    if (index != FMOD_EVENTPROPERTY_FADEOUT && index != FMOD_EVENTPROPERTY_CONTROLLER_SPEAKER)
        return FMOD_ERR_UNSUPPORTED;
    // The value is read as int. A new fade counts from the next stop, and a new routing from the
    // next start; voices already playing keep theirs.
    sound::Instance& self = instanceOf(this);
    (index == FMOD_EVENTPROPERTY_FADEOUT ? self.fadeMilliseconds : self.routing) = *static_cast<int*>(value);
    return FMOD_OK;
}

FMOD_RESULT Event::set3DAttributes(const FMOD_VECTOR* position, const FMOD_VECTOR* velocity,
                                   const FMOD_VECTOR* orientation) {
    sound::Instance& self = instanceOf(this);
    // Null leaves a vector as it was. Of the three only the position goes on to the voices;
    // velocity and orientation are kept for get3DAttributes.
    sound::takeVector(self.position, position);
    sound::takeVector(self.velocity, velocity);
    sound::takeVector(self.orientation, orientation);
    return passOn(self);
}

FMOD_RESULT Event::get3DAttributes(FMOD_VECTOR* position, FMOD_VECTOR* velocity, FMOD_VECTOR* orientation) {
    give(position, instanceOf(this).position);
    give(velocity, instanceOf(this).velocity);
    return give(orientation, instanceOf(this).orientation);
}

FMOD_RESULT EventParameter::getInfo(int* index, const char** name) {
    give(index, knobOf(this).index);
    return give(name, knobOf(this).definition().name.c_str());
}

FMOD_RESULT EventParameter::getRange(float* minimum, float* maximum) {
    give(minimum, knobOf(this).definition().low);
    return give(maximum, knobOf(this).definition().high);
}

FMOD_RESULT EventParameter::setValue(float value) {
    sound::Knob& knob = knobOf(this);
    // The value is held within the parameter's range, and NaN becomes the low end. Passing it on
    // works out the volume of each layer that follows this parameter.
    knob.value = sound::limit(value, knob.definition().low, knob.definition().high);
    return passOn(*knob.instance);
}

FMOD_RESULT EventParameter::getValue(float* value) { return give(value, knobOf(this).value); }

}  // namespace FMOD
