// What stands on the map: the icon of a place, a path between two, or the marker.
//
// The map screen finds them by name. An icon lights up under the pointer, and a press on it zooms the camera in and
// reaches the screen as a button's text. They live as long as the map's zone.
#pragma once

#include <cstdint>

#include "game/Objects/Animation/Entities/CBasicAnimatedObject.h"
#include "game/QuorveFrameWork/Messages/WeakPtr.h"
#include "game/System/Audio/EventSource.h"
#include "game/System/Physics/CPhysicsObjectsHolder.h"

namespace Animation {

class UIMapButton;

// What "GetMapButtonByName" carries.
struct sGetMapButtonInfo {
    const char* pName;
    UIMapButton* pButton = nullptr;
};

// Gives a holder without a body the one that the pointer hits.
void AddPointerSphere(Physics::CPhysicsObjectsHolder& holder, const RwMatrix& place, float radius);

class UIMapButton : public RWS::Entity<UIMapButton, CBasicAnimatedObject>, public Physics::CPhysicsObjectsHolder {
public:
    enum eLocationType : uint32_t {
        eLT_Forest,
        eLT_Sea,
        eLT_Air,
        eLT_Earth,
        eLT_Lava,
        eLT_TTForest,
        eLT_TTSea,
        eLT_TTAir,
        eLT_TTEarth,
        eLT_TTLava,
    };

    using Entity::Entity;
    ~UIMapButton() override;
    static UIMapButton* Find(const char* name);  // or null

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void GetCursorDebugInfo(Cursor::SelectRequest* request) override;

    void OnButtonPressed();  // nothing unless the map is waiting for a choice
    void SafeChangeState(const char* state);
    using CBasicAnimatedObject::SetMatrix;
    void SetMatrix(const UIMapButton* other);  // takes its place; nothing for null

    const char* GetButtonName() const { return mpButtonName; }
    eLocationType GetLocationType() const { return mLocationType; }
    const RwV3d& GetInitialPosition() const { return mInitialPosition; }
    bool IsLit() const;
    void SetAllowChangeState(bool allow) { mbAllowChangeState = allow; }
    void SetAllowButtonsDetection(bool allow) { mbAcceptsMouseOver = allow; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<UIMapButton> kAttributes;
    static inline bool smbButtonWasHighlighted = false;
    static inline RWS::WeakPtr<Audio::EventSource> smHighlightAudioHandle;

    void ReadLocationType(const RWS::CAttributeCommand& command);
    void CreateDefaultCollider();
    void AnswerName(RWS::CMsg& msg);
    void OnPointerClick();
    void BeginTick() { smbButtonWasHighlighted = false; }
    void UpdateIcon();
    void EndTick();
    void RefreshMouseOver();
    void UpdateIconSizeAndDepth();

    const char *mpButtonName = "", *mpButtonMsgString = "";
    eLocationType mLocationType = eLT_Forest;
    bool mFixIconSize = true, mbAcceptsMouseOver = false, mbAllowChangeState = true;
    RwV3d mInitialPosition{};
};

}  // namespace Animation
