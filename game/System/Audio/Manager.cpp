// The manager's life, its tick, the pause and the remotes' speakers.
#include "game/System/Audio/Manager.h"

#include <algorithm>
#include <bit>
#include <utility>

#include "game/System/Audio/CAudioRelay.h"
#include "game/System/Audio/Core/Audio.h"
#include "game/System/Audio/Core/System.h"
#include "game/System/Audio/Debug/AudioMenu.h"
#include "game/System/Audio/Events/EventGroup.h"
#include "game/System/Core/Debug.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"

namespace Audio {

// Drives the game's sound from the main loop's messages: each tick steps the sound system, the
// mixers, the lists of ending and waiting sounds, the listener and the music, in that order. The
// constructor needs a living System, from which it gets a channel group for each category; pausing
// and quitting later act on these groups. Pauses are counted, and the last resume lifts them.
// Requests to switch on a remote's speaker are kept as bits until HandleEvents next runs.
static constexpr int kRemoteSpeakers = 4, kSpeakerOn = 0, kSpeakerOff = 1;

void Manager::Create() {
    RWS_ASSERT(!s_instance, "Instance is created.\n");
    if (!s_instance) s_instance = new Manager;
}

void Manager::Destroy() {
    delete Instance();
    // Cleared only after the destructor has run, so that whatever it calls can still reach the
    // manager through Instance.
    s_instance = nullptr;
}

Manager* Manager::Instance() {
    RWS_ASSERT(s_instance, "Instance not created.\n");
    return s_instance;
}

Manager::Manager() {
    // Both ticks are linked, so music, fades and waiting sounds are still served while the game is
    // paused.
    LinkMsg(RWS::iMsgRunningTick);
    LinkMsg(RWS::iMsgPausedTick);
    ReplaceLinkedMsg(m_zoneDeactivate, "ZoneDeactivate");
    ReplaceLinkedMsg(m_setGlobalSoundPosition, "SetGlobalSoundPosition", "RwReal*");
    System::GetInstance()->SetCallback(FMOD_SYSTEM_CALLBACKTYPE_MEMORYALLOCATIONFAILED, this);
    CreateCategories();
    // These arrays are static and outlive a manager, so the music's base volume and the mixer
    // gains are reset here. The player's options in s_categoryVolumesMul are left alone, as they
    // may have been set before.
    s_categoryVolumes[Categories::Music] = 1;
    std::ranges::fill(s_categoryMixerMul, 1.f);
    ApplyVolumes();
}

Manager::~Manager() {
    DisableMusic();
    delete m_musicRelay;
    // Relays that live on would never hear of their sounds' end.
    for (CAudioRelay* relay : m_audioRelayList) {
        // The qualified name runs CAudioRelay's own version, even if a derived relay has another.
        relay->CAudioRelay::StopAllSounds();
        UnregisterAudioRelay(relay);
    }
    DeleteAll(m_autoDelete);
    DeleteAll(m_streamingSounds);
    // The system must forget this object before it is gone, or a failed allocation would call a
    // dead manager.
    System::GetInstance()->SetCallback(FMOD_SYSTEM_CALLBACKTYPE_MEMORYALLOCATIONFAILED, nullptr);
    if constexpr (kDeveloper) delete m_menu;
    DeleteAll(m_mixerSettings);
}

// The effects are the master group itself; the others stand beside it, and only its pitch reaches them.
void Manager::CreateCategories() {
    FMOD::System& library = *System::GetInstance()->GetFMODSystem();
    for (int category = 0; category < Categories::Count; ++category) {
        const std::string name = GetCategoryName(static_cast<Categories::Types>(category));
        FMOD::ChannelGroup*& group = m_categories[category];
        if (category == Categories::AudioFX) {
            group = System::GetInstance()->GetMasterChannel();
        } else {
            library.createChannelGroup(name.c_str(), &group);
        }
        RWS_ASSERT(group, "Unable to create channel group");
        FMOD::ChannelGroup* head = nullptr;
        // Each group gets a child whose name is its own plus "_head". If that child can't be
        // created, the category goes on without it.
        if (group && library.createChannelGroup((name + "_head").c_str(), &head) == FMOD_OK) group->addGroup(head);
    }
}

void Manager::Setup() {
    AsyncLoadComplete();
    SetupReverbList();
}

void Manager::AsyncLoadComplete() {
    LoadMixerSettings("AFX_MixerSettings.csv");
    LoadReverbPresets("AFX_ReverbSettings.csv");
    // Has to follow LoadMixerSettings, which supplies "Default". It is applied at once, without
    // interpolation, and forced so that a running fade can't refuse it.
    SetMixerSettings(GetMixerSettings("Default"), false, true);
}

void Manager::SetupReverbList() {
    if (kDeveloper && !m_menu) m_menu = new AudioMenu(*this);
}

// Events matter only to the developers' menu; the answer is Ok whether or not there is one.
int Manager::Callback(CallbackType type, void* object) {
    if (kDeveloper && m_menu) m_menu->Track(type, object);
    return Ok;
}

bool Manager::DebugDraw3DSounds() const { return kDeveloper && m_menu && m_menu->DebugDraw3DSounds(); }

void Manager::Reset() { SetMusic(nullptr); }

void Manager::QuitToMainMenu() {
    CleanupStreamingAndTrackedSounds();
    for (FMOD::ChannelGroup* category : m_categories) category->stop();
    System::GetInstance()->SetReverb(nullptr);
    SetMusic(nullptr);
}

void Manager::HandleEvents(RWS::CMsg& msg) {
    // Ticks that arrive while the HOME menu is open are dropped, not made up for later. Speaker
    // requests keep their bits and are carried out afterwards.
    if (!System::GetInstance() || IsHomeMenuOpen()) return;
    // Checked at every message, but passed on only when it changes: a time factor of 0.5 plays the
    // sounds at half their pitch.
    if (const float pitch = RWS::MainLoop::GetUpdateData()->GlobalTimeMod; pitch != m_currentPitch) {
        System::GetInstance()->GetMasterChannel()->setPitch(pitch);
        m_currentPitch = pitch;
    }
    // The mask is emptied first, then each pass takes its lowest bit. With binary 101, remote 0 is
    // switched on, the mask becomes 100, remote 2 follows, and zero ends the loop.
    for (unsigned init = std::exchange(s_wiiControllerInit, 0); init; init &= init - 1)
        TurnOnWiiController(std::countr_zero(init));

    if (msg == RWS::iMsgRunningTick || msg == RWS::iMsgPausedTick) {
        Update();
    } else if (msg == m_setGlobalSoundPosition) {
        if (msg.pData) SetGlobalPosition(*static_cast<const float*>(msg.pData));
    } else if (msg == m_zoneDeactivate) {
        RestartWiiMoteSpeaker();
    }
}

// The music is timed by ActualFrameTick, the system and the mixers by FrameTick; a new step has to
// choose its clock with care.
void Manager::Update() {
    const RWS::MainLoop::sUpdateData& frame = *RWS::MainLoop::GetUpdateData();
    System::GetInstance()->Update(frame.FrameTick);
    Audio::Update();
    UpdateMixerSettings(frame.FrameTick);
    UpdateAutoDeleteSounds(false);
    UpdateWaitingStreamingSounds(false);
    UpdateListener();
    UpdateMusic(frame.ActualFrameTick);
    if (kDeveloper && m_menu) m_menu->CollectAudioStats();
}

void Manager::UpdateListener() {
    RwCamera* camera = RWS::MainLoop::GetUpdateData()->Camera;
    RwFrame* frame = camera ? RwCameraGetFrame(camera) : nullptr;
    // Without a camera or its frame the listener stays where it was last put.
    if (!frame) return;
    // The LTM is the frame's matrix in the world, so a camera that hangs on a moving parent is
    // still heard from its true place.
    const RwMatrix& view = *RwFrameGetLTM(frame);
    // The engine's right axis points to the picture's left: upside down, the listener has its ears where they belong.
    const float position[3] = {view.pos.x, view.pos.y, view.pos.z}, forward[3] = {view.at.x, view.at.y, view.at.z},
                up[3] = {-view.up.x, -view.up.y, -view.up.z};
    System::GetInstance()->GetDefaultListener()->Update(0, position, nullptr, forward, up);
}

static void SetPositionOfAll(const ListUtils::STLList<EventSource*>& sounds, float position) {
    for (EventSource* sound : sounds) {
        if (sound->IsPlaying() || sound->IsPaused()) sound->SetPosition(position);
        // Clones are visited even when their original is idle, since they can play without it.
        SetPositionOfAll(sound->GetClones(), position);
    }
}

void Manager::SetGlobalPosition(float position) {
    // Kept for sounds that start later, which get it from ApplyGlobalPosition.
    m_globalSoundPosition = position;
    for (EventGroup* group : System::GetInstance()->GetEventGroups())
        SetPositionOfAll(group->GetEventSources(), position);
}

void Manager::ApplyGlobalPosition(EventSource* sound) const {
    // Zero counts as no position at all, and leaves the sound's own parameter alone.
    if (m_globalSoundPosition > 0) sound->SetPosition(m_globalSoundPosition);
}

// A preset takes effect at once only while no reverb is current; otherwise it is just noted in
// m_targetReverb. An unknown name gives a warning and changes nothing, while a null name gives
// none.
void Manager::SetReverb(const char* presetName) {
    System& system = *System::GetInstance();
    ReverbPreset* preset = system.FindReverbPreset(presetName);
    if (presetName && !preset) {
        RWS_WARNING("Invalid reverb preset specified : " << presetName);
    } else if (preset && !system.GetCurrentReverb()) {
        system.SetReverbPreset(preset, false);
        m_targetReverb = nullptr;
    } else {
        m_targetReverb = preset;
    }
}

void Manager::PauseGame(PauseType type) {
    ++m_pauseCount;
    for (int category = 0; category < Categories::Count; ++category) {
        // The UI category stays audible in a pause, except in a frozen one, which silences
        // everything.
        if (category != Categories::UI || type == FrozenPause)
            PauseCategory(static_cast<Categories::Types>(category), true);
    }
    // Stays set until the last resume, which may be of another type than the frozen pause.
    m_systemPause |= type == FrozenPause;
    m_gamePaused = true;
}

// The last of nested pauses ends them all, of whatever types they were.
void Manager::ResumeGame(PauseType type) {
    // A resume without a pause leaves the count at 0 and still goes on to release the categories.
    m_pauseCount = std::max(m_pauseCount - 1, 0);
    if (m_pauseCount > 0) return;
    for (int category = 0; category < Categories::Count; ++category) {
        // Example: an ordinary pause, then a frozen one, gives a count of 2. Resuming the frozen
        // one leaves 1, and all stays silent. The ordinary resume reaches 0, and m_systemPause
        // makes it release the UI too, which its own type would not.
        if (category != Categories::UI || type == FrozenPause || m_systemPause)
            PauseCategory(static_cast<Categories::Types>(category), false);
    }
    m_systemPause = m_gamePaused = false;
}

void Manager::TurnOnWiiController(long controller) {
    FMOD_Wii_Controller_Command(static_cast<int>(controller), kSpeakerOn);
}

void Manager::TurnOffWiiController(long controller) {
    FMOD_Wii_Controller_Command(static_cast<int>(controller), kSpeakerOff);
}

void Manager::TurnOnWiiController() {
    for (int remote = 0; remote < kRemoteSpeakers; ++remote) TurnOnWiiController(remote);
}

void Manager::TurnOffWiiController() {
    for (int remote = 0; remote < kRemoteSpeakers; ++remote) TurnOffWiiController(remote);
}

// Runs when a zone is deactivated. Each remote goes off before it comes on again, so a speaker
// that was on is really restarted.
void Manager::RestartWiiMoteSpeaker() {
    for (int remote = 0; remote < kRemoteSpeakers; ++remote) {
        TurnOffWiiController(remote);
        TurnOnWiiController(remote);
    }
}

}  // namespace Audio
