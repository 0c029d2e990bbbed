/*
 * Destroys lights along with their frames, moves a light's frame by the matrix commands in a
 * packet, and lets a smart pointer own a light.
 */
#include "game/System/Types/EngineLight.h"

#include <utility>

#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/System/Core/Debug.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpLight.h"

void Light::Destroy(RpLight* light) {
    RWS_ASSERT(light, "Failed PRE-condition: light");
    if (!light) return;
    // The frame is asked of the light, so it must be fetched before the light is gone.
    RwFrame* frame = RpLightGetFrame(light);
    RpLightDestroy(light);
    if (frame) RwFrameDestroy(frame);
}

void Light::HandleSystemCommands(RpLight* light, const RWS::CAttributePacket& packet) {
    RwFrame* frame = RpLightGetFrame(light);
    if (!frame) return;
    RWS::CAttributeCommandIterator command(packet, RWS::CSystemCommands::GetClassId());
    for (; !command.IsFinished(); ++command) {
        if (command->GetCommandId() == RWS::CSystemCommands::LoadMatrix) {
            RWS::CSystemCommands::UpdateFrame(frame, *command);
        }
    }
}

Light::CSmartPtr& Light::CSmartPtr::operator=(RpLight* light) {
    // The member holds the new light before the old one goes; assigning the same light again
    // destroys nothing.
    RpLight* before = std::exchange(m_light, light);
    if (before && before != light) Destroy(before);
    return *this;
}
