#include "game/Objects/Lights/CGroundShadow.h"

#include <algorithm>
#include <utility>

#include "game/Objects/Clumps/ClumpUtils.h"
#include "game/Objects/Lights/LightParts.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/QuorveFrameWork/SceneUtils.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/misc/Chain.h"
#include "game/misc/Rand.h"
#include "platform/console/os.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/materials/RwRaster.h"
#include "platform/rw/materials/RwTexture.h"
#include "platform/rw/math/RwV3d.h"
#include "platform/rw/world/RpClump.h"
#include "platform/rw/world/RpWorld.h"

void CGroundShadow::Init() {
    using namespace RWS::DebugMenu;
    Add("Soften Ground Shadows", s_ShadowAAMode, Add("Lighting", Add("Graphics")));
}

// Black, and ever more transparent towards its rim.
static RwTexture* PaintBlot() {
    constexpr int kSize = 128;
    RwRaster* raster = RwRasterCreate(kSize, kSize, 32, rwRASTERTYPETEXTURE);
    auto* texel = reinterpret_cast<RwRGBA*>(RwRasterLock(raster, 0, rwRASTERLOCKWRITE));
    const auto fromMiddle = [](int index) { return static_cast<float>(2 * index + 1) / kSize - 1; };
    for (int i = 0; i < kSize * kSize; ++i) {
        const float x = fromMiddle(i % kSize), y = fromMiddle(i / kSize);
        texel[i] = {0, 0, 0, OSf32tou8(255 * 2 * (1 - x * x - y * y))};
    }
    RwRasterUnlock(raster);
    return RwTextureCreate(raster);
}

CGroundShadow::CGroundShadow(const RWS::CAttributePacket& packet, RpClump* owner)
    : m_Next(std::exchange(sShadowList, this)), m_ParentClump(owner), m_ProjectedShadowTexture(PaintBlot()) {
    const RpClump* model = RWS::CSystemCommands::FindResource<RpClump>(packet, "rwID_CLUMP", 1);
    m_Clump_ShadowMesh = model ? RpClumpClone(model) : nullptr;
    if (!m_Clump_ShadowMesh) return;
    RWS::Utils::SetClumpHierarchy(m_Clump_ShadowMesh, RWS::Utils::GetClumpHierarchy(owner));
    Visible(true);
}

CGroundShadow::~CGroundShadow() {
    RpClumpDestroy(m_Clump_ShadowMesh);
    RwTextureDestroy(m_ProjectedShadowTexture);
    UnchainAndReverse(sShadowList, this, &CGroundShadow::m_Next);
}

void CGroundShadow::ZoneEnter(CZone* zone) {
    ZoneExit(zone);
    RpWorld* world = Lights::GetActiveLightWorld() ? Lights::GetActiveLightWorld() : Lights::GetActiveWorld();
    if (world && m_Clump_ShadowMesh) RpWorldAddClump(world, m_Clump_ShadowMesh);
}

void CGroundShadow::ZoneExit(CZone*) {
    RpWorld* world = m_Clump_ShadowMesh ? RpClumpGetWorld(m_Clump_ShadowMesh) : nullptr;
    if (world) RpWorldRemoveClump(world, m_Clump_ShadowMesh);
}

void CGroundShadow::Visible(bool visible) {
    if (!m_Clump_ShadowMesh) return;
    ClumpBehaviour::SetClumpRenderFlags(m_Clump_ShadowMesh, visible ? ClumpBehaviour::ePass_ShadowCaster : 0, false);
}

void CGroundShadow::SetExtents(float at, float right) {
    m_Scale_At = at;
    m_Scale_Right = right;
}

void CGroundShadow::Update(float, const RwMatrix* owner) {
    constexpr float kAbove = 1, kBelow = 2, kLift = 0.01f;
    cxIntersection hit;
    if (CZoneCollision::FindGround(owner->pos, kAbove, kBelow, hit)) {
        m_PlaneNormal = hit.Normal;
        m_PlaneD = -RwV3dDotProduct(hit.Normal, hit.Position);
    }
    RwMatrix& shadow = m_Matrix_Shadow;
    shadow.pos = owner->pos;
    shadow.pos.y += kLift - (m_PlaneD + RwV3dDotProduct(owner->pos, m_PlaneNormal)) / m_PlaneNormal.y;
    shadow.up = m_PlaneNormal;
    shadow.right = RwV3dNormalize(RwV3dCrossProduct(shadow.up, owner->at));
    shadow.at = RwV3dCrossProduct(shadow.right, shadow.up);
    RwMatrixUpdate(&shadow);
    if (m_Clump_ShadowMesh && m_ParentClump) {
        RwFrameTransform(RpClumpGetFrame(m_Clump_ShadowMesh), RwFrameGetMatrix(RpClumpGetFrame(m_ParentClump)),
                         rwCOMBINEREPLACE);
    }
}

void CGroundShadow::RenderShadowAtomic() const {
    constexpr int kLayers = 8;
    constexpr float kFullAlpha = 1.4f * 255 / kLayers, kFirstAngle = 0.137f, kEighthTurn = 0.7854f;
    const RwRGBA color{255, 255, 255, OSf32tou8(m_Intensity * s_GlobalIntensity * kFullAlpha)};
    const float jitter = s_ShadowAAMode ? 0.05f : 0;
    const Immediate3D::BlendingScope blending(rwBLENDSRCALPHA, rwBLENDINVSRCALPHA,
                                              RwTextureGetRaster(m_ProjectedShadowTexture));
    const RwRenderStateScope reference(rwRENDERSTATEALPHATESTFUNCTIONREF, 0);
    const RwV3d right{m_Scale_Right, 0, 0}, at{0, 0, m_Scale_At};
    Immediate3D::Quads<kLayers> quads(&m_Matrix_Shadow);
    for (int layer = 0; layer < kLayers; ++layer) {
        const float angle = kFirstAngle + static_cast<float>(layer) * kEighthTurn;
        const RwV3d middle = (right * std::sin(angle) + at * std::cos(angle)) * jitter;
        quads.Add({middle - right - at, middle + right - at, middle + right + at, middle - right + at}, color);
    }
}

bool CGroundShadow::GetSplashLocation(RwV3d* point, int* count) {
    constexpr int kMost = 16;
    const CGroundShadow* shadows[kMost];
    int taken = 0;
    for (const CGroundShadow* shadow = sShadowList; shadow && taken < kMost; shadow = shadow->m_Next) {
        shadows[taken++] = shadow;
    }
    if (taken == 0) return false;
    const CGroundShadow& shadow = *shadows[RWS::Rand() % taken];
    const RwV3d near = shadow.m_Matrix_Shadow.pos + RwV3d{2 * RWS::RealRand() - 1, 0, 2 * RWS::RealRand() - 1};
    *point = near - shadow.m_PlaneNormal * (RwV3dDotProduct(shadow.m_PlaneNormal, near) + shadow.m_PlaneD);
    *count = taken;
    return true;
}
