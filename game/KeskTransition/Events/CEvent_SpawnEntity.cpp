#include "game/KeskTransition/Events/CEvent_SpawnEntity.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/System/Physics/Characters/CPhysicsCharacterController.h"
#include "platform/rw/core/RwFrame.h"

namespace StateTransition {

// Null for all but characters with a body, which writes its place in the world into this frame at every step.
static RwFrame* GetBodyFrame(CBaseBehaviour& entity) {
    const auto* character = dynamic_cast<Characters::CCharacterBehaviour*>(&entity);
    const auto* body = character ? character->GetPhysicsController() : nullptr;
    return body ? body->GetAttachedFrame() : nullptr;
}

static RwFrame* GetCarryingFrame(CBaseBehaviour& entity) {
    return GetBodyFrame(entity) ? GetBodyFrame(entity) : entity.GetFrame();
}

// The entity stays where it is in the world. Without a parent it is taken off.
static void HangOn(CBaseBehaviour& entity, RwFrame* parent) {
    RwFrame* frame = GetCarryingFrame(entity);
    if (!frame) return;
    RwMatrix place = *RwFrameGetLTM(frame), intoParent;
    RwFrameRemoveChild(frame);
    if (parent) {
        RwFrameAddChild(parent, frame);
        if (RwMatrixInvert(&intoParent, RwFrameGetLTM(parent)))
            RwMatrixTransform(&place, &intoParent, rwCOMBINEPOSTCONCAT);
    }
    if (!GetBodyFrame(entity)) RwFrameTransform(frame, &place, rwCOMBINEREPLACE);
}

// The character's frames are about to go, and would take their children along.
CEvent_SpawnEntity::~CEvent_SpawnEntity() {
    Spawning::CBaseSpawner::QueueFlushData(this);
    for (const auto& entity : m_attached) {
        if (entity) HangOn(*entity, nullptr);
    }
}

bool CEvent_SpawnEntity::ReadSettings(const KeskPropertyGroup& group) {
    return ReadProperties(group, {
                                     {"Class Name", mpClassName, kRequired},
                                     {"Attach To Me", mbAttachToMe},
                                     {"Attach To Bone", mAttachBoneTag},
                                 });
}

void CEvent_SpawnEntity::Fire() {
    Spawning::CBaseSpawner::QueueSpawn(mpClassName, nullptr, EventCreateCallback, this, 0, nullptr);
}

void CEvent_SpawnEntity::EventCreateCallback(RWS::CAttributeHandler* entity, void* event) {
    auto* behaviour = dynamic_cast<CBaseBehaviour*>(entity);
    auto& self = *static_cast<CEvent_SpawnEntity*>(event);
    if (behaviour && self.GetOwner()) self.Place(*behaviour);
}

void CEvent_SpawnEntity::Place(CBaseBehaviour& entity) {
    RwMatrix place;
    GetOwner()->GetBoneMatrixWorld(mAttachBoneTag, place);
    if (auto* character = dynamic_cast<Characters::CCharacterBehaviour*>(&entity)) {
        character->Respot(&place, true);
    } else {
        entity.Respot(&place);
    }

    if (!mbAttachToMe) return;
    HangOn(entity, GetCarryingFrame(*GetOwner()));
    std::erase(m_attached, nullptr);
    m_attached.emplace_back(&entity);
}

}  // namespace StateTransition
