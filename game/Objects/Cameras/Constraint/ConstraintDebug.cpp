// What developers see and change of the rail camera.
#include <cstdio>

#include "game/Controllers/CursorMsgs.h"
#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CAIController.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/UI/Hud/Manager.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace Camera {

void CConstraintCamera::AddDebugEntries() {
    using namespace RWS::DebugMenu;
    constexpr float kDampingStep = 0.01f;
    static int s_splineRecursions = 0;
    CEntry* page = Add("Tarvoni Camera");
    Add("Debug Display", g_cameraDebugDisplay, page);
    Add("Hide All But Camera", g_cameraDebugOnlyCamera, page);
    SetEditFunc(Add("Spline Accuracy", mSettings.SplineAccuracy, page),
                [](void* accuracy, int step) { *static_cast<float*>(accuracy) *= step > 0 ? 2 : 0.5f; });
    Add("Spline Recursions", s_splineRecursions, page);
    Add("Max Distance", mSettings.MaxDistance, page, -FLT_MAX, FLT_MAX, 1);
    Add("Target Smoothing", &m_smoothnessItem, page);
    Add("Position Damping", mSettings.PositionDamping, page, 0, 1, kDampingStep);
    Add("Rotation Damping H", mSettings.RotationDampingH, page, 0, 1, kDampingStep);
    Add("Rotation Damping V", mSettings.RotationDampingV, page, 0, 1, kDampingStep);
    Add("Offset Damping", mSettings.OffsetDamping, page, 0, 1, kDampingStep);
    Add("FOV Damping", mSettings.FOVDamping, page, 0, 1, kDampingStep);
    Add("Leader Bias", mSettings.LeaderBias, page);
    Add("Target Radius", mSettings.TargetRadius, page);
    Add("Force Initialise", mForceInitialiseForFrames, page);
    Add("Current LookAt Spline Influence", mCurrentLookAtInfluence, page);
    Add("Min Spline Offset", m_minSplineOffset, page);
    Add("Max Spline Offset", m_maxSplineOffset, page);
    Add("Min Target Dist", m_minTargetDist, page);
    Add("Max Target Dist", m_maxTargetDist, page);
    Add("Y Offset", mSettings.YOffset, page);
    Add("Dolly Max", m_dollyMax, page);
    Add("Coop Dolly Max", m_CoopDollyMax, page);
}

void CConstraintCamera::SmoothnessItem::TextFunc(char* text, int size) {
    std::snprintf(text, static_cast<size_t>(size), "Smoothness %d", smoothness);
}

void CConstraintCamera::SmoothnessItem::EditFunc(int step) {
    smoothness = smoothness + step > 1 ? smoothness + step : 1;
}

void CConstraintCamera::DrawSplines(const NVec3& cameraPoint, const NVec3& trackingPoint) const {
    constexpr float kMarkRadius = 0.25f;
    for (const sSplineInfo& known : mSplines) DrawSpline(known.pSpline);
    DebugLib::Print("Num Splines: %d", static_cast<int>(mSplines.size()));
    DebugLib::Print("Average Target Pos: %0.2f, %0.2f, %0.2f", mAverageTargetWorldPos.x, mAverageTargetWorldPos.y,
                    mAverageTargetWorldPos.z);
    DebugLib::Sphere(cameraPoint, kMarkRadius, DebugLib::g_colRed);
    DebugLib::Sphere(trackingPoint, kMarkRadius, DebugLib::g_colRed);
}

void CConstraintCamera::DrawSpline(const RpSpline* spline) {
    constexpr int kLines = 100;
    constexpr float kArrowLength = 0.6f, kArrowWidth = 0.2f;
    RwV3d point, tangent;
    Spline1dTo3d(0, &point, spline);
    for (int line = 1; line <= kLines; ++line) {
        const NVec3 before = point;
        DebugLib::Line(before, *Spline1dTo3d(static_cast<float>(line) / kLines, &point, spline, &tangent),
                       DebugLib::g_colWhite);
    }
    const NVec3 foot = NVec3(point) - NVec3(tangent) * kArrowLength;
    const NVec3 aside = Direction(GLOBAL_UP_VECTOR.CrossProduct(tangent)) * kArrowWidth;
    DebugLib::Triangle(point, foot + aside, foot - aside, DebugLib::g_colWhite);
    int number = 0;
    for (const RwV3d& control : spline->controlPoints)
        DebugLib::PrintXYZ(control.x, control.y, control.z, "%d", number++);
}

void CConstraintCamera::TeleportPlayersToCursor() {
    constexpr int kButton = 0x1000;
    constexpr uint32_t kPlayers = 4;
    constexpr float kSearchRadius = 0.75f;
    if (!HUD::Manager::GetInst()->GetButtons()->Pressed(kButton)) return;
    const Cursor::TargetInfo* cursor = Cursor::FindTargetInfo();
    if (!cursor || cursor->state != markerGo) return;
    NVec3 spot = cursor->targetPos;
    for (uint32_t number = 1; number <= kPlayers; ++number) {
        Characters::sPlayerInfo query{nullptr, number};
        RWS::SendMsg(Characters::GetPlayer, &query);
        if (!query.pPlayer) continue;
        RwMatrix place = *query.pPlayer->GetMatrix();
        if (Characters::CAIController* mind = query.pPlayer->GetAIController()) {
            AI::GetPositionOnNavMesh(&mind->GetLastValidAILocation(), spot, kSearchRadius);
            spot -= query.pPlayer->GetModelDisplacement().pos;
            place.pos = spot;
        }
        query.pPlayer->DoTeleport(place, true);
    }
}

}  // namespace Camera
