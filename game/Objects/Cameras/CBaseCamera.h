// The base of every camera: where it stands, how wide it sees, what selects it, and what is where in its picture.
//
// The director knows a camera from this class's constructor to its destructor, where virtual calls reach no derived
// class: the first camera of a zone is selected without its own Select, and one with a DeSelect of its own leaves the
// director in its own destructor.
//
// A camera moves in UpdatePosAndOri alone, by the measure of CameraTime.h. A step of 0 places a camera that was just
// selected and moves nothing else. Its right axis points to the left of the picture.
#pragma once

#include <concepts>
#include <vector>

#include "game/Objects/Cameras/Projection.h"
#include "game/Objects/Clumps/StTrackingDetails.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"

struct RpClump;
namespace Characters {
class CPlayerController;
}

namespace Camera {

class CCameraDirector;
class CConstraintCamera;

inline constexpr RwV3d sc_YAxis{0, 1, 0};

using TrackingList = std::vector<StTrackingDetails>;  // the first player's hero stands first

// What the players may do once the camera's own message has selected it. Any deselection gives it back to them.
struct CamPlayerSettings {
    bool EnablePlayerControl = true;
    bool EnablePlayerRender = true;
};

// The developers' switches: cameras draw what they think; they leave out all that isn't the camera itself.
inline bool g_cameraDebugDisplay = false, g_cameraDebugOnlyCamera = false;

class CBaseCamera : public RWS::Entity<CBaseCamera, CBaseBehaviour> {
public:
    CBaseCamera(const RWS::CAttributePacket& packet, bool createClump, bool needsClump = false);
    ~CBaseCamera() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;

    // For the director.
    virtual void UpdatePosAndOri(float dt, const TrackingList& tracked);
    virtual void ResetBehindTarget(float, const StTrackingDetails*) {}
    virtual void GetTargetInfo(float& distance, float& height) const { distance = height = 0; }  // 0: no zoom
    virtual void Select() { m_Selected = true; }
    virtual void DeSelect();
    virtual bool IsStackingCamera() const { return false; }  // pushed over the selected one, not instead of it
    virtual void SetTargetHeightOverride(bool on, float height);

    bool IsSelected() const { return m_Selected; }
    bool IsPlayerControlEnabled() const { return mPlayerSettings.EnablePlayerControl; }

    virtual void SetFOV(float degrees);  // the whole angle across the picture
    virtual float GetFOV() const { return m_FOV; }
    float& ViewWindow() { return m_ViewWindow; }  // half the picture's width at distance 1
    float GetWideScreenCorrection() const { return m_WideScreenCorrection; }

    // Between the world and (x, y, depth), in pixels from the top left; the depth is negative behind the camera. Seen
    // from this camera's own place, also during a blend. With `label` developers see the numbers.
    virtual RwV3d WorldToScreenSpace(const RwV3d* point, bool label = false) const;
    virtual RwV3d ScreenToWorldSpace(const RwV3d* point) const;
    // Behind these x / z and y / z run from 0 to 1 across the picture. False, and no result, without an active zone.
    bool GetViewMatrix(RwMatrixTag& view) const;
    static bool GenerateViewMatrix(RwMatrixTag& view, const RwMatrixTag& place);

    // Turns the matrix where it stands; a null `up` is the world's. Looking along `up`, or nowhere, it keeps its axes.
    static void SetFacing(RwMatrixTag* matrix, const RwV3d* at, const RwV3d* up);

    // What a save keeps of the camera.
    virtual const void* GetCameraData();
    virtual int GetCameraDataSize() const;
    virtual void SetCameraData(const void* data, int size);

    virtual CConstraintCamera* GetConstraintCamera() { return nullptr; }
    template <std::same_as<CConstraintCamera> T>
    T* SafeCast() {
        return GetConstraintCamera();
    }

protected:
    // Goes there and turns as SetFacing does. A position that isn't one changes nothing.
    void Stand(const NVec3& position, const NVec3& look, const NVec3& up = GLOBAL_UP_VECTOR);

    // For Characters::ForEveryPlayer, with a CamPlayerSettings.
    static bool ApplyPlayerSettingsCB(Characters::CPlayerController* player, void* settings);
    static bool RevertPlayerSettingsCB(Characters::CPlayerController* player, void* settings);

    CCameraDirector* m_Owner;  // null when there was none
    CamPlayerSettings mPlayerSettings;
    RWS::CEventId m_Msg_Selected, m_Msg_SmoothSelected;

    // For derived cameras to heed.
    bool m_OverrideTargetHeight = false;
    float m_OverrideHeightOffset = 0;
    bool m_Tween_UseTimer = false;
    float m_Tween_Time = 1, m_Tween_BlendFactor = 0.2f;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CBaseCamera> kAttributes;

    template <bool smooth>
    void SelectByMessage();
    void AnswerPair(RWS::CMsg& msg);

    bool m_Selected = false;
    float m_ViewWindow = 0, m_FOV = 0;
    float m_WideScreenCorrection = 0;  // widens the view on a 4:3 screen
    RWS::CEventId m_Msg_Pair_Setup;
    RpClump* mpClump = nullptr;
};

}  // namespace Camera
