/*
 * Keeps three things in step: the model's state, whether the door blocks the way, and the saved
 * value. Open and Close change all three, and PostCreate brings back an opened door from the saved
 * value.
 */
#include "game/Objects/InteractiveObjects/CDoor.h"

#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/mainloop/MainLoop.h"
#include "libs/Quorve/Graphics/EffectClumps/BravelT1Clump.h"

namespace Interaction {

const RWS::ClassId CDoor::kClassId = RWS::CClassFactory::Registrar<CDoor>("CDoor");

const RWS::AttributeTable<CDoor> CDoor::kAttributes = {
    {0, &CDoor::mOpenMsg, &CDoor::Open},
    {1, &CDoor::mCloseMsg, &CDoor::Close},
    {2, RWS::Into<&CDoor::m_savedOpened>},
    {RWS::iMsgRunningTick},  // it moves
};

void CDoor::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpWithCollision::PostCreate(packet);
    SAnimationStart();
    if (int opened = 0; m_savedOpened.Restore(opened) && opened) {
        SetClumpState("Open");
        // Goes straight to the end of the opening, so a door that was saved open isn't seen to
        // move when the level begins.
        SimpleAnimationFinalise(false);
        SetPhysicsActive(false);
    }
}

void CDoor::Open() {
    // Kept to tell afterwards whether the animation has brought in another model.
    const RpClump* shut = GetClump();
    PlayClumpAnimation("Open", SIMPLE_ANIMATION_STYLE_FINAL);
    // The end of its last opening has hidden that model.
    if (GetClump() != shut && GetIsVisible()) BravelT1ClumpStartRendering(GetClump());
    SetPhysicsActive(false);
    m_savedOpened.Write(1);
}

void CDoor::Close() {
    SetDefaultClumpState();
    // Open has set the FINAL style, which would otherwise still hold for the shut door's
    // animation.
    SetSAnimationStyle(SIMPLE_ANIMATION_STYLE_CYCLE);
    SAnimationStart();
    SetPhysicsActive(true);
    m_savedOpened.Write(0);
}

}  // namespace Interaction
