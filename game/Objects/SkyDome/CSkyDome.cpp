/*
 * Takes over the model that comes with the packet, starts its animation, measures it and answers
 * the query for the sky with its own address.
 */
#include "game/Objects/SkyDome/CSkyDome.h"

#include <algorithm>

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/rw/world/RpClump.h"

const RWS::ClassId CSkyDome::kClassId = RWS::CClassFactory::Registrar<CSkyDome>("CSkyDome");

CSkyDome::CSkyDome(const RWS::CAttributePacket& packet) {
    Init(packet);
    mSkyDome = GetClump();
    RWS_ASSERT(mSkyDome, "sky dome rws not found");
    // Without a model nothing below is linked, so this dome asks for no ticks and leaves the query
    // unanswered.
    if (!mSkyDome) return;
    SAnimationStart();
    // Layers with radii of 50, 80 and 65 give 80.
    for (const RpAtomic* layer : mSkyDome->atomics) m_radius = std::max(m_radius, layer->boundingSphere.radius);
    LinkMsg(RWS::iMsgRunningTick);
    ReplaceLinkedMsg(GetSkyDome, "GetSkyDome", "CSkyDome*");
}

CSkyDome::~CSkyDome() { RpClumpDestroy(mSkyDome); }

void CSkyDome::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    CSimpleAnimation::HandleAttributes(packet);
}

void CSkyDome::HandleEvents(RWS::CMsg& msg) {
    CBaseBehaviour::HandleEvents(msg);
    CSimpleAnimation::HandleEvents(msg);
    if (msg == GetSkyDome && msg.pData) *static_cast<CSkyDome**>(msg.pData) = this;
}
