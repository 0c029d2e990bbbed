// A remote's pointer: draws its marker, finds out what it points at, and clicks on the map's buttons.
//
// The first cursor of a run follows the first remote, every later one the second: they belong in a resident stream.
// It rests during movies, credits and busy displays, and keeps its last target and ray meanwhile. Its ray meets only
// bodies of the characters' group. Its messages are in CursorMsgs.h.
#pragma once

#include "game/Controllers/CDoubleClickWatcher.h"
#include "game/Controllers/CursorMsgs.h"
#include "game/QuorveFrameWork/Entities/AttributeTable.h"
#include "game/QuorveFrameWork/Entities/CAttributeHandler.h"
#include "game/QuorveFrameWork/Entities/CHearingEntity.h"
#include "game/QuorveFrameWork/Entities/CSystemCommands.h"
#include "game/QuorveFrameWork/Messages/MsgSet.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"

struct RpClump;
namespace RWS {
namespace MainLoop {
struct sUpdateData;
}
}  // namespace RWS

namespace Cursor {

class CCursorTexture {
public:
    void Setup(const char* name);                         // of a texture that is loaded, and stays so
    RwTexture* GetTexture() const { return mp_texture; }  // or null
    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }
    // As the system's own pointer, which doesn't trail the mouse; in so many pixels. False: it must be drawn.
    bool ShowUnderMouse(float width, float height) const;

private:
    RwTexture* mp_texture = nullptr;
    int m_width = 0, m_height = 0;
    std::vector<RwRGBA> m_pixels;
};

class CPlayerCursor : RWS::MsgSet<Cursor::RegisterCursorEvents, Cursor::UnregisterCursorEvents>,
                      public RWS::CSystemCommands,
                      public RWS::Entity<CPlayerCursor, RWS::CHearingEntity> {
public:
    explicit CPlayerCursor(const RWS::CAttributePacket& packet);
    ~CPlayerCursor() override;

    static bool GetCursorEnabled();
    void EnableDpd(bool enable);  // the remote's sensor
    static bool CheckButton(const RWS::CEventId& query);
    void SetCursorMode(CursorMode mode);      // both modes behave alike
    void GetPanelPos(PanelPosInfo*) const {}  // there are no panels

    static inline bool mbCursorExists = false;

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CPlayerCursor> kAttributes;
    void ReadMarkerTexture(const RWS::CAttributeCommand& command);

    template <CursorMode mode>
    void EnterMode() {
        SetCursorMode(mode);
    }
    void TellRay(RWS::CMsg& msg);
    void TellTarget(RWS::CMsg& msg);
    void TakeRayLength(RWS::CMsg& msg) { m_pointerRayLength = RWS::MsgGetReal(msg); }

    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void UpdateTarget();
    void Select(const NVec3& start, const NVec3& end, bool endsOnLevel);
    void UpdateButtons(float seconds);
    void DrawMarker(RWS::CMsg& msg);

    const uint32_t mCursorNum;  // the remote's port
    RpClump* mpClump;
    CCursorTexture m_markerTextures[markerNum];
    CursorMode m_mode = cmNormal;
    bool m_dpdEnabled = true;

    NVec3 m_markerScreenPos{0, 0, -1};  // pixels, and the distance: -1 when it doesn't point
    float m_pointerRayLength = 200;
    NVec3 m_pointerRayDir;  // from its start to its end
    TargetInfo m_targetInfo;
    RWS::WeakPtr<RWS::CEventHandler> m_target;  // the record's, which may be gone when somebody asks

    RWS::CEventId m_confirmButton, m_cancelButton;
    InputDevices::CDoubleClickWatcher m_confirmButtonFilter{0.2f};
    std::vector<RWS::CEventId> m_heldMessages;
};

}  // namespace Cursor
