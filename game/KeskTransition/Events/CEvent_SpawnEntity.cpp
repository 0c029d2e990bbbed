#include "game/KeskTransition/Events/CEvent_SpawnEntity.h"

#include "game/KeskTransition/Workspace/PropertyTable.h"
#include "game/Objects/Characters/Behaviour/CCharacterBehaviour.h"
#include "game/Objects/Spawning/CBaseSpawner.h"
#include "game/System/Physics/CPhysicsCharacterController.h"
#include "platform/rw/core/RwFrame.h"

namespace StateTransition {

static std::vector<CEvent_SpawnEntity*> s_livingSpawnEvents;
static uintptr_t s_lastSpawnEventNumber = 0;

// The frame that its body moves, if it is a character with one.
static RwFrame* GetCarryingFrame(CBaseBehaviour& entity) {
    const auto* character = dynamic_cast<Characters::CCharacterBehaviour*>(&entity);
    const auto* body = character ? character->GetPhysicsController() : nullptr;
    return body && body->GetAttachedFrame() ? body->GetAttachedFrame() : entity.GetFrame();
}

// Both leave the frame where it is in the world.
static void HangOn(RwFrame* parent, RwFrame* child) {
    RwMatrix intoParent;
    if (RwMatrixInvert(&intoParent, RwFrameGetLTM(parent))) RwFrameTransform(child, &intoParent, rwCOMBINEPOSTCONCAT);
    RwFrameAddChild(parent, child);
}

static void TakeOff(RwFrame* child) {
    const RwMatrix place = *RwFrameGetLTM(child);
    RwFrameRemoveChild(child);
    RwFrameTransform(child, &place, rwCOMBINEREPLACE);
}

CEvent_SpawnEntity::CEvent_SpawnEntity() : m_number(++s_lastSpawnEventNumber) { s_livingSpawnEvents.push_back(this); }

// The character's frames are about to go, and would take their children along.
CEvent_SpawnEntity::~CEvent_SpawnEntity() {
    std::erase(s_livingSpawnEvents, this);
    for (const auto& entity : m_attached) {
        if (RwFrame* frame = entity ? GetCarryingFrame(*entity) : nullptr) TakeOff(frame);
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
    Spawning::CBaseSpawner::QueueSpawn(mpClassName, nullptr, EventCreateCallback, reinterpret_cast<void*>(m_number), 0,
                                       nullptr);
}

void CEvent_SpawnEntity::EventCreateCallback(RWS::CAttributeHandler* entity, void* number) {
    auto* behaviour = dynamic_cast<CBaseBehaviour*>(entity);
    for (CEvent_SpawnEntity* event : s_livingSpawnEvents) {
        if (event->m_number != reinterpret_cast<uintptr_t>(number)) continue;
        if (behaviour && event->GetOwner()) event->Place(*behaviour);
        return;
    }
}

void CEvent_SpawnEntity::Place(CBaseBehaviour& entity) {
    RwMatrix place;
    GetOwner()->GetBoneMatrixWorld(mAttachBoneTag, place);
    if (auto* character = dynamic_cast<Characters::CCharacterBehaviour*>(&entity)) {
        character->Respot(&place, true);
    } else {
        entity.Respot(&place);
    }

    RwFrame *parent = GetCarryingFrame(*GetOwner()), *child = GetCarryingFrame(entity);
    if (!mbAttachToMe || !parent || !child) return;
    HangOn(parent, child);
    std::erase(m_attached, nullptr);
    m_attached.emplace_back(&entity);
}

}  // namespace StateTransition
