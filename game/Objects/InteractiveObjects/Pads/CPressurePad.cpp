#include "game/Objects/InteractiveObjects/Pads/CPressurePad.h"

#include <utility>

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Generic/ZoneSounds.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"

namespace Interaction {

const RWS::ClassId CPressurePad::kClassId = RWS::CClassFactory::Registrar<CPressurePad>("CPressurePad");

// 3 says whether blocks press it; none does.
const RWS::AttributeTable<CPressurePad> CPressurePad::kAttributes = {
    {RWS::iMsgRunningTick, &CPressurePad::Tick},
    {0, &CPressurePad::m_singleUse},
    {1, &CPressurePad::m_lockAI},
    {2, &CPressurePad::m_affectedByPlayer},
    {4, &CPressurePad::mp_msgPushDown},
    {5, &CPressurePad::mp_msgPopUp},
    {6, &CPressurePad::mp_pushDownCue},
    {7, &CPressurePad::mp_popUpCue},
    {8, RWS::TextOrNull<&CPressurePad::mp_group>},
    {9, &CPressurePad::mp_msgEnable, &CPressurePad::Enable},
    {10, &CPressurePad::mp_msgDisable, &CPressurePad::Disable},
    {11,
     [](CPressurePad& self, const auto& command) {
         if (command.GetDataSize() > 0) self.mb_enabled = command.GetAs_bool();
     }},
    {12, RWS::Into<&CPressurePad::m_savedActive>},
};

CPressurePad::~CPressurePad() { AI::Manager::Instance()->PressurePadDestroyed(this); }

void CPressurePad::PostCreate(const RWS::CAttributePacket* packet) {
    EnableForcedUpdates(true);
    SetAnim(0);
    CInteractiveObject::PostCreate(packet);
    AI::Manager::Instance()->PressurePadCreated(this);
    m_savedActive.Restore(mb_enabled);
}

bool CPressurePad::IsPressedBy(const Context* context) const {
    return mb_enabled && m_affectedByPlayer && context->GetCharacter()->IsPlayer();
}

bool CPressurePad::OnInteract(Context* context, const Physics::SHitInfo&) {
    if (!IsPressedBy(context)) return false;
    m_pressedThisFrame = true;
    if (!WasInteracting(context)) AI::Manager::Instance()->PressurePadAddInteractor(this, context->GetCharacter());
    return true;
}

void CPressurePad::DuringInteraction(Context* context, const Physics::SHitInfo&) {
    m_pressedThisFrame |= IsPressedBy(context);
}

void CPressurePad::OnInteractionStopped(Context* context) {
    AI::Manager::Instance()->PressurePadDelInteractor(this, context->GetCharacter());
}

void CPressurePad::Tick() {
    const bool pressed = std::exchange(m_pressedThisFrame, false), released = !pressed && !m_singleUse;
    const bool travels = m_state == psDropping || m_state == psRising;
    const bool goesDown = m_state == psDropping || m_state == psDown;
    if (travels && !SAnimationIsPlaying()) {
        OnStateChanged(goesDown ? psDown : psUp);
    } else if (goesDown ? released : pressed) {
        PlayClumpAnimation(goesDown ? "Up" : "Down", SIMPLE_ANIMATION_STYLE_STOP);
        OnStateChanged(goesDown ? psRising : psDropping);
    }
}

void CPressurePad::OnStateChanged(PadState state) {
    m_state = state;
    const bool isDown = state == psDown;
    if (state == psDropping || state == psRising) {
        Audio::PlayInActiveZone(state == psDropping ? mp_pushDownCue : mp_popUpCue, GetPosition());
    } else if (std::exchange(m_padDown, isDown) != isDown) {
        RWS::SendMsg(isDown ? mp_msgPushDown : mp_msgPopUp);
    }
}

}  // namespace Interaction
