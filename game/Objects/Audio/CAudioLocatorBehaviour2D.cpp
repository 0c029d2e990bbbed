/*
 * Reads two messages, a cue and two volume distances from the level's data, but the start message
 * only checks for a zone and no sound is started.
 */
#include "game/Objects/Audio/CAudioLocatorBehaviour2D.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Audio {

const RWS::ClassId CAudioLocatorBehaviour2D::kClassId =
    RWS::CClassFactory::Registrar<CAudioLocatorBehaviour2D>("CAudioLocatorBehaviour2D");

// The row for the stop message names no method, so its arrival calls nothing here.
const RWS::AttributeTable<CAudioLocatorBehaviour2D> CAudioLocatorBehaviour2D::kAttributes = {
    {0, &CAudioLocatorBehaviour2D::mStartEvent, &CAudioLocatorBehaviour2D::Start},
    {1, &CAudioLocatorBehaviour2D::mStopEvent},
    {2, &CAudioLocatorBehaviour2D::mAudioCue},
    {3, &CAudioLocatorBehaviour2D::mMinVolDist},
    {4, &CAudioLocatorBehaviour2D::mMaxVolDist},
};

void CAudioLocatorBehaviour2D::Start() { RWS_ASSERT(GetZone(), "No Zone"); }

}  // namespace Audio
