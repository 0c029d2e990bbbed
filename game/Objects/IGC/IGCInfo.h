// What "IGCStart", "IGCSkip", "IGCEnding" and "IGCEnd" tell of a cutscene. It is the sender's: read it, keep nothing.
#pragma once

struct IGCInfo {
    const char* mID = nullptr;  // its name, with which those of its animations begin
    const char* mSpeechTrack = nullptr;
    bool bAllowHeadTurn = true;
    bool bCamSkipToEnd = false;  // else a skip ends the camera's way at once
    bool bCharSkipToEnd = true;  // else a skip stops the characters where they are
    bool bInLoop = false;
};
