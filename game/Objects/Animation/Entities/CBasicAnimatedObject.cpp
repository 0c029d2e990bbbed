#include "game/Objects/Animation/Entities/CBasicAnimatedObject.h"

#include "game/AI/Manager.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/Objects/IGC/IGCInfo.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/StringHash.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"
#include "platform/rw/core/RwFrame.h"

namespace Animation {

const RWS::ClassId CBasicAnimatedObject::kClassId =
    RWS::CClassFactory::Registrar<CBasicAnimatedObject>("CBasicAnimatedObject");

// 12 to 15 name objectives, which nothing acts on.
const RWS::AttributeTable<CBasicAnimatedObject> CBasicAnimatedObject::kAttributes = {
    {4, &CBasicAnimatedObject::m_StartVisible},
    {5, &CBasicAnimatedObject::m_StartPlaying},
    {6, &CBasicAnimatedObject::m_Loop},
    {7, &CBasicAnimatedObject::m_AutoVisibility},
    {8, RWS::TextOrNull<&CBasicAnimatedObject::m_CutsceneId>},
    {9, &CBasicAnimatedObject::m_StopAtEndOfLoop},
    {10, &CBasicAnimatedObject::m_OnStopMsg},
    {11, &CBasicAnimatedObject::m_ResetToBeginning},
    {16, &CBasicAnimatedObject::mp_skipToEndDataName},
    {18, RWS::Into<&CBasicAnimatedObject::m_savedVisibility>},
    {19, RWS::Into<&CBasicAnimatedObject::m_savedPlaying>},
    {20, &CBasicAnimatedObject::mSnapToPlayerMsg, &CBasicAnimatedObject::SnapToPlayer},
    {RWS::iMsgRunningTick},  // for the animation
};

// Of each of these two only the first row acts that has the message.
const RWS::AttributeTable<CBasicAnimatedObject> CBasicAnimatedObject::kVisibilityMsgs = {
    {2, &CBasicAnimatedObject::m_SetVisibleMsg, &CBasicAnimatedObject::ShowObject},
    {3, &CBasicAnimatedObject::m_SetInvisibleMsg, &CBasicAnimatedObject::HideObject},
};
const RWS::AttributeTable<CBasicAnimatedObject> CBasicAnimatedObject::kPlayingMsgs = {
    {0, &CBasicAnimatedObject::m_StartMsg, &CBasicAnimatedObject::StartAnim},
    {1, &CBasicAnimatedObject::m_StopMsg, &CBasicAnimatedObject::StopAnim},
    {17, &CBasicAnimatedObject::m_SkipMsg, &CBasicAnimatedObject::SkipAnimToEnd},
};

CBasicAnimatedObject::CBasicAnimatedObject(const RWS::CAttributePacket& packet) : Entity(packet, true) {
    if (RpClump* clump = CSimpleAnimation::GetClump()) {
        m_BoundsUpdater = OwnedPtr<CBoundsUpdater>(CBoundsUpdater::CreateFromClump(clump));
    }
}

void CBasicAnimatedObject::HandleAttributes(const RWS::CAttributePacket& packet) {
    Entity::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kVisibilityMsgs);
    RWS::ReadAttributes(*this, packet, kClassId, kPlayingMsgs);
}

void CBasicAnimatedObject::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpBehaviour::PostCreate(packet);
    int visible = m_StartVisible, wasStarted = 0;
    m_savedVisibility.Restore(visible);
    m_savedPlaying.Restore(wasStarted);
    SetVisible(visible);
    ChooseStyle(m_Loop);
    if (wasStarted && !m_Loop) {
        SkipAnimToEnd();
    } else if (wasStarted || m_StartPlaying) {
        StartAnim();
    } else {
        SAnimationStart();
        SAnimationStop(0);
        SetSAnimationState(SIMPLE_ANIMATION_STATE_STOPPED);  // a loop would have begun again
    }
    if (!m_CutsceneId) return;
    ReplaceLinkedMsg(m_cutsceneStartMsg, "IGCStart", "IGCInfo*");
    ReplaceLinkedMsg(m_cutsceneEndMsg, "IGCEnd", "IGCInfo*");
}

void CBasicAnimatedObject::HandleEvents(RWS::CMsg& msg) {
    CClumpBehaviour::HandleEvents(msg);
    if (msg == RWS::iMsgRunningTick && msg.pData) Tick(*static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData));
    RWS::AnswerMsg(*this, msg, kVisibilityMsgs);
    if (!RWS::AnswerMsg(*this, msg, kPlayingMsgs)) FollowCutscene(msg);
    RWS::AnswerMsg(*this, msg, kAttributes);
}

void CBasicAnimatedObject::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (m_BoundsUpdater && frame.MultiTickFirst) m_BoundsUpdater->Update();
    if (GetSAnimationState() != SIMPLE_ANIMATION_STATE_STOPPED || m_PrevAnimState == GetSAnimationState()) return;
    m_PrevAnimState = SIMPLE_ANIMATION_STATE_STOPPED;
    if (m_AutoVisibility) SetVisible(false);
    Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, mp_skipToEndDataName, true,
                               PersistantData::ESDG_Full);
    RWS::SendMsg(m_OnStopMsg);
    if (m_ResetToBeginning) SetTime(0);
}

void CBasicAnimatedObject::FollowCutscene(const RWS::CMsg& msg) {
    const bool starts = msg == m_cutsceneStartMsg;
    if (!m_CutsceneId || !(starts || msg == m_cutsceneEndMsg)) return;
    const auto* cutscene = static_cast<const IGCInfo*>(msg.pData);
    if (!cutscene || !cutscene->mID || !UTILS::StringsEqualCI(cutscene->mID, m_CutsceneId)) return;
    starts ? StartAnim() : StopAnim();
}

void CBasicAnimatedObject::SnapToPlayer() {
    const Characters::CAIController* player = AI::Manager::Instance()->GetFocusPlayer();
    RwFrame* frame = player && player->GetOwner() ? player->GetOwner()->GetFrame() : nullptr;
    if (!frame) return;
    constexpr float kReach = 100;  // metres up and down
    RwMatrix place = *RwFrameGetLTM(frame);
    place.pos = SnapToGround(place.pos, kReach, kReach);
    Respot(&place);
}

void CBasicAnimatedObject::SetVisible(bool visible) {
    (visible ? BravelT1ClumpStartRendering : BravelT1ClumpStopRendering)(CSimpleAnimation::GetClump());
    if (!GetClump()) return;
    SetIsVisible(*GetClump(), visible);
    m_savedVisibility.Write(int{visible});
}

// Somebody may be waiting for the end of what doesn't loop, wherever the camera is.
void CBasicAnimatedObject::ChooseStyle(bool loop) {
    SetSAnimationStyle(loop ? SIMPLE_ANIMATION_STYLE_CYCLE : SIMPLE_ANIMATION_STYLE_STOP);
    if (!loop) EnableForcedUpdates(true);
}

void CBasicAnimatedObject::StartAnim() {
    if (m_AutoVisibility) SetVisible(true);
    m_PrevAnimState = SIMPLE_ANIMATION_STATE_PLAYING;
    ChooseStyle(m_Loop);
    SAnimationStart();
    m_savedPlaying.Write(1);
}

void CBasicAnimatedObject::StopAnim() {
    if (m_Loop) {
        ChooseStyle(false);
        m_savedPlaying.Write(0);
        if (m_StopAtEndOfLoop) return;
    }
    if (m_AutoVisibility) SetVisible(false);
    SAnimationStop();
}

}  // namespace Animation
