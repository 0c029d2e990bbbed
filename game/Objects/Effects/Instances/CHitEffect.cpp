/*
 * Creates a hit through the class factory, whose result reaches the caller by a static pointer
 * that the constructor sets. The constructor also starts the animation, listens for running ticks
 * and puts the clump into the active zone.
 */
#include "game/Objects/Effects/Instances/CHitEffect.h"

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/world/RpClump.h"

const RWS::ClassId CHitEffect::kClassId = RWS::CClassFactory::Registrar<CHitEffect>("CHitEffect");
CHitEffect* CHitEffect::m_lastCreatedObject = nullptr;

CHitEffect* CHitEffect::CreateHitEffectObject(eEffectType) {
    // Cleared first, so that an earlier hit isn't returned when the stream creates none.
    m_lastCreatedObject = nullptr;
    RWS::CClassFactory::CreateInstance("CHitEffect.Generic");
    return m_lastCreatedObject;
}

CHitEffect::CHitEffect(const RWS::CAttributePacket& packet) : CClumpBehaviour(packet, true) {
    SAnimationStart();
    LinkMsg(RWS::iMsgRunningTick);
    m_lastCreatedObject = this;
    SetIsVisible(true);
    // A clump that is already in a world is left where it is.
    if (GetClump() && !RpClumpGetWorld(GetClump())) {
        CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
        RWS_ASSERT(zone, "Invalid active zone.");
        if (zone) CZoneManager::GetInstance()->Add(GetClump(), zone);
    }
}

// Its clump leaves the world as it dies.
CHitEffect::~CHitEffect() {
    if (m_lastCreatedObject == this) m_lastCreatedObject = nullptr;
}
