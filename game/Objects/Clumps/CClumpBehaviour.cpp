/*
 * Gives an object its model as a list of named states, of which the current one supplies the frame
 * and the place in the zone. The constructor builds the states from the attribute packet and picks
 * DefaultState; attributes and messages then change the object, and the running tick chooses the
 * level of detail and carries on a fade. CSimpleAnimation is told of each change of state, so that
 * the animation goes with the model. Many methods test for a current state, since even the debug
 * model may be missing.
 */
#include "game/Objects/Clumps/CClumpBehaviour.h"

#include <algorithm>
#include <cstdio>
#include <cstring>

#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/AssetTracker.h"
#include "game/QuorveFrameWork/Resources/CResource.h"
#include "game/System/Core/Debug.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/misc/StringHash.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/world/RpClump.h"

namespace ClumpBehaviour {

const RWS::ClassId CClumpBehaviour::kClassId = RWS::CClassFactory::Registrar<CClumpBehaviour>("CClumpBehaviour");

const RWS::AttributeTable<CClumpBehaviour> CClumpBehaviour::kAttributes = {
    {0, [](CClumpBehaviour& self, const auto& command) { self.SetRenderPass(command.GetAs_RwUInt32()); }},
    {1, 6, &CClumpBehaviour::ReadLODRange},
    {7, [](CClumpBehaviour& self, const auto& command) { self.m_settings.SetShadowCast(command.GetAs_RwUInt32()); }},
    {8,
     [](CClumpBehaviour& self, const auto& command) {
         self.m_settings.SetShadowMesh(command.GetAs_RwUInt32());
         self.SetShadowFlags();
     }},
    {9, &CClumpBehaviour::m_SetVisibleMsg, &CClumpBehaviour::Show},
    {10, &CClumpBehaviour::m_SetInvisibleMsg, &CClumpBehaviour::Hide},
};

CClumpBehaviour::CClumpBehaviour(const RWS::CAttributePacket& packet, bool cloneClump) {
    ReplaceLinkedMsg(m_GetPosMsg, "GetPos", "NVec3*");
    ReplaceLinkedMsg(m_GetClumpBehaviourMsg, "GetClumpBehaviour", "CClumpBehaviour**");
    Initialise(packet, cloneClump);
}

CClumpBehaviour::~CClumpBehaviour() {
    // The zone and the frame are given up while the states still exist, because both steps work
    // through the current one.
    if (mZone) CClumpBehaviour::RemoveFromZone(mZone);
    DestroyParticles();
    if (mpCurrentClumpState) ReleaseFrame();
}

// Several resources can belong to one state: those with the same state name are added to it as
// levels of detail. The states are set up before one is made current, and the frame, which comes
// from the current clump, is set last.
void CClumpBehaviour::Initialise(const RWS::CAttributePacket& packet, bool cloneClump) {
    for (const auto& [clump, name] : GetClumpResources(packet)) {
        AddState(name)->AddLOD(clump, GetLODNumber(name), cloneClump);
    }
    if (HasClumpState("DefaultState")) {
        for (sClumpState& state : m_statesList) {
            InitState(state.GetClump(), packet, state.m_stateName.c_str());
        }
    } else {
        LoadDebugClump();
    }
    mpCurrentClumpState = FindState("DefaultState");
    CSimpleAnimation::SetClumpState("DefaultState");
    RWS_ASSERT(mpCurrentClumpState, "Failed to create clump - ClumpBehaviour default state missing on asset "
                                        << RWS::AssetTracker::GetLastLoadedAssetGUID());
    // The object then lives on without a model or a frame.
    if (!mpCurrentClumpState) return;
    SetFrame(RpClumpGetFrame(GetClump()));
    RwFrameSetIdentity(GetFrame());
    SetShadowFlags();
}

// The name of a state ends where the level of detail or the file's ending begins.
CClumpBehaviour::sClumpState* CClumpBehaviour::AddState(const char* resourceName) {
    const char* begin = GetStateName(resourceName);
    const std::string name(begin, std::min(FindLODMark(begin), begin + std::strcspn(begin, ".")));
    if (sClumpState* state = FindState(name.c_str())) return state;
    return &m_statesList.emplace_front(name);
}

bool CClumpBehaviour::IsInState(const sClumpState* state, const char* name) {
    return state && UTILS::StringsEqual(state->m_stateName.c_str(), name);
}

CClumpBehaviour::sClumpState* CClumpBehaviour::FindState(const char* name) const {
    for (const sClumpState& state : m_statesList) {
        // A state without a clump is not found. So AddLOD must follow AddState before the same
        // name comes again, or AddState would make a second one.
        if (state.GetClump() && IsInState(&state, name)) return const_cast<sClumpState*>(&state);
    }
    return nullptr;
}

void CClumpBehaviour::LoadDebugClump() {
    const RWS::AssetTracker::CAssetList* list = RWS::AssetTracker::FindList("GameStream");
    RWS_ASSERT(list, "Unable to find asset list called GameStream");
    const RWS::CResource* model = list ? list->FindResourceByName("TestObject.dff") : nullptr;
    if (!model) return;
    sClumpState* state = AddState("TestObject.dff");
    // This model is asked for as a clone, whatever the constructor was told.
    state->AddLOD(static_cast<RpClump*>(model->GetData()), 0, true);
    if (const RWS::CResource* animation = list->FindResourceByName("TestObject_AnimCarry.anm")) {
        CSimpleAnimation::AddState(state->GetClump(), static_cast<RtAnimAnimation*>(animation->GetData()), nullptr,
                                   nullptr, nullptr, nullptr, state->m_stateName.c_str());
    }
}

void CClumpBehaviour::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    // The zone may be known already while the model is not in it yet; without a zone this does
    // nothing.
    AddToZone(mZone);
    GetMatrix(&mOriginalMatrix);
}

void CClumpBehaviour::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    HandleSystemCommands(packet);
    CSimpleAnimation::HandleAttributes(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CClumpBehaviour::HandleSystemCommands(const RWS::CAttributePacket& packet) {
    for (RWS::CAttributeCommandIterator command(packet, CSystemCommands::GetClassId()); !command.IsFinished();
         ++command) {
        // The original matrix is taken again after each load, so it is the last one loaded, not
        // the first.
        if (command->GetCommandId() == LoadMatrix && GetFrame()) {
            UpdateFrame(GetFrame(), *command);
            GetMatrix(&mOriginalMatrix);
        } else if (command->GetCommandId() == Visibility) {
            // The value is inverted: 0 shows the model, anything else hides it.
            SetIsVisible(command->GetAs_RwUInt32() == 0);
        }
    }
}

void CClumpBehaviour::ReadLODRange(const RWS::CAttributeCommand& command) {
    // Commands 1 to 6 become the ranges 0 to 5, so command 3 sets range 2.
    m_settings.SetLODRange(static_cast<int>(command.GetCommandId()) - 1, command.GetAs_float());
}

void CClumpBehaviour::HandleEvents(RWS::CMsg& msg) {
    CBaseBehaviour::HandleEvents(msg);
    // The tick comes before CSimpleAnimation sees the same message. The two queries below are
    // answered by writing through the pointer that the message carries.
    if (msg == RWS::iMsgRunningTick && msg.pData) Tick(*static_cast<const RWS::MainLoop::sUpdateData*>(msg.pData));
    CSimpleAnimation::HandleEvents(msg);
    if (msg == m_GetPosMsg) {
        if (msg.pData) *static_cast<NVec3*>(msg.pData) = GetNVecPos();
    } else if (msg == m_GetClumpBehaviourMsg) {
        if (msg.pData) *static_cast<CClumpBehaviour**>(msg.pData) = this;
    } else {
        RWS::AnswerMsg(*this, msg, kAttributes);
    }
}

void CClumpBehaviour::Tick(const RWS::MainLoop::sUpdateData& frame) {
    // When no distance can be had, the level of detail stays as it was, but a fade still goes on.
    if (GetSquaredCameraDistance(frame, GetNVecPos(), mDistanceFromCameraSqr)) {
        HandleCameraDistance(mDistanceFromCameraSqr);
        if (mpCurrentClumpState) mpCurrentClumpState->ChooseLOD(mDistanceFromCameraSqr, m_settings);
    }
    if (m_isLerping) Fade(frame.FrameTick);
}

void CClumpBehaviour::SetAlpha(float alpha) {
    RWS_ASSERT(alpha >= 0 && alpha <= 1, "Alpha out of range");
    // Cut down, not rounded: 0.5 gives 127. The value is passed on as a fade of no length, so the
    // states get it at the next tick and not here.
    const int value = TruncToInt(RWS::Utils::Clamp(alpha, 0.0f, 1.0f) * 255);
    SetAlphaBlending(value, value, 0);
}

// Replaces a fade that is under way. Both ends are stored as bytes, so they must lie in 0 to 255:
// 256 would become 0.
void CClumpBehaviour::SetAlphaBlending(int start, int end, float seconds) {
    m_blendStartAlpha = static_cast<uint8_t>(start);
    m_blendEndAlpha = static_cast<uint8_t>(end);
    m_blendTotalTime = 0;
    m_blendLerpTime = seconds;
    m_isLerping = true;
}

void CClumpBehaviour::Fade(float seconds) {
    m_blendTotalTime += seconds;
    // A fade from 0 to 255 over 2 seconds has the part 0.25 after half a second, which gives 63.
    // With no length the comparison fails and the part is 1, so there is no division by zero.
    const float part = m_blendTotalTime < m_blendLerpTime ? m_blendTotalTime / m_blendLerpTime : 1;
    const float start = m_blendStartAlpha, end = m_blendEndAlpha;
    const auto alpha = static_cast<uint8_t>(start + part * (end - start));
    // The states that are not current fade too, so a change of state does not bring back an old
    // alpha.
    for (sClumpState& state : m_statesList) state.SetAlpha(alpha);
    // When the time comes out exactly equal, the end value is set once more at the next tick
    // before the fade stops.
    if (m_blendLerpTime < m_blendTotalTime) m_isLerping = false;
}

void CClumpBehaviour::SetIsVisible(RpClump& clump, bool visible) {
    for (sClumpState& state : m_statesList) {
        if (state.GetClump() == &clump) state.SetIsVisible(visible);
    }
    // Remembered beyond the clump, so that SetClumpState can hand it to the next state.
    mIsClumpVisible = visible;
}

void CClumpBehaviour::SetIsVisible(bool visible) {
    if (GetClump()) SetIsVisible(*GetClump(), visible);
}

void CClumpBehaviour::SetClumpState(const char* name) {
    sClumpState* state = FindState(name);
    if (!state || state == mpCurrentClumpState) return;
    // The zone and the matrix are saved first: RemoveFromZone clears mZone, and the matrix belongs
    // to the frame that is about to be replaced.
    CZone* zone = mZone;
    RwMatrix matrix;
    GetMatrix(&matrix);
    RwFrame* frame = RpClumpGetFrame(state->GetClump());
    if (mpCurrentClumpState) {
        ReplaceFrame(frame);
    } else {
        SetFrame(frame);  // nobody else has the one that it had
    }
    // This must come before the current state changes, since it is the current state that
    // RemoveFromZone takes out; AddToZone then puts the new one in.
    if (zone) RemoveFromZone(zone);
    mpCurrentClumpState = state;
    state->SetIsVisible(mIsClumpVisible);
    AddToZone(zone);
    CBaseBehaviour::SetMatrix(&matrix);
    CSimpleAnimation::SetClumpState(name);
}

const char* CClumpBehaviour::GetClumpCurrentStateName() const {
    return mpCurrentClumpState ? mpCurrentClumpState->m_stateName.c_str() : "";
}

void CClumpBehaviour::PlayClumpAnimation(const char* name, SimpleAnimationStyle style) {
    // An unknown name leaves the state as it is, yet the style is set and the animation started
    // all the same.
    SetClumpState(name);
    SetSAnimationStyle(style);
    SAnimationStart();
}

void CClumpBehaviour::AddToZone(CZone* zone) {
    if (!zone) return;
    SetZone(zone);
    if (mpCurrentClumpState) mpCurrentClumpState->AddToZone(zone);
    ZoneEnter(zone);
}

// The zone comes by value, so ZoneExit still gets it after mZone has been cleared.
void CClumpBehaviour::RemoveFromZone(CZone* zone) {
    if (!mZone) return;
    SetZone(nullptr);
    if (mpCurrentClumpState) mpCurrentClumpState->RemoveFromZone();
    ZoneExit(zone);
}

void CClumpBehaviour::ChangeZones() {
    // The old zone is left even if there is no active one to enter.
    if (mZone) RemoveFromZone(mZone);
    AddToZone(CZoneManager::GetInstance()->GetActiveZone());
}

void CClumpBehaviour::UpdateTrackingDetails() {
    m_TrackingDetails.pos = GetNVecPos();
    m_TrackingDetails.flags = eTracking_Position;
}

int CClumpBehaviour::GetRenderPass() const { return GetClump() ? GetClumpRenderPass(GetClump()) : 0; }

void CClumpBehaviour::SetRenderPass(uint32_t choice) {
    if (GetClump()) SetClumpRenderPass(GetClump(), choice);
}

void CClumpBehaviour::SetShadowFlags() {
    // A negative value means that no shadow mesh was chosen. Both conditions are tested again on
    // each call, so a later attribute can still bring the shadow.
    if (m_settings.m_shadowMeshProps < 0 || GetRenderPass() == ePass_AfterShadows) return;
    for (sClumpState& state : m_statesList) state.SetShadowFlags(m_settings);
    // A new shadow goes where its model is.
    if (mpCurrentClumpState && RpClumpGetWorld(GetClump())) mpCurrentClumpState->AddToZone(mZone);
}

// The buffer must hold 32 characters. The running number is kept whole and the name is cut to fit:
// " #123" takes 5, which leaves 26 for the name. If the counter stands at 11, "Crate.dff" becomes
// "Crate #11".
void CClumpBehaviour::ProcessClumpName(const char* resourceName, char* out) {
    constexpr int kSize = 32;
    static int s_number = 0;
    char number[16];
    const int length = std::snprintf(number, sizeof number, " #%d", s_number++);
    if (!resourceName) resourceName = "Unnamed";
    const int nameLength = std::min(static_cast<int>(std::strcspn(resourceName, ".")), kSize - 1 - length);
    std::snprintf(out, kSize, "%.*s%s", nameLength, resourceName, number);
}

}  // namespace ClumpBehaviour
