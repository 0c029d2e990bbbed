/*
 * Takes a character from his look before a cutscene to his look after it. Attributes give the
 * visibility, idle states and clips; creation applies the first set, the start message shows him,
 * and the end message hides him or puts him into his later idle state, turned if asked to where
 * the animation left him.
 */
#include "game/Objects/IGC/CIGCCharacter.h"

#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/IGC/IGCUtils.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/QuorveFrameWork/Resources/CResourceManager.h"

namespace IGC {

const RWS::ClassId CIGCCharacter::kClassId = RWS::CClassFactory::Registrar<CIGCCharacter>("CIGCCharacter");

const RWS::AttributeTable<CIGCCharacter> CIGCCharacter::kAttributes = {
    {0, &CIGCCharacter::mVisibleBefore},        {1, RWS::TextOrNull<&CIGCCharacter::mIdleStateBefore>},
    {2, &CIGCCharacter::mVisibleAfter},         {3, RWS::TextOrNull<&CIGCCharacter::mIdleStateAfter>},
    {4, &CIGCCharacter::mExtractFinalRotation}, {5, &CIGCCharacter::ReadAnimation},
    {Msg::IGCStart, &CIGCCharacter::Enter},     {Msg::IGCEnd, &CIGCCharacter::Leave},
};

void CIGCCharacter::ReadAnimation(const RWS::CAttributeCommand& command) {
    const char* name = command.GetAs_String();
    // A name without a resource adds nothing.
    if (const RWS::CResource* clip = name ? RWS::CResourceManager::FindByName(name) : nullptr) {
        AddAnimation(&clip->GetId());
    }
}

void CIGCCharacter::PostCreate(const RWS::CAttributePacket* packet) {
    CCharacterBehaviour::PostCreate(packet);
    SetIsVisible(mVisibleBefore);
    if (mVisibleBefore) {
        RWS_ASSERT(mIdleStateBefore, "IGC Character set to be visible before has no idle state specified");
        if (mIdleStateBefore) JumpToState(mIdleStateBefore);
    } else {
        JumpToState("IGCState");
        Stop();
    }
}

void CIGCCharacter::HandleEvents(RWS::CMsg& msg) {
    // Kept from the base class, so this message can't replace the state that was chosen here.
    if (msg == Characters::FMASetState) return;
    Entity::HandleEvents(msg);
}

// Runs at any cutscene's start, as no ID is compared.
void CIGCCharacter::Enter() {
    RWS_ASSERT(
        GetCurrentAnim() != Animation::kNoAnim,
        "IGCCharacter (" << GetDebugName() << ") has no animation for a cutscene - they should not be in the zone");
    if (!mVisibleBefore) SetIsVisible(true);
}

void CIGCCharacter::Leave() {
    if (!mVisibleAfter) {
        SetIsVisible(false);
        return Stop();
    }
    RWS_ASSERT(mIdleStateAfter, "IGC Character set to be visible after has no idle state specified");
    if (mIdleStateAfter) JumpToState(mIdleStateAfter);
    if (mExtractFinalRotation) TurnAsCentreBone();
}

// By the bone's matrix, which is still that of the last pose and holds the turns of the bones above it too.
void CIGCCharacter::TurnAsCentreBone() {
    RwMatrix bone;
    if (!GetBoneMatrixWorld(kCentreTag, bone)) return;
    NVec3 forward{bone.at.x, 0, bone.at.z};
    // A bone that points straight up or down has no heading, so he keeps his own.
    if (!(forward.SquaredLength() > 0)) return;
    forward.Normalize();
    RwMatrix place = *GetMatrix();
    // He turns about the vertical only and stays in his place: a bone's at of (0.36, 0.8, 0.48) is
    // flattened and scaled to (0.6, 0, 0.8), which gives a right of (0.8, 0, -0.6).
    place.right = GLOBAL_UP_VECTOR.CrossProduct(forward);
    place.up = GLOBAL_UP_VECTOR;
    place.at = forward;
    SetMatrix(&place);
}

}  // namespace IGC
