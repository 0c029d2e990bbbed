#include "game/Objects/Cameras/CBaseCamera.h"

#include <cmath>
#include <numbers>

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/System/Core/Debug.h"

namespace Camera {

const RWS::ClassId CBaseCamera::kClassId = RegisterClassName("CBaseCamera");

const RWS::Attribute<CBaseCamera> CBaseCamera::kAttributes[] = {
    {2, [](CBaseCamera& self, const auto& command) { self.SetFOV(command.GetAs_float()); }},
};

CBaseCamera::CBaseCamera() {
    CCameraDirector* director = CCameraDirector::Instance();
    RWS_ASSERT(director, "ERROR: We should have a camera director by now...");
    if (director) director->InsertCamera(this);
}

CBaseCamera::~CBaseCamera() {
    if (CCameraDirector* director = CCameraDirector::Instance()) director->RemoveCamera(this);
}

void CBaseCamera::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CBaseCamera::SetFOV(float degrees) {
    RWS_ASSERT(degrees < 180, "field of view must be less than 180");
    m_FOV = degrees;
    m_ViewWindow = std::tan(degrees / 2 * std::numbers::pi_v<float> / 180);
}

}  // namespace Camera
