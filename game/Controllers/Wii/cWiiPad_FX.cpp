/*
 * Plays a sound from a bank through the speakers of the remotes. Switching a speaker on takes two
 * asynchronous commands, and the voice starts only when the second has succeeded. From then on a
 * periodic alarm takes the mixed samples, encodes them and sends them, while the audio frame
 * callback frees voices that have ended and switches off speakers without one. These paths share
 * vInfo and Speakers, and the static callbacks reach them through msp_inst.
 */
#include "game/Controllers/Wii/cWiiPad_FX.h"

#include <algorithm>

#include "game/System/FileSystem/GCNDVD.h"
#include "platform/console/dvd.h"
#include "platform/console/os.h"
#include "platform/console/speaker.h"
#include "platform/host/host.h"

namespace InputDevices {

template <class T>
static bool LoadFileIntoRam(const char* path, MemAlignedBuffer<T>& buffer, uint32_t alignment) {
    constexpr uint32_t kReadUnit = 32;
    DVDFileInfo file;
    if (!DVDOpen(path, &file) || file.length == 0) return false;
    // The length is rounded up to whole read units, so a file of 33 bytes gets 64. When the file
    // is missing or empty the buffer stays unallocated and its data null.
    buffer.Allocate((file.length + kReadUnit - 1) / kReadUnit * kReadUnit, alignment);
    return GCNDVDFileRead(&file, buffer.GetData(), static_cast<int>(buffer.GetSize()), 0) > 0;
}

cWiiPad_FX::cWiiPad_FX() {
    // One call in 6,666,667 ns with 40 samples each makes 6000 samples a second. This and kSamples
    // in UpdateSpeaker must change together.
    constexpr int64_t kFeedNanoseconds = 6'666'667;
    constexpr uint32_t kBankAlignment = 4;
    if (msp_inst) OSPanic(__FILE__, __LINE__, "Failed assertion !msp_inst");
    msp_inst = this;
    AIInit(nullptr);
    AXInitSpecifyMem(AX_MAX_VOICES, nullptr);
    MIXInitSpecifyMem(nullptr);
    LoadFileIntoRam("/soundbank.spt", mp_soundTable, kBankAlignment);
    LoadFileIntoRam("/soundbank.spd", mp_soundData, kBankAlignment);
    SPInitSoundTable(mp_soundTable.GetData(), mp_soundTable.GetSize(), mp_soundData.GetData(), mp_soundData.GetSize());
    // Registered after the mixer's setup, because every audio frame ends in MIXUpdateSettings.
    AXRegisterCallback([] { msp_inst->AudioFrameCallback(); });
    SpeakerAlarm = host::every(kFeedNanoseconds, [this] { UpdateSpeaker(); });
}

// The voices must not outlive their samples.
cWiiPad_FX::~cWiiPad_FX() {
    // The alarm holds this object, so it goes first. msp_inst is cleared last; a speaker that
    // reports on after that is switched off again by SpeakerOnCallback.
    host::cancel(SpeakerAlarm);
    AXQuit();
    for (int32_t channel = 0; channel < AX_REMOTES; ++channel) SwitchOff(channel);
    msp_inst = nullptr;
}

cWiiPad_FX* cWiiPad_FX::GetInst() {
    if (!msp_inst) OSPanic(__FILE__, __LINE__, "Failed assertion msp_inst");
    return msp_inst;
}

void cWiiPad_FX::TestPlaySfx(int32_t channel) {
    if (Speakers[channel].active) return PlaySfx(channel);
    WPADControlSpeaker(channel, WPAD_SPEAKER_ON, SpeakerOnCallback);
}

void cWiiPad_FX::SpeakerOnCallback(int32_t channel, int32_t result) {
    if (result != WPAD_RESULT_OK) return;
    WPADControlSpeaker(channel, msp_inst ? WPAD_SPEAKER_PLAY : WPAD_SPEAKER_OFF, SpeakerCallback);
}

void cWiiPad_FX::SpeakerCallback(int32_t channel, int32_t result) {
    if (result != WPAD_RESULT_OK || !msp_inst) return;
    // A newly opened speaker starts a new stream, so the encoder's state is cleared and the next
    // packet is marked as the first.
    msp_inst->Speakers[channel] = {true, true, {}};
    msp_inst->PlaySfx(channel);
}

// Inactive at once: a sound asked for before the remote's answer would be sent to a speaker that is off.
void cWiiPad_FX::SwitchOff(int32_t channel) {
    // The test lets AudioFrameCallback call this in each frame without repeating the command.
    if (Speakers[channel].active) WPADControlSpeaker(channel, WPAD_SPEAKER_OFF, nullptr);
    Speakers[channel].active = false;
}

void cWiiPad_FX::PlaySfx(int32_t channel) {
    constexpr int kPriority = 15, kPan = 64, kSpan = 127;
    const SPSoundEntry* entry = SPGetSoundEntry(GetSoundTable(), 0);
    // A slot is found before a voice is acquired, so that no voice is taken which nobody could
    // free later.
    VoiceInfo* slot = std::ranges::find(vInfo, nullptr, &VoiceInfo::voice);
    if (!entry || slot == std::end(vInfo)) return;
    AXVPB* voice = AXAcquireVoice(kPriority, DropVoiceCallback, 0);
    if (!voice) return;
    *slot = {voice, channel};
    SPPrepareSound(entry, voice, entry->sampleRate);
    MIXInitChannel(voice, 0, 0, MIX_SILENT, MIX_SILENT, MIX_SILENT, kPan, kSpan, MIX_SILENT);
    const auto send = [](bool open) { return open ? 0 : MIX_SILENT; };
    // Only one send is open: channel 1 opens the second, and a number outside 0 to 2 opens the
    // fourth.
    MIXRmtSetVolumes(voice, 0, send(channel == 0), send(channel == 1), send(channel == 2),
                     send(channel < 0 || channel > 2), MIX_SILENT, MIX_SILENT, MIX_SILENT, MIX_SILENT);
    AXSetVoiceRmtOn(voice, true);
    AXSetVoiceState(voice, AX_PB_STATE_RUN);
}

void cWiiPad_FX::StopSfx(int32_t channel) {
    for (const VoiceInfo& slot : vInfo) {
        // This only stops the voice. AudioFrameCallback sees that it no longer runs, then frees it
        // and its slot.
        if (slot.voice && slot.chan == channel) AXSetVoiceState(slot.voice, AX_PB_STATE_STOP);
    }
}

void cWiiPad_FX::DropVoiceCallback(void* voice) {
    // AX has taken the voice back by now, so only the mixer channel and the slot are given up,
    // without AXFreeVoice.
    for (VoiceInfo& slot : msp_inst->vInfo) {
        if (slot.voice != voice) continue;
        MIXReleaseChannel(slot.voice);
        slot = {};
    }
}

void cWiiPad_FX::AudioFrameCallback() {
    for (VoiceInfo& slot : vInfo) {
        if (!slot.voice || slot.voice->state == AX_PB_STATE_RUN) continue;
        MIXReleaseChannel(slot.voice);
        AXFreeVoice(slot.voice);
        slot = {};
    }
    for (int32_t channel = 0; channel < AX_REMOTES; ++channel) {
        // Empty slots hold -1 as their channel and so match no remote.
        if (std::ranges::count(vInfo, channel, &VoiceInfo::chan) == 0) SwitchOff(channel);
    }
    MIXUpdateSettings();
}

void cWiiPad_FX::UpdateSpeaker() {
    constexpr int kSamples = 40;
    bool taken = false;
    for (int32_t channel = 0; channel < AX_REMOTES; ++channel) {
        int16_t samples[kSamples];
        if (AXRmtGetSamples(channel, samples, kSamples) != kSamples) continue;
        // Samples count as taken even if the remote can't accept them now: the sound then skips a
        // piece and doesn't fall behind.
        taken = true;
        SpeakerInfo& speaker = Speakers[channel];
        if (!speaker.active || !WPADCanSendStreamData(channel)) continue;
        // Two samples are packed into a byte, so 40 become 20 bytes.
        uint8_t packed[kSamples / 2];
        WENCGetEncodeData(&speaker.encInfo, speaker.first ? WENC_FLAG_FIRST : WENC_FLAG_CONT, samples, kSamples,
                          packed);
        speaker.first = false;
        WPADSendStreamData(channel, packed, sizeof packed);
    }
    // The read position is common to all channels. Moved inside the loop, it would make later
    // channels miss samples.
    if (taken) AXRmtAdvancePtr(kSamples);
}

void cWiiPad_FX::ConnectCallback(int32_t channel, int32_t result) {
    // After any change of connection the speaker counts as off, so TestPlaySfx switches it on
    // again.
    GetInst()->Speakers[channel].active = false;
    if (result != WPAD_RESULT_OK) return GetInst()->StopSfx(channel);
    WPADSetDataFormat(channel, 0);
    WPADSetExtensionCallback(channel, ExtensionCallback);
}

void cWiiPad_FX::ExtensionCallback(int32_t channel, int32_t device) {
    constexpr int32_t kClassic = 2, kFuture = 251, kUnsupported = 252;
    static constexpr struct {
        int32_t device;
        uint32_t format;
    } kFormats[] = {{WPAD_DEVICE_CORE, 0}, {kFuture, 0}, {kUnsupported, 0}, {WPAD_DEVICE_NUNCHUK, 3}, {kClassic, 6}};
    for (const auto& row : kFormats) {
        if (row.device == device) WPADSetDataFormat(channel, row.format);
    }
}

}  // namespace InputDevices
