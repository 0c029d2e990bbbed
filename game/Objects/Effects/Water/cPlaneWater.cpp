/*
 * Draws flat water, one rectangle for each entity, and tells the level when the camera passes
 * through a surface. PostCreate must come first, because it turns the entity's scaled box into a
 * surface position, half-sizes and unit axes. Update then moves the texture phases, and the static
 * Render picks the active waters of a zone from s_List and draws each one through SetStages and
 * four vertices. The front of that same list sets the height of the mirror plane in Reflect.
 */
#include "game/Objects/Effects/Water/cPlaneWater.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "game/Objects/Clumps/CClumpModel.h"
#include "game/Objects/Effects/Water/Refraction.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Graphics/FullScreenEffects/CBloom.h"
#include "game/System/Graphics/FullScreenEffects/ChipScope.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MatrixUtils.h"
#include "platform/console/os.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/pipe/RxTexture.h"
#include "platform/rw/pipe/Transform.h"

const RWS::ClassId cPlaneWater::kClassId = RWS::CClassFactory::Registrar<cPlaneWater>("cPlaneWater");
// The variable exists only for its initialiser, which hooks the callback in during static
// initialisation.
[[maybe_unused]] static const auto s_refractingMaterials = ClumpBehaviour::g_refractionPreCallBack =
    Refraction_MTPreCallBack;

// Attribute 20 has no handler here. HandleEvents compares its message itself after the table has
// answered, so that one message can both switch the water and raise it.
const RWS::AttributeTable<cPlaneWater> cPlaneWater::kAttributes = {
    {0, RWS::Into<&cPlaneWater::m_STexture>},
    {1, RWS::Into<&cPlaneWater::m_DTexture>},
    {2, RWS::Into<&cPlaneWater::m_PTexture>},
    {3, RWS::Into<&cPlaneWater::m_TTexture>},
    {4, RWS::Into<&cPlaneWater::m_look, &Look::m_transparency>},
    {5, RWS::Into<&cPlaneWater::m_look, &Look::m_colourR>},
    {6, RWS::Into<&cPlaneWater::m_look, &Look::m_colourG>},
    {7, RWS::Into<&cPlaneWater::m_look, &Look::m_colourB>},
    {8, &cPlaneWater::m_ShiftTex_Frames},
    {9, &cPlaneWater::m_ShiftTex_UCount},
    {10, &cPlaneWater::m_ShiftTex_VCount},
    {11, &cPlaneWater::m_Trigger_Cam_Under},
    {12, &cPlaneWater::m_Trigger_Cam_Over},
    {13, &cPlaneWater::m_Map_Base},
    {14, &cPlaneWater::m_Map_Detile},
    {15, &cPlaneWater::m_DetileMagnitude},
    {16, &cPlaneWater::m_Active},
    {RWS::iMsgRunningTick, &cPlaneWater::Update},
    {17, &cPlaneWater::m_Msg_On, &cPlaneWater::On},
    {18, &cPlaneWater::m_Msg_Off, &cPlaneWater::Off},
    {19, &cPlaneWater::mElevationValue},
    {20, [](cPlaneWater& self,
            const RWS::CAttributeCommand& name) { self.ReplaceLinkedMsg(self.mElevateMsg, name.GetAs_char_ptr()); }},
};

cPlaneWater::cPlaneWater(const RWS::CAttributePacket&) { s_List.insert(s_List.begin(), this); }

cPlaneWater::~cPlaneWater() {
    std::erase(s_List, this);
    std::ranges::reverse(s_List);
}

// The lengths of the axes are the sizes of the box, so they must be read before the axes are
// normalised. With an up axis of length 4 and a centre at height 10, the surface comes to lie at
// 12. A second run would measure unit axes and get half-sizes of 0.5.
void cPlaneWater::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    for (NamedTexture* texture : {&m_STexture, &m_DTexture, &m_PTexture, &m_TTexture}) texture->Find(*this);
    RwMatrix& box = *GetMatrix();
    m_waterHalfSize = {RwV3dLength(box.right) / 2, RwV3dLength(box.at) / 2};
    box.pos.y += RwV3dLength(box.up) / 2;
    for (RwV3d* axis : {&box.right, &box.up, &box.at}) *axis = RwV3dNormalize(*axis);
    RwMatrixUpdate(&box);
    FrameSyncObjects();
}

// The message that switches it may raise it as well.
void cPlaneWater::HandleEvents(RWS::CMsg& msg) {
    RWS::AnswerMsg(*this, msg, kAttributes);
    if (msg == mElevateMsg) Elevate();
}

// Starts from the present matrix and not from a stored rest height, so the value is a step and not
// a target. A negative one lowers the water.
void cPlaneWater::Elevate() {
    RwMatrix raised = *GetMatrix();
    raised.pos.y += mElevationValue;
    RwMatrixUpdate(&raised);
    Respot(&raised);
}

// While the water is off, its phases stand still and the camera isn't watched.
void cPlaneWater::Update(const RWS::MainLoop::sUpdateData& frame) {
    constexpr float kCyclesPerSecond = 0.01f, kFramesPerSecond = 30;
    if (!m_Active) return;
    // Keeps a phase from 0 up to 1, for negative steps too: 0.1 moved by -0.35 gives -0.25, whose
    // floor is -1, so 0.75 is stored.
    const auto advance = [](float& phase, float by) { phase = phase + by - std::floor(phase + by); };
    advance(m_DTileCycle, kCyclesPerSecond * frame.FrameTick);
    // Zero frames means that the base stands still, and the test also keeps the division below
    // from dividing by zero. With 60 frames and a count of 26, two seconds move the base by 26
    // repeats.
    if (m_ShiftTex_Frames != 0) {
        const float part = kFramesPerSecond * frame.FrameTick / static_cast<float>(m_ShiftTex_Frames);
        advance(m_TexOffsetU, part * static_cast<float>(m_ShiftTex_UCount));
        advance(m_TexOffsetV, part * static_cast<float>(m_ShiftTex_VCount));
    }
    if (frame.Camera) UpdateCameraEvents(frame.Camera);
}

// Only the sign of the height over the plane counts, and a camera exactly on it is over. The
// exchange stores the new side and yields the old one, so a message goes out at a crossing and not
// on each tick. As the flag starts false, a camera that begins below sends the under message at
// the first update.
void cPlaneWater::UpdateCameraEvents(const RwCamera* camera) {
    const RwMatrix& surface = *GetMatrix();
    const bool under = RwV3dDotProduct(RwFrameGetLTM(RwCameraGetFrame(camera))->pos - surface.pos, surface.up) < 0;
    if (std::exchange(m_Camera_Underwater, under) != under)
        RWS::SendMsg(under ? m_Trigger_Cam_Under : m_Trigger_Cam_Over);
}

bool cPlaneWater::IsAnyActive(const CZone* zone) {
    return std::ranges::any_of(s_List, [&](const cPlaneWater* water) { return water->IsActiveIn(zone); });
}

// The plane is level at the height of the first water, whether or not that one is active. At
// height 3, a point at 5 is mirrored to 1.
void cPlaneWater::Reflect(RwMatrix* matrix) {
    if (s_List.empty()) return;
    const RwPlane surface{{0, 1, 0}, s_List.front()->GetPosition()->y};
    RwMatrixReflect(matrix, matrix, &surface);
}

void cPlaneWater::CalculateReflUV(RwV2d (&corners)[4], float halfU, float halfV) {
    constexpr float kHalfTurn = std::numbers::pi_v<float>;
    RwV3d angles;
    RwMatrixGetEulerAngles(RwFrameGetLTM(RwCameraGetFrame(RwCameraGetCurrentCamera())), &angles);
    // The angles (x, y, z) and (x + pi, pi - y, z + pi) are the same rotation. When z comes out
    // near -pi, the second form is used, so that the window doesn't jump: x = 0.2 there and x =
    // 0.2 + pi otherwise both give v = 0.532.
    const bool backwards = angles.z <= -3;
    const float u = backwards ? kHalfTurn - angles.y : angles.y < 0 ? angles.y + 2 * kHalfTurn : angles.y;
    const float v = 0.5f * (1 + (backwards ? angles.x : angles.x - kHalfTurn) / kHalfTurn);
    corners[0] = {u - halfU, v - halfV};
    corners[1] = {u - halfU, v + halfV};
    corners[2] = {u + halfU, v + halfV};
    corners[3] = {u + halfU, v - halfV};
}

void cPlaneWater::Render(CZone* zone, bool overridden, float transparency, float red, float green, float blue) {
    if (!IsAnyActive(zone)) return;
    for (const cPlaneWater* water : s_List) {
        if (water->IsActiveIn(zone)) water->Render(overridden ? Look{transparency, red, green, blue} : water->m_look);
    }
    // The waters set the depth mode through GX directly, so the usual modes are set again for
    // whatever is drawn next.
    RenderState::SetZMode(RenderState::NormalZBuffer);
    RenderState::SetCullMode(RenderState::CullBack);
    CBloom::SetRefractionDirty();  // ripples over the water show the water
}

// The corners are written in world coordinates, so the matrix only leads from world to eye, and
// turning the entity doesn't turn the rectangle.
void cPlaneWater::Render(const Look& look) const {
    constexpr RwV2d kCorners[] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
    const ChipScope chip;
    SetStages(look);
    GXSetZMode(true, GX_LEQUAL, true);
    GXLoadPosMtxImm(RxMatrixToEye(nullptr));
    const RwV3d& middle = *GetPosition();
    // The detail map is led round a circle, so the jump of the cycle from 1 back to 0 can't be
    // seen. A quarter of the cycle gives the offset (1, 0), and a full round takes 100 seconds.
    const float drift = 2 * std::numbers::pi_v<float> * m_DTileCycle;
    GXBegin(GX_TRIANGLEFAN);
    for (const RwV2d& corner : kCorners) {
        const float x = middle.x + corner.x * m_waterHalfSize.x, z = middle.z + corner.y * m_waterHalfSize.y;
        GXPosition3f32(x, middle.y, z);
        // Taken from the world position, so a larger water repeats the texture more often instead
        // of stretching it: at 0.075, a side of 40 holds 3 repeats.
        GXTexCoord2f32(m_Map_Base * x + m_TexOffsetU, m_Map_Base * z + m_TexOffsetV);
        GXTexCoord2f32(m_Map_Detile * x + std::sin(drift), m_Map_Detile * z + std::cos(drift));
    }
    GXEnd();
}

// Three stages build the colour: an eighth of the base, plus sky times tint, then a blend towards
// the scene by the transparency. A base of 0.8 gives 0.1, a sky of 0.5 with tint 0.6 makes it 0.4,
// and a scene of 0.8 at transparency 0.25 ends at 0.5.
void cPlaneWater::SetStages(const Look& look) const {
    using namespace Refraction;
    // The last name in each of the two enums is the count handed to GX, so a new entry belongs
    // before it.
    enum : uint8_t { kBaseCoord, kPictureCoord, kDetailCoord, kCoords };
    constexpr uint8_t kBaseMap = 0, kWavesMap = 1, kDetailMap = 2, kSkyMap = 4;
    enum { kWaves, kDetail, kWarps };
    RxLoadTexture(m_STexture.Get(), kBaseMap);
    RxLoadTexture(m_DTexture.Get(), kWavesMap);
    RxLoadTexture(m_TTexture.Get(), kDetailMap);
    LoadScene(nullptr);
    CBloom::SetupReflection(kSkyMap);
    GXSetTexCoordGen(kPictureCoord, GX_TG_MTX3x4, GX_TG_POS, kPictureMatrix);
    GXSetTexCoordGen(kDetailCoord, GX_TG_MTX2x4, GX_TG_TEX1, GX_IDENTITY);
    GXSetNumTexGens(kCoords);
    LoadWarpMatrices(m_DetileMagnitude);
    // A missing texture gives its warp no map, just as a missing base adds black in stage 0.
    GXSetIndTexOrder(kWaves, kBaseCoord, m_DTexture.Get() ? kWavesMap : GX_TEXMAP_NULL);
    GXSetIndTexOrder(kDetail, kDetailCoord, m_TTexture.Get() ? kDetailMap : GX_TEXMAP_NULL);
    GXSetNumIndStages(kWarps);

    const auto byte = [](float part) { return OSf32tou8(255 * part); };
    GXSetTevColor(GX_TEVREG1, {byte(look.m_colourR), byte(look.m_colourG), byte(look.m_colourB), 255});
    GXSetTevColor(GX_TEVREG2, {0, 0, 0, byte(look.m_transparency)});
    SetColourStage(0, kBaseCoord, kBaseMap, GX_CC_ZERO, m_STexture.Get() ? GX_CC_TEXC : GX_CC_ZERO, GX_CC_KONST,
                   GX_CC_ZERO);
    GXSetTevKColorSel(0, GX_TEV_K_1_8);
    GXSetTevIndWarp(0, kDetail, kAlongTexture);
    SetColourStage(1, kPictureCoord, kSkyMap, GX_CC_ZERO, GX_CC_TEXC, GX_CC_C1, GX_CC_CPREV);
    GXSetTevIndWarp(1, kWaves, kOffSurface);
    SetColourStage(2, kPictureCoord, kSceneMap, GX_CC_CPREV, GX_CC_TEXC, GX_CC_A2, GX_CC_ZERO);
    GXSetTevIndWarp(2, kWaves, kThroughSurface);
    GXSetNumTevStages(3);
}
