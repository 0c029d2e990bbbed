/*
 * Draws what a ray of 100 metres from the eye through the pointer meets. Draw asks for the
 * pointer's direction by message and gives the same segment to both tests. The entity hit is
 * worked out anew each time, while a world hit goes into m_faces and is drawn from there until its
 * time runs out.
 */
#include "game/Objects/Cameras/Director/PointerRayTest.h"

#include "game/Controllers/CursorMsgs.h"
#include "game/Objects/Clumps/CClumpBehaviour.h"
#include "game/Objects/Zone/CZone.h"
#include "game/Objects/Zone/CZoneCollision.h"
#include "game/Objects/Zone/CZoneManager.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Types/AtomicEventHandler.h"
#include "platform/rw/world/RpWorld.h"

namespace Camera {

void PointerRayTest::AddDebugEntries() {
    RWS::DebugMenu::CEntry* physics = RWS::DebugMenu::Add("Physics");
    RWS::DebugMenu::Add("Collision Ray World Test", m_testWorld, physics);
    RWS::DebugMenu::Add("Collision Ray Entity Test", m_testEntities, physics);
}

void PointerRayTest::Draw(const NVec3& eye, float seconds) {
    constexpr float kReach = 100, kFreshAlpha = 128;
    // With both tests off the kept triangles neither show nor age; they go on fading once a test
    // is on again.
    if (!m_testWorld && !m_testEntities) return;
    NVec3 direction;
    // Without an answer there is no new ray, but the triangles from earlier still fade below.
    if (RWS::SendMsg(Cursor::GetPointerRayDirEvent, &direction)) {
        direction.Normalize();
        if (m_testEntities) DrawEntityHit(eye, eye + direction * kReach);
        if (m_testWorld) KeepWorldHit(eye, eye + direction * kReach);
    }
    for (CollFace& face : m_faces) {
        // The lifetime must lie above 0 and at most at 1 for the alpha to fit its byte: 1 gives
        // 128, 0.5 gives 64. Erasing the spent ones after each round keeps it so.
        DebugLib::Triangle(face.p1, face.p2, face.p3, {255, 0, 0, static_cast<uint8_t>(face.lifeTime * kFreshAlpha)});
        face.lifeTime -= seconds;
    }
    std::erase_if(m_faces, [](const CollFace& face) { return face.lifeTime <= 0; });
}

void PointerRayTest::DrawEntityHit(const NVec3& start, const NVec3& end) {
    // Hits are shares of the segment from 0 to 1, so 2 can stand for none. A share of 0.25 lies 25
    // metres along the ray of 100.
    constexpr float kNoHit = 2, kRadius = 0.25f;
    const CZone* zone = CZoneManager::GetInstance()->GetActiveZone();
    if (!zone || !zone->GetWorld()) return;
    float nearest = kNoHit;
    for (const RpAtomic* atomic : zone->GetWorld()->atomics) {
        // Atomics whose handler is of another kind come out null and are passed over.
        const auto* entity = dynamic_cast<const ClumpBehaviour::CClumpBehaviour*>(RpAtomicGetEventHandler(atomic));
        float part;
        if (entity && entity->FindCollisionDistance(part, start, end)) nearest = std::fmin(nearest, part);
    }
    if (nearest != kNoHit) DebugLib::Sphere(start + (end - start) * nearest, kRadius, {255, 255, 0, 255});
}

void PointerRayTest::KeepWorldHit(const NVec3& start, const NVec3& end) {
    constexpr float kLift = 0.001f, kAroundHit = 0.01f;
    // The physics world knows the nearest hit, the zone's triangles which of them lies there.
    cxIntersection hit;
    if (!CZoneCollision::CastRay(start, end, hit)) return;
    // One centimetre along the ray, so the second cast is a segment of two centimetres with the
    // first hit in its middle. The point is copied because that cast writes into hit again.
    const NVec3 point = hit.Position, around = (end - start) * (kAroundHit / (end - start).Length());
    if (!CZoneCollision::CastRayWithBlockers(point - around, point + around, &hit)) return;
    const NVec3 lift = NVec3(hit.Normal) * kLift;
    const CollFace face{hit.FaceID, lift + hit.verts[0], lift + hit.verts[1], lift + hit.verts[2], 1};
    // A triangle hit again replaces its old entry: its lifetime starts over at 1, and it isn't
    // drawn twice on top of itself.
    std::erase_if(m_faces, [&](const CollFace& old) { return old.faceId == face.faceId && old.p1 == face.p1; });
    m_faces.push_back(face);
}

}  // namespace Camera
