/*
 * Lets level data set the shake values that new gestures copy. The first instance alone becomes
 * the shared one; a later one still reads its attributes, but GetInstance doesn't return it.
 */
#include "game/Controllers/Gestures/GlobalGestureSettings.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/DebugMenu/DebugMenu.h"

namespace InputDevices {

const RWS::ClassId GlobalGestureSettings::kClassId =
    RWS::CClassFactory::Registrar<GlobalGestureSettings>("GlobalGestureSettings");

const RWS::AttributeTable<ShakeSettings> GlobalGestureSettings::kAttributes = {
    {0, &ShakeSettings::mShake_Strength},
    {1, &ShakeSettings::mShake_BoredomRate},
    {2, &ShakeSettings::mShake_GestureDelay},
    {3, &ShakeSettings::mShake_PowerRequired},
};

// Returning early also keeps a second instance from adding the debug switch to the menu again.
GlobalGestureSettings::GlobalGestureSettings() {
    if (m_instance) return;
    m_instance = this;
    RWS::DebugMenu::Add("Show Gesture Debug Info", g_bDebugGestures, RWS::DebugMenu::Add("Character"));
}

// Destroying an extra instance must not clear the pointer to the one in use.
GlobalGestureSettings::~GlobalGestureSettings() {
    if (m_instance == this) m_instance = nullptr;
}

void GlobalGestureSettings::HandleAttributes(const RWS::CAttributePacket& packet) {
    CAttributeHandler::HandleAttributes(packet);
    RWS::ReadAttributes<ShakeSettings>(*this, packet, kClassId, kAttributes);
}

}  // namespace InputDevices
