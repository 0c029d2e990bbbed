// CMovingPlatform: who rides it, and how he is taken along.
#include <algorithm>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Generic/ZoneSounds.h"
#include "game/Objects/InteractiveObjects/Moving/CMovingPlatform.h"
#include "game/Objects/InteractiveObjects/eSmartObjectType.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"

namespace Interaction {

// Returns true only for a character who is to be carried: his centre is above the contact, the
// deck is within kGroundRange of him, and GetCarriedBody accepts him. One who fails the later
// tests may still be squashed.
bool CMovingPlatform::OnInteract(Context* context, const Physics::SHitInfo& hit) {
    constexpr float kSquashDamage = 1e8f, kShovedSeconds = 0.1f;
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    Physics::CPhysicsCharacterController* body = character.GetPhysicsController();
    if (!body) return false;
    const NVec3 centre = body->GetTransform().pos, reach = GLOBAL_UP_VECTOR * kGroundRange;
    // He touches it from below, so he is no rider.
    if (centre.y < hit.m_globalMePt.y) return false;

    if (NVec3 ground; character.FindSpotOnCollision(centre, ground, GetPhysicsObject(0), kGroundRange)) {
        PlayLandingSound(context);
        if (GetCarriedBody(context) && centre.y >= ground.y) {
            character.SetSmartInteracting(eSO_MovingPlatform, true);
            return true;
        }
    } else if (Physics::SRayCastResult other;
               !CastRay(centre + reach, centre - reach, Physics::eCollisionFilterKinematic, other)) {
        // Reached only if neither this deck nor another kinematic body is within kGroundRange
        // above or below his centre. For a moment the physics alone moves him, even if he is at
        // rest.
        body->DoFullPhysicsControlWhenResting(kShovedSeconds);  // he isn't on another platform either
    }
    if (mKillWhenSquash) Squash(character, hit, kSquashDamage);
    return false;
}

void CMovingPlatform::PlayLandingSound(Context* context) {
    const Characters::CCharacterBehaviour& character = *context->GetCharacter();
    // Being on the list is what keeps the sound to one for each landing, until
    // OnInteractionStopped takes him off. Without a cue he isn't listed at all, so
    // IsStandingOnThePlatform doesn't tell who rides a silent platform.
    if (!mAudioCue || !character.IsOnGround() || !character.IsAlive() || IsStandingOnThePlatform(context)) return;
    m_objectsStandingOnThePlatform.push_back(context);
    Audio::PlayInZone(GetZone(), mAudioCue, nullptr);
}

bool CMovingPlatform::IsStandingOnThePlatform(const Context* context) const {
    return std::ranges::count(m_objectsStandingOnThePlatform, context) > 0;
}

void CMovingPlatform::OnInteractionStopped(Context* context) {
    StoppedToStandOnThePlatform(context);
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    if (Physics::CPhysicsCharacterController* body = character.GetPhysicsController()) {
        // Undoes the hold on his height and the relative velocity, so that neither goes on working
        // once he has left.
        body->StickToHeight(false, 0);
        body->SetRelativeVelocity({});
    }
    character.SetSmartInteracting(eSO_MovingPlatform, false);
}

// Moves him by the platform's displacement, then looks for the ground at the new place: first the
// deck, then whatever solid lies below, as he may be carried past the edge. If there is neither,
// he stays where he is.
void CMovingPlatform::HandleCarryInteraction(Context* context, const RwV3d& displacement) {
    constexpr float kLandingHeight = 0.1f;
    const Physics::CPhysicsCharacterController* body = GetCarriedBody(context);
    if (!body) return;
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    RwMatrix place = body->GetTransform();
    const NVec3 centre = NVec3(place.pos) + NVec3(displacement);
    NVec3 ground;
    if (!character.FindSpotOnCollision(centre, ground, GetPhysicsObject(0), kGroundRange)) {
        Physics::SRayCastResult below;
        if (!CastRay(centre, centre - GLOBAL_UP_VECTOR * kGroundRange, kSolidGroups, below)) return;
        ground = below.m_hitPosition;
    }
    // The sensor catches a falling character high above the deck. He goes along, but falls the rest of the way.
    const float feet = place.pos.y + character.GetModelDisplacement().pos.y;
    // With the ground at 1.0, a falling character whose feet are at 1.5 keeps that height and only
    // moves sideways; at 1.05 he is set down on 1.0 and lands. One who isn't falling is put on the
    // ground at any height.
    const bool inTheAir = character.IsFalling() && feet > ground.y + kLandingHeight;
    place.pos = {centre.x, inTheAir ? feet : ground.y, centre.z};
    character.MoveTo(place);
    if (!inTheAir && character.IsFalling()) character.JumpLanded();
}

}  // namespace Interaction
