#include "game/Objects/Audio/CAudioLocatorBehaviour2D.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Audio {

const RWS::ClassId CAudioLocatorBehaviour2D::kClassId =
    RWS::CClassFactory::Registrar<CAudioLocatorBehaviour2D>("CAudioLocatorBehaviour2D");

const RWS::Attribute<CAudioLocatorBehaviour2D> CAudioLocatorBehaviour2D::kAttributes[] = {
    {0, &CAudioLocatorBehaviour2D::mStartEvent, &CAudioLocatorBehaviour2D::Start},
    {1, &CAudioLocatorBehaviour2D::mStopEvent},
    {2, &CAudioLocatorBehaviour2D::mAudioCue},
    {3, &CAudioLocatorBehaviour2D::mMinVolDist},
    {4, &CAudioLocatorBehaviour2D::mMaxVolDist},
};

void CAudioLocatorBehaviour2D::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CAudioLocatorBehaviour2D::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }
void CAudioLocatorBehaviour2D::Start() { RWS_ASSERT(GetZone(), "No Zone"); }

}  // namespace Audio
