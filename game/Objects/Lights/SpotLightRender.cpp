// What is seen of spot lights: beam, flare and volume.
#include <algorithm>
#include <numbers>

#include "game/Objects/Lights/CSpotLight.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Graphics/Immediate3D.h"
#include "game/System/Graphics/Shapes/CcPolyhedra.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/toolkits/math/MathUtils.h"
#include "platform/rw/core/RwFrame.h"
#include "platform/rw/draw/RwCamera.h"

// In radians, 22.5 degrees.
static constexpr float kSixteenthTurn = std::numbers::pi_v<float> / 8;

// Filled by ComputeVolume and drawn by MaskVolume, so WorldComputeShadows has to run before the
// mask is drawn.
static RwIm3DVertex s_Poly_Vertices[CcPolyhedra::kMaxVertices];
static RwImVertexIndex s_Poly_Indices[CcPolyhedra::kMaxIndices];
static int s_Poly_VertexCount = 0, s_Poly_IndexCount = 0;

// 1 when the lamp shines right into the camera.
static float FacingOf(const RwMatrix& lamp, const RwMatrix& eye) {
    // The cosine of the angle between the lamp's axis and the way to the eye: 0 from the side,
    // negative from behind.
    return RwV3dDotProduct(RwV3dNormalize(eye.pos - lamp.pos), lamp.at);
}

// The cone shows best along its axis; from the side a disc that faces the camera takes over.
void CSpotLight::CustomRender(RwCamera* camera, RpAtomic*) {
    if (!m_State || !m_BeamTexture_Raster) return;
    RwMatrix eye = *RwFrameGetLTM(RwCameraGetFrame(camera));
    // The absolute value treats a view from behind like one from the front. The cap matters
    // because rounding may push the cosine past 1, and the shade would then not fit a byte.
    const float shade = std::min(std::fabs(255 * FacingOf(GetLightMatrix(), eye)), 255.0f);
    const Immediate3D::BlendingScope blending(rwBLENDONE, rwBLENDONE, m_BeamTexture_Raster);
    DrawFan(GetLightMatrix(), TruncToInt(shade));
    // Keeps the camera's axes but sits at the lamp, which is why eye is a copy. The two shades
    // share 255 between them: a cosine of 0.6 gives 153 to the cone and 102 to the disc.
    eye.pos = GetLightMatrix().pos;
    DrawFan(eye, TruncToInt(255 - shade));
}

void CSpotLight::DrawFan(const RwMatrix& place, int shade) const {
    constexpr int kRim = 17;
    constexpr float kTwist = 7.5f;  // the picture turns as the lamp nods
    const auto byte = static_cast<RwUInt8>(shade);
    const RwRGBA color{byte, byte, byte, byte};
    // m_BeamSize is the length of the slanted side, so a wider angle makes the cone shorter as
    // well as broader.
    const float radius = m_BeamSize * std::sin(m_LightAngleRad), length = m_BeamSize * std::cos(m_LightAngleRad);
    RwIm3DVertex fan[1 + kRim] = {Immediate3D::Vertex({}, color, {0.5f, 0.5f})};
    // Sixteen steps go once round, and the seventeenth vertex falls on the first to close the fan.
    for (int i = 0; i < kRim; ++i) {
        const float round = static_cast<float>(i) * kSixteenthTurn;
        // The twist moves the vertex but not its place in the picture, and that difference is what
        // turns the picture. When at.y changes by 0.1, it turns by 0.75 radians.
        const float angle = round + kTwist * GetLightMatrix().at.y, inPicture = round + kSixteenthTurn;
        fan[1 + i] = Immediate3D::Vertex({std::sin(angle) * radius, std::cos(angle) * radius, length}, color,
                                         {0.5f + 0.5f * std::sin(inPicture), 0.5f + 0.5f * std::cos(inPicture)});
    }
    Immediate3D::Draw(rwPRIMTYPETRIFAN, fan, &place);
}

void CSpotLight::WorldRenderHalos(const RWS::MainLoop::sUpdateData& frame) {
    for (CSpotLight* light = s_SpotList; light; light = light->m_SpotListNext) light->HaloICheck(frame.Camera);
}

// Marks in the frame buffer's alpha how much of the lamp isn't hidden.
void CSpotLight::HaloICheck(RwCamera* camera) {
    constexpr float kLeastFacing = 0.001f, kLeastDepth = 0.01f, kSize = 0.03f;
    // Reset before the tests, so that a lamp which fails one of them keeps no intensity from an
    // earlier frame.
    m_BaseHaloIntensity = 0;
    if (!m_State || !m_FlareTexture_Raster) return;
    const RwMatrix& eye = *RwFrameGetLTM(RwCameraGetFrame(camera));
    const RwV3d& lamp = GetLightMatrix().pos;
    const float facing = FacingOf(GetLightMatrix(), eye);
    RwV3d seen;
    RwV3dTransformPoint(&seen, &lamp, RwCameraGetViewMatrix(camera));
    if (facing <= kLeastFacing || seen.z < kLeastDepth) return;
    // In view space a visible point has x and y between 0 and z. Comparing with z spares the
    // division, and the depth test above has made sure that z is positive.
    if (seen.x < 0 || seen.y < 0 || seen.x >= seen.z || seen.y >= seen.z) return;
    m_BaseHaloIntensity = facing;

    // Growing with the depth keeps the square the same size on screen: half a side is 0.3 at depth
    // 10 and 0.6 at depth 20.
    const RwV3d right = eye.right * (kSize * seen.z), up = eye.up * (kSize * seen.z);
    const RwV3d corners[] = {lamp - right - up, lamp + right - up, lamp + right + up, lamp - right + up};
    const Immediate3D::BlendingScope blending(rwBLENDONE, rwBLENDONE);
    // Added to the picture, black leaves the colours alone while the alpha of 255 is written.
    Immediate3D::Quads<1>().Add(corners, {0, 0, 0, 255});
}

// An eight-sided pyramid around a cone that looks along z from the origin.
static void BuildPyramid(CcPolyhedra& body, const RwMatrix& place, float tangent) {
    constexpr int kSides = 8;
    constexpr float kLength = 20;
    // Dividing by the cosine moves the corners out until the middles of the flat sides touch the
    // cone. With a tangent of 0.5 the cone's radius is 10 at the far end, and the corners lie at
    // about 10.8.
    const float radius = kLength * tangent / std::cos(kSixteenthTurn);
    CcPolyhedra::Vertex *apex = body.AddVertex(place.pos), *rim[kSides];
    for (int i = 0; i < kSides; ++i) {
        // Corners are 45 degrees apart, starting at 22.5 and going down.
        const float angle = kSixteenthTurn * static_cast<float>(1 - 2 * i);
        RwV3d corner{radius * std::sin(angle), radius * std::cos(angle), kLength};
        RwV3dTransformPoint(&corner, &corner, &place);
        rim[i] = body.AddVertex(corner);
    }
    CcPolyhedra::Face* base = body.AddFace();
    // Counting down makes the base's edges join end to start, and runs them against the same edges
    // of the sides. Edges between neighbouring sides are also run once each way, so the faces are
    // wound consistently; keep that when changing the order.
    for (int i = kSides; i-- > 0;) {
        CcPolyhedra::Vertex *from = rim[i], *to = rim[(i + 1) % kSides];
        base->AddEdge(to, from);
        CcPolyhedra::Face* side = body.AddFace();
        side->AddEdge(apex, from);
        side->AddEdge(from, to);
        side->AddEdge(to, apex);
    }
}

// Builds the lit body in world space, cuts it down to what can matter, and hands the triangles to
// the shared buffers.
void CSpotLight::ComputeVolume() const {
    constexpr float kNarrowest = 0.01f, kBeyondZone = 0.05f, kInsideClipPlanes = 0.01f;
    constexpr RwV3d kInwards[] = {{1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}, {0, 0, 1}, {0, 0, -1}};
    const RwMatrix& lamp = GetLightMatrix();
    // The lower limit keeps the division below from blowing up for a very narrow lamp.
    const float tangent = std::max(std::tan(m_LightAngleRad), kNarrowest);
    RwMatrix apex = lamp;
    // Moved back until the cone is m_StartRadius wide at the lamp: a radius of 0.1 and a tangent
    // of 0.5 give 0.2.
    apex.pos = lamp.pos - lamp.at * (m_StartRadius / tangent);

    CcPolyhedra body;
    BuildPyramid(body, apex, tangent);
    // The plane goes through the lamp, across its axis, to cut off the tip that the move put
    // behind it.
    body.ClipByPlane({lamp.at, -RwV3dDotProduct(lamp.at, lamp.pos)});
    const CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    const RwCamera* camera = RwCameraGetCurrentCamera();
    // Without an active zone these cuts are left out, as are the next ones without a current
    // camera.
    for (int i = 0; zone && i < 6; ++i) body.ClipByPlane({kInwards[i], zone->GetBoundSet()[i] + kBeyondZone});
    for (int i = 0; camera && i < 6; ++i) {
        const RwPlane& plane = camera->frustumPlanes[i];
        // The normals are turned round to point into the view, as those of the zone do. Taking
        // 0.01 from the distance moves the first two planes inwards.
        body.ClipByPlane({-plane.normal, plane.distance - (i < 2 ? kInsideClipPlanes : 0)});
    }
    body.GetRenderInfo(s_Poly_Vertices, s_Poly_VertexCount, s_Poly_Indices, s_Poly_IndexCount);
}

void CSpotLight::WorldComputeShadows() {
    // Needed even when no lamp is on: MaskVolume then finds no indices and draws nothing of the
    // last frame's volume.
    s_Poly_VertexCount = s_Poly_IndexCount = 0;
    for (const CSpotLight* light = s_SpotList; light; light = light->m_SpotListNext) {
        if (light->m_State) light->ComputeVolume();
    }
}

void CSpotLight::WorldRenderSpots() {
    RwRenderStateSet(rwRENDERSTATESRCBLEND, rwBLENDSRCALPHA);
    RwRenderStateSet(rwRENDERSTATEDESTBLEND, rwBLENDINVSRCALPHA);
}

void CSpotLight::MaskVolume() {
    if (s_Poly_IndexCount == 0) return;
    const std::span vertices(s_Poly_Vertices, static_cast<size_t>(s_Poly_VertexCount));
    const std::span indices(s_Poly_Indices, static_cast<size_t>(s_Poly_IndexCount));
    const Immediate3D::BlendingScope blending(rwBLENDONE, rwBLENDONE);
    for (const auto& [cull, shade] : {std::pair{rwCULLMODECULLBACK, 255}, {rwCULLMODECULLFRONT, 0}}) {
        // The passes share one vertex array, so the shade has to be written into it again before
        // each draw.
        for (RwIm3DVertex& vertex : vertices) vertex.r = vertex.g = vertex.b = vertex.a = static_cast<RwUInt8>(shade);
        RwRenderStateSet(rwRENDERSTATECULLMODE, cull);
        Immediate3D::Draw(rwPRIMTYPETRILIST, vertices, nullptr, indices);
    }
}

RwInt32 CSpotLight_AtomicDepthCB(RpAtomic*) { return 2; }

void RwBravelSetupThroughMode() {
    const RwIm3DVertex nothing[3];
    Immediate3D::Draw(rwPRIMTYPETRILIST, nothing);
}
