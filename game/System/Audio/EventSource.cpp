/*
 * Wraps one FMOD event as a source that can be played, placed, cloned and deleted. The event may
 * come with the constructor or be fetched later by IsReady, and Play exchanges an information-only
 * event for a real one first. FMOD can also steal it, so m_fmodEvent may be null at many points,
 * and the methods then answer with an error, a default or a plain Ok. Clones are further instances
 * of the same event, kept by their original until they are deleted one by one. Deletion passes
 * through the system, which puts it off while a streaming sound plays.
 */
#include "game/System/Audio/EventSource.h"

#include <algorithm>
#include <utility>

#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Audio/Manager.h"
#include "game/System/Core/Debug.h"
#include "game/misc/StringHash.h"

namespace Audio {

// Without an event the source starts empty, and params may be null. With one, params is expected,
// since it tells whether the event is for information only.
EventSource::EventSource(FMOD::Event* event, const ESLoadParams* params)
    : m_isInfoOnly(params && params->mode == FMOD_EVENT_INFOONLY) {
    if (!event) return;
    RWS_ASSERT(params, "Invalid event caching params");
    EventSource::TakeEvent(event);
}

EventSource::EventSource(const char* fullName, const ESLoadParams* params, EventGroup* group) : m_parent(group) {
    const int result = System::GetInstance()->GetFMODEventSystem()->getEvent(fullName, params->mode, &m_fmodEvent);
    RWS_ASSERT(result == Ok, "Error getting event pointer. Error Code : " << result);
}

EventSource::~EventSource() {
    System& system = *System::GetInstance();
    // Listeners are told first, while the source is still whole. After that it leaves the system's
    // lists, so that no later update reaches a deleted source.
    system.TriggerCallback(CBT_EVENT_SOURCE_DELETING, this);
    system.RemoveUpdateSound(this);
    system.CancelDeleteEventSource(this);
    if (s_currWiiMoteEvent == this) s_currWiiMoteEvent = nullptr;
    // The member is cleared before the event is stopped, so a callback raised by the stop finds a
    // source without a handle. The local pointer stays usable for freeing the data.
    if (FMOD::Event* event = std::exchange(m_fmodEvent, nullptr)) {
        FMOD::EventGroup* folder = nullptr;
        event->getParentGroup(&folder);
        event->stop(true);
        folder->freeEventData(event, true);
    }
    // Clones still in the list die with their original. One that is to outlive it must be taken
    // out first, as Delete does.
    DeleteAll(m_clones);
    // A source can be destroyed after the manager, so its existence is checked first.
    if (Manager::Exists()) Manager::Instance()->SoundDestroyed(this);
}

// Registers this source with the event and caches the event's parameters. The old parameter
// pointers belong to the previous event and must be dropped. If FMOD fails partway the loop ends,
// and the parameters found so far are kept.
void EventSource::TakeEvent(FMOD::Event* event) {
    m_fmodEvent = event;
    event->setUserData(this);
    event->setCallback(FMODEventCallback, this);
    int count = 0;
    event->getNumParameters(&count);
    m_eventParams.clear();
    for (FMOD::EventParameter* parameter = nullptr; std::ssize(m_eventParams) < count;) {
        if (event->getParameterByIndex(static_cast<int>(m_eventParams.size()), &parameter) != FMOD_OK) break;
        m_eventParams.push_back(parameter);
    }
}

bool EventSource::FetchStreamedEvent() {
    FMOD::Event* event = m_parent ? m_parent->LoadFMODEvent(GetName(), true, &kStreamedLoad) : nullptr;
    if (event) TakeEvent(event);
    return event != nullptr;
}

// An event that was fetched for information only gives way to a real one.
int EventSource::FetchPlayableEvent() {
    FMOD::EventGroup* folder = nullptr;
    int result = m_fmodEvent->getParentGroup(&folder);
    RWS_ASSERT(result == Ok, "Could not get parent group");
    if (result != Ok) return result;
    // The event's index in its folder identifies it, so the same index gives the playable version
    // of what the information-only event describes.
    int index = 0;
    result = m_fmodEvent->getInfo(&index, nullptr, nullptr);
    RWS_ASSERT(result == Ok, "Could not get event info");

    FMOD::Event* event = nullptr;
    System::GetInstance()->SetPrintIOStatus(true);
    // The call does not block, so the new event may still be loading when Play goes on to start
    // it.
    result = folder->getEventByIndex(index, FMOD_EVENT_NONBLOCKING, &event);
    System::GetInstance()->SetPrintIOStatus(false);
    RWS_ASSERT(result == Ok, "Unable to get proper event pointer");
    if (result != Ok) return result;
    TakeEvent(event);
    // Cleared only after success, so that a failed fetch is tried again at the next Play.
    m_isInfoOnly = false;
    return Ok;
}

// The order matters: a real event is fetched first, then a waiting deletion is cancelled so that
// the source is not removed while it plays. The playback is counted before the start, so a start
// that fails counts too, and Delete uses that count to tell a used original from a fresh one.
int EventSource::Play(Channel::Type channel, bool paused) {
    if (!m_fmodEvent) return InvalidHandle;
    if (const int fetched = m_isInfoOnly ? FetchPlayableEvent() : Ok; fetched != Ok) return fetched;
    System::GetInstance()->CancelDeleteEventSource(this);
    ++m_playbackCount;
    m_channelType = channel == Channel::Dual ? Channel::Free : channel;

    const int speakers = GetSpeakerMask(m_channelType);
    int routing = speakers ? speakers : -1;
    // The routing is set before the start, so that the event does not begin on the wrong output.
    // The last argument limits the change to this instance.
    m_fmodEvent->setPropertyByIndex(FMOD_EVENTPROPERTY_CONTROLLER_SPEAKER, &routing, true);
    if (const int started = m_fmodEvent->start(); started != Ok) return started;
    m_fmodEvent->setPaused(paused);
    if (speakers) {
        s_currWiiMoteEvent = this;
        // With the controller's sound disabled the event still runs, but at volume 0, so its state
        // and callbacks go on as usual.
        m_fmodEvent->setVolume(s_enableWiiMoteAudio ? 1 : 0);
        m_relayShare = 1;  // no relay has a part in this volume yet
    }
    return Ok;
}

int EventSource::Stop(bool fadeOut) {
    // FMOD's argument means "immediately", the opposite of fadeOut. On a Wii channel the stop is
    // immediate whatever the caller asks for.
    return m_fmodEvent ? m_fmodEvent->stop(!fadeOut || Channel::IsWiiChannel(m_channelType)) : InvalidHandle;
}

int EventSource::Pause(bool paused) { return m_fmodEvent ? m_fmodEvent->setPaused(paused) : InvalidHandle; }

FMOD_EVENT_STATE EventSource::GetState() const {
    FMOD_EVENT_STATE state = 0;
    if (m_fmodEvent) m_fmodEvent->getState(&state);
    return state;
}

// An event that is ready and not loading counts as not started, even if channels are active. READY
// with CHANNELSACTIVE gives false, while CHANNELSACTIVE without READY gives true. Without an event
// the state is 0, which has no active channels and so gives false.
bool EventSource::IsPlaying() const {
    const FMOD_EVENT_STATE state = GetState();
    const bool started = !(state & FMOD_EVENT_STATE_READY) || (state & FMOD_EVENT_STATE_LOADING);
    return started && (state & FMOD_EVENT_STATE_CHANNELSACTIVE);
}

bool EventSource::IsPaused() const {
    bool paused = false;
    if (m_fmodEvent) m_fmodEvent->getPaused(&paused);
    return paused;
}

// More than a query: a source without an event tries to fetch it here, so repeated calls are what
// bring a streamed event in. If that fails, EventLoading means that it is worth asking again, and
// EventCannotLoad that the group is no longer pending and the event will not come.
int EventSource::IsReady() {
    if (!m_fmodEvent && !FetchStreamedEvent()) {
        const bool mayCome = !m_parent || System::GetInstance()->IsEventGroupPending(m_parent);
        return mayCome ? EventLoading : EventCannotLoad;
    }
    const FMOD_EVENT_STATE state = GetState();
    // The error is tested before loading, so a broken event does not keep its caller waiting.
    if (state & FMOD_EVENT_STATE_ERROR) return EventError;
    return state & (FMOD_EVENT_STATE_LOADING | FMOD_EVENT_STATE_INFOONLY) ? EventLoading : Ok;
}

int EventSource::SetVolume(float volume) { return m_fmodEvent ? m_fmodEvent->setVolume(volume) : InvalidHandle; }

float EventSource::GetVolume() {
    float volume = 1;
    if (m_fmodEvent) m_fmodEvent->getVolume(&volume);
    return volume;
}

int EventSource::SetFadeOutTime(float seconds) {
    // FMOD takes whole milliseconds: 0.5 seconds becomes 500, and fractions of a millisecond are
    // cut off.
    int milliseconds = static_cast<int>(seconds * 1000);
    if (!m_fmodEvent) return InvalidHandle;
    return m_fmodEvent->setPropertyByIndex(FMOD_EVENTPROPERTY_FADEOUT, &milliseconds, true);
}

int EventSource::GetEventProperty(FMOD_EVENT_PROPERTY property, int otherwise) const {
    int value = 0;
    return m_fmodEvent && m_fmodEvent->getPropertyByIndex(property, &value) == FMOD_OK ? value : otherwise;
}

bool EventSource::Is3D() const { return GetEventProperty(FMOD_EVENTPROPERTY_MODE, 0) & FMOD_3D; }

// The null leaves the velocity as it is, and SetVelocity does the same for the position. Unlike
// SetVolume, a missing event is not an error here.
int EventSource::SetPosition(const float* xyz) {
    const FMOD_VECTOR position = ToVector(xyz);
    return m_fmodEvent ? m_fmodEvent->set3DAttributes(&position, nullptr) : Ok;
}

int EventSource::SetVelocity(const float* xyz) {
    const FMOD_VECTOR velocity = ToVector(xyz);
    return m_fmodEvent ? m_fmodEvent->set3DAttributes(nullptr, &velocity) : Ok;
}

// Returns Ok even when nothing was read, and xyz then keeps its old contents, so callers should
// fill it beforehand.
int EventSource::GetPosition(float* xyz) {
    if (FMOD_VECTOR position; m_fmodEvent && m_fmodEvent->get3DAttributes(&position, nullptr) == FMOD_OK)
        FromVector(position, xyz);
    return Ok;
}

int EventSource::GetVelocity(float* xyz) {
    if (FMOD_VECTOR velocity; m_fmodEvent && m_fmodEvent->get3DAttributes(nullptr, &velocity) == FMOD_OK)
        FromVector(velocity, xyz);
    return Ok;
}

// Without an event all times are zero, so length, play time and time left are 0 and the source
// does not count as looping.
FMOD_EVENT_INFO EventSource::GetTimes() const {
    FMOD_EVENT_INFO info{};
    if (m_fmodEvent) m_fmodEvent->getInfo(nullptr, nullptr, &info);
    return info;
}

float EventSource::GetPlayTime() { return static_cast<float>(GetTimes().positionms); }
float EventSource::GetTimeLength() { return static_cast<float>(GetTimes().lengthms); }
// FMOD reports a negative length for an event that loops.
bool EventSource::IsLooping() const { return GetTimes().lengthms < 0; }

// In milliseconds: a length of 5000 at position 1200 leaves 3800. A looping event has a negative
// length, so the result is held at 0 and does not mean that it is about to end.
float EventSource::GetTimeLeftInPlayback() {
    const FMOD_EVENT_INFO times = GetTimes();
    return static_cast<float>(std::max(times.lengthms - times.positionms, 0));
}

// Not the place in the world, despite the shared name: this overload sets all the event's
// parameters to one value, held between 0 and 1. Its counterpart below reads back only the first
// parameter.
int EventSource::SetPosition(float value) {
    for (FMOD::EventParameter* parameter : m_eventParams) parameter->setValue(std::clamp(value, 0.f, 1.f));
    return Ok;
}

float EventSource::GetPosition() const {
    float value = 0;
    if (!m_eventParams.empty()) m_eventParams.front()->getValue(&value);
    return value;
}

// Upper and lower case must match here, unlike in the lookups of groups and presets. The search
// uses the cached list, which is empty once the event has been stolen.
FMOD::EventParameter* EventSource::FindParameter(const char* name) const {
    for (FMOD::EventParameter* parameter : m_eventParams) {
        const char* own = nullptr;
        if (parameter->getInfo(nullptr, &own) == FMOD_OK && UTILS::StringsEqual(own, name)) return parameter;
    }
    return nullptr;
}

bool EventSource::GetParameter(const char* name, float& value) {
    FMOD::EventParameter* parameter = FindParameter(name);
    return parameter && parameter->getValue(&value) == FMOD_OK;
}

bool EventSource::SetParameter(const char* name, float value) {
    FMOD::EventParameter* parameter = FindParameter(name);
    return parameter && parameter->setValue(value) == FMOD_OK;
}

bool EventSource::SetParameterPercentage(const char* name, float fraction) {
    float low = 0, high = 1;
    if (FMOD::EventParameter* parameter = FindParameter(name)) parameter->getRange(&low, &high);
    // In a range from 10 to 30 a fraction of 0.25 sets 15. The fraction is not limited here. For
    // an unknown name the default range is used, but SetParameter then returns false.
    return SetParameter(name, low + fraction * (high - low));
}

bool EventSource::GetProperty(const char* name, int* value) {
    return m_fmodEvent && m_fmodEvent->getProperty(name, value, false) == FMOD_OK;
}

bool EventSource::GetProperty(const char* name, const char** value) {
    return m_fmodEvent && m_fmodEvent->getProperty(name, value, false) == FMOD_OK;
}

// Prefers what already exists: this source if it is idle and may be reused, then an idle clone,
// then a new one. With reuseIfIdle the result is never null, because this source is the last
// resort even when it is busy. Without it null is possible.
EventSource* EventSource::Clone(bool reuseIfIdle) {
    if (reuseIfIdle && IsIdle()) return this;
    EventSource* clone = GetIdleClone();
    if (!clone) clone = MakeClone();
    return !clone && reuseIfIdle ? this : clone;
}

EventSource* EventSource::GetIdleClone() const {
    for (EventSource* clone : m_clones) {
        if (clone->IsIdle()) return clone;
    }
    return nullptr;
}

EventSource* EventSource::MakeClone() {
    // The original counts as one playback, so a maximum of 4 allows three clones.
    if (!m_parent || m_clones.GetSize() >= GetEventProperty(FMOD_EVENTPROPERTY_MAX_PLAYBACKS, 0) - 1) return nullptr;
    const ESLoadParams* params = m_parent->GetDefaultLoadParams();
    FMOD::EventGroup* folder = nullptr;
    FMOD::Event* event = nullptr;
    m_fmodEvent->getParentGroup(&folder);
    if (folder->getEvent(EventSource::GetName(), params->mode, &event) != FMOD_OK) return nullptr;

    auto* clone = new EventSource(event, params);
    // Parent, original and name hash are set before the callback, because listeners such as the
    // debug menu read the parent at once.
    clone->SetParent(m_parent);
    clone->SetCloneParent(this);
    clone->SetNameHash(m_nameHash);
    System::GetInstance()->TriggerCallback(CBT_EVENT_SOURCE_CREATING, clone);
    m_clones.AddBack(clone);
    return clone;
}

// A clone first moves from its original to the group, and clearing m_cloneParent makes sure that
// this happens only once even when Delete is called again from the queue. False can mean that the
// deletion is merely put off.
bool EventSource::Delete() {
    if (!m_parent) return false;
    if (EventSource* original = std::exchange(m_cloneParent, nullptr)) {
        // The group owns a clone while its end is put off, and so outlives it.
        original->RemoveClone(this);
        m_parent->AddEventSource(this);
        // An original that has ended earlier only stayed for its clones.
        const bool ended = original->m_playbackCount > 0 && original->IsIdle() && !original->IsPlaying();
        if (ended && m_parent->IsStreaming()) original->AutoDelete();
    }
    return System::GetInstance()->CanDeleteEventSource(this, true) && m_parent->RemoveEventSource(this, true);
}

int EventSource::AutoDelete() {
    if (IsAutoDelete()) Delete();
    return Ok;
}

bool EventSource::IsMarkedAutoDelete() {
    // The event's own property decides if it exists, so a value of 0 keeps the source even in a
    // streaming group.
    if (int marked = 0; GetProperty("AutoDelete", &marked)) return marked != 0;
    return m_fmodEvent && m_parent && (m_parent->IsStreaming() || m_parent->IsAutoDelete());
}

// The type is ignored, so the sink hears of all the callbacks that FMOD sends. Only one sink fits,
// and it has to be cleared with null before another is set.
int EventSource::SetCallback(FMOD_EVENT_CALLBACKTYPE, ICallbackSink* sink) {
    if (!m_fmodEvent) return Ok;
    RWS_ASSERT(!sink || !m_callback || sink == m_callback, "Overwriting a previous callback");
    m_callback = sink;
    return m_fmodEvent->setCallback(sink ? FMODEventCallback : nullptr, this);
}

// FMOD needs a plain function, so the source travels as the user pointer given to setCallback and
// is turned back into an object here.
FMOD_RESULT EventSource::FMODEventCallback(FMOD_EVENT*, FMOD_EVENT_CALLBACKTYPE type, void* param1, void* param2,
                                           void* source) {
    RWS_ASSERT(source, "Invaild EventSource pointer received");
    if (source) static_cast<EventSource*>(source)->LocalFMODEventCallback(type, param1, param2);
    return FMOD_OK;
}

void EventSource::LocalFMODEventCallback(FMOD_EVENT_CALLBACKTYPE type, void* param1, void* param2) {
    // A stolen event no longer belongs to this source. The handle and the parameters cached from
    // it are dropped before the sink is told, so a sink that calls back finds the source already
    // without an event.
    if (type == FMOD_EVENT_CALLBACKTYPE_STOLEN) {
        m_fmodEvent = nullptr;
        m_eventParams.clear();
    }
    // The info lives only for the length of this call, so a sink must copy what it wants to keep.
    EventSourceCallbackInfo info{this, type, param1, param2};
    if (m_callback) m_callback->Callback(CBT_EVENT_SOURCE, &info);
}

// Without an event the result is a fixed text, not null. Null comes back when FMOD cannot give the
// name, so callers must be ready for it.
const char* EventSource::GetName() const {
    if (!m_fmodEvent) return "Source with invalid handle.";
    const char* name = nullptr;
    const int result = m_fmodEvent->getInfo(nullptr, &name, nullptr);
    if (result != Ok) RWS_WARNING("Can't get event info with code: " << result);
    return result == Ok ? name : nullptr;
}

int EventSource::UpdateFMODHandle() {
    RWS_ASSERT(false, "Not implemented!");
    return Ok;
}

}  // namespace Audio
