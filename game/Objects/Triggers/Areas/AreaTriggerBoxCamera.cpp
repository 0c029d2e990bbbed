#include "game/Objects/Triggers/Areas/AreaTriggerBoxCamera.h"

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/UI/Hud/cScreenFader.h"

namespace Triggers {

const RWS::ClassId AreaTriggerBoxCamera::kClassId =
    RWS::CClassFactory::Registrar<AreaTriggerBoxCamera>("AreaTriggerBoxCamera");

const RWS::AttributeTable<AreaTriggerBoxCamera> AreaTriggerBoxCamera::kAttributes = {
    {0, 3, RWS::Elements<&AreaTriggerBoxCamera::mTeleEvent, 0>},
    {4, &AreaTriggerBoxCamera::mFadeOutTime},
    {6, &AreaTriggerBoxCamera::ReadKeepsPlace},
    {8, RWS::Into<&AreaTriggerBoxCamera::m_path>},
    {9, RWS::Into<&AreaTriggerBoxCamera::m_lookAt>},
    {10, &AreaTriggerBoxCamera::m_bIgnoreCamera},
    {11, &AreaTriggerBoxCamera::m_minSplineOffset},
    {12, &AreaTriggerBoxCamera::m_maxSplineOffset},
    {13, &AreaTriggerBoxCamera::m_minTargetDist},
    {14, &AreaTriggerBoxCamera::m_maxTargetDist},
    {15, &AreaTriggerBoxCamera::m_YOffset},
    {16, &AreaTriggerBoxCamera::m_CoopDollyMax},
};

AreaTriggerBoxCamera::AreaTriggerBoxCamera(const RWS::CAttributePacket& packet)
    : m_path{FindResource<RpSpline>(packet, "rwID_SPLINE", 0)},
      m_lookAt{FindResource<RpSpline>(packet, "rwID_SPLINE", 1)} {}

// A zone that is built again from its cache must find the splines as they were stored.
AreaTriggerBoxCamera::~AreaTriggerBoxCamera() {
    for (const Rail& rail : {m_path, m_lookAt}) {
        if (rail.reversed) Camera::CConstraintCamera::ReverseSpline(rail.spline);
    }
}

void AreaTriggerBoxCamera::Rail::Read(const RWS::CAttributeCommand& reverse) {
    Camera::CBaseCamera* camera = Camera::CCameraDirector::Instance()->GetSelectedCamera();
    if (!reverse.GetAs_bool() || !spline || !camera || !camera->SafeCast<Camera::CConstraintCamera>()) return;
    Camera::CConstraintCamera::ReverseSpline(spline);
    reversed = !reversed;
}

void AreaTriggerBoxCamera::DoAction(RWS::CEventHandler* activator) {
    AreaTriggerBox::DoAction(activator);
    if (mFadeOutTime > 0) {
        HUD::gScreenFader.FadeOut(HUD::eFC_AreaTriggerBoxCamera, 1);
    } else if (!m_bIgnoreCamera) {
        SendMessages();
    }
}

void AreaTriggerBoxCamera::SendMessages() {
    RWS::SendMsg("CamSwitchSpline", m_path.spline);
    RWS::SendMsg("CamSwitchLookAtSpline", m_lookAt.spline);
    RWS::SendMsg("CamSetLookAtInfluence", &mLookAtInfluence);
    RWS::SendMsg("CamSetMaxTargetDist", &m_maxTargetDist);
    RWS::SendMsg("CamSetMinTargetDist", &m_minTargetDist);
    RWS::SendMsg("CamSetMaxSplineOffset", &m_maxSplineOffset);
    RWS::SendMsg("CamSetMinSplineOffset", &m_minSplineOffset);
    RWS::SendMsg("CamSetYOffset", &m_YOffset);
    RWS::SendMsg("CamSetDollyMax", &m_DollyMax);
    RWS::SendMsg("CamSetCoopDollyMax", &m_CoopDollyMax);
    if (m_bTeleportCamera) RWS::SendMsg("CamDoTeleport");
}

}  // namespace Triggers
