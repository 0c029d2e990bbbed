// How far an effect is there that messages fade in and out. It begins fully there.
#pragma once

namespace RWS {
class CAttributeCommand;
}

enum EeEnableState { ENST_Disabled, ENST_Enabling, ENST_Enabled, ENST_Disableing };

struct EnableFade {
    void Read(const RWS::CAttributeCommand& command);  // a flag: there or not
    void On();                                         // only when it is gone altogether
    void Off();
    // Speeds are parts of the way in a second; 0 is at once. Returns the weight, from 0 to 1.
    float Step(float step, float speedIn, float speedOut);

    EeEnableState m_EnableState = ENST_Enabled;
    float m_EnableLevel = 0;
    bool m_Message_Pulse = false;  // goes again as soon as it has come
};
