/*
 * Sets up a pushable block, answers the messages that find or lock it, and carries its state over
 * from one life to the next. The collider is measured as a box around the body's origin, which
 * must be done before PostCreate restores the state, since a block that was saved as locked is
 * rebuilt from that box. Triggers hear of the block when its zone is activated; the state that is
 * sent to it in return can lock it for good.
 */
#include "game/Objects/InteractiveObjects/Moving/CPushObject.h"

#include <utility>

#include "game/AI/Manager.h"
#include "game/Objects/Characters/CharacterInMsg.h"
#include "game/Objects/Triggers/Places/CPushBlockTrigger.h"
#include "game/Objects/Zone/ZoneMsg.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CBulletPhysics.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/misc/Rand.h"
#include "game/misc/StringHash.h"

namespace Interaction {

RWS::CEventId GetPushBlockPosition, SetPushBlockState, MsgFindPushObject;

const RWS::ClassId CPushObject::kClassId = RWS::CClassFactory::Registrar<CPushObject>("CPushObject");

// The checks take the numbers from 19 to 19 + kNumChecks - 1. As 27 is used for something else,
// there is room for 8 of them; a ninth would claim 27 as well.
const RWS::AttributeTable<CPushObject> CPushObject::kAttributes = {
    {Physics::iMsgPhysicsTick, &CPushObject::OnPhysicsTick},
    {RWS::iMsgRunningTick, &CPushObject::Tick},
    {ZoneMsg::ZoneActivate, &CPushObject::RegisterWithTriggers, 0xFFFF},
    {MsgFindPushObject, "Interaction::MsgFindPushObject", &CPushObject::OnFind},
    {GetPushBlockPosition, "Interaction::GetPushBlockPosition", &CPushObject::OnGetPosition},
    {SetPushBlockState, "Interaction::SetPushBlockState", &CPushObject::OnSetState},
    {0, RWS::TextOrNull<&CPushObject::mpId>},
    {1, &CPushObject::mActivateMsg, &CPushObject::Activate},
    {2, &CPushObject::mDeactivateMsg, &CPushObject::Deactivate},
    {3, &CPushObject::mActive},
    {4, &CPushObject::mGravity},
    {5, &CPushObject::mPushMaxVelocity},
    {6, &CPushObject::mPushAcceleration},
    {7, &CPushObject::mEdgeFallMaxVelocity},
    {8, &CPushObject::mEdgeFallAcceleration},
    {9, 11, RWS::Elements<&CPushObject::mTriggerMsg, 9>},
    {12, RWS::Into<&CPushObject::m_savedActive>},
    {13, RWS::Into<&CPushObject::m_savedLocked>},
    {14, RWS::Into<&CPushObject::m_savedPosition>},
    {15, RWS::Into<&CPushObject::m_savedVisible>},
    {16, &CPushObject::mHitGroundCue},
    {17, &CPushObject::mPushLoopCue},
    {18, &CPushObject::mPushEndCue},
    {19, 19 + kNumChecks - 1,
     +[](CPushObject& self, const RWS::CAttributeCommand& command) { self.ReadCheck(command, 19); }},
    {27, [](CPushObject& self, const auto& command) { self.AllowEnemies(command.GetAs_bool()); }},
};

CPushObject* FindPushObject(const char* name) {
    FindPushObjectData search{name};
    RWS::SendMsg(MsgFindPushObject, &search);
    return search.pResult;
}

CPushObject::~CPushObject() {
    AI::Manager::Instance()->UnRegisterPortalBuilder(this);
    // The cells were given this block as a blocker, so it must be taken out of them before it
    // goes. ClearMarks sets mActive directly and not through SetActive, which leaves the saved
    // activity as it was.
    ClearMarks();
    ReleasePose();
    StopPushSound();
    m_savedPosition.WriteBytes(mCachedPos);
    m_savedVisible.WriteBytes(GetIsVisible());
}

void CPushObject::PostCreate(const RWS::CAttributePacket* packet) {
    m_mass = 1000;
    // The bodies of its data are there already.
    CCollisionObject::ChangePhysicsProperties(m_mass, Physics::eCollisionFilterDefault,
                                              m_collisionMask | kSolidGroups | Physics::eCollisionFilterProjectile);
    CMovingGround::PostCreate(packet);
    SAnimationStart();
    // A random point of the animation, so that blocks with the same one don't move in unison.
    SetTime(RWS::RealRand() * GetDuration());
    const RwV3d atRest{};
    SetVelocity(&atRest);
    if (mpId) {
        // While the mesh is made the size is that of the model's bounding box. At the end of
        // PostCreate the measured box of the body replaces it, and the marking of cells works with
        // that.
        m_physicsSize = GetBoundingBoxSize();
        CreateMesh({*GetMatrix()}, false);
        AI::Manager::Instance()->RegisterPortalBuilder(this);
    }
    RestoreState();
    m_physicsSize = mCollisionBBMax - mCollisionBBMin;
}

void CPushObject::RestoreState() {
    m_savedActive.Restore(mActive);
    if (m_savedLocked.Restore(mLocked) && mLocked) CreateColliderForLockedObject();
    // The present place stands if none was saved. The position follows the lock, so that it is
    // applied to the body that stays, be it the first one or the box that has replaced it.
    mCachedPos = GetBodyPosition();
    if (m_savedPosition.RestoreBytes(mCachedPos)) SetBodyPosition(mCachedPos);
    if (uint8_t visible = 0; m_savedVisible.RestoreBytes(visible)) SetIsVisible(visible != 0);
}

void CPushObject::CreateDefaultCollider() {
    RWS_ASSERT(GetPhysicsObjectsCount() > 0,
               "Interaction::CPushObject::CreateDefaultCollider - Push objects must have bdyn asset");
    MeasureBody();
    Physics::CPhysicsObject* body = GetPhysicsObject(0);
    if (!body) return;
    // Contacts may shift the block but not turn it.
    body->SetAngularFactor(0);
    RwV3d min, max;
    body->GetBoundingBox(min, max);
    mCachedPos = GetBodyPosition();
    // Kept relative to the body, so that the box stays right wherever the block goes: a body at
    // height 10 that reaches from 9 to 11 gives -1 and 1, and a size of 2.
    mCollisionBBMin = min - mCachedPos;
    mCollisionBBMax = max - mCachedPos;
    SetPhysicsDebugName("CPushObject");
}

void CPushObject::CreateColliderForLockedObject() {
    if (GetPhysicsObjectsCount() == 0) return;
    // Both are copied, because the body they come from is destroyed before the box is made and put
    // in its place.
    const RwMatrix local = *GetPhysicsObjectLocalTransform(0u), place = GetPhysicsObject(0)->GetTransform();
    DestroyAllPhysicsObjects();
    // Bullet takes a body without mass as one that forces don't move, so pushes no longer shift
    // it.
    m_mass = 0;
    Physics::CPhysicsObject* box = CreateBoxCollider(mCollisionBBMax - mCollisionBBMin, &local, true, 0);
    if (!box) return;
    box->Respot(place);
    AttachToPhysics();
}

NVec3 CPushObject::GetBodyPosition() const {
    // Without a body the last known position serves, so that callers get a usable place in either
    // case.
    return GetPhysicsObject(0) ? NVec3(GetPhysicsObject(0)->GetTransform().pos) : mCachedPos;
}

void CPushObject::SetBodyPosition(const NVec3& position) {
    Physics::CPhysicsObject* body = GetPhysicsObject(0);
    if (!body) return;
    // Starts from the whole transform, so that the block keeps its rotation and only the position
    // changes.
    RwMatrix place = body->GetTransform();
    place.pos = position;
    body->Respot(place);
    body->UpdateAttachements();
}

void CPushObject::RegisterWithTriggers() {
    for (const RWS::CEventId& trigger : mTriggerMsg) Characters::SendMsgAbout(trigger, this);
    mHasRegisteredWithTriggers = true;
}

void CPushObject::SetActive(bool active) {
    // Must come first, as both calls below read mActive: an inactive block only gives its cells
    // back, an active one closes those under it anew. The empty movement clears the warnings in
    // either case; new ones come when the block moves.
    m_savedActive.Write(mActive = active);
    HandleCellBlocking();
    HandleCellHazards({});
}

void CPushObject::OnFind(RWS::CMsg& msg) {
    auto* search = static_cast<FindPushObjectData*>(msg.pData);
    // The first block that matches keeps the result, even if others share its name. A block
    // without a name is never found.
    if (search && !search->pResult && mpId && UTILS::StringsEqual(mpId, search->pId)) search->pResult = this;
}

void CPushObject::OnGetPosition(RWS::CMsg& msg) {
    if (msg.pData) *static_cast<RwV3d*>(msg.pData) = GetBodyPosition();
}

void CPushObject::OnSetState(RWS::CMsg& msg) {
    const auto* state = static_cast<const CPushObjectState*>(msg.pData);
    // Locking clears mActive, so a locked block ignores further states unless it is activated
    // again.
    if (!state || !mActive) return;
    // The place from which the drop is measured, taken before the body is exchanged.
    mInitLockedPos = GetBodyPosition();
    mLockedDropDist = state->mDropDist;
    mDropAcceleration = state->mDropAcceleration;
    mDropMaxVelocity = state->mDropMaxVelocity;
    if (state->mSnapToPosition) {
        mSnapToPosition = true;
        mSnapPosition = state->mPosition;
    }
    // Without this flag the drop and the snap position are stored, but the block stays active and
    // can still be pushed.
    if (!state->mDeactivate) return;
    m_savedActive.Write(mActive = 0);
    m_savedLocked.Write(mLocked = 1);
    // What is left of a push or a slide would otherwise outlast the lock.
    mVelocity = mEdgeFallVelocity = {};
    mCurrentPushDirection = EPD_NOPUSH;
    CreateColliderForLockedObject();
    StopPushSound();
}

}  // namespace Interaction
