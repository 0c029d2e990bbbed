#include "game/Objects/InteractiveObjects/CPickUp.h"

#include <cmath>
#include <cstdio>

#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Characters/CharacterEvents.h"
#include "game/Objects/Characters/Controllers/CPlayerController.h"
#include "game/Objects/Generic/ZoneSounds.h"
#include "game/Objects/InteractiveObjects/ObjectEvents.h"
#include "game/ProgressTracking/CSessionData.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Core/DebugUtils/DebugLib.h"
#include "game/System/DebugMenu/DebugMenu.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/Rand.h"
#include "libs/VuxAI/NavMesh/NavMeshQueries.h"

namespace Interaction {

static constexpr char kUsedState[] = "used", kCollectedState[] = "Collected";
static bool s_showPickups = false;

const RWS::ClassId CPickUp::kClassId = RWS::CClassFactory::Registrar<CPickUp>("CPickUp");

const RWS::AttributeTable<CPickUp> CPickUp::kAttributes = {
    {RWS::iMsgRunningTick, &CPickUp::Tick},
    {RWS::iMsgRenderPrepared, &CPickUp::ShowDetails, RWS::kForDevelopers},
    {Characters::DestroySelf, &CPickUp::DestroySelf, RWS::kDirectly},
    {Object::DisablePersistency, &CPickUp::DisablePersistency, RWS::kDirectly},
    {0, RWS::Choice<ePickupTypes_Invalid + 1, &CPickUp::mType>},
    {1, RWS::Choice<eColorTypes_None + 1, &CPickUp::mColorType>},
    {2, &CPickUp::mValue},
    {3, &CPickUp::mPickupSound},
    {4, &CPickUp::mDroppedLifeSpan},
    {5, &CPickUp::mDroppedCantPickTime},
    {6, [](CPickUp& self, const auto& command) { self.mEnablePersistency &= command.GetAs_bool(); }},
    {7, &CPickUp::mOnPickup},
};

void CPickUp::AddDebugEntries() {
    RWS::DebugMenu::Add("Show Pickups", s_showPickups, RWS::DebugMenu::Add("InteractiveObjects"));
}

void CPickUp::HandleAttributes(const RWS::CAttributePacket& packet) {
    CInteractiveObject::HandleAttributes(packet);
    // A character hands his own packet to what he drops.
    if (!RWS::CAttributeCommandIterator(packet, RegisterClassName("CCharacterBehaviour")).IsFinished()) {
        mSpawnedByCharacter = true;
        mEnablePersistency = false;
        mDroppedCantPickTime = 1;
    }
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CPickUp::PostCreate(const RWS::CAttributePacket* packet) {
    CInteractiveObject::PostCreate(packet);
    if (mEnablePersistency) RestoreCollected();
    const float phase = RWS::RealRand();  // or a row of them would move in step
    SAnimationStart();
    SetTime(phase * GetDuration());
    if (!mTickLifeSpan) SetSensorOnly(true);
}

// Null for what the saved game doesn't count.
static const char* GetCountedKind(ePickupTypes type) {
    if (type == ePickupTypes_Egg) return "Egg";
    if (type == ePickupTypes_JigsawPiece) return "JigsawPiece";
    return type == ePickupTypes_GoldenEgg ? "GoldenEgg" : nullptr;
}

void CPickUp::RestoreCollected() {
    const Settings::SavedState::Key key = m_savedCollected.GetKey();
    RWS_ASSERT(!GetCountedKind(mType) || HasClumpState(kCollectedState),
               GetCountedKind(mType) << " '" << key.text << "' has no pickup state");
    if (m_savedCollected.Restore(mUsed) && mUsed) return;
    Settings::GetSaveDataValue(Settings::sc_containerDataTriggers, key.text, mCollectedBefore,
                               PersistantData::ESDG_Full);
    if (!mCollectedBefore || !HasClumpState(kCollectedState)) return;
    // Who plays a finished level again sees where he has found things.
    Session::CSessionData* session = Session::CSessionData::GetInstance();
    if (session && session->GetSharedData()->finished) {
        SetClumpState(kCollectedState);
    } else {
        DestroySelf();
    }
}

void CPickUp::CreateDefaultCollider() {
    CClumpWithCollision::CreateDefaultCollider();
    SetPhysicsDebugName("CPickUp");
    for (uint32_t i = 0; i < GetPhysicsObjectsCount(); ++i) GetPhysicsObject(i)->SetCanBlockCharacter(false);
}

void CPickUp::Throw(const RwV3d& velocity, Characters::CCharacterBehaviour* owner) {
    m_throwingOwner = owner;  // before the new body meets him
    mCanPick = false;
    mTickLifeSpan = mSpawnedByCharacter = true;
    mLifeSpanTimter = 0;
    ChangePhysicsProperties(1, Physics::eCollisionFilterDefault,
                            m_collisionMask | Physics::eCollisionFilterStatic | Physics::eCollisionFilterKinematic);
    if (Physics::CPhysicsObject* body = GetPhysicsObject(0)) body->SetAngularFactor(0);
    SetSensorOnly(false);
    SetVelocity(&velocity);
    SAnimationStop();
    AI::GetPositionOnNavMesh(&m_thrownFrom, GetNVecPos(), AI::kDefaultTolerance);
}

// On something that lies lower than the ground where it was thrown, and isn't ground itself. Cells reach far up and
// down: there may be a cellar below the lake.
bool CPickUp::IsOverboard() const {
    constexpr float kStep = 1;
    const NVec3 place = GetNVecPos();
    if (!m_thrownFrom.p_navCell || m_thrownFrom.GetCenter().y - place.y < kStep) return false;
    AILocation here;
    AI::GetPositionOnNavMesh(&here, place, AI::kDefaultTolerance);
    return !here.p_navCell || std::fabs(here.GetCenter().y - place.y) > kStep;
}

// The ground has no friction: a thrown one would slide out of reach. From the lake it comes back ashore, or heroes
// would drown for it.
void CPickUp::OnHit(const Physics::SHitInfo& hit) {
    constexpr float kLevel = 0.7f;
    CInteractiveObject::OnHit(hit);
    if (!mTickLifeSpan || hit.m_norm.y < kLevel || !hit.m_otherCollObject->HasContactResponse()) return;
    const RwV3d landed{0, hit.m_mineCollObject->GetVelocity().y, 0};
    if (landed.y >= 1) return;  // it is on its way up
    SetVelocity(&landed);
    if (IsOverboard()) SetPosition(m_thrownFrom.GetCenter());
}

bool CPickUp::WantsCollision(CPhysicsObjectsHolder* other) {
    if (mCanPick || !m_throwingOwner) return true;
    const Context* context = GetInteractionContext(other);
    return !context || m_throwingOwner != context->GetCharacter();
}

void CPickUp::Tick(const RWS::MainLoop::sUpdateData& frame) {
    if (mTickLifeSpan) {
        if (mLifeSpanTimter >= mDroppedLifeSpan) DestroySelf();
        if (mLifeSpanTimter >= mDroppedCantPickTime) mCanPick = true;
        mLifeSpanTimter += frame.FrameTick;
    }
    if (!mUsed || mInUsedAnimation) return;
    if (!HasClumpState(kUsedState)) return DestroySelf();
    EnableForcedUpdates(true);
    PlayClumpAnimation(kUsedState, SIMPLE_ANIMATION_STYLE_FINAL);
    mInUsedAnimation = true;
}

void CPickUp::SAnimationStopped() {
    if (!mInUsedAnimation) return;
    SimpleAnimationFinalise(false);
    DestroySelf();
}

void CPickUp::DestroySelf() {
    if (mSpawnedByCharacter) {
        RegisterForDelete();
    } else {
        SetIsVisible(false);
        SetPhysicsActive(false);
    }
    SetLinked(RWS::iMsgRunningTick, false);
}

bool CPickUp::OnInteract(Context* context, const Physics::SHitInfo&) {
    Characters::CCharacterBehaviour& character = *context->GetCharacter();
    if (mCanPick && !mUsed && character.IsAlive() && character.IsUnderControl()) Collect(character);
    return true;
}

void CPickUp::Collect(Characters::CCharacterBehaviour& collector) {
    const int pad = collector.GetPlayerController()->GetPadNumber();  // a message may take him from his player
    if (mType == ePickupTypes_SuperAttack) collector.GetPlayerController()->PickedUpSuperEnergy();
    if (!mCollectedBefore) {
        Characters::PickupInfo item{mType, mColorType, mValue, mCollectedBefore, &collector};
        RWS::SendMsg(Characters::OnPickupItem, &item);
    }
    mUsed = true;
    RWS::SendMsg(mOnPickup);
    PlaySounds(pad);
    mCollectedBefore = true;
    m_savedCollected.Write(mCollectedBefore);
    if (!HasClumpState(kCollectedState)) return;
    Settings::SetSaveDataValue(Settings::sc_containerDataTriggers, m_savedCollected.GetKey().text, mCollectedBefore,
                               PersistantData::ESDG_Full);
}

void CPickUp::PlaySounds(int pad) const {
    char inRemote[255];
    const bool fits = std::snprintf(inRemote, sizeof inRemote, "%s_wiimote", mPickupSound) < int{sizeof inRemote};
    RWS_ASSERT(fits, "Sound name too long");
    if (fits && *mPickupSound && (pad == 0 || pad == 1)) {
        Audio::PlayInActiveZone(inRemote, GetPosition(),
                                pad == 0 ? Audio::Channel::WiiController0 : Audio::Channel::WiiController1);
    }
    Audio::PlayInActiveZone(mPickupSound, GetPosition());
}

void CPickUp::ShowDetails() {
    if (!s_showPickups || !mSpawnedByCharacter) return;
    const auto [x, y, z] = GetNVecPos();
    DebugLib::PrintXYZ(x, y, z, "Pos: %.4f, %.4f, %.4f", x, y, z);
    DebugLib::PrintXYZ(x, y + 0.5f, z, "Value: %d", mValue);
    DebugLib::PrintXYZ(x, y + 1, z, "Type: Not Implemented");
}

}  // namespace Interaction
