// What "IGCStart", "IGCSkip" and "IGCEnd" tell of a cutscene.
#pragma once

struct IGCInfo {
    const char* mID = nullptr;   // its name, with which those of its animations begin
    bool bCharSkipToEnd = true;  // else a skip stops the characters where they are
};
