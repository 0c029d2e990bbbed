// The third-person camera: it follows the first hero that is tracked as if on a leash.
//
// It stays where it is while he is within a band of distances, and is pulled or pushed at its ends; the level's
// CHalviCamSettings say how far and how high. It tilts with the ground. When a wall comes between the two it swings
// round behind a hero who runs, and otherwise moves in at once and out slowly. The shoot button brings it behind him.
// Until there are settings and a hero it stays as it was placed. There is one at a time.
#pragma once

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/CPositionSmoother.h"
#include "game/Objects/Cameras/CameraMsgs.h"
#include "game/Objects/Cameras/Halvi/CHalviCamSettings.h"
#include "game/Objects/Cameras/Halvi/TerrainTilt.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "platform/rw/math/RtQuat.h"

namespace Camera {

class CHalviCamera;

// What one update works on. Each of its steps moves the camera with SetPosition, which derives the rest anew.
struct HalviCamState {
    void SetPosition(const NVec3& position);
    void SetOffset(const NVec3& offset) { SetPosition(targetPos + offset); }
    NVec3 GetOffset() const { return -camToTarget; }
    void RegenerateCamLookAndCamToTarget();

    const CHalviCamera* p_halviCam;
    float dt;
    RwMatrix mat;
    NVec3 targetPos, targetLook, targetVelocity;
    NVec3 camPos{}, camLook{}, camToTarget{};
    float interp = 0;  // 0 at the band's near end, 1 at its far end
    float distance = 0;
};

class CHalviCamera : public RWS::Entity<CHalviCamera, CBaseCamera> {
public:
    explicit CHalviCamera(const RWS::CAttributePacket& packet);
    ~CHalviCamera() override;

    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;
    void Select() override;
    void DeSelect() override;
    void BeginBehindHero() { m_instantCameraSnap = true; }  // with the next update

    float GetSetting(HalviCamParam param) const { return m_curSettings[param]; }
    float GetFollowThreshold() const { return GetSetting(hcpFollowThreshold); }
    float GetFollowDistance() const { return GetSetting(hcpFollowDistance); }
    float GetFollowInterp(float distance) const;

    bool IsFreeCamActive() const { return HasSnapArrived() && m_snapHeld; }
    void OverrideCameraSnapTargetMatrix(const HalviCamState& state);  // of a snap that has arrived

private:
    static constexpr float kNoDolly = 1000;

    struct HSnapInfo {
        bool active = false;
        float timer = 0, startDistance = 0, endDistance = 0;
        RtQuat startQuat, endQuat;
    };

    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CHalviCamera> kAttributes;
    static inline int s_numHalviCameras = 0;
    void ReadSmoothPoints(const RWS::CAttributeCommand& command);

    void UpdateSettings(float dt);
    float CalculateTargetHeightOffset(float interp) const;
    float CalculateCameraAngleOffset(float interp) const;

    // The steps of an update.
    HalviCamState BeginUpdate(const StTrackingDetails& hero, float dt);
    bool ReadSnapButton();  // true: just pressed
    void UpdateCameraSnap(HalviCamState& state, bool pressed);
    void UpdateCameraFollowTarget(HalviCamState& state) const;
    void ApplyCameraTerrainFollowing2(HalviCamState& state) const;
    bool ApplyCollisionCameraArc(HalviCamState& state);  // true: it has moved
    bool ApplyCollisionDolly(HalviCamState& state, bool probe);
    void FinishUpdate(HalviCamState& state);
    void SendAlphaUpdateMessage(float distance);

    void SnapCamera(const HalviCamState& state, bool instant);
    bool HasSnapArrived() const { return m_snapInfo.active && m_snapInfo.timer >= m_snapTransitionTime; }
    float FindSwingDirection(const HalviCamState& state) const;
    bool DoCollisionTest(float* fraction, const NVec3& from, const NVec3& to) const;

    void AddDebugEntries();
    void DrawOverlay();

    // The level's.
    float m_snapTransitionTime = 1;                               // seconds
    float m_maxSnapDelta = 10;                                    // metres a second, in or out
    float m_cameraWallClearance = 1;                              // it feels for walls so far behind itself
    float m_minCamDistance = 1;                                   // even when the wall is nearer
    float m_outerAlphaDistance = 1.7f, m_innerAlphaDistance = 1;  // between these the hero fades
    float m_minArcDistance = 2;                                   // nearer it doesn't swing
    float m_collisionDollyRestoreSpeed = 4;                       // metres a second, out again
    float m_settingsTimerMax = 0;                                 // seconds from one set to the next

    RWS::WeakPtr<CHalviCamSettings> mp_desiredSettings;
    HalviCamValues m_srcSettings{}, m_dstSettings{}, m_curSettings{};
    OptionalText m_currentSettingName, m_targetSettingName;  // the first is none until there has been a set
    bool m_changingSettings = false;
    float m_settingsTimer = 0;

    RWS::CEventId m_msgSnapCamera{"INQ_ACTN_RANGED", "return RwReal"}, m_msgAlphaUpdate{CameraAlphaUpdateStr, ""};
    HSnapInfo m_snapInfo;
    bool m_snapHeld = false, m_instantCameraSnap = true;

    TerrainTilt m_terrain;
    float m_currentSwingRate = 0;           // radians an update
    float m_backCollisionDolly = kNoDolly;  // the distance that the last wall allows by now
    CPositionSmoother m_targetPositionSmoother, m_cameraPositionSmoother;
    float m_lastTargetHeight = 0, m_lastDistance = 0;
    float m_currentTargetAlpha = -1;

    bool m_showOverlay = false;
    float m_cameraDebugAlpha = 0;
};

}  // namespace Camera
