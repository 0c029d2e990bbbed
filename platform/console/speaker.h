// The remotes' speakers. One is switched on, then told to play; then it takes what WENCGetEncodeData makes.
//
// Callbacks come from host::RunCallbacks, and may be null. Main thread only.
#pragma once

#include "platform/console/pad.h"

enum WPADSpeakerCommand : uint32_t { WPAD_SPEAKER_OFF, WPAD_SPEAKER_ON, WPAD_SPEAKER_PLAY };

int32_t WPADControlSpeaker(int32_t channel, WPADSpeakerCommand command, WPADCallback callback);
bool WPADCanSendStreamData(int32_t channel);
int32_t WPADSendStreamData(int32_t channel, const uint8_t* data, uint16_t length);
