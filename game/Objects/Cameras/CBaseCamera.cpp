/*
 * Holds what the level's cameras share: signing on with the director, being selected by message,
 * facing a direction, and converting between world and screen. The constructor signs the camera on
 * and may give it a clump, whose frame becomes its own; PostCreate adds that clump to the zone,
 * and the destructor undoes all this. Selecting passes the camera to the director and applies its
 * settings to the players, and DeSelect reverts them. The conversions build their view matrix from
 * the frame, so they need one to be set.
 */
#include "game/Objects/Cameras/CBaseCamera.h"

#include "game/Objects/Cameras/CCameraDirector.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Characters/Players.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/QuorveFrameWork/Messages/Payload.h"
#include "game/QuorveFrameWork/Resources/CResourceHandler.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"

namespace Camera {

namespace {

constexpr char kNoSavedState[] = "This camera does not support the save/load system.";

// The picture within the frame buffer, in pixels.
struct Screen {
    // These values serve when there is no raster: positions then come out as shares of the
    // picture, and dividing by the size stays possible.
    float left = 0, top = 0, width = 1, height = 1;
};

Screen GetScreen() {
    const RWS::MainLoop::sUpdateData* frame = RWS::MainLoop::GetUpdateData();
    const RwRaster* raster = frame && frame->Camera ? frame->Camera->raster : nullptr;
    if (!raster) return {};
    return {static_cast<float>(raster->offsetX), static_cast<float>(raster->offsetY), static_cast<float>(raster->width),
            static_cast<float>(raster->height)};
}

// Says something only for settings that are off, so a camera that leaves control and rendering on
// sends the player nothing, neither when selected nor afterwards.
void TellPlayer(Characters::CPlayerController* player, const void* data, bool giveBack) {
    const auto& settings = *static_cast<const CamPlayerSettings*>(data);
    const auto send = [player](const char* name, void* payload) {
        RWS::CEventId msg;
        RWS::CEventHandler::RegisterMsg(msg, name);
        RWS::SendMsgToEventHandler(msg, payload, player);
    };
    if (!settings.EnablePlayerControl) send(giveBack ? "EnablePlayerControl" : "DisablePlayerControl", nullptr);
    // One message serves both ways, with giveBack as its value: false hides the player, true shows
    // him. It points to this function's own parameter, so it mustn't be kept beyond the call.
    if (!settings.EnablePlayerRender) send("EnablePlayerRender", &giveBack);
}

}  // namespace

// One body for both messages of the table. The blend time is passed on for the hard cut as well,
// and the players are told even without a director.
template <bool smooth>
void CBaseCamera::SelectByMessage() {
    constexpr float kBlendSeconds = 1;
    if (m_Owner) m_Owner->SetSelectedCamera(this, smooth, kBlendSeconds);
    Characters::ForEveryPlayer(ApplyPlayerSettingsCB, &mPlayerSettings);
}

const RWS::ClassId CBaseCamera::kClassId = RegisterClassName("CBaseCamera");

// The field of view goes through SetFOV and not straight to its member, since m_ViewWindow has to
// change with it.
const RWS::AttributeTable<CBaseCamera> CBaseCamera::kAttributes = {
    {0, &CBaseCamera::m_Msg_Selected, &CBaseCamera::SelectByMessage<false>},
    {1, &CBaseCamera::m_Msg_SmoothSelected, &CBaseCamera::SelectByMessage<true>},
    {2, [](CBaseCamera& self, const auto& command) { self.SetFOV(command.GetAs_float()); }},
    {3, &CBaseCamera::m_WideScreenCorrection},
    {4, &CBaseCamera::m_Msg_Pair_Setup, &CBaseCamera::AnswerPair, "PairParentMsg*"},
    {5, &CBaseCamera::m_Tween_UseTimer},
    {6, &CBaseCamera::m_Tween_Time},
    {7, &CBaseCamera::m_Tween_BlendFactor},
    {8, [](CBaseCamera& self, const auto& command) { self.mPlayerSettings.EnablePlayerRender = command.GetAs_bool(); }},
    {9,
     [](CBaseCamera& self, const auto& command) { self.mPlayerSettings.EnablePlayerControl = command.GetAs_bool(); }},
};

CBaseCamera::CBaseCamera(const RWS::CAttributePacket& packet, bool createClump, bool needsClump)
    : m_Owner(CCameraDirector::Instance()) {
    RWS_ASSERT(m_Owner, "ERROR: We should have a camera director by now...");
    if (m_Owner) m_Owner->InsertCamera(this);
    if (!needsClump && GetResourceCountOfType(packet, "rwID_CLUMP") > 0) {
        RWS::DebugMenu::AddWarning("Camera has model attached");
    }
    if (createClump) mpClump = RWS::CResourceHandler::CreateClumpFromResourceWithoutCheck(packet, this);
    // Without a clump the constructor sets no frame; the destructor makes the same test before it
    // undoes the steps that follow.
    if (!mpClump) return;
    SetFrame(RpClumpGetFrame(mpClump));
    RwFrameSetIdentity(GetFrame());
}

CBaseCamera::~CBaseCamera() {
    CCameraDirector::Instance()->RemoveCamera(this);
    if (!mpClump) return;
    SetZone(nullptr);
    CZoneManager::GetInstance()->Remove(mpClump);
    // The frame belongs to the clump, which destroys it along with itself, so the camera has to
    // let go of it first.
    ReleaseFrame();
    RpClumpDestroy(mpClump);
}

void CBaseCamera::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    // Waits until the base class has done its part, and needs both a zone and a clump.
    if (GetZone() && mpClump) CZoneManager::GetInstance()->Add(mpClump, GetZone());
}

// The payload is a slot for a camera pointer that belongs to the sender; this camera answers by
// writing itself into it.
void CBaseCamera::AnswerPair(RWS::CMsg& msg) {
    auto* answer = RWS::GetPayload<CBaseCamera*>(msg, "PairParentMsg*");
    RWS_ASSERT(answer, "Don't use Pair Setup msg to select cam, use Pair's select msg");
    if (answer) *answer = this;
}

void CBaseCamera::DeSelect() {
    m_Selected = false;
    Characters::ForEveryPlayer(RevertPlayerSettingsCB, &mPlayerSettings);
}

bool CBaseCamera::ApplyPlayerSettingsCB(Characters::CPlayerController* player, void* settings) {
    TellPlayer(player, settings, false);
    return true;
}

bool CBaseCamera::RevertPlayerSettingsCB(Characters::CPlayerController* player, void* settings) {
    TellPlayer(player, settings, true);
    return true;
}

void CBaseCamera::UpdatePosAndOri(float, const TrackingList&) {
    RWS_ASSERT(false, "UpdatePosAndOri: Base Cam methods should never be called");
}

void CBaseCamera::SetTargetHeightOverride(bool on, float height) {
    m_OverrideTargetHeight = on;
    m_OverrideHeightOffset = height;
}

void CBaseCamera::SetFOV(float degrees) {
    RWS_ASSERT(degrees < 180, "field of view must be less than 180");
    m_FOV = degrees;
    // Half the width of the view at distance 1: 90 degrees give tan(45) = 1. At 180 the tangent
    // has no finite value, hence the limit above.
    m_ViewWindow = std::tan(RWS::Utils::DegToRad(degrees / 2));
}

void CBaseCamera::SetFacing(RwMatrix* matrix, const RwV3d* at, const RwV3d* up) {
    constexpr float kShortestAxis = 1e-5f;
    // `right` isn't normalized yet, because its length shows whether the two axes are far enough
    // apart.
    const RwV3d forward = RwV3dNormalize(*at), right = RwV3dCrossProduct(up ? *up : sc_YAxis, forward);
    // Looking along `up` makes the cross product vanish, and the matrix then keeps its old facing.
    // Written as a negation, the test turns away NaN too.
    if (!(RwV3dLength(right) > kShortestAxis)) return;
    matrix->at = forward;
    matrix->right = RwV3dNormalize(right);
    // Needs no normalizing: both factors have length 1 and are at right angles.
    matrix->up = RwV3dCrossProduct(forward, matrix->right);
    RwMatrixUpdate(matrix);
}

void CBaseCamera::Stand(const NVec3& position, const NVec3& look, const NVec3& up) {
    // One infinite or NaN coordinate spoils the length, so this single test covers all three, and
    // the camera stays where it was.
    if (!std::isfinite(position.Length())) return;
    const RwV3d at = look, above = up;
    // If the look direction is refused, the old facing remains but the camera still moves to the
    // new position.
    SetFacing(GetMatrix(), &at, &above);
    SetPosition(position);
}

bool CBaseCamera::GetViewMatrix(RwMatrix& view) const {
    return CCameraDirector::Instance()->BuildViewMatrix(view, *RwFrameGetLTM(GetFrame()), m_WideScreenCorrection);
}

// Works from a given matrix in place of the camera's frame, and with a widescreen correction of 0.
bool CBaseCamera::GenerateViewMatrix(RwMatrix& view, const RwMatrix& place) {
    return CCameraDirector::Instance()->BuildViewMatrix(view, place, 0);
}

RwV3d CBaseCamera::WorldToScreenSpace(const RwV3d* point, bool label) const {
    constexpr float kLeastDepth = 1e-6f;
    RwMatrix view;
    GetViewMatrix(view);
    RwV3d seen;
    RwV3dTransformPoint(&seen, point, &view);
    // Keeps the divisions below from blowing up for a point level with the camera. Points behind
    // it keep their negative depth, which is returned in z so that a caller can tell them apart.
    if (std::fabs(seen.z) < kLeastDepth) seen.z = kLeastDepth;
    const Screen screen = GetScreen();
    // A point seen at (1, 1, 2) on a picture of 640 by 480 without offset lands at (320, 240).
    const float x = seen.x * screen.width / seen.z + screen.left, y = seen.y * screen.height / seen.z + screen.top;
    if (kDeveloper && label && g_cameraDebugDisplay && !g_cameraDebugOnlyCamera && x > -1) {
        DebugLib::PrintXY(x, y, {255, 255, 255, 50}, 10, "(%d, %d)", TruncToInt(x), TruncToInt(y));
    }
    return {x, y, seen.z};
}

RwV3d CBaseCamera::ScreenToWorldSpace(const RwV3d* point) const {
    RwMatrix view;
    GetViewMatrix(view);
    const Screen screen = GetScreen();
    // Undoes the step from shares to pixels first: x = 320 in a picture 640 wide, without offset,
    // becomes 0.5. The depth in z is passed on unchanged.
    return UnProject(view, (point->x - screen.left) / screen.width, (point->y - screen.top) / screen.height, point->z);
}

const void* CBaseCamera::GetCameraData() {
    RWS_ASSERT(false, kNoSavedState);
    return nullptr;
}

// The size of 0 agrees with the null that GetCameraData returns, so the two together describe an
// empty state.
int CBaseCamera::GetCameraDataSize() const {
    RWS_ASSERT(false, kNoSavedState);
    return 0;
}

void CBaseCamera::SetCameraData(const void*, int) { RWS_ASSERT(false, kNoSavedState); }

}  // namespace Camera
