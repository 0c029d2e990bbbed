/*
 * Moves clouds of motes and draws them as quads that face the camera. Each tick with a player
 * scatters a cloud that has no motes yet, then drifts it by wind, noise and rise, and wraps it
 * into a box around the player. The two static render calls walk the shared list of configurations
 * and differ in blending and in whether a light's beam weighs the motes. Changing a count empties
 * the table, and the next update fills it again.
 */
#include "game/Objects/Effects/Scenery/CFogConfig.h"

#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Lights/CSpotLight.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/FastMath.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "game/misc/Chain.h"
#include "game/misc/Rand.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/math/RwV3d.h"

const RWS::ClassId CFogConfig::kClassId = RWS::CClassFactory::Registrar<CFogConfig>("CFogConfig");

// Command 0 names a texture, but motes have none.
const RWS::AttributeTable<CFogConfig> CFogConfig::kAttributes = {
    {1, RWS::Into<&CFogConfig::m_Fog>},
    {2, RWS::Into<&CFogConfig::m_Fog, &Cloud::m_Range>},
    {3, RWS::Into<&CFogConfig::m_Fog, &Cloud::m_BaseIntensity>},
    {4, RWS::Into<&CFogConfig::m_Fog, &Cloud::m_Height>},
    {5, RWS::Into<&CFogConfig::m_Fog, &Cloud::m_HeightFade>},
    {6, RWS::Into<&CFogConfig::m_Fog, &Cloud::m_ParticleScale>},
    {7, &CFogConfig::m_LiftSim},
    {8, &CFogConfig::m_WindSpeed},
    {9, &CFogConfig::m_WindDeltaSpeed},
    {10, &CFogConfig::m_GauseAnimSpeed},
    {11, &CFogConfig::m_GauseMotionSpeed},
    {12, &CFogConfig::m_Boyancy},
    {13, RWS::Into<&CFogConfig::m_Glow>},
    {14, RWS::Into<&CFogConfig::m_Glow, &Cloud::m_Range>},
    {15, RWS::Into<&CFogConfig::m_Glow, &Cloud::m_BaseIntensity>},
    {16, RWS::Into<&CFogConfig::m_Glow, &Cloud::m_Height>},
    {17, RWS::Into<&CFogConfig::m_Glow, &Cloud::m_HeightFade>},
    {18, RWS::Into<&CFogConfig::m_Glow, &Cloud::m_ParticleScale>},
    {RWS::iMsgRunningTick, &CFogConfig::Tick},
};

CFogConfig::CFogConfig() : m_ListNext(std::exchange(s_List, this)) {}

CFogConfig::~CFogConfig() { Unchain(s_List, this, &CFogConfig::m_ListNext); }

// The count is held to 0 to 65536. Clearing the flag makes the next Update scatter anew; until
// then the empty table draws nothing.
void CFogConfig::Cloud::Read(const RWS::CAttributeCommand& count) {
    constexpr int kMost = 1 << 16;
    m_ParticleCount = std::clamp(count.GetAs_int(), 0, kMost);
    m_ParticleTable.clear();
    m_isScattered = false;
}

// Spreads the motes around the world's origin in x and z, not around the player. The wrapping in
// UpdateTable then brings them over, one box width a tick: with range 13 and the player at x =
// 100, a still mote at 0 goes to 26, 52, 78 and 104, which is inside 87 to 113.
void CFogConfig::Cloud::Scatter() {
    m_isScattered = true;
    m_ParticleTable.resize(static_cast<size_t>(m_ParticleCount));
    for (auto& [place] : m_ParticleTable) {
        place = {m_Range * (2 * RWS::RealRand() - 1), m_Height * RWS::RealRand(), m_Range * (2 * RWS::RealRand() - 1)};
    }
}

void CFogConfig::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (frame.Player) Update(frame.Player->GetNVecPos(), frame.FrameTick);
}

void CFogConfig::Update(const NVec3& player, float seconds) {
    if (!m_Fog.m_isScattered) {
        m_Fog.Scatter();
        // Otherwise the first step would take the player's whole height, counted from 0, for a
        // rise.
        m_LastPlayerHeight = player.y;
    }
    // With its default count of 0 the glow is never scattered, and so never updated either.
    if (!m_Glow.m_isScattered && m_Glow.m_ParticleCount > 0) m_Glow.Scatter();
    UpdateTable(m_Fog, player, seconds);
    if (m_Glow.m_isScattered) UpdateTable(m_Glow, player, seconds);
    // Stored only after both clouds have moved, so that both see the same rise of the player.
    m_LastPlayerHeight = player.y;
}

// Shifts by one box size at most, so what leaves on one side comes in on the other: with low 87
// and size 26, 114 becomes 88. A value farther out needs several calls.
static float WrapOnce(float value, float low, float size) {
    return value < low ? value + size : value > low + size ? value - size : value;
}

void CFogConfig::UpdateTable(Cloud& cloud, const NVec3& player, float seconds) {
    m_GauseX += seconds * m_GauseAnimSpeed * std::sin(m_GauseR);
    m_GauseY += seconds * m_GauseAnimSpeed * std::cos(m_GauseR);
    m_GauseR += seconds * m_GauseDeltaSpeed;
    m_WindR -= seconds * m_WindDeltaSpeed;
    // The wind keeps its speed and only its direction turns. At the default 0.37 radians a second,
    // with the fog alone, it comes round in about 17 seconds.
    RwV3d drift = RwV3d{m_WindSpeed * std::sin(m_WindR), m_Boyancy, m_WindSpeed * std::cos(m_WindR)} * seconds;
    if (m_LiftSim) {
        drift.y += player.y - m_LastPlayerHeight;
        SetPosition(GetPosition()->x, player.y, GetPosition()->z);
    }
    for (auto& [place] : cloud.m_ParticleTable) {
        // The noise is sampled by horizontal place, so motes above one another get the same push.
        // This comes before the wrap, which also catches what the noise pushes out at the bottom
        // or the top.
        place.y += seconds * m_GauseMotionSpeed * FastMath::SampleGausian(place.x + m_GauseX, place.z + m_GauseY);
        place = {WrapOnce(place.x + drift.x, player.x - cloud.m_Range, 2 * cloud.m_Range),
                 WrapOnce(place.y + drift.y, 0, cloud.m_Height),
                 WrapOnce(place.z + drift.z, player.z - cloud.m_Range, 2 * cloud.m_Range)};
    }
}

void CFogConfig::RenderGlow(const RWS::MainLoop::sUpdateData&) {
    const CSpotLight* light = CSpotLight::GetLight();
    // The glow needs a light to weigh it. Without one it leaves before any render state is
    // touched.
    if (!s_List || !light) return;
    const Immediate3D::BlendingScope blending(rwBLENDONE, rwBLENDONE);
    for (const CFogConfig* fog = s_List; fog; fog = fog->m_ListNext) fog->Render(fog->m_Glow, &light->GetLightMatrix());
}

void CFogConfig::RenderFog(const RWS::MainLoop::sUpdateData&) {
    // Colour and alpha of a mote hold the same shade, so the colour is already weighted and is
    // added in full. A shade of 25 adds 25 and keeps 230/255 of what is behind.
    const Immediate3D::BlendingScope blending(rwBLENDONE, rwBLENDINVSRCALPHA);
    for (const CFogConfig* fog = s_List; fog; fog = fog->m_ListNext) fog->Render(fog->m_Fog, nullptr);
}

// 1 at the lamp, and less along the beam and towards its edge.
static float WeightInBeam(const RwV3d& point, const RwMatrix& beam, float reach) {
    // The apex keeps the divisor above zero at the lamp itself. The edge lies where u * u + v * v
    // reaches 0.5, a slope of about 0.71 from the axis.
    constexpr float kApex = 0.03f, kSquaredEdge = 0.5f;
    const RwV3d way = point - beam.pos;
    const float along = RwV3dDotProduct(way, beam.at);
    if (along < 0) return 0;
    const float u = RwV3dDotProduct(way, beam.right) / (kApex + along),
                v = RwV3dDotProduct(way, beam.up) / (kApex + along);
    // Half way along the reach and on the axis this gives 0.5. Past the reach the first factor is
    // negative, which Render drops together with the zeros.
    return (1 - along / reach) * std::max(1 - (u * u + v * v) / kSquaredEdge, 0.0f);
}

void CFogConfig::Render(const Cloud& cloud, const RwMatrix* beam) const {
    constexpr float kNearFade = 0.5f;
    const RwCamera* camera = RwCameraGetCurrentCamera();
    const RwMatrix& eye = *RwFrameGetLTM(RwCameraGetFrame(camera));
    const RwV3d right = eye.right * cloud.m_ParticleScale, up = eye.up * cloud.m_ParticleScale;
    // Only the height is relative to the entity; x and z of a mote are world coordinates already.
    const RwV3d base{0, GetPosition()->y, 0};
    Immediate3D::Quads<768> quads;
    for (const auto& [place] : cloud.m_ParticleTable) {
        const RwV3d point = place + base;
        const float depth = RwV3dDotProduct(point - eye.pos, eye.at) - RwCameraGetNearClipPlane(camera);
        if (depth <= 0) continue;
        // Motes fade over the last half unit before the near plane instead of vanishing at once:
        // one 0.25 beyond it has half its weight.
        float weight = std::min(depth / kNearFade, 1.0f) * (beam ? WeightInBeam(point, *beam, cloud.m_Range) : 1);
        // Fading at the bottom and the top hides the jump when a mote wraps from one to the other.
        // With height 3 and fade 0.3, a mote at 2.85 is 0.15 from the edge and gets half its
        // weight.
        const float toEdge = place.y < cloud.m_HeightFade ? place.y : cloud.m_Height - place.y;
        if (toEdge < cloud.m_HeightFade) weight *= toEdge / cloud.m_HeightFade;
        // Written this way round it also drops a NaN, which must not reach the cast to a byte.
        if (!(weight > 0)) continue;
        const auto shade = static_cast<RwUInt8>(TruncToInt(weight * cloud.m_BaseIntensity));
        quads.Add({point - right - up, point + right - up, point + right + up, point - right + up},
                  {shade, shade, shade, shade});
    }
}
