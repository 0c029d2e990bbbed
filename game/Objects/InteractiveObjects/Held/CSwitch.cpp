#include "game/Objects/InteractiveObjects/Held/CSwitch.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "game/KeskTransition/CStateMachine.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/InteractiveObjects/Volumes/CProximityObject.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

const RWS::ClassId CSwitch::kClassId = RWS::CClassFactory::Registrar<CSwitch>("CSwitch");

const RWS::AttributeTable<CSwitch> CSwitch::kAttributes = {
    {RWS::iMsgRunningTick, &CSwitch::Tick},
    {0, &CSwitch::m_triggerSize},
    {1, &CSwitch::ReadKind},
    {2, &CSwitch::m_onSwitchBeg},
    {3, &CSwitch::m_onSwitchEnd},
    {4, &CSwitch::m_numCycles},
    {5, &CSwitch::m_totalDuration},
    {6, [](CSwitch& self, const auto& command) { self.mInteractYOffset = -command.GetAs_float(); }},
    {7, RWS::TextOrNull<&CSwitch::mpIconClassName>},
    {8, RWS::Into<&CSwitch::m_savedUsed>},
};

CSwitch::~CSwitch() { Spawning::CBaseSpawner::QueueFlushData(this); }

void CSwitch::ReadKind(const RWS::CAttributeCommand& command) {
    static constexpr struct {
        const char *animate, *trigger;
        bool pushed;
    } kKinds[] = {
        {"UseSwitchWall", "StartSwitchWall", false},
        {"UseSwitchFloor", "StartSwitchFloor", false},
        {"DoPush", "DoPush", true},
    };
    const uint32_t kind = command.GetAs_RwUInt32();
    if (kind >= std::size(kKinds)) return;
    m_pAnimateVar = kKinds[kind].animate;
    m_pTriggerVar = kKinds[kind].trigger;
    m_capstan = kKinds[kind].pushed;
}

void CSwitch::PostCreate(const RWS::CAttributePacket* packet) {
    EnableForcedUpdates(true);
    SetAnim(0);
    CInteractiveObject::PostCreate(packet);
    if (!m_pAnimateVar) RWS_WARNING(GetDebugName() << ": a switch without a kind can't be used");
    if (!m_capstan) m_numCycles = 1;
    if (int used = 0; m_savedUsed.Restore(used) && used) {
        m_state = stateOn;
        SetTime(std::fmod(m_numCycles, 1.0f) * GetDuration());
    } else if (mpIconClassName) {
        Spawning::CBaseSpawner::QueueSpawn(mpIconClassName, packet, S_CreationCallback, this, 0, nullptr);
    }
}

void CSwitch::S_CreationCallback(RWS::CAttributeHandler* icon, void* self) {
    auto* placed = dynamic_cast<CBaseBehaviour*>(icon);
    if (!placed) return;
    CSwitch& owner = *static_cast<CSwitch*>(self);
    owner.mwpIconEventHandler = placed;
    const RwMatrix spot = owner.GetPositioningMatrix(owner.mInteractYOffset);
    placed->Respot(&spot);
}

void CSwitch::CreateDefaultCollider() {
    const RwMatrix bone = GetOperatingBone();
    CreateSensorSphere(m_triggerSize, &bone);
}

void CSwitch::HandleEvents(RWS::CMsg& msg) {
    CInteractiveObject::HandleEvents(msg);
    if (m_hold.LosesHimBy(msg) && m_state != stateOn) {
        m_state = stateOff;
        SetTime(0);
    }
    RWS::AnswerMsg(*this, msg, kAttributes);
}

bool CSwitch::TriggerInteraction(Context* context) {
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    if (IsInteractive(context) && character.IsUnderControl() && InteractTriggered(character)) {
        m_hold.Take(character, GetPositioningMatrix(0), m_pAnimateVar);
        m_state = statePosition;
    }
    return m_state != stateOn;
}

void CSwitch::Tick(const RWS::MainLoop::sUpdateData& frame) {
    for (Context* context : m_prevInteractiveObjects) TriggerInteraction(context);
    if (m_state == statePosition) {
        Position(frame.FrameTick);
    } else if (m_state == stateActive) {
        Operate(frame.FrameTick);
    }
}

void CSwitch::Position(float seconds) {
    if (!m_hold.Approach(seconds)) return;
    if (!m_hold.IsSet(m_pAnimateVar)) {
        m_hold.Ask();
    } else if (m_hold.IsSet(m_pTriggerVar)) {
        Begin();
    }
}

void CSwitch::Begin() {
    if (m_capstan) {
        m_animationSpeed = m_totalDuration > 0 ? GetDuration() * m_numCycles / m_totalDuration : 0;
        m_animationPoint = 0;
    } else {
        // A lever's clip is as long as the hero's, and follows his hand.
        m_animationSpeed = 1;
        m_animationPoint = m_hold.GetCharacter()->GetStateMachine()->GetStateTime(0);
    }
    m_currentDuration = 0;
    m_state = stateActive;
    RWS::SendMsg(m_onSwitchBeg);
    RWS::SendMsgToEventHandler(TriggerProximityObject, mwpIconEventHandler.GetNativePointer());
}

void CSwitch::Operate(float seconds) {
    const float left = std::max(m_totalDuration - m_currentDuration, 0.0f), step = std::min(seconds, left);
    m_currentDuration += step;
    m_animationPoint += step * m_animationSpeed;
    if (m_numCycles == 1) m_animationPoint = std::min(m_animationPoint, GetDuration());
    SetTime(m_animationPoint);
    m_hold.Keep(GetPositioningMatrix(0));
    if (!(step < left)) OnSwitchCompeted();
}

void CSwitch::OnSwitchCompeted() {
    m_state = stateOn;
    RWS::SendMsg(m_onSwitchEnd);
    m_hold.LetGo();
    m_savedUsed.Write(1);
}

}  // namespace Interaction
