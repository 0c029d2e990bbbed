/*
 * Keeps three things in step when the entity is switched on or off: its bodies, the navigation
 * cells it blocks and the saved state. PostCreate completes the bodies, finds the cells and
 * applies the saved state; after that the two messages bring the changes, through the collision
 * base and Switch. The destructor opens the cells again.
 */
#include "game/Objects/Physics/CInvisibleCollisionObject.h"

#include "game/AI/Manager.h"
#include "game/Objects/InteractiveObjects/CCharacterInteractionContext.h"
#include "game/QuorveFrameWork/Entities/AttributeReaders.h"
#include "game/QuorveFrameWork/Entities/CClassFactory.h"

namespace Physics {

const RWS::ClassId CInvisibleCollisionObject::kClassId =
    RWS::CClassFactory::Registrar<CInvisibleCollisionObject>("CInvisibleCollisionObject");

const RWS::AttributeTable<CInvisibleCollisionObject> CInvisibleCollisionObject::kAttributes = {
    {0, &CInvisibleCollisionObject::mBlockNav},
    {1, RWS::Into<&CInvisibleCollisionObject::m_savedCollisionActive>},
};

CInvisibleCollisionObject::~CInvisibleCollisionObject() { ProcessBlocking(false); }

void CInvisibleCollisionObject::HandleAttributes(const RWS::CAttributePacket& packet) {
    CBaseBehaviour::HandleAttributes(packet);
    HandleSystemCommands(packet);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
    CCollisionObject::HandleAttributes(packet);
    CCharacterFilter::HandleAttributes(packet);
    LinkMessages(packet, *this);
}

// The base has read the matrix.
void CInvisibleCollisionObject::HandleSystemCommands(const RWS::CAttributePacket& packet) {
    FollowLoadedMatrix(packet);
}

void CInvisibleCollisionObject::PostCreate(const RWS::CAttributePacket* packet) {
    CCollisionObject::PostCreate(packet);
    CBaseBehaviour::PostCreate(packet);
    // Without shapes in the data a unit box takes the entity's scale: (4, 2, 1) gives half extents
    // of 2, 1 and 0.5.
    if (GetPhysicsObjectsCount() == 0) CreateBoxCollider({1, 1, 1}, nullptr, false, 0);
    // The box above is made after the base has set this, so it is set again for the bodies that
    // exist now.
    SetSensorOnly(GetSensorOnly());

    m_navigation = AI::Manager::Instance()->GetAIData();
    AI::GetCellsInCube(m_navigation, *GetMatrix(), m_cells);
    // Stays 1 unless Restore changes it, so the box starts switched on. The cells must be
    // collected before ProcessBlocking, which walks over them.
    int active = 1;
    m_savedCollisionActive.Restore(active);
    if (!active) SetPhysicsActive(false);
    ProcessBlocking(active != 0);
}

void CInvisibleCollisionObject::HandleEvents(RWS::CMsg& msg) {
    CCollisionObject::HandleEvents(msg);
    if (msg == mActivateCDMsg) Switch(true);
    if (msg == mDeactivateCDMsg) Switch(false);
    CBaseBehaviour::HandleEvents(msg);
}

void CInvisibleCollisionObject::Switch(bool active) {
    ProcessBlocking(active);
    m_savedCollisionActive.Write(active ? 1 : 0);
}

void CInvisibleCollisionObject::ProcessBlocking(bool block) {
    block = block && mBlockNav;  // what was closed opens again, whatever the data has said since
    // Blockers are added or removed once per change: a second activation finds nothing new and
    // stops. Without mBlockNav, an activation counts as false and stops here too if no cells were
    // closed.
    if (block == m_doneBlock) return;
    m_doneBlock = block;
    // Cells go with their zone's navigation data.
    if (AI::Manager::Instance()->GetAIData() != m_navigation) return;
    for (const AI::NavCellSelection& selection : m_cells) {
        for (AINavCell* cell : selection.cells) block ? cell->AddBlocker(this) : cell->RemoveBlocker(this);
    }
}

bool CInvisibleCollisionObject::WantsCollision(CPhysicsObjectsHolder* other) {
    return Interaction::PassesCollisionFilter(*this, other);
}

}  // namespace Physics
