/*
 * Keeps plain pointers to the registered points and, in Update, picks from them by height,
 * distance and angle. Interact and CanUseItem work on those picks without testing again. Points
 * enter and leave through their constructor and destructor, so Init has to come before the first
 * of them is made. UnRegister also clears the picks, so none of them outlives its point.
 */
#include "game/Objects/POI/CPointOfInterestManager.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugUtils/DebugLib.h"

namespace POI {

void CPointOfInterestManager::Init() {
    RWS_ASSERT(!sPOIManager, "CPointOfInterestManager is a Singleton - don't Init it twice");
    if (!sPOIManager) sPOIManager = new CPointOfInterestManager;
}

// The pointer is null before the deletion starts, so points that end later find no manager and
// skip UnRegister.
void CPointOfInterestManager::Release() { delete std::exchange(sPOIManager, nullptr); }

int CPointOfInterestManager::GetPOIIndex(const CPointOfInterest* point) const {
    const auto found = std::ranges::find(m_RegisteredPoints, point);
    return found == m_RegisteredPoints.end() ? -1 : static_cast<int>(found - m_RegisteredPoints.begin());
}

void CPointOfInterestManager::Register(CPointOfInterest* point) {
    constexpr size_t kMostPoints = 64;
    // A second registration would leave a dangling entry behind, since UnRegister removes just
    // one.
    if (GetPOIIndex(point) >= 0) return;
    const bool hasRoom = m_RegisteredPoints.size() < kMostPoints;
    RWS_ASSERT(hasRoom,
               "Too many registered points of interest.  Reduce the number of points in use, or increase the maximum "
               "allowed");
    // When the list is full the point is left out, and Update won't consider it.
    if (hasRoom) m_RegisteredPoints.push_back(point);
}

void CPointOfInterestManager::UnRegister(CPointOfInterest* point) {
    const int index = GetPOIIndex(point);
    if (index < 0) return;
    // Cheap, but it changes the order of the list, which decides between equals in Update and
    // which point CanUseItem finds first. For the last entry this is a harmless copy onto itself.
    m_RegisteredPoints[index] = m_RegisteredPoints.back();
    m_RegisteredPoints.pop_back();
    std::erase(m_CurrentUsePointList, point);
    for (CPointOfInterest** current : {&m_CurrentLookAtPoint, &m_CurrentInteractPoint, &m_CurrentWeaponPoint}) {
        if (*current == point) *current = nullptr;
    }
}

namespace {

// Of equals the first.
struct LeastPoint {
    void Offer(CPointOfInterest* candidate, float measure) {
        // Written this way round, the test also refuses a measure that is not a number.
        if (!(measure < least)) return;
        point = candidate;
        least = measure;
    }

    CPointOfInterest* point = nullptr;
    float least = std::numeric_limits<float>::max();
};

}  // namespace

void CPointOfInterestManager::Update(const NVec3& position, const NVec3& facing) {
    constexpr float kAtHisFeet = 0.25f;  // he aims at these without facing them
    LeastPoint seen, touched, aimedAt;
    m_CurrentUsePointList.clear();
    for (CPointOfInterest* point : m_RegisteredPoints) {
        if (!point->IsActive()) continue;
        NVec3 way = point->GetPOIPosition() - position;
        // Height is taken out before measuring, so distance is horizontal: a way of (3, 1, 4)
        // gives height 1 and distance 5.
        const float height = std::exchange(way.y, 0.0f), distance = way.Length();
        if (height < m_CakeSliceLowerLimit || height > m_CakeSliceUpperLimit) continue;
        way.Normalize();
        // The cosine of the angle to the point, provided that facing has length 1. The limits of
        // 0.258 and 0.5 are about 75 and 60 degrees.
        const float ahead = way.DotProduct(facing);
        const bool isNoticed = ahead > m_LookAtHalfAngleCos || point->IsVeryImportantPoint();
        if (point->IsLookAtPoint() && distance <= point->GetPOIRadius() && isNoticed) {
            // Negated because the least measure wins: radii of 2 and 5 offer -2 and -5, and the 5
            // is taken.
            seen.Offer(point, -point->GetPOIRadius());  // the largest, not the nearest
        }
        // This has to follow the look-at test, which goes by the point's own radius and may reach
        // further than the hand.
        if (distance >= m_InteractRadius + point->GetExtraInteractRadius()) continue;
        const bool isFaced = ahead > m_InteractHalfAngleCos;
        if (isFaced && point->IsUsePoint()) m_CurrentUsePointList.push_back(point);
        if (isFaced) touched.Offer(point, distance);
        if (point->GetPoiType() == kWeaponPoint && (isFaced || height < kAtHisFeet)) aimedAt.Offer(point, distance);
    }
    m_CurrentInteractPoint = touched.point;
    m_CurrentWeaponPoint = aimedAt.point;
    // A touched point that can be looked at goes before a larger one that is merely seen.
    m_CurrentLookAtPoint = touched.point && touched.point->IsLookAtPoint() ? touched.point : seen.point;
    if (kDeveloper && s_displayPoints) RenderDebugDisplay();
}

bool CPointOfInterestManager::Interact(Characters::CCharacterBehaviour* player, bool weapon) {
    CPointOfInterest* point = weapon ? m_CurrentWeaponPoint : m_CurrentInteractPoint;
    // The local copy keeps the result right even if the point unregisters during the call, which
    // clears the member.
    if (point) point->Interact(player);
    return point != nullptr;
}

bool CPointOfInterestManager::CanUseItem(const char* item, CPointOfInterest** point) const {
    RWS_ASSERT(point, "Missing POI pointer in CanUseItem query");
    const auto found =
        std::ranges::find_if(m_CurrentUsePointList, [item](CPointOfInterest* near) { return near->CanUseItem(item); });
    const bool can = found != m_CurrentUsePointList.end();
    // Set on failure too, so the caller isn't left with an old pointer.
    if (point) *point = can ? *found : nullptr;
    return can;
}

void CPointOfInterestManager::RenderDebugDisplay() const {
    using namespace DebugLib;
    constexpr Col kGrey{64, 64, 64, 255};
    for (const CPointOfInterest* point : m_RegisteredPoints) {
        const bool seen = point == m_CurrentLookAtPoint;
        // Later tests override earlier ones: yellow is both looked at and touched, green touched
        // alone, red looked at alone.
        Col colour = point->IsActive() ? g_colBlue : kGrey;
        if (seen) colour = g_colRed;
        if (point == m_CurrentInteractPoint) colour = seen ? g_colYellow : g_colGreen;
        Sphere(point->GetPOIPosition(), 0.1f, colour);
        Ring(point->GetPOIPosition(), point->GetPOIRadius(), colour);
    }
}

}  // namespace POI
