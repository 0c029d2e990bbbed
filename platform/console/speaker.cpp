/*
 * Keeps a remote's speaker flag and passes encoded data on to host::speakerListener, if there is
 * one.
 */
#include "platform/console/speaker.h"

#include "platform/host/Speakers.h"
#include "platform/host/host.h"

int32_t WPADControlSpeaker(int32_t channel, WPADSpeakerCommand command, WPADCallback callback) {
    const int32_t result = WPADProbe(channel, nullptr);
    // OFF goes through even when the remote has gone, so that the flag doesn't outlive it; the
    // result still reports the loss.
    if (result == WPAD_RESULT_OK || command == WPAD_SPEAKER_OFF) {
        host::remote(channel).speaker = command != WPAD_SPEAKER_OFF;
        if (host::speakerListener) host::speakerListener->restart(channel);
    }
    // Captured by value, as the call has returned by then.
    if (callback) host::post([=] { callback(channel, result); });
    return result;
}

bool WPADCanSendStreamData(int32_t channel) { return host::remote(channel).connected && host::remote(channel).speaker; }

int32_t WPADSendStreamData(int32_t channel, const uint8_t* data, uint16_t length) {
    if (!WPADCanSendStreamData(channel)) return WPAD_RESULT_NO_CONTROLLER;
    if (host::speakerListener) host::speakerListener->receive(channel, {data, length});
    return WPAD_RESULT_OK;
}
