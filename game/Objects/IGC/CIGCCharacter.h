// A character who is only there for cutscenes: before and after one he is hidden, or idles in a state of his graph.
#pragma once

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/IGC/IGCUtils.h"

namespace IGC {

class CIGCCharacter : Msg::Set, public RWS::Entity<CIGCCharacter, Characters::CCharacterBehaviour> {
public:
    using Entity::Entity;

    void PostCreate(const RWS::CAttributePacket* packet) override;
    void HandleEvents(RWS::CMsg& msg) override;

    void GetMovementDirection(NVec3& direction) const override { direction = GetForward(); }
    void GetOrientation(NVec3& direction) const override { direction = GetForward(); }
    float GetMovementSpeed() const override { return 0; }

private:
    friend Entity;
    static const RWS::ClassId kClassId;
    static const RWS::AttributeTable<CIGCCharacter> kAttributes;

    void ReadAnimation(const RWS::CAttributeCommand& command);
    void Enter();
    void Leave();
    void TurnAsCentreBone();

    bool mVisibleBefore = false, mVisibleAfter = false;
    const char *mIdleStateBefore = nullptr, *mIdleStateAfter = nullptr;
    bool mExtractFinalRotation = true;
};

}  // namespace IGC
