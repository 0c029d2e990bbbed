/*
 * Chains all small light sources and adds up what they give at a point, for CFastLight to use. One
 * of them, the update master, takes the running tick and animates the whole chain, so the flicker
 * advances once per tick. GatherAt reads the results: position, radius, colour and the current
 * modifier. A source's clump is optional and plays no part in the sum.
 */
#include "game/Objects/Lights/CFastLightSource.h"

#include <utility>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/Chain.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"

const RWS::ClassId CFastLightSource::kClassId = RWS::CClassFactory::Registrar<CFastLightSource>("CFastLightSource");

const RWS::AttributeTable<CFastLightSource> CFastLightSource::kAttributes = {
    {RWS::iMsgRunningTick, &CFastLightSource::Tick},
    {0, &CFastLightSource::m_Radius},
    {1, &CFastLightSource::m_Color_Red},
    {2, &CFastLightSource::m_Color_Green},
    {3, &CFastLightSource::m_Color_Blue},
    {4, &CFastLightSource::m_AnimEnable},
    {5, &CFastLightSource::m_AnimSpeed},
    {6, &CFastLightSource::m_State},
    {7, &CFastLightSource::m_Msg_On, &CFastLightSource::SwitchOn},
    {8, &CFastLightSource::m_Msg_Off, &CFastLightSource::SwitchOff},
    {9, &CFastLightSource::m_Msg_Toggle, &CFastLightSource::Toggle},
};

CFastLightSource::CFastLightSource(const RWS::CAttributePacket& packet)
    : m_Next(std::exchange(s_List, this)),
      mpClump(RWS::CResourceHandler::CreateClumpFromResourceWithoutCheck(packet, this)) {
    if (mpClump) {
        SetFrame(RpClumpGetFrame(mpClump));
        RwFrameSetIdentity(GetFrame());
    }
    FindUpdateMaster();
}

CFastLightSource::~CFastLightSource() {
    if (mpClump) {
        // The entity uses the clump's frame as its own, so it lets go of it before the clump is
        // destroyed.
        ReleaseFrame();
        RpClumpDestroy(mpClump);
    }
    // The source leaves the chain before a new master is sought, or FindUpdateMaster could choose
    // the one being destroyed.
    UnchainAndReverse(s_List, this, &CFastLightSource::m_Next);
    if (s_UpdateMaster == this) s_UpdateMaster = nullptr;
    FindUpdateMaster();
}

void CFastLightSource::FindUpdateMaster() {
    // Does nothing while there is a master: a second one would run AnimationUpdate twice per tick
    // and double the speed.
    if (s_UpdateMaster || !s_List) return;
    s_UpdateMaster = s_List;
    s_UpdateMaster->LinkMsg(RWS::iMsgRunningTick);
}

void CFastLightSource::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    if (GetZone() && mpClump) CZoneManager::GetInstance()->Add(mpClump, GetZone());
}

void CFastLightSource::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    // Taken after the base class has handled the packet; GatherAt measures from this copy and not
    // from the frame.
    m_Pos = GetNVecPos();
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CFastLightSource::HandleEvents(RWS::CMsg& msg) { RWS::AnswerMsg(*this, msg, kAttributes); }

void CFastLightSource::Tick(const RWS::MainLoop::sUpdateData& frame) { AnimationUpdate(frame.FrameTick); }

// Two waves of nearly the same length beat against each other.
void CFastLightSource::AnimationUpdate(float seconds) {
    constexpr float kLastPhase = 200, kFirstWave = 3.1971f, kSecondWave = 3.3172f;
    for (CFastLightSource* source = s_List; source; source = source->m_Next) {
        // A source that is skipped keeps its last modifier, so stopping the animation freezes its
        // brightness.
        if (!source->m_State || !source->m_AnimEnable) continue;
        float& phase = source->m_AnimPos;
        phase += source->m_AnimSpeed * seconds;
        if (phase > kLastPhase) phase = 0;
        // The product of the sines lies between -1 and 1, so the modifier stays between 0 and 1;
        // phase 0 gives 0.5. The beat takes about 52 units of phase: near its start the flicker
        // runs in the upper half, 26 units later in the lower.
        source->m_AnimIModifier = 0.5f * (1 + std::sin(kFirstWave * phase) * std::sin(kSecondWave * phase));
    }
}

CFastLightSource::Gathered CFastLightSource::GatherAt(const RwV3d& position) {
    Gathered sum;
    for (const CFastLightSource* source = s_List; source; source = source->m_Next) {
        const RwV3d way = position - source->m_Pos;
        // Compares squares to spare a root. A radius of 0 never passes, so the division below does
        // not meet it.
        if (!source->m_State || !(RwV3dDotProduct(way, way) < source->m_Radius * source->m_Radius)) continue;
        // Falls off evenly with distance: radius 10, distance 4 and modifier 0.5 give 0.6 * 0.5 =
        // 0.3.
        const float strength = (1 - RwV3dLength(way) / source->m_Radius) * source->m_AnimIModifier;
        const RwV3d color = RwV3d{source->m_Color_Red, source->m_Color_Green, source->m_Color_Blue} * strength;
        // The way leads from the source to the point, as its light travels, and is weighted by the
        // summed colour. It keeps its length: pure red of 0.6 from 4 away adds 2.4 to the
        // direction. A source exactly at the point adds colour but no direction.
        sum = {sum.direction + way * (color.x + color.y + color.z), sum.color + color};
    }
    return sum;
}
