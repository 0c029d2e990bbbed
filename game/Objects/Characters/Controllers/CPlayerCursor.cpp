#include "game/Objects/Characters/Controllers/CPlayerCursor.h"

#include "game/Controllers/PadMsgs.h"
#include "game/Controllers/PointerRay.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/QuorveFrameWork/Entities/AttachedResources.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/HomeMenu/HomeMenu.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"
#include "game/System/Physics/SRayCastResult.h"
#include "game/System/Physics/eCollisionFilterGroup.h"
#include "game/System/Types/VideoMode.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/UI/Hud/Credits.h"
#include "game/UI/Hud/Manager.h"
#include "game/UI/Hud/Quads.h"
#include "game/UI/Hud/UI_Manager.h"
#include "game/UI/MoviePlayer/Movie.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/UICore/MessageBox.h"
#include "game/UI/UIScreenManager.h"
#include "platform/host/SystemPointer.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/world/RpClump.h"

namespace Cursor {

namespace {

constexpr char kInquiryFormat[] = "return RwReal";

// It only keeps these registered, for level data and menus.
constexpr struct {
    const char *name, *format;
} kHeldCursorMessages[] = {
    {"MsgObjectSmashed", "CSmashableObject*"},
    {"MsgCharacterIsDead", "CCharacterBehaviour*"},
    {InputDevices::MsgPadEnableStr, "sPadEnable*"},
    {"INQ_ACTN_CAMERA", kInquiryFormat},
    {"INQ_ACTN_SEL_AT_CURSOR", kInquiryFormat},
    {"INQ_ACTN_Z_LOCK", kInquiryFormat},
    {"INQ_ACTN_SEL_LT", kInquiryFormat},
    {"INQ_ACTN_SEL_RT", kInquiryFormat},
    {"INQ_ACTN_SEL_UP", kInquiryFormat},
    {"INQ_ACTN_SEL_DN", kInquiryFormat},
    {"INQ_ACTN_RANGED", kInquiryFormat},
    {"INQ_ACTN_TOGGLEHIGHCAM", ""},
    {"INQ_ACTN_GUARDPOST", kInquiryFormat},
    {"MovieStart", ""},
    {"MovieEnd", ""},
};

void ReportResourcesWithoutType(const RWS::CAttributePacket& packet) {
    RWS::ForAllResources(packet, [](const RWS::CResource& resource) {
        RWS_ASSERT(resource.GetType() && *resource.GetType(),
                   "Object type of found resource (id " << resource.GetId() << ") is invalid");
    });
}

}  // namespace

void CCursorTexture::Setup(const char* name) {
    mp_texture = RWS::Utils::FindTexture(name);
    const RwRaster* raster = mp_texture ? RwTextureGetRaster(mp_texture) : nullptr;
    m_width = raster ? raster->width : 0;
    m_height = raster ? raster->height : 0;
    m_pixels = raster ? RwRasterGetPixels(raster, 0) : std::vector<RwRGBA>();
}

bool CCursorTexture::ShowUnderMouse(float width, float height) const {
    const std::span bytes(reinterpret_cast<const uint8_t*>(m_pixels.data()), m_pixels.size() * sizeof(RwRGBA));
    return !bytes.empty() && host::pointWith({bytes, m_width, m_height, width / static_cast<float>(gREVCurrentEFBWidth),
                                              height / static_cast<float>(gREVCurrentEFBHeight)});
}

const RWS::ClassId CPlayerCursor::kClassId = RWS::CClassFactory::Registrar<CPlayerCursor>("CPlayerCursor");

// Command 1 is the window of the cancel button, whose presses do nothing.
const RWS::AttributeTable<CPlayerCursor> CPlayerCursor::kAttributes = {
    {0, [](CPlayerCursor& self,
           const auto& command) { self.m_confirmButtonFilter.SetPressWindow(command.GetAs_float()); }},
    {2, &CPlayerCursor::ReadMarkerTexture},
    {RWS::iMsgRunningTick, &CPlayerCursor::Tick},
    {RWS::iMsgPausedTick, &CPlayerCursor::Tick},
    {RWS::iMsgRenderPrepared, &CPlayerCursor::DrawMarker, 2},  // over the displays
    {StartCursorModeWorldOnlyEvent, &CPlayerCursor::EnterMode<cmWorldOnly>},
    {EndCursorModeWorldOnlyEvent, &CPlayerCursor::EnterMode<cmNormal>},
    {GetPointerRayDirEvent, GetPointerRayDirEventStr, &CPlayerCursor::TellRay, "NVec3*"},
    {SetPointerRayLengthEvent, &CPlayerCursor::TakeRayLength},
    {GetCursorTargetInfoEvent, &CPlayerCursor::TellTarget},
    {CursorGetPanelPosEvent},
};

CPlayerCursor::CPlayerCursor(const RWS::CAttributePacket& packet)
    : mCursorNum(std::exchange(mbCursorExists, true) ? 1 : 0),
      mpClump(RWS::CResourceHandler::CreateClumpFromResourceWithoutCheck(packet, this)) {
    ReportResourcesWithoutType(packet);
    RegisterMsg(m_confirmButton, "INQ_ACTN_JUMP", kInquiryFormat);
    RegisterMsg(m_cancelButton, "INQ_ACTN_MELEE", kInquiryFormat);
    for (const auto& [name, format] : kHeldCursorMessages) RegisterMsg(m_heldMessages.emplace_back(), name, format);
}

CPlayerCursor::~CPlayerCursor() {
    if (mCursorNum == 0) mbCursorExists = false;
    if (mpClump) RpClumpDestroy(mpClump);
}

void CPlayerCursor::ReadMarkerTexture(const RWS::CAttributeCommand& command) {
    for (int kind = 0; kind < markerNum; ++kind) {
        if (kind != markerBuddyIdle && kind != markerBuddyActive) m_markerTextures[kind].Setup(command.GetAs_String());
    }
}

void CPlayerCursor::TellRay(RWS::CMsg& msg) {
    if (auto* answer = static_cast<NVec3*>(msg.pData)) *answer = m_pointerRayDir;
}

void CPlayerCursor::TellTarget(RWS::CMsg& msg) {
    m_targetInfo.p_targetBehaviour = m_target.GetNativePointer();
    msg.pData = &m_targetInfo;
}

// Developers always have their pointer; players only where a screen wants it.
bool CPlayerCursor::GetCursorEnabled() {
    const Movie::IPlayer* movies = HUD::Manager::GetInst()->GetMoviePlayer();
    if (movies && movies->IsPlaying()) return false;
    if (HUD::UI_Manager::UIBusy() || HUD::Credits::IsPlaying()) return false;
    return kDeveloper || MessageBox::IsOpen() || UIScreenManager::GetInstance()->AllowCursor();
}

void CPlayerCursor::SetCursorMode(CursorMode mode) {
    RWS_ASSERT(mode == m_mode || m_mode != cmWorldOnly || mode == cmNormal,
               "Invalid mode switch, must only go from world to normal and back");
    m_mode = mode;
}

void CPlayerCursor::EnableDpd(bool enable) {
    if (std::exchange(m_dpdEnabled, enable) == enable) return;
    InputDevices::EnablePointerParams request{mCursorNum, enable};
    RWS::SendMsg(InputDevices::MsgEnablePointer, &request);
}

bool CPlayerCursor::CheckButton(const RWS::CEventId& query) {
    RWS::CMsg msg(query);
    return RWS::SendMsg(msg) && RWS::MsgGetReal(msg) > 0.5f;
}

void CPlayerCursor::Tick(const RWS::MainLoop::sUpdateData& frame) {
    const bool shown = GetCursorEnabled() || IsHomeMenuOpen();
    EnableDpd(shown);
    if (!shown) return;
    RWS_ASSERT(m_mode == cmNormal || m_mode == cmWorldOnly, "Undefined cursor state.");
    UpdateTarget();
    UpdateButtons(frame.FrameTick);
    m_targetInfo.p_targetBehaviour = m_target.GetNativePointer();  // a click may have been its end
    RWS::SendMsg("HUD_CursorSelection", &m_targetInfo);
}

void CPlayerCursor::UpdateTarget() {
    HUD::Manager& hud = *HUD::Manager::GetInst();
    hud.EnableCursor(false);
    m_targetInfo = {};
    m_target = nullptr;
    m_pointerRayDir = {};
    NVec3 start, end;
    if (!GetPointerRay(m_markerScreenPos, start, end, m_pointerRayLength, mCursorNum)) return;
    m_pointerRayDir = end - start;

    cxIntersection level;
    const bool onFloor = CZoneCollision::NearestFloorOnLine(start, end, start.y, &level) > 0;
    const bool onLevel = onFloor || CZoneCollision::CastRay(start, end, level);
    if (onFloor) {
        m_targetInfo.state = markerGo;
        m_targetInfo.cursorPos = m_targetInfo.targetPos = level.Position;
    }
    Select(start, onLevel ? NVec3(level.Position) : end, onLevel);
    if (!onLevel) return;
    hud.EnableCursor(true);
    hud.UpdateCursorHitPos(level.Position);
    m_targetInfo.targetInScreen = !m_targetInfo.targetValid;
    if (m_targetInfo.targetInScreen) m_targetInfo.targetPos = level.Position;
}

// Asks what lies on the line whether it wants to be selected.
void CPlayerCursor::Select(const NVec3& start, const NVec3& end, bool endsOnLevel) {
    Physics::SRayCastResult hit;
    if (!Physics::CBulletPhysics::GetInstance()->RayCast(start, end, hit, Physics::eCollisionFilterAll,
                                                         Physics::eCollisionFilterCharacter, false)) {
        return;
    }
    SelectRequest request;
    Physics::CPhysicsObjectsHolder* holder = hit.m_physicsObject ? hit.m_physicsObject->GetHolder() : nullptr;
    if (holder) holder->GetCursorDebugInfo(&request);
    if (endsOnLevel && !request.accept) return;
    m_targetInfo.cursorPos = m_targetInfo.targetPos = hit.m_hitPosition;
    m_targetInfo.state = request.accept && request.markerType != markerAttack ? request.markerType : markerGo;
    m_targetInfo.targetValid = request.accept;
    if (request.accept) m_target = request.p_baseBehaviour;
}

// Both buttons at once are neither.
void CPlayerCursor::UpdateButtons(float seconds) {
    m_confirmButtonFilter.Update(seconds, CheckButton(m_confirmButton) && !CheckButton(m_cancelButton));
    while (!m_confirmButtonFilter.IsEmpty()) {
        if (m_confirmButtonFilter.PopMessage() != InputDevices::bmPressed) continue;
        RWS::SendMsgToEventHandler(MapButtonReceiveClickMsg, m_target.GetNativePointer());
    }
}

void CPlayerCursor::DrawMarker(RWS::CMsg& msg) {
    if (!GetCursorEnabled()) return;
    InputDevices::GetPointerPosition pointer{mCursorNum};
    RWS::SendMsg(InputDevices::GetPointerPositionEvent, &pointer);
    m_markerScreenPos = pointer.pos;

    eMarker kind = m_targetInfo.state;
    if (UIScreenManager::GetInstance()->CurrentScreenRequiresPointer()) {
        kind = Plova::UIManager::GetInstance()->MouseOverAnyButton() ? markerInteract : markerInvalid;
    }
    if (kind == markerNum || !msg.pData || m_markerScreenPos.z == -1 || IsHomeMenuSeen()) return;
    const CCursorTexture& marker = m_markerTextures[kind];
    if (!marker.GetTexture()) return;
    auto width = static_cast<float>(marker.GetWidth()), height = static_cast<float>(marker.GetHeight());
    HUD::MakeSquarePixels(&width, &height);
    if (mCursorNum == 0 && marker.ShowUnderMouse(width, height)) return;
    constexpr RwRGBA kWhite{255, 255, 255, 255};
    HUD::RenderQuad(RwTextureGetRaster(marker.GetTexture()), m_markerScreenPos.x, m_markerScreenPos.y,
                    std::trunc(width), std::trunc(height), RwIm2DGetNearScreenZ(), &kWhite);
}

}  // namespace Cursor
