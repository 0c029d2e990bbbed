// The rail camera, which keeps all players in one picture.
//
// It has two splines: the first that is attached is its rail, the second lies along the players' way. As far as they
// have come along the second, it stands along the first. From there it dollies towards them, or back until all fit.
// Without both it only turns. It knows no walls, and selects itself when it is made.
//
// The messages that change it are listed in CConstraintCamera.cpp. Splines stay their streams'.
#pragma once

#include <optional>

#include "game/Objects/Cameras/CBaseCamera.h"
#include "game/Objects/Cameras/Constraint/CConstraintCameraSettings.h"
#include "game/System/DebugMenu/CCustomItem.h"
#include "game/System/Types/Spline.h"
#include "platform/rw/math/RpSpline.h"

namespace Camera {

class CConstraintCamera : public RWS::Entity<CConstraintCamera, CBaseCamera> {
public:
    explicit CConstraintCamera(const RWS::CAttributePacket& packet);

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;
    void UpdatePosAndOri(float dt, const TrackingList& tracked) override;
    void Select() override;
    void SetFOV(float degrees) override;
    float GetFOV() const override { return mSettings.DesiredFOV; }
    CConstraintCamera* GetConstraintCamera() override { return this; }

    // How far along the players' way the place is; 0 without one.
    float GetDistanceAlongWay(const RwV3d& place) const {
        return m_pTrkSpline ? m_pTrkSpline->GetDistanceAlong(place) : 0;
    }

    void DoTeleport(int frames) { mForceInitialiseForFrames = frames; }  // it glides after them all the same

    static void ReverseSpline(RpSpline* spline);
    // Never quite at an end. Without a spline the point stays as it is.
    static RwV3d* Spline1dTo3d(float t, RwV3d* point, const RpSpline* spline, RwV3d* tangent = nullptr);
    float CalculateSplineLength(const RpSpline* spline) const;
    static unsigned CalculateNumSplineNodes(float nodesPerUnit, float length);
    static void DrawSpline(const RpSpline* spline);  // for developers

private:
    struct sSplineInfo {
        RpSpline* pSpline;
        float SplineLength;
    };
    struct Command {
        const char* name;
        void (*obey)(CConstraintCamera& self, void* data, const char* name);
    };
    struct SmoothnessItem : RWS::DebugMenu::CCustomItem {
        explicit SmoothnessItem(int& value) : smoothness(value) {}
        void TextFunc(char* text, int size) override;
        void EditFunc(int step) override;
        int& smoothness;
    };

    static constexpr size_t kNumCommands = 13;
    static const Command kCommands[kNumCommands];
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CConstraintCamera> kAttributes;
    static inline bool smSnapCamera = true;  // the next update places it without damping

    template <auto... path>
    static void SetNumber(CConstraintCamera& self, void* data, const char* name);
    static bool PlayerRespotCoolOffCB(Characters::CPlayerController* player, void*);

    void SwitchCameraSpline(RpSpline* spline);
    void SwitchLookAtSpline(RpSpline* spline) { SwitchSpline(spline, m_pTrkSpline); }
    void SwitchSpline(RpSpline* spline, std::optional<Spline>& sampled);
    void ForgetSpline(const RpSpline* spline);

    float GetDolly(float distance) const;
    float GetPullBack(const NVec3& position, const TrackingList& tracked);
    NVec3 GetDesiredDirection(const NVec3& position) const;
    NVec3 InterpolateOrientation(const NVec3& desired, float dt) const;

    // For developers.
    void AddDebugEntries();
    void DrawSplines(const NVec3& cameraPoint, const NVec3& trackingPoint) const;
    void TeleportPlayersToCursor();

    RWS::CEventId m_commandMsgs[kNumCommands];
    std::vector<sSplineInfo> mSplines;     // all that it has been given, each measured once
    RpSpline* m_pCurrentSpline = nullptr;  // the rail that it began on
    std::optional<Spline> m_pCamSpline, m_pTrkSpline;

    sConstraintCamSettings mSettings;
    float mCurrentLookAtInfluence = 0;                   // 0: it looks at the players, 1: at their way
    float m_minTargetDist = 1, m_maxTargetDist = 50;     // from the rail to the players
    float m_minSplineOffset = 0, m_maxSplineOffset = 0;  // the dolly at those distances
    float m_CoopDollyMax = -15;                          // the most that it pulls back; the sign doesn't count
    float m_dollyMax = 0;                                // these two only show in the debug menu
    int mForceInitialiseForFrames = 0;
    SmoothnessItem m_smoothnessItem{mSettings.Smoothness};

    NVec3 mAverageTargetWorldPos;  // what it looks at
};

}  // namespace Camera
