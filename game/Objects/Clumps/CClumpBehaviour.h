// The base of nearly everything that is seen: an entity that shows one of its models, each of which is a named state.
//
// The names of the attached resources say what they are for: "door@open_lvl2.dff" is the second level of detail of the
// state "open", and what has neither @ nor + belongs to "DefaultState". An entity without a model of that state shows
// the test object of the global stream; without that one GetClump is null, which everything here bears.
//
// The shown model's frame is the entity's frame: whoever keeps it looks again after SetClumpState. Levels of detail and
// fades advance with iMsgRunningTick, which the class doesn't link: who wants it has it in his table.
#pragma once

#include <forward_list>
#include <string>

#include "game/Objects/Animation/CSimpleAnimation.h"
#include "game/Objects/Clumps/CClumpModel.h"
#include "game/Objects/Clumps/StTrackingDetails.h"
#include "game/QuorveFrameWork/Entities/CBaseBehaviour.h"
#include "platform/rw/math/RwMatrix.h"

namespace RWS::MainLoop {
struct sUpdateData;
}

namespace ClumpBehaviour {

class CClumpBehaviour : public CBaseBehaviour, public CSimpleAnimation {
public:
    struct sClumpState : CClumpModel {
        explicit sClumpState(std::string name) : m_stateName(std::move(name)) {}
        const std::string m_stateName;
    };

    // Without cloneClump it shows the resources themselves.
    explicit CClumpBehaviour(const RWS::CAttributePacket& packet, bool cloneClump = true);
    ~CClumpBehaviour() override;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleAttributes(const RWS::CAttributePacket& packet) override;
    virtual void HandleSystemCommands(const RWS::CAttributePacket& packet);
    void HandleEvents(RWS::CMsg& msg) override;

    using CBaseBehaviour::SetPosition;
    void SetPosition(const RwV3d* position) override;  // the other forms come here too
    void SetMatrix(const RwMatrixTag* matrix) override;
    void SetScale(const RwV3d& scale);  // of the entity as it was placed: scales don't add up

    RpClump* GetClump() const { return mpCurrentClumpState ? mpCurrentClumpState->GetClump() : nullptr; }
    // Hiding keeps what an animation has hidden. Clumps that aren't its own stay as they are.
    virtual void SetIsVisible(RpClump& clump, bool visible);
    virtual void SetIsVisible(bool visible);
    bool GetIsVisible() const { return mIsClumpVisible; }      // what was asked for last
    void SetAlpha(float alpha);                                // 0 to 1, from the next tick on
    void SetAlphaBlending(int start, int end, float seconds);  // from 0 to 255

    // Nothing happens when no state has the name. Place, zone and visibility stay.
    void SetClumpState(const char* name) override;
    virtual void SetDefaultClumpState() { SetClumpState("DefaultState"); }
    virtual bool HasClumpState(const char* name) const { return FindState(name) != nullptr; }
    static bool IsInState(const sClumpState* state, const char* name);
    const char* GetClumpCurrentStateName() const;  // "" without one
    void PlayClumpAnimation(const char* name, SimpleAnimationStyle style);

    // Null outputs are left out. False, and an empty box, without any geometry.
    bool GetClumpBounds(RwV3d* min, RwV3d* max) const;       // in the model's space
    bool GetClumpBoundsWorld(RwV3d* min, RwV3d* max) const;  // around its corners in the world
    virtual void GetColliderSphere(RwSphere& sphere) const;
    bool InForceUpdateDistance(float squaredDistance) const { return squaredDistance <= m_forceUpdateRadius; }
    // Where the way first meets the model's box, from 0 to 1.
    bool FindCollisionDistance(float& fraction, const NVec3& from, const NVec3& to) const;
    bool FindClumpRayTestY(float& top, const NVec3& position) const;

    void AddToZone(CZone* zone);
    void RemoveFromZone(CZone* zone);
    void ChangeZones();  // into the active one
    virtual void ZoneEnter(CZone*) {}
    virtual void ZoneExit(CZone*) {}

    virtual void UpdateTrackingDetails();

    int GetRenderPass() const;  // a mask
    // Room for 32 characters: the resource's name without its ending, and a number that no other call gives.
    static void ProcessClumpName(const char* resourceName, char* out);

protected:
    void SetRenderPass(uint32_t choice);
    void SetShadowFlags();

    StTrackingDetails m_TrackingDetails{this};  // only kept
    float mDistanceFromCameraSqr = 0;
    RwMatrix mOriginalMatrix;  // as it was placed, without the scale of SetScale

private:
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CClumpBehaviour> kAttributes;
    void ReadLODRange(const RWS::CAttributeCommand& command);
    void Show() { SetIsVisible(true); }
    void Hide() { SetIsVisible(false); }

    void Initialise(const RWS::CAttributePacket& packet, bool cloneClump);
    sClumpState* AddState(const char* resourceName);
    sClumpState* FindState(const char* name) const;
    void LoadDebugClump();
    void Tick(const RWS::MainLoop::sUpdateData& frame);
    void Fade(float seconds);

    std::forward_list<sClumpState> m_statesList;  // the newest first
    sClumpState* mpCurrentClumpState = nullptr;
    SClumpSettings m_settings;

    uint8_t m_blendStartAlpha = 255, m_blendEndAlpha = 255;
    bool m_isLerping = false;
    bool mIsClumpVisible = true;
    float m_blendTotalTime = 0, m_blendLerpTime = 0;  // seconds: gone by, in all

    RWS::CEventId m_SetVisibleMsg, m_SetInvisibleMsg, m_GetPosMsg, m_GetClumpBehaviourMsg;
};

}  // namespace ClumpBehaviour
