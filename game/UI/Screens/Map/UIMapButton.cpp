#include "game/UI/Screens/Map/UIMapButton.h"

#include <cmath>
#include <cstdint>
#include <string_view>

#include "game/Controllers/CursorMsgs.h"
#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Characters/Players.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/Debug.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsRigidBody.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/XAML/XAMLSerialisation.h"
#include "game/UI/Screens/Map/CDiveziVaroze.h"
#include "game/UI/UIScreenManager.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Frame.h"

namespace Animation {

static constexpr float scButtonScale = 3;  // of the icon, and the radius of what the pointer hits

static const CDiveziVaroze* GetMapOfButtons() { return UIScreenManager::GetInstance()->GetMainMapScreen(); }

const RWS::ClassId UIMapButton::kClassId = RWS::CClassFactory::Registrar<UIMapButton>("UIMapButton");

const RWS::AttributeTable<UIMapButton> UIMapButton::kAttributes = {
    {0, &UIMapButton::mpButtonName},
    {1, &UIMapButton::mpButtonMsgString},
    {2, &UIMapButton::ReadLocationType},
    {3, &UIMapButton::mFixIconSize},
    {4, &UIMapButton::mbAcceptsMouseOver},
    {RWS::iMsgRunningPreTick, &UIMapButton::BeginTick},
    {RWS::iMsgRunningTick, &UIMapButton::UpdateIcon},
    {RWS::iMsgRunningPostTick, &UIMapButton::EndTick},
    {Cursor::MapButtonReceiveClickMsg, &UIMapButton::OnPointerClick},
    {"GetMapButtonByName", &UIMapButton::AnswerName, "sGetMapButtonInfo*"},
};

UIMapButton::~UIMapButton() { DestroyAllPhysicsObjects(); }

UIMapButton* UIMapButton::Find(const char* name) {
    sGetMapButtonInfo info{name};
    RWS::SendMsg("GetMapButtonByName", &info);
    return info.pButton;
}

void UIMapButton::ReadLocationType(const RWS::CAttributeCommand& command) {
    uint32_t type = 0;
    command.GetCommandData(type);
    if (type <= eLT_TTLava) mLocationType = static_cast<eLocationType>(type);
}

void UIMapButton::PostCreate(const RWS::CAttributePacket* packet) {
    CBasicAnimatedObject::PostCreate(packet);
    CreateDefaultCollider();
    mInitialPosition = GetMatrix()->pos;
}

void AddPointerSphere(Physics::CPhysicsObjectsHolder& holder, const RwMatrix& place, float radius) {
    using namespace Physics;
    constexpr int16_t kMask =
        eCollisionFilterDefault | eCollisionFilterStatic | eCollisionFilterKinematic | eCollisionFilterCharacter;
    if (holder.GetPhysicsObjectsCount()) return;
    holder.AddPhysicsObject(
        CBulletPhysics::GetInstance()->CreateRigidBodySphere(place, radius, 0, 0, eCollisionFilterCharacter, kMask),
        nullptr);
}

void UIMapButton::CreateDefaultCollider() {
    if (mbAcceptsMouseOver) AddPointerSphere(*this, *GetMatrix(), scButtonScale);
}

void UIMapButton::AnswerName(RWS::CMsg& msg) {
    auto* info = static_cast<sGetMapButtonInfo*>(msg.pData);
    if (info && info->pName && std::string_view(info->pName) == mpButtonName) info->pButton = this;
}

void UIMapButton::GetCursorDebugInfo(Cursor::SelectRequest* request) {
    const CDiveziVaroze* map = GetMapOfButtons();
    if (!request || !mbAcceptsMouseOver || !map || map->GetPopUpVisible() || !GetIsVisible()) return;
    *request = {true, markerInteract, this};
}

// A press is meant for the window's button that is pointed at, wherever the pointer has been left.
void UIMapButton::OnPointerClick() {
    const CDiveziVaroze* map = GetMapOfButtons();
    if (map && !map->GetPointedButton()) OnButtonPressed();
}

void UIMapButton::OnButtonPressed() {
    const CDiveziVaroze* map = GetMapOfButtons();
    if (!map || !map->WaitsForChoice()) return;
    RwV3d position = GetMatrix()->pos;
    RWS::SendMsg("UIMapButtonPressed", this);
    RWS::SendMsg("TriggerCamZoomIn", &position);
    RWS_ASSERT(!std::isnan(position.x + position.y + position.z), "Bad matrix");
    RWS::SendMsg(Plova::MsgButtonOnClick, const_cast<char*>(mpButtonMsgString));
    mbAllowChangeState = false;
}

bool UIMapButton::IsLit() const {
    const std::string_view state = GetClumpCurrentStateName();
    return state == "MouseOverState" || state == "LevelCompleteMouseOver";
}

void UIMapButton::SafeChangeState(const char* state) {
    if (!mbAllowChangeState) return;
    if (*state && (!GetIsVisible() || std::string_view(state) == GetClumpCurrentStateName())) return;
    SAnimationStop();
    SetClumpState(state);
    SAnimationStart();
}

void UIMapButton::SetMatrix(const UIMapButton* other) {
    if (!other) return;
    mInitialPosition = other->mInitialPosition;
    SetMatrix(other->GetMatrix());
}

void UIMapButton::UpdateIcon() {
    if (!mFixIconSize) return;
    RefreshMouseOver();
    UpdateIconSizeAndDepth();
}

void UIMapButton::RefreshMouseOver() {
    const Cursor::TargetInfo* target = Cursor::FindTargetInfo();
    const CDiveziVaroze* map = GetMapOfButtons();
    const Plova::Button* button = map ? map->GetPointedButton() : nullptr;
    const bool pointedAt = target && target->p_targetBehaviour == this;
    const bool lit = button ? button->Name == Plova::HashName(mpButtonName) : pointedAt;
    const std::string_view state = GetClumpCurrentStateName();
    if (!lit) {
        if (state == "MouseOverState") SafeChangeState("DefaultState");
        if (state == "LevelCompleteMouseOver") SafeChangeState("LevelComplete");
        return;
    }
    SafeChangeState(state.starts_with("LevelComplete") ? "LevelCompleteMouseOver" : "MouseOverState");
    if (!pointedAt) return;  // the focus rests here for minutes
    smbButtonWasHighlighted = true;
    if (auto* windows = Plova::UIManager::GetInstance(); windows && !smHighlightAudioHandle.GetNativePointer()) {
        smHighlightAudioHandle = windows->PlaySound("AFX_UI_map/AFX_UI_map_Highlight_loop", GetPosition());
    }
}

void UIMapButton::EndTick() {
    Audio::EventSource* sound = smHighlightAudioHandle.GetNativePointer();
    if (smbButtonWasHighlighted || !sound) return;
    Plova::UIManager::GetInstance()->StopSound(sound);
    smHighlightAudioHandle = nullptr;
}

// Pulled towards the camera, so that the scenery of its place never hides it.
void UIMapButton::UpdateIconSizeAndDepth() {
    constexpr float kPull = 4;
    constexpr RwV3d kScale{scButtonScale, scButtonScale, scButtonScale};
    RwMatrix place = *GetMatrix();
    RwMatrixOrthoNormalize(&place, &place);
    RwMatrixScale(&place, &kScale, rwCOMBINEPRECONCAT);
    if (const Camera::CBaseCamera* camera = Characters::GetSelectedCamera()) {
        place.pos =
            NVec3(mInitialPosition) + NVec3(Camera::Direction(camera->GetNVecPos() - NVec3(mInitialPosition))) * kPull;
    }
    BravelT1FrameSetScale(GetFrame(), scButtonScale);  // what faces the camera has a size of its own
    BravelT1FrameScale(GetFrame(), scButtonScale);
    SetMatrix(&place);
}

}  // namespace Animation
