// How a CGRConstraintCamera moves in each of its shapes.
#include <algorithm>

#include "game/Objects/Cameras/Aiming.h"
#include "game/Objects/Cameras/CameraTime.h"
#include "game/Objects/Cameras/Constraint/CConstraintCamera.h"
#include "game/Objects/Cameras/GRConstraint/CGRConstraintCamera.h"
#include "game/System/Core/Debug.h"
#include "game/System/Core/DebugChannels.h"
#include "game/System/Core/DebugUtils/DebugLib.h"

namespace Camera {

// UpdateCamera_Poly escapes from a corner only when m_CornerEscapeCoolDown is exactly 0, so
// whatever counts it down has to stop at 0 and not pass below it.
static constexpr float kSecondsBetweenEscapes = 1;

// Moves only the literal position. The speed limit matters to the spline alone, where it becomes
// the longest arc for this update; the plane and the polygon go straight to the place they want.
void CGRConstraintCamera::Constrain(float speedLimit) {
    if (m_ConstraintType == CS_Plane) return UpdateCamera_Plane(m_TargetPos);
    if (m_ConstraintType == CS_Poly) return UpdateCamera_Poly(m_TargetPos);
    // Proc_Spline also measures m_SplineLength. Until that is above 0, UpdateCamera_Spline has no
    // reach and stays where it is.
    if (m_FirstRun) Proc_Spline(m_LaggedObjectPos, m_LaggedObjectPos - m_CamPos_Literal);
    UpdateCamera_Spline(m_TargetPos, speedLimit * m_LocalDT, m_SplineNoPushForward);
}

void CGRConstraintCamera::ResetBehindTarget(float dt, const StTrackingDetails* tracked) {
    constexpr float kBackInPlane = 3, kCompressionAfterReset = 90;
    if (!tracked || !m_EnableResetBehind || m_LookAtMode != kFreeLook) return;
    DBG_SECTION(DCS_CAMERA, "CConstraintCamera::ResetBehindTarget  %X",
                static_cast<unsigned>(reinterpret_cast<uintptr_t>(this)));
    const NVec3 target = FindTarget(*tracked, m_TargetHeight), direction = tracked->dir;
    // Proc_Spline works out its reach from m_LocalDT, so this comes before the shapes are handled.
    m_LocalDT = dt;
    if (m_ConstraintType == CS_Plane) {
        // Mostly the side counts here: UpdateCamera_Plane keeps the direction from the target to
        // this place and works out distance and height anew.
        m_CamPos_Literal = NVec3(target.x, tracked->pos.y, target.z) - direction * kBackInPlane;
    } else if (m_ConstraintType == CS_Poly) {
        // Two moves: first to the target itself, as far as the walls let it slide, then back
        // against the target's direction. That leaves the camera on the right side for
        // UpdateCamera_Poly to widen the distance.
        m_CamPos_Literal = m_PolyArea.MoveCamera_Poly(m_CamPos_Literal, tracked->pos, true);
        m_CamPos_Literal = m_PolyArea.MoveCamera_Poly(m_CamPos_Literal, m_CamPos_Literal - direction, true);
        m_CornerEscapeCoolDown = kSecondsBetweenEscapes;  // it is so near on purpose
        UpdateCamera_Poly(target);
        // Set after UpdateCamera_Poly, which could lower it again. At 90 of 99 the target may come
        // within about a eleventh of m_DistanceMax before the camera escapes.
        m_MaxCompression_Internal = kCompressionAfterReset;
        JumpTo(m_CamPos_Literal);
    } else if (!m_SplineNoPushForward) {
        Proc_Spline(target, direction);
        JumpTo(m_CamPos_Literal);
    }
}

// From the target's foot on a plane that lies `height` from it, to the place at the full distance on the camera's side.
NVec3 CGRConstraintCamera::GetOffsetInPlane(const NVec3& target, const NVec3& normal, float height) const {
    // The distance is the long side of a right-angled triangle: with 5 for m_DistanceMax and a
    // height of 3, the camera stands 4 to the side. When the height uses up the whole distance,
    // the floor of 0.1 keeps the root real and leaves about 0.32.
    constexpr float kLeastSquare = 0.1f;
    NVec3 side = DirectionAcross(m_CamPos_Literal - target, normal);
    // A camera straight above or below the target has no side of its own, so it takes the one
    // behind the placed matrix.
    if (side == NVec3()) side = DirectionAcross(-NVec3(m_BaseMatrix.at), normal);
    return side * std::sqrt(std::fmax(m_DistanceMax * m_DistanceMax - height * height, kLeastSquare));
}

void CGRConstraintCamera::UpdateCamera_Plane(const NVec3& target) {
    const NVec3 normal = Direction(m_BaseMatrix.up);
    const float above = normal.DotProduct(target - m_BaseMatrix.pos);
    // With m_HeightTarget 5 and m_HeightMax 3, a target 1 from the plane gives a lift of 3, one at
    // 4 gives 1, and one at 6 gives 0. The distance counts alike on both sides of the plane, but
    // the lift goes along its normal.
    const float lift = std::fmax(std::fmin(m_HeightTarget - std::fabs(above), m_HeightMax), 0.0f);
    m_CamPos_Literal = target + normal * (lift - above) + GetOffsetInPlane(target, normal, above);
}

void CGRConstraintCamera::UpdateCamera_Poly(const NVec3& target) {
    constexpr float kFullCompression = 99, kSlack = 0.01f;
    // 0 at the full distance, 99 when target and camera coincide, negative when the target is
    // farther than m_DistanceMax.
    const float compression = kFullCompression * (1 - (target - m_CamPos_Literal).Length() / m_DistanceMax);
    if (compression > m_MaxCompression_Internal && m_CornerEscapeCoolDown == 0) {
        m_CornerEscapeCoolDown = kSecondsBetweenEscapes;
        const NVec3 escape = m_PolyArea.FindEscape(m_CamPos_Literal, target);
        // It does not slide, so the escape ends at the first wall in its way. The height stays as
        // it was for this update.
        m_CamPos_Literal = m_PolyArea.MoveCamera_Poly(m_CamPos_Literal, m_CamPos_Literal + escape, false);
        return;
    }
    // The limit follows the compression down as the camera gets clear, but not below
    // m_MaxCompression. After a reset to 90, with m_MaxCompression 30, a target at half the
    // distance gives 49.5 and a limit of 49.51; coming nearer again then counts as being cornered.
    if (compression < m_MaxCompression_Internal) {
        m_MaxCompression_Internal = std::fmax(compression + kSlack, m_MaxCompression);
    }
    const float height = std::fmin(target.y + m_HeightTarget, m_PolyArea.GetHeight() + m_HeightMax);
    const NVec3 desired = target + GetOffsetInPlane(target, GLOBAL_UP_VECTOR, m_TargetPos.y - height);
    m_CamPos_Literal = m_PolyArea.MoveCamera_Poly(m_CamPos_Literal, desired, true);
    // MoveCamera_Poly keeps the height it was given, so the new one is set after the move.
    m_CamPos_Literal.y = height;
}

// Samples the whole spline for its length and for the point nearest to the target, starts there,
// and then backs off to the wanted distance on one side. The search in UpdateCamera_Spline is
// local, so it needs this start when the camera may be far away.
void CGRConstraintCamera::Proc_Spline(const NVec3& target, const NVec3& direction) {
    constexpr int kStepsPerPoint = 15;
    const int steps = kStepsPerPoint * RpSplineGetNumControlPoints(m_Spline);
    float nearest = 99999, nearestAt = 0;
    NVec3 point;
    SplineFindPosition(0, point);
    m_SplineLength = 0;
    for (int step = 0; step <= steps; ++step) {
        const NVec3 before = point;
        const float parameter = static_cast<float>(step) / static_cast<float>(steps);
        SplineFindPosition(parameter, point);
        m_SplineLength += (point - before).Length();
        if (const float distance = (point - target).Length(); distance < nearest) {
            nearest = distance;
            nearestAt = parameter;
        }
    }
    MoveOnSpline(nearestAt);

    // As far at any frame rate, and while the game is paused.
    const float arc = m_MaxMovement * std::fmax(m_LocalDT, 1 / Steps(1));
    // Uses the tangent that MoveOnSpline has just stored. A direction along the tangent puts the
    // target ahead, so the camera goes to lower parameters.
    m_SplinePolarity = direction.DotProduct(m_SplineTangent) >= 0;
    UpdateCamera_Spline(target, 4 * arc, true);
    // Starts where the first search ended, so together they reach up to 6 arcs from the nearest
    // point.
    UpdateCamera_Spline(target, 2 * arc, true);
    // The side is taken again from where the camera really ended, for later updates that keep it.
    m_SplinePolarity = (target - m_CamPos_Literal).DotProduct(m_SplineTangent) > 0;
}

// Tries a step each way, keeps the better, and halves the step.
void CGRConstraintCamera::UpdateCamera_Spline(const NVec3& target, float mostArc, bool keepsSide) {
    constexpr int kHalvings = 10;
    const auto parameterAt = [&](float offset) {
        const float parameter = m_SplinePos + offset;
        // On a loop 1.03 becomes 0.03 and -0.02 becomes 0.98; an open spline stops at its ends.
        return m_LoopedSpline ? parameter - std::floor(parameter) : std::clamp(parameter, 0.0f, 1.0f);
    };
    // On the wrong side a distance counts as negative: it never goes there, and comes back when it was overtaken.
    const auto errorAt = [&](float offset) {
        NVec3 point, tangent;
        SplineFindPosition(parameterAt(offset), point, keepsSide ? &tangent : nullptr);
        const bool wrongSide = keepsSide && ((target - point).DotProduct(tangent) > 0) != m_SplinePolarity;
        // With m_DistanceMax 6, a point 2 away has an error of 4 on the right side and 8 on the
        // wrong one. On the wrong side the error shrinks towards the target, which draws the
        // camera back across.
        return std::fabs((target - point).Length() - (wrongSide ? -m_DistanceMax : m_DistanceMax));
    };
    // Turns an arc into a share of the parameter: 2 on a length of 40 is 0.05. This takes the
    // parameter as even along the length.
    const float reach = m_SplineLength > 0 && mostArc > 0 ? std::fmin(mostArc / m_SplineLength, 1.0f) : 0;
    float best = 0, leastError = errorAt(0), step = reach;
    for (int halving = 0; halving < kHalvings; ++halving, step /= 2) {
        // Both offsets are worked out before either is tried, so they lie around the same best.
        // Only a smaller error wins, so on a tie the camera stays put.
        for (const float offset : {std::fmax(best - step, -reach), std::fmin(best + step, reach)}) {
            if (const float error = errorAt(offset); error < leastError) {
                leastError = error;
                best = offset;
            }
        }
    }
    MoveOnSpline(parameterAt(best));
}

// Parameter, literal position and tangent change together here; setting one alone would make the
// side test use a stale tangent.
void CGRConstraintCamera::MoveOnSpline(float parameter) {
    Setm_SplinePos(parameter);
    SplineFindPosition(parameter, m_CamPos_Literal, &m_SplineTangent);
}

void CGRConstraintCamera::Setm_SplinePos(float parameter) {
    RWS_ASSERT(parameter >= 0 && parameter <= 1, "Spline position is well dodgy!");
    m_SplinePos = parameter;
}

// The tangent is the difference of two points 0.001 apart and points towards higher parameters.
// From 0.9 on it looks back, as a step forward from 1 would leave the spline.
void CGRConstraintCamera::SplineFindPosition(float parameter, NVec3& position, NVec3* tangent) const {
    constexpr float kStep = 0.001f, kLooksBackFrom = 0.9f;
    const auto pointAt = [&](float at) {
        RwV3d point;
        RpSplineFindPosition(m_Spline, rpSPLINEPATHSMOOTH, at, &point, nullptr);
        return NVec3(point);
    };
    parameter = std::clamp(parameter, 0.0f, 1.0f);
    position = pointAt(parameter);
    if (!tangent) return;
    *tangent = Direction(parameter < kLooksBackFrom ? pointAt(parameter + kStep) - position
                                                    : position - pointAt(parameter - kStep));
}

void CGRConstraintCamera::DebugToolsRender() const {
    constexpr float kMarkRadius = 0.1f, kPlaneSize = 5;
    if (m_Debug_ShowCamera) {
        // A triangle with its tip at the shown position, opening along the view.
        const NVec3 ahead = m_CamPos_Render + GetAt(), aside = GetRight() / 2;
        DebugLib::Triangle(m_CamPos_Render, ahead + aside, ahead - aside, DebugLib::g_colWhite);
        DebugLib::Sphere(m_CamPos_Render, kMarkRadius, DebugLib::g_colWhite);
    }
    if (!m_Debug_ShowConstraint) return;
    if (m_ConstraintType == CS_Spline) CConstraintCamera::DrawSpline(m_Spline);
    for (const StPolyEdgeData& edge : m_PolyArea.GetEdges()) {
        DebugLib::Line(edge.m_EndPoint1, edge.m_EndPoint2, DebugLib::g_colWhite);
    }
    if (m_ConstraintType != CS_Plane) return;
    const NVec3 middle = m_BaseMatrix.pos;
    for (const NVec3 axis : {m_BaseMatrix.right, m_BaseMatrix.at}) {
        DebugLib::Line(middle + axis * kPlaneSize, middle - axis * kPlaneSize, DebugLib::g_colWhite);
    }
}

}  // namespace Camera
