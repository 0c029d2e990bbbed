/*
 * Holds a camera's settings from the level and offers them to the camera director while they are
 * active. HandleAttributes reads them; PostCreate and the two messages then decide when they are
 * registered. m_isRegistered keeps the calls to the director in pairs.
 */
#include "game/Objects/Cameras/Halvi/CHalviCamSettings.h"

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Halvi/CAttributeSyncObject.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Camera {

const RWS::ClassId CHalviCamSettings::kClassId = RWS::CClassFactory::Registrar<CHalviCamSettings>("CHalviCamSettings");

void CHalviCamSettings::HandleAttributes(const RWS::CAttributePacket& packet) {
    CAttributeHandler::HandleAttributes(packet);
    const CAttributeSyncObject attributes(packet, kClassId, this);
    // If id 0 is missing, the name stays an empty text and not a wild pointer.
    const char* name = "";
    attributes.Sync(0, name);
    mp_name = name;
    attributes.Sync(1, m_priority);
    attributes.Sync(2, m_startEnabled);
    attributes.Sync(3, m_activateMessage);
    attributes.Sync(4, m_deactivateMessage);
    uint32_t id = 5;
    // The ids run on from 5 in the order of m_settings, so reordering that array changes what the
    // level data sets.
    for (float& value : m_settings) attributes.Sync(id++, value);
}

void CHalviCamSettings::PostCreate(const RWS::CAttributePacket* packet) {
    CAttributeHandler::PostCreate(packet);
    if (m_startEnabled) RegisterWithCameraManager();
}

void CHalviCamSettings::HandleEvents(RWS::CMsg& msg) {
    if (msg == m_activateMessage) {
        RegisterWithCameraManager();
    } else if (msg == m_deactivateMessage) {
        UnregisterWithCameraManager();
    }
}

void CHalviCamSettings::RegisterWithCameraManager() {
    // A second activation does nothing, and neither does a deactivation without a registration.
    if (!std::exchange(m_isRegistered, true)) CCameraDirector::Instance()->Register(this);
}

void CHalviCamSettings::UnregisterWithCameraManager() {
    if (std::exchange(m_isRegistered, false)) CCameraDirector::Instance()->Unregister(this);
}

}  // namespace Camera
