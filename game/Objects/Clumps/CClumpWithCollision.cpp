/*
 * Ties a model to its physics bodies, in either direction. SetPosition and Respot place the model
 * first and the bodies after it. With mAttachToPhysics set, AttachToPhysics hands the model's
 * frame to body 0, which then moves it. PostCreate makes this connection once there are bodies,
 * and SetClumpState passes the new state's frame on to the bodies that held the old one.
 */
#include "game/Objects/Clumps/CClumpWithCollision.h"

#include "game/QuorveFrameWork/Entities/CClassFactory.h"
#include "game/System/Physics/CPhysicsObject.h"
#include "platform/rw/math/RwV3d.h"

namespace ClumpBehaviour {

const RWS::ClassId CClumpWithCollision::kClassId =
    RWS::CClassFactory::Registrar<CClumpWithCollision>("CClumpWithCollision");

// Reading only stores the flag; AttachToPhysics acts on it, from PostCreate or
// ChangePhysicsProperties.
const RWS::AttributeTable<CClumpWithCollision> CClumpWithCollision::kAttributes = {
    {0, &CClumpWithCollision::mAttachToPhysics},
};

CClumpWithCollision::CClumpWithCollision(const RWS::CAttributePacket& packet, bool cloneClump)
    : CClumpBehaviour(packet, cloneClump) {}

void CClumpWithCollision::HandleAttributes(const RWS::CAttributePacket& packet) {
    CClumpBehaviour::HandleAttributes(packet);
    SetCollisionDebugName(GetDebugName());
    CCollisionObject::HandleAttributes(packet);
    LinkMessages(packet, *this);
    RWS::ReadAttributes(*this, packet, kClassId, kAttributes);
}

void CClumpWithCollision::HandleSystemCommands(const RWS::CAttributePacket& packet) {
    CClumpBehaviour::HandleSystemCommands(packet);
    SetPhysicsDebugName(GetDebugName());
    FollowLoadedMatrix(packet);
}

void CClumpWithCollision::PostCreate(const RWS::CAttributePacket* packet) {
    CClumpBehaviour::PostCreate(packet);
    CreateDefaultCollider();
    CCollisionObject::PostCreate(packet);
    if (m_mass > 0) {
        for (uint32_t i = 0; i < GetPhysicsObjectsCount(); ++i) GetPhysicsObject(i)->SetComesToRest();
    }
    // Comes last because it needs body 0, which may be the default box.
    AttachToPhysics();
}

void CClumpWithCollision::HandleEvents(RWS::CMsg& msg) {
    CClumpBehaviour::HandleEvents(msg);
    CCollisionObject::HandleEvents(msg);
}

void CClumpWithCollision::CreateDefaultCollider() {
    RwV3d min, max;
    // The size is corner minus corner: (-1, 0, -1) and (1, 2, 1) make a box of 2 by 2 by 2. A
    // model without geometry gets no box, as GetClumpBounds returns false.
    if (GetPhysicsObjectsCount() == 0 && GetClumpBounds(&min, &max)) CreateBoxCollider(max - min, nullptr, false, 0);
}

static bool IsIdentity(const RwMatrix& matrix) {
    const RwMatrix identity;
    float error = 0;
    for (const RwV3d& difference :
         {matrix.right - identity.right, matrix.up - identity.up, matrix.at - identity.at, matrix.pos - identity.pos}) {
        error += RwV3dDotProduct(difference, difference);
    }
    return error <= 1e-5f;
}

void CClumpWithCollision::AttachToPhysics() {
    if (!mAttachToPhysics || GetPhysicsObjectsCount() == 0) return;
    Physics::CPhysicsObject* body = GetPhysicsObject(0);
    const RwMatrix& local = *GetPhysicsObjectLocalTransform(0u);
    RwV3d scale;
    GetColliderScale(&scale);
    // Entities that were made smaller are shown in full size; levels are built around that.
    constexpr float kFullSize = 1.00001f;
    if (IsIdentity(local) && scale.x <= kFullSize && scale.y <= kFullSize && scale.z <= kFullSize) {
        body->AttachFrame(GetFrame(), nullptr);
    } else {
        // The body rewrites the model's matrix in every tick: the scale lives on only here.
        RwMatrix& matrix = mScaleMatrix.emplace();
        RwMatrixInvert(&matrix, &local);
        // Only the axes are scaled, not pos, so the scale acts on the model before the inverted
        // transform. With scale 2 and a body shifted by (0, 1, 0), the axes become 2 long and pos
        // is (0, -1, 0).
        matrix.right = matrix.right * scale.x;
        matrix.up = matrix.up * scale.y;
        matrix.at = matrix.at * scale.z;
        // The rows were written by hand, so RenderWare has to refresh what it keeps about the
        // matrix.
        RwMatrixUpdate(&matrix);
        // The matrix lives in a member, so its address outlasts this call.
        body->AttachFrame(GetFrame(), &matrix);
    }
    body->UpdateAttachements();
}

void CClumpWithCollision::ChangePhysicsProperties(float mass, int16_t group, int16_t mask) {
    CCollisionObject::ChangePhysicsProperties(mass, group, mask);
    AttachToPhysics();
}

// Another state has another frame.
void CClumpWithCollision::SetClumpState(const char* name) {
    // Kept for the comparison below, as GetFrame may give another frame after the switch.
    const RwFrame* before = GetFrame();
    CClumpBehaviour::SetClumpState(name);
    for (uint32_t i = 0; i < GetPhysicsObjectsCount(); ++i) {
        Physics::CPhysicsObject* body = GetPhysicsObject(i);
        // Bodies on another frame are left alone; the others keep their transform, with any scale
        // in it.
        if (body->GetAttachedFrame() == before) body->AttachFrame(GetFrame(), body->GetAttachementTransform());
    }
}

void CClumpWithCollision::SetPosition(const RwV3d* position) {
    CClumpBehaviour::SetPosition(position);
    FollowEntity();
}

void CClumpWithCollision::Respot(const RwMatrix* matrix) {
    CClumpBehaviour::Respot(matrix);
    FollowEntity();
}

void CClumpWithCollision::Respot(const RwMatrix* matrix, const RwMatrix* bodyMatrix) {
    // The base's Respot moves the model alone. This class's form with one matrix would also call
    // FollowEntity, where the bodies are meant to take bodyMatrix.
    CClumpBehaviour::Respot(matrix);
    RespotCollisionObjects(bodyMatrix);
}

}  // namespace ClumpBehaviour
