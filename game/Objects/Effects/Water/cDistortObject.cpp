/*
 * Draws ripples as lenses that grow from a point, bend the picture behind them and fade out. All
 * objects share one table, of which the first sInstanceCount entries are in use. The trigger
 * message makes Spawn append a ripple; RenderEffects then ages and compacts the table, sets up the
 * stages once, and lets each ripple's owner draw it with its own texture, size and strength.
 * Render therefore depends on SetStages having run.
 */
#include "game/Objects/Effects/Water/cDistortObject.h"

#include <span>
#include <utility>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Effects/Water/Refraction.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Messages/Payload.h"
#include "game/System/Graphics/FullScreenEffects/ChipScope.h"
#include "game/System/Graphics/RenderState.h"
#include "game/System/mainloop/MainLoop.h"
#include "platform/console/os.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/pipe/RxTexture.h"
#include "platform/rw/pipe/Transform.h"

static constexpr uint8_t kLensMap = 1;

const RWS::ClassId cDistortObject::kClassId = RWS::CClassFactory::Registrar<cDistortObject>("cDistortObject");
cDistortObject::StDistInstance cDistortObject::sInstanceTable[kMaxInstances];

const RWS::AttributeTable<cDistortObject> cDistortObject::kAttributes = {
    {0, &cDistortObject::m_Size},
    {1, &cDistortObject::m_Speed},
    {2, &cDistortObject::m_Distortian},
    {3, RWS::Into<&cDistortObject::m_DTexture>},
    {4, &cDistortObject::m_Event_Trigger, &cDistortObject::Spawn, Characters::kCharacterFormat},
    {5, &cDistortObject::m_CameraFacing},
};

cDistortObject::~cDistortObject() {
    // Entries are only marked here; UpdateTable drops those without an owner before RenderEffects
    // draws through the pointer.
    for (StDistInstance& ripple : sInstanceTable) {
        if (ripple.owner == this) ripple.owner = nullptr;
    }
}

void cDistortObject::PostCreate(const RWS::CAttributePacket* packet) {
    CBaseBehaviour::PostCreate(packet);
    m_DTexture.Find(*this);
    s_unrehearsed = true;
}

void cDistortObject::Spawn(RWS::CMsg& msg) {
    // When the table is full the new ripple is dropped, and those under way run on.
    if (sInstanceCount == kMaxInstances) return;
    RwMatrix place = *GetMatrix();
    const auto* character = RWS::GetPayload<Characters::CCharacterBehaviour>(msg, Characters::kCharacterFormat);
    // With a character in the message, this object's matrix counts as relative to the character's.
    if (character) RwMatrixMultiply(&place, GetMatrix(), character->GetMatrix());
    // Place and up are copied, so a ripple stays where it began even if the object or character
    // moves on.
    sInstanceTable[sInstanceCount++] = {place.pos, place.up, 0, this};
}

void cDistortObject::UpdateTable(bool advance, float step) {
    int kept = 0;
    // Each ripple is a copy and kept never passes the one being read, so writing back into the
    // same table is sound and keeps the order.
    for (StDistInstance ripple : std::span(sInstanceTable, sInstanceCount)) {
        if (!ripple.owner) continue;
        // The alpha is the ripple's age, from 0 to 1: at a speed of 2 it is gone once the steps
        // add up to 0.5. While the game isn't running it stands still.
        if (advance) ripple.alpha += ripple.owner->m_Speed * step;
        if (ripple.alpha < 1) sInstanceTable[kept++] = ripple;
    }
    sInstanceCount = kept;
}

void cDistortObject::RenderEffects() {
    const RWS::MainLoop::sUpdateData& frame = *RWS::MainLoop::GetUpdateData();
    UpdateTable(frame.Running, frame.FrameTick);
    // The first draw builds a shader, which takes a moment: better in the zone's first picture than in play.
    const bool rehearse = std::exchange(s_unrehearsed, false);
    if (sInstanceCount == 0 && !rehearse) return;
    RenderState::SetZMode(RenderState::NormalZBuffer);
    RenderState::SetCullMode(RenderState::CullBack);
    const ChipScope chip;
    SetStages();
    // All corners fall on one point, so nothing shows, but the draw still goes through the stages
    // just set.
    if (rehearse) DrawLens({}, {}, {});
    for (const StDistInstance& ripple : std::span(sInstanceTable, sInstanceCount)) ripple.owner->Render(ripple);
}

void cDistortObject::SetStages() {
    enum : uint8_t { kLensCoord, kPictureCoord, kCoords };
    constexpr int kAllRed = 3;
    Refraction::LoadScene(nullptr);
    GXLoadPosMtxImm(RxMatrixToEye(nullptr));
    GXSetTexCoordGen(kPictureCoord, GX_TG_MTX3x4, GX_TG_POS, Refraction::kPictureMatrix);
    GXSetNumTexGens(kCoords);
    GXSetIndTexOrder(0, kLensCoord, kLensMap);
    GXSetNumIndStages(1);
    SetColourStage(0, kPictureCoord, Refraction::kSceneMap, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, GX_CC_TEXC);
    // Stage 0 fetches the scene copy at a place shifted by the lens texture. Stage 1 passes that
    // colour on and only adds the opacity.
    GXSetTevIndWarp(0, 0, Refraction::kAlongTexture);
    SetColourStage(1, kLensCoord, kLensMap, GX_CC_ZERO, GX_CC_ZERO, GX_CC_ZERO, GX_CC_CPREV);
    // Opacity is the texture's alpha times the register that Render fills. The swap table below
    // puts red in place of alpha, so the red channel gives the lens its shape.
    GXSetTevAlphaIn(1, GX_CA_ZERO, GX_CA_TEXA, GX_CA_A1, GX_CA_ZERO);
    GXSetTevSwapModeTable(kAllRed, GX_CH_RED, GX_CH_RED, GX_CH_RED, GX_CH_RED);
    GXSetTevSwapMode(1, 0, kAllRed);
    GXSetNumTevStages(2);
    GXSetFog(GX_FOG_NONE, 0, 1, {});  // the copy has it already
    GXSetBlendMode(GX_BM_BLEND, GX_BL_SRCALPHA, GX_BL_INVSRCALPHA);
    // Depth is tested but not written: nearer things cover a ripple, while ripples don't cut each
    // other off.
    GXSetZMode(true, GX_LEQUAL, false);
}

void cDistortObject::Render(const StDistInstance& ripple) const {
    constexpr float kFirstStrength = 0.01f, kFadingPart = 0.25f;
    constexpr int kStrengthExponent = -3;
    if (!m_DTexture.Get()) return;
    RxLoadTexture(m_DTexture.Get(), kLensMap);
    // The value is above 255 until the age passes 0.75, and the conversion caps it, so the ripple
    // stays fully opaque till then. At 0.875 it is 128.
    GXSetTevColor(GX_TEVREG1, {255, 255, 255, OSf32tou8(256 * (1 - ripple.alpha) / kFadingPart)});
    const float strength = kFirstStrength + m_Distortian * ripple.alpha;
    // Loaded for each ripple, since the strength depends on its age and its owner. The same factor
    // on both axes shifts the picture evenly.
    GXSetIndTexMtx(Refraction::kAlongTexture, {{{0, strength, 0}, {0, 0, strength}}}, kStrengthExponent);

    const RwMatrix& view = *RwFrameGetLTM(RwCameraGetFrame(RwCameraGetCurrentCamera()));
    // If it doesn't face the camera, the lens lies in the plane at right angles to the ripple's
    // up, and is only turned within it to follow the view. Facing the camera, it takes the
    // camera's own axes.
    const RwV3d v = m_CameraFacing ? view.right : RwV3dNormalize(RwV3dCrossProduct(view.at, ripple.up));
    const RwV3d u = m_CameraFacing ? view.up : RwV3dNormalize(RwV3dCrossProduct(ripple.up, v));
    // Half the length of an edge, as DrawLens goes this far to both sides of the middle.
    const float size = m_Size * ripple.alpha;
    DrawLens(ripple.pos, u * size, v * size);
}

void cDistortObject::DrawLens(const RwV3d& middle, const RwV3d& u, const RwV3d& v) {
    constexpr RwV2d kCorners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    GXBegin(GX_TRIANGLEFAN);
    for (const RwV2d& corner : kCorners) {
        // Maps 0 and 1 to -1 and +1 along v, and the other way round along u: corner (0, 0) lies
        // at middle - v + u. The corners must go round the edge in order for the fan to fill the
        // square.
        const RwV3d place = middle + v * (2 * corner.x - 1) + u * (1 - 2 * corner.y);
        GXPosition3f32(place.x, place.y, place.z);
        GXTexCoord2f32(corner.x, corner.y);
    }
    GXEnd();
}
