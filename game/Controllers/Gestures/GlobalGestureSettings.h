// How hard and how long a remote must be shaken, for all gestures that are made afterwards. The first one counts.
#pragma once

#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Messages/CEventHandler.h"

namespace InputDevices {

inline bool g_bDebugGestures = false;

// A swing adds rate / strength of power for each second of its tick; 1 / strength is lost in a second.
struct ShakeSettings {
    float mShake_Strength = 0.5f;  // the force that makes a swing, in g
    float mShake_BoredomRate = 10;
    float mShake_GestureDelay = 1;  // seconds of rest after a gesture
    float mShake_PowerRequired = 1;
};

class GlobalGestureSettings : public RWS::CAttributeHandler, public RWS::CEventHandler, public ShakeSettings {
public:
    GlobalGestureSettings();
    ~GlobalGestureSettings() override;
    static GlobalGestureSettings* GetInstance() { return m_instance; }  // null without one

    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    void HandleEvents(RWS::CMsg&) override {}

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<ShakeSettings> kAttributes;
    static inline GlobalGestureSettings* m_instance = nullptr;
};

}  // namespace InputDevices
